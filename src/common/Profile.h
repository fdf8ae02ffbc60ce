#pragma once

#include <cstdint>
#include <string>

/// Changes of the player's profile that the displays are told of.
namespace Profile
{
/// Sets the figure that the server knows by that number. Throws when a number is expected and the text is none.
void SetAttData(int32_t att, const std::string& text);
void SetCrystal(int32_t num, bool add);

inline int32_t AdIntegral = 0;                                        ///< points earned by watching adverts
inline int32_t dayadcount = 0, golddayadcount = 0, avadayadcount = 0; ///< watched today: for crystals, gold, vouchers
} // namespace Profile
