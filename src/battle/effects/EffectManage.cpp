/*
 * Turns an effect's number into an object that is ready to show, either animated frames or a
 * particle system. Calls for frames go through LoadFrames, which looks up the style, and Started,
 * which resets the rotation and starts the clip; particles are taken from the pool by the path in
 * their row. Without a row the loaders give null, so callers have to check. PlayHandEffect skips
 * the lookup, because its caller brings the frames.
 */
#include "battle/effects/EffectManage.h"

#include "assets/frames/AnimatorUtility.h"
#include "assets/PoolManager.h"
#include "battle/effects/CarryEffectData.h"
#include "config/tables/ClientTables.h"
#include "config/tables/EffectTables.h"
#include "config/tables/SkillTables.h"
#include "engine/Failures.h"
#include "framework/Debuge.h"
#include "ui/feedback/ParticleUILayer.h"
#include "ui/Layouts.h"

namespace
{
constexpr int singleAction = 4; // the kind of an effect's atlas
// LoadFrames passes this name to SetEffect and Started passes it on to SetAnimator, so both have
// to use the same one.
const std::string plainClip = "effect";

bool HasStyle(int id) { return DB_EFFECT_STYLEAsset::Instance().Find(id) != nullptr; }

SceneObject* Started(FrameAnimatorModes& animator, int orientation, int playCount)
{
    animator.Object().SetRotation(0); // it may have flown in its last life
    animator.SetAnimator(0, plainClip, orientation, playCount, 1);
    return &animator.Object();
}

SceneObject* LoadFrames(int id, float speed, int anim, SceneObject* parent, TypePlayModel playModel, int orientation,
                        int playCount)
{
    // Checked before SetEffect, so that no animator is taken for a style that has no row.
    if (!HasStyle(id)) return nullptr;
    return Started(AnimatorUtility::SetEffect(plainClip, id, speed, parent, playModel, singleAction, anim), orientation,
                   playCount);
}

SceneObject* LoadParticles(const DB_FX_EFFECTProperty* row, TypePlayModel playModel)
{
    constexpr int windowsLayer = 5;
    // Null for a missing row as well as for a path that the pool can't serve.
    SceneObject* object = row ? PoolManager::Instance().GetPool(row->S255_PATH) : nullptr;
    if (!object) return nullptr;
    // GetOrAdd, as an object out of the pool may still carry the component from an earlier use;
    // SetData then replaces its old row.
    object->GetOrAdd<CarryEffectData>().SetData(playModel, row);
    if (playModel != TypePlayModel::UI) return object;
    object->layer = windowsLayer;
    // Setting the layer on the object alone would leave its children on theirs.
    UIUtil::SetChildLayer(*object, windowsLayer);
    object->GetOrAdd<ParticleUILayer>();
    return object;
}

SceneObject* LoadParticles(std::string_view type, int id, TypePlayModel playModel)
{
    if (type != EffectManage::particles) return nullptr;
    return LoadParticles(DB_FX_EFFECT_STYLEAsset::Instance().Find(id), playModel);
}
} // namespace

namespace EffectManage
{
SceneObject* LoadEffect(std::string_view type, int id, TypePlayModel playModel, int playCount, int orien)
{
    // Particles take neither the play count nor the orientation. A type other than the two known
    // ones ends in LoadParticles, which gives null for it.
    if (type != frames) return LoadParticles(type, id, playModel);
    return LoadFrames(id, 1, 0, nullptr, playModel, orien, playCount);
}

SceneObject* LoadEffect(std::string_view type, int id, int dir, int anim, TypePlayModel playModel, int playCount)
{
    if (type != frames) return LoadParticles(type, id, playModel);
    // Passes speed 0 where the overload above passes 1, and lets the caller choose the anim.
    return LoadFrames(id, 0, anim, nullptr, playModel, dir, playCount);
}

SceneObject* LoadEffect(std::string_view type, int id, const AnimationUserData& data, SceneObject* parent,
                        TypePlayModel playModel, int orien)
{
    if (type != frames) return LoadParticles(type, id, playModel);
    if (!HasStyle(id)) return nullptr;
    return Started(AnimatorUtility::SetEffect(plainClip, id, data, parent, playModel, singleAction, 0), orien,
                   data.playCount);
}

SceneObject* LoadGameClickEffect(int id, TypePlayModel playModel)
try
{
    // The first part is the type and the second the number: {"17", "305"} plays frames of style
    // 305 without end, {"19", "12"} finds its particle row by the text "12".
    const std::vector<std::string>& parts = DB_UISETUPAsset::Instance().GetProperty(id).Contents;
    if (parts.empty()) return nullptr;
    if (parts[0] == particles) return LoadParticles(DB_FX_EFFECT_STYLEAsset::Instance().Find(parts.at(1)), playModel);
    int style = 0;
    FromText(parts.at(1), style);
    return LoadEffect(parts[0], style, playModel, -1, 0);
}
catch (const std::exception& failure)
{
    // A row with only one part ends here, since at(1) throws. It is reported, and the caller gets
    // null as for an unknown effect.
    Failures::Report(failure.what());
    return nullptr;
}

FrameAnimatorModes* PlayEffect(int id, SceneObject* parent, int playCount, TypePlayModel playModel)
{
    const SceneObject* effect = LoadFrames(id, 1, 0, parent, playModel, 0, playCount);
    return effect ? effect->Get<FrameAnimatorModes>() : nullptr;
}

FrameAnimatorModes* PlayEffect(int id, AnimatorModePtr& state, int playCount, TypePlayModel playModel)
{
    // The nullptr picks the overload with a parent, as it can't bind to a reference to
    // AnimatorModePtr; so this doesn't call itself.
    FrameAnimatorModes* animator = PlayEffect(id, nullptr, playCount, playModel);
    // Cleared on failure, so that the caller doesn't go on with the clip of an earlier effect.
    state = animator ? animator->GetAnimatorMode() : nullptr;
    return animator;
}

SceneObject* PlayHandEffect(Frames spriteData, float speed, SceneObject* parent, int playCount, TypePlayModel playModel,
                            bool clearBlack)
{
    return Started(AnimatorUtility::SetEffect(std::move(spriteData), speed, parent, playModel, clearBlack), 0,
                   playCount);
}

SceneObject* PlayHandEffect(Frames spriteData, const AnimationUserData& data, SceneObject* parent,
                            TypePlayModel playModel)
{
    return Started(AnimatorUtility::SetEffect(std::move(spriteData), data, parent, playModel), 0, data.playCount);
}

FrameAnimatorModes& CreateEffect(SceneObject* parent, TypePlayModel playModel)
{
    return AnimatorUtility::SetEffect(parent, playModel);
}

SceneObject* CreateNearbyChat(SceneObject& followObj)
{
    return PoolManager::Instance().GetPool("UIPanel/UI/UIRoleChatInfo", &followObj);
}

int GetAnimFramsNumble(int effectId, int action)
{
    const DB_EFFECT_CFGProperty& style = DB_EFFECT_STYLEAsset::Instance().GetProperty(effectId);
    const auto& actions = DB_EFFECT_CFGAsset::Instance().Of(style).S255_CONTENT;
    // Each entry pairs an action with its number of frames: with {0, 8} and {4, 12}, action 4
    // gives 12 and action 7 gives 0. The first match counts.
    const auto found = std::ranges::find(actions, action, &ACTIONP_S255_CONTENT_Data::param_0);
    return found == actions.end() ? 0 : found->param_1;
}
} // namespace EffectManage
