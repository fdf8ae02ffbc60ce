#include "server/rules/world/MiracleWar.h"

#include "server/rules/unions/Unions.h"
#include "server/rules/world/Mercy.h"

// What a fight for a miracle counts towards the week's prizes.

namespace Server
{
namespace
{
/// Of all, or of one union.
int64_t SoldiersIn(const Side& side, const std::optional<std::string>& unionName = {})
{
    int64_t all = 0;
    for (const auto& [lord, troops] : side)
        if (troops.unionName == unionName.value_or(troops.unionName)) all += troops.soldiers;
    return all;
}

/// What he has done elsewhere gives him no share in what his new union has won.
void CountNoFeats(Player& member, const JoinedUnion&) { member.realm.Get<MiracleWar>().heroes.erase(member.id); }

/// What he has done for it counts although he is gone, or a leader could send him away before he is paid.
void KeepFeats(Player& member, const LeftUnion& from)
{
    MiracleWar& war = member.realm.Get<MiracleWar>();
    if (const auto own = war.heroes.extract(member.id)) war.former[from.name][member.id] += own.mapped();
}

const Rules kFeatRules = {CountNoFeats, KeepFeats};
} // namespace

void CountFighters(Side& side)
{
    const int64_t sent = SoldiersIn(side);
    int64_t damage = 0;
    for (const auto& [lord, troops] : side) damage += troops.damage;
    for (auto& [lord, troops] : side)
    {
        troops.sent = damage == 0 || troops.damage > 0 ? troops.soldiers : 0;
        if (damage > 0)
            troops.soldiers = static_cast<int32_t>(std::min(sent * troops.damage / damage, int64_t{troops.soldiers}));
    }
}

std::string TakerOf(const Side& attackers, std::string challenger)
{
    std::map<std::string, int64_t> sent{{challenger, 0}};
    for (const auto& [lord, troops] : attackers) sent[troops.unionName] += troops.sent;
    for (const auto& [own, soldiers] : sent)
        if (!own.empty() && soldiers > sent.at(challenger)) challenger = own;
    return challenger;
}

void NoteFight(Realm& realm, int32_t miracle, const Side& attackers, const std::string& taker)
{
    MiracleWar& war = realm.Get<MiracleWar>();
    auto& takers = war.takers[miracle];
    auto& victors = war.victors[miracle];
    int64_t fresh = 0; // soldiers of who has neither taken it before nor was made up for it
    for (const auto& [lord, troops] : attackers)
    {
        if (troops.unionName != taker || std::ranges::count(victors, lord->id) > 0) continue;
        victors.push_back(lord->id);
        if (!HasJustCome(*lord)) fresh += troops.soldiers;
    }
    if (fresh < fewestInAWar || std::ranges::count(takers, taker) > 0) return;
    takers.push_back(taker), ++war.taken[taker], war.since[taker] = Now();
    // What else happens there counts for nobody: accomplices who fall, or are beaten, would raise their friends'
    // shares.
    for (const auto& [lord, troops] : attackers)
        if (troops.unionName == taker && troops.soldiers > 0)
            (lord->profile->unionName == taker ? war.heroes : war.former[taker])[lord->id] += troops.soldiers;
}
} // namespace Server
