#pragma once

#include "city/grid/GridPoint.h"

/// Keeps the city's records in step with its map: the grid calls these when an object is placed, moved or removed.
namespace Placement
{
/// Makes the record that belongs to a new object (a building, a road, a field, a piece of wall) and starts it.
void AddSceneObjectAndData(const GridPoint& point, Novelty novelty);
/// An object leaves its place. The map still has it there.
void ChangeSceneObjectOldData(int64_t id, int32_t build_id);
/// It stands at its new place.
void ChangeSceneObjectAndData(const GridPoint& point);
/// It is demolished. The layers have lost it, the map's store still has it.
void ClearSceneObjectAndData(const GridPoint& point);

/// Lets the player's records reach the city's rules; once, at the start.
void Connect();

inline bool IsBeautify = false; ///< new roads take the look that the beauty of their place allows
/// Where pieces were removed whose neighbours have to find their tiles anew. Whoever demolishes empties it.
inline std::vector<Vector2> NeedUpdate;
} // namespace Placement
