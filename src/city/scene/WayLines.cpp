/*
 * Searches the four directions from a tapped cell for ground that a run can cross, and keeps the
 * result for later questions. UpdateWayTileLine has to come first: it fills WayExtendList and
 * start, which RunTo, Next and GoesOnFrom read until Hide empties them. BeginBuildTiles works on
 * its arguments alone.
 */
#include "city/scene/WayLines.h"

#include "city/grid/SceneEditorManager.h"
#include "city/scene/CellMarkers.h"
#include "city/scene/TileObjMgr.h"
#include "records/tables/Buildings.h"
#include "save/BataManager.h"

#include <algorithm>

namespace
{
/// Whether a run can go on there. A garden wall gets a gate where it meets a road.
bool IsFree(Vector2 cell)
{
    const SceneEditorManager& grid = SceneEditorManager::Instance();
    const int32_t piece = TileObjMgr::Instance().CurrentSelectedID;
    return grid.IsNullSoil(cell) || (BuildingType::Of(piece) == BuildingType::Garden && !grid.IsTaken(piece, cell));
}
} // namespace

void WayLines::UpdateWayTileLine(Vector2 world)
{
    BataManager::isBuildSave = true;
    ExtendCreateWay(world);
    Run all;
    // The runs share their first cell, so it is taken from the first run and skipped in the
    // others: runs of 4 and 3 cells give 6.
    for (const Run& run : WayExtendList) all.insert(all.end(), run.begin() + (all.empty() ? 0 : 1), run.end());
    CellMarkers::ShowTileCellBg(all);
}

void WayLines::ExtendCreateWay(Vector2 world)
{
    constexpr size_t longest = 22;
    WayExtendList.clear();
    start = MapCommonMethod::WroldToCell(world);
    for (const Vector2 step : CityGrid::FourAngles)
    {
        Run run{world};
        // The start counts towards the 22, so a run reaches at most 21 cells further. A cell is
        // added after the body, so one that isn't free ends the run without joining it.
        for (Vector2 cell = world; run.size() < longest; run.push_back(cell))
        {
            cell = MapCommonMethod::WorldToOwnPos(MapCommonMethod::WorldToOwnPos(cell) + step);
            if (!IsFree(cell)) break;
        }
        // Dropping runs that hold the start alone lets Next read the second cell unchecked.
        if (run.size() > 1) WayExtendList.push_back(std::move(run));
    }
}

void WayLines::Hide()
{
    OnClear();
    CellMarkers::ShowTileCellBg({});
}

WayLines::Run WayLines::RunTo(Vector2 world) const
{
    for (auto run = WayExtendList.rbegin(); run != WayExtendList.rend(); ++run)
    {
        const auto end = std::ranges::find(*run, MapCommonMethod::WroldToCell(world), MapCommonMethod::WroldToCell);
        if (end != run->end()) return {run->begin(), end + 1};
    }
    return {};
}

std::optional<Vector2> WayLines::Next(const buildingProperty& row) const
{
    if (WayExtendList.empty()) return std::nullopt;
    const SceneEditorManager& grid = SceneEditorManager::Instance();
    const TileUseState layer = GetTileUseState(row.type);
    const auto worth = [&](const Run& run)
    {
        constexpr int32_t wetted = 14; // cells along each side
        int32_t fields = 0;
        if (layer == TileUseState::Raceline)
            for (const Vector2 cell : run) fields += grid.GetRiversCount(TileUseState::Crop, cell, wetted);
        // The cell behind the start, opposite to the run: from 4 towards 5, 4 * 2 - 5 gives 3.
        const bool isStraightOn = grid.GetUseGridPoint(layer, run[0] * 2 - run[1]) != nullptr;
        // Pairs compare by their first part, so going straight on beats any number of fields. Ties
        // fall to the run found first.
        return std::pair(isStraightOn, fields);
    };
    return std::ranges::max(WayExtendList, {}, worth)[1];
}

bool WayLines::GoesOnFrom(const buildingProperty& row, Vector2 world) const
{
    const GridPointPtr piece = SceneEditorManager::Instance().GetUseGridPoint(GetTileUseState(row.type), world);
    const buildingProperty* laid = piece ? BuildingRow(*piece) : nullptr;
    // An empty start equals no cell, so after Hide the answer is false.
    return laid && laid->type == row.type && start == MapCommonMethod::WroldToCell(world);
}

WayLines::Run WayLines::BeginBuildTiles(const Run& meetBuildList, Vector2 start, Vector2 end)
{
    const auto isAt = [](Vector2 place) { return [place](Vector2 cell) { return (cell - place).Length() <= 0.1f; }; };
    const auto last = std::ranges::find_if(meetBuildList, isAt(end));
    if (last == meetBuildList.end()) return {};
    Run run;
    // The start is matched by place, since it has no direction from itself. It and the end go in
    // as given, not as listed.
    for (auto cell = meetBuildList.begin(); cell != last; ++cell)
        if (isAt(start)(*cell))
            run.push_back(start);
        else if (MapCommonMethod::GetUnitPointOri(start, *cell) == MapCommonMethod::GetUnitPointOri(start, end))
            run.push_back(*cell);
    run.push_back(end);
    return run;
}
