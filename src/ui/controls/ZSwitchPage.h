#pragma once

#include "engine/controls/ZCInputField.h"
#include "engine/controls/ZCSlider.h"
#include "ui/controls/ZCommonBt.h"

/// Picks a number between two others: by buttons, a slider or the keyboard. Any of its controls may be missing.
class ZSwitchPage final : public ZUnitObject
{
public:
    // ---- Set by the template
    Handle<ZCommonBt> nMaxNumBtn, nMinNumBtn, nReduce, nPlus;
    Handle<ZCInputField> nInput;
    Handle<ZCText> nShowText; // 5/30
    Handle<ZCSlider> nSlider;
    Handle<ZCText> mSoldierNumber, mSoldierTotal; // the value; how much is left to the most
    int32_t mMin = 0, mMax = 30, mCurValue = 1;
    bool mIsIFChangeValue = true; // typing changes the value
    MEMBERS(nMaxNumBtn, nMinNumBtn, nReduce, nPlus, nInput, nShowText, nSlider, mSoldierNumber, mSoldierTotal, mMin,
            mMax, mCurValue, mIsIFChangeValue)

    Listeners<int32_t> CallBack{this}; // the value has changed

    std::string whyNoMore = "现在不能再多了。"; // a text or its key; set before the most
    /// A negative value leaves it as it is. Nothing shows or is reported before the first frame.
    void SetInfo(int32_t min, int32_t max, int32_t selectIndex);
    /// With `callback` the slider follows, even while the player moves it.
    void SetSelect(int32_t selectIndex, bool callback = false);
    void SetMax(int32_t max) { SetInfo(mMin, max, -1); }
    void SetMin(int32_t min) { SetInfo(min, mMax, -1); }
    int32_t GetValue() const { return mCurValue; }
    int32_t GetMax() const { return mMax; }
    int32_t GetMin() const { return mMin; }

    void OnStart() override;

private:
    void UpdateValue();
    void SetComponentValue();
    void MoveSlider();
    void SliderMoved(float share);
    void Typed(const std::string& text);

    int32_t mLastValue = -1; // reported last
    bool isMovingSlider = false, mInit = false;
};
