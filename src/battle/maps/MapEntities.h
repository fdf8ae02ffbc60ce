#pragma once

#include "engine/Geometry.h"
#include "engine/scene/SceneObject.h"

/// An item that was dropped on a cell of a tile map. Times are milliseconds.
struct ItemEntity
{
    int64_t entityId = 0;
    int32_t itemId = 0, type = 0;
    Vector3 pos, cell;
    Handle<SceneObject> itemObj, effectObj;
    int64_t createTime = 0;
    int32_t ownerFlag = 0, isitemjp = 0;
    bool isLoad = false;
    uint32_t MoneyNums = 0;
    int64_t ownerCharId = 0;
    uint16_t ownerTeamId = 0;
    uint32_t ownerGuildId = 0;
    int64_t cantPickUpTime = 0;
    uint8_t point = 0;
    int32_t num = 0;

    /// Puts it on the cell (x, y).
    void Pos(Vector3 place);
};

/// An effect that plays on a cell of a tile map.
struct EffectEntity
{
    uint32_t entityId = 0;
    int32_t effectEntityId = 0, action = 0;
    Vector3 cell, pos;
    int32_t dir = 0;
    Handle<SceneObject> effectObj;

    /// Puts it on the cell (x, z).
    void Pos(Vector3 place);
};
