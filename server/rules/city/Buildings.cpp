/*
 * Keeps each player's buildings and takes them from level to level. An endTime of 0 means that a
 * building rests: Upgrade checks, charges, sets endTime and schedules an UpgradeEnds, and
 * EndUpgrade later frees the workers and adds the level. SpeedUp raises a Hasten with a function
 * that charges and shortens, and HastenUpgrade applies it to the building's endTime. Logging in,
 * riches and a new era go through RaiseBuildings, which lifts levels without work or cost.
 */
#include "config/tables/BuildingTables.h"
#include "protocol/C2F_SpeedUpImmediatelyFinish.h"
#include "protocol/C2F_UpLevelBuildins.h"
#include "protocol/C2G_EraEvolutionPanel.h"
#include "protocol/S2C_InformFiefBuildData.h"
#include "protocol/S2C_InformFiefBuildFinish.h"
#include "server/Rules.h"
#include "server/rules/accounts/Dealings.h"
#include "server/rules/city/Territory.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/social/Mail.h"

// The territory's buildings and their upgrades, the eras that bring new ones, and speeding work up.

namespace Server
{
namespace
{
struct TerritoryBuildings
{
    std::vector<ZModel::Building> buildings;

    MEMBERS(buildings)
};
struct UpgradeEnds
{
    int32_t buildId = 0;

    MEMBERS(buildId)
};

// A building unknown so far gets its record here, once RowOf has found its row. The reference
// points into a vector, so it holds only until another building is added.
ZModel::Building& BuildingOf(Player& player, int32_t buildId)
{
    auto& buildings = player.Get<TerritoryBuildings>().buildings;
    if (auto* known = FindIn(buildings, &ZModel::Building::buildId, buildId)) return *known;
    return buildings.emplace_back(ZModel::Building{.buildId = RowOf<BuildingDataAsset>(buildId).ID32()});
}

// Null once the table has no row for the level above. Upgrade refuses then, while EndUpgrade
// leaves the level as it is.
const BuildingLvProperty* NextLevel(const ZModel::Building& building)
{
    return BuildingLvAsset::Instance().GetBuild(RowOf<BuildingDataAsset>(building.buildId).build_type,
                                                building.level + 1);
}

/// Those of his era stand, at that level at least; the later ones are only planned. Some have no levels.
void RaiseBuildings(Player& player, int32_t level)
{
    for (const BuildingDataProperty& row : BuildingDataAsset::Instance().ProList)
    {
        ZModel::Building& building = BuildingOf(player, row.ID32());
        const int32_t highest = std::max(1, BuildingLvAsset::Instance().GetBuildMaxLv(row.build_type));
        // A building at work is left alone, since EndUpgrade works out the workers to free from
        // the level that it had at the start. The outer max keeps a level that is higher already.
        if (building.endTime == 0 && (row.build_num.empty() || row.build_num.front().era <= player.profile->eraId))
            building.level = std::max(building.level, std::min(level, highest));
    }
    player.Tell(S2C_InformFiefBuildData{.buildings = player.Get<TerritoryBuildings>().buildings});
}

void TellBuildings(Player& player, const LoggedIn&)
{
    RaiseBuildings(player, 1);
    const auto rests = [](const ZModel::Building& building) { return building.endTime == 0; };
    if (std::ranges::all_of(player.Get<TerritoryBuildings>().buildings, rests))
        player.profile->workePeople = 0; // theirs was in a lost file
}
void GiveBuildings(Player& player, const Enriched& rich)
{
    constexpr int32_t townCentre = 1; // no other building may outgrow it
    int32_t& level = BuildingOf(player, townCentre).level;
    // At rich.level 12 the town centre comes to 2 + 12 / 5 = 4, and the others of his era to 1 +
    // 12 / 5 = 3 or their own highest.
    level = std::max(level, 2 + rich.level / 5);
    RaiseBuildings(player, 1 + rich.level / 5);
}

void Upgrade(Player& player, const C2F_UpLevelBuildins& request, F2C_UpLevelBuildins& reply)
{
    ZModel::Building& building = BuildingOf(player, request.proId);
    Require(building.endTime == 0, "正在升级中");
    const BuildingLvProperty& next = Need(NextLevel(building), "已经满级。");
    Require(player.profile->eraId >= next.era, "当前时代不够");
    RequireBuildings(player, next.need_build);
    RequireIdlePeople(player, next.need_people);
    Charge(player, kGold, next.gold);
    ChargeGoods(player, next.need_res);

    // They stay counted here until EndUpgrade takes them off, so RequireIdlePeople doesn't lend
    // them out twice.
    player.profile->workePeople += next.need_people;
    building.createTime = Now();
    building.endTime = Now() + next.build_time;
    Schedule(player, building.endTime, UpgradeEnds{building.buildId});
    reply.building = building;
}

// The level hasn't changed since Upgrade, so NextLevel finds the same row, and need_people is the
// number that was taken on. endTime goes back to 0 even if there is no such row.
void EndUpgrade(Player& player, const UpgradeEnds& due)
{
    ZModel::Building& building = BuildingOf(player, due.buildId);
    if (const BuildingLvProperty* reached = NextLevel(building))
    {
        player.profile->workePeople = std::max(0, player.profile->workePeople - reached->need_people);
        GrantReputation(player, reached->reputation);
        ++building.level;
        Raise(player, BuildingRaised{building.buildId});
    }
    building.endTime = 0;
    player.Tell(S2C_InformFiefBuildFinish{.level = building.level, .buildId = building.buildId});
}

void HastenUpgrade(Player& player, const Hasten& hasten)
{
    if (hasten.work != Hasten::Upgrade) return;
    ZModel::Building& building = BuildingOf(player, static_cast<int32_t>(hasten.id));
    // Shorten changes endTime in place, so the end has to be scheduled again for the new time.
    hasten.Shorten(building.endTime);
    Schedule(player, building.endTime, UpgradeEnds{building.buildId});
    player.Tell(S2C_InformFiefBuildData{.buildings = {building}});
}

/// Shells end it at once; each item takes an hour off, and no more are taken than that needs.
void SpeedUp(Player& player, const C2F_SpeedUpImmediatelyFinish& request, F2C_SpeedUpImmediatelyFinish& reply)
{
    constexpr int64_t secondsForAShell = 3000, secondsForAnItem = 3600;
    const auto work = static_cast<Hasten::Work>(std::max<int32_t>(request.type, Hasten::Upgrade));
    const auto shorten = [&](int64_t& endTime)
    {
        const int64_t left = endTime - Now();
        if (left <= 0) return;
        // Rounded up: with 4000 seconds left, (4000 + 3599) / 3600 gives 2, so of 5 items offered
        // 2 are taken.
        const int64_t items = std::min<int64_t>(request.num, (left + secondsForAnItem - 1) / secondsForAnItem);
        // 10000 seconds cost 10000 / 3000 = 3 shells, and less than 3000 still cost 1.
        if (request.itemId == 0)
            Charge(player, kConch, std::max<int64_t>(1, left / secondsForAShell));
        else
            ChargeKind(player, request.itemId,
                       {work == Hasten::Upgrade ? ItemKind::UpgradeTime
                        : work == Hasten::Study ? ItemKind::StudyTime
                                                : ItemKind::DrillTime},
                       static_cast<int32_t>(items));
        reply.endTime = endTime -= request.itemId == 0 ? left : std::min(left, items * secondsForAnItem);
    };
    // The function refers to this call's request and reply, so it has to run before Raise returns.
    // If it finds no time left it leaves reply.endTime alone, which the next line takes for work
    // that is done.
    Raise(player, Hasten{work, request.proId, shorten});
    Require(reply.endTime != 0, "已经完成了。");
    reply.type = request.type;
    reply.proId = static_cast<int32_t>(request.proId);
}

void AdvanceEra(Player& player, const C2G_EraEvolutionPanel&, G2C_EraEvolutionPanel& reply)
{
    Profile& profile = *player.profile;
    const auto& next =
        Need(EraEvolutionDataAsset::Instance().GetPro(profile.nationId, profile.eraId + 1), "已经满级。");
    int32_t heroLevel = 0;
    for (const auto& hero : player.Get<Heroes>().heroes) heroLevel = std::max(heroLevel, hero.lv);
    Require(profile.reputation >= next.reputation && profile.lv >= next.player_lv && heroLevel >= next.hero_lv &&
                profile.territory >= next.territory,
            "演进条件不足。");
    // Counted up first, because RaiseBuildings compares eraId to tell which buildings may stand.
    reply.era = ++profile.eraId;
    RaiseBuildings(player, 1);
}

const Rules kRules = {TellBuildings, GiveBuildings, Upgrade, EndUpgrade, HastenUpgrade, SpeedUp, AdvanceEra};
} // namespace

// Unlike BuildingOf this adds no record, and a building not known yet counts as level 0.
int32_t BuildingLevel(Player& player, int32_t buildId)
{
    const auto* building = FindIn(player.Get<TerritoryBuildings>().buildings, &ZModel::Building::buildId, buildId);
    return building ? building->level : 0;
}

void RequireBuildings(Player& player, const std::vector<Params>& levels)
{
    for (const auto [id, level] : levels)
        if (BuildingLevel(player, id) < level)
            Refuse(Filled("{0}等级不够。先升到{1}级。", {Translated(RowOf<BuildingDataAsset>(id).name), level}));
}

void RequireIdlePeople(Player& player, int64_t people)
{
    const Profile& has = *player.profile;
    // With maxPeople 100, 60 at work, 20 soldiers and 10 in drill, 10 are idle. Who needs nobody
    // passes even if none are left.
    Require(people < 1 || people <= has.maxPeople - has.workePeople - has.soldierPeople - has.drillsoldierPeople,
            "空闲人口不足。");
}
} // namespace Server
