/*
 * Shows one landscape or building picture on an object from the pool. A tile is loaded far out of
 * view, gets its picture and place through SetInfo, and goes back through Remove. currFrame
 * remembers which picture is up, so that repeated calls with the same index skip the table search.
 */
#include "city/entities/SceneTile.h"

#include "assets/PoolManager.h"
#include "common/Sprites.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/WorldTables.h"

COMPONENT(SceneTile)

SceneTile& SceneTile::LoadSceneTile()
{
    const Handle<SceneObject> object = PoolManager::Instance().GetPool("Entity/SceneTile");
    object->SetPosition({9999, 9999, 9999});
    return object->GetOrAdd<SceneTile>();
}

SpritePtr SceneTile::GetSceneEntityPrefab(int32_t key)
{
    std::string path;
    const auto search = [&](const auto& table)
    {
        // Runs on after a match, so later rows replace earlier ones, and the building table,
        // searched second, replaces landscape.
        for (const auto& row : table.ProList)
            if (row.entity_sort == key) path = fmt::format("UI2/Scene/Atlas1/{}_{}", row.type, row.ico);
    };
    search(landscapeAsset::Instance());
    search(buildingAsset::Instance());
    return key == 0 || path.empty() ? nullptr : Sprite::find(path);
}

void SceneTile::SetInfo(Vector2 pos, int32_t index, float layer)
{
    if (SpritePtr sprite = index != currFrame ? GetSceneEntityPrefab(index) : nullptr) Show(std::move(sprite), index);
    if ((Object().Position().Flat() - pos).Length() >= 1e-5f)
        Object().SetPosition({pos, ZCommonFunction::GetPositionLayerSize(pos, layer, 0)});
}

void SceneTile::Remove()
{
    // Clears the frame too, or the next user of this pooled object could ask for the same index
    // and be left without a picture.
    Show(nullptr, noFrame);
    PoolManager::Instance().ReleasePool(&Object());
}

void SceneTile::Show(SpritePtr sprite, int32_t index)
{
    Handle(Object().Find("Sprite"))->GetOrAdd<SpriteRenderer>().sprite = std::move(sprite);
    currFrame = index;
}
