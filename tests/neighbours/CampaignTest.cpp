/*
 * Plays sieges from both sides: first through the panels of the game, with soldiers picked,
 * invaders answered and losses taken, then on the server alone, where merit, limits and the
 * notices of the dead are counted. In the first part a test changes the records, presses buttons
 * and steps the time, for answers come only as frames pass. The commands given to Run let the
 * server refuse, delay or cut the line, to show that nothing is paid or buried twice.
 */
#include "battle/siege/BattleManager.h"
#include "battle/siege/GlobalData.h"
#include "battle/siege/SiegeRecord.h"
#include "city/economy/CityAffairs.h"
#include "city/economy/SoldierRolls.h"
#include "city/works/Outskirts.h"
#include "engine/time/Time.h"
#include "protocol/C2F_PlayerTechnologyData.h"
#include "protocol/C2F_SendCityWarClearData.h"
#include "protocol/C2F_SendCityWarEndData.h"
#include "protocol/C2F_SendCityWarSoldier.h"
#include "protocol/C2F_SendWarCitySoldierTechnologyData.h"
#include "protocol/C2F_SlgMailDatas.h"
#include "protocol/G2C_SendShowTips.h"
#include "records/saves/Roads.h"
#include "save/Marches.h"
#include "server/frame/Purse.h"
#include "tests/neighbours/NeighbourPlay.h"
#include "tests/server/ServerFixture.h"

class CampaignTest : public NeighbourPlay
{
protected:
    static constexpr int32_t infantry = 20001, guards = 20006;

    CampaignTest()
    {
        // The counts below start from these: 300 infantry and 20 guards, none of them posted on
        // the wall.
        SoldierRolls::Train(infantry, 300, SoldierRolls::InCity);
        SoldierRolls::Train(guards, 20, SoldierRolls::InCity);
    }
    // Moves that many out of the stack: from the city's soldiers into the army, or from a place in
    // the army back to the city.
    void Pick(const std::string& stack, int32_t count)
    {
        Press(stack);
        driver.Type("BeltSoldierPanel/Input", std::to_string(count));
        Press("BeltSoldierPanel/F_ConfirmButton");
    }
    static int64_t Brought(const StrongholdInfo::Side& side, int64_t key)
    {
        // An army that isn't there counts as nobody, for at() would throw on a missing key.
        return side.contains(key) ? SiegeRecord::Brought({{key, side.at(key)}}) : 0;
    }
    void Invade()
    {
        // A low relation again each time, so a bribe shows as the same rise in every round.
        City(changAn).data.relationValue = 3;
        GlobalData::Instance().SetInvader(changAn);
        GlobalData::GetCiytInvade();
    }
    static bool IsInvaderWaiting()
    {
        // Asking opens the panel again if an invader still stands at the gates, so an answered one
        // must leave nothing behind.
        GlobalData::GetCiytInvade();
        return IsShown("CiytInvadeConfirmPanel");
    }
};

TEST_F(CampaignTest, AnAttackTakesWhoWasPickedAndTheAlliesWhoWereTicked)
{
    City(changAn).data.isTrade = 1;
    City(changAn).data.relationValue = 50;
    for (const int32_t ally : {luoYang, yangZhou}) Roles().mDataMarch.Add(ally, MarchRecord::Aid, {{7, 40}});
    driver.Open("ExpeditionCityPanel", {changAn});
    EXPECT_FALSE(IsShown("ExpeditionCityPanel/F_SoldierImage[1]")) << "the guards stay on the wall";
    // With nobody picked the attack must not begin.
    Pick("ExpeditionCityPanel/F_SoldierImage[0]", 0);
    Press("ExpeditionCityPanel/F_AttButton");
    ASSERT_FALSE(SiegeRecord::IsRunning());

    Pick("ExpeditionCityPanel/F_SoldierImage[0]", 300);
    Pick("ExpeditionCityPanel/F_GrooveImage[0]", 50);
    // The second ally is ticked and the first is not, so of the two aids of 40 only that of
    // yangZhou comes along.
    Press("ExpeditionCityPanel/F_CityItem[1]/S_Toggle");
    Press("ExpeditionCityPanel/F_AttButton");
    const StrongholdInfo& siege = SiegeRecord::Info();
    // 300 were picked and 50 of them put back.
    EXPECT_EQ(Brought(siege.OwnerCityDict, own), 250);
    EXPECT_EQ(Brought(siege.OwnerCityDict, luoYang), 0);
    EXPECT_EQ(Brought(siege.OwnerCityDict, yangZhou), 40);
    EXPECT_EQ(City(changAn).data.isTrade, 0);
    // The attack costs 3 to 5 points of the 50, and the trade with them.
    EXPECT_THAT(City(changAn).data.relationValue, testing::AllOf(testing::Ge(45), testing::Le(47)));
    driver.WaitFor("PlaceInSoldierPanel");
}

TEST_F(CampaignTest, AnInvaderTakesOneAnswer)
{
    const DataCitys::City& city = City(changAn).data;
    const int32_t gold = Gold();
    Invade();
    // The bribe counts only when the server has taken the gold: refused, it leaves the relation at
    // 3 and the question open.
    Run("server refuse C2G_MinusGold");
    Press("CiytInvadeConfirmPanel/F_BriberyButton");
    EXPECT_EQ(city.relationValue, 3);

    Run("server refuse C2G_MinusGold 0");
    Run("server delay 3");
    // All four answers fall into the three seconds before the server replies. The first one holds:
    // one payment of 3000, the relation up from 3 to 43, and neither surrender nor siege.
    for (const char* answer : {"F_BriberyButton", "F_BriberyButton", "F_SurrenderButton", "F_ConfirmButton"})
        Press(std::string("CiytInvadeConfirmPanel/") + answer);
    driver.Step(4);
    EXPECT_EQ(std::tuple(city.relationValue, city.isConquer, gold - Gold()), std::tuple(43, 0, 3000));
    EXPECT_FALSE(IsInvaderWaiting() || SiegeRecord::IsRunning());

    Invade();
    Press("CiytInvadeConfirmPanel/F_BriberyButton");
    // The line goes while the payment is under way. Invade had set the relation back to 3, so it
    // ends at 43 again, and the gold is down by two bribes since the start, 6000 and not 9000.
    Run("server cut");
    Run("server delay 0");
    driver.Step(15);
    EXPECT_EQ(std::tuple(city.relationValue, gold - Gold()), std::tuple(43, 6000))
        << "it is taken when the line is back";
    EXPECT_FALSE(IsInvaderWaiting());

    Invade();
    Press("CiytInvadeConfirmPanel/F_SurrenderButton");
    EXPECT_EQ(city.isConquer, 1);
    EXPECT_FALSE(IsInvaderWaiting());
}

TEST_F(CampaignTest, ADefenceHasTheCitysWallsAndTheAidThatHasArrived)
{
    for (const int32_t ally : {luoYang, yangZhou}) Roles().mDataMarch.Add(ally, MarchRecord::Aid, {{7, 40}});
    // The other ally's 40 are still on the road and must not be counted.
    Roles().mDataMarch.GetMarch(luoYang)->isArrive = true;
    Roles().mDataCityWall->mCityWalls.emplace_back().hp = 25'000'000;
    // Left as if from an attack; the defence has to set it back to 0.
    SiegeRecord::Info().playerType = 1;
    Invade();
    driver.Press("CiytInvadeConfirmPanel/F_ConfirmButton");
    // These are 10'000 and the 40 of the ally who has arrived; with both allies it would be
    // 10'080.
    EXPECT_EQ(SiegeRecord::Brought(SiegeRecord::Info().OwnerCityDict), 10'040) << "no guard is posted";
    EXPECT_EQ(SiegeRecord::Sum(SiegeRecord::Info().OwnerCityDict, &CombatCitySoldier::SoldierTotalValue).size(), 1)
        << "the ally's infantry, too";
    // Posted after the siege was opened, and still counted: the sum rises by another 10'000.
    SoldierRolls::Train(guards, 1, SoldierRolls::OutCity);
    EXPECT_EQ(SiegeRecord::Brought(SiegeRecord::Info().OwnerCityDict), 20'040);
    EXPECT_EQ(SiegeRecord::Info().playerType, 0);
    EXPECT_GT(BattleManager::Instance().cityWallHealth, 25'000'000);
    EXPECT_EQ(BattleManager::Instance().cityWallMaxHealth, 20'000'000);
    driver.WaitFor("PlaceInSoldierPanel");
}

TEST_F(CampaignTest, AnArmyThatFindsThePlayerBeforeHisWallsIsFoughtThere)
{
    Outskirts::GoOutside();
    driver.WaitFor("OutsideTheCityPanel");
    Roles().mDataMarch.Add(changAn, MarchRecord::Attack);
    // With no way left to go, the army arrives as soon as time moves on.
    Roles().mDataMarch.GetMarch(changAn)->totalTime = 0;
    driver.WaitFor("CiytInvadeConfirmPanel");
    Press("CiytInvadeConfirmPanel/F_ConfirmButton");
    driver.WaitFor("PlaceInSoldierPanel");
    EXPECT_FALSE(IsShown("OutsideTheCityPanel")) << "its buttons would lead out of the siege";
    EXPECT_TRUE(SiegeRecord::IsRunning());
}

TEST_F(CampaignTest, AnotherPlayerIsAttackedByHisWholeId)
{
    // More than 32 bits can hold: cut short it would become 705'032'705, another player.
    constexpr int64_t far = 5'000'000'001;
    driver.Open("ExpeditionSoldierPanel", {far});
    Pick("ExpeditionSoldierPanel/F_SoldierImage[0]", 120);
    Press("ExpeditionSoldierPanel/F_AttButton");
    ASSERT_FALSE(SiegeRecord::IsRunning()) << "the server knows no such player";

    // The siege begins with this reply and not with the button. A wall below zero must still leave
    // a maximum above it.
    Run(R"(push F2C_SendWarCitySoldierTechnologyData {"soldiers":[{"soldierId":20001,"num":70}],"greatwallHp":-5})");
    driver.WaitFor("PlaceInSoldierPanel");
    EXPECT_EQ(Brought(SiegeRecord::Info().EnemyCityDict, far), 70);
    EXPECT_EQ(Brought(SiegeRecord::Info().OwnerCityDict, driver.Player().id), 120);
    EXPECT_EQ(BattleManager::Instance().cityWallMaxHealth, 10'000'000);
}

TEST_F(CampaignTest, SoldiersArePostedDisbandedAndMourned)
{
    auto& camp = dynamic_cast<DataHaveBuildingInfo::Camp&>(*Roles().mHaveHouserInfo.GetBuilding(Build(22001, {-2, 0})));
    camp.currSoldierNum = 10;
    driver.Open("DeploymentSoldierPanel");
    Press("DeploymentSoldierPanel/F_SoldierImage[0]");
    driver.Type("SoldierAllocationsPanel/Input", "100");
    Press("SoldierAllocationsPanel/F_ConfirmButton");
    EXPECT_TRUE(IsShown("DeploymentSoldierPanel/F_GrooveImage[0]"));
    Run("close DeploymentSoldierPanel");
    // The posting is reported when the panel closes, as the whole number on the wall and not as
    // the change.
    EXPECT_THAT(driver.TakeRequests(), testing::Contains(testing::HasSubstr(R"({"num":100,"soldierId":20001})")));

    driver.Open("DeploymentSoldierPanel");
    Press("DeploymentSoldierPanel/F_GrooveImage[0]");
    // Pressed on a posted stack the number is taken off: 100 less 30 leaves the 70 reported below.
    driver.Type("SoldierAllocationsPanel/Input", "30");
    Press("SoldierAllocationsPanel/F_ConfirmButton");
    Run("close DeploymentSoldierPanel");
    EXPECT_THAT(driver.TakeRequests(), testing::Contains(testing::HasSubstr(R"({"num":70,"soldierId":20001})")));
    // The requests were taken just before, so the 70 found next must have been sent anew after the
    // line came back.
    Run("server cut");
    driver.Step(5);
    EXPECT_THAT(driver.TakeRequests(), testing::Contains(testing::HasSubstr(R"({"num":70,"soldierId":20001})")))
        << "the last report may have been lost";

    driver.Open("HaveSoldierPanel");
    // A long press shows the description, and letting go must not count as a click too.
    driver.Hold("HaveSoldierPanel/F_SoldierItem[0]/S_SoldierButton", 0.5f);
    driver.Step(0.5f);
    EXPECT_FALSE(IsShown("BarToolPanel")) << "he has only read about them";
    Press("HaveSoldierPanel/F_SoldierItem[0]/S_SoldierButton");
    driver.Type("BarToolPanel/Input", "45");
    Press("BarToolPanel/F_YesBtn");
    EXPECT_EQ(Read("HaveSoldierPanel/F_SoldierItem[0]/S_Text"), "255");
    EXPECT_EQ(camp.currSoldierNum, 8);

    // There must be people in a house for the fallen to be struck off.
    Roles().mHaveHouserInfo.mHouses->Get(Build(6001, {-5, -6}))->people_count = 5;
    const int32_t people = Roles().mRoleInfo->people;
    const int64_t uid = CityManage::Instance().mUserData.uid;
    const Kestrum::combat_settlement_resp end{
        .ownIfnos = {{.userId = uid, .dieSoldiers = {{infantry, 3}}},
                     {.userId = uid + (int64_t{1} << 32), .dieSoldiers = {{infantry, INT32_MAX}}}}};
    driver.Open("PlayerCombatEndPanel", {end});
    EXPECT_EQ(std::tuple(camp.currSoldierNum, people - Roles().mRoleInfo->people), std::tuple(0, 3));
    // The game stands still while the result is shown and must run again once it is closed.
    EXPECT_EQ(Time::Scale(), 0);
    driver.Press("PlayerCombatEndPanel/F_Back");
    EXPECT_EQ(Time::Scale(), 1);
}

TEST_F(CampaignTest, ANewWallIsReportedOnceItStands)
{
    driver.Step(3);
    // Throws away what was sent so far, so that the count below covers the new wall alone.
    driver.TakeRequests();
    // Five pieces set one after another make one report with the sum, not five reports.
    for (int32_t i = 4; i < 9; ++i) CityDriver::Place(5005, {i, 4});
    driver.Step(3);
    EXPECT_THAT(driver.TakeRequests(),
                testing::Contains(testing::ContainsRegex("C2F_PlayerTechnologyData.*greatwallHp.:45000")).Times(1));
}

TEST_F(CampaignTest, WhoFallsWhileTheCityReportsAnotherIsBuriedOnce)
{
    SoldierRolls::Transfer(infantry, 300, SoldierRolls::InCity, SoldierRolls::OutCity);
    // The server has to know who stands on the wall before it can count the dead among them.
    CityAffairs::SendCityTechnology();
    driver.Step(1);
    const int64_t uid = driver.Player().id;
    const auto besiege = [&](const std::string& name)
    {
        // Beginners may not besiege, so the attacker is raised first.
        driver.Server().realm.Do([&other = driver.Other(name).Player()] { Server::Enrich(other, 45); });
        EXPECT_EQ(driver.Other(name).Ask(C2F_SendWarCitySoldierTechnologyData{.uid = uid}).error, 0);
    };
    const auto kill = [&](const std::string& name, int32_t num)
    { driver.Other(name).Ask(C2F_SendCityWarEndData{.uid = uid, .soldiers = {{infantry, num}}, .win = 1}); };
    int32_t left = 300;
    // First the city stays open throughout, then the game is closed before the server's answer
    // reaches it.
    for (const bool endsBeforeTheAnswer : {false, true})
    {
        driver.SkipHours(24); // he is besieged three times a day at most
        besiege("王安");
        besiege("李白");
        driver.SkipHours(0.1);
        kill("王安", 10); // one in ten is dead
        if (endsBeforeTheAnswer)
        {
            // The answers are held back five seconds and the game is closed after one, so it can't
            // know whether its report arrived. The same dead may be told again and must not be
            // struck off twice.
            driver.Server().SetDelay(5);
            driver.Step(1);
            driver.Restart();
            driver.Server().SetDelay(0);
        }
        kill("李白", 10);
        if (endsBeforeTheAnswer) driver.EnterCity();
        driver.Step(2);
        besiege("王安");
        driver.SkipHours(0.1);
        kill("王安", 200);
        driver.Step(2);
        // Started afresh, so the count comes from what was saved and told and not from what was
        // still in memory.
        driver.Restart();
        driver.EnterCity();
        driver.Step(2);
        // One in ten of 10, 10 and 200 dies: 1, 1 and 20 make 22, so 278 are left after the first
        // round and 256 after the second.
        EXPECT_EQ(SoldierRolls::GetUserSoldier(infantry, SoldierRolls::OutCity), left -= 22) << endsBeforeTheAnswer;
    }
}

namespace Server
{
using CityWarTest = ServerFixture;

TEST_F(CityWarTest, TheDefenderHearsOfHisDeadUntilHeHasStruckThemOff)
{
    Guest& attacker = Join();
    const int64_t uid = Join("李四").Player().id;
    Join("李四").Ask(C2F_PlayerTechnologyData{.soldiers = {{20001, 80}}, .bannerHp = 7});
    // The defender has nobody of the second kind, so these 3 bring neither dead nor merit.
    C2F_SendCityWarEndData end{.uid = uid, .soldiers = {{20007, 30}, {20008, 3}}, .win = 1};
    EXPECT_NE(attacker.Ask(C2F_SendWarCitySoldierTechnologyData{.uid = uid}).error, 0) << "beginners";
    EXPECT_NE(attacker.Ask(end).error, 0) << "there was no siege";

    for (Guest* each : {&attacker, &Join("李四")}) Do([&] { Enrich(each->Player(), 45); });
    // He is away during the sieges, so his losses have to wait for him on the server.
    Leave("李四");
    const int32_t merit = attacker.Player().profile->exploit;
    // Of the 80 reported 30 fall at first; the 500 claimed next are cut to the 50 that are left.
    for (const int32_t num : {30, 500})
    {
        EXPECT_EQ(attacker.Ask(C2F_SendWarCitySoldierTechnologyData{.uid = uid}).bannerHp, 7);
        end.soldiers[0].num = num;
        EXPECT_EQ(attacker.Ask(end).error, 0);
    }
    // A quarter of the fallen, rounded down each time: 7 for 30 and 12 for 50.
    EXPECT_EQ(attacker.Player().profile->exploit - merit, 19) << "for the fallen";
    EXPECT_EQ(attacker.Take<G2C_SendShowTips>().back().content, "{0}名守军倒下，军功+{1}。\n 50\n 12");
    // The letters and the notices have to outlast a restart of the server.
    Restart();
    EXPECT_EQ(Join("李四").Ask(C2F_SlgMailDatas{.index = 1}).datas.size(), 2u) << "who it was, each time";
    const auto notices = Join("李四").Take<C2F_SendCityWarSoldier>();
    ASSERT_EQ(notices.size(), 1u);
    const auto& fallen = notices[0].soldiers;
    ASSERT_EQ(fallen.size(), 2u);
    EXPECT_EQ(std::pair(fallen[0].num, fallen[1].num), std::pair(3, 5)) << "nine in ten recover";
    // Only the second entry is struck off, by its number. Saying so twice must not take the first
    // one with it.
    for (int i = 0; i < 2; ++i) Join("李四").Ask(C2F_SendCityWarClearData{.number = fallen[1].number});
    Restart();
    EXPECT_EQ(Join("李四").Take<C2F_SendCityWarSoldier>().at(0).soldiers, std::vector{fallen[0]});
    // Without a number the whole list is cleared.
    Join("李四").Ask(C2F_SendCityWarClearData{}); // as earlier versions do
    Restart();
    EXPECT_TRUE(Join("李四").Take<C2F_SendCityWarSoldier>().empty());
}

TEST_F(CityWarTest, ALordIsBesiegedThreeTimesADayAtMost)
{
    Guest &attacker = Join(), &defender = Join("李四");
    for (Guest* each : {&attacker, &defender}) Do([&] { Enrich(each->Player(), 45); });
    const C2F_SendWarCitySoldierTechnologyData siege{.uid = defender.Player().id};
    // The fourth siege within a day is refused; a day later the count begins again.
    for (const bool isAllowed : {true, true, true, false}) EXPECT_EQ(attacker.Ask(siege).error == 0, isAllowed);
    Skip(24 * 3600);
    EXPECT_EQ(attacker.Ask(siege).error, 0);
}

TEST_F(CityWarTest, WhoBesiegesALordOfTheComputersEarnsMeritForEachOfHisMenOnceADay)
{
    constexpr int64_t livia = 9011;
    Guest& attacker = Join();
    Do([&] { Enrich(attacker.Player(), 45); });
    std::vector<int32_t> merits;
    // The second siege comes an hour after the first and earns nothing; the third, a day after
    // that, pays in full again.
    for (const int32_t hours : {0, 1, 24})
    {
        Skip(hours * 3600);
        const int32_t before = attacker.Player().profile->exploit;
        attacker.Ask(C2F_SendWarCitySoldierTechnologyData{.uid = livia});
        attacker.Ask(C2F_SendCityWarEndData{.uid = livia, .soldiers = {{20007, 270}, {20008, 135}}, .win = 1});
        merits.push_back(attacker.Player().profile->exploit - before);
    }
    // 270 and 135 are 405 fallen, and a quarter of them, rounded down, is 101.
    EXPECT_EQ(merits, (std::vector{101, 0, 101})) << "for each once";
}
} // namespace Server
