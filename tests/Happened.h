#pragma once

#include <string>
#include <utility>

/// What the objects of a test have noted, in their order.
inline std::string happened;
/// Since last asked.
inline std::string Happened() { return std::exchange(happened, {}); }
