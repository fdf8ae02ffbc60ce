#include "ui/controls/ZAnimator.h"

#include "engine/Listeners.h"
#include "engine/scene/SceneObject.h"
#include "framework/Debuge.h"

#include <algorithm>
#include <fmt/format.h>

COMPONENT(ZAnimator)

void ZAnimator::OnCreate()
{
    if (mAni) return;
    const auto found = Object().GetAll<StateAnimator>();
    if (found.empty() && !nAIController) return Debuge::LogError("所在的物体和子物体下没有找到Animator动画");
    mAni = found.empty() ? &Object().Add<StateAnimator>() : found.front();
    if (nAIController) Install();
    if (mIsCallOverEvent) AddEventName("", 1, OVERKEY);
}

void ZAnimator::Install()
{
    auto states = std::make_shared<AnimationStates>(*nAIController);
    if (mAni->states)
        for (AnimationStates::State& state : states->states)
            for (const AnimationStates::State& own : mAni->states->states)
                if (own.name == state.name) state = own;
    mAni->states = std::move(states);
    mAni->Play(mAni->states->states.front().name);
}

void ZAnimator::RegEvent(const std::string& animation, float share, Callback callback)
{
    Register(animation, share, fmt::format("{}", share), callback);
}

void ZAnimator::AddEventName(const std::string& animation, float share, const std::string& key)
{
    Register(animation, share, key, {});
}

void ZAnimator::Register(const std::string& animation, float share, const std::string& key, const Callback& callback)
{
    if (!mAni || !mAni->states) return;
    for (const AnimationStates::State& state : mAni->states->states)
    {
        if (!animation.empty() && animation != state.name) continue;
        const auto [event, isNew] =
            mAnimatorEvent.try_emplace(state.name + "_@_" + key, FAnimatorData{key, state.name, share, callback});
        if (!isNew) continue;
        mAni->Listen(state.name, share,
                     [this, &data = event->second]
                     {
                         CallIfSet(mCallEvent, data);
                         CallIfSet(data.mCallBack, data);
                     });
    }
}
