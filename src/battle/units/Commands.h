#pragma once

#include "battle/units/UnitTypes.h"
#include "engine/scene/Handle.h"

#include <functional>
#include <string>
#include <vector>

class SceneObject;
class Unit;
enum class UnitAnimationEnum : int32_t;

// Something new that units do is a command here, its Check… and On… in Unit (UnitCommands.cpp), and its state in
// states/. What a unit does by itself stands in ai/, how a skill is aimed and asked for in skills/, the walking
// character in player/. A new kind of unit is a class in kinds/ with its line in NewUnit.cpp.

// What a unit can be asked to do: `unit->Command(USCommand{.skillId = 5})`. A `LastTime` is seconds of real time; a
// state that gets none lasts until the next change.

// clang-format off
enum EUCommand : int32_t
{
    TYPE_RUNTO, TYPE_HANDRUNTO, TYPE_TURN, TYPE_USESKILL, TYPE_LOADING, TYPE_TALK, TYPE_DEAD, TYPE_MOVETO, TYPE_FROST,
    TYPE_STUN, TYPE_FLOAT, TYPE_VARIATION, TYPE_PALSY, TYPE_SLEEP, TYPE_FIXBODY, TYPE_GRAB, TYPE_HOOK, TYPE_ROLL,
    TYPE_BEATBACK, TYPE_BEATDOWN, TYPE_BEATFLY, TYPE_BARBARICDASH, TYPE_FEAR, TYPE_FLY, TYPE_WOUND, TYPE_BLIND,
    TYPE_RIDE, TYPE_JUMP, TYPE_STEALTH, TYPE_SILENT, TYPE_IDLE, TYPE_REBORN, TYPE_MINE, TYPE_INTERACTIVE, TYPE_WAR,
    TYPE_LOCKFOOT, TYPE_RUSHSTRIKE, TYPE_PUSHAWAY, TYPE_PETRIFY, TYPE_CUTMEAT, TYPE_MOMENTATT, TYPE_SPIDERWEB,
    TYPE_HIDE, TYPE_MIN
};

/// Y: accepted. N: refused.
enum class ECommandReply : uint8_t { Y, N };

template <EUCommand kind>
struct IUCommand
{
    static constexpr EUCommand Command = kind;
};
using UnitCallback = std::function<void()>;

struct IDCommand : IUCommand<TYPE_IDLE> {};
struct PFWCommand : IUCommand<TYPE_WAR> {}; // stand ready after a blow
struct RSCommand : IUCommand<TYPE_RUSHSTRIKE> {};
struct DECommand : IUCommand<TYPE_DEAD> { EDeadReason Reason = EDeadReason::Normal; };
struct RBCommand : IUCommand<TYPE_REBORN> { float LastTime = 0; ERebornType Ereborn = ERebornType::Normal; };
struct MVCommand : IUCommand<TYPE_MOVETO> { Vector3 Delta; };
struct MINCommand : IUCommand<TYPE_MIN> { Vector2 SelectVet; }; // the rock
struct WDCommand : IUCommand<TYPE_WOUND> { float LastTime = 0; Handle<SceneObject> attacker; };
struct CUMCommand : IUCommand<TYPE_CUTMEAT> { int64_t entityId = 0; float LastTime = 0; };
struct PACommand : IUCommand<TYPE_PUSHAWAY> { int32_t Orientation = 0; float Speed = 0, LastTime = 0; };
struct BLINKCommand : IUCommand<TYPE_INTERACTIVE> { float LastTime = 0; };
struct FBCommand : IUCommand<TYPE_FIXBODY> { float LastTime = 0; };
struct HIDECommand : IUCommand<TYPE_HIDE> { float LastTime = 0; };
struct LFTCommand : IUCommand<TYPE_LOCKFOOT> { float LastTime = 0; };
struct MBCommand : IUCommand<TYPE_PALSY> { float LastTime = 0; };
struct PETCommand : IUCommand<TYPE_PETRIFY> { float LastTime = 0; };
struct YSCommand : IUCommand<TYPE_STEALTH> { float LastTime = 0; };

// No unit takes these.
struct SFNCommand : IUCommand<TYPE_SPIDERWEB> { float LastTime = 0; }; // its state is entered directly
struct BDCommand : IUCommand<TYPE_BEATDOWN> { float LastTime = 0; };
struct BFCommand : IUCommand<TYPE_BEATFLY> { float LastTime = 0; };
struct CMCommand : IUCommand<TYPE_SILENT> { float LastTime = 0; };
struct FLCommand : IUCommand<TYPE_FLOAT> { float LastTime = 0; };
struct FRCommand : IUCommand<TYPE_FEAR> { float LastTime = 0; };
struct FSCommand : IUCommand<TYPE_FROST> { float LastTime = 0; };
struct GBCommand : IUCommand<TYPE_GRAB> { float LastTime = 0; };
struct HKCommand : IUCommand<TYPE_HOOK> { float LastTime = 0; };
struct HMCommand : IUCommand<TYPE_STUN> { float LastTime = 0; };
struct JPCommand : IUCommand<TYPE_JUMP> { float LastTime = 0; };
struct RDCommand : IUCommand<TYPE_ROLL> { float LastTime = 0; };
struct SPCommand : IUCommand<TYPE_SLEEP> { float LastTime = 0; };
struct ZMCommand : IUCommand<TYPE_BLIND> { float LastTime = 0; };
struct ERCommand : IUCommand<TYPE_RIDE> {};
struct GLCommand : IUCommand<TYPE_LOADING> { int32_t SceneID = 0; };
struct TNCommand : IUCommand<TYPE_TURN> { Vector3 LookDirection; UnitCallback OnFinish; };
struct TKCommand : IUCommand<TYPE_TALK> { std::string AnimName, Word; Vector3 Rotation; };
struct VACommand : IUCommand<TYPE_VARIATION> { float LastTime = 0; int32_t ChangeModelID = 0; };
struct CJCommand : IUCommand<TYPE_MINE> { float LastTime = 0; UnitCallback OnFinish; };
struct ITCommand : IUCommand<TYPE_INTERACTIVE>
{
    float LastTime = 0; std::string AnimName = "idle"; UnitCallback OnFinish;
};
// clang-format on

/// Go somewhere: along `WayPoints` when there are any.
struct RTCommand : IUCommand<TYPE_RUNTO>
{
    Vector3 DestPosition;
    Handle<SceneObject> Target;
    Handle<Unit> TargetActor;
    UnitCallback Callback, GridCallBack; // at the end; at each cell
    bool IsMoveAndRun = true;            // it may run
    UnitMoveType mMoveType = UnitMoveType::None;
    std::vector<Vector2Int> WayPoints; // cells, from the one where it stands
    bool isEstimate = false;           // only asks whether it could
    std::vector<Vector2> WorldPoints;
};

struct USCommand : IUCommand<TYPE_USESKILL>
{
    ESkillPos Pos = ESkillPos::Skill_0; // the slot counts without a skillId
    float LastTime = 0;
    int32_t skillId = 0;
    int64_t targetId = 0;
    int32_t centerPosX = 0, centerPosY = 0, casterPosX = 0, casterPosY = 0; // cells
    int32_t lv = 0;
    int64_t tag = 0; // the server marks the results with it
    int32_t action = 0, animDir = -1, style = -1, range = 0;
    int32_t orientation = -1; // below 0: as the unit faces
    bool isNoPlay = false;
    bool isOwnChoice = false; // the unit's own, so it is aimed at its target and not where the player points
};

/// Somebody else moves the unit: `OnUpdate` in each frame, until it says that it is done.
template <EUCommand kind>
struct DisplaceCommand : IUCommand<kind>
{
    float LastTime = 0;
    Vector3 backwards;
    std::function<bool()> OnUpdate;
    UnitAnimationEnum isWalk{1}; // walk
};
using BBCommand = DisplaceCommand<TYPE_BEATBACK>;
using BBDCommand = DisplaceCommand<TYPE_BARBARICDASH>;

/// Be at `movePos` at once, and strike.
struct MATTCommand : IUCommand<TYPE_MOMENTATT>
{
    int64_t entityId = 0;
    int32_t nMagicId = 0;
    Vector2 targetPos, movePos;
    int64_t targetId = 0;
    int32_t attackDir = 0;
    float LastTime = 0;
};
