/*
 * Tests the silent mode, which a timer ends, and some small lookups on the shared DataManager.
 * Silence ends when ZTimerController's machine is updated after the time is over, so the helper
 * moves the clock first and then updates.
 */
#include "config/DataManager.h"
#include "engine/time/Time.h"
#include "framework/timers/ZTimerController.h"

#include <gtest/gtest.h>

TEST(DataManagerTest, SilentModeEndsThreeSecondsAfterItsLastStart)
{
    ManualClock clock;
    Time::Use(&clock);
    const auto isSilentAfter = [&](double seconds)
    {
        clock.Advance(seconds);
        ZTimerController::Machine().Update();
        return DataManager::silent;
    };
    DataManager::Instance().BeginSilent();
    EXPECT_TRUE(isSilentAfter(2));
    DataManager::Instance().BeginSilent();
    // Four seconds after the first start but two after the second, which began the wait anew.
    EXPECT_TRUE(isSilentAfter(2));
    EXPECT_FALSE(isSilentAfter(1.1));
    Time::Use(nullptr);
}

TEST(DataManagerTest, KnowsItsMapAndNames)
{
    DataManager& data = DataManager::Instance();
    // Without a size the map contains nothing, not even its origin.
    EXPECT_FALSE(data.IsInMapScope(0, 0));
    data.mapWidth = 3;
    data.mapHeight = 2;
    EXPECT_TRUE(data.IsInMapScope(2, 1));
    EXPECT_FALSE(data.IsInMapScope(3, 0));
    EXPECT_FALSE(data.IsInMapScope(0, -1));
    EXPECT_EQ(DataManager::GetNationName(2), "中国");
    EXPECT_EQ(DataManager::GetNationName(-1), "");
}
