/*
 * Adds to the workshop window a page on which cookbook pages are traded for dream spice. Showing
 * the page collects the offers from the recipe table and draws a row for each; a row's button asks
 * first and then sends the exchange. The server's event reloads through LoadTypeBtn. Rows and
 * buttons know their offer only by its index in the list, so the list must be filled before the
 * rows are drawn.
 */
#include "common/Colours.h"
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "config/tables/ItemTables.h"
#include "items/Bag.h"
#include "protocol/C2F_ExchangeCookbook.h"
#include "save/Holdings.h"
#include "ui/controls/GreyItem.h"
#include "ui/hover/HintText.h"
#include "windows/workshops/WorkshopPanel.h"

using ZCommonFunction::TranslationString;

/// The kitchen. Its third page sells pages of the cookbook for dream spice.
class SLGCookingPanel final : public WorkshopPanel
{
public:
    SLGCookingPanel() : WorkshopPanel(Workshops::Cooking, Workshops::Mixing) {}

private:
    struct Offer final : Row
    {
        Control<ItemCell> S_Button{this, "S_Button"};
        Control<ZCText> S_Text{this, "S_Text"};
        Control<ZCText> S_Text1{this, "S_Text1"};
        Control<ZCommonBt> S_DeiButton{this, "S_DeiButton", &SLGCookingPanel::Exchange};
    };
    List<Offer> F_ShiResItem{this, "F_ShiResItem", &SLGCookingPanel::ShowOffer};
    Control<ItemCell> F_Spice{this, "F_Spice"};
    Control<ZCText> F_XiangLiaoText{this, "F_XiangLiaoText"};

    bool AddResEvent() override
    {
        On("F2C_ExchangeCookbook", &SLGCookingPanel::LoadTypeBtn);
        // The override hides the base version, whose own events would go unheard without this
        // call.
        return WorkshopPanel::AddResEvent();
    }

    // Counts the bag anew at each call, so that the display, the button and the final check each
    // see the present number.
    static int32_t Spice() { return Holdings::InBag(Workshops::dreamSpice); }

    void ShowPage(int32_t) override
    {
        F_Spice->Show(Workshops::dreamSpice);
        F_XiangLiaoText->SetText(std::to_string(Spice()));
        // The page can be shown many times; without clearing, each showing would add the offers
        // again.
        offers.clear();
        for (const Recipe_DataProperty& row : Recipe_DataAsset::Instance().ProList)
            if (row.type == 1) offers.push_back(&row);
        // Passes the list's size, which keeps the index that ShowOffer gets within range.
        F_ShiResItem->Refurbish(static_cast<int32_t>(offers.size()));
    }
    void ShowOffer(int32_t index, Offer& row)
    {
        const Recipe_DataProperty& offer = *offers[static_cast<size_t>(index)];
        const DB_ITEMDBProperty& page = Bag::RowOf(offer.item_id);
        row.S_Button->Show(offer.item_id);
        row.S_Text->SetText(ZCommonFunction::HeroQualityColor(
            fmt::format("{}  LV:{}", TranslationString(page.S16_NAME), page.N2_RESERVED), page.N2_SOURCE));
        row.S_Text1->SetText(TranslationString("兑换需要{0}个梦幻香料", {offer.need_res}));
        const std::string lack =
            HintText::Lines{TranslationString("梦幻香料不足。"), HintText::FromWhom(Workshops::dreamSpice)};
        // An empty reason means that the button is not refused. With 5 spices an offer for 8 gets
        // the text, and one for exactly 5 does not.
        ZCommonFunction::Refuse(row.S_DeiButton.Object(), Spice() < offer.need_res ? lack : "");
    }

    void Exchange(int32_t index)
    {
        const Recipe_DataProperty& offer = *offers[static_cast<size_t>(index)];
        const DB_ITEMDBProperty& page = Bag::RowOf(offer.item_id);
        // The page's skill_id leads to the recipe that it teaches. If that is already unlocked,
        // the exchange stops here and no spice is spent. A page without such a recipe skips the
        // check.
        const Forging_DataProperty* dish = Forging_DataAsset::Instance().GetPro(page.skill_id);
        if (dish && std::ranges::count(Workshops::CraftOf(Workshops::Cooking).unlocked, dish->ID32()))
        {
            DialogManager::ShowTips("1916");
            return;
        }
        // The reference leads to the table's row, not to the entry in offers, so it holds even if
        // the page is drawn anew while the question is open.
        const auto send = [&offer]
        {
            // Counts again on confirming, since spice may have been used in the meantime; with too
            // little left nothing is sent.
            if (Spice() >= offer.need_res) ZCommonFunction::Send(C2F_ExchangeCookbook{.proId = offer.ID32()});
        };
        HintData::Ask(this, {.describe = TranslationString("确定要花费 {0}梦幻香料 兑换 {1} 吗",
                                                           {offer.need_res, TranslationString(page.S16_NAME)}),
                             .mConfirm = send});
    }

    // In the order of the rows on screen; ShowOffer and Exchange both look up their offer here by
    // row index.
    std::vector<const Recipe_DataProperty*> offers;
};
PANEL(SLGCookingPanel)
