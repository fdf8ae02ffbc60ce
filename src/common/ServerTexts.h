#pragma once

#include <string>
#include <string_view>

namespace ZCommonFunction
{
/// What the server says: a key, and in further lines what stands for its {0}, {1}…, by key too. What begins with a
/// blank is no key but somebody's own words, or a number.
std::string ServerText(std::string_view said);
} // namespace ZCommonFunction
