#pragma once

#include <cstdint>
#include <string>

namespace Vip
{
/// "VIP3" in the colour of that level; empty for a level that doesn't exist.
std::string VipColor(int32_t vip);
} // namespace Vip
