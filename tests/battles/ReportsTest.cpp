/*
 * Checks the troops OpponentOf finds for a row, and the words Outcome makes of a finished fight.
 */
#include "app/Driver.h"
#include "battle/entry/Opponents.h"
#include "battle/entry/Outcome.h"

#include <gtest/gtest.h>

TEST(BattleReports, SayWhoWaitsAndHowItEnded)
{
    Driver driver;
    driver.Begin();
    driver.EnterCity();
    for (const auto& [row, men] : {std::pair{7, 70}, {9, 90}, {10, 50}, {25, 125}})
        EXPECT_EQ(OpponentOf(WarState::Monster, row).soldiers.back().numble, men);
    EXPECT_EQ(OpponentOf(WarState::NestBoss, 51).soldiers.front().numble, 1000);
    // Row 999 yields an empty list, so a caller must check before taking front or back.
    EXPECT_TRUE(OpponentOf(WarState::Monster, 999).soldiers.empty());

    struct Case
    {
        EventState kind;
        int32_t contest, camp;
        std::string title;
    };
    using enum EventState;
    const Outcome raid{{.eState = static_cast<int32_t>(DePlunder), .report = "我军战败。"},
                       {.itemDatas = {{.num = 42}}}};
    EXPECT_EQ(raid.Gains(), "我军战败。被掠走42金币。");
    // The kind decides how the numbers are read: contest 1 for camp 1 is a victory in Arena but a
    // defeat in Miracle, and 0 for camp 0 is a draw in one and a defeat in the other.
    for (const Case& one : std::vector<Case>{{Arena, 0, 0, "平局"},
                                             {Arena, 1, 1, "胜利"},
                                             {Arena, 3, 0, ""},
                                             {Miracle, 1, 1, "失败"},
                                             {Miracle, 0, 0, "失败"},
                                             {MiracleTower, 2, 1, "胜利"}})
    {
        const char* title =
            Outcome{{.eState = static_cast<int32_t>(one.kind), .contest = one.contest}, {}}.Title(one.camp);
        // A null title is taken as empty, since a std::string must not be compared with a null
        // pointer.
        EXPECT_EQ(title ? title : "", one.title);
    }
}
