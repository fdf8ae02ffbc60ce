#include "city/buildings/Placement.h"
#include "city/buildings/Site.h"
#include "city/grid/GridDataHandler.h"
#include "city/tiling/AutoTiler.h"
#include "city/tiling/MapLayers.h"
#include "city/tiling/TileFamily.h"
#include "framework/PlayerManager.h"
#include "save/BataManager.h"

namespace
{
/// The rows of a road of one shape, by their places among the roads.
struct RoadLooks
{
    std::vector<int32_t> plain, paved, fine; // with a beauty of 0, of 1, and from 2 on; none: it stays as it is
    std::vector<int32_t> finest{}, chosen{}; // from 4 on, without and with the player's switch; none: `fine`

    const std::vector<int32_t>& At(int32_t beauty) const
    {
        const std::vector<int32_t>& top = Placement::IsBeautify ? chosen : finest;
        return beauty <= 0 ? plain : beauty == 1 ? paved : beauty < 4 || top.empty() ? fine : top;
    }
};

// clang-format off
const ShapeTable<RoadLooks> kRoads{
    {{{1}, {31}, {87, 88, 89, 90, 91}}, "0000/0000"},
    {{{2}, {23, 41}, {75}}, "0101/..0."},
    {{{3}, {24, 42}, {76}}, "0001/0111 0010/0101 0011/0... 0011/.001"},
    {{{4}, {25, 43}, {77}}, "1010/...0 1010/0.1. 1010/110."},
    {{{5}, {26, 44}, {78}}, "1100/.0.."},
    {{{6}, {19, 21, 27, 32}, {93}}, "0100/.00."},
    {{{7}, {20, 22, 28, 30}, {94}}, "0001/0.0."},
    {{{8}, {19, 21, 27, 32}, {95}}, "0010/0..0"},
    {{{9}, {20, 22, 28, 30}, {96}}, "1000/0000"},
    {{{9}, {20}, {96}}, "0111/0011 1000/10.0 1000/.010"},
    {{{10, 17}, {20, 22, 28, 30}, {68, 70}},
     "1001/...0 1001/01.. 1001/0.0. 1001/.10. 1001/101."},
    {{{11}, {45, 54}, {71, 79, 83}}, "0111/000. 0111/10.1 0111/111. 0111/0.00"},
    {{{11}, {45, 54}, {71, 79, 83}, {129, 130, 131, 137}},
     "0111/011. 0111/10.0 0111/110. 0111/01.1"},
    {{{12}, {46, 55}, {72, 80, 84}}, "1011/..0. 1011/00.. 1111/0011"},
    {{{12}, {46, 55}, {72, 80, 84}, {111, 112, 113, 119}},
     "1011/.11. 1011/1.11"},
    {{{13}, {56, 64}, {81, 85}}, "0110/1010 1110/1.0. 1110/001. 1110/00.0 1110/0.10"},
    {{{13}, {56, 64}, {81, 85}, {120, 121, 122, 128}},
     "1000/1100 1110/1.1. 1110/0001"},
    {{{14}, {40, 48, 57}, {74, 82, 86}, {102, 103, 104, 110}},
     "1101/1001"},
    {{{14}, {}, {74, 82, 86}}, "1101/1..0 1101/..00 1101/.111 1101/000."},
    {{{14}, {}, {74, 82, 86}, {102, 103, 104, 110}},
     "1101/.011 1101/1101"},
    {{{14}, {}, {74, 82, 86}, {68, 70}, {68, 70}},
     "1111/1010"},
    {{{15}, {31, 47, 63, 64, 65, 66, 67}, {87, 88, 89, 90, 91}},
     "1111/.111 1111/1100"},
    {{{15}, {63, 64, 65, 66, 67}, {87, 88, 89, 90, 91}},
     "1111/0.0. 1111/0..0 1111/.00. 1111/..01 1111/.110"},
    {{{15}, {63}, {90}}, "1111/1011"},
    {{{16, 18}, {19, 21, 27, 32}, {69, 92}},
     "0110/01.. 0110/.00. 0110/0..0 0110/..01 0110/10.1 0110/.110"},
};
// clang-format on

bool LooksAlike(const buildingProperty& one, const buildingProperty& other)
{
    return one.brothers_type == other.brothers_type &&
           (one.child_type == other.child_type || (one.the_same != 0 && one.the_same == other.the_same));
}

/// The row that a road should take instead of its own; none when that fits.
const buildingProperty* BetterRow(const WayData::Way& way, const GridPoint& point)
{
    const buildingProperty* current = Cells::RowOf(way.buildId);
    if (!current || current->type != BuildingType::Road) return nullptr;
    const RoadLooks* looks = kRoads.Find(
        NeighboursOf(Cells::GameOf(point.world), [](Vector2 cell) { return Cells::Ways().Find(cell) != nullptr; }));
    if (!looks) return nullptr;

    // Some rows serve two shapes, so a new draw could change a road for ever.
    const std::vector<int32_t>& places = looks->At(Cells::Store().mEnvironmentalData.GetEnvironmentValue(way.game));
    const auto& rows = buildingAsset::Instance().GetList(BuildingType::Road);
    for (const int32_t place : places)
        if (place <= std::ssize(rows) && rows[place - 1] == current) return nullptr;

    const buildingProperty* drawn = AutoTiler::Draw(BuildingType::Road, places);
    return drawn && !LooksAlike(*current, *drawn) ? drawn : nullptr;
}

/// Says whether it has changed. A road keeps its object.
bool UpdateRoad(WayData::Way& way)
{
    const GridPointPtr point = Cells::PointOf(way.id);
    const buildingProperty* row = point ? BetterRow(way, *point) : nullptr;
    if (!row) return false;
    point->buidlId = way.buildId = row->ID32();
    if (Site::IsUnionFarm()) Cells::Grid().AddTempUpGrid(way.buildId, point->world, point->id);
    BataManager::isBuildSave = true;
    PlayerManager::Send("SceneWayEvent", {way.id});
    return true;
}
} // namespace

// This ends by itself: a road that has changed has a row of its list, and its neighbours are the same next time.
void WayData::Way::IsMeetChangeTile(bool isTransmit)
{
    if (!UpdateRoad(*this) || !isTransmit) return;
    Cells::DepthFirst(Cells::Beside(game),
                      [](Vector2 cell)
                      {
                          Way* way = Cells::At(TileUseState::Way, cell) ? Cells::ChangeWays().Find(cell) : nullptr;
                          return way && UpdateRoad(*way) ? Cells::Beside(cell) : std::vector<Vector2>();
                      });
}
