#pragma once

#include "engine/Geometry.h"
#include "records/saves/Buildings.h"

#include <cstdint>
#include <optional>
#include <vector>

struct buildingProperty;
struct GridPoint;

/// What buildings ask of the map that they stand on. Places are in the world.
namespace Site
{
/// Whether the scene has a map at all.
bool IsShown();
bool IsUnionFarm();
/// Whether it is the land that the building stands on. Of another one's roads and services nothing can be told.
bool IsShown(const DataHaveBuildingInfo::Building& building);
/// The player's building that is this object of the shown map. None on another's land, where the ids are others, and
/// when it is of another kind.
std::shared_ptr<DataHaveBuildingInfo::Building> RecordOf(int64_t id);
template <class Kind>
std::shared_ptr<Kind> RecordOf(int64_t id)
{
    return std::dynamic_pointer_cast<Kind>(RecordOf(id));
}
/// Whether it is his alone: not what stands on a union's common land, nor what he can't see on a union's.
bool IsOwn(const DataHaveBuildingInfo::Building& building);
/// Its object on its own map, shown or not.
std::shared_ptr<GridPoint> PointOf(const DataHaveBuildingInfo::Building& building);

/// The game vectors of a block of cells around a place.
std::vector<Vector2> CellsAround(Vector2 world, int32_t sizeX, int32_t sizeY);
/// The ids of what was built on a square of cells, each once, in the order of the cells.
std::vector<int64_t> ObjectsAround(Vector2 world, int32_t side);
/// Whether nothing at all is on the cell.
bool IsEmpty(Vector2 world);
/// Whether a road runs along an edge of such a building.
bool TouchesRoad(Vector2 world, const buildingProperty& row);
/// How much of its river, game or wood lies around the place of such a building, and how much there must be for it to
/// stand there. Both are 0 for what needs none.
struct Surroundings
{
    int32_t found = 0, wanted = 0;
    bool Suffice() const { return found >= wanted; }
};
Surroundings SurroundingsOf(const buildingProperty& row, Vector2 world);
/// Where the ships of a harbour at that place land: open water beside it.
std::optional<Vector2> LandingOfHarbour(Vector2 world);

/// Takes an object off the map, with its record, if it is there.
void Demolish(int64_t id);
} // namespace Site
