/*
 * Answers who reaches whom on the shown map, without changing anything. The common measure is
 * Reaches: a building's square, with the side from a row's `grid_count`, either holds a cell or
 * doesn't. GetCropParent looks from a place for a farm; NeedGsafetyBuildin and HouseNeedAtBuilding
 * look from the border of a building at a given place for one that serves it, through the shared
 * IsServed. They differ only in what they ask of the one that serves.
 */
#include "city/buildings/FieldCover.h"

#include "city/buildings/Site.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/grid/SceneEditorManager.h"
#include "city/tiling/Networks.h"
#include "config/tables/BuildingTables.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

namespace
{
bool Reaches(const GridPoint& building, int32_t side, Vector2 world)
{
    // Both places are turned into cells first, so where in its cell a point lies makes no
    // difference.
    return MapCommonMethod::IsInCellList(side, side, MapCommonMethod::WroldToCell(building.world),
                                         MapCommonMethod::WroldToCell(world));
}

bool IsStaffed(const DataHaveBuildingInfo::Building& building, const buildingProperty& row)
{
    // The number must be exact; a row that needs no workers is staffed with 0.
    return building.workers == row.need_worker;
}

/// Whether a building of the row's kind reaches the border of the own one and works. One that needs a road must have
/// it, and pass `alsoIs`.
template <class Test>
bool IsServed(const buildingProperty& wanted, Vector2 world, int32_t ownId, Test alsoIs)
{
    // Worked out from the row and the place, so the own building needn't stand there yet.
    const std::vector<Vector2> border = CityGrid::FindOwnBorderRange(ownId, world);
    const int32_t side = wanted.grid_count;
    for (const Vector2 cell : border)
        for (const GridPointPtr& other : SceneEditorManager::Instance().GetRangeCellGridPoint(cell, side, side))
        {
            const buildingProperty* row = BuildingRow(*other);
            // Type and child type are compared, not the row itself, so other rows of the same kind
            // serve as well.
            if (!row || row->type != wanted.type || row->child_type != wanted.child_type) continue;
            // The search around a cell only gives candidates; this settles it with the square
            // around the candidate, whose side is that of the wanted row.
            if (std::ranges::none_of(border, [&](Vector2 own) { return Reaches(*other, side, own); })) continue;
            const auto record = Site::RecordOf(other->id);
            // Without need of a road, a building lacking a record passes, and one with a record
            // must be staffed; `alsoIs` isn't asked. With `is_way` 1 there must be a record, a
            // road, the full staff and a yes from `alsoIs`.
            if (wanted.is_way != 1 ? !record || IsStaffed(*record, wanted)
                                   : record && record->isHaveWay && IsStaffed(*record, wanted) && alsoIs(*record))
                return true;
        }
    return false;
}

bool HasOpenStore(int64_t bazaarId, const buildingProperty& kind)
{
    OwnedBuildings& owned = RoleManager::Instance().mHaveHouserInfo;
    const auto bazaar = owned.mBazaars->Get(bazaarId);
    // The key is tested before at(), which would throw for a kind of store that the bazaar doesn't
    // have.
    return bazaar && bazaar->Stores.contains(kind.ID32()) &&
           std::ranges::any_of(bazaar->Stores.at(kind.ID32()),
                               [&](int64_t id)
                               {
                                   const auto store = owned.GetBuilding(id);
                                   return store && IsStaffed(*store, kind) && OwnedBuildings::IsProtected(*store);
                               });
}
} // namespace

GridPointPtr FieldCover::GetCropParent(Vector2 world, int32_t build_id)
{
    const buildingProperty* row = buildingAsset::Instance().Find(build_id);
    // Reads `row` unchecked, so it may run only after the test for null below.
    const auto isInReach = [&](const auto& farm)
    {
        const GridPointPtr point = BuildGridManager::Instance().GetShown(farm->id);
        return point && Reaches(*point, row->grid_count, world);
    };
    // The list of his buildings is asked first; if none of them reaches the place, the map isn't
    // searched.
    if (!row || std::ranges::none_of(
                    RoleManager::Instance().mHaveHouserInfo.GetBuildingList(row->type, row->child_type), isInReach))
        return nullptr;
    GridPointPtr common;
    for (const GridPointPtr& farm : SceneEditorManager::Instance().GetInCircleObjects(world, TileUseState::Build,
                                                                                      row->grid_count, row->grid_count))
    {
        const auto record = farm->buidlId == build_id ? Site::RecordOf(farm->id) : nullptr;
        if (!record || !Reaches(*farm, row->grid_count, world)) continue;
        // An own farm ends the search at once, while another is only remembered. If the union's is
        // found first and his own second, his own is returned.
        if (Site::IsOwn(*record)) return farm;
        if (!common) common = farm;
    }
    return common;
}

bool FieldCover::IsReachedBy(int64_t id, Vector2 world)
{
    const GridPointPtr building = BuildGridManager::Instance().GetShown(id);
    return building && Reaches(*building, BuildingRow(*building)->grid_count, world);
}

int32_t FieldCover::GetCropFertileState(GridDataHandler& map, Vector2 world)
{
    // Dry channels in the range don't count, so the result can be 0 beside a channel.
    return static_cast<int32_t>(std::ranges::count_if(map.Around(world, TileUseState::Raceline, 14),
                                                      [](const GridPointPtr& channel)
                                                      { return Channels::IsWet(channel->id); }));
}

std::vector<GridPointPtr> FieldCover::GetBuildingCropList(Vector2 world, int32_t child_type)
{
    std::vector<GridPointPtr> fields =
        SceneEditorManager::Instance().GetInCircleObjects(world, TileUseState::Crop, 8, 8);
    // The search gives fields of every kind; those of another kind or without a row are dropped.
    std::erase_if(fields,
                  [&](const GridPointPtr& field)
                  {
                      const buildingProperty* row = BuildingRow(*field);
                      return !row || row->child_type != child_type;
                  });
    return fields;
}

bool FieldCover::NeedGsafetyBuildin(int32_t buildId, Vector2 world, int32_t ownId)
{
    const buildingProperty* wanted = buildingAsset::Instance().Find(buildId);
    // Protection isn't asked for here, unlike for a house.
    return wanted && IsServed(*wanted, world, ownId, [](const auto&) { return true; });
}

bool FieldCover::HouseNeedAtBuilding(int32_t targetId, Vector2 world, int32_t ownId)
{
    constexpr int32_t bazaar = 6021;
    const buildingProperty* target = buildingAsset::Instance().Find(targetId);
    const bool isStore = target && target->type == BuildingType::Store;
    // For a store the search goes for bazaars, and `isOpen` then looks for the store inside the
    // one found. Any other target is searched for itself.
    const buildingProperty* wanted = isStore ? buildingAsset::Instance().Find(bazaar) : target;
    const auto isOpen = [&](const DataHaveBuildingInfo::Building& building)
    { return OwnedBuildings::IsProtected(building) && (!isStore || HasOpenStore(building.id, *target)); };
    // An unknown row is never served.
    return wanted && IsServed(*wanted, world, ownId, isOpen);
}
