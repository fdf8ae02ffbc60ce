#pragma once

#include <cstdint>

namespace Server
{
/// He has bought or been awarded so much gold that the city on his device takes in, and reports as its income. It comes
/// whole, beside the day's limit.
struct GoldSent
{
    int64_t gold;
};
} // namespace Server
