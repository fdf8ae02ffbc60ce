#pragma once

#include "city/grid/GridDataHandler.h"

/// The bytes of a player's four map files: little-endian records of a fixed size, with nothing around them.
/// Read takes what it can, and says whether that is all: a damaged file ends within a record, or has one that the game
/// never writes.
namespace MapFiles
{
/// u32 id, u16 row, f32 x, f32 y in the world
std::string Write(const BuildDataFile& builds);
bool Read(std::string_view bytes, BuildDataFile& builds);

/// u16 x, u16 y of the game vector, i16 water, i16 greenery, i16 beauty
std::string Write(const EnvironmentalData& environment);
bool Read(std::string_view bytes, EnvironmentalData& environment);

/// u16 x, u16 y of the game vector, u32 id, u8 cut off, u16 row
std::string Write(const WayData& ways);
bool Read(std::string_view bytes, WayData& ways);

/// u32 id, u16 row, u32 farm, u8 state, u8 kind
std::string Write(const CropData& crops);
bool Read(std::string_view bytes, CropData& crops);

/// For an archive: throws when a map file below the folder can't be read or was cut short. Any thread may ask.
void CheckFolder(const std::filesystem::path& folder);
} // namespace MapFiles
