#pragma once

#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "ui/blocks/ItemCell.h"
#include "ui/blocks/TabRow.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"
#include "windows/shops/Offers.h"

/// A shop in which the points of a contest buy prizes. Its layout derives from `Contests/PrizeShop`.
class PrizeShop : public HotfixComponent
{
protected:
    struct Prize final : Row
    {
        Control<ItemCell> S_HeadImage{this, "S_HeadImage"};
        Control<ZCText> S_NameText{this, "S_NameText"}, S_YangJiaText{this, "S_YangJiaText"},
            S_XianJiaText{this, "S_XianJiaText"};
        Control<ZCImage> S_TypeImage{this, "S_TypeImage"};
        Control<ZCommonBt> S_BuyButton{this, "S_BuyButton", &PrizeShop::Buy};

        void Show(int32_t itemId, const std::string& nameKey, std::string note, std::string price)
        {
            S_HeadImage->Show(itemId);
            S_NameText->SetKey(nameKey);
            S_YangJiaText->SetText(std::move(note));
            S_XianJiaText->SetText(std::move(price));
        }
    };

    virtual void ShowPrize(int32_t index, Prize& row) = 0;
    virtual void Buy(int32_t index) = 0;
    /// The prizes of the chosen tab, and what the player has to pay with.
    virtual void LoadMainBtn() = 0;

    bool AddAction() override
    {
        F_MainBtnType->Select(0);
        LoadMainBtn();
        return true;
    }

    /// Reads the message that the shop is opened with; without one the shop closes.
    template <class Info>
    bool Needs(const Args& args, size_t index, Info& info)
    {
        if (args.Count() <= index) return GiveUp();
        info = *args.Get<SharedMessage>(index).Get<Info>();
        return true;
    }

    /// From 1, as the tables count.
    int32_t Tab() const { return F_MainBtnType->Index() + 1; }

    Control<TabRow> F_MainBtnType{this, "F_MainBtnType", &PrizeShop::LoadMainBtn};
    List<Prize> F_ShopItem{this, "F_ShopItem", &PrizeShop::ShowPrize};
    Control<ZCText> F_Text1{this, "F_Text1"};
};
