/*
 * Finds controls that seem to promise something but don't answer a press. PressEach plays a script
 * and, for each window that a line shows, collects the controls and forks a copy of the game.
 * There PressAll presses them, each in a further copy, so that all start from the same state and a
 * crash costs one press only. An answer is a request, another set of windows, or a difference
 * between two sights that isn't among the things that change anyway. The copies return their
 * findings as text through pipes. The other threads must rest before the first fork, which takes
 * along only the calling thread.
 */
#include "activities/guide/NoviceManager.h"
#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "app/tour/Tour.h"
#include "app/WindowControls.h"
#include "engine/Background.h"
#include "engine/controls/Canvas.h"
#include "engine/controls/Graphic.h"
#include "engine/controls/Unheard.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCInputField.h"
#include "engine/controls/ZCText.h"
#include "engine/controls/ZCToggle.h"
#include "engine/drawing/Camera.h"
#include "engine/files/Files.h"
#include "engine/files/WebRequest.h"
#include "engine/input/Input.h"
#include "engine/Platform.h"
#include "engine/scene/FieldText.h"
#include "engine/scene/Handle.h"
#include "framework/window/Row.h"
#include "framework/window/SceneManager.h"
#include "framework/window/WindowStack.h"
#include "framework/window/ZCMainCanvas.h"
#include "ui/blocks/ItemCell.h"
#include "ui/blocks/TabRow.h"
#include "ui/controls/ZImageText.h"

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstring>
#include <fmt/format.h>
#include <map>
#include <sys/epoll.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>
#include <unordered_map>
#include <unordered_set>

namespace
{
constexpr float frame = 1.0f / 30;

/// What the player sees of each object of the windows, but for what the pointer does to a button; under none, which
/// part of the scene.
using Sight = std::unordered_map<const SceneObject*, size_t>;

void Look(const SceneObject& object, Sight& sight)
{
    // One number stands for all that the object shows by itself. Children are entered by their
    // address and not by their look, so a new text in a child changes the child's number and
    // leaves the parent's alone.
    size_t seen = 0;
    // Mixes the value into what came before, so the order counts as well.
    const auto add = [&](auto value) { seen = seen * 1'000'003 ^ std::hash<decltype(value)>()(value); };
    const Vector2 place = Canvas::AreaOnScreen(object).Centre();
    // Rounded to steps of three, so that a tiny shift needn't count: 99 and 100 both give 33.
    add(std::lround(place.x / 3));
    add(std::lround(place.y / 3));
    for (const auto& component : object.Components())
    {
        if (const auto* graphic = component->As<Graphic>())
            for (const float part : {graphic->GetColour().r, graphic->GetColour().g, graphic->GetColour().b,
                                     graphic->GetColour().a, graphic->IsGrey() ? 0.0f : 1.0f})
                add(part);
        if (const auto* text = component->As<ZCText>()) add(text->Text());
        if (const auto* image = component->As<ZCImage>())
        {
            add(image->FillAmount());
            add(image->GetSprite().get());
        }
        if (const auto* toggle = component->As<ZCToggle>()) add(toggle->IsOn());
    }
    // A hidden child has no entry of its own; that it came or went shows in its parent.
    for (const SceneObject* child : object.Children())
        if (child->IsActive())
        {
            add(child);
            Look(*child, sight);
        }
    sight[&object] = seen;
}

Sight LookAround()
{
    Sight sight;
    Look(ZCMainCanvas::Instance().GetCanvas().Object(), sight);
    const Rectangle view = Camera::Main() ? Camera::Main()->View() : Rectangle();
    // Rounded to hundredths, so a smaller drift of the camera goes unnoticed. Without a camera an
    // empty view stands in for it.
    sight[nullptr] = std::hash<std::string>()(fmt::format("{:.2f} {:.2f} {:.2f}", view.x, view.y, view.width));
    return sight;
}

using Objects = std::unordered_set<const SceneObject*>;

/// What has come or gone has changed its parent.
Objects Changed(const Sight& before, const Sight& after)
{
    Objects changed;
    for (const auto& [object, seen] : after)
        if (const auto was = before.find(object); was != before.end() && was->second != seen) changed.insert(object);
    return changed;
}

// ---- A copy of the game, which has only this thread

/// The server doesn't hear of it.
void Detach()
{
    // All are listed before one is replaced, as the new pairs are sockets too and would be found
    // by the same search.
    std::vector<int> sockets, polls;
    // The first three are the standard streams, which the copy keeps.
    for (int number = 3; number < 1024; ++number)
    {
        // `readlink` writes no final zero; the cleared array, read one short, provides it.
        char target[32] = {};
        if (readlink(fmt::format("/proc/self/fd/{}", number).c_str(), target, sizeof target - 1) < 0) continue;
        const std::string_view kind = target;
        if (kind.starts_with("socket:")) sockets.push_back(number);
        if (kind.ends_with("[eventpoll]")) polls.push_back(number);
    }
    const auto replace = [](int number, int own)
    {
        // The new one takes the old number, so the code that holds that number goes on unaware.
        // The connection itself stays open in the game that was copied.
        dup2(own, number);
        close(own);
    };
    for (const int number : sockets)
        if (int ends[2]; socketpair(AF_UNIX, SOCK_STREAM | SOCK_NONBLOCK, 0, ends) == 0)
            replace(number, ends[0]); // the other end stays open, or the line would seem cut
    // A fork shares the poll itself, and what the copy changed in it would hold for the first game
    // too. So it gets an empty one.
    for (const int number : polls)
        if (const int own = epoll_create1(0); own >= 0) replace(number, own);
}

/// Nobody writes its files, so it mustn't wait for them.
void Pass(Driver& driver, float seconds)
{
    // Goes in frames, with a shorter last step: 0.05 is a whole frame and then about 0.017. A
    // remainder below 0.001 comes from rounding and isn't worth a step.
    for (float left = seconds; left > 0.001f && !driver.HasEnded(); left -= frame)
    {
        Files::Forget(Platform::Get().writableFolder);
        driver.Step(std::min(frame, left));
    }
}

/// A copy keeps for ever what another thread has locked, and can't wait for the end of one that was there before.
void AwaitOtherThreads(Driver& driver)
{
    // Three quiet steps in a row are needed, since a step may start new work; any work sets the
    // count back to 0.
    for (int quiet = 0; quiet < 3 && !driver.HasEnded(); driver.Step(frame))
        quiet = BackgroundCount::AnyUnderWay() || WebRequest::AnyUnderWay() ? 0 : quiet + 1;
    Files::Settle("/"); // the server's, too
    const auto rests = [main = std::to_string(getpid())](const std::filesystem::directory_entry& thread)
    {
        // The state is the letter after the last bracket, as a thread's name may have brackets
        // itself. An empty text means that the thread has ended meanwhile. The main thread is left
        // out: it is running this very check.
        const std::string state = Files::Read(thread.path() / "stat").value_or(""); // "12 (client) S …"
        return thread.path().filename() == main || state.empty() || state[state.rfind(')') + 2] == 'S';
    };
    while (!std::ranges::all_of(std::filesystem::directory_iterator("/proc/self/task"), rests))
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

/// Lets a copy do it, and gives what it finds.
std::string InCopy(unsigned longestSeconds, const auto& action, const std::string& ifLonger = "",
                   const std::string& ifItCrashes = "")
{
    // What comes back depends on how the copy ends: its text after a normal end, `ifLonger` when
    // the alarm killed it, `ifItCrashes` after another signal or a failed write. An exception in
    // `action` counts as a normal end with nothing found.
    int ends[2];
    if (pipe(ends) != 0) throw std::runtime_error("no copy of the game can be asked");
    const pid_t copy = fork();
    if (copy == 0)
    {
        // A fork doesn't inherit an alarm, so each copy has to set its own.
        alarm(longestSeconds);
        std::string found;
        try
        {
            found = action();
        }
        catch (const std::exception&) // it is covered
        {
        }
        // Leaves without destructors and exit handlers, which would tidy up things that the first
        // game still uses.
        _exit(write(ends[1], found.data(), found.size()) < 0);
    }
    // As long as this end is open here, the reading below would never come to an end.
    close(ends[1]);
    std::string found;
    char part[4096];
    // Reads everything before waiting: a copy with more to say than the pipe holds can't end until
    // somebody reads.
    for (ssize_t size; (size = read(ends[0], part, sizeof part)) > 0;) found.append(part, static_cast<size_t>(size));
    close(ends[0]);
    int state = 0;
    waitpid(copy, &state, 0);
    // Must come first, as a death by alarm would otherwise pass for a crash.
    if (WIFSIGNALED(state) && WTERMSIG(state) == SIGALRM) return ifLonger;
    return state == 0 ? found : ifItCrashes;
}

// ---- The controls

struct Control
{
    Handle<const SceneObject> object;
    std::string name;
    bool isOff;
};

/// A row, a tab or a language that is chosen already needn't answer.
bool IsChosen(const SceneObject& object)
{
    // The mark has to be a visible child with an image, known by its own name or by the end of its
    // sprite's.
    const auto isMark = [](const SceneObject* child)
    {
        const auto* image = child->IsActive() ? child->Get<ZCImage>() : nullptr;
        return image &&
               (child->Name() == "bgImage" || (image->GetSprite() && image->GetSprite()->name.ends_with("chosen")));
    };
    const auto* toggle = object.Get<ZCToggle>();
    const auto* tabs = object.Parent() ? object.Parent()->Get<TabRow>() : nullptr;
    // A toggle counts only within a group, as a lone one that is on can still be switched off. In
    // a row the mark may also be a sibling of the control.
    return (toggle && toggle->IsOn() && toggle->Group()) || (tabs && &tabs->Tab(tabs->Index()) == &object) ||
           std::ranges::any_of(object.Children(), isMark) ||
           (object.GetInParents<Row>() && std::ranges::any_of(object.Parent()->Children(), isMark));
}

/// What doesn't follow the pointer, a text, and an empty cell promise nothing.
bool LooksAlive(const SceneObject& object)
{
    // A cell is empty only when both parts are hidden; with a visible "Plus" it still has to
    // answer.
    const auto isHidden = [&](const char* part) { return !object.Find(part)->IsActiveSelf(); };
    return !object.Get<ZImageText>() && !(object.Get<ItemCell>() && isHidden("Icon") && isHidden("Plus")) &&
           !Unheard::Is(object);
}

/// The names of a list's lines, which go on with a colon and the reason.
std::vector<std::string> NamesIn(const std::filesystem::path& list)
{
    // "Win/Button: reason" gives "Win/Button". A line without a colon and a space is passed over,
    // and a list that can't be read gives no names.
    const std::string text = Files::Read(list).value_or("");
    std::vector<std::string> names;
    for (const std::string_view line : SplitText(text, '\n'))
        if (const size_t end = line.find(": "); end != line.npos) names.emplace_back(line.substr(0, end));
    return names;
}

/// Of those alike only a few that say something else.
std::vector<Control> ControlsOf(const SceneObject& window, const std::vector<std::string>& exceptions,
                                std::map<std::string, int>& known)
{
    std::vector<Control> controls;
    for (const ClickHandler* handler : window.GetAll<ClickHandler>())
    {
        // The handler is a mere interface, so the object is reached by a cast across to the
        // component.
        const SceneObject& object = dynamic_cast<const Component&>(*handler).Object();
        if (!object.IsActive() || object.Get<ZCInputField>() || IsChosen(object) || !LooksAlive(object)) continue;
        const auto* pressable = object.Get<Pressable>();
        const bool isOff = pressable && !pressable->IsInteractable();
        const std::string name = object.Path().substr(window.Path().size() - window.Name().size());
        const std::string kind = name + (isOff ? " off" : "");
        // An exception holds wherever it occurs in the name: "Win/Buy" covers "Win/BuyAll" as
        // well.
        if (std::ranges::any_of(exceptions, [&](const std::string& part) { return name.find(part) != name.npos; }))
            continue;
        // `known` counts both the kinds and the kinds together with their text. Of five alike that
        // read A, A, B, C and D, the first A, B and C are taken: the second A is known already,
        // and D comes when there are three. The caller keeps the counts, so they hold across all
        // windows of a script.
        if (known[kind] < 3 && known[kind + WindowControls::Read(object)]++ == 0)
        {
            ++known[kind];
            controls.push_back({&object, name, isOff});
        }
    }
    return controls;
}

/// Whether the pointer is told nothing, and a press of it shows nothing and asks for nothing.
bool IsSilent(Driver& driver, const SceneObject& control, const Objects& restless)
{
    // If this throws, InCopy returns an empty text, and the control isn't reported.
    const Vector2 place = driver.Reach(control);
    Pass(driver, 0.1f);
    // Taken before the pointer moves, so that an answer to the pointer alone is enough.
    Sight before = LookAround();
    const auto differs = [&]
    {
        const Objects changed = Changed(before, LookAround());
        return std::ranges::any_of(changed, [&](const SceneObject* object) { return !restless.contains(object); });
    };
    Input::Move(0, place);
    Pass(driver, 0.2f);
    if (differs()) return false;
    // A new start with the pointer in place: from here on only the press can make the difference.
    // The requests made until now are dropped for the same reason.
    before = LookAround();
    const auto windows = WindowStack::All();
    driver.TakeRequests();
    Input::Press(0, place);
    // Held for a frame, so that the game sees the press before the release.
    Pass(driver, frame);
    Input::Release(0);
    for (int i = 0; i < 14 && !driver.HasEnded(); ++i)
    {
        // Three single frames and then eleven tenths make 1.2 seconds. Looking after each one also
        // catches an answer that soon vanishes again.
        Pass(driver, i < 3 ? frame : 0.1f);
        auto requests = driver.TakeRequests();
        // The heartbeat is sent without a press, and so is no answer.
        std::erase_if(requests, [](const std::string& request) { return request.find("Heartbeat") != request.npos; });
        if (!requests.empty() || WindowStack::All() != windows || differs()) return false;
    }
    // A game that has ended meanwhile did answer in its way.
    return !driver.HasEnded();
}

/// What changes without a press, in the time that one is watched.
Objects ChangingAnyway(Driver& driver)
{
    const auto watch = [&]
    {
        std::string changing;
        Sight before = LookAround();
        // 36 times 0.05 are 1.8 seconds, a little more than IsSilent takes for one control. Each
        // sight is compared with the one just before, so what blinks and returns to its old look
        // is found too.
        for (int i = 0; i < 36; ++i)
        {
            Pass(driver, 0.05f);
            Sight after = LookAround();
            // The bare bytes of the addresses are sent. They hold on the other side, since a fork
            // keeps the memory's layout, and the set there drops the repeated ones.
            for (const SceneObject* object : Changed(before, after))
                changing.append(reinterpret_cast<const char*>(&object), sizeof object);
            before = std::move(after);
        }
        return changing;
    };
    const std::string found = InCopy(20, watch);
    Objects changing;
    for (size_t i = 0; i < found.size(); i += sizeof(const SceneObject*))
    {
        const SceneObject* object; // which has the same address in each copy
        std::memcpy(&object, &found[i], sizeof object);
        changing.insert(object);
    }
    return changing;
}

// Runs in a copy itself, and must detach before its first step, or the server would hear of what
// follows.
std::string PressAll(Driver& driver, const std::vector<Control>& controls)
{
    Detach();
    // Into the corner, away from the controls, so that none of them has the pointer at the start.
    Input::Move(0, {1, 1});
    // Replaces the alarm that InCopy has set and keeps what was left of it, to be set again after
    // the wait. If the short one goes off, this copy ends as one that took too long, and PressEach
    // may try again.
    const unsigned left = alarm(60); // here it may begin to wait for another thread
    Pass(driver, 3);                 // until the last tips have gone
    alarm(left);
    const Objects restless = ChangingAnyway(driver);
    std::string silent;
    for (const Control& control : controls)
    {
        // Gives an empty text when the control answers. A press that takes too long gives one too,
        // while one that ends the game is reported.
        const auto press = [&]
        {
            return IsSilent(driver, *control.object, restless)
                       ? fmt::format("{}{}: \"{}\"\n", control.name, control.isOff ? ", switched off" : "",
                                     WindowControls::Read(*control.object))
                       : "";
        };
        // Longer takes what waits for another thread.
        silent += InCopy(20, press, "", control.name + " ends the game\n");
    }
    return silent;
}
} // namespace

std::string Tour::PressEach(const std::filesystem::path& script, const Setting& setting, int32_t level)
{
    const std::string text = Files::Read(script).value();
    // Set before the driver is made, so that the game starts in that language.
    Platform::Get().systemLanguage = setting.language;
    Driver driver({}, setting.screen);
    driver.Begin();
    // Two folders up: for "a/b/script" it is "a/silent.list".
    const std::vector<std::string> exceptions = NamesIn(script.parent_path().parent_path() / "silent.list");
    std::map<std::string, int> known;
    // A script that names the guide needs its window; in the others it is closed after each line.
    const bool isGuided = text.find("NovicePlane") != text.npos;
    std::string silent;
    for (const std::string_view line : SplitText(text, '\n'))
    {
        if (line.empty() || line[0] == '#') continue;
        // With a level of 12, "rich 30" is run as "rich 12"; 0 leaves the line as it stands.
        const bool isOther = level != 0 && line.starts_with("rich");
        std::string window = WindowShownBy(line);
        try
        {
            DriverCommands::Run(driver, isOther ? fmt::format("rich {}", level) : line);
        }
        catch (const std::exception&) // that level doesn't have it yet; Play tells of what no level has
        {
            // Without a window nothing is pressed for this line, and the script goes on.
            window.clear();
        }
        if (driver.HasEnded()) break;
        if (!isGuided) SceneManager::Instance().CloseWindos(NoviceManager::window); // it would cover the others
        if (window.empty()) continue;
        const auto controls = ControlsOf(WindowControls::FindWindow(window).Object(), exceptions, known);
        // Directly before the fork, as any further step could set the other threads to work again.
        AwaitOtherThreads(driver);
        const std::string late = window + " takes too long\n";
        // Starts as "too long", so that the loop runs at all; without controls it is skipped. Only
        // lateness is tried again, up to three times, since it depends on chance whether a thread
        // held a lock at the fork. A crash is reported at once.
        std::string found = controls.empty() ? "" : late;
        for (int tries = 0; tries < 3 && found == late; ++tries)
            found = InCopy(500, [&] { return PressAll(driver, controls); }, late, window + " ends the game\n");
        silent += found;
    }
    return silent;
}
