/*
 * Turns pointer events into reports to three listener lists. A press starts a timer; each time it
 * fires, and once more at the release, CallAction gets the seconds held. Letting go and leaving
 * the object end the press alike, and whichever comes second finds no timer and reports nothing.
 */
#include "ui/controls/ZPressBt.h"

COMPONENT(ZPressBt)

void ZPressBt::SetCycle(bool cycle, float time)
{
    mCycle = cycle;
    mTime = time;
}

void ZPressBt::OnPointerDown(PointerEvent&)
{
    HoveringCallAction(false);
    isSend = false;
    if (!mIsPress) return;
    StopTimer();
    // With a cycle of 1 second, a press of 2.5 seconds reports about 1 and 2 with true, then 2.5
    // with false.
    mTimer = Timer_Logic::SetTimer(
        [this](Timer_Logic& timer)
        {
            isSend = true;
            CallAction(timer.TotalTime(), true);
            return mCycle ? mTime : -1;
        },
        mTime, this);
}

void ZPressBt::Release()
{
    if (!mTimer) return;
    // Read first, as StopTimer lets the timer go.
    const double held = mTimer->TotalTime();
    StopTimer();
    CallAction(held, false);
}

void ZPressBt::StopTimer()
{
    if (mTimer) mTimer->StopTimer();
    mTimer.reset();
}

void ZPressBt::OnDestroy() { StopTimer(); }
void ZPressBt::OnPointerUp(PointerEvent&) { Release(); }
void ZPressBt::OnPointerExit(PointerEvent&)
{
    Release();
    HoveringCallAction(false);
}
void ZPressBt::OnPointerEnter(PointerEvent&) { HoveringCallAction(true); }
void ZPressBt::OnDrag(PointerEvent&) { DragCallAction(true, true); }
void ZPressBt::OnBeginDrag(PointerEvent&) { DragCallAction(true, false); }
void ZPressBt::OnEndDrag(PointerEvent&) { DragCallAction(false, false); }
