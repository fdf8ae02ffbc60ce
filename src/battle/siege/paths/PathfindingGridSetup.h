#pragma once

#include "battle/siege/paths/PathSearch.h"
#include "city/entities/Systems.h"
#include "framework/managers/ZBaseController.h"

#include <optional>

/// Holds the grid of a siege's scene: x from -20 to 20, y from -10 to 10.
class PathfindingGridSetup final : public ZBaseController<PathfindingGridSetup>
{
public:
    Handle<SceneObject> selectionAreaTransform; // a square of size 1, for the player's rectangle

    MEMBERS(selectionAreaTransform)

    /// From what stands on the scene's map.
    void InitMap();
    /// From what the ground is at each point of the world.
    void InitMap(const std::function<TileUseState(Vector2)>& groundAt);

    /// The scene's; none until it is made.
    static Grid<GridNode>* FindGrid();
    const std::vector<Vector2Int>& FindPath(Vector2Int start, Vector2Int end);

private:
    std::optional<Grid<GridNode>> pathfindingGrid;
    std::optional<PathSearch> search; // made anew after a cell has changed
};

namespace Ecs
{
/// Asks for a path between two cells of the grid.
struct PathfindingParams
{
    Vector2Int startPosition, endPosition;
};

/// Answers all who have asked, in their PathPosition buffers.
void Pathfinding(const Step& step);
} // namespace Ecs

/// Sends soldiers on their way. They stand until their path is there.
namespace FSMManager
{
void UintToWalk(Entity entity, Vector2Int startPosition, Vector2Int endPosition);
/// He takes up no fight until he has arrived.
void UintToForcedWalk(Entity entity, Vector2Int startPosition, Vector2Int endPosition);
/// From where he stands, if the goal is open ground. Says whether it is.
bool UintToWalk(Entity entity, Vector2 goal);
} // namespace FSMManager
