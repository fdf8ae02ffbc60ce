/*
 * Shows the cards on offer with a progress bar and the refresh counts, and sends the player's
 * purchases and refreshes. All of it is drawn from `told`, the last F2C_SendUserCards that came
 * in. Buying and renewing do not touch the screen; their events make Ask request the list again,
 * and Take redraws from what comes back.
 */
#include "activities/Adverts.h"
#include "common/DialogManager.h"
#include "protocol/C2F_SendBuyUserCard.h"
#include "protocol/C2F_SendRefreshUserCard.h"
#include "protocol/C2F_SendUserCards.h"
#include "protocol/Message.h"
#include "windows/cards/CardFace.h"
#include "windows/heroes/HeroWindows.h"

#include <fmt/format.h>

/// The cards on offer.
class SwipeCardPanel final : public HotfixComponent
{
    struct Offer final : CardFace
    {
        Control<ZCText> S_GoldText{this, "S_GoldText"};
        Control<ZCommonBt> S_BuyButton{this, "S_BuyButton", &SwipeCardPanel::Buy};
    };
    List<Offer> F_WuJiangImage{this, "F_WuJiangImage", &SwipeCardPanel::ShowOffer};
    Control<ZCImage> F_ImageBar{this, "F_ImageBar"};
    Control<ZCText> F_JinFengText{this, "F_JinFengText"};
    Control<ZCText> F_CountText{this, "F_CountText"}, F_AdCountText{this, "F_AdCountText"};
    Control<ZCommonBt> F_Renew{this, "F_Renew", &SwipeCardPanel::Renew};
    Control<ZCommonBt> F_AdRenew{this, "F_AdRenew", &SwipeCardPanel::RenewAfterAdvert};
    Control<ZCommonBt> F_BagJiangKaButton{this, "F_BagJiangKaButton", &SwipeCardPanel::OpenBag};

    bool AddAction() override
    {
        // No event name is given here; the parameter of Take tells which message it is for.
        On(&SwipeCardPanel::Take);
        On("F2C_SendRefreshUserCard", &SwipeCardPanel::Ask);
        On("F2C_SendBuyUserCard", &SwipeCardPanel::TellBought);
        Ask();
        return true;
    }
    void Ask() { ZCommonFunction::Send(C2F_SendUserCards{}); }
    void TellBought()
    {
        DialogManager::ShowTips("购买成功");
        Ask();
    }
    void Take(const F2C_SendUserCards& reply)
    {
        constexpr int32_t fullLuck = 10'000;
        // Stored before Refurbish, because ShowOffer reads the rows from `told`.
        told = reply;
        F_JinFengText->SetText(fmt::format("{}/{}", told.exp, fullLuck));
        // The cast avoids whole-number division: 2500 of 10000 fills 0.25, where integers would
        // give 0.
        F_ImageBar->SetFillAmount(static_cast<float>(told.exp) / fullLuck);
        F_CountText->SetText(fmt::format("{}/10", told.count));
        F_AdCountText->SetText(fmt::format("{}/5", told.adCount));
        F_WuJiangImage->Refurbish(static_cast<int32_t>(told.cards.size()));
    }
    void ShowOffer(int32_t index, Offer& row)
    {
        const auto& offered = told.cards[static_cast<size_t>(index)];
        // An offer is not yet a card, so one with just the `proid` and quality is made up for the
        // row; it lasts until the end of this call.
        const CardItem card{.proid = offered.proid, .quality = offered.quality};
        row.Show(&card);
        row.S_GoldText->SetText(ZCommonFunction::TranslationString("{0}金币", {offered.gold}));
    }

    void Buy(int32_t index)
    {
        ZCommonFunction::Send(C2F_SendBuyUserCard{.proId = told.cards.at(static_cast<size_t>(index)).proid});
    }
    void Renew() { ZCommonFunction::Send(C2F_SendRefreshUserCard{}); }
    void RenewAfterAdvert()
    {
        // The refresh is handed over as the advert's action. Here `state` is set to 1, while Renew
        // leaves it at its default.
        Adverts::Instance().SetAdAction(this, [] { ZCommonFunction::Send(C2F_SendRefreshUserCard{.state = 1}); });
    }
    void OpenBag() { SceneManager::Instance().ShowWindos("UIPanel/QPH/SwipeCardBagPanel", WT_Back); }

    F2C_SendUserCards told;
};
PANEL(SwipeCardPanel)
