#include "server/rules/world/MiracleWar.h"

#include "server/rules/world/Mercy.h"

// What a fight for a miracle counts towards the week's prizes.

namespace Server
{
std::string TakerOf(const Side& attackers, std::string challenger)
{
    std::map<std::string, int64_t> sent{{challenger, 0}};
    for (const auto& [lord, troops] : attackers) sent[troops.unionName] += troops.seen;
    for (const auto& [own, soldiers] : sent)
        if (!own.empty() && soldiers > sent.at(challenger)) challenger = own;
    return challenger;
}

void NoteFight(Realm& realm, int32_t miracle, const Side& attackers, const std::string& taker)
{
    MiracleWar& war = realm.Get<MiracleWar>();
    auto& takers = war.takers[miracle];
    int64_t sent = 0; // by who wasn't made up for it
    for (const auto& [lord, troops] : attackers)
        if (troops.unionName == taker && !HasJustCome(*lord)) sent += troops.soldiers;
    if (sent < fewestInAWar || std::ranges::count(takers, taker) > 0) return;
    takers.push_back(taker), ++war.taken[taker], war.since[taker] = Now();
    // What else happens there counts for nobody: accomplices who fall, or are beaten, would raise their friends'
    // shares.
    for (const auto& [lord, troops] : attackers)
        if (troops.unionName == taker && troops.soldiers > 0) war.shares[taker][lord->id] += troops.soldiers;
}
} // namespace Server
