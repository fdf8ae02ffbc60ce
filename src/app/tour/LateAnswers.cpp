#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "app/tour/Tour.h"
#include "app/WindowControls.h"
#include "engine/controls/ZCButton.h"
#include "engine/Failures.h"
#include "engine/files/Files.h"
#include "engine/scene/FieldText.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/SceneManager.h"

#include <fmt/format.h>
#include <fstream>
#include <map>

namespace
{
constexpr const char* mainScreen = "MainUIPanel";
constexpr float delay = 2, patience = 3; // seconds

using Shown = std::map<std::string, std::string>; // what the controls say, by their names

Shown ControlsOf(std::string_view window)
{
    Shown shown;
    for (const auto& [name, value] : WindowControls::List(WindowControls::FindWindow(window))) shown[name] = value;
    return shown;
}

/// Of a list only the first row's.
std::vector<std::string> ButtonsOf(const std::string& window)
{
    std::vector<std::string> buttons;
    for (const auto& [name, value] : ControlsOf(window))
    {
        const size_t row = name.find('[');
        const auto* button = WindowControls::Find(window + "/" + name).Get<ZCButton>();
        if (button && (row == name.npos || name.compare(row, 3, "[0]") == 0)) buttons.push_back(name);
    }
    return buttons;
}

/// Whoever presses in a hurry: he closes everything before the answer comes, and opens the window again.
class Hurry
{
public:
    Hurry(Driver& driver, std::string window, std::string& faults)
        : driver(driver), window(std::move(window)), faults(faults)
    {
        const ZBasePlane& plane = WindowControls::FindWindow(this->window);
        path = plane.HandleID;
        args = plane.mArgs;
    }

    /// False when it has led elsewhere, where the window can't be opened again.
    bool Press(const std::string& button)
    {
        try
        {
            Reopen();
            WindowControls::FindWindow(mainScreen).ResetMySelf(); // with its lists folded and its first tabs, as later
            driver.Rest(1);
            driver.TakeRequests();
            driver.Server().SetDelay(delay);
            if (!Ask(window + "/" + button)) return driver.Server().SetDelay(0), Reopen(), true;
            Reopen();
            driver.Rest(patience);
            driver.Server().SetDelay(0);
            if (ZLoadSceneManager::Instance().mCurGameProgress != scene) return false;
            if (!WindowControls::IsShown(window)) return Tell(button, "a late answer closes the window"), true;
            Compare(button, window, [&] { Reopen(); });
            Compare(button, mainScreen, [] { WindowControls::FindWindow(mainScreen).ResetMySelf(); });
            return true;
        }
        catch (const std::exception&)
        {
            return false;
        }
    }

private:
    void Reopen()
    {
        SceneManager::Instance().CloseWindos("", true);
        driver.Open(path, args);
        driver.Step(0.2f);
    }
    /// Whether the server was asked for something, also by way of a question to the player.
    bool Ask(const std::string& button)
    {
        driver.Press(button);
        for (const char* yes : {"F_ConButton", "F_ConCrButton", "F_AvaCrButton"})
            if (const std::string control = std::string("SecondTimeConfirmPanel/") + yes;
                WindowControls::IsShown(control))
                driver.Press(control);
        const auto isSign = [](const std::string& request) { return request.find("Heartbeat") != request.npos; };
        auto requests = driver.TakeRequests();
        std::erase_if(requests, isSign);
        return !requests.empty();
    }
    /// What still changes when it is opened once more has been stale. Some things change by themselves.
    void Compare(const std::string& button, const std::string& shown, auto reopen)
    {
        size_t told = 0; // a few show what is wrong
        const Shown late = ControlsOf(shown);
        reopen();
        driver.Rest(1);
        const Shown fresh = ControlsOf(shown);
        reopen();
        driver.Rest(1);
        const Shown later = ControlsOf(shown);
        for (const auto& [name, value] : fresh)
            if (const auto was = late.find(name), is = later.find(name);
                (was == late.end() || was->second != value) && is != later.end() && is->second == value && told++ < 3)
                Tell(button, fmt::format("{}/{} still says \"{}\", not \"{}\"", shown, name,
                                         was == late.end() ? "" : was->second, value));
    }
    void Tell(const std::string& button, const std::string& what)
    {
        faults += fmt::format("{}/{}: {}\n", window, button, what);
    }

    Driver& driver;
    std::string window, path, &faults;
    Args args;
    const GameProgress scene = ZLoadSceneManager::Instance().mCurGameProgress;
};
} // namespace

std::optional<std::string> Tour::PlayInAHurry(const std::filesystem::path& script, const std::filesystem::path& notes)
{
    const std::string text = Files::Read(script).value(), known = "\n" + Files::Read(notes).value_or("");
    std::ofstream noted(notes, std::ios::app);
    const auto isNew = [&](const std::string& name)
    {
        const bool isFirst = known.find("\n" + name + "\n") == known.npos;
        if (isFirst) noted << name << std::endl;
        return isFirst;
    };
    Driver driver;
    driver.Begin();
    for (const std::string_view line : SplitText(text, '\n'))
    {
        if (line.empty() || line[0] == '#') continue;
        DriverCommands::Run(driver, line);
        constexpr std::string_view show = "show ";
        if (!line.starts_with(show) || !WindowControls::IsShown(mainScreen)) continue;
        const std::string window(line.substr(show.size(), line.find_first_of("/ ", show.size()) - show.size()));
        if (window == mainScreen || known.find("\n" + window + "\n") != known.npos) continue;

        std::string faults;
        Hurry hurry(driver, window, faults);
        for (const std::string& button : ButtonsOf(window))
            if (isNew(window + "/" + button) && !hurry.Press(button)) return faults;
        isNew(window);
        for (const std::string& failure : Failures::Take()) faults += window + ": caught: " + failure + "\n";
        return faults;
    }
    return std::nullopt;
}
