/*
 * Holds a battlefield's cells and turns them into bytes and back: width, height, then an obstacle
 * and an item for each cell. Of tries the asset folder first and the resources next; without a
 * readable file it sizes a grid by the map's picture.
 */
#include "battle/maps/BattleGrid.h"

#include "battle/maps/MapManage.h"
#include "engine/Failures.h"
#include "engine/files/Files.h"
#include "framework/Resources.h"
#include "framework/window/SceneManager.h"
#include "records/tables/Maps.h"

#include <stdexcept>

// MapCells is sized from the two members, so they must be declared before it. Negative sizes
// become 0.
BattleGrid::BattleGrid(int32_t width, int32_t height)
    : Width(std::max(width, 0)), Height(std::max(height, 0)), MapCells(static_cast<size_t>(Width) * Height)
{
}

BattleGrid BattleGrid::Read(std::string_view bytes)
{
    size_t at = 0;
    const auto next = [&]
    {
        if (at == bytes.size()) throw std::runtime_error("the battlefield's file is too short");
        return static_cast<uint8_t>(bytes[at++]);
    };
    const int32_t width = next(), height = next();
    BattleGrid grid(width, height);
    // Braces fix the order of reading, obstacle before item. A field of 2 by 1 takes 2 + 2 * 2 = 6
    // bytes, and bytes after that are ignored.
    for (BattleMapData& cell : grid.MapCells) cell = {.obstacle = next(), .item = next()};
    return grid;
}

BattleGrid BattleGrid::Of(const Map_DataProperty& map)
{
    const std::string name = "MapData/Battle/" + map.image + ".map";
    try
    {
        auto bytes = Files::Read(Files::Under(SceneManager::ZAssetbundlePath(), name));
        if (!bytes) bytes = Resources::Read(name);
        if (bytes) return Read(*bytes);
    }
    catch (const std::exception& failure)
    {
        Failures::Report(name + ": " + failure.what());
    }
    return UnderPicture(map);
}

BattleGrid BattleGrid::UnderPicture(const Map_DataProperty& map)
{
    // A hundred pixels make one unit, and part cells are cut off: 1050 pixels with cells of 0.5
    // give 21.
    const auto cells = [](int32_t pixels, float size)
    { return static_cast<int32_t>(static_cast<float>(pixels) / 100 / size); };
    return {cells(map.row * map.width, MapManage::sizex),
            cells(std::max(map.column - 1, 1) * map.height, MapManage::sizey)};
}

std::string BattleGrid::Bytes() const
{
    // A size is stored in one byte, so 256 would come back from Read as 0.
    if (Width > 255 || Height > 255) throw std::length_error("a battlefield has at most 255 cells each way");
    std::string bytes{static_cast<char>(Width), static_cast<char>(Height)};
    for (const BattleMapData& cell : MapCells)
        bytes += {static_cast<char>(cell.obstacle), static_cast<char>(cell.item)};
    return bytes;
}
