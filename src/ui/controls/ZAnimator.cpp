/*
 * Wraps a StateAnimator: picks or adds one, can give it another set of states, and tells callbacks
 * when an animation reaches a given share of its length. The animator and its states have to be
 * there first, since registering a moment goes over the states present at that time and does
 * nothing without them.
 */
#include "ui/controls/ZAnimator.h"

#include "engine/Listeners.h"
#include "engine/scene/SceneObject.h"
#include "framework/Debuge.h"

#include <algorithm>
#include <fmt/format.h>

COMPONENT(ZAnimator)

void ZAnimator::OnCreate()
{
    // With an animator set beforehand, neither nAIController nor mIsCallOverEvent is looked at.
    if (mAni) return;
    const auto found = Object().GetAll<StateAnimator>();
    if (found.empty() && !nAIController) return Debuge::LogError("所在的物体和子物体下没有找到Animator动画");
    if (!found.empty()) mAni = found.front();
    CopyAnimatorController(nAIController);
    // After the copying, so that the end is registered for the states that will play.
    if (mIsCallOverEvent) AddEventName("", 1, OVERKEY);
}

void ZAnimator::SetSpeed(float speed)
{
    if (mAni) mAni->speed = speed;
}

void ZAnimator::Play(std::string_view name, float share)
{
    if (mAni) mAni->Play(name, share);
}

void ZAnimator::PlayCrossFade(std::string_view name, float seconds)
{
    if (mAni) mAni->CrossFade(name, seconds);
}

void ZAnimator::SetKey(std::string_view name, int32_t value)
{
    if (mAni) mAni->SetNumber(name, value);
}

// The result points into the present set of states, which CopyAnimatorController replaces, so it
// isn't for keeping.
const AnimationStates::State* ZAnimator::GetAnimation(std::string_view name) const
{
    if (!mAni || !mAni->states) return nullptr;
    const auto found = std::ranges::find(mAni->states->states, name, &AnimationStates::State::name);
    return found == mAni->states->states.end() ? nullptr : &*found;
}

ZAnimator::StateInfo ZAnimator::GetCurStateInfo() const
{
    const AnimationStates::State* state = GetAnimatoionClip();
    return state ? StateInfo{state->name, state->length, mAni->Progress()} : StateInfo{};
}

// The new set decides which states there are: idle and run over an own run and jump give the new
// idle and the own run, and jump is gone. Then the first one starts, here idle. A null or empty
// set changes nothing.
void ZAnimator::CopyAnimatorController(const std::shared_ptr<const AnimationStates>& controller)
{
    if (!controller || controller->states.empty()) return;
    if (!mAni) mAni = &Object().Add<StateAnimator>();
    const auto before = mAni->states; // the state that plays lies in it
    auto states = std::make_shared<AnimationStates>(*controller);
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
        // The listener can hold a reference to the entry, as a map's elements stay where they are
        // when others are added.
        mAni->Listen(state.name, share,
                     [this, &data = event->second]
                     {
                         CallIfSet(mCallEvent, data);
                         CallIfSet(data.mCallBack, data);
                     });
    }
}
