#pragma once

#include "battle/units/UnitTypes.h"

#include <functional>
#include <optional>

class Unit;
enum class UnitAnimationEnum : int32_t;

/// The side of a Unit that stands somewhere and goes elsewhere.
///
/// Its steps are taken by who leads it: UnitPathFinding takes those that the server has made, UnitControl those of the
/// player's troops, MainUint those of his character. What comes during a step and can't cut it short waits here.
class UnitMovement
{
public:
    explicit UnitMovement(Unit& unit) : mUnit(unit) {}

    Vector2 Pos() const; ///< of its feet, in the world
    Vector2 CenterPos() const;
    Vector2 Cell() const;
    Vector2 Forward() const;

    virtual void SetPos(const Vector3& pos);
    virtual void SetLayer();
    virtual void SetAngle(float a);
    virtual void SetOrientation(int32_t o);
    /// Where its record says, and facing so.
    void SnapToRecord();
    /// Goes there when it is in another cell.
    void CompareServicerPos();
    /// With false it isn't put there for two seconds.
    void SetCheckPos(bool isbool);
    /// Towards a point by that much at most. Gives what is left.
    float MoveTowards(Vector2 goal, float distance);
    virtual void UnitMomentMove(const Vector3& pos);

    virtual void StopMove();
    virtual void StopPathFinding();
    /// The player's character also gives up where it was going.
    virtual void StopFindingPath() {}
    void ChangeMoveStatue(UnitMoveType eEnum);

    /// It flinches, once its step has ended.
    void OnHitAction();
    /// At the end of a step.
    void RunWhatWaited();
    /// In death: nothing of this life may wait for the next.
    void ForgetWhatWaited();
    /// After a step: it stands still then, unless another follows or the server is still being asked for one.
    void GoIdleSoon(float seconds) { idleIn = seconds; }
    /// No step is under way, and the server isn't being asked for one.
    bool IsStanding() const;

    UnitMoveType moveType = UnitMoveType::None;
    bool IsMoveAndRun = false;
    bool IsMoveFinish = true; // no step is under way
    int32_t pace = 1;         // 0: it doesn't walk
    bool isPass = false;      // others walk through it
    int32_t moveTotalCd = 1000;

protected:
    ~UnitMovement() = default;
    /// In each frame, when its steps have been taken.
    void EndSteps();
    /// Somebody else moves it from here on.
    void Displace(UnitAnimationEnum anim);

    bool waitDead = false; // it dies once its step has ended

private:
    Unit& mUnit;
    std::function<void()> mHitAction;
    std::optional<float> idleIn; // seconds
    bool IsCheckPos = true;
    double checkPosTimer = 0;
    bool isFWeffect = false; // the screen shows that it finds its way by itself

public:
    virtual bool UpdateAutoMove(Vector2) { return true; }
    /// As UnitMomentMove, with an effect where it arrives.
    virtual void SceneRandomMove(const Vector3& pos);
};
