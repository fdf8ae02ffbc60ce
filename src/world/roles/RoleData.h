#pragma once

#include "engine/Geometry.h"
#include "world/MarchType.h"

#include <string>

enum class RoleJob
{
    Hero,
    Merchant,
    Bishop
};

/// Somebody who walks on the world map, as the server has told of him.
struct RoleData
{
    RoleJob job = RoleJob::Hero;
    int64_t entityId = 0, uid = 0; // he, and his lord
    std::string name{}, userName{};
    int32_t proId = 0, quality = 0, lv = 0, nationId = 0;
    int32_t VIPShape = 0, TitleShape = 0, NobilityTitleId = 0; // badges, by their rows in the table of titles
    int32_t statue = 0;                                        // a hero's state
    EBishopState BState = EBishopState::None;
    bool ismove = false;
    float SpeedTime = 0; // seconds for 0.45 world units
    Vector2 pos{};       // in world units; follows his walk
    Vector2Int targetPos{};
};
