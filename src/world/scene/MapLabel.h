#pragma once

#include "common/UnionFlag.h"

#include <cstdint>
#include <string>

class SceneObject;

/// Fills the label over something on the world map: `:World/Label`, anywhere below the object.
class MapLabel
{
public:
    explicit MapLabel(SceneObject& object) : object(object) {}

    void SetText(std::string text) const;
    /// By their rows in the table of titles; 0: none.
    void SetBadges(int32_t nobility, int32_t vip, int32_t title) const;
    /// One that lacks a part isn't shown.
    void SetFlag(const UnionFlag& flag) const;
    /// A picture in one of its places, fitted to that. An empty path hides it.
    void SetPicture(const char* place, const std::string& path) const;

private:
    SceneObject& object;
};
