#pragma once

#include "city/scene/CityObject.h"
#include "framework/managers/ZManagerTemplate.h"

/// What the player is placing or moving, and the parents of all that the city shows for a while.
class TileObjMgr final : public ZManagerTemplate<TileObjMgr>
{
public:
    int32_t CurrentSelectedID = -1;       // its row; -1: nothing
    Handle<SceneObject> CurrentSelection; // of a building that is moved

    /// A new object of that row; none without one.
    static CityObject* LoadObject(int32_t buildId, SceneObject* parent = nullptr);

    // ---- Made when they are asked for; they end with the scene.
    SceneObject& PaintingObjsParent() { return Parent("PaintingObjs"); }       ///< what is being placed
    SceneObject& MoustSelectTileParent() { return Parent("MoustSelectTile"); } ///< the cells of what is chosen
    SceneObject& MountObjsParent() { return Parent("MountObjsParent"); }       ///< signs over buildings
    SceneObject& LineObjsParent() { return Parent("LineObjsParent"); }         ///< the outline of a building's reach
    SceneObject& WayObjsParent() { return Parent("WayObjsParent"); }           ///< where a road may go on
    SceneObject& LandObjsParent() { return Parent("LandObjsParent"); }         ///< the plots of a union

    /// Shows or hides the signs over buildings, unless the player wants none at all.
    void SceneHarvestIcons(bool isShow);
    /// Shows them as he has set it.
    void SceneMountObjsParent();

private:
    void OnClear() override { CurrentSelectedID = -1; }
    SceneObject& Parent(const std::string& name);

    std::map<std::string, Handle<SceneObject>> parents;
};
