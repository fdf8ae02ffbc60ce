#pragma once

#include <cstdint>

/// The game's random numbers. A test or a driver sets the seed and gets the same game twice.
namespace Random
{
void Seed(uint64_t seed);
uint64_t Next();
/// At least `from` and below `to`; `from` when there is nothing between.
int32_t Range(int32_t from, int32_t to);
/// Between `from` and `to`.
float Range(float from, float to);
/// From 0 to below 1.
float Value();
} // namespace Random
