/*
 * Decides which union takes a miracle and adds up the men sent for it.
 */
#include "server/rules/world/MiracleWar.h"

// What a fight for a miracle counts towards the week's prizes.

namespace Server
{
std::string TakerOf(const std::vector<Sent>& attackers, std::string challenger)
{
    // The challenger starts at 0, so that he is found below even if he sent nobody.
    std::map<std::string, int64_t> sent{{challenger, 0}};
    for (const Sent& hero : attackers)
        if (!hero.unionName.empty()) sent[hero.unionName] += hero.soldiers;
    // A tie changes nothing: at 500 men each the challenger keeps it.
    for (const auto& [own, soldiers] : sent)
        if (!own.empty() && soldiers > sent.at(challenger)) challenger = own;
    return challenger;
}

void NoteFight(Realm& realm, int32_t miracle, const std::vector<Sent>& attackers)
{
    auto& feats = realm.Get<MiracleWar>().feats;
    for (const Sent& hero : attackers) feats[hero.unionName][hero.lord][miracle] += hero.soldiers;
}
} // namespace Server
