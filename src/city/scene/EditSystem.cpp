#include "city/scene/EditSystem.h"

#include "city/buildings/BuildingRules.h"
#include "city/buildings/Coverage.h"
#include "city/buildings/FieldCover.h"
#include "city/buildings/Plots.h"
#include "city/buildings/Site.h"
#include "city/construction/BuildMenu.h"
#include "city/farm/UnionBuildings.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/SceneEditorManager.h"
#include "city/scene/CellMarkers.h"
#include "city/scene/TileObjMgr.h"
#include "city/view/CameraMoveController.h"
#include "common/map/IsometricUtil.h"
#include "config/tables/BuildingTables.h"
#include "engine/drawing/Camera.h"
#include "engine/input/PointerInput.h"
#include "engine/scene/Collider.h"
#include "save/RoleManager.h"
#include "ui/Layouts.h"

#include <algorithm>

namespace
{
constexpr int32_t searched = 10; // cells along each side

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
    const SceneObject& lines = TileObjMgr::Instance().LineObjsParent();
    if (farm && (lines.ChildCount() == 0 || lines.WorldPosition().Flat() != farm->world))
        CellMarkers::ShowServerCellLine(row->ID32(), farm->world);
}

Vector2 SizeOnMap(const buildingProperty& row)
{
    return Vector2{MapCommonMethod::width, MapCommonMethod::height} * (static_cast<float>(row.size_x + row.size_y) / 2);
}

/// Where the whole of such a building is in view, above the build menu.
Rectangle PlacesInView(const buildingProperty& row)
{
    constexpr float anywhere = 1e6f;
    const Camera* camera = Camera::Main();
    if (!camera) return {-anywhere, -anywhere, 2 * anywhere, 2 * anywhere};
    const Rectangle view = camera->View();
    const Vector2 size = SizeOnMap(row);
    return {view.x + size.x / 2, view.y + view.height / 3 + size.y / 2, view.width - size.x,
            view.height * 2 / 3 - size.y};
}

/// The same, and the main screen's buttons won't cover it either.
Rectangle UncoveredPlaces(const buildingProperty& row)
{
    constexpr Rectangle uncovered{0.24f, 1.0f / 3, 0.63f, 0.54f}; // of the view
    const Camera* camera = Camera::Main();
    if (!camera) return {};
    const Rectangle view = camera->View();
    const Vector2 size = SizeOnMap(row);
    return {view.x + uncovered.x * view.width + size.x / 2, view.y + uncovered.y * view.height + size.y / 2,
            uncovered.width * view.width - size.x, uncovered.height * view.height - size.y};
}

/// The cells around where one looks. Those in view come first, and of these the uncovered; of each kind the nearest.
std::vector<Vector2> CellsAround(Vector2 world, const buildingProperty& row)
{
    constexpr int32_t farthest = 50;
    std::vector<Vector2> cells = MapCommonMethod::GetCells(farthest, farthest, world);
    const auto order = [view = PlacesInView(row), best = UncoveredPlaces(row),
                        centre = MapCommonMethod::WroldToCell(world)](Vector2 place)
    {
        const Vector2Int cell = MapCommonMethod::WroldToCell(place);
        return std::tuple(!view.Contains(place), !best.Contains(place),
                          std::abs(cell.x - centre.x) + std::abs(cell.y - centre.y));
    };
    std::ranges::stable_sort(cells, {}, order);
    return cells;
}

/// Moves the camera there unless such a building would be in view.
void Reveal(Vector2 place, const buildingProperty& row)
{
    CameraMoveController* camera = CameraMoveController::current();
    if (camera && !PlacesInView(row).Contains(place)) camera->MoveToSelectPoint(place);
}

/// The houses that lack the service of such a building, and the workshops that lack its protection, which would have
/// it from there.
int64_t CountServed(const buildingProperty& row, Vector2 world)
{
    if (row.grid_count < 1) return 0;
    return std::ranges::count_if(Site::ObjectsAround(world, row.grid_count),
                                 [&row](int64_t id)
                                 {
                                     const auto building = Site::RecordOf(id);
                                     if (!building) return false;
                                     return Site::RecordOf<DataHaveBuildingInfo::House>(id)
                                                ? !Coverage::OfCity().IsMeet(id, building->build_id, row.ID32())
                                                : BuildingRules(*building).LacksProtection(row.ID32());
                                 });
}

/// Lets a finger take hold of its picture and of its cells.
void AddHandle(CityObject& object, const buildingProperty& row)
{
    constexpr float above = 0.5f; // world units, for its roof
    const float cells = static_cast<float>(row.size_x + row.size_y) / 2;
    auto& box = object.Object().GetOrAdd<BoxCollider>();
    box.size = {cells * MapCommonMethod::width, cells * MapCommonMethod::height + above};
    box.offset = {0, above / 2 - (row.size_x % 2 == 0 ? MapCommonMethod::height / 2 : 0)};
    if (GetTileUseState(row.type) != TileUseState::Way) return;
    // A road goes on by taps on the ground, so it leaves the cells around it free.
    box.size = Vector2{MapCommonMethod::width, MapCommonMethod::height} / 2;
    box.offset = {};
}
} // namespace

void EditSystem::PaintObject()
{
    TileObjMgr& tiles = TileObjMgr::Instance();
    EndOperation();
    const buildingProperty* row = SelectedRow();
    if (!row) return;
    const bool isNew = !tiles.CurrentSelection;
    Vector2 place;
    if (isNew)
    {
        place = IsometricUtil::CameraCentreCellToWorld();
        if (std::exchange(isBuildHouse, false) || row->is_way == 1)
            place = NoviceBuildHouseFindPosition(SelectedId(), place);
        RecordFirstTimePoint(place);
        place = FindWantPutDownPoint(SelectedId(), place);
        s2d = TileObjMgr::LoadObject(SelectedId());
    }
    else
    {
        s2d = &tiles.CurrentSelection->GetOrAdd<CityObject>();
        place = s2d->world();
    }
    PaintingObject = &s2d->Object();
    PaintingObject->SetParent(&tiles.PaintingObjsParent());
    PaintingObject->SetPosition(place);
    if (!isNew || !IsRiver(SelectedId())) AddHandle(*s2d, *row);
    s2d->set_height = -10; // in front of what stands around
    Tile = PaintingObject->Get<Tiles>();
    if (Tile) Tile->StartInit();
    if (isNew) s2d->BeginEnter(place);
    PaintPosiont(isNew ? FindAllowedPlace(place) : place);
    if (isNew) Reveal(oldPos, *row);
    if (row->grid_count > 0) CellMarkers::ShowServerCellLine(SelectedId(), oldPos);
}

Vector2 EditSystem::FindAllowedPlace(Vector2 world)
{
    const auto isAllowed = [this](Vector2 cell)
    {
        PaintingObject->SetPosition(cell);
        Tile->BeginSetValue();
        return Tile->IsMeet();
    };
    if (!Tile || isAllowed(world)) return world;
    const buildingProperty& row = *SelectedRow();
    const std::vector<Vector2> cells = CellsAround(world, row);
    auto found = std::ranges::find_if(cells, [&](Vector2 cell)
                                      { return row.is_way == 1 && Site::TouchesRoad(cell, row) && isAllowed(cell); });
    if (found == cells.end()) found = std::ranges::find_if(cells, isAllowed);
    return found == cells.end() ? world : *found;
}

bool EditSystem::Lift(const GridPointPtr& point)
{
    SceneEditorManager& grid = SceneEditorManager::Instance();
    const CityObject* object = grid.FindObj(point);
    if (!object || !UnionBuildings::IsUnionBuilding(*point)) return false;
    grid.selection.ClearSelectSceneObject();
    grid.ClearGridData(point, true);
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
    if (!Tile && !BuildMenu::ComesInNumbers(*row)) return true;
    const Vector2 next = row->is_way == 1 ? NoviceBuildHouseFindPosition(SelectedId(), oldPos) : oldPos;
    PaintPosiont(FindWantPutDownPoint(SelectedId(), next));
    Reveal(oldPos, *row);
    return true;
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
    TileObjMgr::Instance().CurrentSelection = nullptr;
    TileObjMgr::Instance().CurrentSelectedID = -1;
    EndOperation();
}

void EditSystem::EndOperation()
{
    if (!PaintingObject) return;
    if (Tile) Tile->Clear();
    TileObjMgr::Instance().PaintingObjsParent().Destroy();
    SceneEditorManager::Instance().selection.ClearSelectSceneObject();
}

Vector2 EditSystem::FindWantPutDownPoint(int32_t buildId, Vector2 world)
{
    constexpr float alike = 0.05f;
    constexpr Vector2 ve{0, 0.2f}; // a place beside it is better than one above or below
    const Vector2 centre = MapCommonMethod::WorldToOwnPos(world);
    std::vector<Vector2> nearest;
    float best = 10000;
    for (const Vector2 cell : MapCommonMethod::GetCells(searched, searched, centre))
    {
        if (SceneEditorManager::Instance().TileIsUse(buildId, cell)) continue;
        const float distance = ((cell.y > centre.y ? cell + ve : cell - ve) - centre).Length();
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
    const SceneEditorManager& grid = SceneEditorManager::Instance();
    const buildingProperty& row = buildingAsset::Instance().GetProperty(buildId);
    const Vector2 here = MapCommonMethod::WorldToOwnPos(world);
    const auto served = [&row](Vector2 place) { return CountServed(row, place); };
    std::vector<Vector2> places = CellsAround(world, row);
    std::erase_if(places,
                  [&](Vector2 cell) { return grid.TileIsUse(buildId, cell) || !Site::TouchesRoad(cell, row); });
    if (places.empty()) return here;
    const Vector2 best = std::ranges::max(places, {}, served); // the nearest of several
    return served(best) == 0 && served(here) > 0 ? here : best;
}
