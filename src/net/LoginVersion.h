#pragma once

#include <cstdint>

/// Named at each login. A server lets in no lower one than its own, and says that the game needs an update. Raise it
/// when a copy of the game that doesn't know of a change would lose something by playing on, or be stuck.
inline constexpr int32_t loginVersion = 2;
