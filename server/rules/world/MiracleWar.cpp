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
    for (const Sent& hero : attackers) sent[hero.unionName][hero.lord] += hero.soldiers;
    for (const auto& [own, lords] : sent)
    {
        auto& takers = war.takers[miracle];
        if (std::ranges::count(takers, own) == 0) takers.push_back(own), ++war.taken[own];
        for (const auto& [lord, soldiers] : lords) war.feats[own][lord][miracle] = soldiers;
    }
}
} // namespace Server
