/*
 * Tells whether a pooled object is still in the life in which it was lent, by comparing its count
 * of returns with the one noted at the start. Copies share the object but keep their own note, so
 * once the count rises they all read as none. Destroying a LentEffect gives nothing back; that
 * takes Release or ReleaseAtEnd.
 */
#include "battle/effects/LentEffect.h"

#include "assets/frames/AnimatorUtility.h"
#include "assets/PoolManager.h"
#include "battle/effects/CarryEffectData.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"

namespace
{
int ReturnsOf(const SceneObject& object)
{
    if (const auto* frames = object.Get<FrameAnimatorModes>()) return frames->returns;
    const auto* particles = object.Get<CarryEffectData>();
    return particles ? particles->returns : 0;
}
} // namespace

LentEffect::LentEffect(SceneObject* object) : object(object), returns(object ? ReturnsOf(*object) : 0) {}

SceneObject* LentEffect::Get() const { return object && ReturnsOf(*object) == returns ? object.Get() : nullptr; }

FrameAnimatorModes* LentEffect::Animator() const { return Get() ? object->Get<FrameAnimatorModes>() : nullptr; }

void LentEffect::Release()
{
    // Emptied first, so that a second Release on this one does nothing.
    SceneObject* effect = std::exchange(*this, {}).Get();
    if (!effect) return;
    for (SpriteRenderer* sprite : effect->GetAll<SpriteRenderer>()) sprite->colour.a = 1; // it fades with a hidden unit
    if (effect->Get<FrameAnimatorModes>()) return AnimatorUtility::ReleasePool(effect);

    auto* particles = effect->Get<CarryEffectData>();
    PoolManager* pool = PoolManager::FindInstance();
    if (!particles || !pool) return effect->Destroy();
    // Raised before the pool can lend it again: a copy noted at 3 sees 4 and lets go.
    ++particles->returns;
    pool->ReleasePool(effect);
}

void LentEffect::ReleaseAtEnd() const
{
    // Particles have no animator, so nothing is hooked up for them and they stay out until someone
    // releases them.
    if (const AnimatorModePtr clip = Animator() ? Animator()->GetAnimatorMode() : nullptr)
        clip->OnEnd = clip->OnFinish = [effect = *this](AnimatorMode*) mutable { effect.Release(); };
}
