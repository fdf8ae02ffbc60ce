#pragma once

#include "city/entities/Components.h"
#include "records/saves/Army.h"

namespace Ecs
{
// clang-format off
enum class CampEnum : int32_t { Owner, Enemy };
enum class FortressPositionType : int32_t { FortressIn, FortressOut };
enum class ObjectKindEnum : int32_t
{
    None, Mauler, Archer, Cavalry, Chariot, Catapult, WallSoldier, CityWall, StrongholdFlag, Appliance, Machine,
    Building
};
enum class AIEnum : int32_t
{
    AI_NONE, AI_IDLE, AI_RUN, AI_FIGHT, AI_FOLLOW, AI_PATROL, AI_DEAD, AI_BACK, AI_CHASE, AI_FLEE, AI_ESCAPE, AI_BORN,
    AI_PLOT, AI_GLOBAL
};

// ---- Tags
struct CInfantry {};
struct CArcher {};
struct CCavalryman {};
struct CCatapult {};
struct CWallSoldier {};
struct CStrongholdFlag {};
struct Owner {};             ///< on the player's side
struct Enemy {};
struct Offensive {};
struct Defenders {};
struct InitiativeActtcter {}; ///< looks for targets
struct PassivityActtcter {};  ///< is only a target
struct ForcedMove {};         ///< follows an order, and fights nobody on the way
struct Harm {};               ///< a shot that has arrived
struct CatapultMoveing {};    ///< has been sent to where it fires from
struct UnitSelected {};
// clang-format on

/// What a soldier and his shots strike with. Chances and shares are percent.
struct CombatValues
{
    float Atk = 0, Def = 0, Crit = 0, CritDamage = 0, Speed = 0, Suck = 0, Dodge = 0, Baf = 0, Hit = 0, Absorb = 0;
    float Reflex = 0, ChaseDis = 0, AtkDis = 0;
};

struct Unit : CombatValues
{
    float HP = 0, MaxHP = 0;
};

/// Who it is in the siege.
struct QuadrantEntity
{
    int64_t city = 0; // whose troops it belongs to
    int32_t marchId = 0;
    BattleType battleType{};
    FortressPositionType positionType{};
    CampEnum typeEnum{};
    ObjectKindEnum objectKindEnum{};
    AnimatoinEnum soldierTypeEnum{};
    AIEnum aiEnum{};
    float chaseMinDis = 0, chaseDis = 0, attactDis = 0;
    float commonSkillCD = 0; // seconds until any skill may be used
    Vector2 startPos{};
};

struct HasTarget
{
    Entity targetEntity;
};

struct CCityWall
{
    int32_t pointIndex = 0; // of the marker that it stands on
};

struct Rotation
{
    float degrees = 0; // against the clock; 0 points to the right
};

/// A shot, with its shooter's values: he may be gone when it lands.
struct Kunai : CombatValues
{
    Entity unitEntity;
    CampEnum typeEnum{};
    ObjectKindEnum kindEnum{};
    AnimatoinEnum soldierTypeEnum{};
    Vector3 targetPosition;
    float speed = 0;
    int32_t attact = 0, attWall = 0, attCount = 0;
    float attRange = 0;
    Vector2 position; // where it has struck
};

// ---- Elements of buffers

/// A cell of the siege's grid. (0, 0) means to stay.
struct PathPosition
{
    Vector2Int position;
};

struct SkillData
{
    int32_t skillId = 0, heroId = 0;
    int32_t skillAnim = 0; // an AnimatoinStatueEnum
    float cd = 0;          // seconds
    float coolingTime = 0; // left
    float disMin = 0, disMax = 0;
    int32_t attCount = 0; // the most that it hits
    int32_t effect = 0;   // the key of its shot; 0: a blow
    float effectSpeed = 0;
    float delayTime = 0;             // until the shot leaves or the blow lands
    int32_t attact = 0, attWall = 0; // percent; more against walls and the flag
    float attRange = 0;
};

/// A shot that is about to leave.
struct SkillRelease
{
    Entity targetEntity;
    int32_t bufferIndex = 0; // of its SkillData
    float currUseTime = 0;
    Vector3 targetPosition;
    ObjectKindEnum targetKindEnum{};
};

/// A blow that is about to land.
struct CloseCombat
{
    Entity target;
    int32_t bufferIndex = 0;
    float currUseTime = 0;
};

/// One whom a shot has hit.
struct HarmCalculate
{
    Entity targetEntity;
};
} // namespace Ecs
