#pragma once

#include "city/entities/AnimatoinEnum.h"
#include "common/map/NodeType.h"
#include "engine/entities/EntityManager.h"
#include "engine/Geometry.h"

// Something new that many figures do is a component here, a system that goes over EntityManager::Each (Systems.h), and
// its place in the order of EntityWorld.cpp; AddEntityManager.cpp makes the figures and gives them their components.
// Who sends a walker and where stands in city/people/.

/// What entities are made of, and the systems that work on them. Those of sieges alone stand in SiegeComponents.h.
namespace Ecs
{
/// In the world; z only orders the drawing.
struct Position : Vector3
{
};

/// It is destroyed when the time is over.
struct Dead
{
    float currPassTime = 0; // seconds left
};

// ---- Figures

struct CAnimationData
{
    float skillSpeed = 0; // percent
    int32_t frameCount = 0;
    float layer = 0;
    AnimatoinEnum animatoinEnum{};
};

/// What should follow a clip. It is only carried along.
struct PlayOnComplete
{
    bool hasOnComplete = false;
    AnimatoinEnum animationEnum{};
    AnimatoinStatueEnum animatoinStatueEnum{};
    AnimatoinDirEnum animatoinDirEnum{};
};

/// The clip that is shown.
struct CSpriteSheetAnimation
{
    int32_t currentFrame = 0;
    float frameTimer = 0, frameTimerMax = 0;
    int32_t startFrame = 0, endFrame = 0;
    bool isBool = false; // it loops
    AnimatoinEnum animationEnum{};
    AnimatoinStatueEnum animatoinStatueEnum{};
    AnimatoinDirEnum animatoinDirEnum{};
    PlayOnComplete onComplete{};
    bool isActivate = false; // in view
};

/// The clip that should be shown.
struct CPlayAnimation
{
    AnimatoinEnum animationEnum{};
    AnimatoinStatueEnum animatoinStatueEnum{};
    AnimatoinDirEnum animatoinDirEnum{};
    bool forced = false; // from its start, even when it runs already
    PlayOnComplete onComplete{};

    /// Changes nothing when that is what it asks for already.
    void PlayAnim(AnimatoinStatueEnum action, AnimatoinDirEnum facing, PlayOnComplete then = {});
    void PlayAnim(AnimatoinStatueEnum action, Vector3 direction, PlayOnComplete then = {});
    void PlayAnimForced(AnimatoinStatueEnum action, AnimatoinDirEnum facing, PlayOnComplete then = {});
};

// ---- Moving

struct MoveSpeed
{
    float speed = 0; // world units a second
};

/// Paths are buffers with their goal first, so this counts down.
struct PathFollow
{
    int32_t pathIndex = -1; // the point that it is heading for; -1: it stands
};

/// Of a walker's path, in the world.
struct PathPoint
{
    Vector2 position;
};

/// A stroll in a straight line.
struct MoveTo
{
    bool move = false;
    Vector3 position{}, lastMoveDir{};
    float moveSpeed = 0;
    AnimatoinStatueEnum statueEnum{}; // on arrival
};

// ---- The city's walkers

struct Worker
{
};

/// Its walk or its work has ended, and what comes next is due.
struct WorkerStatue
{
};

struct WorkingTimerStatue
{
    float totalTime = 0, currTime = 0; // seconds
};

struct WorkerMoveType
{
    /// What it does at the end of its path.
    enum class MoveType : int32_t
    {
        Once,   // vanishes
        Return, // walks back to `start`
        Loop,   // the same, and strolls again
        Stop,   // stands
        Stop1,  // works a field and returns
        Fisher, // fishes and returns
        Wall    // keeps a look-out and goes back the same way
    };

    Vector2 start{};
    MoveType moveEnum{};
    int32_t index = 0;   // cells of a stroll
    Vector3 direction{}; // of its last step
    NodeType nodetype{}; // for the way back
};

/// A gatherer, who goes to and fro between his building and something that grows or lives wild.
struct SummonWorkerMoveType
{
    enum class MoveType : int32_t
    {
        Walk,
        Return,
        Work1, // on his way out
        Work2, // at work
        Finish // on his way home
    };

    Vector2 end{}; // where he goes next
    MoveType moveEnum{};
    Vector3 direction{};
    NodeType nodetype{};
    AnimatoinStatueEnum anStEnum{}; // while he walks
    int64_t id = 0;                 // of the resource
    int32_t haveNum = 0;            // what he carries
    int32_t buildId = 0;            // his building's row
    int32_t itemId = 0;
};

/// A boat that carries a walker over the water.
struct Boatman
{
    Entity workerEntity{};
    Vector3 position{};
};
} // namespace Ecs
