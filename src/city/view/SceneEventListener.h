#pragma once

#include "city/view/CameraManager.h"
#include "engine/scene/SceneObject.h"

/// For who wants to hear of the fingers on an object without a component of his own:
///
///     SceneEventListener::Get(well).On("OnClick", this, [this](SceneObject& tapped, const Arg&) { … });
class SceneEventListener final : public Component, public SceneEventReceiver
{
public:
    using Callback = std::function<void(SceneObject& object, const Arg& value)>;

    static SceneEventListener& Get(SceneObject& object) { return object.GetOrAdd<SceneEventListener>(); }

    /// Instead of who heard of it before. SceneEventReceiver names the events and their values.
    void On(const std::string& name, Owner owner, Callback callback)
    {
        callbacks[name] = WhileAlive(std::move(owner), std::move(callback));
    }

    void OnSceneEvent(std::string_view name, const Arg& value) override
    {
        if (const auto found = callbacks.find(name); found != callbacks.end())
            Callback(found->second)(Object(), value); // a copy: it may replace itself
    }

private:
    std::map<std::string, Callback, std::less<>> callbacks;
};
