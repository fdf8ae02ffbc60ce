#pragma once

#include <cstdint>

/// What a hero sets out for.
enum class MarchType : int32_t
{
    CityInMonster = 1,
    WorldMarch,
    WorldAttMon,
    Expedition,
    MassAttackMiracle,
    MassDefenseMiracle,
    MassAttackMiracleTower,
    MassDefenseMiracleTower,
    NestBoss,
    MassNestBoss,
    NestBossRoom,
    PayAVisit,
    ResGather,
    HelpCityDefence,
    Reconnoitre,
    Plunder,
    BuildBarracks,
    SummonBarracks,
    BarracksMoveCity,
    ApeBoss,
};

/// What a bishop does: his `state`.
enum class EBishopState : int32_t
{
    None,
    Create, // builds a temple
    Slander,
    Assistant, // goes to serve a temple
    Propagate,
    Return,
    Drive, // drives another bishop away
    Idle,  // waits outside
};

/// The `type` of a row of City_Trade. 1 to 3 are towns.
enum SiteType : int32_t
{
    kPostHouse = 4,
    kMiracle,
    kMiracleTower
};
