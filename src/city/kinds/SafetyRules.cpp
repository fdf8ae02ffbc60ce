/*
 * Holds the rules of wells, the two kinds of towers and clinics. Wells and towers change between a
 * plain and a fine row as the beauty around them changes, all through FollowBeauty. The guards
 * share one class, which tells them apart by the type of the saved record and from that picks whom
 * to inform, which rows to switch between and which experience to give.
 */
#include "city/kinds/SafetyRules.h"

#include "city/buildings/Environment.h"
#include "city/buildings/Site.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/SceneEditorManager.h"
#include "config/tables/BuildingTables.h"
#include "framework/Debuge.h"
#include "framework/PlayerManager.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

namespace
{
// Compares the exact type, so a record derived from Kind would not match.
template <class Kind>
bool Is(const BuildingRules::Building& building)
{
    return typeid(building) == typeid(Kind);
}

// The column is a template argument, so each need becomes a plain function that can be handed to
// InformInRange. A building without a row needs nothing.
template <int buildingProperty::* need>
bool Needs(const BuildingRules::Building& building)
{
    const buildingProperty* row = buildingAsset::Instance().Find(building.build_id);
    return row && row->*need == 1;
}

/// Switches a building between its plain and its fine row. `byBestCell`: else the last of its cells decides.
void FollowBeauty(BuildingRules& rules, int32_t plain, int32_t fine, bool byBestCell)
{
    const GridPointPtr point = rules.Point();
    if (!point) return;
    int32_t beauty = 0;
    // With cells of 3 and then 0, the best cell gives 3 and the building turns fine; when the last
    // one decides, the result is 0 and it turns plain.
    for (const Vector2 cell : Site::CellsAround(point->world, rules.Row().size_x, rules.Row().size_y))
        beauty = std::max(byBestCell ? beauty : 0, Environment::GetEnvironmentValue(cell));
    const bool isFine = beauty >= 2;
    // Goes on only from the opposite row. A building that already looks right, or has some third
    // row, is not touched and no event is sent.
    if (rules.building.build_id != (isFine ? plain : fine)) return;

    rules.Become(isFine ? fine : plain);
    SceneEditorManager::Instance().ClearGameObject(*point);
    PlayerManager::Send("SafetyBuildUpdateEvent", {isFine ? 2 : 1});
}

class WellRules final : public BuildingRules
{
public:
    using BuildingRules::BuildingRules;

    void ChengeEnvironmentToBuild() override { FollowBeauty(*this, 6023, 6017, true); }
    void BeginInformOtherBuild() override
    {
        // The base rules run first, so the task event goes out after their work is done.
        BuildingRules::BeginInformOtherBuild();
        PlayerManager::Send("WaterCoverageHouseTask");
    }
};
} // namespace

BUILDING_RULES(Well, WellRules)
BUILDING_RULES(Tower, GuardRules)
BUILDING_RULES(TourTower, GuardRules)
BUILDING_RULES(HerbClinic, GuardRules)

void GuardRules::ChengeEnvironmentToBuild()
{
    if (Is<DataHaveBuildingInfo::Tower>(building)) FollowBeauty(*this, 6073, 6074, false);
    if (Is<DataHaveBuildingInfo::TourTower>(building)) FollowBeauty(*this, 6071, 6072, false);
}

void GuardRules::ServerRange()
{
    const bool isTower = Is<DataHaveBuildingInfo::Tower>(building),
               isClinic = Is<DataHaveBuildingInfo::HerbClinic>(building);
    // Whatever is neither a tower nor a clinic is treated as a tour tower, and it alone stays
    // silent when it has no point.
    if (const GridPointPtr point = Point())
        InformInRange(*point, isTower    ? Needs<&buildingProperty::need_tower>
                              : isClinic ? Needs<&buildingProperty::need_pharmacy>
                                         : Needs<&buildingProperty::need_watchtower>);
    else if (isTower || isClinic)
        Debuge::LogError((isTower ? "哨塔空=" : "草药诊所空=") + std::to_string(building.id));
}

void GuardRules::SetServeExp() const
{
    const serviceProperty* service =
        serviceAsset::Instance().Find(Is<DataHaveBuildingInfo::Tower>(building) ? 112 : 111);
    if (!service) return;
    // 5 workers with a worker_time of 10 give 50 / 100 + 1 = 1.5; a get_exp of 5 then makes 7.5,
    // cut to 7. A negative number of workers counts as 0.
    const float factor = static_cast<float>(std::max(building.workers, 0) * Row().worker_time) / 100 + 1;
    RoleManager::Instance().SetRoleData(RoleManager::ExpChange,
                                        static_cast<int32_t>(factor * static_cast<float>(service->get_exp)), false);
}
