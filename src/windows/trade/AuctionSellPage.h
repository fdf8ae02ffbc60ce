/*
 * Lets the player choose something from his bag, set a price and a time and ask the server to put
 * it up for auction, and shows and withdraws the lots he already has. The tab decides which of two
 * lists is visible: bag items filtered by class, or cards made from the server's reply. A pressed
 * item goes through Choose, which settles the count, to Pick, which fills the form that PutUp
 * checks and sends. Enter asks for the lots while no reply is stored, and TakeOwnLots has to be
 * handed that reply.
 */
#pragma once

#include "engine/controls/ZCDropdown.h"
#include "engine/controls/ZCInputField.h"
#include "protocol/C2F_AuctionItem.h"
#include "protocol/C2F_MyAuctionItemList.h"
#include "protocol/C2F_StopCellAuctionItem.h"
#include "trade/MarketRules.h"
#include "ui/blocks/PanelPage.h"
#include "ui/blocks/TabRow.h"
#include "windows/NumberIn.h"
#include "windows/shops/Offers.h"
#include "windows/trade/LotCard.h"

/// The auction house's page of what the player may sell, and of the lots that he has.
class AuctionSellPage final : public PanelPage
{
public:
    void Enter()
    {
        using MapWindows::Say;
        if (!MyTemp) ZCommonFunction::Send(C2F_MyAuctionItemList{});
        if (F_ShiXiangDropdown->Options().empty())
            F_ShiXiangDropdown->SetOptions({Say("{0}小时", {12}), Say("{0}小时", {24}), Say("{0}小时", {48})});
        Pick(std::nullopt);
        ShowTab();
    }
    void TakeOwnLots(F2C_MyAuctionItemList reply)
    {
        // Stored even when another tab is open; ShowTab then redraws the visible list, and turning
        // to the lots later reads what was kept.
        MyTemp = std::move(reply);
        ShowTab();
    }
    void ShowTimesLeft()
    {
        for (LotCard* card : F_MyShopItem->Values()) card->ShowTimeLeft();
    }

private:
    // The lots' tab comes right after the last index of `classes` in BelongsTo, so ShowTab must
    // keep it away from ShowItems.
    static constexpr int32_t ownLotsTab = 5, inLine = 8;

    Control<TabRow> F_OwnItemTypeBtn{this, "F_OwnItemTypeBtn", &AuctionSellPage::TurnTo};
    ScrollList<ItemCell> F_OwnScrollView{this, "F_OwnScrollView", &AuctionSellPage::ShowCell, &AuctionSellPage::Choose};
    Control<SceneObject> F_MyScrollView{this, "F_MyScrollView"};
    List<LotCard> F_MyShopItem{this, "F_MyShopItem", &AuctionSellPage::ShowOwnLot};
    Control<ItemCell> F_OwnHeadImage{this, "F_OwnHeadImage"};
    Control<ZCText> F_ItemNameText{this, "F_ItemNameText"};
    Control<ZCText> F_BaoGangText{this, "F_BaoGangText"}, F_XieLiText{this, "F_XieLiText"}; // fee and commission
    Control<ZCInputField> F_JiaGeInputField{this, "F_JiaGeInputField"};
    Control<ZCDropdown> F_ShiXiangDropdown{this, "F_ShiXiangDropdown"};
    Control<ZCommonBt> F_StartBuyButton{this, "F_StartBuyButton", &AuctionSellPage::PutUp};

    static const DB_ITEMDBProperty& RowOf(int32_t itemId) { return DB_ITEMDBAsset::Instance().GetProperty(itemId); }
    // An item is offered when it is unbound, its row has `is_sell` 0 and its class is listed for
    // the tab. Tab 4 has an empty list and so shows nothing.
    static bool BelongsTo(int32_t tab, const BagItem& item)
    {
        static const std::vector<int> classes[] = {
            {ItemClass::HeroEquip, ItemClass::SoldierEquip},
            {ItemClass::SkillBook},
            {ItemClass::BeastGoods, ItemClass::Food, ItemClass::Recipe, ItemClass::Rune},
            {ItemClass::Other},
            {}};
        const DB_ITEMDBProperty& row = RowOf(item.itemId);
        return item.bangDing == 0 && row.is_sell == 0 && std::ranges::count(classes[tab], row.N2_WEIGHT) > 0;
    }

    void TurnTo()
    {
        F_OwnScrollView->SelectGroup(0, true);
        ShowTab();
    }
    void ShowTab()
    {
        const bool showsLots = F_OwnItemTypeBtn->Index() == ownLotsTab;
        F_OwnScrollView->Object().SetActive(!showsLots);
        F_MyScrollView.SetActive(showsLots);
        showsLots ? ShowOwnLots() : ShowItems();
    }

    void ShowItems()
    {
        items.clear();
        for (const auto& item : CityManage::Instance().feifBagItemList)
            if (BelongsTo(F_OwnItemTypeBtn->Index(), *item)) items.push_back(*item);
        // Rounds up to full lines and keeps at least four: 9 items need 2 lines but get 32 cells,
        // 33 items need 5 lines and get 40. ShowCell leaves the surplus cells cleared.
        const int32_t lines = (static_cast<int32_t>(items.size()) + inLine - 1) / inLine;
        F_OwnScrollView->SetGroup(inLine).Renew(std::max(4, lines) * inLine);
    }
    void ShowCell(int32_t index, ItemCell& cell)
    {
        cell.Clear();
        if (index < std::ssize(items)) LotCard::ShowItem(cell, items[index]);
    }
    void Choose(int32_t index)
    {
        constexpr int32_t warehouseLot = 100;
        // A copy, because the dialog may call `pick` after `items` has been rebuilt.
        const BagItem item = items.at(index);
        const auto pick = [this, item](int32_t count)
        {
            BagItem part = item;
            part.num = count;
            Pick(part);
        };
        // Warehouse goods go up in lots of exactly 100, so a smaller stack is refused. A single
        // item needs no question about the count.
        if (RowOf(item.itemId).N2_WEIGHT == LotCard::warehouseGoods)
            item.num < warehouseLot ? MapWindows::Tip(MapWindows::Say("1854", {warehouseLot})) : pick(warehouseLot);
        else if (item.num == 1)
            pick(1);
        else
            UseItemBarData::Ask(this, {.numble = item.num, .mAction = pick});
    }

    // None empties the form. The price is cleared in both cases, so that one typed for the
    // previous item can't be sent with the next.
    void Pick(std::optional<BagItem> item)
    {
        using namespace MapWindows;
        picked = std::move(item);
        F_JiaGeInputField->SetText("");
        F_ItemNameText->SetText(picked ? LotCard::NameOf(*picked) : "");
        F_XieLiText->SetText(picked ? Number(MarketRules::commission) + "%" : "");
        F_BaoGangText->SetText(picked ? Number(MarketRules::listingFee) + Say("1964") : "");
        F_OwnHeadImage->Clear();
        if (picked) LotCard::ShowItem(*F_OwnHeadImage, *picked);
    }
    void PutUp()
    {
        using namespace MapWindows;
        const int32_t price = NumberIn(F_JiaGeInputField->Text()).value_or(0);
        // This comes before the checks below because they read `picked`. A price that is no number
        // has become 0 and fails the test for less than 1; gold equal to the fee is enough.
        if (!picked) return Tip("1921");
        if (RowOf(picked->itemId).is_sell == 1) return Tip("1773");
        if (price < 1) return Tip("1774");
        if (Me().gold < MarketRules::listingFee) return Tip("142");
        if (!MarketRules::MayTradeLots(Me())) return Tip("VIP等级达到VIP1以后才可出售物品");
        ZCommonFunction::Send(C2F_AuctionItem{.id = picked->id,
                                              .num = picked->num,
                                              .price = price,
                                              .timeIndex = F_ShiXiangDropdown->Value(),
                                              .itemId = picked->itemId});
    }

    int32_t OwnLotCount() const { return MyTemp ? static_cast<int32_t>(MyTemp->datas.size()) : 0; }
    // Rounds up to an even number of places, six at least: 3 lots give 6 cards, 7 give 8. Those
    // past the last lot are shown empty.
    void ShowOwnLots() { F_MyShopItem->Refurbish(std::max(6, (OwnLotCount() + 1) / 2 * 2)); }
    void ShowOwnLot(int32_t index, LotCard& card)
    {
        const ZModel::AuctionData* lot = index < OwnLotCount() ? &MyTemp->datas[index] : nullptr;
        card.Show(lot, "贝壳");
        if (!lot) return;
        if (RowOf(lot->itemId).N1_STDMODE >= 1) card.S_NumText->SetText("");
        // The handler owns a copy of the lot, since a later reply replaces the list that `lot`
        // points into.
        card.S_BuyButton->nBtEvent.Set(this, [this, own = *lot](ZCommonBt*) { Withdraw(own); });
    }
    void Withdraw(const ZModel::AuctionData& lot)
    {
        // Another one may have been sold as he pressed.
        AskWhether(this, Bag::Named(LotCard::ItemIn(lot)) + "\n" + MapWindows::Say("1965"),
                   C2F_StopCellAuctionItem{.id = lot.id});
    }

    // None until the first reply, which differs from a reply without lots: only the former makes
    // Enter ask again.
    std::optional<F2C_MyAuctionItemList> MyTemp;
    // Copies in the order of the cells, so that a cell's index finds its item.
    std::vector<BagItem> items;
    std::optional<BagItem> picked; // with the count to sell
};
