/*
 * Checks how ResourceRule turns a game path into a file, with rules and a list of files small
 * enough to follow by hand. The first fitting line decides; it may name a file, a pattern of files
 * or another path to look up, and may add a tint. The file's density and border come from the
 * list.
 */
#include "assets/ResourceRule.h"
#include "tests/Paths.h"

#include <gtest/gtest.h>

namespace
{
struct Asked
{
    const char* path;
    const char* name;
};
} // namespace

TEST(ResourceRuleTest, FirstFittingLineNamesTheFile)
{
    // Head/15_1 has no file named 15, so the number chooses among three heads: 15 % 3 = 0, the
    // first. In Model/8/2-3-07 the third star is 3, which leaves archers-3 and horse-3; 8 is even
    // and takes the first, 9 the second. Icon/6/7 becomes build/7 and is looked up again, which
    // gives ui/frame. The list for Wall goes on after its last comma.
    const ResourceRule rule(R"(
# heads
Head/*_1        head/*
Own             ui/frame    #ff8000
Model/*/*-*-*   march/*-{3}
Icon/*/*        =build/{2}  #ff0000
Icon/*          head/1
build/7         ui/frame
Wall/*          head/1:2,march/*-0,
                house
build/*         house
*               house
)",
                            "head/1\nhead/2\nhead/old\nhouse\nmarch/archers-0\nmarch/archers-3\nmarch/horse-0\n"
                            "march/horse-3\nui/frame 2 10 11 12 13\n");

    for (const auto& [path, name] : {Asked{"Head/2_1", "head/2"},           // the word itself
                                     {"Head/15_1", "head/1"},               // by number: 15 of 3
                                     {"Head/x/old_1", "head/old"},          // folders before the word don't matter
                                     {"Model/8/2-3-07", "march/archers-3"}, // two sets of direction 3
                                     {"Model/9/2-3-07", "march/horse-3"},
                                     {"Icon/6/7", "ui/frame"},
                                     {"Icon/6/8", "house"},
                                     {"ui/frame", "ui/frame"},
                                     {"Wall/2", "head/1"}, // by its place in the list
                                     {"Wall/3", "march/horse-0"},
                                     {"Wall/9", "house"},
                                     {"Head/{9}_1", "head/1"},
                                     {"", "house"}})
        EXPECT_EQ(rule.Find(path).name, name) << path;

    const ResourceFile own = rule.Find("Own");
    EXPECT_EQ(own.density, 2);
    EXPECT_EQ(own.border, (std::array{10, 11, 12, 13}));
    EXPECT_EQ(own.tint, (Colour{1, 128 / 255.0f, 0, 1}));
    EXPECT_EQ(rule.Find("Head/1_1").tint, Colour{});
    EXPECT_EQ(rule.Find("Icon/6/8").tint, (Colour{1, 0, 0, 1}));

    // A line that fits no file in the list is refused when the rules are read, not when a path is
    // looked up.
    EXPECT_THROW(ResourceRule("* gone\n", "house\n"), std::invalid_argument);
}
