#include "common/DialogManager.h"
#include "common/Requests.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "framework/window/SceneManager.h"
#include "heroes/HeroRules.h"
#include "protocol/C2F_AdAddUserCardBag.h"
#include "protocol/C2F_ExploreTreasuerInfo.h"
#include "protocol/C2F_LockWuJiangExplore.h"
#include "protocol/C2F_SendBuyUserCard.h"
#include "protocol/C2F_SendCellUserCard.h"
#include "protocol/C2F_SendRefreshUserCard.h"
#include "protocol/C2F_SendUserCards.h"
#include "protocol/C2F_UplvUserCard.h"
#include "protocol/C2F_WuJiangExplore.h"
#include "protocol/C2F_ZongZiWuJiangExplore.h"
#include "protocol/F2C_ExploreTreasuerInfo.h"
#include "protocol/F2C_SendUserCards.h"
#include "protocol/Message.h"
#include "records/online/CityManage.h"
#include "ui/blocks/Countdown.h"
#include "ui/blocks/PanelPage.h"
#include "ui/blocks/TabRow.h"
#include "windows/cards/CardFace.h"
#include "windows/heroes/Asking.h"
#include <fmt/format.h>

namespace
{
using Cards = std::vector<std::shared_ptr<CardItem>>;

/// Of that quality or, for 0, any; by their rows.
Cards CardsHeld(int32_t quality, const std::function<bool(const CardItem&)>& fits)
{
    Cards cards;
    for (const auto& card : CityManage::Instance().CardItemList)
        if ((quality == 0 || card->quality == quality) && fits(*card)) cards.push_back(card);
    std::ranges::stable_sort(cards, {}, [](const auto& card) { return card->proid; });
    return cards;
}
} // namespace

/// The cards on offer.
class SwipeCardPanel final : public HotfixComponent
{
    struct Offer final : CardFace
    {
        Control<ZCommonBt> S_Button{this, "S_Button", &SwipeCardPanel::Buy};
    };
    List<Offer> F_WuJiangImage{this, "F_WuJiangImage", &SwipeCardPanel::ShowOffer};
    Control<ZCText> F_CountText{this, "F_CountText"};
    Control<ZCommonBt> F_Renew{this, "F_Renew", &SwipeCardPanel::Renew},
        F_BagJiangKaButton{this, "F_BagJiangKaButton", &SwipeCardPanel::OpenBag};

    bool AddAction() override
    {
        On("F2C_SendUserCards", &SwipeCardPanel::Take);
        On("F2C_SendRefreshUserCard", &SwipeCardPanel::Ask);
        On("F2C_SendBuyUserCard", &SwipeCardPanel::TellBought);
        return Ask(), true;
    }
    void Ask() { ZCommonFunction::Send(C2F_SendUserCards{}); }
    void TellBought() { DialogManager::ShowTips("购买成功"), Ask(); }
    void Take(const Args& args)
    {
        told = *args.Get<SharedMessage>(0).Get<F2C_SendUserCards>();
        F_CountText->SetText(
            ZCommonFunction::TranslationString("幸运 {0}/10000    次数 {1}/10", {told.exp, told.count}));
        F_WuJiangImage->Refurbish(static_cast<int32_t>(told.cards.size()));
    }
    void ShowOffer(int32_t index, Offer& row)
    {
        const auto& offered = told.cards[static_cast<size_t>(index)];
        const CardItem card{.proid = offered.proid, .quality = offered.quality};
        row.Show(&card);
        row.S_Button->setName(ZCommonFunction::TranslationString("{0}金币", {offered.gold}));
    }
    void Buy(int32_t index)
    {
        ZCommonFunction::Send(C2F_SendBuyUserCard{.proId = told.cards.at(static_cast<size_t>(index)).proid});
    }
    void Renew() { ZCommonFunction::Send(C2F_SendRefreshUserCard{}); }
    void OpenBag() { SceneManager::Instance().ShowWindos("UIPanel/QPH/SwipeCardBagPanel", WT_Back); }

    F2C_SendUserCards told;
};
PANEL(SwipeCardPanel)

/// The player's cards, to look at, merge or sell. With a UseJangCard as its argument, to pick one.
class SwipeCardBagPanel final : public HotfixComponent
{
    enum Tab : int32_t
    {
        Browse,
        Merge,
        Sell
    };
    struct Held final : CardFace
    {
        Control<ZCommonBt> S_Button{this, "S_Button", &SwipeCardBagPanel::Press};
    };
    List<Held> F_Item{this, "F_Item", &SwipeCardBagPanel::ShowCard};
    Control<TabRow> F_MainBtn{this, "F_MainBtn", &SwipeCardBagPanel::Rebuild},
        F_HeroTypeBtnObj{this, "F_HeroTypeBtnObj", &SwipeCardBagPanel::Rebuild};
    Control<ZCText> F_CountText{this, "F_CountText"}, F_NeedGoldText{this, "F_NeedGoldText"},
        F_CellGoldText{this, "F_CellGoldText"};
    PageOf<CardFace> F_Item2{this, "F_Item2"};
    Control<ZCommonBt> F_UplvButton{this, "F_UplvButton", &SwipeCardBagPanel::SendMerge},
        F_CellButton{this, "F_CellButton", &SwipeCardBagPanel::SendSale},
        F_AllCellButton{this, "F_AllCellButton", &SwipeCardBagPanel::ChooseAll},
        F_CencelCellButton{this, "F_CencelCellButton", &SwipeCardBagPanel::Rebuild},
        F_AdBagButton{this, "F_AdBagButton", &SwipeCardBagPanel::Enlarge},
        F_BagJiangKaButton{this, "F_BagJiangKaButton", &SwipeCardBagPanel::OpenShop};

    bool OnInit(const Args& args) override { return mUseJangCard = args.Get<UseJangCard>(0, {}), true; }
    bool AddAction() override
    {
        On("F2C_SendCardItemData", &SwipeCardBagPanel::Rebuild);
        On("F2C_AdAddUserCardBag", &SwipeCardBagPanel::TellEnlarged);
        On("F2C_UplvUserCard", &SwipeCardBagPanel::TellMerged);
        On("F2C_SendCellUserCard", &SwipeCardBagPanel::TellSold);
        return Rebuild(), true;
    }
    void TellEnlarged() { DialogManager::ShowTips("扩容成功"), Rebuild(); }
    void TellMerged() { DialogManager::ShowTips("升级成功"), Rebuild(); }
    void TellSold() { DialogManager::ShowTips("出售成功"), Rebuild(); }

    void Rebuild()
    {
        cards =
            CardsHeld(F_HeroTypeBtnObj->Index(), [this](const CardItem& card)
                      { return F_MainBtn->Index() == Browse || (card.lv < 5 && card.state == HeroRules::Standby); });
        chosen.clear();
        Refresh();
    }
    void Refresh()
    {
        using ZCommonFunction::TranslationString;
        const CityManage& city = CityManage::Instance();
        F_CountText->SetText(fmt::format("{}/{}", city.CardItemList.size(), city.mUserData.maxCardBagNum));
        F_Item->Refurbish(static_cast<int32_t>(cards.size()));
        int32_t price = 0;
        for (const auto& card : chosen) price += HeroRules::SalePrice(*card);
        F_CellGoldText->SetText(TranslationString("{0}金币", {price}));
        const CardItem card = chosen.empty() ? CardItem{} : *chosen[0], result = HeroRules::Merged(card);
        const auto alike = static_cast<int32_t>(
            CardsHeld(0, [&](const CardItem& other) { return HeroRules::GoesInto(other, card); }).size());
        F_Item2->Show(chosen.empty() ? nullptr : &result);
        F_NeedGoldText->SetText(fmt::format("{}/{}\n{}", std::min(alike, HeroRules::cardsToMerge),
                                            HeroRules::cardsToMerge,
                                            TranslationString("{0}金币", {HeroRules::MergePrice(card)})));
    }
    void ShowCard(int32_t index, Held& row)
    {
        const auto& card = cards[static_cast<size_t>(index)];
        row.Show(card.get());
        row.S_Button->setName(ZCText::translate(std::ranges::count(chosen, card)                       ? "已选"
                                                : F_MainBtn->Index() == Browse && !mUseJangCard.action ? "查看"
                                                                                                       : "选择"));
    }
    void Press(int32_t index)
    {
        const auto card = cards.at(static_cast<size_t>(index));
        if (F_MainBtn->Index() == Merge) chosen.clear();
        if (F_MainBtn->Index() != Browse)
        {
            if (std::erase(chosen, card) == 0) chosen.push_back(card);
            return Refresh();
        }
        if (!mUseJangCard.action) return OpenOver("UIPanel/QPH/CardHeroInfoPanel", {card});
        if (card->state != HeroRules::Standby) return void(DialogManager::ShowTips("该将卡不是待命状态"));
        mUseJangCard.action(card->id);
        CloseMySelf();
    }
    void ChooseAll() { chosen = cards, Refresh(); }
    void SendMerge()
    {
        if (!chosen.empty()) ZCommonFunction::Send(C2F_UplvUserCard{.id = chosen[0]->id});
    }
    void SendSale()
    {
        C2F_SendCellUserCard request;
        for (const auto& card : chosen) request.idList.push_back(card->id);
        if (!chosen.empty()) ZCommonFunction::Send(request);
    }
    void Enlarge() { Confirm(this, "观看广告可增加一格背包，确定要观看吗？", C2F_AdAddUserCardBag{}); }
    void OpenShop() { SceneManager::Instance().ShowWindos("UIPanel/QPH/SwipeCardPanel", WT_Back); }

    UseJangCard mUseJangCard;
    Cards cards, chosen;
};
PANEL(SwipeCardBagPanel)

/// Picks a card on standby. Argument: a UseJangCard.
class SelectSwipeCardBagPanel final : public HotfixComponent
{
    struct Idle final : CardFace
    {
        Control<ZCommonBt> S_Button{this, "S_Button", &SelectSwipeCardBagPanel::Pick};
    };
    List<Idle> F_Item{this, "F_Item", &SelectSwipeCardBagPanel::ShowCard};
    Control<TabRow> F_HeroTypeBtnObj{this, "F_HeroTypeBtnObj", &SelectSwipeCardBagPanel::Rebuild};

    bool OnInit(const Args& args) override { return mData = args.Get<UseJangCard>(0), true; }
    bool AddAction() override { return Rebuild(), true; }
    void Rebuild()
    {
        cards =
            CardsHeld(F_HeroTypeBtnObj->Index(), [](const CardItem& card) { return card.state == HeroRules::Standby; });
        F_Item->Refurbish(static_cast<int32_t>(cards.size()));
    }
    void ShowCard(int32_t index, Idle& row) { row.Show(cards[static_cast<size_t>(index)].get()); }
    void Pick(int32_t index) { mData.action(cards.at(static_cast<size_t>(index))->id), CloseMySelf(); }

    UseJangCard mData;
    Cards cards;
};
PANEL(SelectSwipeCardBagPanel)

/// Sends cards exploring.
class ExploreTreasuerPanel final : public HotfixComponent
{
    struct Place final : CardFace
    {
        Control<Countdown> S_Text{this, "S_Text"};
        Control<ZCommonBt> S_Button{this, "S_Button", &ExploreTreasuerPanel::GoOn},
            S_ZzButton{this, "S_ZzButton", &ExploreTreasuerPanel::End};
    };
    List<Place> F_Item{this, "F_Item", &ExploreTreasuerPanel::ShowPlace};
    Control<ZCText> F_JinFengText{this, "F_JinFengText"}, F_TsJlImage{this, "F_TsJlImage"};
    Control<ZCommonBt> F_DuiHangJiangKaButton{this, "F_DuiHangJiangKaButton", &ExploreTreasuerPanel::OpenExchange};

    bool AddAction() override
    {
        On("F2C_ExploreTreasuerInfo", &ExploreTreasuerPanel::Take);
        for (const char* event : {"F2C_WuJiangExplore", "F2C_ZongZiWuJiangExplore", "F2C_SendInformExploreFinish"})
            On(event, &ExploreTreasuerPanel::Ask);
        On("F2C_LockWuJiangExplore", &ExploreTreasuerPanel::TellUnlocked);
        return Ask(), true;
    }
    void Ask() { ZCommonFunction::Send(C2F_ExploreTreasuerInfo{}); }
    void TellUnlocked() { DialogManager::ShowTips("解锁成功"), Ask(); }
    void Take(const Args& args)
    {
        told = *args.Get<SharedMessage>(0).Get<F2C_ExploreTreasuerInfo>();
        cards = CardsHeld(0, [](const CardItem& card) { return card.state == HeroRules::Exploring; });
        F_JinFengText->SetText(
            fmt::format("{}{}    {}/10", ZCText::translate("拥有探索值:"), told.exploreValue, told.count));
        std::string log;
        for (size_t i = 0; i < std::min<size_t>(5, told.cardExData.size()); ++i) log += told.cardExData[i] + "\n";
        F_TsJlImage->SetText(log);
        F_Item->Refurbish(static_cast<int32_t>(cards.size() + (cards.size() < 5)));
    }
    const CardItem* At(int32_t index) const
    {
        return index < std::ssize(cards) ? cards[static_cast<size_t>(index)].get() : nullptr;
    }
    void ShowPlace(int32_t index, Place& row)
    {
        const CardItem* card = At(index);
        const bool isAway =
            card && ZCommonFunction::GetNetworkTime() + 1 < card->arrestEndTime; // the clocks differ a little
        row.Show(card);
        isAway ? row.S_Text->Until(card->arrestEndTime) : row.S_Text->Clear();
        row.S_Button.SetActive(!isAway);
        row.S_ZzButton.SetActive(card && !isAway);
        row.S_Button->setName(ZCText::translate(card || index < told.exploreCardNum ? "探索" : "解锁"));
    }
    void GoOn(int32_t index)
    {
        const auto send = [state = int32_t{told.count < 1}](int64_t id)
        { ZCommonFunction::Send(C2F_WuJiangExplore{.id = id, .state = state}); };
        if (!At(index) && index >= told.exploreCardNum)
            return Confirm(this, "花费{0}点券解锁该探索位吗，解锁后可再派遣一位武将进行探索。",
                           C2F_LockWuJiangExplore{}, {1000}, 1000);
        if (told.count < 1 && (told.adCount < 1 || !At(index)))
            return void(DialogManager::ShowTips("今天探索次数已经用完"));
        At(index) ? send(At(index)->id) : OpenOver("UIPanel/QPH/SelectSwipeCardBagPanel", {UseJangCard{send}});
    }
    void End(int32_t index)
    {
        ZCommonFunction::Send(C2F_ZongZiWuJiangExplore{.id = cards.at(static_cast<size_t>(index))->id});
    }
    void OpenExchange() { SceneManager::Instance().ShowWindos("UIPanel/QPH/TreasuerConversionPanel", WT_Back); }

    F2C_ExploreTreasuerInfo told;
    Cards cards;
};
PANEL(ExploreTreasuerPanel)
