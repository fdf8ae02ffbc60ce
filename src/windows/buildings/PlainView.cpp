#include "city/construction/Construction.h"
#include "city/kinds/HouseRules.h"
#include "common/DialogManager.h"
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

void PlainView::Fill()
{
    const bool takesOfferings = row->panel_type == Service && row->sacrifice == 1;
    F_BagBtn.SetActive(row->panel_type == Warehouse);
    F_SacrificeBtn.SetActive(takesOfferings);
    F_SacrificeText.SetActive(takesOfferings);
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
    if (row->worker_des.empty()) F_Hint->SetText(HouseRules::WhoWants(*row));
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
    if (building) AddWorkers(building->workers, row->need_worker);
    ShowNeed();
}

void PlainView::AddRange()
{
    if (row->grid_count >= 1) AddFact("26", std::to_string(row->grid_count) + TranslationString("27"));
}

void PlainView::AddStock()
{
    const auto& stocks = RoleManager::Instance().mDataSceneRes->mResItems;
    if (!stocks.contains(point->id)) return;
    const auto& stock = stocks.at(point->id);
    AddFact("1191", fmt::format("{} {}", TranslationString(itemAsset::Instance().GetProperty(stock.itemId).name),
                                stock.numble < 0 ? "~" : std::to_string(stock.numble)));
}

void PlainView::OpenBag() { SceneManager::Instance().ShowWindos("UIPanel/QPH/MainBagPanel", WT_Back); }

void PlainView::Sacrifice()
{
    constexpr int32_t inShop = 137;
    if (ShopCommodities::IsUnlock(inShop))
        SceneManager::Instance().ShowWindos("UIPanel/QPH/FeteItemPanel", WT_NoClose);
    else if (const auto* offer = ShopDataAsset::Instance().Find(inShop))
        DialogManager::ShowTips("1312", {TranslationString(offer->name)});
}
