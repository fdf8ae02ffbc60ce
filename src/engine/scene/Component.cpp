/*
 * Keeps the table from class names to ComponentType records, redirects references when a tree is
 * copied or filled from a template, and switches components on and off. COMPONENT lines fill the
 * table through Register, and Named reads it. Whether a component takes part in frames is decided
 * in UpdateRunning alone, which compares the wanted state with the current one and tells Scene and
 * the component's hooks about a change.
 */
#include "engine/scene/Component.h"

#include "engine/Failures.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

#include <map>

namespace
{
std::map<std::string_view, const ComponentType*>& KnownTypes()
{
    // Built at first use, because Register runs from static initialisers in other .cpp files,
    // whose order is not fixed.
    static std::map<std::string_view, const ComponentType*> types;
    return types;
}
} // namespace

const ComponentType& ComponentType::Named(std::string_view name)
{
    const auto found = KnownTypes().find(name);
    if (found == KnownTypes().end()) throw std::invalid_argument("no component " + std::string(name));
    return *found->second;
}

size_t ComponentType::NextNumber()
{
    static size_t count = 0;
    return count++;
}

bool ComponentType::Register(const ComponentType& type)
{
    KnownTypes()[type.name] = &type;
    return true;
}

void ComponentType::Forget(const ComponentType& type)
{
    const auto found = KnownTypes().find(type.name);
    // A later Register under the same name replaces the entry, so a type removes it only while it
    // is still its own.
    if (found != KnownTypes().end() && found->second == &type) KnownTypes().erase(found);
}

SceneObject* CopyMap::operator()(SceneObject* from) const
{
    const auto found = copies.find(from);
    return found == copies.end() ? from : found->second;
}

Component* CopyMap::operator()(Component* from) const
{
    // Components are matched by their place: the third of the original becomes the third of the
    // copy, so both must hold them in the same order. An object outside of the copy maps to
    // itself, which gives back `from`.
    SceneObject* copy = (*this)(&from->Object());
    const auto& originals = from->Object().Components();
    for (size_t i = 0; i < originals.size(); ++i)
        if (originals[i].get() == from) return copy->Components().at(i).get();
    return nullptr;
}

void component_detail::SetMember(Handle<SceneObject>& member, std::string_view name, const SceneObject& root)
{
    member = name == root.Name() ? const_cast<SceneObject*>(&root) : root.Find(name);
    if (!member) throw std::invalid_argument("no object " + std::string(name) + " below " + root.Name());
}

Component* component_detail::FindReference(std::string_view name, const SceneObject& root, std::string_view type,
                                           bool (*isOne)(Component&))
{
    Handle<SceneObject> object;
    SetMember(object, name, root);
    for (const auto& component : object->Components())
        if (isOne(*component)) return component.get();
    throw std::invalid_argument(fmt::format("{} has no {}", name, type));
}

void Component::SetEnabled(bool next)
{
    if (enabled == next) return;
    enabled = next;
    object->Changed(SceneObject::Change::Tree);
    UpdateRunning();
}

RunningRoutine Component::StartRoutine(Routine routine)
{
    return Routines::Start(this, std::move(routine), std::string(type->name));
}

void Component::LogFailure(const std::exception& failure) const
{
    Failures::Report(fmt::format("{} of {}: {}", type->name, object->Path(), failure.what()));
}

void Component::UpdateRunning()
{
    const bool wanted = enabled && object->IsActive() && object->awake && IsAlive();
    if (wanted == running) return;
    // Set before the hooks run, as a hook may come back here. If OnEnable switches its own
    // component off, the inner call finds `running` true, leaves the lists and calls OnDisable.
    running = wanted;
    if (running)
    {
        Scene::Join(*this);
        Scene::Guarded(*this, &Component::OnEnable);
    }
    else
    {
        Scene::Leave(*this);
        Scene::Guarded(*this, &Component::OnDisable);
    }
}
