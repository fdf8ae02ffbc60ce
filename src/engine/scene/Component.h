#pragma once

#include "engine/packs/Members.h"
#include "engine/scene/FieldText.h"
#include "engine/scene/Handle.h"
#include "engine/scene/Routine.h"
#include "engine/TypeName.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string_view>
#include <unordered_map>
#include <vector>

class Component;
class SceneObject;

/// Where the references of a copied or newly read tree point to.
class CopyMap
{
public:
    void Add(const SceneObject* from, SceneObject* to) { copies[from] = to; }
    /// The object's counterpart in the copy, or the object itself when it stands outside of what is copied.
    SceneObject* operator()(SceneObject* from) const;
    Component* operator()(Component* from) const;

private:
    std::unordered_map<const SceneObject*, SceneObject*> copies;
};

/// What is known of a class of components: enough to make, fill and copy one by its name.
struct ComponentType
{
    std::string_view name;
    std::unique_ptr<Component> (*create)();
    /// Sets a member from a template's text; false when the class has no such member. A text for a reference to an
    /// object or to a component is the name of the object, below `root`.
    bool (*set)(Component& component, std::string_view member, std::string_view text, const SceneObject& root);
    void (*copy)(const Component& from, Component& to, const CopyMap& map);
    bool starts, updates, updatesLate; // which hooks of a frame it has
    size_t number;                     // counts the classes

    template <class T>
    static const ComponentType& Of();
    /// The class that a template names. Throws when there is none.
    static const ComponentType& Named(std::string_view name);
    static bool Register(const ComponentType& type);
    static void Forget(const ComponentType& type);

private:
    static size_t NextNumber();
};

/// Lets templates name the class; stands in its .cpp.
#define COMPONENT(CLASS)                                                                                               \
    [[maybe_unused]] static const bool CLASS##IsKnown = ComponentType::Register(ComponentType::Of<CLASS>());

/// Makes a scene object something. What its MEMBERS line lists is set by templates and copied with the object.
class Component : public Trackable
{
public:
    Component() = default;
    Component(const Component&) = delete;
    Component& operator=(const Component&) = delete;
    virtual ~Component() = default;

    SceneObject& Object() const { return *object; }
    const ComponentType& Type() const { return *type; }
    /// The component as one of its bases, or none. Much quicker than a dynamic_cast; for the main thread only.
    template <class T>
    T* As() const;

    /// Off: its object stays, but it takes no part in frames.
    void SetEnabled(bool enabled);
    bool IsEnabled() const { return enabled; }

    /// Ends with the component.
    RunningRoutine StartRoutine(Routine routine);

    /// For those who call it and go on: says which component of which object has failed.
    void LogFailure(const std::exception& failure) const;

    // ---- What a class may do. All run on the main thread; a failure is logged and the frame goes on.
    /// Once, when the object and all below it exist with their members set, shown or not.
    virtual void OnCreate() {}
    /// Whenever it begins or ends to take part in frames.
    virtual void OnEnable() {}
    virtual void OnDisable() {}
    /// Once, before its first update.
    virtual void OnStart() {}
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    /// While the object, its neighbours and the scene are still there.
    virtual void OnDestroy() {}

private:
    friend class SceneObject;
    friend class Scene;

    void UpdateRunning();

    SceneObject* object = nullptr;
    const ComponentType* type = nullptr;
    bool enabled = true;
    bool running = false; // takes part in frames
    bool started = false;
    uint32_t updatePlace = 0, lateUpdatePlace = 0; // in the scene's lists, while it stands there
};

namespace component_detail
{
template <class T>
void SetMember(T& member, std::string_view text, const SceneObject&)
{
    FromText(text, member);
}
void SetMember(Handle<SceneObject>& member, std::string_view name, const SceneObject& root);
/// The component of an object that is one; throws when there is none.
Component* FindReference(std::string_view name, const SceneObject& root, std::string_view type,
                         bool (*isOne)(Component&));
template <class T>
void SetMember(Handle<T>& member, std::string_view name, const SceneObject& root)
{
    const auto isOne = [](Component& component) { return component.As<T>() != nullptr; };
    member = FindReference(name, root, TypeName<T>(), isOne)->template As<T>();
}

template <class T>
void CopyMember(const T& from, T& to, const CopyMap&)
{
    to = from;
}
template <class T>
void CopyMember(const Handle<T>& from, Handle<T>& to, const CopyMap& map)
{
    to = from ? dynamic_cast<T*>(map(from.Get())) : nullptr;
}
template <class T>
void CopyMember(const std::vector<Handle<T>>& from, std::vector<Handle<T>>& to, const CopyMap& map)
{
    to.resize(from.size());
    for (size_t i = 0; i < from.size(); ++i) CopyMember(from[i], to[i], map);
}

template <class T>
bool Set([[maybe_unused]] Component& component, [[maybe_unused]] std::string_view member,
         [[maybe_unused]] std::string_view text, [[maybe_unused]] const SceneObject& root)
{
    bool found = false;
    if constexpr (HasMembers<T>)
        EachMember(static_cast<T&>(component),
                   [&](std::string_view name, auto& value)
                   {
                       if (name != member) return;
                       SetMember(value, text, root);
                       found = true;
                   });
    return found;
}

template <class T>
void Copy([[maybe_unused]] const Component& from, [[maybe_unused]] Component& to, [[maybe_unused]] const CopyMap& map)
{
    if constexpr (HasMembers<T>)
    {
        std::vector<void*> targets;
        EachMember(static_cast<T&>(to), [&](std::string_view, auto& value) { targets.push_back(&value); });
        size_t i = 0;
        EachMember(static_cast<const T&>(from), [&](std::string_view, const auto& value)
                   { CopyMember(value, *static_cast<std::remove_cvref_t<decltype(value)>*>(targets[i++]), map); });
    }
}
} // namespace component_detail

namespace component_detail
{
constexpr std::ptrdiff_t unknownWay = PTRDIFF_MIN, noWay = PTRDIFF_MAX;
/// How far a class's T lies from its Component, by the class's number.
template <class T>
inline std::vector<std::ptrdiff_t> ways;
} // namespace component_detail

template <class T>
T* Component::As() const
{
    auto& ways = component_detail::ways<T>;
    if (type->number >= ways.size()) ways.resize(type->number + 1, component_detail::unknownWay);
    std::ptrdiff_t& way = ways[type->number];
    char* self = reinterpret_cast<char*>(const_cast<Component*>(this));
    if (way == component_detail::unknownWay)
    {
        T* found = dynamic_cast<T*>(const_cast<Component*>(this));
        way = found ? reinterpret_cast<char*>(found) - self : component_detail::noWay;
    }
    return way == component_detail::noWay ? nullptr : reinterpret_cast<T*>(self + way);
}

template <class T>
const ComponentType& ComponentType::Of()
{
    static const ComponentType type{
        TypeName<T>(),
        []() -> std::unique_ptr<Component> { return std::make_unique<T>(); },
        component_detail::Set<T>,
        component_detail::Copy<T>,
        !std::is_same_v<decltype(&T::OnStart), void (Component::*)()>,
        !std::is_same_v<decltype(&T::OnUpdate), void (Component::*)()>,
        !std::is_same_v<decltype(&T::OnLateUpdate), void (Component::*)()>,
        NextNumber(),
    };
    return type;
}
