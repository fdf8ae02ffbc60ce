/*
 * Decides at the start of a drag whether it belongs to this view or to the outer one, and treats
 * the drag's later events by that decision.
 */
#include "ui/lists/ZVHScrollRect.h"

#include "engine/input/PointerInput.h"

#include <cmath>

COMPONENT(ZVHScrollRect)

void ZVHScrollRect::OnBeginDrag(PointerEvent& event)
{
    const Vector2 way = event.position - event.pressPosition;
    const float across = std::fabs(way.x), upright = std::fabs(way.y);
    // A drag at exactly 45 degrees goes to the outer view, as both comparisons are strict.
    isSelf = !ParentScroll || (ParentScroll->horizontal ? across < upright : across > upright);
    PassOn(&DragHandler::OnBeginDrag, event);
}

void ZVHScrollRect::PassOn(void (DragHandler::*hook)(PointerEvent&), PointerEvent& event)
{
    if (isSelf || !ParentScroll) return;
    if (auto* own = Object().Get<ZCScrollView>()) own->OnEndDrag(event); // it stays where it is
    PointerInput::Deliver(&ParentScroll->Object(), hook, event);
}
