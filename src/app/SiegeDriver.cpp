/*
 * Trains an army and sends it out, or opens a defence, then has the driver wait for the siege's
 * panel.
 */
#include "app/SiegeDriver.h"

#include "app/Driver.h"
#include "battle/campaigns/Campaigns.h"
#include "city/economy/SoldierRolls.h"

void SiegeDriver::Attack(Driver& driver, int32_t cityId, int32_t infantry)
{
    SiegeRecord::Lines army{{20001, infantry}, {20002, infantry / 2}, {20003, infantry / 2}, {20005, infantry / 50}};
    // Whole division can leave nothing: 40 infantry give 40 / 50 = 0 of the last kind, which is
    // dropped before training.
    std::erase_if(army, [](const auto& line) { return line.numble < 1; });
    for (const auto& line : army) SoldierRolls::Train(line.soldierId, line.numble, SoldierRolls::InCity);
    Campaigns::Attack(cityId, army, {});
    driver.WaitFor("PlaceInSoldierPanel");
}

void SiegeDriver::Defend(Driver& driver, int32_t cityId)
{
    Campaigns::Defend(cityId);
    driver.WaitFor("PlaceInSoldierPanel");
}
