/*
 * Checks that buildings are found by type and child type, and that this index and the saved files
 * follow each change. A building names its table row by build_id; changing the row, replacing a
 * building under the same id or removing it must show in both. The table in the fixture gives rows
 * 1 and 2 type 6, and row 3 type 8 with four workers needed.
 */
#include "save/OwnedBuildings.h"
#include "config/tables/BuildingTables.h"
#include "records/saves/Settings.h"
#include "tests/save/PlayerFixture.h"

class OwnedBuildingsTest : public PlayerFixture
{
protected:
    OwnedBuildingsTest()
    {
        buildingAsset::ResetTables("buildings\nid,type,child_type,need_worker\n1,6,1,0\n2,6,2,0\n3,8,1,4");
        for (int64_t id : {11, 12})
        {
            const auto house = std::make_shared<DataHaveBuildingInfo::House>();
            house->id = id;
            house->build_id = 1;
            buildings.Add(house);
        }
    }
    OwnedBuildings& buildings = roles.mHaveHouserInfo;
};

TEST_F(OwnedBuildingsTest, AreFoundByTheirTypes)
{
    EXPECT_EQ(buildings.GetBuildingList(6, 1).size(), 2u);
    EXPECT_TRUE(buildings.GetBuildingList(6, 2).empty());
    EXPECT_EQ(buildings.GetBuilding(13), nullptr);

    // 12 was rebuilt on the map.
    buildings.buildOnMap = [](const auto& building) { return building.id == 12 ? 2 : 0; };
    // buildOnMap gives row 2 for building 12 and 0 for 11, which leaves 11 as it was.
    buildings.InitBuildData();
    EXPECT_EQ(buildings.GetBuildingList(6, 1).size(), 1u);
    EXPECT_EQ(buildings.GetBuildingList(6, 2).at(0)->id, 12);
    EXPECT_EQ(buildings.mAllBuilding().size(), 2u);
    BataManager::Instance().SaveDataImmediate();
    HouseFile saved;
    saved.ReadFile("7");
    EXPECT_EQ(saved.mDatas.Get(12)->build_id, 2);

    // The records belong to the current uid, so player 8 does not see player 7's house.
    player.uid = 8;
    EXPECT_EQ(buildings.GetBuilding(11), nullptr);
}

TEST_F(OwnedBuildingsTest, FilesAndIndexesAgreeAfterEveryChange)
{
    buildings.AddChangeBuild(99, *buildings.GetBuilding(11));
    EXPECT_EQ(buildings.GetBuildingCount(6, 1), 2) << "there is no such row";
    buildings.AddChangeBuild(2, *buildings.GetBuilding(11));
    EXPECT_EQ(buildings.GetBuildingCount(6, 1), 1);

    const auto well = std::make_shared<DataHaveBuildingInfo::Well>();
    well->id = 12;
    well->build_id = 3;
    buildings.Add(well);
    EXPECT_EQ(buildings.GetBuildingCount(6, 1), 0) << "the well has taken the house's place";
    buildings.Remove(11);

    // Drops what is in memory, so the answers below have to come from the files.
    PlayerSlot::ClearAll();
    EXPECT_TRUE(buildings.mHouses->empty());
    EXPECT_EQ(buildings.GetBuildingCount(6, 2), 0);
    EXPECT_EQ(buildings.GetBuildingList(8, 1).at(0), buildings.mWells->Get(12));
}

TEST_F(OwnedBuildingsTest, OnlyWarehousesThatWorkHoldGoods)
{
    player.warehouseIndex = 2;
    for (int64_t id = 1; id <= 4; ++id)
    {
        const auto warehouse = std::make_shared<DataHaveBuildingInfo::Warehouse>();
        warehouse->id = id;
        warehouse->build_id = 3;
        // Row 3 needs 4 workers, so warehouse 1 with 3 does not count.
        warehouse->workers = id == 1 ? 3 : 4;
        warehouse->isHaveWay = true;
        buildings.Add(warehouse);
    }
    EXPECT_EQ(buildings.GetWarehouseWorkingCount(), 436'000);

    DataHaveBuildingInfo::Building& warehouse = *buildings.mWarehouses->Get(2);
    warehouse.isNeedTower = false;
    EXPECT_FALSE(OwnedBuildings::IsAllMeet(warehouse));
    // Iszybj makes up for the missing tower, until state 1 in the setting below takes that away
    // again.
    player.Iszybj = true;
    EXPECT_TRUE(OwnedBuildings::IsAllMeet(warehouse));
    roles.mSettingLibertybuild->state = 1;
    EXPECT_FALSE(OwnedBuildings::IsAllMeet(warehouse));
}
