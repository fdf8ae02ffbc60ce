/*
 * Owns the running effects in one list, steps them in each frame and drops the dead. AddEffect
 * loads an effect before listing it, and Update removes it once its State is Dead.
 */
#include "battle/effects/flight/ZEffect.h"

#include "engine/Guarded.h"
#include "engine/scene/SceneObject.h"

std::shared_ptr<EffectBase> ZEffect::AddEffect(EffectData data)
{
    const auto effect = std::make_shared<EffectBase>(GetInstanceID(), std::move(data));
    // Not listed, so GetEffectBase won't find it.
    if (!effect->mData.effectObj) return effect;
    effect->Load(*effect->mData.effectObj);
    mEffectList.push_back(effect);
    return effect;
}

std::shared_ptr<EffectBase> ZEffect::GetEffectBase(int guid) const
{
    const auto found = std::ranges::find(mEffectList, guid, &EffectBase::GUID);
    return found == mEffectList.end() ? nullptr : *found;
}

void ZEffect::Update()
{
    for (size_t i = 0; i < mEffectList.size(); ++i) // the end of one often adds the next
    {
        // The copy keeps the effect alive and in reach if an addition moves the list's storage.
        const std::shared_ptr<EffectBase> effect = mEffectList[i];
        // After a failure the branch isn't called again, as Destory leaves it out.
        if (!Guarded("effect", [&] { effect->Update(); })) effect->Destory();
    }
    std::erase_if(mEffectList, [](const auto& effect) { return effect->State == EEffectState::Dead; });
}

void ZEffect::OnClear()
{
    // The list is emptied first, so effects added while these end don't disturb the loop.
    for (const auto& effect : std::exchange(mEffectList, {}))
    {
        if (FrameAnimatorModes* animator = effect->Animator()) animator->OnReset(); // no next stage begins
        effect->SwitchState(EEffectState::Dead);
    }
}
