#pragma once

#include "engine/Random.h"

namespace ZModel
{
/// Where the toolkit's chance comes from: the game's, unless another source is handed in.
struct Dice
{
    int32_t (*whole)(int32_t from, int32_t below) = Random::Range;
    float (*between)(float from, float to) = Random::Range;
};
} // namespace ZModel
