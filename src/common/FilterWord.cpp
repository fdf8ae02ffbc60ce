/*
 * Masks forbidden words in a text. The word list and the text both go through Folded, so they are
 * compared in one form, while the places it records lead from the folded units back to the
 * original bytes. The constructor groups the words by their first unit, and Filter walks the text
 * once, looking up the group of each unit it stops at. SystemUtil shares one filter, built from
 * the word file at the first call.
 */
#include "common/FilterWord.h"

#include "engine/Log.h"
#include "engine/scene/FieldText.h"
#include "engine/text/Utf8.h"
#include "framework/Resources.h"

#include <algorithm>
#include <clocale>
#include <cwctype>

namespace
{
bool IsLatin(char16_t c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }

/// In every alphabet, whatever locale the program runs in.
char16_t Small(char32_t c)
{
    static const locale_t unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    return static_cast<char16_t>(unicode ? towlower_l(c, unicode) : std::towlower(c));
}

bool Begins(std::u16string_view text, size_t at, std::u16string_view rest)
{
    if (text.substr(std::min(at, text.size()), rest.size()) != rest) return false;
    const size_t behind = at + rest.size();
    // The test for an empty rest has to come before back(), which is undefined on an empty view.
    return rest.empty() || !IsLatin(rest.back()) || behind >= text.size() || !IsLatin(text[behind]);
}
} // namespace

std::u16string Folded(std::string_view text, std::vector<size_t>* places)
{
    std::u16string units;
    for (size_t at = 0; at < text.size();)
    {
        const size_t begin = at;
        char32_t c = NextCharacter(text, at);
        if (c == 0x3000) c = ' ';
        // Full-width forms lie 0xFEE0 above their ASCII twins: 0xFF21 becomes 0x41, "A".
        if (c >= 0xFF01 && c <= 0xFF5E) c -= 0xFEE0;
        // Above 0xFFFF a character takes two units: 0x1F600 becomes 0xD83D and 0xDE00. Both get
        // the same place.
        if (c < 0x10000)
            units += Small(c);
        else
            units += {static_cast<char16_t>(0xD7C0 + (c >> 10)), static_cast<char16_t>(0xDC00 | (c & 0x3FF))};
        if (places) places->resize(units.size(), begin);
    }
    // An end mark, so that Filter can read places[at + length] for a match that reaches the end of
    // the text.
    if (places) places->push_back(text.size());
    return units;
}

FilterWord::FilterWord(std::string_view words)
{
    std::vector<std::u16string> list;
    for (const std::string_view line : SplitText(words, '\n'))
    {
        std::u16string word = Folded(line);
        std::erase(word, u'\r');
        if (!word.empty()) list.push_back(std::move(word));
    }
    // Sorting puts "ab" before "abc". Filter takes the first that matches: in "abc" the former
    // fails because a Latin letter follows, and the latter is found.
    std::sort(list.begin(), list.end());
    list.erase(std::unique(list.begin(), list.end()), list.end());
    for (const std::u16string& word : list) groups[word[0]].push_back(word.substr(1));
}

std::string FilterWord::Filter(std::string_view text, char replace)
{
    std::vector<size_t> places;
    const std::u16string units = Folded(text, &places);
    std::string filtered;
    for (size_t at = 0; at < units.size();)
    {
        size_t length = 1;
        bool isForbidden = false;
        if (const auto group = groups.find(units[at]); group != groups.end())
            for (const std::u16string& rest : group->second)
                if (Begins(units, at + 1, rest))
                {
                    length += rest.size();
                    isForbidden = true;
                    break;
                }
        const std::string_view found = text.substr(places[at], places[at + length] - places[at]);
        if (isForbidden)
        {
            illegalWords.emplace_back(found);
            filtered.append(length, replace);
        }
        else
            filtered += found;
        at += length;
    }
    return filtered;
}

std::string SystemUtil::Filter(std::string_view text)
{
    static FilterWord filter = []
    {
        const auto words = Resources::Read("texts/dirtywords.txt");
        if (!words) Log::Error("the list of forbidden words is missing");
        return FilterWord(words.value_or(""));
    }();
    return filter.Filter(text);
}
