/*
 * Watches the people of a running city: who leaves which building, how loads are carried over
 * water, what is drawn above what, and how buildings show their state. The fixture enters the city
 * and lays a road. The tests then place buildings, change their records and announce the change by
 * an event. Figures are found by their animation kind, and their pictures tell what the player
 * sees. Most of this takes time, so the tests wait in steps of a second up to a limit.
 */
#include "app/CityDriver.h"
#include "app/Driver.h"
#include "audio/ZTAudio.h"
#include "city/entities/AddEntityManager.h"
#include "city/entities/SoldierEntity.h"
#include "city/grid/SceneEditorManager.h"
#include "city/models/MountObject.h"
#include "city/people/Gatherers.h"
#include "city/people/Hiring.h"
#include "city/people/Porters.h"
#include "city/scene/TileObjMgr.h"
#include "city/tiling/Networks.h"
#include "common/map/IsometricUtil.h"
#include "framework/PlayerManager.h"
#include "records/online/CityManage.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"
#include "save/ZConfigManager.h"

#include <gmock/gmock.h>

/// The running game, with a road along i.
class BusyStreetTest : public testing::Test
{
protected:
    using enum AnimatoinEnum;

    BusyStreetTest()
    {
        driver.EnterCity();
        driver.MakeRich();
        for (int32_t i = -10; i <= 10; ++i) Put(2001, {i, 0});
    }

    static int64_t Put(int32_t row, Vector2Int cell)
    {
        return SceneEditorManager::Instance().CreatBuildData(row, MapCommonMethod::CellToWrold(cell))->id;
    }
    /// With all that it needs.
    template <class Kind = DataHaveBuildingInfo::Building>
    static Kind& Build(int32_t row, Vector2Int cell)
    {
        auto& building = *RoleManager::Instance().mHaveHouserInfo.GetBuilding(Put(row, cell));
        // Sets all the conditions that could keep the building from working, so that a test need
        // only take away the one it is about.
        building.isWorker = building.isHaveWay = true;
        building.isNeedTower = building.isNeedWatchtower = building.isNeedPharmacy = true;
        // The cast is to a reference, so a row that makes another kind of building throws here
        // instead of giving a bad object.
        return dynamic_cast<Kind&>(building);
    }
    static std::vector<Entity> All(AnimatoinEnum kind)
    {
        std::vector<Entity> found;
        AddEntityManager::entityManager.Each<Ecs::CAnimationData>(
            [&](Entity entity, const Ecs::CAnimationData& data)
            {
                if (data.animatoinEnum == kind) found.push_back(entity);
            });
        return found;
    }
    bool Within(int seconds, const std::function<bool()>& holds)
    {
        // Looks before each second and once more at the end, so it returns as soon as the
        // condition holds and reports how things stand at that moment.
        for (; seconds > 0 && !holds(); --seconds) driver.Step(1);
        return holds();
    }
    /// The names of the pictures that are shown on the object and below it.
    static std::vector<std::string> Pictures(const SceneObject& object)
    {
        std::vector<std::string> names;
        for (const SpriteRenderer* each : object.GetAll<SpriteRenderer>())
            if (each->Object().IsActive() && each->sprite) names.push_back(each->sprite->name);
        return names;
    }
    static auto Shown(Entity entity) { return Pictures(AddEntityManager::GetSoldierEntity(entity)->Object()); }
    void Tell(const std::string& event, int64_t id)
    {
        PlayerManager::Send(event, {id});
        driver.Step(0.3f);
    }

    Driver driver;
};

TEST_F(BusyStreetTest, BuildingsNearTheCameraSendTheirPeopleUnlessThePlayerWantsNone)
{
    Build(6017, {0, 1});
    // This road and the building next to it lie far from the camera, and the people of that
    // building must not turn up.
    Put(2001, {60, -20});
    Build(6073, {60, -18});
    Build(6018, {4, -2});
    Put(15001, {4, -5});
    auto& port = Build<DataHaveBuildingInfo::FishingPort>(6035, {-4, 14});
    port.isWork = 1;
    port.totalTime = 9999;
    // The start is in seconds and the clock in milliseconds. With 9999 seconds to go, the port is
    // at work throughout the test.
    port.startTime = PlayerManager::NetworkMilliseconds() / 1000;
    ZConfigManager::Instance().SetMovePeople(false);
    // One kind that comes within 45 seconds when people are wanted is enough to show that the
    // setting holds them back.
    EXPECT_FALSE(Within(35, [] { return !All(WORKER12008).empty(); }));
    ZConfigManager::Instance().SetMovePeople(true);
    for (const AnimatoinEnum kind : {WORKER12008, WORKER12002, WORKER12020})
        EXPECT_TRUE(Within(45, [&] { return !All(kind).empty(); })) << NameOf(kind);
    EXPECT_THAT(All(WORKER12038), testing::IsEmpty());

    std::string heard;
    for (const AudioSource* source : ZTAudio::Instance().Object().GetAll<AudioSource>())
        if (source->Clip()) heard += source->Clip()->name;
    EXPECT_THAT(heard, testing::AllOf(testing::HasSubstr("Audio/2/"), testing::Not(testing::HasSubstr("Audio/3/"))));
}

TEST_F(BusyStreetTest, APorterCarriesHisLoadCrossesByBoatAndComesBackWithout)
{
    const int64_t kiln = Build(6026, {-4, 2}).id;
    Porters::FindPathToWarehouse(kiln, 10001, 50);
    driver.Step(0.5f);
    EXPECT_THAT(All(WORKER12003), testing::IsEmpty()) << "without a warehouse";

    const auto& here = Build<DataHaveBuildingInfo::Warehouse>(6019, {6, 2});
    // They are copies of the real one and stand in the same place, so nothing but the city tells
    // them apart. The porter must still go to the one in this city.
    for (int64_t id = 900'001; id < 900'010; ++id) // in another of his cities
    {
        const auto elsewhere = std::make_shared<DataHaveBuildingInfo::Warehouse>(here);
        elsewhere->id = id;
        elsewhere->barracksId = 7;
        RoleManager::Instance().mHaveHouserInfo.Add(elsewhere);
    }
    // The water cuts the road at 1 between the kiln and the warehouse, and the landings at 0 and 2
    // let him cross.
    WaterWays::Add(MapCommonMethod::CellToWrold({1, 0}));
    for (const int32_t i : {0, 2}) WaterWays::AddFerryPos(MapCommonMethod::CellToWrold({i, 0}));
    Porters::FindPathToWarehouse(kiln, 10001, 50);
    driver.Step(0.5f);
    // A missing porter makes this throw, which fails the test at once.
    const Entity porter = All(WORKER12003).at(0);
    // One picture for the man and one for his load. On the boat he shows none, and on the way back
    // one.
    EXPECT_THAT(Shown(porter), testing::ElementsAre("WORKER12003", "UI2/Objects/wheat_1_8"));
    ASSERT_TRUE(Within(9, [] { return !All(WORKER12024).empty(); }));
    EXPECT_THAT(Shown(porter), testing::IsEmpty());
    EXPECT_TRUE(Within(15, [&] { return Shown(porter).size() == 1; }));
    EXPECT_TRUE(Within(20, [] { return All(WORKER12003).empty() && All(WORKER12024).empty(); }));

    // For the way from the warehouse to the building three figures set out together, and 12013
    // alone has a second picture.
    Porters::FindPathWarehouseToBuild(kiln, 10019, 400);
    driver.Step(2);
    for (const AnimatoinEnum kind : {WORKER12011, WORKER12012, WORKER12013})
        EXPECT_EQ(Shown(All(kind).at(0)).size(), kind == WORKER12013 ? 2u : 1u) << NameOf(kind);
}

TEST_F(BusyStreetTest, BoatsGoBelowABridgeAndWalkersOverIt)
{
    CityDriver(driver).Look({-4, 16}); // where the highway crosses the river
    const Vector2 middle = MapCommonMethod::CellToWrold({-4, 16});
    const Entity walker = AddEntityManager::LoadPeopleEntity(WORKER12002, middle);
    const Entity fisher = AddEntityManager::LoadPeopleEntity(WORKER12020, middle);
    const Entity ferry = AddEntityManager::LoadBoatmanEntity(walker, WORKER12024, middle);
    driver.Step(0.3f);
    const auto drawn = [](const SceneObject& object)
    {
        const SpriteRenderer& picture = *object.GetAll<SpriteRenderer>().at(0);
        // Pairs compare the sorting order first and the depth only when that is equal. The depth
        // is negated so that the greater pair is the one drawn on top.
        return std::pair(picture.sortingOrder, -picture.Object().WorldPosition().z);
    };
    const auto figure = [&](Entity entity) { return drawn(AddEntityManager::GetSoldierEntity(entity)->Object()); };
    const auto bridge = drawn(SceneEditorManager::Instance().FindSceneObject(middle, 14012)->Object());
    EXPECT_LT(figure(fisher), bridge);
    EXPECT_LT(figure(ferry), bridge);
    EXPECT_GT(figure(walker), bridge);
}

TEST_F(BusyStreetTest, BuildingsShowWhatTheirRecordsSay)
{
    // Every sign is made of two pictures.
    const auto signs = [] { return Pictures(TileObjMgr::Instance().MountObjsParent()).size() / 2; };
    auto& kiln = Build(6026, {-4, 2});
    kiln.isHarvest = true;
    // An event that names another id must leave the kiln without a sign, although its record
    // already says that there is something to harvest.
    Tell("BuildingStatusEvent", kiln.id + 1);
    EXPECT_EQ(signs(), 0u);
    // The second event must find the sign already there and not add another.
    for (int twice = 0; twice < 2; ++twice) Tell("BuildingStatusEvent", kiln.id);
    EXPECT_EQ(signs(), 1u);
    driver.TakeEvents();
    // The sign hangs 0.85 above the ground of the cell, and that is where it has to be tapped.
    driver.Tap(IsometricUtil::WorldToScreen(MapCommonMethod::CellToWrold({-4, 2}) + Vector2{0, 0.85f}));
    driver.Step(0.3f);
    EXPECT_THAT(driver.TakeEvents(), testing::Contains(testing::HasSubstr("HarvestProductEvent")));

    kiln.isHaveThief = true;
    kiln.isNeedWatchtower = false;
    // The thief drives the harvest sign away, and telling of him twice must still bring one
    // figure.
    for (int twice = 0; twice < 2; ++twice) Tell("BuildBeginHaveDebuffEvent", kiln.id);
    EXPECT_EQ(All(WORKER12052).size(), 1u);
    EXPECT_EQ(signs(), 0u);

    auto& store = Build<DataHaveBuildingInfo::Warehouse>(6019, {0, 2});
    store.Items = std::vector<BuildingGoods>(12, {10019, 101}); // more than it has bays
    // With 0, 900 and 101 pieces the goods cover an empty bay, a full one and one in between,
    // which must have different pictures.
    store.Items[0].num = 0;
    store.Items[1].num = 900;
    Tell("PutInWarehouse", store.id);
    const auto bays =
        Pictures(SceneEditorManager::Instance().FindSceneObject(MapCommonMethod::CellToWrold({0, 2}), 6019)->Object());
    EXPECT_THAT(bays, testing::IsSupersetOf({"UI2/Scene/Atlas2/21_China_Stor-bays_00217", "UI2/Objects/clay_3_4",
                                             "UI2/Objects/clay_3_2"}));

    auto& camp = Build<DataHaveBuildingInfo::Camp>(22001, {4, -2});
    // The figures don't grow in step with the soldiers: 21 are shown by 2 and 900 by 20. The
    // second event has to bring the total to 20, not add to the 2 already there.
    for (const auto& [soldiers, figures] : {std::pair(21, 2u), {900, 20u}})
    {
        camp.currSoldierNum = soldiers;
        Tell("MillitaryCampEvent", camp.id);
        EXPECT_EQ(All(INFANTRY).size(), figures);
    }
    // Clearing the cells must take away the figures that belong to the buildings, the soldiers of
    // the camp and the thief at the kiln.
    for (const Vector2Int cell : {Vector2Int{4, -2}, {-4, 2}})
        SceneEditorManager::Instance().ClearGridData(
            SceneEditorManager::Instance().FindCellData(MapCommonMethod::CellToWrold(cell)));
    driver.Step(0.1f);
    EXPECT_EQ(All(INFANTRY).size() + All(WORKER12052).size(), 0u);
}

TEST_F(BusyStreetTest, AGathererIsPaidOnceWhenHeHasFoundAThicket)
{
    const int64_t camp = Build(6029, {8, -2}).id;
    driver.Step(1);
    const int32_t gold = CityManage::Instance().mUserData.gold;
    auto& thickets = RoleManager::Instance().mDataSceneRes->mResItems;
    // Takes all thickets out of the map but keeps them for later. The name is a reference, so
    // assigning to it below puts them back.
    const auto grown = std::exchange(thickets, {});
    Hiring::Press(camp);
    driver.Step(1);
    EXPECT_FALSE(Hiring::IsWorker(camp));
    // With nothing to gather nobody is hired, and nothing may be charged.
    EXPECT_EQ(CityManage::Instance().mUserData.gold, gold);

    thickets = grown;
    for (int twice = 0; twice < 2; ++twice)
    {
        Hiring::Press(camp);
        driver.Step(1);
    }
    // The first press costs 100 and sends him out; the second finds him away and costs nothing.
    EXPECT_EQ(CityManage::Instance().mUserData.gold, gold - 100);
    EXPECT_TRUE(Gatherers::IsOut(camp));
}
