#include "server/rules/world/MiracleWar.h"

#include "protocol/S2C_GetSLGEventDataMsg.h"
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

int64_t FallenIn(const Side& side)
{
    int64_t all = 0;
    for (const auto& [lord, troops] : side) all += troops.fallen;
    return all;
}

/// Soldiers count as far as foes fell: else an accomplice with one man, or with many who flee, could raise what his
/// friends get. The first to take a miracle in that week may find it empty.
void NoteFeats(MiracleWar& war, const Side& side, int64_t fallenFoes, bool isFirst)
{
    const int64_t all = SoldiersIn(side), counted = isFirst ? all : std::min(all, fallenFoes);
    for (const auto& [lord, troops] : side)
    {
        const std::string& own = troops.unionName;
        if (SoldiersIn(side, own) * counted < fewestInAWar * all || troops.soldiers == 0) continue;
        (lord->profile->unionName == own ? war.heroes : war.former[own])[lord->id] +=
            static_cast<int32_t>(troops.soldiers * counted / all);
        if (war.taken.try_emplace(own).second) war.since[own] = Now();
    }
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

void NoteFight(Realm& realm, int32_t miracle, const std::array<Side, 2>& sides, const std::optional<std::string>& taker,
               const S2C_GetSLGEventDataMsg& details)
{
    const auto& [attackers, defenders] = sides;
    MiracleWar& war = realm.Get<MiracleWar>();
    auto& takers = war.takers[miracle];
    auto& victors = war.victors[miracle];
    int64_t fresh = 0; // soldiers of who has neither taken it before nor was made up for it
    for (const auto& [lord, troops] : attackers)
    {
        if (!taker || troops.unionName != *taker || std::ranges::count(victors, lord->id) > 0) continue;
        victors.push_back(lord->id);
        if (!HasJustCome(*lord)) fresh += troops.soldiers;
    }
    const bool isFirst = fresh >= fewestInAWar && std::ranges::count(takers, *taker) == 0;
    if (isFirst) takers.push_back(*taker), ++war.taken[*taker], war.since[*taker] = Now();
    int64_t guards = 0;
    for (const auto& army : details.monDatas) guards += army.fallen;
    if (taker) NoteFeats(war, attackers, FallenIn(defenders) + guards, isFirst); // others may come again and again
    NoteFeats(war, defenders, FallenIn(attackers), false);
}
} // namespace Server
