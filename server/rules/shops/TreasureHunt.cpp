// Digging for treasure in tombs, old cities and ruins.

#include "activities/shops/TreasurePlots.h"
#include "city/scene/Tiles.h"
#include "config/tables/HeroTables.h"
#include "engine/Random.h"
#include "protocol/C2F_BeginExploreKaiKe.h"
#include "protocol/C2F_BeginExploreNaiLi.h"
#include "protocol/C2F_BeginExploreShiGuangFeiShi.h"
#include "protocol/C2F_BeginExploreTreasureArmy.h"
#include "protocol/C2F_ExploreTreasureArmyInfo.h"
#include "server/Rules.h"
#include "server/rules/items/Inventory.h"

namespace Server
{
namespace
{
/// As the client is told it: `num1` plots are open by the size of his land, `yX`, `yX1` and `yX2` more have been
/// pioneered of each kind, `num3` is the stamina. A plot's mystery makes its finds richer, and is spent by digging.
struct TreasureHunt : F2C_ExploreTreasureArmyInfo
{
    static constexpr int32_t mostStamina = 100, staminaToDig = 10, plots = 120;

    TreasureHunt()
    {
        num1 = TreasurePlots::openAtFirst;
        num3 = mostStamina;
        itemList.assign(plots, 1000);
    }
    MEMBERS()
};

/// 0 tombs, 1 old cities, 2 ruins.
int32_t KindOf(int32_t plot) { return std::clamp((RowOf<ExploreTreasureArmyAsset>(plot).type - 1) / 2, 0, 2); }

int32_t& MysteryOf(TreasureHunt& hunt, int32_t plot)
{
    const int32_t tombs = hunt.num1 + hunt.yX;
    const int32_t limits[] = {tombs, hunt.yX1 + std::max(tombs, 40), hunt.yX2 + std::max(tombs + hunt.yX1, 80)};
    Require(plot >= 1 && plot <= limits[KindOf(plot)] && plot <= std::ssize(hunt.itemList));
    return hunt.itemList[static_cast<size_t>(plot) - 1];
}

void ShowHunt(Player& player, const C2F_ExploreTreasureArmyInfo&, F2C_ExploreTreasureArmyInfo& reply)
{
    TreasureHunt& hunt = player.Get<TreasureHunt>();
    while (player.profile->territory >= TreasurePlots::LandFor(hunt.num1 + 1)) ++hunt.num1;
    reply = hunt;
}

void Dig(Player& player, const C2F_BeginExploreTreasureArmy& request, F2C_BeginExploreTreasureArmy& reply)
{
    const int32_t wealth = 2 + KindOf(request.proId); // as their tools are priced
    constexpr int32_t finds[] = {16711, 16712, 16713, 16714, 16301, 16040};
    TreasureHunt& hunt = player.Get<TreasureHunt>();
    const int32_t level = std::exchange(MysteryOf(hunt, request.proId), 0) / 1000;
    Require((hunt.num3 -= TreasureHunt::staminaToDig) >= 0, "耐力不足");
    reply.items = {{.proId = kGold, .num = 50 * wealth * (level + 1)}};
    if (level > 0)
        reply.items.push_back({.proId = finds[Random::Range(0, int32_t{std::size(finds)})], .num = wealth * level});
    for (const ZModel::GoodsData& found : reply.items) Grant(player, found.proId, found.num);
}

/// Gives how many he uses: no more than there is `room` for, at so much `each`.
int32_t TakeTools(Player& player, ItemKind kind, const auto& request, int32_t room, int32_t each)
{
    const int32_t num = std::min(request.num, (room + each - 1) / each);
    Require(num >= 1);
    ChargeKind(player, request.itemId, {kind}, num);
    return num;
}

void PassTime(Player& player, const C2F_BeginExploreShiGuangFeiShi& request, F2C_BeginExploreShiGuangFeiShi&)
{
    constexpr int32_t most = 99'000, each = 1000;
    int32_t& mystery = MysteryOf(player.Get<TreasureHunt>(), request.proId);
    const int32_t num = TakeTools(player, ItemKind::Hourglass, request, most - mystery, each);
    mystery = std::min(mystery + each * num, most);
}

void Rest(Player& player, const C2F_BeginExploreNaiLi& request, F2C_BeginExploreNaiLi&)
{
    constexpr int32_t each = 20;
    int32_t& stamina = player.Get<TreasureHunt>().num3;
    Require(stamina < TreasureHunt::mostStamina, "1955");
    const int32_t num = TakeTools(player, ItemKind::Rations, request, TreasureHunt::mostStamina - stamina, each);
    stamina = std::min(stamina + each * num, TreasureHunt::mostStamina);
}

/// The tool's `use_s_type` is the kind of plot that it opens.
void Pioneer(Player& player, const C2F_BeginExploreKaiKe& request, F2C_BeginExploreKaiKe&)
{
    TreasureHunt& hunt = player.Get<TreasureHunt>();
    const int32_t num = TakeTools(player, ItemKind::PioneerTools, request, TreasureHunt::plots - hunt.num2, 1);
    const int32_t grade = ItemRow(request.itemId).use_s_type;
    (grade == 3 ? hunt.yX2 : grade == 2 ? hunt.yX1 : hunt.yX) += num;
    hunt.num2 += num;
}

void RenewPlots(Player& player, const NewDay&)
{
    TreasureHunt& hunt = player.Get<TreasureHunt>();
    hunt.num3 = TreasureHunt::mostStamina;
    for (int32_t& mystery : hunt.itemList) mystery = std::max(mystery, 1000);
}

const Rules kHuntRules = {Lasting(ShowHunt), Dig, PassTime, Rest, Pioneer, RenewPlots};
} // namespace
} // namespace Server
