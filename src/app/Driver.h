#pragma once

#include "app/Program.h"
#include "app/SecondGame.h"
#include "engine/Args.h"
#include "engine/input/Input.h"
#include "engine/time/Time.h"
#include "server/files/FileServer.h"
#include "server/Guest.h"
#include "server/LocalServer.h"

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class SceneObject;

/// Plays the real game without a screen, beside a server of its own: steps its clock, uses its controls by their names
/// (see WindowControls) as a finger would, and tells what it did. What can't be done throws.
class Driver
{
public:
    /// The game writes into the folder; without one, into a new folder that goes with the driver.
    explicit Driver(std::filesystem::path folder = {}, Vector2Int screen = {1280, 720});
    /// Plays on the server of another driver, who is told of each frame.
    Driver(const std::string& server, SecondGame::OnFrame onFrame);
    ~Driver();
    Driver(const Driver&) = delete;
    Driver& operator=(const Driver&) = delete;

    /// Shows the loading screen, as the program does. Without it there is an empty scene, for trying windows.
    void Begin();
    /// Goes on from there into the city, as a player who takes what he is offered. Unless he wants the guide, the
    /// first chapter's card, with which it begins, is taken away.
    void EnterCity(bool isGuided = false);

    /// Lets the game run until the window or control shows; at most for a minute.
    void WaitFor(std::string_view control);
    /// Lets the game run for so many seconds of its time.
    void Step(float seconds);
    /// The same in the longest frames that the game counts in full, for waits in which little happens.
    void Rest(float seconds);

    /// A name without folders is that of a panel.
    void Open(std::string path, const Args& args = {});

    // ---- By finger: the control is brought into view, and must not be covered.
    void Press(std::string_view control) { Hold(control, 0); }
    void Hold(std::string_view control, float seconds);
    /// The finger stays on it until Release.
    void Touch(std::string_view control);
    void Release();
    void Drag(std::string_view control, Vector2 distance); ///< pixels, y up
    void DragTo(std::string_view control, std::string_view target);
    /// Replaces what the field holds.
    void Type(std::string_view field, std::string text);
    /// The same with the field that has the cursor.
    void Write(std::string text);
    void Tap(Vector2 pixel, std::optional<Vector2> second = {}); ///< with another finger at the same time
    /// Where a finger touches it, brought into view. It may be switched off.
    Vector2 Reach(const SceneObject& control) const;
    void Move(Vector2 from, Vector2 to); ///< a drag between two pixels
    void Press(Key key);

    /// Steps the game instead of the driver: who wants to know how long that takes.
    std::function<void(Program&)> onStep;

    Texture Picture();
    void Resize(Vector2Int screen);

    /// Quits the game, unless it has ended already, and starts it again on the same folder.
    void Restart();
    /// The game has quit.
    bool HasEnded() const { return !program; }
    /// Ends the game at once, as the system does: nothing is saved.
    void Kill();

    /// Since last asked, each as a JSON object: {"C2F_RenameName":{"mid":5}}, {"LoadEvent":[1,"text"]}.
    std::vector<std::string> TakeRequests() { return std::exchange(requests, {}); }
    std::vector<std::string> TakeEvents() { return std::exchange(events, {}); }

    LocalServer& Server()
    {
        if (!server) throw std::logic_error("the first game has the server");
        return *server;
    }
    /// Ends the server and starts another at its address, from the files that it has left. The first one keeps none:
    /// to keep a player, restart it once before he comes.
    void RestartServer();

    // ---- Short cuts (DriverShortcuts.cpp)

    /// The player who has logged in, as the server has him. Change him inside `Server().realm.Do`.
    ::Server::Player& Player();
    /// The calendar jumps, for the game and the server, which does what is due. No frames pass meanwhile.
    void SkipHours(double hours);
    /// The machine sleeps for so long, with the game open.
    void Sleep(double hours);
    /// That level with its era, money, all goods, idle people, and what each feature of the server gives the rich.
    void MakeRich(int32_t level = 45);
    /// Money or an item on the server, goods in the city.
    void Give(int32_t itemId, int32_t count);
    /// The first hero has learned eight skills and carries medicines and the means to flee.
    void ArmHero();
    /// He is invited to a battle of that WarState: against the row's troops or, without any, a computer's lord.
    void OpenBattle(int32_t kind, int32_t row);
    /// A further player, who is online from the first call on.
    Guest& Other(const std::string& name);
    /// A command for a second game on this server, which begins with the first one. Both go on for as long as it takes.
    std::string InSecondGame(const std::string& command);

private:
    Driver(std::filesystem::path folder, Vector2Int screen, const std::string& server, SecondGame::OnFrame onFrame);
    void Start();
    void Frame(float seconds);
    void FrameForBoth(float seconds);
    void Serve(); ///< while only the second game goes on
    void LetSecondCatchUp();
    void CheckRunning() const;
    Vector2 PlaceOf(std::string_view control) const;

    std::filesystem::path folder;
    bool ownsFolder = false;
    ManualClock clock;
    std::unique_ptr<LocalServer> server; // none when it is another driver's,
    SecondGame::OnFrame onFrame;         // who does his part then
    std::map<std::string, Guest> others;
    std::unique_ptr<SecondGame> second;
    float secondIsBehind = 0; // seconds
    std::unique_ptr<FileServer> files;
    bool hasBegun = false;          // a restart begins, too
    std::optional<Program> program; // none after it has ended
    std::vector<std::string> requests, events;
    int silentFrames = 0; // since the client has sent something, or waited for what then came
};
