#pragma once

#include "city/grid/GridPoint.h"
#include "city/grid/Land.h"
#include "framework/managers/ZBaseController.h"
#include "framework/managers/ZManagerTemplate.h"
#include "save/Record.h"

class GridDataHandler;

/// Has the store of the map that is shown, and those of the player's cities, wherever he is.
class BuildGridManager final : public ZManagerTemplate<BuildGridManager>, PlayerSlot
{
public:
    /// Takes the store of the scene that is entered. Those of his cities are read once for each player, the others
    /// every time.
    void InitData();
    /// The scene has no map of its own, such as the world: there he is the lord of his main city.
    void ShowCity() { mQuadTree = CityMap(0); }

    /// Whose map it is; none on a visit and in a siege.
    static std::optional<Land> ShownLand();
    /// That of one of his lands, shown or not. None for the union's farm from elsewhere, as the server keeps it.
    std::shared_ptr<GridDataHandler> MapOf(Land land);
    /// Those whose fields grow together: of all cities in which he has built, or the union's farm while that is shown.
    std::vector<std::shared_ptr<GridDataHandler>> FieldMaps();
    /// Writes such a map's objects after a change. Those of the shown one are written with the next save.
    void Changed(GridDataHandler& map) const;
    /// The object of that id on the shown map, whoever's it is; none without one, or without a map.
    GridPointPtr GetShown(int64_t id) const;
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
    std::shared_ptr<GridDataHandler> CityMap(int64_t barracksId);
    /// Writes the changed layers of all maps.
    void SaveLayers() const;

    std::map<int64_t, std::shared_ptr<GridDataHandler>> cities; // by barracks; 0: the main one
};

/// Stands in the scene of a map and says how large that is.
class GridManager final : public ZBaseController<GridManager>
{
public:
    int32_t row = 0, column = 0; // cells along x and along y

    MEMBERS(row, column)

    void Init() override;
};
