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

/// Those who wait there and those who fight, to hold it or to take it. Of attackers only that nation's: others have a
/// war of their own.
void EachFighter(Realm& realm, const City_TradeProperty& site, bool defends, int32_t nation, auto visit)
{
    const HeroState fighting = defends ? HeroState::DefenseMiracle : HeroState::AttackMiracle;
    const auto isThere = [&](const Player& lord, const ZModel::HeroData& hero)
    {
        return (HeroState{hero.state} == StateAt(site, defends) || HeroState{hero.state} == fighting) &&
               hero.x == site.x && hero.y == site.y && (defends || lord.profile->nationId == nation);
    };
    EachHero(realm, isThere, visit);
}

/// Of who would be there then to take one. In a week's last half hour others may still fight there, and at its end all
/// go home, so he comes as the next begins.
int64_t ArrivalFor(MarchType type, int64_t time);

/// The one for which he has set out: else its leader could send his lord away just before the fight, or dissolve it,
/// and keep his share.
const std::string& UnionServed(const Stronghold& hold, const Player& lord, int64_t hero);
} // namespace Server
