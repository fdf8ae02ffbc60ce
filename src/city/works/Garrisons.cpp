#include "city/works/Garrisons.h"

#include "city/works/Upgrades.h"
#include "common/DialogManager.h"
#include "config/tables/BuildingTables.h"
#include "records/online/CityManage.h"
#include "records/saves/CityLife.h"
#include "save/HotManage.h"
#include "save/RoleManager.h"

namespace
{
struct GuardHired
{
    int64_t gate = 0;

    MEMBERS(gate)
    void operator()() const
    {
        Garrisons::Instance().Change(gate, 1);
        DialogManager::ShowTips("招募成功");
    }
};
} // namespace

GateWallSData& Garrisons::GetGateWallSData(int64_t id)
{
    return garrisons->GateWallSDataList.try_emplace(id, GateWallSData{.id = id}).first->second;
}

void Garrisons::Refill(DataGarrisons& all)
{
    for (auto& [id, garrison] : all.GateWallSDataList) garrison.slodiernum = std::max(garrison.slodiernum, 1);
}

GateWallSData* Garrisons::Of(const GridPoint& gate)
{
    const buildingProperty* row = buildingAsset::Instance().Find(gate.buidlId);
    if (row && row->Is(WallKind::Gate, WallKind::TurnedGate)) return &GetGateWallSData(gate.id);
    const auto& wall = RoleManager::Instance().mWonders->gateWall;
    return gate.buidlId == Upgrades::greatWallGate && wall && wall->isFinish ? &GetGateWallSData(wall->id) : nullptr;
}

void Garrisons::AddSoldier(const GridPoint& gate)
{
    constexpr int32_t price = 500;
    GateWallSData* garrison = Of(gate);
    if (!garrison) return;
    if (garrison->slodiernum >= GateWallSData::most) return void(DialogManager::ShowTips("这个城门驻防的士兵已达上限"));
    HotManage::Instance().ConsumeGold(CityManage::oldBarracksId, price, Purpose::Ordinary, GuardHired{garrison->id});
}

void Garrisons::Change(int64_t id, int32_t num)
{
    if (num == 0) return;
    GetGateWallSData(id).slodiernum += num;
    garrisons.SaveSoon();
}
