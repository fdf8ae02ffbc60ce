/*
 * Applies what an object does to its surroundings to the map's environmental layer, and takes it
 * back when the object leaves. SetData and RemoveData run the same path with opposite signs:
 * ChangeIndex for greenery or water with the city's totals, then ChangeBeauty for the levels of
 * beauty. Both must see the same row and place when adding and removing, or a remainder stays in
 * the layer.
 */
#include "city/buildings/Environment.h"

#include "city/buildings/BuildingRules.h"
#include "city/buildings/Site.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "config/tables/BuildingTables.h"
#include "framework/PlayerManager.h"
#include "records/saves/Coverage.h"
#include "save/RoleManager.h"

namespace
{
GridDataHandler& Map() { return *BuildGridManager::Instance().mQuadTree; }

void ChangeIndex(const GridPoint& point, const buildingProperty& row, bool add)
{
    const int32_t value = row.beautify_value, side = row.beautify_cell;
    if (value == 0) return;
    const bool isWater = row.type == BuildingType::River;
    EnvironmentalData& layer = Map().ChangeEnvironment();
    // `beautify_cell` gives a square; without it only the object's own footprint is affected.
    for (const Vector2 cell :
         Site::CellsAround(point.world, side > 0 ? side : row.size_x, side > 0 ? side : row.size_y))
    {
        // The total grows by the value for each cell, so a value of 2 over nine cells adds 18, and
        // removal takes the same 18 away.
        add ? layer.Add(cell, value, isWater) : layer.Remove(cell, value, isWater);
        (isWater ? layer.waterTotalValue : layer.afforestTotalValue) += add ? value : -value;
    }
    if (add) PlayerManager::Send("EnvironmentalIndexTask");
    RoleManager::Instance().mDataEnvironmentalIndex.AddSaves();
}

void ChangeBeauty(const GridPoint& point, const buildingProperty& row, bool add)
{
    if (row.beautify_lv < 1) return;
    EnvironmentalData& layer = Map().ChangeEnvironment();
    for (const Vector2 cell : Site::CellsAround(point.world, row.grid_count, row.grid_count))
        add ? layer.AddBeautifyLv(cell, row.beautify_lv) : layer.MinusBeautifyLv(cell, row.beautify_lv);
    // Comes after the cells have changed, so that a building that looks at its beauty now finds
    // the new levels. Only those whose row asks for beauty are told.
    for (const int64_t id : Site::ObjectsAround(point.world, row.grid_count))
        if (const auto building = BuildingRules::Of(id); building && building->Row().need_beautify > 0)
            building->ChengeEnvironmentToBuild();
    RoleManager::Instance().mDataRegionEnvironment.AddSaves();
}

void ChangeSurroundings(const GridPoint& point, bool add)
{
    const buildingProperty* row = buildingAsset::Instance().Find(point.buidlId);
    // An object without a building row has no effect on its surroundings.
    if (!row) return;
    ChangeIndex(point, *row, add);
    ChangeBeauty(point, *row, add);
}
} // namespace

void Environment::SetData(const GridPoint& point) { ChangeSurroundings(point, true); }
void Environment::RemoveData(const GridPoint& point) { ChangeSurroundings(point, false); }
void Environment::AddUnknownWonders()
{
    for (const auto& [id, wonder] : RoleManager::Instance().mWonders->mWondersDict)
    {
        const GridPointPtr point = Map().BGet(id);
        const buildingProperty* row = point ? buildingAsset::Instance().Find(point->buidlId) : nullptr;
        if (!row) continue; // it stands in another city
        // The map's file holds no cells below 0.
        const auto lacks = [row](Vector2 cell)
        { return cell.x >= 0 && cell.y >= 0 && GetEnvironmentValue(cell) < row->beautify_lv; };
        // One cell below the wonder's own level shows that its beauty is missing. If all have it,
        // the wonder is passed over, so that its level isn't added a second time.
        if (std::ranges::any_of(Site::CellsAround(point->world, row->grid_count, row->grid_count), lacks))
            ChangeBeauty(*point, *row, true);
    }
}
// These two only add and take the row from the caller, who must have emptied the layer before
// making it anew.
void Environment::SetIndex(const GridPoint& point, const buildingProperty& row) { ChangeIndex(point, row, true); }
void Environment::SetBeauty(const GridPoint& point, const buildingProperty& row) { ChangeBeauty(point, row, true); }
int32_t Environment::GetEnvironmentValue(Vector2 cell) { return Map().mEnvironmentalData.GetEnvironmentValue(cell); }
int32_t Environment::GetContaminateValue() { return Map().mEnvironmentalData.totalContaminate; }
