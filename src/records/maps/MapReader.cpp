/*
 * Builds the grid of a map and fills it from a file in the game's own layout. One pass over the
 * cells reads each record, translates its tile sets and works out the derived fields. Width and
 * Height bound that pass, so the grid must be there before it starts. Failures travel as
 * exceptions and end in the loader.
 */
#include "engine/Failures.h"
#include "engine/files/Files.h"
#include "engine/Log.h"
#include "records/maps/CellRecords.h"

namespace
{
void CheckSize(int32_t width, int32_t height, int32_t widest, int32_t highest)
{
    if (width < 0 || height < 0 || width > widest || height > highest)
        throw std::length_error(fmt::format("a map can't have {} by {} cells", width, height));
}

/// A file numbers its first fifty tile sets of each layer in its own way, by a table in its head.
void Remap(int32_t& set, CellRecords::Bytes table)
{
    // Each table holds 50 numbers of 4 bytes, so the three fill bytes 100 to 699 of the head. Set
    // 3 of the middle layer is looked up at 300 + 12; sets from 50 on keep their number.
    constexpr int32_t MAP_ELE_ARRAY_SIZE = 50;
    if (set < MAP_ELE_ARRAY_SIZE) set = table.Int(sizeof(int32_t) * set);
}
} // namespace

MapReader MapReader::OfFile(const std::string& fileName) { return OfBytes(Files::Read(fileName).value_or("")); }

MapReader MapReader::OfBytes(std::string_view bytes)
{
    if (bytes.empty()) return {largest, largest};
    MapReader map;
    map.NewLoadMapType(bytes);
    return map;
}

void MapReader::MakeGrid(int32_t width, int32_t height)
{
    CheckSize(width, height, largest, largest);
    MapCells.assign(width, std::vector<CellInfo>(height));
    Width = width;
    Height = height;
}

void MapReader::UseGrid(int32_t width, int32_t height)
{
    // Only the bounds change: the cells keep what they hold, and those beyond a smaller size stay
    // in MapCells.
    CheckSize(width, height, static_cast<int32_t>(MapCells.size()),
              MapCells.empty() ? 0 : static_cast<int32_t>(MapCells[0].size()));
    Width = width;
    Height = height;
}

void MapReader::ResetMapReader()
{
    for (auto& column : MapCells)
        for (CellInfo& cell : column) cell.bjLoad = cell.miLoad = cell.bcLoad = cell.saLoad = cell.drLoad = false;
}

void MapReader::NewLoadMapType(std::string_view bytes)
try
{
    using namespace CellRecords;
    constexpr size_t headSize = 700, recordSize = 19;
    const Bytes file(bytes);
    const int32_t width = file.Short(96), height = file.Short(98);
    Log::Warning(fmt::format("Width={} Height={}", width, height));
    if (bytes.size() < headSize) throw std::out_of_range("the file's head is too short");
    if (MapCells.empty()) MakeGrid(width, height);
    ReadEach(*this, file, headSize, recordSize,
             [&](CellInfo& cell, Bytes record, int32_t x, int32_t y)
             {
                 cell.TileAnimationOffset = record.Short(17); // the last first: half a record changes nothing
                 cell.TileAnimationFrames = record.Byte(16);
                 cell.TileAnimationImage = record.Short(14);
                 ReadCommon(cell, record);
                 // Derive writes the tile sets into the folder names, so they must be translated
                 // before it.
                 Remap(cell.BackIndex, file.From(100));
                 Remap(cell.MiddleIndex, file.From(300));
                 Remap(cell.FrontIndex, file.From(500));
                 Derive(cell, x, y);
             });
}
catch (const std::exception& failure)
{
    Failures::Report(std::string("读取地图文件报错=") + failure.what());
}
