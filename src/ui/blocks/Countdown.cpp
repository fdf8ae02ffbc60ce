/*
 * Counts down to a moment of the server's clock, redrawing the text and bar when the seconds left
 * change.
 */
#include "ui/blocks/Countdown.h"

#include "common/ServerTime.h"
#include "common/Texts.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"

COMPONENT(Countdown)

using ZCommonFunction::GetNetworkTime, ZCommonFunction::GetTimeString, ZCommonFunction::TranslationString;

void Countdown::Until(int64_t end, int64_t begin)
{
    endTime = end;
    // Without a beginning the bar starts empty now. From 1000 to 1600 it is a quarter full at
    // 1150: 1 - 450 / 600.
    total = end - (begin ? begin : GetNetworkTime());
    ShowLeft();
}

void Countdown::Clear()
{
    left = 0;
    label->SetText("");
    if (bar) bar->SetFillAmount(0);
}

void Countdown::ShowLeft()
{
    left = std::max<int64_t>(0, endTime - GetNetworkTime());
    const std::string time = GetTimeString(left, parts);
    label->SetText(format == "{0}" ? time : TranslationString(format, {time}));
    if (bar) bar->SetFillAmount(total > 0 ? 1 - static_cast<float>(left) / static_cast<float>(total) : 1);
}

void Countdown::OnUpdate()
{
    if (!IsRunning() || left == endTime - GetNetworkTime()) return;
    ShowLeft();
    // Reached only by a countdown that was still running above, so the end is reported once.
    if (!IsRunning()) CallBack();
}
