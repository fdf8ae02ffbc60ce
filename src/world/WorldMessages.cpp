#include "common/Requests.h"
#include "framework/PlayerManager.h"
#include "framework/window/SceneManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/C2F_PlunderState.h"
#include "protocol/F2C_AddGatherCount.h"
#include "protocol/F2C_DownloadedSceneFileUser.h"
#include "protocol/F2C_GatherCount.h"
#include "protocol/F2C_HayDeliveryAddGold.h"
#include "protocol/F2C_HeroExpedition.h"
#include "protocol/F2C_HeroInSituRemain.h"
#include "protocol/F2C_HeroMoveInfo.h"
#include "protocol/F2C_HeroMoveTargetPos.h"
#include "protocol/F2C_InformTerritoryPos.h"
#include "protocol/F2C_InformWorldBuildins.h"
#include "protocol/F2C_InterceptHero.h"
#include "protocol/F2C_MapMoveUnit.h"
#include "protocol/F2C_MarchPreciseMove.h"
#include "protocol/F2C_MigrationCity.h"
#include "protocol/F2C_MomentBackCity.h"
#include "protocol/F2C_OpenPostHouse.h"
#include "protocol/F2C_OrientationHeroPos.h"
#include "protocol/F2C_PostHouse.h"
#include "protocol/F2C_PostHouseStates.h"
#include "protocol/F2C_RecallHero.h"
#include "protocol/F2C_ReconnoitreCityInfo.h"
#include "protocol/F2C_SendCityPos.h"
#include "protocol/F2C_SendMapPosUpdate.h"
#include "protocol/F2C_SettingNationFlag.h"
#include "protocol/F2C_TransportItem.h"
#include "protocol/F2C_WildMonsterAdAddCount.h"
#include "protocol/F2C_WildMonsterCount.h"
#include "protocol/S2C_SlgPlayerCastleInfo.h"
#include "protocol/W2C_InformBesiegeCityBocount.h"
#include "protocol/W2C_InformSLGTitleList.h"
#include "records/online/CityManage.h"
#include "world/Journeys.h"
#include "world/WorldManage.h"
#include "world/WorldObjects.h"

namespace
{
/// What the map shows has changed.
template <class Message>
void LookAgain(const Message&)
{
    WorldObjects::SendInformWorldItems();
}

template <class Reply>
void OnHeroPlaced(CityManage& city, const Reply& msg)
{
    HeroInfo& hero = *city.GetHero(msg.heroId);
    if constexpr (requires { msg.food; })
        hero.food = static_cast<int32_t>(msg.food);
    else
        hero.food = 0;
    hero.x = msg.x;
    hero.y = msg.y;
    WorldObjects::SendInformWorldItems();
}

void OnTitles(CityManage& city, const W2C_InformSLGTitleList& msg)
{
    city.mInformSLGTitleList = msg;
    WorldObjects::SendInformWorldItems();
}

void OnCityPlace(CityManage& city, const F2C_SendCityPos& msg)
{
    city.mUserData.x = msg.x, city.mUserData.y = msg.y;
    PlayerManager::Send("BarracksCityEnevt");
}

void OnCityMoved(CityManage& city, const F2C_MigrationCity& msg)
{
    if (msg.id == 0)
        OnCityPlace(city, {.x = msg.x, .y = msg.y});
    else if (const auto temple = city.GetTempleNull(msg.id))
        temple->curCivilization = 0;
    WorldObjects::SendInformWorldItems();
}

void OnHeroFound(const F2C_OrientationHeroPos& msg)
{
    const Vector2 place = WorldManage::CellToWorld(msg.x, msg.y);
    Journeys::LoadWorldScenen(place.x, place.y);
}

void OnHeroCard(const F2C_HeroMoveInfo& msg)
{
    SceneManager::Instance().ShowWindos("UIPanel/QPH/HeroMoveInfoPanel", WT_NoClose,
                                        {SharedMessage(std::make_shared<F2C_HeroMoveInfo>(msg))});
}

void OnPlunder(CityManage& city, const C2F_PlunderState& msg) { city.IsPlunder = msg.state; }

void OnTerritory(CityManage& city, const F2C_InformTerritoryPos& msg)
{
    city.TerritoryPosDict.clear();
    for (const auto& cell : msg.cells) city.AddTerritoryPos(cell.x, cell.y);
}

void OnNationFlag(CityManage& city, const F2C_SettingNationFlag& msg)
{
    if (msg.type == 0) city.mUserData.nation = msg.index;
    if (msg.type == 1 && city.mUnion) city.mUnion->localNation = msg.index;
}

// clang-format off
const MessageTable kWorldMessages = {
    Row<F2C_InformWorldBuildins>     ("通知建筑进入地图", WorldObjects::Replace).WhateverError(),
    Row<F2C_SendMapPosUpdate>        ("发送位置刷新", LookAgain<F2C_SendMapPosUpdate>),
    Row<F2C_SendCityPos>             ("发送自己的位置", OnCityPlace),
    Row<F2C_MigrationCity>           ("迁城", OnCityMoved).Tip("1894"),
    Row<F2C_InformTerritoryPos>      ("通知领位置", OnTerritory),
    Row<W2C_InformSLGTitleList>      ("发送领地称号", OnTitles),
    Row<F2C_SettingNationFlag>       ("设置国旗", OnNationFlag),

    Row<F2C_HeroMoveTargetPos>       ("请求英雄在世界地图移动到目标点", LookAgain<F2C_HeroMoveTargetPos>).Tip("1877"),
    Row<F2C_MarchPreciseMove>        ("请求精准到达", OnHeroPlaced<F2C_MarchPreciseMove>),
    Row<F2C_HeroExpedition>          ("请求英雄远征", OnHeroPlaced<F2C_HeroExpedition>),
    Row<F2C_HeroInSituRemain>        ("请求英雄原地驻扎", OnHeroPlaced<F2C_HeroInSituRemain>),
    Row<F2C_MomentBackCity>          ("请求英雄瞬间回城", OnHeroPlaced<F2C_MomentBackCity>),
    Row<F2C_RecallHero>              ("请求召回英雄", LookAgain<F2C_RecallHero>).Tip("1881"),
    Row<F2C_OrientationHeroPos>      ("请求定位英雄位置", OnHeroFound),
    Row<F2C_HeroMoveInfo>            ("请求点击地图上英雄展示信息", OnHeroCard),
    Row<F2C_MapMoveUnit>             ("请求集结驻扎奇迹的英雄"),
    Row<F2C_InterceptHero>           ("拦截英雄"),
    Row<F2C_HayDeliveryAddGold>      ("运粮车"),
    Row<F2C_TransportItem>           ("输送军粮"),

    Row<C2F_PlunderState>            ("通知是不是被掠夺", OnPlunder),
    Row<W2C_InformBesiegeCityBocount>("通知围城波数"),
    Row<S2C_SlgPlayerCastleInfo>     ("请求玩家城堡信息"),
    Row<F2C_ReconnoitreCityInfo>     ("侦察情况"),
    Row<F2C_DownloadedSceneFileUser> ("请求进入玩家领地"),

    Row<F2C_OpenPostHouse>           ("请求开启驿站"),
    Row<F2C_PostHouse>               ("请求开启驿站"),
    Row<F2C_PostHouseStates>         ("请求世界地图驿站传送状态"),
    Row<F2C_GatherCount>             ("采集次数").WhateverError(),
    Row<F2C_AddGatherCount>          ("加入采集次数"),
    Row<F2C_WildMonsterCount>        ("讨伐次数"),
    Row<F2C_WildMonsterAdAddCount>   ("增加讨伐次数"),
};
// clang-format on
} // namespace
