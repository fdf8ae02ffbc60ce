/*
 * Draws every number from one shared 64-bit Mersenne Twister.
 */
#include "engine/Random.h"

#include <random>

namespace Random
{
namespace
{
std::mt19937_64 engine{std::random_device{}()};
}

void Seed(uint64_t seed) { engine.seed(seed); }
uint64_t Next() { return engine(); }

int32_t Range(int32_t from, int32_t to)
{
    if (to <= from) return from;
    // Widened first, because the distance between two int32_t may not fit into one.
    const uint64_t count = static_cast<uint64_t>(static_cast<int64_t>(to) - from);
    return static_cast<int32_t>(from + static_cast<int64_t>(Next() % count));
}

float Range(float from, float to) { return from + (to - from) * Value(); }
// The upper 24 bits, which a float holds exactly: at most 16777215 / 16777216.
float Value() { return static_cast<float>(Next() >> 40) / 16777216.0f; }
} // namespace Random
