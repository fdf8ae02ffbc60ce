/*
 * Compares whole log lines, made of a letter for the level, the local time where the call adds it,
 * and the text. Time zone and clock are fixed first, so the time is known.
 */
#include "framework/Debuge.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"
#include "framework/PlayerManager.h"
#include "tests/LogLines.h"

#include <gtest/gtest.h>

TEST(DebugeTest, BeginsWithTheLocalTime)
{
    // POSIX counts the other way round: UTC-8 is eight hours ahead of UTC.
    setenv("TZ", "UTC-8", 1);
    const ManualClock clock(1'700'010'303'007); // 2023-11-15 09:05:03.007 in China
    Time::Use(&clock);
    LogLines lines;
    Debuge::Log("x");
    Debuge::LogError("");
    Debuge::LogWarning("is full", SceneObject::Create("Barn"));
    Debuge::LogErrorFormat("{} of {}", 1, 2);
    EXPECT_EQ(lines.Take(), "I [09:05:03:007]x\nE [09:05:03:007]\nW is full (Barn)\nE 1 of 2\n");

    PlayerManager::ignoreOpcodeLogs = {7};
    PlayerManager::Log("blow", 7);
    PlayerManager::Log("gift", 8);
    EXPECT_EQ(lines.Take(), "W [09:05:03:007]以上收到协议 协议头=7：<color=#FF0000>blow</color>\n"
                            "I [09:05:03:007]以上收到协议 协议头=8：<color=#FF0000>gift</color>\n");

    // Switches off warnings and exceptions, while errors of scripts still come through.
    Debuge::isCs = false;
    Debuge::LogWarning("unheard");
    Debuge::LogException(std::runtime_error("unheard"));
    Debuge::LuaLogError("of a script");
    EXPECT_EQ(lines.Take(), "E of a script\n");
}
