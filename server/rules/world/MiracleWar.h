#pragma once

#include "server/Rules.h"

namespace Server
{
/// Of the realm: what unions have done for miracles this week. Their prizes go by it.
struct MiracleWar
{
    std::map<std::string, int32_t> taken;               // how many each of those that have fought has taken
    std::map<std::string, int64_t> since;               // when it had taken as many: of equals, the first is before
    std::map<int32_t, std::vector<std::string>> takers; // of each miracle, which counts once for a union
    std::map<std::string, std::map<int64_t, int32_t>> shares; // the soldiers whom lords have sent for each

    MEMBERS(taken, since, takers, shares)
};

/// With fewer, nobody has taken part. Else one soldier who goes along with others would win his union a prize, and one
/// who goes alone, time and again, would keep all others from a miracle.
inline constexpr int64_t fewestInAWar = 100;

struct Troops
{
    std::string unionName; // for which they fight
    int32_t soldiers = 0;  // none of who has fled
    int32_t seen = 0;      // those who were there early enough for the others to answer
};
using Side = std::map<Player*, Troops>; // in a fight: what each lord has sent

/// The union that has sent the most to take it, of those whom all could see there. Who has declared the war may only
/// have been quicker than their march.
std::string TakerOf(const Side& attackers, std::string challenger);
/// That union has taken it.
void NoteFight(Realm& realm, int32_t miracle, const Side& attackers, const std::string& taker);
} // namespace Server
