/*
 * Turns text into measured glyphs with HarfBuzz and draws single glyphs with FreeType, both from
 * the same font file. Shape cuts a text into characters that stand alone, whose measures are kept
 * in a table, and words, which ShapeWord shapes and remembers. Measures are divided by perEm, so
 * they hold for any size; Draw works in pixels. Caches, shaping buffer and the face's current size
 * change with the calls, so calls on one Font must not overlap.
 */
#include "engine/text/Font.h"

#include "engine/files/Settings.h"
#include "engine/text/Utf8.h"

#include <algorithm>
#include <array>
#include <fmt/format.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include <hb-ot.h>
#include <hb.h>
#include <unordered_map>

struct Font::Files
{
    struct Metrics
    {
        uint16_t glyph = 0, advance = unknown;
        static constexpr uint16_t unknown = 0xFFFF;
    };

    FT_Library library = nullptr;
    FT_Face face = nullptr;
    FT_Stroker stroker = nullptr;
    hb_font_t* shaper = nullptr;
    hb_buffer_t* buffer = hb_buffer_create();
    // Indexed by the character itself, so StandsAlone must not accept one from 0x10000 on.
    std::vector<Metrics> known{0x10000};                       // of characters that always look the same
    std::unordered_map<std::string, std::vector<Glyph>> words; // of other scripts
    /// Found again without a search.
    struct Recent
    {
        std::string_view word;
        const std::vector<Glyph>* glyphs = nullptr;
    };
    // Views keys of words and points at its values. These stay in place when the map grows, but
    // not when it is cleared, so both are emptied together.
    std::array<Recent, 256> recent;
    float perEm = 0;

    ~Files()
    {
        hb_buffer_destroy(buffer);
        hb_font_destroy(shaper);
        if (stroker) FT_Stroker_Done(stroker);
        FT_Done_FreeType(library); // with its faces
    }
};

namespace
{
constexpr size_t mostWords = 4096;

/// Ideographs, syllables, their punctuation and digits stand alone: neighbours don't change them.
bool StandsAlone(char32_t c)
{
    return (c >= '0' && c <= '9') || (c >= 0x2E80 && c < 0xA000 && c != 0x3099 && c != 0x309A) ||
           (c >= 0xAC00 && c < 0xD7A4) || (c >= 0xFF00 && c < 0xFFF0);
}
} // namespace

Font& Font::Regular()
{
    static Font font("font.regular");
    return font;
}

Font& Font::Bold()
{
    static Font font("font.bold");
    return font;
}

Font::Font(std::string_view setting) : files(std::make_unique<Files>())
{
    const std::string path = Settings::Text(setting);
    const int number = Settings::Number("font.number");
    // FreeType gives 0 for success, and the first failure skips the rest. When this throws, files
    // is complete already and its destructor frees what was opened.
    if (FT_Init_FreeType(&files->library) || FT_New_Face(files->library, path.c_str(), number, &files->face) ||
        FT_Stroker_New(files->library, &files->stroker))
        throw std::runtime_error(fmt::format("{} is no font: set {}", path, setting));

    hb_blob_t* blob = hb_blob_create_from_file(path.c_str());
    hb_face_t* face = hb_face_create(blob, static_cast<unsigned>(number));
    files->shaper = hb_font_create(face);
    files->perEm = static_cast<float>(hb_face_get_upem(face));
    // HarfBuzz counts references: shaper keeps the face and the face its blob, so only the
    // constructor's own shares end here.
    hb_face_destroy(face);
    hb_blob_destroy(blob);
}

Font::~Font() = default;

void Font::Shape(std::string_view text, size_t from, size_t to, std::vector<Glyph>& glyphs)
{
    const float em = 1 / files->perEm;
    for (size_t at = from; at < to;)
    {
        const size_t start = at;
        char32_t character = NextCharacter(text, at);
        if (StandsAlone(character))
        {
            Files::Metrics& metrics = files->known[character];
            if (metrics.advance == Files::Metrics::unknown)
            {
                hb_codepoint_t glyph = 0;
                hb_font_get_nominal_glyph(files->shaper, character, &glyph);
                metrics.glyph = static_cast<uint16_t>(glyph);
                metrics.advance = static_cast<uint16_t>(hb_font_get_glyph_h_advance(files->shaper, glyph));
            }
            Glyph& glyph = glyphs.emplace_back();
            glyph.offset = static_cast<uint32_t>(start);
            glyph.index = metrics.glyph;
            glyph.advance = metrics.advance * em;
            continue;
        }

        // A word takes its closing blank along, but ends before a character that stands alone: "ab
        // 5" gives the word "ab " and then the digit. One that was read too far is left to the
        // next round.
        size_t end = at;
        while (at < to && character != ' ')
        {
            character = NextCharacter(text, at);
            if (StandsAlone(character)) break;
            end = at;
        }
        at = end;
        const std::vector<Glyph>& word = ShapeWord(text.substr(start, end - start));
        glyphs.insert(glyphs.end(), word.begin(), word.end());
        // ShapeWord counts offsets from the word's beginning, as the word may come anywhere; only
        // the copies are moved to their place in the text.
        for (size_t i = glyphs.size() - word.size(); i < glyphs.size(); ++i)
            glyphs[i].offset += static_cast<uint32_t>(start);
    }
}

size_t Font::SharedBeginning(std::string_view a, std::string_view b)
{
    // A word is shaped as a whole. It begins after a blank; a digit stands alone.
    const auto isDigit = [](std::string_view text, size_t at) { return text[at] >= '0' && text[at] <= '9'; };
    const auto endsBefore = [&](std::string_view text, size_t at) { return at == text.size() || isDigit(text, at); };
    // Bytes before the first difference are equal, so looking back in a is enough. For "new name"
    // and "new names" it lies at 8, inside a word of b, and the result falls back to 4, behind the
    // blank.
    auto at = static_cast<size_t>(std::ranges::mismatch(a, b).in1 - a.begin());
    if (endsBefore(a, at) && endsBefore(b, at)) return at;
    while (at > 0 && a[at - 1] != ' ')
        if (isDigit(a, --at)) break;
    return at;
}

/// Most words come back again and again.
const std::vector<Font::Glyph>& Font::ShapeWord(std::string_view word)
{
    // The word must not be empty, as its bytes are read. Size, first and middle byte choose the
    // slot: "the" gives 93 + 812 + 104 = 1009, so slot 241 of 256. A different word there fails
    // the comparison and is replaced.
    const auto first = static_cast<uint8_t>(word.front()), middle = static_cast<uint8_t>(word[word.size() / 2]);
    Files::Recent& last = files->recent[(word.size() * 31 + first * 7 + middle) % files->recent.size()];
    if (last.word == word) return *last.glyphs;
    if (files->words.size() > mostWords)
    {
        files->words.clear();
        files->recent = {};
    }
    const auto [known, isNew] = files->words.try_emplace(std::string(word));
    std::vector<Glyph>& glyphs = known->second;
    // The view must be of the map's own key, as the caller's text may be gone by the next call.
    last = {known->first, &glyphs};
    if (!isNew) return glyphs;

    const auto isLatin = [](char letter)
    { return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z'); };
    // Ligatures would leave characters without a glyph of their own. Quotation marks are as wide as an ideograph, but
    // not around Latin letters.
    const hb_feature_t features[] = {
        {HB_TAG('l', 'i', 'g', 'a'), 0, 0, HB_FEATURE_GLOBAL_END},
        {HB_TAG('c', 'l', 'i', 'g'), 0, 0, HB_FEATURE_GLOBAL_END},
        {HB_TAG('p', 'w', 'i', 'd'), std::ranges::any_of(word, isLatin), 0, HB_FEATURE_GLOBAL_END}};
    hb_buffer_clear_contents(files->buffer);
    // Each character keeps a cluster of its own, so that the glyph of an accent has the accent's
    // offset and not that of its letter.
    hb_buffer_set_cluster_level(files->buffer, HB_BUFFER_CLUSTER_LEVEL_MONOTONE_CHARACTERS);
    hb_buffer_add_utf8(files->buffer, word.data(), static_cast<int>(word.size()), 0, -1);
    hb_buffer_guess_segment_properties(files->buffer);
    // Overrides the guess, which would lay out Hebrew or Arabic from the right; glyphs are wanted
    // in the order of the text.
    hb_buffer_set_direction(files->buffer, HB_DIRECTION_LTR);
    hb_shape(files->shaper, files->buffer, features, std::size(features));

    const float em = 1 / files->perEm;
    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(files->buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(files->buffer, nullptr);
    for (unsigned i = 0; i < count; ++i)
        glyphs.push_back({infos[i].cluster,
                          static_cast<uint16_t>(infos[i].codepoint),
                          static_cast<float>(places[i].x_advance) * em,
                          {static_cast<float>(places[i].x_offset) * em, static_cast<float>(places[i].y_offset) * em}});
    return glyphs;
}

Font::Bitmap Font::Draw(uint16_t index, const Look& look)
{
    // Hints of the light kind move strokes up and down only, so widths stay as measured.
    FT_Set_Char_Size(files->face, static_cast<FT_F26Dot6>(look.pixels * 64), 0, 72, 72);
    // A glyph that can't be loaded or has no outline gives an empty bitmap, which GlyphAtlas
    // treats like a blank.
    if (FT_Load_Glyph(files->face, index, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)) return {};
    FT_Glyph glyph = nullptr;
    if (files->face->glyph->format != FT_GLYPH_FORMAT_OUTLINE || FT_Get_Glyph(files->face->glyph, &glyph)) return {};

    // Fixed point with 16 binary places: 0x3333 is about 0.2, so what lies 10 pixels above the
    // baseline moves 2 to the right.
    FT_Matrix slant{0x10000, 0x3333, 0, 0x10000};
    // Outlines are measured in 64ths of a pixel: a shift of 0.25 becomes 16.
    FT_Vector shift{static_cast<FT_Pos>(look.shift * 64), 0};
    FT_Glyph_Transform(glyph, look.italic ? &slant : nullptr, &shift);
    if (look.outline > 0)
    {
        FT_Stroker_Set(files->stroker, static_cast<FT_Fixed>(look.outline * 64), FT_STROKER_LINECAP_ROUND,
                       FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&glyph, files->stroker, false, true);
    }

    Bitmap result;
    // Success replaces the outline by its bitmap, failure leaves it as it was, so glyph has to be
    // freed below either way.
    if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true))
    {
        const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
        result.left = drawn->left;
        result.top = drawn->top;
        result.width = static_cast<int>(drawn->bitmap.width);
        result.height = static_cast<int>(drawn->bitmap.rows);
        result.coverage.reserve(static_cast<size_t>(result.width) * result.height);
        for (int y = 0; y < result.height; ++y)
        {
            // Rows lie pitch bytes apart, which can differ from the width; the copy has no gaps.
            const uint8_t* row = drawn->bitmap.buffer + static_cast<std::ptrdiff_t>(y) * drawn->bitmap.pitch;
            result.coverage.insert(result.coverage.end(), row, row + result.width);
        }
    }
    FT_Done_Glyph(glyph);
    return result;
}
