/*
 * Keeps the role's saved records of city walls, hill walls, ferries and waterways. City walls are
 * a list searched by object id; the others are dictionaries keyed by game vector, so world
 * positions are converted before they are stored or looked up.
 */
#include "city/tiling/Cells.h"
#include "city/tiling/Networks.h"
#include "framework/PlayerManager.h"
#include "records/saves/Roads.h"
#include "save/RoleManager.h"

namespace
{
RoleManager& Role() { return RoleManager::Instance(); }

// Brings either kind of position to the key the dictionaries use. Passing a world position with
// isGame set would file it under the wrong cell.
Vector2 CellOf(Vector2 position, bool isGame = false)
{
    return isGame ? position : MapCommonMethod::WorldToGamePosition(position);
}
} // namespace

void CityWalls::Add(const GridPoint& point, Novelty novelty)
{
    const buildingProperty* row = Cells::RowOf(point.buidlId);
    if (!row) return;
    auto& walls = Role().mDataCityWall->mCityWalls;
    if (std::ranges::count(walls, point.id, &DataCityWall::CityWall::id)) return; // it comes at each visit to the farm
    // A new record starts with the full wall_hp of its row.
    walls.push_back({point.id, point.buidlId, row->wall_hp});
    for (const char* task : {"BuildBuildingsCountTask", "BuildBuildingsCountTask1", "BuildBuildingsCountTask2"})
        if (novelty == Novelty::New) PlayerManager::Send(task, {point.buidlId});
    // Sent for each wall newly entered in the list, whatever its novelty, while the tasks above
    // count new ones alone. Remove sends the same event with 0.
    PlayerManager::Send("GreatWallUpdateEvent", {point.buidlId, 1});
    Role().mDataCityWall.AddSaves();
}

void CityWalls::Remove(const GridPoint& point)
{
    auto& walls = Role().mDataCityWall->mCityWalls;
    const auto found = std::ranges::find(walls, point.id, &DataCityWall::CityWall::id);
    if (found == walls.end()) return;
    // Sent before the erase, because `found` is no longer valid after it.
    PlayerManager::Send("GreatWallUpdateEvent", {found->buildId, 0});
    walls.erase(found);
    Role().mDataCityWall.AddSaves();
}

// Expects a game vector, while IsHave takes a world position and converts it. A second wall at the
// same cell replaces the first id.
void HillWalls::Add(Vector2 game, int32_t buildId) { Role().mDataHillWall->hillWalls[game] = buildId; }
bool HillWalls::IsHave(Vector2 world) { return Role().mDataHillWall->hillWalls.contains(Cells::GameOf(world)); }

void WaterWays::AddFerryPos(Vector2 position, bool isGame)
{
    // The 1 is a mere marker: IsFerry asks whether the key exists, so a cell is cleared by erasing
    // it, not by storing 0.
    Role().mDataWaterWay->FerryPosDict[CellOf(position, isGame)] = 1;
}
void WaterWays::RemoveFerryPos(Vector2 position, bool isGame)
{
    Role().mDataWaterWay->FerryPosDict.erase(CellOf(position, isGame));
}
bool WaterWays::IsFerry(Vector2 world) { return Role().mDataWaterWay->FerryPosDict.contains(CellOf(world)); }

void WaterWays::Add(const std::vector<Vector2>& route)
{
    // AddSaves follows once after the whole route; the single-cell Add does not call it.
    for (const Vector2 world : route) Add(world);
    Role().mDataWaterWay.AddSaves();
}

void WaterWays::Add(Vector2 position, bool isGame) { Role().mDataWaterWay->WaterWayDict[CellOf(position, isGame)] = 1; }
void WaterWays::Remove(Vector2 world)
{
    Role().mDataWaterWay->WaterWayDict.erase(CellOf(world));
    Role().mDataWaterWay.AddSaves();
}
bool WaterWays::IsWaterWay(Vector2 world) { return Role().mDataWaterWay->WaterWayDict.contains(CellOf(world)); }
