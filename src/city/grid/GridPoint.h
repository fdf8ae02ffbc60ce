#pragma once

#include "records/saves/Map.h"

#include <optional>

struct buildingProperty;
struct landscapeProperty;

using GridPointPtr = std::shared_ptr<GridPoint>;

/// What a cell is used for. The grid has a layer for each.
enum class TileUseState : int32_t
{
    None, // all that has no layer of its own; bare ground is what no layer holds
    Tree,
    Way,
    Stone,
    Grass,
    Wall,
    Land,
    Build,
    Loessland,
    Rivers,
    Hill,
    Iron,
    GoldOre,
    Salt,
    Bridge,
    Crop,
    Store,
    Ferry = 18,
    Waterway,
    Raceline,
    Barracks = 22,
    Ruins = 24,
    Animal = 30,
    GreatWall,
    WallWay = 33,
    WallHouse,
    RiverBank,
};

/// The layer of a row of the building table or the landscape table.
TileUseState GetTileUseState(int32_t type, int32_t child_type = 0);

/// None for what belongs to the landscape (an id below 1), and when the table has no such row.
const buildingProperty* BuildingRow(const GridPoint& point);
/// None for what was built, and when the table has no such row.
const landscapeProperty* LandscapeRow(const GridPoint& point);

/// What the grid needs of an object's row, in whichever table that stands.
struct GridKind
{
    int32_t type, child_type;
    int32_t size_x, size_y; // as the object is turned

    /// None without a row.
    static std::optional<GridKind> Of(const GridPoint& point);
    TileUseState Layer() const { return GetTileUseState(type, child_type); }
};

/// Whether an object that comes onto the map is one more that the player has built. A piece in the place of one of
/// another shape isn't, nor what a repair puts back, nor what stood on the union's farm before he came: no task counts
/// them, and no crop is sown.
enum class Novelty : bool
{
    Known,
    New
};

/// A cell of something that is about to be placed.
struct OneTileState
{
    bool isUse = false; // it can't stand here
    Vector2 world;
};

/// Opens ConstructionStatePanel: with the row of a road or river to draw, or with a building that was lifted.
struct ConstructionStateData
{
    const buildingProperty* buildPro = nullptr;
    GridPointPtr gridPoint{};
};
