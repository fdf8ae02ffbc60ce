#pragma once

#include "city/entities/SiegeComponents.h"

#include <unordered_map>

/// Who stood where when the frame began, by large squares of the field.
class Quadrants
{
public:
    static constexpr float quadrantCellSize = 15;
    static constexpr int32_t quadrantYMultiplier = 1000;

    struct QuadrantData
    {
        Entity entity;
        Vector2 position;
        Ecs::ObjectKindEnum objectKindEnum;
        Ecs::FortressPositionType positionType;
    };
    /// Those of one camp in one square.
    struct Crowd
    {
        std::vector<QuadrantData> members; // oldest first
        Vector2 low, high;                 // the corners around them

        /// False when none of them can be that near.
        bool Touches(Vector2 at, float reach) const
        {
            const Vector2 nearest{std::clamp(at.x, low.x, high.x), std::clamp(at.y, low.y, high.y)};
            return (nearest - at).Length() <= reach;
        }
    };

    static int32_t GetPositionHashMapKey(Vector2 position)
    {
        return static_cast<int32_t>(std::floor(position.x / quadrantCellSize) +
                                    quadrantYMultiplier * std::floor(position.y / quadrantCellSize));
    }

    void Clear()
    {
        for (auto& camp : quadrantMultiHashMap)
            for (auto& [key, crowd] : camp) crowd.members.clear();
    }
    void Add(Entity entity, Vector2 at, const Ecs::QuadrantEntity& who)
    {
        Crowd& crowd = quadrantMultiHashMap[who.typeEnum == Ecs::CampEnum::Enemy][GetPositionHashMapKey(at)];
        if (crowd.members.empty()) crowd.low = crowd.high = at;
        crowd.low = {std::min(crowd.low.x, at.x), std::min(crowd.low.y, at.y)};
        crowd.high = {std::max(crowd.high.x, at.x), std::max(crowd.high.y, at.y)};
        crowd.members.push_back({entity, at, who.objectKindEnum, who.positionType});
    }
    /// Those of the other camp; none when there never were any.
    const Crowd* FoesOf(Ecs::CampEnum camp, int32_t key) const
    {
        const auto& foes = quadrantMultiHashMap[camp == Ecs::CampEnum::Owner];
        const auto found = foes.find(key);
        return found == foes.end() ? nullptr : &found->second;
    }
    size_t GetEntityCountInHashMap(int32_t key) const
    {
        size_t count = 0;
        for (const auto& camp : quadrantMultiHashMap) count += camp.contains(key) ? camp.at(key).members.size() : 0;
        return count;
    }

private:
    std::array<std::unordered_map<int32_t, Crowd>, 2> quadrantMultiHashMap; // by camp
};
