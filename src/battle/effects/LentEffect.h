#pragma once

#include "engine/scene/Handle.h"

class FrameAnimatorModes;
class SceneObject;

/// An effect's object out of a pool. It reads as none once it has been given back, by whomever: a unit that goes
/// gives back all that plays on it, and the next effect may have the same object.
class LentEffect
{
public:
    LentEffect(SceneObject* object = nullptr);

    SceneObject* Get() const;
    FrameAnimatorModes* Animator() const; ///< none for particles
    explicit operator bool() const { return Get() != nullptr; }
    /// Back to the pool that it came from.
    void Release();
    /// The same when the clip that it plays has ended, or its frames can't be had.
    void ReleaseAtEnd() const;

private:
    Handle<SceneObject> object;
    int returns = 0; // how often it had been given back when it was lent
};
