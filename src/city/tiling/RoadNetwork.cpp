/*
 * Keeps track of which roads are cut off from the network and tells the buildings beside them.
 * UpdateData and Interrupt walk from cell to cell, changing the flag of each road they meet; at a
 * cell without a road, Arrive crosses a bridge, informs a ferry or lists buildings. The listed
 * buildings are told after the walk, when the flags are settled. Roads::Add and WayData::Remove
 * start these steps when a piece is laid or taken away.
 */
#include "city/buildings/BuildingRules.h"
#include "city/buildings/Site.h"
#include "city/grid/GridDataHandler.h"
#include "city/tiling/Cells.h"
#include "city/tiling/MapLayers.h"
#include "city/tiling/Networks.h"
#include "framework/PlayerManager.h"
#include "framework/ZEngineManager.h"
#include "records/saves/Roads.h"
#include "save/RoleManager.h"

#include <unordered_set>

namespace
{
using Way = WayData::Way;
using Builds = std::vector<int64_t>;

GridPointPtr BridgeOrFerry(Vector2 game)
{
    for (const GridPointPtr& point : Cells::Grid().FindOneCellData(game, true))
        if (const buildingProperty* row = BuildingRow(*point))
            if (Cells::LayerOf(*row) == TileUseState::Bridge || Cells::LayerOf(*row) == TileUseState::Ferry)
                return point;
    return nullptr;
}

// The same building may be listed more than once, as nothing here looks for duplicates.
void ListBuildings(Builds& builds, Vector2 game)
{
    for (const GridPointPtr& point : Cells::Grid().FindOneCellData(game, true)) WayData::AddBuildList(builds, *point);
}

/// A change of the network arrives at a cell without a road. A ferry there looks at its roads, and buildings are
/// listed. For a bridge it gives the roads around it that are, or are not, cut.
std::vector<Vector2> Arrive(Builds& builds, Vector2 game, bool isOff)
{
    const GridPointPtr other = BridgeOrFerry(game);
    if (!other)
    {
        ListBuildings(builds, game);
        return {};
    }
    const buildingProperty& row = *Cells::RowOf(other->buidlId);
    if (Cells::LayerOf(row) == TileUseState::Ferry)
    {
        if (const auto ferry = BuildingRules::Of(other->id)) ferry->BeginInformOtherBuild();
        return {};
    }
    std::vector<Vector2> roads = Cells::Beside(*other, row);
    // Linking asks for roads that are still cut, and cutting for those still linked. Roads already
    // dealt with drop out, so the walk doesn't go back and forth over a bridge.
    std::erase_if(roads,
                  [&](Vector2 cell) { return !Cells::Ways().Find(cell) || Cells::Ways().Find(cell)->isOff != isOff; });
    return roads;
}

/// A random walk over roads and bridges.
class Stroll
{
public:
    explicit Stroll(int32_t steps) : left(steps) {}

    // Calls itself for each further point, so the depth is bounded by the steps. On a lone row of
    // linked roads A, B, C, five steps from A give A, B, C, B, A.
    void Step(Vector2 game)
    {
        points.push_back(Cells::WorldOf(game));
        seen.insert(game);
        // Counted after the point is added, so even 0 steps give the beginning.
        if (--left < 1) return;

        // The random order is what chooses the branch: the first unseen road is taken.
        const std::vector<Vector2> beside = ZEngineManager::RandomSortList(Cells::Beside(game));
        for (auto next = beside.begin(); next != beside.end() && left >= 1; ++next)
        {
            if (seen.contains(*next)) continue;
            if (Cells::Ways().Find(*next))
            {
                seen.insert(next + 1, beside.end()); // the other branches are given up
                Step(*next);
                break;
            }
            // A cell of a bridge has no entry among the roads, so it is looked up in the bridges'
            // own record. The margin around a bridge is not in that one.
            if (RoleManager::Instance().mDataBridgeWay->BridgeWayDict.contains(*next)) Step(*next);
        }
        // The calls above may have used up the steps. Without this, each of them would add points
        // on its way back.
        if (left < 1) return;

        // A dead end. All but this cell is forgotten, or the way back would count as seen and the
        // walk would stop after one step.
        seen = {game};
        for (const Vector2 back : beside)
            if (const Way* way = Cells::Ways().Find(back); way && !way->isOff) return Step(back);
    }

    std::vector<Vector2> points;

private:
    int32_t left;
    std::unordered_set<Vector2> seen;
};
} // namespace

void WayData::Way::BeginSetData(bool isbool)
{
    const GridPointPtr point = Cells::PointOf(id);
    // A road whose object isn't on the map keeps its flag, and nothing around it is linked.
    if (!point) return;
    // Set before the walk, which can come back to this cell. A road that starts cut is linked
    // again if a cut road beside it gets linked.
    isOff = isbool;
    UpdateData(point->world);
}

void WayData::Way::UpdateData(Vector2 world)
{
    Builds builds;
    Cells::DepthFirst(Cells::Beside(Cells::GameOf(world)),
                      [&](Vector2 game) -> std::vector<Vector2>
                      {
                          Way* way = Cells::ChangeWays().Find(game);
                          if (!way)
                          {
                              std::vector<Vector2> beyond = Arrive(builds, game, true);
                              // The rest of the cut roads at the bridge are reached just if the
                              // walk comes to it again.
                              if (beyond.size() > 1) beyond.resize(1); // a bridge links the first cut road alone
                              return beyond;
                          }
                          // The exchange clears the flag and tells whether it was set. A road that
                          // was linked already ends the walk there, which also ends rings. One
                          // without its object is linked but passes nothing on.
                          const GridPointPtr point =
                              std::exchange(way->isOff, false) ? Cells::PointOf(way->id) : nullptr;
                          return point ? Cells::Beside(Cells::GameOf(point->world)) : std::vector<Vector2>();
                      });
    UpdateBuildState(builds, true);
}

void WayData::Way::Interrupt(Vector2 world)
{
    Builds builds;
    // Marked at once, so that the walk stops when a neighbour leads back here.
    isOff = true;
    Cells::DepthFirst(Cells::Beside(Cells::GameOf(world)),
                      [&](Vector2 cell)
                      {
                          Way* way = Cells::ChangeWays().Find(cell);
                          if (!way) return Arrive(builds, cell, false);
                          // The old flag decides: a road that was cut before is not passed, so
                          // each one is spread from once at most.
                          return std::exchange(way->isOff, true) ? std::vector<Vector2>() : Cells::Beside(cell);
                      });
    UpdateBuildState(builds, false);
}

void WayData::Way::UpdateWay(std::vector<Vector2>& gameList, Vector2 world)
{
    // Cells already in the caller's list count as visited, so several calls can gather into one
    // list.
    std::unordered_set<Vector2> listed(gameList.begin(), gameList.end());
    for (const Vector2 first : Cells::Beside(Cells::GameOf(world)))
    {
        if (Cells::Ways().Find(first)) listed.erase(first); // the roads beside the place are listed in any case
        Cells::DepthFirst(std::vector{first},
                          [&](Vector2 game)
                          {
                              Way* way = Cells::ChangeWays().Find(game);
                              // Unlike UpdateData, this passes through roads that are linked
                              // already and goes by the list instead of the flag. It ends at a
                              // cell without a road and doesn't cross bridges over a river. A road
                              // beside the place can be listed twice: once when reached from
                              // another, and again as a start.
                              if (!way || !listed.insert(game).second) return std::vector<Vector2>();
                              way->isOff = false;
                              gameList.push_back(game);
                              return Cells::Beside(game);
                          });
    }
}

bool WayData::Way::IsOtherWay(Vector2 game) { return BridgeOrFerry(game) != nullptr; }

std::vector<Vector2> WayData::Way::GetCantMoveWayPosition(int32_t steps) const
{
    Stroll stroll(steps);
    stroll.Step(game);
    return std::move(stroll.points);
}

void WayData::Way::BuildWayTask() { PlayerManager::Send("BuildingWayTask"); }

const WayData::Way* WayData::Find(Vector2 game) const
{
    const auto found = WayDict.find(game);
    return found == WayDict.end() ? nullptr : &found->second;
}

WayData::Way* WayData::Find(Vector2 game) { return const_cast<Way*>(std::as_const(*this).Find(game)); }

WayData::Way* WayData::GetCanUseGrid(TileNeighbour direction, Vector2 world)
{
    // The range is checked because Next uses the direction as an index into its table of steps.
    const bool isDirection = direction >= TileNeighbour::Centre && direction <= TileNeighbour::RigthDown;
    return isDirection ? Find(Cells::Next(Cells::GameOf(world), direction)) : nullptr;
}

void WayData::AddData(const Way& way) { WayDict.try_emplace(way.game, way); }

void WayData::Remove(Vector2 world)
{
    const Vector2 game = Cells::GameOf(world);
    const Way* removed = Find(game);
    if (!removed) return;
    // Read before the erase, after which the pointer no longer holds.
    const bool wasLinked = !removed->isOff;
    // Gone before the neighbours look around, so neither the walk nor the choice of shapes still
    // counts this cell.
    WayDict.erase(game);
    if (wasLinked)
    {
        Builds builds;
        for (const Vector2 cell : Cells::Beside(game))
            if (Way* way = Find(cell))
                way->BeginSetData(false);
            else
                ListBuildings(builds, cell);
        // Just a linked road can have served these buildings, so removing a cut one doesn't
        // trouble them.
        UpdateBuildState(builds, false);
    }
    // Done for a cut road too, since the shapes depend on where roads lie and not on whether they
    // are linked.
    UpdateTile(world);
}

void WayData::UpdateTile(Vector2 world)
{
    // The road's own cell is empty by now. A neighbour that changes its row passes the check on to
    // the four cells beside it.
    for (const TileNeighbour direction : EightNeighbours)
        if (Way* way = GetCanUseGrid(direction, world)) way->IsMeetChangeTile(true);
}

void WayData::UpdateTure()
{
    // Sets the flags directly, without a walk, so no building or ferry is told. A road without its
    // object keeps its flag.
    for (auto& [game, way] : WayDict)
        if (const GridPointPtr point = Cells::PointOf(way.id))
        {
            way.game = MapCommonMethod::WorldToGamePosition(point->world);
            way.isOff = false;
        }
}

void WayData::AddBuildList(std::vector<int64_t>& builds, const GridPoint& point)
{
    const buildingProperty* row = BuildingRow(point);
    constexpr int32_t types[] = {BuildingType::Building, BuildingType::TradingPost, BuildingType::Camp};
    if (row && row->is_way == 1 && std::ranges::count(types, row->type)) builds.push_back(point.id);
}

void WayData::UpdateBuildState(const std::vector<int64_t>& builds, bool isWay)
{
    for (const int64_t id : builds)
    {
        const auto rules = Cells::PointOf(id) ? BuildingRules::Of(id) : nullptr;
        // With a road gained, a building that had one already is skipped, and so is a second
        // mention in the list. With a road perhaps lost, the flag isn't touched here and the
        // building is informed in any case.
        if (!rules || (isWay && std::exchange(rules->building.isHaveWay, true))) continue;
        rules->BeginInformOtherBuild();
        rules->AddSaves();
        PlayerManager::Send("BuildBeginHaveDebuffEvent", {id});
    }
}

void Roads::Add(const GridPoint& point, Novelty novelty)
{
    Way way{MapCommonMethod::WorldToGamePosition(point.world), point.id, point.buidlId};
    WayData& roads = Cells::ChangeWays();
    roads.AddData(way);
    // If the cell had a road before, AddData has kept it, and this is that older one.
    Way& added = *roads.Find(way.game);
    // On the union's farm a row that the menu doesn't offer has been re-tiled already.
    if (!Site::IsUnionFarm() || Cells::RowOf(point.buidlId)->is_show == 1) added.IsMeetChangeTile(true);
    // On the union's farm the road starts cut, elsewhere linked. In both cases the walk then links
    // the cut roads around it.
    added.BeginSetData(Site::IsUnionFarm());
    if (novelty == Novelty::New) Way::BuildWayTask();
}

void Roads::Remove(const GridPoint& point) { Cells::ChangeWays().Remove(point.world); }
