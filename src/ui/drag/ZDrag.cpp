/*
 * Passes pointer events to two callbacks and asks DragEvent at each movement whether the drag goes
 * on. After a refusal the movements are ignored until the next press, and the release is neither a
 * drag nor a click.
 */
#include "ui/drag/ZDrag.h"

#include "engine/Listeners.h"

COMPONENT(ZDrag)

bool ZDrag::SentDrag(PointerEvent& event, DragType type)
{
    const auto call = DragEvent; // it may replace itself
    return call && call(event, type);
}

void ZDrag::OnPointerDown(PointerEvent&)
{
    mIsDrag = false;
    mIsCanDrag = mIsFirst = true;
}

void ZDrag::OnDrag(PointerEvent& event)
{
    if (!mIsCanDrag) return;
    mIsDrag = mIsCanDrag = SentDrag(event, std::exchange(mIsFirst, false) ? DT_First : DT_Normal);
    // A refused drag gets its DT_End here, even if the first movement was refused; the answer to
    // it isn't used.
    if (!mIsCanDrag) SentDrag(event, DT_End);
}

void ZDrag::OnPointerUp(PointerEvent& event)
{
    const bool wasDragged = std::exchange(mIsDrag, false);
    if (wasDragged)
        SentDrag(event, DT_End);
    else if (mIsCanDrag)
        if (const auto call = CallEvent) call(event);
}
