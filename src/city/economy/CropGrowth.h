#pragma once

#include "city/tiling/pieces/CropType.h"

struct buildingProperty;
struct DataCropGrowUp;

/// The crops grow with the clock: those of the city or of the union's farm, whichever is shown.
namespace CropGrowth
{
inline constexpr int32_t ripe = 5; ///< the last stage

/// A step of the city's clock.
void UpdateResourceYield(int64_t now);
/// A crop has reached a new stage: as it sprouts, some fields fail, the more the drier they are.
void GrowState(CropType crop);
/// A spell of weather has begun.
void SetWeatherCount();

/// Sows the crop of that row of fields anew.
void Sow(const buildingProperty& field);
/// The clock will find it ripe.
void SetExpediteTime(DataCropGrowUp& growth);
} // namespace CropGrowth
