/*
 * Raises houses along the up_level links of their table rows, and wonders through stages whose
 * costs, workers and times are lists read by the same index. RaiseHouse and RaiseWonder make their
 * checks before they take the first payment, so a refusal costs nothing. OfferStage only opens a
 * window and takes nothing; RaiseWonder looks at the record and the means again by itself.
 */
#include "city/works/Upgrades.h"

#include "city/buildings/Price.h"
#include "city/buildings/Site.h"
#include "city/grid/SceneEditorManager.h"
#include "city/kinds/HouseRules.h"
#include "common/DialogManager.h"
#include "config/tables/BuildingTables.h"
#include "framework/PlayerManager.h"
#include "framework/window/SceneManager.h"
#include "records/Amounts.h"
#include "records/online/CityManage.h"
#include "records/saves/CityLife.h"
#include "save/HotManage.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "ui/feedback/FlyObject.h"

bool Upgrades::IsMeetBuild(const std::vector<IdNum>& costs)
{
    return std::ranges::all_of(costs, [](IdNum cost) { return Price::Left(cost.id) >= cost.num; });
}

int32_t Upgrades::OwnMeans(int32_t itemId)
{
    return static_cast<int32_t>(itemId == GoldItem ? HotManage::Instance().GoldLeft(0) : Price::Left(itemId));
}

const buildingProperty* Upgrades::NextOf(const DataHaveBuildingInfo::House& house)
{
    const buildingAsset& rows = buildingAsset::Instance();
    const buildingProperty *row = rows.Find(house.build_id), *next = row ? rows.Find(row->up_level) : nullptr;
    if (!next || !house.isunion) return next;
    // On a union's land the next row's child_type and get_people pick a row of needs, and that row
    // names a building. The house is held back only if that building is found and its union_ is
    // below 1; when either look-up fails, it may grow.
    const auto* full = house_needAsset::Instance().GetNeedHouse(next->child_type, next->get_people);
    const buildingProperty* wanted = full ? rows.Find(full->need_build) : nullptr;
    return wanted && wanted->union_ < 1 ? nullptr : next;
}

bool Upgrades::RaiseHouse(DataHaveBuildingInfo::House& house, bool showsCosts)
{
    const buildingProperty& row = HouseRules(house).Row();
    // Its own city pays, which need not be the one that is shown.
    const auto isMissing = [&](IdNum cost)
    {
        const bool isElsewhere = cost.id == GoldItem && house.barracksId != CityManage::oldBarracksId;
        return (isElsewhere ? HotManage::Instance().GoldLeft(house.barracksId) : Price::Left(cost.id)) < cost.num;
    };
    // Each cost is tested before any is taken, because the loop below has no way to give back what
    // it has already paid.
    if (!NextOf(house) || !HotManage::IsOpen() || std::ranges::any_of(row.up_lv_res, isMissing)) return false;
    for (const auto [id, num] : row.up_lv_res)
        if (id == GoldItem)
            HotManage::Instance().ConsumeGold(house.barracksId, num, Purpose::Ordinary);
        else
            RoleManager::Instance().MinusRoleResData(id, num);
    HouseRules(house).BeginUpLevel(row.up_level);
    // A house without a point on the grid is raised all the same, and the event is still sent;
    // only what is drawn there is skipped.
    if (const GridPointPtr point = HouseRules(house).Point())
    {
        if (showsCosts) FlyObject::Send(row.up_lv_res, {point->world.x, point->world.y, 0}, true);
        if (Site::IsUnionFarm()) SceneEditorManager::Instance().AddTempUpGrid(row.up_level, point->world, point->id);
    }
    PlayerManager::Send("HouseUpLevelEvent", {house.id});
    return true;
}

std::shared_ptr<Wonders::Wonder> Upgrades::WonderOf(int64_t id)
{
    const auto& wonders = RoleManager::Instance().mWonders->mWondersDict;
    return wonders.contains(id) ? wonders.at(id) : nullptr;
}

std::vector<IdNum> Upgrades::CostsOf(int32_t buildId, int32_t stage)
{
    const auto* row = marvellousSpectacleAsset::Instance().Find(buildId);
    // With three stages, 0 to 2 have costs and 3 gives an empty list. An empty list reads as free,
    // so RaiseWonder has to test the stage itself.
    return row && stage >= 0 && stage < std::ssize(row->resData) ? row->resData[stage].datas : std::vector<IdNum>();
}

int32_t Upgrades::WorkersOf(int32_t buildId, int32_t stage)
{
    int32_t needed = 0;
    for (const auto [id, num] : CostsOf(buildId, stage))
        if (id == WorkerItem) needed = num;
    return needed;
}

int32_t Upgrades::MeansFor(const GridPoint& wonder, int32_t itemId)
{
    if (itemId != WorkerItem) return OwnMeans(itemId);
    // With 50 people free and 30 already at work here, the answer is 80, so a stage that needs 70
    // can begin.
    const auto record = WonderOf(wonder.id);
    return RoleManager::Instance().mRoleInfo->people + (record ? record->worker : 0);
}

void Upgrades::OfferStage(const GridPointPtr& point)
{
    constexpr int32_t levelForTheWall = 32;
    const auto wonder = WonderOf(point->id);
    // A wonder with a record must have finished its stage and have another to come. Without a
    // record only the great wall is offered, and its level is tested next.
    if (wonder ? !wonder->isFinish || wonder->index >= wonder->maxIndex : point->buidlId != greatWall) return;
    if (!wonder && CityManage::Instance().mUserData.lv < levelForTheWall)
        DialogManager::ShowTips("70");
    else
        SceneManager::Instance().ShowWindos("UIPanel/QPH/WonderUpLevelPanel", WT_NoClose, {point});
}

bool Upgrades::RaiseWonder(const GridPoint& point)
{
    auto wonder = WonderOf(point.id);
    const auto* row = marvellousSpectacleAsset::Instance().Find(point.buidlId);
    // The index of the record is also the place of the next stage in the lists: at index 2, costs
    // and time come from entry 2. No record means entry 0.
    const int32_t stage = wonder ? wonder->index : 0, staff = WorkersOf(point.buidlId, stage);
    std::vector<IdNum> costs = CostsOf(point.buidlId, stage);
    if (!row || stage >= std::ssize(row->need_time) || (wonder && !wonder->isFinish) || !HotManage::IsOpen())
        return false;
    if (std::ranges::any_of(costs, [&](IdNum cost) { return MeansFor(point, cost.id) < cost.num; })) return false;

    RoleManager& role = RoleManager::Instance();
    // Workers are lent, not spent. They are dropped from the costs here, after the check has
    // counted them, and reach the wonder as staff.
    std::erase_if(costs, [](IdNum cost) { return cost.id == WorkerItem; });
    for (const auto [id, num] : costs) role.MinusRoleResData(id, num);
    FlyObject::Send(costs, {point.world.x, point.world.y, 0}, true);
    // The record is made only after payment, so a refused first stage leaves none behind.
    if (!wonder) wonder = Wonders::Add(point.id, point.buidlId);
    Wonders::NextEngineering(*wonder, staff, row->need_time[stage]);
    return true;
}
