/*
 * Recycles scene objects, with the name as the key: asking takes the longest waiting one or clones
 * a new one, and giving back hides it and queues it under its name. An object must therefore keep
 * the name it got here. The queues hold handles, which turn empty when an object is destroyed
 * elsewhere.
 */
#include "assets/PoolManager.h"

#include "framework/Resources.h"
#include "framework/ZEngineManager.h"

namespace
{
constexpr size_t mostWaiting = 2001; // objects of one name
}

SceneObject* PoolManager::GetPool(const std::string& pathName, SceneObject* parent, bool isAdvance)
{
    if (!parent) parent = &Object();
    // Looked up without inserting, since an empty entry would make PoolIsHave say yes.
    const auto pool = PoolDitc.find(pathName);
    while (pool != PoolDitc.end() && !pool->second.empty())
    {
        const Handle<SceneObject> object = pool->second.front();
        pool->second.pop_front();
        if (!object) continue; // destroyed meanwhile
        object->SetParent(parent);
        if (!isAdvance) object->SetActive(true);
        return object.Get();
    }

    const SceneObject* prefab = Resources::Template(pathName);
    if (!prefab) prefab = PrefabDict[pathName].Get();
    if (!prefab) return nullptr;
    SceneObject& made = prefab->Clone(parent);
    made.SetName(pathName);
    return &made;
}

void PoolManager::PoolAdvanceLoad(const std::string& pathName, bool isRelease)
{
    SceneObject* object = ZEngineManager::Create(pathName, nullptr);
    if (!object) return;
    object->SetName(pathName);
    if (isRelease) Keep(*object);
}

void PoolManager::ReleasePool(SceneObject* asset)
{
    if (!asset) return;
    Handle<SceneObject>& prefab = PrefabDict[asset->Name()];
    // For a name without a template, the first object given back becomes the one to copy, and
    // another takes its place once that is destroyed.
    if (!prefab && !Resources::Template(asset->Name())) prefab = asset;
    Keep(*asset);
}

void PoolManager::Keep(SceneObject& object)
{
    auto& waiting = PoolDitc[object.Name()];
    // With 2001 waiting under the name, the next one is destroyed instead of queued.
    if (waiting.size() >= mostWaiting) return object.Destroy();
    object.SetActive(false);
    object.SetParent(&Object());
    waiting.emplace_back(&object);
}

void PoolManager::ReleasePool()
{
    // Waiting objects are children of the pool too; being hidden, they are passed over and not
    // queued a second time.
    for (SceneObject* child : Object().Children())
        if (child->IsActive()) ReleasePool(child);
}

void PoolManager::End()
{
    PoolDitc.clear();
    PrefabDict.clear();
}
