#include "server/rules/world/MiracleWar.h"

#include "server/rules/unions/Unions.h"
#include "server/rules/world/Mercy.h"

// What a fight for a miracle counts towards the week's prizes.

namespace Server
{
namespace
{
/// What he has done elsewhere gives him no share in what his new union has won.
void CountNoFeats(Player& member, const JoinedUnion&) { member.realm.Get<MiracleWar>().heroes.erase(member.id); }

/// What he has done for it counts although he is gone, or a leader could send him away before he is paid.
void KeepFeats(Player& member, const LeftUnion& from)
{
    MiracleWar& war = member.realm.Get<MiracleWar>();
    if (const auto own = war.heroes.extract(member.id)) war.former[from.name][member.id] += own.mapped();
}

/// Its members keep their shares. Who dissolves it gives up his own, or he'd found one union after the other, and have
/// as many prizes.
void GiveUpShare(Realm& realm, const Dissolved& end)
{
    MiracleWar& war = realm.Get<MiracleWar>();
    if (war.former[end.name].erase(end.by) > 0 && war.former[end.name].empty()) war.taken.erase(end.name);
}

const Rules kFeatRules = {CountNoFeats, KeepFeats, GiveUpShare};
} // namespace

std::string TakerOf(const Side& attackers, std::string challenger)
{
    std::map<std::string, int64_t> sent{{challenger, 0}};
    for (const auto& [lord, troops] : attackers) sent[troops.unionName] += troops.soldiers;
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
        if (troops.unionName == taker && troops.soldiers > 0)
            (lord->profile->unionName == taker ? war.heroes : war.former[taker])[lord->id] += troops.soldiers;
}
} // namespace Server
