#include "server/rules/world/MiracleWar.h"

// What a fight for a miracle counts towards the week's prizes.

namespace Server
{
std::string TakerOf(const std::vector<Sent>& attackers, std::string challenger)
{
    std::map<std::string, int64_t> sent{{challenger, 0}};
    for (const Sent& hero : attackers)
        if (!hero.unionName.empty()) sent[hero.unionName] += hero.soldiers;
    for (const auto& [own, soldiers] : sent)
        if (!own.empty() && soldiers > sent.at(challenger)) challenger = own;
    return challenger;
}

void NoteFight(Realm& realm, int32_t miracle, const std::vector<Sent>& attackers, const std::string& taker)
{
    MiracleWar& war = realm.Get<MiracleWar>();
    std::map<int64_t, int32_t> sent; // by lord
    int64_t all = 0;
    for (const Sent& hero : attackers)
        if (hero.unionName == taker) sent[hero.lord] += hero.soldiers, all += hero.soldiers;
    if (all < fewestInAWar) return;
    auto& takers = war.takers[miracle];
    if (std::ranges::count(takers, taker) == 0) takers.push_back(taker), ++war.taken[taker], war.since[taker] = Now();
    // What else happens there counts for nobody: accomplices who fall, or come and go, would raise their friends'
    // shares.
    for (const auto& [lord, soldiers] : sent)
    {
        int32_t& most = war.feats[taker][lord][miracle];
        most = std::max(most, soldiers);
    }
}
} // namespace Server
