/*
 * Draws one row of the activity table as a card that its owner completes step by step. Show comes
 * first, since it empties the price and period and hides the second button; the other methods then
 * fill in what this offer needs. Show returns the row so that the caller can pass it on to the
 * price or pack methods without another lookup.
 */
#pragma once

#include "config/tables/ActivityTables.h"
#include "engine/controls/ZCText.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/blocks/PanelPage.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/main/Hud.h"
#include "windows/shops/Offers.h"

/// One offer of the welfare table: its name, its words, its items, its price and a button. `:UIPanel/Welfare/Offer`
class OfferCard final : public PanelPage
{
public:
    /// Begins afresh, without price and buttons.
    const ActivityDataProperty& Show(int32_t rowId, std::string description)
    {
        const ActivityDataProperty& row = ActivityDataAsset::Instance().GetProperty(rowId);
        S_Name->SetKey(row.name);
        // Hides the parent object along with the text when there is no description. The test has
        // to come before the next line, which moves the string away.
        S_GetText4.Object().Parent()->SetActive(!description.empty());
        S_GetText4->SetText(std::move(description));
        S_Items->Show(row.task_awarde);
        S_PritText->SetText("");
        S_EndTimeText->SetText("");
        S_GetButton2.SetActive(false);
        return row;
    }
    void ShowPrice(const ActivityDataProperty& row)
    {
        S_PritText->SetText(Offers::Say(Hud::HasOffers() ? "价格：{0}点数" : "价格：{0}点数或贝壳", {row.money}));
    }
    // Fills the same grid as Show does, so it has to come after Show to have the last word.
    void ShowAsPack(const ActivityDataProperty& row) { Offers::ShowPack(*S_Items, row.task_awarde); }
    void ShowPeriod(int64_t start, int64_t end) { S_EndTimeText->SetText(Offers::Period(start, end)); }

    void SetButton(const char* label, std::function<void()> act) { Set(*S_GetButton, label, std::move(act)); }
    void SetSecondButton(const char* label, std::function<void()> act) { Set(*S_GetButton2, label, std::move(act)); }

private:
    void Set(ZCommonBt& button, const char* label, std::function<void()> act)
    {
        button.Object().SetActive(true);
        button.setName(Offers::Say(label));
        // The action moves into the handler, which drops the button argument. It must not be
        // empty: calling an empty std::function throws.
        button.nBtEvent.Set(this, [act = std::move(act)](ZCommonBt*) { act(); });
    }

    Control<ZCText> S_Name{this, "S_Name"}, S_GetText4{this, "S_GetText4"};
    Control<ZCText> S_PritText{this, "S_PritText"}, S_EndTimeText{this, "S_EndTimeText"};
    Control<ItemGrid> S_Items{this, "S_Items"};
    Control<ZCommonBt> S_GetButton{this, "S_GetButton"}, S_GetButton2{this, "S_GetButton2"};
};
