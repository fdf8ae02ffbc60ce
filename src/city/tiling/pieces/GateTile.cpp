/*
 * Decides where a gate may stand and builds the walk for the soldiers on top of it. Both rules end
 * in TestPassage, which checks the footprint cell by cell, and differ in the passage they ask for.
 * LoadSoldierMovePath makes a graph of the gate's three standing points and lets AddWalk extend it
 * from either end over the adjoining wall. The outfit chooses the rule and sets the standing
 * points, which must be there before the graph is built.
 */
#include "city/tiling/pieces/GateTile.h"

#include "city/paths/ZPathPoint.h"
#include "city/people/PeopleManager.h"
#include "city/scene/Models.h"
#include "engine/scene/SceneObject.h"
#include "framework/scene/ZLoadSceneManager.h"

#include <unordered_set>

namespace
{
constexpr float kWallTop = 0.45f; // world units

/// Whether a gate's wall runs from lower left to upper right.
bool StandsAlongI(const buildingProperty& gate) { return gate.Is(WallKind::Gate); }

/// Adds the pieces of wall that hang together with one end of a gate, each linked to the one it was reached from.
void AddWalk(ZPathPoint& graph, int32_t endPoint, Vector2 end)
{
    // Measured straight from the gate's end, not along the wall; it keeps the search from
    // following the wall right round the city.
    constexpr float kFarthest = 5; // world units
    constexpr int32_t kRamp = 5003, kLastWall = 5044;
    using Step = std::pair<int32_t, Vector2>; // from a point to a cell
    // Pairs every neighbour of the given cells with the point they belong to, so that a piece
    // found there knows what to link to.
    const auto stepsFrom = [](int32_t point, const std::vector<Vector2>& cells)
    {
        std::vector<Step> steps;
        for (const Vector2 cell : cells)
            for (const Vector2 beside : CityGrid::GetallDirections(cell)) steps.emplace_back(point, beside);
        return steps;
    };
    // Holds ids of pieces, not cells: a piece that covers several cells, or is reached from two
    // sides, gets one point. This also ends the search where walls form a ring.
    std::unordered_set<int64_t> seen;
    Cells::DepthFirst(
        stepsFrom(endPoint, {end}),
        [&](const Step& step)
        {
            const auto& [from, cell] = step;
            const GridPointPtr wall = (cell - end).Length() < kFarthest ? Cells::Grid().FindCellData(cell) : nullptr;
            if (!wall || wall->buidlId < kRamp || wall->buidlId > kLastWall || !seen.insert(wall->id).second)
                return std::vector<Step>();
            // Read before RegPoint, while the size is still the number that the new point will
            // get.
            const auto point = static_cast<int32_t>(graph.pathData.size());
            const Vector2 top = wall->world + Vector2{0, wall->buidlId == kRamp ? 0 : kWallTop};
            // Points are kept relative to the gate's object, as the standing points are, so the
            // world position is converted back.
            graph.RegPoint(graph.Object().ToWorld().Inverse() * top);
            graph.Connect(from, point);
            return stepsFrom(point, CityGrid::NeedCellList(*wall));
        });
}
} // namespace

bool PassageRule::TestPassage(const buildingProperty& row, Vector2Int passage)
{
    const Vector2Int anchor = MapCommonMethod::WroldToCell(world());
    std::vector<OneTileState> cells;
    for (const Vector2 cell : CityGrid::Footprint(row.ID32(), world()))
    {
        const bool isPassage =
            MapCommonMethod::IsInCellList(passage.x, passage.y, anchor, MapCommonMethod::WroldToCell(cell));
        // The flag means "wrong for this cell": a passage cell without road or another cell that
        // isn't bare. One such cell fails the gate, but all are collected first so that each gets
        // its own marker.
        cells.push_back({!Cells::Grid().TileOneIsWant(isPassage ? TileUseState::Way : TileUseState::None, cell), cell});
    }
    ShowCells(cells);
    return std::ranges::none_of(cells, &OneTileState::isUse);
}

bool GateTile::Test(const buildingProperty& row)
{
    // The passage crosses the wall: a row of 3 by 2 cells asks for 1 by 2 if it stands along i,
    // and for 3 by 1 if turned.
    return TestPassage(row, StandsAlongI(row) ? Vector2Int{1, row.size_y} : Vector2Int{row.size_x, 1});
}

ZPathPoint* GateTile::LoadSoldierMovePath(int64_t id)
{
    if (ZLoadSceneManager::Instance().mCurGameProgress != GP_City) return nullptr;
    ZPathPoint& graph = Object().GetOrAdd<ZPathPoint>();
    if (PeopleManager* people = PeopleManager::FindInstance()) people->AddGateWallPath(id, graph);
    const GridPointPtr gate = Cells::PointOf(id);
    // The object keeps its graph between calls, so old points must go, or the middle would no
    // longer be point 0.
    if (gate) graph.pathData.clear();
    const buildingProperty* row = gate ? BuildingRow(*gate) : nullptr;
    if (!row) return &graph;
    // One row of cells in the direction of the wall; its first and last cells are the ends from
    // which the walk goes on.
    const std::vector<Vector2> line = StandsAlongI(*row) ? MapCommonMethod::GetCells(row->size_x, 1, gate->world)
                                                         : MapCommonMethod::GetCells(1, row->size_y, gate->world);
    if (line.empty()) return &graph;

    graph.RegPoint(soldiertrans2);
    for (const auto& [stand, end] : {std::pair(soldiertrans1, line.front()), std::pair(soldiertrans3, line.back())})
    {
        const auto point = static_cast<int32_t>(graph.pathData.size());
        graph.RegPoint(stand);
        AddWalk(graph, point, end);
        // Ties this end to the middle, so that soldiers can cross from one side's wall to the
        // other's.
        graph.Connect(point, 0);
    }
    return &graph;
}

/// A gate for a road of two or four cells; the row's `brothers_type` says which, and which way.
class BigDoorTile final : public PassageRule
{
    bool Test(const buildingProperty& row) override
    {
        if (Cells::Grid().TileOneIsUse(row.ID32(), world())) return Show(row, false);
        // Chosen by `brothers_type`: 3, for example, asks for 2 by size_y. Entry 0 is an empty
        // passage, used for values outside 1 to 4.
        const Vector2Int passages[] = {{}, {row.size_x, 4}, {4, row.size_y}, {2, row.size_y}, {row.size_x, 2}};
        return TestPassage(row, passages[row.brothers_type >= 1 && row.brothers_type <= 4 ? row.brothers_type : 0]);
    }
};

const Outfit kGateOutfit(
    [](SceneObject& object, const buildingProperty& row)
    {
        if (!row.Is(WallKind::Gate, WallKind::TurnedGate)) return;
        object.GetOrAdd<CityObject>().m_floorHeight = -0.2f; // its guards walk before its house
        if (row.brothers_type != 0) return void(object.Add<BigDoorTile>());
        GateTile& gate = object.Add<GateTile>();
        // The first end has to be the one that LoadSoldierMovePath pairs with the front of its
        // line. Along i the points come to {-0.4, 0.1}, {0, 0.3} and {0.4, 0.5}; for a turned gate
        // the x values change sign.
        const Vector2 toFirstEnd{StandsAlongI(row) ? -0.4f : 0.4f, -0.2f};
        constexpr float ledge = 0.15f; // runs so far below the middle of the walls' tops
        gate.soldiertrans2 = {0, kWallTop - ledge};
        gate.soldiertrans1 = gate.soldiertrans2 + toFirstEnd;
        gate.soldiertrans3 = gate.soldiertrans2 - toFirstEnd;
    });
