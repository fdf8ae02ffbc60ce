/*
 * Fills a map from nine other file layouts. Each loader takes the size from the head, makes or
 * reuses the grid, and sends the records through ReadEach to a reader for one cell. What follows
 * the raw fields differs: layouts 0, 2 and 3 run the whole of Derive, 1 and 4 look up picture
 * names without setting IsMove, and the rest stop at the words and flags.
 */
#include "engine/Failures.h"
#include "engine/Log.h"
#include "records/maps/CellRecords.h"

namespace CellRecords
{
namespace
{
/// Most of these layouts end silently where their file is damaged.
void UntilDamaged(const auto& read)
{
    // A short file throws std::out_of_range and an impossible size std::length_error. Both are
    // logic errors and end the reading here, with the cells read so far kept. Others, such as
    // std::bad_alloc, pass on to the caller.
    try
    {
        read();
    }
    catch (const std::logic_error&)
    {
        return;
    }
}

void LogSize(Bytes file) { Log::Error(fmt::format("Width={} Height={}", file.Short(0), file.Short(2))); }
// 255 stands for no tile set. With a first set of 200, number 7 becomes 207.
int32_t TileSet(uint8_t number, int32_t first) { return number == 255 ? -1 : number + first; }
// Layouts 5 and 6 count pictures from 0, so 0xFFFF wraps to 0, which means no picture.
int16_t NextImage(int16_t word) { return static_cast<int16_t>(word + 1); }

/// Layouts 5 and 6 say in a byte of its own what can be walked.
void ApplyFlags(CellInfo& cell, uint8_t flags)
{
    // Needs FrontImage and FrontIndex already set: 1 and 200 are what picture 0 of set 0 turns
    // into in layout 5. Layout 6 starts its sets at 300 and never meets this case.
    if (cell.FrontImage == 1 && cell.FrontIndex == 200) cell.FrontIndex = -1;
    // A cleared bit blocks: flags of 3 leave the cell open, 2 blocks the ground, and 0 blocks both
    // layers.
    if (!(flags & 1)) cell.BackImage |= backBlocks;
    if (!(flags & 2)) cell.FrontImage = static_cast<int16_t>(cell.FrontImage | blocks);
}

/// Layouts 1 and 7 have a back word of 32 bits.
void ReadWide(CellInfo& cell, Bytes record, int32_t backKey, int16_t key)
{
    // This also puts the upper half of the wide word into BackImage, so the line that reads all 32
    // bits must follow it.
    ReadImages(cell, record.From(2), key);
    cell.BackImage = record.Int(0) ^ backKey;
    ReadFront(cell, record.From(8));
    cell.FrontIndex += 2;
    cell.Unknown = record.Byte(14);
}

void ReadCell0(CellInfo& cell, Bytes record, int32_t x, int32_t y)
{
    ReadImages(cell, record);
    ReadFront(cell, record.From(6));
    cell.BackIndex = cell.MiddleIndex = 0;
    Derive(cell, x, y);
}

void ReadCell2(CellInfo& cell, Bytes record, int32_t x, int32_t y)
{
    ReadCommon(cell, record);
    Derive(cell, x, y);
    // Middle_Index is set by Derive, so this can't be tested earlier. Word 1277 gives index 1276
    // and is the first to move to set 2.
    if (cell.MiddleIndex == 1 && cell.Middle_Index > 1275) cell.MiddleIndex = 2;
}

void ReadCell3(CellInfo& cell, Bytes record, int32_t x, int32_t y)
{
    ReadCommon(cell, record);
    cell.TileAnimationImage = record.Short(14);
    cell.TileAnimationFrames = record.Byte(21);
    cell.TileAnimationOffset = record.Short(22);
    Derive(cell, x, y);
}

/// Layout 5 has its ground first, once for every two by two cells.
void ReadGround5(MapReader& map, Bytes entry)
{
    for (int32_t x = 0; x < map.Width / 2; ++x)
        for (int32_t y = 0; y < map.Height / 2; ++y, entry = entry.From(3))
            for (int32_t corner = 0; corner < 4; ++corner)
            {
                // The corners run across, then down: entry (3, 1) fills cells (6, 2), (7, 2), (6,
                // 3) and (7, 3).
                CellInfo& cell = map.GetCellInfo(2 * x + corner % 2, 2 * y + corner / 2);
                cell.BackIndex = TileSet(entry.Byte(0), 200);
                cell.BackImage = static_cast<uint16_t>(entry.Short(1)) + 1;
            }
}

void ReadCell5(CellInfo& cell, Bytes record, int32_t, int32_t)
{
    cell.MiddleAnimationFrame = record.Byte(1);
    // Keeps four bits of the frame count and the eighth, which makes them shine: 0x95 becomes
    // 0x85. 255 means no animation.
    cell.FrontAnimationFrame = record.Byte(2) == 255 ? 0 : record.Byte(2) & 0x8f;
    cell.FrontIndex = TileSet(record.Byte(3), 200);
    cell.MiddleIndex = TileSet(record.Byte(4), 200);
    cell.MiddleImage = NextImage(record.Short(5));
    cell.FrontImage = NextImage(record.Short(7));
    cell.Light = static_cast<uint8_t>((record.Byte(12) & 0x0f) * 2); // too little ever to mark a place for fishing
    ApplyFlags(cell, record.Byte(0));
}

void ReadCell6(CellInfo& cell, Bytes record, int32_t, int32_t)
{
    cell.BackIndex = TileSet(record.Byte(1), 300);
    cell.MiddleIndex = TileSet(record.Byte(2), 300);
    cell.FrontIndex = TileSet(record.Byte(3), 300);
    cell.BackImage = NextImage(record.Short(4));
    cell.MiddleImage = NextImage(record.Short(6));
    cell.FrontImage = NextImage(record.Short(8));
    cell.MiddleAnimationFrame = record.Byte(10);
    cell.FrontAnimationFrame = record.Byte(11) == 255 ? 0 : record.Byte(11) & 0x0f;
    cell.Light = static_cast<uint8_t>((record.Byte(12) & 0x0f) * 4);
    cell.FrontAnimationTick = cell.MiddleAnimationTick = 1;
    ApplyFlags(cell, record.Byte(0));
}

void ReadCell7(CellInfo& cell, Bytes record, int32_t, int32_t)
{
    ReadWide(cell, record, 0, 0);
    cell.DoorIndex &= 0x7f;
    cell.MiddleIndex = 1;
    MoveBackBit(cell);
    MarkFishing(cell, 119);
}

void ReadCell100(CellInfo& cell, Bytes record, int32_t, int32_t)
{
    cell.BackIndex = record.Short(0);
    cell.BackImage = record.Int(2);
    cell.MiddleIndex = record.Short(6);
    cell.MiddleImage = record.Short(8);
    cell.FrontIndex = record.Short(10);
    cell.FrontImage = record.Short(12);
    cell.DoorIndex = record.Byte(14) & 0x7f;
    cell.DoorOffset = record.Byte(15);
    cell.FrontAnimationFrame = record.Byte(16);
    cell.FrontAnimationTick = record.Byte(17);
    cell.MiddleAnimationFrame = record.Byte(18);
    cell.MiddleAnimationTick = record.Byte(19);
    cell.TileAnimationImage = record.Short(20);
    cell.TileAnimationOffset = record.Short(22);
    cell.TileAnimationFrames = record.Byte(24);
    cell.Light = record.Byte(25);
    MarkFishing(cell, 119);
}
} // namespace
} // namespace CellRecords

void MapReader::LoadMapType0(std::string_view bytes)
{
    using namespace CellRecords;
    UntilDamaged(
        [this, file = Bytes(bytes)]
        {
            // Logged first, so that a size which UseGrid refuses still shows.
            LogSize(file);
            UseGrid(file.Short(0), file.Short(2));
            // Reached only if every record was there. A map of 100 by 50 cells gives 52 + 12 *
            // 5000 = 60052.
            Log::Error(fmt::format("offset={}", ReadEach(*this, file, 52, 12, ReadCell0)));
        });
}

void MapReader::LoadMapType1(std::string_view bytes, int32_t backKey)
{
    using namespace CellRecords;
    const Bytes file(bytes);
    const auto readCell = [&](CellInfo& cell, Bytes record, int32_t x, int32_t y)
    {
        ReadWide(cell, record, backKey, file.Short(23));
        MarkFishing(cell);
        ToIndex(cell, x, y);
    };
    UntilDamaged(
        [&]
        {
            // The size is stored under the key at byte 23: a stored 0x1250 with a key of 0x1234
            // gives 0x64, or 100 cells.
            MakeGrid(file.Short(21) ^ file.Short(23), file.Short(25) ^ file.Short(23));
            ReadEach(*this, file, 54, 15, readCell);
        });
}

void MapReader::LoadMapType2(std::string_view bytes)
{
    using namespace CellRecords;
    UntilDamaged(
        [this, file = Bytes(bytes)]
        {
            MakeGrid(file.Short(0), file.Short(2));
            ReadEach(*this, file, 52, 14, ReadCell2);
        });
}

// Unlike the other loaders here, this one reports its failure, and it catches every standard
// exception.
void MapReader::LoadMapType3(std::string_view bytes)
try
{
    using namespace CellRecords;
    const Bytes file(bytes);
    LogSize(file);
    UseGrid(file.Short(0), file.Short(2));
    ReadEach(*this, file, 52, 36, ReadCell3);
}
catch (const std::exception& failure)
{
    Failures::Report(std::string("报错=") + failure.what());
}

void MapReader::LoadMapType4(std::string_view bytes)
{
    using namespace CellRecords;
    const Bytes file(bytes);
    const auto readCell = [&](CellInfo& cell, Bytes record, int32_t x, int32_t y)
    {
        ReadImages(cell, record, file.Short(33));
        ReadFront(cell, record.From(6));
        cell.FrontIndex += 2;
        MoveBackBit(cell);
        MarkFishing(cell);
        ToIndex(cell, x, y);
    };
    UntilDamaged(
        [&]
        {
            MakeGrid(file.Short(31) ^ file.Short(33), file.Short(35) ^ file.Short(33));
            ReadEach(*this, file, 64, 12, readCell);
        });
}

void MapReader::LoadMapType5(std::string_view bytes)
{
    using namespace CellRecords;
    UntilDamaged(
        [this, file = Bytes(bytes)]
        {
            MakeGrid(file.Short(22), file.Short(24));
            ReadGround5(*this, file.From(28));
            // The ground of an odd last column takes up room although ReadGround5 doesn't use it,
            // so Width is rounded up: for 5 by 4 cells it is 3 * 2 * 3 = 18 bytes, and the records
            // start at 46.
            ReadEach(*this, file, 28 + (Width + 1) / 2 * (Height / 2) * 3, 14, ReadCell5);
        });
}

void MapReader::LoadMapType6(std::string_view bytes)
{
    using namespace CellRecords;
    UntilDamaged(
        [this, file = Bytes(bytes)]
        {
            MakeGrid(file.Short(16), file.Short(18));
            ReadEach(*this, file, 40, 20, ReadCell6);
        });
}

void MapReader::LoadMapType7(std::string_view bytes)
{
    using namespace CellRecords;
    UntilDamaged(
        [this, file = Bytes(bytes)]
        {
            MakeGrid(file.Short(21), file.Short(25));
            ReadEach(*this, file, 54, 15, ReadCell7);
        });
}

void MapReader::LoadMapType100(std::string_view bytes)
{
    using namespace CellRecords;
    UntilDamaged(
        [this, file = Bytes(bytes)]
        {
            // Any other version leaves the map as it was.
            if (file.Short(0) != 1) return; // the layout's version
            MakeGrid(file.Short(4), file.Short(6));
            ReadEach(*this, file, 8, 26, ReadCell100);
        });
}
