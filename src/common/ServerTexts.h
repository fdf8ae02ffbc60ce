#pragma once

#include <string>
#include <string_view>

namespace ZCommonFunction
{
/// What the server says: a key, and in further lines what stands for its {0}, {1}…, by key too.
std::string ServerText(std::string_view said);
} // namespace ZCommonFunction
