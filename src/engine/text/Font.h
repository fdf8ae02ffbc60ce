#pragma once

#include "engine/Geometry.h"

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

/// The game's typeface in one weight: which glyphs show a text, how wide they are, and what they look like.
class Font
{
public:
    /// Opened on first use, from the files that the settings font.regular and font.bold name.
    static Font& Regular();
    static Font& Bold();
    ~Font();

    /// A line of text reaches so far above and below its baseline, in ems (shares of the font size).
    static constexpr float ascent = 0.98f, descent = 0.22f;

    /// Lengths are in ems.
    struct Glyph
    {
        uint32_t offset; // of its character in the text, in bytes
        uint16_t index;  // in the font file
        float advance;
        Vector2 shift; // from the pen, for accents and the like
    };
    /// Appends the glyphs of text[from, to) in their order, one for each character; only a character that melts into
    /// the one before it has none.
    void Shape(std::string_view text, size_t from, size_t to, std::vector<Glyph>& glyphs);

    /// How many bytes at the beginning of both texts have the same glyphs, whatever follows.
    static size_t SharedBeginning(std::string_view a, std::string_view b);

    struct Look
    {
        float pixels = 0;  // the font size on the screen
        float shift = 0;   // to the right, below 1 pixel
        float outline = 0; // grown by so many pixels on all sides
        bool italic = false;
    };
    struct Bitmap
    {
        int left = 0, top = 0; // of its upper left corner from the pen, in pixels, upwards
        int width = 0, height = 0;
        std::vector<uint8_t> coverage; // rows from the top, 255 inside of the glyph
    };
    Bitmap Draw(uint16_t index, const Look& look);

private:
    explicit Font(std::string_view setting);
    const std::vector<Glyph>& ShapeWord(std::string_view word);
    struct Files;
    std::unique_ptr<Files> files;
};
