/*
 * Carries a building from cell to cell while the player chooses its place, then builds it or looks
 * for the next spot. PaintObject sets up the carried object and its handles. From then on Update
 * and GoOn choose cells, and PaintPosiont brings object, markers, reach and selection to the
 * chosen one and keeps it in oldPos, by which IsPlace and WorkContinous judge. What is carried
 * comes from the selection in TileObjMgr, which has to be set before PaintObject. An object with a
 * Tiles component follows its own rule, the others the grid's TileIsUse.
 */
#include "city/scene/EditSystem.h"

#include "city/buildings/BuildingRules.h"
#include "city/buildings/FieldCover.h"
#include "city/buildings/Plots.h"
#include "city/construction/BuildMenu.h"
#include "city/farm/UnionBuildings.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/SceneEditorManager.h"
#include "city/scene/CellMarkers.h"
#include "city/scene/TileObjMgr.h"
#include "city/scene/WayLines.h"
#include "common/map/IsometricUtil.h"
#include "config/tables/BuildingTables.h"
#include "engine/input/PointerInput.h"
#include "engine/scene/Collider.h"
#include "save/RoleManager.h"
#include "ui/Layouts.h"

#include <algorithm>

namespace
{
int32_t SelectedId() { return TileObjMgr::Instance().CurrentSelectedID; }
const buildingProperty* SelectedRow() { return buildingAsset::Instance().Find(SelectedId()); }
bool IsRiver(int32_t buildId) { return BuildingType::Of(buildId) == BuildingType::River; }

/// Outlines what the farm of a field reaches: the one that holds the place, else the nearest.
void ShowReachOfFarm(const buildingProperty& field, Vector2 world)
{
    const buildingProperty* row = buildingAsset::Instance().Find(Plots::FarmOf(field));
    if (!row) return;
    GridPointPtr farm = FieldCover::GetCropParent(world, row->ID32());
    if (!farm)
        for (const auto& own : RoleManager::Instance().mHaveHouserInfo.GetBuildingList(row->type, row->child_type))
            if (const GridPointPtr point = BuildGridManager::Instance().GetShown(own->id);
                point && (!farm || (point->world - world).Length() < (farm->world - world).Length()))
                farm = point;
    // Redrawn only when there are no lines yet or they stand at another farm, so moving a field
    // about within one farm's reach costs nothing.
    const SceneObject& lines = TileObjMgr::Instance().LineObjsParent();
    if (farm && (lines.ChildCount() == 0 || lines.WorldPosition().Flat() != farm->world))
        CellMarkers::ShowServerCellLine(row->ID32(), farm->world);
}

/// Lets a finger take hold of its picture and of its cells.
void AddHandle(CityObject& object, const buildingProperty& row)
{
    constexpr float above = 0.5f; // world units, for its roof
    const float cells = static_cast<float>(row.size_x + row.size_y) / 2;
    auto& box = object.Object().GetOrAdd<BoxCollider>();
    box.size = {cells * MapCommonMethod::width, cells * MapCommonMethod::height + above};
    // Half of the extra height goes into the offset, so the box grows upwards only: 3 by 3 cells
    // give three cell heights plus 0.5, raised by 0.25. An even size has no middle cell and
    // reaches one cell further to the lower side, hence the shift by half a cell height.
    box.offset = {0, above / 2 - (row.size_x % 2 == 0 ? MapCommonMethod::height / 2 : 0)};
    if (GetTileUseState(row.type) != TileUseState::Way) return;
    // A road goes on by taps on the ground, so it leaves the cells around it free.
    box.size = Vector2{MapCommonMethod::width, MapCommonMethod::height} / 2;
    box.offset = {};
}
} // namespace

void EditSystem::PaintObject(std::optional<Vector2> wanted)
{
    TileObjMgr& tiles = TileObjMgr::Instance();
    // Ends an earlier placement but leaves the selection, which is read next. It must come before
    // SetParent, as it destroys the parent with all that hangs there.
    EndOperation();
    const buildingProperty* row = SelectedRow();
    if (!row) return;
    const bool isNew = !tiles.CurrentSelection;
    s2d = isNew ? TileObjMgr::LoadObject(SelectedId()) : &tiles.CurrentSelection->GetOrAdd<CityObject>();
    Vector2 place = isNew ? wanted.value_or(IsometricUtil::CameraCentreCellToWorld()) : s2d->world();
    PaintingObject = &s2d->Object();
    PaintingObject->SetParent(&tiles.PaintingObjsParent());
    PaintingObject->SetPosition(place);
    if (!isNew || !IsRiver(SelectedId())) AddHandle(*s2d, *row);
    s2d->set_height = -10; // in front of what stands around
    Tile = PaintingObject->Get<Tiles>();
    if (Tile) Tile->StartInit();
    if (isNew)
    {
        s2d->BeginEnter(place);
        // The search tests places through Tile and PaintingObject, so both have to be ready by
        // now. A wanted place without a rule of its own is kept even if taken; IsPlace then says
        // no.
        if (!wanted || (Tile && !IsAllowedAt(*row, place))) place = NoviceBuildHouseFindPosition(SelectedId(), place);
        RecordFirstTimePoint(place);
    }
    // Sets oldPos, which Reveal and the outline below read.
    PaintPosiont(place);
    if (isNew) Reveal(*row);
    if (row->grid_count > 0) CellMarkers::ShowServerCellLine(SelectedId(), oldPos);
}

bool EditSystem::Lift(const GridPointPtr& point)
{
    SceneEditorManager& grid = SceneEditorManager::Instance();
    const CityObject* object = grid.FindObj(point);
    if (!object || !UnionBuildings::IsUnionBuilding(*point)) return false;
    grid.selection.ClearSelectSceneObject();
    grid.ClearGridData(point, true);
    // PaintObject takes a set selection for a lifted building and would otherwise load a new one.
    // MovePattern keeps WorkContinous from building it a second time.
    TileObjMgr::Instance().CurrentSelection = &object->Object();
    TileObjMgr::Instance().CurrentSelectedID = point->buidlId;
    state = EditState::Move;
    RoleManager::Instance().mGamePattern = GamePattern::MovePattern;
    PaintObject();
    return true;
}

bool EditSystem::Update(Vector2 world, bool isClick)
{
    if (!PaintingObject) return false;
    const Vector2 cell = MapCommonMethod::WorldToOwnPos(world);
    if (PointerInput::IsOverControl() || MapCommonMethod::WroldToCell(cell) == MapCommonMethod::WroldToCell(oldPos))
        return true;
    // Each cell the finger reaches begins a new row. GoOn doesn't record its places, so the
    // beginning stays put while a row grows.
    RecordFirstTimePoint(cell);
    if (isClick)
    {
        PaintingObject->SetPosition(cell);
        s2d->ClickUp(cell);
    }
    PaintPosiont(cell);
    return true;
}

void EditSystem::PaintPosiont(Vector2 world)
{
    const buildingProperty* row = SelectedRow();
    if (!PaintingObject || !row) return;
    oldPos = world;
    reach = ReachAt(*row, world);
    // Needed even if the cell is unchanged: IsAllowedAt leaves the object on the last place it
    // tested.
    PaintingObject->SetPosition(world);
    s2d->SetZSize();
    if (Tile)
        Tile->BeginSetValue();
    else
        CellMarkers::ShowTileCell(SelectedId(), world, ZCommonFunction::TileBgTransform(*PaintingObject));
    s2d->UpdateTilePos(world);
    if (IsRiver(SelectedId())) return;
    if (row->grid_count > 0) TileObjMgr::Instance().LineObjsParent().SetPosition(world);
    ShowReachOfFarm(*row, world);
    SceneEditorManager::Instance().selection.Select(SelectedId(), world, nullptr);
}

bool EditSystem::IsPlace() const
{
    if (!PaintingObject || !MapCommonMethod::IsInMap(oldPos)) return false;
    // Tile answers for the place it was last evaluated at, which is oldPos only once PaintPosiont
    // has run after a search.
    return Tile ? Tile->IsMeet() : !SceneEditorManager::Instance().TileIsUse(SelectedId(), oldPos);
}

bool EditSystem::WorkContinous()
{
    if (!IsPlace()) return false;
    const buildingProperty* row = SelectedRow();
    if (!row || RoleManager::Instance().mGamePattern == GamePattern::MovePattern) return true;
    if (Tile)
        Tile->BenigCraterTile();
    else
        SceneEditorManager::Instance().CreateBuild(SelectedId(), oldPos);
    if (BuildMenu::ComesInNumbers(*row)) GoOn();
    return true;
}

void EditSystem::GoOn()
{
    const buildingProperty* row = SelectedRow();
    if (!PaintingObject || !row) return;
    const bool isField = Plots::FarmOf(*row) != 0;                        // they lie around the first
    const std::optional<Vector2> ofRun = WayLines::Instance().Next(*row); // a road or a wall isn't torn
    // Beside a road, a farm or water, which may be far.
    const bool isSought =
        row->is_way == 1 || isField || (!ofRun && GetTileUseState(row->type) == TileUseState::Raceline);
    // Called even where its answer is dropped: it may set firotPos back to the point before, if
    // both lie less than 0.5 apart, and fields are sought around firotPos below.
    Vector2 next = FindWantPutDownPoint(SelectedId(), ofRun.value_or(oldPos));
    if (isSought || !IsAllowedAt(*row, next))
        next = NoviceBuildHouseFindPosition(SelectedId(), isField ? firotPos : oldPos);
    PaintPosiont(next);
    if (isSought || ofRun) Reveal(*row);
}

void EditSystem::BeginCreate(Vector2 world)
{
    if (Tile)
        Tile->QuicklyCreateTile(world);
    else if (PaintingObject)
        SceneEditorManager::Instance().CreateBuild(SelectedId(), world);
}

void EditSystem::DespwanPaintingObject()
{
    if (!PaintingObject) return;
    // EndOperation alone would keep the selection, and the next PaintObject would begin with it
    // again.
    TileObjMgr::Instance().CurrentSelection = nullptr;
    TileObjMgr::Instance().CurrentSelectedID = -1;
    EndOperation();
}

void EditSystem::EndOperation()
{
    if (!PaintingObject) return;
    // Comes before Destroy, since Tile sits on the painted object and goes with it. No handle is
    // reset here: the guards count on PaintingObject being empty once its object is destroyed.
    if (Tile) Tile->Clear();
    TileObjMgr::Instance().PaintingObjsParent().Destroy();
    SceneEditorManager::Instance().selection.ClearSelectSceneObject();
}
