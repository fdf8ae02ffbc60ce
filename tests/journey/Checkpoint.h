#pragma once

#include "app/CityDriver.h"
#include "app/Driver.h"
#include "engine/Platform.h"
#include "tests/tasks/Guided.h"

#include <fstream>

/// Lets a journey go on from a level that it has reached before. With JOURNEY=FOLDER each level is kept there, and with
/// FROM=LEVEL beside it the next run begins at that one.
namespace Checkpoint
{
namespace fs = std::filesystem;

inline fs::path Root() { return getenv("JOURNEY") ? getenv("JOURNEY") : ""; }
/// 0: it begins with the first.
inline int32_t Level() { return getenv("FROM") && !Root().empty() ? std::stoi(getenv("FROM")) : 0; }
inline fs::path Of(int32_t level) { return Root() / std::to_string(level); }
inline fs::path TimeOf(int32_t level) { return Of(level).replace_extension(".time"); }

/// Where the game writes: a new copy of that level.
inline fs::path Folder()
{
    if (Root().empty()) return {};
    const fs::path played = Root() / "played";
    fs::remove_all(played);
    fs::create_directories(played);
    if (Level() > 0) fs::copy(Of(Level()), played, fs::copy_options::recursive);
    return played;
}

inline void Enter(Driver& driver)
{
    driver.EnterCity();
    driver.Step(4);
    FollowGuide(driver);
    for (const char* button : {"BuildingItemPanel/F_CloseBtn", "EraEvolutionPanel/F_CloseButton"})
        if (WindowControls::IsShown(button)) driver.Press(button);
    constexpr float wide = 8;
    CityDriver(driver).Zoom(wide);
}

inline void Resume(Driver& driver)
{
    if (Root().empty()) return;
    int64_t time = Time::UnixMilliseconds();
    if (Level() > 0) std::ifstream(TimeOf(Level())) >> time;
    driver.SkipHours(static_cast<double>(time - Time::UnixMilliseconds()) / 3.6e6);
    driver.RestartServer(); // which keeps its world from now on
    if (Level() > 0) Enter(driver);
}

inline void Keep(Driver& driver, int32_t level)
{
    if (Root().empty()) return;
    Platform::Get().quitAsked = true;
    driver.Step(0.1f);
    driver.RestartServer();
    fs::remove_all(Of(level));
    fs::copy(Platform::Get().writableFolder, Of(level), fs::copy_options::recursive);
    std::ofstream(TimeOf(level)) << Time::UnixMilliseconds();
    driver.Restart();
    Enter(driver);
}
} // namespace Checkpoint
