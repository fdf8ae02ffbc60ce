#pragma once

#include "engine/input/PointerEvent.h"
#include "engine/Listeners.h"
#include "framework/timers/Timer_Logic.h"
#include "framework/ZUnitObject.h"

/// Reports how long its object is held, and drags.
class ZPressBt final : public ZUnitObject, public PressHandler, public HoverHandler, public DragHandler
{
public:
    Listeners<double, bool> CallAction{this}; // the seconds so far, and whether it is still held
    /// (true, false) when a drag begins, (true, true) at each movement, (false, false) at its end.
    Listeners<bool, bool> DragCallAction{this};
    Listeners<bool> HoveringCallAction{this}; // whether the pointer is over it

    /// The first report comes after `time` seconds; with `cycle` one follows every `time` seconds.
    void SetCycle(bool cycle, float time);
    void SetIsPress(bool isPress) { mIsPress = isPress; }
    /// Whether the current press has been reported.
    bool IsSend() const { return isSend; }

    void OnDestroy() override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerExit(PointerEvent& event) override;
    void OnPointerEnter(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

private:
    void Release();
    void StopTimer();

    bool mCycle = false, mIsPress = true, isSend = false;
    float mTime = 0;
    std::shared_ptr<Timer_Logic> mTimer; // from the press to the release, also when it has run out
};
