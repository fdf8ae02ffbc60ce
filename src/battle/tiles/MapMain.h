#pragma once

#include "battle/tiles/TilePictures.h"
#include "framework/managers/ZBaseController.h"

class MapReader;

/// Shows DataManager's tile map around its own object, which moves with the camera: it looks for the cells' layers
/// that aren't shown yet, and hands them to its TilePictures.
class MapMain final : public ZBaseController<MapMain>
{
public:
    void OnStart() override;
    void OnUpdate() override;

    /// Scans what is in and around the view.
    void UpdateMap();
    /// After ClearAllPoolObject and MapReader::ResetMapReader, for another map.
    void ChangeMap();
    /// Scans the cells from (min_w, min_h) to before (w, h).
    void LoadMap(int32_t min_w, int32_t w, int32_t min_h, int32_t h);
    /// Of a place that will be shown soon.
    void ReadyLoadAreaImage(Vector2 cell);
    void ClearAllPoolObject() { pictures.Clear(); }
    bool IsMapImageInView(Vector2 pos) const;
    /// Puts the player's character on any free cell; false when none was found.
    static bool RandomMoveMapPosition();
    /// The pixel of a cell, on tiles of 48 by 32.
    static Vector2Int GetXY(int32_t x, int32_t y, int32_t OffSetX, int32_t OffSetY)
    {
        return {48 * x + 47 * OffSetX, 32 * (y + OffSetY) + 32};
    }

    TilePictures pictures;

private:
    Routine FinishLoading();
    Vector2 Place() const { return Object().WorldPosition().Flat(); }
    /// Counts one that hasn't come yet.
    SpriteDataPtr Ask(MapObjectEnum layer, CellInfo& cell);
    // False: the rest of the cell waits for a later scan.
    bool ScanBack(CellInfo& cell);
    bool ScanMiddle(CellInfo& cell);
    bool ScanFront(CellInfo& cell);
    void ScanDoor(CellInfo& cell);

    Vector2 LastMovePos{-100, 1}; // its cell at the last scan
    int32_t neetLoadNumble = 0;   // pictures that were missing then
    double neetLoadNumbleTime = 0;
    float timengClearTime = 0;  // seconds since the last clean-up
    int32_t currDoorIndex = -1; // the door that is open
};
