#pragma once

#include "config/tables/WorldTables.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/world/Map.h"

/// Miracles, their towers and the post houses, by their row in the table of towns.
namespace Server
{
struct Stronghold
{
    int32_t nation = 0, attacker = 0; // who holds it, and who is at war for it
    std::string holder, challenger;   // their unions; for a post house who opened it
    int64_t time = 0;                 // of the assault; until which a post house is open

    MEMBERS(nation, attacker, holder, challenger, time)
};
struct Strongholds
{
    std::map<int32_t, Stronghold> sites;

    MEMBERS(sites)
};

const City_TradeProperty& SiteRow(int64_t id);
Stronghold& StrongholdOf(Realm& realm, int64_t id);
/// All that have a record, but for those that the tables have lost since.
std::vector<std::pair<const City_TradeProperty&, const Stronghold&>> SitesOf(const Realm& realm);
/// As a week ends, miracles and towers are nobody's again: who has them all could take none any more.
void FreeStrongholds(Realm& realm);

inline HeroState StateAt(const City_TradeProperty& site, bool defends)
{
    using enum HeroState;
    if (site.type == kMiracle) return defends ? MassDefenseMiracle : MassAttackMiracle;
    return defends ? MassDefenseMiracleTower : MassAttackMiracleTower;
}
/// Those who wait there and those who fight, to hold it or to take it.
void EachFighter(Realm& realm, const City_TradeProperty& site, bool defends, auto visit)
{
    const HeroState fighting = defends ? HeroState::DefenseMiracle : HeroState::AttackMiracle;
    const auto isThere = [&](const Player&, const ZModel::HeroData& hero)
    {
        return (HeroState{hero.state} == StateAt(site, defends) || HeroState{hero.state} == fighting) &&
               hero.x == site.x && hero.y == site.y;
    };
    EachHero(realm, isThere, visit);
}
} // namespace Server
