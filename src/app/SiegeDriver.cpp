#include "app/SiegeDriver.h"

#include "app/Driver.h"
#include "battle/siege/BattleManager.h"
#include "battle/siege/SiegeRecord.h"
#include "city/economy/SoldierRolls.h"
#include "config/tables/WorldTables.h"

namespace
{
void BeginSiege(Driver& driver, int32_t cityId)
{
    const city_mapProperty& row = city_mapAsset::Instance().GetProperty(cityId);
    SiegeRecord::LoadEmenySoldier(cityId);
    SiegeRecord::Begin(row.outer_city_scene, row.flag_health, row.wall_health);
    driver.WaitFor("PlaceInSoldierPanel");
}
} // namespace

void SiegeDriver::Attack(Driver& driver, int32_t cityId, int32_t infantry)
{
    SiegeRecord::Carried army;
    for (const auto& [kind, count] : {std::pair{1, infantry}, {2, infantry / 2}, {3, infantry / 2}, {5, infantry / 50}})
    {
        if (count < 1) continue;
        army[kind] = count;
        SoldierRolls::AddInCity(BattleManager::GetSoldierId(kind), count);
    }
    SiegeRecord::Prepare(BattleType::Offensive, cityId);
    SiegeRecord::LoadOwnSoldier(SiegeRecord::ownCity, army);
    BeginSiege(driver, cityId);
}

void SiegeDriver::Defend(Driver& driver, int32_t cityId)
{
    SiegeRecord::Prepare(BattleType::Defense, SiegeRecord::ownCity);
    SiegeRecord::LoadOwnSoldier(SiegeRecord::ownCity, SiegeRecord::Carried{{1, 10'000}, {6, 10'000}});
    BeginSiege(driver, cityId);
}
