#pragma once

#include "assets/remote/SpriteData.h"
#include "engine/scene/SceneObject.h"
#include "records/TileMap.h"

#include <array>
#include <deque>

/// The scene's objects that show a tile map: makes a few in each frame, and takes back those that are far away.
class TilePictures
{
public:
    /// In the order in which they get their turn.
    enum Kind
    {
        Ground,
        SmallTile,
        Still,
        OpenDoor,
        Animated,
        SafeArea,
        DoorMarker,
        kindCount
    };

    void Queue(Kind kind, const CellInfo& cell, SpriteDataPtr picture = nullptr);
    /// Once a frame.
    void UpdateQueueTile();
    /// Once a second. The cells of what goes are queued again when they come back into view.
    void TimingClearMapTile(Vector2 centre);
    /// The cells still count as queued.
    void Clear();
    size_t Count(Kind kind) const { return shown[kind].size(); }

    /// Under which the frames of its object are kept.
    static std::string AnimationKey(const CellInfo& cell) { return cell.FrontFolderName + "_" + cell.FrontName; }

private:
    struct MapData
    {
        int32_t x, y;
        SpriteDataPtr sprite;
    };
    struct MapCurrData
    {
        int32_t x, y;
        Handle<SceneObject> spriteObj;
        double loadTime; // real seconds; a little earlier by chance, so that not all go at once
    };

    SceneObject* Make(Kind kind, const CellInfo& cell, const SpriteDataPtr& picture);
    SceneObject& PlaceTile(const CellInfo& cell, int32_t row, const SpritePtr& sprite, float scale, float floorHeight);
    /// Up to `most` of them; gives how many went.
    size_t Remove(Kind kind, size_t most, const std::function<bool(const MapCurrData&)>& isToGo);
    void GiveBack(Kind kind, SceneObject& object);

    std::array<std::deque<MapData>, kindCount> queues;
    std::array<std::vector<MapCurrData>, kindCount> shown;
    std::deque<Handle<SceneObject>> poolMapTiles;
};
