#pragma once

#include "common/map/NodeType.h"
#include "common/map/PriorityQueue.h"
#include "engine/Geometry.h"

#include <functional>
#include <vector>

/// The ground of the city's cells, by game vector, and the search for a path over it. Who may step from one cell to the
/// next follows from their ground, so there are no links to keep up.
class NodeGrid
{
public:
    struct Node
    {
        Vector2 position; // in the world; on a bridge as high as its deck
        NodeType nodeType = NodeType::Grassland;
        bool isWater = false;
        bool wasOpen = false; // whoever stood here before it was built on may still walk away
    };

    enum class Outcome
    {
        Found,
        NoPath,
        TimedOut
    };
    struct Route
    {
        Outcome outcome = Outcome::NoPath;
        std::vector<Vector2> points; // from start to goal; after a time-out as far as it was known
    };

    NodeGrid() = default;
    /// For game vectors up to twice these, all of it grassland.
    NodeGrid(int32_t row, int32_t column);

    /// None outside the map and where cells only meet.
    Node* GetNode(Vector2 game);

    /// Always goes on from the cell nearest to the goal: quick, and not always the shortest way. `isLate` is asked now
    /// and then, and at the end. A cell has no path to itself.
    Route Search(const Node& start, const Node& goal, NodeType walker, const std::function<bool()>& isLate);

private:
    struct Candidate
    {
        float priority;
        int32_t index;
        bool operator<(const Candidate& other) const { return priority < other.priority; }
    };
    struct Visit
    {
        uint32_t search = 0; // the last one that came here
        int32_t previous = 0;
    };

    /// Only of cells: there is no node where they meet. The width is odd, so every second place is a cell's.
    int32_t IndexOf(int32_t x, int32_t y) const { return (y * width + x) / 2; }
    std::vector<Vector2> GetPathNodes(int32_t start, int32_t goal) const;

    int32_t width = 0, height = 0; // with a blocked border, which saves the search its tests for the edge
    std::vector<Node> nodes;
    std::vector<Visit> visits;
    uint32_t search = 0;
    PriorityQueue<Candidate> frontier;
};
