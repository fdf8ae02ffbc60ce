/*
 * Keeps a ledger in the realm's Agency and answers the consoles of agents and operators from it.
 * Credit and CreditUnion append entries; Credits picks them out again by number and period, and
 * Sum and Sums turn them into totals for a day, a week or a month. Handlers open to agents get
 * their check of rights from NumberOf, directly or through UnionWith or Credits, while the rest
 * stand behind ForOperators in kRules. Authorise and Withdraw change who counts as an agent.
 */
#include "config/tables/ActivityTables.h"
#include "protocol/C2F_FindDayUserPayList.h"
#include "protocol/C2F_FindRegisterList.h"
#include "protocol/C2F_FindUnionInfo.h"
#include "protocol/C2F_FindUserPayDayList.h"
#include "protocol/C2F_FindUserPayInfo.h"
#include "protocol/C2F_FirstCompensationPay.h"
#include "protocol/C2F_GiveUnionPay.h"
#include "protocol/C2F_GiveUserPay.h"
#include "protocol/C2F_ImpowerUserPay.h"
#include "protocol/C2F_MonthEarningsData.h"
#include "protocol/C2F_OneseUserPayQQList.h"
#include "protocol/C2F_OpenHighestGradePay.h"
#include "protocol/C2F_OpenVipLVPay.h"
#include "protocol/C2F_PlayerTopUp.h"
#include "protocol/C2F_RemoveImpowerUserPay.h"
#include "protocol/MonthPayData.h"
#include "protocol/UserPayInfo.h"
#include "server/rules/operators/Operators.h"
#include "server/rules/shops/Points.h"
#include "server/rules/unions/Unions.h"

#include <chrono>

// Agents, whom an operator authorises, credit points to players. An agent sees his own earnings, an operator anybody's.

namespace Server
{
namespace
{
struct Agency
{
    std::map<std::string, int64_t> agents; // by QQ number
    // Each entry carries its own copy of the number, so it stays findable under that number after
    // the agent is withdrawn or gets another one.
    std::vector<ZModel::UserPayInfo> credits;

    MEMBERS(agents, credits)
};

/// Empty for an operator who has none. Refuses anybody else.
std::string NumberOf(Player& agent)
{
    // The map decides who is an agent, not the rank in the profile: someone with kAgentRank but no
    // entry here is refused below.
    for (const auto& [number, uid] : agent.realm.Get<Agency>().agents)
        if (uid == agent.id) return number;
    Require(IsOperator(agent), kNoRight);
    return {};
}

/// From the start of a day or month to the start of the next.
struct Period
{
    int64_t from, to;

    // The end is left out, so a credit at exactly midnight belongs to the new day only and
    // adjoining periods never count it twice.
    bool Holds(int64_t time) const { return from <= time && time < to; }
};

// Times come from the client, so they are bounded here before any calendar arithmetic; WholeDay
// and MonthOf both go through this.
int64_t CheckedDay(int64_t time)
{
    Require(time >= 0 && time < 1'000'000'000'000);
    return DayOf(time);
}

Period WholeDay(int64_t time) { return {StartOfDay(CheckedDay(time)), StartOfDay(CheckedDay(time) + 1)}; }

Period MonthOf(int64_t time)
{
    // The day number counts from 1970-01-01, as sys_days does, so it converts to a calendar date
    // directly.
    const std::chrono::year_month_day date{std::chrono::sys_days(std::chrono::days(CheckedDay(time)))};
    const auto start = [](std::chrono::year_month month)
    { return StartOfDay(std::chrono::sys_days(month / 1).time_since_epoch().count()); };
    // Adding a month to a year_month carries into the year: for a day in December 2023 the period
    // runs from 1 December 2023 to 1 January 2024.
    return {start(date.year() / date.month()), start(date.year() / date.month() + std::chrono::months(1))};
}

/// Through the agent with that number, or through all; but an agent only sees his own.
std::vector<ZModel::UserPayInfo> Credits(Player& asking, std::string number, Period period)
{
    // Whatever number an agent asks for is replaced by his own. For an operator it stands, and an
    // empty one means no filter.
    if (!IsOperator(asking)) number = NumberOf(asking);
    // This is a copy, because the erasing below would otherwise delete from the ledger itself.
    std::vector<ZModel::UserPayInfo> credits = asking.realm.Get<Agency>().credits;
    std::erase_if(credits, [&](const auto& credit)
                  { return !period.Holds(credit.payTime) || (!number.empty() && credit.qQ != number); });
    return credits;
}

// Adds in 64 bits and caps at the end, since the reply has only 32: two credits of 2,000,000,000
// give 2,147,483,647 rather than a negative number.
int32_t Sum(const std::vector<ZModel::UserPayInfo>& credits)
{
    int64_t sum = 0;
    for (const auto& credit : credits) sum += credit.money;
    return static_cast<int32_t>(std::min<int64_t>(sum, INT32_MAX));
}

/// Added up by what `group` makes of their times.
std::vector<ZModel::MonthPayData> Sums(const std::vector<ZModel::UserPayInfo>& credits, auto group)
{
    // The map sorts the sums by rising key, and a group without credits doesn't appear at all. The
    // key goes out as payTime even where it is no time, as with the week numbers of TellEarnings.
    std::map<int64_t, std::vector<ZModel::UserPayInfo>> groups;
    for (const auto& credit : credits) groups[group(credit.payTime)].push_back(credit);
    std::vector<ZModel::MonthPayData> sums;
    for (const auto& [key, members] : groups) sums.push_back({.dayMoney = Sum(members), .payTime = key});
    return sums;
}

// ---- An agent's work

void Credit(Player& agent, Player& player, int32_t money)
{
    Require(money >= 1);
    // Looked up before anything is granted, so whoever has no right is refused while the player's
    // points are still untouched. For an operator without a number the entry gets an empty one,
    // and then only a search through all finds it.
    const std::string number = NumberOf(agent);
    GrantPoints(player, money);
    CountPayment(player, money);
    agent.realm.Get<Agency>().credits.push_back({.mGUid = agent.id,
                                                 .uid = player.id,
                                                 .userName = player.profile->userName,
                                                 .qQ = number,
                                                 .money = money,
                                                 .payTime = Now()});
}

void CreditPlayer(Player& agent, const C2F_GiveUserPay& request, F2C_GiveUserPay& reply)
{
    // Rights are checked before the player is looked up, so a stranger is refused for that reason
    // whatever uid he sends.
    NumberOf(agent);
    Credit(agent, Subject(agent, request.uid), request.money);
    reply.uid = request.uid;
}

void LookUpPlayer(Player& agent, const C2F_FindUserPayInfo& request, F2C_FindUserPayInfo& reply)
{
    NumberOf(agent);
    const Player& player = Subject(agent, request.uid);
    reply = {.uid = player.id, .userName = player.profile->userName, .money = player.profile->remainingSum};
    // Here an agent sees the credits this player had through anybody, not just through himself.
    // What CreditUnion enters has no uid set and is told by LookUpUnion instead.
    for (const auto& credit : agent.realm.Get<Agency>().credits)
        if (credit.uid == player.id)
            reply.pays.push_back({.mGUid = credit.mGUid, .money = credit.money, .payTime = credit.payTime});
}

/// A union has no number of its own: an agent names any of its members.
Union& UnionWith(Player& agent, int64_t uid)
{
    NumberOf(agent);
    return Need(FindUnion(Subject(agent, uid)), "没有这个公会");
}

void CreditUnion(Player& agent, const C2F_GiveUnionPay& request, F2C_GiveUnionPay& reply)
{
    Union& credited = UnionWith(agent, request.uid);
    // The subtraction can't overflow, as money is known to be at least 1 by then. With
    // 2,147,483,600 held and 100 to add, the limit is 2,147,483,547, so the request is refused.
    Require(request.money >= 1 && credited.info.diangNun <= INT32_MAX - request.money);
    credited.info.diangNun += request.money;
    // Entered twice: with the union, for LookUpUnion, and in the ledger below, where it counts
    // towards the agent's earnings under the union's name.
    credited.payments.push_back({.mGUid = agent.id, .money = request.money, .payTime = Now()});
    agent.realm.Get<Agency>().credits.push_back({.mGUid = agent.id,
                                                 .userName = credited.info.name,
                                                 .qQ = NumberOf(agent),
                                                 .money = request.money,
                                                 .payTime = Now()});
    reply.uid = request.uid;
}

void LookUpUnion(Player& agent, const C2F_FindUnionInfo& request, F2C_FindUnionInfo& reply)
{
    const Union& found = UnionWith(agent, request.uid);
    reply = {.dangNum = found.info.diangNun, .unionName = found.info.name, .pays = found.payments};
}

void SellEquipment(Player& agent, const C2F_OpenHighestGradePay& request, F2C_OpenHighestGradePay&)
{
    NumberOf(agent);
    // The offer's row lists pairs of item and number. Nothing is entered in the ledger, so this
    // doesn't show in the earnings.
    for (const auto& item : RowOf<LimitActivityDataAsset>(request.proid).task_awarde)
        Grant(Subject(agent, request.uid), item.param_0, item.param_1);
}

void TellEarnings(Player& agent, const C2F_MonthEarningsData& request, F2C_MonthEarningsData& reply)
{
    const auto byWeeks = [&](Period month, int32_t& sum, std::vector<ZModel::MonthPayData>& weeks)
    {
        const auto credits = Credits(agent, request.qQ, month);
        sum = Sum(credits);
        // Weeks are counted from the first of the month, not from a Monday: the 10th is 9 days in,
        // 9 / 7 + 1 gives week 2, and the 29th onwards is week 5.
        weeks = Sums(credits, [&](int64_t time) { return (time - month.from) / (7 * kDay) + 1; });
    };
    byWeeks(MonthOf(Now()), reply.currMonth, reply.currPays);
    // The last moment before this month lies in the previous one, which also holds in January.
    byWeeks(MonthOf(MonthOf(Now()).from - 1), reply.lastMonth, reply.lastPays);
    if (IsOperator(agent))
        for (const auto& [number, uid] : agent.realm.Get<Agency>().agents) reply.userQQList.push_back(number);
}

void TellDays(Player& agent, const C2F_FindDayUserPayList& request, F2C_FindDayUserPayList& reply)
{
    const auto credits = Credits(agent, request.qQ, MonthOf(request.monthTime));
    reply = {.day = Sum(Credits(agent, request.qQ, WholeDay(request.monthTime))),
             .month = Sum(credits),
             .pays = Sums(credits, [](int64_t time) { return WholeDay(time).from + kDay / 2; }),
             .monthTime = request.monthTime};
}

// ---- An operator's

void ListAgents(Player& asking, const C2F_OneseUserPayQQList&, F2C_OneseUserPayQQList& reply)
{
    for (const auto& [number, uid] : asking.realm.Get<Agency>().agents) reply.qqlist.push_back(number);
}

void Authorise(Player& asking, const C2F_ImpowerUserPay& request, F2C_ImpowerUserPay&)
{
    // An agent with an empty number would pass the filter in Credits unhindered and see
    // everybody's earnings.
    Require(!request.qQ.empty());
    Player& chosen = Subject(asking, request.uid);
    auto& agents = asking.realm.Get<Agency>().agents;
    std::erase_if(agents, [&](const auto& agent) { return agent.second == chosen.id; }); // he has one number
    // emplace doesn't overwrite, so a number that belongs to somebody else is refused rather than
    // taken from him.
    Require(agents.emplace(request.qQ, chosen.id).second, "这个QQ已经是代理了");
    // Only ever raises the rank, so an operator who becomes an agent too stays an operator.
    chosen.profile->eGM = std::max(chosen.profile->eGM, kAgentRank);
}

void Withdraw(Player& asking, const C2F_RemoveImpowerUserPay& request, F2C_RemoveImpowerUserPay&)
{
    // extract takes the entry out but keeps it readable, as the uid is still needed to find whose
    // rank to take away.
    const auto agent = asking.realm.Get<Agency>().agents.extract(request.qQ);
    Require(!agent.empty(), "没有这个代理");
    // Only the agent's rank is taken back; an operator who was also an agent keeps his.
    if (int32_t& rank = Subject(asking, agent.mapped()).profile->eGM; rank == kAgentRank) rank = 0;
}

void TellCredits(Player& asking, const C2F_FindUserPayDayList& request, F2C_FindUserPayDayList& reply)
{
    const auto credits = Credits(asking, request.qQ, WholeDay(request.monthTime));
    // The day's credits go out one by one, the month's only as a sum; TellDays adds up by day
    // instead.
    reply = {.day = Sum(credits),
             .month = Sum(Credits(asking, request.qQ, MonthOf(request.monthTime))),
             .pays = credits,
             .monthTime = request.monthTime};
}

/// Nobody comes to this server through an agent's group, so all are listed.
void TellNewcomers(Player& asking, const C2F_FindRegisterList& request, F2C_FindRegisterList& reply)
{
    const auto& newcomers = asking.realm.Get<DailyCounts>().newcomers;
    // The total counts all newcomers on record, while the list below has only those of the day
    // asked for whom the realm still finds.
    reply = {.monthTime = request.monthTime, .total = static_cast<int32_t>(newcomers.size())};
    for (const auto& [uid, time] : newcomers)
        if (const Player* player = asking.realm.Find(uid); player && WholeDay(request.monthTime).Holds(time))
            reply.pays.push_back({.name = player->profile->userName, .uid = uid, .time = time});
}

void GrantOffer(Player& asking, const C2F_FirstCompensationPay& request, F2C_FirstCompensationPay&)
{
    constexpr int32_t compensation = 1, firstEndless = 2, signal = 10, endless = 1'000'000'000;
    constexpr int32_t Profile::* purses[] = {&Profile::gold, &Profile::crystal, &Profile::ava, &Profile::conch,
                                             &Profile::remainingSum};
    if (request.state == signal) return; // a button of the console, which means nothing to this server
    Player& player = Subject(asking, request.uid);
    // Goes through Credit like any payment, so these 168 points appear in the ledger too.
    if (request.state == compensation) return Credit(asking, player, 168);
    // States 2 to 6 choose a purse by its place in the list: 2 is gold, 4 is ava, 6 is
    // remainingSum. Reordering the list changes what the console's buttons do.
    Require(request.state >= firstEndless && request.state - firstEndless < std::ssize(purses));
    int32_t& purse = (*player.profile).*purses[request.state - firstEndless];
    // A purse that holds more already is left as it is.
    purse = std::max(purse, endless);
}

void GrantVip(Player& asking, const C2F_OpenVipLVPay& request, F2C_OpenVipLVPay&)
{
    Require(request.lv >= 0 && request.lv <= 7);
    // Sets the level outright, so it can also lower it, and 0 takes it away.
    Subject(asking, request.uid).profile->vip = request.lv;
}

void TopUp(Player& asking, const C2F_PlayerTopUp& request, F2C_PlayerTopUp&)
{
    Credit(asking, Subject(asking, request.uid), request.rmb);
}

// A handler listed without ForOperators can be reached by any player, so it has to call NumberOf,
// UnionWith or Credits itself before it changes or tells anything.
const Rules kRules = {CreditPlayer,
                      LookUpPlayer,
                      CreditUnion,
                      LookUpUnion,
                      SellEquipment,
                      TellEarnings,
                      TellDays,
                      ForOperators<ListAgents>,
                      ForOperators<Authorise>,
                      ForOperators<Withdraw>,
                      ForOperators<TellCredits>,
                      ForOperators<TellNewcomers>,
                      ForOperators<GrantOffer>,
                      ForOperators<GrantVip>,
                      ForOperators<TopUp>};
} // namespace
} // namespace Server
