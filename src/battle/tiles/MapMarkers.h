#pragma once

#include "battle/maps/MapEntities.h"
#include "framework/window/ZCUniversalPanel.h"

struct CellInfo;
struct S256_TELEPORT_LINK_Item;

/// Stands on the cell of a door.
class MapDoorCheck final : public ZUnitObject
{
public:
    static float MainPlayerAndDoorDistance; // to the nearest door, in world units
    static Vector2 lastPos;                 // where the player's character was put

    /// Looks its link up in the present map's row.
    void SetInfo(int32_t x, int32_t y);
    const S256_TELEPORT_LINK_Item* door = nullptr;
};

/// Numbers an area of a scene.
class MapAraeItem final : public Component
{
public:
    int32_t id = 0;
    MEMBERS(id)
};

/// Shows a dropped item.
class ItemUnit final : public ZUnitObject
{
public:
    void OnCreate() override { mManiPanel = &Object().GetOrAdd<ZCUniversalPanel>(); }

    Handle<ZCUniversalPanel> mManiPanel;
    std::shared_ptr<ItemEntity> mItemEntity;
};

/// The effect for a cell on the border of a safe area; none when there is none for it.
SceneObject* ShowSafeAreaBorder(const CellInfo& cell);
