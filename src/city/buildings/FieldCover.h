#pragma once

#include "records/saves/Map.h"

class GridDataHandler;

/// What lies within the reach of a building, read from the map that is shown. Places are in the world.
namespace FieldCover
{
/// The first of his buildings of that row whose square holds the place, else the first of his union's; none when there
/// is none. A neighbour's on the union's farm does nothing for him.
std::shared_ptr<GridPoint> GetCropParent(Vector2 world, int32_t build_id);
/// Whether the place lies in the square of that building.
bool IsReachedBy(int64_t id, Vector2 world);
/// How many cells of wet channels are near.
int32_t GetCropFertileState(GridDataHandler& map, Vector2 world);
/// The fields of that kind that are near, once for each of their cells.
std::vector<std::shared_ptr<GridPoint>> GetBuildingCropList(Vector2 world, int32_t child_type);

/// Whether a building of the row `ownId` would be reached there by one of the kind of `buildId` that works.
bool NeedGsafetyBuildin(int32_t buildId, Vector2 world, int32_t ownId);
/// The same for a house, which also wants that one protected. A store reaches it through its bazaar.
bool HouseNeedAtBuilding(int32_t targetId, Vector2 world, int32_t ownId);
} // namespace FieldCover
