/*
 * Once a frame, Step turns Input's touches, mouse position, wheel and typed keys into calls of the
 * handler interfaces on scene objects. A finger's Pointer is made when first asked for and stays
 * until Reset; Follow first settles what the finger is over, then presses, drags or releases
 * there. Handlers run in the midst of this and may move the focus or call back in, so state is
 * changed before they are told, and objects are held by handles. Keys go last, to the single focus
 * object that a press or SetFocus has chosen.
 */
#include "engine/input/PointerInput.h"

#include "engine/controls/Canvas.h"
#include "engine/input/Input.h"
#include "engine/Platform.h"

#include <algorithm>
#include <deque>
#include <vector>

namespace PointerInput
{
namespace
{
/// What a finger has begun.
struct Pointer
{
    PointerEvent event;
    std::vector<Handle<SceneObject>> hovered; // from the topmost one up to the outermost
    Handle<SceneObject> clicked;              // gets the click if the finger is still over it at the end
    bool isMeantForControl = false;
};

// A deque, because Follow keeps a reference to its Pointer while handlers run: adding at the end
// leaves such references valid, which a vector would not.
std::deque<Pointer> pointers; // events may add one while others are at work
Handle<SceneObject> focus;
bool hasCancelled = false;

Pointer& PointerOf(int32_t finger)
{
    for (Pointer& pointer : pointers)
        if (pointer.event.finger == finger) return pointer;
    pointers.emplace_back().event.finger = finger;
    return pointers.back();
}

/// How far a finger moves before it drags: a fixed share of the screen, whatever its resolution.
float DragThreshold() { return static_cast<float>(Platform::Get().screen.y) / 72; }

// Compares the whole chain of parents, not just the topmost object, so an object that was moved
// under another parent counts as a change too.
bool IsStillOver(const Pointer& pointer, SceneObject* over)
{
    for (const Handle<SceneObject>& known : pointer.hovered)
    {
        if (!over || known.Get() != over) return false;
        over = over->Parent();
    }
    return !over;
}

// Exits come before enters, and parents common to both places hear nothing: from label, row 1,
// list to row 2, list, the label and row 1 get an exit, row 2 an enter.
void MoveOver(Pointer& pointer, SceneObject* over)
{
    pointer.event.over = over;
    if (IsStillOver(pointer, over)) return;
    std::vector<Handle<SceneObject>> now;
    for (SceneObject* object = over; object; object = object->Parent()) now.emplace_back(object);
    // Replaced before any handler runs, so that a nested call finds the new state; the loops below
    // work on local lists.
    const auto before = std::exchange(pointer.hovered, now);
    const auto isIn = [](const auto& list, const Handle<SceneObject>& object)
    { return std::find(list.begin(), list.end(), object) != list.end(); };
    for (const auto& object : before)
        if (object && !isIn(now, object)) Deliver(object.Get(), &HoverHandler::OnPointerExit, pointer.event);
    for (const auto& object : now)
        if (object && !isIn(before, object)) Deliver(object.Get(), &HoverHandler::OnPointerEnter, pointer.event);
}

void Press(Pointer& pointer)
{
    PointerEvent& event = pointer.event;
    SceneObject* over = event.over.Get();
    event.pressPosition = event.position;
    event.isDragging = false;
    // Also with none: a press beside all controls that take the focus removes it. The old owner
    // hears of it before the new press is delivered.
    SetFocus(Taker<FocusHandler>(over));
    pointer.clicked = Taker<ClickHandler>(over);
    event.pressed = Taker<PressHandler>(over);
    // Without this, an object that takes clicks and drags but no presses would differ from
    // `dragged` in Drag and lose its click.
    if (!event.pressed) event.pressed = pointer.clicked;
    event.dragged = Taker<DragHandler>(over);
    Deliver(event.pressed.Get(), &PressHandler::OnPointerDown, event);
    Deliver(event.dragged.Get(), &DragHandler::OnPotentialDrag, event);
}

void Drag(Pointer& pointer)
{
    PointerEvent& event = pointer.event;
    if (!event.dragged || event.delta == Vector2()) return;
    if (!event.isDragging)
    {
        // Measured from the place of the press, not summed over frames. On a screen 1080 pixels
        // high the finger must get 15 pixels away.
        if ((event.position - event.pressPosition).Length() < DragThreshold()) return;
        event.isDragging = true;
        if (!(event.pressed == event.dragged))
        {
            // Whoever is dragged away from is no longer pressed: a list's row while the list scrolls.
            Deliver(event.pressed.Get(), &PressHandler::OnPointerUp, event);
            event.pressed = nullptr;
            pointer.clicked = nullptr;
        }
        Deliver(event.dragged.Get(), &DragHandler::OnBeginDrag, event);
    }
    Deliver(event.dragged.Get(), &DragHandler::OnDrag, event);
}

// The order is up, then click or drop, then the drag's end; the fields are cleared last, as the
// handlers still read them. A cancelled finger gets no click and no drop.
void Release(Pointer& pointer, bool cancelled)
{
    PointerEvent& event = pointer.event;
    SceneObject* over = event.over.Get();
    Deliver(event.pressed.Get(), &PressHandler::OnPointerUp, event);
    if (!cancelled)
    {
        // Deliver catches std::exception, so a handler that throws one doesn't leave this set.
        isClicking = true;
        if (pointer.clicked && pointer.clicked.Get() == Taker<ClickHandler>(over))
            Deliver(pointer.clicked.Get(), &ClickHandler::OnPointerClick, event);
        else if (event.isDragging)
            Deliver(Taker<DropHandler>(over), &DropHandler::OnDrop, event);
        isClicking = false;
    }
    if (event.isDragging) Deliver(event.dragged.Get(), &DragHandler::OnEndDrag, event);
    event.pressed = event.dragged = pointer.clicked = nullptr;
    event.isDragging = false;
}

void Follow(int32_t finger, Vector2 position, const Touch* touch)
{
    Pointer& pointer = PointerOf(finger);
    PointerEvent& event = pointer.event;
    // Must come before the position is overwritten, since a mouse that isn't pressed has no other
    // source for its delta.
    event.delta = touch ? touch->delta : position - event.position;
    event.position = position;
    MoveOver(pointer, Canvas::TopAt(position));
    if (!touch) return;

    event.clickCount = touch->tapCount;
    if (touch->phase == TouchPhase::Began)
    {
        pointer.isMeantForControl = event.over || (pointer.isMeantForControl && touch->tapCount > 1);
        Press(pointer);
    }
    // Also in the frame of the release, so that the last stretch of a drag arrives before its end.
    if (touch->phase != TouchPhase::Began) Drag(pointer);
    if (touch->IsOver()) Release(pointer, touch->phase == TouchPhase::Cancelled);
}

void SendKeys()
{
    hasCancelled = false;
    if (!focus) return;
    Deliver(focus.Get(), &FocusHandler::OnUpdateSelected);
    static const std::pair<Key, Vector2> arrows[] = {
        {Key::Left, {-1, 0}}, {Key::Right, {1, 0}}, {Key::Up, {0, 1}}, {Key::Down, {0, -1}}};
    // Works on a copy, and asks for the focus anew at each key: if one key moves the focus, the
    // next goes to the new owner.
    for (const Input::Typed& typed : std::vector(Input::Typing()))
    {
        if (typed.alt) continue; // belongs to the desktop: Alt and Enter mean the full screen on many
        for (const auto& [key, direction] : arrows)
            if (typed.key == key) Deliver(focus.Get(), &MoveHandler::OnMove, direction);
        if (typed.key == Key::Enter) Deliver(focus.Get(), &SubmitHandler::OnSubmit);
        if (typed.key != Key::Escape) continue;
        const SceneObject* before = focus.Get();
        Deliver(focus.Get(), &SubmitHandler::OnCancel);
        // Escape counts as used only if the focus changed through it.
        hasCancelled |= focus.Get() != before;
    }
}
} // namespace

void Step()
{
    for (const Touch& touch : std::vector(Input::Touches())) Follow(touch.finger, touch.position, &touch);
    const bool hasMouse = !Platform::Get().isMobile;
    if (hasMouse && !Input::FindTouch(0)) Follow(0, Input::PointerPosition(), nullptr);

    // Fingers that are gone leave what they hovered; a mouse stays. Counted by index because
    // handlers may add pointers.
    for (size_t i = 0; i < pointers.size(); ++i)
        if (!Input::FindTouch(pointers[i].event.finger) && !(hasMouse && pointers[i].event.finger == 0))
            MoveOver(pointers[i], nullptr);

    if (Input::WheelSteps() != 0)
    {
        // A copy, so that the wheel steps don't stay in the pointer's later events.
        PointerEvent event = PointerOf(0).event;
        event.wheel = Input::WheelSteps();
        Deliver(Taker<ScrollHandler>(event.over.Get()), &ScrollHandler::OnScroll, event);
    }
    SendKeys();
}

void Reset()
{
    pointers.clear();
    focus = nullptr;
}

SceneObject* Over(int32_t finger) { return PointerOf(finger).event.over.Get(); }
bool IsMeantForControl(int32_t finger) { return PointerOf(finger).isMeantForControl; }

SceneObject* Focus() { return focus.Get(); }
bool HasCancelled() { return hasCancelled; }

void SetFocus(SceneObject* object)
{
    if (focus.Get() == object) return;
    // Focus() already gives the new object while the old one handles OnDeselect. If that handler
    // moves the focus again, the check below keeps `object` from being told it has it.
    const Handle<SceneObject> before = std::exchange(focus, object);
    Deliver(before.Get(), &FocusHandler::OnDeselect);
    if (focus.Get() == object) Deliver(object, &FocusHandler::OnSelect);
}
} // namespace PointerInput
