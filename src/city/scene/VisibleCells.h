#pragma once

#include "city/scene/CityObject.h"

#include <unordered_map>

class CityGrid;

/// Only the cells in view have objects. They are made when a cell comes into view or has changed, and destroyed some
/// seconds after it has left: so a frame costs the same in a city of any size.
class VisibleCells
{
public:
    explicit VisibleCells(const CityGrid& grid) : grid(grid) {}

    /// Draws the cells in view that aren't drawn. False when there were none.
    bool UpdateSceneTile();
    /// Whether a cell in view waits for that.
    bool HasChanged() const { return !changed.empty(); }
    /// Destroys some of what has been out of view for a while.
    void TimingClearMapTile();
    /// Destroys what is drawn on the cell of that game vector; the next pass draws it anew.
    void DeleteObject(Vector2 game);

    CityObject* Find(Vector2 world, int32_t buildId) const;
    /// The foremost of what was built whose picture shows at that point, which may be a roof far above its cells.
    CityObject* At(Vector2 point) const;
    /// Lets go of the objects of a row on a cell, without destroying them.
    void ClearSceneObjectDistOneValue(int32_t buildId, Vector2 world);

    size_t Count() const { return drawn.size(); }
    bool ShowsHouse() const { return houses > 0; }

private:
    struct Cell
    {
        double loadTime = 0; // seconds; set back a little, so that what came together doesn't go in one frame
        uint64_t number = 0; // tells it from an earlier drawing of the same cell
        std::vector<Handle<SceneObject>> objects{};
        bool isHouse = false;
    };

    void Draw(Vector2 game);
    void TellWatchers();
    CityObject* Show(const GridPoint& point, Cell& cell);
    SceneObject* Parent(Vector2 game);

    const CityGrid& grid;
    std::unordered_map<Vector2, Cell> drawn; // by game vector
    Rectangle window;                        // all its cells are drawn, but for the changed ones
    std::vector<Vector2> changed;
    uint64_t lastNumber = 0;
    int32_t houses = 0; // among the drawn cells
    struct Watcher
    {
        Handle<CityObject> object;
        Vector2 game;
        bool isInView = false;
    };
    std::vector<Watcher> watchers;
    std::unordered_map<int32_t, Handle<SceneObject>> strips; // the objects' parents: few children each
};
