#pragma once

#include "engine/OrderedMap.h"
#include "engine/scene/Handle.h"

#include <functional>
#include <map>
#include <string>

/// What one owner does when a figure of the player or of a hero changes. It is told of the keys under which it stands
/// in ResEventHandle.
class ResEventMesh : public Trackable
{
public:
    ~ResEventMesh() { Clear(); }

    /// Takes the place of an action of the same name.
    ResEventMesh& AddAction(const std::string& name, const std::string& key, std::function<void()> action);
    void Clear();

private:
    friend class ResEventHandle;
    std::map<std::string, OrderedMap<std::string, std::function<void()>>> mActions; // by key
};

/// Tells the owners that a figure has changed: "Role_" with the name of a ResourceType or "Hero_" with that of a
/// HeroAttributeState.
class ResEventHandle
{
public:
    static void AddAction(const std::string& key, ResEventMesh* mesh);
    /// Runs the actions of all who stand under the key. A failure in one is logged and the others go on.
    static void UpdateMethods(const std::string& key);
    static void Remove(const ResEventMesh* mesh);
};
