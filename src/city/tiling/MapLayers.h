#pragma once

#include "engine/Geometry.h"
#include "engine/OrderedMap.h"

#include <cstdint>
#include <vector>

struct GridPoint;
enum class TileNeighbour : int32_t;

// What a map's store (GridDataHandler) keeps beside its objects, each in a file of its own. Cells are game vectors.

/// How watered, green and beautiful the cells are.
struct EnvironmentalData
{
    struct Environmental
    {
        int32_t waterValue = 0;
        int32_t afforestValue = 0; // below 0: contaminated
        int32_t beautifyLv = 0;    // decides how a road on the cell looks
    };

    int32_t afforestTotalValue = 0; // these two are kept by whoever adds and removes
    int32_t waterTotalValue = 0;
    int32_t totalContaminate = 0;
    OrderedMap<Vector2, Environmental> mEnvironmentalDict;

    const Environmental* GetEnv(Vector2 game) const;
    /// The cell's beauty.
    int32_t GetEnvironmentValue(Vector2 position, bool isWorld = false) const;

    /// Water, or else greenery.
    void Add(Vector2 game, int32_t num, bool isWater);
    void Remove(Vector2 game, int32_t num, bool isWater);
    void AddBeautifyLv(Vector2 game, int32_t lv);
    void MinusBeautifyLv(Vector2 game, int32_t lv);

    /// These only set the values.
    void SetData(int32_t x, int32_t y, int32_t beautifyLv);
    void SetData(int32_t x, int32_t y, int32_t waterValue, int32_t afforestValue);
    void InitContaminateValue();

    /// Whether a cell is contaminated, and the first such one, or (0, 0).
    bool IsAfforestValue() const;
    Vector2 IsAfforestValuePos() const;
};

/// The roads. They join along the edges of their cells, over bridges and by ferries.
struct WayData
{
    /// One cell of road.
    struct Way
    {
        Vector2 game;
        int64_t id = 0;      // its object
        int32_t buildId = 0; // the row that it shows
        bool isOff = false;  // cut off from the network

        // ---- The network

        /// Sets `isOff` and links what lies around.
        void BeginSetData(bool isbool);
        /// Links all cut roads that can be reached from around that place, and gives their buildings a road.
        static void UpdateData(Vector2 world);
        /// Cuts this road and all that are linked with it, and has their buildings look for a road again.
        void Interrupt(Vector2 world);
        /// Links every road that can be reached from around that place and lists its cell. Buildings aren't told.
        static void UpdateWay(std::vector<Vector2>& gameList, Vector2 world);
        /// Whether a bridge or a ferry stands there.
        static bool IsOtherWay(Vector2 game);

        /// A stroll of at most `steps` points of the world, beginning here. It turns back at a dead end.
        std::vector<Vector2> GetCantMoveWayPosition(int32_t steps) const;

        // ---- Its look

        /// Takes the row that fits its neighbours and the beauty of its cell. With `isTransmit` a change makes the
        /// roads beside it do the same.
        void IsMeetChangeTile(bool isTransmit);

        static void BuildWayTask();
    };

    OrderedMap<Vector2, Way> WayDict;

    /// None where there is no road. The pointer holds until the next road is added.
    const Way* Find(Vector2 game) const;
    Way* Find(Vector2 game);
    Way* GetCanUseGrid(TileNeighbour direction, Vector2 world);

    /// A cell keeps the road that it has.
    void AddData(const Way& way);
    void Remove(Vector2 world);
    /// The roads on the eight cells around take the rows that fit.
    void UpdateTile(Vector2 world);
    /// Links all roads that have their object.
    void UpdateTure();

    /// Lists the object if it is a building that needs a road.
    static void AddBuildList(std::vector<int64_t>& builds, const GridPoint& point);
    /// The buildings have got a road, or may have lost theirs.
    static void UpdateBuildState(const std::vector<int64_t>& builds, bool isWay);
};

/// The plots of all farms.
struct CropData
{
    struct CropInfo
    {
        int64_t id = 0; // its object
        int32_t build_id = 0;
        int64_t parent_id = 0; // its farm
        int32_t state = 0;
        int32_t type = 0; // the crop; 0 for woods and veins

        /// Of its farm, in percent; 0 when that has gone.
        int32_t GetFertile() const;
        void SetBuildTask() const;
    };

    OrderedMap<int32_t, std::vector<CropInfo>> mCrops; // by crop

    /// What grows on the plots of a row. Woods and veins are plots too, but grow none: 0.
    static int32_t CropOf(int32_t buildId);
    void Add(int32_t type, CropInfo crop);
    void Remove(int32_t type, int64_t id);
    /// The pointer holds until the next change.
    const CropInfo* GetCropItem(int32_t type, int64_t id) const;
};
