/*
 * Builds the siege's grid from the ground at each cell's centre and answers requests for paths
 * over it. UintToWalk puts a request on a soldier; Pathfinding later writes the cells into his
 * buffer and takes the request away. The search is a snapshot of the grid, so it is dropped when a
 * cell reports a change and made again by the next FindPath.
 */
#include "battle/siege/paths/PathfindingGridSetup.h"

#include "city/entities/AddEntityManager.h"
#include "city/entities/SiegeComponents.h"
#include "city/grid/SceneEditorManager.h"

COMPONENT(PathfindingGridSetup)

namespace
{
LandType LandOf(TileUseState state)
{
    using enum TileUseState;
    constexpr TileUseState obstacles[] = {Wall, Build, Rivers, Hill, GreatWall, WallWay, RiverBank};
    if (state == WallHouse) return LandType::WALL;
    return std::ranges::count(obstacles, state) > 0 ? LandType::OBSTACLE : LandType::WAY;
}

/// The topmost thing decides, unless one below it is a hill, a bridge or a part of the wall.
TileUseState GroundOnMap(Vector2 world)
{
    using enum TileUseState;
    constexpr int32_t ornament = 35097;
    TileUseState state = Grass;
    for (const GridPointPtr& point : SceneEditorManager::Instance().FindOneCellData(world))
    {
        const std::optional<GridKind> kind = GridKind::Of(*point);
        // Such points leave the state as the points before them have set it.
        if (point->buidlId == ornament || !kind) continue;
        state = kind->Layer();
        if (state == Hill || state == Bridge || state == WallWay || state == WallHouse) break;
    }
    return state;
}
} // namespace

GridNode::GridNode(Grid<GridNode>& grid, Vector2Int cell, TileUseState state)
    : grid(&grid), cell(cell), TYPE(LandOf(state)), isWalkable(TYPE != LandType::OBSTACLE)
{
}

void PathfindingGridSetup::InitMap() { InitMap(GroundOnMap); }

void PathfindingGridSetup::InitMap(const std::function<TileUseState(Vector2)>& groundAt)
{
    // The origin is the centre of the first cell, half a cell in from the edge at -20: 200 cells
    // of 0.2 reach to 20. A point at x = 0.5 falls into column 102, whose centre is -19.9 + 102 *
    // 0.2 = 0.5.
    pathfindingGrid.emplace(200, 100, 0.2f, Vector2{-19.9f, -9.9f},
                            [&](Grid<GridNode>& grid, Vector2Int cell, Vector2 centre)
                            { return GridNode(grid, cell, groundAt(centre)); });
    pathfindingGrid->OnGridObjectChanged = [this](Vector2Int) { search.reset(); };
    // Building a grid reports no changes, so a search over the former one has to be dropped by
    // hand.
    search.reset();
}

Grid<GridNode>* PathfindingGridSetup::FindGrid()
{
    PathfindingGridSetup* setup = FindInstance();
    return setup && setup->pathfindingGrid ? &*setup->pathfindingGrid : nullptr;
}

const std::vector<Vector2Int>& PathfindingGridSetup::FindPath(Vector2Int start, Vector2Int end)
{
    // Made only when somebody asks, so many changed cells in a row cost one new search.
    if (!search) search.emplace(pathfindingGrid.value());
    return search->Find(pathfindingGrid->ValidateGridPosition(start), pathfindingGrid->ValidateGridPosition(end));
}

void Ecs::Pathfinding(const Step& step)
{
    if (!PathfindingGridSetup::FindGrid()) return;
    step.entities.Each<PathfindingParams, DynamicBuffer<PathPosition>, PathFollow>(
        [&](Entity entity, PathfindingParams request, DynamicBuffer<PathPosition>& path, PathFollow& follow)
        {
            path.clear();
            for (const Vector2Int cell :
                 PathfindingGridSetup::Instance().FindPath(request.startPosition, request.endPosition))
                path.push_back({cell});
            if (path.empty()) path.emplace_back(); // he stays
            // The path runs from the goal back to the start, so the last index is where he stands:
            // of four cells, 3 is the start and 0 the goal. Without a path the single entry has
            // index 0.
            follow.pathIndex = static_cast<int32_t>(path.size()) - 1;
            step.entities.Remove<PathfindingParams>(entity);
        });
}

void FSMManager::UintToWalk(Entity entity, Vector2Int startPosition, Vector2Int endPosition)
{
    AddEntityManager::entityManager.Add(entity, Ecs::PathFollow());
    AddEntityManager::entityManager.Add(entity, Ecs::PathfindingParams{startPosition, endPosition});
}

void FSMManager::UintToForcedWalk(Entity entity, Vector2Int startPosition, Vector2Int endPosition)
{
    AddEntityManager::entityManager.Add<Ecs::ForcedMove>(entity);
    UintToWalk(entity, startPosition, endPosition);
}

bool FSMManager::UintToWalk(Entity entity, Vector2 goal)
{
    Grid<GridNode>* grid = PathfindingGridSetup::FindGrid();
    // CellOf moves a goal outside the grid to the nearest cell, so there is an object to ask. A
    // WALL cell is refused here although a path may cross it.
    if (!grid || grid->GetGridObject(grid->CellOf(goal))->GetLandType() != LandType::WAY) return false;
    const Vector2 from = AddEntityManager::entityManager.Get<Ecs::Position>(entity).Flat();
    UintToWalk(entity, grid->CellOf(from), grid->CellOf(goal));
    return true;
}
