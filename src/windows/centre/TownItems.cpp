/*
 * Turns the city's fields, houses, workshops and other buildings into TownItem values, which the
 * town centre's list shows without knowing what lies behind them. Each maker reads the state at
 * the time of the call and puts the matching action into `act`, so an item is a snapshot and has
 * to be made anew to stay true. Fields supplies the rows that OfCrop takes, and Repair clears out
 * the broken fields that would disturb that search.
 */
#include "windows/centre/TownItems.h"

#include "city/buildings/BuildingRules.h"
#include "city/Crops.h"
#include "city/economy/Yields.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/grid/GridPoint.h"
#include "city/kinds/HouseRules.h"
#include "city/works/Collecting.h"
#include "common/Colours.h"
#include "common/DialogManager.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/WorldTables.h"
#include "framework/Debuge.h"
#include "framework/window/SceneManager.h"
#include "records/Amounts.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"
#include "windows/buildings/BuildingView.h"

using ZCommonFunction::TranslationString;

namespace
{
constexpr const char *readyState = "收获时间:可收获", *idleState = "收获时间:停业中";

TownItem OfProduct(const buildingProperty& row)
{
    // A product needs two entries, the item's id and its amount. With fewer there is no product to
    // show, so the building's own name is used and the picture stays empty.
    if (row.yield_res.size() < 2) return {.name = TranslationString(row.name)};
    return {.picture = BuildingView::PictureOf(row.yield_res[0]),
            .name = TranslationString(itemAsset::Instance().GetProperty(row.yield_res[0]).name)};
}
} // namespace

TownItem TownItems::OfCrop(const buildingProperty& field)
{
    const Yields::CropYield yield =
        Yields::CropsOf(field, Collecting::CropRuleOf(Collecting::From::TownCentre)).value_or(Yields::CropYield());
    // The bonus is what the total holds beyond the farms' plain yields: a total of 130 with farms
    // of 60 and 50 leaves 20, shown as "(+20)".
    int32_t bonus = yield.amount;
    for (const auto& [farm, plain] : yield.byFarm) bonus -= plain;
    const bool isSown = Collecting::RipeAt(field) > 0;

    TownItem item = OfProduct(field);
    item.wait = Expedite::OfCrop(field);
    item.amount = TranslationString("总地块:{0}", {std::ssize(Yields::FieldsOf(field))});
    // The yield is called an estimate until the crop is sown and its waiting time has run out.
    item.total =
        TranslationString(isSown && item.wait.SecondsLeft() == 0 ? "总产量:{0}" : "预估总产量:{0}", {yield.amount}) +
        ZCommonFunction::SetStrColor(fmt::format("(+{})", bonus), "149300");
    // Being sown is enough to say "ready", since TownList::ShowLine shows this text only when no
    // time is left and the remaining time otherwise.
    item.state = isSown ? readyState : idleState;
    item.button = isSown ? "收获" : "开始生产";
    // Holds a reference, so `field` must outlive the item. The rows from Fields belong to the
    // building table and do.
    item.act = [&field] { Collecting::HarvestCrop(field); };
    return item;
}

// Makes the line of a house's taxes. The action holds the shared pointer, so the house stays alive
// as long as the item does. Without a tax band `needs` is empty, and the list then hides the
// button for them.
TownItem TownItems::OfHouse(const std::shared_ptr<DataHaveBuildingInfo::House>& house)
{
    const HouseRules rules(*house);
    const Yields::Tax tax = Yields::TaxOf(*house);
    return {.picture = BuildingView::PictureOf(GoldItem),
            .name = TranslationString(rules.Row().name),
            .amount = TranslationString("产量:{0}", {tax.Text()}),
            .total = fmt::format("Lv.{}", rules.Row().brothers_type),
            .state = tax.amount > 0 ? readyState : idleState,
            .button = "收获",
            .act = [house] { Collecting::Taxes(*house); },
            .wait = Expedite::OfTaxes(*house),
            .needs = tax.band ? tax.band->need_res : std::vector<IdNum>(),
            .building = house->id};
}

TownItem TownItems::OfWorkshop(const std::shared_ptr<DataHaveBuildingInfo::Building>& building)
{
    const buildingProperty& row = buildingAsset::Instance().GetProperty(building->build_id);
    const bool works = building->isWork != 0;
    TownItem item = OfProduct(row);
    item.amount = TranslationString("产量:{0}", {row.yield_res.size() < 2 ? 0 : Yields::OutputOf(*building, row)});
    item.state = works ? readyState : idleState;
    item.button = works ? "收获" : "开始生产";
    // The function is chosen by the same `works` as the label, so the button does what it says
    // even if the building's state changes after the item was made.
    item.act = [=]
    { (works ? Collecting::ProductionItem : Collecting::Start)(*building, Collecting::From::TownCentre); };
    item.wait = Expedite::OfWork(*building);
    item.needs = BuildingRules::Of(*building)->Inputs();
    item.building = building->id;
    return item;
}

TownItem TownItems::OfFacility(const DataHaveBuildingInfo::Building& building)
{
    const buildingProperty& row = buildingAsset::Instance().GetProperty(building.build_id);
    // Keeps only the id and looks the building up when clicked, because it can be opened only if
    // GetShown finds it. Otherwise the player is told to go back to its city first.
    const auto open = [&row, id = building.id]
    {
        if (const GridPointPtr point = BuildGridManager::Instance().GetShown(id))
            SceneManager::Instance().ShowWindos(row.click_script, WT_NoClose, {point});
        else
            DialogManager::ShowTips("请先回到它所在的城市。");
    };
    TownItem item{.picture = fmt::format("UI2/Ico/{}/{}", row.type, row.ico),
                  .name = TranslationString(row.name),
                  .button = "打开",
                  .act = open,
                  .building = building.id};
    // A trading post goes by the name of the city it is tied to, which tells several posts apart.
    if (const auto* post = dynamic_cast<const DataHaveBuildingInfo::TradingPost*>(&building))
        item.name = TranslationString(city_mapAsset::Instance().GetProperty(post->cityId).name);
    if (const auto* mill = dynamic_cast<const DataHaveBuildingInfo::Mill*>(&building))
        item.state = mill->ItemInfos.empty() ? idleState : "收获时间:正在制作中";
    return item;
}

// Looks through the maps for one row per crop kind. `seen.insert` stands last in the condition on
// purpose: a kind is marked only when a usable row was found. If its first map has no fields of
// it, a later map can still supply the row, and further maps then add no duplicate.
std::vector<const buildingProperty*> TownItems::Fields()
{
    std::vector<const buildingProperty*> rows;
    std::set<int32_t> seen;
    for (const auto& map : BuildGridManager::Instance().FieldMaps())
        for (const auto& [kind, fields] : map->mDataCrop.mCrops)
            if (const auto* row = fields.empty() ? nullptr : buildingAsset::Instance().Find(fields.front().build_id);
                row && row->yield_res.size() >= 2 && Crops::Instance().OfKind(kind) && seen.insert(kind).second)
                rows.push_back(row);
    return rows;
}

void TownItems::Repair()
{
    const auto isLost = [](const CropData::CropInfo& field)
    {
        // A field is kept only if it has an id, its farm is still among the player's farms and its
        // row is in the table.
        if (field.id != 0 && RoleManager::Instance().mHaveHouserInfo.mCrops->Get(field.parent_id) &&
            buildingAsset::Instance().Find(field.build_id))
            return false;
        Debuge::LogError(
            fmt::format("Field {} of farm {}, row {}, is dropped", field.id, field.parent_id, field.build_id));
        return true;
    };
    // Only the fields are erased, not the kind's entry, so a kind may be left with an empty
    // vector. Fields tests for that before it reads the front.
    for (const auto& map : BuildGridManager::Instance().FieldMaps())
        for (auto& [kind, fields] : map->ChangeCrops().mCrops) std::erase_if(fields, isLost);
}
