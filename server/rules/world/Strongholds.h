#pragma once

#include "config/tables/WorldTables.h"
#include "server/rules/world/MiracleWar.h"

/// What is kept of the miracles, their towers and the post houses, by their row in the table of towns.
namespace Server
{
/// A nation's, for one of them. Each has its own, so nobody changes another nation's.
struct War
{
    int64_t time = 0;       // of the assault
    int64_t announced = 0;  // when it was to be as it was declared; until then all of the nation may set out
    std::string challenger; // the union that has begun it
    int64_t declarer = 0;   // the lord who has called for it, until anybody has come
    std::map<int64_t, int64_t> arrivals; // by lord, of the first army that he has there
    MEMBERS(time, announced, challenger, declarer, arrivals)
};
struct Stronghold
{
    int32_t nation = 0, attacker = 0;       // who fights for it now
    bool isForGuards = false;               // against its own, though a nation holds it
    std::string holder, challenger;         // unions; for a post house who opened it
    int64_t time = 0;                       // until which a post house is open
    int64_t likenessesUntil = 0;            // defend it, so that its guards can leave
    std::map<int32_t, War> wars;            // by nation
    std::map<int64_t, std::string> sentFor; // for which union each hero has set out
    std::vector<Sent> storm;                // who attacks it; none any more once a new week has begun
    MEMBERS(nation, attacker, isForGuards, holder, challenger, time, likenessesUntil, wars, sentFor, storm)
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
