/*
 * Handles what the server says about getting into a battle and out of it. The table at the end
 * binds each message to a small function, or to none. An entry passes through several of them:
 * OnInvitation shows the offer, OnEntry takes the answer to the request for a place, GoToBattle
 * loads the field and has AskForBattle sent, and OnReady stores the opening data. FightScreen
 * keeps the state of the request and the windows, while BattleManage::mStartReadyBattle holds the
 * data of the battle that is being entered.
 */
#include "assets/remote/SpriteMsg.h"
#include "battle/control/BattleManage.h"
#include "battle/entry/FightScreen.h"
#include "battle/entry/Opponents.h"
#include "common/Requests.h"
#include "framework/Debuge.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/SceneManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/C2F_OpenTranscriptCityToPlayer.h"
#include "protocol/C2G_RequestEnterBattleground.h"
#include "protocol/C2W_StartReadyBattle.h"
#include "protocol/F2C_AddBattleground.h"
#include "protocol/F2C_CancelBattleground.h"
#include "protocol/F2C_EnterTranscriptCity.h"
#include "protocol/F2C_InformPlayerEnterBattleground.h"
#include "protocol/F2C_OpenTranscriptCity.h"
#include "protocol/F2C_SendCityWarClearData.h"
#include "protocol/G2C_RequestQuitBalltefield.h"
#include "protocol/S2C_BattlegroundEventDataMsg.h"
#include "protocol/W2C_InformChangeBattaleData.h"
#include "protocol/W2C_InformHeroCalculateEquipDamage.h"
#include "protocol/W2C_InformSoldierAtt.h"
#include "protocol/W2C_OwnBattlegroundInfo.h"
#include "protocol/W2C_WarUseMedicament.h"
#include "records/online/CityManage.h"
#include "world/Journeys.h"

// Into a battle and out of it again, and what the server says of it as a whole.

namespace
{
void OnInvitation(CityManage& city, const F2C_InformPlayerEnterBattleground& msg)
{
    const auto hero = city.GetHero(msg.heroId);
    // This happens for a hidden invitation too, since FightScreen::IsAwaited later compares the
    // hero's state with the kind of battle. A kind for which StateInBattle has no entry leaves the
    // state as it was.
    if (const auto state = StateInBattle(WarState{msg.battleType})) hero->state = static_cast<int32_t>(*state);
    if (!msg.isHide)
        FightScreen::Invite("UIPanel/QPH/CombatInfoPanel", std::make_shared<F2C_InformPlayerEnterBattleground>(msg));
}

void AskForBattle() { ZCommonFunction::Send(C2W_StartReadyBattle{}); }

void GoToBattle(const G2C_RequestEnterBattleground& msg)
{
    // The whole record is replaced, so the members not named here fall back to their defaults and
    // nothing of an earlier battle stays. Init fills in the rest when OnReady gets its answer.
    BattleManage::Instance().mStartReadyBattle = {.ProId = msg.proId, .X = msg.x, .Y = msg.y};
    // Without a field there is no scene to load, so a duel asks for its start at once. Another
    // kind with proId 0 stops here and asks for nothing.
    if (msg.proId == 0) // a duel may have no field
        return WarState{msg.battleType} == WarState::Challenge ? AskForBattle() : void();
    Journeys::LoadBattleScenen(true, AskForBattle); // he may come from another hero's battle
    SpriteMsg::Instance().AddPreUnitEffectList(msg.preEffectIdList);
}

bool OnEntry(const G2C_RequestEnterBattleground& msg)
{
    const bool isGranted = msg.error == 0;
    FightScreen::EntryAnswered(isGranted);
    // EntryAnswered has to come first: if the player prefers to stay in a siege, GoOn gives up the
    // place that was recorded there. The message is copied because GoOn may wait for the scene or
    // for the player's answer, long after this handler has returned.
    if (isGranted) FightScreen::GoOn([msg] { GoToBattle(msg); });
    return isGranted;
}

bool OnReady(BattleManage& battle, const W2C_StartReadyBattle& msg)
{
    if (msg.error != 0)
    {
        // This must precede Leave, which returns without asking the server while a place still
        // counts as granted.
        FightScreen::EntryAnswered(false); // nobody will come to that field
        if (FightScreen::Shown() != Fight::None)
            FightScreen::Leave(msg.message.empty() ? "这场战斗现在无法进入。" : msg.message);
        return false;
    }
    battle.mStartReadyBattle.Init(msg);
    // A duel may have no field, so its window is opened from here and not by a scene. Show also
    // ends the granted place.
    if (battle.mStartReadyBattle.State == WarState::Challenge) FightScreen::Show(Fight::Duel);
    return true;
}

void OnStrengths(BattleManage& battle, const W2C_InformChangeBattaleData& msg)
{
    battle.mStartReadyBattle.OwnNum = msg.ownNum;
    battle.mStartReadyBattle.OtnNum = msg.otnNum;
    battle.mStartReadyBattle.WinLose = msg.winLose;
}

void LeadOut()
{
    // The window is closed below, so a second answer to a request to quit finds no fight and does
    // nothing. A siege isn't ended by this message either.
    const Fight left = FightScreen::Shown();
    if (left != Fight::Battle && left != Fight::Duel) return; // he is elsewhere, or on his way home already
    FightScreen::Show(Fight::None);
    // A duel without a field was fought over whatever scene was loaded, so closing its window is
    // enough.
    if (ZLoadSceneManager::Instance().mCurGameProgress != GP_Battle) return;
    if (const auto& orders = BattleManage::Instance().mCombatAIState) orders->IsStartCombat = false;
    Journeys::ReturnToCity();
}

void OnQuit(const G2C_RequestQuitBalltefield&)
{
    Debuge::LogError("退出战场");
    FightScreen::OnceSeen(LeadOut); // the field may still load
}

void OnSoldierGifts(CityManage& city, const W2C_InformSoldierAtt& msg) { city.SoldierAttDataList = msg.datas; }

void OnWear(CityManage& city, const W2C_InformHeroCalculateEquipDamage& msg)
{
    constexpr int32_t inBag = 1, onHero = 3, onTroops = 4, onBeast = 7;
    // Heroes and war beasts are both searched through this common base, so one lookup serves for
    // either.
    std::shared_ptr<Equipment> wearer;
    if (msg.bagType == onHero || msg.bagType == onTroops) wearer = city.GetHeroble(msg.heroId);
    if (msg.bagType == onBeast) wearer = city.GetWarBeastNull(msg.heroId);
    // The city's own items are searched only for bag type 1. A message for type 3 with an unknown
    // hero finds no wearer and changes nothing, instead of hitting a piece in the bag.
    const auto piece = wearer ? wearer->GetEquipble(msg.id) : msg.bagType == inBag ? city.GetItemble(msg.id) : nullptr;
    if (piece) piece->currDura = msg.dura;
}

void OnConsumed(CityManage& city, const W2C_WarUseMedicament& msg)
{
    const auto hero = city.GetHeroble(msg.heroId);
    // The message carries what is left, not what was used: 3 sets the amount to 3, while 0 or less
    // takes the entry out. The search below comes after the removal, so it doesn't write a zero
    // into an entry that is gone.
    if (hero && msg.num <= 0) hero->ConsumableList.Remove(msg.id);
    if (const auto left = hero ? hero->ConsumableList.Find(msg.id) : nullptr) left->num = msg.num;
}

void OnStandings(const S2C_BattlegroundEventDataMsg& msg)
{
    SceneManager::Instance().ShowWindos("UIPanel/QPH/BattlegroundRankingPanel", WT_NoClose,
                                        {SharedMessage(std::make_shared<S2C_BattlegroundEventDataMsg>(msg))});
}

void OnSiegeOpened(CityManage& city, const C2F_OpenTranscriptCityToPlayer& msg)
{
    if (city.mUnion) city.mUnion->weiChengEndTime = msg.endtime;
}

void OnSiegeJoined(const F2C_EnterTranscriptCity& msg)
{
    // Hero id 0 means that nobody is to enter, so no request is sent. Otherwise the answer arrives
    // at OnEntry like that for any other battle.
    if (msg.heroId != 0) FightScreen::Enter({.heroId = msg.heroId});
}

// The names given to Raises are separate from the message types: a cancelled battleground raises
// the event that is named after an added one. OnEntry and OnReady read the error of their messages
// themselves.
const MessageTable kEntryMessages = {
    Row<F2C_InformPlayerEnterBattleground>(OnInvitation),
    Row<G2C_RequestEnterBattleground>(OnEntry).WhateverError(),
    Row<W2C_StartReadyBattle>(OnReady).WhateverError(),
    Row<W2C_InformChangeBattaleData>(OnStrengths).Raises("InformChangeBattaleData"),
    Row<G2C_RequestQuitBalltefield>(OnQuit).WhateverError(),
    Row<W2C_InformSoldierAtt>(OnSoldierGifts),
    Row<W2C_InformHeroCalculateEquipDamage>(OnWear).Raises(" W2C_InformHeroCalculateEquipDamage"),
    Row<W2C_WarUseMedicament>(OnConsumed),

    // Battlegrounds
    Row<F2C_CancelBattleground>().Raises("F2C_AddBattleground"),
    Row<W2C_OwnBattlegroundInfo>().WhateverError(),
    Row<S2C_BattlegroundEventDataMsg>(OnStandings),

    // A union under siege, and wars between cities
    Row<C2F_OpenTranscriptCityToPlayer>(OnSiegeOpened).Raises("F2C_OpenTranscriptCity"),
    Row<F2C_EnterTranscriptCity>(OnSiegeJoined),
    Row<F2C_SendCityWarClearData>().WhateverError(),
};
} // namespace
