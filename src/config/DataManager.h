#pragma once

#include "engine/drawing/Material.h"
#include "engine/scene/Handle.h"
#include "framework/managers/ZManagerTemplate.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

class MapReader;
class SceneObject;
class Timer_Logic;

/// How the player points at things.
enum class PlatformEnum
{
    MOBILE,
    PC
};

/// What many features share and none owns: the current tile map, what the server tunes of the units, names of kinds.
class DataManager final : public ZManagerTemplate<DataManager>
{
public:
    PlatformEnum usePlatform = PlatformEnum::MOBILE;

    // ---- The tile map
    // Whether it is there and the loading view has gone: before both, nothing can be clicked and nobody walks.
    inline static bool IsMapLoadFinish = false;
    inline static bool IsCloseMask = false;

    std::shared_ptr<MapReader> mMap;
    int mapName = 0;                 // the id of its row
    int mapWidth = 0, mapHeight = 0; // cells
    bool IsInMapScope(int x, int y) const { return x >= 0 && x < mapWidth && y >= 0 && y < mapHeight; }

    inline static bool isUseDynamic = true; // its pictures are joined in one texture
    static constexpr int NetDelay = 400;    // ms; when downloads take longer, those that can wait do
    bool IsBeiYongMapImageLoad = false;     // one picture stands in for all its pieces

    // ---- Units
    int pickup_interval_secs = 0;              // until others may take a drop
    int teamPickup = 1;                        // 0: until the owner's team may, too
    float beAttackCdInterval_ms = 0.5f;        // seconds, whatever its name says
    uint16_t bloodLimit_NoRunning = 0;         // health below which the player can't run
    int8_t isCanRunHuman = 0, isCanRunMon = 0; // 1: players and all others can be walked through
    int isSlaveNameColorAutoChange = 0;        // 1: names of pets change their colour
    int slaveNameColorChangeSecs = 0;
    int monSpdReductAckTime = 0, monSpdReductMoveTime = 0;
    int unitCheckMode = 0;       // units are clicked at 0: the card above them, 1: their picture
    SceneObject& SpriteParent(); // where effects go that belong to no unit

    static constexpr Material DefaultMat = Material::Default, UnitHighlightMat = Material::Highlight,
                              GreyMat = Material::Grey;
    static constexpr Material BlackMat = Material::Additive, BlackUIMat = Material::Additive; // for pictures on black

    // ---- The connection
    double reconnectCountTime = 0; // seconds since start-up when the server was heard last
    void UpdateNetTime();
    int SLGMailRedPointIsAllRead = 0; // 1: there is mail to read

    /// What the atlases of animations are enciphered with.
    static std::string EncryptionBytes();

    /// For three seconds everything loads at once.
    void BeginSilent();
    inline static bool silent = false;

    /// Names, empty for a number that has none.
    static std::string_view GetCityTypeName(int type);
    static std::string_view GetNationName(int nation);
    static std::string_view GetTechnologyTypeName(int type);
    static std::string_view EraName(int era);

private:
    Handle<SceneObject> spriteParent;
    std::shared_ptr<Timer_Logic> silentTimerLogic;
};
