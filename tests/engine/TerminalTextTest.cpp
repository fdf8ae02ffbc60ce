/*
 * Checks that a colour tag becomes a terminal colour, FF8000 as 255;128;0, or vanishes, while
 * other angle brackets stay.
 */
#include "engine/text/TerminalText.h"

#include <gtest/gtest.h>

TEST(TerminalTextTest, ColourTagsPaintATerminalAndNothingElse)
{
    constexpr const char* line = "[10:00]<color=#FF8000>收到</color> <Heartbeat>{1 < 2}";
    EXPECT_EQ(ForTerminal(line, true), "[10:00]\x1b[38;2;255;128;0m收到\x1b[39m <Heartbeat>{1 < 2}");
    EXPECT_EQ(ForTerminal(line, false), "[10:00]收到 <Heartbeat>{1 < 2}");
}
