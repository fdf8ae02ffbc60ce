#pragma once

#include <cstdint>

/// How a picture is laid over what is behind it.
enum class Material : int32_t
{
    Default,
    Additive, // adds its light, so that black doesn't show: fire, spells
    Grey,     // without its hues, as locked things are
    Highlight // brighter, as what the pointer rests on
};

/// Grey, or no longer. What is additive stays so, or its black would show.
constexpr Material Greyed(Material material, bool isGrey)
{
    if (material == Material::Additive) return material;
    return isGrey ? Material::Grey : material == Material::Grey ? Material::Default : material;
}
