#pragma once

#include <cstdint>

/// Each lasts an hour.
enum class SeasonEnum : int32_t
{
    Spring,
    Summer,
    Autumn,
    Winter
};

/// The city's quick calendar, and its spells of rain and snow, which are good for the crops. They come every ten
/// minutes in spring and winter, and with a sacrifice.
namespace Seasons
{
SeasonEnum GetSeasonEnum();
/// Tells of a spell that is under way, or plans the next.
void WeatherBeginTime();
void Sacrifice();
/// A step of the city's clock.
void UpdateSeason(int64_t now);

/// Lets it rain or snow before the camera, as the season and the player's settings have it.
void UpdateWeatherVariations(bool isBegin);
} // namespace Seasons
