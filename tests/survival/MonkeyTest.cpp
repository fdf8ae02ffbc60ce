/*
 * Plays six seeded runs, each with its course in a file of its own for repeating, and expects an
 * empty report from each.
 */
#include "app/monkey/Monkey.h"
#include "tests/Paths.h"

#include <fstream>
#include <gtest/gtest.h>

/// Some of the runs that scripts/monkey.sh plays by the thousand.
class MonkeyTest : public testing::TestWithParam<int>
{
};
INSTANTIATE_TEST_SUITE_P(Seed, MonkeyTest, testing::Range(1, 7));

TEST_P(MonkeyTest, NothingBreaks)
{
    const std::string course = testing::TempDir() + "monkey-" + std::to_string(GetParam()) + ".txt";
    std::cout << "To repeat it: build/check/client --monkey " << course << std::endl;
    std::ofstream file(course);
    // Seeds 3 and 6 pass 0 moves, the other four pass 60.
    const int moves = GetParam() % 3 == 0 ? 0 : 60;
    EXPECT_EQ(Monkey::Play(static_cast<uint32_t>(GetParam()), moves, SOURCE_DIR "/tour", file), "");
}
