#pragma once

#include <cstdint>

/// What is seen to whenever the main screen opens, and what the server is told of the city.
namespace CityAffairs
{
/// Once a day the adverts and the animals begin anew.
void IsBeginToday();
/// Whether the lord has all that his next era asks for.
bool IsReadyForNextEra();
/// Logs the reputation that the first four eras can give.
void TestReputation();

/// Its technologies, its soldiers outside and the strength of its walls, for sieges.
void SendCityTechnology();
/// Fetches the layout of another player's city for a visit; "DownloadedSceneFileEvent" comes when it is there.
void DownloadedSceneFile(int64_t uid);
inline int64_t builduserid = 0; ///< whose was asked for last
} // namespace CityAffairs
