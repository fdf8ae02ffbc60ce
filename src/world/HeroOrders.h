#pragma once

#include "records/online/States.h"
#include "world/MarchType.h"

// What a hero can be told, by what he does now. The windows offer it, and the server refuses everything else.

enum class HeroOrder
{
    Locate,
    Halt,
    Waylay,
    ComeHome,      // on foot, or at once
    LeaveBarracks, // the same for those who live in one: a march of its own
    Guard,
    EndGuard,
    EnterBattle,
};

inline bool Takes(HeroState state, HeroOrder order)
{
    using enum HeroState;
    const auto is = [state](auto... states) { return ((state == states) || ...); };
    switch (order)
    {
    case HeroOrder::Locate:
        return !is(ArenaQueueUp, Arena);
    case HeroOrder::Halt:
        return is(Moveing);
    case HeroOrder::Waylay:
        return is(OutCityIdle);
    case HeroOrder::ComeHome:
        return is(OutCityIdle, MassNestBoss, HelpCityDefence, MassAttackMiracle, MassDefenseMiracle,
                  MassAttackMiracleTower, MassDefenseMiracleTower);
    case HeroOrder::LeaveBarracks:
        return is(AtBarracks);
    case HeroOrder::Guard:
        return is(InCityIdle);
    case HeroOrder::EndGuard:
        return is(CityDefence);
    case HeroOrder::EnterBattle:
        return is(Arena, AttMon, AttackMiracle, DefenseMiracle, AttackMiracleTower, DefenseMiracleTower, NestBoss,
                  Intercept, Plunder, DePlunder, Battlegroundwaring, Challenge, GloryDoorWaring);
    }
    return false;
}

inline bool CanSetOut(HeroState state, MarchType march)
{
    using enum MarchType;
    const auto isFor = [march](auto... marches) { return ((march == marches) || ...); };
    switch (state)
    {
    case HeroState::InCityIdle:
        return true;
    case HeroState::OutCityIdle:
        return !isFor(WorldAttMon, MassNestBoss);
    case HeroState::MassNestBoss:
        return !isFor(WorldAttMon, BuildBarracks, SummonBarracks);
    case HeroState::AtBarracks:
        return isFor(WorldMarch, BarracksMoveCity);
    default:
        return false;
    }
}
