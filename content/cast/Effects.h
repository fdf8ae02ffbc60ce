#pragma once

#include "Sheet.h"

#include <map>

/// Spells, missiles, fire and the like, by name. Each is one clip in one direction; what flies points to the right.
std::map<std::string, std::vector<Shot>> PaintEffects();
