#pragma once

#include "engine/drawing/Material.h"

/// For a camera's own use, not an object's: a plain shape that spreads the colours behind it away from the middle grey,
/// to 1 + its opacity times their distance.
inline constexpr Material kContrast{-1};
