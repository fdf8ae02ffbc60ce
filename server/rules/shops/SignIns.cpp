// Rewards for coming back: the month's calendar, and the time spent idle.

#include "config/tables/ItemTables.h"
#include "config/tables/ShopTables.h"
#include "protocol/C2F_AddGuaJiTime.h"
#include "protocol/C2F_BuGetSignEveryDay.h"
#include "protocol/C2F_GetGuaJiAward.h"
#include "protocol/C2F_GetGuaJiTimeCount.h"
#include "protocol/C2F_GetSignEveryDay.h"
#include "protocol/C2F_LJGetSignEveryDay.h"
#include "protocol/C2F_SignEveryDayData.h"
#include "protocol/C2F_TimeAwardInfo.h"
#include "protocol/C2F_UseGuaJiTimeAward.h"
#include "server/Rules.h"
#include "server/rules/shops/Points.h"
#include "server/rules/social/Mail.h"

#include <chrono>

namespace Server
{
namespace
{
// Day rows have the day of the month as their id, so one list serves for days and totals. SignIn,
// MakeUp and ClaimTotal all add to it through Mark, and EndMonth empties it.
struct SignIns
{
    // Ids up to 31 are days, higher ones totals. SignedDays relies on that split.
    std::vector<int32_t> marks; // the days of this month, and the rows of the totals that are claimed
    // Set for newly created players by AwaitFirst, and used up by the first SignIn.
    bool isWelcome = false;     // he has never signed in
    MEMBERS(marks, isWelcome)
};

enum SignInKind
{
    ForADay = 1,
    ForSoManyDays,
    ForTheFirst // whatever day that is
};

int32_t DayOfMonth()
{
    // DayOf gives a running number of days, which becomes a calendar date here, so that months of
    // any length come out right.
    const std::chrono::year_month_day date{std::chrono::sys_days(std::chrono::days(DayOf(Now())))};
    return static_cast<int32_t>(static_cast<unsigned>(date.day()));
}

// The way to a reward for days and totals alike. MarkOnce refuses a row that is marked, so nothing
// is granted twice in a month.
void Mark(Player& player, int32_t rowId)
{
    const SigninDataProperty& row = RowOf<SigninDataAsset>(rowId);
    MarkOnce(player.Get<SignIns>().marks, rowId);
    Grant(player, row.task_awarde, row.num);
}

void ShowSignIns(Player& player, const C2F_SignEveryDayData&, F2C_SignEveryDayData& reply)
{
    reply.items = player.Get<SignIns>().marks;
    // Today's row has today's number, so finding it among the marks means that he has signed in.
    reply.isGet = std::ranges::count(reply.items, DayOfMonth());
}

void AwaitFirst(Player& player, const Created&) { player.Get<SignIns>().isWelcome = true; }

void SignIn(Player& player, const C2F_GetSignEveryDay&, F2C_GetSignEveryDay&)
{
    // Refuses when today is marked, so the welcome below isn't reached by a second request.
    Mark(player, DayOfMonth());
    // Clears the flag while reading it, which gives the welcome gift once.
    if (!std::exchange(player.Get<SignIns>().isWelcome, false)) return;
    for (const SigninDataProperty& row : SigninDataAsset::Instance().ProList)
        if (row.type == ForTheFirst) // opened for him, as he needs the gold now and hardly knows his bag
            for (const S255_ATTLISTBLE_DATA& one : RowOf<DB_ITEMDBAsset>(row.task_awarde).attr_data)
                Grant(player, one.type, int64_t{one.num} * row.num);
    player.realm.ReplyFirst(); // else its tip would cover this one
    Inform(player, "1280", "新手礼包到了：金币已入库，装备和材料在背包里。");
}

void MakeUp(Player& player, const C2F_BuGetSignEveryDay&, F2C_BuGetSignEveryDay&)
{
    int32_t missed = 0;
    // Goes up to yesterday, as today is for SignIn. On the first of a month there is nothing to
    // make up, and the request is refused.
    for (int32_t day = 1; day < DayOfMonth(); ++day)
    {
        if (std::ranges::count(player.Get<SignIns>().marks, day) > 0) continue;
        Mark(player, day);
        ++missed;
    }
    Require(missed > 0, "不需要补签");
    // One point for every five days begun: 1 to 5 days cost 1, 6 cost 2, and 30 cost 6.
    ChargePoints(player, (missed + 4) / 5);
}

int64_t SignedDays(Player& player)
{
    // Days that were made up count like the others, because they leave the same marks.
    return std::ranges::count_if(player.Get<SignIns>().marks, [](int32_t mark) { return mark <= 31; });
}

void ClaimTotal(Player& player, const C2F_LJGetSignEveryDay& request, F2C_LJGetSignEveryDay&)
{
    const SigninDataProperty& row = RowOf<SigninDataAsset>(request.proId);
    // The type is checked because the client picks the row. Otherwise the reward of a day could be
    // claimed through here.
    Require(row.type == ForSoManyDays && SignedDays(player) >= row.count, "还没有达到领取条件");
    Mark(player, request.proId);
}

// ---- Idle time

struct InstantRewards
{
    static constexpr int32_t perDay = 3;
    int32_t bought = 0; // today
    MEMBERS(bought)
};

/// So much counts in a day. The profile keeps what is left of today's.
int32_t IdleSecondsADay(const Player& player) { return (player.profile->addguajitime + 1) * 3600; }

void BeginIdling(Player& player, const Created&)
{
    player.profile->guajistarttime = Now();
    // What is left of today's time starts full. PayIdleTime takes from it and TurnCalendar fills
    // it again.
    player.profile->guajitatoltime = IdleSecondsADay(player);
}

void ShowIdleCap(Player& player, const C2F_GetGuaJiTimeCount&, F2C_GetGuaJiTimeCount& reply)
{
    if (player.profile->guajistarttime == 0) BeginIdling(player, {}); // his profile was begun anew
    reply.count = InstantRewards::perDay - player.Get<InstantRewards>().bought;
    reply.guajitotaltime = player.profile->guajitatoltime;
}

/// When it will be full, and what it is paid in.
void TellIdleEnd(Player& player, const C2F_TimeAwardInfo&, F2C_TimeAwardInfo& reply)
{
    reply = {.endTime = player.profile->guajistarttime + player.profile->guajitatoltime, .proId = kGold};
}

void PayIdleTime(Player& player, const C2F_GetGuaJiAward&, F2C_GetGuaJiAward& reply)
{
    // The clock starts anew with each claim. Time beyond what is left of today's is lost with it.
    const int64_t idle = Now() - std::exchange(player.profile->guajistarttime, Now());
    // Compared in 64 bits, since he may have been away for long, and narrowed once the smaller
    // value is known.
    const auto seconds = static_cast<int32_t>(std::min<int64_t>(idle, player.profile->guajitatoltime));
    Require(seconds > 0, "1384");
    player.profile->guajitatoltime -= seconds;
    // Three gold a second, and below one exploit for four seconds: an hour brings 10'800 gold and
    // 900 exploit.
    reply = {.gold = seconds * 3, .time = Now()};
    Grant(player, {{kGold, reply.gold}, {kExploit, seconds / 4}});
}

void SellIdleMinutes(Player& player, const C2F_UseGuaJiTimeAward&, F2C_UseGuaJiTimeAward& reply)
{
    Require(player.profile->guajitatoltime > 0, "今天已领完");
    // When today's time is full already, more minutes would pay nothing, so they aren't sold.
    Require(Now() - player.profile->guajistarttime < player.profile->guajitatoltime, "1855");
    Require(++player.Get<InstantRewards>().bought <= InstantRewards::perDay, "1955");
    Charge(player, kCrystal, 100);
    // Moves the start back by 100 minutes instead of paying. PayIdleTime pays them later, still
    // within what is left of today's time.
    reply.time = player.profile->guajistarttime -= 100 * 60;
}

void SellIdleHour(Player& player, const C2F_AddGuaJiTime&, F2C_AddGuaJiTime& reply)
{
    reply.addTime = ++player.profile->addguajitime;
    // At most 23 hours can be added to the first one, which makes a whole day.
    Require(reply.addTime < 24, "1955");
    ChargePoints(player, 5);
    // Counts for today at once. From tomorrow the added hour is part of IdleSecondsADay.
    player.profile->guajitatoltime += 3600;
}

/// Totals that he has reached and not asked for come by mail.
void EndMonth(Player& player)
{
    auto& marks = player.Get<SignIns>().marks;
    std::vector<Params> earned;
    // Judges by last month's marks, so it has to run before they are cleared.
    for (const SigninDataProperty& row : SigninDataAsset::Instance().ProList)
        if (row.type == ForSoManyDays && SignedDays(player) >= row.count && std::ranges::count(marks, row.ID32()) == 0)
            earned.push_back({row.task_awarde, row.num});
    if (!earned.empty()) MailPack(player, "1280", earned, "这是上个月累计签到的奖励，你还没有领取。");
    // Drops days and totals together, which opens both for the new month.
    marks.clear();
}

void TurnCalendar(Player& player, const NewDay&)
{
    if (DayOfMonth() == 1) EndMonth(player);
    player.Get<InstantRewards>().bought = 0;
    // Unused time isn't carried over. The start stays as it is, so idling through midnight goes on
    // and is paid from the new day's time.
    player.profile->guajitatoltime = IdleSecondsADay(player);
}

const Rules kSignInRules = {Lasting(ShowSignIns), AwaitFirst,           SignIn,      MakeUp,          ClaimTotal,
                            BeginIdling,          Lasting(ShowIdleCap), PayIdleTime, SellIdleMinutes, SellIdleHour,
                            TurnCalendar,         TellIdleEnd};
} // namespace
} // namespace Server
