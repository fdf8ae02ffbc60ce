#pragma once

#include <algorithm>
#include <cstdint>

/// A part of a picture: pixels counted from its upper left corner, without the last column and row.
struct PixelArea
{
    int32_t left = 0, top = 0, right = 0, bottom = 0;

    bool operator==(const PixelArea&) const = default;
    bool IsEmpty() const { return left >= right || top >= bottom; }
    /// What both cover.
    PixelArea Meet(const PixelArea& o) const
    {
        return {std::max(left, o.left), std::max(top, o.top), std::min(right, o.right), std::min(bottom, o.bottom)};
    }
};
