/*
 * Plays a tour script line by line through a driver and gathers what goes wrong into one text,
 * each entry with the script's name and line number. After a line that shows a window, the scene
 * is searched for faults and, if wanted, a picture is written. After each command, caught failures
 * and the number keys that the hook put into the file-wide set are taken out and told as well.
 * Listing a script's windows needs no game, and recognises a show by the same function as playing
 * does.
 */
#include "app/tour/Tour.h"

#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "app/tour/Proofreading.h"
#include "app/WindowControls.h"
#include "config/MissingTexts.h"
#include "engine/Failures.h"
#include "engine/files/Files.h"
#include "engine/Platform.h"
#include "engine/scene/FieldText.h"
#include "framework/window/ZCMainCanvas.h"

#include <algorithm>
#include <fmt/format.h>
#include <set>

namespace
{
std::set<std::string> missingKeys;

/// Whatever else has no text is a name, or a text already.
void NoteMissingKey(std::string_view key)
{
    // Only keys made wholly of digits count: "12001" is noted, "12a" isn't. The empty key needs
    // its own test, since nothing but digits is found in it too.
    if (!key.empty() && key.find_first_not_of("0123456789") == key.npos) missingKeys.emplace(key);
}
} // namespace

std::string Tour::WindowShownBy(std::string_view line)
{
    constexpr std::string_view command = "show ";
    if (!line.starts_with(command)) return {};
    line.remove_prefix(command.size());
    // "show Bag/2" gives "Bag". With neither slash nor space the search gives npos, and substr
    // takes the whole rest.
    return std::string(line.substr(0, line.find_first_of("/ ")));
}

std::string Tour::Play(const std::filesystem::path& script, const Setting& setting)
{
    // A script that can't be read throws here, while a lacking names.list, two folders up from the
    // script, only means that there are no names.
    const std::string text = Files::Read(script).value();
    std::string names = Files::Read(script.parent_path().parent_path() / "names.list").value_or("");
    // Language and hook are set before the driver exists, so that they already hold while the game
    // begins.
    Platform::Get().systemLanguage = setting.language;
    onMissingText = NoteMissingKey;
    Driver driver({}, setting.screen);
    driver.Begin();

    std::string faults;
    std::set<std::string> told;
    int number = 0;
    const auto tell = [&](const std::string& fault)
    {
        // The set holds the fault without its line number, so one that recurs is told once, at the
        // line where it first came up.
        if (told.insert(fault).second) faults += fmt::format("{}:{}: {}\n", script.filename().string(), number, fault);
    };
    for (const std::string_view line : SplitText(text, '\n'))
    {
        ++number;
        if (line.empty() || line[0] == '#') continue;
        (names += ' ') += line; // what the script types stays as it is
        bool isDone = true;
        try
        {
            DriverCommands::Run(driver, line);
        }
        catch (const std::exception& failure)
        {
            tell(fmt::format("{}: {}", line, failure.what()));
            isDone = false;
        }
        // A command that failed gets the name "stuck": its windows aren't examined, but the
        // picture still shows where the script came to a halt.
        if (const std::string window = isDone ? WindowShownBy(line) : "stuck"; !window.empty() && !driver.HasEnded())
        {
            if (isDone)
            {
                SceneObject& front = WindowControls::FindWindow(window).Object();
                for (const std::string& fault : FindSilent(front)) tell(fault);
                for (const SceneObject* shown : {&front, ZCMainCanvas::Instance().GetLayer(LT_Up_1)}) // the tooltips
                    for (const std::string& fault : Proofread(*shown, setting.language != "zh", names)) tell(fault);
            }
            // The number is padded, as in "bag-open-007-Bag.png", so the pictures of a script sort
            // in the order of its lines.
            if (!setting.pictures.empty())
                Files::Write(setting.pictures / fmt::format("{}-{}-{:03}-{}.png",
                                                            script.parent_path().filename().string(),
                                                            script.stem().string(), number, window),
                             pictureFormat.write(driver.Picture()));
        }
        for (const std::string& failure : Failures::Take()) tell("caught: " + failure);
        for (const std::string& key : std::exchange(missingKeys, {})) tell("there is no text " + key);
        // Later commands build on this one, so the script ends here, though only after the
        // failures and keys of this line are told.
        if (!isDone) break;
    }
    return faults;
}

std::vector<std::string> Tour::ShownBy(const std::filesystem::path& script)
{
    const std::string text = Files::Read(script).value();
    std::vector<std::string> windows;
    // "show Bag/Detail" adds both "Bag" and "Detail".
    for (const std::string_view line : SplitText(text, '\n'))
        if (!WindowShownBy(line).empty())
            for (const std::string_view step : SplitText(line.substr(line.find(' ') + 1), '/'))
                windows.emplace_back(step); // a page of a window is one too
    return windows;
}
