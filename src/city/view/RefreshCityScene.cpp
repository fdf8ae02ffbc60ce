#include "city/view/RefreshCityScene.h"

#include "city/buildings/Disasters.h"
#include "city/buildings/Price.h"
#include "city/buildings/Site.h"
#include "city/farm/UnionBuildings.h"
#include "city/farm/UnionLand.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/SceneEditorManager.h"
#include "city/scene/CellMarkers.h"
#include "city/scene/EditSystem.h"
#include "city/scene/TileObjMgr.h"
#include "city/scene/WayLines.h"
#include "common/DialogManager.h"
#include "common/map/IsometricUtil.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/ShopTables.h"
#include "engine/input/PointerInput.h"
#include "framework/PlayerManager.h"
#include "framework/window/SceneManager.h"
#include "records/online/CityManage.h"
#include "records/tables/World.h"
#include "save/HotManage.h"
#include "save/RoleManager.h"

#include <fmt/format.h>

namespace
{
constexpr const char* infoPanel = "UIPanel/QPH/BuildInfoPanel";

GamePattern Pattern() { return RoleManager::Instance().mGamePattern; }
bool IsLooking() { return Pattern() == GamePattern::CityPattern || Pattern() == GamePattern::ClickBuildPattern; }
bool IsCreating(CreatePattern what)
{
    return Pattern() == GamePattern::CraterPattern && RoleManager::Instance().mCreatePattern == what;
}

/// Of what was built on a cell, the one that takes a tap.
GridPointPtr Pick(Vector2 world)
{
    GridPointPtr picked;
    for (const GridPointPtr& point : SceneEditorManager::Instance().FindOneCellData(world))
        if (const auto* row = BuildingRow(*point);
            row && (!picked || row->destroy_srot > BuildingRow(*picked)->destroy_srot))
            picked = point;
    return picked;
}

/// The building whose roof hides the ground there.
GridPointPtr UnderRoof(Vector2 pixel)
{
    const CityObject* object = SceneEditorManager::Instance().cells.At(IsometricUtil::ScreenToWorld(pixel));
    const GridPointPtr point = object ? BuildGridManager::Instance().GetShown(object->id) : nullptr;
    const buildingProperty* row = point ? BuildingRow(*point) : nullptr;
    return row && !row->scene_info_script.empty() ? point : nullptr;
}

/// Names the salt or ore that lies there, and who works it.
void TellOfDeposit(Vector2 world)
{
    using enum BuildingKind::Value;
    for (const GridPointPtr& point : SceneEditorManager::Instance().FindOneCellData(world))
        for (const buildingProperty* works : buildingAsset::Instance().GetList(BuildingType::Building))
            if (const auto kind = GridKind::Of(*point); kind && works->Is(SaltWorks, CopperWorks, IronWorks) &&
                                                        works->state == static_cast<int32_t>(kind->Layer()))
            {
                const auto* scenery = LandscapeRow(*point);
                const std::string& name = scenery ? scenery->name : BuildingRow(*point)->name;
                return void(
                    DialogManager::ShowTips("{0}：{1}要用它。", {ZCommonFunction::TranslationString(name),
                                                                 ZCommonFunction::TranslationString(works->name)}));
            }
}

void Unselect()
{
    SceneEditorManager::Instance().selection.ClearSelectSceneObject();
    if (!SceneManager::Instance().GetActiveWindos(infoPanel)) return;
    SceneManager::Instance().CloseWindos(infoPanel);
    RoleManager::Instance().SetGamePattern(GamePattern::CityPattern);
}

void OpenPanel(const GridPointPtr& point, const buildingProperty& row)
{
    CellMarkers::ReLine();
    const auto record = Site::RecordOf(point->id);
    if (record && record->isHaveFire && !record->isNeedWatchtower)
        return void(DialogManager::ShowTips(record->isNeedTower ? Disasters::TipFor(*record)
                                                                : "先在附近建一座瞭望塔，火才会灭。"));
    SceneManager::Instance().CloseWindos(infoPanel); // first, because it takes its selection with it
    if (row.grid_count > 0) CellMarkers::ShowServerCellLine(point->buidlId, point->world);
    SceneEditorManager::Instance().selection.Select(point->buidlId, point->world, point);
    if (row.item_type == UnionLand::unionItemType)
        PlayerManager::Send("OpenUnionBuildinsEvent", {point});
    else
        SceneManager::Instance().ShowWindos(row.scene_info_script, {point});
}

void TapBuilding(Vector2 pixel)
{
    CellMarkers::ReleaseGridIcon(TileObjMgr::Instance().MoustSelectTileParent());
    GridPointPtr point = Pick(MapCommonMethod::ScreenToOwnPos(pixel));
    if (!point || BuildingRow(*point)->scene_info_script.empty())
        if (const GridPointPtr building = UnderRoof(pixel)) point = building;
    if (!point || BuildingRow(*point)->scene_info_script.empty()) TellOfDeposit(MapCommonMethod::ScreenToOwnPos(pixel));
    if (!point) return Unselect();
    Debuge::LogError(fmt::format("枯枯={} ={} w=({}, {})", point->id, point->buidlId, point->world.x, point->world.y));
    const buildingProperty& row = *BuildingRow(*point);
    row.scene_info_script.empty() ? Unselect() : OpenPanel(point, row);
}

/// `usual` is the price when the table of gold has no such row.
bool CanAfford(int32_t priceRow, int32_t usual)
{
    const use_goldProperty* price = use_goldAsset::Instance().Find(priceRow);
    const bool isOpen = HotManage::IsOpen();
    if (isOpen && Price::GoldLeft() >= (price ? price->gold : usual)) return true;
    DialogManager::ShowTips(isOpen ? HotManage::Instance().LackOfGold() : HotManage::closed);
    return false;
}

/// Lays the marked run up to the cell, and marks where the road may go on from there.
void TapRoad(Vector2 cell)
{
    constexpr int32_t road = 2001;
    SceneEditorManager& grid = SceneEditorManager::Instance();
    const bool isBare = grid.IsNullSoil(cell);
    if (!isBare && grid.IsTaken(road, cell))
    {
        // From a piece of road it goes on.
        if (!grid.GetUseGridPoint(TileUseState::Way, cell)) DialogManager::ShowTips("1220");
        return;
    }
    WayLines::Run run = WayLines::Instance().RunTo(cell);
    if (run.empty() && !isBare) run = {cell};    // no run leads onto salt or reeds
    UnionBuildings::IsUnionBuilding(cell, true); // else it says why nothing is laid there
    for (const Vector2 piece : run)
    {
        // A run begins with the last piece of the one before.
        if (!MapCommonMethod::IsInMap(piece) || grid.IsTaken(road, piece) ||
            !UnionBuildings::IsUnionBuilding(piece, false))
            continue;
        if (!CanAfford(10013, 10)) return;
        Price::PayRoad(road);
        grid.CreateBuild(road, piece);
    }
    WayLines::Instance().UpdateWayTileLine(cell);
}

/// Chooses what was built there. The landscape stays, and says so.
void TapToClear(Vector2 pixel)
{
    const Vector2 cell = MapCommonMethod::ScreenToOwnPos(pixel);
    GridPointPtr point = Pick(cell);
    if (!point) point = UnderRoof(pixel);
    if (!point) point = SceneEditorManager::Instance().FindCellData(cell);
    if (!point) return;
    const buildingProperty* row = BuildingRow(*point);
    if (row && row->is_destroy == 1) return PlayerManager::Send("EditoStateEvent", {point});
    const std::string& name = row ? row->name : LandscapeRow(*point)->name;
    DialogManager::ShowTips("{0}拆不掉。", {ZCommonFunction::TranslationString(name)});
}
} // namespace

void RefreshCityScene::ClickBuild(Vector2 world)
{
    if (!IsLooking()) return;
    CellMarkers::ReleaseGridIcon(TileObjMgr::Instance().MoustSelectTileParent());
    const GridPointPtr point = Pick(world);
    if (!point) return Unselect();
    const buildingProperty& row = *BuildingRow(*point);
    Debuge::Log(fmt::format("点到了id={}  {}   脚本={}", point->id, ZCommonFunction::TranslationString(row.name),
                            row.scene_info_script));
    if (!row.scene_info_script.empty()) OpenPanel(point, row);
}

void RefreshCityScene::OnNoObjClick(Vector2 pixel)
{
    if (PointerInput::IsOverControl()) return;
    const Vector2 cell = MapCommonMethod::ScreenToOwnPos(pixel);
    if (IsLooking())
        TapBuilding(pixel);
    else if (IsCreating(CreatePattern::Way))
    {
        TapRoad(cell);
        EditSystem::Instance().Update(cell, true);
    }
    else if (Pattern() == GamePattern::ClearPattern)
        TapToClear(pixel);
}

void RefreshCityScene::OnClickUp(Vector2 pixel)
{
    if (std::exchange(isLifting, false)) return;
    const Vector2 cell = MapCommonMethod::ScreenToOwnPos(pixel);
    if (!IsCreating(CreatePattern::Way)) EditSystem::Instance().Update(cell, true); // a road first leads there
    if (IsCreating(CreatePattern::Other)) PlayerManager::Send("ClickCreateBuildEvent", {cell});
    if (!IsCreating(CreatePattern::Rivers) || !CanAfford(10009, 500)) return;
    EditSystem::Instance().PaintPosiont(cell);
    PlayerManager::Send("RiverCreateEvent", {cell});
}

void RefreshCityScene::OnPressEvent(Vector2 pixel)
{
    using enum GamePattern;
    for (const GamePattern busy : {MovePattern, ClearPattern, CraterPattern, ClickBuildPattern})
        if (Pattern() == busy) return;
    if (PointerInput::IsOverControl() || Input::Touches().size() > 1) return;

    SceneEditorManager& grid = SceneEditorManager::Instance();
    CityGrid::Points points = grid.FindOneCellData(IsometricUtil::ScreenToWorld(pixel));
    if (const GridPointPtr building = points.empty() ? UnderRoof(pixel) : nullptr) points.push_back(building);
    for (const GridPointPtr& point : points)
    {
        const buildingProperty* row = BuildingRow(*point);
        if (!row || row->is_move != 1) continue;
        const auto record = Site::RecordOf(point->id);
        if (const char* disaster = record ? Disasters::TipFor(*record) : nullptr)
            return void(DialogManager::ShowTips(disaster)); // it can't be moved meanwhile
        if (!EditSystem::Instance().Lift(point)) continue;
        isLifting = true;
        SceneManager::Instance().ShowWindos("UIPanel/QPH/ConstructionStatePanel",
                                            {ConstructionStateData{.gridPoint = point}});
        return;
    }
}

void RefreshCityScene::BeginDrag(Vector2 delta)
{
    RefreshScene::BeginDrag(delta);
    isLifting = false;
    TileObjMgr::Instance().SceneHarvestIcons(false);
}

void RefreshCityScene::OnPressUpEvent(Vector2)
{
    if (Pattern() != GamePattern::ClearPattern && Pattern() != GamePattern::CraterPattern)
        TileObjMgr::Instance().SceneHarvestIcons(true);
}
