/*
 * Builds the land of the world in passes over one WorldGrid, each of which reads what earlier ones
 * left in the cells. A picture gives the regions and the first ground icons, then the coast is
 * drawn where land meets sea, and scenery goes onto inland cells that are still plain. Wild units
 * are then scattered over free land, and the last passes thin them out around bosses and trade
 * sites. Nearly every choice is drawn at random, so two runs do not give the same map.
 */
#include "world/grid/WorldAuthoring.h"

#include "config/tables/WorldTables.h"
#include "engine/drawing/Texture.h"
#include "engine/Random.h"

#include <algorithm>

namespace
{
constexpr uint8_t sea = 0, noRegion = 255;

/// Both ends belong to it.
struct Span
{
    // With one number the span holds just that value, as {160} does in the tables below.
    int32_t first = 0, last = first;

    // One is added so that last itself can be drawn, as Range stops short of its upper end.
    int32_t Draw() const { return Random::Range(first, last + 1); }
    uint8_t Byte() const { return static_cast<uint8_t>(Draw()); }
    bool Has(int32_t value) const { return value >= first && value <= last; }
};
constexpr Span water{1, 9}, inland{10, 18}, coast{19, 65}, bosses{51, 57}, lesserBosses{61, 65};

bool Toss() { return Span{0, 1}.Draw() == 0; }

void EachCell(WorldGrid& grid, auto visit)
{
    for (int32_t x = 0; x < grid.columns; ++x)
        for (int32_t y = 0; y < grid.rows; ++y) visit(Vector2Int{x, y}, *grid.Find({x, y}));
}

void EachRegion(WorldGrid& grid, const Texture& td, auto visit)
{
    // The last pixel and its region are remembered, so the colour is looked up only when it
    // changes. The starting pair agrees with itself: pixel 0 is see-through, which means sea.
    uint32_t known = 0;
    uint8_t region = sea;
    EachCell(grid,
             [&](Vector2Int cell, WorldLand& land)
             {
                 // Stretches the picture over the grid. With 4001 columns and a width of 1000, x =
                 // 2000 gives column 500, and x = 4000 would give 1000, one past the end, hence
                 // the min. The grid needs at least two columns and two rows, or this divides by
                 // zero.
                 const int32_t column = std::min(td.width * cell.x / (grid.columns - 1), td.width - 1);
                 const int32_t row = std::min(td.height * cell.y / (grid.rows - 1), td.height - 1);
                 const uint32_t pixel = td.Pixels()[static_cast<size_t>(row) * td.width + column];
                 if (std::exchange(known, pixel) != pixel)
                 {
                     const auto part = [&](int shift) { return static_cast<float>(pixel >> shift & 255) / 255; };
                     const auto* found = City_MapsAsset::Instance().GetMapPro({part(0), part(8), part(16), 1});
                     // Anything not fully opaque is sea. An opaque colour that no region has
                     // becomes noRegion, so it still counts as land.
                     region = pixel >> 24 != 255 ? sea : found ? static_cast<uint8_t>(found->ID32()) : noRegion;
                 }
                 visit(land, region);
             });
}

/// Where the sea lies, in the order of a cell's neighbours.
enum SeaSide
{
    UL = 1,
    U = 2,
    UR = 4,
    R = 8,
    DR = 16,
    D = 32,
    DL = 64,
    L = 128
};
// Each entry lists the sets of sea sides that share a shape, and the icons to draw from. No set
// occurs twice, so at most one entry fits a cell.
const struct
{
    std::vector<int> sides;
    Span icons;
} coasts[] = {
    {{DR, D | DR, D | R, D | R | DR}, {19, 26}},
    {{D | DL | DR, D | R | DL | DR, D | L | DL | DR}, {27, 28}},
    {{D}, {29, 30}},
    {{DL, L | DL, D | DL, D | L, D | L | DL}, {31, 37}},
    {{UL, L | UL, U | UL, U | L, U | L | UL}, {38, 45}},
    {{U | UL | UR, U | R | UL | UR, U | L | UL | UR}, {46, 47}},
    {{U}, {48, 49}},
    {{UR, R | UR, U | UR, U | R, U | R | UR}, {50, 57}},
    {{R | UR | DR, D | R | UR | DR, U | R | UR | DR}, {58, 59}},
    {{R}, {60, 61}},
    {{L}, {62, 63}},
    {{L | UL | DL, D | L | UL | DL, U | L | UL | DL}, {64, 65}},
};

/// The centre, then its neighbours.
using Scenery = std::array<Span, 9>;
constexpr Scenery sceneries[] = {
    {{{66, 69}, {70, 73}, {74, 77}, {78, 81}, {82, 85}, {86, 89}, {90, 93}, {94, 97}, {98, 101}}},
    {{{102, 105}, {106, 109}, {110, 113}, {114, 117}, {118, 120}, {121, 124}, {125, 128}, {129, 132}, {133, 136}}},
    {{{137, 138}, {139, 140}, {141, 142}, {143, 145}, {146, 147}, {148, 149}, {150, 152}, {153, 155}, {156, 159}}},
    {{{160}, {165, 168}, {171}, {172}, {177}, {179}, {179, 181}, {184}, {185, 186}}},
    {{{161, 164}, {165, 168}, {169, 171}, {172, 174}, {175, 176}, {177, 178}, {179, 181}, {182, 184}, {185, 186}}},
    {{{189}, {191}, {195}, {197}, {200}, {203}, {204}, {206}, {209}}},
    {{{187}, {194}, {192}, {198}, {202}, {201}, {205}, {207}, {208}}},
    {{{211}, {214}, {218}, {220}, {224}, {226}, {229}, {233}, {235}}},
    {{{212}, {215}, {217}, {223}, {222}, {227}, {230}, {232}, {236}}},
    {{{302}, {321}, {310}, {313}, {311}, {315}, {319}, {325}, {323}}},
    {{{300}, {303}, {305}, {307}, {308}, {317}, {314}, {318}, {321}}},
};

/// The last four kinds have two shapes.
const Scenery& DrawScenery(int32_t kind)
{
    if (kind < 3) return sceneries[kind];
    // Kind 3 takes its first shape one time in five. That shape has the single centre 160 and the
    // other has 161 to 164, so all five centres are equally likely.
    const bool isFirst = kind == 3 ? Span{160, 164}.Draw() == 160 : Toss();
    // Kinds 0 to 2 have one row each, and from 3 on there are two per kind: kind 3 uses rows 3 and
    // 4, kind 6 rows 9 and 10.
    return sceneries[2 * kind - (isFirst ? 3 : 2)];
}

int32_t NationOf(const WorldLand& land)
{
    const City_MapsProperty* region = City_MapsAsset::Instance().Find(int32_t{land.mapId});
    // A region that is not in the table counts as nation 0.
    return region ? region->nation : 0;
}

bool IsFree(const WorldLand* land) { return land && land->mapId != sea && !coast.Has(land->icon) && land->unit == 0; }

/// Free cells near every eighth column and every fourth or eighth row.
void Scatter(WorldGrid& grid, Span across, Span down, auto visit)
{
    for (int32_t x = 8; x < grid.columns; x += 8)
        for (int32_t y = 1; y < grid.rows; ++y)
        {
            // The toss is made anew for each row. Row 8 passes either way, row 4 passes only when
            // 4 is drawn, and row 5 never does.
            if (y % (Toss() ? 4 : 8) != 0) continue;
            const Vector2Int cell{x + across.Draw(), y + down.Draw()};
            // The last column and row stay empty. Find gives null for a cell before the first,
            // which IsFree turns down.
            if (cell.x < grid.columns - 1 && cell.y < grid.rows - 1 && IsFree(grid.Find(cell))) visit(*grid.Find(cell));
        }
}
} // namespace

void WorldAuthoring::WriteWorldMapData(WorldGrid& grid, const Texture& td)
{
    // Replaces the whole cell, so scenery and unit marks are lost too; this pass has to come
    // first.
    EachRegion(grid, td, [](WorldLand& land, uint8_t region)
               { land = {.mapId = region, .icon = (region == sea ? water : inland).Byte()}; });
}

void WorldAuthoring::WriteChangeWorldMapData(WorldGrid& grid, const Texture& td)
{
    // Sea in the picture leaves the cell's region alone, and icons are not touched.
    EachRegion(grid, td, [](WorldLand& land, uint8_t region) { land.mapId = region == sea ? land.mapId : region; });
}

void WorldAuthoring::RepairWorldMapData(WorldGrid& grid, const Texture& td)
{
    EachRegion(grid, td, [](WorldLand& land, uint8_t region) { land.mapId = region; });
}

void WorldAuthoring::EditorCoast(WorldGrid& grid)
{
    EachCell(grid,
             [&](Vector2Int cell, WorldLand& land)
             {
                 if (land.mapId == sea) return;
                 int sides = 0;
                 // Bit i stands for step i, which is how SeaSide numbers its values. Neighbours
                 // off the map do not count as sea. Sea to the down-right and below gives 16 + 32
                 // = 48, which is in the first entry, so the icon is drawn from 19 to 26.
                 for (size_t i = 0; i < 8; ++i)
                     if (const WorldLand* next = grid.Find(cell + WorldCells::Get8Cells(cell.y)[i]))
                         sides |= (next->mapId == sea) << i;
                 if (sides == 0) return;
                 // A set that no entry lists, such as sea only above and below, keeps the icon it
                 // had.
                 for (const auto& shape : coasts)
                     if (std::ranges::count(shape.sides, sides) > 0) land.icon = shape.icons.Byte();
             });
}

void WorldAuthoring::EditorObject(WorldGrid& grid)
{
    for (int32_t x = 6; x < grid.columns; x += 6)
        for (int32_t y = 6; y < grid.rows; y += 6)
            PutScenery(grid, {x - Span{1, 4}.Draw(), y - Span{1, 4}.Draw()}, 0, 6);
}

void WorldAuthoring::PutScenery(WorldGrid& grid, Vector2Int centre, int32_t firstKind, int32_t lastKind)
{
    // Coast icons are not inland, so EditorCoast must have run before, or scenery would end up on
    // the shore.
    const auto isPlain = [](const WorldLand* land) { return land && land->mapId != sea && inland.Has(land->icon); };
    const auto& steps = WorldCells::Get8Cells(centre.y);
    const auto hasRoom = [&](Vector2Int step)
    { return isPlain(grid.Find(centre + step)) && grid.Find(centre + step)->objectIcon == 0; };
    WorldLand* middle = grid.Find(centre);
    if (!isPlain(middle) || !std::ranges::all_of(steps, hasRoom)) return;

    const Scenery& scenery = DrawScenery(Span{firstKind, lastKind}.Draw());
    // The centres of kinds 0 and 1 start at 66 and 102 and replace the ground itself. The others
    // stand on it as objects, where numbers above 255, such as 300, need the 16 bits of
    // objectIcon.
    if (const bool isMountain = scenery[0].first < 137; isMountain)
        middle->icon = scenery[0].Byte();
    else
        middle->objectIcon = static_cast<uint16_t>(scenery[0].Draw());
    // Entry 0 is the centre, so neighbour i takes entry i + 1. hasRoom has already shown that all
    // eight cells exist.
    for (size_t i = 0; i < 8; ++i)
        grid.Find(centre + steps[i])->objectIcon = static_cast<uint16_t>(scenery[i + 1].Draw());
}

void WorldAuthoring::EditorMonUnitObject(WorldGrid& grid)
{
    for (int32_t x = 10; x < grid.columns; x += 10)
        for (int32_t y = 4; y < grid.rows; y += 4)
            if (WorldLand* land = grid.Find({x - Span{1, 3}.Draw(), y - Span{1, 2}.Draw()});
                IsFree(land) && NationOf(*land) > 0)
                land->unit = Span{1, 10}.Byte();
}

void WorldAuthoring::EditorUnitObject(WorldGrid& grid)
{
    Scatter(grid, {-5, 1}, {-3, 1},
            [](WorldLand& land)
            {
                if (land.mapId == noRegion) land.unit = bosses.Byte();
                if (NationOf(land) <= 0) return;
                // Of seven rolls, one gives a boss, one a lesser boss and five a common unit.
                // Common units run from 1 to 34, and the draws -1 and 0 are turned into 79 and 80.
                const int32_t roll = Span{0, 6}.Draw(), common = Span{-1, 34}.Draw();
                land.unit = roll == 3   ? bosses.Byte()
                            : roll == 0 ? lesserBosses.Byte()
                                        : static_cast<uint8_t>(common < 1 ? 80 + common : common);
            });
}

void WorldAuthoring::WriteWorldMiracleMonMapData(WorldGrid& grid)
{
    static constexpr std::pair<Span, uint8_t> guards[] = {
        {{33, 38}, 44}, {{39, 41}, 42}, {{42}, 44},     {{43, 45}, 42}, {{46}, 43},     {{47}, 42},
        {{48, 51}, 43}, {{52, 56}, 41}, {{57, 63}, 38}, {{64, 66}, 35}, {{67, 68}, 45}, {{69, 74}, 46},
        {{75, 77}, 45}, {{78, 79}, 48}, {{80, 85}, 49}, {{86}, 48}};
    static constexpr uint8_t strays[] = {35, 36, 37, 39, 40};
    Scatter(grid, {-4, 1}, {-2, 1},
            [](WorldLand& land)
            {
                if (land.mapId == noRegion || NationOf(land) != 0 || !Toss()) return;
                // The ranges do not overlap, so at most one guard fits: region 40 gets unit 42,
                // region 42 gets 44.
                for (const auto& [regions, unit] : guards)
                    if (regions.Has(land.mapId)) land.unit = unit;
                // One time in three a stray takes the guard's place. It may also appear in regions
                // that have no guard.
                if (Span{0, 2}.Draw() == 0) land.unit = strays[Span{0, 4}.Draw()];
            });
}

void WorldAuthoring::ClearMapMonNearbyObj(WorldGrid& grid)
{
    EachCell(grid,
             [&](Vector2Int cell, const WorldLand& land)
             {
                 if (!bosses.Has(land.unit)) return;
                 // Layer 3 is a block of 7 by 7 cells. The first other boss found there becomes a
                 // lesser one, whose marks lie outside 51 to 57, so it is no longer taken for a
                 // boss. The return ends this cell's visit, not the pass.
                 for (const Vector2Int near : WorldCells::GetAllAraeRangeGrids(cell, 3))
                     if (WorldLand* other = grid.Find(near); other && near != cell && bosses.Has(other->unit))
                     {
                         other->unit = lesserBosses.Byte();
                         return;
                     }
             });
}

void WorldAuthoring::ClearMapCityNearbyObj(WorldGrid& grid)
{
    for (const City_TradeProperty& site : City_TradeAsset::Instance().ProList)
        for (const Vector2Int near : WorldCells::GetAllAraeRangeGrids({site.x, site.y}, site.size_x + 1))
            if (WorldLand* land = grid.Find(near)) land->unit = 0;
}
