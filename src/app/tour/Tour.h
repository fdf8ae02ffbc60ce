#pragma once

#include "engine/Geometry.h"

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// The scripts in tour/ reach every window as a player does. They are the driver's commands, among them
/// `show WINDOW`, at which the tour looks at the screen.
///
/// Each window has its `show` in a script of its feature. `scripts/tour.sh FEATURE en 2340x1080` plays these and makes
/// contact sheets. The tests play all in both languages, and fail for a window that none shows, a caught failure, a
/// text that doesn't fit or isn't translated, and a control that neither does nor says anything when it is pressed;
/// `tour/silent.list` has the exceptions.
namespace Tour
{
struct Setting
{
    std::string language = "zh";
    Vector2Int screen = {1280, 720};
    std::filesystem::path pictures; // where a picture of each `show` goes; none without
};

/// Plays a script in a game of its own, and gives what is wrong, a line for each: a command that can't be done, a
/// caught failure, a text that doesn't fit or has no translation.
std::string Play(const std::filesystem::path& script, const Setting& setting);

/// Tries the first window or press of a script that the notes don't name, and notes it; none when all are tried. Each
/// button that asks the server for something is pressed by somebody in a hurry: he closes everything at once, and opens
/// the window again before the answer comes, or that of the next hero. Gives what then looks otherwise than when it is
/// opened once more.
std::optional<std::string> PlayInAHurry(const std::filesystem::path& script, const std::filesystem::path& notes);

/// Presses each control at each `show` of a script, in a copy of the game, and gives a line for each with which nothing
/// at all happens. With a level, the player has that one instead of the script's, which leaves out what he can't do.
std::string PressEach(const std::filesystem::path& script, const Setting& setting, int32_t level = 0);

/// The window at which a line of a script looks; empty when it is another command.
std::string WindowShownBy(std::string_view line);
/// The windows that a script shows.
std::vector<std::string> ShownBy(const std::filesystem::path& script);

/// Puts the pictures in a folder side by side on sheets, and gives a line for each sheet that says what is on it.
std::string MakeSheets(const std::filesystem::path& pictures);
} // namespace Tour
