/*
 * Checks the arithmetic of cells and directions, the search for ways and the marks that records
 * leave on the map. The geometry tests need no state. The others lay a small map from rows of text
 * into a finder that lives in the scene, ask for a way and read the cells that its callback
 * received. A refused search mostly answers at once, while an accepted one answers in the next
 * Routines::Step, so a test has to step before it reads the way.
 */
#include "battle/maps/BattleGrid.h"
#include "battle/maps/MapManage.h"
#include "battle/maps/Pathfinder.h"
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "config/DataManager.h"
#include "engine/scene/Scene.h"
#include "records/TileMap.h"
#include "tests/LogLines.h"

#include <gmock/gmock.h>

using Cells = std::vector<Vector2>;
using testing::HasSubstr;

TEST(GeometryTest, FindsCellsAndDirections)
{
    using namespace MapManage;
    // A column begins at 0.6, not at the half: 0.59 still belongs to column 0. A point off the map
    // gives a cell on its edge, not a negative one.
    const std::pair<Vector2, Vector2> points[] = {
        {{0.6f, 0.6f}, {1, 0}}, {{0.59f, 0.01f}, {0, 0}}, {{-5, 10}, {0, 0}}, {{1, 0}, {1, 1}}};
    for (const auto& [point, cell] : points) EXPECT_EQ(ToTilePosition(point), cell);
    for (int32_t orientation = 0; orientation < 8; ++orientation)
    {
        const Vector2 from = CellToWorld(9, 9), to = GetDirDictPosition(from, orientation, 3);
        EXPECT_EQ(GetUnitPointOri(from, to), orientation);
        // A diagonal step counts as one, so the distance is 3 in all eight directions.
        EXPECT_EQ(Distance(from, to), 3);
        EXPECT_TRUE(IsOnCellLine(from, to));
        // Even orientations run along an axis and odd ones are diagonal.
        EXPECT_EQ(IsTwoPointLineDir(from, to), orientation % 2 == 0);
        // With sixteen directions in place of eight the same one has twice the number.
        EXPECT_EQ(Get16Orientation(GetTwoPointAngle(normalizeds[orientation], {})), 2 * orientation);
    }
    // Three columns and two rows apart is neither straight nor diagonal.
    EXPECT_FALSE(IsOnCellLine(CellToWorld(9, 9), CellToWorld(12, 11)));
    // Two equal points have no direction between them; the result is then 4.
    EXPECT_EQ(GetUnitPointOri({}, {}), 4);
    // A direction spans 45 degrees, so 22.5 is its edge and still belongs to 0. Just beyond comes
    // 7, as angles turn against the order of the orientations.
    EXPECT_EQ(GetOrientation(22.5f), 0);
    EXPECT_EQ(GetOrientation(22.6f), 7);
    EXPECT_EQ(DistanceUseCell({}, {2.5f, 0}), 2);
}

TEST(GeometryTest, ListsCellsAroundInTheirOrder)
{
    using namespace MapManage;
    // The ring starts straight above the centre, where y is smaller, and ends at the corner before
    // it. Callers that take the first fitting cell depend on this order.
    EXPECT_EQ(GetWorldToBorderCellPoints({10, 10}, 1),
              (Cells{{10, 9}, {11, 9}, {11, 10}, {11, 11}, {10, 11}, {9, 11}, {9, 10}, {9, 9}}));
    // Four sides share the eight cells, two for each, so that no corner is listed twice. Side 4
    // does not exist and gives nothing.
    const Cells sides[] = {{{9, 9}, {9, 10}}, {{10, 11}, {9, 11}}, {{11, 11}, {11, 10}}, {{10, 9}, {11, 9}}, {}};
    for (int32_t side = 0; side < 5; ++side) EXPECT_EQ(GetWorldToBorderCellPoints({10, 10}, 1, side), sides[side]);
    EXPECT_EQ(GetAllCellPoints(CellToWorld(5, 5), 1).at(1), (Vector2{4, 5}));
    // A radius of 0 gives an empty list, not the cell itself.
    EXPECT_EQ(GetAllCellPoints({}, 0), Cells{});
}

class PathfinderTest : public testing::Test
{
protected:
    // The finder belongs to the scene and the records to singletons, so both are cleared for the
    // next test to begin with its own.
    ~PathfinderTest() override
    {
        Scene::Clear();
        Manager::Dispose();
    }

    /// "#" is blocked.
    void Lay(const std::vector<std::string>& rows)
    {
        // The width is taken from the first row, so there must be one and no later row may be
        // shorter.
        BattleGrid grid(static_cast<int32_t>(rows[0].size()), static_cast<int32_t>(rows.size()));
        for (int32_t x = 0; x < grid.Width; ++x)
            for (int32_t y = 0; y < grid.Height; ++y) grid.Find(x, y)->obstacle = rows[y][x] == '#';
        finder.InitData(grid);
    }
    // Returns whether the search was accepted. An unset answer means that the callback was not
    // called yet, while an empty list means that it was called and there is no way.
    bool Ask(Vector2 from, Vector2 to)
    {
        answer.reset();
        return finder.FindPaths(from, to,
                                [this](const Pathfinder::Path& path)
                                {
                                    answer.emplace();
                                    for (const Node& node : path) answer->push_back(node.Cell());
                                });
    }
    // One step must bring the answer; without it value() throws and the test fails.
    Cells Way(Vector2 from, Vector2 to)
    {
        Ask(from, to);
        Routines::Step();
        return answer.value();
    }

    Pathfinder& finder = SceneObject::Create("finder").Add<Pathfinder>();
    std::optional<Cells> answer;
    LogLines log;
};

TEST_F(PathfinderTest, GoesAroundWallsAndUnitsInEveryMode)
{
    using enum Pathfinder::Mode;
    for (const auto mode : {BreadthFirstSearch, Dijkstra, GreedyBestFirst, AStar})
    {
        finder.mode = mode;
        // The open cells touch only at their corners, so the way exists only if diagonal steps may
        // pass between two walls.
        Lay({".#.", "#.#", ".#."});
        EXPECT_EQ(Way({0, 0}, {2, 0}), (Cells{{0, 0}, {1, 1}, {2, 0}}));
        EXPECT_EQ(Way({2, 2}, {0, 0}), (Cells{{2, 2}, {1, 1}, {0, 0}})) << "nothing is left of the search before";
        // Fire is laid on the open middle and on a wall. IsObstacle reports the middle as taken,
        // yet the search goes through it.
        finder.ChangePathState(1, 1, NodeType::FireWall);
        finder.ChangePathState(1, 0, NodeType::FireWall);
        EXPECT_TRUE(finder.IsObstacle(1, 1));
        EXPECT_EQ(Way({0, 0}, {2, 0}), (Cells{{0, 0}, {1, 1}, {2, 0}})) << "fire stops nobody, and opens no wall";
        // A unit in the middle closes the only passage, unlike fire, and the callback receives an
        // empty path.
        finder.SetGridObj(1, 1, 1);
        EXPECT_EQ(Way({0, 0}, {2, 0}), Cells{});
        EXPECT_EQ(Way({1, 1}, {2, 0}), (Cells{{1, 1}, {2, 0}})) << "from where the unit stands";
    }
}

TEST_F(PathfinderTest, RefusesAtOnce)
{
    Lay({"..#."});
    finder.SetGridObj(3, 0, 1);
    // The cells hold a unit, a wall and the start itself, and each of the three has its own reason
    // in the log.
    const std::pair<Vector2, const char*> goals[] = {
        {{3, 0}, "有动态障碍物!"}, {{2, 0}, "起点或终点有障碍物!"}, {{0, 0}, "起点=终点!"}};
    for (const auto& [goal, reason] : goals)
    {
        EXPECT_FALSE(Ask({0, 0}, goal));
        // The callback runs before FindPaths returns, with the goal as the only cell, so a caller
        // can't take a non-empty path for a way found.
        EXPECT_EQ(answer, Cells{goal});
        EXPECT_THAT(log.Take(), HasSubstr(reason));
    }
    EXPECT_FALSE(Ask({0, 0}, {4, 0}));
    // The start lies half a cell outside and is taken as cell 0; the goal (4, 0) above, past the
    // last column, is refused.
    EXPECT_TRUE(Ask({-0.5f, 0}, {1, 0}));
    EXPECT_FALSE(answer) << "only in the next frame";
    // One search at a time: the first has not answered yet, so this one is turned down, though its
    // cells are free.
    EXPECT_FALSE(Ask({1, 0}, {0, 0}));
    EXPECT_THAT(log.Take(), HasSubstr("寻路还没完成"));
}

TEST_F(PathfinderTest, FindsFreeCellsAlongADirectionAndAroundAGoal)
{
    Lay({"........", ".#..#...", "........"});
    const auto at = [](int32_t x, int32_t y) { return MapManage::CellToWorld(x, y); };
    EXPECT_EQ(ZTInput::MovePosition(at(0, 1), 5, 2), at(3, 1)) << "over the first obstacle, up to the next";
    // The very next cell (1, 1) is blocked, and unlike MovePosition this does not look beyond it.
    EXPECT_EQ(ZTInput::NextMovePosition(at(0, 1), 5, 2), std::nullopt);
    // Two steps reach the free (3, 1) and the blocked (4, 1). That gives no cell at all, not (3,
    // 1).
    EXPECT_EQ(ZTInput::MovePosition(at(2, 1), 2, 2), std::nullopt);
    EXPECT_EQ(ZTInput::MovePosition(at(0, 0), 3, 0), at(3, 0)) << "along the edge";
    // The goal itself is blocked, so the free cell beside it on the asker's side is taken.
    EXPECT_EQ(ZTInput::FindPathFindMinPos(at(7, 1), at(4, 1)), at(5, 1));
    EXPECT_EQ(ZTInput::FindPathFindMinPos(at(5, 1), at(4, 1)), std::nullopt) << "he is there";
}

TEST_F(PathfinderTest, RecordsKeepTheirCellsMarked)
{
    Lay({"...."});
    Users& users = Users::Instance();
    const UserPtr other = users.AddUser(5);
    users.UpdateUserPosition(*other, 1, 0, 2);
    // Moving a record takes its mark along: (1, 0) is free again and (2, 0) is taken.
    users.UpdateUserPosition(*other, 2, 0, 2);
    // With this id set, mUser is the player's own record, which leaves no mark on its cell (3, 0).
    users.EntityId = 6;
    users.UpdateUserPosition(*users.mUser(), 3, 0, 2);
    EXPECT_THAT((std::array{finder.IsObstacle(1, 0), finder.IsObstacle(2, 0), finder.IsObstacle(3, 0)}),
                testing::ElementsAre(false, true, false));
    other->SetFSMState(E_MON_STATE_DEAD);
    // A mark is asked for, but the record is dead, so the cell becomes free instead.
    Users::SetGridBlocked(*other, 1);
    EXPECT_FALSE(finder.IsObstacle(2, 0));

    users.npcPlayers[5] = other;
    const UserPtr me = users.mUser();
    users.AllRemove();
    EXPECT_TRUE(users.npcPlayers.empty());
    EXPECT_NE(users.mUser(), me) << "that of the scene before";
    // Id 0 stands for no known record: asking twice makes two, where other ids would share one.
    EXPECT_NE(users.AddUser(0), users.AddUser(0));
}

TEST_F(PathfinderTest, AnothersDropIsTakenLastAndNoneOutsideTheMap)
{
    DataManager& data = DataManager::Instance();
    // Columns 0 to 3 are on the map, so the drop at x = 4 below can't be found.
    data.mapWidth = data.mapHeight = 4;
    data.pickup_interval_secs = 30;
    Users& users = Users::Instance();
    const auto drop = [&](int64_t id, float x, int32_t ownerFlag)
    {
        ItemEntity& item = *(users.itemEntitys[id] = std::make_shared<ItemEntity>());
        item.Pos({x, 1});
        item.createTime = 1000;
        item.ownerCharId = 77;
        item.ownerFlag = ownerFlag;
        return &item;
    };
    drop(1, 1, 0);
    const ItemEntity* foreign = drop(2, 1, 2);
    drop(3, 4, 0);
    EXPECT_EQ(users.FindIsHaveItem(1, 1), foreign);
    // Creation at 1000 plus 30 seconds, counted in milliseconds, gives 31,000.
    EXPECT_EQ(foreign->cantPickUpTime, 31'000);
    EXPECT_FALSE(users.FindIsHaveItem(4, 1));
}
