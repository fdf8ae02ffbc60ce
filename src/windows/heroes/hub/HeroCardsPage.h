/*
 * Shows the four card places of a hero and lets the player fill, empty or unlock them. Each slot
 * is drawn from the hero's card list and his number of open places, and a press hands the slot's
 * index to View or Set. Changes go out as requests; the page itself alters nothing and shows the
 * result when Show is called again.
 */
#pragma once

#include "protocol/C2F_DisboardJiangCard.h"
#include "protocol/C2F_EquipJiangCard.h"
#include "protocol/C2F_LockHeroJiangCard.h"
#include "ui/blocks/PanelPage.h"
#include "windows/cards/CardFace.h"
#include "windows/heroes/HeroWindows.h"

/// The four places for the cards that a hero carries.
class HeroCardsPage final : public PanelPage
{
public:
    void Show(const std::shared_ptr<HeroInfo>& shown)
    {
        hero = shown;
        F_JiangItem->Refurbish(4);
    }

private:
    struct Slot final : CardFace
    {
        Control<ZCommonBt> S_Button{this, "S_Button", &HeroCardsPage::View};
        Control<ZCommonBt> S_SetButton{this, "S_SetButton", &HeroCardsPage::Set};
        Control<ZCImage> S_LockImage{this, "S_LockImage"};
    };
    List<Slot> F_JiangItem{this, "F_JiangItem", &HeroCardsPage::ShowSlot};

    std::shared_ptr<CardItem> At(int32_t index) const
    {
        // The list may be shorter than the four places, and an index past its end counts as an
        // empty place.
        return index < std::ssize(hero->CardList) ? hero->CardList[static_cast<size_t>(index)] : nullptr;
    }
    void ShowSlot(int32_t index, Slot& slot)
    {
        const auto card = At(index);
        // lockcardcount acts as the number of open places: with 2, places 0 and 1 are open and 2
        // and 3 locked. A place that holds a card is never shown as locked.
        const bool isLocked = !card && index >= hero->lockcardcount;
        slot.Show(card.get());
        slot.S_LockImage.SetActive(isLocked);
        slot.S_SetButton->setName(ZCText::translate(card ? "卸下" : isLocked ? "解锁" : "装备"));
    }
    // An empty place has no card to view, so pressing it does the same as its button.
    void View(int32_t index) { At(index) ? OpenOver("UIPanel/QPH/CardHeroInfoPanel", {At(index)}) : Set(index); }
    void Set(int32_t index)
    {
        const int64_t id = hero->id;
        // The order matches the button's label: a card is taken off, a locked place is offered for
        // unlocking, and an open one leads to the choice of a card.
        if (At(index)) return void(ZCommonFunction::Send(C2F_DisboardJiangCard{.heroId = id, .cardId = At(index)->id}));
        if (index >= hero->lockcardcount)
            return AskWhether(this, Words::Say("确定要花费1000点券解锁一个将卡位吗？"),
                              C2F_LockHeroJiangCard{.heroId = id}, {.ava = HeroRules::placePrice});
        OpenOver("UIPanel/QPH/SwipeCardBagPanel",
                 {UseJangCard{[id](int64_t card)
                              { ZCommonFunction::Send(C2F_EquipJiangCard{.heroId = id, .cardId = card}); }}});
    }

    std::shared_ptr<HeroInfo> hero;
};
