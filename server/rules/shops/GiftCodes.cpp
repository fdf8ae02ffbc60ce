// Gift codes: a few that every player may redeem once, and those that operators hand out.

#include "server/rules/shops/GiftCodes.h"

#include "protocol/C2F_GetGiftPackAward.h"
#include "protocol/F2C_GetGiftPackAward.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/shops/Points.h"
#include "server/rules/shops/Videos.h"

namespace Server
{
namespace
{
struct RedeemedCodes
{
    std::vector<int32_t> types;
    MEMBERS(types)
};

void Redeem(Player& player, const C2F_GetGiftPackAward& request, F2C_GetGiftPackAward& reply)
{
    if (const auto issued = player.realm.Get<IssuedCodes>().gifts.extract(request.key))
        return GrantAndShow(player, issued.mapped());

    static const std::map<std::string, int32_t> types = {{"WELCOME", 1}, {"CRYSTAL", 2}, {"VIDEOS", 3}, {"POINTS", 4}};
    Require(types.contains(request.key), "礼包码无效");
    reply.type = types.at(request.key);
    MarkOnce(player.Get<RedeemedCodes>().types, reply.type);
    if (reply.type == 1) Grant(player, {{kGold, 10'000}, {kCrystal, 300}});
    if (reply.type == 2) Grant(player, kCrystal, 5000);
    if (reply.type == 3) player.Get<Videos>().forCrystals = 0;
    if (reply.type == 4) player.profile.remainingSum += 200;
}

const Rules kGiftCodeRules = {Redeem};
} // namespace
} // namespace Server
