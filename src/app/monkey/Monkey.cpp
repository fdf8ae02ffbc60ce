/*
 * Plays the game through the driver with commands chosen at random or read from a course, and
 * collects what goes wrong. Each command passes through Watch::Do, which guards it with an alarm,
 * counts it and gathers the failures the game has noted. When the moves are over, Settle brings
 * the player home, restarts the game and compares his possessions before and after. The faults
 * come back as text, each line led by the number of the move at which it was first seen.
 */
#include "app/monkey/Monkey.h"

#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "app/monkey/Whims.h"
#include "app/WindowControls.h"
#include "engine/Failures.h"
#include "engine/files/Files.h"
#include "engine/scene/Scene.h"
#include "framework/window/WindowStack.h"
#include "records/online/CityManage.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

#include <algorithm>
#include <csignal>
#include <fstream>
#include <iostream>
#include <map>
#include <set>
#include <unistd.h>

namespace
{
constexpr unsigned longestMove = 180; // real seconds, on a busy machine

/// Does the moves and notes what goes wrong.
class Watch
{
public:
    // Whims sets its hook on the driver's server before Begin runs, so it can also see what is
    // sent during the start. No alarm runs until the first Do.
    explicit Watch(uint32_t seed, const std::filesystem::path& tour) : whims(driver, seed, tour)
    {
        // So that the sanitizer tells where it hangs.
        std::signal(SIGALRM, [](int) { __builtin_trap(); });
        driver.Begin();
    }
    ~Watch()
    {
        // Cancels the alarm of the last move, which would otherwise go on running after the watch
        // is gone.
        alarm(0);
        for (const auto& [place, count] : movesAt) std::clog << "moves at " << place << ": " << count << '\n';
    }

    /// False when it can't be done, which is no fault of the game.
    bool Do(const std::string& move)
    {
        // A new alarm replaces the pending one, so the limit holds for each move and not for the
        // whole run.
        alarm(longestMove);
        ++moves;
        bool isDone = true;
        try
        {
            DriverCommands::Run(driver, move);
        }
        catch (const std::exception&)
        {
            isDone = false;
        }
        // Counted after the move, so a tap that opens a window counts for that window. One move
        // can add to a scene and to a window.
        ++movesAt[Scene::Active().Name()];
        if (const auto windows = WindowStack::All(); !windows.empty()) ++movesAt[windows.back()->HandleID];
        // Failures are taken even when flooded, so that none is left over for a later move. In a
        // flood only those that start with "server: " are told.
        for (const std::string& failure : Failures::Take())
            if (!isFlooded || failure.starts_with("server: ")) Tell("caught: " + failure);
        return isDone;
    }

    /// The line is good again: no window holds the player up, he comes home, and nothing that was saved is lost.
    void Settle()
    {
        if (driver.HasEnded() || WindowControls::IsShown("PlatformControlPanel")) Do("restart"); // nothing leads out
        // The trouble ends before the windows are judged, so that a bad line isn't taken for a
        // window that won't go.
        Do("server well");
        Do("step 40");
        if (WindowControls::IsShown("WaiPayPanel") && !Do("press WaiPayPanel/F_Back")) Tell("WaiPayPanel stays");
        std::string way = whims.Leave();
        // Leave chooses at random and may only wait or tap beside a window, so it can need many
        // tries. The limit of 100 ends the loop when a window never goes.
        for (int i = 0; i < 100 && !way.empty() && !driver.HasEnded(); ++i, way = whims.Leave()) Do(way);
        if (!way.empty()) Tell("can't leave the windows: " + way);

        if (!WindowControls::IsShown("MainUIPanel") && !(Do("restart") && Do("enter"))) Tell("can't come home");
        const Possessions before = Count();
        if (!(Do("restart") && Do("enter"))) return Tell("can't come home from home");
        // Stands before the return for a flood, so that damaged files are told in that case too.
        for (const auto& file : Files::TakeSetAside()) Tell("damaged: " + file.filename().string());
        if (isFlooded) return; // he was told of riches that he hasn't got
        // Any difference counts, a gain as well as a loss: 500 gold before and 480 after gives
        // "had 500 of gold, has 480". An item missing afterwards counts as 0. Nothing is compared
        // when the player's id has changed.
        const Possessions after = Count();
        for (const auto& [name, count] : before)
            if (before.at("player") == after.at("player") && (!after.contains(name) || after.at(name) != count))
                Tell(fmt::format("had {} of {}, has {}", count, name, after.contains(name) ? after.at(name) : 0));
        for (const auto& [name, count] : after)
            if (count < 0) Tell(fmt::format("owns {} of {}", count, name));
    }

    // Has to stand before whims, which is built with a reference to it and whose destructor still
    // uses its server. Members are destroyed in reverse order.
    Driver driver;
    Whims whims;
    std::string faults;
    bool isFlooded = false; // then nonsense is rightly refused

private:
    using Possessions = std::map<std::string, int64_t>;
    // People and workers are added up, so that somebody who changes from one to the other doesn't
    // look like a loss.
    static Possessions Count()
    {
        const UserData& user = CityManage::Instance().mUserData;
        RoleManager& role = RoleManager::Instance();
        Possessions all{{"player", user.uid},
                        {"gold", user.gold},
                        {"crystal", user.crystal},
                        {"level", user.lv},
                        {"buildings", std::ssize(role.mHaveHouserInfo.mAllBuilding())},
                        {"people", role.mRoleInfo->people + role.mRoleInfo->worker},
                        {"soldiers", role.mRoleInfo->soldier}};
        for (const auto& item : role.mDataBag->Bags) all["item " + std::to_string(item.id)] = item.num;
        return all;
    }
    void Tell(const std::string& fault)
    {
        // The same text is told once, with the number of the move that first brought it.
        if (told.insert(fault).second) faults += fmt::format("{}: {}\n", moves, fault);
    }

    std::set<std::string> told;
    std::map<std::string, int> movesAt; // by scene, and by the window in front
    int moves = 0;
};
} // namespace

std::string Monkey::Play(uint32_t seed, int moves, const std::filesystem::path& tour, std::ostream& course)
{
    Watch watch(seed, tour);
    const auto go = [&](const std::string& move)
    {
        // std::endl flushes the line, so the course still holds the fatal move when the alarm or a
        // crash ends the process. One line for each move makes a fault's number the line of the
        // course.
        course << move << std::endl;
        watch.Do(move);
    };
    for (const std::string& line : watch.whims.Beginning()) go(line);
    // Set only after the beginning, whose failures are therefore all told. Flood also needs the
    // messages sent during that beginning.
    watch.isFlooded = moves == 0;
    if (watch.isFlooded)
        for (const std::string& line : watch.whims.Flood()) go(line);
    // Next is asked after the previous move is done, because it chooses from what is on the screen
    // by then.
    for (int i = 0; i < moves; ++i) go(watch.whims.Next());
    watch.Settle();
    return watch.faults;
}

std::string Monkey::Repeat(std::istream& course)
{
    // The moves come from the course, so the seed only affects how Settle finds its way out of the
    // windows.
    Watch watch(1, "tour");
    for (std::string line; std::getline(course, line);) watch.Do(line);
    watch.Settle();
    return watch.faults;
}
