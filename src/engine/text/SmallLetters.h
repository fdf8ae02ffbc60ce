#pragma once

#include <string>
#include <string_view>

/// A to Z become a to z.
inline std::string SmallLetters(std::string_view text)
{
    std::string small(text);
    for (char& c : small)
        if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
    return small;
}
