#pragma once

#include "city/scene/TilesData.h"
#include "framework/ZUnitObject.h"

/// A rule for placing that rides on the object under the player's finger, where testing its footprint isn't enough.
/// The edit mode calls StartInit, BeginSetValue after every move, IsMeet and BenigCraterTile when he confirms, and
/// Clear.
class Tiles : public ZUnitObject
{
public:
    virtual void StartInit() {}
    /// Tests the cells and shows their markers. Here: its own and the eight around it.
    virtual void BeginSetValue();
    virtual bool IsCanUseGrid(TileNeighbour) { return false; }
    /// Shows the marker of one cell: red, unless `isUse`.
    virtual void UpdatePosiont(TileNeighbour direction, bool isUse);
    virtual bool IsMeet() { return TileData.IsAllMet(); }
    /// Places its pieces where it is.
    virtual bool BenigCraterTile() { return false; }
    /// The same anywhere, untested.
    virtual void QuicklyCreateTile(Vector2) {}
    void Clear() override;

    /// The centre of its cell.
    Vector2 world() const;

    bool hasMarkers = true; // not while many places are tried

protected:
    /// The row that the player is placing; none without one.
    static const buildingProperty* Selected();

    TilesData TileData;
    TileIndexTable TileIndexs;

private:
    std::map<TileNeighbour, Handle<SceneObject>> CellBgs;
};

/// Places any of several rows that look a little different.
class RandomTile final : public Tiles
{
public:
    std::vector<int32_t> CentreList; // counted from 1 among the rows of its type

    MEMBERS(CentreList)

    void BeginSetValue() override;
    bool IsCanUseGrid(TileNeighbour direction) override;
    bool IsMeet() override;
    bool BenigCraterTile() override;
    void QuicklyCreateTile(Vector2 at) override;
};
