/*
 * Describes buildings by their panel type: services with staff and range, warehouses with room,
 * walls with strength, and the rest as ornaments. Fill sets the common buttons and texts first,
 * and then one method per type adds its facts or replaces the hint. For farms, Crops feeds both
 * HarvestTimes, which lists each field's ripening, and Stage, which gives the longest wait. Two
 * buttons lead on to the bag and to the offerings.
 */
#include "city/buildings/Plots.h"
#include "city/construction/Construction.h"
#include "city/kinds/FarmRules.h"
#include "city/kinds/HouseRules.h"
#include "city/works/Collecting.h"
#include "common/DialogManager.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "config/tables/ItemTables.h"
#include "config/tables/ShopTables.h"
#include "framework/window/SceneManager.h"
#include "records/saves/Map.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"
#include "trade/ShopCommodities.h"
#include "windows/buildings/Views.h"

using ZCommonFunction::TranslationString;

namespace
{
int64_t SecondsToRipe(const buildingProperty& field)
{
    // Never below zero: a field ripe at 500 gives 0 when the clock stands at 620, so ripe fields
    // all look alike to the callers.
    return std::max<int64_t>(0, Collecting::RipeAt(field) - ZCommonFunction::GetNetworkTime());
}
} // namespace

void PlainView::Fill()
{
    // The sacrifice flag counts only for services; both the button and its text depend on it.
    const bool takesOfferings = row->panel_type == Service && row->sacrifice == 1;
    F_BagBtn.SetActive(row->panel_type == Warehouse);
    F_SacrificeBtn.SetActive(takesOfferings);
    F_SacrificeText.SetActive(takesOfferings);
    // This must come before the switch, since ServerTypeBuild may replace the hint.
    F_Hint->SetKey(row->worker_des);
    F_NeedDes->SetText(Construction::AboutOf(*row));

    // clang-format off
    switch (row->panel_type)
    {
    case Service:   return ServerTypeBuild();
    case Warehouse: return WarehouseTypeBuild();
    case Wall:      return CityWallBuild();
    default:        return BeautifyBuild();
    }
    // clang-format on
}

void PlainView::ServerTypeBuild()
{
    AddStaff();
    AddRange();
    AddBeauty();
    // Only a row without its own text gets a computed one: harvest times for a farm, otherwise
    // those who want the service.
    if (row->worker_des.empty()) F_Hint->SetText(Plots::IsFarm(*row) ? HarvestTimes() : HouseRules::WhoWants(*row));
}

std::vector<const buildingProperty*> PlainView::Crops() const
{
    // The cast gives null for no building or one of another type, and the list is then empty.
    // Stage is 0 and HarvestTimes has no entries in that case.
    const auto farm = std::dynamic_pointer_cast<DataHaveBuildingInfo::Crop>(building);
    return farm ? FarmRules(*farm).Crops() : std::vector<const buildingProperty*>{};
}

int32_t PlainView::Stage() const
{
    int64_t last = 0;
    // The slowest field decides: waits of 0, 40 and 90 seconds give 90. The value falls as time
    // passes and reaches 0 when all are ripe.
    for (const buildingProperty* field : Crops()) last = std::max(last, SecondsToRipe(*field));
    return static_cast<int32_t>(last);
}

std::string PlainView::HarvestTimes() const
{
    std::vector<std::string> times;
    for (const buildingProperty* field : Crops())
    {
        // A field is named after the first thing it yields; at() throws if its row yields nothing.
        const std::string crop = TranslationString(itemAsset::Instance().GetProperty(field->yield_res.at(0)).name);
        const int64_t left = SecondsToRipe(*field);
        times.push_back(left > 0 ? TranslationString("{0}：{1}后成熟", {crop, ZCommonFunction::GetTimeShowStr(left)})
                                 : TranslationString("{0}：已成熟", {crop}));
    }
    return ZCommonFunction::Listed(times);
}

void PlainView::BeautifyBuild()
{
    AddRange();
    AddBeauty();
    AddStock();
}

void PlainView::WarehouseTypeBuild()
{
    AddStaff();
    AddFact("51", std::to_string(OwnedBuildings::roomOfWarehouse) + TranslationString("52"));
    AddFact("53",
            std::to_string(RoleManager::Instance().mHaveHouserInfo.GetWarehouseCount()) + TranslationString("54"));
}

void PlainView::CityWallBuild() { AddFact("55", fmt::format("+{}", row->wall_hp)); }

void PlainView::AddStaff()
{
    // Workers need a real building, but what is lacking is shown without one too.
    if (building) AddWorkers(building->workers, row->need_worker);
    ShowNeed();
}

void PlainView::AddRange()
{
    // A row with no grid_count has no range worth telling.
    if (row->grid_count >= 1) AddFact("26", std::to_string(row->grid_count) + TranslationString("27"));
}

void PlainView::AddStock()
{
    const auto& stocks = RoleManager::Instance().mDataSceneRes->mResItems;
    // Most of what follows relies on this check, because at() throws for an unknown id.
    if (!stocks.contains(point->id)) return;
    const auto& stock = stocks.at(point->id);
    // A negative number is not printed as such; a tilde takes its place.
    AddFact("1191", fmt::format("{} {}", TranslationString(itemAsset::Instance().GetProperty(stock.itemId).name),
                                stock.numble < 0 ? "~" : std::to_string(stock.numble)));
}

void PlainView::OpenBag() { SceneManager::Instance().ShowWindos("UIPanel/QPH/MainBagPanel", WT_Back); }

void PlainView::Sacrifice()
{
    constexpr int32_t inShop = 137;
    // The offerings open only once this shop entry is unlocked. Until then a tip names the entry,
    // and if the shop table has no such row, nothing happens.
    if (ShopCommodities::IsUnlock(inShop))
        SceneManager::Instance().ShowWindos("UIPanel/QPH/FeteItemPanel", WT_NoClose);
    else if (const auto* offer = ShopDataAsset::Instance().Find(inShop))
        DialogManager::ShowTips("1312", {TranslationString(offer->name)});
}
