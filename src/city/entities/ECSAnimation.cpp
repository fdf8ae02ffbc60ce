/*
 * Chooses and advances the clips that figures show. Callers write their wish into CPlayAnimation;
 * PlayAnimationSystem compares it with the running CSpriteSheetAnimation and replaces that when
 * they differ, and SpriteSheetAnimationSystem moves the running clip on with time. GetSkeletonData
 * links the two by looking up the frames in AnimationManager's table.
 */
#include "city/entities/ECSAnimation.h"

#include "city/entities/AddEntityManager.h"
#include "city/entities/AnimationManager.h"
#include "city/entities/Systems.h"
#include "common/Sprites.h"
#include "engine/Random.h"

namespace
{
/// None when the entity is gone or its kind has no such clip.
Ecs::CPlayAnimation* RequestFor(Entity entity, AnimatoinStatueEnum action, AnimatoinDirEnum facing)
{
    auto* request = AddEntityManager::entityManager.Find<Ecs::CPlayAnimation>(entity);
    if (!request) return nullptr;
    // Looked up only to see whether the clip exists, so that a figure keeps its present request
    // when its kind lacks this one.
    const auto clip = ECSAnimation::GetSkeletonData({request->animationEnum, action, facing});
    return clip.animatoinStatueEnum == AnimatoinStatueEnum::NONE ? nullptr : request;
}
} // namespace

AnimatoinDirEnum ECSAnimation::GetAnimDir(Vector3 direction)
{
    const auto angle = static_cast<float>(ZCommonFunction::GetAngleFromVector(direction.Flat()));
    // Facings begin at 1, so a lower result is raised to that.
    return AnimatoinDirEnum{std::max(1, ZCommonFunction::AnimDirection(angle))};
}

AnimatoinDirEnum ECSAnimation::RandomDir() { return AnimatoinDirEnum{Random::Range(1, 9)}; }

void ECSAnimation::PlayAnim(Entity entity, AnimatoinStatueEnum action, AnimatoinDirEnum facing,
                            Ecs::PlayOnComplete then)
{
    // Overwrites the request even when action and facing are the same, so `then` is always taken
    // over and a forced restart still waiting is cancelled. The component's own PlayAnim leaves
    // such a request alone.
    if (auto* request = RequestFor(entity, action, facing))
        *request = {request->animationEnum, action, facing, false, then};
}

void ECSAnimation::PlayAnimForced(Entity entity, AnimatoinStatueEnum action, AnimatoinDirEnum facing,
                                  Ecs::PlayOnComplete then)
{
    if (auto* request = RequestFor(entity, action, facing)) request->PlayAnimForced(action, facing, then);
}

Ecs::CSpriteSheetAnimation ECSAnimation::GetSkeletonData(const Ecs::CPlayAnimation& request)
{
    const AnimatoinType* type = AnimationManager::GetAnimatoinType(request.animationEnum);
    const AnimationbleState* state = type ? type->GetState(request.animatoinStatueEnum) : nullptr;
    const auto* frames = state ? state->GetState(request.animatoinDirEnum) : nullptr;
    if (!frames) return {};
    // The clip starts one frame early with a full timer, so the next advance shows its first frame
    // without delay: for frames 4 to 6 it goes from 3 to 4.
    return {.currentFrame = frames->startFrame - 1,
            .frameTimer = state->timeFrameMax,
            .frameTimerMax = state->timeFrameMax,
            .startFrame = frames->startFrame,
            .endFrame = frames->endFrame,
            .isBool = state->isLoop,
            .animationEnum = request.animationEnum,
            .animatoinStatueEnum = request.animatoinStatueEnum,
            .animatoinDirEnum = request.animatoinDirEnum,
            .onComplete = request.onComplete};
}

namespace Ecs
{
void CPlayAnimation::PlayAnim(AnimatoinStatueEnum action, AnimatoinDirEnum facing, PlayOnComplete then)
{
    // For the same action and facing `then` is dropped too, and the earlier onComplete stays.
    if (action != animatoinStatueEnum || facing != animatoinDirEnum)
        *this = {animationEnum, action, facing, false, then};
}

void CPlayAnimation::PlayAnim(AnimatoinStatueEnum action, Vector3 direction, PlayOnComplete then)
{
    PlayAnim(action, ECSAnimation::GetAnimDir(direction), then);
}

void CPlayAnimation::PlayAnimForced(AnimatoinStatueEnum action, AnimatoinDirEnum facing, PlayOnComplete then)
{
    *this = {animationEnum, action, facing, true, then};
}

void SpriteSheetAnimationSystem(const Step& step)
{
    using enum AnimatoinStatueEnum;
    step.entities.Each<CSpriteSheetAnimation, CAnimationData>(
        [&](Entity, CSpriteSheetAnimation& clip, const CAnimationData& data)
        {
            const bool isSkill = clip.animatoinStatueEnum >= SKILL1 && clip.animatoinStatueEnum <= SKILL3;
            // A frame time of 0 would keep the loop below running forever, and a frame count of 0
            // would divide by zero. Skill clips stand still once skillSpeed reaches 100.
            if (clip.frameTimerMax <= 0 || data.frameCount < 1 || (isSkill && data.skillSpeed >= 100)) return;
            // Time counts double, which is why a frame lasts half of timeFrameMax. A long step
            // advances several frames: 0.25 seconds from an empty timer make 0.5, which at 0.2
            // gives two frames and leaves 0.1.
            for (clip.frameTimer += 2 * step.dt; clip.frameTimer >= clip.frameTimerMax;
                 clip.frameTimer -= clip.frameTimerMax)
            {
                // Steps back so that the increment below lands right. With frames 4 to 6, a loop
                // goes from 6 to 3 and on to 4, while a clip that plays once goes from 6 to 5 and
                // back to 6, and so holds its last frame.
                if (clip.currentFrame >= clip.endFrame)
                    clip.currentFrame = (clip.isBool ? clip.startFrame : clip.currentFrame) - 1;
                clip.currentFrame = (clip.currentFrame + 1) % data.frameCount;
            }
        });
}

void PlayAnimationSystem(const Step& step)
{
    step.entities.Each<CSpriteSheetAnimation, CPlayAnimation>(
        [](Entity, CSpriteSheetAnimation& clip, CPlayAnimation& request)
        {
            // The exchange comes first so that it runs every time: a forced request restarts its
            // clip once and not at each step.
            if (!std::exchange(request.forced, false) && clip.animationEnum == request.animationEnum &&
                clip.animatoinStatueEnum == request.animatoinStatueEnum &&
                clip.animatoinDirEnum == request.animatoinDirEnum)
                return;
            const bool isInView = clip.isActivate; // or its picture would stay behind when it leaves the view now
            // If the kind has no such clip, the result is empty, and its frame time of 0 keeps
            // SpriteSheetAnimationSystem from advancing it.
            clip = ECSAnimation::GetSkeletonData(request);
            clip.isActivate = isInView;
        });
}
} // namespace Ecs
