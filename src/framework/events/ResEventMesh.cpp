#include "framework/events/ResEventMesh.h"

#include "engine/Guarded.h"

#include <algorithm>
#include <vector>

namespace
{
auto& Meshes()
{
    static auto& meshes = *new std::map<std::string, std::vector<Handle<ResEventMesh>>>; // by key; never destroyed
    return meshes;
}
} // namespace

ResEventMesh& ResEventMesh::AddAction(const std::string& name, const std::string& key, std::function<void()> action)
{
    mActions[key][name] = std::move(action);
    return *this;
}

void ResEventMesh::Clear()
{
    mActions.clear();
    ResEventHandle::Remove(this);
}

void ResEventHandle::AddAction(const std::string& key, ResEventMesh* mesh)
{
    auto& meshes = Meshes()[key];
    if (mesh && std::find(meshes.begin(), meshes.end(), mesh) == meshes.end()) meshes.emplace_back(mesh);
}

void ResEventHandle::Remove(const ResEventMesh* mesh)
{
    for (auto& [key, meshes] : Meshes()) std::erase_if(meshes, [mesh](const auto& each) { return each.Get() == mesh; });
}

void ResEventHandle::UpdateMethods(const std::string& key)
{
    // An action may clear or destroy any mesh, its own too: so all is copied and looked up again.
    const auto meshes = Meshes()[key];
    for (const Handle<ResEventMesh>& mesh : meshes)
    {
        if (!mesh) continue;
        const auto actions = mesh->mActions[key];
        for (const auto& [name, action] : actions)
            if (mesh && mesh->mActions[key].contains(name)) Guarded(key, action);
    }
}
