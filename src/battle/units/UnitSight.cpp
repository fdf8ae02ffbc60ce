/*
 * Switches a unit's scene objects on and off, either by order or because it lies outside the main
 * camera's view, and holds its clothing and meat-cutting effects. The view check is polled:
 * IsInMapViewDistance adds up frame time, and past two seconds calls InitInMapViewDistance, which
 * stores both positions so that a later poll can skip the work while neither has changed.
 */
#include "battle/looks/UnitAnimation.h"
#include "battle/units/BodyEffects.h"
#include "battle/units/Unit.h"
#include "engine/drawing/Camera.h"
#include "engine/time/Time.h"

namespace
{
void HideParts(std::initializer_list<SceneObject*> parts, bool isHidden)
{
    for (SceneObject* part : parts)
        if (part) part->SetActive(!isHidden);
}
} // namespace

void Unit::UnitHideBody(bool isMotionless) { HideParts({UIRoleInfoObj.Get(), F_AnimRootNode.Get()}, isMotionless); }

void Unit::UnitNoViewHideBody(bool isMotionless) { HideParts({F_Total.Get(), F_Anim.Get()}, isMotionless); }

void Unit::InitInMapViewDistance()
{
    constexpr float margin = 1;
    const Camera* camera = Camera::Main();
    if (!camera) return;
    lastCamPos = camera->Object().WorldPosition().Flat();
    lastUnimPos = Pos();
    const Rectangle view = camera->View();
    const Vector2 off = lastUnimPos - view.Centre();
    // Either axis is enough to hide it. In a view 20 wide, a unit 10.5 from the centre still shows
    // and one at 11.5 is hidden.
    UnitNoViewHideBody(std::abs(off.x) > view.width / 2 + margin || std::abs(off.y) > view.height / 2 + margin);
}

void Unit::IsInMapViewDistance()
{
    viewTime += Time::DeltaSeconds();
    if (viewTime <= 2) return;
    viewTime = 0;
    const Camera* camera = Camera::Main();
    if (camera && (camera->Object().WorldPosition().Flat() != lastCamPos || Pos() != lastUnimPos))
        InitInMapViewDistance();
}

void Unit::InitEasyEquit()
{
    easyEffectClothingId = 0;
    haveEffectClothingId = curHaveEffectClothingId;
}

void Unit::SettingEasyEquit()
{
    InitEasyEquit();
    mUnitAnimation->PlayEquipEffect(UnitLayer::Clothing, unitType);
}

void Unit::PlayCutMeatEffect()
{
    if (!CutMeatEffectObje) CutMeatEffectObje = BodyEffects::PlayCutMeat(*this);
}

void Unit::RemoveCutMeatEffect() { CutMeatEffectObje.Release(); }
