#pragma once

#include <cstdint>
#include <filesystem>

/// Whose city lies on this device: its folder is named after the number of its lord, and every server numbers them
/// anew. So a server gives its lord a mark, too, which the folder keeps and no other server knows. 0: none, as of older
/// servers, and in folders that only older versions have used.
namespace CityMark
{
int64_t Of(int64_t lord);
/// Whether the city under the lord's number is another server's.
bool IsAnothers(int64_t lord, int64_t mark);
/// Before his city is opened. Another server's is put away with its archive, until he plays there again. At his first
/// visit he brings a copy of it, for it may be his own server that has begun a new world; unless `isOnItsWay`, as his
/// city comes from the cloud.
void Open(int64_t lord, int64_t mark, bool isOnItsWay = false);
/// Records that take the place of others are the same lord's.
void Keep(const std::filesystem::path& records, const std::filesystem::path& copy);
} // namespace CityMark
