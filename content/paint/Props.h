#pragma once

#include "Solid.h"

#include <string>

/// What stands about in yards and streets.
namespace Props
{
/// Puts the thing of that name ("well", "stall", …) on the ground at a place.
void Put(Solid& model, const std::string& name, Vec at);
} // namespace Props
