/*
 * Keeps CityManage's soldier counts, the troops of its heroes and the facilities outside in step
 * with the server. Some messages bring lists and others a single entry, so for soldiers, troops
 * and facilities there are handlers of both kinds that write to the same records. Rows without a
 * handler store nothing here.
 */
#include "framework/PlayerManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_AllocationSoldiert.h"
#include "protocol/F2C_CityDefenseHeroWorkFinish.h"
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
    // Nothing in this loop touches the stacks that the message leaves out.
    for (const auto& stack : msg.soldiers) city.mSoldierList.Told(stack.soldierId)->numble = stack.numble;
}

void OnStack(CityManage& city, const F2C_UpdatePlayerSoldier& msg)
{
    city.SetSoldier(msg.soldierId)->numble = msg.numble;
}

// The whole entry at that position is overwritten, not just its number.
void OnTroop(CityManage& city, const F2C_UpdatePlayerHeroSoldier& msg)
{
    *city.GetHeroSoldier(msg.heroId, msg.pos) = {.soldierId = msg.soldierId, .numble = msg.numble, .pos = msg.pos};
}

void OnTroops(CityManage& city, const S2C_UpdateSlgHeroSoldiers& msg)
{
    // These troops come in another form than the stored one, so the lambda translates them: a
    // proId of 3 with a num of 50 becomes soldierId 3 with a numble of 50.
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
    // Without data the city stays as it is and the result is false.
    if (msg.data) city.SetMapFacility(*msg.data);
    return msg.data.has_value();
}

void OnWorkDone(CityManage& city, const F2C_CityDefenseHeroWorkFinish& msg)
{
    // A facility that isn't known is passed over. Where it has an object, SetData is called after
    // both values are stored, so that it can't work from the old ones.
    const auto facility = city.GetMapFacility(msg.id);
    if (!facility) return;
    facility->naiJiu = msg.naiJui;
    facility->shiQi = msg.shiQi;
    if (facility->go) facility->go->SetData();
}

void OnBarracksCities(CityManage& city, const W2C_InformBarracksList& msg) { city.mInformBarracksList = msg; }

const MessageTable kSoldierMessages = {
    Row<F2C_InformPlayerSoldiers>(OnSoldiers),
    Row<F2C_UpdatePlayerSoldier>(OnStack).Raises("UpdatePlayerSoldier"),
    Row<F2C_DismissalSoldier>().WhateverError(),
    Row<F2C_UpdatePlayerHeroSoldier>(OnTroop).Raises(" UpdatePlayerHeroSoldier"),
    Row<S2C_UpdateSlgHeroSoldiers>(OnTroops).Raises(" UpdatePlayerHeroSoldier"),
    Row<F2C_AllocationSoldiert>().Raises("AllocationSoldiert"),
    Row<F2C_DischargeHeroSoldiert>().Raises("DischargeHeroSoldiert"),
    Row<F2C_TroopDeploymentOrderHero>().WhateverError(),
    Row<F2C_GetPlayerSuburbDatas>(OnSuburb),
    Row<F2C_CityDefenseHeroWorkFinish>(OnWorkDone),
    Row<F2C_InformFacilityData>(OnFacility),
    Row<W2C_InformBarracksList>(OnBarracksCities).Raises("BarracksCityEnevt"),
};
} // namespace
