#pragma once

#include <cstdint>

/// What the event "CropResYield" carries. A field's `child_type` numbers the crops otherwise.
enum class CropType : int32_t
{
    None,
    Wheat,
    Ramie,
    Cabbage,
    Soya,
    LacquerTree,
    Tea,
    Silkworm,
    Millet,
    Rice
};

constexpr CropType CropOfField(int32_t child_type)
{
    using enum CropType;
    constexpr CropType crops[] = {Wheat, Ramie, Cabbage, LacquerTree, Tea, Silkworm, Soya, Millet, Rice};
    return child_type >= 1 && child_type <= 9 ? crops[child_type - 1] : None;
}
