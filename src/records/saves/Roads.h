#pragma once

#include "records/saves/Save_File.h"

// Roads, bridges, water and walls of the city. Maps by Vector2 are keyed by cell and hold the building table's id.

/// The owner of the roads, which are saved with the map.
struct DataWay final : Save_File
{
    int64_t uid = 0;

    MEMBERS(uid)
};

/// The bridges.
struct DataBridge final : Save_File
{
    /// One of them.
    struct Bridge
    {
        bool isunion = false;   // on the union's land
        int64_t barracksId = 0; // the map that it stands on
        int64_t id = 0;
        int32_t buildId = 0;

        MEMBERS(isunion, barracksId, id, buildId)
    };
    std::vector<Bridge> mBridges;

    MEMBERS(mBridges)
};

/// The cells of the bridges.
struct DataBridgeWay final : Save_File
{
    OrderedMap<Vector2, int32_t> BridgeWays;    // with the cells around them
    OrderedMap<Vector2, int32_t> BridgeWayDict; // without

    MEMBERS(BridgeWays, BridgeWayDict)
};

/// The channels that water the fields.
struct DataRaceline final : Save_File
{
    /// A piece of a channel.
    struct Raceline
    {
        int64_t id = 0;
        int32_t buildId = 0;
        int32_t isWater = 0; // 1: wet

        MEMBERS(id, buildId, isWater)
    };
    OrderedMap<int64_t, Raceline> mRacelines; // by object

    MEMBERS(mRacelines)
};

/// The cells that ferries use. The values are 1.
struct DataWaterWay final : Save_File
{
    OrderedMap<Vector2, int32_t> FerryPosDict; // landings
    OrderedMap<Vector2, int32_t> WaterWayDict;

    MEMBERS(FerryPosDict, WaterWayDict)
};

/// The cells with a wall of the hill.
struct DataHillWall final : Save_File
{
    int64_t uid = 0;
    OrderedMap<Vector2, int32_t> hillWalls;

    MEMBERS(uid, hillWalls)
};

/// The city wall.
struct DataCityWall final : Save_File
{
    /// A piece of it.
    struct CityWall
    {
        int64_t id = 0;
        int32_t buildId = 0;
        int32_t hp = 0;

        MEMBERS(id, buildId, hp)
    };
    std::vector<CityWall> mCityWalls;

    MEMBERS(mCityWalls)
};
