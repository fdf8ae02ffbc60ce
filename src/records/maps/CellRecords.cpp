/*
 * Turns the raw bytes of one cell into picture words, and those into what drawing and walking
 * need. The readers must run first, since the later steps work on the cell alone. Those steps are
 * tied together by the blocking bit 0x8000, which changes its place in BackImage halfway through.
 */
#include "records/maps/CellRecords.h"

#include <fmt/format.h>

namespace CellRecords
{
namespace
{
/// Whether the word names a picture. Then `index` is its number and `name` its file.
bool ReadPicture(int32_t word, int32_t& index, std::string& name)
{
    // A word counts from 1 so that 0 can mean no picture, and its top bit is no part of the
    // number: 0x800D gives index 12 and the name 00012.
    index = word & 0x7fff;
    if (index == 0) return false;
    name = fmt::format("{:05}", --index);
    return true;
}
} // namespace

void ReadImages(CellInfo& cell, Bytes record, int16_t key)
{
    // The cast widens with the sign, so a back word with 0x8000 set fills the upper half of
    // BackImage with ones until MoveBackBit clears them.
    cell.BackImage = static_cast<int16_t>(record.Short(0) ^ key);
    cell.MiddleImage = static_cast<int16_t>(record.Short(2) ^ key);
    cell.FrontImage = static_cast<int16_t>(record.Short(4) ^ key);
}

void ReadFront(CellInfo& cell, Bytes record)
{
    cell.DoorIndex = record.Byte(0);
    cell.DoorOffset = record.Byte(1);
    cell.FrontAnimationFrame = record.Byte(2);
    cell.FrontAnimationTick = record.Byte(3);
    cell.FrontIndex = record.Byte(4);
    cell.Light = record.Byte(5);
}

void ReadCommon(CellInfo& cell, Bytes record)
{
    ReadImages(cell, record);
    ReadFront(cell, record.From(6));
    cell.BackIndex = record.Byte(12);
    cell.MiddleIndex = record.Byte(13);
}

void ToMove(CellInfo& cell, int32_t x, int32_t y)
{
    cell.x = x;
    cell.y = y;
    cell.IsMove = ((cell.BackImage | cell.MiddleImage | cell.FrontImage) & blocks) == 0;
}

void MoveBackBit(CellInfo& cell)
{
    if (cell.BackImage & blocks) cell.BackImage = (cell.BackImage & 0x7fff) | backBlocks;
}

void MarkFishing(CellInfo& cell, uint8_t lastLight) { cell.FishingCell = cell.Light >= 100 && cell.Light <= lastLight; }

void ToIndex(CellInfo& cell, int32_t x, int32_t y)
{
    cell.Back_Index = cell.BackImage & 0x7fff;
    // One piece of ground covers two by two cells.
    cell.Is_Back_Image = x % 2 == 0 && y % 2 == 0 && ReadPicture(cell.BackImage, cell.Back_Index, cell.BackName);
    cell.Is_Middle_Image = ReadPicture(cell.MiddleImage, cell.Middle_Index, cell.MiddleName);
    cell.Is_Front_Image = ReadPicture(cell.FrontImage, cell.Front_Index, cell.FrontName);
    if (cell.Is_Back_Image) cell.BackFolderName = fmt::format("TILES{}", cell.BackIndex);
    if (cell.Is_Middle_Image) cell.MiddleFolderName = fmt::format("SMTILES{}", cell.MiddleIndex);
    if (cell.Is_Front_Image) cell.FrontFolderName = fmt::format("OBJECTS{}", cell.FrontIndex);
    cell.IsFly = (cell.FrontImage & blocks) == 0;
}

void Derive(CellInfo& cell, int32_t x, int32_t y)
{
    // Must come before MoveBackBit, as it looks for 0x8000 in all three words. Afterwards
    // 0xFFFF8005 has become 0x20000005, and blocked ground would count as open.
    ToMove(cell, x, y);
    MoveBackBit(cell);
    MarkFishing(cell);
    ToIndex(cell, x, y);
}
} // namespace CellRecords
