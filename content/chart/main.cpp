// Makes the world map: chart TABLES FILE
//
// It paints the regions around their capitals, with seas and rivers where no site and no first city stands.

#include "config/tables/WorldTables.h"
#include "engine/drawing/Texture.h"
#include "engine/files/Files.h"
#include "engine/Random.h"
#include "world/grid/WorldAuthoring.h"

#include <algorithm>
#include <cstdio>

namespace
{
using WorldCells::CentreOf;

/// Smooth, from -1 to 1, with hills about `size` world units wide.
float Noise(Vector2 at, float size)
{
    const float u = at.x / size, v = -2 * at.y / size; // the ground is seen at a slant
    const auto x = static_cast<uint32_t>(u), y = static_cast<uint32_t>(v);
    const auto corner = [](uint32_t i, uint32_t j)
    {
        uint32_t mixed = i * 374761393 + j * 668265263;
        mixed = (mixed ^ mixed >> 13) * 1274126177;
        return static_cast<float>(mixed >> 16) / 32768 - 1;
    };
    const auto mix = [](float a, float b, float t) { return a + (b - a) * t * t * (3 - 2 * t); };
    const float across = u - static_cast<float>(x);
    return mix(mix(corner(x, y), corner(x + 1, y), across), mix(corner(x, y + 1), corner(x + 1, y + 1), across),
               v - static_cast<float>(y));
}

bool IsLand(Vector2Int cell)
{
    const Vector2 at = CentreOf(cell);
    const int32_t toEdge =
        std::min({4 * cell.x, cell.y, 4 * (WorldCells::columns - cell.x), WorldCells::rows - cell.y});
    const float settled = std::clamp(static_cast<float>(std::min(1300 - cell.x, 800 - cell.y)) / 200, 0.0f, 0.8f);
    const float rim = std::max(0.0f, static_cast<float>(80 - toEdge) / 25), ripple = Noise(at, 9);
    const bool isRiver = std::abs(Noise(at, 110) + 0.03f * ripple) < 0.012f;
    return !isRiver && 0.25f + settled - rim + Noise(at, 420) + 0.3f * Noise(at, 60) + 0.05f * ripple > 0;
}

/// The colour of the region with the nearest capital.
uint32_t ColourAt(Vector2Int cell)
{
    static const auto capitals = []
    {
        std::vector<std::pair<Vector2Int, uint32_t>> all;
        for (const City_MapsProperty& region : City_MapsAsset::Instance().ProList)
        {
            const City_TradeProperty* capital = City_TradeAsset::Instance().Find(region.city_id);
            const auto byte = [](float part) { return static_cast<uint32_t>(part * 255); };
            all.emplace_back(capital ? Vector2Int{capital->x, capital->y} : Vector2Int{1900, 1000},
                             byte(region.r) | byte(region.g) << 8 | byte(region.b) << 16 | 255u << 24);
        }
        return all;
    }();
    const auto distance = [&](const auto& capital)
    {
        return (capital.first.x - cell.x) * (capital.first.x - cell.x) +
               (capital.first.y - cell.y) * (capital.first.y - cell.y);
    };
    return std::ranges::min(capitals, {}, distance).second;
}

/// Where the tables' sites stand, and the first players' cities.
std::vector<Vector2Int> Settled()
{
    std::vector<Vector2Int> places;
    for (const City_TradeProperty& site : City_TradeAsset::Instance().ProList)
        if (site.type <= 6) places.push_back({site.x, site.y});
    for (int32_t x = 100; x < 1100; x += 10) places.push_back({x, 100});
    return places;
}

Texture PaintRegions()
{
    Texture picture(WorldCells::columns - 1, WorldCells::rows - 1);
    const auto paint = [&](Vector2Int cell) { picture.pixels[cell.y * picture.width + cell.x] = ColourAt(cell); };
    for (int32_t y = 0; y < picture.height; ++y)
        for (int32_t x = 0; x < picture.width; ++x)
            if (IsLand({x, y})) paint({x, y});
    for (const Vector2Int place : Settled())
        for (const Vector2Int cell : WorldCells::GetAllAraeRangeGrids(place, 4)) paint(cell);
    return picture;
}
} // namespace

int main(int count, char** arguments)
try
{
    if (count != 3) throw std::runtime_error("chart TABLES FILE");
    const std::filesystem::path tables = arguments[1];
    City_MapsAsset::ResetTables(Files::Read(tables / "City_Maps.csv").value());
    City_TradeAsset::ResetTables(Files::Read(tables / "City_Trade.csv").value());
    Random::Seed(1);

    // No wild units are marked: nothing draws them, and their cells would not answer a tap.
    WorldGrid grid(WorldCells::columns, WorldCells::rows);
    WorldAuthoring::WriteWorldMapData(grid, PaintRegions());
    WorldAuthoring::EditorCoast(grid);
    WorldAuthoring::EditorObject(grid);
    for (const Vector2Int place : Settled())
        for (const Vector2Int cell : WorldCells::GetAllAraeRangeGrids(place, 2))
            *grid.Find(cell) = {.mapId = grid.Find(cell)->mapId, .icon = static_cast<uint8_t>(Random::Range(10, 19))};
    Files::Write(arguments[2], grid.Bytes());
    return 0;
}
catch (const std::exception& error)
{
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
