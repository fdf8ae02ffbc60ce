#include "common/Requests.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/SceneManager.h"
#include "framework/ZEngine.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/C2F_GloryDoorInfo.h"
#include "protocol/F2C_AddCountExtremity.h"
#include "protocol/F2C_AddCountGloryDoor.h"
#include "protocol/F2C_AddMestBossRoom.h"
#include "protocol/F2C_ArenaAdAddCount.h"
#include "protocol/F2C_ArenaApply.h"
#include "protocol/F2C_AttackExtremity.h"
#include "protocol/F2C_AttackGloryDoor.h"
#include "protocol/F2C_AutoSettingMestBoss.h"
#include "protocol/F2C_BeginAttGloryDoor.h"
#include "protocol/F2C_BeginWarBeastChallenge.h"
#include "protocol/F2C_BuyArenaItem.h"
#include "protocol/F2C_BuyExtremity.h"
#include "protocol/F2C_BuyWarBeas.h"
#include "protocol/F2C_ExtremityInfo.h"
#include "protocol/F2C_GloryDoorInfo.h"
#include "protocol/F2C_HeroRankingDatas.h"
#include "protocol/F2C_JingJiGloryDoor.h"
#include "protocol/F2C_MestBossBackHeros.h"
#include "protocol/F2C_MestBossCreateRoom.h"
#include "protocol/F2C_MestBossHero.h"
#include "protocol/F2C_MestBossRoomBeginWar.h"
#include "protocol/F2C_MestBossRoomHeros.h"
#include "protocol/F2C_MestBossRooms.h"
#include "protocol/F2C_MestBossRoomSceletAuto.h"
#include "protocol/F2C_NestBossHeroClearCD.h"
#include "protocol/F2C_QuitAttackGloryDoor.h"
#include "protocol/F2C_QuitMestBossRoom.h"
#include "protocol/F2C_ResetWarBeastChallenge.h"
#include "protocol/F2C_SendHeroAutoArenaInfo.h"
#include "protocol/F2C_SettingHeroAutoArena.h"
#include "protocol/F2C_UsserArenaInfo.h"
#include "protocol/F2C_WarBeasResInfo.h"
#include "protocol/F2C_WarBeastChallengeData.h"
#include "protocol/M2C_InformAttGloryDoor.h"
#include "protocol/R2C_ArenaRankingList.h"
#include "protocol/R2C_ChallengeRankingList.h"
#include "protocol/R2C_RankingList.h"
#include "records/online/CityManage.h"
#include "records/online/States.h"

// Rankings, the arena, the challenges, the glory door and the rooms of nests.
namespace
{
void OnArenaApply(CityManage& city, const F2C_ArenaApply& msg)
{
    city.GetHero(msg.id)->state = static_cast<int32_t>(HeroState::ArenaQueueUp);
}

void OnGloryDoor(const F2C_GloryDoorInfo& msg)
{
    const char* window = msg.attProid != 0 ? "UIPanel/QPH/HeroGloryDoorPanel" : "UIPanel/QPH/GloryDoorPanel";
    SceneManager::Instance().ShowWindos(window, WT_Normal, {SharedMessage(std::make_shared<F2C_GloryDoorInfo>(msg))});
}

/// The door opens again once the player is back in a city of his.
Routine ShowGloryDoor()
{
    do co_await NextFrame();
    while (!ZLoadSceneManager::Instance().IsInCity());
    ZCommonFunction::Send(C2F_GloryDoorInfo{});
}

void OnStageFought(const M2C_InformAttGloryDoor&)
{
    Routines::Start(ZEngine::Instance(), ShowGloryDoor(), "ShowGloryDoor");
}

// clang-format off
const MessageTable kContestMessages = {
    Row<R2C_RankingList>            ("上传排行数据"),
    Row<F2C_HeroRankingDatas>       ("请求英雄排行"),
    Row<R2C_ArenaRankingList>       ("排行数据"),
    Row<R2C_ChallengeRankingList>   ("排行数据"),

    Row<F2C_ArenaApply>             ("请求竞技场报名", OnArenaApply),
    Row<F2C_UsserArenaInfo>         ("玩家竞技数据"),
    Row<F2C_BuyArenaItem>           ("购买竞技奖品"),
    Row<F2C_SendHeroAutoArenaInfo>  ("英雄竞技选择自动"),
    Row<F2C_SettingHeroAutoArena>   ("英雄竞技选择自动"),
    Row<F2C_ArenaAdAddCount>        ("增加单挑次数"),

    Row<F2C_AttackExtremity>        ("极限挑战"),
    Row<F2C_ExtremityInfo>          ("极限挑战信息"),
    Row<F2C_AddCountExtremity>      ("增加次数极限挑战"),
    Row<F2C_BuyExtremity>           ("购买极限挑战奖励"),

    Row<F2C_WarBeastChallengeData>  ("战兽挑战副本信息"),
    Row<F2C_BeginWarBeastChallenge> ("战兽挑战副本"),
    Row<F2C_ResetWarBeastChallenge> ("重置战兽挑战副本"),
    Row<F2C_WarBeasResInfo>         ("战兽挑战信息"),
    Row<F2C_BuyWarBeas>             ("购买战兽挑战"),

    Row<F2C_GloryDoorInfo>          ("荣耀之门", OnGloryDoor),
    Row<F2C_AttackGloryDoor>        ("开始打荣耀之门"),
    Row<F2C_QuitAttackGloryDoor>    ("退出打荣耀之门"),
    Row<F2C_AddCountGloryDoor>      ("加次数荣耀之门"),
    Row<F2C_JingJiGloryDoor>        ("晋级荣耀之门"),
    Row<F2C_BeginAttGloryDoor>      ("开始攻击荣耀之门"),
    Row<M2C_InformAttGloryDoor>     ("通知荣耀之门", OnStageFought),

    Row<F2C_MestBossRooms>          ("巢穴房间列表"),
    Row<F2C_AddMestBossRoom>        ("加入巢穴房间").Tip("1878"),
    Row<F2C_QuitMestBossRoom>       ("退出巢穴房间").Tip("1879"),
    Row<F2C_MestBossRoomHeros>      ("查看巢穴房间"),
    Row<F2C_MestBossRoomBeginWar>   ("巢穴房间开战"),
    Row<F2C_MestBossRoomSceletAuto> ("巢穴房间选择自动").WhateverError(),
    Row<F2C_MestBossBackHeros>      ("巢穴英雄回城"),
    Row<F2C_NestBossHeroClearCD>    ("巢穴英雄加速"),
    Row<F2C_MestBossCreateRoom>     ("巢穴创建房间").Tip("1880"),
    Row<F2C_MestBossHero>           ("请示巢穴Boss哪个有自己的英雄"),
    Row<F2C_AutoSettingMestBoss>    ("巢穴自动设置列表"),
};
// clang-format on
} // namespace
