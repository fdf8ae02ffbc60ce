#include "protocol/G2C_ChangeUserData.h"
#include "server/rules/shops/Commodities.h"

// Rivers and the weather are sold in the shop, and also where they are used. There his profile tells whether he has
// them, so both have to agree. Harvesting everything at once comes with a level.

namespace Server
{
namespace
{
struct Switch
{
    int32_t shopRow, state; // that the client is told it by
    int32_t Profile::* flags;
    int32_t bit;
};
constexpr Switch switches[] = {{136, 3, &Profile::isRiver, 1},
                               {149, 4, &Profile::isUnlock, 1},
                               {150, 4, &Profile::isUnlock, 2},
                               {151, 4, &Profile::isUnlock, 4}};

void SwitchOnWhatWasBought(Player& player)
{
    for (const Switch& one : switches)
    {
        int32_t& flags = (*player.profile).*one.flags;
        const auto* held = FindIn(player.Get<Commodities>().held, &ZModel::ShopCommodity::shopCommodityId, one.shopRow);
        if (!held || held->flag != 1 || (flags & one.bit) != 0) continue;
        flags |= one.bit;
        player.Tell(G2C_ChangeUserData{.state = one.state, .unIndex = flags});
    }
}

void FollowTheShop(Player& player, const Changed<Commodities>&) { SwitchOnWhatWasBought(player); }

/// Older games told only one of the two.
void MakeThemAgree(Player& player, const LoggedIn&)
{
    for (const Switch& one : switches)
        if (((*player.profile).*one.flags & one.bit) != 0) player.Get<Commodities>().Of(one.shopRow).flag = 1;
    SwitchOnWhatWasBought(player);
}

/// Who has come so far has houses all over the town. Whatever changes in his profile, also a later level, brings it.
void GiveHarvestAll(Player& player, const Changed<Profile>&)
{
    constexpr int32_t harvestAll = 153, level = 5;
    if (player.IsComputer() || player.profile->lv < level) return;
    const auto* held =
        FindIn(std::as_const(player).Get<Commodities>().held, &ZModel::ShopCommodity::shopCommodityId, harvestAll);
    if (!held || held->flag != 1) player.Get<Commodities>().Of(harvestAll).flag = 1;
}

const Rules kFeatureRules = {FollowTheShop, MakeThemAgree, GiveHarvestAll};
} // namespace
} // namespace Server
