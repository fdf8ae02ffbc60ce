#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct Map_DataProperty;

struct BattleMapData
{
    uint8_t obstacle = 0; // 0: open
    uint8_t item = 0;     // the picture that stands on it; 0: none
};

/// The cells of a battlefield. Its file holds the width and the height, a byte each, and then the cells' two bytes,
/// column by column.
class BattleGrid
{
public:
    BattleGrid() = default;
    /// All open.
    BattleGrid(int32_t width, int32_t height);
    /// Throws for a file that is too short.
    static BattleGrid Read(std::string_view bytes);
    /// That of a battlefield's file. Without a file that can be read, an open one as large as its picture.
    static BattleGrid Of(const Map_DataProperty& map);
    /// The cells that its picture covers, all open.
    static BattleGrid UnderPicture(const Map_DataProperty& map);
    /// Throws for one that is too large for a file.
    std::string Bytes() const;

    /// None outside.
    BattleMapData* Find(int32_t x, int32_t y) { return Has(x, y) ? &MapCells[x * Height + y] : nullptr; }
    bool IsOpen(int32_t x, int32_t y) const { return Has(x, y) && MapCells[x * Height + y].obstacle == 0; }

    int32_t Width = 0, Height = 0;

private:
    bool Has(int32_t x, int32_t y) const { return x >= 0 && x < Width && y >= 0 && y < Height; }
    std::vector<BattleMapData> MapCells;
};
