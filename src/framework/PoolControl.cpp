/*
 * Lends out objects made from templates and takes them back for reuse. Create marks each new
 * object with the template's path, and Delete uses that mark to find the list it returns to. Idle
 * objects are inactive and hang under the pool's own parent or a shared one. The lists hold
 * handles, so an idle object may be destroyed from elsewhere without harm.
 */
#include "framework/PoolControl.h"

#include "engine/scene/Scene.h"
#include "framework/ZEngineManager.h"
#include <fmt/format.h>

std::unique_ptr<PoolControl> PoolControl::CreatePoolControl()
{
    auto pool = std::make_unique<PoolControl>();
    pool->place = &SceneObject::Create(fmt::format("PoolControl_{}", mPoolNum), ZEngineManager::Engine());
    return pool;
}

SceneObject& PoolControl::IdlePlace() const
{
    // Only CreatePoolControl sets a place; a pool made by the plain constructor uses the engine
    // object, or the persistent scene while there is none.
    if (place) return *place;
    SceneObject* engine = ZEngineManager::Engine();
    return engine ? *engine : Scene::Persistent();
}

ZUnitObject* PoolControl::Create(const std::string& name, SceneObject* parent)
{
    auto& idle = UnitObjPools[name];
    while (!idle.empty())
    {
        const Handle<ZUnitObject> object = idle.front();
        idle.erase(idle.begin());
        if (!object) continue; // destroyed meanwhile
        object->Object().SetParent(parent);
        // The data is reset while the object is still inactive, so it becomes active in a fresh
        // state.
        object->ResetData();
        object->Object().SetActive(true);
        return object.Get();
    }
    ZUnitObject* made = ZEngineManager::CreateObject(name, parent);
    if (!made) return nullptr;
    made->PoolName = name;
    made->IsPool = true;
    made->Object().SetName(name);
    return made;
}

void PoolControl::Delete(ZUnitObject* object)
{
    if (!object) return;
    auto& idle = UnitObjPools[object->PoolName];
    if (!object->IsPool || idle.size() >= static_cast<size_t>(object->GetPoolCount()))
        return object->Object().Destroy();
    object->Clear();
    object->Object().SetActive(false);
    object->Object().SetParent(&IdlePlace());
    idle.emplace_back(object);
}

void PoolControl::Release()
{
    // The map is emptied first, so that nothing done while objects are destroyed can change the
    // lists being walked.
    for (const auto& [name, idle] : std::exchange(UnitObjPools, {}))
        for (const auto& object : idle)
            if (object) object->Object().Destroy();
    if (place) place->Destroy();
}
