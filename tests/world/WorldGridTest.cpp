/*
 * Checks how the world's grid is read from a file, how cells neighbour each other and how the
 * authoring steps fill a grid from a picture. Black pixels become water and white ones land;
 * coasts and wild units are then laid over that.
 */
#include "engine/drawing/Texture.h"
#include "engine/files/Files.h"
#include "tests/TempFolder.h"
#include "world/grid/WorldAuthoring.h"

#include <gmock/gmock.h>

TEST(WorldGridTest, IsReadWholeOrNotAtAll)
{
    const TempFolder folder;
    const std::filesystem::path file = std::filesystem::path(folder.path) / "world.map";
    EXPECT_ANY_THROW(WorldGrid::Read(file, 2, 1));
    // Ten bytes are two cells of five, so a width of three is refused. In the second cell the
    // bytes 34 12, low one first, give 0x1234, which is 4660.
    Files::Write(file, "abcde\x01\x02\x34\x12\x05");
    EXPECT_ANY_THROW(WorldGrid::Read(file, 3, 1));
    const WorldGrid grid = WorldGrid::Read(file, 2, 1);
    EXPECT_EQ(grid.Find({1, 0})->Kind(), 4660);
    EXPECT_FALSE(grid.Find({2, 0}) || grid.Find({0, -1}));
}

TEST(WorldGridTest, NeighboursBlocksAndLines)
{
    using namespace WorldCells;
    using Cells = std::vector<Vector2Int>;
    // The corner cell has three neighbours left, as those with negative coordinates are dropped.
    EXPECT_EQ(Get8NeighborPoint({0, 0}), (Cells{{1, 0}, {0, 1}, {0, 2}}));
    EXPECT_EQ(GetAreaList({10, 4}, 2, 2), (Cells{{10, 4}, {10, 5}, {9, 5}, {10, 6}}));
    // This list includes the centre and the other doesn't, so it is taken out before comparing.
    Cells ring = GetAllAraeRangeGrids({7, 9}, 1);
    std::erase(ring, Vector2Int{7, 9});
    EXPECT_THAT(GetAraeRangeGrids({7, 9}, 1), testing::UnorderedElementsAreArray(ring));
    EXPECT_EQ(FindPathPoints({10, 10}, CentreOf({30, 47})).back(), CentreOf({30, 47}));
    EXPECT_EQ(FindPathPoints({10, 10}, CentreOf({30, 47}), 15).size(), 15u);
}

TEST(WorldGridTest, CoastsFaceTheSea)
{
    // One sea cell is put at different sides of cell (2, 4), whose icon must fall into the range
    // for that side.
    for (const auto& [sea, first, last] : {std::tuple{Vector2Int{2, 6}, 29, 30}, {{2, 5}, 19, 26}, {{1, 4}, 62, 63}})
    {
        WorldGrid grid(5, 9);
        WorldAuthoring::WriteWorldMapData(grid, Texture(1, 1, 0xFFFFFFFF));
        grid.Find(sea)->mapId = 0;
        WorldAuthoring::EditorCoast(grid);
        EXPECT_THAT(int{grid.Find({2, 4})->icon}, testing::AllOf(testing::Ge(first), testing::Le(last)));
    }
}

TEST(WorldGridTest, TheLastCellsReadThePicturesEdge)
{
    // Five cells are spread over two pixels: cell 2 already reads the second, and cell 4 must read
    // it too instead of going past the edge.
    Texture picture(2, 2, 0);
    picture.Pixels().back() = 0xFFFFFFFF;
    WorldGrid grid(5, 5);
    WorldAuthoring::WriteWorldMapData(grid, picture);
    EXPECT_TRUE(grid.Find({4, 0})->IsWater() && grid.Find({0, 4})->IsWater());
    EXPECT_FALSE(grid.Find({4, 2})->IsWater() || grid.Find({2, 4})->IsWater() || grid.Find({4, 4})->IsWater());
}

TEST(WorldGridTest, WildUnitsKeepOffTheSeaAndStrongOnesApart)
{
    Texture picture(2, 1, 0);
    picture.Pixels().back() = 0xFFFFFFFF;
    WorldGrid grid(65, 65);
    WorldAuthoring::WriteWorldMapData(grid, picture);
    WorldAuthoring::EditorUnitObject(grid);
    int marks[2] = {}; // on land, at sea
    // Counting also clears each unit, so the second half starts with an empty grid.
    for (int32_t i = 0; i < 65 * 65; ++i)
        if (WorldLand& land = *grid.Find({i / 65, i % 65}); std::exchange(land.unit, 0) != 0) ++marks[land.IsWater()];
    EXPECT_GT(marks[0], 0);
    EXPECT_EQ(marks[1], 0);

    grid.Find({40, 10})->unit = grid.Find({41, 10})->unit = 51;
    WorldAuthoring::ClearMapMonNearbyObj(grid);
    EXPECT_EQ(grid.Find({40, 10})->unit, 51);
    EXPECT_GE(grid.Find({41, 10})->unit, 61);
}
