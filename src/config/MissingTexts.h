#pragma once

#include <string_view>

/// Told of every key that has no text in the player's language, by those who look for gaps.
extern void (*onMissingText)(std::string_view key);
