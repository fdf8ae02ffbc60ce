#pragma once

#include "server/rules/heroes/Heroes.h"
#include "server/rules/world/Map.h"
#include "server/rules/world/Strongholds.h"

/// Who stands before a miracle or a tower, and in it.
namespace Server
{
inline HeroState StateAt(const City_TradeProperty& site, bool defends)
{
    using enum HeroState;
    if (site.type == kMiracle) return defends ? MassDefenseMiracle : MassAttackMiracle;
    return defends ? MassDefenseMiracleTower : MassAttackMiracleTower;
}

/// Those who wait there and those who fight, to hold it or to take it. Of attackers only one nation's: others may wait
/// for their turn.
void EachFighter(Realm& realm, const City_TradeProperty& site, bool defends, auto visit, int32_t nation = 0)
{
    if (!defends && nation == 0) nation = StrongholdOf(realm, site.ID32()).attacker;
    const HeroState fighting = defends ? HeroState::DefenseMiracle : HeroState::AttackMiracle;
    const auto isThere = [&](const Player& lord, const ZModel::HeroData& hero)
    {
        return (HeroState{hero.state} == StateAt(site, defends) || HeroState{hero.state} == fighting) &&
               hero.x == site.x && hero.y == site.y && (defends || lord.profile->nationId == nation);
    };
    EachHero(realm, isThere, visit);
}

/// All, or that lord's.
int64_t AttackersOf(Realm& realm, const City_TradeProperty& site, int32_t nation, const Player* only = nullptr);
/// His nation. Others may do so meanwhile: who is there first attacks first.
bool HasDeclared(const Player& player, const Stronghold& hold);
/// The one for which he has set out: else its leader could send his lord away just before the fight, or dissolve it,
/// and keep his share.
const std::string& UnionServed(const Stronghold& hold, const Player& lord, int64_t hero);
} // namespace Server
