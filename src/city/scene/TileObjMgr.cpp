/*
 * Creates objects from building rows and keeps named parent objects that are made on first
 * request.
 */
#include "city/scene/TileObjMgr.h"

#include "city/scene/Models.h"
#include "config/tables/BuildingTables.h"
#include "engine/scene/SceneObject.h"
#include "save/RoleManager.h"

CityObject* TileObjMgr::LoadObject(int32_t buildId, SceneObject* parent)
{
    const buildingProperty* row = buildingAsset::Instance().Find(buildId);
    return row ? &Models::Make(*row, parent) : nullptr;
}

SceneObject& TileObjMgr::Parent(const std::string& name)
{
    Handle<SceneObject>& parent = parents[name];
    // The handle is empty on the first request and after its object has ended with the scene; both
    // cases make a new parent.
    if (!parent) parent = &SceneObject::Create(name);
    return *parent;
}

void TileObjMgr::SceneHarvestIcons(bool isShow)
{
    if (RoleManager::Instance().isSceneHavevestIcon) MountObjsParent().SetActive(isShow);
}

void TileObjMgr::SceneMountObjsParent() { MountObjsParent().SetActive(RoleManager::Instance().isSceneHavevestIcon); }
