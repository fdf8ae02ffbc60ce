/*
 * Checks the rules for tasks and the text and places of the chat ticker. A condition is looked up
 * by its name and fed a row of events; the count and the finish flag that it leaves in the task
 * are then compared with the expected ones. The tests that read tables start a driver first and
 * load the sample tables after it.
 */
#include "activities/tasks/TaskConditions.h"
#include "app/Driver.h"
#include "config/tables/ActivityTables.h"
#include "config/tables/BuildingTables.h"
#include "protocol/G2C_ChatData.h"
#include "social/ChatTicker.h"
#include "tests/SampleTables.h"

#include <gmock/gmock.h>

TEST(TaskRulesTest, AConditionCountsWhatItsTaskAsksFor)
{
    const Driver driver;
    LoadSampleTables();
    struct Case
    {
        const char* name;
        // These go into all_level and maxCount of the task, whose city is 102 in each case.
        int32_t wanted, target;
        std::vector<Args> events;
        int32_t count;
        bool isDone;
    };
    // Of the gifts only {102, 10017, 4} adds its 4: the next is for city 103, the third is of
    // other goods and the last lacks its values. Moving 4 and then INT32_MAX people stops at the
    // target of 10 instead of overflowing. The event for wonder 25001 fills the count to 3 at
    // once.
    const Case cases[] = {
        {"BuildingHouseTask", 1, 2, {{1}, {36}, {}}, 1, false},
        {"BuildingWayTask", 0, 0, {{}, {}}, 2, false},
        {"BuildBuildingsTask", 6074, 1, {{6073}}, 0, true}, // another look of the same kind
        {"BuildBuildingsTask", 6074, 1, {{6071}, {99}, {}}, 0, false},
        {"MovePeopleTask", 0, 10, {{4}, {INT32_MAX}}, 10, true},
        {"GiveGiftToCityTask", 10017, 9, {{102, 10017, 4}, {103, 10017, 5}, {102, 10001, 5}, {102}}, 4, false},
        {"BuildTheWonderTask", 25001, 3, {{25002}, {25001}}, 3, true},
        {"BuildWonderFinishTask", 25001, 1, {{}}, 0, false},
        {"FaneCoverageTask", 0, 0, {{}}, 0, true}, // no house lacks it
        {"TradePartnerTask", 0, 1, {{102}}, 0, false},
    };
    for (const Case& one : cases)
    {
        DataTask::TaskInfo task{.maxCount = one.target, .all_level = one.wanted, .cityId = 102};
        for (const Args& event : one.events) TaskCondition::Named(one.name)->Apply(task, event);
        EXPECT_EQ(std::pair(task.currentCount, task.isFinish), std::pair(one.count, one.isDone)) << one.name;
    }
}

TEST(TaskRulesTest, TheSampleTasksAskOnlyForWhatTheirLevelMayBuild)
{
    const Driver driver;
    LoadSampleTables();
    ASSERT_FALSE(taskAsset::Instance().ProList.empty());
    for (const taskProperty& task : taskAsset::Instance().ProList)
    {
        EXPECT_TRUE(TaskCondition::Named(task.event_method)) << task.ID32();
        if (!task.event_method.starts_with("BuildBuildings") && task.event_method.find("Wonder") == std::string::npos)
            continue;
        // For these tasks all_level is a building's id, which must be in the table and open at the
        // task's level.
        const buildingProperty* row = buildingAsset::Instance().Find(task.all_level);
        EXPECT_TRUE(row && row->need_level <= task.level) << task.ID32();
    }
}

TEST(ChatTickerTest, FaultyLinksAndAPlayersTagsShowAsText)
{
    const Driver driver;
    LoadSampleTables();
    EXPECT_EQ(ChatTicker::Decorated("a[2#101#0#]b"), "a<image=UI2/Chat/1/face_1>b");
    // An unreadable number or the kind 7 leaves the last part of the link; too few parts or a
    // missing bracket leave the text as typed.
    EXPECT_EQ(ChatTicker::Decorated("[2#x#0#smile] [2] [7#0#0#name] [open"), "smile [2] name [open");
    EXPECT_THAT(ChatTicker::LineOf({.type = 1, .msg = "<size=900>"}), testing::Not(testing::HasSubstr("<size")));
}

TEST(ChatTickerTest, ALineTakesAFreeRowOrQueuesBehindTheShortest)
{
    using Place = ChatTicker::Place;
    std::vector<Place> flying{{0, 50}, {2, 50}};
    EXPECT_EQ(ChatTicker::StartAmong(flying), (Place{1, 0}));
    // Rows 0 to 7 are now taken. Row 0 holds 50 and 300, yet row 2 is chosen, so the greatest
    // value in a row decides.
    for (const int32_t row : {0, 1, 3, 4, 5, 6, 7}) flying.push_back({row, 300});
    EXPECT_EQ(ChatTicker::StartAmong(flying), (Place{2, 50}));
}
