#pragma once

#include <cstdint>

/// The rows of the item table that honour buys.
namespace HonourShop
{
inline constexpr int32_t firstItem = 15602, lastItem = 15641;
}
