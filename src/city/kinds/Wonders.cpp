/*
 * Takes wonders through their stages, with one shared record each in mWondersDict. Begin makes the
 * record and starts the first stage; UpdateWonderData marks a stage finished once its time is
 * over, and NextEngineering starts the following one. Employ moves the city's people between idle
 * and work as stages change. The Great Wall's record is also kept as gateWall, which has to point
 * to the same object.
 */
#include "city/kinds/Wonders.h"

#include "city/buildings/Site.h"
#include "common/ServerTime.h"
#include "config/tables/BuildingTables.h"
#include "framework/PlayerManager.h"
#include "records/saves/Map.h"
#include "save/RoleManager.h"

namespace
{
constexpr int32_t greatWallRow = 31029;
}

void Wonders::Begin(const GridPoint& point, const buildingProperty& row)
{
    RoleManager& roles = RoleManager::Instance();
    const marvellousSpectacleProperty* stages = marvellousSpectacleAsset::Instance().Find(row.ID32());
    if (!stages || stages->need_time.empty() ||
        (Site::IsUnionFarm() && roles.mWonders->mWondersDict.contains(point.id)))
        return;
    const std::shared_ptr<Wonder> wonder = Add(point.id, row.ID32());
    // Set before the first stage begins, because Employ reads it to decide whether people are
    // moved.
    wonder->isunion = Site::IsUnionFarm();
    NextEngineering(*wonder, row.need_worker, stages->need_time.front());
}

void Wonders::Employ(Wonder& wonder, int32_t workers)
{
    // Only the difference moves: from 20 to 50 workers 30 idle people go to work, and from 50 to 0
    // all 50 come back. On the union's land the number is noted, but none of the player's people
    // move.
    const int32_t more = workers - std::exchange(wonder.worker, workers);
    if (wonder.isunion) return;
    using enum RoleManager::Place;
    RoleManager& roles = RoleManager::Instance();
    more > 0 ? roles.MovePeople(more, Idle, Work) : roles.MovePeople(-more, Work, Idle);
}

std::shared_ptr<Wonders::Wonder> Wonders::Add(int64_t id, int32_t buildId)
{
    const marvellousSpectacleProperty* stages = marvellousSpectacleAsset::Instance().Find(buildId);
    if (!stages) return nullptr;
    auto& record = RoleManager::Instance().mWonders;
    const auto wonder = std::make_shared<Wonder>(Wonder{.id = id, .buildId = buildId, .maxIndex = stages->max_stage});
    record->mWondersDict[id] = wonder;
    if (buildId == greatWallRow) record->gateWall = wonder;
    record.AddSaves();
    PlayerManager::Send("BuildTheWonderTask", {buildId});
    return wonder;
}

void Wonders::NextEngineering(Wonder& wonder, int32_t worker, int32_t total)
{
    auto& record = RoleManager::Instance().mWonders;
    wonder.isFinish = false;
    // The index goes up when a stage begins, so at the end of the last one it equals maxIndex.
    ++wonder.index;
    Employ(wonder, worker);
    wonder.startTime = ZCommonFunction::GetNetworkTime();
    wonder.totalTime = total;
    if (wonder.buildId == greatWallRow)
    {
        if (record->mWondersDict.contains(wonder.id)) record->gateWall = record->mWondersDict.at(wonder.id);
        PlayerManager::Send("UpdateGreatWallEvent");
    }
    PlayerManager::Send("WonderUpLevelPanelEvent", {wonder.id});
    record.AddSaves();
}

void Wonders::Remove(int64_t id)
{
    auto& record = RoleManager::Instance().mWonders;
    const auto found = record->mWondersDict.find(id);
    if (found == record->mWondersDict.end()) return;
    // Holds on to the record, which Employ still needs after it is erased from the dictionary.
    const std::shared_ptr<Wonder> wonder = found->second;
    record->mWondersDict.erase(id);
    record.AddSaves();
    Employ(*wonder, 0);
}

void Wonders::UpdateWonderData()
{
    auto& record = RoleManager::Instance().mWonders;
    const int64_t now = ZCommonFunction::GetNetworkTime();
    for (const auto& [id, wonder] : record->mWondersDict)
    {
        // A finished stage is passed over until the next begins, so its events go out once.
        // Started at 1000 with 300 seconds, it is still going at 1299 and done at 1300.
        if (wonder->isFinish || now - wonder->startTime < wonder->totalTime) continue;
        wonder->isFinish = true;
        if (wonder->buildId == greatWallRow) record->gateWall = wonder;
        record.AddSaves();
        PlayerManager::Send("WonderUpLevelEndEvent", {id});
        // Stages before the last send only the event above; the rest is for a completed wonder.
        if (wonder->index != wonder->maxIndex) continue;
        if (wonder->buildId == greatWallRow) PlayerManager::Send("WonderTheGreatWallEndEvent", {id});
        PlayerManager::Send("BuildWonderFinishTask", {wonder->buildId});
    }
}

void Wonders::SetExpediteTime(Wonder& wonder)
{
    // Measured from 0, the time passed is the whole network time, which exceeds a stage's length.
    wonder.startTime = 0;
    RoleManager::Instance().mWonders.AddSaves();
}
