#include "framework/PlayerManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_AddCityDefenseHeroWorkNum.h"
#include "protocol/F2C_AllocationSoldiert.h"
#include "protocol/F2C_BuyArmyProvisions.h"
#include "protocol/F2C_CityDefenseHeroData.h"
#include "protocol/F2C_CityDefenseHeroWorkFinish.h"
#include "protocol/F2C_CityDefenseSetting.h"
#include "protocol/F2C_CityOutDefenseHeroData.h"
#include "protocol/F2C_CityOutHeroWork.h"
#include "protocol/F2C_DischargeHeroSoldiert.h"
#include "protocol/F2C_DismissalSoldier.h"
#include "protocol/F2C_GetPlayerSuburbDatas.h"
#include "protocol/F2C_InformFacilityData.h"
#include "protocol/F2C_InformPlayerSoldiers.h"
#include "protocol/F2C_TroopDeploymentOrderHero.h"
#include "protocol/F2C_UpdatePlayerHeroSoldier.h"
#include "protocol/F2C_UpdatePlayerSoldier.h"
#include "protocol/S2C_UpdateSlgHeroSoldiers.h"
#include "protocol/W2C_InformBarracksList.h"
#include "records/online/CityManage.h"

// Soldiers in the city and under its heroes; the defence post and the facilities outside.

namespace
{
void OnSoldiers(CityManage& city, const F2C_InformPlayerSoldiers& msg)
{
    for (const auto& stack : msg.soldiers) city.mSoldierList.Told(stack.soldierId)->numble = stack.numble;
}

void OnStack(CityManage& city, const F2C_UpdatePlayerSoldier& msg)
{
    city.SetSoldier(msg.soldierId)->numble = msg.numble;
}

void OnTroop(CityManage& city, const F2C_UpdatePlayerHeroSoldier& msg)
{
    *city.GetHeroSoldier(msg.heroId, msg.pos) = {.soldierId = msg.soldierId, .numble = msg.numble, .pos = msg.pos};
}

void OnTroops(CityManage& city, const S2C_UpdateSlgHeroSoldiers& msg)
{
    auto& troops = city.GetHero(msg.heroId)->Soldiers;
    troops.Retell(msg.soldiers, [&](const auto& troop)
                  { troops.Set({.soldierId = troop.proId, .numble = troop.num, .pos = troop.pos}); });
}

void OnSuburb(CityManage& city, const F2C_GetPlayerSuburbDatas& msg)
{
    for (const auto& facility : msg.datas) city.SetMapFacility(facility);
}

bool OnFacility(CityManage& city, const F2C_InformFacilityData& msg)
{
    if (msg.data) city.SetMapFacility(*msg.data);
    return msg.data.has_value();
}

void OnWorkDone(CityManage& city, const F2C_CityDefenseHeroWorkFinish& msg)
{
    const auto facility = city.GetMapFacility(msg.id);
    if (!facility) return;
    facility->naiJiu = msg.naiJui;
    facility->shiQi = msg.shiQi;
    if (facility->go) facility->go->SetData();
}

void OnBarracksCities(CityManage& city, const W2C_InformBarracksList& msg) { city.mInformBarracksList = msg; }

// clang-format off
const MessageTable kSoldierMessages = {
    Row<F2C_InformPlayerSoldiers>     ("通知玩家士兵列表", OnSoldiers),
    Row<F2C_UpdatePlayerSoldier>      ("更新玩家士兵", OnStack).Raises("UpdatePlayerSoldier"),
    Row<F2C_DismissalSoldier>         ("更新玩家士兵").WhateverError(),
    Row<F2C_UpdatePlayerHeroSoldier>  ("更新玩家英雄士兵", OnTroop).Raises(" UpdatePlayerHeroSoldier"),
    Row<S2C_UpdateSlgHeroSoldiers>    ("更新英雄士兵列表", OnTroops).Raises(" UpdatePlayerHeroSoldier"),
    Row<F2C_AllocationSoldiert>       ("配置英雄士兵").Raises("AllocationSoldiert"),
    Row<F2C_DischargeHeroSoldiert>    ("卸下配置的英雄士兵").Raises("DischargeHeroSoldiert"),
    Row<F2C_TroopDeploymentOrderHero> ("英雄调兵").WhateverError(),
    Row<F2C_CityDefenseSetting>       ("城防所驻防英雄"),
    Row<F2C_CityDefenseHeroData>      ("城防所驻防英雄数据"),
    Row<F2C_GetPlayerSuburbDatas>     ("发送城外的设施", OnSuburb),
    Row<F2C_CityOutDefenseHeroData>   ("城外驻防英雄数据"),
    Row<F2C_CityOutHeroWork>          ("城外驻防英雄的工作"),
    Row<F2C_AddCityDefenseHeroWorkNum>("城外驻防英雄的工作"),
    Row<F2C_CityDefenseHeroWorkFinish>("城外驻防英雄的工作完成", OnWorkDone),
    Row<F2C_BuyArmyProvisions>        ("购买军粮"),
    Row<F2C_InformFacilityData>       ("通知城外设施", OnFacility),
    Row<W2C_InformBarracksList>       ("通知营寨列表", OnBarracksCities).Raises("BarracksCityEnevt"),
};
// clang-format on
} // namespace
