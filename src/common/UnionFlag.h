#pragma once

#include <array>
#include <cstdint>
#include <string>

/// The parts of a union's flag, by their rows in the table of flags: a plain one, or cloth, emblem, pole and colour.
struct UnionFlag
{
    int32_t flagId = 0, yiangsiId = 0, weiZhangId = 0, qiGangId = 0, yuangSheGangId = 0;

    bool operator==(const UnionFlag&) const = default;

    static UnionFlag Of(const auto& who)
    {
        return {who.flagId, who.yiangsiId, who.weiZhangId, who.qiGangId, who.yuangSheGangId};
    }

    /// A plain one, or one that lacks neither cloth, emblem nor pole.
    bool IsWhole() const { return flagId >= 1 || (yiangsiId >= 1 && weiZhangId >= 1 && qiGangId >= 1); }
    /// The paths of its layers, from the back: cloth, the cloth's trimming, emblem, pole. Empty for one that it lacks.
    std::array<std::string, 4> Pictures() const;
    /// The path for a name in the table.
    static std::string Picture(const std::string& name) { return name.empty() ? name : "UI2/KingdomFlag/" + name; }
};
