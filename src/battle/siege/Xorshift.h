#pragma once

#include <bit>
#include <cstdint>

/// The dice of one system of a siege. Each has its own, so that the same state gives the same blows.
struct Xorshift
{
    uint32_t state = 15'140'699; // never 0

    uint32_t Next()
    {
        const uint32_t drawn = state;
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return drawn;
    }
    /// From 0 to below `count`.
    uint32_t Below(size_t count) { return static_cast<uint32_t>(uint64_t{Next()} * count >> 32); }
    /// From 1 to 100.
    float IntRoll() { return static_cast<float>(Below(100) + 1); }
    /// From 0 to below 1.
    float Frac() { return std::bit_cast<float>(0x3F800000 | Next() >> 9) - 1; }
    float Between(float from, float to) { return from + (to - from) * Frac(); }
};
