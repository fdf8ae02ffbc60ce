#pragma once

#include "city/grid/CellLayers.h"
#include "city/grid/CellSums.h"
#include "city/grid/GridPoint.h"
#include "common/map/MapCommonMethod.h"

#include <array>
#include <unordered_map>

/// What stands on the cells of a map, in layers, and the questions that the city asks of it. It knows nothing of the
/// screen. The shown map's is `SceneEditorManager::Instance()`.
///
/// Positions are those of the world, or game vectors where `isGame` says so. Lists of positions hold centres of cells,
/// in the order of MapCommonMethod::NeedCells. An object without a row in its table is passed over.
class CityGrid
{
public:
    using Layer = OrderedMap<Vector2, GridPointPtr>; // by game vector
    using Points = std::vector<GridPointPtr>;
    using Positions = std::vector<Vector2>;

    /// From a cell's centre to those of the four that share an edge with it.
    static constexpr std::array<Vector2, 4> FourAngles{{{-0.4f, 0.2f}, {0.4f, 0.2f}, {-0.4f, -0.2f}, {0.4f, -0.2f}}};

    virtual ~CityGrid() = default;

    // ---- The layers
    /// Enters the object on all its cells. Where its layer holds another one already, that one stays.
    void AddGridData(const GridPointPtr& point);
    /// Frees its cells in its layer. The landscape stays for good.
    void DelectGridData(const GridPoint& point);
    /// In the order of their first use.
    const OrderedMap<TileUseState, Layer>& GetUseGridDitc() const { return UseGridDitc; }

    /// The cells that it covers.
    static Positions NeedCellList(const GridPoint& point);
    static Positions NeedCellList(int32_t x, int32_t y, Vector2 world)
    {
        return MapCommonMethod::GetCells(x, y, world);
    }
    /// Those that a building of that row would cover.
    static Positions Footprint(int32_t buildId, Vector2 world);

    // ---- One cell
    Points FindOneCellData(Vector2 at, bool isGame = false) const;    ///< one of each layer that holds it
    GridPointPtr FindCellData(Vector2 at, bool isGame = false) const; ///< the first of them
    GridPointPtr GetUseGridPoint(TileUseState state, Vector2 at, bool isGame = false) const;
    /// Only a building with the two types of that row.
    GridPointPtr GetUseGridPoint(TileUseState state, int32_t buildId, Vector2 at, bool isGame = false) const;
    /// Only one that has its own position there.
    GridPointPtr GetCurrUseGridPoint(TileUseState state, Vector2 at, bool isGame = false) const;

    bool IsNullSoil(Vector2 at, bool isGame = false) const;
    bool IsObstacle(Vector2 at, bool isGame = false) const;
    bool CellIsCanMove(Vector2 world) const { return !IsObstacle(world); }
    static bool IsHandRange(TileUseState layer);
    /// Whether that layer holds the cell; None asks for bare ground.
    bool TileOneIsWant(TileUseState state, Vector2 world) const;
    bool IsCanMarchPoint(Vector2 world) const;
    bool IsBackCanMarchPoint(Vector2 world) const; ///< troops on their way home enter camps, too

    // ---- May a building stand here? True: it may not.
    bool TileIsUse(int32_t buildId, Vector2 world) const;
    bool TileOneIsUse(int32_t buildId, Vector2 world) const;         ///< on this one of its cells
    bool IsTaken(int32_t buildId, Vector2 world) const;              ///< or one of its kind stands on that cell
    GridPointPtr FindObstacle(int32_t buildId, Vector2 world) const; ///< the first thing in its way; or none

    // ---- Around an object (CityGridSearches.cpp)
    static Positions GetallDirections(Vector2 world);
    /// The cells that share an edge with a block, from outside.
    static Positions FindBuildPeripheryPoint(int32_t x, int32_t y, Vector2 world);
    /// A building's own outermost cells.
    static Positions FindOwnBorderRange(int32_t buildId, Vector2 world);
    /// The first object of a layer that touches the placed object. Of a river only its open water counts.
    GridPointPtr GetTileNeighborPoint(int64_t id, TileUseState state) const;
    GridPointPtr GetTileNeighborPoint(int64_t id, TileUseState state, int32_t childType) const;
    /// The cells next to each of a building's that are bare, road or grass.
    Positions FindWantPeripheryObjcet(int32_t buildId, Vector2 world) const;
    /// Those that hold anything but a wall, or nothing.
    Positions FindWantAttackWallObjcet(int32_t buildId, Vector2 world) const;
    /// The objects of a layer on them, once for each edge.
    Points FindWantPeripheryObjcetData(int32_t buildId, Vector2 world, TileUseState tileState) const;
    bool FindObjcetPeripheryNullLand(const GridPoint& point) const;
    /// The object and all buildings of that layer that hang together with it, by id.
    OrderedMap<int64_t, GridPointPtr> FindGreatWallWantObjcetData(const GridPointPtr& point, TileUseState state) const;

    // ---- In a block of x by y cells. An object counts once for each cell that it covers.
    Points GetInCircleObjects(Vector2 world, TileUseState state, int32_t x, int32_t y) const;
    bool GetInCircleObjectNumble(Vector2 world, TileUseState state, int32_t numble, int32_t x, int32_t y) const;
    int32_t GetRiversCount(TileUseState state, Vector2 world, int32_t size) const; ///< takes as long for any size
    /// Where one can walk: bare cells, trees, roads, grass, animals.
    Positions GetWantInCircleObjects(Vector2 world, int32_t x, int32_t y) const;
    /// The same without the bare ones.
    Positions GetHuntsmanWantInCircleObjects(Vector2 world, int32_t x, int32_t y) const;
    Positions GetRangeCellNullPoint(Vector2 world, int32_t x, int32_t y) const;
    /// All that was built there.
    Points GetRangeCellGridPoint(Vector2 world, int32_t x, int32_t y) const;
    /// Counted from the block's last cell, which is also the answer when there are too few.
    static Vector2 GetWantPosition(Vector2 world, int32_t x, int32_t y, int32_t index);

protected:
    /// A building has come to that game vector, or has left it.
    virtual void CellChanged(Vector2) {}

private:
    using enum TileUseState;

    /// Whether one of the cells keeps such a building away.
    bool IsBlocked(const buildingProperty& row, const Positions& cells) const;

    OrderedMap<TileUseState, Layer> UseGridDitc;
    CellLayers held;                                           // the same, for questions about many cells
    mutable std::unordered_map<TileUseState, CellSums> counts; // of the layers that were counted since the last change
};
