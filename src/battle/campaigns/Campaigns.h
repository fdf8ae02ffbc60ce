#pragma once

#include "battle/siege/SiegeRecord.h"

struct F2C_SendWarCitySoldierTechnologyData;

/// The three ways into a siege. Each says who takes part and how strong wall and flag are, and leaves for its scene.
namespace Campaigns
{
using Marches = std::vector<std::shared_ptr<DataMarch::March>>;
inline constexpr int32_t wallSoldier = 20006; // never leaves his city

/// Of the allies, whether they have arrived or not.
Marches AidMarches();

void Defend(int32_t invader);
void Attack(int32_t cityId, const SiegeRecord::Lines& carrySoldier, const Marches& allies);
void AttackPlayer(int64_t userId, const SiegeRecord::Lines& carrySoldier,
                  const F2C_SendWarCitySoldierTechnologyData& defence);
} // namespace Campaigns
