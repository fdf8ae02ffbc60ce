// Money: the desktop store's orders, and what having paid brings: the first top-up, VIP levels, activities.

#include "config/tables/ActivityTables.h"
#include "config/tables/ShopTables.h"
#include "engine/files/Settings.h"
#include "protocol/C2F_FirstTopUpInfo.h"
#include "protocol/C2F_GetFirstTopUpInfo.h"
#include "protocol/C2F_GetVipItem.h"
#include "protocol/C2F_LimitActivityAward.h"
#include "protocol/C2F_VipItemData.h"
#include "protocol/C2G_SteamRecharge.h"
#include "protocol/C2G_SteamRechargeQueryTxn.h"
#include "server/Rules.h"
#include "server/rules/operators/Operators.h"
#include "server/rules/shops/Points.h"
#include "server/rules/social/Mail.h"

namespace Server
{
namespace
{
/// Made, and not yet authorised.
struct StoreOrder
{
    // The buyer's confirmation must bring the same transid. The uid is the receiver's, who may be
    // someone else than the buyer.
    int64_t transid = 0, uid = 0;
    // Both are worked out when the order is made: 3 dollars give 21 of money and 210 coupons.
    int32_t money = 0, coupons = 0;
    MEMBERS(transid, uid, money, coupons)
};

// ClaimTopUp judges by the largest single payment, the activities by sums, and the three lists
// keep a pack from being taken twice.
struct Recharges
{
    // There is room for one. A new order replaces an unconfirmed one, whose transid then no longer
    // matches.
    std::optional<StoreOrder> order;
    int32_t largest = 0;                                  // single payment
    std::vector<int32_t> topUps, vipPacks, vipPacksToday; // that he has taken
    // CountForActivities stops adding at the row's own sum, so what is paid beyond it goes to a
    // later activity.
    std::map<int32_t, int32_t> inActivity;                // what he has paid, by the activity's row
    MEMBERS(order, largest, topUps, vipPacks, vipPacksToday, inActivity)
};

/// `money` is in the store's dollars. So is the id of a package, which is what a client sends for one.
void MakeOrder(Player& player, const C2G_SteamRecharge& request, G2C_SteamRecharge& reply)
{
    constexpr int32_t yuan = 7, coupons = 70; // for a dollar
    Require(Settings::Flag("platform.offers"));
    // The upper bound also keeps the products below within 32 bits: 100'000 dollars make 7'000'000
    // coupons.
    Require(request.steamId != 0 && request.money >= 1 && request.money <= 100'000);
    Require(player.realm.Find(request.uid), "没有这个玩家");
    reply.transid = player.realm.NewId();
    // The order is kept with the player who asks, and CreditOrder looks for it there, even when it
    // is for another.
    player.Get<Recharges>().order = {reply.transid, request.uid, request.money * yuan, request.money * coupons};
}

// Coupons and payment both go to the receiver, so his VIP level, top-ups and activities move, not
// the buyer's.
void CreditOrder(Player& player, const C2G_SteamRechargeQueryTxn& request, G2C_SteamRechargeQueryTxn&)
{
    // Taking the order out as it is read means that a repeated confirmation finds none and is
    // refused, so nothing is credited twice.
    const auto order = std::exchange(player.Get<Recharges>().order, std::nullopt);
    Require(order && order->transid == request.transid);
    Player& receiver = Need(player.realm.Find(order->uid));
    Grant(receiver, kCoupon, order->coupons);
    CountPayment(receiver, order->money);
}

// Payments aren't added up here: 30 and then 50 leave 50, which doesn't reach a top-up of 80.
void NoteLargest(Player& player, const Recharged& paid)
{
    int32_t& largest = player.Get<Recharges>().largest;
    largest = std::max(largest, paid.money);
}

void ShowTopUps(Player& player, const C2F_FirstTopUpInfo&, F2C_FirstTopUpInfo& reply)
{
    // MarkOnce lets an index in once, so the count is 0 or 1 and serves as a flag.
    reply.first1 = std::ranges::count(player.Get<Recharges>().topUps, 1);
    reply.first2 = std::ranges::count(player.Get<Recharges>().topUps, 2);
}

void ClaimTopUp(Player& player, const C2F_GetFirstTopUpInfo& request, F2C_GetFirstTopUpInfo&)
{
    // Later rows of the same table belong to cards and privileges. Without this check their packs
    // could be claimed here.
    Require(request.index == 1 || request.index == 2);
    const ActivityDataProperty& tier = RowOf<ActivityDataAsset>(request.index);
    Require(player.Get<Recharges>().largest >= tier.money, "还没有达到领取条件");
    MarkOnce(player.Get<Recharges>().topUps, request.index);
    GrantPack(player, tier.task_awarde);
}

void ShowVipPacks(Player& player, const C2F_VipItemData&, F2C_VipItemData& reply)
{
    const Recharges& own = player.Get<Recharges>();
    // The reply has a separate field for each level. The pointers let the loop reach them by
    // number, level 1 at index 0.
    bool* const once[] = {&reply.vip1, &reply.vip2, &reply.vip3, &reply.vip4, &reply.vip5, &reply.vip6, &reply.vip7};
    bool* const today[] = {&reply.vipday1, &reply.vipday2, &reply.vipday3, &reply.vipday4,
                           &reply.vipday5, &reply.vipday6, &reply.vipday7};
    for (int32_t level = 1; level <= std::ssize(once); ++level)
    {
        *once[level - 1] = std::ranges::count(own.vipPacks, level);
        *today[level - 1] = std::ranges::count(own.vipPacksToday, level);
    }
}

/// The auction house wants it, and only money would bring it.
void MakeVip(Player& player, const LoggedIn&) { player.profile->vip = std::max(player.profile->vip, 1); }

/// The one that is sold once costs points, the daily one as many shells as its level.
void SellVipPack(Player& player, const C2F_GetVipItem& request, F2C_GetVipItem& reply)
{
    const VipDataProperty& level = RowOf<VipDataAsset>(request.vip);
    // Anything but 0 asks for the daily pack.
    const bool isDaily = request.state != 0;
    Recharges& own = player.Get<Recharges>();
    // A higher level may also buy the packs of the levels below it.
    Require(player.profile->vip >= request.vip, "VIP等级不足");
    MarkOnce(isDaily ? own.vipPacksToday : own.vipPacks, request.vip, "已经购买过了");
    if (isDaily)
        Charge(player, kConch, request.vip);
    else
        ChargePointsOrShells(player, level.moneys);
    GrantPack(player, isDaily ? level.task_awardes : level.task_awarde);
    reply.state = request.state;
}

// The list of packs that are sold once stays, so those can't be bought again on another day.
void ForgetDailyPacks(Player& player, const NewDay&) { player.Get<Recharges>().vipPacksToday.clear(); }

void ShowActivities(Player& player, const C2F_LimitActivityAward&, F2C_LimitActivityAward& reply)
{
    for (const LimitActivityDataProperty& row : LimitActivityDataAsset::Instance().ProList)
    {
        reply.proList.push_back(row.ID32());
        // Looking up an activity that he hasn't paid towards adds it with 0.
        reply.moneyList.push_back(std::min(player.Get<Recharges>().inActivity[row.ID32()], row.money));
    }
}

/// One activity after the other. The reward comes by mail as soon as its sum is reached.
void CountForActivities(Player& player, const Recharged& paid)
{
    // What one activity takes is gone for the next. With open sums of 100 and 200, a payment of
    // 150 fills the first and puts 50 into the second.
    int32_t left = paid.money;
    for (const LimitActivityDataProperty& row : LimitActivityDataAsset::Instance().ProList)
    {
        // Both ends belong to the activity.
        if (Now() < row.starttime || Now() > row.endtime) continue;
        int32_t& sum = player.Get<Recharges>().inActivity[row.ID32()];
        // Takes what the row still lacks, but no more than is left. The clamp needs `left` to be
        // no less than 0, which CountPayment sees to by refusing negative money.
        const int32_t counted = std::clamp(row.money - sum, 0, left);
        sum += counted;
        left -= counted;
        // A full activity keeps its sum equal to the row's. Asking for `counted > 0` stops later
        // payments from mailing the reward again.
        if (counted > 0 && sum == row.money) MailPack(player, row.name, row.task_awarde);
    }
    F2C_LimitActivityAward progress;
    ShowActivities(player, {}, progress);
    player.Tell(progress);
}

void GivePoints(Player& player, const Enriched&)
{
    // A floor and not a gift: who has more keeps it, and a second time adds nothing.
    player.profile->remainingSum = std::max(player.profile->remainingSum, 10'000);
    player.profile->conch = std::max(player.profile->conch, 10'000);
}

const Rules kRechargeRules = {
    MakeOrder,   CreditOrder,      NoteLargest,        ShowTopUps, ClaimTopUp,     Lasting(ShowVipPacks),
    SellVipPack, ForgetDailyPacks, CountForActivities, GivePoints, ShowActivities, {MakeVip, -1}};
} // namespace

void MailPack(Player& player, const std::string& title, const std::vector<Params>& pack, const std::string& content)
{
    Letter letter{.title = title, .content = content};
    for (const Params& gift : pack) letter.gifts.push_back({gift.param_0, gift.param_1});
    SendMail(player, letter);
}

void ChargePoints(Player& player, int32_t points)
{
    // A negative charge would add points, so it is refused too.
    Require(points >= 0 && player.profile->remainingSum >= points, "点数不足");
    player.profile->remainingSum -= points;
}

int32_t ChargePointsOrShells(Player& player, int32_t price)
{
    // Points go first. At a price of 100 with 60 points he pays 60 points and 40 shells, and with
    // 100 points or more no shells.
    const int32_t shells = std::max(price - player.profile->remainingSum, 0);
    Require(player.profile->conch >= shells, "点数和贝壳都不足");
    ChargePoints(player, price - shells);
    if (shells > 0) Charge(player, kConch, shells);
    return shells;
}

void GrantPoints(Player& player, int32_t points)
{
    int32_t& held = player.profile->remainingSum;
    // Adds no more than there is room for, as the sum would overflow otherwise: 5 below the limit,
    // a grant of 20 adds 5.
    held += std::min(points, INT32_MAX - held);
}

void CountPayment(Player& player, int32_t money)
{
    Profile& profile = *player.profile;
    // Written as a subtraction, because adding first could overflow before the comparison.
    Require(money >= 0 && profile.pay <= INT32_MAX - money);
    profile.pay += money;
    // Goes through all rows and keeps the highest level reached, so the table's order doesn't
    // matter and a level he already has isn't lowered.
    for (const VipDataProperty& level : VipDataAsset::Instance().ProList)
        if (level.money <= profile.pay) profile.vip = std::max(profile.vip, level.ID32());
    player.realm.Get<DailyCounts>().Today().paid += money;
    // Raised last, when his total and VIP level are up to date. It carries this payment alone,
    // which NoteLargest and CountForActivities build on.
    Raise(player, Recharged{money});
}
} // namespace Server
