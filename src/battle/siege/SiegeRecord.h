#pragma once

#include "records/saves/Army.h"

#include <optional>

/// Fills the record of a siege, RoleManager::strongholdInfo, and starts it. How it ends stands in Settlement.h.
///
/// What soldiers do is a function in systems/ with its place in SiegeSystems::InOrder. A place on the field is a marker
/// (scene/Markers.cpp) in Scenes/GreatWall.layout, its ground a line in content/siege.txt.
///
///     SiegeRecord::Prepare(BattleType::Offensive, target);
///     SiegeRecord::LoadOwnSoldier(SiegeRecord::ownCity, carried);
///     SiegeRecord::LoadEmenySoldier(target);
///     SiegeRecord::Begin(row.outer_city_scene, row.flag_health, row.wall_health);
namespace SiegeRecord
{
inline constexpr int64_t ownCity = 101;
using Carried = OrderedMap<int32_t, int32_t>; // by the kind of figure
using Lines = std::vector<soldier_list_resp::userSoldier>;

StrongholdInfo& Info();
inline bool IsRunning() { return Info().state == StrongholdState::Combat; }
inline bool PlayerAttacks() { return Info().battleType == BattleType::Offensive; }

/// Settles a siege that was left, and empties both sides. `playerType` is 1 against another player.
StrongholdInfo& Prepare(BattleType battleType, int64_t cityId, int32_t playerType = 0);
/// The siege is on, and its scene is loaded.
void Begin(int32_t outerCityScene, int32_t flagHealth, int32_t wallHealth);

// ---- The player's side
/// Without `carrySoldier`, a defence takes the soldiers outside the city, and an attack none.
void LoadOwnSoldier(int64_t cityId, const std::optional<Carried>& carrySoldier);
void LoadPlayerOwnSoldier(int64_t userId, int32_t marchId, const Lines& friendHaveSoldiers);

// ---- The other one
/// A city defends with its whole garrison, and attacks with half of it or more.
void LoadEmenySoldier(int64_t cityId);
void LoadPlayerEmenySoldier(int64_t userId, int32_t marchId, const Lines& friendHaveSoldiers);

/// What the player is asked before he leaves it.
const char* QuestionOnLeaving();

/// What a side has brought or lost, by kind: `Sum(side, &CombatCitySoldier::SoldierLoseValue)`.
using Counts = OrderedMap<AnimatoinEnum, int64_t>;
Counts Sum(const StrongholdInfo::Side& side, CombatCitySoldier::Soldiers CombatCitySoldier::* which);
int64_t Total(const Counts& counts);
int64_t Brought(const StrongholdInfo::Side& side);
int64_t Lost(const StrongholdInfo::Side& side);
} // namespace SiegeRecord
