/*
 * Plays the first levels through the windows that a player would use, with restarts, refusals and
 * lost records in between. The helpers press controls by their paths, and CityDriver taps cells of
 * the map; what has come of it is read from the windows and from the game's singletons. A window
 * that covers others has to be put away before the next press, which is why so many steps end by
 * closing something. Restart enters the city anew, so what the tests check after it must have been
 * kept.
 */
#include "activities/guide/NoviceManager.h"
#include "activities/guide/NovicePlane.h"
#include "activities/Reminders.h"
#include "app/CityDriver.h"
#include "app/Driver.h"
#include "app/WindowControls.h"
#include "city/construction/BuildMenu.h"
#include "config/tables/ActivityTables.h"
#include "config/tables/BuildingTables.h"
#include "framework/PlayerManager.h"
#include "framework/window/SceneManager.h"
#include "net/PlatformSwitch.h"
#include "protocol/C2F_DengJi.h"
#include "records/online/CityManage.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "save/ZConfigManager.h"
#include "tests/tasks/Guided.h"
#include "ui/controls/GreyItem.h"

#include <gmock/gmock.h>

using WindowControls::Read;

namespace
{
class FirstLevelsTest : public testing::Test
{
protected:
    static UserData& Lord() { return CityManage::Instance().mUserData; }
    static int32_t Wood() { return RoleManager::Instance().mDataBag.GetItemNumble(10022); }

    // Goes through the menu afresh for each cell, because the windows are closed before each one.
    // The id must be in the table, as its row is read at once.
    void Build(int32_t id, std::initializer_list<Vector2Int> cells)
    {
        const buildingProperty* row = buildingAsset::Instance().Find(id);
        for (const Vector2Int cell : cells)
        {
            SceneManager::Instance().CloseWindos("");
            driver.Step(0.1f);
            driver.Press("MainUIPanel/F_BuildBtn");
            driver.Press(fmt::format("BuildingItemPanel/Tab{}/S_SelectTypeBtn", row->item_type));
            const auto items = BuildMenu::ItemsOf(row->item_type);
            // The index in the panel is the row's position in ItemsOf, so both must keep the same
            // order.
            driver.Press(fmt::format("BuildingItemPanel/F_Item[{}]/S_Button",
                                     std::ranges::find(items, row, &BuildMenu::BuildingData::pro) - items.begin()));
            map.Tap(cell);
            // Only rows with a click_create of 0 ask for confirmation; for others the tap on the
            // map is enough.
            if (row->click_create == 0) driver.Press("BuildingItemPanel/F_ConfirmButton");
        }
        driver.Press("BuildingItemPanel/F_CloseBtn");
    }
    // Waits for each part before pressing it, as the guide needs time to move from one to the
    // next. The list must match the guide's own order.
    void Follow(std::initializer_list<const char*> parts)
    {
        for (const std::string part : parts)
        {
            driver.WaitFor("NovicePlane/" + part);
            driver.Press("NovicePlane/" + part);
        }
    }
    // The number of presses is an upper limit. The level may rise during the 3.2 seconds, so the
    // window is looked for again after the step; once it is shown, the button is left alone.
    void LetMigrantsIn(int presses)
    {
        while (presses-- > 0 && !WindowControls::IsShown("UpgradePanel"))
        {
            driver.Step(3.2f);
            if (!WindowControls::IsShown("UpgradePanel")) driver.Press("MainUIPanel/F_PeopleBtn");
        }
    }
    // ASSERT_EQ leaves only this function, so callers wrap it in ASSERT_NO_FATAL_FAILURE to stop
    // as well. A failure lists the tasks that are still open, each with its count.
    void RiseTo(int32_t level)
    {
        driver.Step(2);
        ASSERT_EQ(Lord().lv, level) << OpenTasks();
        driver.Press("UpgradePanel/F_NextButton");
        driver.Press("ChapterPanel/F_Back");
    }
    static std::string OpenTasks()
    {
        std::string open;
        for (const auto& [method, task] : RoleManager::Instance().mDataTask->finishTask)
            if (!task.isFinish) open += fmt::format("{} at {} ", task.id, task.currentCount);
        return open;
    }
    // Takes the position in the panel, counted from 0, not the task's id.
    void Buy(int task)
    {
        driver.Press(fmt::format("LvTaskPanel/F_TaskItem[{}]/S_AdsButton", task));
        driver.Press("SecondTimeConfirmPanel/F_ConCrButton");
    }
    void Restart()
    {
        driver.Restart();
        driver.EnterCity(true);
    }

    Driver driver;
    // Must stay below the driver, which it is built from: members are initialized in the order of
    // their declaration.
    CityDriver map{driver};
};
} // namespace

TEST_F(FirstLevelsTest, ANewcomerIsLedThroughThreeLevelsAndEachPaysOnce)
{
    driver.EnterCity(true);
    driver.Press("ChapterPanel/F_Back");
    driver.Give(10035, 10'000); // he doesn't wait for taxes
    FollowGuide(driver);
    for (const int32_t i : {-8, 1, 8}) map.Tap({i, 0});
    driver.Press("ConstructionStatePanel/F_BackBtn");
    FollowGuide(driver);
    driver.Press("BuildingItemPanel/F_CloseBtn");
    FollowGuide(driver);
    EXPECT_FALSE(NoviceManager::Instance().IsGuiding());
    EXPECT_GT(RoleManager::Instance().mRoleInfo->people, 0) << "the guide's last press lets them in";
    Build(6001, {{3, 2}, {5, 2}, {7, 2}, {1, 2}});
    LetMigrantsIn(4);
    ASSERT_NO_FATAL_FAILURE(RiseTo(2));
    EXPECT_EQ(Wood(), 2000);

    FollowGuide(driver);
    EXPECT_FALSE(WindowControls::IsShown("MainUIPanel/F_RoleObjImage"));
    driver.Press("BuildingItemPanel/F_CloseBtn");
    LetMigrantsIn(2);
    Build(6019, {{10, 0}});
    // Two lines of six cells each, x from -5 to 0, which makes twelve.
    for (const int32_t j : {4, 5}) Build(15001, {{-5, j}, {-4, j}, {-3, j}, {-2, j}, {-1, j}, {0, j}});
    ASSERT_NO_FATAL_FAILURE(RiseTo(3));
    EXPECT_GT(RoleManager::Instance().GetBagCantUseCount(), 0) << "there is no room for his first harvest";

    Build(6001, {{-5, 2}, {-7, 2}, {3, -1}, {5, -1}, {7, -1}});
    LetMigrantsIn(5);
    driver.Press("MainUIPanel/F_WayBtn"); // the street that runs through the bazaar
    for (const int32_t j : {3, 5, 12}) map.Tap({-6, j});
    Build(6021, {{-6, 8}});
    Build(6022, {{6, 9}});
    driver.Step(2);
    ASSERT_EQ(Lord().lv, 4) << OpenTasks();

    // Noted after the reward of level 4 has been paid but before its window is put away. The
    // restart brings the window back, and the sums must not grow with it.
    const auto paid = std::pair(Lord().gold, Wood());
    Restart();
    driver.Step(5);
    EXPECT_TRUE(WindowControls::IsShown("UpgradePanel")) << "he hasn't put it away";
    EXPECT_EQ(std::pair(Lord().gold, Wood()), paid);
}

TEST_F(FirstLevelsTest, TheGuideLetsGoOfWhoCantPayForItsHouse)
{
    driver.EnterCity(true);
    driver.Press("ChapterPanel/F_Back");
    Follow({"F_MaskButton", "F_MaskButton", "F_MaskPit"});
    driver.Step(1);
    driver.Press("ConstructionStatePanel/F_BackBtn");
    Follow({"F_MaskButton", "F_MaskPit", "F_MaskPit"});
    // The gold goes after the guide has led to the menu and before the house's card is pressed, so
    // the guide is caught in the middle of its course.
    CityManage::Instance().mUserData.gold = 0;
    Follow({"F_MaskPit"}); // the house's card, which says where gold is
    driver.Step(6);
    EXPECT_FALSE(NoviceManager::Instance().IsGuiding()) << "it would cover what he is sent to";
}

TEST_F(FirstLevelsTest, TheGuideGoesOnWhereABeginnerQuits)
{
    driver.EnterCity(true);
    driver.Press("ChapterPanel/F_Back");
    Follow({"F_MaskButton", "F_MaskButton"});
    // A long pause must not end the guide: the next press still has to open the road's bar.
    driver.Step(70);       // while he reads
    Follow({"F_MaskPit"}); // to the road's bar, which is gone after a restart
    EXPECT_TRUE(WindowControls::IsShown("ConstructionStatePanel"));
    Restart();
    Follow({"F_MaskPit"});
    driver.Step(1);
    driver.Press("ConstructionStatePanel/F_BackBtn");
    Follow({"F_MaskButton", "F_MaskPit", "F_MaskPit"}); // into the menu
    // Quits a second time, now with the menu open. The guide has to find its own way back, and
    // after it is finished a third restart must not begin it again.
    Restart();
    FollowGuide(driver);
    driver.Press("BuildingItemPanel/F_CloseBtn");
    FollowGuide(driver);
    Restart();
    driver.Step(2);
    EXPECT_FALSE(NoviceManager::Instance().IsGuiding());
}

TEST_F(FirstLevelsTest, ARefusedLevelIsAskedForAgainAndALostRecordPaysNothing)
{
    driver.EnterCity();
    driver.Server().Refuse(C2F_DengJi::Type, ErrorCode::ERR_MyErrorCode);
    driver.Press("MainUIPanel/F_TaskItem[0]/S_Button");
    for (const int task : {0, 1, 2}) Buy(task);
    // Throws away the requests made so far, so that the three counted below all fall within the
    // next six seconds.
    driver.TakeRequests();
    driver.Step(6);
    EXPECT_THAT(driver.TakeRequests(), testing::Contains(testing::HasSubstr("C2F_DengJi")).Times(3));
    EXPECT_EQ(Lord().lv, 1);
    // The three purchases took 45 in all and leave 55; asking again and again for the level costs
    // nothing more.
    EXPECT_EQ(Lord().crystal, 100 - 45);

    driver.Server().Refuse(C2F_DengJi::Type, 0);
    driver.WaitFor("UpgradePanel");
    SceneManager::Instance().CloseWindos("");
    // Sets the task record back to level 1 while the lord is at 2. It has to catch up with him by
    // itself.
    RoleManager::Instance().mDataTask.InitData(1);
    driver.Step(5);
    EXPECT_EQ(RoleManager::Instance().mDataTask->currentLeve, 2);
    EXPECT_EQ(Lord().lv, 2);
    // The same sum that one ordinary rise to level 2 leaves in the newcomer's test, so the second
    // pass has paid nothing.
    EXPECT_EQ(Wood(), 2000);
}

TEST_F(FirstLevelsTest, AFiefTaskPaysOnceAndSettingsStay)
{
    driver.EnterCity();
    driver.Open("TaskPanel");
    driver.WaitFor("TaskPanel/F_OkBtn");
    // The reason on the locked button says that the task isn't finished yet.
    EXPECT_EQ(WindowControls::Find("TaskPanel/F_OkBtn").GetOrAdd<LockReason>().Reason(), "任务还未完成");
    driver.MakeRich(3);
    Restart();
    driver.Step(2);
    EXPECT_TRUE(WindowControls::IsShown("MainUIPanel/F_TaskTypeBtnObj[1]/RedDot")) << "he doesn't know of his reward";
    const int32_t gold = Lord().gold;
    driver.Open("TaskPanel");
    driver.WaitFor("TaskPanel/F_OkBtn");
    // With the answer a second late, the second press comes while the first is still under way.
    // The reward of 500 may be added only once.
    driver.Server().SetDelay(1);
    for (int twice = 0; twice < 2; ++twice) driver.Press("TaskPanel/F_OkBtn");
    driver.Step(3);
    driver.Server().SetDelay(0);
    EXPECT_EQ(Lord().gold, gold + 500);

    driver.Open("SettingPanel");
    for (const char* name : {"Switch1", "Switch11"}) driver.Press(fmt::format("SettingPanel/{}/U_Toggle", name));
    // How a switch reads when it is off, taken from the one just pressed and used below to compare
    // the others. Switch9 must read off too, though it was never pressed.
    const std::string off = Read("SettingPanel/Switch1/U_Toggle");
    Restart();
    driver.Open("SettingPanel");
    EXPECT_FALSE(ZConfigManager::Instance().mConfigInfo.mBGMusic);
    EXPECT_EQ(RoleManager::Instance().mGameQuality, 2);
    EXPECT_EQ(Read("SettingPanel/Switch1/U_Toggle"), off);
    EXPECT_EQ(Read("SettingPanel/Switch9/U_Toggle"), off);
    EXPECT_NE(Read("SettingPanel/Switch11/U_Toggle"), off);
}

TEST_F(FirstLevelsTest, AnExpiredPropStaysListedAndTheRowsBelowGoOn)
{
    driver.EnterCity();
    const int64_t now = PlayerManager::NetworkMilliseconds() / 1000;
    // The first prop runs out after one second and the second after 30, so three seconds later an
    // expired row stands above a running one. The text of row 1 must still change.
    for (const int64_t left : {1, 30})
        CityManage::Instance().propsDataList.Set(
            {.id = left, .proId = 16301, .createTime = now, .endTime = now + left});
    driver.Press("MainUIPanel/F_TaskBtnObj[3]");
    driver.Step(3);
    const std::string before = Read("MainUIPanel/F_TaskingItem[1]/S_TimeText");
    driver.Step(2);
    EXPECT_NE(Read("MainUIPanel/F_TaskingItem[1]/S_TimeText"), before);
}

TEST_F(FirstLevelsTest, TheInvitationComesOnceADayAndTheStoreCanStopPlay)
{
    driver.EnterCity();
    driver.MakeRich(7);
    // The same hint is started twice, and only the first round may show the window.
    for (const bool isFirst : {true, false})
    {
        Routines::Start({}, Reminders::ShowQQGiftHint({}));
        driver.Step(31);
        EXPECT_EQ(WindowControls::IsShown("SecondTimeConfirmPanel"), isFirst);
        SceneManager::Instance().CloseWindos("");
    }

    driver.MakeRich(10);
    PlatformSwitch::Instance().platform_versions_control = PlatformSwitch::stopsPlay;
    // The main window is closed and opened again after the switch is set, so it is its opening
    // that must notice the stop.
    SceneManager::Instance().CloseWindos("UIPanel/QPH/MainUIPanel");
    driver.Open("MainUIPanel");
    EXPECT_TRUE(WindowControls::IsShown("PlatformControlPanel"));
    EXPECT_FALSE(WindowControls::IsShown("MainUIPanel/F_MoneyButton"));
}
