#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

/// In small letters of half width. `places` takes where each unit began in the text.
std::u16string Folded(std::string_view text, std::vector<size_t>* places = nullptr);

/// Replaces forbidden words, whatever their width and case. A word that ends in a Latin letter is only one where no
/// further letter follows.
class FilterWord
{
public:
    /// One word a line.
    explicit FilterWord(std::string_view words);

    /// Each character of a forbidden word becomes `replace`.
    std::string Filter(std::string_view text, char replace = '*');
    /// All that were found so far, as they were written.
    const std::vector<std::string>& IllegalWords() const { return illegalWords; }

private:
    // By the first character: the rest of each word, shorter ones before longer ones that begin alike.
    std::unordered_map<char16_t, std::vector<std::u16string>> groups;
    std::vector<std::string> illegalWords;
};

/// The words that no name may hold.
class SystemUtil
{
public:
    static std::string Filter(std::string_view text);
    static bool IsInvaild(std::string_view text) { return Filter(text) != text; }
};
