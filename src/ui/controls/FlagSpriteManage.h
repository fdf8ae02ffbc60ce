#pragma once

#include "engine/drawing/Sprite.h"

#include <array>
#include <cstdint>
#include <vector>

/// What waves on a flag, by the direction in which it is seen, 0 to 7. Each has four moments, or none.
using FlagSpriteData = std::array<std::vector<SpritePtr>, 8>;

/// The players' flags: a cloth with the emblem of a house before it.
class FlagSpriteManage
{
public:
    static FlagSpriteData GetQimiang(int32_t cloth);
    static FlagSpriteData GetQiri(int32_t emblem);
};
