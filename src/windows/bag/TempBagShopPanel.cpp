/*
 * Lets the player pick a bag item that answers another window's question, and lists shop goods
 * that would serve as well. TempData carries the question: which kinds fit, how many are needed
 * and which callbacks take the answer. Pick remembers an item by its id, and HandBack looks it up
 * again, checks the number, closes the window and calls back. Events about the bag or a purchase
 * reload the bag's list, so something just bought can be picked at once.
 */
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/Texts.h"
#include "config/tables/ShopTables.h"
#include "framework/window/SceneManager.h"
#include "records/online/CityManage.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/bag/BagCells.h"
#include "windows/bag/ItemActions.h"

/// Asks for an item of certain kinds from the bag, and offers those of the shop beside it. Takes the TempBagNeedData.
class TempBagShopPanel final : public HotfixComponent
{
    struct Offer final : Row
    {
        Control<ItemCell> S_Button{this, "S_Button"};
        Control<ZCText> S_Text{this, "S_Text"};
        Control<ZCommonBt> S_BuyButton{this, "S_BuyButton", &TempBagShopPanel::Buy};
    };
    Control<ZCText> F_BagText{this, "F_BagText"};
    ScrollList<ItemCell> F_ItemObj{this, "F_ItemObj", &TempBagShopPanel::ShowItem, &TempBagShopPanel::Pick};
    List<Offer> F_ShopObj{this, "F_ShopObj", &TempBagShopPanel::ShowOffer};
    Control<ZCommonBt> F_ShopButton{this, "F_ShopButton", &TempBagShopPanel::OpenShop};
    Control<ZCommonBt> F_YesButton{this, "F_YesButton", &TempBagShopPanel::Confirm};

    bool OnInit(const Args& args) override
    {
        // Without its data the window closes itself and OnInit returns false, as the methods below
        // use TempData unchecked.
        if (args.Is<std::shared_ptr<const TempBagNeedData>>(0))
            TempData = args.Get<std::shared_ptr<const TempBagNeedData>>(0);
        else
            CloseMySelf();
        return TempData != nullptr;
    }
    bool AddResEvent() override
    {
        for (const char* event :
             {"F2C_ShopGiveItem", " M2C_InformFiefBagItemData", " G2C_DeleteFeifBag", " G2C_FiefChangeBag"})
            On(event, &TempBagShopPanel::LoadItem);
        return true;
    }
    bool AddAction() override
    {
        F_ShopButton.SetActive(ItemActions::HasCompany());
        // The number is mentioned only when more than one is needed.
        if (TempData->needNum > 1)
            F_BagText->SetText(ZCommonFunction::TranslationString("背包（需要{0}个）", {TempData->needNum}));
        LoadItem();
        LoadShop();
        return true;
    }

    // ---- The bag

    void LoadItem()
    {
        const auto fits = [this](const DB_ITEMDBProperty& row)
        { return std::ranges::count(TempData->bagDatas, row.temp_bag_type) > 0; };
        cells.Set(*F_ItemObj, Bag::Where(fits), 18);
    }
    void ShowItem(int32_t index, ItemCell& cell) { cells.Fill(index, cell, pickedId); }

    void Pick(int32_t index)
    {
        const BagItem* item = cells.At(index);
        if (!item) return;
        // A box is not picked as the answer: it gets the menu to use or discard it, and the
        // earlier pick stands.
        if (Bag::RowOf(item->itemId).is_box == 1) return ItemActions::ShowShortMenu(this, *item);
        pickedId = item->id;
        // Each cell is filled with `pickedId`, so they are redrawn once it has changed.
        F_ItemObj->ReplaceAll();
        if (TempData->isBar && item->num >= 2)
            UseItemBarData::Ask(this, {item->num, [this](int32_t count) { HandBack(count); }});
    }
    void Confirm() { HandBack(TempData->needNum); }

    void HandBack(int32_t count)
    {
        const auto picked = CityManage::Instance().GetItemble(pickedId); // it may have left the bag meanwhile
        // The stack must cover both the number chosen and the number needed. With 5 needed, 3
        // chosen and 4 in the stack, 4 is less than 5 and only a tip appears, with the window left
        // open.
        if (!picked || picked->num < std::max(count, TempData->needNum))
        {
            DialogManager::ShowTips(picked ? "1697" : "1921");
            return;
        }
        // It closes first, because the answer may ask for the next item.
        const auto question = TempData;
        // `question` keeps the data and its callbacks alive past the closing, so nothing below
        // reads a member of the window.
        CloseMySelf();
        // The first callback gets the id of the item's kind, the second the id of this very stack.
        CallIfSet(question->mAction, picked->itemId, count);
        CallIfSet(question->mActionble, picked->id, count);
    }

    // ---- The shop

    void LoadShop()
    {
        // Appends to `offers` without clearing it, so it should run once per window. Rows whose
        // `show` is 1 are left out.
        for (const SLGShopDataProperty& row : SLGShopDataAsset::Instance().ProList)
            if (row.show != 1 && std::ranges::count(TempData->shopDatas, Bag::RowOf(row.item_id).temp_bag_type))
                offers.push_back(&row);
        // At least 6 rows are drawn: 2 offers give 6 rows, of which 4 are blank. ShowOffer
        // therefore has to cope with positions past the end of `offers`.
        F_ShopObj->Refurbish(std::max(6, static_cast<int32_t>(offers.size())));
    }
    void ShowOffer(int32_t index, Offer& row)
    {
        using ZCommonFunction::TranslationString;
        const SLGShopDataProperty* offer = index < std::ssize(offers) ? offers[static_cast<size_t>(index)] : nullptr;
        row.S_Button->Show(offer ? offer->item_id : 0);
        row.S_Text->SetText(offer ? TranslationString(Bag::RowOf(offer->item_id).S16_NAME) + "\n" +
                                        TranslationString("{0}点券", {offer->price})
                                  : "");
        // A blank row hides its button, which keeps Buy to positions that have an offer.
        row.S_BuyButton.SetActive(offer != nullptr);
    }
    void Buy(int32_t index)
    {
        SceneManager::Instance().ShowWindos("UIPanel/QPH/SLGShopBuyPanel", WT_NoClose,
                                            {offers.at(static_cast<size_t>(index))->ID32()});
    }
    void OpenShop() { SceneManager::Instance().ShowWindos("UIPanel/QPH/SLGShopPanel", WT_NoClose); }

    std::shared_ptr<const TempBagNeedData> TempData;
    BagCells cells;
    // Points into the shop's table and owns nothing.
    std::vector<const SLGShopDataProperty*> offers;
    int64_t pickedId = 0;
};
PANEL(TempBagShopPanel)
