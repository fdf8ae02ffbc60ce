/*
 * Plays a duel that the server has already worked out, blow by blow, and ends with the result.
 * AddAction clears old blows, sets up both sides and starts Play, which waits for the start and
 * then takes blows from the queue shared through DuelBlows. Server messages meanwhile change the
 * heroes, bars, buffs and text lines. The result is shown once EndTemp has come, either by Play
 * when the blows run out or by EndAnim after a hero has fallen. Update moves the clock and bars in
 * each frame, whatever the routines are doing.
 */
#include "audio/ZTAudio.h"
#include "battle/contests/DuelBlows.h"
#include "battle/control/BattleManage.h"
#include "battle/entry/FightScreen.h"
#include "battle/entry/Outcome.h"
#include "battle/scene/Users.h"
#include "common/Colours.h"
#include "common/Requests.h"
#include "common/ServerTime.h"
#include "engine/controls/ZCText.h"
#include "engine/Random.h"
#include "framework/PlayerManager.h"
#include "protocol/C2M_EnterWarScene.h"
#include "protocol/F2C_InformPlayerAttData.h"
#include "protocol/F2C_InformPlayerBuffData.h"
#include "protocol/F2C_InformPlayerBuffDatas.h"
#include "protocol/F2C_InformPlayerChallengeEnd.h"
#include "protocol/F2C_InformPlayerDamageDect.h"
#include "protocol/M2C_HeroUseSkill.h"
#include "protocol/M2C_UnitRecoverHp.h"
#include "protocol/W2C_InformHeroUseHpMpEffect.h"
#include "protocol/W2C_WarUseMedicament.h"
#include "ui/blocks/PanelPage.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"
#include "ui/tween/ZTween.h"
#include "windows/duel/DuelBars.h"
#include "windows/duel/DuelStage.h"
#include "windows/shops/Offers.h"

/// The screen of a duel. The server fights it; this plays its blows in turn, and shows the result.
class ChallengeScenePanel final : public HotfixComponent
{
    PageOf<DuelStage> F_Stage{this, "F_Stage"};
    PageOf<DuelSide> F_WoData{this, "F_WoData"}, F_DiData{this, "F_DiData"};
    PageOf<DuelBars> F_Bars{this, "F_Bars"};
    List<ZCText> F_DectText{this, "F_DectText", &ChallengeScenePanel::ShowLine};
    Control<ZCText> F_HuiHoText{this, "F_HuiHoText"}, F_TimeText{this, "F_TimeText"};
    Control<SceneObject> F_Cen{this, "F_Cen"}, F_State{this, "F_State"};
    Control<ZCText> F_StateText{this, "F_StateText"}, F_ExpText{this, "F_ExpText"}, F_ValText{this, "F_ValText"};
    Control<ZCommonBt> F_CloseButton{this, "F_CloseButton", &ChallengeScenePanel::Leave};

    bool AddResEvent() override
    {
        On("ChallengeHeroEvent", &ChallengeScenePanel::HeroHasCome);
        On(&ChallengeScenePanel::ShowMedicine);
        On(&ChallengeScenePanel::ShowRecovery);
        On(&ChallengeScenePanel::HasUsedConsumable);
        On(&ChallengeScenePanel::HasUsedSkill);
        On("F2C_InformPlayerSkillAttData", &ChallengeScenePanel::ShowWounds);
        On(&ChallengeScenePanel::LoadDect);
        On(&ChallengeScenePanel::TakeBuff);
        On(&ChallengeScenePanel::TakeBuffs);
        On(&ChallengeScenePanel::TakeEnd);
        return true;
    }

    bool AddAction() override
    {
        ZTAudio::Instance().ActivateSceneMusic(false);
        ZTAudio::Instance().PlayMusic(Random::Range(0, 2) == 1 ? "SE/se_b006" : "SE/se_b000", 0.3f);
        F_Cen.SetActive(false);
        Blows().clear(); // one may have been on its way when the last duel was left
        ZCommonFunction::Send(C2M_EnterWarScene{});
        // Has to precede the binding below: Begin on each side drops its user, and the bars get
        // their two sides here, which Load reads.
        SetData();
        // Heroes who are already there are bound now. One who comes later is bound by HeroHasCome.
        for (const auto& [id, user] : Users::Instance().players) Bind(user);
        playback = StartCoroutine(Play());
        EachFrame(&ChallengeScenePanel::Update);
        return true;
    }

    void Clear() override
    {
        // The queue belongs to DuelBlows and outlives this panel, so blows not yet played have to
        // be thrown away here.
        Blows().clear();
        for (const bool isOwn : {true, false}) F_Stage->Figure(isOwn).ReleaseEffect();
        PlayerManager::Send("ActivateMusicEvent");
        if (auto* audio = ZTAudio::FindInstance()) audio->ActivateSceneMusic(true);
    }

    static const StartReadyBattle& Duel() { return BattleManage::Instance().mStartReadyBattle; }
    /// The start is brought forward when the other lord comes.
    static int64_t SecondsToStart() { return Duel().Start - ZCommonFunction::GetNetworkTime(); }
    static std::deque<F2C_InformPlayerAttData>& Blows() { return DuelBlows::Instance().PlayerChallengeAttAnimDataList; }

    // ---- Who fights

    /// The first of the battle's two heroes is that of its first camp. Gives his row.
    static int32_t Introduce(DuelSide& side, bool isEnemy, bool isFirst)
    {
        const StartReadyBattle& duel = Duel();
        if (isFirst)
            side.Begin(isEnemy, duel.OwnUserName, duel.OwnName, duel.OwnQuality, duel.OwnIcon);
        else
            side.Begin(isEnemy, duel.OtnUserName, duel.OtnName, duel.OtnQuality, duel.OtnIcon);
        return isFirst ? duel.OwnIcon : duel.OtnIcon;
    }

    void SetData()
    {
        // The battle's data name the heroes by camp, not by who is looking. For a player in Camp2
        // the first test is false and the second true, so his own side gets the Otn fields and the
        // enemy side the Own fields.
        const int32_t own = Introduce(*F_WoData, false, Duel().MyCamp == Duel().Camp1);
        const int32_t other = Introduce(*F_DiData, true, Duel().MyCamp == Duel().Camp2);
        F_Stage->LoadHero(own, other);
        F_Bars->Begin(*F_WoData, *F_DiData);
        // The first round is shown until a blow brings its own number.
        UpdateHuiHo(1);
    }

    /// By the lord's id: names may be equal.
    void Bind(const UserPtr& user)
    {
        if (!user || user->ActorType != EActorType::HERO) return;
        // A hero whose lord is not this player goes to the enemy side. The bars are not loaded for
        // him, as they show only the player's own skills.
        if (user->uid != Users::UID()) return F_DiData->Bind(user);
        F_WoData->Bind(user);
        // Only after the own side is bound, because Load looks the hero up through that side's
        // user. A second call does no harm: Load returns if the bars are already shown.
        F_Bars->Load();
    }

    void HeroHasCome(const Args& args) { Bind(Users::Instance().GetUnitUser(args.Get<int64_t>(0))); }

    // ---- The fight

    void Update()
    {
        const int64_t now = ZCommonFunction::GetNetworkTime();
        const bool isWaiting = now <= Duel().Start;
        // Counts down to the start first, then to the end. With Start 100 and End 220, time 90
        // shows 10 left and time 101 shows 119. Once the end has passed or EndTemp has come, the
        // last text stays.
        if (now <= Duel().End && !EndTemp)
            F_TimeText->SetText(ZCommonFunction::SetStrColor(
                ZCommonFunction::GetTimeShowStr((isWaiting ? Duel().Start : Duel().End) - now),
                isWaiting ? "5E964D" : "B0B0B0"));
        F_WoData->Update();
        F_DiData->Update();
        F_Bars->UpdateConsumable();
    }

    void UpdateHuiHo(int32_t index)
    {
        F_HuiHoText->SetText(ZCommonFunction::TranslationChamgeString("第\\n{0}\\n回\\n合", {index}));
    }

    /// The server's clock says how long each step lasts, whether its animation is through or not.
    Routine Play()
    {
        // Kept in acting so that it can be stopped when the time is up, even if the heroes are
        // still on their way. TakePlaces then puts them where the first blow needs them.
        acting = StartCoroutine(F_Stage->Approach(SecondsToStart));
        co_await Until([] { return SecondsToStart() < 0; });
        acting.Stop();
        F_Stage->TakePlaces();
        // The end may be told while blows are still queued. They are played out first, and the
        // loop ends only when both conditions are met.
        while (!EndTemp || !Blows().empty())
        {
            // A blow waits until both heroes are bound, since its attacker is told by entity and
            // its wounds are shown on both sides. When the end has come, nobody is waited for any
            // longer.
            co_await Until([this] { return EndTemp || (!Blows().empty() && F_WoData->user && F_DiData->user); });
            if (!Blows().empty()) co_await UpdateAttAnim();
        }
        // Brings the figures up to date after the last blow. If that shows a hero down,
        // PlayDeadAnim takes over and EndAnim shows the result; isdead keeps it from being shown
        // here as well. Without a fallen hero the result follows directly.
        ShowWounds();
        if (!isdead) StartCoroutine(ShowResult());
    }

    Routine UpdateAttAnim()
    {
        // A copy, because pop_front destroys the queue's element while the blow is still needed
        // across the waits below.
        const F2C_InformPlayerAttData blow = Blows().front();
        Blows().pop_front();
        UpdateHuiHo(blow.currHuiHo);
        bool isSeen = false;
        // Handed to Attack, to be run when the blow strikes. It notes in isSeen that the wounds
        // have been shown, so that they are not shown a second time at the end.
        const auto land = [this, &isSeen]
        {
            isSeen = true;
            ShowWounds();
        };
        acting = StartCoroutine(F_Stage->Attack(blow, F_WoData->Is(blow.entityId), land));
        // Gives even a blow whose end time is already past one frame before it is cut off.
        co_await NextFrame();
        // attAnimEndTime is in the server's milliseconds. Late blows therefore pass quickly until
        // the screen has caught up with the server.
        co_await Until([&blow] { return blow.attAnimEndTime < ZCommonFunction::GetNetworkMillisecond(); });
        acting.Stop();
        F_Stage->HideCritical();
        // Stopping the routine may leave a figure in the middle of a pose, so both go back to Idle
        // before the next blow.
        for (const bool isOwn : {true, false}) F_Stage->Figure(isOwn).Play(DuelFigure::Idle);
        if (!isSeen) ShowWounds(); // it came too late to be acted out
    }

    void ShowWounds()
    {
        F_WoData->InitHeroData();
        F_DiData->InitHeroData();
        // The numbers are still refreshed after a death, but the fall is not begun again. This
        // method is also called by a server event, not just by the blows.
        if (isdead) return;
        if (F_WoData->IsDown()) PlayDeadAnim(true);
        if (F_DiData->IsDown()) PlayDeadAnim(false);
    }

    // ---- The end

    void Leave() { FightScreen::Leave(); }

    void PlayDeadAnim(bool isOwn)
    {
        isdead = true;
        // The whole fight is stopped, not just the present blow: whatever is still queued will not
        // be played over the fallen hero.
        playback.Stop();
        acting.Stop();
        F_Stage->HideCritical();
        F_Stage->Figure(isOwn).Play(DuelFigure::Fall);
        PlayDuelSound("SE/se_d000b");
        // The winner is the other one: if the own hero has fallen, isOwn is true and hasOwnWon
        // false.
        StartCoroutine(EndAnim(!isOwn));
    }

    Routine EndAnim(bool hasOwnWon)
    {
        co_await F_Stage->Triumph(hasOwnWon);
        // A hero can be seen to fall before the server's result arrives, and ShowResult reads
        // EndTemp without testing it.
        co_await Until([this] { return EndTemp.has_value(); });
        co_await ShowResult();
    }

    Routine ShowResult()
    {
        // EndTemp must hold a value here; both callers make sure of that. An outcome without a
        // name leaves the text as it was.
        if (const char* result = NameOfOutcome(EndTemp->win)) F_StateText->SetKey(result);
        F_ExpText->SetText(Offers::Say("英雄经验+{0}", {EndTemp->exp}));
        F_ValText->SetText(Offers::Say("单挑值+{0}", {EndTemp->challengeValue}));
        F_Cen.SetActive(true);
        // The sign grows from a fifth of its size to full size in half a second, going slightly
        // beyond it before it settles.
        F_State->SetScale({0.2f, 0.2f});
        ZTween::ZOScale(*F_State, {1, 1}).SetDuration(0.5f).SetEaseMode(PM_EaseOutBack);
        // The result stands for five seconds, then the duel is left without a click. The close
        // button does the same earlier.
        co_await Seconds(5);
        FightScreen::Leave();
    }

    // ---- What else the server tells

    void TakeEnd(const F2C_InformPlayerChallengeEnd& news) { EndTemp = news; }
    void HasUsedConsumable(const W2C_WarUseMedicament& reply) { F_Bars->TakeReply(reply); }
    void ShowRecovery(const M2C_UnitRecoverHp& reply) { Refresh(reply.entityId); }

    void Refresh(int64_t entityId)
    {
        // Sets the numbers at once, while the bars glide to the new shares in Update.
        if (F_WoData->Is(entityId)) F_WoData->InitHeroData();
        if (F_DiData->Is(entityId)) F_DiData->InitHeroData();
    }

    void HasUsedSkill(const M2C_HeroUseSkill& reply)
    {
        F_Bars->TakeReply(reply);
        Refresh(reply.entityId);
    }

    void ShowMedicine(const W2C_InformHeroUseHpMpEffect& effect)
    {
        const bool isOwn = F_WoData->Is(effect.entityId);
        // The effect may concern an entity that is neither of the two; then nothing is played.
        if (isOwn || F_DiData->Is(effect.entityId)) F_Stage->Figure(isOwn).UseHpMpEffect(effect.state);
    }

    void TakeBuff(const F2C_InformPlayerBuffData& told)
    {
        if (told.buff) (F_WoData->Is(told.entityId) ? F_WoData : F_DiData)->TakeBuff(*told.buff);
    }
    void TakeBuffs(const F2C_InformPlayerBuffDatas& told)
    {
        for (const auto& buff : told.buffList) (F_WoData->Is(told.entityId) ? F_WoData : F_DiData)->TakeBuff(buff);
    }

    void LoadDect(const F2C_InformPlayerDamageDect& line)
    {
        txtList.push_front(line.txt);
        // Keeps the newest 30 lines: the 31st pushes out the oldest at the back. The list has to
        // be changed before Refurbish, since ShowLine reads it by index.
        if (txtList.size() > 30) txtList.pop_back();
        F_DectText->Refurbish(static_cast<int32_t>(txtList.size()));
    }

    void ShowLine(int32_t index, ZCText& line) { line.SetText(txtList[index]); }

    RunningRoutine playback, acting; // the whole fight; what the figures do just now
    bool isdead = false;
    // Empty until the server ends the duel. Play and EndAnim wait on it, and Update stops the
    // clock by it.
    std::optional<F2C_InformPlayerChallengeEnd> EndTemp;
    std::deque<std::string> txtList; // the newest first
};
PANEL(ChallengeScenePanel)
