#include "config/tables/BuildingTables.h"
#include "protocol/C2F_SetRoleResData.h"
#include "protocol/C2R_AddMillItem.h"
#include "server/rules/trade/Market.h"
#include "server/rules/unions/Unions.h"

// What the buildings on a union's land yield. Their owner's device reckons it, and is held to what they can.

namespace Server
{
namespace
{
/// What the land has brought him, by item.
struct Gathered
{
    std::map<int32_t, int64_t> today;
    std::map<int32_t, int32_t> rests; // hundredths of a piece that studies have added

    MEMBERS(today, rests)
};

void ForgetGathered(Player& player, const NewDay&) { player.Get<Gathered>().today.clear(); }

void Gather(Player& player, int32_t itemId, int32_t num, int64_t mostInADay)
{
    int64_t& today = player.Get<Gathered>().today[itemId];
    Require(num >= 0 && (today += num) <= mostInADay);
}

/// With what he has studied in the union. It comes in such small amounts that this part has to be saved up.
void StoreRaised(Player& player, int32_t itemId, UnionSkill skill, int32_t num)
{
    int32_t& rest = player.Get<Gathered>().rests[itemId];
    const int64_t more = rest + int64_t{num} * PercentOf(player, skill);
    StoreInShop(player, itemId, static_cast<int32_t>(num + more / 100));
    rest = static_cast<int32_t>(more % 100);
}

/// Of his own buildings and the union's, but for those that the tables have lost since.
std::vector<const buildingProperty*> RowsFor(Player& player)
{
    std::vector<const buildingProperty*> rows;
    for (const ZModel::GridPoints& building : FarmOf(player).buildings)
        if (const buildingProperty* row = buildingAsset::Instance().Find(building.buidlId);
            row && (building.uid == player.id || building.uid == 0))
            rows.push_back(row);
    return rows;
}

void StoreHarvest(Player& player, const C2F_SetRoleResData& request, F2C_SetRoleResData&)
{
    constexpr int32_t mostBonus = 5; // craftsmen, technologies, prayers and crystals together
    if (request.num == 0) return;
    const int64_t pieces = std::ssize(FarmOf(player).buildings);
    int64_t most = 0;
    bool isCrop = false;
    for (const buildingProperty* row : RowsFor(player))
    {
        if (row->yield_res.size() < 2 || row->yield_res[0] != request.proId) continue;
        const int64_t plots = row->grid_count > 0 ? std::max<int64_t>(row->statenum, pieces) : 1;
        most += row->yield_res[1] * plots * mostBonus * kDay / std::max(row->yield_time, 1);
        isCrop = row->type == BuildingType::Field;
    }
    Gather(player, request.proId, request.num, most);
    StoreRaised(player, request.proId, isCrop ? UnionSkill::Farming : UnionSkill::Crafts, request.num);
}

void StoreMeals(Player& player, const C2R_AddMillItem& request, R2C_AddMillItem&)
{
    constexpr int32_t simplest = 10009, finest = 10013, batch = 100, quickestBatch = 300;
    Require(request.itemId >= simplest && request.itemId <= finest);
    const auto isMill = [](const buildingProperty* row) { return row->Is(BuildingKind::Mill); };
    Gather(player, request.itemId, request.num,
           std::ranges::count_if(RowsFor(player), isMill) * batch * kDay / quickestBatch);
    StoreRaised(player, request.itemId, UnionSkill::Crafts, request.num);
}

const Rules kYieldRules = {StoreHarvest, StoreMeals, ForgetGathered};
} // namespace
} // namespace Server
