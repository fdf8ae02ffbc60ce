#pragma once

#include "engine/Geometry.h"

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// A piece of a text without its tags: text[from, to) and how it looks.
struct TextRun
{
    size_t from = 0, to = 0;
    float size = 0;
    bool bold = false, italic = false;
    std::optional<Colour> colour; // none: the text's own

    bool LooksLike(const TextRun& o) const
    {
        return size == o.size && bold == o.bold && italic == o.italic && colour == o.colour;
    }
};

/// Takes the tags <b>, <i>, <size=20> and <color=#rrggbb> (also #rrggbbaa or a name such as red) out of a text.
/// One that is never closed counts to the end. What is no such tag stays as text.
std::vector<TextRun> ReadMarkup(std::string_view text, const TextRun& plain);

/// With nothing in it that could be read as a tag.
std::string WithoutTags(std::string_view text);
