/*
 * Hands chat lines to ChatLinks::Tagged and compares what it makes of them: sound links become
 * tags, while broken links and markup typed by a player stay words.
 */
#include "social/ChatLinks.h"
#include "tests/SampleTables.h"

#include <gtest/gtest.h>

TEST(ChatLinksTest, OnlySoundLinksBecomeTags)
{
    LoadSampleTables();
    // A link with too few numbers, with a target that isn't a number or of an unknown kind leaves
    // just its words.
    const std::pair<const char*, const char*> cases[] = {
        {"go <a href=1#12#34>here</a>!", "go <link=1#12#34=here/>!"},
        {"<a href=2#101>x</a><a href=2#201>x</a>", "<image=UI2/Chat/1/face_1><image=~UI2/Chat/2/face_1>"},
        {"<a href=3#7#8>[<color=#ff0000>sword</color>]</a>", "<link=3#7#8=[sword]/>"},
        {"<a href=1#12>short</a> <a href=2#x>face</a> <a href=>none</a> <a href=9#1#2>kind</a>",
         "short face none kind"},
        {"<a href=3#99999999999999999999#1>huge</a>", "huge"},
        {"<a href=1#1#2>a/><size=99>b</a>", "<link=1#1#2=a/›‹size=99›b/>"},
        {"<a href=1#1#2>open", "‹a href=1#1#2›open"},
        {"<color=red>plain\n", "‹color=red›plain "}};
    for (const auto& [said, tagged] : cases) EXPECT_EQ(ChatLinks::Tagged(said), tagged);
    // With true, the colour tag passes unchanged.
    EXPECT_EQ(ChatLinks::Tagged("<color=red>Go</color> <a href=1#1#2>there</a>", true),
              "<color=red>Go</color> <link=1#1#2=there/>");
}
