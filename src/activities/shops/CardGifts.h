#pragma once

#include "records/Amounts.h"
#include "records/tables/BaseAssetProperty.h"

/// What two of the cards bring each day. The server grants it without telling figures, and the window shows it.
namespace CardGifts
{
inline const std::vector<IdNum> year = {{AvaItem, 50}, {CrystalItem, 500}};
inline const std::vector<IdNum> luxury = {{AvaItem, 4000}, {CrystalItem, 5000}}; // for each month that it has left

/// A month that has begun counts.
constexpr int32_t MonthsIn(int32_t days) { return (days + 29) / 30; }
} // namespace CardGifts
