/*
 * Decides which fight has the screen, and keeps the state of the one request for a place in a
 * fight. Enter moves that state from None to Asked, EntryAnswered to Granted or back to None, and
 * Show ends a granted place once a fight is shown. Leave and Invite look at it before they act.
 * What can't be done yet is left to a coroutine, which waits for its condition and then calls the
 * same public functions again.
 */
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
#include "save/RoleManager.h"
#include "save/Unanswered.h"

namespace
{
// Fight::None has no entry, and at() would throw for it, so Show returns before it looks None up.
const std::map<Fight, const char*> fightWindows = {{Fight::Battle, "UIPanel/QPH/MainCobatPanel"},
                                                   {Fight::Duel, "UIPanel/QPH/ChallengeScenePanel"},
                                                   {Fight::Siege, "UIPanel/QPH/PlaceInSoldierPanel"}};

bool IsSceneSeen() { return !ZLoadSceneManager::Instance().IsSwitching(); }

/// He taps the map, or the build menu, and what opens now would take his next tap.
bool IsBuilding()
{
    using enum GamePattern;
    const GamePattern pattern = RoleManager::Instance().mGamePattern;
    return pattern == CraterPattern || pattern == MovePattern || pattern == ClearPattern;
}

// Both arguments are taken by value because the coroutine goes on after its caller has returned,
// and references would dangle.
Routine Wait(std::function<bool()> isTime, std::function<void()> act)
{
    co_await Until(std::move(isTime));
    act();
}

void Once(const std::function<bool()>& isTime, std::function<void()> act)
{
    if (isTime()) return act();
    Routines::Start({}, Wait(isTime, std::move(act)), "what waits for the screen");
}

SentRequest entry; // the last one for a place in a fight,
enum class Place
{
    None,
    Asked,
    Granted            // but the screen doesn't show that fight yet
} place = Place::None; // and what became of it

// A request that got lost counts as no step at all, or a broken line would block leaving and
// invitations for good.
bool IsAt(Place step) { return place == step && !entry.IsLost(); }

// The unanswered requests themselves are searched, so there is no flag here that could get out of
// step with them.
bool IsLeaving()
{
    bool isAsked = false;
    Unanswered::Instance().Each<C2G_RequestQuitBalltefield>([&](const auto&) { isAsked = true; });
    return isAsked;
}

// A request to leave names no fight. On its way together with one to enter, it would end what he enters.

Routine LeaveOnceAnswered(std::string why)
{
    co_await Until([] { return !IsAt(Place::Asked); });
    FightScreen::Leave(why);
}

Routine EnterOnceOut(C2G_RequestEnterBattleground request)
{
    co_await Until([] { return !IsLeaving(); });
    FightScreen::Enter(std::move(request));
}

void GiveUpPlace()
{
    // Leave does nothing while a place is granted, so the place has to be given up first.
    place = Place::None;
    FightScreen::Leave();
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
    // This stands before the comparison below, so the place is also used up when the window of
    // that fight is open already.
    if (fight != Fight::None && place == Place::Granted) place = Place::None;
    if (fight == shown) return;
    if (shown != Fight::None) SceneManager::Instance().CloseWindos(fightWindows.at(shown));
    if (fight == Fight::None) return;
    SceneManager::Instance().CloseWindos(NoviceManager::window); // what the guide points at is gone
    SceneManager::Instance().ShowWindos(fightWindows.at(fight));
}

bool FightScreen::Enter(C2G_RequestEnterBattleground request)
{
    // Without a line there is no waiting: the request goes straight to Send, whose 0 tells the
    // caller that it failed and leaves the former place as it was.
    if (HotManage::IsOpen() && IsLeaving())
    {
        Routines::Start({}, EnterOnceOut(std::move(request)), "entering once he is out");
        return true;
    }
    const int32_t number = ZCommonFunction::Send(std::move(request));
    if (number == 0) return false;
    entry = SentRequest(number);
    place = Place::Asked;
    return true;
}

void FightScreen::EntryAnswered(bool isGranted) { place = isGranted ? Place::Granted : Place::None; }

void FightScreen::Leave(const std::string& why)
{
    // After the answer Leave runs again. If the place was granted, it returns at the next line and
    // he goes to the new fight; if it was refused, he leaves the old one.
    if (IsAt(Place::Asked)) return void(Routines::Start({}, LeaveOnceAnswered(why), "leaving while he enters"));
    if (IsAt(Place::Granted)) return;
    if (!IsLeaving()) ZCommonFunction::Report(C2G_RequestQuitBalltefield{});
    if (!HotManage::IsOpen()) DialogManager::ShowTips("网络恢复后会自动回城。");
    if (!why.empty()) DialogManager::TellLater(why);
}

void FightScreen::OnceSeen(std::function<void()> act) { Once(IsSceneSeen, std::move(act)); }

void FightScreen::Invite(const char* window, SharedMessage invitation)
{
    // The window's name is kept as a bare pointer during the wait, so the caller has to pass text
    // that lives as long, such as a literal.
    const auto isFree = [window]
    {
        const bool isEntering = IsAt(Place::Asked) || IsAt(Place::Granted); // what opens now would close at once
        return IsSceneSeen() && !isEntering && !IsBuilding() && !SceneManager::Instance().GetActiveWindos(window);
    };
    const auto show = [=] { SceneManager::Instance().ShowWindos(window, WT_NoClose, {invitation}); };
    // A hero who is there at once is invited together with the answer at which the windows that sent him close.
    Routines::Start({}, Wait(isFree, show), "an invitation");
}

bool FightScreen::IsAwaited(int64_t heroId, int32_t battleType)
{
    const auto fighting = StateInBattle(WarState{battleType});
    const HeroState state{CityManage::Instance().GetHero(heroId)->state};
    // A kind of battle without a state of its own counts as awaited. An invitation to Plunder also
    // holds for a hero in the state DePlunder.
    return !fighting || state == fighting || (fighting == HeroState::Plunder && state == HeroState::DePlunder);
}

void FightScreen::GoFrom(Owner owner, std::function<void()> go, std::function<void()> stay)
{
    if (Shown() != Fight::Siege || !SiegeRecord::IsRunning()) return go();
    const auto giveUp = [go = std::move(go)]
    {
        // Set before he goes, so that GoOn doesn't ask him a second time when the answer to his
        // request arrives.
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
    // Reading the flag also clears it, so one siege given up spares him one question. Otherwise
    // GoFrom asks if a siege is running by now, and staying there gives up the granted place.
    if (std::exchange(BattleManager::Instance().isGivenUp, false)) return go();
    OnceSeen([go = std::move(go)] { GoFrom({}, go, GiveUpPlace); });
}
