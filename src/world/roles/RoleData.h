#pragma once

#include "engine/Geometry.h"
#include "world/MarchType.h"

#include <string>

/// Somebody who walks on the world map, as the server has told of him.
struct RoleData
{
    int64_t entityId = 0, uid = 0; // he, and his lord
    std::string name{}, userName{};
    int32_t proId = 0, quality = 0, lv = 0, nationId = 0;
    int32_t effectId = 0; // the figure of somebody who has no row, and so no card either
    int32_t VIPShape = 0, TitleShape = 0, NobilityTitleId = 0; // badges, by their rows in the table of titles
    int32_t HeroShape = 0;
    int32_t statue = 0;      // a hero's state
    int32_t TargetProId = 0; // the town to which a merchant goes
    EBishopState BState = EBishopState::None;
    bool ismove = false; // of a bishop
    float SpeedTime = 0; // seconds for 0.45 world units
    Vector2 currPos{};   // where the server had him, in world units
    Vector2Int targetPos{};

    // These follow his walk.
    Vector2 pos{};
    Vector2Int cell{};

    std::string Lord() const { return userName.empty() ? "ID" + std::to_string(uid) : userName; }
};
