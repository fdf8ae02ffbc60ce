#pragma once

#include "assets/frames/FrameAnimatorModes.h"
#include "battle/units/UnitTypes.h"
#include "engine/Args.h"

class SceneObject;

/// How an effect moves. Those that go along a line home in on their target if they have one.
enum class EFlyType : int32_t
{
    STAY = 0,
    LINE = 1,
    PURSUE = 2,
    THROW = 3,
    CROSS = 4,
    BACK = 5,
    BEZIER = 6,
    NoTargetLINE = 7,
};

/// When it ends.
enum class EFlyObjDeadType : int32_t
{
    None = 0, // only when it is told to
    UntilLifeTimeEnd = 1,
    UntilColliderTar = 2,
    DirectDestroy = 3,
    OnlyUntilColliderTar = 4,
};

enum class EffectClass : int32_t
{
    None = 0,
    DropOutItemAtCombatEffect = 1,
    EffectImplement = 2,
    EffectFireWall = 3,
};

/// How an effect flies and ends. As it stands, it stays where it is for twenty seconds at the most.
struct EffectAttribute
{
    static constexpr auto touchesNobody = static_cast<EAffect>(100);

    EFlyType fly = EFlyType::STAY;
    float fly_speed = 0;    // world units in a second; along a line it is half as fast again
    float fly_dis = 0;      // above 0: it ends so far from its start
    Vector2 targetPos = {}; // not zero: it ends there
    EFlyObjDeadType dead = EFlyObjDeadType::UntilLifeTimeEnd;
    int last_time = 20; // from 1 on: it ends after so many seconds
    float gravity = 0;
    float layer = -1;
    EAffect affect = touchesNobody;
    bool isInitPos = false; // it doesn't begin at its target's centre
    bool isRotate = false;  // it points where it flies
    float deltaAngle = 0;   // and so many degrees further
};

/// What an effect is made from.
struct EffectData
{
    std::shared_ptr<User> Target, Owner; // either may be none
    Handle<SceneObject> Parent;
    Vector2 targetPos; // of a bow or a throw without a target
    Vector2 forward;
    Vector2 birthPos;
    float birthEuler = 0;
    EffectClass effectClassEnum = EffectClass::None;
    Args objects;
    EBattleCamp Camp{};
    Vector2 BezierPos; // draws a bow without a target towards it
    float m_floorHeight = 0;
    EffectAttribute effectAtt;
    Handle<SceneObject> effectObj;
};
