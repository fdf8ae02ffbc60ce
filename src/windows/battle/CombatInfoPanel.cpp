/*
 * Announces a battle and compares the two sides before the player enters it. AddAction turns the
 * invitation in `temp` into two records of the same type, one from the player's hero and one from
 * the opponent, and the same Side code draws both. Join then enters the battle or just closes the
 * window.
 */
#include "battle/entry/Opponents.h"
#include "common/Texts.h"
#include "framework/ZEngine.h"
#include "protocol/F2C_InformPlayerEnterBattleground.h"
#include "ui/blocks/TroopSlots.h"
#include "windows/battle/Invitation.h"
#include "windows/battle/Portraits.h"
#include "windows/main/Hud.h"

/// Says that a hero's battle is about to begin, sets him beside his opponent, and offers to enter it.
class CombatInfoPanel final : public Invitation<F2C_InformPlayerEnterBattleground>
{
    /// The controls of the opponent's side end in 1.
    struct Side
    {
        // `end` is appended to each control's name, so "" finds F_HpText and "1" finds F_HpText1.
        // Both halves of the window must therefore name their controls alike.
        Side(ControlOwner* panel, const std::string& end)
            : lord(panel, "F_OwnNameText" + end), hero(panel, "F_TargetText" + end), hp(panel, "F_HpText" + end),
              mp(panel, "F_MpText" + end), morale(panel, "F_PointText" + end), men(panel, "F_PurposeText" + end),
              head(panel, "F_Head" + end), troops(panel, "F_TroopsContent" + end)
        {
        }
        void Show(const ZModel::HeroShowData& who, bool isOther) const
        {
            // Adds up the men of all stacks: stacks of 30 and 20 show 50, and a side without
            // soldiers shows 0.
            int64_t count = 0;
            for (const auto& stack : who.soldiers) count += stack.numble;
            // The portrait is shown only if ShowHero reports true.
            head.SetActive(Portraits::ShowHero(*head, who.proId));
            lord->SetText(who.userName);
            hero->SetText(who.name);
            hp->SetText(who.totalHp > 0 ? std::to_string(who.totalHp) : "-"); // troops without a hero have none
            mp->SetText(who.totalMp > 0 ? std::to_string(who.totalMp) : "-");
            morale->SetText(std::to_string(who.morale));
            men->SetText(std::to_string(count));
            troops->Show(who.soldiers, 0, isOther);
        }

        Control<ZCText> lord, hero, hp, mp, morale, men;
        Control<ZCImage> head;
        Control<TroopSlots> troops;
    };
    Side own{this, ""}, other{this, "1"};
    Control<ZCImage> F_Crest{this, "F_Crest"}; // of troops without a hero
    Control<ZCommonBt> F_SafariBtn{this, "F_SafariBtn", &CombatInfoPanel::Join};

    bool AddAction() override
    {
        const WarState type{temp.battleType};
        own.Show(OwnHero(), false);
        // Worked out even when the invitation brings a hero, because the crest below is taken from
        // its soldiers.
        ZModel::HeroShowData opponent = OpponentOf(type, temp.monId, temp.isUnion != 0);
        // This name is a key and needs translating, whereas the name in `temp.hero` is shown as it
        // came.
        opponent.userName = ZCommonFunction::TranslationString(opponent.userName);
        other.Show(temp.hero ? *temp.hero : opponent, true);
        // The first stack gives the crest. The check is needed because front() on an empty list is
        // undefined.
        if (!opponent.soldiers.empty()) Portraits::ShowSoldier(*F_Crest, opponent.soldiers.front().soldierId);
        return true;
    }

    ZModel::HeroShowData OwnHero() const
    {
        const auto hero = CityManage::Instance().GetHero(temp.heroId);
        // Where wounds last, the hero enters with what he has left: at 300 of 1000 he shows 300,
        // and otherwise 1000.
        const bool isHurt = LeavesWounds(WarState{temp.battleType});
        ZModel::HeroShowData shown{.userName = Hud::Lord().userName,
                                   .proId = hero->proId,
                                   .name = hero->name,
                                   .totalHp = isHurt ? hero->curHp : hero->totalHp,
                                   .totalMp = isHurt ? hero->curMp : hero->totalMp,
                                   .morale = hero->morale};
        if (WarState{temp.battleType} != WarState::Battlegroundwaring) // heroes fight alone there
            for (const auto& stack : hero->Soldiers) shown.soldiers.push_back(*stack);
        return shown;
    }

    // A beginner who plays alone only closes the window here; everyone else enters.
    void Join() { Hud::IsAlone() && Hud::IsBeginner() ? CloseMySelf() : Enter(); }
};
PANEL(CombatInfoPanel)
