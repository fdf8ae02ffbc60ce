/*
 * When a fishing port is placed, searches the cells around its footprint for a river tile and
 * stores that tile's position in the port's record. Deliveries and withdrawals both answer 0.
 */
#include "city/buildings/BuildingRules.h"
#include "city/grid/SceneEditorManager.h"
#include "records/tables/Buildings.h"

/// Sends boats out. It keeps no goods.
class FishingPortRules final : public RulesOf<DataHaveBuildingInfo::FishingPort>
{
public:
    using RulesOf::RulesOf;

    bool BeforePlacing(const GridPoint& point) override
    {
        InitAnimPos(point.world);
        return true;
    }
    int32_t PutInObjects(int32_t, int32_t) override { return 0; }
    int32_t MinusValue(int32_t, int32_t) override { return 0; }

private:
    /// Its boats start from the first water beside it.
    void InitAnimPos(Vector2 world)
    {
        // Only a point with an id above 0 counts as water. If there is none, startPos stays as it
        // was and the placing still goes on.
        for (const Vector2 place : CityGrid::FindBuildPeripheryPoint(Row().size_x, Row().size_y, world))
            if (const GridPointPtr water = SceneEditorManager::Instance().GetUseGridPoint(TileUseState::Rivers, place);
                water && water->id > 0)
            {
                own.startPos = water->world;
                return;
            }
    }
};
BUILDING_RULES(FishingPort, FishingPortRules)
