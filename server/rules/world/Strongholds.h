#pragma once

#include "config/tables/WorldTables.h"
#include "server/rules/world/MiracleWar.h"

/// What is kept of the miracles, their towers and the post houses, by their row in the table of towns.
namespace Server
{
struct Stronghold
{
    int32_t nation = 0, attacker = 0;
    std::string holder, challenger;         // unions; for a post house who opened it
    int64_t time = 0;                       // of the assault; until which a post house is open
    int64_t declarer = 0;                   // the lord who has called for it
    std::map<int64_t, std::string> sentFor; // for which union each hero has set out
    std::vector<int32_t> turns;             // nations whose heroes wait there for theirs
    std::map<int32_t, int64_t> calls;       // by nation that has declared war: until when all of it may set out
    std::vector<Sent> storm;                // who was there as the fight began
    std::vector<int64_t> armies;            // the lords who have come to this assault with one
    MEMBERS(nation, attacker, holder, challenger, time, declarer, sentFor, turns, calls, storm, armies)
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
/// As the week ends, miracles and towers are nobody's again. Else a nation that has them all could take none any more.
void FreeStrongholds(Realm& realm);
void TellOfNewWeek(Player& lord, const City_TradeProperty& site);
} // namespace Server
