/*
 * Gives each battle mode a 32-bit number counted up from None at 0, so inserting or moving a name
 * renumbers those after it.
 */
#pragma once

#include <cstdint>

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
