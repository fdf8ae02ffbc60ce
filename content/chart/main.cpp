// Makes the world map: chart TABLES FILE [DRAWN]
//
// It takes over one that was drawn elsewhere, or paints the regions around their capitals, with seas and rivers where
// no site and no first city stands.

#include "config/tables/WorldTables.h"
#include "engine/drawing/Texture.h"
#include "engine/files/Files.h"
#include "engine/Random.h"
#include "Land.h"
#include "world/grid/WorldAuthoring.h"

#include <algorithm>
#include <cstdio>

namespace
{
static_assert(Land::columns == WorldCells::columns && Land::rows == WorldCells::rows);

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
            all.emplace_back(capital ? Vector2Int{capital->x, capital->y} : Vector2Int{Land::wildX, Land::wildY},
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
    const auto paint = [&](Vector2Int cell) { picture.Pixels()[cell.y * picture.width + cell.x] = ColourAt(cell); };
    for (int32_t y = 0; y < picture.height; ++y)
        for (int32_t x = 0; x < picture.width; ++x)
            if (Land::IsLand(x, y)) paint({x, y});
    for (const Vector2Int place : Settled())
        for (const Vector2Int cell : WorldCells::GetAllAraeRangeGrids(place, 4)) paint(cell);
    return picture;
}
/// Draws the coasts. Land that reaches into the sea in a way for which they have no picture goes under.
void WashCoasts(WorldGrid& grid)
{
    constexpr int32_t plainLand = 10, firstCoast = 19;
    const auto isSea = [&](Vector2Int cell) { return grid.Find(cell) && grid.Find(cell)->mapId == 0; };
    for (std::vector<Vector2Int> bare(1); !bare.empty();)
    {
        bare.clear();
        WorldAuthoring::EditorCoast(grid);
        for (int32_t x = 0; x < grid.columns; ++x)
            for (int32_t y = 0; y < grid.rows; ++y)
            {
                const Vector2Int cell{x, y};
                const auto& around = WorldCells::Get8Cells(y);
                if (!isSea(cell) && grid.Find(cell)->icon < firstCoast &&
                    (isSea(cell + around[0]) || isSea(cell + around[2]) || isSea(cell + around[4]) ||
                     isSea(cell + around[6])))
                    bare.push_back(cell);
            }
        for (const Vector2Int cell : bare)
        {
            *grid.Find(cell) = {.icon = static_cast<uint8_t>(Random::Range(1, 10))};
            for (const Vector2Int next : WorldCells::Get8NeighborPoint(cell))
                if (!isSea(next)) grid.Find(next)->icon = static_cast<uint8_t>(Random::Range(plainLand, firstCoast));
        }
    }
}

/// Gives the steppe its mountain ranges, woods and marshes.
void CoverSteppe(WorldGrid& grid)
{
    constexpr std::pair<int32_t, int32_t> kinds[] = {{}, {3, 4}, {2, 2}, {0, 1}}; // in the order of Land::Cover
    for (int32_t x = 2; x < grid.columns; ++x)
        for (int32_t y = 2; y < grid.rows; ++y)
        {
            const City_MapsProperty* region = City_MapsAsset::Instance().Find(int32_t{grid.Find({x, y})->mapId});
            if (!region || region->nation != 0) continue;
            if (const Land::Cover cover = Land::CoverOfSteppe(x, y); cover != Land::Cover::Grass)
                WorldAuthoring::PutScenery(grid, {x, y}, kinds[int(cover)].first, kinds[int(cover)].second);
        }
}

WorldGrid Chart()
{
    // No wild units are marked: nothing draws them, and their cells would not answer a tap.
    WorldGrid grid(WorldCells::columns, WorldCells::rows);
    WorldAuthoring::WriteWorldMapData(grid, PaintRegions());
    WashCoasts(grid);
    WorldAuthoring::EditorObject(grid);
    for (const Vector2Int place : Settled())
        for (const Vector2Int cell : WorldCells::GetAllAraeRangeGrids(place, 2))
            *grid.Find(cell) = {.mapId = grid.Find(cell)->mapId, .icon = static_cast<uint8_t>(Random::Range(10, 19))};
    CoverSteppe(grid); // last, so that the settled lands stay as players know them
    return grid;
}
} // namespace

int main(int count, char** arguments)
try
{
    if (count != 3 && count != 4) throw std::runtime_error("chart TABLES FILE [DRAWN]");
    const std::filesystem::path tables = arguments[1];
    City_MapsAsset::ResetTables(Files::Read(tables / "City_Maps.csv").value());
    City_TradeAsset::ResetTables(Files::Read(tables / "City_Trade.csv").value());
    Random::Seed(1);

    // A drawn one is refused unless it is whole.
    Files::Write(arguments[2],
                 (count == 4 ? WorldGrid::Read(arguments[3], WorldCells::columns, WorldCells::rows) : Chart()).Bytes());
    return 0;
}
catch (const std::exception& error)
{
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
