// The ways in which an EffectBase moves.

#include "battle/effects/flight/EffectBase.h"
#include "battle/scene/User.h"
#include "common/Values.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/Random.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"

#include <numbers>

namespace
{
// One step that never overshoots: from (0, 0) to (0, 5) with step 2 it gives (0, 2), and with step
// 6 the goal itself.
Vector2 Towards(Vector2 from, Vector2 goal, float step)
{
    return (goal - from).Length() <= step ? goal : from + (goal - from).Normalized() * step;
}

// Counted from the x axis: (1, 0) gives 0 and (0, 1) gives 90.
float DegreesOf(Vector2 direction) { return std::atan2(direction.y, direction.x) * 180 / std::numbers::pi_v<float>; }
} // namespace

void EffectBase::InitFlyState()
{
    const EFlyType fly = mData.effectAtt.fly;
    // PURSUE and CROSS get no direction here; they go by their target.
    if (fly == EFlyType::LINE || fly == EFlyType::NoTargetLINE) forwardDir = mData.forward;
    if (fly == EFlyType::THROW) InitExecuteThrow();
    if (fly == EFlyType::BEZIER) InitBezierLine();
}

void EffectBase::Move()
{
    switch (mData.effectAtt.fly)
    {
    case EFlyType::LINE:
    case EFlyType::CROSS:
    case EFlyType::NoTargetLINE:
    case EFlyType::PURSUE:
        return MoveByDir(forwardDir);
    case EFlyType::THROW:
        return MoveExecuteThrow();
    case EFlyType::BEZIER:
        return BezierExecuteLine();
    // STAY and BACK end up here and keep their place.
    default:
        return;
    }
}

void EffectBase::MoveByDir(Vector2 dir)
{
    const EffectAttribute& rules = mData.effectAtt;
    // Speed 2 in a frame of 0.1 seconds makes a step of 0.3.
    const float step = Time::DeltaSeconds() * rules.fly_speed * 1.5f;
    const Vector2 from = Position();
    // Taken anew in each frame, so a moving target is followed and the given direction no longer
    // counts.
    if (mData.Target) dir = Goal() - from;
    // Already there: there is no direction to go or to point in.
    if (dir == Vector2{}) return;

    if (mData.Target)
        PutAt(Towards(from, Goal(), step));
    else if (rules.targetPos != Vector2{} && (rules.targetPos - from).Length() <= step)
        PutAt(rules.targetPos); // a long frame doesn't carry it past
    else
        PutAt(from + dir.Normalized() * step);
    // Uses the direction from before the move, as none may be left after arriving.
    if (rules.isRotate) SetAngle(DegreesOf(dir) + rules.deltaAngle);
}

// ---- A bow

void EffectBase::InitBezierLine()
{
    // The curve is laid once, so a target that moves later isn't followed.
    const Vector2 end = mData.Target ? mData.Target->pos.Flat() : mData.targetPos;
    forwardDir = (end - mStartPos).Normalized();
    Vector2 control = mData.BezierPos;
    // Half a unit along the way and raised by a random whole number, so that shots at the same
    // target differ. BezierPos isn't used then.
    if (mData.Target) control = mStartPos + forwardDir * 0.5f + Vector2{0, static_cast<float>(Random::Range(0, 4))};
    // Over a distance of 5 this gives 4 with a target; without one it is 25, held to 7.
    const float pieces = (end - mStartPos).Length() / (mData.Target ? 1.1f : 0.2f);
    BezierFlyPoints =
        ZCommonFunction::Get2DBeizerList(mStartPos, control, end, static_cast<int32_t>(std::clamp(pieces, 2.0f, 7.0f)));
}

void EffectBase::BezierExecuteLine()
{
    if (indexPos >= BezierFlyPoints.size()) return;
    const Vector2 next = BezierFlyPoints[indexPos].Flat();
    // Goes straight from point to point; what is left of a step at a point is lost.
    PutAt(Towards(Position(), next, Time::DeltaSeconds() * mData.effectAtt.fly_speed));
    // After the last point isEnd is set, and EffectBase::Step moves it no more. It then stays
    // until its time or another rule ends it.
    if ((next - Position()).Length() <= nearEnough) isEnd = ++indexPos == BezierFlyPoints.size();
}

// ---- A throw

void EffectBase::InitExecuteThrow()
{
    originPoint = myVirtualPosition = mStartPos;
    aimPoint = mData.Target ? mData.Target->pos.Flat() : mData.targetPos;
    speed = mData.effectAtt.fly_speed;
}

void EffectBase::MoveExecuteThrow()
{
    constexpr float speedUpOverTime = 0.5f, unseenSeconds = 0.051f;
    throwTime += Time::DeltaSeconds();
    speed += Time::DeltaSeconds() * speedUpOverTime;
    // Only the aim moves; the origin stays, so the whole path swings towards the target.
    if (target) aimPoint = target->WorldPosition().Flat();
    const Vector2 whole = aimPoint - originPoint, before = Position();
    // Measured before this frame's move, so the height and the end test both go by the shadow's
    // previous place.
    const float length = whole.Length(), left = (aimPoint - myVirtualPosition).Length();
    // A throw at its own start would divide by zero; it skips the move and ends below.
    if (length > 0)
    {
        // The share of the way flown: from speed 2, after one second speed is 2.5, and over a
        // length of 5 the shadow is halfway.
        myVirtualPosition = originPoint + whole * std::clamp(throwTime * speed / length, 0.0f, 1.0f);
        PutAt(AddBallisticOffset(length, left));
        if (Animator()) Animator()->GetSpriteRenderer()->SetEnabled(throwTime > unseenSeconds);
        if (throwTime > unseenSeconds) LookAtDirection2D(Position() - before);
    }
    // A throw ends on arrival whatever its dead rule says. State is Dead by then, so the contact
    // test after Move does nothing.
    if (left <= nearEnough) Clear();
}

Vector2 EffectBase::AddBallisticOffset(float originDistance, float distanceToAim) const
{
    if (ballisticOffset <= 0) return myVirtualPosition;
    // Goes from 0 at the start to 1 at the aim, and its sine lifts the middle most: with length 4
    // and offset 0.2, halfway is 0.8 high. The caller rules out a length of 0.
    const float share = (originDistance - distanceToAim) / originDistance;
    return myVirtualPosition +
           Vector2{0, std::sin(share * std::numbers::pi_v<float>) * originDistance * ballisticOffset};
}

void EffectBase::LookAtDirection2D(Vector2 direction)
{
    if (!freezeRotation) SetAngle(DegreesOf(direction));
}
