#pragma once

#include "city/scene/Tiles.h"
#include "city/tiling/Cells.h"

/// The usual shape of a rule for placing: one test after each move, and something to place when it has passed.
/// An Outfit gives it to its rows (city/scene/Models.h).
class PlacingRule : public Tiles
{
public:
    void StartInit() override;
    void BeginSetValue() final { isMeet = Selected() && Test(*Selected()); }
    bool IsMeet() final { return isMeet; }
    bool BenigCraterTile() final;

protected:
    /// Whether the selected row may stand here; it also shows the markers.
    virtual bool Test(const buildingProperty& row) = 0;
    /// Here: the selected row itself.
    virtual void Place(const buildingProperty& row);

    /// Whether a cell holds one of the types that keep the row away.
    static bool IsBlocked(const buildingProperty& row, Vector2 at);
    /// Whether the row's own layer holds the cell in that direction.
    bool IsAlike(const buildingProperty& row, TileNeighbour direction) const;
    bool IsFootprintFree(const buildingProperty& row) const { return !Cells::Grid().TileIsUse(row.ID32(), world()); }
    bool IsCellFree(const buildingProperty& row) const;

    void ShowCells(const std::vector<OneTileState>& cells);
    /// Shows a block of cells, all white or all red, and passes the verdict on.
    bool Show(int32_t x, int32_t y, bool isAllowed);
    bool Show(const buildingProperty& row, bool isAllowed) { return Show(row.size_x, row.size_y, isAllowed); }

    /// Places a row of the type at one of these places among its rows, by chance; nothing for an empty list.
    static void PlaceAny(int32_t type, const std::vector<int32_t>& places, Vector2 at);

private:
    bool isMeet = false;
};

/// The places of the rows of a row's type, from 1, that have the same value in that column.
std::vector<int32_t> PlacesLike(const buildingProperty& row, int buildingProperty::* column);
