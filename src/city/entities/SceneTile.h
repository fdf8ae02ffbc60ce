#pragma once

#include "engine/drawing/Sprite.h"
#include "framework/ZUnitObject.h"

/// A picture of the landscape that comes from the scene's pool and can be given another one. The city's own are made by
/// Models::MakeTile, and live as long as their cell is in view.
class SceneTile final : public ZUnitObject
{
public:
    /// Out of view.
    static SceneTile& LoadSceneTile();
    /// Of the last row with that `entity_sort`, buildings before landscape; none without one.
    static SpritePtr GetSceneEntityPrefab(int32_t key);

    /// An `index` without a picture keeps the present one.
    void SetInfo(Vector2 pos, int32_t index, float layer);
    /// Goes back to the pool.
    void Remove();

private:
    static constexpr int32_t noFrame = -10;
    void Show(SpritePtr sprite, int32_t index);

    int32_t currFrame = noFrame;
};
