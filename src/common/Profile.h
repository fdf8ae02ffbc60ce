#pragma once

#include <cstdint>
#include <string>

/// Changes of the player's profile that the displays are told of.
namespace Profile
{
/// Sets the figure that the server knows by that number. Throws when a number is expected and the text is none.
void SetAttData(int32_t att, const std::string& text);
void SetCrystal(int32_t num, bool add);
} // namespace Profile
