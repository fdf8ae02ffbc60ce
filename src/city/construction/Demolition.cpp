/*
 * Clears single objects, patches of water and whole selections from the map. Removal goes through
 * Site::Demolish, while the places whose neighbours must join up anew gather in the shared list
 * Placement::NeedUpdate. So ConfirmClear and ClearRiver empty that list first, demolish, and
 * retile once at the end. SelectOn, BelongingsOf and WithBelongings remove nothing: they only say
 * what a clearing would take.
 */
#include "city/construction/Demolition.h"

#include "city/buildings/Placement.h"
#include "city/buildings/Site.h"
#include "city/farm/UnionBuildings.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/grid/SceneEditorManager.h"
#include "city/scene/CityObject.h"
#include "city/tiling/AutoTiler.h"
#include "city/tiling/TileManager.h"
#include "common/DialogManager.h"
#include "records/online/CityManage.h"
#include "records/tables/Buildings.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

namespace
{
/// The pieces of a layer around all that was just removed join up anew.
void UpdateTile(TileUseState layer)
{
    // Only walls use the shared index table; other layers get an empty one. The list is emptied as
    // the loop takes it over, so places noted during the retiling wait for the next call and don't
    // disturb this one.
    const TileIndexTable own, &table = layer == TileUseState::Wall ? TileManager::Instance().WallTileIndexs : own;
    for (const Vector2 place : std::exchange(Placement::NeedUpdate, {})) AutoTiler::RetileAround(layer, place, table);
}

/// The tip that says why he may not fill the water there; none when he may.
const char* WhyNotFill(Vector2 place)
{
    // Where the ships of merchants come in.
    constexpr Vector2 merchantPoints[] = {{12.8f, -42.7f}, {52.06f, -42.13f}, {-96.88f, -26.57f}};
    // The right to fill is asked first and on every map, the distance to the ports only off the
    // union's farm. (12.8, -40.7) lies 2 from the first port and gives 1222; (12.8, -38.7) lies 4
    // from it and is free.
    if (CityManage::Instance().mUserData.isRiver == 0) return "1325";
    const auto isNear = [&](Vector2 port) { return (port - place).Length() <= 3; };
    return !Site::IsUnionFarm() && std::ranges::any_of(merchantPoints, isNear) ? "1222" : nullptr;
}

/// A bridge or a harbour keeps its water.
bool IsBuiltOver(Vector2 cell)
{
    // Animals and waterways aren't asked for, as ClearRiver removes them along with the water.
    return std::ranges::any_of(std::array{TileUseState::Bridge, TileUseState::Build, TileUseState::Ferry},
                               [&](TileUseState layer)
                               { return SceneEditorManager::Instance().GetUseGridPoint(layer, cell) != nullptr; });
}

// Water that he may not fill is left out quietly here, so a selection brings no tips. The types in
// oneByOne never come with a rectangle, whatever their is_destroy says.
bool CanSelect(const GridPointPtr& point)
{
    const buildingProperty* row = BuildingRow(*point);
    if (!UnionBuildings::IsDeleteUnionBuildins(*point)) return false;
    if (Demolition::IsRiver(*point) && WhyNotFill(point->world)) return false;
    constexpr int32_t oneByOne[] = {BuildingType::Building, BuildingType::Store, BuildingType::TradingPost,
                                    BuildingType::Wonder};
    return row && row->is_destroy != 0 && !std::ranges::count(oneByOne, row->type);
}
} // namespace

void Demolition::ConfirmClear(const GridPoint& point)
{
    const buildingProperty* row = BuildingRow(point);
    if (!row) return;
    SceneEditorManager& grid = SceneEditorManager::Instance();
    // The id is tried first. If nothing is shown under it, the object of the same layer in that
    // cell is taken, and if there is none either, nothing happens.
    GridPointPtr standing = BuildGridManager::Instance().GetShown(point.id);
    if (!standing) standing = grid.GetCurrUseGridPoint(GetTileUseState(row->type, row->child_type), point.world);
    if (!standing) return;

    // Places left from an earlier change would otherwise be retiled on this layer too.
    Placement::NeedUpdate.clear();
    Debuge::LogError("删除掉=" + std::to_string(standing->id));
    Site::Demolish(standing->id);
    const bool hadFields = row->type == BuildingType::Building; // a farm has taken its own along
    UpdateTile(hadFields ? TileUseState::Crop : GetTileUseState(row->type, row->child_type));
}

bool Demolition::IsRiver(const GridPoint& point) { return BuildingType::Of(point.buidlId) == BuildingType::River; }

void Demolition::ClearRiver(const GridPoint& point)
{
    // The place is copied because the loop may remove the very object that `point` refers to.
    const Vector2 place = point.world;
    if (const char* refusal = WhyNotFill(place)) return void(DialogManager::ShowTips(refusal));

    Placement::NeedUpdate.clear();
    SceneEditorManager& grid = SceneEditorManager::Instance();
    for (const Vector2 cell : CityGrid::NeedCellList(3, 3, place))
    {
        const GridPointPtr water = grid.GetUseGridPoint(TileUseState::Rivers, cell);
        // A cell that is dry, has no valid id or is built over is passed by; the others of the
        // nine still go.
        if (!water || water->id < 1 || IsBuiltOver(cell)) continue;
        for (const TileUseState layer : {TileUseState::Animal, TileUseState::Waterway})
            if (const GridPointPtr afloat = grid.GetUseGridPoint(layer, cell); afloat && afloat->id > 0)
            {
                Debuge::LogError("删除了动物=" + std::to_string(afloat->buidlId));
                Site::Demolish(afloat->id);
            }
        Debuge::LogError("删除了水=" + std::to_string(water->buidlId));
        Site::Demolish(water->id);
    }
    // The edges join only after the last cell, so they fit the water that is really left.
    UpdateTile(TileUseState::Rivers);
}

void Demolition::JoinRice()
{
    // It goes through the stored map, whose places GameOf turns into those that the tiler uses.
    std::vector<Vector2> fields;
    for (const auto& [id, point] : Cells::Store().GetBuildDatas().mBuildDatas)
        if (const buildingProperty* row = BuildingRow(*point); row && row->Is(FieldKind::Rice))
            fields.push_back(Cells::GameOf(point->world));
    AutoTiler::Retile(TileUseState::Crop, fields, {});
}

Demolition::Points Demolition::SelectOn(const std::vector<Vector2>& cells)
{
    // The order of the cells decides who gets in once 100 are reached.
    constexpr size_t most = 100;
    Points selected;
    for (auto cell = cells.begin(); cell != cells.end() && selected.size() < most; ++cell)
    {
        Points here = SceneEditorManager::Instance().FindOneCellData(*cell);
        // This must come before the comparison below, which reads the row of each without a test.
        // Of two with destroy_srot 2 and 5 the latter is taken; among equals the first.
        std::erase_if(here, std::not_fn(CanSelect));
        if (!here.empty())
            selected.push_back(*std::ranges::max_element(here, {}, [](const GridPointPtr& one)
                                                         { return BuildingRow(*one)->destroy_srot; }));
    }
    return selected;
}

std::vector<int64_t> Demolition::BelongingsOf(int64_t id)
{
    // The ids are a copy, so they can be worked through while the farm or bazaar itself is being
    // removed. Empty for all other buildings.
    OwnedBuildings& owned = RoleManager::Instance().mHaveHouserInfo;
    std::vector<int64_t> ids;
    if (const auto farm = owned.mCrops->Get(id); farm && Site::IsOwn(*farm)) ids = farm->HaveCrops;
    if (const auto bazaar = owned.mBazaars->Get(id))
        for (const auto& [row, stores] : bazaar->Stores) ids.insert(ids.end(), stores.begin(), stores.end());
    return ids;
}

Demolition::Points Demolition::WithBelongings(const GridPointPtr& point)
{
    // The object itself comes first and must not be null. Parts that the map doesn't show are left
    // out.
    Points points{point};
    for (const int64_t id : BelongingsOf(point->id))
        if (GridPointPtr part = BuildGridManager::Instance().GetShown(id)) points.push_back(std::move(part));
    return points;
}

void Demolition::Tint(const GridPoint& point, bool isChosen)
{
    if (!Site::IsShown()) return;
    // The object is found by cell and row, so a point whose row has changed since may find none,
    // and nothing is tinted.
    if (CityObject* object = SceneEditorManager::Instance().FindSceneObject(point.world, point.buidlId))
        object->SelectedThisToColor(isChosen, 0);
}
