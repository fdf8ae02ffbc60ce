/*
 * Pins down how maps are stored: the exact bytes of four layers, which files a map and a player
 * have, and what happens when a file is absent, damaged or unreadable. Tests change a map through
 * its GridDataHandler, save it, and enter the city again to see what comes back. Where a test goes
 * past Files and handles a saved file directly, it calls Files::Settle beforehand so that pending
 * writes are done.
 */
#include "city/grid/MapFiles.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "records/saves/Roads.h"
#include "tests/tiling/MapFixture.h"

#include <fmt/ranges.h>

namespace
{
template <class Layer>
void ExpectBytes(const Layer& layer, std::string_view hex)
{
    const std::string bytes = MapFiles::Write(layer);
    EXPECT_EQ(fmt::format("{:02X}", fmt::join(std::vector<uint8_t>(bytes.begin(), bytes.end()), " ")), hex);
    Layer read;
    // Appends the record once more without its first byte, for example 14 bytes followed by 13.
    // Read has to report the short one and still keep the whole one, so writing again gives the
    // original bytes.
    EXPECT_FALSE(MapFiles::Read(bytes + bytes.substr(1), read)) << "a record was cut short";
    EXPECT_EQ(MapFiles::Write(read), bytes);
}

class MapFilesTest : public MapFixture
{
protected:
    // Entering again stands for a new start of the game: what is held for the player is dropped
    // before InitData, so the result comes from the files.
    GridDataHandler& EnterCity()
    {
        ZLoadSceneManager::Instance().mCurGameProgress = GP_City;
        MapCommonMethod::InitMapBound(480, 240);
        PlayerSlot::ClearAll();
        BuildGridManager::Instance().InitData();
        return *BuildGridManager::Instance().mQuadTree;
    }
    const std::filesystem::path builds = folder.path / "7/MapData/City/BuildsFile.map";
};
} // namespace

TEST_F(MapFilesTest, KeepTheirBytes)
{
    // Numbers are stored with the low byte first. The id 4,294,967,297 is 2^32 + 1 and keeps its
    // lower four bytes, which give 1; 6001 is 0x1771 and becomes 71 17; the position follows as
    // two floats.
    ExpectBytes(BuildDataFile{{{1, std::make_shared<GridPoint>(GridPoint{4'294'967'297, 6001, {1, -2}, 0, {}})}}},
                "01 00 00 00 71 17 00 00 80 3F 00 00 00 C0");
    ExpectBytes(EnvironmentalData{.mEnvironmentalDict = {{{300, 2}, {1, -5, 3}}}}, "2C 01 02 00 01 00 FB FF 03 00");
    // The flag 01 stands before the row, 2001 as D1 07, although the struct has them the other way
    // round.
    ExpectBytes(WayData{{{{300, 2}, {{300, 2}, 9, 2001, true}}}}, "2C 01 02 00 09 00 00 00 01 D1 07");
    // The record's five fields fill the 12 bytes, so the key 4 of the group is not written
    // separately.
    ExpectBytes(CropData{{{4, {{9, 15007, 8, 2, 4}}}}}, "09 00 00 00 9F 3A 08 00 00 00 02 04");
}

TEST_F(MapFilesTest, EachMapHasFilesOfItsOwnAndTheUnionsFarmNone)
{
    // The id is set just while the handlers are made. The file is still called BuildsFile88 when
    // saved later, so its name is settled at construction.
    CityManage::oldBarracksId = 88;
    GridDataHandler barracks("Barracks"), farm("UnionFarm");
    CityManage::oldBarracksId = 0;
    barracks.SaveData();
    farm.SaveData();
    EXPECT_TRUE(Files::Read(folder.path / "7/MapData/Barracks/BuildsFile88.map"));
    EXPECT_FALSE(Files::Read(farm.PlayerFile("BuildsFile")));
}

TEST_F(MapFilesTest, TheLandscapeIsKeptInBlocks)
{
    // Coordinates are rounded down, also below zero: -1500 becomes -2000 and 2500 becomes 2000.
    // The second hyphen joins the two.
    EXPECT_EQ(GridDataHandler::ToText({-1500, 2500}), "-2000-2000");
    const auto far = std::make_shared<GridPoint>(GridPoint{0, 1001, World({2600, 0}), 0, {}});
    // A second handler with the same name starts out empty, so what it holds after GetMapAllData
    // must have come from the files.
    GridDataHandler edited("Test"), read("Test");
    edited.Insert(far);
    edited.Save();
    read.GetMapAllData();
    EXPECT_EQ(read.datas.size(), 1u);
    EXPECT_TRUE(read.Get(far->world));
    EXPECT_TRUE(read.Remeove(*far));
    EXPECT_FALSE(read.Get(far->world));
}

TEST_F(MapFilesTest, StrangeRecordsStayOffTheGrid)
{
    BuildDataFile file;
    // The last three have an odd row or position. Turning 1e30 or NaN into an int is undefined in
    // C++, so such points have to be dropped before a cell is worked out.
    for (const GridPoint& point : {GridPoint{1, 6017, World({1, 1}), 0, {}},
                                   {2, 64000, World({2, 2}), 0, {}},
                                   {3, 6017, {1e30f, 0}, 0, {}},
                                   {4, 6017, {NAN, NAN}, 0, {}}})
        file.mBuildDatas[point.id] = std::make_shared<GridPoint>(point);
    // The handler is put in place first, because its PlayerFile tells where InitData is going to
    // look.
    const auto store = BuildGridManager::Instance().mQuadTree = std::make_shared<GridDataHandler>("Other");
    Files::Write(store->PlayerFile("BuildsFile"), MapFiles::Write(file));
    grid.InitData();
    ASSERT_EQ(grid.GetUseGridDitc().size(), 1u);
    EXPECT_EQ(grid.GetUseGridDitc().at(TileUseState::Build).size(), 1u);
}

TEST_F(MapFilesTest, TheStartingLandComesExactlyWhenThereIsNoCity)
{
    const size_t rivers = EnterCity().GetBuildDatas().mBuildDatas.size();
    EXPECT_GT(rivers, 1000u);
    // The counter must have passed the starting land's buildings, or a new building could get the
    // id of one of them.
    EXPECT_GE(roles.mBuildIdId->id, std::ssize(BuildGridManager::Instance().mQuadTree->builds->mBuildDatas));
    EXPECT_EQ(roles.mDataHillWall->uid, 7);

    // One building less marks this player's city: rivers - 1 means his own was read, rivers means
    // a fresh start.
    BuildGridManager::Instance().Remeove(1);
    player.uid = 8;
    EXPECT_EQ(EnterCity().GetBuildDatas().mBuildDatas.size(), rivers) << "another player's is his own";
    player.uid = 7;
    EXPECT_EQ(EnterCity().GetBuildDatas().mBuildDatas.size(), rivers - 1);

    Files::Settle(folder.path);
    std::filesystem::remove(builds); // as after a kill in the middle of the copy
    EXPECT_EQ(EnterCity().GetBuildDatas().mBuildDatas.size(), rivers);

    Files::Settle(folder.path);
    // An empty file is treated as damage: the starting land comes back as without a file, but the
    // file is also set aside and reported.
    Files::Write(builds, "");
    roles.mBuildIdId->id = 1'000'000;
    roles.mBuildIdId.AddSaves();
    EXPECT_EQ(EnterCity().GetBuildDatas().mBuildDatas.size(), rivers);
    EXPECT_EQ(Files::TakeSetAside().size(), 1u) << "he is told";
    EXPECT_EQ(roles.mBuildIdId->id, 1'000'000) << "no new building takes a lost one's record";
}

TEST_F(MapFilesTest, WhatIsWholeOfADamagedMapGoesOn)
{
    BuildDataFile file;
    for (const int64_t id : {1, 2, 3})
        file.mBuildDatas[id] = std::make_shared<GridPoint>(GridPoint{id, 6017, {}, 0, {}});
    // One byte less spoils just the last of the three records, so two buildings come back.
    const std::string whole = MapFiles::Write(file), damaged = whole.substr(0, whole.size() - 1);
    Files::Write(builds, damaged);
    EXPECT_EQ(EnterCity().GetBuildDatas().mBuildDatas.size(), 2u);
    const auto aside = Files::TakeSetAside();
    ASSERT_EQ(aside.size(), 1u);
    // The copy set aside keeps the damaged bytes as they were, including the piece that could not
    // be read.
    EXPECT_EQ(Files::Read(aside[0]), damaged);
    EXPECT_EQ(EnterCity().GetBuildDatas().mBuildDatas.size(), 2u) << "also if nothing is saved until the game ends";
}

TEST_F(MapFilesTest, ALayerIsWrittenOnceForEachChange)
{
    GridDataHandler& city = EnterCity();
    city.ReadLayers();
    city.ChangeWays().WayDict[{300, 2}] = {{300, 2}, 9, 2001, true};
    city.SaveFile();
    Files::Settle(folder.path);
    // Deleting the file makes a write visible: if the next SaveFile wrote the unchanged layer, the
    // file would be back.
    std::filesystem::remove(city.PlayerFile("WayFile"));
    city.SaveFile();
    EXPECT_FALSE(Files::Read(city.PlayerFile("WayFile")));
    city.ChangeWays().WayDict.clear();
    city.SaveFile();
    // An emptied layer is still a change and is written as an empty file. Otherwise the old road
    // would return with the next reading.
    EXPECT_EQ(Files::Read(city.PlayerFile("WayFile")), "");

    GridDataHandler& elsewhere = *BuildGridManager::Instance().MapOf({88});
    // Asking for the layer in order to change it is enough to have it saved, even though nothing
    // is altered here.
    elsewhere.ChangeWays();
    BataManager::Instance().SaveDataImmediate();
    EXPECT_TRUE(Files::Read(elsewhere.PlayerFile("WayFile"))) << "with the next save, wherever he is";
}

TEST_F(MapFilesTest, ACityThatCannotBeReadIsNotOverwritten)
{
    std::filesystem::create_directories(builds.parent_path());
    std::filesystem::create_symlink(builds.filename(), builds); // can't be opened, not even by root
    // A file that exists but can't be opened gives an empty map, not the starting land, which a
    // save could put over the player's real city.
    EXPECT_TRUE(EnterCity().GetBuildDatas().mBuildDatas.empty());
    BuildGridManager::Instance().Save();
    Files::Settle(folder.path);
    // Replacing the file would have put an ordinary one in the link's place, so the link shows
    // that the save left it alone.
    EXPECT_TRUE(std::filesystem::is_symlink(builds));
}
