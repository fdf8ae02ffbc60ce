/*
 * Lays out short texts and checks where lines break, which tags are taken out, where glyphs stand
 * and how they are drawn. Shown turns a layout back into text through the byte offset that each
 * glyph keeps, so most cases can be compared as strings. Sizes are easy to follow: an ideograph is
 * as wide as the text size, and a line is 1.2 times as high. The drawing tests read the vertices
 * of a draw list instead.
 */
#include "engine/text/TextLayout.h"

#include "engine/text/Utf8.h"
#include "engine/time/Time.h"

#include <gtest/gtest.h>

namespace
{
/// The characters that are shown, with / between lines.
std::string Shown(const std::string& text, const TextLayout& layout)
{
    std::string shown;
    for (const TextLayout::Line& line : layout.Lines())
    {
        // The first line is known by its address, and each later one gets a slash before it, so an
        // empty line shows as two slashes in a row.
        if (&line != &layout.Lines().front()) shown += '/';
        for (size_t i = line.first; i < line.end; ++i)
        {
            const TextLayout::Glyph& glyph = layout.Glyphs()[i];
            size_t end = glyph.offset;
            // This moves end past one whole UTF-8 character, which may be several bytes long.
            NextCharacter(text, end);
            if (glyph.index != TextLayout::Glyph::noIndex) shown += text.substr(glyph.offset, end - glyph.offset);
        }
    }
    return shown;
}

struct LineCase
{
    const char* text;
    float width; // ideographs are 10 wide
    const char* lines;
};
} // namespace

TEST(TextLayoutTest, BreaksLinesWhereTheScriptAllows)
{
    // With a width of 20, two ideographs fit, yet 市 moves down to keep the comma from beginning a
    // line. In the same way an opening bracket does not end a line and a closing one does not
    // begin it. A word without a place to break is cut where the room ends, and a newline at the
    // end opens one more empty line.
    const LineCase cases[] = {
        {"城市建设", 30, "城市建/设"},
        {"城市，建设", 20, "城/市，/建设"}, // no comma begins a line
        {"城（市建）设", 20, "城/（市/建）/设"},
        {"gate of heaven", 45, "gate of /heaven"},
        {"gate\u00A0of heaven", 45, "gate\u00A0of /heaven"},
        {"a b", 5, "a /b"}, // a blank needs no room at a line's end
        {"城gate市", 35, "城gate/市"},
        {"“gate”", 35, "“gate”"}, // its marks are narrow
        {"incomprehensible", 45, "incompre/hensible"},
        {"一\n\n二\n", 100, "一//二/"},
        {"", 100, ""},
    };
    for (const LineCase& each : cases)
        EXPECT_EQ(Shown(each.text, TextLayout(each.text, {.size = 10}, {0, 0, each.width, 100})), each.lines);
}

TEST(TextLayoutTest, TakesTagsOut)
{
    // The colour none is not known, so its tag stays as text, and so does the last closing tag,
    // which has nothing left to close.
    const std::string text = "a<color=red>b<size=20>城</size></color><b>c</b><color=none>1 < 2</b>";
    const TextLayout layout(text, {.size = 10}, {0, 0, 1000, 100});
    EXPECT_EQ(Shown(text, layout), "ab城c<color=none>1 < 2</b>") << "what is no tag stays";

    // Glyphs are found by their byte offset in the original text, in which the tags still count.
    // The result refers into the layout, which outlives each use here.
    const auto run = [&](size_t offset) -> const TextRun&
    {
        for (const TextLayout::Glyph& glyph : layout.Glyphs())
            if (glyph.offset == offset) return layout.Runs()[glyph.run];
        throw std::out_of_range("no glyph");
    };
    EXPECT_EQ(run(text.find("b<")).colour, Colour(1, 0, 0, 1));
    EXPECT_EQ(run(text.find("城")).colour, Colour(1, 0, 0, 1));
    EXPECT_EQ(run(text.find("城")).size, 20);
    EXPECT_TRUE(run(text.find("c</b>")).bold);
    EXPECT_EQ(run(text.find("1 <")).colour, std::nullopt);
    EXPECT_FALSE(run(text.find("1 <")).bold);
}

TEST(TextLayoutTest, PlacesTextInItsArea)
{
    const Rectangle area{100, 50, 60, 48}; // four lines high
    const auto corner = [&](TextAnchor anchor)
    {
        // Two lines of 12 make a block 24 high, and y goes up. From the top edge at 98 the second
        // line ends at 98 - 24 = 74; in the middle the block spans 62 to 86, and at the bottom it
        // ends at 50. The single ideograph is 10 wide, so centred it starts at 130 - 5 = 125.
        const TextLayout layout("城市\n建", {.size = 10, .anchor = anchor}, area);
        const Rectangle last = layout.Box(layout.Glyphs().back());
        return Vector2{std::round(last.x), std::round(last.y)};
    };
    EXPECT_EQ(corner(TextAnchor::UpperLeft), Vector2(100, 74));
    EXPECT_EQ(corner(TextAnchor::MiddleCentre), Vector2(125, 62));
    EXPECT_EQ(corner(TextAnchor::LowerRight), Vector2(150, 50));
}

TEST(TextLayoutTest, CutsOrShrinksWhatHasNoRoom)
{
    const std::string text = "一二三四五六七八九十";
    // The area holds four ideographs of size 10 in a line and two lines. Ten of them need three
    // lines, and without an overflow rule the third is kept although it has no room.
    const auto set = [&](const TextStyle& style) { return TextLayout(text, style, {0, 0, 40, 24}); };
    EXPECT_EQ(set({.size = 10}).Lines().size(), 3u);

    const TextLayout hidden = set({.size = 10, .overflow = TextOverflow::Hide});
    EXPECT_EQ(Shown(text, hidden), "一二三四/五六七八");
    EXPECT_TRUE(hidden.IsCut());
    const TextLayout dotted = set({.size = 10, .overflow = TextOverflow::Ellipsis});
    EXPECT_EQ(Shown(text, dotted), "一二三四/五六七八") << "… stands for the first character that is missing";
    // Shown goes by offsets and cannot tell the dots from the character whose place they take, so
    // the glyph indices are compared as well.
    EXPECT_NE(dotted.Glyphs().back().index, hidden.Glyphs().back().index);
    EXPECT_EQ(Shown(text, set({.size = 10, .wrap = false, .overflow = TextOverflow::Ellipsis})), "一二三四");

    // At size 9 four fit in a line, and three lines of 10.8 are too high. At size 8 five fit
    // exactly, and two lines take 19.2 of the 24.
    const TextLayout fitted = set({.size = 30, .smallest = 5, .largest = 30});
    EXPECT_EQ(Shown(text, fitted), "一二三四五/六七八九十");
    EXPECT_EQ(fitted.Runs()[0].size, 8);
    const TextLayout word("Upgrade", {.size = 30, .smallest = 5, .largest = 30}, {0, 0, 40, 60});
    EXPECT_EQ(word.Lines().size(), 1u) << "it shrinks rather than break a word";
    EXPECT_EQ(TextLayout::Measure(text, {.size = 10}), Vector2(100, 12));
}

TEST(TextLayoutTest, LooksTheSameWhateverItShowedBefore)
{
    // One layout that is set again and again must draw the same vertices as a new one made for the
    // same text. Neighbouring texts differ by a digit, a tag, their length or the word that moves
    // to another line, so something kept from the text before would show up.
    const TextPaint paints[] = {{}, {.colour = {1, 0, 0, 1}}, {.outlineWidth = 1}};
    const auto draw = [](const TextLayout& layout, const TextPaint& paint)
    {
        DrawList list;
        list.Reset({200, 100});
        layout.Draw(list, Matrix(), paint);
        std::vector<std::array<float, 4>> drawn;
        for (const DrawList::Vertex& each : list.Vertices())
            drawn.push_back({each.position.x, each.position.y, each.u, each.v + each.colour.r});
        return drawn;
    };
    const TextStyle styles[] = {{.size = 13},
                                {.size = 13, .anchor = TextAnchor::MiddleCentre},
                                {.size = 13, .wrap = false, .overflow = TextOverflow::Ellipsis},
                                {.size = 13, .overflow = TextOverflow::Hide},
                                {.size = 13, .smallest = 5, .largest = 30}};
    for (const TextStyle& style : styles)
    {
        const Rectangle area{0, 0, 90, 20};
        TextLayout kept;
        for (const char* text :
             {"剩余 00:12:35", "剩余 00:12:34", "剩余 00:12", "剩余 00:12:34", "To", "Ta", "Tall 1", "Tall a gate",
              "Tall a1", "<b>Tall</b> a1", "<b>Tall</b> a2", "A line 1 that", "A line 1 that breaks",
              "A line 1 that bends", "", "A", "123456789012", "1234567890123"})
        {
            kept.Set(text, style, area);
            const TextLayout fresh(text, style, area);
            for (const TextPaint& paint : paints) EXPECT_EQ(draw(kept, paint), draw(fresh, paint)) << text;
            // The plain paint comes last, so the next text is set after a drawing without an
            // outline.
            draw(kept, paints[0]);
        }
    }
}

TEST(TextLayoutTest, StretchesItsGlyphsWhileItGrows)
{
    const TextLayout layout("城", {.size = 20}, {0, 0, 100, 30});
    const auto draw = [&](float scale)
    {
        // Each drawing is a frame of its own, since the layout reacts to whether its scale has
        // changed from one to the next. The calls below therefore depend on their order: while the
        // scale grows, the glyph made for scale 1 is stretched, and once the scale of 2 comes a
        // second time, it is drawn sharp.
        Time::NextFrame();
        DrawList list;
        list.Reset({200, 100});
        const bool isSharp = layout.Draw(list, Matrix::Of({}, 0, {scale, scale}), {});
        const auto& [first, second] = std::tie(list.Vertices()[0], list.Vertices()[1]);
        // This is the width of the glyph in texels. The screen width divided by it is 1 when
        // nothing is stretched.
        const float pixels = (second.u - first.u) * static_cast<float>(list.Batches()[0].texture->width);
        return std::pair(isSharp, std::round((second.position.x - first.position.x) / pixels * 100) / 100);
    };
    EXPECT_EQ(draw(1), std::pair(true, 1.0f));
    EXPECT_EQ(draw(1.5f), std::pair(false, 1.5f));
    EXPECT_EQ(draw(2), std::pair(false, 2.0f));
    EXPECT_EQ(draw(2), std::pair(true, 1.0f));
}

TEST(TextLayoutTest, DrawsOnWholePixels)
{
    DrawList list;
    list.Reset({200, 100});
    // Area, offset and scale all have fractions, so whole positions can only come from rounding at
    // drawing time.
    const TextLayout layout("城市", {.size = 13}, {0.3f, 0.4f, 100, 30});
    layout.Draw(list, Matrix::Of({0.2f, 0.1f}, 0, {1.5f, 1.5f}), {});
    ASSERT_EQ(list.Vertices().size(), 8u);
    for (const DrawList::Vertex& vertex : list.Vertices())
    {
        EXPECT_EQ(vertex.position, Vector2(std::round(vertex.position.x), std::round(vertex.position.y)));
        const float pixel = vertex.u * static_cast<float>(list.Batches()[0].texture->width);
        EXPECT_EQ(pixel, std::round(pixel)) << "the glyph is drawn in the size in which it is shown";
    }
    // Vertex 4 begins the second glyph. The glyphs are 13 * 1.5 = 19.5 apart, with some room for
    // rounding and for their different shapes.
    EXPECT_NEAR(list.Vertices()[4].position.x - list.Vertices()[0].position.x, 19.5f, 1.5f);
}
