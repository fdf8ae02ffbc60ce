/*
 * Checks the placement grid on a small map: how cells, world points and game vectors convert into
 * each other, how layers share a cell, when ground counts as taken, what is found around a
 * building, and where the next building or road is offered. Tests put buildings down with Put and
 * landscape with Grow, then ask the grid, WayLines or EditSystem and turn the answers back into
 * cells. What was put down earlier in a test decides the later answers, so the order of its
 * statements matters.
 */
#include "city/grid/ZSmallMap.h"
#include "city/scene/CellMarkers.h"
#include "city/scene/EditSystem.h"
#include "city/scene/WayLines.h"
#include "engine/drawing/Camera.h"
#include "tests/tiling/MapFixture.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace
{
constexpr int32_t kHouse = 6001, kWell = 6017, kFarm = 6018, kRoad = 2001, kTree = 1001, kCamp = 22001;

class CityGridTest : public MapFixture
{
protected:
    // The point carries id 0, unlike a building from Put, and the grid gets the same pointer as
    // the caller, so a test can compare what a search returns by identity.
    GridPointPtr Grow(int32_t row, Vector2Int cell)
    {
        const auto point = std::make_shared<GridPoint>(GridPoint{0, row, World(cell), 0, {}});
        grid.AddGridData(point);
        return point;
    }
    // Going back to whole cells lets positions be compared exactly instead of with a float
    // tolerance. Order and duplicates are kept.
    static std::vector<Vector2Int> CellsOf(const std::vector<Vector2>& places)
    {
        std::vector<Vector2Int> cells;
        for (const Vector2 place : places) cells.push_back(MapCommonMethod::WroldToCell(place));
        return cells;
    }
    using Cell = Vector2Int;
};
} // namespace

TEST(CoordinatesTest, CellsWorldAndGameVectors)
{
    using Map = MapCommonMethod;
    // Game vectors depend on the bounds, so these are set before the first conversion.
    Map::InitMapBound(100, 100);
    EXPECT_NEAR((Map::GameVectorToWrold({0, 0}) - Vector2{-40, -19.8f}).Length(), 0, 1e-4);
    // A cell is a diamond 0.8 wide and 0.4 high, here around {0, 0.2}. The points lie just inside
    // its border: for {-0.19, 0.3}, 0.19 / 0.4 + 0.1 / 0.2 = 0.975, a little under 1.
    for (const Vector2 inside : {Vector2{0, 0.2f}, {0.39f, 0.2f}, {0, 0.01f}, {-0.19f, 0.3f}})
        EXPECT_EQ(Map::WroldToGameVector(inside), (Vector2{100, 100}));
    EXPECT_FALSE(Map::GamePosiontIsCanUse(Map::WorldToGamePosition({0.4f, 0.2f}))) << "a corner";
    // An even size has no middle cell, so a 2 by 2 building reaches from the given cell towards
    // the lower coordinates: {5, 5} gives 4 and 5 on both axes.
    EXPECT_THAT(Map::NeedCells(2, 2, {5, 5}),
                ElementsAre(Vector2Int{4, 4}, Vector2Int{4, 5}, Vector2Int{5, 4}, Vector2Int{5, 5}));

    // Directions are numbered clockwise from straight up: {0, 1} is 0, {1, 0} is 2, {-1, 1} is 7.
    // EXPECT_EQ evaluates its arguments once, so the increment counts one per direction.
    int32_t orientation = 0;
    for (const Vector2 to : {Vector2{0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}})
        EXPECT_EQ(Map::GetUnitPointOri({}, to), orientation++);
}

TEST_F(CityGridTest, LayersShareACellAndTheFirstOfALayerKeepsIt)
{
    // The houses are 2 by 2 and overlap in {0, 0}: the first covers {-1, -1} to {0, 0}, the second
    // {0, 0} to {1, 1}.
    const GridPointPtr tree = Grow(kTree, {0, 0}), house = Put(kHouse, {0, 0}), second = Put(kHouse, {1, 1});
    EXPECT_THAT(grid.FindOneCellData(World({0, 0})), ElementsAre(tree, house));
    EXPECT_EQ(At(TileUseState::Build, {1, 0}), second);
    EXPECT_EQ(At(TileUseState::Build, {-1, -1}), house);
    // The house covers this cell but was put down on {0, 0}, and this search does not find it from
    // here.
    EXPECT_FALSE(grid.GetCurrUseGridPoint(TileUseState::Build, World({-1, -1})));
    // Two houses of four cells with one in common make 4 + 4 - 1 = 7. Once the first is cleared 3
    // remain, so the shared cell is not handed on to the second.
    const auto built = [this] { return grid.GetRiversCount(TileUseState::Build, World({0, 0}), 6); };
    EXPECT_EQ(built(), 7);

    grid.ClearGridData(house);
    EXPECT_EQ(built(), 3);
    grid.ClearGridData(tree);
    EXPECT_THAT(grid.FindOneCellData(World({0, 0})), ElementsAre(tree)) << "the landscape stays";
    EXPECT_TRUE(grid.IsNullSoil(World({-1, -1})));
    EXPECT_FALSE(BuildGridManager::Instance().GetShown(house->id));
}

TEST_F(CityGridTest, ABuildingIsKeptOffWhatItsRowNamesAndOffTheEdge)
{
    Grow(kTree, {0, 0});
    // True means the ground is taken. At {1, 1} the house would reach the tree on {0, 0}; at {2,
    // 1} its cells begin at {1, 0} and miss it. TileOneIsUse judges {1, 1} alone, which is bare.
    EXPECT_TRUE(grid.TileIsUse(kHouse, World({1, 1})));
    EXPECT_FALSE(grid.TileOneIsUse(kHouse, World({1, 1})));
    EXPECT_FALSE(grid.TileIsUse(kHouse, World({2, 1})));
    // The well needs one cell and still fits here. The farm is 3 by 3 around its cell and would
    // need {31, -31} as well.
    EXPECT_FALSE(grid.TileIsUse(kWell, World({30, -30})));
    EXPECT_TRUE(grid.TileIsUse(kFarm, World({30, -30})));
}

TEST_F(CityGridTest, NothingIsHalfPlacedAndNoIdIsUsedTwice)
{
    EXPECT_FALSE(Put(0, {0, 0}));
    EXPECT_FALSE(Put(kHouse, {900, 0}));
    EXPECT_THAT(BuildGridManager::Instance().mQuadTree->builds->mBuildDatas, IsEmpty());
    // The counter has not moved, so a refused placement uses up no id.
    EXPECT_EQ(roles.mBuildIdId->id, 0);

    for (const int64_t expected : {200'001, 200'002})
    {
        // The counter is put back to the same value before both placements, yet the second well
        // gets 200,002, because 200,001 is in use by then.
        roles.mBuildIdId->id = 2'100'000'000;
        EXPECT_EQ(Put(kWell, {static_cast<int32_t>(expected % 10), 0})->id, expected);
    }
}

TEST_F(CityGridTest, LooksAround)
{
    EXPECT_THAT(CellsOf(grid.FindBuildPeripheryPoint(1, 1, World({0, 0}))),
                ElementsAre(Cell{0, 1}, Cell{1, 0}, Cell{-1, 0}, Cell{0, -1}));
    // Corners don't count as neighbours: two cells on four sides make 8. The farm's own border
    // also has 8, its nine cells without the middle one.
    EXPECT_THAT(grid.FindBuildPeripheryPoint(2, 2, World({0, 0})), SizeIs(8));
    EXPECT_THAT(grid.FindOwnBorderRange(kFarm, World({0, 0})), SizeIs(8));

    const GridPointPtr farm = Put(kFarm, {0, 0}), road = Put(kRoad, {2, 0});
    Put(kRoad, {2, 2}); // only at a corner
    Grow(kTree, {-2, 0});
    EXPECT_EQ(grid.GetTileNeighborPoint(farm->id, TileUseState::Way), road);
    EXPECT_THAT(grid.FindWantPeripheryObjcetData(kFarm, farm->world, TileUseState::Way), ElementsAre(road));
    EXPECT_THAT(grid.FindWantPeripheryObjcet(kFarm, farm->world), SizeIs(11));
    EXPECT_THAT(CellsOf(grid.GetHuntsmanWantInCircleObjects(farm->world, 5, 1)), ElementsAre(Cell{-2, 0}, Cell{2, 0}));
    // The 3 by 3 window around {1, 1} spans 0 to 2 on both axes and the farm ends at 1, so they
    // share 2 x 2 = 4 cells.
    EXPECT_EQ(grid.GetRiversCount(TileUseState::Build, World({1, 1}), 3), 4);

    Put(kCamp, {10, 10});
    EXPECT_FALSE(grid.IsCanMarchPoint(World({10, 10})));
    EXPECT_TRUE(grid.IsBackCanMarchPoint(World({10, 10})));

    ZSmallMap map;
    map.GetSmallMapBuilding(grid, 3, Game({0, 0}));
    EXPECT_THAT(map.Items, SizeIs(3)) << "the farm once, the tree and the nearer road";
}

TEST_F(CityGridTest, FindsWhatHangsTogetherDepthFirst)
{
    const GridPointPtr middle = Put(kWell, {0, 0}), right = Put(kWell, {1, 0}), left = Put(kWell, {0, 1}),
                       beyond = Put(kWell, {0, 2});
    // The road cuts off the well at {3, 0}, which therefore must not turn up in the result.
    Put(kRoad, {2, 0});
    Put(kWell, {3, 0});
    std::vector<GridPointPtr> found;
    for (const auto& [id, point] : grid.FindGreatWallWantObjcetData(middle, TileUseState::Build))
        found.push_back(point);
    // The neighbour at {0, 1} is followed to its end before {1, 0} is looked at, so beyond comes
    // before right.
    EXPECT_THAT(found, ElementsAre(middle, left, beyond, right));
}

TEST_F(CityGridTest, ARoadMayGoOnStraightOverBareGround)
{
    Grow(kTree, {7, 0});
    Grow(kTree, {0, -1});
    WayLines& lines = WayLines::Instance();
    lines.UpdateWayTileLine(World({0, 0}));
    // A run includes its starting cell: with a tree on {7, 0} it holds 0 to 6, which is 7 cells.
    // The direction of the tree on {0, -1} gives no run, so there are three lists instead of four.
    EXPECT_THAT(lines.WayExtendList, ElementsAre(SizeIs(22), SizeIs(7), SizeIs(22)));
    EXPECT_THAT(CellsOf(lines.RunTo(World({-2, 0}))), ElementsAre(Cell{0, 0}, Cell{-1, 0}, Cell{-2, 0}));
    EXPECT_THAT(lines.RunTo(World({8, 0})), IsEmpty());
}

TEST_F(CityGridTest, ARowOfBuildingsGrowsAwayFromItsStart)
{
    EditSystem& edit = EditSystem::Instance();
    EXPECT_EQ(edit.FindWantPutDownPoint(kWell, World({5, 5})), World({5, 5}));
    Put(kWell, {5, 5});
    // The recorded start lies at a lower x than the well, so the row goes on to {6, 5} and not
    // back to {4, 5}.
    edit.RecordFirstTimePoint(World({0, 5}));
    EXPECT_THAT(CellsOf({edit.FindWantPutDownPoint(kWell, World({5, 5}))}), ElementsAre(Cell{6, 5}));

    Put(kRoad, {-10, 0});
    Grow(kTree, {-10, 1});
    const auto besideRoad = [&](int32_t row)
    { return CellsOf({edit.NoviceBuildHouseFindPosition(row, World({-8, 2}))}); };
    EXPECT_THAT(besideRoad(kWell), ElementsAre(Cell{-9, 0}));
    // Around {-8, 1} the farm covers -9 to -7 and 0 to 2, so it touches the road on {-10, 0} with
    // its edge, not its middle.
    EXPECT_THAT(besideRoad(kFarm), ElementsAre(Cell{-8, 1}));
}

TEST_F(CityGridTest, ARoadGoesOnFromItsEndWhichStaysFree)
{
    for (const int32_t i : {0, 1, 2}) Put(kRoad, {i, 0});
    EditSystem& edit = EditSystem::Instance();
    // The cell is bare, but the road ending on {2, 0} would go on there, so a well is offered
    // another place.
    EXPECT_NE(edit.FindWantPutDownPoint(kWell, World({3, 0})), World({3, 0}));
    const auto roadNear = [&](Cell cell) { return CellsOf({edit.NoviceBuildHouseFindPosition(kRoad, World(cell))}); };
    EXPECT_THAT(roadNear({2, 3}), ElementsAre(Cell{2, 3})) << "no road is in view";
    SceneObject& camera = SceneObject::Create("Camera");
    camera.Add<Camera>().isMain = true;
    EXPECT_THAT(roadNear({2, 3}), ElementsAre(Cell{3, 0}));
    // The camera moves up by 0.3 of the view's height, which leaves the road's end a fifth of the
    // height above the lower edge.
    camera.SetPosition(World({3, 0}) + Vector2{0, camera.Get<Camera>()->View().height * 0.3f});
    EXPECT_THAT(roadNear({2, 3}), ElementsAre(Cell{3, 0})) << "it ends where a menu would be";
}

TEST_F(CityGridTest, AStreetBranchesOffWhereNoOtherIsNear)
{
    for (int32_t i = -12; i <= 12; ++i)
        for (const Cell cell : {Cell{i, 0}, {0, i}}) Put(kRoad, cell);
    // Wells close the four ends, so no street can simply be made longer and a new one has to
    // branch off.
    for (const Cell end : {Cell{-13, 0}, {13, 0}, {0, -13}, {0, 13}}) Put(kWell, end);
    SceneObject::Create("Camera").Add<Camera>().isMain = true;
    const Cell branch =
        MapCommonMethod::WroldToCell(EditSystem::Instance().NoviceBuildHouseFindPosition(kRoad, World({0, 0})));
    // Signs and axes don't matter: {1, 4} and {-4, 1} both pass. The branch starts beside one
    // street, four cells from the other.
    EXPECT_EQ(std::minmax({std::abs(branch.x), std::abs(branch.y)}), std::pair(1, 4));
}
