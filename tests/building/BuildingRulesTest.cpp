/*
 * Exercises the rules of buildings straight on the grid and the records, without windows or taps.
 * A test puts rows on the map, changes one condition such as road, staff, level or time, and reads
 * the outcome from the owned records, the bag, the number of idle people or the coverage of
 * services. Grid changes pass their effects on by themselves, while a field written by hand, such
 * as workers or the level, is followed by a call that takes notice of it: UpdateOwnBuild,
 * WorkersChanged or Census::CatchUp. The current map is a shared pointer that some tests swap for
 * another and must put back.
 */
#include "city/buildings/BuildingRules.h"
#include "city/buildings/Coverage.h"
#include "city/buildings/Environment.h"
#include "city/buildings/FieldCover.h"
#include "city/buildings/Placement.h"
#include "city/Crops.h"
#include "city/economy/Census.h"
#include "city/economy/CityClock.h"
#include "city/grid/MapFiles.h"
#include "city/kinds/Artists.h"
#include "city/kinds/FarmRules.h"
#include "city/kinds/HouseRules.h"
#include "city/kinds/TradingPostRules.h"
#include "city/repair/Repairs.h"
#include "common/ServerTime.h"
#include "records/saves/Coverage.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "tests/tiling/MapFixture.h"

using testing::ElementsAre;
using testing::HasSubstr;

/// A road along j = 0, and a hundred idle people.
class BuildingRulesTest : public MapFixture
{
protected:
    static constexpr int32_t house = 6001, farm = 6018, bazaar = 6021, well = 6023, kiln = 6026, clinic = 6048,
                             guards = 6071, tower = 6073, restaurant = 16001, wheat = 15001, plumTree = 23001;

    BuildingRulesTest()
    {
        Placement::Connect();
        // Level 8 lets all three threats strike an unprotected workshop; at 3 there are none, at 4
        // one and at 5 two, as the test of levels below shows. Tests that want less set it lower.
        CityManage::Instance().mUserData.lv = 8;
        for (const bool movesIn : {false, true}) roles.SetRoleData(RoleManager::PeopleChange, 100, movesIn);
        // The road is long enough that a building moved to i = 20 or 22 still stands beside it,
        // yet is out of reach of what stays near i = 0. Losing a service there is due to distance
        // and not to a lacking road.
        for (int32_t i = -12; i <= 24; ++i) Put(2001, {i, 0});
    }

    std::unique_ptr<BuildingRules> Build(int32_t row, Vector2Int cell) { return BuildingRules::Of(Put(row, cell)->id); }
    /// All three kinds of protection, for the middle of the map.
    void Protect()
    {
        Build(tower, {-3, -1});
        Build(guards, {-5, -1});
        Build(clinic, {-7, -1});
    }
    // Relocates a building under its own id. The point is fetched first, because it is still
    // needed once the grid has let go of it, and its world position changes between the two grid
    // calls, so that clearing works on the old place and CreateBuild on the new one.
    void Move(BuildingRules& moved, Vector2Int cell)
    {
        const GridPointPtr point = moved.Point();
        grid.ClearGridData(point, true);
        Placement::ChangeSceneObjectOldData(point->id, point->buidlId);
        point->world = World(cell);
        grid.CreateBuild(point);
    }
    // The need is the row number of a service, or a small number for a degree of beauty, as in the
    // test that moves a garden.
    static bool Has(const BuildingRules& served, int32_t need)
    {
        return Coverage::OfCity().IsMeet(served.building.id, served.building.build_id, need);
    }
    // Counts the threats of the whole city and not those of one building, so the numbers hold
    // while a single workshop stands there.
    size_t Threats() { return roles.mDataCityBuildDebuff->BuildDebuffs.size(); }

    OwnedBuildings& owned = roles.mHaveHouserInfo;
};

TEST_F(BuildingRulesTest, AWorkshopGetsItsConditionsOneByOne)
{
    const auto shop = Build(kiln, {0, 5});
    // Six of the hundred idle people became its staff the moment it was placed, road or no road.
    EXPECT_EQ(roles.mRoleInfo->people, 94);
    EXPECT_EQ(shop->GetNoMeetHint(), "未与主路连接");
    EXPECT_THAT(shop->Lacks(), testing::AllOf(HasSubstr("未与主路连接"), HasSubstr("建好才能开工")));
    EXPECT_EQ(Threats(), 3u);

    // Three pieces, from the long road at j = 0 up to the edge of the kiln around j = 5. The hint
    // moves on to the next thing that is lacking without a call to UpdateOwnBuild.
    for (int32_t j = 1; j <= 3; ++j) Put(2001, {0, j});
    EXPECT_EQ(shop->GetNoMeetHint(), "附近没有哨塔");
    Protect();
    shop->UpdateOwnBuild();
    EXPECT_TRUE(shop->IsAllMeet());
    EXPECT_EQ(Threats(), 0u);

    const int32_t idle = roles.mRoleInfo->people;
    // What returns to the idle is the number in the record, here 2, and not the 6 that the kiln
    // once took. Giving back the full staff would create four people from nothing.
    shop->building.workers = 2; // the others have left the city
    grid.ClearGridData(shop->Point());
    EXPECT_EQ(roles.mRoleInfo->people, idle + 2);
    EXPECT_TRUE(owned.mKilns->empty());
}

TEST_F(BuildingRulesTest, FieldsGoToTheFarmThatReachesThem)
{
    const auto first = Build(farm, {0, 2});
    const int64_t field = Put(wheat, {0, 6})->id;
    // The farm leaves its field behind at i = 0. The field stays on the farm's list, far as it is,
    // until another farm is built that reaches it; then it must change lists, so that no field has
    // two owners.
    Move(*first, {20, 2});
    const auto plotsOf = [this](const BuildingRules& of) { return owned.mCrops->Get(of.building.id)->HaveCrops; };
    EXPECT_EQ(plotsOf(*first), std::vector{field}) << "no other can have it yet";
    const auto second = Build(farm, {0, 2});
    EXPECT_EQ(plotsOf(*first), std::vector<int64_t>());
    EXPECT_EQ(plotsOf(*second), std::vector{field});
}

TEST_F(BuildingRulesTest, NothingStrikesBeforeTheLordCanBuildWhatHelps)
{
    int32_t& level = CityManage::Instance().mUserData.lv;
    level = 3;
    const auto shop = Build(kiln, {0, 2});
    shop->UpdateOwnBuild();
    EXPECT_TRUE(shop->IsAllMeet());
    // The first entry is spelled out as a pair so that the braced ones after it can take its type.
    // Level and threats go together: 3 gives 0, 4 gives 1, 5 gives 2 and 8 gives 3, counted anew
    // by UpdateOwnBuild after the level is set.
    for (const auto& [reached, threats] : {std::pair(3, 0u), {4, 1u}, {5, 2u}, {8, 3u}})
    {
        level = reached;
        shop->UpdateOwnBuild();
        EXPECT_EQ(Threats(), threats) << "at level " << reached;
    }
}

TEST_F(BuildingRulesTest, WorkTakesItsInputsAndStopsWithoutARoad)
{
    Protect();
    const auto shop = Build(kiln, {0, 2});
    auto& record = shop->building;
    LogLines log;
    // One of the two inputs is there and the other, wood, is not. The refusal must leave the 8
    // untouched: nothing may be taken before it is certain that everything can be.
    roles.SetResToBag(10019, 8);
    EXPECT_FALSE(shop->BeginWork());
    EXPECT_THAT(log.Take(), HasSubstr("木材 0/4"));
    EXPECT_EQ(roles.mDataBag.GetItemNumble(10019), 8);

    roles.SetResToBag(10022, 5);
    ASSERT_TRUE(shop->BeginWork());
    // A round takes 4 of the 5 pieces of wood and ends 300 seconds from now.
    EXPECT_EQ(roles.mDataBag.GetItemNumble(10022), 1);
    EXPECT_EQ(record.startTime + record.totalTime, ZCommonFunction::GetNetworkTime() + 300);
    shop->EndTime();
    EXPECT_TRUE(record.isWork == 1 && record.isHarvest);

    // At j = 6 it has no road. The move resets both flags, so even a finished round that waits for
    // its harvest is given up.
    Move(*shop, {0, 6});
    EXPECT_TRUE(record.isWork == 0 && !record.isHarvest);
}

TEST_F(BuildingRulesTest, AWorkshopThatRanOutGoesOnWithNewGoodsUnlessItWasStopped)
{
    Protect();
    Frame(60);
    const auto shop = Build(kiln, {0, 2}), camp = Build(22001, {6, 2});
    auto& record = shop->building;
    // Runs the city's clock twice: once with too few goods, when nothing may start, and once after
    // the bag holds just one round of inputs. The result tells whether the building took up work
    // by itself. The goods stay in the bag if it did not.
    const auto worksWithGoods = [&](auto& building)
    {
        CityClock::CityThread();
        EXPECT_EQ(building.isWork, 0);
        for (const auto [good, num] : BuildingRules::Of(building)->Inputs()) roles.SetResToBag(good, num);
        CityClock::CityThread();
        return building.isWork == 1;
    };
    EXPECT_FALSE(worksWithGoods(record)) << "nobody has started it yet";
    ASSERT_TRUE(shop->BeginWork());
    shop->SetExpediteTime();
    CityClock::CityThread();
    // The first round used up the goods, so a new one is refused; yet the building goes on by
    // itself as soon as goods arrive.
    EXPECT_FALSE(shop->BeginWork());
    EXPECT_TRUE(worksWithGoods(record));
    shop->SetExpediteTime();
    shop->EndWork(); // as without a road
    EXPECT_TRUE(worksWithGoods(record)) << "nobody has stopped it";
    // Stop differs from EndWork: after EndWork the clock starts the building again when it has
    // goods, after Stop it leaves it idle although the goods are there.
    shop->Stop();
    EXPECT_FALSE(worksWithGoods(record));
    // Refused for want of goods, but the wish to work is remembered: the camp begins on its own
    // when its inputs come. A kiln that nobody has started, as above, does not.
    EXPECT_FALSE(camp->BeginWork());
    EXPECT_TRUE(worksWithGoods(camp->building));
}

TEST_F(BuildingRulesTest, TheWorkOfEveryKindEnds)
{
    Frame(60);
    const auto shop = Build(clinic, {0, 2});
    shop->BeginWorkble();
    shop->SetExpediteTime();
    // Nobody calls EndTime here; the clock itself has to notice that the time is up and mark the
    // harvest.
    CityClock::CityThread();
    EXPECT_TRUE(shop->building.isHarvest);
}

TEST_F(BuildingRulesTest, ABuildingThatCodeDoesNotKnowWorksAndIsSaved)
{
    auto& row = const_cast<buildingProperty&>(buildingAsset::Instance().GetProperty(kiln));
    // The table is shared by the whole process, so the changed row must be restored at the end.
    // The checks between are EXPECT for that reason: a failed ASSERT would leave the test before
    // the last line.
    const int32_t known = std::exchange(row.child_type, 999);
    Protect();
    const auto shop = Build(kiln, {0, 2});
    roles.SetResToBag(10019, 8);
    roles.SetResToBag(10022, 4);
    EXPECT_TRUE(shop->BeginWork());
    EXPECT_EQ(owned.mOthers->size(), 1u);
    row.child_type = known;
}

TEST_F(BuildingRulesTest, WhatReachesAroundItServesThere)
{
    // IsMeet answers true for a row that belongs to no service, and false for a service that does
    // not reach the place. On a map without buildings a true therefore gives away a row that has a
    // reach but was not listed.
    for (const buildingProperty& row : buildingAsset::Instance().ProList)
        if (row.type == BuildingType::Building && row.grid_count > 0 && !row.state && !row.workerenum &&
            row.ID32() != bazaar)
            EXPECT_FALSE(Coverage::OfCity().IsMeet(row.ID32(), Vector2())) << row.name << " is in none of the SERVICES";
}

TEST_F(BuildingRulesTest, ServiceFollowsItsBuilding)
{
    const auto home = Build(house, {0, 2});
    const auto source = Build(well, {-8, 1});
    EXPECT_TRUE(Has(*home, 6017)) << "both rows of a well are one service";
    EXPECT_TRUE(FieldCover::HouseNeedAtBuilding(well, World({0, 2}), house));
    EXPECT_FALSE(Has(*home, tower));

    Move(*source, {22, 1});
    EXPECT_FALSE(Has(*home, well));
    EXPECT_FALSE(FieldCover::NeedGsafetyBuildin(well, World({0, 2}), house));
    Move(*source, {4, 4});
    EXPECT_FALSE(Has(*home, well)) << "it has no road";
    // The well at {4, 4} is near enough, but it serves only with a road. Laying the last piece has
    // to switch the service on without a further call.
    for (int32_t j = 1; j <= 3; ++j) Put(2001, {4, j});
    EXPECT_TRUE(Has(*home, well));

    const auto second = Build(well, {6, 1});
    // Both wells cover the house. Removing one may take only its own id from the cells; if it
    // cleared them, the house would lose the water that the second still gives.
    grid.ClearGridData(source->Point());
    EXPECT_TRUE(Has(*home, well));
    grid.ClearGridData(second->Point());
    EXPECT_FALSE(Has(*home, well));
}

TEST_F(BuildingRulesTest, OnAnotherMapHisBuildingsStayAsTheyAreThoughTheirIdsMeanOthers)
{
    Protect();
    const auto shop = Build(kiln, {0, 2}), burning = Build(kiln, {4, 2});
    burning->IsHaveFire(true);
    CityObject& theirs = Hold(house, {9, 9});
    theirs.id = burning->building.id;
    const SceneObject& effects = PoolManager::Instance().Object();
    const size_t before = effects.ChildCount();

    // This copy keeps the city's map alive while others take its place, and lets it be put back
    // afterwards.
    const auto home = BuildGridManager::Instance().mQuadTree;
    for (const auto& [scene, barracks] : {std::pair("Barracks", 5), {"UnionFarm", 0}, {"Player", 0}, {"GreatWall1", 0}})
    {
        BuildGridManager::Instance().mQuadTree = std::make_shared<GridDataHandler>(scene, barracks);
        // Same id as the kiln, but the row of a house, on ground without a road. If WorkersChanged
        // looked the kiln up by id on the map that is shown, it would take it for roadless and
        // close it.
        const GridPoint roadless{shop->building.id, house, World({9, 9}), 0, {}};
        BuildGridManager::Instance().Insert(std::make_shared<GridPoint>(roadless));
        owned.WorkersChanged(shop->building);
        EXPECT_TRUE(shop->IsAllMeet()) << scene;
        theirs.LoadDebuffEffect();
        EXPECT_EQ(effects.ChildCount(), before) << scene << ": a house burns because his kiln does";
    }
    BuildGridManager::Instance().mQuadTree = home;
    theirs.LoadDebuffEffect();
    // Back in the city the same object does burn, which proves that the equal counts above were
    // not just an effect that fails to load.
    EXPECT_GT(effects.ChildCount(), before);
}

TEST_F(BuildingRulesTest, WhoLosesHisWorkersWhileTheLordIsAwayServesNobodyWhenHeIsBack)
{
    Protect();
    const auto home = Build(house, {6, -1}), source = Build(well, {3, -1});
    ASSERT_TRUE(Has(*home, well));
    // A reference to the manager's own pointer, so the exchange really changes the map that is
    // shown. The well loses its staff while its cells are not there to be cleared; CatchUp has to
    // do it after the city's map is back.
    auto& shown = BuildGridManager::Instance().mQuadTree;
    const auto city = std::exchange(shown, std::make_shared<GridDataHandler>("Barracks", 5));
    source->building.workers = 0;
    owned.WorkersChanged(source->building);

    shown = city;
    Census::CatchUp();
    EXPECT_FALSE(Has(*home, well));
}

TEST_F(BuildingRulesTest, APharmacyThatWasClosedForLackOfGuardsCuresOnceTheCityIsOpen)
{
    const auto home = Build(house, {0, 2}), pharmacy = Build(clinic, {4, 2});
    auto& record = pharmacy->building;
    pharmacy->ChangeCellData(false); // as in old saves
    // No tower and no guards stand here, and the flags say that this closes the pharmacy. CatchUp
    // must judge it afresh instead of trusting the saved flags, and let it serve.
    record.isNeedTower = record.isNeedWatchtower = record.isAllMeet = false;
    ASSERT_FALSE(Has(*home, clinic));
    Census::CatchUp();
    EXPECT_TRUE(Has(*home, clinic));
}

TEST_F(BuildingRulesTest, ARecordOfAServiceThatHasGoneWrongIsRightOnceTheCityIsOpen)
{
    constexpr Vector2 far{900, 900};
    Protect();
    const auto home = Build(house, {6, -1}), source = Build(well, {3, -1});
    const auto elsewhere = std::make_shared<DataHaveBuildingInfo::Well>();
    elsewhere->id = 900'001;
    elsewhere->build_id = well;
    elsewhere->barracksId = 7;
    owned.Add(elsewhere);
    auto& cells = roles.mDataWellService->serviceDict;
    // Three ids in a cell where none can serve: the well of this city, which stands too far away,
    // one whose record belongs to another map, and one without a record. Only the second may stay,
    // since this map cannot judge it.
    cells = {{far, {source->building.id, elsewhere->id, 900'002}}};
    roles.mDataWatchtowerService->serviceDict.clear();
    Census::CatchUp();
    EXPECT_TRUE(Has(*home, well) && Has(*home, tower));
    EXPECT_THAT(cells[far], ElementsAre(elsewhere->id));
    // Reckon tells whether it had to change anything. A second run over a record that is right
    // must find nothing to do.
    EXPECT_FALSE(Coverage::Reckon()) << "it would be saved whenever a map opens";
}

TEST_F(BuildingRulesTest, StoresServeThroughTheirBazaarAndGoWithIt)
{
    Protect();
    const auto home = Build(house, {6, -1});
    const auto market = Build(bazaar, {0, 3});
    EXPECT_FALSE(FieldCover::HouseNeedAtBuilding(restaurant, World({6, -1}), house));
    const int32_t idle = roles.mRoleInfo->people;
    Build(restaurant, {1, 3});
    EXPECT_TRUE(Has(*home, restaurant));
    EXPECT_TRUE(FieldCover::HouseNeedAtBuilding(restaurant, World({6, -1}), house));

    const int32_t staff = std::exchange(market->building.workers, 0);
    market->UpdateOwnBuild();
    EXPECT_FALSE(Has(*home, restaurant)) << "the bazaar is closed";
    const int64_t store = owned.mStores->First()->id;
    // Writes the store into the cells that are still listed. This works because closing the bazaar
    // emptied their lists but left the cells in place; the ASSERT after it makes sure that the
    // false service is really there before it is repaired.
    for (auto& [cell, stores] : roles.mDataRestaurantService->serviceDict) stores = {store}; // as in old saves
    ASSERT_TRUE(Has(*home, restaurant));
    Repairs::CheckBazaars();
    EXPECT_FALSE(Has(*home, restaurant));
    market->building.workers = staff;
    market->UpdateOwnBuild();
    EXPECT_TRUE(Has(*home, restaurant));
    EXPECT_FALSE(Coverage::Reckon()) << "its record is right";

    grid.ClearGridData(market->Point());
    EXPECT_FALSE(Has(*home, restaurant));
    for (const auto& [cell, stores] : roles.mDataRestaurantService->serviceDict) EXPECT_TRUE(stores.empty());
    EXPECT_TRUE(owned.mStores->empty() && grid.IsNullSoil(World({1, 3})));
    // The idle were counted after the bazaar had taken its staff, so its workers are the whole
    // difference; the store that goes with it leaves no one over or short.
    EXPECT_EQ(roles.mRoleInfo->people, idle + market->Row().need_worker);
}

TEST_F(BuildingRulesTest, ArtistsPlayWhileTheirSchoolWorks)
{
    Protect();
    const auto school = Build(6067, {-2, 2});
    const auto& stage = *owned.mTheaterStages->Get(Build(6070, {-6, 2})->building.id);
    const auto& market = *owned.mBazaars->Get(Build(bazaar, {3, 3})->building.id);
    // Music sounds for 300 seconds out of every 1800. From the first performance, 295 seconds
    // later it still plays, at 305 it is over, at 1795 it has not begun again and at 1805 it has.
    const auto isPlaying = [&](double seconds)
    {
        Step(seconds);
        Artists::Perform(ZCommonFunction::GetNetworkTime());
        return stage.isMusic == 1;
    };
    EXPECT_TRUE(isPlaying(1800));
    EXPECT_EQ(stage.isOpera, 0) << "nobody teaches it";
    EXPECT_EQ(market.recreation, 1);
    CityObject& stalls = Hold(bazaar, {9, 9});
    // The object on the map finds its record by id, so with the market's id it shows the acrobats
    // of that market.
    stalls.id = market.id;
    const auto hasAcrobats = [&]
    {
        Scene::Update();
        return stalls.Object().Find("SprAmbientIdle")->IsActive();
    };
    EXPECT_FALSE(hasAcrobats());
    const auto acrobats = Build(6068, {-10, 2});
    EXPECT_TRUE(hasAcrobats());
    grid.ClearGridData(acrobats->Point());
    EXPECT_FALSE(hasAcrobats());
    EXPECT_TRUE(isPlaying(295));
    EXPECT_FALSE(isPlaying(10));
    EXPECT_FALSE(isPlaying(1490));
    EXPECT_TRUE(isPlaying(10));

    school->building.workers = 0;
    school->UpdateOwnBuild();
    EXPECT_FALSE(isPlaying(1));
    EXPECT_EQ(market.recreation, 0);
}

TEST_F(BuildingRulesTest, FieldsBelongToTheFarmThatReachesThem)
{
    const auto& plots = BuildGridManager::Instance().mQuadTree->mDataCrop.mCrops;
    const DataCropGrowUp& growth = *Crops::Instance().OfKind(1);
    LogLines log;
    Put(wheat, {0, 8});
    EXPECT_THAT(log.Take(), HasSubstr("找不到农场"));
    EXPECT_EQ(growth.end_time, 0);

    Build(6029, {12, 2});
    // Wood and wheat share the crop number 1. The wood must not be filed under it, or a farm would
    // count it among its fields.
    Put(37001, {12, 5}); // a wood, which has the number of wheat
    EXPECT_FALSE(plots.contains(1));
    const auto own = owned.mCrops->Get(Put(farm, {0, 2})->id);
    const GridPointPtr first = Put(wheat, {3, 3});
    // Taken before five seconds pass, so a second field that started the growth anew would show as
    // a later end.
    const int64_t ripe = ZCommonFunction::GetNetworkTime() + 600;
    Step(5);
    const GridPointPtr second = Put(wheat, {4, 3});
    EXPECT_EQ(growth.end_time, ripe) << "only the first field is sown";
    EXPECT_THAT(own->HaveCrops, ElementsAre(first->id, second->id));

    grid.ClearGridData(first);
    EXPECT_THAT(own->HaveCrops, ElementsAre(second->id));
    EXPECT_TRUE(FarmRules(*own).IsCrop(1));
    // Clearing the farm takes its remaining field off the ground too, and leaves the list for crop
    // 1 empty but present.
    grid.ClearGridData(FarmRules(*own).Point());
    EXPECT_TRUE(grid.IsNullSoil(second->world));
    EXPECT_TRUE(plots.at(1).empty());

    CropData old; // as it was once saved
    // Writing and reading back is enough to drop the wood that a save had listed as wheat.
    MapFiles::Read(MapFiles::Write(CropData{{{1, {{.id = 9, .build_id = 37001, .type = 1}}}}}), old);
    EXPECT_FALSE(old.mCrops.contains(1));
}

TEST_F(BuildingRulesTest, ANeighbourHasOneTradingPost)
{
    const auto partner = [&](int32_t city, int32_t i)
    {
        const auto post = owned.mTradingPosts->Get(Put(21001, {i, 2})->id);
        TradingPostRules(*post).Open(city);
        return post->cityId;
    };
    // 0 stands for no partner. It is the answer for no city, for a number that no city has, and
    // for a city that already has a post; once the post at {0, 2} is gone, its city 102 is free
    // again.
    EXPECT_EQ(partner(0, -8), 0);
    EXPECT_EQ(partner(999, -4), 0);
    EXPECT_EQ(partner(102, 0), 102);
    EXPECT_EQ(partner(102, 4), 0);
    grid.ClearGridData(At(TileUseState::Build, {0, 2}));
    EXPECT_EQ(partner(102, 8), 102);
}

TEST_F(BuildingRulesTest, FerriesAreLinkedUnlessOneIsGoneByThen)
{
    PlaceLine(9001, {-18, 3}, {0, 1}, 12);
    ASSERT_TRUE(Place(18002, {-16, 4}) && Place(18002, {-16, 12}));
    // The link is made some frames after the second ferry is placed. Removing that ferry at once
    // must leave the waiting link without effect, and no waterway appears halfway between the two.
    grid.ClearGridData(At(TileUseState::Ferry, {-16, 12}));
    for (int frame = 0; frame < 5; ++frame) Step();
    EXPECT_FALSE(At(TileUseState::Waterway, {-18, 8}));

    ASSERT_TRUE(Place(18002, {-16, 12}));
    for (int frame = 0; frame < 5; ++frame) Step();
    EXPECT_TRUE(At(TileUseState::Waterway, {-18, 8}));
}

TEST_F(BuildingRulesTest, AWheelWetsTheChannelsThatLayThereBefore)
{
    PlaceLine(20017, {1, 5}, {1, 0}, 3);
    const auto wheel = Build(6080, {0, 5});
    // One for each of the three pieces, though they were laid before there was a wheel to fill
    // them.
    EXPECT_EQ(FieldCover::GetCropFertileState(*BuildGridManager::Instance().mQuadTree, World({0, 5})), 3);
    grid.ClearGridData(wheel->Point());
    EXPECT_EQ(FieldCover::GetCropFertileState(*BuildGridManager::Instance().mQuadTree, World({0, 5})), 0);
}

TEST_F(BuildingRulesTest, AWonderBeginsItsFirstStageWithPeopleOfTheCity)
{
    const GridPointPtr point = Put(25001, {0, 8});
    const auto wonder = roles.mWonders->mWondersDict.at(point->id);
    // Of the hundred people 60 go to the first stage, which leaves 40 idle; tearing the wonder
    // down brings them back.
    EXPECT_TRUE(wonder->index == 1 && wonder->worker == 60 && wonder->totalTime > 0);
    EXPECT_TRUE(roles.mRoleInfo->people == 40 && roles.mRoleInfo->worker == 60);
    EXPECT_EQ(Environment::GetEnvironmentValue(Game({0, 20})), 5) << "the best houses around it need no gardens";
    BuildGridManager::Instance().mQuadTree->ChangeEnvironment() = {}; // as older versions have left it
    // Runs twice because it must add a wonder's beauty once: the second visit has to leave 5 and
    // not make it 10.
    for (int32_t visit = 0; visit < 2; ++visit) Environment::AddUnknownWonders();
    EXPECT_EQ(Environment::GetEnvironmentValue(Game({0, 20})), 5);
    grid.ClearGridData(point);
    EXPECT_EQ(Environment::GetEnvironmentValue(Game({0, 20})), 0);
    EXPECT_TRUE(roles.mWonders->mWondersDict.empty());
    EXPECT_TRUE(roles.mRoleInfo->people == 100 && roles.mRoleInfo->worker == 0) << "they are idle again";
}

TEST_F(BuildingRulesTest, AnAnimalComesAndGoesWithDenseCover)
{
    const auto& stock = roles.mDataSceneRes->mResItems;
    // Two rows of five trees, at j = 6 and j = 10, are not dense enough. The eleventh in their
    // middle adds two to the stock, itself and an animal, and both go when it is cleared.
    for (int32_t tree = 0; tree < 10; ++tree) Put(35001, {tree % 5 - 2, tree < 5 ? 6 : 10});
    EXPECT_EQ(stock.size(), 10u);
    const GridPointPtr last = Put(35001, {0, 8});
    EXPECT_EQ(stock.size(), 12u);
    grid.ClearGridData(last);
    EXPECT_EQ(stock.size(), 10u);
}

TEST_F(BuildingRulesTest, BeautyMovesWithItsGarden)
{
    const auto home = Build(house, {0, 2});
    const GridPointPtr tree = Put(plumTree, {2, 2});
    EXPECT_TRUE(Has(*home, 1));
    EXPECT_FALSE(Has(*home, 2));

    // The same steps as in Move, done by hand because a tree has no BuildingRules.
    grid.ClearGridData(tree, true);
    Placement::ChangeSceneObjectOldData(tree->id, plumTree);
    tree->world = World({20, 2});
    grid.CreateBuild(tree);
    EXPECT_FALSE(Has(*home, 1));
    grid.ClearGridData(tree);
    EXPECT_EQ(Environment::GetEnvironmentValue(Game({20, 2})), 0);
    EXPECT_EQ(Environment::GetContaminateValue(), 4) << "the house's own";
}

TEST_F(BuildingRulesTest, AHouseThatOnlyLacksBeautyHearsOfANewGarden)
{
    Protect();
    const auto home = Build(6007, {0, 2});
    auto& record = dynamic_cast<DataHaveBuildingInfo::House&>(home->building);
    // These services are written into the coverage directly, so that beauty is the one thing left
    // that keeps people away.
    for (const int32_t service : {6023, 16001, 6022, 16006, 6048})
        Coverage::OfCity().SetValue(service, record.id, Game({0, 2}), true);
    record.people_count = 24;
    HouseRules(record).HouseNeed();
    EXPECT_EQ(record.moveToPeople, 0);
    // Nobody calls HouseNeed after this. Planting the tree must make the house look at its needs
    // again, and four people may then move in.
    Put(plumTree, {2, 2});
    EXPECT_EQ(record.moveToPeople, 4);
}

TEST_F(BuildingRulesTest, BothCoveragesCountABuildingOnce)
{
    const int64_t stays = Put(house, {0, 2})->id, leaves = Put(house, {4, 2})->id;
    for (Coverage* coverage : {&Coverage::OfCity(), &Coverage::InOneFile()})
    {
        // One id comes twice and another once and is then withdrawn. Counting calls instead of ids
        // would give 3 - 1 = 2 where 1 is right.
        for (const int64_t id : {stays, stays, leaves}) coverage->SetValue(6070, id, {1, 1}, true);
        coverage->SetValue(6070, leaves, {1, 1}, false);
        EXPECT_EQ(coverage->Get(ServiceKind::Theatricalstage, {1, 1}), 1);
        EXPECT_FALSE(coverage->IsMeet(6069, {1, 1}));
        EXPECT_TRUE(coverage->IsMeet(50, {1, 1})) << "no service has that row";
    }
    EXPECT_EQ(roles.mDataTheatricalstageService->serviceDict.size(), 1u);
}
