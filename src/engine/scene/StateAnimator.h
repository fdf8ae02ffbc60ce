#pragma once

#include "engine/scene/AnimationStates.h"
#include "engine/scene/Component.h"

#include <map>

/// Plays the states of a window, a unit or a part of them.
class StateAnimator final : public Component
{
public:
    std::shared_ptr<const AnimationStates> states;
    float speed = 1;

    MEMBERS(states, speed)

    bool Has(std::string_view state) const { return Find(state) != nullptr; }
    /// From its beginning, or from a share of its length. Throws when there is no such state.
    void Play(std::string_view state, float share = 0);
    /// Passes over into it from what is shown now.
    void CrossFade(std::string_view state, float seconds);

    /// Numbers and triggers that changes of state wait for.
    void SetNumber(std::string_view name, int32_t value) { numbers[std::string(name)] = value; }
    int32_t Number(std::string_view name) const;
    void SetTrigger(std::string name) { triggers.push_back(std::move(name)); }

    const AnimationStates::State* Current() const { return state; }
    /// How much of the state has been played; above 1 from a loop's second pass on.
    float Progress() const { return state && state->length > 0 ? time / state->length : 1; }
    bool IsOver() const { return !state || (!state->loop && time >= state->length); }

    /// Calls whenever the state passes that share of its length (1 is its end). An empty name means every state.
    void Listen(std::string state, float share, std::function<void()> call);

    void OnEnable() override; ///< the first state begins whenever the object is shown
    void OnUpdate() override;

private:
    struct Listener
    {
        std::string state;
        float share;
        std::function<void()> call;
    };

    const AnimationStates::State* Find(std::string_view name) const;
    void Begin(const AnimationStates::State& next, float share);
    void Show();
    void Tell(float from, float to);
    void ChangeState();

    const AnimationStates::State* state = nullptr;
    float time = 0;
    float fade = 0;                            // seconds over which the state takes over
    std::vector<AnimationStates::Value> faded; // where each of its tracks came from
    std::map<std::string, int32_t, std::less<>> numbers;
    std::vector<std::string> triggers;
    std::vector<Listener> listeners;
};
