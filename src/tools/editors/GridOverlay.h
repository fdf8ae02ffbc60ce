#pragma once

#include "engine/drawing/MeshRenderer.h"
#include "engine/scene/Component.h"

#include <map>

class MeshRenderer;

/// Draws a grid's lines over the view of the main camera, and squares on the cells that matter.
class GridOverlay : public Component
{
public:
    bool showOnRender = true;
    Colour mainColor{1, 1, 1, 0.7f};
    int32_t mCount = 30; // half of the lines in each direction
    MEMBERS(showOnRender, mainColor, mCount)

    struct MapCellData
    {
        int32_t tiletype; // which colour it has
        Vector2 pos;      // its middle
    };
    std::vector<MapCellData> obstacleList; // in view

    /// Looks at the cells in view anew.
    void UpdateObstacleObject();
    /// The next drawing does so.
    void ResetObstaclePos() { obstaclePos = {}; }

    void OnLateUpdate() override;
    void OnDisable() override;

protected:
    virtual Vector2 CellSize() const = 0;
    virtual Vector2Int CellAt(Vector2 point) const = 0;
    virtual Vector2 MiddleOf(Vector2Int cell) const = 0;
    /// Adds the cell's squares to the list.
    virtual void LoadCell(Vector2Int cell) = 0;
    virtual Colour ColourOf(int32_t tiletype) const = 0;
    virtual bool IsRebuildDue(const Rectangle& view) { return view != obstaclePos; }

private:
    void LoadMap(int32_t minX, int32_t maxX, int32_t minY, int32_t maxY);
    void DrawLines(const Rectangle& view);
    void DrawSquares();
    /// That of a type of square, or for -1 of the lines.
    void Fill(int32_t layer, const Colour& colour, const std::vector<Rectangle>& areas);

    Rectangle obstaclePos; // the view when the squares were listed
    Handle<SceneObject> drawing;
    std::map<int32_t, Handle<MeshRenderer>> layers;
};
