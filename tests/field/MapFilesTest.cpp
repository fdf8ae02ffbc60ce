/*
 * Builds map files in memory, byte by byte, and checks the cells, battle grids and doors that are
 * read from them. FileWith places words in a file of zeros, and mapLayouts pairs a reading method
 * with a small file in its layout. One test reads this table as it is, another damages its files
 * at random and checks that the sizes read still match the cells held. An unreadable map file is
 * reported in the log, whereas a battle grid that is too short throws.
 */
#include "battle/maps/BattleGrid.h"
#include "config/tables/MapTables.h"
#include "records/TileMap.h"
#include "tests/LogLines.h"
#include "tests/SampleTables.h"

#include <chrono>
#include <gmock/gmock.h>
#include <random>

namespace
{
using testing::HasSubstr;

/// A file of zeros with 16-bit words at some places.
std::string FileWith(size_t size, std::initializer_list<std::pair<size_t, int>> words)
{
    std::string bytes(size, 0);
    // The low byte comes first. A place past the end of the file makes replace throw.
    for (const auto& [at, word] : words) bytes.replace(at, 2, {static_cast<char>(word), static_cast<char>(word >> 8)});
    return bytes;
}

struct MapLayout
{
    // A plain function pointer lets the methods share one table, including the one that takes a
    // further argument.
    void (*read)(MapReader&, std::string_view);
    std::string file; // 2 × 2 cells, the last of which has the front word 7
};

template <auto method>
void ReadBy(MapReader& map, std::string_view bytes)
{
    (map.*method)(bytes);
}

// The words give width and height, then the front word of the fourth cell: header + 3 * cell size
// + place in the cell, such as 52 + 3 * 12 + 4 = 92 of 100 bytes. Where a 9 stands between the
// sizes, it is a key: the other words are stored XOR 9, so 2 is written as 11. Types 5 and 6 hold
// 6 there, and 7 is read, one more.
const MapLayout mapLayouts[] = {
    {ReadBy<&MapReader::NewLoadMapType>, FileWith(776, {{96, 2}, {98, 2}, {700 + 3 * 19 + 4, 7}})},
    {ReadBy<&MapReader::LoadMapType0>, FileWith(100, {{0, 2}, {2, 2}, {52 + 3 * 12 + 4, 7}})},
    {[](MapReader& map, std::string_view bytes) { map.LoadMapType1(bytes, 99); },
     FileWith(114, {{21, 0x2 ^ 9}, {23, 9}, {25, 0x2 ^ 9}, {54 + 3 * 15 + 6, 7 ^ 9}})},
    {ReadBy<&MapReader::LoadMapType2>, FileWith(108, {{0, 2}, {2, 2}, {52 + 3 * 14 + 4, 7}})},
    {ReadBy<&MapReader::LoadMapType3>, FileWith(196, {{0, 2}, {2, 2}, {52 + 3 * 36 + 4, 7}})},
    {ReadBy<&MapReader::LoadMapType4>,
     FileWith(112, {{31, 0x2 ^ 9}, {33, 9}, {35, 0x2 ^ 9}, {64 + 3 * 12 + 4, 7 ^ 9}})},
    {ReadBy<&MapReader::LoadMapType5>, FileWith(87, {{22, 2}, {24, 2}, {31 + 3 * 14, 3}, {31 + 3 * 14 + 7, 6}})},
    {ReadBy<&MapReader::LoadMapType6>, FileWith(120, {{16, 2}, {18, 2}, {40 + 3 * 20, 3}, {40 + 3 * 20 + 8, 6}})},
    {ReadBy<&MapReader::LoadMapType7>, FileWith(114, {{21, 2}, {25, 2}, {54 + 3 * 15 + 6, 7}})},
    {ReadBy<&MapReader::LoadMapType100>, FileWith(112, {{0, 1}, {4, 2}, {6, 2}, {8 + 3 * 26 + 12, 7}})},
};
} // namespace

TEST(MapFilesTest, ACellTellsItsPicturesAndWhetherItIsWalked)
{
    constexpr size_t first = 700, second = 719;
    // Cells are 19 bytes long and begin at 700. The first names tile set 49, whose entry among the
    // sets holds 3, and its back word 18 means picture 17, as 0 means none; so TILES3_00017
    // results. The word at first + 10 packs two bytes, of which the lower, 50, names the set of
    // the front picture.
    MapReader map = MapReader::OfBytes(FileWith(738, {{96, 2},
                                                      {98, 1},
                                                      {100 + 4 * 49, 3}, // tile set 49 of the ground is 3
                                                      {first, 0x8000 | 18},
                                                      {first + 4, 1},
                                                      {first + 10, 50 | 101 << 8},
                                                      {first + 12, 49},
                                                      {second, 18},
                                                      {second + 2, 0x8000}}));
    const CellInfo &even = map.GetCellInfo(0, 0), &odd = map.GetCellInfo(1, 0);
    EXPECT_EQ(even.BackFolderName + "_" + even.BackName, "TILES3_00017");
    EXPECT_EQ(even.FrontFolderName + "_" + even.FrontName, "OBJECTS50_00000");
    // The top bit of the 16-bit word blocks the cell and is kept higher up, apart from the
    // picture's number.
    EXPECT_EQ(even.BackImage, 0x2000'0000 | 18);
    EXPECT_TRUE(even.FishingCell && even.IsFly && odd.IsFly);
    // The first cell is blocked by its back word and the second by its front word, so either mark
    // is enough. The second also names picture 18, but has none to draw.
    EXPECT_FALSE(even.IsMove || odd.IsMove || odd.Is_Back_Image || odd.Is_Middle_Image);
}

TEST(MapFilesTest, EveryLayoutIsRead)
{
    for (const MapLayout& layout : mapLayouts)
    {
        MapReader map(2, 2);
        layout.read(map, layout.file);
        EXPECT_EQ(map.GetCellInfo(1, 1).FrontImage, 7) << &layout - mapLayouts;
    }
}

TEST(MapFilesTest, ASizeThatCantBeMakesNoGrid)
{
    LogLines log;
    // Taken as 16-bit words, these are a negative width, one that is too great and the greatest
    // possible.
    for (const int width : {-1, 1001, 32767})
    {
        EXPECT_TRUE(MapReader::OfBytes(FileWith(800, {{96, width}, {98, 2}})).MapCells.empty());
        EXPECT_THAT(log.Take(), HasSubstr("E FAILURE 读取地图文件报错="));
    }
    // The file ends at 700, just where the cells would begin, so the sizes are known but no cell
    // can be read.
    EXPECT_EQ(MapReader::OfBytes(FileWith(700, {{96, 3}, {98, 2}})).Width, 3)
        << "one that is cut short keeps its cells";
    EXPECT_THAT(log.Take(), HasSubstr("E FAILURE 读取地图文件报错="));
}

/// Damages the files in every way, for a tenth of FUZZ_SECONDS or a moment. The sanitizers watch.
TEST(MapFilesTest, DamagedOnesAreReadOrRefused)
{
    // The fixed seed repeats the same damage in the same order; only the number of rounds depends
    // on the machine.
    std::mt19937 random(1);
    const char* const seconds = std::getenv("FUZZ_SECONDS");
    const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(seconds ? 100 * atoi(seconds) : 500);
    const auto damaged = [&](std::string bytes)
    {
        // Changes up to 11 bytes, then cuts one file in four to a shorter length, which may be 0.
        for (size_t left = random() % 12; left > 0; --left)
            bytes[random() % bytes.size()] = static_cast<char>(random());
        return bytes.substr(0, random() % 4 == 0 ? random() % bytes.size() : bytes.size());
    };
    Log::Enable(false);
    // Turns the log on again also when an assertion leaves the test early.
    const AtEnd speakAgain([] { Log::Enable(true); });
    while (std::chrono::steady_clock::now() < end)
    {
        const MapLayout& layout = mapLayouts[random() % std::size(mapLayouts)];
        // Half of the readers have cells already and half have none, since a damaged header may
        // leave the sizes as they were.
        MapReader map = random() % 2 ? MapReader(2, 2) : MapReader();
        layout.read(map, damaged(layout.file));
        // Whoever walks the cells by Width and Height relies on both staying within what MapCells
        // holds. The last column is looked at only if there is one.
        ASSERT_LE(map.Width, std::ssize(map.MapCells));
        ASSERT_TRUE(map.Width == 0 || map.Height <= std::ssize(map.MapCells.back()));

        const std::string bytes = damaged(BattleGrid(3, 3).Bytes());
        try
        {
            // What is read must write the same bytes again. Bytes after the grid's end are
            // ignored, hence the comparison with the beginning only.
            ASSERT_TRUE(bytes.starts_with(BattleGrid::Read(bytes).Bytes()));
        }
        catch (const std::runtime_error& refusal)
        {
            ASSERT_THAT(refusal.what(), HasSubstr("too short"));
        }
    }
}

TEST(MapFilesTest, ABattlefieldWithoutFileIsOpenUnderItsPicture)
{
    LoadSampleTables();
    // Without a file the size comes from the picture: 34 by 17 is the number of whole squares of
    // 30 pixels that fit into 1024 by 512.
    const BattleGrid open = BattleGrid::Of({.row = 2, .column = 3, .width = 1024, .height = 512, .image = "none"});
    EXPECT_EQ(std::pair(open.Width, open.Height), std::pair(34, 17));
    EXPECT_TRUE(open.IsOpen(33, 16));
    // 256 is one more than a byte can hold, so such a grid can't be written.
    EXPECT_THROW(BattleGrid(256, 1).Bytes(), std::length_error);

    const BattleGrid flags = BattleGrid::Of(Map_DataAsset::Instance().GetProperty(2));
    EXPECT_TRUE(flags.IsOpen(34, 11) && flags.IsOpen(27, 28) && flags.IsOpen(23, 17) && flags.IsOpen(14, 8) &&
                flags.IsOpen(10, 26));
    EXPECT_FALSE(flags.IsOpen(0, 16));
}

TEST(MapFilesTest, TheTableListsDoorsAndSurvivesABadRow)
{
    LogLines log;
    // Row 1 is reported as bad, yet the doors read from it count and row 2 is still read. Both
    // rows have a door at town 3, 4, and the one from row 1, without a range, wins over the 9 of
    // row 2, whatever the case of the name.
    DB_MAPDBAsset::ResetTables("maps\nid,S64_MAP_CODE,S256_PARAM,S1024_TELEPORT_LINK\n"
                               "1,Cave1,MUSIC=song1,cave1#10#12#2#1#Cave gate>town#50#40|Town#3#4|none\n"
                               "2,town,MUSIC|WEATHER=7#2,town#3#4#9#0#0\n");
    const DB_MAPDBAsset& maps = DB_MAPDBAsset::Instance();
    EXPECT_EQ(log.Take(), "E FAILURE 地图表出错 ID=1\n");
    EXPECT_EQ(maps.GetDoor("TOWN", 3, 4)->range, 0) << "the first in the table";
    EXPECT_EQ(maps.GetDoor("cave1", 10, 12)->name, "Cave gate");
    EXPECT_FALSE(maps.GetDoor("none", 0, 0));
    EXPECT_EQ(maps.GetProperty(1).S256_TELEPORT_LINK_Items.size(), 1u);
    // MUSIC has no value and takes no place in the list, so WEATHER=7#2 is the first entry.
    EXPECT_EQ(maps.GetProperty(2).S256_PARAM_Item_DataList.at(0).effectId, 7);
    // The table is shared, so these two rows are put away before another test asks for it.
    DB_MAPDBAsset::ResetTable();
}
