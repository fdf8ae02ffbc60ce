#pragma once

#include "engine/Geometry.h"
#include "records/EAttr.h"

// What kinds, sides and states of units there are. The numbers are the server's and the tables'.
// clang-format off

/// A, E (the player's troops) and F (his character) fight B. C and D have neither friend nor foe.
enum class EBattleCamp : int32_t { A, B, C, D, E, F };

enum class EActorType : int32_t
{
    PLAYER = 1, HERO, SOLDIER, MONSTER, BOSS, BUILD, NPC, PET, MOUNT, PARTNER, GUARD, TIMBERPILE, BASECAMP, SLGMon,
    Tower, WarBeast
};

/// What somebody is there for, on the world map or around the city.
enum class EJobType : int32_t
{
    Hero = 0, Miracle = 6, Bishop, WallSoldier, WildAnimal, GateWallSoldier, Cavalryman, Shieldman, Archer, StoneThrower
};

/// As in DB_MONSTERDB's N1_TYPE.
enum class ETroopsType : int32_t { None, Shieldman, Pikeman, Bowman, Cavalryman, Crossbowman, Catapultman, Towert };

enum class EMonsterType : int32_t { None, Normal, Elite, Rare, Boss, World, Chest, Tower, Cage };
enum class EActorSex : int32_t { B, G, X };
enum class EActorRace : int32_t
{
    TYPE_NONE = 1, TYPE_HUMAN, TYPE_SPIRIT, TYPE_ORC, TYPE_GHOST, TYPE_DEVIL, TYPE_ELEM, TYPE_GIANT, TYPE_MACHINE,
    TYPE_BEAST, TYPE_DRAGON
};

/// What a unit's body does. Not all have a state: see Unit::InitFSM.
enum FSMState : int32_t
{
    FSM_EMPTY, FSM_BORN, FSM_IDLE, FSM_TURN, FSM_WALK, FSM_RUN, FSM_SKILL, FSM_DEAD, FSM_REBORN, FSM_WOUND,
    FSM_BEATBACK, FSM_BEATDOWN, FSM_BEATFLY, FSM_FLOATING, FSM_FROST, FSM_STUN, FSM_FIXBODY, FSM_VARIATION, FSM_FEAR,
    FSM_SLEEP, FSM_PARALY, FSM_BLIND, FSM_PICK, FSM_RIDEIDLE, FSM_RIDERUN, FSM_DROP, FSM_TALK, FSM_HOOK, FSM_GRAB,
    FSM_FLY, FSM_RAGDOLL, FSM_ROLL, FSM_JUMP, FSM_DANCE, FSM_MINE, FSM_INTERACTIVE, FSM_WAR, FSM_LOCKFOOT, FSM_BLINK,
    FSM_STEALTH, FSM_RUSHSTRIKE, FSM_PUSHAWAY, FSM_PETRIFY, FSM_CUTMEAT, FSM_MOMENTATT, FSM_SPIDERWEB, FSM_HIDE,
    FSM_MIN, // mining
    FSM_BARBARICDASH
};

/// What the server says of it.
enum E_MON_STATE : int32_t
{
    E_MON_STATE_None, E_MON_STATE_NOVISION, E_MON_STATE_STONE, E_MON_STATE_STATIC, E_MON_STATE_SHOW,
    E_MON_STATE_STANDBY, E_MON_STATE_ATACK, E_MON_STATE_DEAD, E_MON_STATE_DEAD2, E_MON_STATE_PLAY_DEAD
};

/// What moves the player's character.
enum class UnitMoveType : int32_t
{
    None,
    Press,        // the pointer is held on the map
    ClickWalk, ClickRun,
    UiPress,      // the joystick
    FingPath,     // a long way, which it takes up again after a stop
    SkillFindPath // it comes near enough for a skill
};

/// Kinds of buff. Each is the number of a bit in User::tstampState.
enum E_PlayAttTimestamp : int32_t
{
    ATT_PLAYTIMESTAMP_NONE, ATT_PLAYTIMESTAMP_Resurrectioncd, ATT_PLAYTIMESTAMP_Paralysis, ATT_PLAYTIMESTAMP_Frozenice,
    ATT_PLAYTIMESTAMP_Erythrotoxin, ATT_PLAYTIMESTAMP_Greenpoison, ATT_PLAYTIMESTAMP_Invisible,
    ATT_PLAYTIMESTAMP_Petrifaction, ATT_PLAYTIMESTAMP_SPIDERWEB, ATT_PLAYTIMESTAMP_BUBBLEDEFENCE,
    ATT_PLAYTIMESTAMP_ForbidMove, ATT_PLAYTIMESTAMP_RestoringMp, ATT_PLAYTIMESTAMP_RestoringHp,
    ATT_PLAYTIMESTAMP_Benedictionoil, ATT_PLAYTIMESTAMP_Topspeed, ATT_PLAYTIMESTAMP_Enhancepro
};

enum class EActorEffect : int32_t
{
    IS_AutoToMove, IS_Task, IS_Story, IS_Stealth, Is_Silent, Is_Divine, Is_Super, Is_Ride, IS_Stall
};

/// What a unit can do, or can have done to it.
enum class EAIFeatureType : int32_t
{
    CAN_MOVE, CAN_KILL, CAN_MANUALATTACK, CAN_PURSUE, CAN_TURN, CAN_STUN, CAN_ATTACK, CAN_BEATBACK, CAN_BEATFLY,
    CAN_BEATDOWN, CAN_WOUND, CAN_REDUCESPEED, CAN_FIXBODY, CAN_SLEEP, CAN_VARISTION, CAN_PARALY, CAN_FEAR
};

enum class EAIMode : int32_t { Auto, Hand };
enum class EDeadReason : int32_t { Normal, Dot, Kill, Plot };
enum class ERebornType : int32_t { Normal, FullLife };
enum class EDamageType : int32_t { NONE, PHYS, ARCANE, HEAL, FIRE, ICE, DARK, LIGHT };
enum class ETargetCamp : int32_t { None, Ally, Enemy, Neutral };

enum class SkillStatus : int32_t
{
    None,
    ReadySkill, // the character ends its step first
    UseSkill,
    War         // it stands ready after a blow
};
enum class SkillUseType : int32_t { None, Stand, Sing };
enum class ESkillPos : int32_t
{
    Skill_0, Skill_1, Skill_2, Skill_3, Skill_4, Skill_5, Skill_6, Skill_7, Skill_8, Skill_9
};
// clang-format on

/// Where a unit is put.
struct ZTransform
{
    Vector3 Position;
    int32_t Orientation = 0;

    static ZTransform Create(float x, float y, float z, int32_t orientation) { return {{x, y, z}, orientation}; }
};
