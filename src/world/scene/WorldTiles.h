#pragma once

#include "framework/managers/ZBaseController.h"
#include "world/WorldManage.h"

/// Gives the cells under the camera their sprites, and every ten seconds takes back those that are out of view.
class WorldTiles final : public ZBaseController<WorldTiles>
{
public:
    /// Marks the cells that belong to the player.
    void SettingShowTerritory(bool isShown);
    bool IsShowTerritory() const { return isShowTerritory; }
    /// The player's cells have changed.
    void RedrawTerritory() { SettingShowTerritory(isShowTerritory); }

    /// Shows the land of a view at once, also where the main camera doesn't look.
    void UpdateMap(const Rectangle& view);

    size_t SpriteCount() const { return Object().ChildCount(); } ///< shown or waiting

    void OnLateUpdate() override;

private:
    struct Shown
    {
        std::vector<Handle<SceneObject>> sprites;
        Handle<SceneObject> territory, site;
    };

    void LoadMapData(Vector2Int cell);
    void TimingClearMapTile(const Rectangle& view);
    SceneObject& Put(Vector2Int cell, const std::string& picture, int32_t order);
    void GiveBack(Handle<SceneObject>& sprite);

    std::map<std::pair<int32_t, int32_t>, Shown> shown;
    std::vector<Handle<SceneObject>> spare;
    Rectangle lastView;
    float timengClearTime = 0; // seconds
    bool isShowTerritory = false;
};
