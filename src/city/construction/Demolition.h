#pragma once

#include "records/saves/Map.h"

/// The player clears the map. It costs nothing and gives nothing back.
namespace Demolition
{
using Points = std::vector<std::shared_ptr<GridPoint>>;

/// Removes an object, or the piece that has taken its place since; its neighbours join up anew.
void ConfirmClear(const GridPoint& point);
bool IsRiver(const GridPoint& point);
/// Fills the water of the 3 × 3 cells around it, if he may.
void ClearRiver(const GridPoint& point);

/// Rice joins up anew where its neighbours have burned down while the map wasn't shown.
void JoinRice();

/// What a rectangle over these cells selects: at most one object on each, 100 in all, never a building, and only
/// what he may clear.
Points SelectOn(const std::vector<Vector2>& cells);
/// What goes with a building: the plots of a farm, the stores of a bazaar.
std::vector<int64_t> BelongingsOf(int64_t id);
/// The object and those that are shown.
Points WithBelongings(const std::shared_ptr<GridPoint>& point);
/// Red, or as it is.
void Tint(const GridPoint& point, bool isChosen);
} // namespace Demolition
