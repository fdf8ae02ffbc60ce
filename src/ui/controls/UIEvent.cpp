/*
 * Calls the listeners of an object's input events and may then hand a pointer event to another
 * object under the same point. The pointer methods here go through Relay, which logs, calls the
 * listeners and passes on; move, submit and cancel only log and call. The drag methods keep
 * onDraging, by which OnPointerClick drops a click.
 */
#include "ui/controls/UIEvent.h"

#include "engine/controls/Canvas.h"
#include "engine/controls/Graphic.h"
#include "engine/input/PointerInput.h"
#include "framework/Debuge.h"

#include <algorithm>

COMPONENT(UIEvent)

void UIEvent::OnCreate()
{
    if (auto* graphic = Object().Get<Graphic>()) graphic->takesPointer = true;
}

void UIEvent::ClearAllEvents()
{
    // A new list of listeners has to be added here as well, or it outlives the clearing.
    for (PointerEvents* events : {&onPointerEnter, &onPointerExit, &onPointerDown, &onPointerUp, &onPointerClick,
                                  &onInitializePotentialDrag, &onBeginDrag, &onDrag, &onEndDrag, &onDrop, &onScroll})
        events->Clear();
    for (BaseEvents* events : {&onUpdateSelected, &onSelect, &onDeselect, &onSubmit, &onCancel}) events->Clear();
    onMove.Clear();
}

void UIEvent::Write(const char* event) const
{
    if (showLog) Debuge::Log(event);
}

// The object that follows this one in FindAt's list gets the event next: of panel, this and button
// it is the button, and nobody if this one is last.
template <class Handler>
void UIEvent::Relay(const char* name, PointerEvents& listeners, void (Handler::*hook)(PointerEvent&),
                    PointerEvent& event)
{
    Write(name);
    listeners(Object(), event);
    // The flag stops a loop: an event that comes back here while it is handed on reaches the
    // listeners but goes no further.
    if (swallow || hasPassedEvent) return;
    hasPassedEvent = true;
    SceneObject* current = IsAlive() ? &Object() : event.over.Get();
    const std::vector<SceneObject*> touched = Canvas::FindAt(event.position);
    const auto own = std::find(touched.begin(), touched.end(), current);
    const auto next = own == touched.end() ? touched.begin() : own + 1;
    if (next != touched.end()) PointerInput::Deliver(*next, hook, event);
    hasPassedEvent = false;
}

void UIEvent::OnPointerDown(PointerEvent& event)
{
    onDraging = false;
    Relay("OnPointerDown", onPointerDown, &PressHandler::OnPointerDown, event);
}

void UIEvent::OnPointerUp(PointerEvent& event) { Relay("OnPointerUp", onPointerUp, &PressHandler::OnPointerUp, event); }

void UIEvent::OnPointerClick(PointerEvent& event)
{
    // The flag is taken back even as the click is dropped, so the next click counts again.
    if (std::exchange(onDraging, false))
        Debuge::LogError("onDraging cannot OnPointerClick " + Object().Name());
    else
        Relay("OnPointerClick", onPointerClick, &ClickHandler::OnPointerClick, event);
}

void UIEvent::OnPotentialDrag(PointerEvent& event)
{
    Relay("OnInitializePotentialDrag", onInitializePotentialDrag, &DragHandler::OnPotentialDrag, event);
}

void UIEvent::OnBeginDrag(PointerEvent& event) { Relay("OnBeginDrag", onBeginDrag, &DragHandler::OnBeginDrag, event); }

void UIEvent::OnDrag(PointerEvent& event)
{
    // Set by movement and not by OnBeginDrag; the next press, the drag's end or a drop clears it.
    onDraging = true;
    Relay("OnDrag", onDrag, &DragHandler::OnDrag, event);
}

void UIEvent::OnEndDrag(PointerEvent& event)
{
    onDraging = false;
    Relay("OnEndDrag", onEndDrag, &DragHandler::OnEndDrag, event);
}

void UIEvent::OnDrop(PointerEvent& event)
{
    onDraging = false;
    Relay("OnDrop", onDrop, &DropHandler::OnDrop, event);
}

void UIEvent::OnScroll(PointerEvent& event) { Relay("OnScroll", onScroll, &ScrollHandler::OnScroll, event); }

void UIEvent::OnMove(Vector2 direction)
{
    Write("OnMove");
    onMove(Object(), direction);
}

void UIEvent::OnSubmit()
{
    Write("OnSubmit");
    onSubmit(Object());
}

void UIEvent::OnCancel()
{
    Write("OnCancel");
    onCancel(Object());
}
