#include "city/works/Collecting.h"

#include "audio/ZTAudio.h"
#include "city/buildings/BuildingRules.h"
#include "city/buildings/Site.h"
#include "city/Crops.h"
#include "city/economy/CropGrowth.h"
#include "city/economy/Harvests.h"
#include "city/economy/SoldierRolls.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/grid/GridPoint.h"
#include "common/DialogManager.h"
#include "common/ServerTime.h"
#include "framework/PlayerManager.h"
#include "records/Amounts.h"
#include "records/saves/CityLife.h"
#include "records/tables/Buildings.h"
#include "save/BataManager.h"
#include "save/HotManage.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "ui/feedback/EffectManager.h"

namespace
{
void Refuse(const std::string& tip) { DialogManager::ShowTips(tip); }
void FlyGain(int32_t id, int32_t num) { EffectManager::Instance().AddUIFlyQueue(id, num, false); }

bool BeginCycle(BuildingRules& rules)
{
    if (!rules.BeginWork()) return false;
    if (!rules.Row().need_res.empty())
        for (const auto [id, num] : rules.Inputs()) EffectManager::Instance().AddUIFlyQueue(id, num, true);
    return true;
}

void InitSoldier(BuildingRules& camp, bool isCapped)
{
    const buildingProperty& row = camp.Row();
    const int32_t num = Yields::SoldiersOf(row);
    if (!camp.IsAllMeet()) return Refuse(camp.GetNoMeetHint());
    if (RoleManager::Instance().mRoleInfo->people < num) return Refuse("13");
    if (isCapped && SoldierRolls::Count() > SoldierRolls::mostSoldiers) return Refuse("1511");

    Yields::TakeSoldiers(camp.building, row.yield_res[0], num, row.yield_res[1]);
    ZTAudio::Instance().PlayEffectAudio("4/getcard");
    FlyGain(row.yield_res[0], num);
    BeginCycle(camp);
    PlayerManager::Send("UpdateAllSoldierEvent");
}
} // namespace

void Collecting::Taxes(DataHaveBuildingInfo::House& house)
{
    if (!Yields::MayBeTaxed(house)) return Refuse(Yields::WhyUntaxed(house));
    const Yields::Tax tax = Yields::TaxOf(house);
    if (!tax.band || (!house.isTaxes && ZCommonFunction::GetNetworkTime() < house.startTime + house.taxesNeedTime))
        return;
    if (!tax.hasGoods) return Refuse("10");
    if (!HotManage::IsOpen()) return Refuse(HotManage::closed);
    HotManage::Instance().Collect(house.barracksId, tax.amount);
    Yields::TakeTax(house, tax);
    FlyGain(GoldItem, tax.amount);
    BataManager::Instance().BeginSaveData();
    PlayerManager::Send("UpdatePlayerResEvent");
}

void Collecting::ProductionItem(Building& building, From from)
{
    const auto rules = BuildingRules::Of(building);
    const buildingProperty& row = rules->Row();
    if (!building.isHarvest || row.yield_res.size() < 2) return;
    if (row.type == BuildingType::Camp) return InitSoldier(*rules, from == From::Panel);

    const int32_t item = row.yield_res[0];
    const bool isGold = item == GoldItem;
    if (!OwnedBuildings::IsServed(building)) return Refuse("11");
    if (!isGold && RoleManager::Instance().GetBagCantUseCount() < 1) return Refuse("12");
    if ((isGold || building.isunion) && !HotManage::IsOpen()) return Refuse(HotManage::closed);
    const int32_t output = Yields::OutputOf(building, row, from == From::Panel ? 0 : 1);
    Yields::TakeProduct(building, item, output, isGold || from == From::TownCentre ? row.yield_res[1] : output);
    FlyGain(item, output);
    BeginCycle(*rules);
}

void Collecting::Start(Building& building, From from)
{
    const auto rules = BuildingRules::Of(building);
    const auto farm = RoleManager::Instance().mHaveHouserInfo.mCrops->Get(building.id);
    if (from != From::TownCentre && farm && farm->HaveCrops.empty())
    {
        if (rules->Row().Is(BuildingKind::Quarry)) return Refuse("采石场周围没有石矿地，请到工业找到石矿地建造在此处");
        if (rules->Row().Is(BuildingKind::LoggingCamp))
            return Refuse(from == From::Strip ? "伐木小屋周围没有树木，请到工业找到木林建筑在此处"
                                              : "伐木小屋周围没有树木，请到工业找到木林建造在此处");
    }
    BeginCycle(*rules);
}

void Collecting::Abandon(Building& building)
{
    if (building.isHarvest) BeginCycle(*BuildingRules::Of(building));
}

int64_t Collecting::RipeAt(const buildingProperty& field)
{
    const DataCropGrowUp* growth = Crops::Instance().OfKind(field.child_type);
    return !growth ? 0 : Site::IsUnionFarm() ? growth->end_times : growth->end_time;
}

Yields::CropRule Collecting::CropRuleOf(From from)
{
    const bool isAtField = from != From::TownCentre;
    return {.onlyListedFields = false, .runningTotals = isAtField, .onlyWorkingFarms = isAtField};
}

void Collecting::HarvestCrop(const buildingProperty& field, bool fly, From from)
{
    const int64_t now = ZCommonFunction::GetNetworkTime();
    if (now < RipeAt(field) || field.yield_res.empty()) return;
    CropGrowth::UpdateResourceYield(now); // the city's clock may not have seen it ripen yet
    const auto show = [&](int32_t amount)
    {
        if (fly) FlyGain(field.yield_res[0], amount);
    };
    Harvests::HarvestCrop(field.ID32(), show, CropRuleOf(from));
}

void Collecting::HarvestField(const GridPoint& point)
{
    const buildingProperty* row = BuildingRow(point);
    if (!row || ZCommonFunction::GetNetworkTime() < RipeAt(*row)) return;
    const auto* field = BuildGridManager::Instance().mQuadTree->mDataCrop.GetCropItem(row->child_type, point.id);
    const auto farm = BuildingRules::Of(field ? field->parent_id : 0);
    if (!farm && Site::IsUnionFarm()) return Refuse("找不到农场"); // what is ripe waits for one
    if (farm && !farm->IsAllMeet()) return Refuse(farm->GetNoMeetHint());
    if (Site::IsUnionFarm())
        PlayerManager::Send("HarvestCropsEvent", {point.id, point.buidlId, Vector3{}});
    else
        HarvestCrop(*row, true, From::Panel);
}
