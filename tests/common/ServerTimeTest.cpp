/*
 * Covers the clock that follows the server and the functions that turn stamps and lengths of time
 * into text. The clock is a server stamp plus the seconds that have passed in the player's
 * realtimeSinceStartup, so the test moves it by setting that field.
 */
#include "common/ServerTime.h"

#include "config/tables/LanguageTables.h"
#include "framework/PlayerManager.h"

#include <cstdlib>
#include <gtest/gtest.h>

using namespace ZCommonFunction;

TEST(ServerTimeTest, FollowsTheServerAndStandsStillInAFrame)
{
    PlayerManager& player = PlayerManager::Instance();
    player.realtimeSinceStartup = 10;
    PlayerManager::SetNetTime(1'700'000'000'600);
    // The 600 milliseconds are cut off, not rounded up.
    EXPECT_EQ(GetNetworkTime(), 1'700'000'000);
    player.realtimeSinceStartup = 12.5;
    // 2.5 seconds after the stamp: 600 + 2500 = 3100 milliseconds past 1'700'000'000 seconds.
    EXPECT_EQ(GetNetworkMillisecond(), 1'700'000'003'100);
    // Days count from 1: a minute ago is still today, which gives 1, and a day earlier gives 2.
    EXPECT_EQ(GetTimeBeginDay(GetNetworkTime() - 60), 1);
    EXPECT_EQ(GetTimeBeginDay(GetNetworkTime() - 86'400), 2);
}

TEST(ServerTimeTest, DatesKeepTheZoneOf1970)
{
    setenv("TZ", "Europe/Lisbon", 1); // an hour ahead of UTC then
    EXPECT_EQ(StampToTimesFormats(0), "1970-01-01 01:00:00");
    // Lisbon keeps UTC in November 2023, which would give 22:13:20; the hour more is the offset of
    // 1970, used for later dates too.
    EXPECT_EQ(StampToTimesFormats(1'700'000'000), "2023-11-14 23:13:20");
    EXPECT_EQ(StampToTimesFormatCh(1'700'000'000), "2023年11月14日\u00A023时13分20秒");
    EXPECT_EQ(GetTimeStamp(StampToTimes(1'700'000'000)), 1'700'000'000);
}

TEST(ServerTimeTest, LengthsAsTexts)
{
    langAsset::SetLangAsset(LanguageType::SimplifiedChinese);
    // 3725 seconds are 1:02:05, and the shorter form drops the hour. 59.2 rounds up to a full
    // minute, 450 / 3600 = 0.125 becomes 0.13, and a zero minute is left out where zero seconds
    // stay.
    const std::pair<std::string, const char*> texts[] = {
        {GetTimeString(3725, 4), "01:02:05"},     {GetTimeString(3725, 2), "02:05"},
        {GetTimeString(90061, 2), "1d:01:01:01"}, {GetTimeString(59.2f, 4), "00:01:00"},
        {GetTimeString(-5, 4), "00:00:-05"},      {GetGreaterZeroStr(-1), "00:00:00"},
        {GetAboutTimeString(86399), "23h"},       {GetAboutTimeString(86400), "1d"},
        {GetAboutTimeString(-5), "-5s"},          {GetTimeShowStr(90061), "1天1时1分1秒"},
        {GetTimeShowStr(3600), "1时0秒"},         {GetTimeShowStr(-1), "0秒"},
        {GetTimeShowOneCh(3661), "1时"},          {GetTimeShowOneCh(59), "59秒"},
        {GetTimeHourString(5400), "1.50"},        {GetTimeHourString(450), "0.13"},
    };
    for (const auto& [text, expected] : texts) EXPECT_EQ(text, expected);
}
