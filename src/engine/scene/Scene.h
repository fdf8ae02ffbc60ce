#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

#include <string>

/// The scene that is shown, the objects that outlive it, and what happens to all of them in a frame.
class Scene
{
public:
    /// New objects without a parent go below it.
    static SceneObject& Active();
    /// Objects below it stay when the scene changes.
    static SceneObject& Persistent();
    /// Destroys everything in the active scene, while it still is the active one, and begins a new, empty one.
    static void Begin(std::string name);

    /// The steps of a frame, in the order in which they are called.
    static void Update();
    static void LateUpdate();
    static void FreeDestroyed();
    /// Keeps something whose code may still be running until the end of the frame.
    static void FreeLater(std::shared_ptr<void> thing);

    /// Destroys everything, the persistent objects too: the end of the program or of a test.
    static void Clear();

private:
    friend class Component;
    friend class SceneObject;

    static void Join(Component& component);
    static void Leave(Component& component);
    /// Calls one of a component's hooks; a failure is logged.
    static void Guarded(Component& component, void (Component::*hook)());

    struct World;
    static World& TheWorld();
};
