/*
 * Colours a level by the first row whose upper bound reaches it: 3 passes the rows of 0 and 2 and
 * takes that of 4.
 */
#include "activities/Vip.h"

#include <fmt/format.h>

std::string Vip::VipColor(int32_t vip)
{
    // The bounds must stay ascending, as the first match wins. Below 0 or above 15 nothing
    // matches.
    constexpr std::pair<int32_t, const char*> upTo[] = {{0, "9F9797"}, {2, "0EB901"}, {4, "0017FF"},
                                                        {7, "B91502"}, {9, "FF6800"}, {15, "FFCF00"}};
    for (const auto& [last, colour] : upTo)
        if (vip >= 0 && vip <= last) return fmt::format("<color=#{}>VIP{}</color>", colour, vip);
    return {};
}
