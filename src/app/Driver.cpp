/*
 * Runs the game inside this process on a clock of its own, against a local server or a given
 * address, and works it through controls, pixels and keys. The constructor prepares folder, clock,
 * servers and hooks before Start makes the game. Game time passes in Frame, which serves the other
 * side, waits for files and background work, and then steps the game; Step and Rest cut longer
 * times into such frames. Input is only queued until a frame runs, so each gesture mixes presses
 * with frames. Any frame may end the game and empty `program`, which is why so many methods test
 * it.
 */
#include "app/Driver.h"

#include "activities/guide/NoviceManager.h"
#include "app/WindowControls.h"
#include "engine/Background.h"
#include "engine/controls/Canvas.h"
#include "engine/controls/Pressable.h"
#include "engine/controls/ZCScrollView.h"
#include "engine/controls/ZCText.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/files/WebRequest.h"
#include "engine/input/PointerInput.h"
#include "engine/painting/Painter.h"
#include "engine/Platform.h"
#include "engine/Random.h"
#include "framework/events/ZEventManager.h"
#include "framework/window/SceneManager.h"
#include "framework/window/ZCMainCanvas.h"
#include "framework/ZEngine.h"
#include "net/Session.h"
#include "net/transports/OneThreadSynchronizationContext.h"
#include "protocol/Json.h"
#include "records/online/CityManage.h"
#include "server/files/SampleFiles.h"
#include "tools/ScreenCaptureNo.h"
#include "ui/controls/GreyItem.h"
#include "ui/lists/ZCScrollRect.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>
#include <thread>

namespace
{
using nlohmann::json;

constexpr float frameSeconds = 1.0f / 30, longestFrame = 1.0f / 3;
constexpr float pauseSeconds = 0.3f; // after a press: buttons refuse a second one that comes sooner

json ToJson(const Arg& value)
{
    if (const auto* number = value.As<int32_t>()) return *number;
    if (const auto* number = value.As<int64_t>()) return *number;
    if (const auto* number = value.As<float>()) return *number;
    if (const auto* flag = value.As<bool>()) return *flag;
    // A message is wrapped in its name, so that a reader can tell its type. What has no case here
    // is told as text.
    if (const auto* message = value.As<SharedMessage>()) return {{message->Type().name, ::ToJson(*message)}};
    return value.IsNone() ? json() : json(value.Text());
}

/// One thing that has happened, on one line.
std::string Told(std::string_view name, json content)
{
    // Text that isn't valid UTF-8 would make dump throw; its bad bytes are replaced instead.
    return json{{name, std::move(content)}}.dump(-1, ' ', false, json::error_handler_t::replace);
}

/// Scrolls the lists around an object so far that its middle can be seen.
void BringIntoView(const SceneObject& object)
{
    // Goes on to the outermost object, since lists can lie within lists.
    for (const SceneObject* above = object.Parent(); above; above = above->Parent())
    {
        auto* view = above->Get<ZCScrollView>();
        // Parts of a view that lie outside its content don't move with it, so scrolling wouldn't
        // help them.
        if (!view || !view->Content() || !object.IsBelow(*view->Content())) continue;
        const Rectangle window = Canvas::AreaOnScreen(*view->Content()->Parent());
        const Rectangle content = Canvas::AreaOnScreen(*view->Content());
        // Measured anew for each list, because scrolling an inner one has moved the object.
        const Vector2 middle = Canvas::AreaOnScreen(object).Centre();
        if (window.Contains(middle)) continue;
        if (auto* list = above->Get<ZCScrollRect>())
        {
            // The loop goes over a copy, so SelectGroup may change the list's own items.
            for (const ZCScrollRect::ScrollItem& item : std::vector(list->GetAllItem()))
                if (item.m_GameObject.Get() == &object || object.IsBelow(*item.m_GameObject))
                    list->SelectGroup(item.m_GroupIndex, true);
            continue;
        }
        // The share of the hidden length to scroll by. With content 1000 wide, a window of 400 and
        // the object's middle at 700, it is (700 - 200) / 600, or 0.83. A middle at 950 would give
        // 1.25 and is held at 1; if nothing is hidden, it is 0.
        const auto share = [](float wanted, float hidden)
        { return hidden > 0 ? std::clamp(wanted / hidden, 0.0f, 1.0f) : 0; };
        view->SetPosition({share(middle.x - content.x - window.width / 2, content.width - window.width),
                           share(middle.y - content.y - window.height / 2, content.height - window.height)});
    }
}
} // namespace

Driver::Driver(std::filesystem::path where, Vector2Int screen) : Driver(std::move(where), screen, "", {}) {}

Driver::Driver(const std::string& serverAddress, SecondGame::OnFrame tell)
    : Driver({}, {1280, 720}, serverAddress, std::move(tell))
{
}

Driver::Driver(std::filesystem::path where, Vector2Int screen, const std::string& serverAddress,
               SecondGame::OnFrame tell)
    : folder(std::move(where)), ownsFolder(folder.empty()), onFrame(std::move(tell))
{
    // Without a folder from the caller it makes one, which the destructor removes again.
    if (ownsFolder)
    {
        std::string name = (std::filesystem::temp_directory_path() / "game_XXXXXX").string();
        // mkdtemp writes the final name over the six X, so it needs a string it may change.
        if (!mkdtemp(name.data())) throw std::runtime_error("there is no room for a temporary folder");
        folder = name;
    }
    Platform::Get().writableFolder = folder;
    Platform::Get().screen = screen;
    Time::Use(&clock);
    if (serverAddress.empty())
        server = std::make_unique<LocalServer>(NetworkHelper::ToIPEndPoint("127.0.0.1:0"));
    else
        Platform::Get().deviceId = "second";
    // Port 0 lets the system choose a free one, so the address is known only after the server has
    // been made. The same holds for the file server below.
    Settings::Set("server.address=" + (server ? server->Address().ToString() : serverAddress));
    files = std::make_unique<FileServer>(NetworkHelper::ToIPEndPoint("127.0.0.1:0"),
                                         Platform::Get().packagedFolder.parent_path() / "served", SampleFiles());
    Settings::Set("server.resources=http://" + files->Address().ToString());
    // The hooks are static but hold `this`, so the destructor has to take them away.
    Session::onSend = [this](MessageRef message)
    {
        requests.push_back(Told(message.type.name, ::ToJson(message)));
        // Makes the next frames wait for an answer again.
        silentFrames = 0;
    };
    ZEventManager::onSend = [this](const std::string& name, const Args& args)
    {
        json values = json::array();
        for (const Arg& value : args) values.push_back(ToJson(value));
        events.push_back(Told(name, std::move(values)));
    };
    Start();
}

Driver::~Driver()
{
    // The games go first, while the server, hooks and clock they use are still there.
    second.reset();
    program.reset();
    others.clear();
    Session::onSend = nullptr;
    ZEventManager::onSend = nullptr;
    Time::Use(nullptr);
    // A folder that the caller gave stays, with all that the game wrote.
    if (!ownsFolder) return;
    Files::Forget(folder);
    Files::Discard(folder);
}

void Driver::Start()
{
    // The same seed at each start, so that chance repeats itself.
    Random::Seed(1);
    Time::SetScale(1); // the game before may have ended in a pause
    Platform::Get().quitAsked = false;
    program.emplace();
    // `hasBegun` outlasts the program: after a Restart the new game begins at once, while a fresh
    // driver waits for Begin.
    if (hasBegun)
        program->Begin();
    else
        ZEngine::InitManager(); // the windows, which otherwise come with the loading screen
    Frame(frameSeconds);
}

void Driver::Begin()
{
    CheckRunning();
    hasBegun = true;
    program->Begin();
    Frame(frameSeconds);
}

void Driver::EnterCity(bool isGuided)
{
    if (!hasBegun) Begin();
    // Alone, the login button comes by itself. Otherwise the start button has to be pressed first,
    // unless the login button is showing already.
    if (const bool isAlone = Settings::Number("build.gameOperation") == 0; isAlone)
    {
        WaitFor("LoadLoginPanel/F_LoginBtn");
        Step(2); // the server is chosen already, and tells meanwhile who he is
    }
    else if (!WindowControls::IsShown("LoadLoginPanel/F_LoginBtn"))
    {
        WaitFor("LoadLoginPanel/F_SeverStartButton");
        Press("LoadLoginPanel/F_SeverStartButton");
        WaitFor("LoadLoginPanel/F_LoginBtn");
    }
    if (WindowControls::IsShown("LoadLoginPanel/F_SecletCamp"))
    {
        // The first lord on a local server gets the plain name. Later ones, and all on a foreign
        // server, where `server` is null, add uid % 100: 34 for 1234.
        const bool isFirst = server && !server->realm.FindByName("沈括");
        const int64_t id = CityManage::Instance().mUserData.uid;
        Type("LoadLoginPanel/F_IDInputField", isFirst ? "沈括" : fmt::format("沈括{}", id % 100));
        Type("LoadLoginPanel/F_CityIDInputField", "山水城");
        Press("LoadLoginPanel/F_SecletEnterGameButton");
        WaitFor("LoadLoginPanel/F_RoleInfo");
    }
    Press("LoadLoginPanel/F_LoginBtn");
    WaitFor("MainUIPanel");
    while (WindowControls::IsShown("ZLoadingPlane")) Step(0.5f);
    // A guided caller finds the chapter's and the guide's windows as they came; for others they
    // are closed, as they could cover what is to be pressed.
    if (isGuided) return;
    for (const char* window : {"UIPanel/QPH/ChapterPanel", NoviceManager::window})
        SceneManager::Instance().CloseWindos(window);
}

void Driver::WaitFor(std::string_view control)
{
    // Looks before it waits, so a control that is there costs no time. It gives up after 60
    // seconds of game time.
    for (int seconds = 0; !WindowControls::IsShown(control); ++seconds)
    {
        if (seconds == 60) throw std::runtime_error(fmt::format("{} doesn't show up", control));
        Step(1);
    }
}

void Driver::CheckRunning() const
{
    if (!program) throw std::logic_error("the game has ended");
}

void Driver::Frame(float seconds)
{
    CheckRunning();
    clock.Advance(seconds);
    // Counts how far the second game has fallen behind; FrameForBoth goes by it.
    secondIsBehind += seconds;
    // `onFrame` is called only when the server isn't this driver's own.
    server ? server->Update() : onFrame(seconds);
    // What one side has sent takes a moment to reach the other, however fast the clock goes. A silent line isn't waited
    // for: Step reads it anyway.
    if (silentFrames < 3 || WebRequest::AnyUnderWay())
        silentFrames = OneThreadSynchronizationContext::Instance().UpdateAfter(1) ? 0 : silentFrames + 1;
    // The clock doesn't run ahead of pictures that are being made, however busy the machine is.
    while (files->IsMaking()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    // Nor of a disk that works: a request may leave only once it is written.
    if (BackgroundCount::AnyUnderWay()) Files::Settle(folder);
    // Gives background work about as much real time as the frame has game time: up to 34 sleeps of
    // a millisecond for 1/30 second. What isn't done by then goes on during later frames.
    for (float left = seconds; left > 0 && BackgroundCount::AnyUnderWay(); left -= 0.001f)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    onStep ? onStep(*program) : program->Step();
    // The program is dropped only after its step has returned, never from within it.
    if (Platform::Get().quitAsked) program.reset();
}

/// A second game that stood still for long would lose its line.
void Driver::FrameForBoth(float seconds)
{
    constexpr float longestSilence = 10;
    Frame(seconds);
    if (second && secondIsBehind >= longestSilence) LetSecondCatchUp();
}

void Driver::Step(float seconds)
{
    CheckRunning();
    // Long waits in longer frames: a day is done in a minute.
    const float frame = std::clamp(seconds / 1000, frameSeconds, longestFrame);
    // The small threshold keeps a rounding remainder from costing another frame. 10 seconds take
    // about 300 frames of 1/30; 100 seconds take about 1000 of 0.1. It stops early when the game
    // ends.
    for (float left = seconds; left > frame * 0.001f && program; left -= frame) FrameForBoth(std::min(frame, left));
}

void Driver::Rest(float seconds)
{
    // Always the longest frames: 10 seconds take about 30, where Step needs 300. Unlike Step, it
    // does nothing if the game has already ended.
    for (float left = seconds; left > 0 && program; left -= longestFrame)
        FrameForBoth(std::min(longestFrame, left));
}

void Driver::Open(std::string path, const Args& args)
{
    CheckRunning();
    // A bare name gets the usual folder: ChapterPanel becomes UIPanel/QPH/ChapterPanel.
    if (path.find('/') == path.npos) path = "UIPanel/QPH/" + path;
    if (!SceneManager::Instance().ShowWindos(path, args))
        throw std::invalid_argument(path + " doesn't open; the log says why");
    Frame(frameSeconds);
}

Vector2 Driver::PlaceOf(std::string_view name) const
{
    CheckRunning();
    const SceneObject& control = WindowControls::Find(name);
    const Vector2 place = Reach(control);
    // A press on a control that is switched off would do nothing and go unnoticed, so the caller
    // gets the reason, if the control carries one.
    if (const auto* pressable = control.Get<Pressable>(); pressable && !pressable->IsInteractable())
    {
        const auto* lock = control.Get<LockReason>();
        throw std::invalid_argument(
            fmt::format("{} is switched off: {}", name, lock ? ZCText::translate(lock->Reason()) : "nobody knows why"));
    }
    return place;
}

Vector2 Driver::Reach(const SceneObject& control) const
{
    BringIntoView(control);
    const Vector2 place = Canvas::AreaOnScreen(control).Centre();
    const std::vector<SceneObject*> touched = Canvas::FindAt(place);
    if (touched.empty()) throw std::invalid_argument(fmt::format("{} is out of reach", control.Name()));
    // The first hit may be a part of the control, such as the label on a button. Anything else
    // would take the press itself.
    if (touched[0] != &control && !touched[0]->IsBelow(control))
        throw std::invalid_argument(fmt::format("{} is covered by {}", control.Name(), touched[0]->Path()));
    return place;
}

void Driver::Hold(std::string_view control, float seconds)
{
    Touch(control);
    // At least one frame, so that the game sees the finger down.
    Step(std::max(seconds, frameSeconds));
    Release();
}

// The finger stays down, and no frame runs: the caller goes on with Step and ends with Release.
void Driver::Touch(std::string_view control) { Input::Press(0, PlaceOf(control)); }

void Driver::Release()
{
    Input::Release(0);
    // The game may have ended while the finger was down, and Step would throw then.
    if (program) Step(pauseSeconds);
}

void Driver::Move(Vector2 from, Vector2 to)
{
    constexpr int frames = 10;
    Input::Press(0, from);
    // The game sees the finger at rest first, and then ten equal moves: 200 pixels go by 20 a
    // frame.
    Frame(frameSeconds);
    for (int i = 1; i <= frames; ++i)
    {
        Input::Move(0, from + (to - from) * (static_cast<float>(i) / frames));
        Frame(frameSeconds);
    }
    Frame(pauseSeconds); // the finger rests before it rises, so that nothing glides on
    Input::Release(0);
    Step(pauseSeconds);
}

void Driver::Drag(std::string_view control, Vector2 distance)
{
    const Vector2 from = PlaceOf(control);
    Move(from, from + distance);
}

void Driver::DragTo(std::string_view control, std::string_view target)
{
    CheckRunning();
    // Only the target's centre counts. It isn't scrolled into view, and may be covered or switched
    // off.
    const Vector2 to = Canvas::AreaOnScreen(WindowControls::Find(target)).Centre();
    Move(PlaceOf(control), to);
}

void Driver::Type(std::string_view field, std::string text)
{
    Press(field);
    Write(std::move(text));
}

void Driver::Write(std::string text)
{
    CheckRunning();
    // Control and A mark what the focused field holds, so that the new text replaces it. Both keys
    // are up again before the text comes.
    Input::KeyDown(Key::LeftControl);
    Input::KeyDown(static_cast<Key>('a'));
    Frame(frameSeconds);
    Input::KeyUp(static_cast<Key>('a'));
    Input::KeyUp(Key::LeftControl);
    Input::Type(std::move(text));
    Frame(frameSeconds);
}

void Driver::Tap(Vector2 pixel, std::optional<Vector2> second)
{
    CheckRunning();
    Input::Press(0, pixel);
    // Both fingers go down before the same frame and rise after it, which makes it one touch with
    // two fingers.
    if (second) Input::Press(1, *second);
    Frame(frameSeconds);
    Input::Release(0);
    if (second) Input::Release(1);
    Step(pauseSeconds);
}

void Driver::Press(Key key)
{
    CheckRunning();
    Input::KeyDown(key);
    Frame(frameSeconds);
    Input::KeyUp(key);
    // The key may have ended the game, and Frame would throw then.
    if (program) Frame(frameSeconds);
}

Texture Driver::Picture()
{
    CheckRunning();
    // Lasts until the method returns, and so covers the drawing and the painting. No time passes
    // for a picture.
    const ScreenCaptureNo::Pause without(ZCMainCanvas::Instance().Object());
    DrawList list;
    program->Draw(list);
    return Paint(list, Platform::Get().screen);
}

void Driver::Resize(Vector2Int screen)
{
    CheckRunning();
    if (screen.x < 1 || screen.y < 1 || screen.x > 16'384 || screen.y > 16'384)
        throw std::invalid_argument("a screen has 1 to 16384 pixels each way");
    Platform::Get().screen = screen;
    // The game has run once at the new size before the caller measures anything.
    Frame(frameSeconds);
}

void Driver::Restart()
{
    // The old game is gone before Start makes the next. Server, folder and settings stay, so it
    // meets the same world.
    program.reset();
    Start();
}

void Driver::RestartServer()
{
    // Read before the server goes: the new one takes the same address, which the game's settings
    // still name. It needs a server of the driver's own.
    const IPEndPoint address = server->Address();
    others.clear();
    // The old server has to give up its port before the new one can listen there.
    server.reset();
    server = std::make_unique<LocalServer>(address, folder / "server");
}

void Driver::Kill()
{
    CheckRunning();
    program->Kill();
    program.reset();
    // Only after the program is gone. From here on, whatever calls CheckRunning throws until
    // Restart.
    Files::Forget(folder);
}
