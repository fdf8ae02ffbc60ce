/*
 * Turns structs and lists into text in braces and back, and compares the results as text. Writing
 * is checked against fixed strings first, since the tests for reading write their result again in
 * order to compare it. The reading cases show how much the reader forgives and the one kind of
 * text it refuses.
 */
#include "engine/packs/StringSerialize.h"

#include "tests/engine/PackedSample.h"

#include <gtest/gtest.h>

namespace
{
struct Row
{
    // These starting values differ from zero and empty, so the cases show which of them survive
    // when a text leaves the member out.
    int32_t a = 1;
    std::string s = "hi";
    std::vector<int32_t> l{2, 3};
    bool b = true;
    Part o{4};
    MEMBERS(a, s, l, b, o)
};

struct RowCase
{
    const char* text;
    const char* read; // written again
};
} // namespace

TEST(StringSerializeTest, WritesNamesAndBraces)
{
    EXPECT_EQ(StringSerialize::Serialize(Row()), "{a=1,s={hi},l={2,3},b=True,o={x=4}}");
    EXPECT_EQ(StringSerialize::Serialize(FullSample()),
              "{count=5,text={ab},numbers={1,2},flag=True,part={x=4},byte=255,ratio=0.5,season=4,seasons={4,1},"
              "parts={{x=1},{x=2}},"
              "children={{count=0,text={},numbers={},flag=False,part={x=7},byte=0,ratio=0,season=1,seasons={},parts={},"
              "children={},shared={x=7},names={},unpacked={},unpackedToo={},union=0,id=0}},"
              "shared={x=7},names={3,{c},1,{a},2,{b}},unpacked={},unpackedToo={},union=6,id=-2}");
    // Floats are written with seven significant digits, so 1234567.9 becomes 1234568, and very
    // large or small ones get an exponent of at least two digits.
    EXPECT_EQ(StringSerialize::Serialize(std::vector<float>{1234567.9f, 1e10f, 0.1f, -2.5e-7f}),
              "{1234568,1E+10,0.1,-2.5E-07}");
}

TEST(StringSerializeTest, ReadsWhatItWrote)
{
    const std::string text = StringSerialize::Serialize(FullSample());
    EXPECT_EQ(StringSerialize::Serialize(StringSerialize::Deserialize<Sample>(text)), text);
}

TEST(StringSerializeTest, ReadsRows)
{
    // Values go to members by name in whatever order, or by position when they have no names. The
    // last of two equal names wins, and unknown names are passed over. A number that is malformed
    // or too large becomes 0, and a text without its closing brace is lost while the members
    // before it stay.
    const RowCase cases[] = {
        {"{}", "{a=0,s={},l={},b=True,o={x=0}}"},
        {"a=1", "{a=0,s={},l={},b=True,o={x=0}}"},
        {"{o={x={5}},b={ FALSE },l={},s={a,b=c{d}},a={ +12 }}rest", "{a=12,s={a,b=c{d}},l={},b=False,o={x=5}}"},
        {"{5,{x=y},{1,2,},0,{6}}", "{a=5,s={x=y},l={1,2},b=True,o={x=6}}"},
        {"{a=1,a=2,b=false,none=3}", "{a=2,s={},l={},b=False,o={x=0}}"},
        {"{a=12x,l={1=7,2,99999999999},b={}}", "{a=0,s={},l={0,2,0},b=True,o={x=0}}"},
        {"{a=1,o={x=3},s={u", "{a=1,s={},l={},b=True,o={x=3}}"},
    };
    for (const RowCase& row : cases)
        EXPECT_EQ(StringSerialize::Serialize(StringSerialize::Deserialize<Row>(row.text)), row.read) << row.text;
    // Text straight after the closing brace is ignored, as in the third case, but a second closing
    // brace is refused.
    EXPECT_THROW(StringSerialize::Deserialize<Row>("{a=1}},{a=2}"), std::invalid_argument);
}

TEST(StringSerializeTest, ReadsListsOfGroups)
{
    using Awards = std::vector<std::vector<int32_t>>;
    EXPECT_EQ(StringSerialize::Deserialize<Awards>("{{1,100},{2,50}}"), (Awards{{1, 100}, {2, 50}}));
    EXPECT_EQ(StringSerialize::Deserialize<std::vector<std::string>>("{{p},{q}}"),
              (std::vector<std::string>{"p", "q"}));
}
