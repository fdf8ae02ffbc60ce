/*
 * Sells prizes for fragments of four colours and shows how many of each the player holds. Tabs and
 * the prize list run through PrizeShop, which calls back into LoadMainBtn, ShowPrize and Buy. The
 * amounts come separately, in the server's reply to the request sent on opening. Colour is an
 * index from 0 to 3 shared by the sprites, hints, prices and amounts, so their orders must agree.
 */
#include "common/Requests.h"
#include "common/Sprites.h"
#include "config/tables/ItemTables.h"
#include "config/tables/UnitTables.h"
#include "engine/controls/ZCText.h"
#include "protocol/C2F_BuyWarBeas.h"
#include "protocol/C2F_WarBeasResInfo.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/hover/HoveringHintManager.h"
#include "ui/lists/List.h"
#include "windows/arena/PrizeShop.h"
#include "windows/shops/Offers.h"

/// What fragments of four colours buy: war beasts, and their skill books.
class WarBeastAwardPanel final : public PrizeShop
{
    // In the order of res1 to res4, as ByColour returns them: index 1 is the blue chip and goes
    // with res2.
    static constexpr std::array chips = {"UI2/Folder15/Chip_White", "UI2/Folder15/Chip_Blue",
                                         "UI2/Folder15/Chip_Purple", "UI2/Folder15/Chip_Orange"};
    struct Fragments final : Row
    {
        Control<ZCText> S_Text{this, "S_Text"};
        Control<ZCommonBt> S_Button{this, "S_Button"};
    };
    Children<Fragments> F_ResItem{this, "F_ResItem", &WarBeastAwardPanel::ShowFragments};

    bool AddResEvent() override
    {
        On(&WarBeastAwardPanel::TakeInfo);
        On("F2C_BuyWarBeas", &WarBeastAwardPanel::HasBought);
        return true;
    }

    bool AddAction() override
    {
        // Asks for the amounts; the base then selects the first tab and loads its prizes without
        // waiting for the reply.
        ZCommonFunction::Send(C2F_WarBeasResInfo{});
        return PrizeShop::AddAction();
    }

    // Works for a prize's row and for the server's reply alike, since both name their fields res1
    // to res4.
    static std::array<int32_t, 4> ByColour(const auto& of) { return {of.res1, of.res2, of.res3, of.res4}; }

    static ItemCell::Tooltip Hint(const char* key)
    {
        // The lambda keeps just the pointer, so the key must outlive the tooltip, as a string
        // literal does. It is translated when the hint is shown, not when it is set.
        return [key](bool isOver) { HoveringHintManager::Instance().OnHoveringHintTextble(isOver, Offers::Say(key)); };
    }

    void LoadMainBtn() override
    {
        // Replaced before the refresh, since ShowPrize and Buy index into prizes by row.
        prizes = warbeastawardAsset::Instance().GetList(Tab());
        F_ShopItem->Refurbish(static_cast<int32_t>(prizes.size()));
    }

    void ShowPrize(int32_t index, Prize& row) override
    {
        constexpr int32_t lastOfBeasts = 4;
        const warbeastawardProperty& prize = *prizes[index];
        row.Show(prize.itemid, prize.name, "", "");
        const auto prices = ByColour(prize);
        // The row has room for one price, so the last positive colour wins. Prices of 0, 30, 0, 0
        // show the blue chip and 30; if none is positive, the price text stays empty.
        for (size_t colour = 0; colour < prices.size(); ++colour)
        {
            if (prices[colour] <= 0) continue;
            ZCommonFunction::SwitchSprite(*row.S_TypeImage, chips[colour]);
            row.S_XianJiaText->SetText(std::to_string(prices[colour]));
        }
        // Types up to 4 are beasts. Their item is an egg whose skill_id leads to the beast, and
        // the beast's icon replaces the item's picture set above. Other types keep the ordinary
        // cell.
        if (prize.type > lastOfBeasts) return;
        const auto& egg = DB_ITEMDBAsset::Instance().GetProperty(prize.itemid);
        row.S_HeadImage
            ->ShowPicture(fmt::format("UI2/Item/{}", Battle_BeastAsset::Instance().GetProperty(egg.skill_id).icon))
            .SetTooltip(Hint("兑换后可获得相应战兽。"));
    }

    void Buy(int32_t index) override
    {
        // The request carries the id of the prize's table row, not its item id or its place in the
        // list.
        AskWhether(this, Offers::Say("确定要兑换此奖励吗？"), C2F_BuyWarBeas{.proId = prizes[index]->ID32()});
    }

    void TakeInfo(const F2C_WarBeasResInfo& reply)
    {
        held = ByColour(reply);
        F_ResItem->Refurbish(static_cast<int32_t>(held.size()));
    }

    void ShowFragments(int32_t colour, Fragments& row)
    {
        constexpr std::array hints = {"当前拥有白色碎片数量。", "当前拥有蓝色碎片数量。", "当前拥有紫色碎片数量。",
                                      "当前拥有橙色碎片数量。"};
        row.S_Text->SetText(std::to_string(held[colour]));
        row.S_Button->setSpriteName(chips[colour]);
        row.S_Button->onHovering.Set(this, Hint(hints[colour]));
    }

    void HasBought() { Offers::Tip("兑换成功"); }

    std::array<int32_t, 4> held{};
    warbeastawardAsset::Rows prizes;
};
PANEL(WarBeastAwardPanel)
