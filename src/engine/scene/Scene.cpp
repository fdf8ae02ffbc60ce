/*
 * Holds the two root objects and drives the components below them through a frame.
 * Component::UpdateRunning calls Join and Leave, which keep one list for Update and one for
 * LateUpdate, so a frame visits only components with something to do. Hooks are called through
 * Guarded, so one that throws a std::exception is logged and the walk goes on. What is handed to
 * FreeLater stays in memory until FreeDestroyed.
 */
#include "engine/scene/Scene.h"

#include <algorithm>

namespace
{
/// Components in the order in which they joined. One that leaves while the list is walked leaves a hole.
class WalkedList
{
public:
    /// `place` is where a component notes its place in this list.
    explicit WalkedList(uint32_t Component::* place) : place(place) {}

    void Add(Component* component)
    {
        component->*place = static_cast<uint32_t>(items.size());
        items.push_back(component);
    }
    void Remove(Component* component)
    {
        const size_t at = component->*place;
        // The noted place may be out of date, or 0 for a component that never joined. Without the
        // comparison, such a one would push out whoever stands there.
        if (at < items.size() && items[at] == component)
        {
            // Erasing here would shift the others during a walk, and one of them would be skipped.
            items[at] = nullptr;
            hasHoles = true;
        }
    }
    /// Those that join meanwhile wait for the next walk.
    template <class Visit>
    void Walk(Visit visit)
    {
        // Fixed before the first visit, and items are reached by index, since a visit may add to
        // the vector and move it.
        const size_t count = items.size();
        for (size_t i = 0; i < count; ++i)
            if (items[i]) visit(*items[i]);
        if (!std::exchange(hasHoles, false)) return;
        std::erase(items, nullptr);
        // Closing holes shifts the rest, so places are noted anew: when the middle one of three
        // has left, the last goes from 2 to 1.
        for (uint32_t i = 0; i < items.size(); ++i) items[i]->*place = i;
    }

private:
    uint32_t Component::* place;
    std::vector<Component*> items;
    bool hasHoles = false;
};
} // namespace

struct Scene::World
{
    std::unique_ptr<SceneObject> active, persistent;
    WalkedList updating{&Component::updatePlace}, updatingLate{&Component::lateUpdatePlace};
    std::vector<std::shared_ptr<void>> destroyed;
};

Scene::World& Scene::TheWorld()
{
    static World world;
    return world;
}

SceneObject& Scene::Active()
{
    // Made on demand, so objects can be created before any scene was begun.
    if (!TheWorld().active) Begin("Scene");
    return *TheWorld().active;
}

SceneObject& Scene::Persistent()
{
    auto& persistent = TheWorld().persistent;
    if (!persistent)
    {
        persistent.reset(new SceneObject("Persistent"));
        persistent->isScene = persistent->active = persistent->awake = true;
    }
    return *persistent;
}

void Scene::Begin(std::string name)
{
    // Children go last first, and their number is read again each time, as destroying one may
    // change it. The new root takes over only after the old one is empty.
    auto& active = TheWorld().active;
    if (active)
        while (active->ChildCount() > 0) active->Child(active->ChildCount() - 1).Destroy();
    std::unique_ptr<SceneObject> next(new SceneObject(std::move(name)));
    next->isScene = next->active = next->awake = true;
    active = std::move(next);
}

void Scene::Update()
{
    TheWorld().updating.Walk(
        [](Component& component)
        {
            if (!component.started)
            {
                // Set before the call, so an OnStart that throws is not tried again.
                component.started = true;
                Guarded(component, &Component::OnStart);
                // OnStart may have switched the component off, and then it must not get an update.
                if (!component.running) return;
                // One that has OnStart but no OnUpdate was in the list just for this call.
                if (!component.type->updates) return TheWorld().updating.Remove(&component);
            }
            Guarded(component, &Component::OnUpdate);
        });
}

void Scene::LateUpdate()
{
    TheWorld().updatingLate.Walk([](Component& component) { Guarded(component, &Component::OnLateUpdate); });
}

// The list is swapped for an empty one before it is cleared, so a destructor that calls FreeLater
// adds to the new list, and the loop comes round for it.
void Scene::FreeDestroyed()
{
    // Destructors may destroy more.
    while (!TheWorld().destroyed.empty()) std::exchange(TheWorld().destroyed, {}).clear();
}

void Scene::Clear()
{
    // Leaves a fresh, empty scene and an empty persistent root behind, so both can be used again
    // afterwards.
    Begin("Scene");
    SceneObject& persistent = Persistent();
    while (persistent.ChildCount() > 0) persistent.Child(persistent.ChildCount() - 1).Destroy();
    FreeDestroyed();
}

void Scene::Join(Component& component)
{
    // A component without OnUpdate joins only until it has started; switched off and on later, it
    // stays out of this list.
    if (component.type->updates || (component.type->starts && !component.started)) TheWorld().updating.Add(&component);
    if (component.type->updatesLate) TheWorld().updatingLate.Add(&component);
}

void Scene::Leave(Component& component)
{
    // Asked without a look at the type, as Remove does nothing for a component that is not in the
    // list.
    TheWorld().updating.Remove(&component);
    if (component.type->updatesLate) TheWorld().updatingLate.Remove(&component);
}

void Scene::Guarded(Component& component, void (Component::*hook)())
{
    try
    {
        (component.*hook)();
    }
    catch (const std::exception& failure)
    {
        component.LogFailure(failure);
    }
}

void Scene::FreeLater(std::shared_ptr<void> thing) { TheWorld().destroyed.push_back(std::move(thing)); }
