/*
 * Tests what a lord's city makes of time and money: drilling, building, studying, hiring and
 * repairing, and what becomes of a work that is cancelled, hastened or lost. The fixture provides
 * one lord who can pay for it. Requests go through Ask as a player would send them, and what the
 * tests set up by hand is changed inside Do. Works end by the clock, so a test starts one, skips
 * its time and compares the lord's records with what they were.
 */
#include "server/rules/city/Territory.h"

#include "config/tables/ActivityTables.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/UnitTables.h"
#include "protocol/C2F_CancelDrillSoldier.h"
#include "protocol/C2F_CancelStudyTechnology.h"
#include "protocol/C2F_CityDefenseHeroWorkFinish.h"
#include "protocol/C2F_CityDefenseSetting.h"
#include "protocol/C2F_CityOutHeroWork.h"
#include "protocol/C2F_DrillSoldier.h"
#include "protocol/C2F_GetPlayerSuburbDatas.h"
#include "protocol/C2F_GetTalentMedal.h"
#include "protocol/C2F_SeeNoAdMonthCardItem.h"
#include "protocol/C2F_SpeedUpImmediatelyFinish.h"
#include "protocol/C2F_StudyForgetTalent.h"
#include "protocol/C2F_TavernData.h"
#include "protocol/C2F_UpLevelBuildins.h"
#include "protocol/C2F_UpLevelTechnology.h"
#include "protocol/C2F_WildMonsterAdAddCount.h"
#include "protocol/C2G_EraEvolutionPanel.h"
#include "protocol/F2C_InformFacilityData.h"
#include "server/rules/city/Defences.h"
#include "server/rules/city/Soldiers.h"
#include "server/rules/city/Tavern.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/items/Inventory.h"
#include "tests/server/ServerFixture.h"

namespace Server
{
namespace
{
class TerritoryTest : public ServerFixture
{
protected:
    TerritoryTest()
    {
        Join();
        Do(
            [&]
            {
                Enrich(Lord(), 20);
                Lord().profile->nationId = 1;
                // With 100 people a first drill of 60 leaves 40 idle, too few for a second one of
                // 60.
                Lord().profile->maxPeople = 100;
            });
    }
    // Looked up anew at each call, since a restart replaces the server and its players.
    Player& Lord() { return Join().Player(); }
    int32_t Gold() { return Lord().profile->gold; }
};

TEST_F(TerritoryTest, ACancelledWorkGivesBackHalfOnceAndNeverEnds)
{
    const int32_t before = Gold();
    const auto drill = Join().Ask(C2F_DrillSoldier{.proId = 1001, .num = 60}).soldier;
    ASSERT_TRUE(drill);
    EXPECT_EQ(Join().Ask(C2F_DrillSoldier{.proId = 1001, .num = 60}).message, "空闲人口不足。");
    EXPECT_NE(Join().Ask(C2F_DrillSoldier{.proId = 1001, .num = -5}).error, 0);
    ASSERT_EQ(Join().Ask(C2F_UpLevelTechnology{.proId = 1}).error, 0);
    // What the drill and the study have cost together. Half of it comes back once: the second
    // round of the loop finds both cancelled already and is refused.
    const int32_t paid = before - Gold();
    for (const bool isFirst : {true, false})
    {
        EXPECT_EQ(Join().Ask(C2F_CancelDrillSoldier{.entityId = drill->id}).error == 0, isFirst);
        EXPECT_EQ(Join().Ask(C2F_CancelStudyTechnology{.proId = 1}).error == 0, isFirst);
    }
    // Time for a cancelled work to come due after all, if anything of it were left; the technology
    // must stay at level 0.
    Skip(10'000);
    EXPECT_EQ(Gold(), before - paid / 2);
    EXPECT_EQ(Lord().profile->drillsoldierPeople, 0);
    Do([&] { EXPECT_EQ(TechnologyLevel(Lord(), 1), 0); });
}

TEST_F(TerritoryTest, WhoeverWorkedInALostFileIsIdleAgain)
{
    ASSERT_EQ(Join().Ask(C2F_DrillSoldier{.proId = 1001, .num = 20}).error, 0);
    ASSERT_EQ(Join().Ask(C2F_UpLevelBuildins{.proId = 1}).error, 0);
    Do([&] { Enlist(Lord(), 20001, 20); });
    const auto busy = [this]
    {
        const Profile& lord = *Lord().profile;
        return std::tuple(lord.soldierPeople > 0, lord.drillsoldierPeople > 0, lord.workePeople > 0);
    };
    EXPECT_EQ(busy(), std::tuple(true, true, true));
    // Taken before Stop, as Lord() needs the server.
    const std::filesystem::path files = folder / fmt::format("players/{}", Lord().id);
    // Restart won't do here: the files have to go after the server has stopped and before it
    // starts again.
    Stop();
    for (const char* name : {"CitySoldiers.json", "TerritoryBuildings.json"}) std::filesystem::remove(files / name);
    Start();
    // The counts in the profile must follow the lost works, or these people would stay busy with
    // something that can't end.
    EXPECT_EQ(busy(), std::tuple(false, false, false));
}

TEST_F(TerritoryTest, ItemsShortenAnUpgradeAndShellsEndIt)
{
    Do([&] { Enrich(Lord(), 45); }); // whose buildings take hours
    const auto building = Join().Ask(C2F_UpLevelBuildins{.proId = 1}).building;
    ASSERT_TRUE(building);
    EXPECT_NE(Join().Ask(C2F_UpLevelBuildins{.proId = 1}).error, 0);
    EXPECT_EQ(Join().Ask(C2F_SpeedUpImmediatelyFinish{.type = 2, .proId = 1, .itemId = 16027, .num = 1}).endTime,
              building->endTime - 3600);
    // Ending the work at once costs one shell. The second attempt finds nothing to end, is refused
    // and costs none.
    const int32_t shells = Lord().profile->conch;
    Join().Ask(C2F_SpeedUpImmediatelyFinish{.type = 2, .proId = 1});
    Skip(1);
    Do([&] { EXPECT_EQ(BuildingLevel(Lord(), 1), building->level + 1); });
    EXPECT_NE(Join().Ask(C2F_SpeedUpImmediatelyFinish{.type = 2, .proId = 1}).error, 0);
    EXPECT_EQ(Lord().profile->conch, shells - 1);

    const auto next = Join().Ask(C2F_UpLevelBuildins{.proId = 1}).building;
    const auto items = [&]
    {
        int32_t num = 0;
        Do([&] { num = FindIn(Lord().Get<Inventory>().items, &ZModel::BagItem::itemId, 16027)->num; });
        return num;
    };
    const int32_t had = items();
    // One is kept back, since items() needs a stack to look at.
    Join().Ask(C2F_SpeedUpImmediatelyFinish{.type = 2, .proId = 1, .itemId = 16027, .num = had - 1});
    // Rounds up to whole hours: 9000 seconds take (9000 + 3599) / 3600 = 3 items, the last of them
    // for half an hour.
    EXPECT_EQ(had - items(), (next->endTime - next->createTime + 3599) / 3600) << "no more than end it";
}

TEST_F(TerritoryTest, ATempleThatIsRaisedAddsToTheCitysCulture)
{
    constexpr int32_t temple = 11;
    Do([&] { Enrich(Lord(), 40); });
    const int32_t culture = Lord().profile->civilization;
    ASSERT_EQ(Join().Ask(C2F_UpLevelBuildins{.proId = temple}).error, 0);
    Skip(10'000);
    EXPECT_EQ(Lord().profile->civilization, culture + 100);
}

TEST_F(TerritoryTest, WhoBuildsAndStudiesAllReachesEachEraAndTheSoldiersThatItPromises)
{
    Guest& lord = Join("李平");
    // Fills up before each round, so that it isn't gold or these goods that hold a work back.
    const auto provide = [&]
    {
        Do(
            [&]
            {
                Profile& profile = *lord.Player().profile;
                profile.lv = 45;
                profile.nationId = 1;
                profile.gold = 1'000'000'000;
                profile.maxPeople = 100'000;
                for (const int32_t goods : {10007, 10009, 10019, 10022, 10033}) Grant(lord.Player(), goods, 10'000);
            });
    };
    Do([&] { lord.Player().Get<Heroes>().heroes.push_back({.id = 77, .lv = 50}); });
    for (int32_t era = 1; era <= 5; ++era)
    {
        // Asks for everything again until a whole round raises nothing. The exchange clears rises
        // for the round that starts, and the Skip after it lets the works end, as later ones may
        // depend on them.
        for (bool rises = true; std::exchange(rises, false); Skip(50'000))
        {
            provide();
            // |= asks for each building even when one has been raised already, whereas || would
            // stop at the first.
            for (const auto& building : BuildingDataAsset::Instance().ProList)
                rises |= lord.Ask(C2F_UpLevelBuildins{.proId = building.ID32()}).error == 0;
            for (const auto& technology : TechnologyAsset::Instance().ProList)
                if (technology.lv == 0)
                    rises |= lord.Ask(C2F_UpLevelTechnology{.proId = technology.skill_id}).error == 0;
        }
        const auto* next = EraEvolutionDataAsset::Instance().GetPro(1, era + 1);
        // Counts the tasks below the level of the next era, whose renown has to be reached by now.
        // After the last era there may be no next row, so that is checked first.
        for (const Task_DataProperty& task : Task_DataAsset::Instance().ProList)
            if (constexpr int32_t renown = 3; next && task.course == renown && task.lv < next->player_lv)
            {
                EXPECT_GE(lord.Player().profile->reputation, task.target_num) << task.name << " in era " << era;
            }
        // Soldiers of this era can be drilled, those of the next not yet. In era 5 min gives 5
        // again, so its own are just tried twice.
        for (const int32_t of : {era, std::min(era + 1, 5)})
            for (const int32_t kind : EraEvolutionDataAsset::Instance().GetPro(1, of)->soldier)
            {
                const Soldier_DrillProperty& soldier = *Soldier_DrillAsset::Instance().GetPro(1, kind);
                EXPECT_EQ(lord.Ask(C2F_DrillSoldier{.proId = soldier.ID32(), .num = 1}).error == 0, of == era)
                    << soldier.name << " in era " << era;
                Skip(1000);
            }
        Do([&] { lord.Player().profile->territory = 200; }); // as his temples have won it by the last era
        if (era < 5) ASSERT_EQ(lord.Ask(C2G_EraEvolutionPanel{}).error, 0) << "from era " << era;
    }
}

TEST_F(TerritoryTest, WhoHasNoHeroAlwaysFindsOneWhomHeCanPay)
{
    constexpr int32_t savings = 1000;
    // He asks each hour, when the candidates change, and hires none, so he stays without a hero
    // for all ten.
    for (int hours = 0; hours < 10; ++hours, Skip(3600))
        EXPECT_LE(Join("newcomer").Ask(C2F_TavernData{}).datas.front().gold, savings);
}

TEST_F(TerritoryTest, CandidatesStayForAnHourAndAMedalIsGivenOnce)
{
    const auto first = Join().Ask(C2F_TavernData{}).datas;
    Do([&] { TakeCandidate(Lord(), first.front().id, Calling::Hero); });
    EXPECT_EQ(Join().Ask(C2F_TavernData{}).datas, std::vector(first.begin() + 1, first.end()));
    Skip(3600);
    // The ids go on rising: if the first new one is above the last old one, nobody was carried
    // over.
    EXPECT_GT(Join().Ask(C2F_TavernData{}).datas.front().id, first.back().id);

    EXPECT_EQ(Join().Ask(C2F_GetTalentMedal{.proId = 15920}).error, 0);
    EXPECT_EQ(Join().Ask(C2F_GetTalentMedal{.proId = 15920}).message, "已领取");
    EXPECT_EQ(Join().Ask(C2F_GetTalentMedal{.proId = 15930}).message, "功勋等级不足");
}

TEST_F(TerritoryTest, AGuardRepairsAFacility)
{
    ZModel::FacilityData before;
    Do(
        [&]
        {
            Lord().Get<Heroes>().heroes.push_back({.id = 77, .proId = 1, .soldierList = {{.numble = 30}}});
            before = FacilitiesOf(Lord()).front().data;
        });
    const C2F_CityOutHeroWork work{.id = before.id, .state = 1, .heroId = 77};
    EXPECT_NE(Join().Ask(work).error, 0) << "he isn't a guard yet";
    Join().Ask(C2F_CityDefenseSetting{.heroId = 77});
    const auto soldiers = [&]
    {
        std::vector<int32_t> each;
        for (const auto& facility : Join().Ask(C2F_GetPlayerSuburbDatas{}).datas) each.push_back(facility.soldier);
        return each;
    };
    // A guard's 30 soldiers count at each of the four facilities until he goes to work at one;
    // then they count there alone.
    EXPECT_EQ(soldiers(), (std::vector{30, 30, 30, 30}));
    EXPECT_EQ(Join().Ask(work).error, 0);
    EXPECT_EQ(soldiers(), (std::vector{30, 0, 0, 0}));
    EXPECT_EQ(Join().Take<F2C_InformFacilityData>().back().data->soldier, 0);
    EXPECT_EQ(Join().Ask(C2F_CityDefenseHeroWorkFinish{.heroId = 77}).message, "时间未到");
    // The half hour passes while the server is down, and the work goes on all the same.
    Restart(1800);
    const int32_t once = Join().Ask(C2F_CityDefenseHeroWorkFinish{.heroId = 77}).naiJui;
    EXPECT_GT(once, before.naiJiu);

    Join().Ask(work);
    Skip(1800);
    // Releases him instead of finishing the work; the time he has put in must still be added.
    Join().Ask(C2F_CityDefenseSetting{.heroId = 77, .state = 1});
    EXPECT_GT(Join().Ask(C2F_GetPlayerSuburbDatas{}).datas.front().naiJiu, once) << "who is released leaves his work";
}

TEST_F(TerritoryTest, EachPassFinishesOneTask)
{
    constexpr int32_t ofFiefTask = 2;
    const auto& rows = Task_DataAsset::Instance().ProList;
    // A pass is spent by one task or by one hunt. The refusals are tried on task 2, which hasn't
    // been finished, so they can't come from a task that is already done.
    const auto finish = [&](size_t task)
    { return Join().Ask(C2F_StudyForgetTalent{.proId = rows[task].ID32(), .state = ofFiefTask}).error == 0; };
    Do([&] { Lord().profile->maxnoadcount = 5; });
    Do([&] { Lord().profile->lv = 1; });
    EXPECT_FALSE(finish(0)) << "without a pass";
    ASSERT_EQ(Join().Ask(C2F_SeeNoAdMonthCardItem{}).error, 0);
    EXPECT_TRUE(finish(0));
    EXPECT_FALSE(finish(2));
    ASSERT_EQ(Join().Ask(C2F_SeeNoAdMonthCardItem{}).error, 0);
    ASSERT_EQ(Join().Ask(C2F_WildMonsterAdAddCount{}).error, 0);
    EXPECT_FALSE(finish(2)) << "the pass has brought a hunt";
}
} // namespace
} // namespace Server
