#pragma once

#include <cstdint>
#include <string>

class SceneObject;

/// The parts of a union's flag, by their rows in the table of flags: a plain one, or cloth, emblem, pole and colour.
struct UnionFlag
{
    int32_t flagId = 0, yiangsiId = 0, weiZhangId = 0, qiGangId = 0, yuangSheGangId = 0;

    bool operator==(const UnionFlag&) const = default;

    static UnionFlag Of(const auto& who)
    {
        return {who.flagId, who.yiangsiId, who.weiZhangId, who.qiGangId, who.yuangSheGangId};
    }
};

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
