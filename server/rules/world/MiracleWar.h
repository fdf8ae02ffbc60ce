#pragma once

#include "server/Rules.h"

namespace Server
{
/// Of the realm: what was done for miracles this week. The prizes go by it.
struct MiracleWar
{
    /// By union, lord and miracle: with how many men he has taken it.
    std::map<std::string, std::map<int64_t, std::map<int32_t, int32_t>>> feats;
    std::vector<std::string> dissolved; // unions, whose names are kept for who has fought for them

    MEMBERS(feats, dissolved)
};

/// A hero who was there to take one as the fight began. Nothing counts that changes later, when nobody can answer it.
struct Sent
{
    int64_t lord = 0;
    std::string unionName; // for which he has set out
    int32_t soldiers = 0;
    int64_t hero = 0;

    MEMBERS(lord, unionName, soldiers, hero)
};

/// The union that has sent the most to take it. Who has declared the war may only have been quicker than their march.
std::string TakerOf(const std::vector<Sent>& attackers, std::string challenger);
/// For all unions that have taken it together: nobody's prize is lost to a friend who comes with more men.
void NoteFight(Realm& realm, int32_t miracle, const std::vector<Sent>& attackers);
} // namespace Server
