/*
 * Lists the idle merchants of a place and shows the chosen one's portrait, load and goods. Gather
 * collects them and picks the first, and LoadItem draws the result, so Gather comes first. A press
 * on a merchant or on his goods is passed on through `chosen` and `pressed`, which leaves the
 * reaction to the window that holds the desk.
 */
#pragma once

#include "items/ItemRules.h"
#include "trade/TradeRoutes.h"
#include "ui/blocks/HeroRow.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/blocks/PanelPage.h"
#include "windows/world/MapWindows.h"

using MerchantPtr = std::shared_ptr<ZModel::MerchantData>;

/// Any list of an `itemId` with its `number`; at most so many of it.
void ShowTradeGoods(ItemGrid& grid, const auto& goods, size_t most = SIZE_MAX)
{
    // The default `most` sets no limit. With 12 goods and a limit of 8, the first 8 are shown.
    const size_t count = std::min(goods.size(), most);
    grid.SetCount(count);
    for (size_t i = 0; i < count; ++i) grid.Cell(i).Show(goods[i].itemId, goods[i].number);
}

/// The merchants who wait at a place, and what the chosen one carries. `:UIPanel/Trade/Desk`
class MerchantDesk final : public PanelPage
{
public:
    static constexpr const char* nobodyAtHome = "没有空闲的商人，可以在酒馆招募。";

    // Points to a string literal, so nothing has to free it; Gather replaces it for a site away
    // from home.
    const char* nobodyHere = nobodyAtHome;
    MerchantPtr mMerchantInfo; // the chosen one, or none
    Listeners<> chosen{this};
    Listeners<ZModel::SLGItemData> pressed{this}; // some of his goods

    /// Those at that site, or for 0 at home. The first is chosen.
    void Gather(int32_t siteId)
    {
        // Adds to the list without emptying it, so it is meant to run once for a desk.
        for (const MerchantPtr& merchant : CityManage::Instance().mMerchantInfoList)
            if (TradeRoutes::IsIdleAt(*merchant, siteId)) merchants.push_back(merchant);
        if (!merchants.empty()) mMerchantInfo = merchants.front();
        if (siteId != 0) nobodyHere = "这里没有空闲的商人，他们从领地的码头出发。";
        F_RoleGameObject.SetActive(!merchants.empty());
        F_Nobody->SetKey(merchants.empty() ? nobodyHere : "");
    }

    // Draws the merchants and the chosen one's goods, and marks the stacks of `markedItem`.
    void LoadItem(int32_t markedItem = 0)
    {
        using MapWindows::Number;
        // With no one chosen a blank merchant stands in, which empties the fields without a test
        // at each of them.
        const ZModel::MerchantData merchant = mMerchantInfo ? *mMerchantInfo : ZModel::MerchantData{};
        F_ItemBox->Refurbish(static_cast<int32_t>(merchants.size()));
        MapWindows::ShowPortrait(*F_Icon, merchant.proId);
        F_SecletNameText->SetText(merchant.name);
        F_FuZengText->SetText(
            mMerchantInfo ? Number(ItemRules::GetItemsWeight(merchant)) + "/" + Number(merchant.bearLoad) : "");
        // Kept as shown, so that a pressed cell finds the goods the player saw even if the
        // merchant's own list has changed since.
        goods = merchant.itemList;
        ShowTradeGoods(*F_ItemObj, goods);
        for (size_t i = 0; i < goods.size(); ++i) F_ItemObj->Cell(i).SetChosen(goods[i].itemId == markedItem);
    }

    void PlanRoute() const { MapWindows::Open("UIPanel/QPH/WorldMapPanel", {UseMapType::Trade, mMerchantInfo}); }

private:
    Control<SceneObject> F_RoleGameObject{this, "F_RoleGameObject"};
    Control<ZCText> F_Nobody{this, "F_Nobody"};
    List<HeroRow> F_ItemBox{this, "F_ItemBox", &MerchantDesk::ShowMerchant, &MerchantDesk::Choose};
    Control<ZCImage> F_Icon{this, "F_Icon"};
    Control<ZCText> F_SecletNameText{this, "F_SecletNameText"}, F_FuZengText{this, "F_FuZengText"};
    Control<ItemGrid> F_ItemObj{this, "F_ItemObj", &MerchantDesk::Press};

    void ShowMerchant(int32_t index, HeroRow& row)
    {
        // Compares the pointers, so the mark belongs to this very record and not to one with equal
        // contents.
        row.Show(*merchants[index]).SetChosen(merchants[index] == mMerchantInfo);
    }
    void Choose(int32_t index)
    {
        // Only changes the choice and tells the listeners; the desk looks the same until LoadItem
        // is called.
        mMerchantInfo = merchants.at(index);
        chosen();
    }
    // Hands over a copy, because a listener may call LoadItem, which overwrites `goods`.
    void Press(int32_t index) { pressed(ZModel::SLGItemData(goods.at(index))); }

    std::vector<MerchantPtr> merchants;
    std::vector<ZModel::SLGItemData> goods; // as they show
};
