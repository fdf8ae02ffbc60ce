#pragma once

#include "battle/effects/flight/EffectData.h"
#include "battle/effects/LentEffect.h"

class EffectBase;
class Unit;

enum class EEffectState : int32_t
{
    Wait = 0,
    Update = 1,
    Dead = 2,
    Error = 3,
};

/// What an effect does beside being seen.
class EffectBranch
{
public:
    explicit EffectBranch(EffectBase& effect) : mEffect(effect) {}
    virtual ~EffectBranch() = default;

    virtual void OnTriggerEnter(User&) {}
    virtual void OnTriggerExit(User&) {}
    virtual void OnTriggerStay(User&) {}
    virtual void Start() {}
    virtual void Step() {}
    /// The effect has ended.
    virtual void Clear() {}

protected:
    EffectBase& mEffect;
};

/// An effect of a skill in the scene: it moves its object, and gives it back when its end has come.
class EffectBase final
{
public:
    EffectBase(int guid, EffectData data) : GUID(guid), mData(std::move(data)) {}
    /// Takes the object over, and begins.
    void Load(SceneObject& obj);
    void Update();

    /// To Dead it goes by way of Clear.
    void SwitchState(EEffectState state);
    void Clear();
    /// Ends it without telling its branch.
    void Destory();

    void SetAngle(float a);
    void MoveTo(Vector2 from, Vector2 to) { MoveByDir(to - from); }
    /// It stands, and ends at its next step if it has a time to live.
    void StopMove();
    /// Whether the target is that near.
    bool GetAttackDistance(const User& target, float radiu) const;

    void OnTriggerEnter(User& other);
    void OnTriggerExit(User& other);
    void OnTriggerStay(User& other);

    SceneObject* Obj() const { return object.Get(); } ///< none after its end
    FrameAnimatorModes* Animator() const { return object.Animator(); }
    /// Where it is, or was last.
    Vector2 Position() const;

    const int GUID;
    EffectData mData;
    EEffectState State = EEffectState::Wait;
    Vector2 mStartPos;
    Handle<SceneObject> target;   // a throw homes in on it
    float ballisticOffset = 0.2f; // the height of a throw, as a share of its length
    bool freezeRotation = false;

private:
    void InitClass();
    void Step();
    bool HasReachedEnd();
    void LeaveTriggerUnit();
    /// Where its target is.
    Vector2 Goal() const;
    void PutAt(Vector2 place);

    // ---- EffectMovers.cpp
    void InitFlyState();
    void InitBezierLine();
    void InitExecuteThrow();
    void Move();
    void MoveByDir(Vector2 dir);
    void BezierExecuteLine();
    void MoveExecuteThrow();
    Vector2 AddBallisticOffset(float originDistance, float distanceToAim) const;
    void LookAtDirection2D(Vector2 direction);

    static constexpr float nearEnough = 0.1f; // to have arrived

    LentEffect object;
    std::unique_ptr<EffectBranch> mEB;
    Handle<Unit> mUintTarget;
    Vector2 lastPosition, forwardDir;
    bool seeksTarget = false;
    bool isEnd = false; // it moves no more
    float mUpdateTime = 0, waitFindTargetTime = 0, stayTime = 0;

    std::vector<Vector3> BezierFlyPoints;
    size_t indexPos = 0;

    Vector2 originPoint, aimPoint, myVirtualPosition; // of a throw; the last is its shadow's place
    float throwTime = 0, speed = 0;
};

/// An effect as its maker gets it.
struct EffectModer
{
    std::shared_ptr<EffectBase> effectBase;
    AnimatorModePtr animMode;
    Handle<FrameAnimatorModes> modes;
};
