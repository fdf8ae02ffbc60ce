/*
 * Settles what a disaster does to a building once it has run its course: ruins after a fire, gold
 * lost to a thief, deaths by plague. Each of the three first fetches the building's rules by id,
 * and calls the disaster off when the building is protected or no longer struck. A burnt building
 * is cleared through the scene if it has a point there, and otherwise straight in the map and the
 * records. The caller gets a flag or a number, where false or 0 means that nothing was lost.
 */
#include "city/economy/Incidents.h"

#include "city/buildings/Disasters.h"
#include "city/buildings/Price.h"
#include "city/buildings/Site.h"
#include "city/construction/Demolition.h"
#include "city/economy/Census.h"
#include "city/economy/Migration.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/grid/SceneEditorManager.h"
#include "city/works/Outskirts.h"
#include "city/works/Upgrades.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/ShopTables.h"
#include "engine/Random.h"
#include "framework/Debuge.h"
#include "save/BataManager.h"
#include "save/HotManage.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

namespace
{
/// The building is protected after all: the disaster is called off, and does nothing.
int32_t CallOff(BuildingRules& rules, Disaster kind, const char* log)
{
    Disasters::SetFire(rules.building.id, kind, false);
    rules.SetStruck(kind, false);
    Debuge::Log(log + std::to_string(rules.building.build_id));
    // The 0 lets Pilfer and PlagueDeaths return this call as their own result: nothing lost.
    return 0;
}

/// However many buildings a plague has struck, it kills as if it were one: who reads of the first dead has time to
/// help.
bool IsDeadly()
{
    const auto& all = RoleManager::Instance().mDataCityBuildDebuff->BuildDebuffs;
    const auto struck = std::ranges::count_if(
        all, [](const auto& one) { return one.isEnd && one.deType == static_cast<int32_t>(Disaster::Plague); });
    // The upper end is excluded, so with four buildings struck each call comes true once in four.
    // The floor of 1 keeps the range from being empty when none is counted, and the answer is then
    // yes.
    return Random::Range(0, std::max(1, static_cast<int32_t>(struck))) == 0;
}

int32_t AnyRuin()
{
    const auto& ruins = buildingAsset::Instance().GetList(BuildingType::Ruin);
    return ruins.at(Random::Range(0, static_cast<int32_t>(ruins.size())))->ID32();
}

/// Where nobody looks on, only the map and the records change.
bool CollapseElsewhere(const DataHaveBuildingInfo::Building& building)
{
    BuildGridManager& maps = BuildGridManager::Instance();
    const auto map = maps.MapOf(Land::Of(building));
    const GridPointPtr point = map ? map->BGet(building.id) : nullptr;
    if (!point) return false;
    std::vector<int64_t> gone = Demolition::BelongingsOf(building.id);
    gone.push_back(building.id);
    for (const int64_t id : gone)
    {
        // The crop entry goes first, as its kind is read from the point that BRemeove takes off
        // the map.
        if (const GridPointPtr part = map->BGet(id)) map->ChangeCrops().Remove(CropData::CropOf(part->buidlId), id);
        BuildingRules::Drop(id);
        map->BRemeove(id);
    }
    // `point` still holds the building's kind and place, though it has left the map.
    for (const Vector2 cell : CityGrid::Footprint(point->buidlId, point->world))
        map->BInsert(std::make_shared<GridPoint>(GridPoint{maps.NextId(), AnyRuin(), cell, 0, {}}));
    BataManager::SaveNow(*RoleManager::Instance().mBuildIdId);
    maps.Changed(*map);
    return true;
}

int32_t PriceOfWatchHouse()
{
    // The first watch house with gold in its price decides; without one the price is 0.
    for (const buildingProperty* row : buildingAsset::Instance().GetList(BuildingType::Building))
        if (row->Is(BuildingKind::WatchHouse))
            for (const IdNum& part : row->need_res)
                if (part.id == Price::gold) return part.num;
    return 0;
}
} // namespace

bool Incidents::Collapse(int64_t id, Disaster kind)
{
    const auto rules = kind == Disaster::Fire ? BuildingRules::Of(id) : nullptr;
    if (!rules) return false;
    if (rules->building.isNeedTower || !rules->building.isHaveFire)
    {
        CallOff(*rules, kind, "这里出问题 哨塔=");
        return false;
    }
    const GridPointPtr point = rules->Point();
    if (!point) return CollapseElsewhere(rules->building);
    // The ground is cleared before ruins are set on the same cells.
    Demolition::ConfirmClear(*point);
    LoadRuinsBuild(point->buidlId, point->world);
    BataManager::isBuildSave = true;
    SceneEditorManager::Instance().UpdateSceneTile();
    return true;
}

void Incidents::LoadRuinsBuild(int32_t buildId, Vector2 world)
{
    for (const Vector2 cell : CityGrid::Footprint(buildId, world))
        SceneEditorManager::Instance().CreateBuild(AnyRuin(), cell);
}

int32_t Incidents::Pilfer(int64_t id)
{
    constexpr int32_t theft = 10002;
    const auto rules = BuildingRules::Of(id);
    if (!rules) return 0;
    if (rules->building.isNeedWatchtower || !rules->building.isHaveThief)
        return CallOff(*rules, Disaster::Thief, "这里出问题小偷=");
    const use_goldProperty* loot = use_goldAsset::Instance().Find(theft);
    HotManage& purse = HotManage::Instance();
    const int64_t city = rules->building.barracksId;
    // If the loot is 500 and a watch house costs 300, a city with 800 gold loses nothing, and one
    // with 801 keeps 301.
    if (!loot || purse.GoldLeft(city) <= loot->gold + PriceOfWatchHouse() || !HotManage::IsOpen()) return 0;
    return purse.ConsumeGold(city, loot->gold, Purpose::Ordinary) ? loot->gold : 0;
}

int32_t Incidents::PlagueDeaths(int64_t id)
{
    const auto rules = BuildingRules::Of(id);
    if (!rules) return 0;
    if (rules->building.isNeedPharmacy || !rules->building.isHavePlague)
        return CallOff(*rules, Disaster::Plague, "这里出问题 瘟疫=");
    const auto* house = dynamic_cast<const DataHaveBuildingInfo::House*>(&rules->building);
    if (rules->building.workers < 1 && (!house || house->people_count < 1)) return 0;
    const DataRoleInfo& city = *RoleManager::Instance().mRoleInfo;
    // With room for 90, the first 30 are spared: 32 people leave 2 prone, 30 leave none. The floor
    // of 10 holds for cities with room for fewer than 30.
    const int32_t prone = city.people - std::max(10, city.max_people / 3);
    if (prone < 1 || !IsDeadly()) return 0;
    // One or two die, since 3 is excluded. Without workers `house` can't be null below, as the
    // check above has returned in that case.
    int32_t dead = std::min(Random::Range(1, 3), prone);
    if (rules->building.workers < 1) dead = std::min(dead, house->people_count);
    if (!Census::MuinePeople(id, dead)) return 0;
    Migration::ShowLeaving(id);
    return dead;
}

void Incidents::FinishGreatWall(int64_t id)
{
    // It stands in the main city. If he is elsewhere, its gate opens with his first tap on it.
    if (!Site::IsShown() || BuildGridManager::ShownLand() != Land{}) return;
    const GridPointPtr point = BuildGridManager::Instance().GetShown(id);
    if (point && point->buidlId == Upgrades::greatWall && Outskirts::OpenGate(*point)) Debuge::Log("长城修好了");
}
