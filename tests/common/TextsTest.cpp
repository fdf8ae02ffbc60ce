/*
 * Tests the text helpers, from filling placeholders and shortening numbers to measuring what
 * players type and colouring names, along with some geometry and number checks. They are plain
 * calls from input to result, so the tables and single lines can be read in any order. Many cases
 * sit on a border: ties in rounding, negative values, empty texts and characters of more than one
 * byte.
 */
#include "common/Texts.h"
#include "common/Colours.h"
#include "common/CompositeFormat.h"
#include "common/GTTools.h"
#include "common/ServerTexts.h"
#include "common/Values.h"

#include <gtest/gtest.h>

using namespace ZCommonFunction;

TEST(TextsTest, FillsPlaceholders)
{
    const Args values{7, int64_t{1234567}, 2.5f, "rice"};
    // Doubled braces stand for one literal brace, so "{{{0}}}" is a brace, the value 7 and a
    // brace. A placeholder with an index too high, no end or an unknown format stays as written
    // instead of throwing.
    const std::pair<const char*, const char*> cases[] = {
        {"{0} of {3}", "7 of rice"},
        {"{0:D3} {1:N0} {2:f2}", "007 1,234,567 2.50"},
        {"{{{0}}}", "{7}"},
        {"{4}", "{4}"},
        {"{0", "{0"},
        {"{0:x}", "{0:x}"},
    };
    for (const auto& [text, filled] : cases) EXPECT_EQ(MergeString(text, values), filled);
    EXPECT_EQ(MergeString("{0}", {}), "{0}");
    // The words after the colon are singular and plural, chosen by the count.
    for (const auto& [count, words] : {std::pair{1, "1 day left"}, {2, "2 days left"}})
        EXPECT_EQ(MergeString("{0} {0:day|days} left", {count}), words);
    // The first line is the pattern and the rest are its values. 007 keeps its zeros as a name,
    // while 55300 is grouped as a number.
    EXPECT_EQ(ServerText("{0} took {1:N0}\n 007\n 55300"), "007 took 55,300") << "a name and a sum";

    // 0.125 is exact in binary, so this is a true tie; rounding to even would give 0.12.
    EXPECT_EQ(CompositeFormat::Number(0.125f, "F2"), "0.13") << "half away from zero";
    EXPECT_EQ(CompositeFormat::Number(-1234.56f, "N1"), "-1,234.6");
    // What rounds to zero must lose its minus sign too.
    EXPECT_EQ(CompositeFormat::Number(-0.001f, "N0"), "0");
    EXPECT_EQ(CompositeFormat::Number(int64_t{-1234567890123}, "N0"), "-1,234,567,890,123");
}

TEST(TextsTest, ShortensNumbers)
{
    EXPECT_EQ(ToFormatShort(-5), "0");
    EXPECT_EQ(ToFormatShort(999), "999");
    EXPECT_EQ(ToFormatShort(1999), "1.9K") << "rounds down";
    EXPECT_EQ(ToFormatShort(1234567), "1.2M");
    EXPECT_EQ(ToFormatKilo(1500, "N1"), "1.5K");
    EXPECT_EQ(ToCommaNumber(int64_t{-3}), "0");
    EXPECT_EQ(ToCommaNumber(int64_t{-3}, true), "-3");
    // Unlike the integer form above, the one for floats shows 0 for a negative value even with the
    // flag.
    EXPECT_EQ(ToCommaNumber(-3.0f, true), "0");
    EXPECT_EQ(GetByToNumble(999999), "999,999");
    EXPECT_EQ(ToPosition(1001), "X:0 Y:1");
}

TEST(TextsTest, MeasuresWhatPlayersWrite)
{
    // A Chinese character counts 2 and a Latin letter 1: 2 + 2 + 1 = 5. The slash counts 3, so
    // "go/" is 5 as well.
    EXPECT_EQ(GetTxtCount("城池a"), 5);
    EXPECT_EQ(GetTxtCount("go/"), 5);
    // A break follows as soon as a line is full, at the end of the text too; the 2 of the last
    // character below do not fill one.
    EXPECT_EQ(GetChatText("abcdef", 3), "abc\ndef\n");
    EXPECT_EQ(GetChatText("城a池", 3), "城a\n池");
    // Counts UTF-16 units: one for the first character and a surrogate pair for the second.
    EXPECT_EQ(GetStringToCharLength("城𠀀", false), 3u);
    EXPECT_FALSE(NameIsCanUse("ab", 3, false));
    EXPECT_TRUE(NameIsCanUse("城", 3, true));
    EXPECT_FALSE(NameIsCanUse("a^bcd", 3, false));
    EXPECT_EQ(StringRemoveEndNumble("Soldier12"), "Soldier");
    EXPECT_EQ(StringRemoveEndNumble("123"), "");
    EXPECT_EQ(ChatSplit("a##b"), (std::vector<std::string>{"a", "", "b"}));
    // Lengths of 0, 1, 2 and 3 bytes go through the different paddings.
    for (const char* text : {"", "a", "ab", "abc", "城池"}) EXPECT_EQ(Base64Decode(Base64Encode(text)), text);
    EXPECT_THROW(Base64Decode("?"), std::invalid_argument);
}

TEST(TextsTest, ColoursNames)
{
    // The last two digits are the alpha, 0x80 = 128; without them the colour is opaque.
    EXPECT_EQ(HexToColor("#FF000080").a, 128 / 255.0f);
    EXPECT_EQ(HexToColor("0x00FF00"), Colour({0, 1, 0, 1}));
    EXPECT_EQ(HeroQualityColor("x", 5), "<color=#FFF200>x</color>");
    // A quality without a colour returns the bare text here, whereas GetHeroNameColer returns an
    // empty one.
    EXPECT_EQ(HeroQualityColor("x", 8), "x");
    EXPECT_EQ(GetHeroNameColer(5, "x"), "");
    EXPECT_EQ(GetItemNameColer(5, "x"), "<color=#F8C702>x</color>");
}

TEST(ValuesTest, Calculates)
{
    // Counterclockwise turns are negative.
    EXPECT_FLOAT_EQ(Get2DAngle({1, 0}, {0, 1}), -90);
    EXPECT_FLOAT_EQ(Get2DEuler({1, 0}), -90);
    EXPECT_EQ(GetLarpVectorTimes({0, 0}, {10, 0}, 4), Vector3(4, 0));
    // The way is 3 long, so a step of 4 stops at its end.
    EXPECT_EQ(GetLarpVectorTimes({0, 0}, {3, 0}, 4), Vector3(3, 0));
    EXPECT_TRUE(IsPointInPolygon({0.5f, 0.5f}, {{0, 0}, {1, 0}, {1, 1}, {0, 1}}));
    // A point on the right edge counts as outside.
    EXPECT_FALSE(IsPointInPolygon({1, 0.5f}, {{0, 0}, {1, 0}, {1, 1}, {0, 1}}));
    const Vector2 top = GetNeighbourPosiont(TileNeighbour::Top, {0.1f, 0.1f});
    EXPECT_FLOAT_EQ(top.x, 0);
    EXPECT_FLOAT_EQ(top.y, 0.6f);
    EXPECT_FALSE(IsContainSameType(INT32_MIN, INT32_MIN)) << "the sign alone";
    // 50 is the first step of ten that holds 45; a bag of 60 already does and stays.
    EXPECT_EQ(GetBagNeedMax(20, 45, 10), 50);
    EXPECT_EQ(GetBagNeedMax(60, 45, 10), 60);
    EXPECT_EQ(ListSeparations<int>({1, 2, 3, 4, 5, 6, 7}, 3).back(), std::vector{7});
}

TEST(GTToolsTest, KnowsNumbers)
{
    // A leading point and a lone minus pass, but a point needs a digit after it.
    for (const char* text : {"12", "-3.5", ".5", "-"}) EXPECT_TRUE(GTTools::IsNumber(text)) << text;
    for (const char* text : {"1.", "1.2.3", "3-", ""}) EXPECT_FALSE(GTTools::IsNumber(text)) << text;
}
