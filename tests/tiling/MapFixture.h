#pragma once

#include "assets/PoolManager.h"
#include "assets/ResourceRule.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/paths/PathFinder.h"
#include "city/scene/Models.h"
#include "city/scene/TileObjMgr.h"
#include "city/scene/Tiles.h"
#include "city/tiling/Cells.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Scene.h"
#include "save/OwnedBuildings.h"
#include "tests/LogLines.h"
#include "tests/SampleTables.h"
#include "tests/save/PlayerFixture.h"

/// An empty map with the sample tables. Nothing is in view. Places are cells (i, j).
class MapFixture : public PlayerFixture
{
protected:
    MapFixture()
    {
        LoadSampleTables();
        roles.mHaveHouserInfo.mAllBuilding(); // first: the records notice a new player, and that drops the map
        SceneObject::Create("Pool").Add<PoolManager>();
        Sprite::find = [](std::string_view path)
        { return std::make_shared<Sprite>(std::string(path), std::make_shared<Texture>(1, 1)); };
        MapCommonMethod::InitMapBound(60, 60);
        BuildGridManager::Instance().mQuadTree = std::make_shared<GridDataHandler>("Test");
        grid.InitData();
        paths.InitMap();
    }
    ~MapFixture() override { Scene::Clear(); }

    static Vector2 World(Vector2Int cell) { return MapCommonMethod::CellToWrold(cell); }
    static Vector2 Game(Vector2Int cell) { return Cells::GameOf(World(cell)); }
    GridPointPtr At(TileUseState layer, Vector2Int cell) const { return grid.GetUseGridPoint(layer, World(cell)); }
    const buildingProperty& RowAt(TileUseState layer, Vector2Int cell) const
    {
        return *BuildingRow(At(layer, cell) ? *At(layer, cell) : throw std::runtime_error("nothing stands there"));
    }

    /// Without a test or a rule.
    GridPointPtr Put(int32_t buildId, Vector2Int cell) { return grid.CreatBuildData(buildId, World(cell)); }

    /// The object that the player has on his finger.
    CityObject& Hold(int32_t buildId, Vector2Int cell)
    {
        if (std::exchange(TileObjMgr::Instance().CurrentSelectedID, buildId) != buildId)
            held = &Models::Make(buildingAsset::Instance().GetProperty(buildId), nullptr);
        held->Object().SetPosition(World(cell));
        return *held;
    }
    bool Allows(int32_t buildId, Vector2Int cell)
    {
        Tiles& rule = *Hold(buildId, cell).Object().Get<Tiles>();
        rule.BeginSetValue();
        return rule.IsMeet();
    }
    /// As the player does, by the row's rule.
    bool Place(int32_t buildId, Vector2Int cell)
    {
        return Allows(buildId, cell) && held->Object().Get<Tiles>()->BenigCraterTile();
    }
    void PlaceLine(int32_t buildId, Vector2Int from, Vector2Int step, int count)
    {
        for (; count > 0; --count, from = from + step) ASSERT_TRUE(Place(buildId, from));
    }
    /// Along j, with its banks at i = -1 and 1.
    void River() { PlaceLine(9001, {0, -9}, {0, 1}, 19); }

    /// The name of the sample picture that a path stands for.
    static std::string PictureAt(const std::string& path)
    {
        static const ResourceRule rule(Files::Read(BUILD_DIR "/content/pictures/pictures.rules").value(),
                                       Files::Read(BUILD_DIR "/content/pictures/pictures.list").value());
        return rule.Find(path).name;
    }

    void Step(double seconds = 0.02)
    {
        Frame(seconds);
        Time::NextFrame();
        Routines::Step();
    }

    SceneEditorManager& grid = SceneObject::Create("Grid").Add<SceneEditorManager>();
    PathFinder& paths = grid.Object().Add<PathFinder>();
    Handle<CityObject> held;
};
