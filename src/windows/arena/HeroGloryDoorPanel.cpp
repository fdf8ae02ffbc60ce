/*
 * Shows the stage that comes next in a run through the glory door, with the hero on one side and
 * the guard on the other. The info from the opening argument says which stage and which hero;
 * stage and guard are drawn once, while the hero is drawn again when his soldiers change. From
 * here the player fights, assigns soldiers or quits the run. The panel also watches the hero's
 * state, so that it can give way to a new info when his fight is over.
 */
#include "battle/entry/Opponents.h"
#include "common/Requests.h"
#include "config/tables/UnitTables.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2F_BeginAttGloryDoor.h"
#include "protocol/C2F_GloryDoorInfo.h"
#include "protocol/C2F_QuitAttackGloryDoor.h"
#include "protocol/HeroSoldier.h"
#include "records/online/CityManage.h"
#include "records/online/States.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/blocks/PanelPage.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/battle/Portraits.h"
#include "windows/shops/Offers.h"

/// The stage of the glory door that is under attack: its rewards, its guard, and the hero who faces it.
class HeroGloryDoorPanel final : public HotfixComponent
{
    /// One of the two who meet.
    class Party final : public PanelPage
    {
    public:
        Control<ZCText> F_Text1{this, "F_Text1"}, F_Text3{this, "F_Text3"}, F_Text4{this, "F_Text4"},
            F_Text5{this, "F_Text5"}, F_Text6{this, "F_Text6"};
        Control<ZCImage> F_Head{this, "F_Head"};
        Control<ItemGrid> F_Extremity{this, "F_Extremity"};

        // Serves both sides; the guard passes 0 as heroId. Stacks of 30 and 50 fill two cells and
        // give 80 in F_Text6.
        void ShowTroops(const std::vector<ZModel::HeroSoldier>& troops, int64_t heroId)
        {
            int64_t sum = 0;
            // The cells have to exist before Cell(index) is asked for them.
            F_Extremity->SetCount(troops.size());
            for (size_t index = 0; index < troops.size(); ++index)
            {
                F_Extremity->Cell(index).ShowSoldiers(troops[index].soldierId, troops[index].numble, heroId);
                sum += troops[index].numble;
            }
            F_Text6->SetText(std::to_string(sum));
        }
    };
    PageOf<Party> F_Hero{this, "F_Hero"}, F_Guard{this, "F_Guard"};
    Control<ZCText> F_MNamesText{this, "F_MNamesText"};
    Control<ItemGrid> F_ItemObj{this, "F_ItemObj"}, F_ItemObjs{this, "F_ItemObjs"};
    Control<SceneObject> F_AutoGameObject{this, "F_AutoGameObject"};
    Control<ZCommonBt> F_AttackBtn{this, "F_AttackBtn", &HeroGloryDoorPanel::Fight};
    Control<ZCommonBt> F_AttackBtn1{this, "F_AttackBtn1", &HeroGloryDoorPanel::AssignSoldiers};
    Control<ZCommonBt> F_AttackBtn2{this, "F_AttackBtn2", &HeroGloryDoorPanel::ShowHint};
    Control<ZCommonBt> F_CloseButton1{this, "F_CloseButton1", &HeroGloryDoorPanel::HideHint};
    Control<ZCommonBt> F_BackButton{this, "F_BackButton", &HeroGloryDoorPanel::Quit};

    bool OnInit(const Args& args) override
    {
        mGloryDoorInfo = Offers::MessageIn<F2C_GloryDoorInfo>(args);
        return true;
    }

    bool AddResEvent() override
    {
        // Soldiers assigned or discharged change troops and figures on the hero's side, so that
        // side is drawn anew. The guard stays as it is.
        On("AllocationSoldiert", &HeroGloryDoorPanel::ShowHero);
        On("DischargeHeroSoldiert", &HeroGloryDoorPanel::ShowHero);
        On("UpdatePlayerHeroState", &HeroGloryDoorPanel::FollowFight);
        return true;
    }

    bool AddAction() override
    {
        const GloryDoortBossProperty& stage = GloryDoortBossAsset::Instance().GetProperty(mGloryDoorInfo.attProid);
        // The guard is looked up by the kind of fight and the stage's id. His morale and soldiers
        // come from there, his name from the stage.
        const auto guard = OpponentOf(WarState::GloryDoorWaring, stage.ID32());
        HideHint();
        F_ItemObj->Show(stage.awarde);
        F_ItemObjs->Show(stage.awardes);
        F_MNamesText->SetText(Offers::Say("第{0}关怪物", {stage.ID32()}));
        F_Guard->F_Text1->SetKey(stage.name);
        for (ZCText* none : {&*F_Guard->F_Text3, &*F_Guard->F_Text4}) none->SetText("-"); // no hero leads it
        F_Guard->F_Text5->SetText(std::to_string(guard.morale));
        F_Guard->ShowTroops(guard.soldiers, 0);
        ShowHero();
        return true;
    }

    // Looked up afresh on each call instead of being kept, so changes to the record show. It may
    // find nobody, which callers have to check.
    auto Hero() const { return CityManage::Instance().GetHeroble(mGloryDoorInfo.heroId); }

    void ShowHero()
    {
        const auto hero = Hero();
        // With no such hero, his side keeps what it last showed.
        if (!hero) return;
        Portraits::ShowHero(*F_Hero->F_Head, hero->proId);
        F_Hero->F_Text1->SetText(hero->name);
        F_Hero->F_Text3->SetText(std::to_string(hero->curHp));
        F_Hero->F_Text4->SetText(std::to_string(hero->curMp));
        F_Hero->F_Text5->SetText(std::to_string(hero->morale));
        std::vector<ZModel::HeroSoldier> troops;
        // Stacks that are used up are left out, or they would take an empty cell: of 0 and 120,
        // just the 120 is shown.
        for (const auto& stack : hero->Soldiers)
            if (stack->numble > 0) troops.push_back(*stack);
        F_Hero->ShowTroops(troops, hero->id);
    }

    // Carries neither hero nor stage.
    void Fight() { ZCommonFunction::Send(C2F_BeginAttGloryDoor{}); }
    void ShowHint() { F_AutoGameObject.SetActive(true); }
    void HideHint() { F_AutoGameObject.SetActive(false); }

    void AssignSoldiers()
    {
        // The hero is handed over himself, so the window is opened only when he is found.
        if (Hero()) SceneManager::Instance().ShowWindos("UIPanel/QPH/AssignedSoldierPanel", WT_NoClose, {Hero()});
    }

    void Quit()
    {
        // Quitting costs the player an item if he wants back in today, hence the question. By the
        // owner given here, nothing follows if the panel has closed meanwhile, which matters as
        // mConfirm captures `this`.
        HintData::Ask(this, {.hint = Offers::Say("退出荣耀"),
                             .describe = Offers::Say(
                                 "退出荣耀之门后，今天若想再次挑战，需要使用道具“再接再厉”，您是否确定退出？"),
                             .mConfirm = [this]
                             {
                                 // The panel closes behind its request once the server has agreed,
                                 // and the tip comes only with error 0. After a refusal the run is
                                 // still there to go on with.
                                 CloseOnceAgreed(ZCommonFunction::Send(C2F_QuitAttackGloryDoor{}, {},
                                                                       Words::TipOnceAgreed("退出成功")));
                             }});
    }

    /// Once a fight that he left to his hero is over, the door shows the next stage, or that the run has ended.
    void FollowFight()
    {
        // Stores whether he fights now and returns what was stored before, so one call gives both
        // sides of the change. A hero who can't be found counts as not fighting.
        const bool wasFighting =
            std::exchange(isFighting, Hero() && HeroState{Hero()->state} == HeroState::GloryDoorWaring);
        // Goes on only when a fight has just ended. Idle, fighting, fighting, idle: the first
        // three events return here, the fourth closes the panel.
        if (!wasFighting || isFighting) return;
        // The stage on show is outdated by now. The new info is asked for after closing, by a call
        // that uses nothing of this panel.
        CloseMySelf();
        ZCommonFunction::Send(C2F_GloryDoorInfo{});
    }

    F2C_GloryDoorInfo mGloryDoorInfo;
    // What FollowFight saw at the last event. It begins as false, so a change of state before any
    // fight closes nothing.
    bool isFighting = false;
};
PANEL(HeroGloryDoorPanel)
