#pragma once

#include "framework/managers/ZBaseController.h"

#include <vector>

/// Installs a tile map in its scene, and keeps the camera and the doors with the player's character.
class TileMapScene final : public ZBaseController<TileMapScene>
{
public:
    /// A square of cells.
    struct SafeArea
    {
        Vector2Int centre;
        int32_t radius = 0;
        int32_t effectType = 1; // of its border
    };

    /// That of a row of DB_MAPDB, in the place of the one that is there. Throws when there is no such row or file.
    void Install(int32_t mapId, const std::vector<SafeArea>& safeAreas = {});

    void OnLateUpdate() override;
    void End() override;

private:
    std::vector<Vector2> doors; // points of the world
};
