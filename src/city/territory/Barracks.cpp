/*
 * Sums the batches in drillSoldierList by soldierId into the player's shared record, which is
 * rebuilt on each call, so a reference kept from before shows the newest state.
 */
#include "city/territory/Barracks.h"

#include "framework/PlayerManager.h"
#include "records/online/CityManage.h"

#include <algorithm>

const DataDrillSlodierInfo& Barracks::InTraining()
{
    DataDrillSlodierInfo& record = *PlayerManager::Instance().mDrillSlodierInfo;
    auto& kinds = record.mDrillInfos;
    kinds.clear();
    for (const auto& batch : CityManage::Instance().drillSoldierList)
    {
        auto kind = std::ranges::find(kinds, batch->soldierId, &DataDrillSlodierInfo::DrillInfo::id);
        if (kind == kinds.end()) kind = kinds.insert(kind, {.id = batch->soldierId});
        // Batches of 5 and 7 with one id add 12 to a single entry.
        kind->num += batch->numble;
    }
    return record;
}
