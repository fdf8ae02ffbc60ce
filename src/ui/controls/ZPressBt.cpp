#include "ui/controls/ZPressBt.h"

#include "engine/Listeners.h"

COMPONENT(ZPressBt)

void ZPressBt::SetCycle(bool cycle, float time)
{
    mCycle = cycle;
    mTime = time;
}

void ZPressBt::OnPointerDown(PointerEvent&)
{
    CallIfSet(HoveringCallAction, false);
    isSend = false;
    if (!mIsPress) return;
    StopTimer();
    mTimer = Timer_Logic::SetTimer(
        [this](Timer_Logic& timer)
        {
            isSend = true;
            CallIfSet(CallAction, timer.TotalTime(), true);
            return mCycle ? mTime : -1;
        },
        mTime, this);
}

void ZPressBt::Release()
{
    if (!mTimer) return;
    const double held = mTimer->TotalTime();
    StopTimer();
    CallIfSet(CallAction, held, false);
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
    CallIfSet(HoveringCallAction, false);
}
void ZPressBt::OnPointerEnter(PointerEvent&) { CallIfSet(HoveringCallAction, true); }
void ZPressBt::OnDrag(PointerEvent&) { CallIfSet(DragCallAction, true, true); }
void ZPressBt::OnBeginDrag(PointerEvent&) { CallIfSet(DragCallAction, true, false); }
void ZPressBt::OnEndDrag(PointerEvent&) { CallIfSet(DragCallAction, false, false); }
