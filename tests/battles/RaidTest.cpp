/*
 * Tests raids on the player's town and the guards and animals around it. A raid is on while the
 * neighbour's record has isstart set; the tests either provoke one through the relation or raise
 * the flag and load it with ResumeRaid. They give it 7 seconds before reading its soldiers through
 * Invaders, and IsOverWithin waits for the flag to drop. The last two tests start no raid and
 * watch residents and units instead.
 */
#include "app/CityDriver.h"
#include "battle/raids/Raids.h"
#include "city/works/Garrisons.h"
#include "records/saves/CityLife.h"
#include "records/saves/Neighbours.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"
#include "tests/battles/BattleFixture.h"

class RaidTest : public BattleFixture
{
protected:
    static constexpr int32_t neighbour = 102;

    static CityInvData::CityInv& Raid() { return RoleManager::Instance().mCityInvData->GetCity(neighbour); }
    // The call to at throws when the list is empty, so a raid must be loaded before this is used.
    static std::vector<Handle<Unit>>& Invaders() { return Raids::Instance().InvaderSoldierDataList.at(0)->unitlist; }
    RaidTest() { Play({"enter", "rich"}); }

    /// One that was under way when the player left.
    void ResumeRaid()
    {
        Raid().isstart = true;
        Raids::Instance().LoadWarInvader();
        Play({"wait CityInvaderHintPanel", "close CityInvaderHintPanel"});
    }
    bool IsOverWithin(float seconds)
    {
        return Until([] { return !Raid().isstart; }, seconds);
    }
};

TEST_F(RaidTest, OnlyHatredBringsOneAndItOutlastsARestart)
{
    Play({"relation 102 20", "relation 103 21", "relation 104 0"});
    RoleManager::Instance().mCityInvData->GetCity(104).time = Server::Now() - 35'000;
    Play({"step 30", "wait CityInvaderHintPanel", "expect CityInvaderHintPanel/F_NameLvText 长安", "step 7"});
    EXPECT_EQ(Raids::Instance().InvaderSoldierDataList.size(), 1u);
    EXPECT_EQ(Invaders().size(), 10u);

    Play({"restart", "enter", "wait CityInvaderHintPanel", "step 7"});
    EXPECT_EQ(Invaders().size(), 10u);
}

TEST_F(RaidTest, EnoughGuardsBeatItOffWithoutAWordToTheServer)
{
    for (const int32_t i : {-4, 0, 4})
        Garrisons::Instance().GetGateWallSData(CityDriver::Place(5001, {i, -4})).slodiernum = GateWallSData::most;
    driver.Step(30); // they come one by one
    ResumeRaid();
    driver.Step(7);
    // A copy of the handles, so the check does not depend on what the raid does to its own list. A
    // handle that has gone empty counts as beaten, like a dead unit.
    const std::vector<Handle<Unit>> wave = Invaders();
    driver.TakeRequests();
    ASSERT_TRUE(
        Until([&] { return std::ranges::all_of(wave, [](const auto& unit) { return !unit || unit->IsDead(); }); }, 90));
    EXPECT_TRUE(IsOverWithin(6));
    EXPECT_FALSE(UnitsOf(EBattleCamp::A).empty());
    // Covers what was sent since the requests were taken before the fight. Each also passes on an
    // empty list.
    EXPECT_THAT(driver.TakeRequests(), testing::Each(testing::Not(testing::ContainsRegex("C2[MW]_"))));
}

TEST_F(RaidTest, UnopposedItCrossesTheTownAndLeavesAgain)
{
    ResumeRaid();
    driver.Step(7);
    const Handle<Unit> first = Invaders().front();
    ASSERT_TRUE(Until([&] { return first->Pos().Length() < 4; }, 90));
    EXPECT_TRUE(IsOverWithin(120));
    // The handle turns false once its unit is gone, so the soldier was removed and not left
    // standing.
    EXPECT_FALSE(first);
}

TEST_F(RaidTest, BeastsKillNobodyWhereTheyMeetAGatesGuards)
{
    std::vector<std::shared_ptr<DataHaveBuildingInfo::House>> houses;
    for (const int32_t i : {54, 57, 60, 63})
        houses.push_back(RoleManager::Instance().mHaveHouserInfo.mHouses->Get(CityDriver::Place(6001, {i, -42})));
    const auto killedInAMinute = [&]
    {
        constexpr int32_t residents = 4;
        // Refilled on each call, so the minute with the guard is not blamed for earlier losses.
        // Houses are counted, not people: 4, 3, 4 and 2 residents left give 2.
        for (const auto& house : houses) house->people_count = residents;
        driver.Step(61);
        return std::ranges::count_if(houses, [](const auto& house) { return house->people_count < residents; });
    };
    EXPECT_GT(killedInAMinute(), 0);
    CityDriver::Place(5001, {52, -42});
    driver.Step(21); // the guard takes his post
    EXPECT_EQ(killedInAMinute(), 0);
}

TEST_F(RaidTest, FallenGuardsAreNotReplacedButWildAnimalsAre)
{
    // Both wall and gateWall point to the same object, so the fields set next reach the record
    // too.
    const auto wall = RoleManager::Instance().mWonders->gateWall = std::make_shared<DataWonders::Wonders>();
    wall->id = 4623;
    wall->isFinish = true;
    CityDriver::Place(5001, {40, -60});
    driver.Step(21);
    const std::vector<Unit*> guards = UnitsOf(EBattleCamp::A), animals = UnitsOf(EBattleCamp::B);
    ASSERT_EQ(guards.size(), 2u) << "on the great wall, and on the gate, which nobody looks at";
    ASSERT_EQ(animals.size(), 2u);
    // Both guards and one of the two animals are struck; 41 seconds later no guard may be there,
    // but two animals again.
    for (Unit* unit : {guards[0], guards[1], animals[0]}) unit->CityDamage(1000);
    driver.Step(41);
    EXPECT_TRUE(UnitsOf(EBattleCamp::A).empty());
    EXPECT_EQ(UnitsOf(EBattleCamp::B).size(), 2u);
}
