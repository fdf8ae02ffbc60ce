#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// Small things that fit nowhere else.
namespace GTTools
{
/// One of the names that new players are offered; empty without a list.
std::string GetRandomName();
/// Digits with at most one point, which isn't the last, and a minus before them.
bool IsNumber(std::string_view text);
/// "01:02:05"; hours may have more digits.
std::string SecondsToTimer(int32_t seconds);
} // namespace GTTools
