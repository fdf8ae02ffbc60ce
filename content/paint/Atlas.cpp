/*
 * Paints the world map, whole and in tiles, and a mask for each region. ReadRegions joins two
 * tables to find the cell of each region's capital; a region's land is then whatever lies nearer
 * to that cell than to the others. Terrain uses this to tell steppe from settled land, and ShapeOf
 * to draw the masks. Chart turns pixels into cells for both, so masks and map fit over each other.
 */
#include "../chart/Land.h"
#include "Artists.h"

#include <fstream>
#include <sstream>

namespace
{
// A region whose capital isn't found keeps the wild cell, and IsSteppe knows the steppe by it.
struct Region
{
    std::string id;
    int x = Land::wildX, y = Land::wildY; // its capital's cell
};

/// The rows below a table's title and heads, by their ids. These tables have no quoted fields.
std::map<std::string, std::vector<std::string>> ReadRows(const std::filesystem::path& table)
{
    std::map<std::string, std::vector<std::string>> rows;
    std::ifstream file(table);
    std::string line;
    for (int number = 0; std::getline(file, line); ++number)
    {
        std::vector<std::string> fields;
        std::istringstream text(line);
        for (std::string field; std::getline(text, field, ',');) fields.push_back(field);
        // A later row with the same id replaces the earlier one. Empty fields in the middle of a
        // line keep their place, but one after the last comma is not read.
        if (number >= 2 && !fields.empty()) rows[fields[0]] = fields;
    }
    return rows;
}

std::vector<Region> ReadRegions(const std::filesystem::path& tables)
{
    constexpr size_t cityColumn = 3, xColumn = 5, yColumn = 6;
    const auto sites = ReadRows(tables / "City_Trade.csv");
    std::vector<Region> regions;
    // A row too short for its columns throws from `at`, while an unknown capital is allowed and
    // leaves the region wild.
    for (const auto& [id, row] : ReadRows(tables / "City_Maps.csv"))
        if (const auto capital = sites.find(row.at(cityColumn)); capital != sites.end())
            regions.push_back({id, std::stoi(capital->second.at(xColumn)), std::stoi(capital->second.at(yColumn))});
        else
            regions.push_back({id});
    return regions;
}

/// Twice as wide as high, painted by the cell that each pixel shows.
Image Chart(int width, auto colourOfCell)
{
    Image image(width, width / 2);
    // Both directions are scaled by the width, because the image is half as high and would
    // otherwise be stretched.
    for (int y = 0; y < image.Height(); ++y)
        for (int x = 0; x < width; ++x)
            image.At(x, y) = colourOfCell(x * (Land::columns - 1) / width, y * (Land::columns - 1) / width);
    return image;
}

bool IsSteppe(int x, int y, const std::vector<Region>& regions)
{
    const auto distance = [&](const Region& region)
    { return (region.x - x) * (region.x - x) + (region.y - y) * (region.y - y); };
    // Squared distances are enough to compare. There must be at least one region; of equally near
    // ones the first counts.
    const Region& nearest = std::ranges::min(regions, {}, distance);
    return nearest.x == Land::wildX && nearest.y == Land::wildY;
}

Colour Terrain(int x, int y, const std::vector<Region>& regions)
{
    if (!Land::IsLand(x, y)) return Mix(Rgb(0x5E8794), Rgb(0x7FA5A8), 0.5f + 0.5f * Land::Noise(x, y, 240));
    // Above 0 where the noise falls towards the lower right, below 0 where it rises, which gives
    // the ground its relief. `size` is passed on to the noise.
    const auto slope = [&](float size) { return Land::Noise(x, y, size) - Land::Noise(x + 2, y + 2, size); };
    const Colour soil = Mix(Rgb(0xE2CFA0), Rgb(0xB5B583), 0.5f + 0.6f * Land::Noise(x, y, 150));
    const float speckle = 0.5f + 0.5f * Land::Noise(x, y, 12);
    // Land nearest to a real capital is always drawn as grass, whatever cover the steppe would
    // have there.
    switch (IsSteppe(x, y, regions) ? Land::CoverOfSteppe(x, y) : Land::Cover::Grass)
    {
    case Land::Cover::Woods:
        return Mix(Rgb(0x3F5F35), Rgb(0x6B8248), speckle).Lit(1 + 0.3f * slope(14));
    case Land::Cover::Marsh:
        return Mix(Rgb(0x7FA5A8), Rgb(0xA9AF78), speckle);
    case Land::Cover::Mountains:
        // Bare rock up to a speckle of 0.45, white from 0.7 on, and a mixture between them: 0.5
        // gives a fifth of white.
        return Mix(Rgb(0x5E4A34), Rgb(0xFFFFFF), std::clamp(4 * speckle - 1.8f, 0.0f, 1.0f)).Lit(1 + slope(16));
    case Land::Cover::Grass:
        break;
    }
    return soil.Lit(1 + 0.3f * slope(26));
}

/// In cells, how far the cell lies on the region's side of its border with the other one.
float Within(const Region& region, const Region& other, int x, int y)
{
    const auto square = [](const Region& from, int toX, int toY)
    { return float((from.x - toX) * (from.x - toX) + (from.y - toY) * (from.y - toY)); };
    // With capitals 10 cells apart in a row, a cell 2 from this one and 8 from the other gives (64
    // - 4) / 20 = 3, and the border at 5 is indeed 3 cells away. Beyond the border the result is
    // negative.
    return (square(other, x, y) - square(region, x, y)) / (2 * std::sqrt(square(region, other.x, other.y)));
}

/// White, for the game to colour. A narrow gap parts it from its neighbours.
Image ShapeOf(const Region& region, const std::vector<Region>& regions)
{
    const auto colourOf = [&](int x, int y)
    {
        constexpr float rim = 5;
        float depth = rim;
        // Compares addresses, so `region` must be an element of `regions` and not a copy. Regions
        // on the same cell give 0 / 0, which std::min passes over as its second argument, so they
        // don't cut each other.
        for (const Region& other : regions)
            if (&other != &region && depth > 0) depth = std::min(depth, Within(region, other, x, y));
        // Rises from 0 at the border to 1 five cells inside: a depth of 2 gives 0.4. As the
        // neighbour fades in the same way, the gap appears between them.
        const float cover = depth > 0 && Land::IsLand(x, y) ? depth / rim : 0;
        return Colour{cover, cover, cover, cover};
    };
    return Chart(960, colourOf);
}
} // namespace

void PaintAtlas(Gallery& gallery, const std::filesystem::path& tables)
{
    // Twice as many tiles across as down, to match the proportions of Chart.
    constexpr int across = 20, down = 10, side = 100;
    const std::vector<Region> regions = ReadRegions(tables);
    const Image world = Chart(across * side, [&](int x, int y) { return Terrain(x, y, regions); });
    gallery.Add("atlas/world", world.Scaled(1200, 600));
    // Tiles are numbered from 1, row by row: tile-22 has the index 21 and is cut at 100, 100.
    for (int tile = 0; tile < across * down; ++tile)
        gallery.Add("atlas/tile-" + std::to_string(tile + 1),
                    world.Cut(tile % across * side, tile / across * side, side, side));
    for (const Region& region : regions) gallery.Add("atlas/region-" + region.id, ShapeOf(region, regions));
}
