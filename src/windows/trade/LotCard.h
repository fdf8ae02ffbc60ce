/*
 * Draws one auction lot with its picture, name, price, count and time left, or clears the card
 * when there is none. Show remembers the end time, and ShowTimeLeft can then be called repeatedly
 * to update the clock without the lot. The static helpers turn a lot into an item and draw items
 * in the same way outside a card.
 */
#pragma once

#include "config/tables/ItemTables.h"
#include "items/Bag.h"
#include "protocol/AuctionData.h"
#include "ui/blocks/ItemCell.h"
#include "ui/hover/HoveringHintManager.h"
#include "windows/world/MapWindows.h"

/// A lot of the auction house, or a place for one. `:UIPanel/Trade/Lot`
class LotCard : public Row
{
public:
    static constexpr int32_t warehouseGoods = 1020; // a class of items

    static BagItem ItemIn(const ZModel::AuctionData& lot)
    {
        // A lot that carries no item of its own gets a plain one with full durability, 100 of 100.
        return lot.item.value_or(BagItem{.itemId = lot.itemId, .currDura = 100, .maxDura = 100, .num = lot.number});
    }
    /// Without its count.
    static std::string NameOf(BagItem item)
    {
        item.num = 1;
        return ZCommonFunction::HeroQualityColor(Bag::Named(item), Bag::RowOf(item.itemId).N2_SOURCE);
    }
    /// Warehouse goods have pictures of their own, and only their name as a tooltip.
    static void ShowItem(ItemCell& cell, const BagItem& item)
    {
        const DB_ITEMDBProperty& row = DB_ITEMDBAsset::Instance().GetProperty(item.itemId);
        if (row.N2_WEIGHT != warehouseGoods)
            cell.Show(item);
        else
            cell.ShowPicture("UI2/Warehouse/" + row.N4_LOOKS, row.N2_SOURCE)
                .SetTooltip([name = MapWindows::Say(row.S16_NAME)](bool isOver)
                            { HoveringHintManager::Instance().OnHoveringHintTextble(isOver, name); });
        // Set after either kind of picture, so that both follow one rule: a count of 1 shows
        // nothing, 12 shows "12".
        cell.SetCount(item.num >= 2 ? MapWindows::Number(item.num) : "");
    }

    /// None empties it. `currency` is a key.
    void Show(const ZModel::AuctionData* lot, const char* currency)
    {
        using namespace MapWindows;
        // Must be set before ShowTimeLeft, which reads it; 0 marks an empty card.
        endTime = lot ? lot->endTime : 0;
        S_BuyButton.SetActive(lot);
        S_HeadImage.SetActive(lot);
        S_NameText->SetText(lot ? NameOf(ItemIn(*lot)) : "");
        S_YangJiaText->SetText(lot ? Words::Labelled("226", lot->price) : "");
        S_HuoBiText2->SetText(lot ? Say(currency) : "");
        S_NumText->SetText(lot ? Number(lot->number) : "");
        // ShowTimeLeft writes nothing for an empty card, so the previous lot's time has to be
        // cleared here.
        S_XianJiaText->SetText("");
        if (!lot) return ShowTimeLeft();
        BagItem one = ItemIn(*lot);
        one.num = 1; // the count stands beside it
        ShowItem(*S_HeadImage, one);
        ShowTimeLeft();
    }
    void ShowTimeLeft()
    {
        if (endTime == 0) return;
        const int64_t left = endTime - ZCommonFunction::GetNetworkTime();
        // Exactly 0 left still shows as a time; the text for a finished lot begins below 0.
        S_XianJiaText->SetText(left < 0 ? MapWindows::Say("1968") : ZCommonFunction::GetTimeString(left, 4));
    }

    Control<ItemCell> S_HeadImage{this, "S_HeadImage"};
    Control<ZCText> S_NameText{this, "S_NameText"}, S_NumText{this, "S_NumText"};
    Control<ZCText> S_YangJiaText{this, "S_YangJiaText"}, S_HuoBiText2{this, "S_HuoBiText2"}; // price and currency
    Control<ZCText> S_XianJiaText{this, "S_XianJiaText"};                                     // the time left
    Control<ZCommonBt> S_BuyButton{this, "S_BuyButton"};

private:
    int64_t endTime = 0;
};
