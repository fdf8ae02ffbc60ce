#pragma once

#include "records/saves/Save_File.h"

/// An object on a map: a building, a road, a field, a hill. The map, the scene and the simulation share it.
struct GridPoint
{
    int64_t id = 0;
    int32_t buidlId = 0; // row of the building table
    Vector2 world;
    int32_t rotate = 0;
    std::vector<Vector2> paths;

    MEMBERS(id, buidlId, world, rotate, paths)
};

/// One block of a scene's landscape, in a file of its own: ZEngine/MapData/<scene>/<x>-<y>.
struct QuadTreeData
{
    OrderedMap<Vector2, std::vector<std::shared_ptr<GridPoint>>> mTreeDict; // by the middle of a part of the block

    MEMBERS(mTreeDict)
};

/// Objects copied from a map. No part of the game saves it.
struct CityMapCopyData final : Save_File
{
    std::vector<std::shared_ptr<GridPoint>> gridlist;

    MEMBERS(gridlist)
};

/// The number of the object placed last.
struct DataBuildId final : Save_File
{
    int64_t id = 0;

    MEMBERS(id)
};

/// Work on objects of the map. No part of the game saves it.
struct DataTileInfo final : Save_File
{
    /// One object and the work on it.
    struct TileInfo
    {
        std::shared_ptr<GridPoint> point;
        int64_t startTime = 0; // seconds of server time
        int64_t endTime = 0;
        int32_t state = 0; // 1 felling, 2 building
        int32_t scene = 0;
        int32_t worker = 0;
        int32_t prosperous = 0;
        int32_t build_shop_id = 0;

        MEMBERS(point, startTime, endTime, state, scene, worker, prosperous, build_shop_id)
    };
    std::vector<TileInfo> mTileInfos;

    MEMBERS(mTileInfos)
};

/// What objects of the map yield. No part of the game saves it.
struct DataResourceYieldInfo final : Save_File
{
    /// One object and its yield.
    struct YieldInfo
    {
        int32_t id = 0;
        int32_t buildId = 0;
        int64_t startTime = 0;
        int64_t endTime = 0;
        int32_t state = 0; // 1: ready to be taken
        int32_t scene = 0;

        MEMBERS(id, buildId, startTime, endTime, state, scene)
    };
    std::vector<YieldInfo> mTileInfos;

    MEMBERS(mTileInfos)
};

/// What can be gathered in the scene.
struct DataSceneRes final : Save_File
{
    /// An object and its stock.
    struct ResItem
    {
        int64_t id = 0;
        int32_t buildId = 0;
        int32_t itemId = 0;
        int32_t numble = 0; // what is left
        Vector2 world;

        MEMBERS(id, buildId, itemId, numble, world)
    };
    OrderedMap<int64_t, ResItem> mResItems; // by object

    MEMBERS(mResItems)
};
