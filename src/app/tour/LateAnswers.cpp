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
#include "framework/window/WindowStack.h"
#include "records/online/CityManage.h"
#include "ui/blocks/TabRow.h"

#include <fmt/format.h>
#include <fstream>
#include <map>
#include <regex>
#include <set>

namespace
{
constexpr float delay = 2, patience = 3; // seconds

/// The city's, or that of the union's farm; none elsewhere.
std::string MainScreen()
{
    for (const char* name : {"MainUIPanel", "UnionTerritoryPanel"})
        if (WindowControls::IsShown(name)) return name;
    return "";
}

/// That the player uses, beneath what it asks him; none where he uses the main screen.
std::string FrontWindow()
{
    static const std::set<std::string_view> others = {
        "InitScriptPanel",        "GameDataPanel",      "MainUIPanel",  "UnionTerritoryPanel", "NormalTips",
        "SecondTimeConfirmPanel", "UseItemNumblePanel", "BtnHintPanel", "TempBagShopPanel",    "NovicePlane",
        "BuildingItemPanel"}; // which hides half of the main screen
    std::string front;
    for (const ZBasePlane* window : WindowStack::All())
    {
        const std::string_view path = window->HandleID, name = path.substr(path.rfind('/') + 1);
        if (!others.contains(name)) front = name;
    }
    return MainScreen().empty() ? "" : front;
}

using Shown = std::map<std::string, std::string>; // what the controls say, by their names

Shown ControlsOf(std::string_view window)
{
    Shown shown;
    for (const auto& [name, value] : WindowControls::List(WindowControls::FindWindow(window))) shown[name] = value;
    return shown;
}

/// Of a list only the first two rows'.
std::vector<std::string> ButtonsOf(const std::string& window)
{
    std::vector<std::string> buttons;
    std::map<std::string, int> alike;
    for (const auto& [name, value] : ControlsOf(window))
        if (WindowControls::Find(window + "/" + name).Get<ZCButton>() &&
            alike[std::regex_replace(name, std::regex(R"(\[\d+\])"), "")]++ < 2)
            buttons.push_back(name);
    return buttons;
}
/// The window as it opens, and each further tab.
std::vector<std::string> TabsOf(const std::string& window)
{
    std::vector<std::string> tabs = {""};
    for (const auto& [name, value] : ControlsOf(window))
        if (WindowControls::Find(window + "/" + name).Get<TabRow>())
            for (int i = 1; WindowControls::IsShown(fmt::format("{}/{}[{}]", window, name, i)); ++i)
                tabs.push_back(fmt::format("{}[{}]", name, i));
    return tabs;
}

/// For another hero, lord or place, if there is a next one.
Args Next(const Args& args)
{
    std::vector<Arg> next(args.begin(), args.end());
    if (args.Is<int32_t>(0)) next[0] = args.Get<int32_t>(0) + 1;
    if (args.Is<int64_t>(0)) next[0] = args.Get<int64_t>(0) + 1;
    if (args.Is<std::shared_ptr<HeroInfo>>(0))
        for (const auto& hero : CityManage::Instance().mHeroInfoList)
            if (hero != args.Get<std::shared_ptr<HeroInfo>>(0)) next[0] = hero;
    return Args(std::move(next));
}

/// Whoever presses in a hurry: he closes everything before the answer comes, and opens the window again, then the one
/// for the next hero, lord or place.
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

    bool Choose(std::string next)
    {
        tab = std::move(next);
        return CanReopen();
    }
    /// False when it has led elsewhere, where the window can't be opened again.
    bool Press(const std::string& button)
    {
        try
        {
            if (PressAndOpen(button, args) && HasNext()) PressAndOpen(button, Next(args));
        }
        catch (const std::exception&) // a covered button is left out
        {
            driver.Server().SetDelay(0);
            driver.Rest(patience);
        }
        return CanReopen();
    }

    /// Does what the tour does next, with all that it has prepared. False when that asks for nothing.
    bool Follow(std::string_view line)
    {
        driver.TakeRequests();
        driver.Server().SetDelay(delay);
        DriverCommands::Run(driver, line);
        const bool hasAsked = HasAsked();
        try
        {
            if (hasAsked) ComeBack(std::string(line), args);
        }
        catch (const std::exception&) // it can't be opened from here
        {
        }
        driver.Server().SetDelay(0);
        return hasAsked;
    }

    void TellFailures()
    {
        for (const std::string& failure : Failures::Take()) faults += window + ": caught: " + failure + "\n";
    }

private:
    bool CanReopen()
    {
        try
        {
            if (ZLoadSceneManager::Instance().mCurGameProgress != scene) return false;
            Open(args);
            return true;
        }
        catch (const std::exception&)
        {
            return false;
        }
    }
    bool HasNext()
    {
        const Shown own = ControlsOf(window);
        TellFailures();
        Open(Next(args));
        driver.Rest(1);
        return Failures::Take().empty() && WindowControls::IsShown(window) && ControlsOf(window) != own;
    }
    void Open(const Args& with)
    {
        SceneManager::Instance().CloseWindos("", true);
        driver.Open(path, with);
        driver.Step(0.2f);
        if (!tab.empty()) driver.Press(window + "/" + tab);
    }

    /// False when it has asked for nothing, or led elsewhere.
    bool PressAndOpen(const std::string& button, const Args& then)
    {
        Open(args);
        driver.Rest(1);
        driver.TakeRequests();
        driver.Server().SetDelay(delay);
        driver.Press(window + "/" + button);
        for (const char* yes : {"UseItemNumblePanel/F_YesBtn", "SecondTimeConfirmPanel/F_ConButton",
                                "SecondTimeConfirmPanel/F_ConCrButton", "SecondTimeConfirmPanel/F_AvaCrButton"})
            if (WindowControls::IsShown(yes)) driver.Press(yes); // a question to the player
        const bool hasAsked = HasAsked();
        const bool isBack = hasAsked && ComeBack(button, then);
        driver.Server().SetDelay(0);
        return isBack;
    }
    bool HasAsked()
    {
        const auto isSign = [](const std::string& request) { return request.find("Heartbeat") != request.npos; };
        auto requests = driver.TakeRequests();
        std::erase_if(requests, isSign);
        return !requests.empty();
    }
    /// False when it has led elsewhere.
    bool ComeBack(const std::string& button, const Args& then)
    {
        WindowControls::FindWindow(screen).ResetMySelf(); // with its lists folded and its first tabs, as later
        Open(then);
        driver.Rest(patience);
        driver.Server().SetDelay(0);
        if (ZLoadSceneManager::Instance().mCurGameProgress != scene) return false;
        if (!WindowControls::IsShown(window))
        {
            Tell(button, "a late answer closes the window");
            return true;
        }
        Compare(button, window, [&] { Open(then); });
        Compare(button, screen, [&] { WindowControls::FindWindow(screen).ResetMySelf(); });
        return true;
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
        faults += fmt::format("{}/{}{}: {}\n", window, button, tab.empty() ? "" : " at " + tab, what);
    }

    Driver& driver;
    std::string window, path, tab, &faults;
    Args args;
    const std::string screen = MainScreen();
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
    int number = 0;
    for (const std::string_view line : SplitText(text, '\n'))
    {
        ++number;
        if (line.empty() || line[0] == '#') continue;
        const std::string front = FrontWindow();
        if (line.starts_with("press ") && !front.empty() && isNew(fmt::format("line {}", number)))
        {
            std::string faults;
            if (Hurry(driver, front, faults).Follow(line)) return faults;
            continue;
        }
        DriverCommands::Run(driver, line);
        const std::string window = WindowShownBy(line);
        if (window.empty() || MainScreen().empty() || window == MainScreen() ||
            known.find("\n" + window + "\n") != known.npos)
            continue;

        std::string faults;
        Hurry hurry(driver, window, faults);
        for (const std::string& tab : TabsOf(window))
        {
            if (!hurry.Choose(tab)) continue;
            for (const std::string& button : ButtonsOf(window)) // a row's is another one on each tab
                if (isNew(window + "/" + (button.find('[') == button.npos ? "" : tab) + button) && !hurry.Press(button))
                    return faults;
        }
        isNew(window);
        hurry.TellFailures();
        return faults;
    }
    return std::nullopt;
}
