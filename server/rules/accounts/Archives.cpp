#include "config/tables/ItemTables.h"
#include "protocol/C2F_CreateArchive.h"
#include "protocol/C2F_OpenCloudsArchive.h"
#include "protocol/C2F_ReadData.h"
#include "protocol/C2F_SaveData.h"
#include "server/rules/accounts/Dealings.h"

#include <algorithm>

// The client keeps its archives itself, and only asks for leave. What stands in for the cloud needs no keys. Whichever
// city it reads learns what the player's have given by now.

namespace Server
{
namespace
{
struct Dealings
{
    int64_t account = 0;                                   // when they were counted first
    std::map<int32_t, int64_t> inAll;                      // by item
    std::map<int32_t, int64_t> leastToday, leastYesterday; // that it was, on days that have changed it

    MEMBERS(account, inAll, leastToday, leastYesterday)
};

/// What a city from these two days may have missed, whatever the player spent before he saved it.
int64_t RiseOf(const Dealings& dealings, int32_t item)
{
    const int64_t now = dealings.inAll.at(item);
    int64_t least = now;
    for (const auto* day : {&dealings.leastToday, &dealings.leastYesterday})
        if (const auto found = day->find(item); found != day->end()) least = std::min(least, found->second);
    return now - least;
}

void OpenCloud(Player& player, const C2F_OpenCloudsArchive&, F2C_OpenCloudsArchive&)
{
    if (!std::exchange(player.profile->isarchive, true)) Charge(player, kCoupon, 30);
}

void TellDealings(Player& player, const C2F_ReadData&, F2C_ReadData& reply)
{
    Dealings& dealings = player.Get<Dealings>();
    // A version of the game that counts none of this may have been played before.
    if (dealings.account == 0) dealings = {.account = NowMilliseconds()};
    reply.account = dealings.account;
    for (const auto& [item, num] : dealings.inAll)
    {
        reply.items.push_back(item);
        reply.given.push_back(num);
        reply.lately.push_back(RiseOf(dealings, item));
    }
}

void BeginDay(Player& player, const NewDay&)
{
    Dealings& dealings = player.Get<Dealings>();
    dealings.leastYesterday = std::exchange(dealings.leastToday, {});
}

const Rules kRules = {OpenCloud, Accept<C2F_CreateArchive>, Accept<C2F_SaveData>, TellDealings, BeginDay};
} // namespace

int64_t AccountOfDealings(const Player& player) { return player.Get<Dealings>().account; }

void CountGiven(Player& player, int32_t itemId, int64_t num)
{
    Require(itemAsset::Instance().Find(itemId));
    Dealings& dealings = player.Get<Dealings>();
    int64_t& sum = dealings.inAll[itemId];
    int64_t& least = dealings.leastToday.try_emplace(itemId, sum).first->second;
    least = std::min(least, sum += num);
}

void ChargeGoods(Player& player, const Amounts& price, int32_t times)
{
    for (const auto [item, num] : price)
    {
        Charge(player, item, int64_t{num} * times);
        CountGiven(player, item, int64_t{num} * times);
    }
}

void RefundGoods(Player& player, const Amounts& price, int32_t times)
{
    for (const auto [item, num] : price)
    {
        Grant(player, item, int64_t{num} * times / 2);
        CountGiven(player, item, -(int64_t{num} * times / 2));
    }
}
} // namespace Server
