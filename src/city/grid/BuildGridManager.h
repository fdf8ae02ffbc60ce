#pragma once

#include "city/grid/GridPoint.h"
#include "city/grid/Land.h"
#include "framework/managers/ZBaseController.h"
#include "framework/managers/ZManagerTemplate.h"
#include "save/Record.h"

class GridDataHandler;

/// Has the store of the map that is shown, and keeps the city's own while the player is elsewhere.
class BuildGridManager final : public ZManagerTemplate<BuildGridManager>, PlayerSlot
{
public:
    /// Takes the store of the scene that is entered. The city's is read once for each player, the others every time.
    void InitData();

    /// Whose map it is; none on a visit and in a siege. On the world map it is still that of the last scene.
    static std::optional<Land> ShownLand();
    /// The placed object of that id; none without one, or without a map.
    GridPointPtr Get(int64_t id) const;
    void Insert(const GridPointPtr& point);
    void Remeove(int64_t id);
    /// Counts on to an id that nothing on the map has.
    int64_t NextId() const;

    /// Writes the placed objects and their counter. The union's farm is kept by the server.
    void Save();

    std::shared_ptr<GridDataHandler> mQuadTree; ///< none before the first map

private:
    void OnDispose() override { mQuadTree = nullptr; }
    void Clear() override;

    std::shared_ptr<GridDataHandler> mCityQuadTree;
};

/// Stands in the scene of a map and says how large that is.
class GridManager final : public ZBaseController<GridManager>
{
public:
    int32_t row = 0, column = 0; // cells along x and along y

    MEMBERS(row, column)

    void Init() override;
};
