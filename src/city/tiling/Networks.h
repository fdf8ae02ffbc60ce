#pragma once

#include "city/grid/GridPoint.h"

#include <cstdint>
#include <vector>

// The records of what is laid piece by piece. `Add` is for an object that is on the grid; `Remove` for one that has
// left the grid's layers and is still in the map's store.

namespace Roads
{
void Add(const GridPoint& point, Novelty novelty);
void Remove(const GridPoint& point);
} // namespace Roads

/// One over a channel is a piece of road. One over a river joins the roads at its ends.
namespace Bridges
{
void Add(const GridPoint& point, Novelty novelty);
/// Those that came with the land.
void AddUnknown();
void Remove(const GridPoint& point);
/// Whether the place lies on a bridge over a river or next to one.
bool IsHave(Vector2 world);
} // namespace Bridges

/// A channel is wet while it is joined to a water wheel. Each change raises "RacelineIsWaterEvent" with its id.
namespace Channels
{
void Add(const GridPoint& point, Novelty novelty);
void Remove(const GridPoint& point);
bool IsWet(int64_t id);
/// Whether it is joined to a wheel.
bool IsWater(int64_t id);
/// A wheel wets the channel beside it, and so all that are joined to that.
void SetData(int64_t id);
/// The wheel beside the channel has gone.
void UpdateClearReceline(int64_t id);
/// Dries them all, and tells nobody.
void ResetData();
} // namespace Channels

namespace CityWalls
{
void Add(const GridPoint& point, Novelty novelty);
void Remove(const GridPoint& point);
} // namespace CityWalls

/// The walls on the hills, which come with the map.
namespace HillWalls
{
void Add(Vector2 game, int32_t buildId);
bool IsHave(Vector2 world);
} // namespace HillWalls

/// Where ferries land and sail. Only the `Add` of a whole route marks the record changed.
namespace WaterWays
{
void AddFerryPos(Vector2 position, bool isGame = false);
void RemoveFerryPos(Vector2 position, bool isGame = false);
bool IsFerry(Vector2 world);
void Add(const std::vector<Vector2>& route);
void Add(Vector2 position, bool isGame = false);
void Remove(Vector2 world); ///< the cell has been filled
bool IsWaterWay(Vector2 world);
} // namespace WaterWays
