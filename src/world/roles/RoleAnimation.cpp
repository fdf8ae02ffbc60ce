/*
 * Keeps one figure for a role's present action. Play and ResetPlay replace it, while Update sets
 * it going in his direction, sets it again when he turns, and stops it while he is out of view.
 */
#include "world/roles/RoleAnimation.h"

#include "assets/frames/AnimatorUtility.h"
#include "engine/drawing/Camera.h"
#include "engine/scene/SceneObject.h"
#include "world/roles/Role.h"

namespace
{
/// An animator from the pool keeps the clips that it knew, so each action has its own name.
std::string ClipOf(RoleAnimation::Action action) { return "role" + std::to_string(action); }
} // namespace

void RoleAnimation::Play(Action action, float secondsPerPass)
{
    // Returns before the speed is stored, so an action that is repeated keeps its first speed too.
    if (std::exchange(animState, action) == action) return;
    Speed = secondsPerPass;
    ResetPlay();
}

void RoleAnimation::ResetPlay()
{
    if (figure) std::exchange(figure, {})->Release();
    if (animState == None) return;
    figure = &AnimatorUtility::SetEffect(ClipOf(animState), mOwner.Appearance(), 0, mOwner.Obj().Find("F_Anim"),
                                         TypePlayModel::SCENE, 1, animState);
}

void RoleAnimation::Clear()
{
    animState = None;
    ResetPlay();
}

void RoleAnimation::Update()
{
    if (!figure) return;
    if (!IsInView()) return figure->Stop();
    if (figure->GetAnimatorMode() && figure->orientation == mOwner.Orientation()) return;
    figure->SetAnimator(0, ClipOf(animState), mOwner.Orientation(), -1, 1);
    figure->SetSpeed(Speed);
}

bool RoleAnimation::IsInView() const
{
    if (!Camera::Main()) return false;
    const Rectangle view = Camera::Main()->View();
    // One unit more on each side, so a view from 0 to 10 counts as -1 to 11.
    return Rectangle{view.x - 1, view.y - 1, view.width + 2, view.height + 2}.Contains(mOwner.Pos());
}
