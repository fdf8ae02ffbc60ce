#include "framework/Debuge.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"
#include "tests/LogLines.h"

#include <gtest/gtest.h>

TEST(DebugeTest, BeginsWithTheLocalTime)
{
    setenv("TZ", "UTC-8", 1);
    const ManualClock clock(1'700'010'303'007); // 2023-11-15 09:05:03.007 in China
    Time::Use(&clock);
    LogLines lines;
    Debuge::Log("x");
    Debuge::LogError("");
    Debuge::LogWarning("is full", SceneObject::Create("Barn"));
    Debuge::LogErrorFormat("{} of {}", 1, 2);
    EXPECT_EQ(lines.Take(), "I [09:05:03:007]x\nE [09:05:03:007]\nW is full (Barn)\nE 1 of 2\n");

    Debuge::isCs = false;
    Debuge::LogWarning("unheard");
    Debuge::LogException(std::runtime_error("unheard"));
    Debuge::LuaLogError("of a script");
    EXPECT_EQ(lines.Take(), "E of a script\n");
}
