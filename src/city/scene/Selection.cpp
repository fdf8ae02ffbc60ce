/*
 * Marks the surroundings of one building. Select gathers grid points into two lists, those to tint
 * green and those to see through, and ShowAnew applies them to the objects that can be found now.
 * Since the lists hold points and not objects, ShowAnew can be repeated as objects come and go.
 * What it touches is noted in SelectedObjects and PoolCellBg, which Restore works through before
 * the next showing.
 */
#include "city/scene/Selection.h"

#include "assets/PoolManager.h"
#include "city/buildings/Plots.h"
#include "city/buildings/Site.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/SceneEditorManager.h"
#include "city/scene/CellMarkers.h"
#include "common/Sprites.h"
#include "config/tables/BuildingTables.h"
#include "save/RoleManager.h"

#include <algorithm>

namespace
{
/// Whether a building in reach matters to the chosen one.
bool Serves(const buildingProperty& chosen, const GridPoint& point)
{
    using enum BuildingKind::Value;
    const buildingProperty* row = BuildingRow(point);
    if (!row) return false;
    // Beyond having a building row, the neighbour itself doesn't matter here: the ground at its
    // point must have the use given by the chosen row's state.
    if (chosen.Is(ClayPit, SaltWorks, HuntsmanTent, CopperWorks, IronWorks)) // they live off the ground
        return SceneEditorManager::Instance().TileOneIsWant(static_cast<TileUseState>(chosen.state), point.world);
    if (chosen.Is(Pharmacy)) return row->need_pharmacy == 1;
    if (chosen.Is(WatchHouse)) return row->need_watchtower == 1;
    if (chosen.Is(Watchtower)) return row->need_tower == 1;
    return row->Is(House, Mansion);
}

/// Roads and rivers hide nothing.
bool IsFlat(int32_t buildId)
{
    return BuildingType::Of(buildId) == BuildingType::Road || BuildingType::Of(buildId) == BuildingType::River;
}

std::vector<GridPointPtr> FieldsOf(int64_t farmId)
{
    std::vector<GridPointPtr> fields;
    if (const auto farm = Site::RecordOf<DataHaveBuildingInfo::Crop>(farmId))
        for (const int64_t id : farm->HaveCrops)
            if (GridPointPtr field = BuildGridManager::Instance().GetShown(id)) fields.push_back(std::move(field));
    return fields;
}
} // namespace

void Selection::Select(int32_t buildId, Vector2 world, const GridPointPtr& chosen)
{
    Debuge::Log("显示低色");
    this->chosen = chosen;
    // Objects still marked from the last choice are not forgotten by this: Restore goes by
    // SelectedObjects.
    SelectSceneObjectPoints.clear();
    TransparencyPoints.clear();
    if (const auto* row = buildingAsset::Instance().Find(buildId)) SelectSceneObjectData(*row, world);
    ShowAnew();
}

void Selection::SelectSceneObjectData(const buildingProperty& row, Vector2 world)
{
    const SceneEditorManager& grid = SceneEditorManager::Instance();
    const GamePattern pattern = RoleManager::Instance().mGamePattern;
    const bool isTapped = chosen && (pattern == GamePattern::CityPattern || pattern == GamePattern::ClickBuildPattern);
    const bool isFarm = Plots::IsFarm(row);
    // A farm has reach only when tapped, which implies that chosen is set; the call of FieldsOf
    // below relies on that for chosen->id.
    const bool hasReach = row.type == BuildingType::Building && row.grid_count >= 1 && (!isFarm || isTapped);
    const int32_t reach = hasReach ? row.grid_count : 7;

    if (hasReach && isFarm) SelectSceneObjectPoints = FieldsOf(chosen->id);
    OrderedMap<int64_t, bool> seen;
    for (const GridPointPtr& point : grid.GetRangeCellGridPoint(world, reach, reach))
    {
        // A point that covers several cells in range may come up more than once; its id lets it in
        // the first time only.
        if (!seen.try_emplace(point->id).second) continue;
        // A point can enter both lists, and is then tinted first and made transparent after.
        if (hasReach && !isFarm && Serves(row, *point)) SelectSceneObjectPoints.push_back(point);
        if (!IsFlat(point->buidlId)) TransparencyPoints.push_back(point);
    }
}

void Selection::ShowAnew()
{
    constexpr int32_t yellow = 1, green = 2, waterWay = 19001;
    Restore();
    const auto take = [this](const GridPointPtr& point)
    {
        CityObject* object = SceneEditorManager::Instance().FindObj(point);
        if (object) SelectedObjects.emplace_back(object);
        return object;
    };
    if (CityObject* object = take(chosen)) object->SelectedThisToColor(true, yellow);
    for (const GridPointPtr& point : SelectSceneObjectPoints)
        if (CityObject* object = take(point)) object->SelectedThisToColor(true, green);
    for (const GridPointPtr& point : TransparencyPoints)
    {
        // With nothing served, only what stands in front is seen through: if the chosen one is at
        // y = 3, a building at y = 4 stays solid and one at y = 2 doesn't. With something served,
        // or with nothing chosen, position makes no difference.
        const bool isBehind = chosen && point->world.y >= chosen->world.y;
        if (point == chosen || (isBehind && SelectSceneObjectPoints.empty())) continue;
        CityObject* object = take(point);
        if (!object) continue;
        if (point->buidlId != waterWay) AddSod(*point);
        object->SelectedThisToTransparency(true);
    }
}

void Selection::AddSod(const GridPoint& point)
{
    for (const Vector2 cell : CityGrid::NeedCellList(point))
    {
        if (SceneEditorManager::Instance().TileOneIsWant(TileUseState::Rivers, cell)) continue; // a shoal of fish
        if (SceneObject* sod = PoolManager::Instance().GetPool("Scene/Model/sod"))
        {
            sod->SetWorldPosition({cell, ZCommonFunction::GetPositionLayerSize(cell, 2, 0)});
            PoolCellBg.emplace_back(sod);
        }
    }
}

void Selection::Restore()
{
    // The list is emptied before the loop, and a handle whose object is gone is skipped.
    for (const Handle<CityObject>& object : std::exchange(SelectedObjects, {}))
        if (object) object->SelectedThisToColor(false, 0);
    for (const Handle<SceneObject>& sod : std::exchange(PoolCellBg, {})) PoolManager::Instance().ReleasePool(sod.Get());
}

void Selection::ClearSelectSceneObject()
{
    Debuge::Log("删除");
    CellMarkers::ReLine();
    // Without points a later ShowAnew has nothing left to mark.
    chosen = nullptr;
    SelectSceneObjectPoints.clear();
    TransparencyPoints.clear();
    Restore();
}

void Selection::OnToTransparency(const GridPointPtr& point, bool isTran)
{
    // This leaves no entry in SelectedObjects, so the caller has to end it with isTran false.
    if (!point || !BuildingRow(*point)) return;
    if (CityObject* object = SceneEditorManager::Instance().FindObj(point)) object->SelectedThisToTransparency(isTran);
}
