#pragma once

#include "engine/scene/StateAnimator.h"
#include "framework/ZUnitObject.h"

#include <functional>
#include <map>
#include <string>

/// A moment of an animation that somebody waits for.
struct FAnimatorData
{
    std::string Key, Name; // Name: of the animation
    float Percent = 0;     // the moment, as a share of its length
    std::function<void(const FAnimatorData&)> mCallBack;
};

/// Plays the animations of its object, or of the first one below it that has some, and tells when they pass a moment.
class ZAnimator final : public ZUnitObject
{
public:
    static constexpr const char* OVERKEY = "OVERKEY"; ///< of the moments at an animation's end
    using Callback = std::function<void(const FAnimatorData&)>;

    // ---- Set by the template
    std::shared_ptr<const AnimationStates> nAIController; // replaces the animator's own, but for those of the same name
    bool mIsCallOverEvent = false;                        // tells of the end of every animation
    Handle<StateAnimator> mAni;                           // set here, it is taken as it is
    MEMBERS(nAIController, mIsCallOverEvent, mAni)

    StateAnimator* GetAnimator() const { return mAni.Get(); }
    /// Told of all moments, before those who asked for them.
    void RegEvent(Callback callback) { mCallEvent = std::move(callback); }
    /// An empty name means every animation. The key is the share in digits.
    void RegEvent(const std::string& animation, float share, Callback callback);
    void AddEventName(const std::string& animation, float share, const std::string& key);

    // ---- Without an animator these do nothing
    void SetSpeed(float speed);
    void Play(std::string_view name, float share = 0);
    void PlayCrossFade(std::string_view name, float seconds);
    void SetKey(std::string_view name, int32_t value);
    int32_t GetKey(std::string_view name) const { return mAni ? mAni->Number(name) : 0; }

    /// None when it has no such animation.
    const AnimationStates::State* GetAnimation(std::string_view name) const;
    /// The one that plays; none when none does.
    const AnimationStates::State* GetAnimatoionClip() const { return mAni ? mAni->Current() : nullptr; }
    struct StateInfo
    {
        std::string name;
        float length = 0, normalizedTime = 0; // seconds; the share of them that has been played
    };
    StateInfo GetCurStateInfo() const;
    std::shared_ptr<const AnimationStates> GetEffectiveController() const { return mAni ? mAni->states : nullptr; }
    /// Plays those animations from now on, but for the ones of the same name that it has. Adds an animator if need be.
    void CopyAnimatorController(const std::shared_ptr<const AnimationStates>& controller);
    /// Empty when none plays; during a cross-fade the one that is coming.
    std::string GetCurAnimationName() const { return mAni && mAni->Current() ? mAni->Current()->name : ""; }

    void OnCreate() override;

private:
    void Register(const std::string& animation, float share, const std::string& key, const Callback& callback);

    Callback mCallEvent;
    std::map<std::string, FAnimatorData> mAnimatorEvent; // by animation and key
};
