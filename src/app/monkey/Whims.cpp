/*
 * Chooses what a random player does next and gives it as a line of the driver's commands. Next
 * first serves commands already planned, then draws a kind of move, and the methods for each kind
 * look at the windows now shown to find a target. Between calls it remembers the names of
 * requests, the last packet of each message type, how often each control was tapped and whether
 * the server is in trouble. Chance comes from a generator seeded in the constructor, so an added
 * draw changes the choices after it.
 */
#include "app/monkey/Whims.h"

#include "app/Driver.h"
#include "app/monkey/Nonsense.h"
#include "app/WindowControls.h"
#include "engine/controls/Canvas.h"
#include "engine/controls/Pressable.h"
#include "engine/controls/ZCInputField.h"
#include "engine/files/Files.h"
#include "engine/Platform.h"
#include "engine/scene/FieldText.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/WindowStack.h"
#include "protocol/Json.h"

#include <algorithm>
#include <fmt/format.h>
#include <nlohmann/json.hpp>

namespace
{
// None of these holds a line break, since a command has to stay on one line of the course.
const std::string nonsense[] = {
    "0",
    "-1",
    "007",
    "1e9",
    "NaN",
    "2147483648",
    "99999999999999999999",
    "0.5",
    "{0} {} %s%n",
    "#|,;:&=_",
    "<color=#ff0000>红<b>",
    "../../../x",
    "'; --\"\\",
    "    ",
    "🐉👩‍👩‍👧‍👦é\u202Eabc\u200B",
    "沈括",
    "长" + std::string(3000, 'w'),
};

/// What a finger can press now.
std::vector<Pressable*> InReach(const SceneObject& window)
{
    std::vector<Pressable*> found = window.GetAll<Pressable>();
    std::erase_if(found,
                  [](const Pressable* control)
                  {
                      if (!control->Object().IsActive() || !control->IsInteractable()) return true;
                      // What lies on top at the control's centre has to be the control itself or
                      // something below it in the tree, such as its label. A control covered there
                      // by another window is dropped.
                      const SceneObject* top = Canvas::TopAt(Canvas::AreaOnScreen(control->Object()).Centre());
                      return !top || (top != &control->Object() && !top->IsBelow(control->Object()));
                  });
    return found;
}

/// Out of a window or a scene.
bool LeadsOut(const SceneObject& control)
{
    const std::string_view name = control.Name();
    // Goes by the name alone, with capitals as written: F_Back counts, and so does any name that
    // merely contains Back or Close.
    return name.find("Close") != name.npos || name.find("Back") != name.npos;
}

/// A command at a pixel, with a word for who reads it.
std::string At(const char* command, Vector2 pixel, const SceneObject* control = nullptr)
{
    // Turns y over, as the command counts it from the other edge: on a screen 720 high, 20 becomes
    // 700. With an empty command the result starts with a space, so it can be appended to another
    // command as a second point.
    return fmt::format("{} {:.0f} {:.0f}{}", command, pixel.x, static_cast<float>(Platform::Get().screen.y) - pixel.y,
                       control ? " " + control->Path() : "");
}
} // namespace

Whims::Whims(Driver& driver, uint32_t seed, const std::filesystem::path& tour) : driver(driver), random(seed)
{
    // Keeps a copy of the last packet for each opcode, from which Flood later makes its spoilt
    // messages. The hook holds this object's address, so the destructor has to take it away.
    driver.Server().onSend = [this](Packet packet)
    { sent[Server::FromPacket(packet).Type().opcode].assign(packet.begin(), packet.end()); };
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(tour))
        if (entry.path().extension() == ".txt" && entry.path().parent_path().filename() != "common") // for developers
            files.push_back(entry.path());
    // A directory is listed in no fixed order. Sorting makes the same seed pick the same script.
    std::ranges::sort(files);
    for (const std::filesystem::path& file : files)
    {
        // A script that can't be read throws here instead of being left out, which would shift the
        // choices of a seed.
        const std::string text = Files::Read(file).value();
        std::vector<std::string>& script = scripts.emplace_back();
        for (const std::string_view line : SplitText(text, '\n'))
            if (!line.empty() && line[0] != '#') script.emplace_back(line);
    }
}

/// The server may still say goodbye to somebody.
Whims::~Whims() { driver.Server().onSend = nullptr; }

std::vector<std::string> Whims::Beginning()
{
    std::vector<std::string> lines = Any(scripts);
    // Keeps the first lines, at least one and at most all: a script of 10 gives 1 to 10. Each
    // script needs a command in it, or the remainder would divide by zero.
    lines.resize(1 + random() % lines.size());
    return lines;
}

std::string Whims::Recall()
{
    // The line is taken out of its script, so what it counts on may not be there. Watch::Do lets
    // such a failed command pass.
    const std::string& line = Any(Any(scripts));
    static constexpr std::string_view idle[] = {"enter", "newcomer", "show", "wait", "expect", "rank", "set"};
    const bool isPlaying = !WindowControls::IsShown("LoadLoginPanel") && !WindowControls::IsShown("ZLoadingPlane");
    // Compares the first word only, so "wait" with anything behind it is idle too. An idle line
    // becomes a tap, as does any line while the login or the loading is shown.
    return !isPlaying || std::ranges::count(idle, line.substr(0, line.find(' '))) ? Tap() : line;
}

std::string Whims::Next()
{
    // Comes before the plan, which is kept and goes on after the restart.
    if (driver.HasEnded()) return "restart";
    // Cuts the name out from between the first quotes: {"Login":1} gives Login. Names are kept for
    // Trouble to refuse, up to 100 of them, repeats included.
    for (const std::string& request : driver.TakeRequests())
        if (asked.size() < 100) asked.push_back(request.substr(2, request.find('"', 2) - 2));
    driver.TakeEvents();
    if (!planned.empty())
    {
        std::string next = std::move(planned.front());
        planned.pop_front();
        return next;
    }
    // Trouble lasts for about fifteen free moves; planned ones don't count, as they return above.
    if (isServerIll && OneIn(15))
    {
        isServerIll = false;
        return "server well";
    }
    // Now and then he goes on from the login, as random taps alone might keep him there for long.
    // Another window in front of it has to go first.
    if (WindowControls::IsShown("LoadLoginPanel") && OneIn(4))
        return WindowStack::All().back()->HandleID.ends_with("LoadLoginPanel") ? "enter" : Leave();

    // The limits add up, so each kind has the difference to the limit before it: 60 in a hundred
    // are taps, 8 recalled lines, and 1 a journey. A draw of 76 gives Escape.
    const uint32_t whim = random() % 100;
    if (whim < 60) return Tap();
    if (whim < 68) return Recall();
    if (whim < 75) return Write();
    if (whim < 77) return "key Escape";
    if (whim < 85) return Swipe();
    if (whim < 95) return Wait();
    if (whim < 97) return Trouble();
    if (whim < 99) return Leap();
    return Travel();
}

std::string Whims::Travel()
{
    std::vector<std::string> lines = OneIn(2) ? Any(scripts) : Beginning();
    static const std::string fields[] = {"tilemap", "tilemap temple", "besiege 111 300", "defend 111"};
    if (OneIn(6)) lines = {"enter", Any(fields)}; // the scripts don't stay there
    // The plan follows the restart returned here, one line for each call of Next.
    planned.assign(lines.begin(), lines.end());
    return "restart";
}

Vector2 Whims::AnyPixel()
{
    const Vector2Int screen = Platform::Get().screen;
    return {static_cast<float>(random() % static_cast<uint32_t>(screen.x)),
            static_cast<float>(random() % static_cast<uint32_t>(screen.y))};
}

std::string Whims::Tap()
{
    const std::vector<ZBasePlane*> windows = WindowStack::All();
    if (windows.empty() || OneIn(8)) return At("tap", AnyPixel());
    std::vector<Pressable*> controls;
    // One time in five any window may be tried, even one behind. When it offers nothing, the loop
    // goes from the front window back to the first that has a control in reach.
    if (OneIn(5)) controls = InReach(Any(windows)->Object());
    for (size_t i = windows.size(); i > 0 && controls.empty(); --i) controls = InReach(windows[i - 1]->Object());
    if (controls.empty()) return At("tap", AnyPixel());
    // Two draws from the same list, so both fingers can land on one control.
    if (OneIn(8))
        return At("both", Canvas::AreaOnScreen(Any(controls)->Object()).Centre()) +
               At("", Canvas::AreaOnScreen(Any(controls)->Object()).Centre());
    // What he doesn't know yet draws him more.
    const SceneObject* control = nullptr;
    // Of four draws the control tapped least wins, and the earlier one on a tie: counts of 3, 0,
    // 5, 0 give the second. Favouring only among four leaves the known controls a chance.
    for (int i = 0; i < 4; ++i)
        if (const SceneObject& other = Any(controls)->Object();
            !control || tapped[other.Path()] < tapped[control->Path()])
            control = &other;
    ++tapped[control->Path()];
    const bool isOut = ZLoadSceneManager::Instance().mCurGameProgress > GP_World;
    if (isOut && LeadsOut(*control) && !OneIn(6)) return At("tap", AnyPixel()); // he is in no hurry to come home
    return At("tap", Canvas::AreaOnScreen(*control).Centre(), control);
}

std::string Whims::Write()
{
    std::vector<const Pressable*> fields;
    for (const ZBasePlane* window : WindowStack::All())
        for (const Pressable* control : InReach(window->Object()))
            if (control->As<ZCInputField>()) fields.push_back(control);
    if (fields.empty()) return Tap();
    // No path is added as in Tap, because what follows the pixel is the text to write.
    return At("write", Canvas::AreaOnScreen(Any(fields)->Object()).Centre()) + " " + Any(nonsense);
}

std::string Whims::Swipe()
{
    const Vector2 from = AnyPixel();
    // One time in four the finger ends where it began.
    return At("swipe", from) + At("", OneIn(4) ? from : AnyPixel());
}

std::string Whims::Wait()
{
    static constexpr float seconds[] = {0.1f, 0.3f, 0.5f, 1, 1, 3, 12};
    return fmt::format("step {}", Any(seconds));
}

std::string Whims::Trouble()
{
    isServerIll = true;
    // Cutting and going down have one chance in six each, delay and refusal two each.
    switch (random() % 6)
    {
    case 0:
        return "server cut";
    case 1:
        return "server down";
    case 2:
    case 3:
        // Evaluated from left to right: half the time the first factor is 0 and so is the delay,
        // otherwise it is 0 to 7.
        return fmt::format("server delay {}", random() % 2 * random() % 8);
    default:
        // Before any request has been seen there is nothing to refuse, so he taps.
        return asked.empty() ? Tap() : fmt::format("server refuse {} {}", Any(asked), random() % 3);
    }
}

std::string Whims::Leap()
{
    switch (random() % 5)
    {
    case 4: // another account
        // The waits let each panel appear before it is pressed. When a step fails, the others are
        // still done, as Next knows nothing of the result.
        planned = {
            "restart",
            "press LoadLoginPanel/F_SeverStartButton",
            "wait LoadLoginPanel/F_RoleInfo",
            "press LoadLoginPanel/F_NewAccButton",
            "wait AccountListPanel/F_MItem[0]/S_Button",
            fmt::format("press AccountListPanel/F_MItem[{}]/{}", random() % 3, OneIn(2) ? "S_Button" : "S_NewButton"),
            "press SecondTimeConfirmPanel/F_ConButton",
            "step 3",
            "enter"};
        return "step 1";
    case 0:
        return "kill";
    case 1:
        return "restart";
    default:
        return fmt::format("skip {}", OneIn(2) ? 1 : 30);
    }
}

std::vector<std::string> Whims::Flood()
{
    std::vector<std::string> lines;
    const auto add = [&](const SharedMessage& message)
    {
        // A request is sent as if by another player, since the server doesn't push those. dump()
        // writes the JSON on one line, as the course needs.
        lines.push_back(fmt::format("{} {} {}", message.Type().IsRequest() ? "other 王安" : "push", message.Type().name,
                                    ToJson(message).dump()));
    };
    for (const MessageType* type : AllMessageTypes())
        if (type->kind != MessageKind::Record) add(Nonsense(*type, random));
    for (const auto& [type, packet] : sent)
        for (int i = 0; i < 6; ++i)
        {
            // Unpacked anew for each of the six, because Spoil changes the message in place and
            // the damage would add up.
            const SharedMessage message = Server::FromPacket(packet);
            Spoil(message, random);
            add(message);
        }
    // The size is read once, before the list grows: 300 messages get 100 pauses. Shuffling then
    // spreads them, so the game runs on between the messages.
    for (size_t i = lines.size() / 3; i > 0; --i) lines.push_back("step 0.1");
    std::ranges::shuffle(lines, random);
    return lines;
}

std::string Whims::Leave()
{
    const std::vector<ZBasePlane*> windows = WindowStack::All();
    // Searches from the front for a window of these two kinds. When there is none, the empty
    // result tells Settle that nothing is left to leave.
    const auto front = std::find_if(windows.rbegin(), windows.rend(), [](const ZBasePlane* window)
                                    { return window->nUiType == UI_NORMAL || window->nUiType == UI_TEMP; });
    if (front == windows.rend()) return {};
    const auto leads = [](const Pressable* control) { return LeadsOut(control->Object()); };
    auto controls = InReach((*front)->Object());
    for (auto above = windows.rbegin(); controls.empty() && above != front; ++above)
        controls = InReach((*above)->Object());        // a question covers it
    if (controls.empty() && OneIn(4)) return "step 5"; // a pointer of the guide goes by itself
    const bool hasWayOut = std::ranges::any_of(controls, leads);
    if (controls.empty() || (!hasWayOut && OneIn(2))) // some go when he taps beside them
        return At("tap", AnyPixel(), &(*front)->Object());
    // Mostly he takes a way out, but one time in four any control will do, so a way out that leads
    // nowhere can't hold him for good.
    if (hasWayOut && !OneIn(4)) std::erase_if(controls, std::not_fn(leads));
    const SceneObject& control = Any(controls)->Object();
    return At("tap", Canvas::AreaOnScreen(control).Centre(), &control);
}
