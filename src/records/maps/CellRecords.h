#pragma once

#include "records/TileMap.h"

#include <cstring>
#include <stdexcept>

/// What the layouts of tile-map files share.
namespace CellRecords
{
/// A file from some place on. Numbers are little-endian; reading past the end throws.
class Bytes
{
public:
    explicit Bytes(std::string_view bytes) : bytes(bytes) {}
    Bytes From(size_t at) const { return Bytes(bytes.substr(std::min(at, bytes.size()))); }
    uint8_t Byte(size_t at) const { return Number<uint8_t>(at); }
    int16_t Short(size_t at) const { return Number<int16_t>(at); }
    int32_t Int(size_t at) const { return Number<int32_t>(at); }

private:
    template <class T>
    T Number(size_t at) const
    {
        if (at + sizeof(T) > bytes.size()) throw std::out_of_range("the file is too short");
        T number;
        std::memcpy(&number, bytes.data() + at, sizeof(T));
        return number;
    }
    std::string_view bytes;
};

constexpr int32_t blocks = 0x8000;          // in the word of a picture
constexpr int32_t backBlocks = 0x2000'0000; // the same in BackImage, once it is read

/// Calls `read(cell, record, x, y)` column by column, and gives where the records end.
template <class Read>
size_t ReadEach(MapReader& map, Bytes file, size_t at, size_t recordSize, Read read)
{
    for (int32_t x = 0; x < map.Width; ++x)
        for (int32_t y = 0; y < map.Height; ++y, at += recordSize) read(map.MapCells[x][y], file.From(at), x, y);
    return at;
}

/// The back, middle and front word, each under a key.
void ReadImages(CellInfo& cell, Bytes record, int16_t key = 0);
/// Six bytes: the door's two, the front animation's two, the front tile set and the light.
void ReadFront(CellInfo& cell, Bytes record);
/// Those two, and the back and middle tile set.
void ReadCommon(CellInfo& cell, Bytes record);

/// Its place, and whether it can be walked.
void ToMove(CellInfo& cell, int32_t x, int32_t y);
void MoveBackBit(CellInfo& cell);
void MarkFishing(CellInfo& cell, uint8_t lastLight = 101);
/// The numbers and names of its pictures.
void ToIndex(CellInfo& cell, int32_t x, int32_t y);
/// All those four.
void Derive(CellInfo& cell, int32_t x, int32_t y);
} // namespace CellRecords
