#pragma once

#include "battle/siege/paths/Grid.h"

enum class TileUseState : int32_t;

enum class LandType : int32_t
{
    WAY,  // open ground
    WALL, // can be crossed, but nobody is sent there
    OBSTACLE
};

/// A cell of a siege's field.
class GridNode
{
public:
    GridNode(Grid<GridNode>& grid, Vector2Int cell, TileUseState state);

    LandType GetLandType() const { return TYPE; }
    bool IsWalkable() const { return isWalkable; }
    void SetIsWalkable(bool next)
    {
        isWalkable = next;
        grid->TriggerGridObjectChanged(cell);
    }

private:
    Grid<GridNode>* grid;
    Vector2Int cell;
    LandType TYPE;
    bool isWalkable;
};
