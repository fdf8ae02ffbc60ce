/*
 * Applies the server's answers about upgrades, studies and drills to CityManage and books what
 * they cost. A begun work is listed while it runs and its price is charged; a study or drill that
 * ends or is cancelled leaves its list, while a building has its end time cleared. Cancelling
 * gives back half. Charges and refunds meet in BookTerritoryCosts, which gets the prices from the
 * table rows, not from the messages.
 */
#include "common/ServerTime.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/UnitTables.h"
#include "framework/PlayerManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_CancelDrillSoldier.h"
#include "protocol/F2C_CancelStudyTechnology.h"
#include "protocol/F2C_DrillSoldier.h"
#include "protocol/F2C_InformFiefTechnologyFinish.h"
#include "protocol/F2C_InformPlayerSoldierDrillFinish.h"
#include "protocol/F2C_UpLevelBuildins.h"
#include "protocol/F2C_UpLevelTechnology.h"
#include "protocol/S2C_InformFiefBuildData.h"
#include "protocol/S2C_InformFiefBuildFinish.h"
#include "protocol/S2C_InformPlayerBarrackins.h"
#include "protocol/S2C_InformPlayerStudyBarracking.h"
#include "records/Amounts.h"
#include "records/online/CityManage.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "ui/feedback/EffectManager.h"

// The territory's buildings, technologies and drills. The server takes their gold; the goods lie in the city, so they
// are taken and given back here.
//
// An answer may come after a login that has listed all that is under way. Then it still brings its price, but what has
// ended by now is not listed again.

namespace
{
// A work whose end time is exactly now has ended, which agrees with BuildingUpgrade::IsRunning.
bool HasEnded(int64_t endTime) { return endTime <= ZCommonFunction::GetNetworkTime(); }

void BookTerritoryCosts(int32_t gold, const Amounts& goods, int32_t times, bool isRefund)
{
    // Multiplying before halving keeps the rounding small: 3 soldiers at 5 each cost 15 and give
    // back 7, where halving first would give 6. The product has to fit in 32 bits.
    const auto amount = [&](int32_t each) { return each * times / (isRefund ? 2 : 1); };
    BagRecord& bag = RoleManager::Instance().mDataBag;
    // For gold nothing changes in the bag; it is only shown.
    if (gold > 0) EffectManager::Instance().AddUIFlyQueue(GoldItem, amount(gold), !isRefund);
    for (const auto [id, num] : goods)
    {
        isRefund ? bag.SetItemNumble(id, amount(num)) : bag.MinusItem(id, amount(num));
        // The sign runs against the bag: a charge of 30 takes 30 out of the bag and passes 30
        // here, and its refund passes -15.
        RoleManager::Instance().mArchiveDataList.Give(id, isRefund ? -amount(num) : amount(num));
        EffectManager::Instance().AddUIFlyQueue(id, amount(num), !isRefund);
    }
}

template <class Priced>
void ChargeFor(const Priced* row, int32_t times = 1)
{
    // Without a table row nothing is booked.
    if (row) BookTerritoryCosts(row->gold, row->need_res, times, false);
}

template <class Priced>
void RefundHalfOf(const Priced* row, int32_t times = 1)
{
    if (row) BookTerritoryCosts(row->gold, row->need_res, times, true);
}

// ---- Buildings

/// `lv` is the level that it has.
void BuildinsUpLvRes(int32_t proId, int32_t lv)
{
    // The price is that of the level to come: a building at level 4 pays by the row of level 5.
    if (const auto* row = BuildingDataAsset::Instance().Find(proId))
        ChargeFor(BuildingLvAsset::Instance().GetBuild(row->build_type, lv + 1));
}

bool OnUpgradeBegun(CityManage& city, const F2C_UpLevelBuildins& msg)
{
    if (!msg.building || msg.building->buildId == 0) return false;
    if (!HasEnded(msg.building->endTime)) city.buildingEntitys.Set(*msg.building);
    BuildinsUpLvRes(msg.building->buildId, msg.building->level);
    // Sent after the list and the goods are up to date, so that listeners read the new state.
    PlayerManager::Send("UpdateBuildingUpLVEvent", {msg.building->buildId});
    PlayerManager::Send("UpdateBuildingEvent");
    return true;
}

bool OnBuildings(CityManage& city, const S2C_InformFiefBuildData& msg)
{
    // Entries with id 0 are skipped, yet a list of nothing else still gives true.
    for (const ZModel::Building& building : msg.buildings)
        if (building.buildId != 0) city.buildingEntitys.Set(building);
    return !msg.buildings.empty();
}

void OnUpgradeEnded(CityManage& city, const S2C_InformFiefBuildFinish& msg)
{
    const auto building = city.GetBuilding(msg.buildId);
    if (!building) return;
    // A zero end time makes IsRunning false at once, even if this message comes before the clock
    // here reaches the old end.
    building->endTime = 0;
    building->level = msg.level;
}

// ---- Technologies

bool OnStudyBegun(CityManage& city, const F2C_UpLevelTechnology& msg)
{
    if (!msg.study) return false;
    if (!HasEnded(msg.study->endTime)) city.studyTechnologyList.Set(*msg.study);
    ChargeFor(TechnologyAsset::Instance().GetTech(msg.study->proId, msg.study->level));
    return true;
}

void OnStudyCancelled(CityManage& city, const F2C_CancelStudyTechnology& msg)
{
    const auto known = city.GetTechnologyNull(msg.proId);
    RefundHalfOf(TechnologyAsset::Instance().GetTech(msg.proId, known ? known->level : 0));
    city.DeleteStudyTechnology(msg.proId);
}

void OnStudies(CityManage& city, const S2C_InformPlayerStudyBarracking& msg)
{
    city.studyTechnologyList.Retell(msg.studying);
}

void OnTechnologies(CityManage& city, const S2C_InformPlayerBarrackins& msg)
{
    city.mTechnologyList.Retell(msg.barracks);
}

void OnStudyEnded(CityManage& city, const F2C_InformFiefTechnologyFinish& msg)
{
    // The level comes from the message, so it doesn't depend on the study having been listed.
    city.GetTechnology(msg.proId)->level = msg.level;
    city.DeleteStudyTechnology(msg.proId);
}

// ---- Drills

bool OnDrillBegun(CityManage& city, const F2C_DrillSoldier& msg)
{
    if (!msg.soldier) return false;
    if (!HasEnded(msg.soldier->endTime)) city.drillSoldierList.Set(*msg.soldier);
    // Unasked, it reminds of a drill that has been paid for.
    if (msg.rpcId != 0) ChargeFor(Soldier_DrillAsset::Instance().Find(msg.soldier->soldierId), msg.soldier->numble);
    return true;
}

void EndDrill(CityManage& city, int64_t id)
{
    // Removed before the event, so that a listener that counts the drills no longer finds it.
    city.RemoveDrillSoldier(id);
    PlayerManager::Send("InformPlayerSoldierDrillFinish", {id});
}

void OnDrillEnded(CityManage& city, const F2C_InformPlayerSoldierDrillFinish& msg) { EndDrill(city, msg.id); }

void OnDrillCancelled(CityManage& city, const F2C_CancelDrillSoldier& msg)
{
    // The refund relies on the row and number in the message, as the drill is gone from the list
    // by then.
    EndDrill(city, msg.entityId);
    RefundHalfOf(Soldier_DrillAsset::Instance().Find(msg.proId), msg.num);
}

const MessageTable kTerritoryMessages = {
    Row<F2C_UpLevelBuildins>(OnUpgradeBegun),
    Row<S2C_InformFiefBuildData>(OnBuildings).Raises("UpdateBuildingEvent").WhateverError(),
    Row<S2C_InformFiefBuildFinish>(OnUpgradeEnded),
    Row<F2C_UpLevelTechnology>(OnStudyBegun).Raises("UpdateUpLevelTechnologyEvent"),
    Row<F2C_CancelStudyTechnology>(OnStudyCancelled),
    Row<S2C_InformPlayerStudyBarracking>(OnStudies),
    Row<S2C_InformPlayerBarrackins>(OnTechnologies),
    Row<F2C_InformFiefTechnologyFinish>(OnStudyEnded).Raises("InformFiefTechnologyFinish"),
    Row<F2C_DrillSoldier>(OnDrillBegun).Raises("DrillSoldier"),
    Row<F2C_CancelDrillSoldier>(OnDrillCancelled),
    Row<F2C_InformPlayerSoldierDrillFinish>(OnDrillEnded),
};
} // namespace
