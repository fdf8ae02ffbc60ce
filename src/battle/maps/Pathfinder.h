#pragma once

#include "battle/maps/Node.h"
#include "common/map/PriorityQueue.h"
#include "framework/managers/ZBaseController.h"

#include <functional>
#include <vector>

class BattleGrid;

/// Knows which cells of a tile map or battlefield are free, and finds paths over them: one at a time, each a frame
/// after it was asked for. What lies outside the grid counts as blocked.
class Pathfinder final : public ZBaseController<Pathfinder>
{
public:
    enum class Mode : int32_t
    {
        BreadthFirstSearch,
        Dijkstra,
        GreedyBestFirst,
        AStar
    };
    /// From the start to the goal; empty when there is no way.
    using Path = std::vector<Node>;
    /// Wrap it in WhileAlive.
    using Receiver = std::function<void(const Path&)>;

    Mode mode = Mode::BreadthFirstSearch;
    MEMBERS(mode)

    // ---- The grid
    /// Of the tile map that DataManager has, if it has one.
    void InitMap();
    void InitData(const BattleGrid& grid);
    int32_t Width() const { return m_width; }
    int32_t Height() const { return m_height; }

    // ---- Cells. Parts of a cell are cut off towards 0.
    bool IsWithinBounds(int32_t x, int32_t y) const { return x >= 0 && x < m_width && y >= 0 && y < m_height; }
    const Node* GetNode(int32_t x, int32_t y) const { return IsWithinBounds(x, y) ? &nodes[Index(x, y)] : nullptr; }
    const Node* GetNode(Vector2 cell) const;
    NodeType GetNodeType(int32_t x, int32_t y) const;
    /// Also where a unit stands or a fire burns.
    bool IsObstacle(int32_t x, int32_t y) const { return GetNodeType(x, y) != NodeType::Open; }
    bool IsObstacle(float x, float y) const { return IsObstacle(Vector2{x, y}); }
    bool IsObstacle(Vector2 cell) const;
    bool IsAnyFree(const std::vector<Vector2>& cells) const;
    /// Whether the ground a step away can be walked, whoever stands on it.
    bool IsNeighbor(int32_t x, int32_t y, Vector2 direction) const;
    bool AllNeighborsAround(int32_t x, int32_t y) const;
    /// Whether one of the three cells north of a point of the world is blocked.
    bool IsTopHaveBlocked(Vector2 pos) const;
    static float GetNodeDistance(const Node& source, const Node& target)
    {
        return (target.position - source.position).Length();
    }

    // ---- Marks
    /// A unit enters the cell (1) or leaves it (-1). Units aren't counted.
    void SetGridObj(int32_t x, int32_t y, int32_t val) { Mark(x, y, NodeType::Placeholder, val >= 1); }
    /// Only for FireWall.
    void ChangePathState(int32_t x, int32_t y, NodeType nodeType);
    void RemovePathState(int32_t x, int32_t y, NodeType nodeType);

    // ---- Searches. False: refused. For a goal that is taken, blocked or the start itself, the receiver has then got
    // that cell alone; else he gets nothing.
    /// Between points of the world, and only while the map is shown.
    bool FindPath(Vector2 start, Vector2 end, Receiver action);
    bool BeginFindPath(Vector2 start, Vector2 end, Receiver action);
    /// Between cells.
    bool FindPaths(Vector2 posStart, Vector2 posEnd, Receiver action);
    bool isComplete = true; // no search is running

    /// The search itself, at once. It ends when it first sees the goal. `orNearby`: without a way there, one to the
    /// cell that is nearest to the goal.
    Path Search(const Node& start, const Node& goal, bool orNearby = false);

private:
    struct Candidate
    {
        float priority;
        int32_t index;
        bool operator<(const Candidate& other) const { return priority < other.priority; }
    };
    /// What a search knows of a node. That of an earlier search counts for nothing, so nothing is ever cleaned.
    struct Visit
    {
        uint32_t search = 0;
        bool isExplored = false; // else it waits in the frontier
        int32_t previous = -1;
        float distanceTraveled = 0;
    };

    /// Column by column, inside a blocked border that saves the search its tests for the edge.
    int32_t Index(int32_t x, int32_t y) const { return (x + 1) * (m_height + 2) + y + 1; }
    void Build(int32_t width, int32_t height, const std::function<Node(int32_t x, int32_t y)>& nodeAt);
    void Mark(int32_t x, int32_t y, NodeType mark, bool isSet);
    bool IsBusy() const;
    bool Accepts(const Node& start, const Node& goal, const Receiver& action) const;
    Routine SearchRoutine(Vector2 start, Vector2 goal, Receiver action);
    void ExpandFrontier(int32_t from, const Node& goal);
    Path GetPathNodes(int32_t end) const;

    int32_t m_width = 0, m_height = 0;
    std::vector<Node> nodes;
    std::array<int32_t, 8> steps{}; // to a node's neighbours in `nodes`
    std::vector<Visit> visits;
    uint32_t search = 0;
    PriorityQueue<Candidate> m_frontierNodes;
};
