#pragma once

#include "engine/scene/Handle.h"

#include <cstdint>

class FrameAnimatorModes;
class Role;

/// Plays a role's action without end, in his present appearance and direction. Out of view he stands still.
class RoleAnimation
{
public:
    enum Action : int32_t
    {
        None = -1,
        Idle = 0,
        Walk = 1,
        Work = 4
    };

    explicit RoleAnimation(const Role& owner) : mOwner(owner) {}

    /// The one that plays goes on.
    void Play(Action action, float secondsPerPass);
    /// Begins again, because his appearance has changed.
    void ResetPlay();
    void Clear();
    void Update();

    Action Playing() const { return animState; }

private:
    bool IsInView() const;

    const Role& mOwner;
    Handle<FrameAnimatorModes> figure;
    Action animState = None;
    float Speed = 0;
};
