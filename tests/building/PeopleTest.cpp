/*
 * Lets a city live by chance and recounts its people after each deed. The test parameter seeds the
 * chance, Live picks one deed and runs it on the shared player records, and ExpectTrueBooks
 * compares the totals kept in the role record with the houses, buildings, wonders and soldier
 * rolls themselves. GoTo switches the globals that tell which city is shown, so the same deeds run
 * in both cities. MigrationTest stands apart and checks with fixed houses where newcomers settle.
 */
#include "battle/siege/Settlement.h"
#include "battle/siege/SiegeRecord.h"
#include "city/buildings/Placement.h"
#include "city/buildings/Site.h"
#include "city/economy/Census.h"
#include "city/economy/Migration.h"
#include "city/economy/SoldierRolls.h"
#include "city/entities/AnimatoinEnum.h"
#include "engine/Random.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "records/online/CityManage.h"
#include "records/saves/CityLife.h"
#include "save/PlayerRecords.h"
#include "tests/tiling/MapFixture.h"

/// A city and a barracks city, each along a road, in which all goes by chance.
class PeopleTest : public MapFixture, public testing::WithParamInterface<int32_t>
{
protected:
    static constexpr int32_t infantry = 20001;

    PeopleTest()
    {
        Placement::Connect();
        // The parameter alone decides the course, so a failing one can be played again by its
        // number.
        Random::Seed(GetParam());
        // The city, 0, comes last because GoTo leaves the last place as the current one.
        for (const int64_t barracks : {5, 0})
        {
            // Must be stored before GoTo, whose maps.at throws for an unknown id.
            maps[barracks] = std::make_shared<GridDataHandler>(barracks == 0 ? "Test" : "Barracks", barracks);
            GoTo(barracks);
            for (int32_t i = -20; i <= 20; ++i) SceneEditorManager::Instance().CreatBuildData(2001, World({i, 0}));
        }
    }

    // The scene kind, the barracks id and the map change together, and before the new
    // SceneEditorManager runs InitData, so that they already agree when it starts.
    void GoTo(int64_t barracks)
    {
        ZLoadSceneManager::Instance().mCurGameProgress = barracks == 0 ? GP_City : GP_Barracks;
        CityManage::oldBarracksId = barracks;
        BuildGridManager::Instance().mQuadTree = maps.at(barracks);
        SceneObject::Create("Grid").Add<SceneEditorManager>().InitData();
    }
    // Range leaves out its upper end, hence the + 1. UpTo(4) > 1 is therefore true three times in
    // four. Needs at least 1.
    static int32_t UpTo(int32_t most) { return Random::Range(1, most + 1); }
    // Gives 0 when nothing is owned, so Demolish and Plague also run with an id that no owned
    // building has.
    int64_t AnyBuilding()
    {
        const BuildingMap& all = owned.mAllBuilding();
        return all.empty() ? 0 : std::next(all.begin(), Random::Range(0, std::ssize(all)))->first;
    }

    // ---- What may happen
    void Build()
    {
        if (Site::IsUnionFarm()) return;
        // 6001, the row of the houses in MigrationTest, fills three of the ten places and so comes
        // up three times in ten.
        constexpr int32_t rows[] = {6001, 6001, 6001, 6017, 6026, 6048, 6071, 6073, 22001, 25001};
        const int32_t row = rows[Random::Range(0, std::ssize(rows))];
        // Two cells to either side of the road, which runs along y = 0 from -20 to 20.
        const Vector2 place = World({Random::Range(-20, 21), Random::Range(0, 2) == 0 ? -2 : 2});
        if (!SceneEditorManager::Instance().TileIsUse(row, place))
            SceneEditorManager::Instance().CreatBuildData(row, place);
    }
    void Demolish()
    {
        const auto& wonders = roles.mWonders->mWondersDict;
        // Once a wonder stands, one draw in four takes the first wonder and the others take an
        // ordinary building.
        Site::Demolish(wonders.empty() || UpTo(4) > 1 ? AnyBuilding() : wonders.begin()->first);
    }
    void Settle()
    {
        owned.mHouses->Each([](DataHaveBuildingInfo::House& house) { Migration::AddPeople(house, 3); });
    }
    void Drill()
    {
        // Only the idle are drafted. The test for 0 also keeps UpTo from drawing out of an empty
        // range.
        if (const int32_t idle = roles.mRoleInfo->people; idle > 0)
            SoldierRolls::Train(infantry, UpTo(idle), SoldierRolls::InCity);
    }
    void March()
    {
        // The two rolls are opposites, so one toss sets the direction. The number isn't fitted to
        // the roll, so asking for more soldiers than it holds is part of the course.
        const bool comesHome = UpTo(2) == 1;
        SoldierRolls::Transfer(infantry, UpTo(9), SoldierRolls::Roll(comesHome), SoldierRolls::Roll(!comesHome));
    }
    void Disband() { SoldierRolls::Disband(infantry, UpTo(9)); }
    void Plague() { Census::MuinePeople(AnyBuilding(), UpTo(2)); }
    void War()
    {
        StrongholdInfo& siege = SiegeRecord::Info();
        siege.state = StrongholdState::Combat;
        siege.battleType = UpTo(2) == 1 ? BattleType::Defense : BattleType::Offensive;
        // One to nine fallen, whatever the army's size, replace the own city's entry from an
        // earlier war.
        const CombatCitySoldier fallen{.SoldierLoseValue = {{AnimatoinEnum::INFANTRY, UpTo(9)}}};
        siege.OwnerCityDict[SiegeRecord::ownCity] = std::make_shared<CombatCitySoldier>(fallen);
        // A siege ends in one of two ways, and the books must be true after either.
        UpTo(2) == 1 ? Settlement::BattleSettlement() : Settlement::SaveData(Settlement::lost);
    }
    void Travel()
    {
        // Goes by the barracks id, which the union farm below leaves alone, so the next journey
        // from there still leads to the other city.
        GoTo(CityManage::oldBarracksId == 0 ? 5 : 0);
        if (UpTo(4) > 1) return;
        ZLoadSceneManager::Instance().mCurGameProgress = GP_UnionFarm; // where he builds nothing now
        BuildGridManager::Instance().mQuadTree = std::make_shared<GridDataHandler>("UnionFarm", 0);
    }

    /// One thing happens; gives its name.
    std::string Live()
    {
        // Eleven places, one drawn each time: build and settle hold two, so each comes up twice as
        // often as any other deed.
        const std::pair<const char*, void (PeopleTest::*)()> deeds[] = {
            {"build", &PeopleTest::Build},     {"build", &PeopleTest::Build},  {"settle", &PeopleTest::Settle},
            {"settle", &PeopleTest::Settle},   {"drill", &PeopleTest::Drill},  {"demolish", &PeopleTest::Demolish},
            {"disband", &PeopleTest::Disband}, {"march", &PeopleTest::March},  {"plague", &PeopleTest::Plague},
            {"war", &PeopleTest::War},         {"travel", &PeopleTest::Travel}};
        const auto& [name, deed] = deeds[Random::Range(0, std::ssize(deeds))];
        (this->*deed)();
        return name;
    }

    // Recounts from the single records. With 10 residents, 4 workers and 3 soldiers the role must
    // show 3 idle people.
    void ExpectTrueBooks()
    {
        int32_t residents = 0, workers = 0;
        owned.mHouses->Each([&](const DataHaveBuildingInfo::House& house) { residents += house.people_count; });
        for (const auto& [id, building] : owned.mAllBuilding()) workers += building->workers;
        // Wonders are kept in a dictionary of their own, so their workers are added separately.
        for (const auto& [id, wonder] : roles.mWonders->mWondersDict) workers += wonder->worker;
        const DataRoleInfo& role = *roles.mRoleInfo;
        EXPECT_EQ(role.max_people, residents);
        EXPECT_EQ(role.worker, workers);
        EXPECT_EQ(role.soldier, SoldierRolls::Count());
        EXPECT_EQ(role.people, std::max(0, residents - workers - role.soldier));
        // Soldiers count before workers: 10 residents with 7 soldiers leave room for 3 workers at
        // most. If soldiers outnumber the residents, nobody may work.
        EXPECT_LE(workers, std::max(0, residents - role.soldier)) << "somebody works who isn't there";
    }

    OwnedBuildings& owned = roles.mHaveHouserInfo;
    // Keyed by barracks id, 0 being the city. Holds the map that isn't shown, so its buildings are
    // still there on return.
    std::map<int64_t, std::shared_ptr<GridDataHandler>> maps;
};

// The end is left out: seeds 1 to 8.
INSTANTIATE_TEST_SUITE_P(Course, PeopleTest, testing::Range(1, 9));

TEST_P(PeopleTest, TheIdleAreWhomHomesWorkAndArmyLeave)
{
    std::string course;
    // Stops at the first wrong total, since later deeds would build on it.
    for (int step = 0; step < 400 && !HasFailure(); ++step)
    {
        // The newest deed stands first, so cutting at 80 characters drops the oldest.
        course = (Live() + (" " + course)).substr(0, 80);
        SCOPED_TRACE("last: " + course);
        ExpectTrueBooks();
    }
}

class MigrationTest : public MapFixture
{
};

TEST_F(MigrationTest, ComesFirstToTheCityThatHeLooksAt)
{
    constexpr int64_t second = 5;
    OwnedBuildings& owned = roles.mHaveHouserInfo;
    for (int64_t id = 1; id <= 8; ++id)
    {
        const auto house = std::make_shared<DataHaveBuildingInfo::House>();
        house->id = id;
        house->build_id = 6001;
        // Houses 1 to 4 belong to the city, 5 to 8 to the second one.
        house->barracksId = id <= 4 ? 0 : second;
        house->isHaveWay = true;
        house->moveToPeople = 4;
        owned.Add(house);
    }
    BuildGridManager::Instance().mQuadTree = std::make_shared<GridDataHandler>("Barracks", second);
    Migration::InitPeopleMoveToCity();
    // Nine people come, 3 to each of houses 5 to 7. House 8 gets none although it lies in the same
    // city, and 1 to 4 stay empty despite their lower ids.
    owned.mHouses->Each([](const DataHaveBuildingInfo::House& house)
                        { EXPECT_EQ(house.people_count, house.id >= 5 && house.id <= 7 ? 3 : 0) << house.id; });
}
