/*
 * Handles a press on a building's worker button, from the first checks to the record of a paid
 * worker. Press hands Gatherers a callback, and the player's gold is looked at only when that
 * reports that the man has set out. A building can therefore have a gatherer walking without
 * having hired him, and the next press then calls him home. Hired ones stand in CityManage's
 * WorkerDataList.
 */
#include "city/people/Hiring.h"

#include "city/grid/BuildGridManager.h"
#include "city/people/Gatherers.h"
#include "city/people/PeopleManager.h"
#include "city/people/Routes.h"
#include "common/DialogManager.h"
#include "common/Texts.h"
#include "config/tables/ShopTables.h"
#include "engine/time/Time.h"
#include "framework/PlayerManager.h"
#include "records/online/CityManage.h"
#include "records/tables/Buildings.h"
#include "save/HotManage.h"
#include "trade/ShopCommodities.h"

namespace
{
constexpr int32_t gathererPrice = 10001;

/// Some gatherers are sold in the shop; the player is told of one whom he lacks.
bool IsGathererUnlocked(const buildingProperty& row)
{
    // A list without entry 4 names nothing that must be bought first, so it counts as unlocked.
    if (row.have_worker.size() < 5 || ShopCommodities::IsUnlock(row.have_worker[4])) return true;
    if (const auto* offer = ShopDataAsset::Instance().Find(row.have_worker[4]))
        DialogManager::ShowTips(
            ZCommonFunction::TranslationString("1312", {ZCommonFunction::TranslationString(offer->name)}));
    return false;
}

void DismissOneHomeless()
{
    // Leaves at the first one found, since RecycleWorker takes the entry out of the very map being
    // walked. Another homeless one waits for a later press.
    for (const auto& [id, worker] : PeopleManager::Instance().SummonWorkerList)
        if (!BuildGridManager::Instance().GetShown(id)) return Gatherers::RecycleWorker(id);
}

void PayGatherer(int64_t id, const std::vector<int32_t>& work)
{
    const use_goldProperty* price = use_goldAsset::Instance().Find(gathererPrice);
    if (!price) return;
    if (!HotManage::IsOpen()) return void(DialogManager::ShowTips(HotManage::closed));
    if (HotManage::Instance().GoldLeft(0) < price->gold)
        return void(DialogManager::ShowTips(HotManage::Instance().LackOfGold()));
    // Entries 1 and 2 change places here: a list of 7, 5, 60, 3 records item 7 with a `maxtime` of
    // 60 and a `num` of 5.
    Hiring::AddWorker(id, work[0], static_cast<float>(work[2]), work[1]);
    PlayerManager::Send("GoldChangeEvent", {gathererPrice, false});
}
} // namespace

int32_t Hiring::Fee() { return use_goldAsset::Instance().GetProperty(gathererPrice).gold; }

bool Hiring::IsWorker(int64_t id)
{
    return std::ranges::count(CityManage::Instance().WorkerDataList, id, &WorkerData::id) > 0;
}

void Hiring::AddWorker(int64_t id, int32_t itemid, float maxtime, int32_t num)
{
    // Adds without looking for an earlier record of that id; Press asks IsWorker beforehand.
    CityManage::Instance().WorkerDataList.push_back({id, Time::RealSeconds(), maxtime, itemid, num});
}

void Hiring::Press(int64_t id)
{
    if (IsWorker(id)) return void(DialogManager::ShowTips("这里的工人已经在工作中"));
    if (Gatherers::IsOut(id)) return Gatherers::RecycleWorker(id);
    const GridPointPtr point = BuildGridManager::Instance().GetShown(id);
    const buildingProperty* row = point ? BuildingRow(*point) : nullptr;
    if (!row || row->have_worker.size() < 4 || !IsGathererUnlocked(*row)) return;
    if (PeopleManager::FindInstance()) DismissOneHomeless();
    // Asked here as well, because SummonWorker never calls back for a building without a road.
    if (!Routes::IsBuildHaveWay(id))
        return void(DialogManager::ShowTips(
            ZCommonFunction::TranslationString("37", {ZCommonFunction::TranslationString(row->name)})));

    const bool isPort = row->Is(BuildingKind::FishingPort);
    Gatherers::SummonWorker(id, point->buidlId, Ecs::SummonWorkerMoveType::MoveType::Work1,
                            isPort ? NodeType::Water : NodeType::Grassland,
                            [id, work = row->have_worker](bool hasSetOut)
                            {
                                if (hasSetOut) PayGatherer(id, work);
                            });
}
