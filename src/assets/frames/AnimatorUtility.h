#pragma once

#include "assets/frames/FrameAnimatorModes.h"

/// Makes animators, and keeps those that were released for the next who wants the same appearance:
///
///     auto& fire = AnimatorUtility::SetEffect("burn", 51135, 0, &house, TypePlayModel::SCENE, 4, 0);
///     fire.SetAnimator(0, "burn", 0, -1, 1);
///     …
///     fire.Release();
namespace AnimatorUtility
{
// ---- An animator that knows the action `motion` of an appearance by a name, at the origin of `parent` if there is
// one. One that knew the name before keeps that clip.
FrameAnimatorModes& SetEffect(const std::string& animatorName, int effectId, float speed, SceneObject* parent,
                              TypePlayModel playModel, int type, int motion);
FrameAnimatorModes& SetEffect(const std::string& animatorName, const S255_EFFECT_Data& effect, float speed,
                              SceneObject* parent, TypePlayModel playModel, int type, int motion);
FrameAnimatorModes& SetEffect(const std::string& animatorName, int id, const AnimationUserData& data,
                              SceneObject* parent, TypePlayModel playModel, int type, int motion);

// ---- One for any clip; and one that knows these frames as "effect".
FrameAnimatorModes& SetEffect(SceneObject* parent, TypePlayModel playModel);
FrameAnimatorModes& SetEffect(Frames spriteData, const AnimationUserData& data, SceneObject* parent,
                              TypePlayModel playModel);
FrameAnimatorModes& SetEffect(Frames spriteData, float speed, SceneObject* parent, TypePlayModel playModel,
                              bool clearBlack);

/// A new one, whatever waits in the pool.
FrameAnimatorModes& Create(int id, SceneObject* parent, TypePlayModel playModel);
/// One that has waited; none when there is none.
FrameAnimatorModes* TryGetValue(int id, TypePlayModel playModel);
void ReleasePool(SceneObject* animator);
/// Whether there is a pool for the appearance, be it an empty one.
bool IsAnimatorExist(int id);
bool IsUiAnimatorExist(int id);

/// The clip of a skill's effect, for whoever plays it himself.
AnimatorModePtr CreateAnimatorMode(const std::string& animatorName, const S255_EFFECT_Data& effect, float speed);
} // namespace AnimatorUtility
