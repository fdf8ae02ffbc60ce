#pragma once

#include "battle/maps/BattleGrid.h"
#include "tools/editors/GridOverlay.h"

#include <filesystem>

/// What the two map editors share: the mouse paints a battlefield's grid, which is kept among the sources.
/// The right button paints obstacles, the middle one clears them, and a tap of the left one places an item.
class CellEditor
{
public:
    virtual ~CellEditor() = default;

    Handle<SceneObject> SpriteParent, TileSprite; // the second is copied for each item
    bool isMove = false;                          // painting clears
    uint8_t itemId = 0;                           // that a tap places; 0 clears
    BattleGrid grid;
    std::string mapName;

    BattleMapData* GetBattleCell(int32_t x, int32_t y) { return grid.Find(x, y); }
    /// Among the sources, and where the game reads it. Throws for a grid that is too large, and for a name with
    /// folders.
    virtual void SaveData();

protected:
    /// And shows it. Without a file that can be read, the grid stays as it is.
    void ReadMapData();
    void TakeMouse();
    std::filesystem::path SourceFile() const;

    virtual Vector2Int CellUnderPointer() const = 0;
    virtual Vector2 PlaceOf(Vector2Int cell) const = 0;
    virtual uint8_t PaintedType() const = 0;
    virtual void LogCell(Vector2Int cell) const = 0;

    Handle<GridOverlay> gridGl;

private:
    std::string FileName() const;
    void SetObstacle(uint8_t type);
    void PlaceItem();
    /// Shows the items that have no picture yet.
    void LoadMapItem();

    std::map<std::pair<int32_t, int32_t>, Handle<SceneObject>> tempObjDict; // the items' pictures, by cell
    double pressTime = 0;                                                   // real seconds
    Vector2 mouseDownPos;
    bool mouseDownIsUi = true;
};
