/*
 * Plays the game through a simulated driver and checks what the main screen then shows, sends and
 * records. A test brings about a change by pressing controls, by pushing server messages, or by
 * writing straight into the singletons that hold the lord, his tasks and the tables. It then lets
 * game time pass with Step or WaitFor and reads the controls or records again. Since a write into
 * a singleton bypasses the server, it is often followed by an event, by Chapters::FollowLevel or
 * by opening the panel again, so that the change is noticed.
 */
#include "activities/Adverts.h"
#include "activities/Reminders.h"
#include "activities/tasks/Chapters.h"
#include "activities/tasks/FiefTasks.h"
#include "activities/tasks/TaskManager.h"
#include "app/CityDriver.h"
#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "app/WindowControls.h"
#include "battle/entry/FightScreen.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridPoint.h"
#include "city/neighbours/Neighbour.h"
#include "city/view/CameraMoveController.h"
#include "city/works/Upgrades.h"
#include "common/map/MapCommonMethod.h"
#include "common/ServerTime.h"
#include "config/tables/ActivityTables.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/ShopTables.h"
#include "engine/drawing/Camera.h"
#include "engine/files/KeyValues.h"
#include "engine/files/Settings.h"
#include "engine/Platform.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/SceneManager.h"
#include "framework/ZEngine.h"
#include "net/dispatch/MessageRow.h"
#include "net/dispatch/OpcodeTypeComponent.h"
#include "protocol/C2F_FriendsResources.h"
#include "protocol/C2F_SpeedUpImmediatelyFinish.h"
#include "protocol/C2F_UpLevelBuildins.h"
#include "protocol/C2G_AddGold.h"
#include "protocol/F2C_GetAdTimerAward.h"
#include "protocol/F2C_max_Level.h"
#include "protocol/F2C_UseShopCommodity.h"
#include "protocol/G2C_ChatData.h"
#include "records/Amounts.h"
#include "records/online/CityManage.h"
#include "save/archives/CloudStore.h"
#include "save/HotManage.h"
#include "save/PlayerRecords.h"
#include "save/Research.h"
#include "save/RoleManager.h"
#include "save/Unanswered.h"
#include "tests/tasks/Guided.h"
#include "tests/TempFolder.h"

#include <gmock/gmock.h>

using testing::HasSubstr;
using WindowControls::IsShown;
using WindowControls::Read;

namespace
{
class MainScreenTest : public testing::Test
{
protected:
    // Members are ready before this body runs, so the driver can be used here. GoogleTest builds a
    // new fixture for each test, so each one starts in the city with a folder of its own.
    MainScreenTest() { driver.EnterCity(); }

    // Gives the record itself, not a copy: a test that assigns to Lord().lv changes the level that
    // the game reads.
    static UserData& Lord() { return CityManage::Instance().mUserData; }
    // Tests compare this with an earlier reading instead of a fixed number, since the bag may hold
    // something from the start.
    static int32_t Stock(int32_t item) { return RoleManager::Instance().mDataBag.GetItemNumble(item); }
    /// The sample table is the test's own to spoil.
    static auto& TasksOf(int32_t level)
    {
        // The cast frees only the vector, so that rows can be removed. The rows behind the
        // pointers are still const, and a test that edits one needs a second cast.
        return const_cast<std::vector<const taskProperty*>&>(taskAsset::Instance().GetLvTaskList(level));
    }
    void Reopen()
    {
        // Without closing it first the panel might just stay as it is. Tests call this after
        // changing settings or records that are looked at when the panel opens.
        SceneManager::Instance().CloseWindos("UIPanel/QPH/MainUIPanel");
        driver.Open("MainUIPanel");
    }

    // Must stay above driver: members are built in the order of declaration and destroyed in
    // reverse, so the folder exists before the driver takes its path and outlives it.
    TempFolder folder;
    Driver driver{folder.path};
};
} // namespace

TEST_F(MainScreenTest, TheFirstStartOnADeviceKeepsTheBag)
{
    // Puts something in the bag, so that a bag that is reset would show in the count.
    driver.Give(10022, 70);
    const int32_t wood = Stock(10022);
    // Searches anew at each call, because the file is deleted and later written again. The stem
    // leaves the extension out of the comparison, and an empty path means that there is no such
    // file.
    const auto marker = [this]
    {
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder.path))
            if (file.path().stem() == "TempSvae2") return file.path();
        return std::filesystem::path();
    };
    // Deleting a file that doesn't exist returns false, so the test stops here if the marker was
    // never written and its absence would prove nothing.
    ASSERT_TRUE(std::filesystem::remove(marker()));
    Reopen();
    driver.Step(1);
    EXPECT_EQ(Stock(10022), wood);
    driver.Restart(); // by then it is written
    EXPECT_FALSE(marker().empty());
}

TEST_F(MainScreenTest, AFaultyTaskTablePaysNothing)
{
    driver.MakeRich(6);
    const int32_t gold = Lord().gold;
    // The first stretch lets the change settle and its events are thrown away; only those of the
    // second stretch count. One event right after a change is thus allowed, but one that keeps
    // coming back is not.
    const auto staysQuiet = [&]
    {
        driver.Step(2.5f);
        driver.TakeEvents();
        driver.Step(2.5f);
        EXPECT_THAT(driver.TakeEvents(), testing::Not(testing::Contains(HasSubstr("TaskCheckEventKey"))));
        EXPECT_FALSE(IsShown("UpgradePanel"));
        EXPECT_EQ(Lord().gold, gold);
    };
    // The records in finishTask are keyed by event_method, so two rows with one condition share
    // one entry. That is why the total below is 2, though the level has a third row as well.
    const_cast<taskProperty*>(TasksOf(6)[1])->event_method = TasksOf(6)[0]->event_method;
    staysQuiet();
    EXPECT_EQ(Read("MainUIPanel/F_ExpText"), "0/2");

    // The order matters: the list is emptied first, then the records are built from the empty
    // list, then the screen is opened on them. None of none must not pass for a finished level,
    // and the slider has to read 0 although there is no total to divide by.
    TasksOf(6).clear();
    RoleManager::Instance().mDataTask.InitData(6);
    Reopen();
    staysQuiet();
    EXPECT_EQ(Read("MainUIPanel/F_ExpText"), "0/0");
    EXPECT_EQ(Read("MainUIPanel/F_ExpSlider"), "0");
}

TEST_F(MainScreenTest, WhatIsDoneStaysDoneWhenAnUpdateChangesTheTasks)
{
    driver.MakeRich(6);
    // Finished before the table changes, so that the count of 1 below shows that this one
    // survived.
    TaskManager::Instance().Finish(*TasksOf(6)[0]);
    // The condition stays and only the id changes, as a text in the table and as a number in the
    // record. FollowLevel has to find the record by its condition and give it the new id 64.
    const_cast<taskProperty*>(TasksOf(6)[1])->Only_id = "64";
    Chapters::FollowLevel();
    EXPECT_EQ(RoleManager::Instance().mDataTask->finishTask.at(TasksOf(6)[1]->event_method).id, 64);
    EXPECT_EQ(RoleManager::Instance().mDataTask.FinishTaskNumble(), 1);

    auto& third = const_cast<taskProperty&>(*TasksOf(6)[2]);
    auto& tasks = RoleManager::Instance().mDataTask->finishTask;
    // A count of 50 is on record when the goal sinks to 40. No further progress is reported, so
    // FollowLevel itself must see that 50 is enough and mark the task as finished.
    tasks.at(third.event_method).currentCount = 50;
    third.max_count = 40;
    Chapters::FollowLevel();
    EXPECT_TRUE(tasks.at(third.event_method).isFinish);
}

TEST_F(MainScreenTest, TheOldLevelsPriceFinishesNoTaskOfTheNewOne)
{
    driver.MakeRich(6); // the first tasks of 6 and 7 have one condition
    driver.Open("LvTaskPanel");
    driver.Press("LvTaskPanel/F_TaskItem[0]/S_AdsButton");
    // Set before the purchase is confirmed, so that the reply is still on its way when the level
    // changes below.
    driver.Server().SetDelay(1);
    driver.Press("SecondTimeConfirmPanel/F_ConCrButton");
    Lord().lv = 7;
    Chapters::FollowLevel();
    // Read after the confirmation but before the reply. The step of 1.2 outlasts the delay of 1,
    // so the price of 40 is taken within it, while the task of level 7 with the same condition
    // must stay open.
    const int32_t crystals = Lord().crystal;
    driver.Step(1.2f);
    EXPECT_EQ(Lord().crystal, crystals - 40);
    EXPECT_EQ(RoleManager::Instance().mDataTask.FinishTaskNumble(), 0);
}

TEST_F(MainScreenTest, ATaskThatIsPaidForIsNotOfferedAgain)
{
    driver.MakeRich(6);
    driver.Open("LvTaskPanel");
    const int32_t crystals = Lord().crystal;
    driver.Server().SetDelay(1);
    driver.Press("LvTaskPanel/F_TaskItem[0]/S_AdsButton");
    driver.Press("SecondTimeConfirmPanel/F_ConCrButton");
    // The reply is still out here. The button has to go at the confirmation already, or a second
    // press could pay for the same task twice.
    EXPECT_FALSE(IsShown("LvTaskPanel/F_TaskItem[0]/S_AdsButton"));
    driver.Step(1.2f);
    EXPECT_EQ(Lord().crystal, crystals - 40);
    EXPECT_TRUE(IsShown("LvTaskPanel/F_TaskItem[0]/S_Finish"));
}

TEST_F(MainScreenTest, PurchasesAndGiftsArriveOnlyWhenTheirRowsAreKnown)
{
    // Turns the first row of the shop into one that yields 5 of item 10022 apiece, so a purchase
    // of 2 must add 2 x 5 = 10.
    auto& first = const_cast<ShopDataProperty&>(ShopDataAsset::Instance().ProList.front());
    first.type = 1;
    first.item_id = 10022;
    first.numble = 5;
    const int32_t wood = Stock(10022);
    // No row has this id, so the message must leave the bag as it is.
    driver.Server().Push(F2C_UseShopCommodity{.itemId = 987654, .num = 2, .state = 1});
    driver.Step(0.5f);
    EXPECT_EQ(Stock(10022), wood);
    driver.Server().Push(F2C_UseShopCommodity{.itemId = first.ID32(), .num = 2, .state = 1});
    driver.Step(0.5f);
    EXPECT_EQ(Stock(10022), wood + 10);

    first.item_id = GoldItem;
    // Handled on the spot instead of being pushed and stepped, so that no frame passes before the
    // unanswered requests are looked at. Gold isn't counted in the bag here but as a request to
    // the server, again 2 x 5 = 10.
    OpcodeTypeComponent::Instance().GoAction(SharedMessage(
        std::make_shared<F2C_UseShopCommodity>(F2C_UseShopCommodity{.itemId = first.ID32(), .num = 2, .state = 1})));
    int32_t gold = 0; // asked for in the same frame, in which the game may be quit
    Unanswered::Instance().Each<C2G_AddGold>([&](const auto& income) { gold += income.gold; });
    EXPECT_EQ(gold, 10);
    first.item_id = 10022;

    // A gift counts as received when it adds exactly 500. The number tells one gift from another:
    // the same 9000 a second time must add nothing.
    const auto isGiven = [&](int64_t number)
    {
        const int32_t before = Stock(10022);
        driver.Server().Push(C2F_FriendsResources{.itemid = 10022, .uid = 77, .actorId = number});
        driver.Step(0.5f);
        return Stock(10022) == before + 500;
    };
    EXPECT_TRUE(isGiven(9000));
    EXPECT_TRUE(IsShown("SecondTimeConfirmPanel"));
    EXPECT_FALSE(isGiven(9000)) << "the next login tells of it again";
    // The last number is remembered for each world apart. In the other world 8000 is therefore
    // new, although it is lower than the 9000 seen in this one.
    ++FolderStore::world;
    EXPECT_TRUE(isGiven(8000)) << "the other world's clock was ahead";
    // The counter is static and would outlast this test. The checks above are EXPECTs, which don't
    // end the test, so this line is reached even when one fails.
    --FolderStore::world;
}

TEST_F(MainScreenTest, ChatFliesAcrossUnlessItsSenderIsMutedOrTheTickerIsOff)
{
    // Answers whether a text is on its way across the screen at all, not whose it is. The cases
    // that expect nothing therefore come first, before any text is in flight.
    const auto flies = [&](int64_t uid)
    {
        driver.Server().Push(G2C_ChatData{.uid = uid, .type = 1, .msg = "hello [2#201#0#]", .name = "Li"});
        driver.Step(0.3f);
        return IsShown("MainUIPanel/S_Text");
    };
    // Whoever is on this list is treated as muted: 5 doesn't fly, while 6, who isn't on it, does
    // below.
    HotManage::Instance().mFriendTop->friendlist = {5};
    EXPECT_FALSE(flies(5));
    KeyValues::Set("SettingFlyChat", "1");
    EXPECT_FALSE(flies(6));
    KeyValues::Set("SettingFlyChat", "0");
    ASSERT_TRUE(flies(6));
    // The code in brackets must arrive as an image tag, not as plain characters.
    EXPECT_THAT(Read("MainUIPanel/S_Text"), HasSubstr("hello <image=~"));
    driver.Step(30);
    EXPECT_FALSE(IsShown("MainUIPanel/S_Text"));

    // To show all 500 within the 60 that follow, each would have just 0.12, so the screen has to
    // drop some instead of queueing them all.
    for (int i = 0; i < 500; ++i) driver.Server().Push(G2C_ChatData{.uid = 6, .type = 1, .msg = "hello"});
    driver.Step(60);
    EXPECT_FALSE(IsShown("MainUIPanel/S_Text")) << "whoever talks without a pause doesn't fill the sky";
}

TEST_F(MainScreenTest, BlocksFoldAwayAndComeBack)
{
    // Each row starts from what the rows before it have left, so they can't be reordered:
    // F_TaskOpenButton, for one, can only be pressed once F_TaskCloseButton1 has brought it up.
    const struct
    {
        const char *button, *shown, *hidden;
    } presses[] = {
        {"F_TaskCloseButton", "F_SmTaskingText", "F_TaskingImage"},
        {"F_TaskCloseButton1", "F_TaskOpenButton", "F_PayGameObject"},
        {"F_TaskOpenButton", "F_PayGameObject", "F_SmTaskingText"},
        {"F_TastCloseButton", "F_TastOpenButton", "F_TaskObjImage"},
        {"F_TastOpenButton", "F_TaskObjImage", "F_TastOpenButton"},
        {"F_XiaButton", "F_ShangButton", "F_LDButton"},
        {"F_ShangButton", "F_WorldButton", "F_ShangButton"},
        {"F_RoleOpenButton", "F_RoleObjImage", "F_RoleOpenButton"},
        {"F_RoleCloseButton", "F_RoleOpenButton", "F_RoleObjImage"},
    };
    const std::string screen = "MainUIPanel/";
    for (const auto& [button, shown, hidden] : presses)
    {
        driver.Press(screen + button);
        EXPECT_TRUE(IsShown(screen + shown) && !IsShown(screen + hidden)) << button;
    }
}

TEST_F(MainScreenTest, TheCityOpensAsHeLeftIt)
{
    const Vector2 place{20, 5};
    driver.MakeRich(12); // no guide leads him any more
    // F_JsButton comes before F_XiaButton, which folds away the block with its list. The choice of
    // list and the folding are both to be remembered.
    for (const char* button :
         {"F_TastCloseButton", "F_TaskCloseButton", "F_TaskCloseButton1", "F_JsButton", "F_XiaButton"})
        driver.Press(std::string("MainUIPanel/") + button);
    CameraMoveController::current()->CameraToSelectPoint(place);
    CityDriver(driver).Zoom(7);
    // Leaving for the world and coming back makes the city open anew, so what is checked below
    // must have been kept somewhere outside its screen.
    for (const GameProgress scene : {GP_World, GP_City})
    {
        ZLoadSceneManager::Instance().LoadScene(scene);
        driver.Step(1);
        driver.WaitFor("MainUIPanel");
        driver.Step(3);
    }
    EXPECT_LT((Camera::Main()->View().Centre() - place).Length(), 0.1f);
    EXPECT_NEAR(Camera::Main()->size, 7, 0.1f);
    for (const char* button : {"F_TastOpenButton", "F_TaskOpenButton", "F_ShangButton"})
        EXPECT_TRUE(IsShown(std::string("MainUIPanel/") + button)) << button;
    EXPECT_FALSE(IsShown("MainUIPanel/F_TaskObjImage") || IsShown("MainUIPanel/F_TaskingImage"));
    // The list chosen with F_JsButton can be seen only once its block is unfolded again.
    driver.Press("MainUIPanel/F_ShangButton");
    EXPECT_TRUE(IsShown("MainUIPanel/F_JSScrollView"));
}

TEST_F(MainScreenTest, TrainingIsCancelledAfterAQuestionAndLeavesTheListWhenItIsOver)
{
    // The id of each training equals its length in seconds, so the longer one can be recognised by
    // 600 in the request below.
    const int64_t now = ZCommonFunction::GetNetworkTime();
    for (const int64_t seconds : {600, 2})
        CityManage::Instance().drillSoldierList.Set(
            ZModel::SoldierData{.soldierId = 1, .id = seconds, .createTime = now, .endTime = now + seconds});
    // The list was filled without the server, so the screen has to be told of it by hand.
    PlayerManager::Send("DrillSoldier");
    // Waiting for the second line makes sure that both trainings were listed. The step of 4 then
    // outlasts the one of 2 seconds, and one line remains.
    driver.WaitFor("MainUIPanel/F_TaskingItem[1]");
    driver.Step(4);
    EXPECT_FALSE(IsShown("MainUIPanel/F_TaskingItem[1]"));

    const auto cancels = testing::Contains(HasSubstr(R"("C2F_CancelDrillSoldier":{"entityId":600)"));
    driver.Press("MainUIPanel/F_TaskingItem[0]/S_DeletyButton");
    // Pressing the button may only bring up the question. The request must go out after the
    // answer, not before.
    EXPECT_THAT(driver.TakeRequests(), testing::Not(cancels));
    driver.Press("SecondTimeConfirmPanel/F_ConButton");
    EXPECT_THAT(driver.TakeRequests(), cancels);
}

TEST_F(MainScreenTest, ShowsWhateverTheServerHasTold)
{
    driver.MakeRich(20);
    driver.Step(1);
    // This list and the block of heroes have to be open, or the controls looked for below would
    // stay hidden whatever arrived.
    driver.Press("MainUIPanel/F_TaskBtnObj[3]");
    driver.Press("MainUIPanel/F_RoleOpenButton");
    constexpr int32_t item = 16027;
    const int64_t hero = CityManage::Instance().mHeroInfoList[0]->id;
    // Pairs a message with the control that it must bring up. The texts that go through
    // fmt::format double their braces, since single ones mark places to fill in; the plain ones
    // don't.
    const std::pair<std::string, const char*> news[] = {
        {fmt::format(R"(S2C_InformPropsData {{"data":{{"id":7,"proId":{},"endTime":9999999999}}}})", item),
         "F_TaskingItem[0]"},
        {fmt::format(R"(W2C_AddSLGMedicine {{"data":{{"id":8,"heroId":{},"itemId":{}}}}})", hero, item),
         "F_RoleItem[0]/S_BuffBtn[0]"},
        {R"(F2C_FriendAppleDataList {"isRed":true})", "F_LDButton/RedDot"},
        {R"(F2C_SLGMailRedPoint {"isAllRead":true})", "F_MailRed"}};
    for (const auto& [message, part] : news)
    {
        const std::string control = std::string("MainUIPanel/") + part;
        // Checked before the push as well, so that a control that is visible anyway can't pass for
        // an effect of the message.
        EXPECT_FALSE(IsShown(control)) << part;
        DriverCommands::Run(driver, "push " + message);
        driver.Step(0.3f);
        EXPECT_TRUE(IsShown(control)) << part;
    }
    // Changed on the server's side, so the new value has to reach the screen by itself; 7200
    // seconds read as 02:00:00.
    driver.Server().realm.Do([&] { driver.Player().profile->guajitatoltime = 7200; }); // as an hour that he has bought
    driver.Step(1.5f);
    EXPECT_THAT(Read("MainUIPanel/F_GuaJiValText"), testing::HasSubstr("/02:00:00"));
}

TEST_F(MainScreenTest, WhoHasDoneAllTasksReadsWhatIsLeft)
{
    const auto read = [](int line, const char* text)
    { return Read(fmt::format("MainUIPanel/F_TaskItem[{}]/{}", line, text)); };
    // Closes the window again before returning, so that it doesn't lie over the line that is
    // pressed next.
    const auto opens = [this](int line, const char* window)
    {
        driver.Press(fmt::format("MainUIPanel/F_TaskItem[{}]/S_Button", line));
        const bool isShown = IsShown(window);
        SceneManager::Instance().CloseWindos(fmt::format("UIPanel/QPH/{}", window));
        return isShown;
    };
    driver.MakeRich(45);
    Lord().eraId = 3;
    driver.Press("MainUIPanel/F_TaskTypeBtnObj[0]");
    // Rewards of the fief are still to be collected, so the first line points to them and the
    // hints at what is left have to wait.
    EXPECT_EQ(read(0, "S_DectText"), "领地任务还有奖励可领");
    EXPECT_TRUE(opens(0, "TaskPanel"));
    auto& told = CityManage::Instance().mFeifTasks.tasks;
    told.clear();
    // Marks every task on offer as collected, which leaves nothing open in either list.
    for (const auto* row : FiefTasks::Offered()) told.push_back({.proId = row->ID32(), .isGet = true});
    // One vassal, so that the third line has a count to show: 1 of 12.
    Neighbour::Find(102)->data.relation = Neighbour::Vassal;
    // List 0 is already chosen, so 1 comes first and both presses really change the list. Both
    // must end in the same hints.
    for (const char* list : {"MainUIPanel/F_TaskTypeBtnObj[1]", "MainUIPanel/F_TaskTypeBtnObj[0]"})
    {
        driver.Press(list);
        EXPECT_EQ(read(0, "S_DectText"), "接下来做什么，由你决定。");
        EXPECT_EQ(read(1, "S_NameText"), "进入下一个时代");
        EXPECT_THAT(read(2, "S_NameText"), testing::HasSubstr("1/12"));
        EXPECT_TRUE(opens(1, "EraEvolutionPanel"));
        EXPECT_TRUE(opens(2, "CityMapPanel"));
    }
}

TEST_F(MainScreenTest, TheListOfWorksGoesByTheTimeThatAnItemLeaves)
{
    driver.MakeRich(45);
    ZCommonFunction::Ask(C2F_UpLevelBuildins{.proId = 2});
    const std::string time = "MainUIPanel/F_TaskingItem[0]/S_TimeText";
    driver.WaitFor(time);
    // Kept as a text, because the same control shows another time once the item has been used. The
    // hours must go from 2 to 1, although hardly any time passes in between.
    const std::string before = Read(time);
    ZCommonFunction::Ask(C2F_SpeedUpImmediatelyFinish{.type = 2, .proId = 2, .itemId = 16027, .num = 1});
    driver.Step(0.5f);
    EXPECT_THAT(before, testing::StartsWith("2时"));
    EXPECT_THAT(Read(time), testing::StartsWith("1时"));
}

TEST_F(MainScreenTest, AStudyLeadsToWhereItIsFinishedAndIsMarkedOnceReady)
{
    constexpr int32_t commonSense = 1;
    // The study is started in the records only, so the event after it is what tells the screen.
    RoleManager::Instance().mDataResearchSkills.AddTimer(commonSense);
    PlayerManager::Send("BeginTechnologySkillEvent");
    driver.WaitFor("MainUIPanel/F_TaskingItem[0]");
    driver.Press("MainUIPanel/F_TaskingItem[0]/S_IconButton");
    EXPECT_TRUE(IsShown("TechnologyPanel/F_TimeItem[0]/S_SpeedButton"));

    const std::string mark = "MainUIPanel/F_TaskBtnObj[2]/RedDot";
    // The mark must be missing while the study runs; skipping 30 hours then takes the clock past
    // its end.
    EXPECT_FALSE(IsShown(mark));
    driver.SkipHours(30);
    driver.Step(2);
    EXPECT_TRUE(IsShown(mark));
}

TEST_F(MainScreenTest, TheSettingHidesTheButtonForRepairs)
{
    // The same switch is pressed in both rounds: the first press hides the button, the second
    // brings it back.
    for (const bool isShown : {false, true})
    {
        driver.Open("SettingPanel");
        driver.Press("SettingPanel/F_Item[1]/S_GroupItem[2]");
        driver.Press("SettingPanel/F_CloseButton");
        driver.Step(0.2f);
        EXPECT_EQ(IsShown("MainUIPanel/F_LDContent/ZLImage6"), isShown);
    }
}

TEST_F(MainScreenTest, KnownHintsAreSkippedAndDontComeUpByThemselves)
{
    // The text has the form "3/..."; stoi reads the leading digits and stops at the slash, so this
    // gives the hint's number.
    const auto shown = [] { return std::stoi(Read("GameHintPanel/F_DestText")); };
    driver.Open("GameHintPanel", {1});
    for (const char* button : {"F_Toggle", "F_YesButton", "F_Toggle", "F_YesButton", "F_Toggle1", "F_NoButton"})
        driver.Press(std::string("GameHintPanel/") + button);
    EXPECT_GT(shown(), 3); // back past 2 and 1, to the last
    SceneManager::Instance().CloseWindos("");
    // This time no particular hint is asked for, so the panel has to choose one itself and must
    // pass over 1 and 2, which are known by now.
    driver.Open("GameHintPanel", {0});
    EXPECT_GT(shown(), 2);
}

TEST_F(MainScreenTest, AStandAloneBeginnerSeesLess)
{
    // Offers are switched on so that a button missing at level 9 is missing because of the level,
    // and not because nothing is for sale.
    Settings::Set("platform.offers=true");
    ZEngine::Instance().gameOperation = GameOperation::Alone;
    ZEngine::Instance().gamePlatform = GamePlatform::Taptap;
    // The two sides of the limit: at 9 all these parts are hidden, at 10 they are all there.
    for (const int32_t level : {9, 10})
    {
        driver.MakeRich(level);
        Reopen();
        driver.Press("MainUIPanel/F_ZlButton");
        for (const char* name : {"F_WorldButton", "F_ZLContent", "F_TaskTypeBtnObj", "Mail", "SignIn", "F_AddAvaBtn"})
            EXPECT_EQ(IsShown(std::string("MainUIPanel/") + name), level == 10) << name;
    }
}

TEST_F(MainScreenTest, WhereNothingIsOfferedForMoneyNoButtonLeadsThere)
{
    driver.MakeRich(20);
    for (const bool isOffered : {false, true})
    {
        // The setting takes effect on the screen when it is opened again, hence the Reopen in each
        // round.
        Settings::Set(isOffered ? "platform.offers=true" : "platform.offers=false");
        Reopen();
        for (const char* name : {"Recharge", "Group", "Equipment", "Daily", "F_AddAvaBtn"})
            EXPECT_EQ(IsShown(std::string("MainUIPanel/") + name), isOffered) << name;
        // These must stay in both rounds, so that switching the offers off doesn't take more away
        // than it should.
        for (const char* name : {"Activities", "SignIn", "F_MoneyButton"})
            EXPECT_TRUE(IsShown(std::string("MainUIPanel/") + name)) << name;
        driver.Open("SwipeCardPanel");
        EXPECT_EQ(IsShown("SwipeCardPanel/F_AdRenew"), isOffered);
        EXPECT_TRUE(IsShown("SwipeCardPanel/F_Renew"));
        SceneManager::Instance().CloseWindos("UIPanel/QPH/SwipeCardPanel");
    }
}

TEST_F(MainScreenTest, WithoutALinkTheChatGroupsNumberIsTold)
{
    // The Group button pressed below is there only while offers are switched on.
    Settings::Set("platform.offers=true");
    Reopen();
    driver.Step(3); // earlier tips are gone
    driver.Press("MainUIPanel/Group/S_Button");
    EXPECT_EQ(Read("NormalTips/F_Item[0]/S_Text"), "交流群号：100001");
}

TEST_F(MainScreenTest, WhatComesByTheClockComesAndGoes)
{
    Settings::Set("platform.offers=true");
    Reopen();
    // After the step of 1 about 89 seconds are left, which are shown as 1 whole minute. The step
    // of 100 then passes the end, and the text has to be empty.
    PlayerManager::Send("LimitActivityEndTimeEvent", {ZCommonFunction::GetNetworkTime() + 90});
    Routines::Start({}, Reminders::ShowGameHint());
    driver.Step(1);
    EXPECT_EQ(Read("MainUIPanel/F_HoDengTimeText"), "1分后结束");
    driver.Step(100);
    EXPECT_EQ(Read("MainUIPanel/F_HoDengTimeText"), "");
    EXPECT_THAT(Read("GameHintPanel/F_DestText"), testing::StartsWith("1/"));
}

TEST_F(MainScreenTest, AVideoThatIsClosedEarlyEarnsNothingAndARewardIsSummedUp)
{
    int rewards = 0;
    // The flag is needed only while the action is handed over; the events are then fed in by hand.
    Platform::Get().isMobile = true;
    Adverts::Instance().SetAdAction({}, [&] { ++rewards; });
    Platform::Get().isMobile = false;
    // Code 6 pays only if a 4 came before it. The action isn't set again after this first 6, so it
    // must still be in place for the pair that follows.
    Adverts::Instance().OnAdEvent(6);
    EXPECT_EQ(rewards, 0);
    for (const int32_t code : {4, 6}) Adverts::Instance().OnAdEvent(code);
    EXPECT_EQ(rewards, 1);

    driver.Server().Push(F2C_GetAdTimerAward{.state = 7});
    driver.Step(0.2f);
    // Looks through all the controls of the window, since only the wording matters and not which
    // control carries it.
    EXPECT_THAT(WindowControls::List(WindowControls::FindWindow("SecondTimeConfirmPanel")),
                testing::Contains(testing::Pair(testing::_, HasSubstr("100,000金币、600点券"))));
}

TEST_F(MainScreenTest, ARiseIsCelebratedAndPaidOnceWhoeverTellsOfIt)
{
    const int32_t gold = Lord().gold, wood = Stock(10022);
    driver.Server().realm.Do([this] { driver.Player().profile->lv = 45; }); // its push comes before any reply
    // The first round sees the rise that the profile brings. Its last line pushes a second message
    // about it, and the second round checks that no card opens and that gold and wood stay at the
    // same totals.
    for (const bool isFirst : {true, false})
    {
        driver.Step(0.5f);
        EXPECT_EQ(Read("MainUIPanel/F_Lv"), "45");
        EXPECT_EQ(IsShown("UpgradePanel"), isFirst);
        EXPECT_EQ(Lord().gold, gold + 4500);
        EXPECT_EQ(Stock(10022), wood + 450);
        SceneManager::Instance().CloseWindos("");
        driver.Server().Push(F2C_max_Level{});
    }
}

/// The chapter, with its guide and the disaster that teaches, only begins then.
TEST_F(MainScreenTest, TheCardOfANewLevelComesAgainUntilItIsPutAway)
{
    driver.MakeRich(7);
    // The level is raised on the server after the lord has stood at 7, so the game sees a real
    // rise and not just a starting level.
    driver.Server().realm.Do([this] { driver.Player().profile->lv = 8; });
    driver.WaitFor("UpgradePanel");
    const auto fight = [this]
    {
        driver.OpenBattle(2, 1);
        driver.WaitFor("CombatInfoPanel");
        driver.Step(0.6f);
        driver.Press("CombatInfoPanel/F_SafariBtn");
        driver.WaitFor("MainCobatPanel");
        FightScreen::Leave();
        driver.WaitFor("MainUIPanel");
    };
    const auto quit = [this]
    {
        driver.Restart();
        driver.EnterCity(true);
    };
    // Two ways to leave without answering the card: quitting the game and going into a battle.
    // After either of them it has to come up again.
    for (const std::function<void()>& away : {std::function<void()>(quit), std::function<void()>(fight)})
    {
        away();
        driver.WaitFor("UpgradePanel");
    }
    driver.Step(0.6f);
    driver.Press("UpgradePanel/F_NextButton");
    driver.Press("ChapterPanel/F_Back");
    // The guide may begin only after the card and the chapter have been put away. From here on
    // quitting must not bring the card back.
    driver.WaitFor("NovicePlane");
    quit();
    driver.Step(3);
    EXPECT_FALSE(IsShown("UpgradePanel"));
}

TEST_F(MainScreenTest, OnANewDeviceThePresentLevelCountsAsPaid)
{
    const auto& tasks = *RoleManager::Instance().mDataTask;
    for (const int32_t level : {12, 45})
    {
        driver.MakeRich(level);
        // Chapter 0 and the task records of level 1 stand for a device that knows nothing of the
        // lord's progress, while he himself is already at 12 or 45.
        RoleManager::Instance().mDataChapter->chapter = 0;
        RoleManager::Instance().mDataTask.InitData(1);
        // Read after MakeRich and before Reopen, so that a reward for the levels in between would
        // show as a difference.
        const int32_t gold = Lord().gold;
        Reopen();
        driver.Step(3);
        EXPECT_FALSE(IsShown("UpgradePanel"));
        EXPECT_EQ(Lord().gold, gold);
        EXPECT_EQ(tasks.currentLeve, level);
        EXPECT_EQ(tasks.finishTask.size(), TasksOf(level).size());
    }
}

TEST_F(MainScreenTest, TheGuideToTheNextEraLeadsThereAndLetsGoWhenItsButtonIsCovered)
{
    driver.MakeRich(8);
    // Era 1 with plenty of reputation and territory and a strong hero: the state in which the
    // guide to the next era starts when the screen opens.
    Lord().eraId = 1;
    Lord().reputation = Lord().territory = 1000;
    HeroInfo hero;
    hero.id = 1;
    hero.lv = 50;
    CityManage::Instance().mHeroInfoList.Set(hero);
    Reopen();
    driver.Step(2);
    FollowGuide(driver);
    // A FAIL inside FollowGuide only leaves that function, so the test has to be stopped here if
    // the window didn't open.
    ASSERT_TRUE(IsShown("EraEvolutionPanel"));

    // The era window is still open and covers the button that this guide points at. It must give
    // up within the 16 that follow instead of holding the player.
    NoviceManager::Instance().Begin(140);
    driver.Step(16);
    EXPECT_FALSE(NoviceManager::Instance().IsGuiding());
}

TEST_F(MainScreenTest, ATapOnAFiefTaskShowsThatOne)
{
    driver.MakeRich(6);
    // Replies are held back, so that no answer arriving during the taps can undo the state written
    // in the next line.
    driver.Server().SetDelay(9);
    CityManage::Instance().mFeifTasks.tasks.at(0).isOk = false; // so the next one is listed first
    driver.Press("MainUIPanel/F_TaskTypeBtnObj[1]");
    for (const std::string line : {"MainUIPanel/F_TaskItem[0]", "MainUIPanel/F_TaskItem[1]"})
    {
        driver.Press(line + "/S_Button");
        // The first line no longer belongs to the first task, so a panel that went by position
        // would show the wrong text here.
        EXPECT_THAT(Read(line + "/S_DectText"), testing::StartsWith(Read("TaskPanel/F_TaskDectText"))) << line;
        driver.Press("TaskPanel/F_CloseButton");
    }
}

TEST_F(MainScreenTest, TheTasksPlacesShowWhatTheyAreAbout)
{
    // Gathers the kinds of all rows in a square of cells around a point. The kind is the row's
    // number without its last three digits: 31005 / 1000 gives 31.
    const auto typesAround = [](Vector2 world, int32_t side)
    {
        std::set<int32_t> types;
        for (const Vector2Int cell : MapCommonMethod::NeedCells(side, side, MapCommonMethod::WroldToCell(world)))
            for (const int32_t row : CityDriver::Rows(cell)) types.insert(row / 1000);
        return types;
    };
    driver.MakeRich(36);
    const auto& tasks = TasksOf(36);
    // Finds the row by its go_to column. Its distance from the start is also its line in the
    // panel, which lists the tasks in the order of the table.
    const auto task = std::ranges::find(tasks, "place", &taskProperty::go_to);
    driver.Open("LvTaskPanel");
    driver.Press(fmt::format("LvTaskPanel/F_TaskItem[{}]/S_GoButton", task - tasks.begin()));
    driver.Step(2);
    const std::set<int32_t> roadAndWall{2, 31};
    // Exactly these two kinds may lie around the place, whereas at the salt below other kinds may
    // lie beside 13.
    EXPECT_EQ(typesAround(Camera::Main()->View().Centre(), 21), roadAndWall);
    const Vector2 salt{-61.52f, 0.52f};
    CameraMoveController::current()->CameraToSelectPoint(salt);
    driver.Step(1);
    EXPECT_THAT(typesAround(salt, 3), testing::Contains(13));
}

TEST_F(MainScreenTest, TheLandsRuinCanBeBuiltUpToAGateWhichFinishesAWondersTask)
{
    auto& task = *const_cast<taskProperty*>(TasksOf(36).front());
    // The row is changed before MakeRich, so that the records of level 36 are made with the new
    // condition; isDone looks the task up by it.
    task.event_method = "BuildWonderFinishTask";
    task.all_level = Upgrades::greatWall;
    driver.MakeRich(36);
    // Brings the ruin into view first, since it is then fetched from among the points that are
    // shown.
    CityDriver(driver).Look({-3, 149});
    const auto isDone = [&] { return RoleManager::Instance().mDataTask->finishTask.at(task.event_method).isFinish; };
    const GridPointPtr ruin = BuildGridManager::Instance().GetShown(4623);
    for (int32_t stage = 0; stage < 10; ++stage)
    {
        // Checked before each of the ten stages, so the task must still be open after nine of
        // them, and only the tenth may finish it.
        EXPECT_FALSE(isDone()) << stage;
        ASSERT_TRUE(Upgrades::RaiseWonder(*ruin)) << stage;
        // Shortens the work just begun, so that the next stage can start after half a second.
        Wonders::SetExpediteTime(*Upgrades::WonderOf(ruin->id));
        driver.Step(0.5f);
    }
    EXPECT_TRUE(isDone());
    EXPECT_THAT(CityDriver::Rows({-3, 149}), testing::Contains(Upgrades::greatWallGate));
}
