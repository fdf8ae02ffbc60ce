// Digging for treasure in tombs, old cities and ruins.

#include "city/scene/Tiles.h"
#include "config/tables/HeroTables.h"
#include "engine/Random.h"
#include "protocol/C2F_BeginExploreKaiKe.h"
#include "protocol/C2F_BeginExploreNaiLi.h"
#include "protocol/C2F_BeginExploreShiGuangFeiShi.h"
#include "protocol/C2F_BeginExploreTreasureArmy.h"
#include "protocol/C2F_ExploreTreasureArmyInfo.h"
#include "protocol/F2C_BeginExploreKaiKe.h"
#include "protocol/F2C_BeginExploreNaiLi.h"
#include "protocol/F2C_BeginExploreShiGuangFeiShi.h"
#include "protocol/F2C_BeginExploreTreasureArmy.h"
#include "protocol/F2C_ExploreTreasureArmyInfo.h"
#include "server/Rules.h"
#include "server/rules/items/Inventory.h"

namespace Server
{
namespace
{
/// As the client is told it: `num1` plots are open to all, `yX`, `yX1` and `yX2` more have been pioneered of each kind,
/// `num3` is the stamina. A plot's mystery makes its finds richer, and is spent by digging.
struct TreasureHunt : F2C_ExploreTreasureArmyInfo
{
    static constexpr int32_t mostStamina = 100, staminaToDig = 10, plots = 120;

    TreasureHunt()
    {
        num1 = 4;
        num3 = mostStamina;
        itemList.assign(plots, 1000);
    }
    MEMBERS()
};

int32_t& MysteryOf(TreasureHunt& hunt, int32_t plot)
{
    const int32_t tombs = hunt.num1 + hunt.yX;
    const int32_t limits[] = {tombs, hunt.yX1 + std::max(tombs, 40), hunt.yX2 + std::max(tombs + hunt.yX1, 80)};
    const int32_t kind = std::clamp((RowOf<ExploreTreasureArmyAsset>(plot).type - 1) / 2, 0, 2);
    Require(plot >= 1 && plot <= limits[kind] && plot <= std::ssize(hunt.itemList));
    return hunt.itemList[static_cast<size_t>(plot) - 1];
}

void ShowHunt(Player& player, const C2F_ExploreTreasureArmyInfo&, F2C_ExploreTreasureArmyInfo& reply)
{
    reply = player.Get<TreasureHunt>();
}

void Dig(Player& player, const C2F_BeginExploreTreasureArmy& request, F2C_BeginExploreTreasureArmy& reply)
{
    constexpr int32_t finds[] = {16711, 16712, 16713, 16714, 16301, 16040};
    TreasureHunt& hunt = player.Get<TreasureHunt>();
    const int32_t level = std::exchange(MysteryOf(hunt, request.proId), 0) / 1000;
    Require((hunt.num3 -= TreasureHunt::staminaToDig) >= 0, "耐力不足");
    reply.items = {{.proId = kGold, .num = 100 * (level + 1)}};
    if (level > 0)
        reply.items.push_back({.proId = finds[Random::Range(0, int32_t{std::size(finds)})], .num = 2 * level});
    for (const ZModel::GoodsData& found : reply.items) Grant(player, found.proId, found.num);
}

void TakeTools(Player& player, ItemKind kind, int32_t itemId, int32_t num)
{
    Require(num >= 1 && num <= 9999);
    ChargeKind(player, itemId, {kind}, num);
}

void PassTime(Player& player, const C2F_BeginExploreShiGuangFeiShi& request, F2C_BeginExploreShiGuangFeiShi&)
{
    TakeTools(player, ItemKind::Hourglass, request.itemId, request.num);
    int32_t& mystery = MysteryOf(player.Get<TreasureHunt>(), request.proId);
    mystery = std::min(mystery + 1000 * request.num, 99'000);
}

void Rest(Player& player, const C2F_BeginExploreNaiLi& request, F2C_BeginExploreNaiLi&)
{
    TakeTools(player, ItemKind::Rations, request.itemId, request.num);
    int32_t& stamina = player.Get<TreasureHunt>().num3;
    Require(stamina < TreasureHunt::mostStamina, "1955");
    stamina = std::min(stamina + 20 * request.num, TreasureHunt::mostStamina);
}

/// The tool's `use_s_type` is the kind of plot that it opens.
void Pioneer(Player& player, const C2F_BeginExploreKaiKe& request, F2C_BeginExploreKaiKe&)
{
    TakeTools(player, ItemKind::PioneerTools, request.itemId, request.num);
    TreasureHunt& hunt = player.Get<TreasureHunt>();
    const int32_t grade = ItemRow(request.itemId).use_s_type;
    (grade == 3 ? hunt.yX2 : grade == 2 ? hunt.yX1 : hunt.yX) += request.num;
    hunt.num2 += request.num;
}

void RenewPlots(Player& player, const NewDay&)
{
    TreasureHunt& hunt = player.Get<TreasureHunt>();
    hunt.num3 = TreasureHunt::mostStamina;
    for (int32_t& mystery : hunt.itemList) mystery = std::max(mystery, 1000);
}

const Rules kHuntRules = {ShowHunt, Dig, PassTime, Rest, Pioneer, RenewPlots};
} // namespace
} // namespace Server
