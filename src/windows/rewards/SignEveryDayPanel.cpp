/*
 * Shows the month's sign-in calendar and, in a second window, the rewards for signing in on so
 * many days. Both take their rows from SigninDataAsset through SignInRewards() and compare them
 * with one shared list of marks, in which days and claimed totals are told apart by number.
 * Buttons just send requests, and their direct replies bring a tip. The windows are redrawn when
 * F2C_SignEveryDayData arrives, so that message has to follow for a change to be seen.
 */
#include "common/Colours.h"
#include "common/Requests.h"
#include "config/tables/ItemTables.h"
#include "config/tables/ShopTables.h"
#include "engine/controls/ZCText.h"
#include "engine/Log.h"
#include "engine/time/LocalTime.h"
#include "protocol/C2F_BuGetSignEveryDay.h"
#include "protocol/C2F_GetSignEveryDay.h"
#include "protocol/C2F_LJGetSignEveryDay.h"
#include "records/online/CityManage.h"
#include "ui/blocks/ItemCell.h"
#include "ui/controls/GreyItem.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/main/Hud.h"
#include "windows/shops/Offers.h"

#include <chrono>

namespace
{
enum SignInKind
{
    ForADay = 1,
    ForSoManyDays
};

// Gives the rows of one kind in table order. The pointers lead into the asset's own ProList, so
// they hold only as long as that list isn't rebuilt.
std::vector<const SigninDataProperty*> SignInRewards(SignInKind kind)
{
    std::vector<const SigninDataProperty*> rows;
    for (const SigninDataProperty& row : SigninDataAsset::Instance().ProList)
        if (row.type == kind) rows.push_back(&row);
    return rows;
}

/// The days of this month on which the player has signed in, and from 32 on the rewards that he has claimed.
const std::vector<int32_t>& SignInMarks() { return CityManage::Instance().mSignEveryDayData.items; }
// Serves both kinds of reward, because a row's id is also its mark: day 5 is marked by 5, a
// claimed total by its id from 32 on.
bool IsMarked(const SigninDataProperty& row) { return std::ranges::count(SignInMarks(), row.ID32()) > 0; }
} // namespace

/// The month's calendar with a gift for each day.
class SignEveryDayPanel final : public HotfixComponent
{
    struct Day final : Row
    {
        Control<ItemCell> S_Button{this, "S_Button"};
        Control<ZCText> S_MainNameText{this, "S_MainNameText"}, S_UserMainNameText{this, "S_UserMainNameText"};
        Control<SceneObject> S_BGHeadImage{this, "S_BGHeadImage"};
    };
    List<Day> F_ZiJiaoListObj{this, "F_ZiJiaoListObj", &SignEveryDayPanel::ShowDay};
    Control<ZCommonBt> F_GetAwardButton{this, "F_GetAwardButton", &SignEveryDayPanel::OpenTotals};
    Control<ZCommonBt> F_BuQianButton{this, "F_BuQianButton", &SignEveryDayPanel::MakeUp};
    Control<ZCommonBt> F_GetButton{this, "F_GetButton", &SignEveryDayPanel::SignIn};
    Control<ZCommonBt> F_WeekButton{this, "F_WeekButton", &SignEveryDayPanel::OpenWeek};

    bool AddResEvent() override
    {
        mUiPlane->mMsgMesh.RegEvent("F2C_BuGetSignEveryDay", [](const Args&) { Offers::Tip("补签成功"); });
        mUiPlane->mMsgMesh.RegEvent("F2C_GetSignEveryDay", [](const Args&) { Offers::Tip("签到成功"); });
        On("F2C_SignEveryDayData", &SignEveryDayPanel::ShowMonth);
        return true;
    }
    bool AddAction() override
    {
        ShowMonth();
        return true;
    }

    void ShowMonth()
    {
        using namespace std::chrono;
        const std::tm date = LocalTime();
        // std::tm counts years from 1900 and months from 0, hence the two corrections. The
        // calendar type knows leap years: February 2024 ends on the 29th.
        const year_month_day_last end = year(date.tm_year + 1900) / (date.tm_mon + 1) / last;
        today = date.tm_mday;
        const size_t length = static_cast<unsigned>(end.day());
        Log::Error(fmt::format("今天是这个月的第 {} 天。", today));
        Log::Error(fmt::format("这个月有 {} 天。", length));
        days = SignInRewards(ForADay);
        // Drops the rows for days that this month lacks, such as the 31st in April. The minimum
        // matters: growing the vector would add null pointers, which MakeUp() would follow.
        days.resize(std::min(days.size(), length));
        const bool isSignedIn = std::ranges::count(SignInMarks(), today) > 0;
        ZCommonFunction::Refuse(F_GetButton.Object(), isSignedIn ? "奖励已经领取过了" : "");
        // There are more cells than any month has days. ShowDay() gets the surplus ones too and
        // must blank them.
        F_ZiJiaoListObj->Refurbish(33);
    }

    void ShowDay(int32_t index, Day& cell)
    {
        // A null row stands for a cell past the month's end, and each line below has to allow for
        // it.
        const SigninDataProperty* row = index < std::ssize(days) ? days[static_cast<size_t>(index)] : nullptr;
        cell.S_Button->Show(row ? row->task_awarde : 0, row ? row->num : 0);
        cell.S_BGHeadImage.SetActive(row && row->ID32() < today);
        cell.S_MainNameText->SetKey(row ? row->name : "");
        cell.S_UserMainNameText->SetText(row ? StateOf(*row) : "");
    }

    // The order of the tests decides. A marked day is claimed, in green unless it is past. An
    // unmarked past day can be made up, but is named so only while Hud::HasOffers() holds. What
    // remains is today or still to come.
    std::string StateOf(const SigninDataProperty& row) const
    {
        using Offers::Say, ZCommonFunction::ToColor;
        if (IsMarked(row)) return row.ID32() < today ? Say("已领取") : ToColor(Say("已领取"), "#1FFF00");
        if (row.ID32() < today) return Hud::HasOffers() ? ToColor(Say("补领"), "#88D0D8") : "";
        return row.ID32() == today ? ToColor(Say("可领取"), "#FFFFFF") : Say("未达成");
    }

    void SignIn() { ZCommonFunction::Send(C2F_GetSignEveryDay{}); }
    void OpenTotals() { Hud::Open("SignEveryDayCountPanel", WT_NoClose); }
    void OpenWeek() { Hud::Open("SignInPanel", WT_NoClose); }

    void MakeUp()
    {
        // today and days come from the last ShowMonth(), so the count matches the calendar on
        // show.
        const auto isMissed = [this](const SigninDataProperty* row) { return row->ID32() < today && !IsMarked(*row); };
        const auto missed = static_cast<int32_t>(std::ranges::count_if(days, isMissed));
        if (missed == 0) return Offers::Tip("不需要补签");
        // One point pays for up to five days, rounded up: 5 missed days cost (5 + 4) / 5 = 1 and 6
        // cost 2. The request names no days.
        AskWhether(this, Offers::Say("根据需要补签的天数，需要消耗{0}点数，确定吗？", {(missed + 4) / 5}),
                   C2F_BuGetSignEveryDay{});
    }

    std::vector<const SigninDataProperty*> days;
    int32_t today = 0;
};
PANEL(SignEveryDayPanel)

/// The rewards for signing in on so many days of the month.
class SignEveryDayCountPanel final : public HotfixComponent
{
    struct Total final : Row
    {
        Control<ItemCell> S_Button{this, "S_Button"};
        Control<ZCText> S_MainNameText{this, "S_MainNameText"}, S_UserMainNameText{this, "S_UserMainNameText"};
        Control<ZCommonBt> S_GetButton{this, "S_GetButton", &SignEveryDayCountPanel::Claim};
    };
    List<Total> F_ZiJiaoListObj{this, "F_ZiJiaoListObj", &SignEveryDayCountPanel::ShowTotal};

    bool AddResEvent() override
    {
        mUiPlane->mMsgMesh.RegEvent("F2C_LJGetSignEveryDay", [](const Args&) { Offers::Tip("领取成功"); });
        On("F2C_SignEveryDayData", &SignEveryDayCountPanel::ShowTotals);
        return true;
    }
    bool AddAction() override
    {
        ShowTotals();
        return true;
    }

    // Claimed totals share the list, so marks above 31 are left out: 1, 2, 5 and 33 make three
    // days.
    static int32_t SignedDays()
    {
        return static_cast<int32_t>(std::ranges::count_if(SignInMarks(), [](int32_t mark) { return mark <= 31; }));
    }

    void ShowTotals() { F_ZiJiaoListObj->Refurbish(static_cast<int32_t>(totals.size())); }
    void ShowTotal(int32_t index, Total& line)
    {
        const SigninDataProperty& row = *totals[static_cast<size_t>(index)];
        line.S_Button->Show(row.task_awarde, row.num);
        line.S_MainNameText->SetKey(DB_ITEMDBAsset::Instance().GetProperty(row.task_awarde).S16_NAME);
        line.S_UserMainNameText->SetText(Offers::Say("本月累积签到（{0}/{1}）次", {SignedDays(), row.count}));
        const bool isEarned = SignedDays() >= row.count;
        // The claimed state is tested first, since a claimed row usually still has enough days and
        // would otherwise read as ready.
        line.S_GetButton->setName(Offers::Say(IsMarked(row) ? "已领取" : isEarned ? "领取" : "未达成"));
        // The number of days to go is above 0 here, because this branch needs SignedDays() below
        // row.count: 5 of 7 leaves 2.
        ZCommonFunction::Refuse(line.S_GetButton.Object(),
                                IsMarked(row) ? "已领取"
                                : isEarned    ? ""
                                              : Offers::Say("本月再签到{0}天就能领取。", {row.count - SignedDays()}));
    }

    void Claim(int32_t index)
    {
        // Tests the same conditions as the button, so a request goes out for nothing but an earned
        // and unclaimed total. An index outside the list throws.
        const SigninDataProperty& row = *totals.at(static_cast<size_t>(index));
        if (!IsMarked(row) && SignedDays() >= row.count)
            ZCommonFunction::Send(C2F_LJGetSignEveryDay{.proId = row.ID32()});
    }

    // Picked once when the window is created. Redrawing changes the states of the rows, not the
    // rows themselves.
    const std::vector<const SigninDataProperty*> totals = SignInRewards(ForSoManyDays);
};
PANEL(SignEveryDayCountPanel)
