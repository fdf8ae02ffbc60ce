#pragma once

#include "framework/managers/ZBaseController.h"
#include "framework/window/ButtonTracker.h"

#include <functional>
#include <string>
#include <vector>

/// The server family of the build.
enum ServerPlat : int32_t
{
    SP_None = 0,
    SP_Test = 1,
    SP_Online = 2,
    SP_Audit = 3,
};

/// The store that the build is for.
enum class GamePlatform : int32_t
{
    None = 0,
    Google = 1,
    Taptap = 2,
    Steam = 3,
    GuoNei = 4,
    HaoYouKuaiBao = 5,
};

enum class GameOperation : int32_t
{
    Alone = 0, // without a server
    Network = 1,
};

enum GameState : int32_t
{
    GS_NONE = 0,
    GS_HTTP = 1,
    GS_LOGIN = 2,
    GS_ENTER = 3,
};

/// Switches of the build. They combine.
enum ZESetting : int32_t
{
    FE_NONE = 0,
    FE_Log = 2,
    FE_HideLog = 4,
    FE_NoPack = 8,
    FE_AutoUnload = 16,
    FE_Leaker = 32,
};

/// The switches as the start-up has settled them.
struct ZEConfigure
{
    static inline int32_t mSetting = FE_NONE;
    static inline ServerPlat mServerPlat = SP_None;
    static bool Has(ZESetting setting) { return (mSetting & setting) != 0; }
};

/// The entry object: made before anything else of the game and alive to the end. It starts the managers, runs the
/// game's own steps of each frame, and puts everything away at the end.
class ZEngine final : public ZBaseController<ZEngine>
{
public:
    enum FDebugType : int32_t
    {
        D_NONE = 0,
        D_Log = 1,
        D_HideLog = 2, // no log at all
        D_Leaker = 3,
    };

    /// What the folders above this one do at start-up, in each frame and at the end, in that order.
    struct Steps
    {
        std::vector<void (*)()> start, frame, quit;
    };
    static void SetSteps(Steps steps);
    /// Makes the entry object and starts the game.
    static ZEngine& Start();

    void Init() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    /// Loads and starts the windows that came with the program.
    static void InitManager();
    /// Saves, closes the connection and tells the windows' module.
    void Quit();

    // ---- Facts of the build and of the device
    ServerPlat serverPlat = SP_None;
    FDebugType DebugType = D_NONE;
    GamePlatform gamePlatform = GamePlatform::None;
    GameOperation gameOperation = GameOperation::Network;
    int32_t playerAgency = 0; // agency channel, 0 for none
    bool isDemo = false;
    bool IsNoPack = false; // the packaged windows start and nothing is downloaded
    bool IsPad = false;
    int32_t savelv = 10;        // lowest lord level whose city layout is uploaded
    bool isnouseupsvae = false; // none is

    static inline int32_t BuildleCode = 1; // of the packaged archive: another number makes it unpack again
    static inline int32_t CheckVersion = 1001;
    static inline std::string ShowVersion = "0.0.0";
    static inline int32_t ResouresVersion = 0;
    static inline bool IsConnecting = false;
    static inline bool IsBackDown = false; ///< resources are still being downloaded while the game is played
    static inline GameState Game_State = GS_NONE;

private:
    static Steps steps;
    ButtonTracker buttons;
};
