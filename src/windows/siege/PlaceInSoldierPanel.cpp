/*
 * Runs the display of a siege from its start to the end of its countdown. AddAction starts the
 * fight if the scene has a GateWallUpdate, then shows the skills and has UpdateSkill called on
 * each frame. Once it runs, events refresh one side at a time through SetCombat and
 * SetEnemyCombat, which fill the vectors that the rows are drawn from. The editing mode lives in
 * BattleManager and can change outside this panel, so UpdateSkill keeps checking it, and Clear
 * sets it back on leaving.
 */
#include "battle/entry/FightScreen.h"
#include "battle/siege/scene/GateWallUpdate.h"
#include "battle/siege/Settlement.h"
#include "battle/siege/SiegeRecord.h"
#include "battle/siege/SiegeSkills.h"
#include "city/view/CameraMoveController.h"
#include "common/DialogManager.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "config/tables/UnitTables.h"
#include "config/tables/WorldTables.h"
#include "engine/time/Time.h"
#include "framework/PlayerManager.h"
#include "framework/window/SceneManager.h"
#include "windows/Asking.h"

#include <fmt/format.h>

/// The screen of a siege: it starts the fight and its countdown, and shows both sides' strength and the player's
/// skills.
class PlaceInSoldierPanel final : public HotfixComponent
{
    using Self = PlaceInSoldierPanel;
    using FieldCounters = std::array<Control<ZCText>, 4>;

    struct KindRow final : Row
    {
        Control<ZCText> S_Name{this, "S_Name"}, S_Num{this, "S_Num"};
        Control<ZCImage> S_BarImage{this, "S_BarImage"};
    };
    struct Slot final : Row
    {
        Control<SceneObject> S_SceletImage{this, "S_SceletImage"};
        Control<ZCImage> S_Cd{this, "S_Cd"};
        Control<ZCText> S_CdText{this, "S_CdText"};
        Control<ZCommonBt> S_Button{this, "S_Button", &Self::UseSkill};
    };
    /// What a side has of one kind.
    struct Strength
    {
        AnimatoinEnum kind;
        // The number left is what was brought less the losses, and never below 0.
        int64_t left, brought;
    };

    Control<ZCText> F_Timer1{this, "F_Timer1"}, F_Timer2{this, "F_Timer2"}, F_Timer4{this, "F_Timer4"};
    // Filled by position: ShowField writes Mauler, Archer, Cavalry and Catapult in that order,
    // here and in the enemy's counters.
    FieldCounters ownCounters{{{this, "F_Timer5"}, {this, "F_Timer6"}, {this, "F_Timer7"}, {this, "F_Timer8"}}};
    FieldCounters enemyCounters{{{this, "F_Timer9"}, {this, "F_Timer10"}, {this, "F_Timer11"}, {this, "F_Timer12"}}};
    Control<ZCImage> F_ImageLang{this, "F_ImageLang"};
    Control<ZCText> F_Timer{this, "F_Timer"};
    Control<SceneObject> F_TimeObj{this, "F_TimeObj"}, F_Select{this, "F_Select"}, F_SelectBg{this, "F_SelectBg"};
    Control<ZCommonBt> F_BackBtn{this, "F_BackBtn", &Self::Retreat};
    Control<ZCommonBt> F_SelectBtn{this, "F_SelectBtn", &Self::ToggleSelecting};
    List<KindRow> F_Item{this, "F_Item", &Self::ShowOwnKind}, F_Items{this, "F_Items", &Self::ShowEnemyKind};
    Children<Slot> F_SkillGameObject{this, "F_SkillGameObject", &Self::ShowSkill};

    bool AddResEvent() override
    {
        On("UseSkillEvent", &Self::OnStrikeDropped);
        On("BeginCombatEvent", &Self::BeginCombatTimer);
        On("CombatUpdateSolierCountToPlaneEvent", &Self::SetCombat);
        On("CombatUpdateEnemySolierCountToPlaneEvent", &Self::SetEnemyCombat);
        return true;
    }
    bool AddAction() override
    {
        const StrongholdInfo& info = SiegeRecord::Info();
        // Only a siege with playerType 0 can be left by the button. Its city is named by the map
        // table; in other sieges the record brings the name along.
        F_BackBtn.SetActive(info.playerType == 0);
        if (info.playerType == 0)
            F_Timer4->SetKey(city_mapAsset::Instance().GetProperty(static_cast<int32_t>(info.cityId)).name);
        else
            F_Timer4->SetText(info.cityname);
        if (GateWallUpdate* siege = GateWallUpdate::FindInstance()) Start(*siege);
        LoadSkill();
        EachFrame(&Self::UpdateSkill);
        return true;
    }
    /// The record is emptied by its settlement alone: a siege that is left still has its dead to bring home.
    void Clear() override { SetMode(StrongholdEditor::None, CameraMoveMode::HandSlide); }

    void Start(GateWallUpdate& siege)
    {
        BeginCombatTimer(); // empties the counts, so it comes before the first soldier
        siege.LoadInvadeSoldier();
        F_Select.SetActive(true);
        F_SelectBtn->nText->SetKey("220");
        F_BackBtn->nText->SetKey(SiegeRecord::PlayerAttacks() ? "221" : "222");
        // Draws both sides once at the start, so the figures don't wait for the first event.
        SetCombat();
        SetEnemyCombat();
        FightScreen::OnceSeen(
            []
            {
                DialogManager::ShowTips(SiegeRecord::PlayerAttacks()
                                            ? "砍倒敌军的战旗就能取胜。"
                                            : "守住战旗！框选士兵，再点一辆投石车，他们就去毁掉它。");
            });
    }
    void BeginCombatTimer()
    {
        BattleManager::Instance().OwnWarSoldierNumbleDict.clear();
        BattleManager::Instance().EnemyWarSoldierNumbleDict.clear();
        F_TimeObj.SetActive(true);
        StartCoroutine(CombatTimer());
    }
    Routine CombatTimer()
    {
        // Shows 180 at once and then waits a second before each lower number. The check stands
        // between the text and the wait, so 0 is still shown and the event follows without another
        // second.
        for (int64_t left = 180;; --left)
        {
            F_Timer->SetText(ZCommonFunction::GetTimeString(left, 2));
            if (left == 0) break;
            co_await Seconds(1);
        }
        PlayerManager::Send("CombatResultEvent", {int32_t{GateWallUpdate::TimeIsOver}, Ecs::CampEnum::Enemy});
    }

    // ---- The two sides
    void SetCombat()
    {
        // With no siege running, the figures last shown stay as they are.
        if (!SiegeRecord::IsRunning()) return;
        ShowField(ownCounters, BattleManager::OwnSide);
        // Replaced before the list is refreshed, because ShowOwnKind reads this vector by index
        // and the number of rows has to match it. SetEnemyCombat keeps the same order.
        own = StrengthOf(SiegeRecord::Info().OwnerCityDict);
        F_Item->Refurbish(static_cast<int32_t>(own.size()));
        // The bar weighs one side against the other, so a change on either side redraws it.
        ShowBalance();
    }
    void SetEnemyCombat()
    {
        if (!SiegeRecord::IsRunning()) return;
        ShowField(enemyCounters, BattleManager::EnemySide);
        enemy = StrengthOf(SiegeRecord::Info().EnemyCityDict);
        F_Items->Refurbish(static_cast<int32_t>(enemy.size()));
        ShowBalance();
    }
    static void ShowField(const FieldCounters& counters, BattleManager::Side side)
    {
        using enum Ecs::ObjectKindEnum;
        constexpr std::pair<Ecs::ObjectKindEnum, const char*> kinds[] = {
            {Mauler, "步兵"}, {Archer, "弩兵"}, {Cavalry, "骑兵"}, {Catapult, "投石车"}};
        // The index moves along with the table of kinds, so that table can't grow past the four
        // counters without a longer FieldCounters. These numbers come from BattleManager, unlike
        // the strengths, which come from the record.
        for (size_t i = 0; const auto& [kind, name] : kinds)
            counters[i++]->SetText(fmt::format("{} {}", ZCText::translate(name),
                                               BattleManager::Instance().GetWarSoldierNumble(kind, side)));
    }
    static std::vector<Strength> StrengthOf(const StrongholdInfo::Side& side)
    {
        // Not const, since the lookup below adds a zero for a kind that has lost nobody.
        SiegeRecord::Counts lost = SiegeRecord::Sum(side, &CombatCitySoldier::SoldierLoseValue);
        std::vector<Strength> kinds;
        // With 50 brought and 12 lost, 38 are left. Losses above the number brought give 0 and not
        // a negative strength.
        for (const auto& [kind, brought] : SiegeRecord::Sum(side, &CombatCitySoldier::SoldierTotalValue))
            kinds.push_back({kind, std::max<int64_t>(brought - lost[kind], 0), brought});
        return kinds;
    }
    void ShowBalance()
    {
        // Writes the text of one side and returns the number left, so the bar below uses the same
        // figures as the texts.
        const auto show = [](ZCText& text, const StrongholdInfo::Side& side)
        {
            const int64_t brought = SiegeRecord::Brought(side);
            const int64_t left = std::max<int64_t>(brought - SiegeRecord::Lost(side), 0);
            text.SetText(fmt::format("{}/{}", left, brought));
            return float(left);
        };
        const float ours = show(*F_Timer1, SiegeRecord::Info().OwnerCityDict);
        const float theirs = show(*F_Timer2, SiegeRecord::Info().EnemyCityDict);
        // With 30 of ours against 90 of theirs the bar is a quarter full. If nobody is left on
        // either side it stands in the middle, which also avoids dividing by zero.
        F_ImageLang->SetFillAmount(ours + theirs > 0 ? ours / (ours + theirs) : 0.5f);
    }
    void ShowOwnKind(int32_t index, KindRow& row) { ShowKind(own[index], row); }
    void ShowEnemyKind(int32_t index, KindRow& row) { ShowKind(enemy[index], row); }
    static void ShowKind(const Strength& strength, KindRow& row)
    {
        row.S_Name->SetKey(horeAsset::Instance().GetProperty(BattleManager::GetSoldierId(strength.kind)).name);
        row.S_Num->SetText(std::to_string(strength.left));
        // A kind with 12 left of 48 fills a quarter of its bar. Dividing by at least 1 keeps a
        // kind of which none were brought from dividing by zero.
        row.S_BarImage->SetFillAmount(float(strength.left) / float(std::max<int64_t>(strength.brought, 1)));
    }

    // ---- Skills
    void LoadSkill() { F_SkillGameObject->Refurbish(static_cast<int32_t>(skills.skilllist.size())); }
    void UpdateSkill()
    {
        // Adds up the frame times and goes on only past a tenth of a second. With frames of 0.04
        // seconds that is each third one, at 0.12; the rest of 0.02 is dropped.
        if ((skillwait += Time::DeltaSeconds()) <= 0.1f) return;
        skillwait = 0;
        LoadSkill();
        ShowSelecting();
    }
    void ShowSkill(int32_t index, Slot& slot)
    {
        const SiegeSkills::SkillData& skill = skills.skilllist[index];
        const auto left = static_cast<float>(skill.SecondsLeft());
        // A skill that isn't offered keeps its slot and is only hidden, so the index of a slot is
        // also that of its skill in skilllist, as UseSkill needs.
        slot.Object().SetActive(skill.isOffered);
        slot.S_SceletImage.SetActive(skill.IsArmed());
        slot.S_CdText->SetText(left > 0 ? fmt::format("{:.1f}", left) : "");
        // The cover shrinks as the wait runs down: 3 seconds left of a cd of 12 cover a quarter.
        // The cd is divided by only while time is left.
        slot.S_Cd->SetFillAmount(left > 0 ? left / skill.cd : 0);
    }
    void UseSkill(int32_t index)
    {
        skills.Press(index);
        // Redraws at once, so the press shows without waiting for the next turn of UpdateSkill.
        LoadSkill();
    }
    void OnStrikeDropped(const Args& args) { skills.WasDropped(args.Get<StrongholdEditor>(0)); }

    // ---- Buttons
    static void SetMode(StrongholdEditor mode, CameraMoveMode camera)
    {
        BattleManager::Instance().strongholdEditor = mode;
        // The mode is set even when there is no camera controller to switch, as can happen when
        // Clear runs.
        if (CameraMoveController* rig = CameraMoveController::current()) rig->mCamVoveMode = camera;
    }
    void ToggleSelecting()
    {
        // A reference, so the change lands in BattleManager itself, where ShowSelecting reads it
        // again.
        StrongholdEditor& mode = BattleManager::Instance().strongholdEditor;
        mode = mode == StrongholdEditor::Selecting ? StrongholdEditor::None : StrongholdEditor::Selecting;
        ShowSelecting();
        if (mode == StrongholdEditor::Selecting) DialogManager::ShowTips("拖过要选的士兵，再点他们要去的地方。");
    }
    /// A selection also ends on the field, or when a strike is armed.
    void ShowSelecting()
    {
        const StrongholdEditor mode = BattleManager::Instance().strongholdEditor;
        const bool selects = mode == StrongholdEditor::Selecting;
        // The background doubles as the memory of what was last shown. While it agrees with the
        // mode nothing is touched, which lets UpdateSkill call this many times a second without
        // setting the camera each time.
        if (selects == F_SelectBg->IsActiveSelf()) return;
        F_SelectBg.SetActive(selects);
        F_SelectBtn->nText->SetKey(selects ? "219" : "218");
        // Hands the mode back as it was read: when a selection ends because a strike was armed,
        // writing None here would disarm it. The camera stands still during a selection, so that
        // dragging marks soldiers and doesn't move the view.
        SetMode(mode, selects ? CameraMoveMode::Stop : CameraMoveMode::HandSlide);
    }
    void Retreat()
    {
        // Passes the lost state without a reason; CombatEndPanel does the settling. Nothing
        // happens to the siege before the player agrees.
        const auto giveUp = []
        { SceneManager::Instance().ShowWindos("UIPanel/QPH/CombatEndPanel", {Settlement::lost}); };
        AskWhether(this, ZCommonFunction::TranslationString(SiegeRecord::QuestionOnLeaving()), giveUp);
    }

    // What the rows of the two lists show, as of the last refresh of each side.
    std::vector<Strength> own, enemy;
    SiegeSkills skills;
    float skillwait = 0; // seconds since the cooldowns were shown
};
PANEL(PlaceInSoldierPanel)
