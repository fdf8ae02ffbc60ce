/*
 * Plays whole sieges and checks what they leave in the city: soldiers, residents, relations,
 * goods, saves and reports. SiegeTest sets up a house and a camp with known numbers, and Attack or
 * Defend starts a battle against the neighbour foe. The tests then let it run, kill chosen
 * soldiers or give up, and compare the city with the losses shown at the end. Several restart the
 * game to see that a result is saved, and settled once. The last ones follow armies on the march,
 * both hostile and friendly.
 */
#include "app/CityDriver.h"
#include "battle/campaigns/Campaigns.h"
#include "battle/siege/GlobalData.h"
#include "battle/siege/paths/PathfindingGridSetup.h"
#include "battle/siege/Settlement.h"
#include "city/economy/SoldierRolls.h"
#include "city/people/PeopleManager.h"
#include "city/works/Outskirts.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/UnitTables.h"
#include "engine/Random.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "records/online/CityManage.h"
#include "save/Holdings.h"
#include "save/Marches.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "tests/siege/SiegeFixture.h"

#include <fmt/ranges.h>

/// Whole sieges, and what they leave behind in a city with one house and one camp.
class SiegeTest : public SiegeFixture
{
protected:
    static constexpr int32_t infantry = 20001, residents = 100, camped = 90;

    SiegeTest()
    {
        house = CityDriver::Place(6001, {0, 0});
        camp = CityDriver::Place(22001, {6, 0});
        House().people_count = residents;
        Camp().currSoldierNum = camped;
        // Saved at once, because a restart in a test reads the save and would otherwise lose the
        // numbers set here.
        Owned().AddSaves(House());
        Owned().AddSaves(Camp());
    }

    static OwnedBuildings& Owned() { return RoleManager::Instance().mHaveHouserInfo; }
    // Looked up by id on each call, so that a test doesn't hold on to a building from before a
    // restart.
    DataHaveBuildingInfo::House& House() { return *Owned().mHouses->Get(house); }
    DataHaveBuildingInfo::Camp& Camp() { return *Owned().mInfantryCamps->Get(camp); }
    static int32_t Soldiers(SoldierRolls::Roll roll) { return SoldierRolls::GetUserSoldier(infantry, roll); }
    /// The number behind the first name in that text of the end panel.
    static int32_t Shown(const std::string& text)
    {
        const std::string lines = Read("CombatEndPanel/" + text);
        return std::stoi(lines.substr(lines.find(": ") + 2));
    }
    // Garrison must be called before, as the enemy's soldiers are loaded here. The men are also
    // trained, so that the city has someone to lose when the siege is settled.
    void Attack(int32_t count, int32_t flagHealth = 1000, int32_t wallHealth = 1000)
    {
        SoldierRolls::Train(infantry, count, SoldierRolls::InCity);
        SiegeRecord::Prepare(BattleType::Offensive, foe);
        SiegeRecord::LoadOwnSoldier(SiegeRecord::ownCity, SiegeRecord::Carried{{1, count}});
        SiegeRecord::LoadEmenySoldier(foe);
        Begin(flagHealth, wallHealth);
    }
    // Of those trained, 60 are infantry and 3 stand on the wall. They count as OutCity, while an
    // attack draws on InCity. The relation starts at 10, so the 50 expected after a defence is a
    // real change.
    void Defend()
    {
        SoldierRolls::Train(infantry, 60, SoldierRolls::OutCity);
        SoldierRolls::Train(20006, 3, SoldierRolls::OutCity);
        City().relationValue = 10;
        SiegeDriver::Defend(driver, foe);
    }

    int64_t house = 0, camp = 0;
};

TEST_F(SiegeTest, AnAttackThatTakesTheFlagMakesAVassalAndCostsItsDead)
{
    Garrison(6, 10);
    // Left over as if from an earlier siege; starting a new one has to clear it.
    SiegeRecord::Info().isWallEnd = true;
    Attack(40);
    EXPECT_FALSE(SiegeRecord::Info().isWallEnd);
    EXPECT_EQ(Read("PlaceInSoldierPanel/F_Timer1"), "40/40");
    EXPECT_EQ(Read("PlaceInSoldierPanel/F_Timer5"),
              fmt::format("步兵 {}", All(With<Ecs::Owner, Ecs::CInfantry>()).size()));
    EXPECT_EQ(All(With<Ecs::CWallSoldier>()).size(), 10);
    ASSERT_TRUE(Within(120, IsOver));
    driver.Step(0.5f);

    const int32_t dead = Shown("F_OwnLose");
    EXPECT_EQ(Read("CombatEndPanel/F_StateText"), "大获全胜");
    EXPECT_GT(dead, 0);
    // The same dead must be missing in three places: the roll of soldiers, the house and the camp.
    // With 5 dead these would be 35, 95 and 85.
    EXPECT_EQ(Soldiers(SoldierRolls::InCity), 40 - dead);
    EXPECT_EQ(House().people_count, residents - dead);
    EXPECT_EQ(Camp().currSoldierNum, camped - dead);
    EXPECT_EQ(City().infantry, 6 - Shown("F_EnemyLose"));
    EXPECT_THAT((std::array{City().relation, City().isTrade}), testing::ElementsAre(2, 1));
    EXPECT_GT(City().tributaryRes, 0);

    GoHome();
    // Loads the city again, so the losses and the new vassal must come from the save and not from
    // memory.
    driver.Restart();
    driver.EnterCity();
    EXPECT_EQ(Soldiers(SoldierRolls::InCity), 40 - dead);
    EXPECT_EQ(City().relation, 2);
}

TEST_F(SiegeTest, WhatTheAcademyHasStudiedStrengthensTheOwnSoldiersInEverySiege)
{
    constexpr int32_t sharpBlades = 302;
    RoleManager::Instance().mDataResearchSkills.Get(sharpBlades).layer = 10;
    Garrison(20);
    for (const bool attacks : {true, false})
    {
        attacks ? Attack(20) : Defend();
        for (const bool isOwn : {true, false})
        {
            const auto soldiers = All(With<Ecs::CInfantry>() | (isOwn ? With<Ecs::Owner>() : With<Ecs::Enemy>()));
            ASSERT_FALSE(soldiers.empty());
            // The own infantry has 42 and the foe's 30. The study thus adds 12 for the player's
            // side alone, whether he attacks or defends.
            EXPECT_FLOAT_EQ(entities.Get<Ecs::Unit>(soldiers[0]).Atk, isOwn ? 42 : 30);
        }
        GiveUp();
        GoHome();
    }
}

TEST_F(SiegeTest, EachLevelOfTheAcademysStudiesOfSoldiersIsFelt)
{
    Garrison(0);
    Attack(1);
    const auto figures = [&](int32_t study, int32_t layer)
    {
        RoleManager::Instance().AddSkillsBuffs(SiegeRecord::ownCity, {{study, layer}});
        const Entity soldier =
            AddEntityManager::LoadSoldierEntity(Kind::Mauler, INFANTRY, {}, AnimatoinDirEnum::Up, 1,
                                                static_cast<int32_t>(BattleType::Offensive), SiegeRecord::ownCity, 0);
        const Ecs::Unit& unit = entities.Get<Ecs::Unit>(soldier);
        const float pause = entities.Get<DynamicBuffer<Ecs::SkillData>>(soldier).at(0).cd;
        // Adds up all the figures that a study might raise, so one comparison serves for each of
        // them. The pause is subtracted because shorter is better: from 1 to 0.9 it lifts the sum
        // by 0.1.
        return unit.HP + unit.Atk + unit.Def + unit.Dodge + unit.Baf + unit.Speed - pause;
    };
    for (const study_skillProperty& study : study_skillAsset::Instance().ProList)
        for (int32_t layer = 1; study.enum_property != 0 && layer <= study.layer; ++layer)
            EXPECT_GT(figures(study.ID32(), layer), figures(study.ID32(), layer - 1)) << study.name << layer;
}

TEST_F(SiegeTest, WhoHasStudiedQuickBlowsStrikesMoreOften)
{
    constexpr int32_t quickBlows = 307;
    const auto countBlows = [&](int32_t layer)
    {
        RoleManager::Instance().mDataResearchSkills.Get(quickBlows).layer = layer;
        Garrison(0);
        // A million health keeps the wall standing through all 80 seconds, and the empty garrison
        // leaves nothing else to fight. Otherwise the count would depend on what falls when.
        Attack(10, 1000, 1'000'000);
        driver.Step(20); // to the wall
        // Drops the events of the march, so only the 60 seconds at the wall are counted. The sound
        // of a blow stands for the blow.
        driver.TakeEvents();
        driver.Step(60);
        const auto events = driver.TakeEvents();
        GiveUp();
        GoHome();
        return std::ranges::count_if(events, [](const std::string& event)
                                     { return event.find("BattleSoundEvent") != std::string::npos; });
    };
    const auto plain = countBlows(0), half = countBlows(5), all = countBlows(10);
    EXPECT_GT(plain, 0);
    EXPECT_GT(half, plain);
    EXPECT_GT(all, half);
}

TEST_F(SiegeTest, TheSoldiersOfEachCampFightAndNobodyPassesAWallThatStands)
{
    Garrison(0);
    for (const buildingProperty* camp : buildingAsset::Instance().GetList(BuildingType::Camp))
    {
        const int32_t soldier = camp->yield_res[0];
        if (soldier == Campaigns::wallSoldier) continue;
        SoldierRolls::Train(soldier, 20, SoldierRolls::InCity);
        Campaigns::Attack(foe, {{soldier, 20}}, {});
        driver.WaitFor("PlaceInSoldierPanel");
        driver.Step(60);
        EXPECT_FALSE(All(With<Ecs::Owner, Ecs::InitiativeActtcter>()).empty()) << soldier;
        // The flag may be damaged only once the wall is down. Either the wall has fallen, or the
        // flag must still have its full health.
        EXPECT_TRUE(Battle().cityWallHealth < 1 || Battle().StrongholdFlagHealth == Battle().StrongholdFlagMaxHealth)
            << soldier;
        GiveUp();
        GoHome();
    }
}

TEST_F(SiegeTest, AnAttackIsLostWithItsLastManAndSettledOnce)
{
    Garrison(30, 16);
    // Read before the attack, to show that a defeat leaves the relation unchanged.
    const int32_t goodwill = City().relationValue;
    Attack(4, 50'000, 50'000);
    ASSERT_TRUE(Within(90, IsOver));
    // Opens the end panel a second time, now claiming a victory. It must still tell of the defeat,
    // and the four dead must not be taken from the house twice.
    driver.Open("CombatEndPanel", {Settlement::won});
    driver.Step(0.5f);
    EXPECT_EQ(Read("CombatEndPanel/F_StateText"), "战败");
    EXPECT_EQ(Soldiers(SoldierRolls::InCity), 0);
    EXPECT_EQ(House().people_count, residents - 4);
    EXPECT_THAT((std::array{City().relation, City().relationValue}), testing::ElementsAre(0, goodwill));
}

TEST_F(SiegeTest, ADefenceIsWonWhenNoInvaderIsLeftToCome)
{
    // Limits those on the field to 10 a side, so that the rest wait in reserve. It has to be set
    // before Defend starts the siege.
    Battle().soldierCount = Battle().defSoldierCount = 10;
    Garrison(30);
    Garrison(8, 0, 106);
    Defend();
    EXPECT_EQ(All(With<Ecs::CWallSoldier>()).size(), 3);

    constexpr int32_t gems = 10039; // both cities sell them
    const int32_t gemsBefore = Holdings::Of(gems);
    const size_t waiting = GateWallUpdate::Instance().mEnemys.soldiers.size();
    RoleManager::Instance().mDataMarch.Add(106, MarchRecord::Attack);
    // With no travel time left, the second army arrives at once, while the first siege is running.
    RoleManager::Instance().mDataMarch.GetMarch(106)->totalTime = 0;
    driver.Step(3);
    // The army has 8 men, but some may already have gone from the reserve to the field, so only 4
    // more are asked for.
    EXPECT_GE(GateWallUpdate::Instance().mEnemys.soldiers.size(), waiting + 4) << "a second army joins";

    Kill(With<Ecs::Owner, Ecs::CInfantry>());
    driver.Step(5);
    EXPECT_EQ(All(With<Ecs::Owner, Ecs::CInfantry>()).size(), 10) << "no man of the wall replaces them";

    ASSERT_TRUE(Within(170, IsOver));
    driver.Step(0.5f);
    const int32_t dead = Shown("F_OwnLose");
    EXPECT_EQ(Read("CombatEndPanel/F_StateText"), "大获全胜");
    EXPECT_EQ(Soldiers(SoldierRolls::OutCity), 60 - dead);
    EXPECT_THAT(driver.TakeRequests(),
                testing::Contains(testing::HasSubstr(fmt::format(R"("num":{},"soldierId":20001)", 60 - dead))))
        << "other lords' besiegers meet those who are left";
    // At most, because dead covers only the first kind on the panel. Men of the wall who fell come
    // off the residents as well.
    EXPECT_LE(House().people_count, residents - dead);
    // Neither city's share is known beforehand, only the sum: 30 and 8 men set out, and those
    // shown as lost are missing from the 38.
    EXPECT_EQ(City().infantry + City(106).infantry, 38 - Shown("F_EnemyLose"));
    EXPECT_THAT((std::array{City().isConquer, City().relationValue}), testing::ElementsAre(0, 50));
    EXPECT_EQ(Holdings::Of(gems), gemsBefore + 200) << "the baggage of two armies";
}

TEST_F(SiegeTest, ADefenceThatIsGivenUpMakesThePlayerATributary)
{
    Defend();
    driver.Press("PlaceInSoldierPanel/F_BackBtn");
    EXPECT_FALSE(IsOver()) << "he is asked first";
    driver.Press("SecondTimeConfirmPanel/F_ConButton");
    // Opened straight after the answer, to see whether it gets in the way of the end panel.
    driver.Open("HaveSoldierPanel");
    ASSERT_TRUE(IsOver()) << "another window leaves the way home open";
    SceneManager::Instance().CloseWindos("UIPanel/QPH/HaveSoldierPanel");
    GoHome();
    EXPECT_THAT((std::array{City().isConquer, City().relationValue}), testing::ElementsAre(1, 50));
    EXPECT_FALSE(SiegeRecord::IsRunning());
}

TEST_F(SiegeTest, TheLevysDeadWereIdleAndThoseOfAnAllyLeaveTheirOwnCity)
{
    DataRoleInfo& role = *RoleManager::Instance().mRoleInfo;
    SiegeDriver::Defend(driver, foe);
    // Only 5 are idle, although 12 soldiers will be counted as dead. The loss must stop at 0 idle
    // people, cost the house 5 residents and leave the 20 workers alone.
    role.people = 5;
    role.worker = Camp().workers = 20;
    role.max_people = role.people + role.worker + role.soldier;
    Garrison(10, 0, 106); // those whom he has sent are still on his roll, and may fall in several sieges
    SiegeRecord::LoadOwnSoldier(106, SiegeRecord::Carried{{7, 30}});
    // The losses are written into the record by hand, by city and figure, so the settlement can be
    // checked without a fight. The ally has 10 men at home and 30 dead, which must end at 0 and
    // not at -20.
    SiegeRecord::Info().OwnerCityDict.at(SiegeRecord::ownCity)->SoldierLoseValue[INFANTRY] = 12;
    SiegeRecord::Info().OwnerCityDict.at(106)->SoldierLoseValue[SOLDIER20007] = 30;
    GiveUp();
    driver.Step(0.5f);
    EXPECT_EQ(House().people_count, residents - 5);
    EXPECT_THAT((std::array{role.people, role.worker, Camp().workers}), testing::ElementsAre(0, 20, 20))
        << "or no house would be guarded, and nobody could move in";
    EXPECT_EQ(City(106).infantry, 0);
}

TEST_F(SiegeTest, WhenTheTimeIsOverTheAttackerHasLost)
{
    Garrison(0);
    // One man against a million health on wall and flag, and no garrison to stop him: neither side
    // can decide the siege, so only the clock can end it.
    Attack(1, 1'000'000, 1'000'000);
    driver.Step(177);
    EXPECT_FALSE(IsOver());
    ASSERT_TRUE(Within(40, IsOver)); // long frames make each second a little longer
    EXPECT_EQ(Read("CombatEndPanel/F_StateText"), "战败");
    EXPECT_EQ(Read("CombatEndPanel/F_ReasonText"), "时间已到，城池没有攻下。");
}

TEST_F(SiegeTest, WhoLosesHearsThatASecondArmyMeetsFewerIfAnyFell)
{
    for (const size_t fallen : {0, 3})
    {
        Garrison(100);
        Attack(60);
        // Lets defenders come onto the field before any are killed. If fallen is 0, nobody may
        // have died by then either, since the reason is expected to be empty.
        driver.Step(6);
        Kill(With<Ecs::Enemy>(), fallen);
        GiveUp();
        driver.Step(0.5f);
        EXPECT_EQ(Read("CombatEndPanel/F_ReasonText"), fallen > 0 ? "他们一天只补回143名守军，再来一次更容易。" : "");
        GoHome();
    }
}

// How a running siege is broken off: the game is killed, it is restarted in the ordinary way, or
// another scene is loaded over it.
enum class WayOut
{
    Killed,
    Quit,
    OtherScene
};
// Runs the same test for chosen pairs of side and way out. The suite below names four of them, two
// for each side.
class UnfinishedSiegeTest : public SiegeTest, public testing::WithParamInterface<std::pair<BattleType, WayOut>>
{
};
INSTANTIATE_TEST_SUITE_P(Each, UnfinishedSiegeTest,
                         testing::Values(std::pair(BattleType::Offensive, WayOut::Killed),
                                         std::pair(BattleType::Defense, WayOut::Killed),
                                         std::pair(BattleType::Offensive, WayOut::Quit),
                                         std::pair(BattleType::Defense, WayOut::OtherScene)));

TEST_P(UnfinishedSiegeTest, IsSettledAsLostOnce)
{
    const auto [battleType, wayOut] = GetParam();
    const bool attacks = battleType == BattleType::Offensive;
    Garrison(100);
    // Enough men must be on the field together for the 21 who are to fall.
    Battle().soldierCount = 30;
    attacks ? Attack(60) : Defend();
    driver.Step(6);
    Kill(With<Ecs::Owner, Ecs::CInfantry>(), 21);
    Kill(With<Ecs::Enemy>(), 3);
    driver.Step(wayOut == WayOut::Killed ? 4.5f : 0.1f); // until the next save, or not
    if (wayOut == WayOut::Killed) driver.Kill();
    if (wayOut == WayOut::OtherScene)
    {
        ZLoadSceneManager::Instance().LoadScene(GP_City);
        driver.WaitFor("MainUIPanel");
    }
    else
    {
        driver.Restart();
        driver.EnterCity();
    }
    driver.WaitFor("SecondTimeConfirmPanel");
    EXPECT_THAT(Read("SecondTimeConfirmPanel/F_DescText"), testing::EndsWith("阵亡士兵：21"));
    // A second restart after the report. If the siege were settled again, 21 more soldiers and 3
    // more defenders would be missing, leaving 18 and 94 instead of the 39 and 97 below.
    driver.Restart();
    driver.EnterCity();

    EXPECT_FALSE(SiegeRecord::IsRunning());
    EXPECT_EQ(Soldiers(attacks ? SoldierRolls::InCity : SoldierRolls::OutCity), 39);
    EXPECT_EQ(Camp().currSoldierNum, camped - 1);
    EXPECT_EQ(City().infantry, 97);
    EXPECT_THAT((std::array{City().relation, City().isConquer}), testing::ElementsAre(0, attacks ? 0 : 1));
}

TEST_F(SiegeTest, AnotherPlayerKeepsHisWholeIdAndIsReportedToTheServer)
{
    // Larger than 32 bits can hold. Cut short it would become 705032827, and the report below
    // would carry the wrong uid.
    constexpr int64_t other = 5'000'000'123;
    SoldierRolls::Train(infantry, 5, SoldierRolls::InCity);
    SiegeRecord::Prepare(BattleType::Offensive, SiegeRecord::ownCity, 1).playerUseId = other;
    SiegeRecord::LoadPlayerOwnSoldier(CityManage::Instance().mUserData.uid, 0, {{infantry, 5}});
    // INT32_MAX men would be far too many to create one by one, so the reserve has to stop at
    // mostInReserve.
    SiegeRecord::LoadPlayerEmenySoldier(other, 0, {{infantry, INT32_MAX}, {20006, 1}, {7, 7}});
    Begin();
    EXPECT_LE(GateWallUpdate::Instance().mEnemys.soldiers.size(), GateWallUpdate::mostInReserve);
    driver.Step(1);
    // The man of the wall goes first and by himself, so the two who follow are sure to be of
    // another kind. The report then lists one and two.
    Kill(With<Ecs::Enemy, Ecs::CWallSoldier>());
    Kill(With<Ecs::Enemy>(), 2);
    Kill(With<Ecs::Owner>());
    driver.Step(0.5f);
    EXPECT_THAT(
        fmt::format("{}", fmt::join(driver.TakeRequests(), "")),
        testing::HasSubstr(R"([{"num":1,"soldierId":20006},{"num":2,"soldierId":20007}],"uid":5000000123,"win":2)"));
    EXPECT_EQ(Soldiers(SoldierRolls::InCity), 0);
}

TEST_F(SiegeFixture, TheSameSeedGivesTheSameSiege)
{
    const auto fight = [this](uint32_t seed)
    {
        constexpr float frame = 1.0f / 32; // adds up without rounding, whenever the siege begins
        Garrison(40, 10);
        // After Garrison, which sets archers and catapults to zero. All of this is set again for
        // each fight, because the fight before has cost men.
        City().archer = 20;
        City().ballista = 2;
        Battle().soldierCount = Battle().defSoldierCount = 20;
        SiegeRecord::Prepare(BattleType::Offensive, foe);
        SiegeRecord::LoadOwnSoldier(SiegeRecord::ownCity, SiegeRecord::Carried{{1, 20}, {2, 20}, {3, 20}, {5, 2}});
        SiegeRecord::LoadEmenySoldier(foe);
        SiegeRecord::Begin(1, 9000, 9000);
        // The city draws chances as long as it is shown.
        while (!GateWallUpdate::FindInstance())
        {
            // How many frames the change of scene takes may differ. Seeding before each of them
            // makes the last one, in which the siege begins, start from the same state.
            Random::Seed(seed);
            driver.Step(frame);
        }
        Battle().Seed(seed);
        for (float seconds = 0; seconds < 25; seconds += frame) driver.Step(frame);

        std::string field = std::to_string(Battle().cityWallHealth);
        // fmt writes a float with as many digits as it takes to read the same value back, so even
        // the smallest difference in place or health shows in the text.
        entities.Each<Ecs::Position, Ecs::Unit>([&](Entity, const Ecs::Position& at, const Ecs::Unit& unit)
                                                { field += fmt::format(" {},{}:{}", at.x, at.y, unit.HP); });
        // Without losses there would have been no real fight, and two equal fields would prove
        // little.
        EXPECT_GT(SiegeRecord::Lost(SiegeRecord::Info().OwnerCityDict), 0);
        GiveUp();
        GoHome();
        return field;
    };
    const std::string first = fight(7);
    EXPECT_EQ(fight(7), first);
    EXPECT_NE(fight(8), first);
}

TEST_F(SiegeTest, InPeaceTheFieldIsEmptyAndItsMarkersStandOnOpenGround)
{
    Outskirts::GoOutside();
    driver.WaitFor("OutsideTheCityPanel");
    EXPECT_THAT(All(With<Ecs::InitiativeActtcter>()), testing::IsEmpty());

    // A copy, since more goals are added below and the list in Battle() must stay as it is.
    std::vector<Vector2> goals = Battle().cityWallOutPosList;
    EXPECT_EQ(goals.size(), All(With<Ecs::CCityWall>()).size());
    goals.insert(goals.end(), Battle().catapultMovePositions.begin(), Battle().catapultMovePositions.end());
    goals.insert(goals.end(),
                 {Battle().StrongholdFlagPosition.Flat(), Battle().mDefendMovePoint.Flat(), Battle().mDefendBornPoint});
    Grid<GridNode>& grid = *PathfindingGridSetup::FindGrid();
    for (const auto& start : Battle().BornAtPoints)
        for (const Vector2 goal : goals)
            EXPECT_FALSE(PathfindingGridSetup::Instance()
                             .FindPath(grid.GetXY(start->WorldPosition().Flat()), grid.GetXY(goal))
                             .empty());
    EXPECT_FALSE(grid.GetGridObject(grid.GetXY({-1.6f, 3.4f}))->IsWalkable()) << "the wall";
}

// ---- Armies on their way

TEST_F(SiegeTest, OnlyAHostileNeighbourSetsOutAndHisArmyWaitsForAnAnswer)
{
    MarchRecord& marches = RoleManager::Instance().mDataMarch;
    // Four neighbours around the limit: foe with 5 sets out, while 106 with 6 does not. 107 stays
    // at home even with 0, because isConquer is set, and so does 101 with its relation at 0.
    City(101).relation = City(101).relationValue = 0;
    City().relationValue = 5;
    City(106).relationValue = 6;
    City(107).relationValue = 0;
    City(107).isConquer = 1;
    // Calls the update directly, without frames of the game. After so many calls there must still
    // be just one march.
    for (int frame = 0; frame < 200'000; ++frame) GlobalData::Instance().OnUpdate();
    ASSERT_EQ(marches->mMarchs.size(), 1);
    ASSERT_TRUE(marches.IsHave(foe));

    driver.TakeEvents();
    // Ends the march at once. The event carries the city, and a second later the save must name it
    // too, so the question is still there after the game is closed.
    marches.EndTime(marches.GetMarch(foe));
    driver.Step(0.2f);
    EXPECT_THAT(driver.TakeEvents(), testing::Contains(R"({"MarchEndBeginAttackPlaneEvent":[111]})"));
    CityInvade saved;
    driver.Step(1);
    ASSERT_TRUE(saved.ReadFile(RoleManager::GetSaveUid()));
    EXPECT_EQ(saved.cityId, foe);
}

TEST_F(SiegeTest, AFriendSendsAidOnceAndThinksLessOfThePlayer)
{
    const auto ask = [&]
    {
        PlayerManager::Send("CityDataAidEvent", {std::make_shared<const DataAid::Aid>(DataAid::Aid{foe})});
        driver.Step(0.2f);
        return RoleManager::Instance().mDataMarch.GetMarch(foe);
    };
    // Two refusals with different reasons: no soldiers to send, and then 700 soldiers but too
    // little goodwill. In neither case may a march appear.
    for (const int32_t soldiers : {0, 700})
    {
        Garrison(soldiers);
        EXPECT_FALSE(ask());
        const char* reason = soldiers > 0 ? "货物吧。" : "拒绝出兵。";
        const auto isTold = [&]
        { return WindowControls::IsShown("NormalTips/S_Text") && Read("NormalTips/S_Text").ends_with(reason); };
        // Waits up to 20 seconds, as the message need not be on show straight after the request.
        EXPECT_TRUE(Within(20, isTold)) << reason;
    }
    City().relationValue = 100;
    // Asked twice on purpose. The second request must change nothing: still 250 men, and goodwill
    // down from 100 to 90, not to 80.
    ask();
    const auto march = ask();
    ASSERT_TRUE(march);
    EXPECT_TRUE(march->carrySoldier == (SiegeRecord::Carried{{7, 250}}));
    EXPECT_EQ(City().relationValue, 90);

    // Places the helpers anew, then counts the figures of their kind within 1.5 of the camp. Other
    // soldiers of that kind further off don't count.
    const auto camped = [&]
    {
        size_t figures = 0;
        PeopleManager::Instance().InitAidSoldierPos();
        entities.Each<Ecs::CAnimationData, Ecs::Position>(
            [&](Entity, const auto& data, const Ecs::Position& at)
            { figures += data.animatoinEnum == SOLDIER20007 && (at.Flat() - march->pos).Length() <= 1.5f; });
        return figures;
    };
    EXPECT_EQ(camped(), 0) << "they are still on their way";
    march->isArrive = true;
    // The 250 men are shown by 5 figures, and only once the march has arrived.
    EXPECT_EQ(camped(), 5);
}
