/*
 * Shows the player's cards under tabs for browsing, merging and selling, and doubles as a picker
 * when it is opened with an action. Tabs, the cancel button and server events lead to Rebuild,
 * which filters the held cards into `cards`, drops the marks and empties the merge page. Presses
 * then act by tab on the card at that index, while marks gather in `RemoveCardItemList` until Sell
 * sends their ids. Merging and selling change nothing here themselves; the screen follows the
 * server's events.
 */
#include "common/Colours.h"
#include "common/DialogManager.h"
#include "engine/files/Settings.h"
#include "protocol/C2F_AdAddUserCardBag.h"
#include "protocol/C2F_SendCellUserCard.h"
#include "protocol/C2F_SendUserCards.h"
#include "protocol/C2F_UplvUserCard.h"
#include "records/online/CityManage.h"
#include "ui/blocks/TabRow.h"
#include "windows/cards/CardFace.h"
#include "windows/heroes/HeroWindows.h"

#include <fmt/format.h>

namespace
{
void PickFirst()
{
    const bool hasNone = CardsHeld(0, [](const CardItem&) { return true; }).empty();
    DialogManager::ShowTips(hasNone ? "没有待命的将卡，可以去抽卡。" : "请先选择将卡。");
}
} // namespace

/// A card, what it becomes, and what goes into it.
class CardMergePage final : public PanelPage
{
public:
    /// None empties the page.
    void Show(const CardItem* card)
    {
        // Just the id is kept for Merge, with 0 for no card; the pointer is not held beyond this
        // call.
        id = card ? card->id : 0;
        const CardItem result = card ? HeroRules::Merged(*card) : CardItem{};
        F_Item1->Show(card);
        // `result` is a local, so the pointer to it is good for the length of this call and no
        // longer.
        F_Item2->Show(card ? &result : nullptr);
        F_NeedGoldText->SetText(std::to_string(card ? HeroRules::MergePrice(*card) : 0));
        F_NeedItemContent->SetCount(HeroRules::cardsToMerge);
        if (!card) return;
        const size_t alike = CardsHeld(0, [=](const CardItem& one) { return HeroRules::GoesInto(one, *card); }).size();
        // Each cell stands for one card to be used up. With one fitting card, cell 0 reads 1/1 and
        // the cells after it read 0/1 with the 0 in red.
        for (size_t i = 0; i < HeroRules::cardsToMerge; ++i)
            F_NeedItemContent->Cell(i)
                .ShowPicture(CardFace::Portrait(*card), card->quality)
                .SetCount(i < alike ? "1/1" : "<color=#C60000>0</color>/1")
                .SetTooltip(TextTooltip("合成要用同名、同品质的将卡，它们没有星，也没有宝物。"));
    }

private:
    PageOf<CardFace> F_Item1{this, "F_Item1"}, F_Item2{this, "F_Item2"};
    Control<ItemGrid> F_NeedItemContent{this, "F_NeedItemContent"};
    Control<ZCText> F_NeedGoldText{this, "F_NeedGoldText"};
    Control<ZCommonBt> F_UplvButton{this, "F_UplvButton", &CardMergePage::Merge};

    void Merge()
    {
        if (id == 0) return PickFirst();
        ZCommonFunction::Send(C2F_UplvUserCard{.id = id});
    }

    int64_t id = 0;
};

/// The player's cards, to look at, merge or sell. With a UseJangCard as its argument, to pick one.
class SwipeCardBagPanel final : public HotfixComponent
{
    // The values are compared with F_MainBtn's index, so their order has to follow that of its
    // tabs.
    enum Tab : int32_t
    {
        Browsing,
        Merging,
        Selling
    };
    struct Held final : CardFace
    {
        Control<ZCommonBt> S_Button{this, "S_Button", &SwipeCardBagPanel::Press};
        Control<ZCToggle> S_Toggle{this, "S_Toggle", &SwipeCardBagPanel::Mark};
    };
    List<Held> F_Item{this, "F_Item", &SwipeCardBagPanel::ShowCard};
    Control<TabRow> F_MainBtn{this, "F_MainBtn", &SwipeCardBagPanel::Rebuild};
    Control<TabRow> F_HeroTypeBtnObj{this, "F_HeroTypeBtnObj", &SwipeCardBagPanel::Rebuild};
    Control<ZCText> F_CountText{this, "F_CountText"}, F_CellGoldText{this, "F_CellGoldText"};
    PageOf<CardMergePage> F_UpLvRettImage{this, "F_UpLvRettImage"};
    Control<ZCommonBt> F_CellButton{this, "F_CellButton", &SwipeCardBagPanel::Sell};
    Control<ZCommonBt> F_AllCellButton{this, "F_AllCellButton", &SwipeCardBagPanel::MarkAll};
    Control<ZCommonBt> F_CencelCellButton{this, "F_CencelCellButton", &SwipeCardBagPanel::Rebuild};
    Control<ZCommonBt> F_AdBagButton{this, "F_AdBagButton", &SwipeCardBagPanel::Enlarge};
    Control<ZCommonBt> F_BagJiangKaButton{this, "F_BagJiangKaButton", &SwipeCardBagPanel::OpenShop};

    bool OnInit(const Args& args) override
    {
        // Without an argument the action stays empty, and Press takes that to mean browsing.
        mUseJangCard = args.Get<UseJangCard>(0, {});
        return true;
    }
    bool AddAction() override
    {
        // The handlers are in place before the request goes out, so its answer finds them ready.
        On("F2C_SendCardItemData", &SwipeCardBagPanel::Rebuild);
        On("F2C_AdAddUserCardBag", &SwipeCardBagPanel::TellEnlarged);
        On("F2C_UplvUserCard", &SwipeCardBagPanel::TellMerged);
        On("F2C_SendCellUserCard", &SwipeCardBagPanel::TellSold);
        Rebuild();
        ZCommonFunction::Send(C2F_SendUserCards{});
        return true;
    }
    void TellEnlarged() { Tell("扩容成功"); }
    void TellMerged() { Tell("升级成功"); }
    void TellSold() { Tell("出售成功"); }
    void Tell(const char* tip)
    {
        DialogManager::ShowTips(tip);
        Rebuild();
    }

    /// Nothing is chosen or marked afterwards.
    void Rebuild()
    {
        const CityManage& city = CityManage::Instance();
        // Browsing lists cards in whatever state; the other tabs leave out those with `lv` 5 or
        // above and those not on standby. A standby card at 4 is listed for merging, one at 5 is
        // not.
        const auto isListed = [this](const CardItem& card)
        { return F_MainBtn->Index() == Browsing || (card.lv < 5 && card.state == HeroRules::Standby); };
        cards = CardsHeld(F_HeroTypeBtnObj->Index(), isListed);
        RemoveCardItemList.clear();
        F_CountText->SetText(fmt::format("{}/{}", city.CardItemList.size(), city.mUserData.maxCardBagNum));
        F_UpLvRettImage->Show(nullptr);
        ShowCards();
    }
    void ShowCards()
    {
        F_Item->Refurbish(static_cast<int32_t>(cards.size()));
        int32_t price = 0;
        // The sum is taken afresh from the marks on each call, so it cannot drift from them:
        // prices 100 and 250 give 350, and no marks give 0.
        for (const auto& card : RemoveCardItemList) price += HeroRules::SalePrice(*card);
        F_CellGoldText->SetText(std::to_string(price));
    }
    void ShowCard(int32_t index, Held& row)
    {
        const auto& card = cards[static_cast<size_t>(index)];
        row.Show(card.get());
        row.S_Toggle.SetActive(F_MainBtn->Index() == Selling);
        row.S_Toggle->SetOn(std::ranges::count(RemoveCardItemList, card) > 0);
    }

    void Press(int32_t index)
    {
        // The copy keeps the card alive even if the action causes `cards` to be rebuilt.
        const auto card = cards.at(static_cast<size_t>(index));
        // The tab is looked at before the action, so on the merging tab a press fills the merge
        // page even when the panel was opened to pick.
        if (F_MainBtn->Index() == Merging) return F_UpLvRettImage->Show(card.get());
        if (F_MainBtn->Index() == Selling) return;
        if (!mUseJangCard.action) return OpenOver("UIPanel/QPH/CardHeroInfoPanel", {card});
        if (card->state != HeroRules::Standby) return void(DialogManager::ShowTips("该将卡不是待命状态"));
        mUseJangCard.action(card->id);
        CloseMySelf();
    }
    void Mark(int32_t index, bool isOn)
    {
        const auto card = cards.at(static_cast<size_t>(index));
        // Erasing first keeps a card from being listed twice, and so from being priced or sent
        // twice, if it is reported as on again.
        std::erase(RemoveCardItemList, card);
        if (isOn) RemoveCardItemList.push_back(card);
        ShowCards();
    }
    void MarkAll()
    {
        RemoveCardItemList = cards;
        ShowCards();
    }
    void Sell()
    {
        C2F_SendCellUserCard request;
        for (const auto& card : RemoveCardItemList) request.idList.push_back(card->id);
        if (request.idList.empty()) return PickFirst();
        // The marks stay after sending; the Rebuild that follows the sale's event clears them.
        ZCommonFunction::Send(request);
    }
    void Enlarge()
    {
        HintData look{.hint = Words::Say("温馨提示")};
        std::string question = Words::Say("观看广告可增加一格背包，确定要观看吗？");
        // The same request goes out either way; the flag decides whether the question speaks of an
        // advert or names a price in crystals.
        if (!Settings::Flag("platform.offers"))
        {
            look.crystal = HeroRules::bagPlacePrice;
            question = Words::Say("花费{0}水晶增加一格将卡背包吗？", {look.crystal});
        }
        AskWhether(this, question, C2F_AdAddUserCardBag{}, look);
    }
    void OpenShop() { SceneManager::Instance().ShowWindos("UIPanel/QPH/SwipeCardPanel", WT_Back); }

    UseJangCard mUseJangCard;
    Cards cards;
    Cards RemoveCardItemList; // marked for sale
};
PANEL(SwipeCardBagPanel)
