/*
 * Joins the blocks of the battle screen, which do not call each other except for the mini map
 * handed to the battleground. Messages and events are registered to go to one block or to a small
 * method here that serves several; timers and the frame update drive what changes with time.
 * Selection and joystick changes come back through listeners, which switch the bars and the attack
 * button. The battle begins with the server's reply, and its end stops the controls before the
 * screen is left.
 */
#include "battle/entry/FightScreen.h"
#include "battle/maps/BattleMapManage.h"
#include "common/DialogManager.h"
#include "common/Requests.h"
#include "framework/Debuge.h"
#include "protocol/C2W_StartReadyBattle.h"
#include "protocol/F2C_InformPlayerBattlegroundEnd.h"
#include "protocol/W2C_InformBesiegeCityBocount.h"
#include "protocol/W2C_OccupyFlagData.h"
#include "protocol/W2C_OwnBattlegroundInfo.h"
#include "protocol/W2C_WarUseMedicament.h"
#include "windows/battle/screen/Battleground.h"
#include "windows/battle/screen/BattleHeader.h"
#include "windows/battle/screen/BattleMiniMap.h"
#include "windows/battle/screen/BattleTools.h"
#include "windows/battle/screen/ConsumableBar.h"
#include "windows/battle/screen/SiegeBox.h"
#include "windows/battle/screen/SkillBar.h"
#include "windows/battle/screen/Steering.h"
#include "windows/battle/screen/UnitSelection.h"

namespace BattleScreen
{
/// The screen over a battlefield. It hands the events and the frames to its blocks, and ties them to each other.
class MainCobatPanel final : public HotfixComponent
{
    PageOf<BattleHeader> F_Header{this, "F_Header"};
    PageOf<UnitSelection> F_Selection{this, "F_Selection"};
    PageOf<SkillBar> F_Skills{this, "F_Skills"};
    PageOf<ConsumableBar> F_Consumables{this, "F_Consumables"};
    PageOf<Steering> F_Steering{this, "F_Steering"};
    PageOf<BattleMiniMap> F_MiniMap{this, "F_MiniMap"};
    PageOf<Battleground> F_Battleground{this, "F_Battleground"};
    PageOf<SiegeBox> F_Siege{this, "F_Siege"};
    PageOf<BattleTools> F_Tools{this, "F_Tools"};
    Control<SceneObject> F_PkSkill{this, "F_PkSkill"}; // the attack button, which belongs to the joystick

    // Orders() dereferences this pointer unchecked, and the blocks use it from events and frames
    // alike.
    bool OnInit(const Args&) override { return BattleManage::Instance().mCombatAIState != nullptr; }

    bool AddResEvent() override
    {
        HearOfUnits();
        HearOfBattle();
        Hear("RelieveSecletHeroUnitEvent", [this] { F_Skills->DestoryEffectObj(); });
        Hear("RelieveSecletGroupHeroUnitEvent", [this] { F_Skills->DestoryEffectObj(); });
        Hear("F2C_InformApplyFriendRedPoint", [this] { F_Tools->ShowFriendDot(); });
        Hear("F2C_TranscriptCityDoudueAward", [] { DialogManager::ShowTips("1296"); });
        Hear("M2C_UnitWarEscape", [] { FightScreen::Leave(); });
        return true;
    }
    void HearOfUnits()
    {
        MsgMesh& events = mUiPlane->mMsgMesh;
        // One reaction serves all three, as LoadTroopsItem reads the units under orders afresh and
        // leaves out the fallen.
        for (const char* event : {"UnitDisposeEvent", "SecletUnitsEvent", "SecletEnemyUnitEvent"})
            Hear(event, [this] { F_Selection->LoadTroopsItem(); });
        events.RegAction<int64_t>("CreateUnitFinishEvent", [this](int64_t guid) { F_Selection->LoadUnitData(guid); });
        events.RegAction<int64_t>("SecletUnitEvent", [this](int64_t guid) { F_Selection->CheckSecletUnit(guid); });
        events.RegAction<int64_t>("UnitCardEvent", Battleground::LoadUnitCard);
        events.RegAction<int64_t>("ReviveUnitEvent", [this](int64_t guid) { Revive(guid); });
    }
    void HearOfBattle()
    {
        On("W2C_StartReadyBattle", &MainCobatPanel::Begin);
        On("G2C_LoginGate", &MainCobatPanel::AskAgain);
        Hear("InformChangeBattaleData", [this] { F_Header->ChangeData(); });
        On<W2C_WarUseMedicament>([this](const auto& reply) { F_Consumables->TakeReply(reply); });
        On(&MainCobatPanel::ShowFlags);
        On<W2C_OwnBattlegroundInfo>([this](const auto& figures) { F_Battleground->UpateBattleDamage(figures); });
        On<W2C_InformBesiegeCityBocount>([this](const auto& wave) { ShowWave(wave.boCount); });
        On<W2C_TranscriptCityDamage>([this](const auto& news) { F_Siege->UpdateCityDamage(news); });
        On<F2C_InformPlayerBattlegroundEnd>([this](const auto& end) { StartCoroutine(End(end)); });
    }
    // For events whose arguments do not matter. The call is copied into the handler, so it
    // outlives this function.
    void Hear(const char* event, std::function<void()> call)
    {
        mUiPlane->mMsgMesh.RegEvent(event, [call](const Args&) { call(); });
    }

    bool AddAction() override
    {
        // The listeners come before the set-up calls below: InitSettingCameraModel raises
        // switched, and LoadTroopsItem can raise selected. Set later, they would miss the first
        // state, and the bars and the attack button would not match it.
        F_Selection->selected.Set(this, [this](Unit* unit) { ShowBars(unit); });
        F_Steering->switched.Set(this, [this](bool isJoy) { ShowJoystickBlocks(isJoy); });
        // This goes through ChooseType, so the mode buttons are redrawn as well and, on a build
        // with a joystick, the joystick follows the new mode.
        F_Header->begun.Set(this, [this] { F_Steering->PlayByItself(); }); // nobody stands idle under fire
        F_Tools->LoadTools();
        F_MiniMap->SetInfo();
        F_Steering->InitJoy();
        F_Steering->InitSettingCameraModel();
        F_Steering->LoadTypeBtn();
        F_Selection->LoadTroopsItem();

        Every(0.2f, [this] { F_Selection->UpdateTroops(); });
        Every(0.5f, [this] { F_Tools->ShowFSP(); });
        Every(0.5f, [this] { F_MiniMap->UpdateIcon(); });
        Every(0.5f, [this] { F_Consumables->UpdateConsumable(); });
        Every(1, [this] { F_Battleground->UpdateOwnReviveTime(); });
        Every(1, [this] { F_Selection->UpdateUnitInfo(); });
        Every(3, [this] { F_MiniMap->UpdateMapUintIcon(); });
        EachFrame(&MainCobatPanel::Update);
        return true;
    }
    void Every(float seconds, std::function<void()> call)
    {
        // The period is given to the timer and also returned from each run, so the interval stays
        // the same.
        mUiPlane->mMsgMesh.RegTimer(
            [seconds, call](Timer_Logic&)
            {
                call();
                return seconds;
            },
            seconds);
    }
    // The flag is static and outlasts the panel. Closing it with the stick pushed would otherwise
    // leave the flag set, as Steering clears it only in a later frame.
    void Clear() override { MapManage::isHandMove = false; }

    void Update()
    {
        F_Battleground->UpdateFlag();
        F_Skills->UpdateSkill();
        // Flags and cooldowns above are refreshed in every phase; the countdown, the blows and the
        // joystick run only between the start and the end of the fight.
        if (Orders().IsReadyCombat || Orders().IsEndCombat) return;
        F_Header->Countdown();
        SkillBar::UpdateUseSkill();
        F_Steering->UpdateJoy();
    }

    /// The line broke before he was told which battle this is.
    void AskAgain()
    {
        // A key of 0 counts as no battle known yet; with any other key a new login sends nothing
        // from here.
        if (Battle().key == 0) ZCommonFunction::Send(C2W_StartReadyBattle{});
    }
    void Begin()
    {
        F_Header->InitData();
        F_Siege->LoadCityDamage();
        F_Battleground->SetMapData(*F_MiniMap);
        F_MiniMap->UpdateMapUintIcon();
        // The buttons drawn in AddAction may have been hidden, because ShowTypeBtn shows none
        // until combat has started.
        F_Steering->LoadTypeBtn(); // one that has begun already goes on by itself
    }

    // The message is taken by value, because the coroutine goes on for three seconds after the
    // handler's reference has gone. News of a battle with another key is dropped.
    Routine End(F2C_InformPlayerBattlegroundEnd end)
    {
        if (end.key != Battle().key) co_return;
        // Set before the wait, so that Update stops the countdown and the controls while the
        // banner is up.
        Orders().IsEndCombat = true;
        F_Header->ShowBanner(TranslationString(end.win == 1 ? "2052" : end.win == 2 ? "2053" : "2054"));
        co_await Seconds(3);
        FightScreen::Leave();
        F_Header->HideBanner();
    }

    // Null is passed on as it is, and both blocks then hide their bars. After a hero's fall this
    // can run two seconds later than the selection itself.
    void ShowBars(const Unit* unit)
    {
        F_Skills->LoadSkillObj(unit);
        F_Consumables->LoadConsumableObj(unit);
    }
    void ShowJoystickBlocks(bool isJoy)
    {
        F_Selection->ShowAllToggle(isJoy);
        F_PkSkill.SetActive(isJoy);
    }
    void ShowFlags(const W2C_OccupyFlagData& news)
    {
        // The battleground takes the news first, since the flags for the header are then read back
        // from it.
        F_Battleground->UpdateFlagData(news);
        F_Header->ShowTeams(F_Battleground->FlagsOf(1), F_Battleground->FlagsOf(2), news.score1, news.score2);
    }
    void ShowWave(int32_t wave)
    {
        F_Siege->UpdateCityData(wave);
        Debuge::LogError(fmt::format("第几波={}", wave));
    }
    void Revive(int64_t guid)
    {
        // The unit is reborn before LoadUnitData puts it back under orders and rebuilds the list,
        // which leaves out units without hit points. The lookup afterwards can find nothing, hence
        // the null test before the camera moves.
        ZTInput::Instance().UnitOnReborn(guid);
        F_Selection->LoadUnitData(guid);
        const Unit* unit = ZTInput::FindUnit(guid);
        if (unit && unit->Camp == EBattleCamp::E && Battle().State == WarState::Battlegroundwaring)
            BattleMapManage::Instance().SettingCameraPosition(unit->Pos().x, unit->Pos().y);
    }
};
PANEL(MainCobatPanel)
} // namespace BattleScreen
