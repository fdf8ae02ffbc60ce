#pragma once

#include <cstddef>
#include <string_view>

/// The character that begins at byte `at` of a UTF-8 text; `at` moves behind it. A byte that begins none reads as
/// U+FFFD.
inline char32_t NextCharacter(std::string_view text, size_t& at)
{
    const auto first = static_cast<unsigned char>(text[at++]);
    if (first < 0x80) return first;
    const int more = first >= 0xF0 && first < 0xF5 ? 3 : first >= 0xE0 ? 2 : 1;
    if (first < 0xC2 || first >= 0xF5 || text.size() - at < static_cast<size_t>(more)) return 0xFFFD;
    char32_t character = first & (0x3F >> more);
    for (int i = 0; i < more; ++i)
    {
        const auto next = static_cast<unsigned char>(text[at + i]);
        if ((next & 0xC0) != 0x80) return 0xFFFD;
        character = character << 6 | (next & 0x3F);
    }
    at += more;
    return character;
}
