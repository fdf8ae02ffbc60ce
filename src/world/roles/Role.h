#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "world/roles/PathFinding.h"
#include "world/roles/RoleAnimation.h"
#include "world/roles/RoleData.h"

enum class RoleJob
{
    Hero,
    Merchant,
    Bishop
};

/// Tells a finger whom it has touched.
class RoleBehaviour final : public Component
{
public:
    int64_t HeroId = 0;
};

/// A hero, merchant or bishop on the world map. He stands, works or walks there, by boat where there is water.
class Role final : public Trackable
{
public:
    enum class State
    {
        Born, // for two seconds, then Idle
        Idle,
        Run, // also after he has arrived
        Skill
    };

    /// Shows him on an object of the template Model/Unit/Role, idle.
    Role(std::shared_ptr<RoleData> record, RoleJob job, SceneObject& object);
    /// Gives the object back to the pool.
    void Clear();
    void Update();

    /// Along points in world units.
    void RunTo(std::deque<Vector2> points, PathFinding::Callback arrived = {});
    void ChangeState(State next);
    State FSM() const { return state; }
    /// For two seconds.
    void Strike();

    void SetPos(Vector2 pos);
    void SetOrientation(int32_t next) { orientation = next; } ///< 0 is up, and they go on with the clock

    const RoleData& Data() const { return *mRole; }
    Vector2 Pos() const { return mRole->pos; }
    int32_t Orientation() const { return orientation; }
    int32_t Appearance() const;
    SceneObject& Obj() const { return *object; }
    RoleAnimation& GetRoleAnimation() { return mRoleAnimation; }

    const RoleJob JobType;
    const float walk_cd; // seconds for a stride

private:
    void OnIdle();
    Routine Rest();
    void WorldWaterModel();
    void ShowCard() const;

    const std::shared_ptr<RoleData> mRole;
    Handle<SceneObject> object;
    RoleAnimation mRoleAnimation{*this};
    PathFinding mPathFinding{*this};
    State state = State::Idle;
    int32_t orientation = 0;
    bool isOnWater = false;
    float animtime = 0; // seconds since he last looked at the ground
};
