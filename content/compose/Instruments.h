#pragma once

#include "Wave.h"

/// Voices that play one note each.
namespace Instruments
{
/// A plucked silk string. `soft` from 0, a nail near the bridge, to 1, a fingertip.
Wave Zither(float frequency, float seconds, float soft = 0.4f);
/// A short, hard pluck.
Wave Lute(float frequency, float seconds);
/// A bamboo flute with breath and a late vibrato.
Wave Flute(float frequency, float seconds, float breath = 0.12f);
/// A bowed string that slides into its note from `from`.
Wave Fiddle(float frequency, float seconds, float from);
/// Small chimes.
Wave Bell(float frequency, float seconds);
/// A skin drum; the low ones are large.
Wave Drum(float frequency, float seconds);
Wave Gong(float frequency, float seconds);
Wave Block(float frequency);
} // namespace Instruments
