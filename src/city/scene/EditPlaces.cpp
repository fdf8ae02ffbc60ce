#include "city/scene/EditSystem.h"

#include "city/buildings/BuildingRules.h"
#include "city/buildings/Coverage.h"
#include "city/buildings/FieldCover.h"
#include "city/buildings/Plots.h"
#include "city/buildings/Site.h"
#include "city/grid/SceneEditorManager.h"
#include "city/tiling/Networks.h"
#include "city/tiling/WaterSide.h"
#include "city/view/CameraMoveController.h"
#include "config/tables/BuildingTables.h"
#include "engine/drawing/Camera.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

#include <algorithm>
#include <array>

// A new building is offered where it lacks the least: use, leave to stand there, a road, guards. Of such places it gets
// the one that serves the most who lack it, of whom those in distress count first, else those in view. Of these, it
// gets the nearest. A road goes on from an end in view or else branches off, where it opens land.

namespace
{
/// The cells of a building, or those that it serves.
struct Block
{
    Vector2Int first, size;

    static Block Around(Vector2 world, Vector2Int size)
    {
        return {MapCommonMethod::WroldToCell(world) - Vector2Int{size.x / 2, size.y / 2}, size};
    }
    bool Touches(const Block& other) const
    {
        const Vector2Int way = other.first - first;
        return way.x < size.x && way.y < size.y && -way.x < other.size.x && -way.y < other.size.y;
    }
};

bool IsRoad(const buildingProperty& row) { return GetTileUseState(row.type) == TileUseState::Way; }

/// The centres of such buildings that no control covers.
Rectangle ViewFor(const buildingProperty& row)
{
    constexpr Rectangle amidButtons{0.24f, 0.37f, 0.63f, 0.5f}, aboveBar{0, 0.15f, 1, 0.85f}; // roads have no menu
    const Camera* camera = Camera::Main();
    if (!camera) return {};
    const Rectangle view = camera->View(), part = IsRoad(row) ? aboveBar : amidButtons;
    const float side = static_cast<float>(row.size_x + row.size_y) / 2;
    const Vector2 size{side * MapCommonMethod::width, side * MapCommonMethod::height};
    return {view.x + part.x * view.width + size.x / 2, view.y + part.y * view.height + size.y / 2,
            part.width * view.width - size.x, part.height * view.height - size.y};
}

/// The cells around there: those in view before the others, and of each the nearest first. Fields lie in one block, in
/// view or not.
std::vector<Vector2> PlacesAround(Vector2 world, const buildingProperty& row)
{
    const Rectangle view = ViewFor(row);
    const int32_t searched = row.Is(BridgeKind::OverRiver) ? 50 : 100; // rather than go far, a bridge turns round
    const Vector2Int centre = MapCommonMethod::WroldToCell(world);
    std::vector<Vector2Int> cells = MapCommonMethod::NeedCells(searched, searched, centre);
    const bool isField = Plots::FarmOf(row) != 0;
    std::ranges::stable_sort(cells, {},
                             [&](Vector2Int cell)
                             {
                                 const int32_t x = std::abs(cell.x - centre.x), y = std::abs(cell.y - centre.y);
                                 return isField ? std::max(x, y) : x + y;
                             });
    std::vector<Vector2> places(cells.size());
    std::ranges::transform(cells, places.begin(), MapCommonMethod::CellToWrold);
    if (!isField) std::ranges::stable_partition(places, [&](Vector2 place) { return view.Contains(place); });
    return places;
}

/// Each building that lacks what such a one gives, or only of those that burn, are robbed or ill for it.
std::vector<Block> WhoLacks(const buildingProperty& row, bool isUrgent = false)
{
    std::vector<Block> found;
    if (row.grid_count < 1) return found;
    constexpr int32_t eatingHouse = 16001; // a bazaar serves by its stores
    const int32_t service = row.Is(BuildingKind::Bazaar) ? eatingHouse : row.ID32();
    for (const auto& [id, building] : RoleManager::Instance().mHaveHouserInfo.mAllBuilding())
    {
        const BuildingRules rules(*building);
        const bool isStruck = building->isHaveFire || building->isHaveThief || building->isHavePlague;
        const bool isHouse = rules.Row().Is(BuildingKind::House, BuildingKind::Mansion) && !isUrgent;
        if (rules.Point() && (isStruck || !isUrgent) &&
            (isHouse ? !Coverage::OfCity().IsMeet(id, building->build_id, service) : rules.LacksProtection(service)))
            found.push_back(Block::Around(rules.Point()->world, {rules.Row().size_x, rules.Row().size_y}));
    }
    return found;
}

/// How many of them such a building serves there. A store serves whom its bazaar does, and nobody beside one.
int64_t CountServed(const buildingProperty& row, const std::vector<Block>& buildings, Vector2 place)
{
    int32_t side = row.grid_count;
    if (row.type == BuildingType::Store)
    {
        const GridPointPtr bazaar = SceneEditorManager::Instance().GetUseGridPoint(TileUseState::Build, place);
        const buildingProperty* whole = bazaar ? BuildingRow(*bazaar) : nullptr;
        if (!whole || !whole->Is(BuildingKind::Bazaar)) return 0;
        place = bazaar->world;
        side = whole->grid_count;
    }
    const Block reached = Block::Around(place, {side, side});
    return std::ranges::count_if(buildings, [&](const Block& building) { return building.Touches(reached); });
}

/// Whether the cell lies straight beyond the end of a road, where that would go on.
bool LengthensRoad(Vector2 cell)
{
    const auto isRoad = [](Vector2 at)
    { return SceneEditorManager::Instance().GetUseGridPoint(TileUseState::Way, at) != nullptr; };
    const auto isEnd = [&](Vector2 at)
    { return std::ranges::count_if(CityGrid::FourAngles, [&](Vector2 side) { return isRoad(at + side); }) == 1; };
    return std::ranges::any_of(CityGrid::FourAngles, [&](Vector2 ahead)
                               { return isRoad(cell - ahead) && isRoad(cell - ahead * 2) && isEnd(cell - ahead); });
}

constexpr int32_t streetWidth = 7; // cells across a road and what stands on both sides

/// Whether a road that leaves another one there goes on over free land, away from all others.
bool OpensLand(const buildingProperty& road, Vector2 cell)
{
    const SceneEditorManager& grid = SceneEditorManager::Instance();
    const auto isOpen = [&](Vector2 ahead)
    {
        if (!grid.GetUseGridPoint(TileUseState::Way, cell - ahead) ||
            grid.GetRiversCount(TileUseState::Way, cell + ahead * (streetWidth / 2), streetWidth) > 0)
            return false;
        for (int32_t step = 0; step < streetWidth; ++step)
            if (grid.TileIsUse(road.ID32(), cell + ahead * static_cast<float>(step))) return false;
        return true;
    };
    return std::ranges::any_of(CityGrid::FourAngles, isOpen);
}

/// Whether such a building would stand where a road has to go on.
bool BlocksRoad(const buildingProperty& row, Vector2 place)
{
    return !IsRoad(row) && std::ranges::any_of(CityGrid::Footprint(row.ID32(), place), LengthensRoad);
}

/// Whether a channel gets water there: beside a wheel, or from the end of a wet one.
bool GetsWater(Vector2 place)
{
    const SceneEditorManager& grid = SceneEditorManager::Instance();
    const auto channelAt = [&](Vector2 at) { return grid.GetUseGridPoint(TileUseState::Raceline, at); };
    const auto isEnd = [&](Vector2 at)
    { return std::ranges::count_if(CityGrid::FourAngles, [&](Vector2 side) { return !channelAt(at + side); }) > 2; };
    const auto givesWater = [&](Vector2 side)
    {
        const Vector2 at = place + side;
        if (const GridPointPtr channel = channelAt(at)) return Channels::IsWet(channel->id) && isEnd(at);
        const GridPointPtr point = grid.GetUseGridPoint(TileUseState::Build, at);
        const buildingProperty* row = point ? BuildingRow(*point) : nullptr;
        return row && row->Is(BuildingKind::WaterWheel);
    };
    return std::ranges::any_of(CityGrid::FourAngles, givesWater);
}

/// Whether buildings find room there, beside a road.
bool IsAlongRoad(Vector2 place)
{
    return SceneEditorManager::Instance().GetRiversCount(TileUseState::Way, place, streetWidth) > 0;
}

/// Whether it has there what it lives off or goes on from. Fields lie along roads only if he has begun there.
bool HasItsGround(const buildingProperty& row, Vector2 place, Vector2 begun)
{
    if (IsRoad(row)) return ViewFor(row).Contains(place) && LengthensRoad(place) && OpensLand(row, place);
    if (GetTileUseState(row.type) == TileUseState::Raceline) return GetsWater(place);
    if (const int32_t farm = Plots::FarmOf(row))
        return FieldCover::GetCropParent(place, farm) &&
               (!IsAlongRoad(place) ||
                (IsAlongRoad(begun) &&
                 SceneEditorManager::Instance().GetUseGridPoint(GetTileUseState(row.type), begun)));
    return !row.Is(BuildingKind::SaltWorks, BuildingKind::CopperWorks, BuildingKind::IronWorks) ||
           BuildingRules::CountDeposits(row, place) == row.statenum;
}

/// Whether it lacks nothing there, nor what others of its kind have.
bool Works(const buildingProperty& row, Vector2 place)
{
    return !BlocksRoad(row, place) && BuildingRules::LackAt(row, place).empty() &&
           BuildingRules::MissedAt(row, place).empty();
}

bool IsWater(Vector2 place) { return WaterSide::IsWantTileType(place, TileUseState::Rivers); }

/// What such a building belongs to: the town, its farm or, as no channel crosses a river, the fields for a water wheel.
/// What stands in the water is on neither bank.
std::vector<Vector2> TownOf(const buildingProperty& row)
{
    std::vector<Vector2> places;
    const int32_t farm = Plots::FarmOf(row);
    for (const auto& [id, building] : RoleManager::Instance().mHaveHouserInfo.mAllBuilding())
        if (const BuildingRules rules(*building);
            rules.Point() && !IsWater(rules.Point()->world) && (farm == 0 || rules.Row().ID32() == farm) &&
            (!row.Is(BuildingKind::WaterWheel) || Plots::GrowsCrops(rules.Row())))
            places.push_back(rules.Point()->world);
    return places;
}

/// Whether a river parts that place from the nearest of these.
bool IsBeyondRiver(Vector2 place, const std::vector<Vector2>& town)
{
    const std::vector<Vector2> cells = MapCommonMethod::GetCells(2, 2, place);
    const auto bank = std::ranges::find_if_not(cells, IsWater);
    if (town.empty() || bank == cells.end()) return false;
    const Vector2 nearest = std::ranges::min(town, {}, [&](Vector2 at) { return (at - place).Length(); });
    const int steps = static_cast<int>((nearest - *bank).Length() / (MapCommonMethod::height / 2)) + 1;
    for (int step = 0; step < steps; ++step)
        if (IsWater(*bank + (nearest - *bank) * (static_cast<float>(step) / static_cast<float>(steps)))) return true;
    return false;
}
} // namespace

Vector2 EditSystem::FindWantPutDownPoint(int32_t buildId, Vector2 world)
{
    constexpr int32_t searched = 10;              // cells along each side
    constexpr float alike = 0.05f, aslant = 0.2f; // a place beside it is better than one above or below
    const buildingProperty& row = buildingAsset::Instance().GetProperty(buildId);
    const Vector2 centre = MapCommonMethod::WorldToOwnPos(world);
    std::vector<Vector2> cells = MapCommonMethod::GetCells(searched, searched, centre);
    std::erase_if(cells, [&](Vector2 cell)
                  { return SceneEditorManager::Instance().TileIsUse(buildId, cell) || BlocksRoad(row, cell); });
    if (cells.empty()) return centre;
    const auto distance = [&](Vector2 cell) {
        return Vector2{cell.x - centre.x, std::abs(cell.y - centre.y) + aslant}.Length();
    };
    const float most = distance(std::ranges::min(cells, {}, distance)) + alike;
    if ((lastFPos - firotPos).Length() < 0.5f) firotPos = lastFPos;
    return std::ranges::max(
        cells, {}, [&](Vector2 cell) { return std::pair(distance(cell) <= most, (cell - firotPos).Length()); });
}

bool EditSystem::IsAllowedAt(const buildingProperty& row, Vector2 place) const
{
    if (!Tile) return !SceneEditorManager::Instance().TileIsUse(row.ID32(), place);
    PaintingObject->SetPosition(place);
    const bool hadMarkers = std::exchange(Tile->hasMarkers, false);
    Tile->BeginSetValue();
    Tile->hasMarkers = hadMarkers;
    return Tile->IsMeet();
}

Vector2 EditSystem::NoviceBuildHouseFindPosition(int32_t buildId, Vector2 world)
{
    const buildingProperty& row = buildingAsset::Instance().GetProperty(buildId);
    const Rectangle view = ViewFor(row);
    const std::vector<Vector2> town = TownOf(row);
    if (const int32_t farm = Plots::FarmOf(row); farm != 0 && !town.empty() && !FieldCover::GetCropParent(world, farm))
        world = std::ranges::min(town, {}, [&](Vector2 at) { return (at - world).Length(); });
    const std::vector<Block> lacking = WhoLacks(row);
    std::vector<Block> first = WhoLacks(row, true); // they can't wait for the next one
    if (first.empty())
        std::ranges::copy_if(lacking, std::back_inserter(first), [&](const Block& one)
                             { return view.Contains(MapCommonMethod::CellToWrold(one.first)); });
    std::vector<std::pair<int64_t, Vector2>> places;
    for (const Vector2 place : PlacesAround(world, row))
        if (Tile || !SceneEditorManager::Instance().TileIsUse(row.ID32(), place))
            places.emplace_back(CountServed(row, lacking, place) +
                                    (CountServed(row, first, place) > 0 ? std::ssize(lacking) : 0),
                                place);
    std::ranges::stable_sort(places, std::greater(), &std::pair<int64_t, Vector2>::first);
    const bool serves = !places.empty() && places.front().first > 0;

    // What serves somebody, or has a rule of its own, finds few places: also out of view, and at a road's end.
    const bool isChoosy = serves || (Tile && !IsRoad(row));
    const bool looksBeyond = IsBeyondRiver(world, town);
    Vector2 best = MapCommonMethod::WorldToOwnPos(world);
    std::array least{2, 2, 3}; // what the best place lacks: use, leave to stand there, a road and guards
    // What takes long is only asked of places that could be better.
    for (const auto& [worth, place] : places)
    {
        const bool isOfUse = HasItsGround(row, place, world) && (!serves || worth > 0);
        std::array lacks{int(!isOfUse), 0, 0};
        if (lacks >= least) continue;
        const bool isAllowed = !Tile || IsAllowedAt(row, place);
        lacks[1] = int(!isAllowed);
        if (lacks >= least) continue;
        const bool hasRoad = Site::TouchesRoad(place, row);
        if (!hasRoad && row.is_way == 1) lacks[2] = 2;
        if (lacks >= least || (!isAllowed && SceneEditorManager::Instance().TileIsUse(row.ID32(), place))) continue;

        const bool isByRoad = hasRoad && (isChoosy || (view.Contains(place) && !BlocksRoad(row, place)));
        const bool works = IsRoad(row) ? isByRoad && OpensLand(row, place)
                                       : (Plots::IsFarm(row) && isByRoad) || // he looks at the land for it
                                             ((hasRoad || row.is_way != 1) && Works(row, place));
        lacks[2] = works ? 0 : isByRoad ? 1 : 2;
        if (lacks >= least) continue;
        if (!looksBeyond && IsBeyondRiver(place, town))
        {
            if (!works || worth == 0) continue;
            lacks[2] = 1; // it serves the town, but would rather be there
            if (lacks >= least) continue;
        }
        best = place;
        least = lacks;
        if (least == std::array{0, 0, 0}) break;
    }
    return best;
}

EditSystem::Reach EditSystem::ReachAt(const buildingProperty& row, Vector2 place)
{
    const std::vector<Block> lacking = WhoLacks(row);
    const int64_t served = CountServed(row, lacking, place);
    return served == 0 && row.type == BuildingType::Store ? Reach() : Reach{served, std::ssize(lacking)};
}

void EditSystem::Reveal(const buildingProperty& row)
{
    farOff.reset();
    CameraMoveController* camera = CameraMoveController::current();
    const Rectangle view = ViewFor(row);
    if (!camera || camera->mCamVoveMode == CameraMoveMode::Stop || view.Contains(oldPos)) return;
    const auto hasRoom = [&](Vector2 place)
    {
        return view.Contains(place) && Site::TouchesRoad(place, row) && !BlocksRoad(row, place) &&
               !SceneEditorManager::Instance().TileIsUse(row.ID32(), place);
    };
    const bool isInSight = Camera::Main()->View().Contains(oldPos); // only the menu covers it
    if (row.is_way == 1 && !Tile && !isInSight && std::ranges::none_of(PlacesAround(view.Centre(), row), hasRoom))
        farOff = oldPos;
    camera->MoveToSelectPoint(oldPos);
}
