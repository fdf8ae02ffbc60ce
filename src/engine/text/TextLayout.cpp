/*
 * Turns a text into placed glyphs and draws them as textured quads. Set shapes the runs into
 * glyphs, breaks them into lines or searches for a size that fits, cuts what has no room, and at
 * last moves everything to its anchor. Until that last step, positions are relative to the line
 * and baselines to the text's top. Draw chooses a resolution and emits the outline, then the
 * letters. Both setting and drawing reuse what an unchanged beginning of a single line left
 * behind, so the glyphs and the cached corners must stay in step.
 */
#include "engine/text/TextLayout.h"

#include "engine/text/GlyphAtlas.h"
#include "engine/text/LineBreak.h"
#include "engine/text/Utf8.h"
#include "engine/time/Time.h"

#include <algorithm>

namespace
{
constexpr float largestGlyph = 200; // pixels; larger ones are stretched

Font& FontOf(const TextRun& run) { return run.bold ? Font::Bold() : Font::Regular(); }

/// std::round, which calls a function here. Halves go up.
int Nearest(float number)
{
    // The cast cuts towards zero, so a negative number may need one less: -1.2 gives -0.7, then 0,
    // and the comparison makes it -1.
    const int whole = static_cast<int>(number + 0.5f);
    return whole - (static_cast<float>(whole) > number + 0.5f);
}

char32_t CharacterAt(std::string_view text, size_t offset) { return NextCharacter(text, offset); }
} // namespace

void TextLayout::Set(std::string_view source, const TextStyle& next, const Rectangle& area)
{
    // The area needn't be the same: kept glyphs lose only their positions, which AddLine and Place
    // write anew.
    const size_t shared = style == next ? SharedBeginning(source) : 0;
    text = source;
    style = next;
    while (!glyphs.empty() && glyphs.back().offset >= shared) glyphs.pop_back();
    // Counted before Shape adds more: only these glyphs may keep their corners.
    const size_t same = glyphs.size();
    lines.clear();
    size = {};
    cut = false;
    // Makes the next Draw take the current scale, even while the text grows or shrinks.
    resolution = 0;
    Shape(shared);
    if (style.largest > 0)
        Fit(area);
    else
        BreakLines(area.width);
    // Cutting changes the widths and the height that the anchor works with, so Place comes last.
    if (style.overflow != TextOverflow::Show) Cut(area);
    Place(area);
    // With five glyphs drawn and three kept, three ends remain and drawing goes on at the fourth.
    // Several lines or a cut text start from nothing.
    for (Drawn* drawn : {&drawnGlyphs, &drawnOutline})
        drawn->ends.resize(lines.size() == 1 && !cut ? std::min(drawn->ends.size(), same) : 0);
}

/// How many bytes of the next text can keep their glyphs. Only those of a plain line are as they were shaped.
size_t TextLayout::SharedBeginning(std::string_view next) const
{
    // Fit scales the glyphs and Cut removes some, so neither leaves them as Shape made them.
    // Several runs, or one that doesn't span the text, mean that tags were read.
    const bool isPlain = lines.size() == 1 && !cut && style.largest == 0 && runs.size() == 1 && runs[0].from == 0 &&
                         runs[0].to == text.size();
    if (!isPlain || (style.markup && next.find('<') != next.npos)) return 0;
    return Font::SharedBeginning(text, next);
}

Vector2 TextLayout::Measure(std::string_view text, TextStyle style, float width)
{
    // The area below has no height, so any other overflow would cut the text to its first line.
    style.overflow = TextOverflow::Show;
    style.anchor = TextAnchor::UpperLeft;
    static TextLayout measured;
    measured.Set(text, style, {0, 0, width, 0});
    return measured.Size();
}

/// The glyphs of what stands before `from` are there.
void TextLayout::Shape(size_t from)
{
    const TextRun plain{0, text.size(), style.size, style.bold, style.italic, {}};
    if (style.markup && text.find('<') != text.npos)
        runs = ReadMarkup(text, plain);
    else
        runs.assign(text.empty() ? 0 : 1, plain);

    static std::vector<Font::Glyph> shaped;
    glyphs.reserve(text.size() / 2);
    for (const TextRun& run : runs)
    {
        const auto number = static_cast<uint16_t>(&run - runs.data());
        // Runs that end before `from` are passed over; their glyphs are still there.
        for (size_t at = std::max(run.from, from); at < run.to;)
        {
            // The font gets one line at a time, without the line's end. Where none is left, npos
            // gives way to the run's end.
            const size_t end = std::min(text.find('\n', at), run.to);
            shaped.clear();
            FontOf(run).Shape(text, at, end, shaped);
            for (const Font::Glyph& each : shaped)
            {
                Glyph& glyph = glyphs.emplace_back();
                glyph.offset = each.offset;
                glyph.index = each.index;
                glyph.run = number;
                // The font's measures are for size 1: an advance of 0.5 at size 24 is 12.
                glyph.advance = each.advance * run.size;
                glyph.shift.x = each.shift.x * run.size;
                glyph.shift.y = each.shift.y * run.size;
            }
            // A line's end gets a glyph without width or picture, so that BreakLines finds it and
            // every line can be a range of glyphs.
            if (end < run.to) glyphs.push_back({static_cast<uint32_t>(end), Glyph::noIndex, number, {}, 0, {}});
            at = end + 1;
        }
    }
}

bool TextLayout::BreakLines(float width)
{
    lines.clear();
    size = {};
    if (glyphs.empty()) return true;
    if (text.find('\n') == text.npos)
    {
        // Tried as one line first; if that is too wide, the line and the size it added are taken
        // back.
        AddLine(0, glyphs.size()); // most texts are one
        if (!style.wrap || size.x <= width) return true;
        lines.clear();
        size = {};
    }

    bool isWhole = true;
    // `mayEnd` is the last place where this line may break; equal to `first`, there is none yet.
    size_t first = 0, mayEnd = 0;
    float pen = 0;
    char32_t before = 0;
    for (size_t i = 0; i < glyphs.size(); ++i)
    {
        const char32_t character = CharacterAt(text, glyphs[i].offset);
        if (character == '\n')
        {
            AddLine(first, i + 1);
            first = mayEnd = i + 1;
            pen = 0;
            continue;
        }
        if (style.wrap && i > first)
        {
            if (MayBreakBetween(before, character)) mayEnd = i;
            // The small surplus forgives rounding, as when Fit divides the width by a scale.
            // Blanks may pass the edge, since a line's width leaves them out. The first glyph of a
            // line stays, however wide, so every line moves forward.
            if (pen + glyphs[i].advance > width * 1.0001f && !IsBlank(character))
            {
                if (mayEnd == first)
                {
                    mayEnd = i; // a word longer than the line
                    // Fit takes this as a size that is too large.
                    isWhole = false;
                }
                AddLine(first, mayEnd);
                first = mayEnd;
                pen = 0;
                // What stood behind the break is now in the new line. With the break at glyph 4
                // and the overflow at 6, the pen starts with the advances of 4 and 5.
                for (size_t moved = first; moved < i; ++moved) pen += glyphs[moved].advance;
            }
        }
        pen += glyphs[i].advance;
        before = character;
    }
    AddLine(first, glyphs.size());
    return isWhole;
}

/// A text that ends with a line's end has an empty last line.
void TextLayout::AddLine(size_t first, size_t end)
{
    Line line{first, end, 0, 0, 0, 0};
    // An empty line has no glyph to take its height from, so the last run gives it.
    float pen = 0, largest = first == end ? runs.back().size : 0;
    for (size_t i = first; i < end; ++i)
    {
        Glyph& glyph = glyphs[i];
        glyph.position = {pen, 0};
        pen += glyph.advance;
        largest = std::max(largest, runs[glyph.run].size);
    }
    // Goes back over blanks and line ends to the last visible glyph. A line of blanks keeps width
    // 0.
    for (size_t i = end; i > first && line.width == 0; --i)
        if (glyphs[i - 1].index != Glyph::noIndex && !IsBlank(CharacterAt(text, glyphs[i - 1].offset)))
            line.width = glyphs[i - 1].position.x + glyphs[i - 1].advance;
    line.ascent = largest * Font::ascent;
    line.descent = largest * Font::descent;
    const float height = line.ascent + line.descent;
    // y points up, so baselines fall below 0. With ascent 24, descent 6 and spacing 1.5, the first
    // is at -24 and the size becomes 30; the second is at -30 - 24 - 15 = -69 and the size 75.
    line.baseline = -size.y - line.ascent - (lines.empty() ? 0 : height * (style.lineSpacing - 1));
    size.y = line.descent - line.baseline;
    size.x = std::max(size.x, line.width);
    lines.push_back(line);
}

void TextLayout::Fit(const Rectangle& area)
{
    const auto fits = [&](int wanted)
    {
        // Instead of scaling all glyphs for each trial, the width is scaled the other way: size 12
        // for a text shaped at 24 breaks at twice the width.
        const float scale = static_cast<float>(wanted) / style.size;
        return BreakLines(area.width / scale) && size.y * scale <= area.height * 1.0001f &&
               size.x * scale <= area.width * 1.0001f;
    };
    // A search by halves: `fitting` is the best size so far and `tooLarge` is never used. From 10
    // to 20 it starts with 10 and 21 and tries 15. The smallest is not tried, but taken when
    // nothing larger fits.
    int fitting = static_cast<int>(std::max(1.0f, style.smallest)), tooLarge = static_cast<int>(style.largest) + 1;
    while (fitting + 1 < tooLarge)
    {
        const int middle = (fitting + tooLarge) / 2;
        (fits(middle) ? fitting : tooLarge) = middle;
    }

    const float scale = static_cast<float>(fitting) / style.size;
    // The runs must follow their glyphs, as line heights, boxes and the pictures' sizes come from
    // them.
    for (TextRun& run : runs) run.size *= scale;
    for (Glyph& glyph : glyphs)
    {
        glyph.advance *= scale;
        glyph.shift = glyph.shift * scale;
    }
    // The last trial may have been another size, and its lines were in unscaled units.
    BreakLines(area.width);
}

void TextLayout::Cut(const Rectangle& area)
{
    // The first line always stays. The space below the letters may stand out.
    const auto hasRoom = [&](const Line& line) { return line.descent / 2 - line.baseline <= area.height; };
    // An empty text has 0 here and returns below, so lines.back() has a line wherever it is used.
    size_t shown = std::min<size_t>(1, lines.size());
    while (shown < lines.size() && hasRoom(lines[shown])) ++shown;
    const bool endsEarly = shown < lines.size();
    const auto isWide = [&](const Line& line) { return !style.wrap && line.width > area.width * 1.0001f; };
    if (!endsEarly && std::none_of(lines.begin(), lines.end(), isWide)) return;

    cut = true;
    lines.resize(shown);
    // Lines are index ranges, so glyphs are copied line by line and each line gets its new range.
    std::vector<Glyph> kept;
    for (Line& line : lines)
    {
        const size_t first = kept.size();
        kept.insert(kept.end(), glyphs.begin() + static_cast<std::ptrdiff_t>(line.first),
                    glyphs.begin() + static_cast<std::ptrdiff_t>(line.end));
        const bool isLast = endsEarly && &line == &lines.back();
        // When lines below are left out, the last one shown gets the dots even if it has room
        // itself.
        if (isWide(line) || (isLast && style.overflow == TextOverflow::Ellipsis))
        {
            // The line has a glyph here: only the empty line at a text's end has none, and that is
            // neither too wide nor followed by another. For Hide the dots stay without picture and
            // width and are not added.
            Glyph dots{kept.back().offset, Glyph::noIndex, kept.back().run, {}, 0, {}};
            if (style.overflow == TextOverflow::Ellipsis)
            {
                const TextRun& run = runs[dots.run];
                std::vector<Font::Glyph> shaped;
                FontOf(run).Shape("…", 0, 3, shaped);
                dots.index = shaped[0].index;
                dots.advance = shaped[0].advance * run.size;
            }
            const auto reach = [&]
            { return kept.size() == first ? 0 : kept.back().position.x + kept.back().advance + dots.advance; };
            // With an area of 100 and dots of 12, a glyph that ends at 92 goes and one that ends
            // at 84 stays. Blanks and line ends go too, so the dots stand right behind a visible
            // character.
            while (kept.size() > first && (reach() > area.width || kept.back().index == Glyph::noIndex ||
                                           IsBlank(CharacterAt(text, kept.back().offset))))
            {
                dots.offset = kept.back().offset;
                kept.pop_back();
            }
            // When no glyph is left, reach() is 0 and the dots alone make the width.
            line.width = std::max(reach(), dots.advance);
            dots.position.x = line.width - dots.advance;
            if (dots.index != Glyph::noIndex) kept.push_back(dots);
        }
        line.first = first;
        line.end = kept.size();
    }
    glyphs = std::move(kept);
    size = {0, lines.back().descent - lines.back().baseline};
    for (const Line& line : lines) size.x = std::max(size.x, line.width);
}

void TextLayout::Place(const Rectangle& area)
{
    // MiddleRight is 5: column 2 / 2 = 1 and row 1 / 2 = 0.5.
    const auto column = static_cast<float>(static_cast<int>(style.anchor) % 3) / 2;
    const auto row = static_cast<float>(static_cast<int>(style.anchor) / 3) / 2;
    // In an area 100 high, a text 40 high with row 0.5 begins 30 below the upper edge.
    const float top = area.y + area.height - row * (area.height - size.y);
    for (Line& line : lines)
    {
        line.baseline += top;
        const float left = area.x + column * (area.width - line.width);
        // Adds to what AddLine wrote, so this may run only once for each breaking of lines.
        for (size_t i = line.first; i < line.end; ++i) glyphs[i].position += {left, line.baseline};
    }
}

Rectangle TextLayout::Box(const Glyph& glyph) const
{
    const float height = runs[glyph.run].size;
    return {glyph.position.x, glyph.position.y - height * Font::descent, glyph.advance,
            height * (Font::ascent + Font::descent)};
}

float TextLayout::Resolution(const Matrix& toScreen) const
{
    // The root of the determinant is the mean scale: 2 across and 8 up give 4. A mirrored matrix
    // has a negative one, hence fabs.
    const float scale = std::sqrt(std::fabs(toScreen.xx * toScreen.yy - toScreen.xy * toScreen.yx));
    // Changing means another scale than at the last drawing, in this frame or the one before.
    // After a pause the new scale is taken at once.
    const bool isChanging = std::fabs(scale - lastScale) > scale * 0.001f && Time::FrameCount() - lastFrame <= 1;
    if (!isChanging || resolution == 0) resolution = std::min(scale, largestGlyph / runs[0].size);
    lastScale = scale;
    lastFrame = Time::FrameCount();
    return resolution;
}

bool TextLayout::Draw(DrawList& list, const Matrix& toScreen, const TextPaint& paint) const
{
    if (glyphs.empty()) return true;
    const float pixels = Resolution(toScreen);
    // DrawGlyphs divides by this.
    if (pixels <= 0) return true;
    // The outline goes first, so that the letters lie over it.
    if (paint.outlineWidth > 0) DrawGlyphs(list, toScreen, pixels, paint, paint.outlineWidth);
    DrawGlyphs(list, toScreen, pixels, paint, 0);
    return pixels == std::min(lastScale, largestGlyph / runs[0].size);
}

void TextLayout::DrawGlyphs(DrawList& list, const Matrix& toScreen, float pixels, const TextPaint& paint,
                            float outline) const
{
    const auto isNear = [](float a, float b) { return std::fabs(a - b) < 0.001f; };
    const bool isUpright =
        isNear(toScreen.xx, pixels) && isNear(toScreen.yy, pixels) && isNear(toScreen.xy, 0) && isNear(toScreen.yx, 0);
    // What the matrix does beyond the resolution: it turns and stretches each quad around its pen,
    // so it has no offset.
    const Matrix turn =
        isUpright
            ? Matrix()
            : Matrix{toScreen.xx / pixels, toScreen.xy / pixels, toScreen.yx / pixels, toScreen.yy / pixels, 0, 0};

    Drawn& drawn = outline > 0 ? drawnOutline : drawnGlyphs;
    auto& [place, resolved, painted, start, texture, corners, ends] = drawn;
    // Kept corners hold only for the same matrix, resolution, paint and start. The start differs
    // when, say, a centred text has become wider.
    if (!(place == toScreen && resolved == pixels && painted == paint && start == glyphs[0].position))
    {
        ends.clear();
        place = toScreen;
        resolved = pixels;
        painted = paint;
        start = glyphs[0].position;
    }

    // Those with the same texture. Each member is written where it belongs: whole vertices would be put together first.
    if (corners.size() < glyphs.size() * 4) corners.resize(glyphs.size() * 4);
    // Continues behind the kept corners, which go to the list together with the new ones.
    DrawList::Vertex* next = corners.data() + (ends.empty() ? 0 : ends.back());
    const auto drawThem = [&]
    {
        list.Quads(texture, {corners.data(), next});
        next = corners.data();
    };
    bool isWhole = true;
    const TextRun* run = nullptr;
    ScreenColour shown;
    GlyphAtlas::Key look;
    // The end is noted in the loop's step, so a skipped glyph gets one too and ends[i] belongs to
    // glyph i.
    for (size_t i = ends.size(); i < glyphs.size(); ++i, ends.push_back(static_cast<uint32_t>(next - corners.data())))
    {
        const Glyph& glyph = glyphs[i];
        if (glyph.index == Glyph::noIndex) continue;
        if (run != &runs[glyph.run])
        {
            run = &runs[glyph.run];
            Colour colour = outline > 0 ? paint.outline.WithAlpha(paint.outline.a * paint.colour.a) : paint.colour;
            if (run->colour && outline == 0 && !paint.plain)
                colour = run->colour->WithAlpha(run->colour->a * paint.colour.a);
            shown = paint.grey ? colour.Grey() : colour;
            // Size 24 at 2 pixels per unit gives 192 quarters. The outline stops at 255, the most
            // its byte holds.
            look = GlyphAtlas::Key({.quarterPixels = static_cast<uint16_t>(std::lround(run->size * pixels * 4)),
                                    .outline = static_cast<uint8_t>(std::min(255.0f, std::ceil(outline * pixels * 4))),
                                    .bold = run->bold,
                                    .italic = run->italic});
        }
        int shift = 0;
        Vector2 pen = toScreen * (glyph.position + glyph.shift);
        if (isUpright)
        {
            // Letters stand on quarters of a pixel, for even gaps; ideographs on whole ones, for sharp strokes.
            const bool isWide = glyph.advance > run->size * 0.95f;
            const int quarters = isWide ? Nearest(pen.x) * 4 : Nearest(pen.x * 4);
            // 10.3 is 41 quarters: pixel 10 and shift 1. Below zero it works too: -1 quarter is
            // pixel -1 and shift 3.
            pen = {static_cast<float>(quarters >> 2), static_cast<float>(Nearest(pen.y))};
            shift = quarters & 3;
        }
        const GlyphAtlas::Picture& picture = GlyphAtlas::Find(look.Of(glyph.index, shift));
        if (!picture.texture) continue;
        if (picture.texture != texture)
        {
            if (next != corners.data())
            {
                drawThem();
                isWhole = false;
            }
            texture = picture.texture;
        }
        const auto corner = [&](float x, float y, float u, float v)
        {
            next->position.x = pen.x + x;
            next->position.y = pen.y + y;
            next->colour = shown;
            next->u = u;
            next->v = v;
            ++next;
        };
        const float right = picture.left + picture.width, bottom = picture.top - picture.height;
        corner(picture.left, picture.top, picture.u0, picture.v0);
        corner(right, picture.top, picture.u1, picture.v0);
        corner(right, bottom, picture.u1, picture.v1);
        corner(picture.left, bottom, picture.u0, picture.v1);
        if (!isUpright)
            for (DrawList::Vertex* turned = next - 4; turned != next; ++turned)
                turned->position = pen + turn * (turned->position - pen);
    }
    drawThem();
    // After a change of texture the buffer holds only the last batch, so the ends no longer match
    // it and the next drawing starts anew.
    if (!isWhole) ends.clear();
}
