#include "config/tables/ItemTables.h"
#include "protocol/C2F_CreateArchive.h"
#include "protocol/C2F_OpenCloudsArchive.h"
#include "protocol/C2F_ReadData.h"
#include "protocol/C2F_SaveData.h"
#include "protocol/F2C_CreateArchive.h"
#include "protocol/F2C_OpenCloudsArchive.h"
#include "protocol/F2C_ReadData.h"
#include "protocol/F2C_SaveData.h"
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
    int64_t account = 0;                                // when they were counted first
    std::map<int32_t, int64_t> inAll, today, yesterday; // by item

    MEMBERS(account, inAll, today, yesterday)
};

void OpenCloud(Player& player, const C2F_OpenCloudsArchive&, F2C_OpenCloudsArchive&)
{
    if (!std::exchange(player.profile->isarchive, true)) Charge(player, kCoupon, 30);
}

void TellDealings(Player& player, const C2F_ReadData&, F2C_ReadData& reply)
{
    Dealings& dealings = player.Get<Dealings>();
    if (dealings.account == 0) dealings.account = NowMilliseconds();
    reply.account = dealings.account;
    for (const auto& [item, num] : dealings.inAll)
    {
        reply.items.push_back(item);
        reply.given.push_back(num);
        reply.lately.push_back(std::max<int64_t>(0, dealings.today[item] + dealings.yesterday[item]));
    }
}

void BeginDay(Player& player, const NewDay&)
{
    Dealings& dealings = player.Get<Dealings>();
    dealings.yesterday = std::exchange(dealings.today, {});
}

const Rules kRules = {OpenCloud, Accept<C2F_CreateArchive>, Accept<C2F_SaveData>, TellDealings, BeginDay};
} // namespace

void CountGiven(Player& player, int32_t itemId, int64_t num)
{
    Require(itemAsset::Instance().Find(itemId));
    Dealings& dealings = player.Get<Dealings>();
    for (auto* sums : {&dealings.inAll, &dealings.today}) (*sums)[itemId] += num;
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
