#pragma once

#include "engine/drawing/DrawList.h"
#include "engine/text/Font.h"
#include "engine/text/TextMarkup.h"

#include <string>
#include <string_view>

/// Where a text stands in its area; the numbers count in reading order.
enum class TextAnchor : int32_t
{
    UpperLeft,
    UpperCentre,
    UpperRight,
    MiddleLeft,
    MiddleCentre,
    MiddleRight,
    LowerLeft,
    LowerCentre,
    LowerRight
};

/// What becomes of the part of a text that has no room in its area.
enum class TextOverflow : int32_t
{
    Show,
    Hide,    // whole lines, and what passes the right edge when lines don't wrap
    Ellipsis // the same, with … where it is cut
};

/// How a text is set. Lengths are in the units of its area.
struct TextStyle
{
    float size = 24;
    bool bold = false, italic = false;
    TextAnchor anchor = TextAnchor::UpperLeft;
    float lineSpacing = 1; // 1.5: half a line more between lines
    bool wrap = true;      // lines end at the area's edge
    TextOverflow overflow = TextOverflow::Show;
    float smallest = 0, largest = 0; // above 0: the largest whole size between them with which all fits, not `size`
    bool markup = true;              // reads tags

    MEMBERS(size, bold, italic, anchor, lineSpacing, wrap, overflow, smallest, largest, markup)
    bool operator==(const TextStyle&) const = default;
};

/// How a text is painted.
struct TextPaint
{
    Colour colour;          // of what no tag colours; its opacity counts for all
    Colour outline;         // drawn when it has a width
    float outlineWidth = 0; // in units of the text
    bool plain = false;     // ignores the tags' colours, as shadows do
    bool grey = false;

    bool operator==(const TextPaint&) const = default;
};

/// A text set into lines of glyphs. Keep it while text, style and area stay the same: painting is cheap, setting is
/// not. Positions are in the space of the area, with y pointing up.
class TextLayout
{
public:
    /// What a character of the text has become. Tags have none, and neither has what was cut.
    struct Glyph
    {
        uint32_t offset = 0; // of the character in the text, in bytes
        uint16_t index = 0;  // in the font; nothing is drawn for noIndex, such as a line's end
        uint16_t run = 0;
        Vector2 position; // where the pen stands, on the baseline
        float advance = 0;
        Vector2 shift;
        static constexpr uint16_t noIndex = 0xFFFF;
    };
    struct Line
    {
        size_t first = 0, end = 0; // its glyphs
        float baseline = 0, ascent = 0, descent = 0;
        float width = 0; // without the blanks at its end
    };

    TextLayout() = default;
    TextLayout(std::string_view text, const TextStyle& style, const Rectangle& area) { Set(text, style, area); }
    /// Sets another text, in the memory of the one before.
    void Set(std::string_view text, const TextStyle& style, const Rectangle& area);
    /// The room that a text takes when lines wrap at `width`.
    static Vector2 Measure(std::string_view text, TextStyle style, float width = 1e9f);

    const std::vector<Glyph>& Glyphs() const { return glyphs; }
    const std::vector<Line>& Lines() const { return lines; }
    const std::vector<TextRun>& Runs() const { return runs; }
    /// The room that the lines take.
    Vector2 Size() const { return size; }
    /// Whether a part of the text had no room.
    bool IsCut() const { return cut; }
    /// The place of a glyph in its line: as high as its font size, as wide as it moves the pen.
    Rectangle Box(const Glyph& glyph) const;

    /// False when the glyphs are stretched, because the text has just grown or shrunk: whoever keeps the triangles
    /// should draw anew in the next frame.
    bool Draw(DrawList& list, const Matrix& toScreen, const TextPaint& paint) const;

private:
    size_t SharedBeginning(std::string_view next) const;
    void Shape(size_t from);
    bool BreakLines(float width); ///< false when a word had to be broken
    void Fit(const Rectangle& area);
    void Cut(const Rectangle& area);
    void Place(const Rectangle& area);
    void AddLine(size_t first, size_t end);
    float Resolution(const Matrix& toScreen) const;
    void DrawGlyphs(DrawList& list, const Matrix& toScreen, float pixels, const TextPaint& paint, float outline) const;

    std::string text;
    TextStyle style;
    std::vector<TextRun> runs;
    std::vector<Glyph> glyphs;
    std::vector<Line> lines;
    Vector2 size;
    bool cut = false;

    // Glyphs are drawn as large as they are shown. While a text grows or shrinks, those of the frame before are
    // stretched instead, as every size would need glyphs of its own.
    mutable float resolution = 0, lastScale = 0; // pixels per unit
    mutable int64_t lastFrame = 0;

    // What counts down changes at its end: the beginning keeps its triangles.
    struct Drawn
    {
        Matrix toScreen;
        float pixels = 0;
        TextPaint paint;
        Vector2 start; // of the first glyph
        TexturePtr texture;
        std::vector<DrawList::Vertex> corners;
        std::vector<uint32_t> ends; // of the corners of each glyph that is still the same
    };
    mutable Drawn drawnGlyphs, drawnOutline;
};
