#include "city/scene/EditSystem.h"

#include "city/buildings/BuildingRules.h"
#include "city/buildings/Coverage.h"
#include "city/buildings/Plots.h"
#include "city/buildings/Site.h"
#include "city/grid/SceneEditorManager.h"
#include "city/tiling/WaterSide.h"
#include "city/view/CameraMoveController.h"
#include "config/tables/BuildingTables.h"
#include "engine/drawing/Camera.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

#include <algorithm>
#include <unordered_set>

// Where the edit mode offers a new building.

namespace
{
// Shares of the view.
constexpr Rectangle aboveMenu{0, 0.37f, 1, 0.63f};          // and above the bar on it
constexpr Rectangle aboveBar{0, 0.15f, 1, 0.85f};           // roads have no menu
constexpr Rectangle amidButtons{0.24f, 0.37f, 0.63f, 0.5f}; // nor will the main screen's buttons cover it

bool IsRoad(const buildingProperty& row) { return GetTileUseState(row.type) == TileUseState::Way; }

/// Where the whole of such a building lies in that part of the view.
Rectangle PlacesIn(const Rectangle& part, const buildingProperty& row)
{
    const Camera* camera = Camera::Main();
    if (!camera) return {};
    const Rectangle view = camera->View();
    const float side = static_cast<float>(row.size_x + row.size_y) / 2;
    const Vector2 size{side * MapCommonMethod::width, side * MapCommonMethod::height};
    return {view.x + part.x * view.width + size.x / 2, view.y + part.y * view.height + size.y / 2,
            part.width * view.width - size.x, part.height * view.height - size.y};
}

/// The cells around where one looks. Those in view come first, and of these the uncovered; of each kind the nearest.
std::vector<Vector2> CellsAround(Vector2 world, const buildingProperty& row, int32_t side = 50)
{
    std::vector<Vector2> cells = MapCommonMethod::GetCells(side, side, world);
    const auto order = [view = PlacesIn(IsRoad(row) ? aboveBar : aboveMenu, row),
                        best = PlacesIn(IsRoad(row) ? aboveBar : amidButtons, row),
                        centre = MapCommonMethod::WroldToCell(world)](Vector2 place)
    {
        const Vector2Int cell = MapCommonMethod::WroldToCell(place);
        return std::tuple(!view.Contains(place), !best.Contains(place),
                          std::abs(cell.x - centre.x) + std::abs(cell.y - centre.y));
    };
    std::ranges::stable_sort(cells, {}, order);
    return cells;
}

using Cells = std::vector<Vector2Int>;

Cells CellsOf(const BuildingRules& rules)
{
    return MapCommonMethod::NeedCells(rules.Row().size_x, rules.Row().size_y,
                                      MapCommonMethod::WroldToCell(rules.Point()->world));
}

/// The houses that lack the service of such a building, and the workshops that lack its protection: their cells.
std::vector<Cells> WhoLacks(const buildingProperty& row)
{
    std::vector<Cells> found;
    if (row.grid_count < 1) return found;
    constexpr int32_t eatingHouse = 16001; // a bazaar serves by its stores
    const int32_t service = row.Is(BuildingKind::Bazaar) ? eatingHouse : row.ID32();
    for (const auto& [id, building] : RoleManager::Instance().mHaveHouserInfo.mAllBuilding())
    {
        const BuildingRules rules(*building);
        if (!rules.Point()) continue;
        const bool isHouse = std::dynamic_pointer_cast<DataHaveBuildingInfo::House>(building) != nullptr;
        if (isHouse ? !Coverage::OfCity().IsMeet(id, building->build_id, service) : rules.LacksProtection(service))
            found.push_back(CellsOf(rules));
    }
    return found;
}

/// Those that burn, are robbed or ill now because they lack it.
std::vector<Cells> WhoSuffers(const buildingProperty& row)
{
    std::vector<Cells> found;
    for (const auto& [id, building] : RoleManager::Instance().mHaveHouserInfo.mAllBuilding())
        if (building->isHaveFire || building->isHaveThief || building->isHavePlague)
            if (const BuildingRules rules(*building); rules.LacksProtection(row.ID32()) && rules.Point())
                found.push_back(CellsOf(rules));
    return found;
}

/// Whether the cell lies straight beyond the end of a road, where that would go on.
bool LengthensRoad(Vector2 cell)
{
    const auto isRoad = [](Vector2 at)
    { return SceneEditorManager::Instance().GetUseGridPoint(TileUseState::Way, at) != nullptr; };
    return std::ranges::any_of(CityGrid::FourAngles,
                               [&](Vector2 ahead)
                               {
                                   const Vector2 end = cell - ahead;
                                   return isRoad(end) && isRoad(end - ahead) &&
                                          std::ranges::count_if(CityGrid::FourAngles,
                                                                [&](Vector2 side) { return isRoad(end + side); }) == 1;
                               });
}

/// Whether such a building would stand where a road has to go on.
bool BlocksRoad(const buildingProperty& row, Vector2 place)
{
    return !IsRoad(row) && std::ranges::any_of(CityGrid::Footprint(row.ID32(), place), LengthensRoad);
}

/// Whether such a building may stand there, beside a road that can still go on.
bool IsRoadside(const buildingProperty& row, Vector2 place)
{
    return Site::TouchesRoad(place, row) && !BlocksRoad(row, place) &&
           !SceneEditorManager::Instance().TileIsUse(row.ID32(), place);
}

/// How many of the services that a house asks for, one after the other, reach such a place. 0 for all other buildings.
int64_t CountServices(const buildingProperty& row, Vector2 place)
{
    if (!row.Is(BuildingKind::House, BuildingKind::Mansion)) return 0;
    const std::vector<Vector2> cells = Site::CellsAround(place, row.size_x, row.size_y);
    int64_t count = 0;
    for (const house_needProperty* band : house_needAsset::Instance().GetHouseTypeDict(row.child_type))
    {
        if (!buildingAsset::Instance().Find(band->need_build)) continue; // it wants nothing, or beauty
        if (std::ranges::none_of(cells,
                                 [&](Vector2 cell) { return Coverage::OfCity().IsMeet(band->need_build, cell); }))
            break;
        ++count;
    }
    return count;
}

/// The roads that the sellers of his bazaars reach: all, as long as he has none.
class Streets
{
public:
    Streets()
    {
        const SceneEditorManager& grid = SceneEditorManager::Instance();
        std::vector<Vector2> open;
        for (const auto& [id, bazaar] : *RoleManager::Instance().mHaveHouserInfo.mBazaars)
            if (const auto point = BuildingRules(*bazaar).Point()) open.push_back(point->world);
        while (!open.empty())
        {
            const Vector2 at = MapCommonMethod::WorldToOwnPos(open.back());
            open.pop_back();
            if (!grid.GetUseGridPoint(TileUseState::Way, at) && !grid.GetUseGridPoint(TileUseState::Bridge, at))
                continue;
            if (!reached.insert(MapCommonMethod::WroldToGameVector(at)).second) continue;
            for (const Vector2 side : CityGrid::FourAngles) open.push_back(at + side);
        }
    }
    bool Touch(const buildingProperty& row, Vector2 place) const
    {
        return reached.empty() ||
               std::ranges::any_of(CityGrid::FindBuildPeripheryPoint(row.size_x, row.size_y, place), [&](Vector2 side)
                                   { return reached.contains(MapCommonMethod::WroldToGameVector(side)); });
    }

private:
    std::unordered_set<Vector2> reached; // game vectors
};

/// The nearest salt or ore, for what lives off it.
std::optional<Vector2> NearestDeposit(const buildingProperty& row, Vector2 world)
{
    std::optional<Vector2> nearest;
    const auto& layers = SceneEditorManager::Instance().GetUseGridDitc();
    const auto layer = layers.find(static_cast<TileUseState>(row.state));
    if (layer == layers.end()) return nearest;
    for (const auto& [game, point] : layer->second)
        if ((!nearest || (point->world - world).Length() < (*nearest - world).Length()) &&
            BuildingRules::CountDeposits(row, point->world) > 0)
            nearest = point->world;
    return nearest;
}

/// The best of these places for what lives off salt or ore: where it can work at once, else where guards reach and only
/// a road is missing, else by a road. None when there is nothing for it at any of them.
std::optional<Vector2> FindDeposits(const buildingProperty& row, const std::vector<Vector2>& places,
                                    const std::function<bool(Vector2)>& isRoadside)
{
    std::optional<Vector2> best;
    std::tuple<bool, bool, bool, int32_t> most;
    for (const Vector2 place : places)
    {
        const int32_t found = BuildingRules::CountDeposits(row, place);
        if (found == 0) continue;
        const bool isByRoad = isRoadside(place), isGuarded = BuildingRules::IsGuardedAt(row, place);
        const std::tuple use(isByRoad && isGuarded, isGuarded && found >= row.statenum, isByRoad, found);
        if (best && use <= most) continue;
        best = place;
        most = use;
    }
    return best;
}

/// Where his buildings of that kind stand.
std::vector<Vector2> PlacesOf(bool (*isWanted)(const buildingProperty&))
{
    std::vector<Vector2> places;
    for (const auto& [id, building] : RoleManager::Instance().mHaveHouserInfo.mAllBuilding())
        if (const BuildingRules rules(*building); rules.Point() && isWanted(rules.Row()))
            places.push_back(rules.Point()->world);
    return places;
}
std::vector<Vector2> Town()
{
    return PlacesOf([](const buildingProperty&) { return true; });
}

/// Whether a river parts that place from the nearest of these.
bool IsBeyondRiver(Vector2 place, const std::vector<Vector2>& own)
{
    const auto isWater = [](Vector2 at) { return WaterSide::IsWantTileType(at, TileUseState::Rivers); };
    const std::vector<Vector2> cells = MapCommonMethod::GetCells(2, 2, place);
    const auto bank = std::ranges::find_if_not(cells, isWater);
    if (own.empty() || bank == cells.end()) return false;
    const Vector2 nearest = std::ranges::min(own, {}, [&](Vector2 at) { return (at - place).Length(); });
    const int steps = static_cast<int>((nearest - *bank).Length() / (MapCommonMethod::height / 2)) + 1;
    for (int step = 0; step < steps; ++step)
        if (isWater(*bank + (nearest - *bank) * (static_cast<float>(step) / static_cast<float>(steps)))) return true;
    return false;
}

/// Whether such a building lacks nothing there that it has elsewhere in the town.
bool IsAsGoodAsInTown(const buildingProperty& row, Vector2 place)
{
    return BuildingRules::LackAt(row, place).empty() && BuildingRules::MissedAt(row, place).empty();
}

/// The nearest such place by any road of the town.
std::optional<Vector2> FindFarOff(const buildingProperty& row, Vector2 world,
                                  const std::function<bool(Vector2)>& isElsewhere)
{
    constexpr int32_t town = 150;
    for (const Vector2 place : CellsAround(world, row, town))
        if (IsRoadside(row, place) && IsAsGoodAsInTown(row, place) && !isElsewhere(place)) return place;
    return std::nullopt;
}

int64_t CountReached(const std::vector<Cells>& buildings, Vector2 world, int32_t side)
{
    const auto isReached = [side, centre = MapCommonMethod::WroldToCell(world)](Vector2Int cell)
    { return MapCommonMethod::IsInCellList(side, side, centre, cell); };
    return std::ranges::count_if(buildings, [&](const Cells& own) { return std::ranges::any_of(own, isReached); });
}

/// How many of them such a building serves there. A store serves whom its bazaar does, and nobody beside one.
int64_t CountServed(const buildingProperty& row, const std::vector<Cells>& buildings, Vector2 place)
{
    if (row.type != BuildingType::Store) return CountReached(buildings, place, row.grid_count);
    const GridPointPtr bazaar = SceneEditorManager::Instance().GetUseGridPoint(TileUseState::Build, place);
    const buildingProperty* whole = bazaar ? BuildingRow(*bazaar) : nullptr;
    return whole ? CountReached(buildings, bazaar->world, whole->grid_count) : 0;
}
} // namespace

Vector2 EditSystem::FindWantPutDownPoint(int32_t buildId, Vector2 world)
{
    constexpr int32_t searched = 10; // cells along each side
    constexpr float alike = 0.05f;
    constexpr Vector2 ve{0, 0.2f}; // a place beside it is better than one above or below
    constexpr float lastChoice = 100;
    const buildingProperty& row = buildingAsset::Instance().GetProperty(buildId);
    const Vector2 centre = MapCommonMethod::WorldToOwnPos(world);
    const auto cells = MapCommonMethod::GetCells(searched, searched, centre);
    const auto isFree = [&](Vector2 cell) { return !SceneEditorManager::Instance().TileIsUse(buildId, cell); };
    const auto isRoadside = [&](Vector2 cell)
    { return isFree(cell) && Site::TouchesRoad(cell, row) && !BlocksRoad(row, cell); };
    const bool needsEnd = row.is_way == 1 && std::ranges::none_of(cells, isRoadside); // where the street is full
    const auto isInTheWay = [&](Vector2 cell) { return BlocksRoad(row, cell) && !(needsEnd && cell == centre); };
    std::vector<Vector2> nearest;
    float best = 10000;
    for (const Vector2 cell : cells)
    {
        if (!isFree(cell)) continue;
        const float distance =
            ((cell.y > centre.y ? cell + ve : cell - ve) - centre).Length() + (isInTheWay(cell) ? lastChoice : 0);
        if (best - distance > alike)
        {
            nearest.clear();
            best = distance;
        }
        if (std::abs(best - distance) <= alike) nearest.push_back(cell);
    }
    if (nearest.empty()) return centre;
    if ((lastFPos - firotPos).Length() < 0.5f) firotPos = lastFPos;
    return std::ranges::max(nearest, {}, [this](Vector2 cell) { return (cell - firotPos).Length(); });
}

Vector2 EditSystem::NoviceBuildHouseFindPosition(int32_t buildId, Vector2 world)
{
    const buildingProperty& row = buildingAsset::Instance().GetProperty(buildId);
    const std::vector<Cells> lacking = WhoLacks(row), suffering = WhoSuffers(row);
    const auto spot = [](const Cells& own) { return MapCommonMethod::CellToWrold(own[0]); };
    const auto distance = [&](const Cells& own) { return (spot(own) - world).Length(); };
    if (!suffering.empty()) // they can't wait for the next one, however far from here they are
        world = spot(std::ranges::min(suffering, {}, distance));
    const Vector2 here = MapCommonMethod::WorldToOwnPos(world);
    std::vector<Vector2> free = CellsAround(world, row), places;
    std::erase_if(free, [&](Vector2 place) { return SceneEditorManager::Instance().TileIsUse(buildId, place); });
    const auto isRoadside = [&](Vector2 place) { return Site::TouchesRoad(place, row) && !BlocksRoad(row, place); };
    if (const auto best = FindDeposits(row, free, isRoadside)) return *best;
    if (const auto deposit = NearestDeposit(row, world); deposit && *deposit != world)
        return NoviceBuildHouseFindPosition(buildId, *deposit);
    // The highway goes on beyond the river, but nothing of the town does unless he looks there or has built there.
    const std::vector<Vector2> town = Town();
    const auto isElsewhere = [&, looksThere = IsBeyondRiver(world, town)](Vector2 place)
    { return !looksThere && IsBeyondRiver(place, town); };
    std::erase_if(free, isElsewhere);
    if (free.empty()) return here;
    std::ranges::copy_if(free, std::back_inserter(places), isRoadside);
    const auto served = [&](Vector2 place)
    {
        return CountReached(lacking, place, row.grid_count) +
               std::ssize(lacking) * CountReached(suffering, place, row.grid_count);
    };
    const bool isFarm = Plots::IsFarm(row); // he looks at the land for its fields
    const Rectangle view = PlacesIn(aboveMenu, row);
    const auto use = [&, streets = Streets()](Vector2 place)
    {
        const int64_t count = served(place) + CountServices(row, place);
        const bool works = BuildingRules::LackAt(row, place).empty();
        return std::tuple(works && count > 0, CountReached(suffering, place, row.grid_count),
                          (isFarm || count > 0) && view.Contains(place), count, works,
                          BuildingRules::IsGuardedAt(row, place), view.Contains(place) && streets.Touch(row, place));
    };
    const auto best = std::ranges::max_element(places, {}, use); // the nearest of several
    const bool isAny = best != places.end();
    if (lacking.empty())
    {
        // A house or a farm may begin a new quarter.
        const bool isHere = isAny && view.Contains(*best), isFirst = isFarm || row.Is(BuildingKind::House);
        if (isAny && ((isHere && isFirst) || IsAsGoodAsInTown(row, *best))) return *best;
        return FindFarOff(row, world, isElsewhere).value_or(isHere ? *best : free[0]); // where a road can be laid
    }
    const bool isForThem = suffering.empty() || (isAny && CountReached(suffering, *best, row.grid_count) > 0);
    if (isAny && served(*best) > 0 && isForThem) return *best;
    const Vector2 away = std::ranges::max(free, {}, served); // a road can be laid there, too
    if (served(away) == 0) return isAny ? *best : free[0];
    std::vector<Vector2> beyond = CellsAround(away, row); // where a road may lead there already, out of sight
    std::erase_if(beyond,
                  [&](Vector2 place) { return served(place) == 0 || !IsRoadside(row, place) || isElsewhere(place); });
    if (!beyond.empty()) return std::ranges::max(beyond, {}, served);
    // Where the roads are full it stands in the way of one: without any it does no good, and he would pay for another.
    std::erase_if(free, [&](Vector2 place) { return served(place) == 0 || !Site::TouchesRoad(place, row); });
    return free.empty() ? away : std::ranges::max(free, {}, served);
}

Vector2 EditSystem::FindInReach(const buildingProperty& row, Vector2 world)
{
    const std::vector<Vector2> places = CellsAround(world, row);
    const auto found = std::ranges::find_if(places,
                                            [&](Vector2 place)
                                            {
                                                return !SceneEditorManager::Instance().TileIsUse(row.ID32(), place) &&
                                                       !BuildingRules::IsOutOfReach(row, place);
                                            });
    return found == places.end() ? world : *found;
}

Vector2 EditSystem::FindRoadsEnd(int32_t buildId, Vector2 world)
{
    const buildingProperty& row = buildingAsset::Instance().GetProperty(buildId);
    std::vector<Vector2> places = CellsAround(world, row);
    std::erase_if(places,
                  [&, view = PlacesIn(aboveBar, row)](Vector2 place)
                  {
                      return !view.Contains(place) || !Site::TouchesRoad(place, row) ||
                             SceneEditorManager::Instance().TileIsUse(buildId, place);
                  });
    if (places.empty()) return world;
    const auto end = std::ranges::find_if(places, LengthensRoad);
    return end == places.end() ? places[0] : *end;
}

Vector2 EditSystem::FindWheel(int32_t buildId, Vector2 world)
{
    const auto isWheel = [](Vector2 cell)
    {
        const GridPointPtr point = SceneEditorManager::Instance().GetUseGridPoint(TileUseState::Build, cell);
        const buildingProperty* row = point ? BuildingRow(*point) : nullptr;
        return row && row->Is(BuildingKind::WaterWheel);
    };
    const std::vector<Vector2> places = CellsAround(world, buildingAsset::Instance().GetProperty(buildId));
    const auto found = std::ranges::find_if(places,
                                            [&](Vector2 place)
                                            {
                                                return std::ranges::any_of(CityGrid::FourAngles, [&](Vector2 side)
                                                                           { return isWheel(place + side); }) &&
                                                       !SceneEditorManager::Instance().TileIsUse(buildId, place);
                                            });
    return found == places.end() ? world : *found;
}

Vector2 EditSystem::FindAllowedPlace(Vector2 world, int32_t side)
{
    const auto isAllowed = [this](Vector2 cell)
    {
        PaintingObject->SetPosition(cell);
        Tile->BeginSetValue();
        return Tile->IsMeet();
    };
    if (!Tile || isAllowed(world)) return world;
    const buildingProperty& row = *buildingAsset::Instance().Find(TileObjMgr::Instance().CurrentSelectedID);
    std::vector<Vector2> cells = CellsAround(world, row, side);
    if (const std::vector<Cells> lacking = WhoLacks(row); !lacking.empty())
    {
        std::multimap<int64_t, Vector2, std::greater<>> useful; // of those that serve as many, the nearest comes first
        for (const Vector2 cell : cells) useful.emplace(CountServed(row, lacking, cell), cell);
        const int64_t half = (useful.begin()->first + 1) / 2; // a place that serves fewer is none
        useful.erase(useful.upper_bound(std::max<int64_t>(half, 1)), useful.end());
        const auto sorted = useful | std::views::values;
        cells.assign(sorted.begin(), sorted.end());
    }
    // No channel would lead from a wheel to fields beyond the river.
    const std::vector<Vector2> farms =
        row.Is(BuildingKind::WaterWheel) ? PlacesOf(Plots::GrowsCrops) : std::vector<Vector2>();
    const auto isOfUse = [&](Vector2 cell) { return isAllowed(cell) && !IsBeyondRiver(cell, farms); };
    auto found = std::ranges::find_if(cells, [&](Vector2 cell)
                                      { return row.is_way == 1 && Site::TouchesRoad(cell, row) && isOfUse(cell); });
    if (found == cells.end())
        found = std::ranges::find_if(cells, [&](Vector2 cell) { return !BlocksRoad(row, cell) && isOfUse(cell); });
    if (found == cells.end()) found = std::ranges::find_if(cells, isAllowed);
    return found == cells.end() ? world : *found;
}

EditSystem::Reach EditSystem::ReachAt(const buildingProperty& row, Vector2 place)
{
    const std::vector<Cells> lacking = WhoLacks(row);
    const int64_t served = CountServed(row, lacking, place);
    return served == 0 && row.type == BuildingType::Store ? Reach() : Reach{served, std::ssize(lacking)};
}

void EditSystem::Reveal(const buildingProperty& row)
{
    farOff.reset();
    CameraMoveController* camera = CameraMoveController::current();
    const Rectangle view = PlacesIn(IsRoad(row) ? aboveBar : aboveMenu, row);
    if (!camera || view.Contains(oldPos)) return;
    const auto hasRoom = [&](Vector2 place) { return view.Contains(place) && IsRoadside(row, place); };
    const bool isInSight = Camera::Main()->View().Contains(oldPos); // only the menu covers it
    if (row.is_way == 1 && !Tile && !isInSight && std::ranges::none_of(CellsAround(view.Centre(), row), hasRoom))
        farOff = oldPos;
    camera->MoveToSelectPoint(oldPos);
}
