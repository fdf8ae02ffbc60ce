/*
 * Offers the player's standby cards of one type and hands the id of the pressed one to the
 * callback in `mData`. Rebuild fills `cards` on opening and whenever the tab row reports a change,
 * and both ShowCard and Pick look cards up by their index in it.
 */
#include "common/Requests.h"
#include "heroes/HeroRules.h"
#include "protocol/C2F_SendUserCards.h"
#include "ui/blocks/TabRow.h"
#include "windows/cards/CardFace.h"

/// Picks a card on standby. Argument: a CardJiangData.
class SelectSwipeCardBagPanel final : public HotfixComponent
{
    struct Idle final : CardFace
    {
        Control<ZCommonBt> S_Button{this, "S_Button", &SelectSwipeCardBagPanel::Pick};
    };
    List<Idle> F_Item{this, "F_Item", &SelectSwipeCardBagPanel::ShowCard};
    Control<TabRow> F_HeroTypeBtnObj{this, "F_HeroTypeBtnObj", &SelectSwipeCardBagPanel::Rebuild};
    Control<SceneObject> F_NoText{this, "F_NoText"};

    bool OnInit(const Args& args) override
    {
        mData = args.Get<CardJiangData>(0);
        return true;
    }
    bool AddAction() override
    {
        Rebuild();
        ZCommonFunction::Send(C2F_SendUserCards{});
        return true;
    }
    void Rebuild()
    {
        const auto isIdle = [](const CardItem& card) { return card.state == HeroRules::Standby; };
        cards = CardsHeld(F_HeroTypeBtnObj->Index(), isIdle);
        // `cards` has to be filled by now, since ShowCard reads it by row index.
        F_Item->Refurbish(static_cast<int32_t>(cards.size()));
        F_NoText.SetActive(cards.empty());
    }
    void ShowCard(int32_t index, Idle& row) { row.Show(cards[static_cast<size_t>(index)].get()); }
    void Pick(int32_t index)
    {
        // The callback takes an id, so it does not depend on `cards`, which goes with the panel.
        mData.mAction(cards.at(static_cast<size_t>(index))->id);
        CloseMySelf();
    }

    CardJiangData mData;
    Cards cards;
};
PANEL(SelectSwipeCardBagPanel)
