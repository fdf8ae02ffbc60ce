#pragma once

#include <cstdint>

// Names for the numbers that go to and from the server.

/// Whose name is changed: the `state` of C2F_RenameName.
namespace Renamed
{
enum Kind : int32_t
{
    Hero = 1,
    Bishop,
    Merchant,
    Lord,
    City,
    WarBeast
};
}

/// Who gains experience: the `type` of C2F_RoleAddExpball.
namespace Taught
{
enum Kind : int32_t
{
    Hero = 1,
    Bishop,
    Merchant,
    WarBeast
};
}

/// What a hero does: his `state`.
enum class HeroState : int32_t
{
    InCityIdle,
    OutCityIdle,
    Moveing,
    ArenaQueueUp,
    Arena,
    AttMon,
    MassAttackMiracle,
    MassDefenseMiracle,
    AttackMiracle,
    DefenseMiracle,
    MassAttackMiracleTower,
    MassDefenseMiracleTower,
    AttackMiracleTower,
    DefenseMiracleTower,
    MassNestBoss,
    NestBoss,
    NestBossRoom,
    PayAVisit,
    ResGather,
    Intercept,
    CityDefence,
    HelpCityDefence,
    Plunder,
    DePlunder,
    EncircleCity,
    ExtremityChallenge,
    Battlegroundqueue,
    Battlegroundwaring,
    AutoArena,
    AutoBattle,
    Challengeing,
    Challenge,
    AtBarracks,
    WarBeastChallenge,
    GloryDoor,
    GloryDoorWaring,
    ApeBoss,
};

/// A member's office in his union.
enum class UnionOfficer : int32_t
{
    None,
    GrandMaster,
    SecondGrandMaster,
    Elite,
};

/// What happened in an event abroad: its `eState`.
enum class EventState : int32_t
{
    None,
    Arena,
    Monster,
    Miracle,
    MiracleTower,
    NestBoss,
    ResGather,
    Intercept,
    Reconnoitre,
    Plunder,
    DePlunder,
    WarPlunder,
    EncircleCity,
    ExtremityChallenge,
    Battlegroundwaring,
    WarBeastChallenge,
    GloryDoorWaring,
    ApeBoss,
};

/// How it ended: its `contest`.
enum class EContestState : int32_t
{
    Dogfall, // a draw
    Win,
    Lose,
};

/// The kinds of battle.
enum class WarState : int32_t
{
    None,
    Arena,
    Monster,
    Miracle,
    AttackMiracle,
    DefenseMiracle,
    MiracleTower,
    AttackMiracleTower,
    DefenseMiracleTower,
    NestBoss,
    MassNestBoss,
    NestBossRoom,
    Intercept,
    Plunder,
    EncircleCity,
    ExtremityChallenge,
    Battlegroundwaring,
    Challenge, // a duel
    WarBeastChallenge,
    GloryDoorWaring,
    ApeBoss
};
