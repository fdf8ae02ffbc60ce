#pragma once

#include <string_view>

/// The name of a class without its namespace, as it stands in the source.
template <class T>
constexpr std::string_view TypeName()
{
    std::string_view text = __PRETTY_FUNCTION__;
    text = text.substr(text.find("T = ") + 4);
    text = text.substr(0, text.find_first_of(";]"));
    if (const size_t colon = text.substr(0, text.find('<')).rfind(':'); colon != text.npos)
        text.remove_prefix(colon + 1);
    return text;
}
