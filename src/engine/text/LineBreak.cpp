/*
 * Decides from the two characters alone, with quick answers for common pairs first and the
 * exceptions before the general rule.
 */
#include "engine/text/LineBreak.h"

#include <string_view>

namespace
{
constexpr std::u32string_view opening = U"([{“‘《〈「『【〔〖（［｛$￥＄";
constexpr std::u32string_view closing = U"、。，．：；？！…—～·）》〉」』】〕〗］｝”’％℃,.:;?!)]}%"
                                        U"ー々ゝゞぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ";

bool IsOneOf(std::u32string_view set, char32_t c) { return set.find(c) != set.npos; }

/// Written without blanks between words.
bool IsIdeographic(char32_t c)
{
    return (c >= 0x2E80 && c < 0xA000) || (c >= 0xF900 && c < 0xFB00) || (c >= 0xFF00 && c < 0xFF61) ||
           (c >= 0x20000 && c < 0x40000);
}
} // namespace

bool MayBreakBetween(char32_t before, char32_t after)
{
    constexpr auto isPlain = [](char32_t c) { return c >= 0x4E00 && c < 0xA000; }; // most of all text
    if (isPlain(before) && isPlain(after)) return true;
    // Adding the bit 32 turns capitals into small letters: 'A', 65, becomes 97.
    constexpr auto isInWord = [](char32_t c) { return ((c | 32) >= 'a' && (c | 32) <= 'z') || (c >= '0' && c <= '9'); };
    if (isInWord(before) && isInWord(after)) return false;
    // Comes before the test for a blank in front, so that in "a !" the mark can't begin a line
    // even behind the blank.
    if (IsBlank(after) || IsOneOf(closing, after)) return false;
    if (IsBlank(before)) return true;
    return (IsIdeographic(before) || IsIdeographic(after)) && !IsOneOf(opening, before);
}
