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
#include "protocol/C2F_SendCityWarSoldier.h"
#include "protocol/C2G_RequestEnterBattleground.h"
#include "protocol/C2W_StartReadyBattle.h"
#include "protocol/F2C_AddBattleground.h"
#include "protocol/F2C_BattlegroundInfo.h"
#include "protocol/F2C_BattlegroundUserData.h"
#include "protocol/F2C_BuyBattlegroundAward.h"
#include "protocol/F2C_CancelBattleground.h"
#include "protocol/F2C_EnterTranscriptCity.h"
#include "protocol/F2C_InformPlayerBattlegroundEnd.h"
#include "protocol/F2C_InformPlayerEnterBattleground.h"
#include "protocol/F2C_OpenTranscriptCity.h"
#include "protocol/F2C_SendCityWarClearData.h"
#include "protocol/F2C_SendWarCitySoldierTechnologyData.h"
#include "protocol/F2C_TranscriptCityDoudueAward.h"
#include "protocol/G2C_RequestEnterBattleground.h"
#include "protocol/G2C_RequestQuitBalltefield.h"
#include "protocol/S2C_BattlegroundEventDataMsg.h"
#include "protocol/W2C_BattlegroundOccupyFlag.h"
#include "protocol/W2C_InformChangeBattaleData.h"
#include "protocol/W2C_InformHeroCalculateEquipDamage.h"
#include "protocol/W2C_InformSoldierAtt.h"
#include "protocol/W2C_OccupyFlagData.h"
#include "protocol/W2C_OwnBattlegroundInfo.h"
#include "protocol/W2C_StartReadyBattle.h"
#include "protocol/W2C_TranscriptCityDamage.h"
#include "protocol/W2C_WarUseMedicament.h"
#include "records/online/CityManage.h"
#include "world/Journeys.h"

// Into a battle and out of it again, and what the server says of it as a whole.

namespace
{
void OnInvitation(CityManage& city, const F2C_InformPlayerEnterBattleground& msg)
{
    const auto hero = city.GetHero(msg.heroId);
    if (const auto state = StateInBattle(WarState{msg.battleType})) hero->state = static_cast<int32_t>(*state);
    if (!msg.isHide)
        FightScreen::Invite("UIPanel/QPH/CombatInfoPanel", std::make_shared<F2C_InformPlayerEnterBattleground>(msg));
}

void AskForBattle() { ZCommonFunction::Send(C2W_StartReadyBattle{}); }

void GoToBattle(const G2C_RequestEnterBattleground& msg)
{
    BattleManage::Instance().mStartReadyBattle = {.ProId = msg.proId, .X = msg.x, .Y = msg.y};
    if (msg.proId == 0) // a duel may have no field
        return WarState{msg.battleType} == WarState::Challenge ? AskForBattle() : void();
    Journeys::LoadBattleScenen(true, AskForBattle); // he may come from another hero's battle
    SpriteMsg::Instance().AddPreUnitEffectList(msg.preEffectIdList);
}

bool OnEntry(const G2C_RequestEnterBattleground& msg)
{
    const bool isGranted = msg.error == 0;
    FightScreen::EntryAnswered(isGranted);
    if (isGranted) FightScreen::GoOn([msg] { GoToBattle(msg); });
    return isGranted;
}

bool OnReady(BattleManage& battle, const W2C_StartReadyBattle& msg)
{
    if (msg.error != 0)
    {
        FightScreen::EntryAnswered(false); // nobody will come to that field
        if (FightScreen::Shown() != Fight::None)
            FightScreen::Leave(msg.message.empty() ? "这场战斗现在无法进入。" : msg.message);
        return false;
    }
    battle.mStartReadyBattle.Init(msg);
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
    const Fight left = FightScreen::Shown();
    if (left != Fight::Battle && left != Fight::Duel) return; // he is elsewhere, or on his way home already
    FightScreen::Show(Fight::None);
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
    std::shared_ptr<Equipment> wearer;
    if (msg.bagType == onHero || msg.bagType == onTroops) wearer = city.GetHeroble(msg.heroId);
    if (msg.bagType == onBeast) wearer = city.GetWarBeastNull(msg.heroId);
    const auto piece = wearer ? wearer->GetEquipble(msg.id) : msg.bagType == inBag ? city.GetItemble(msg.id) : nullptr;
    if (piece) piece->currDura = msg.dura;
}

void OnConsumed(CityManage& city, const W2C_WarUseMedicament& msg)
{
    const auto hero = city.GetHeroble(msg.heroId);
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
    if (msg.heroId != 0) FightScreen::Enter({.heroId = msg.heroId});
}

const MessageTable kEntryMessages = {
    Row<F2C_InformPlayerEnterBattleground>("通知玩家可以进入战场", OnInvitation),
    Row<G2C_RequestEnterBattleground>("通知玩家可以进入战场", OnEntry).WhateverError(),
    Row<W2C_StartReadyBattle>("请求已经到场景", OnReady).WhateverError(),
    Row<W2C_InformChangeBattaleData>("通知更新战斗数据", OnStrengths).Raises("InformChangeBattaleData"),
    Row<F2C_InformPlayerBattlegroundEnd>("通知玩家战场结束"),
    Row<G2C_RequestQuitBalltefield>("请示退出战场", OnQuit).WhateverError(),
    Row<W2C_InformSoldierAtt>("通知士兵附加属性", OnSoldierGifts),
    Row<W2C_InformHeroCalculateEquipDamage>("通知装备耐久度", OnWear).Raises(" W2C_InformHeroCalculateEquipDamage"),
    Row<W2C_WarUseMedicament>("请求领地里给英雄加血蓝", OnConsumed),

    // Battlegrounds
    Row<F2C_BattlegroundInfo>("战场信息"),
    Row<F2C_AddBattleground>("加入战场"),
    Row<F2C_CancelBattleground>("取消战场").Raises("F2C_AddBattleground"),
    Row<W2C_BattlegroundOccupyFlag>("战场内占领旗子"),
    Row<W2C_OccupyFlagData>("发送旗子占领情况"),
    Row<W2C_OwnBattlegroundInfo>("发送旗子占领情况").WhateverError(),
    Row<S2C_BattlegroundEventDataMsg>("请求事件详细信息", OnStandings),
    Row<F2C_BuyBattlegroundAward>("购买战场奖励"),
    Row<F2C_BattlegroundUserData>("战场中的信息"),

    // A union under siege, and wars between cities
    Row<F2C_OpenTranscriptCity>("开启围城"),
    Row<C2F_OpenTranscriptCityToPlayer>("开启围城通知成员", OnSiegeOpened).Raises("F2C_OpenTranscriptCity"),
    Row<F2C_EnterTranscriptCity>("进入围城", OnSiegeJoined),
    Row<W2C_TranscriptCityDamage>("围城伤害排名"),
    Row<F2C_TranscriptCityDoudueAward>("围城双倍奖励"),
    Row<F2C_SendWarCitySoldierTechnologyData>("发送领取攻击玩家"),
    Row<C2F_SendCityWarSoldier>("发送领取攻击玩家"),
    Row<F2C_SendCityWarClearData>("通知服务器清掉损失的士兵").WhateverError(),
};
} // namespace
