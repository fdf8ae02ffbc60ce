#pragma once

#include <cstdint>

/// Rows of the item table that no other table offers: one office gives all of them, and nothing else.
namespace ItemRanges
{
struct Range
{
    int32_t first, last;

    constexpr int32_t Size() const { return last - first + 1; }
    constexpr bool Has(int32_t itemId) const { return itemId >= first && itemId <= last; }
};
inline constexpr Range forHonour{15602, 15641}, medals{15920, 15930}, unionOres{16701, 16706};
} // namespace ItemRanges
