#pragma once

#include <cstdint>

/// The plots where treasure is sought open with the lord's land; further ones are pioneered.
namespace TreasurePlots
{
inline constexpr int32_t openAtFirst = 4;
/// Opens so many plots, whatever is open by then.
constexpr int32_t LandFor(int32_t plots) { return 200 * (plots + openAtFirst); }
} // namespace TreasurePlots
