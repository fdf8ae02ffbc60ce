/*
 * Carries out what the player does with the ghost: it is shown, moved from cell to cell, and where
 * he confirms it something is built there or a lifted object set down. The ghost itself lives in
 * EditSystem, and GhostPlace asks for its cell anew instead of keeping a copy here. Refusal is the
 * common gate for building, roads, rivers and moves, and Advice shows its answer beforehand.
 * Whatever builds keeps one order: first the reasons against it, then WorkContinous, which may
 * still fail, and only then the payment, so that a failed attempt costs nothing.
 */
#include "city/construction/Construction.h"

#include "city/buildings/BuildingRules.h"
#include "city/buildings/Environment.h"
#include "city/buildings/Placement.h"
#include "city/buildings/Plots.h"
#include "city/buildings/Price.h"
#include "city/buildings/Site.h"
#include "city/farm/UnionBuildings.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/SceneEditorManager.h"
#include "city/kinds/TradingPostRules.h"
#include "city/scene/EditSystem.h"
#include "city/scene/TileObjMgr.h"
#include "city/scene/WayLines.h"
#include "city/view/CameraMoveController.h"
#include "city/view/GridGL.h"
#include "common/Colours.h"
#include "common/device/FilesAndDevice.h"
#include "common/DialogManager.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/ShopTables.h"
#include "config/tables/WorldTables.h"
#include "engine/Random.h"
#include "framework/PlayerManager.h"
#include "framework/ZEngine.h"
#include "records/online/CityManage.h"
#include "save/HotManage.h"
#include "save/RoleManager.h"
#include "ui/feedback/EffectManager.h"
#include "ui/feedback/FlyObject.h"

namespace
{
using ZCommonFunction::TranslationString;

/// Says the reason and gives false.
bool Refuse(const std::string& tip)
{
    DialogManager::ShowTips(tip);
    return false;
}

/// How much it finds there of what it can't stand without; empty if that suffices.
std::string TooFewAround(const buildingProperty& row, Vector2 world)
{
    // With 3 found of 5 wanted the text ends in 3/5. If the surroundings suffice it is empty, and
    // WhyNot falls back on HelpOf.
    const Site::Surroundings around = Site::SurroundingsOf(row, world);
    if (around.Suffice()) return "";
    return fmt::format("{}: {}/{}", TranslationString(row.Is(BuildingKind::LoggingCamp) ? "附近树木" : "附近资源"),
                       around.found, around.wanted);
}

/// Why it can't stand there: what is in the way, or else what it needs. Both for what needs a special place, or he
/// would look for any free one.
std::string WhyNot(const buildingProperty& row, Vector2 world)
{
    // The help is the reason only if nothing else applies. An obstacle comes first, then a
    // footprint that leaves the map, and either replaces it. Beside an obstacle the help is added
    // again only where EditSystem has a rule of its own for the ghost.
    const std::string few = TooFewAround(row, world), help = few.empty() ? Construction::HelpOf(row) : few;
    std::string reason = help;
    if (const GridPointPtr obstacle = SceneEditorManager::Instance().FindObstacle(row.ID32(), world))
    {
        // An obstacle without a building row belongs to the landscape, so its name comes from that
        // table.
        const buildingProperty* built = BuildingRow(*obstacle);
        const std::string name = TranslationString(built ? built->name : LandscapeRow(*obstacle)->name);
        reason = TranslationString("这里已有{0}。", {name});
        if (EditSystem::Instance().HasOwnRule() && !help.empty()) reason += " " + help;
    }
    else if (!std::ranges::all_of(CityGrid::Footprint(row.ID32(), world), MapCommonMethod::IsInMap))
        reason = TranslationString("这里已出了地图。");
    return TranslationString("91") + reason;
}

/// How much there is around a place, where it can stand, for what lives off the ground. Empty for all else.
std::string DepositsAt(const buildingProperty& row, Vector2 world)
{
    using enum BuildingKind::Value;
    // Where the surroundings don't suffice, TooFewAround already gives the numbers for the
    // refusal.
    if (!Site::SurroundingsOf(row, world).Suffice() ||
        !row.Is(ClayPit, SaltWorks, HuntsmanTent, CopperWorks, IronWorks))
        return "";
    // A clay pit counts river cells, the others the ground that their row's state names. The count
    // is capped: with 14 found and a statenum of 10 it reads 10/10.
    const auto ground = row.Is(ClayPit) ? TileUseState::Rivers : static_cast<TileUseState>(row.state);
    const int32_t found = SceneEditorManager::Instance().GetRiversCount(ground, world, row.grid_count);
    return fmt::format("  {}: {}/{}", TranslationString("附近资源"), std::min(found, row.statenum), row.statenum);
}

/// How much good it would do where it hangs, as he may see only a part of those who want it.
std::string ReachOfGhost()
{
    // The text names {1} before {0}, but the arguments go by number: first the houses served, then
    // all that lack it.
    const auto [served, lacking] = EditSystem::Instance().GetReach();
    return lacking == 0 ? "" : "  " + TranslationString("缺它的{1}处房屋，这里够得着{0}处", {served, lacking});
}

/// Only the beginners of one store build without the server.
bool IsConnectedEnough()
{
    // A game played alone needs the network from level 11 on. After that, either the exemption for
    // levels below 10 or an open HotManage lets him build. Refuse stands last in the chain, so its
    // tip appears only if both fail. Without an engine HotManage alone decides.
    const ZEngine* engine = ZEngine::FindInstance();
    const int32_t level = CityManage::Instance().mUserData.lv;
    if (engine && engine->gameOperation == GameOperation::Alone && level > 10 &&
        !ZCommonFunction::IsNetWorkReachability())
        return Refuse("无网络");
    return (engine && engine->gamePlatform == GamePlatform::Taptap && level < 10) || HotManage::IsOpen() ||
           Refuse(HotManage::closed);
}

auto TradingPostAt(Vector2 world)
{
    // WorkContinous gives back no more than success, so the new post is looked up by its cell.
    // Null for whatever isn't a trading post, which lets CreateBuild ask for any row.
    const GridPointPtr point = SceneEditorManager::Instance().GetUseGridPoint(TileUseState::Build, world);
    return point ? Site::RecordOf<DataHaveBuildingInfo::TradingPost>(point->id) : nullptr;
}

void TellOfBuilding(const buildingProperty& row)
{
    BataManager::isBuildSave = true;
    PlayerManager::Send("BeginBuilding", {row.ID32()});
}

/// Now and then a wide water gets fish.
void StockRiver(Vector2 world)
{
    // All river cells in range add to the count, but only open water can receive the fish. With 44
    // cells nothing happens; from 45 on, one draw in eight goes through, and one in three of those
    // gives the rare kind. A fish already in range ends the search and rules out another.
    constexpr int32_t fish = 35097, rareFish = 35098, enoughWater = 45;
    int32_t count = 0;
    bool isAnimal = false;
    std::vector<Vector2> open;
    for (const GridPointPtr& point : SceneEditorManager::Instance().GetRangeCellGridPoint(world, 10, 10))
    {
        if ((isAnimal = point->buidlId == fish)) break;
        if (BuildingType::Of(point->buidlId) != BuildingType::River) continue;
        ++count;
        if (const buildingProperty* row = BuildingRow(*point); row && row->Is(RiverKind::OpenWater))
            open.push_back(point->world);
    }
    Debuge::Log(fmt::format("{} isAnimal={}", count, isAnimal));
    if (isAnimal || count < enoughWater || Random::Range(0, 8) != 0 || open.empty()) return;
    const int32_t kind = Random::Range(0, 3) == 0 ? rareFish : fish;
    SceneEditorManager::Instance().CreateBuild(kind, open[Random::Range(0, static_cast<int32_t>(open.size()))]);
}
} // namespace

void Construction::Begin(const buildingProperty& row, std::optional<Vector2> world)
{
    // The row must be in CurrentSelectedID before PaintObject, which is given only the place.
    if (!Site::IsShown()) return;
    WayLines::Instance().Hide();
    TileObjMgr::Instance().CurrentSelectedID = row.ID32();
    EditSystem::Instance().state = EditState::Paint;
    EditSystem::Instance().PaintObject(world);
}

void Construction::End()
{
    // This is reset even if the map is no longer shown; the rest needs the map.
    RoleManager::Instance().mCreatePattern = CreatePattern::None;
    if (!Site::IsShown()) return;
    EditSystem::Instance().DespwanPaintingObject();
    WayLines::Instance().Hide();
    ShowGridLines(false);
    HoldCamera(false);
}

void Construction::MoveGhost(Vector2 world)
{
    // The ghost's old cell is compared before PaintPosiont gets the new one, or the change would
    // go unnoticed. Moves within one cell aren't recorded as new, but they are still painted.
    const Vector2 cell = MapCommonMethod::WorldToOwnPos(world);
    if (cell != GhostPlace()) EditSystem::Instance().RecordFirstTimePoint(cell);
    EditSystem::Instance().PaintPosiont(cell);
}

void Construction::LeavePlace()
{
    // Once the server has built, the cell under the ghost is taken and no longer allowed, and that
    // is the sign to go on. While it is still allowed, the ghost stays.
    if (!IsAllowed()) EditSystem::Instance().GoOn();
}

std::optional<Vector2> Construction::GhostPlace()
{
    // The position goes through the same WorldToOwnPos as in MoveGhost, so that the two cells can
    // be compared.
    const SceneObject* ghost = EditSystem::Instance().PaintingObject.Get();
    if (!ghost) return std::nullopt;
    return MapCommonMethod::WorldToOwnPos({ghost->WorldPosition().x, ghost->WorldPosition().y});
}

bool Construction::IsAllowed() { return EditSystem::Instance().IsPlace(); }

std::string Construction::Refusal(const buildingProperty& row)
{
    // Empty also without a ghost, so who needs the place has to test GhostPlace himself. A run
    // that is laid already passes at once, as its own pieces would otherwise count as obstacles.
    // The harbour's link to the river is looked at last, when the place is otherwise allowed. Some
    // answers are translated already, others are bare texts or keys.
    const std::optional<Vector2> place = GhostPlace();
    if (!place || IsRunLaid(row)) return "";
    if (const char* refusal = UnionBuildings::WhyNotPlace(row, *place)) return refusal;
    if (!IsAllowed() || (!Site::IsUnionFarm() && BuildingRules::IsOutOfReach(row, *place))) return WhyNot(row, *place);
    const bool isCutOff = row.Is(TradingPostKind::AtWater) && !Site::LandingOfHarbour(*place);
    return isCutOff ? "这里建不了，得修建在与右边初始河流接轨的河流" : "";
}

bool Construction::CreateBuild(const buildingProperty& row, int32_t neighbour)
{
    // Place and price are read before WorkContinous and kept, so that the later steps use what
    // held when he confirmed, even if the ghost has gone on or the counts have changed.
    const std::optional<Vector2> place = GhostPlace();
    if (!place || !IsConnectedEnough()) return false;
    if (const std::string refusal = Refusal(row); !refusal.empty()) return Refuse(refusal);
    const std::vector<IdNum> price = Price::Of(row);
    if (!EditSystem::Instance().WorkContinous()) return false;
    // Only now does the post have a record to open for the neighbour.
    if (const auto post = TradingPostAt(*place)) TradingPostRules(*post).Open(neighbour);
    Price::Pay(row, price);
    // There the server builds, so the tips, the flying price and the saving below are left out.
    if (Site::IsUnionFarm()) return true;
    // This is no refusal: the building stands and is paid, and he only hears what it still lacks.
    if (const std::string lack = BuildingRules::LackAt(row, *place); !lack.empty()) DialogManager::ShowTips(lack);

    if (BuildMenu::IsWorkplace(row) || row.Is(BuildingKind::House, BuildingKind::Mansion))
        FlyObject::Send(price, {place->x, place->y, 0}, true);
    TellOfBuilding(row);
    // Rows with workers or crystal start a save at once; for the others TellOfBuilding has only
    // set the mark.
    if (row.max_worker > 0 || row.is_crystal == 1) BataManager::Instance().BeginSaveData();
    return true;
}

void Construction::LayRoad(const buildingProperty& row)
{
    // The price comes from the gold table, or from the row if the table has none. Only the first
    // reason that applies is told: closed, too little gold, then the place.
    const use_goldProperty* price = use_goldAsset::Instance().Find(Price::road);
    const std::string refusal = !HotManage::IsOpen() ? HotManage::closed
                                : Price::GoldLeft() < (price ? price->gold : row.need_gold)
                                    ? HotManage::Instance().LackOfGold()
                                    : Refusal(row);
    if (!refusal.empty()) return void(Refuse(refusal));
    if (!EditSystem::Instance().WorkContinous()) return;
    Debuge::Log(std::to_string(row.ID32()));
    Price::PayRoad(row.ID32());
}

bool Construction::IsRunLaid(const buildingProperty& row)
{
    const std::optional<Vector2> place = GhostPlace();
    return place && WayLines::Instance().GoesOnFrom(row, *place);
}

void Construction::DigRiver(const buildingProperty& row)
{
    // Where allied troops camp.
    constexpr Vector2 MarchPos[] = {
        {-69.82f, 31.91f}, {-72.07f, 30.19f}, {-67.43f, 33.63f}, {-64.65f, 34.03f}, {-62.34f, 34.55f}};
    // Without a price in the table nothing happens, as a river has no other price to fall back on
    // here.
    const std::optional<Vector2> place = GhostPlace();
    const use_goldProperty* price = use_goldAsset::Instance().Find(Price::river);
    if (!place || !price) return;
    // A cell up to 3 from a camp is refused. (-69.82, 29.91) lies 2 from the first camp and is;
    // (-69.82, 27.91) lies 4 from it and more than 3 from the others, and passes. The union's farm
    // has no camps.
    const bool isInTheWay = !Site::IsUnionFarm() &&
                            std::ranges::any_of(MarchPos, [&](Vector2 camp) { return (camp - *place).Length() <= 3; });
    const std::string refusal = isInTheWay                        ? "1222"
                                : !HotManage::IsOpen()            ? HotManage::closed
                                : Price::GoldLeft() < price->gold ? HotManage::Instance().LackOfGold()
                                                                  : Refusal(row);
    if (!refusal.empty()) return void(Refuse(refusal));

    if (!EditSystem::Instance().WorkContinous()) return;
    HotManage::Instance().ConsumeGold(CityManage::oldBarracksId, price->gold, Purpose::Ordinary,
                                      Price::Paid{price->gold, CityManage::oldBarracksId});
    StockRiver(*place);
    TellOfBuilding(row);
}

std::string Construction::AboutOf(const buildingProperty& row)
{
    // The text of a plot has a gap for the name of its farm. Without a farm row it is shown as it
    // is.
    const buildingProperty* farm = buildingAsset::Instance().Find(Plots::FarmOf(row));
    return farm ? TranslationString(row.describe, {TranslationString(farm->name)}) : TranslationString(row.describe);
}

std::string Construction::HelpOf(const buildingProperty& row)
{
    // What depends on a works he doesn't own yet gets that advice first, with the tab where he
    // finds it. The union's farm skips this.
    const buildingProperty* works = BuildingRules::WorksOf(row);
    if (works && !Site::IsUnionFarm() && BuildMenu::OwnedCount(*works) == 0)
        return TranslationString("先建一座{0}：在{1}一栏。",
                                 {TranslationString(works->name), BuildMenu::NameOfTab(works->item_type)});
    return Plots::FarmOf(row) != 0 ? TranslationString("要在所属建筑的范围内。", {TranslationString(works->name)})
                                   : TranslationString(row.help_desc);
}

std::string Construction::Advice(const buildingProperty& row, const std::string& help)
{
    const std::optional<Vector2> world = GhostPlace();
    if (!world) return help;
    // The first fault found wins. What forbids the place goes ahead of what he may ignore: a lack,
    // a place far off, a missed advantage. Deposits and reach are added in any case.
    std::string fault = TranslationString(Refusal(row));
    if (fault.empty()) fault = BuildingRules::LackAt(row, *world);
    if (fault.empty() && EditSystem::Instance().IsFarOff())
        fault = TranslationString("刚才那里的路边没有空地了。返回去修一条新路，或者就建在这里。");
    if (fault.empty()) fault = BuildingRules::MissedAt(row, *world);
    return (fault.empty() ? help : ZCommonFunction::ToColor(fault, "#ff8a70")) + DepositsAt(row, *world) +
           ReachOfGhost();
}

bool Construction::CanTradeWith(const buildingProperty& row, int32_t neighbour)
{
    // Only a post at the water needs an enter_point above 0. Others pass even for a neighbour
    // without a row.
    const city_mapProperty* city = city_mapAsset::Instance().Find(neighbour);
    return !row.Is(TradingPostKind::AtWater) || (city && city->enter_point > 0);
}

bool Construction::ConfirmMove(GridPoint& point)
{
    const std::optional<Vector2> place = GhostPlace();
    if (!place) return false;
    if (const std::string refusal = Refusal(*BuildingRow(point)); !refusal.empty()) return Refuse(refusal);
    // False here also covers a request that went to the server, so it doesn't prove a refusal.
    if (UnionBuildings* farm = UnionBuildings::FindInstance())
    {
        farm->MoveUnionBuild(point, *place);
        return false;
    }
    // This is called while point.world still holds the old place.
    Placement::ChangeSceneObjectOldData(point.id, point.buidlId);
    point.world = *place;
    BataManager::isBuildSave = true;
    PlayerManager::Send("EditorBuildOkEvent");
    return true;
}

// The pointers are compared, not the ids: if another object now goes by the same id, the lifted
// one isn't put down either.
void Construction::PutDown(const GridPointPtr& point, bool hasMoved)
{
    // It may have burnt down meanwhile.
    if (!Site::IsShown() || BuildGridManager::Instance().GetShown(point->id) != point) return;
    if (!hasMoved) Environment::RemoveData(*point); // putting it down adds that again
    SceneEditorManager::Instance().CreateBuild(point);
}

void Construction::ShowGridLines(bool isShown)
{
    if (Site::IsShown()) GridGL::Show(isShown);
}

void Construction::ShowHarvestIcons(bool isShown)
{
    if (Site::IsShown()) TileObjMgr::Instance().SceneHarvestIcons(isShown);
}

void Construction::HoldCamera(bool isHeld)
{
    // Letting go sets HandSlide whatever the mode was before; End relies on it to give the drag
    // back to the camera.
    if (CameraMoveController* camera = CameraMoveController::current())
        camera->mCamVoveMode = isHeld ? CameraMoveMode::Stop : CameraMoveMode::HandSlide;
}
