/*
 * Decides at the beginning of a drag whether it belongs to the surrounding list or to the item,
 * and keeps to that until the end. The list gets the events passed on; for the item a copy follows
 * the pointer while the original stays. ZDropUI accepts an item only while its copy exists, so a
 * drop has to arrive before OnEndDrag destroys the copy.
 */
#include "ui/drag/ZDragUI.h"

#include "engine/controls/Canvas.h"
#include "engine/controls/CanvasGroup.h"
#include "engine/input/PointerInput.h"
#include "framework/window/ZCMainCanvas.h"

#include <cmath>

COMPONENT(ZDragUI)
COMPONENT(ZDropUI)

void ZDragUI::OnDisable()
{
    if (copy) copy->Destroy();
}

void ZDragUI::OnBeginDrag(PointerEvent& event)
{
    const Vector2 way = event.position - event.pressPosition;
    const float across = std::fabs(way.x), upright = std::fabs(way.y);
    scrolled = ParentScroll ? ParentScroll.Get() : Object().GetInParents<ZCScrollView>();
    // In a list that only scrolls vertically, a way of (12, 5) fails 5 >= 12 and takes the item;
    // (5, 12) scrolls. A tie goes to the list.
    if (scrolled && ((scrolled->horizontal && across >= upright) || (scrolled->vertical && upright >= across)))
        return PointerInput::Deliver(&scrolled->Object(), &DragHandler::OnBeginDrag, event);

    scrolled = nullptr;
    copy = &Object().Clone();
    copy->GetOrAdd<CanvasGroup>().SetTakesPointer(false); // what lies below gets the drop
    ZCMainCanvas::Instance().SetLayer(LT_Hig, *copy);
    RectTransform rect;
    rect.SetSizeDelta(Object().Area().Size());
    copy->SetRect(rect);
}

void ZDragUI::OnDrag(PointerEvent& event)
{
    if (scrolled)
        PointerInput::Deliver(&scrolled->Object(), &DragHandler::OnDrag, event);
    else if (copy)
        copy->SetPosition(Canvas::ToLocal(*copy->Parent(), event.position));
}

void ZDragUI::OnEndDrag(PointerEvent& event)
{
    if (scrolled) PointerInput::Deliver(&scrolled->Object(), &DragHandler::OnEndDrag, event);
    scrolled = nullptr;
    if (copy) copy->Destroy();
}

void ZDropUI::OnDrop(PointerEvent& event)
{
    const auto* item = event.dragged ? event.dragged->Get<ZDragUI>() : nullptr;
    if (item && item->IsDragged()) mAction(item->mObject);
}
