#include "battle/entry/FightScreen.h"

#include "activities/guide/NoviceManager.h"
#include "battle/entry/Opponents.h"
#include "battle/siege/BattleManager.h"
#include "battle/siege/SiegeRecord.h"
#include "battle/units/SentRequest.h"
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2G_RequestQuitBalltefield.h"
#include "records/online/CityManage.h"
#include "save/HotManage.h"
#include "save/Unanswered.h"

namespace
{
const std::map<Fight, const char*> fightWindows = {{Fight::Battle, "UIPanel/QPH/MainCobatPanel"},
                                                   {Fight::Duel, "UIPanel/QPH/ChallengeScenePanel"},
                                                   {Fight::Siege, "UIPanel/QPH/PlaceInSoldierPanel"}};

bool IsSceneSeen() { return !ZLoadSceneManager::Instance().IsSwitching(); }

Routine ActOnceSeen(std::function<void()> act)
{
    co_await Until(IsSceneSeen);
    act();
}

SentRequest entry;                     // the last one for a place in a fight,
std::optional<bool> isEntered = false; // and its answer

bool IsEntering() { return !isEntered && !entry.IsLost(); }

/// A request to leave names no fight, and would end the one that he enters.
Routine LeaveUnlessEntered(std::string why)
{
    co_await Until([] { return !IsEntering(); });
    if (isEntered != true) FightScreen::Leave(why);
}
} // namespace

Fight FightScreen::Shown()
{
    for (const auto& [fight, window] : fightWindows)
        if (SceneManager::Instance().GetActiveWindos(window)) return fight;
    return Fight::None;
}

void FightScreen::Show(Fight fight)
{
    const Fight shown = Shown();
    if (fight == shown) return;
    if (shown != Fight::None) SceneManager::Instance().CloseWindos(fightWindows.at(shown));
    if (fight == Fight::None) return;
    SceneManager::Instance().CloseWindos(NoviceManager::window); // what the guide points at is gone
    SceneManager::Instance().ShowWindos(fightWindows.at(fight));
}

bool FightScreen::Enter(C2G_RequestEnterBattleground request)
{
    const int32_t number = ZCommonFunction::Send(std::move(request));
    if (number == 0) return false;
    entry = SentRequest(number);
    isEntered.reset();
    return true;
}

void FightScreen::EntryAnswered(bool isGranted) { isEntered = isGranted; }

void FightScreen::Leave(const std::string& why)
{
    if (IsEntering()) return void(Routines::Start({}, LeaveUnlessEntered(why), "leaving while he enters"));
    bool isAsked = false;
    Unanswered::Instance().Each<C2G_RequestQuitBalltefield>([&](const auto&) { isAsked = true; });
    if (!isAsked) ZCommonFunction::Report(C2G_RequestQuitBalltefield{});
    if (!HotManage::IsOpen()) DialogManager::ShowTips("网络恢复后会自动回城。");
    if (!why.empty()) DialogManager::TellLater(why);
}

void FightScreen::OnceSeen(std::function<void()> act)
{
    if (IsSceneSeen()) return act();
    Routines::Start({}, ActOnceSeen(std::move(act)), "what waits for the scene");
}

void FightScreen::Invite(const char* window, SharedMessage invitation)
{
    OnceSeen([=] { SceneManager::Instance().ShowWindos(window, WT_NoClose, {invitation}); });
}

bool FightScreen::IsAwaited(int64_t heroId, int32_t battleType)
{
    const auto fighting = StateInBattle(WarState{battleType});
    return !fighting || CityManage::Instance().GetHero(heroId)->state == static_cast<int32_t>(*fighting);
}

void FightScreen::GoFrom(Owner owner, std::function<void()> go, std::function<void()> stay)
{
    if (Shown() != Fight::Siege || !SiegeRecord::IsRunning()) return go();
    const auto giveUp = [go = std::move(go)]
    {
        BattleManager::Instance().isGivenUp = true;
        go();
    };
    HintData siege{.describe = ZCommonFunction::TranslationString(SiegeRecord::QuestionOnLeaving()),
                   .mConfirm = giveUp};
    if (stay)
    {
        siege.isnobgbtn = siege.ishideclosebtn = true; // he has to answer
        siege.mCloseAction = [stay = std::move(stay)](int32_t) { stay(); };
    }
    HintData::Ask(owner, std::move(siege));
}

void FightScreen::GoOn(std::function<void()> go)
{
    if (std::exchange(BattleManager::Instance().isGivenUp, false)) return go();
    OnceSeen([go = std::move(go)] { GoFrom({}, go, [] { Leave(); }); });
}
