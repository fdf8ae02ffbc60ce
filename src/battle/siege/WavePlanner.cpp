/*
 * Splits the armies in the siege record into groups with a kind, a size and a starting place.
 * BeginOffensiveSoldier goes through the attacking side and lets PlanAttack cut up one army after
 * another, with planned and the catapult counters shared between them. BeginDefendSoldier makes
 * the defenders' groups from a single entry, and BeginCreateSoldier then moves their catapults to
 * emplacements. The record itself is only read, so each call plans from the full totals again.
 */
#include "battle/siege/WavePlanner.h"

#include "battle/siege/scene/Places.h"
#include "battle/siege/SiegeRecord.h"
#include "city/entities/AddEntityManager.h"
#include "engine/Random.h"
#include "engine/scene/SceneObject.h"
#include "records/online/CityManage.h"

std::vector<WavePlanner::SoldierData> WavePlanner::BeginOffensiveSoldier()
{
    const bool attacks = SiegeRecord::PlayerAttacks();
    const StrongholdInfo::Side& side = attacks ? SiegeRecord::Info().OwnerCityDict : SiegeRecord::Info().EnemyCityDict;
    const int64_t player = attacks ? CityManage::Instance().mUserData.uid : 0;
    std::vector<SoldierData> groups;
    // Starts anew with each wave, unlike the catapult counters, which go on from the wave before.
    planned = 0;
    if (side.contains(player)) PlanAttack(*side.at(player), true, groups);
    // The entry under the player's own id was planned first, so the others only fill up what is
    // left of attCount.
    for (const auto& [key, source] : side)
        if (planned < attCount && key != player && key != SiegeRecord::ownCity) PlanAttack(*source, false, groups);
    return groups;
}

void WavePlanner::PlanAttack(const CombatCitySoldier& source, bool isPlayer, std::vector<SoldierData>& groups)
{
    using enum Ecs::ObjectKindEnum;
    constexpr int32_t mostCatapults = 20;
    const bool attacks = SiegeRecord::PlayerAttacks();
    int32_t& catapults = attacks ? OwnCatapult : EnemyCatapult;
    std::vector<std::pair<AnimatoinEnum, int32_t>> left;
    for (auto [figure, count] : source.SoldierTotalValue)
    {
        const Ecs::ObjectKindEnum kind = BattleManager::GetSoldierKind(figure);
        // An ally may bring no more catapults than are left of the 20: with 14 planned, at most 6.
        // The player's own are limited to 20 without regard to the counter.
        if (kind == Catapult) count = std::min(count, mostCatapults - (isPlayer ? 0 : catapults));
        if (count > 0 && (kind != WallSoldier || (attacks && !isPlayer))) left.emplace_back(figure, count);
    }

    const auto& points = BattleManager::Instance().BornAtPoints;
    // The total is tested before a group is added, so the last one may go beyond it: at 110, a
    // group of 25 makes 135. The test for birth points also protects the modulo below from
    // dividing by zero.
    for (size_t turn = 0; planned <= attCount && !left.empty() && !points.empty(); ++turn)
    {
        const auto picked = left.begin() + Random::Range(0, static_cast<int32_t>(left.size()));
        const Ecs::ObjectKindEnum kind = BattleManager::GetSoldierKind(picked->first);
        // An army's 60 archers go out as 25, 25 and 10, with groups of other kinds drawn at random
        // in between.
        int32_t count = kind == Catapult ? picked->second : std::min(picked->second, 25);
        if (kind == Catapult && catapults < mostCatapults)
        {
            // Catapults go in pairs while the counter is below 20; at 19 only one more is added.
            count = std::min({count, 2, mostCatapults - catapults});
            catapults += count;
        }
        // Groups take the points in turn, so with 3 points the fourth is back at the first. The
        // turn starts over for each army.
        const Handle<SceneObject>& point = points[turn % points.size()];
        groups.push_back({point, point->WorldPosition().Flat(), kind, picked->first, count, source.cityId,
                          attacks ? BattleManager::OwnSide : BattleManager::EnemySide, BattleType::Offensive});
        planned += count;
        // Erasing makes picked invalid, so this has to be its last use. Kinds that are used up
        // leave the draw, and the loop ends when none is left.
        if ((picked->second -= count) == 0) left.erase(picked);
    }
}

std::vector<WavePlanner::SoldierData> WavePlanner::BeginDefendSoldier()
{
    using enum Ecs::ObjectKindEnum;
    const bool attacks = SiegeRecord::PlayerAttacks();
    const StrongholdInfo::Side& side = attacks ? SiegeRecord::Info().EnemyCityDict : SiegeRecord::Info().OwnerCityDict;
    // The defending side must have at least one entry, and only the first is used.
    const CombatCitySoldier& source = *side.begin()->second;
    std::vector<SoldierData> groups;
    for (const auto& [figure, brought] : source.SoldierTotalValue)
    {
        const Ecs::ObjectKindEnum kind = BattleManager::GetSoldierKind(figure);
        if (kind == WallSoldier || brought < 1) continue;
        // What exceeds the limit is left out, not split: of 100 archers one group of 40 is made,
        // and of 15 catapults 10 go.
        const int32_t count = std::min(brought, kind == Catapult ? 10 : 40);
        if (kind == Catapult) (attacks ? EnemyCatapult : OwnCatapult) = count;
        groups.push_back({nullptr, BattleManager::Instance().mDefendBornPoint, kind, figure, count, source.cityId,
                          attacks ? BattleManager::EnemySide : BattleManager::OwnSide, BattleType::Defense});
    }
    return groups;
}

// Changes only the catapults of the defence; other groups keep the place they were planned with.
// Where no emplacement is given, the earlier bornPos stays.
void WavePlanner::BeginCreateSoldier(SoldierData& soldiers)
{
    if (soldiers.kindEnum != Ecs::ObjectKindEnum::Catapult || soldiers.camp != BattleType::Defense) return;
    for (int32_t i = 0; i < soldiers.count; ++i)
        soldiers.bornPos = Places::NextEmplacement(cIndex).value_or(soldiers.bornPos);
}

void WavePlanner::SetSoldierPositionList()
{
    // Keyed by the address of the point, so the birth points must be in place before this runs,
    // and the entries are of use only as long as those objects live.
    for (const Handle<SceneObject>& point : BattleManager::Instance().BornAtPoints)
        SoldierPositionList[point.Get()] =
            AddEntityManager::GetRankOrderList(point->WorldPosition(), point->Rotation(), 5, 5, 0.4f, 0.6f);
}
