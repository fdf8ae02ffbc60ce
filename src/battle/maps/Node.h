#pragma once

#include "common/map/NodeType.h"
#include "engine/Geometry.h"

#include <vector>

/// A cell as the Pathfinder sees it.
struct Node
{
    NodeType nodeType = NodeType::Open;
    int32_t xIndex = -1, yIndex = -1;
    Vector2 position = {}; // measures what a step costs; on a tile map it is no place in the world

    Vector2 Cell() const { return {static_cast<float>(xIndex), static_cast<float>(yIndex)}; }
    /// The middle of its cell, where units walk to.
    Vector2 World() const;
};

inline std::vector<Vector2Int> CellsOf(const std::vector<Node>& path)
{
    std::vector<Vector2Int> cells;
    for (const Node& node : path) cells.push_back({node.xIndex, node.yIndex});
    return cells;
}
