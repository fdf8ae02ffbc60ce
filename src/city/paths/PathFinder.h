#pragma once

#include "city/paths/NodeGrid.h"
#include "framework/managers/ZBaseController.h"

#include <deque>

struct GridPoint;

/// Finds the paths of the city's walkers, one a frame, in the order in which they were asked for.
class PathFinder final : public ZBaseController<PathFinder>
{
public:
    /// Gets the points of the world from the start's cell to the goal's; none when there is no path.
    using Callback = std::function<void(const std::vector<Vector2>&)>;

    /// Takes the ground of all cells from the grid.
    void InitMap();
    /// An object is being placed.
    void SetNodeValue(const GridPoint& point);
    /// An object has left the grid's layers: its cells get the ground of what remains on them.
    void ClearNodeValue(const GridPoint& point);

    /// `type` is the kind of walker. A request that starts outside the map is never answered.
    void FindPath(Vector2 start, Vector2 end, NodeType type, Callback callback);

    NodeGrid::Node* GetNode(Vector2 game) { return nodes.GetNode(game); }

    std::vector<Vector2> NoFindPoints; ///< goals that couldn't be reached, each once

private:
    struct PathData
    {
        Vector2 start, end; // game vectors
        Callback callback;
        NodeType type;
    };

    void ReadCell(Vector2 game);
    Routine Serve();
    std::vector<Vector2> Search(const PathData& request, double began);

    NodeGrid nodes;
    std::deque<PathData> pathRequests;
    bool isProcessingPath = false;
};
