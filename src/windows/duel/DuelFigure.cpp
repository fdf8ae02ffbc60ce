/*
 * Shows a hero by two animations at once: a state that moves his body, and picture frames of an
 * action that suits the pose. Appear must come before Play, since look and direction choose the
 * frames. Frames may arrive late, so Play checks them through Fetch and keeps the old picture if
 * need be.
 */
#include "windows/duel/DuelFigure.h"

#include "assets/frames/FrameAnimatorModes.h"
#include "assets/remote/SpriteMsg.h"
#include "audio/ZTAudio.h"
#include "battle/effects/EffectManage.h"
#include "battle/units/UnitTypes.h"
#include "common/Objects.h"

void PlayDuelSound(const char* path, float pitch)
{
    if (auto* audio = ZTAudio::FindInstance()) audio->PlayEffectAudio(path, false, 1, pitch);
}

namespace
{
// Indexed by pose minus 1, so the order must follow Pose: Thrust is 5 and takes the fifth entry,
// attack.
constexpr std::array actionOfPose = []
{
    using enum UnitAnimationEnum;
    return std::array{idle, mattack, walk, mattack, attack, attack, mattack, idle, attacked, die};
}();
} // namespace

void DuelFigure::Appear(int32_t appearance, int32_t facing)
{
    look = appearance;
    direction = facing;
    for (const UnitAnimationEnum action : actionOfPose) Fetch(action);
}

bool DuelFigure::Fetch(UnitAnimationEnum action) const
{
    const AtlasPtr atlas = SpriteMsg::Instance().GetEffectAnimationData(4, look, static_cast<int>(action), 0);
    const FramesPtr frames = atlas ? atlas->GetAnims(direction, EffectOffsetModel::Unit, false) : nullptr;
    return frames && !frames->empty() &&
           std::ranges::all_of(*frames, [](const SpriteDataPtr& frame) { return frame->sprite != nullptr; });
}

void DuelFigure::Play(int32_t pose, float speed)
{
    const std::string state = fmt::format("wo{}", pose);
    if (pose < Idle || pose > Fall || !F_Poses->Has(state)) return;
    F_Poses->speed = speed;
    F_Poses->Play(state);
    const UnitAnimationEnum action = actionOfPose[pose - 1];
    // The body already moves in the new state; only the pictures stay.
    if (!Fetch(action) && F_Frames->GetImage()->GetSprite()) return; // what he did last goes on, or he would vanish
    // Length needs the new state and speed, so both are set above.
    F_Frames->InitSetting(look, state, Length(), static_cast<int>(action));
    F_Frames->SetAnimator(0, state, direction, pose == Idle || pose == Walk ? -1 : 1, 1);
    F_Frames->OnUpdate(); // the first picture at once, or he would vanish for a frame
}

// A state of 1.2 seconds at speed 2 lasts 0.6.
float DuelFigure::Length() const { return F_Poses->Current() ? F_Poses->Current()->length / F_Poses->speed : 0; }

void DuelFigure::UseHpMpEffect(int32_t type)
{
    PlayDuelSound("Music/battle03");
    // Ends the effect before it, so that two don't lie over each other.
    moveFObj.Release();
    FrameAnimatorModes* effect = EffectManage::PlayEffect(type == 2 ? 51138 : 51137, &Object(), 1, TypePlayModel::UI);
    if (!effect) return;
    effect->UseFrameSpeed(0.05f);
    effect->Object().SetPosition(Vector3{30, 28, 0});
    effect->Object().SetScale({2, 2});
    moveFObj = &effect->Object();
    moveFObj.ReleaseAtEnd();
}
