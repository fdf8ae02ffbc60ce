/*
 * Queues input events as they arrive and turns them into a state that holds for a whole frame.
 * Press, Move, KeyDown and the like only append to the queue. NextFrame clears what was true for
 * one frame, then lets Take apply events in order until one has to wait. The look-ups read that
 * state, so within a frame they agree with each other. Nothing here is locked.
 */
#include "engine/input/Input.h"

#include "engine/time/Time.h"

#include <algorithm>
#include <deque>

namespace Input
{
namespace
{
constexpr double doubleTapSeconds = 0.3;
constexpr float doubleTapDistance = 20; // pixels

// The order counts: Take regards everything up to Cancel as an event of a finger.
enum class What
{
    Press,
    Move,
    Release,
    Cancel,
    Wheel,
    KeyDown,
    KeyUp,
    Type,
    Compose
};
struct Event
{
    What what;
    int32_t number = 0; // the finger or the key
    // For the wheel, y holds the steps.
    Vector2 position;
    std::string text;
};

// Wheel, down, up and typing last one frame; held, pointer and composition stay until an event
// changes them.
struct State
{
    std::deque<Event> waiting;
    std::vector<Touch> touches;
    Vector2 pointer;
    float wheel = 0;
    std::vector<Key> held, down, up;
    std::vector<Typed> typing;
    std::string composition;
    Touch lastTap;
    // Below 0: no tap yet.
    double lastTapTime = -1;
} state;

std::string copied; // the clipboard as long as the program has set none

// The pointer is good only until touches are added or erased.
Touch* Find(int32_t finger)
{
    const auto found = std::find_if(state.touches.begin(), state.touches.end(),
                                    [finger](const Touch& touch) { return touch.finger == finger; });
    return found == state.touches.end() ? nullptr : &*found;
}

// Compares with the press before, not with the first of a row. Presses at 1.0 s and 1.2 s, 10
// pixels apart, give 1 and 2; a third at 1.6 s comes 0.4 s later and gives 1 again. The time is
// that of taking the event, not of its arrival.
int32_t TapCount(int32_t finger, Vector2 position)
{
    const double now = Time::RealSeconds();
    const bool again = state.lastTapTime >= 0 && now - state.lastTapTime < doubleTapSeconds &&
                       finger == state.lastTap.finger &&
                       (position - state.lastTap.position).Length() < doubleTapDistance;
    state.lastTapTime = now;
    state.lastTap = {finger, TouchPhase::Began, position, {}, again ? state.lastTap.tapCount + 1 : 1};
    return state.lastTap.tapCount;
}

/// Takes the event over into this frame, or says that it must wait for the next.
bool Take(Event& event)
{
    // For other events the number is a key or unused, and could happen to equal a finger's.
    Touch* touch = event.what <= What::Cancel ? Find(event.number) : nullptr;
    // A touch that began or ended in this frame takes nothing more, or a quick tap would never be
    // seen. Press and release arriving together show as Began in one frame and Ended in the next.
    // Later events wait behind the held one, so their order is kept.
    if (touch && touch->phase != TouchPhase::Stationary && touch->phase != TouchPhase::Moved) return false;
    const Key key = static_cast<Key>(event.number);
    switch (event.what)
    {
    case What::Press:
        if (!touch)
            state.touches.push_back(
                {event.number, TouchPhase::Began, event.position, {}, TapCount(event.number, event.position)});
        break;
    case What::Move:
        if (touch)
        {
            // Several moves in a frame add up: from x 0 to 5 to 8 gives a delta of 8. The old
            // position is needed here, before it is overwritten.
            touch->delta += event.position - touch->position;
            touch->position = event.position;
            touch->phase = TouchPhase::Moved;
        }
        break;
    case What::Release:
    case What::Cancel:
        if (touch) touch->phase = event.what == What::Release ? TouchPhase::Ended : TouchPhase::Cancelled;
        // Returns before the pointer is set below, since a release carries no position.
        return true;
    case What::Wheel:
        state.wheel += event.position.y;
        return true;
    case What::KeyDown:
        // A key that repeats while held isn't down again, but each repeat is still added to the
        // typing.
        if (!IsHeld(key))
        {
            state.held.push_back(key);
            state.down.push_back(key);
        }
        state.typing.push_back({key,
                                {},
                                IsHeld(Key::LeftShift) || IsHeld(Key::RightShift),
                                IsHeld(Key::LeftControl) || IsHeld(Key::RightControl),
                                IsHeld(Key::LeftAlt) || IsHeld(Key::RightAlt)});
        return true;
    case What::KeyUp:
        // A key that wasn't held gives no up. One pressed and released within a frame is in both
        // down and up, though no longer held.
        if (std::erase(state.held, key) > 0) state.up.push_back(key);
        return true;
    case What::Type:
        state.typing.push_back({.text = std::move(event.text)});
        return true;
    case What::Compose:
        state.composition = std::move(event.text);
        return true;
    }
    // Finger 0 is the pointer. It follows moves even without a touch, as a mouse does with no
    // button pressed.
    if (event.number == 0) state.pointer = event.position;
    return true;
}
} // namespace

Rectangle textEntry;
Clipboard clipboard{[] { return copied; }, [](const std::string& text) { copied = text; }};

void Press(int32_t finger, Vector2 position) { state.waiting.push_back({What::Press, finger, position, {}}); }
void Move(int32_t finger, Vector2 position) { state.waiting.push_back({What::Move, finger, position, {}}); }
void Release(int32_t finger, bool cancelled)
{
    state.waiting.push_back({cancelled ? What::Cancel : What::Release, finger, {}, {}});
}
void Wheel(float steps) { state.waiting.push_back({What::Wheel, 0, {0, steps}, {}}); }
void KeyDown(Key key) { state.waiting.push_back({What::KeyDown, static_cast<int32_t>(key), {}, {}}); }
void KeyUp(Key key) { state.waiting.push_back({What::KeyUp, static_cast<int32_t>(key), {}, {}}); }
void Type(std::string text) { state.waiting.push_back({What::Type, 0, {}, std::move(text)}); }
void Compose(std::string text) { state.waiting.push_back({What::Compose, 0, {}, std::move(text)}); }

void NextFrame()
{
    // Touches that are over have been visible for one frame and go first. This also frees the
    // finger's number for a press that is still waiting.
    std::erase_if(state.touches, [](const Touch& touch) { return touch.IsOver(); });
    for (Touch& touch : state.touches)
    {
        touch.phase = TouchPhase::Stationary;
        touch.delta = {};
    }
    state.wheel = 0;
    state.down.clear();
    state.up.clear();
    state.typing.clear();
    while (!state.waiting.empty() && Take(state.waiting.front())) state.waiting.pop_front();
}

void Reset()
{
    // Drops waiting events too, and held keys without an up. The clipboard stays.
    state = {};
    textEntry = {};
}

const std::vector<Touch>& Touches() { return state.touches; }
const Touch* FindTouch(int32_t finger) { return Find(finger); }
Vector2 PointerPosition() { return state.pointer; }

bool PointerDown()
{
    // True for one frame, as the next one makes the touch Stationary or Moved, or ends it.
    const Touch* touch = Find(0);
    return touch && touch->phase == TouchPhase::Began;
}
bool PointerHeld()
{
    const Touch* touch = Find(0);
    return touch && !touch->IsOver();
}
bool PointerUp()
{
    const Touch* touch = Find(0);
    return touch && touch->IsOver();
}

float WheelSteps() { return state.wheel; }
bool IsHeld(Key key) { return std::find(state.held.begin(), state.held.end(), key) != state.held.end(); }
bool IsDown(Key key) { return std::find(state.down.begin(), state.down.end(), key) != state.down.end(); }
bool IsUp(Key key) { return std::find(state.up.begin(), state.up.end(), key) != state.up.end(); }
const std::vector<Key>& HeldKeys() { return state.held; }
const std::vector<Typed>& Typing() { return state.typing; }
const std::string& Composition() { return state.composition; }
} // namespace Input
