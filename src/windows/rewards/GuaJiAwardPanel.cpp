/*
 * Shows the idle reward as a running estimate, lets the player claim it or pay to fill it up, and
 * sells hours for its daily cap in a second window. The figures come from the shared Hud::Lord()
 * record, which holds the start time, the seconds left for today and the hours bought. Accrued()
 * joins the first two, and the clock, the bar, the estimates and the buttons all go by it. The
 * requests carry no amounts, and after a reply the windows draw themselves again from the same
 * record.
 */
#include "common/Questions.h"
#include "common/Requests.h"
#include "common/ServerTime.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "protocol/C2F_AddGuaJiTime.h"
#include "protocol/C2F_GetGuaJiAward.h"
#include "protocol/C2F_GetGuaJiTimeCount.h"
#include "protocol/C2F_UseGuaJiTimeAward.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/hover/HoveringHintManager.h"
#include "windows/main/Hud.h"
#include "windows/shops/Offers.h"

namespace
{
constexpr int32_t secondsOfAnHour = 3600;

/// Since the idle reward was last taken.
int64_t IdleSeconds() { return std::max<int64_t>(ZCommonFunction::GetNetworkTime() - Hud::Lord().guajistarttime, 0); }

// One hour is free and the bought ones come on top: 0 gives 1 and 3 gives 4. The clamp comes
// before the addition, so a negative figure still gives 1 and a huge one can't overflow.
int32_t IdleHours() { return std::clamp(Hud::Lord().addguajitime, 0, 9999) + 1; }
} // namespace

/// What has come together while the player was idle, up to a cap.
class GuaJiAwardPanel final : public HotfixComponent
{
    Control<ZCImage> F_Fill{this, "F_Fill"};
    Control<ZCText> F_TimeText{this, "F_TimeText"}, F_HoursText{this, "F_HoursText"}, F_CountText{this, "F_CountText"};
    Control<ItemGrid> F_ItemImage{this, "F_ItemImage"};
    Control<ZCommonBt> F_AddButton{this, "F_AddButton", &GuaJiAwardPanel::OpenHours};
    Control<ZCommonBt> F_AdBtn{this, "F_AdBtn", &GuaJiAwardPanel::BuyInstantReward};
    Control<ZCommonBt> F_OkBtn{this, "F_OkBtn", &GuaJiAwardPanel::Claim};

    bool AddResEvent() override
    {
        On(&GuaJiAwardPanel::ShowCount);
        On("F2C_GetGuaJiAward", &GuaJiAwardPanel::OnClaimed);
        On("F2C_UseGuaJiTimeAward", &GuaJiAwardPanel::OnFilled);
        return true;
    }
    bool AddAction() override
    {
        ZCommonFunction::Send(C2F_GetGuaJiTimeCount{});
        ShowReward();
        StartCoroutine(Tick());
        return true;
    }

    // Idle time counts up to what is left for today: 5000 idle seconds with 3600 left give 3600. A
    // negative remainder counts as 0. The narrowing cast fits because the result never exceeds an
    // int32_t.
    static int32_t Accrued()
    {
        return static_cast<int32_t>(std::min<int64_t>(IdleSeconds(), std::max(Hud::Lord().guajitotaltime, 0)));
    }

    // Refreshes the clock and the bar once a second. The amounts in the cells stay as they were
    // until the next ShowReward().
    Routine Tick()
    {
        for (;;)
        {
            co_await Seconds(1);
            ShowTime();
        }
    }

    void ShowTime()
    {
        using ZCommonFunction::GetTimeString;
        const int32_t cap = Hud::Lord().guajitotaltime;
        F_TimeText->SetText(cap < 1 ? Offers::Say("今天已领完")
                                    : GetTimeString(int64_t{Accrued()}, 3) + "/" + GetTimeString(int64_t{cap}, 3));
        F_HoursText->SetText(Offers::Say("每天最多攒{0}的收益，斜线后面是今天还剩的。",
                                         {GetTimeString(int64_t{IdleHours()} * secondsOfAnHour, 3)}));
        // 900 of 3600 seconds fill a quarter. A cap of 0 takes the other branch, which shows a
        // full bar and avoids a division by zero.
        F_Fill->SetFillAmount(Accrued() < cap ? static_cast<float>(Accrued()) / static_cast<float>(cap) : 1);
    }

    void ShowReward()
    {
        ShowTime();
        // The cells must exist before ShowEstimate() fills them by place. With nothing accrued the
        // grid is emptied instead.
        F_ItemImage->SetCount(Accrued() < 1 ? 0 : 2);
        if (Accrued() < 1) return;
        // Three gold a second and one contribution point for every four: 3600 seconds show 10800
        // and 900. Gold is reckoned in 64 bits because three times an int32_t may not fit; the
        // points round down, so under four seconds they read 0.
        ShowEstimate(0, "UI2/Item/3/35", int64_t{Accrued()} * 3, "金币");
        ShowEstimate(1, "UI2/Item/3/icon_equip_hand", Accrued() / 4, "贡献值");
    }

    void ShowEstimate(size_t place, const char* picture, int64_t amount, const char* name)
    {
        // Only the pointer to the name is captured, so callers must pass text that outlives the
        // tooltip, such as a literal.
        const auto tell = [name](bool isOver)
        { HoveringHintManager::Instance().OnHoveringHintText(isOver, Offers::Say(name)); };
        F_ItemImage->Cell(place).ShowPicture(picture).SetCount(std::to_string(amount)).SetTooltip(tell);
    }

    void ShowCount(const F2C_GetGuaJiTimeCount& reply)
    {
        F_CountText->SetText(Offers::Say("2040", {reply.count}));
        F_CountText.SetActive(reply.guajitotaltime > 0); // else there is nothing to fill it with
    }

    void OpenHours() { Hud::Open("AddGuaJiAwardTimePanel", WT_NoClose); }

    void Claim()
    {
        // The cast to void throws away the number that Send() returns. If nothing has accrued but
        // time is left for today, a press does nothing at all.
        if (Accrued() > 0) return void(ZCommonFunction::Send(C2F_GetGuaJiAward{}));
        if (Hud::Lord().guajitotaltime < 1) Offers::Tip("今天已领完");
    }

    void OnClaimed()
    {
        ShowReward();
        Offers::Tip("1323");
    }
    void OnFilled()
    {
        ShowReward();
        Offers::Tip("奖励已攒好，点领取。");
    }

    // Fills the reward up at once for a fixed price. The player still has to claim it afterwards,
    // as the tip in OnFilled() says.
    void BuyInstantReward()
    {
        constexpr int32_t price = 100; // crystals
        constexpr int32_t most = 100;  // minutes
        if (Hud::Lord().guajitotaltime < 1) return Offers::Tip("今天已领完");
        if (Accrued() >= Hud::Lord().guajitotaltime) return Offers::Tip("1855");
        // Rounded up to whole minutes: 601 missing seconds give (601 + 59) / 60 = 11, and 7200
        // give 120, cut to 100. It is at least 1, since a full reward has already returned above.
        // The number serves the question alone and isn't sent.
        const int32_t minutes = std::min(most, (Hud::Lord().guajitotaltime - Accrued() + 59) / 60);
        HintData::Ask(this, {.describe = Offers::Say("1856", {price, minutes}),
                             .mConfirm = [] { ZCommonFunction::Send(C2F_UseGuaJiTimeAward{}); },
                             .crystal = price});
    }
};
PANEL(GuaJiAwardPanel)

/// Sells a higher cap for the idle reward, an hour at a time.
class AddGuaJiAwardTimePanel final : public HotfixComponent
{
    Control<ZCImage> F_Fill{this, "F_Fill"};
    Control<ZCText> F_TimeText{this, "F_TimeText"}, F_sttime{this, "F_sttime"}, F_endtime{this, "F_endtime"};
    Control<ZCommonBt> F_AdBtn{this, "F_AdBtn", &AddGuaJiAwardTimePanel::BuyHour};

    bool AddResEvent() override
    {
        On("F2C_AddGuaJiTime", &AddGuaJiAwardTimePanel::OnBought);
        return true;
    }
    bool AddAction() override
    {
        ShowHours();
        return true;
    }

    // At 6 hours the bar is a quarter full and the ends read 6 and 7. From 24 hours on there is no
    // next step to show, so the end label changes and the buy button goes away.
    void ShowHours()
    {
        using Offers::Say;
        constexpr int32_t most = 24;
        const int32_t hours = IdleHours();
        const auto inWords = [](int32_t count) { return std::to_string(count) + Say("1956"); };
        F_Fill->SetFillAmount(static_cast<float>(hours) / most);
        F_TimeText->SetText(ZCommonFunction::GetTimeString(int64_t{hours} * secondsOfAnHour, 3));
        F_sttime->SetText(hours >= most ? inWords(hours) : Say("{0}小时", {hours}));
        F_endtime->SetText(hours >= most ? Say("1955") : inWords(hours + 1));
        F_AdBtn.SetActive(hours < most);
    }

    void BuyHour() { AskWhether(this, Offers::Say("需要花费5点数增加一小时吗"), C2F_AddGuaJiTime{}); }

    // The reply itself isn't read: ShowHours() takes the new hours from Hud::Lord().
    void OnBought()
    {
        ShowHours();
        Offers::Tip("1765");
    }
};
PANEL(AddGuaJiAwardTimePanel)
