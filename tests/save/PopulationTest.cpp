/*
 * Checks that the figures of the population, the workers in buildings and wonders and the
 * residents of a house stay in step when a change comes in. PopulationTest builds one small city
 * whose numbers agree; the tests send changes by id and number through roles, then read Figures()
 * and the shared building objects. Each parameterised case starts from a fresh city, while some of
 * the later tests chain changes, so that a step there builds on the result of the one before.
 */
#include "config/tables/BuildingTables.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "records/saves/CityLife.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "tests/save/PlayerFixture.h"

#include <array>

namespace
{
/// 20 people without work, 10 at work, 5 missing, 6 soldiers, and room for 50.
struct Change
{
    const char* name;
    // For id 1004 isother decides what num counts: with false it is room, so 3 turns 50 into 53;
    // with true it is people who come or go.
    int32_t id, num;
    bool isother;
    std::array<int32_t, 5> figures; // afterwards: people, worker, lackWorker, soldier, max_people
    int32_t residents = 10;         // of a house that has 10
};

class PopulationTest : public PlayerFixture
{
protected:
    PopulationTest()
    {
        marvellousSpectacleAsset::ResetTables("wonders\nid,need_res\n1,\"{10042,8>1,2}\"");
        buildingAsset::ResetTables("buildings\nid,type,child_type,need_worker,people_type\n1,8,1,7,0\n2,6,1,0,1");
        DataRoleInfo& role = *roles.mRoleInfo;
        role.people = 20;
        role.worker = 10;
        role.lackWorker = 5;
        role.soldier = 6;
        role.max_people = 50;

        // The well below has 4 of 7 workers and the wonder 6 of 8, which makes the 10 at work and
        // the 3 + 2 = 5 missing. Whoever changes one of these numbers has to change the others.
        house->id = 1;
        house->build_id = 2;
        house->people_count = 10;
        roles.mHaveHouserInfo.Add(house);
        well->id = 2;
        well->build_id = 1;
        well->workers = 4;
        roles.mHaveHouserInfo.Add(well);
        wonder->buildId = 1;
        wonder->index = 1;
        wonder->worker = 6;
        roles.mWonders->mWondersDict[3] = wonder;
    }
    std::array<int32_t, 5> Figures()
    {
        const DataRoleInfo& role = *roles.mRoleInfo;
        return {role.people, role.worker, role.lackWorker, role.soldier, role.max_people};
    }

    const std::shared_ptr<DataHaveBuildingInfo::House> house = std::make_shared<DataHaveBuildingInfo::House>();
    const std::shared_ptr<DataHaveBuildingInfo::Well> well = std::make_shared<DataHaveBuildingInfo::Well>();
    const std::shared_ptr<DataWonders::Wonders> wonder = std::make_shared<DataWonders::Wonders>();
};
class PopulationChangeTest : public PopulationTest, public testing::WithParamInterface<Change>
{
};
} // namespace

// Figures stop at zero: -60 takes the room from 50 to 0 and the 20 idle people with it, but no
// worker or soldier. When 2 people come, 22 are idle, 5 of them fill the missing places and 17
// remain. Of 8 fallen soldiers only 6 can be counted off, yet room and residents both drop by the
// full 8.
INSTANTIATE_TEST_SUITE_P(Changes, PopulationChangeTest,
                         testing::Values(Change{"MoreRoom", 1004, 3, false, {20, 10, 5, 6, 53}},
                                         Change{"NoRoomLeft", 1004, -60, false, {0, 10, 5, 6, 0}},
                                         Change{"PeopleComeAndWork", 1004, 2, true, {17, 15, 0, 6, 50}},
                                         Change{"WorkersHired", 1006, 7, false, {13, 17, 0, 6, 50}},
                                         Change{"WorkersMoveAway", 1006, -3, true, {20, 7, 5, 6, 50}, 7},
                                         Change{"SoldiersTrained", 1008, 30, false, {0, 10, 5, 36, 50}},
                                         Change{"SoldiersFallen", 1009, -8, false, {20, 10, 5, 0, 42}, 2},
                                         Change{"Nothing", 1007, 5, false, {20, 10, 5, 6, 50}}),
                         [](const auto& info) { return info.param.name; });

TEST_P(PopulationChangeTest, Counts)
{
    roles.SetRoleData(GetParam().id, GetParam().num, GetParam().isother);
    EXPECT_EQ(Figures(), GetParam().figures);
    EXPECT_EQ(house->people_count, GetParam().residents);
}

TEST_F(PopulationTest, WhoIsMissingLeavesHisWork)
{
    const auto onFarm = std::make_shared<DataHaveBuildingInfo::Well>();
    onFarm->id = 4;
    onFarm->build_id = 1;
    onFarm->isunion = true;
    onFarm->workers = 3;
    roles.mHaveHouserInfo.Add(onFarm);
    std::vector<int64_t> told;
    roles.mHaveHouserInfo.BeginInformOtherBuild = [&](const auto& building) { told.push_back(building.id); };
    // The 20 idle people can't cover a loss of 25, so 5 workers go as well: the well gives up its
    // 4 first, then the wonder 1.
    roles.SetRoleData(RoleManager::PeopleChange, -25, true);
    EXPECT_EQ(well->workers, 0);
    EXPECT_EQ(wonder->worker, 5);
    EXPECT_EQ(Figures(), (std::array{0, 5, 10, 6, 50}));

    // The 8 newcomers fill the well from 0 to 7 before the last one goes to the wonder, which
    // makes 13 at work and 2 missing.
    roles.SetRoleData(RoleManager::PeopleChange, 8, true);
    EXPECT_EQ(well->workers, 7);
    EXPECT_EQ(wonder->worker, 6);
    EXPECT_EQ(Figures(), (std::array{0, 13, 2, 6, 50}));
    EXPECT_EQ(told, (std::vector<int64_t>{2, 2}));

    roles.SetRoleData(RoleManager::PeopleChange, -99, true);
    EXPECT_EQ(well->workers, 0);
    EXPECT_EQ(onFarm->workers, 3) << "nobody of the city works on the union's farm";
}

TEST_F(PopulationTest, GuardsLeaveLastAndReturnFirst)
{
    buildingAsset::ResetTables("buildings\nid,type,child_type,need_worker\n1,8,1,7\n2,6,1,0\n3,6,42,3");
    std::vector<std::shared_ptr<DataHaveBuildingInfo::Tower>> towers;
    // One id lies below the well's 2 and one above it, so going through the buildings by id,
    // upwards or downwards, could not spare both towers.
    for (const int64_t id : {-1, 9})
    {
        const auto& tower = towers.emplace_back(std::make_shared<DataHaveBuildingInfo::Tower>());
        tower->id = id;
        tower->build_id = 3;
        tower->workers = 3;
        roles.mHaveHouserInfo.Add(tower);
    }
    const auto guards = [&] { return std::array{towers[0]->workers, towers[1]->workers}; };
    roles.SetRoleData(RoleManager::PeopleChange, -24, true);
    EXPECT_EQ(guards(), (std::array{3, 3}));
    EXPECT_EQ(well->workers, 0);
    roles.SetRoleData(RoleManager::PeopleChange, -99, true);
    EXPECT_EQ(guards(), (std::array{0, 0}));
    roles.SetRoleData(RoleManager::PeopleChange, 6, true);
    EXPECT_EQ(guards(), (std::array{3, 3}));
}

TEST_F(PopulationTest, AChangeThatWasAskedForIsMadeAtOnce)
{
    roles.isSetRes = false;
    // Unlike SetRoleData, this changes the figures although isSetRes is false. Both newcomers go
    // to the wonder, 6 + 2 = 8, and the 20 idle people stay idle.
    roles.SetAskedRoleData(RoleManager::PeopleChange, 2, true);
    EXPECT_EQ(Figures(), (std::array{20, 12, 3, 6, 50}));
    EXPECT_EQ(wonder->worker, 8);
    EXPECT_EQ(well->workers, 4) << "it has no road";
}

TEST_F(PopulationTest, OtherPlacesLeaveItAlone)
{
    ZLoadSceneManager::Instance().mCurGameProgress = GP_UnionFarm;
    roles.SetRoleData(RoleManager::WorkerChange, 7, false);
    roles.UpdatePeople();
    roles.isSetRes = false;
    // Takes away what was told up to here, so that the comparison below sees the event of the next
    // change alone.
    Happened();
    roles.SetRoleData(RoleManager::PeopleChange, 7, true);
    EXPECT_EQ(Happened(), "RoleDataSetEvent:1004:7:true ");
    EXPECT_EQ(Figures(), (std::array{20, 10, 5, 6, 50}));
    EXPECT_EQ(well->workers, 4);
}

TEST_F(PopulationTest, DisplaysAreTold)
{
    ResEventMesh display;
    int32_t calls = 0;
    display.AddAction("people", KeyOf(ResourceType::Idler), [&] { ++calls; });
    roles.mPeopleInfo->people = 10;
    roles.mPeopleInfo->soldier = 2;
    EXPECT_EQ(roles.GetResTypeValue("to_res_worker", &display), 5);
    EXPECT_EQ(roles.SetGameData(ResourceType::Worker, 3), &*roles.mPeopleInfo);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(roles.mPeopleInfo.GetIdlerValue(), 2);
    EXPECT_EQ(RoleManager::GetResType("to_res_idler_worker", true), ResourceType::Idler);
    EXPECT_EQ(RoleManager::GetResType("else", true), ResourceType::Crystal);
}
