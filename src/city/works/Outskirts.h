#pragma once

#include "city/grid/GridPoint.h"

/// The great wall's gate, and the land outside it.
namespace Outskirts
{
/// Puts the gate on the finished wall; false when one stands there.
bool OpenGate(const GridPoint& wall);
/// A gate means a finished wall: makes its record if there is none.
void KeepWallOf(const GridPoint& gate);
void GoOutside();
} // namespace Outskirts
