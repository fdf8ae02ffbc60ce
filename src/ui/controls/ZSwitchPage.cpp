/*
 * Keeps one number between mMin and mMax and shows it in whatever controls exist. Buttons, slider,
 * typing and outside calls all end in SetInfo, which stores the values and leaves it to
 * UpdateValue to clamp, show and report them. Before OnStart has run UpdateValue returns at once,
 * so earlier values are only stored. isMovingSlider breaks the circle between the slider's change
 * event and the value that moves the slider.
 */
#include "ui/controls/ZSwitchPage.h"

#include "engine/scene/FieldText.h"
#include "ui/controls/GreyItem.h"

#include <algorithm>
#include <fmt/format.h>

COMPONENT(ZSwitchPage)

void ZSwitchPage::OnStart()
{
    mInit = true;
    // `value` is a function and not a number, so that each click reads the limits and the value of
    // that moment.
    const auto onClick = [this](const Handle<ZCommonBt>& button, auto value)
    {
        if (button) button->nBtEvent.Set(this, [this, value](ZCommonBt*) { SetInfo(mMin, mMax, value()); });
    };
    onClick(nMaxNumBtn, [this] { return mMax; });
    onClick(nMinNumBtn, [this] { return mMin; });
    onClick(nReduce, [this] { return mCurValue - 1; });
    onClick(nPlus, [this] { return mCurValue + 1; });
    if (nSlider)
    {
        nSlider->SetRange(0, 1);
        nSlider->changed.Add(this, [this](float share) { SliderMoved(share); });
    }
    if (nInput && mIsIFChangeValue) nInput->changed.Add(this, [this](const std::string& text) { Typed(text); });
    UpdateValue();
}

void ZSwitchPage::SetInfo(int32_t min, int32_t max, int32_t selectIndex)
{
    mMin = min;
    // std::clamp in UpdateValue is undefined when the lower bound exceeds the upper one, so a max
    // below min is raised to it.
    mMax = std::max(min, max);
    if (selectIndex >= 0) mCurValue = selectIndex;
    UpdateValue();
}

void ZSwitchPage::SetSelect(int32_t selectIndex, bool callback)
{
    SetInfo(mMin, mMax, selectIndex);
    if (callback) MoveSlider();
}

void ZSwitchPage::UpdateValue()
{
    if (!mInit) return;
    mCurValue = std::clamp(mCurValue, mMin, mMax);
    SetComponentValue();
    if (nInput) nInput->SetText(std::to_string(mCurValue));
    for (const auto& less : {nReduce, nMinNumBtn})
        if (less) ZCommonFunction::Refuse(less->Object(), mCurValue == mMin ? "不能再少了。" : "");
    for (const auto& more : {nPlus, nMaxNumBtn})
        if (more) ZCommonFunction::Refuse(more->Object(), mCurValue == mMax ? whyNoMore : "");
    if (!isMovingSlider) MoveSlider();
    // While nobody listens mLastValue isn't touched, so a later listener still hears of the value
    // at the next update if it differs from the last one reported.
    if (CallBack.HasAny() && std::exchange(mLastValue, mCurValue) != mCurValue) CallBack(mCurValue);
}

void ZSwitchPage::SetComponentValue()
{
    if (nShowText) nShowText->SetText(fmt::format("{}/{}", mCurValue, mMax));
    if (mSoldierNumber) mSoldierNumber->SetText(std::to_string(mCurValue));
    if (mSoldierTotal) mSoldierTotal->SetText(std::to_string(mMax - mCurValue));
}

void ZSwitchPage::MoveSlider()
{
    if (!nSlider) return;
    // The old state is put back rather than false, since SetSelect can get here while SliderMoved
    // still holds the flag.
    const bool before = std::exchange(isMovingSlider, true);
    // With a single possible value the share would be 0/0, so the slider stands full, or empty if
    // that value is 0.
    nSlider->SetValue(mMin == mMax ? (mMax != 0 ? 1.0f : 0.0f)
                                   : static_cast<float>(mCurValue - mMin) / static_cast<float>(mMax - mMin));
    isMovingSlider = before;
}

void ZSwitchPage::SliderMoved(float share)
{
    // Rounds up: from 0 to 30, a share of 0.51 gives 15.3 + 0.9999 and so 16, while exactly 0.5
    // stays 15.
    const int32_t count = mMin + static_cast<int32_t>(static_cast<float>(mMax - mMin) * share + 0.9999f);
    if (isMovingSlider || count == mCurValue) return;
    isMovingSlider = true; // it stays where the player holds it
    SetInfo(mMin, mMax, count);
    isMovingSlider = false;
}

void ZSwitchPage::Typed(const std::string& text)
{
    // What is no number gives way to the value.
    const int32_t number = ReadText(text, -1);
    if (number != mCurValue) SetInfo(mMin, mMax, number);
}
