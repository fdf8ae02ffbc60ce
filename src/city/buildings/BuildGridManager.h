#pragma once

#include "records/saves/Map.h"
#include "save/Record.h"

class GridDataHandler;

/// Has the store of the map that is shown, and keeps the city's own while the player is elsewhere.
class BuildGridManager final : public ZManagerTemplate<BuildGridManager>, PlayerSlot
{
public:
    /// Takes the store of the scene that is entered. The city's is read once for each player, the others every time.
    void InitData();

    /// The placed object of that id; none without one, or without a map.
    std::shared_ptr<GridPoint> Get(int64_t id) const;
    void Insert(const std::shared_ptr<GridPoint>& point);
    bool Remeove(int64_t id);

    /// Writes the placed objects and their counter. The union's farm is kept by the server.
    void Save();

    std::shared_ptr<GridDataHandler> mQuadTree; ///< none before the first map

private:
    void OnDispose() override { mQuadTree = nullptr; }
    void Clear() override { mCityQuadTree = nullptr; }

    std::shared_ptr<GridDataHandler> mCityQuadTree;
};
