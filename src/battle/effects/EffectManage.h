#pragma once

#include "assets/frames/FrameAnimatorModes.h"

#include <string_view>

/// Makes effects by their numbers. `type` "17" is one of frames, "19" one of particles; there is none of another type
/// or without a row. A LentEffect gives either kind back. Those of skills: SkillEffects.h.
namespace EffectManage
{
inline constexpr std::string_view frames = "17", particles = "19";

// ---- `playCount` passes: below 0 without end
SceneObject* LoadEffect(std::string_view type, int id, TypePlayModel playModel, int playCount, int orien);
SceneObject* LoadEffect(std::string_view type, int id, int dir, int anim, TypePlayModel playModel, int playCount);
SceneObject* LoadEffect(std::string_view type, int id, const AnimationUserData& data, SceneObject* parent,
                        TypePlayModel playModel, int orien);
/// The one that a row of DB_UISETUP names. It plays until it is given back.
SceneObject* LoadGameClickEffect(int id, TypePlayModel playModel);

// ---- Of frames
FrameAnimatorModes* PlayEffect(int id, AnimatorModePtr& state, int playCount, TypePlayModel playModel);
FrameAnimatorModes* PlayEffect(int id, SceneObject* parent, int playCount, TypePlayModel playModel);
SceneObject* PlayHandEffect(Frames spriteData, float speed, SceneObject* parent, int playCount, TypePlayModel playModel,
                            bool clearBlack);
SceneObject* PlayHandEffect(Frames spriteData, const AnimationUserData& data, SceneObject* parent,
                            TypePlayModel playModel);
/// An animator without clips.
FrameAnimatorModes& CreateEffect(SceneObject* parent, TypePlayModel playModel);

/// A bubble for words, out of the scene's pool.
SceneObject* CreateNearbyChat(SceneObject& followObj);
/// Of an appearance's action; 0 when the tables don't say.
int GetAnimFramsNumble(int effectId, int action);
} // namespace EffectManage

// Effects of a kind are played in these places. Nothing here reads them: they are for the tables.
enum class EEffectBind : int32_t
{
    World = -1,
    Trans = 0,
    OwnBody,
    OwnHead,
    OwnFoot,
    OwnHand,
    TarBody,
    TarHead,
    TarFoot = 7,
    TarHand = 7,
    OwnVTar,
    None,
};

enum class EActorBindPos : int32_t
{
    Body,
    Head,
    Foot,
    Hand,
};

enum class EEffectType : int32_t
{
    UV,
    PA,
    EP,
    TR,
};
