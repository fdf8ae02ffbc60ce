#pragma once

#include "config/tables/ShopTables.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCInputField.h"
#include "engine/controls/ZCText.h"
#include "ui/blocks/PanelPage.h"
#include "ui/controls/ZCommonBt.h"

/// Over the crystal shop: how many of a good to buy or to use, or of a gift pack.
class ShopCountPage final : public PanelPage
{
public:
    /// To use those that the player owns; to buy some when he has none.
    void TunedUpTempPlane(const ShopDataProperty& row, int32_t owned);
    void TunedUpGiftTempPlane(const ShopDataProperty& row);
    void Hide();

    static std::string PictureOf(const ShopDataProperty& row);
    /// Red when he has fewer.
    static std::string PriceText(int64_t crystals);
    static std::string AmountOf(const ShopDataProperty& row)
    {
        return row.item_id == 0 ? "" : fmt::format("+{}", row.numble);
    }

private:
    void Open(const ShopDataProperty& row, int32_t owned, bool isGiftPack);
    void SetCount(int64_t count);
    void OnTyped(const std::string& text);
    void Add() { SetCount(int64_t{Tunednumble} + 1); }
    void Take() { SetCount(int64_t{Tunednumble} - 1); }
    void Confirm();
    int64_t Price() const { return int64_t{Tunednumble} * Tunedshop->crystal; }

    Control<ZCImage> F_SoldierButton{this, "F_SoldierButton"}, F_ObjImage{this, "F_ObjImage"};
    Control<ZCText> F_NameText{this, "F_NameText"}, F_InputText{this, "F_InputText"}, F_NeetText{this, "F_NeetText"};
    Control<ZCText> F_NumText{this, "F_NumText"}, F_CNumText{this, "F_CNumText"};
    Control<ZCInputField> F_SoldierInputField{this, "F_SoldierInputField", &ShopCountPage::OnTyped};
    Control<ZCommonBt> F_AddButton{this, "F_AddButton", &ShopCountPage::Add};
    Control<ZCommonBt> F_MinusButton{this, "F_MinusButton", &ShopCountPage::Take};
    Control<ZCommonBt> F_ConfirmButton{this, "F_ConfirmButton", &ShopCountPage::Confirm};
    Control<ZCommonBt> F_BgButton{this, "F_BgButton", &ShopCountPage::Hide};
    Control<ZCommonBt> F_ObjImageBackBtn{this, "F_ObjImageBackBtn", &ShopCountPage::Hide};

    const ShopDataProperty* Tunedshop = nullptr;
    int32_t Tunednumble = 1, Tunednumblenum = 0; // chosen, and owned
    bool isPack = false;
};
