/*
 * Flies a pooled arrow to a unit and deals the damage on arrival. Shoot places the arrow before
 * SetData, which reckons the direction from that place. Each frame then aims anew at the living
 * handle, moves, turns the sprite and tests for arrival.
 */
#include "battle/units/kinds/FlyArrow.h"

#include "assets/PoolManager.h"
#include "battle/units/Unit.h"
#include "common/Sprites.h"
#include "engine/time/Time.h"

#include <numbers>

COMPONENT(FlyArrow)

void FlyArrow::Shoot(const Unit& own, Unit& target)
{
    SceneObject* arrow = PoolManager::Instance().GetPool("Scene/Model/Effect/Arrow1");
    if (!arrow) return;
    arrow->SetWorldPosition(own.Pos() + Vector2{0, 0.5f});
    arrow->GetOrAdd<FlyArrow>().SetData(target);
}

void FlyArrow::SetData(Unit& target)
{
    time = 0;
    mTarget = &target;
    targetpos = target.Pos();
    forwardDir = targetpos - Object().WorldPosition().Flat();
}

void FlyArrow::MoveByDir()
{
    constexpr float speed = 3, longestFlight = 5;
    time += Time::DeltaSeconds();
    Vector2 place = Object().WorldPosition().Flat();
    float way = speed * Time::DeltaSeconds();
    if (mTarget)
    {
        targetpos = mTarget->Pos();
        forwardDir = targetpos - place;
        // Without this cap a long frame would carry the arrow past its target.
        way = std::min(way, forwardDir.Length());
    }
    place += forwardDir.Normalized() * way;
    Object().SetWorldPosition(place);
    ZCommonFunction::SetSpriteLayerSize(Object(), -20, 0);
    Object().SetRotation(std::atan2(forwardDir.y, forwardDir.x) * 180 / std::numbers::pi_v<float>);

    const bool hasArrived = (targetpos - place).Length() < 0.25f;
    if (hasArrived && mTarget && !mTarget->IsDown()) mTarget->CityDamage(100);
    // An arrow that has lost its target flies on to the last known place, and goes back to the
    // pool there or after five seconds.
    if (hasArrived || time > longestFlight) PoolManager::Instance().ReleasePool(&Object());
}
