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

void NoteFight(Realm& realm, int32_t miracle, const std::vector<Sent>& attackers)
{
    MiracleWar& war = realm.Get<MiracleWar>();
    std::map<std::string, std::map<int64_t, int32_t>> sent; // by union and lord
    std::map<std::string, int64_t> all;
    int64_t most = 0;
    for (const Sent& hero : attackers)
        if (!hero.unionName.empty())
            sent[hero.unionName][hero.lord] += hero.soldiers,
                most = std::max(most, all[hero.unionName] += hero.soldiers);
    for (const auto& [own, lords] : sent)
    {
        // He has only come along. Not by what others bring, or whoever sends a crowd would cost him his prize.
        if (all.at(own) < std::min<int64_t>(fewestOfAUnion, most)) continue;
        auto& takers = war.takers[miracle];
        if (std::ranges::count(takers, own) == 0) takers.push_back(own), ++war.taken[own];
        // What else happens there counts for nobody: accomplices who fall, or come and go, would raise their friends'
        // shares.
        for (const auto& [lord, soldiers] : lords)
        {
            int32_t& best = war.feats[own][lord][miracle];
            best = std::max(best, soldiers);
        }
    }
}
} // namespace Server
