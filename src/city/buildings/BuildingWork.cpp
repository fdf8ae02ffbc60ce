/*
 * Runs a building's cycle of work: BeginWork takes the goods and starts the clock, EndTime marks
 * the yield as ready, and EndWork makes the building idle. The state lies in isWork, isHarvest and
 * startTime of the record. For an idle building a startTime of 0 means that it stays at rest,
 * while any other value means that it waits and GoOn may start it again.
 */
#include "city/buildings/BuildingRules.h"

#include "city/economy/Yields.h"
#include "common/DialogManager.h"
#include "common/ServerTime.h"
#include "config/tables/BuildingTables.h"
#include "framework/PlayerManager.h"
#include "save/Holdings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "ui/hover/HintText.h"

#include <algorithm>

// A building's cycle of work.

namespace
{
/// What a technology leaves of an amount, rounded down: a first level is to be felt, too.
int32_t Lessened(int32_t amount, int32_t technology)
{
    const float percent = RoleManager::Instance().GetTechnologyValue(technology);
    // 100 with 25 percent gives 100 / 1.25 = 80. An amount of 1 with 50 percent would round down
    // to 0, so the floor keeps it at 1; an amount of 0 stays 0.
    return std::max(std::min(1, amount), static_cast<int32_t>(static_cast<float>(amount) / (1 + percent / 100)));
}

// GoOn asks this before BeginWork, which is how a waiting building avoids a tip on each failed
// try.
bool CanWork(const BuildingRules& rules)
{
    return rules.IsAllMeet() && rules.HasInputs() && !Yields::IsBarren(rules.building, rules.Row());
}
} // namespace

std::vector<IdNum> BuildingRules::Inputs() const
{
    // A copy, so the lessened numbers don't reach the table.
    std::vector<IdNum> inputs = Row().yield_need_res;
    for (IdNum& input : inputs) input.num = Lessened(input.num, Row().skills_res_id);
    return inputs;
}

bool BuildingRules::HasInputs() const
{
    return Row().need_res.empty() || // what was built for nothing is never held up
           std::ranges::all_of(Inputs(), [](const IdNum& input) { return Holdings::Free(input.id) >= input.num; });
}

std::string BuildingRules::LackOf(const Amounts& goods)
{
    std::string lack = HintText::Lack(goods);
    for (const auto& [id, own] : RoleManager::Instance().mHaveHouserInfo.mAllBuilding())
    {
        // The plain rules will do for any kind here, as WantsDeposits isn't virtual.
        const BuildingRules maker(*own);
        const buildingProperty* row = buildingAsset::Instance().Find(own->build_id);
        // Reads row and its first yield unchecked, so it may run just after the two tests in the
        // condition below.
        const auto isMissing = [row](const Amount& good)
        { return good.itemId == row->yield_res[0] && Holdings::Free(good.itemId) < good.num; };
        // The first building that could make more of a missing good ends the search, so at most
        // one is named.
        if (row && !row->yield_res.empty() && std::ranges::any_of(goods, isMissing) && maker.WantsDeposits())
            return lack + " " +
                   ZCommonFunction::TranslationString("还能多产：{0}。", {ZCommonFunction::TranslationString(row->name)}) +
                   " " + ZCommonFunction::TranslationString(GroundHint(*row));
    }
    return lack;
}

int32_t BuildingRules::WorkTime() const { return Lessened(Row().yield_time, Row().skills_time_id); }

void BuildingRules::InitWorkData()
{
    building.isWork = 0;
    building.totalTime = Row().yield_time;
}

bool BuildingRules::BeginWork()
{
    if (CanWork(*this))
    {
        BeginWorkble();
        return true;
    }
    // Comes before the tip, so that the building counts as waiting and GoOn can start it once the
    // lack is gone. The tip follows the order of CanWork: conditions, barren ground, goods.
    Rest();
    DialogManager::ShowTips(!IsAllMeet()                        ? GetNoMeetHint()
                            : Yields::IsBarren(building, Row()) ? GroundHint(Row())
                                                                : LackOf(Inputs()));
    return false;
}

void BuildingRules::Rest()
{
    building.startTime = ZCommonFunction::GetNetworkTime(); // since when it waits
    EndWork();
}

void BuildingRules::BeginWorkble()
{
    // The goods are taken at the start and not checked here, so callers must have asked HasInputs.
    for (const IdNum& input : Inputs()) RoleManager::Instance().MinusRoleResData(input.id, input.num);
    building.isHarvest = false;
    building.startTime = ZCommonFunction::GetNetworkTime();
    building.totalTime = WorkTime();
    building.isWork = 1;
    PlayerManager::Send("BuildingStatusEvent", {building.id});
    AddSaves();
}

bool BuildingRules::IsWaiting() const
{
    // Running work and work stopped by the player both fall out here; a row without a yield time
    // has no cycle to wait for.
    if (building.isWork != 0 || building.startTime == 0) return false;
    const buildingProperty* row = buildingAsset::Instance().Find(building.build_id);
    return row && row->yield_time > 0;
}

void BuildingRules::GoOn()
{
    if (IsWaiting() && CanWork(*this)) BeginWork();
}

void BuildingRules::EndTime()
{
    // isWork stays at 1: finished work is told from running work by this flag.
    building.isHarvest = true;
    PlayerManager::Send("BuildingStatusEvent", {building.id});
}

void BuildingRules::EndWork()
{
    building.isWork = 0;
    building.isHarvest = false;
    PlayerManager::Send("BuildingStatusEvent", {building.id});
    AddSaves();
}

void BuildingRules::Stop()
{
    // Set before EndWork, which marks the record changed. The 0 is what keeps GoOn from starting
    // it again.
    building.startTime = 0;
    EndWork();
}

void BuildingRules::SetExpediteTime()
{
    building.startTime = 1; // long ago; at 0 a workshop would count as stopped
    AddSaves();
}
