/*
 * Answers questions about a kind of battle from config tables and fixed lists. OpponentOf lets the
 * kind choose the table and the id choose the row, and turns that into a name, a morale and
 * numbered troops. The other functions map a soldier to its double, tell which battles leave
 * wounds, and give the hero's state, on which both invitations and FightScreen::IsAwaited rely. No
 * state is kept between calls.
 */
#include "battle/entry/Opponents.h"

#include "config/tables/ActivityTables.h"
#include "config/tables/UnitTables.h"
#include "config/tables/WorldTables.h"

namespace
{
constexpr int32_t usualMorale = 60, fullMorale = 100;

ZModel::HeroShowData LineUp(const std::string& name, int32_t morale, const std::vector<Params>& troops)
{
    ZModel::HeroShowData opponent{.userName = name, .morale = morale};
    // Places count from 1, taken from the size before the troop is added: the first gets 1, the
    // third 3.
    for (const Params& troop : troops)
        opponent.soldiers.push_back({troop.param_0, troop.param_1, static_cast<int32_t>(opponent.soldiers.size()) + 1});
    return opponent;
}

/// The troops of a wild monster go by its level.
ZModel::HeroShowData Monsters(const MonsterProperty& row, bool isWild)
{
    ZModel::HeroShowData opponent = LineUp(row.name, row.morale, row.mon_ids);
    // The number from the row is overwritten. Levels 10 to 40, both included, give 5 a level and
    // the others 10: each troop counts 90 at level 9, 50 at level 10, 200 at level 40 and 410 at
    // level 41.
    if (isWild)
        for (auto& troop : opponent.soldiers) troop.numble = (row.level >= 10 && row.level <= 40 ? 5 : 10) * row.level;
    return opponent;
}

ZModel::HeroShowData Extremity(int32_t type)
{
    ZModel::HeroShowData opponent{.morale = usualMorale};
    // Here the id names a group of rows, each of which adds one troop, so the whole table is read.
    // The name comes from the first match.
    for (const extremitychallengeProperty& row : extremitychallengeAsset::Instance().ProList)
    {
        if (row.type != type) continue;
        if (opponent.soldiers.empty()) opponent.userName = row.name;
        opponent.soldiers.push_back(
            {row.soldierid, row.soldiernum, static_cast<int32_t>(opponent.soldiers.size()) + 1});
    }
    return opponent;
}
} // namespace

ZModel::HeroShowData OpponentOf(WarState type, int32_t monId, bool isUnion)
{
    using enum WarState;
    // An id without a row isn't an error: nothing is returned here and the search goes on. If
    // nothing else matches, the last line gives an empty opponent.
    if (type == Monster || type == NestBoss || type == ApeBoss)
        if (const auto* row = MonsterAsset::Instance().Find(monId)) return Monsters(*row, type == Monster);
    // The range rests on the order of WarState, so a kind inserted between these two would read
    // this table as well.
    if (type >= Miracle && type <= DefenseMiracleTower)
        if (const auto* row = City_TradeAsset::Instance().Find(monId))
            return isUnion ? LineUp(row->name, 0, {}) : LineUp(row->name, usualMorale, row->mon_ids);
    if (type == WarBeastChallenge)
        if (const auto* row = WarBeastBossAsset::Instance().Find(monId))
            return LineUp(row->name, usualMorale, row->monsters);
    if (type == GloryDoorWaring)
        if (const auto* row = GloryDoortBossAsset::Instance().Find(monId))
            return LineUp(row->name, fullMorale, row->monsters);
    return type == ExtremityChallenge ? Extremity(monId) : ZModel::HeroShowData{};
}

int32_t InEnemyColours(int32_t soldierId)
{
    static const std::map<int32_t, int32_t> doubles{{20001, 20007}, {20002, 20008}, {20003, 20009}, {20005, 20010}};
    // A soldier without an entry keeps its id: 20005 becomes 20010, while 20004 stays 20004.
    return doubles.contains(soldierId) ? doubles.at(soldierId) : soldierId;
}

bool LeavesWounds(WarState type)
{
    using enum WarState;
    // A kind that isn't listed, such as Arena or Challenge, counts as a contest, and so would a
    // new one until it is added here.
    constexpr WarState inEarnest[] = {Monster, AttackMiracle, DefenseMiracle, NestBoss, Intercept, Plunder, ApeBoss};
    return std::ranges::count(inEarnest, type) > 0;
}

std::optional<HeroState> StateInBattle(WarState type)
{
    static constexpr std::pair<WarState, HeroState> states[] = {
        {WarState::Arena, HeroState::Arena},
        {WarState::Monster, HeroState::AttMon},
        {WarState::AttackMiracle, HeroState::AttackMiracle},
        {WarState::DefenseMiracle, HeroState::DefenseMiracle},
        {WarState::NestBoss, HeroState::NestBoss},
        {WarState::Intercept, HeroState::Intercept},
        {WarState::Plunder, HeroState::Plunder},
        {WarState::EncircleCity, HeroState::EncircleCity},
        {WarState::ExtremityChallenge, HeroState::ExtremityChallenge},
        {WarState::Battlegroundwaring, HeroState::Battlegroundwaring},
        {WarState::WarBeastChallenge, HeroState::WarBeastChallenge},
        {WarState::GloryDoorWaring, HeroState::GloryDoorWaring},
        {WarState::ApeBoss, HeroState::ApeBoss},
        {WarState::Challenge, HeroState::Challenge}};
    for (const auto& [battle, hero] : states)
        if (battle == type) return hero;
    return std::nullopt;
}
