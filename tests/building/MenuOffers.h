#pragma once

#include "app/CityDriver.h"
#include "app/Driver.h"
#include "city/buildings/BuildingRules.h"
#include "city/buildings/Site.h"
#include "city/construction/BuildMenu.h"
#include "city/construction/Construction.h"
#include "city/economy/Yields.h"
#include "city/farm/UnionBuildings.h"
#include "city/grid/SceneEditorManager.h"
#include "city/scene/EditSystem.h"
#include "records/tables/Buildings.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

/// Takes each offer of the build menu on the land that is shown, near a cell with a river and roads that run to the
/// upper left. Names those that can't be built there, or don't work.
inline std::vector<std::string> FailingOffers(Driver& driver, Vector2Int start)
{
    SceneEditorManager& grid = SceneEditorManager::Instance();
    std::vector<std::string> failing;
    std::vector<Vector2> built;
    const auto fitsAt = [&](const buildingProperty& row, Vector2 place)
    {
        const bool touchesRoad = row.is_way != 1 || Site::TouchesRoad(place, row); // the union's land names no lack
        if (grid.TileIsUse(row.ID32(), place) || !touchesRoad || !BuildingRules::LackAt(row, place).empty())
            return false;
        Construction::MoveGhost(place);
        return Construction::Refusal(row).empty();
    };
    // The guards first, and the bazaar while a road is still free on both sides.
    for (const int32_t tab : {5, 4, 1, 2, 3, 6, 7, 8, 9, 10})
        for (const BuildMenu::BuildingData& item : BuildMenu::ItemsOf(tab))
        {
            const buildingProperty& row = *item.pro;
            Construction::Begin(row);
            std::optional<Vector2> place;
            for (int32_t ring = 0; ring < 30 && !place; ++ring)
                for (int32_t i = -ring; i <= ring && !place; ++i)
                    for (int32_t j = -ring; j <= ring && !place; j += std::abs(i) == ring ? 1 : 2 * ring)
                        if (const Vector2 cell = MapCommonMethod::CellToWrold({start.x + i, start.y + j});
                            fitsAt(row, cell))
                            place = cell;
            const bool isBuilt = place && BuildMenu::CanBegin(item).ok && Construction::CreateBuild(row);
            Construction::End();
            driver.Step(0.3f);
            if (isBuilt && grid.FindCellData(*place))
                built.push_back(*place);
            else
                failing.push_back(row.name);
        }
    driver.Step(3);
    for (const Vector2 place : built)
        if (const auto building = Site::RecordOf(grid.FindCellData(place)->id))
        {
            const auto rules = BuildingRules::Of(*building);
            if (!rules->IsAllMeet())
                failing.push_back(rules->Row().name + ": " + rules->GetNoMeetHint());
            else if (Yields::IsBarren(*building, rules->Row()))
                failing.push_back(rules->Row().name + " yields nothing");
        }
    return failing;
}
