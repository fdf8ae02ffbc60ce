#pragma once

#include "protocol/BishopData.h"
#include "protocol/TempleData.h"
#include "server/rules/world/Map.h"

/// Bishops (Bishops.cpp) and their temples (Temples.cpp), which win land.
namespace Server
{
using Bishop = ZModel::BishopData;
using Temple = ZModel::TempleData;

struct Mission
{
    Walk walk;
    int64_t lord = 0, target = 0; // whose temple or bishop it is for, and which
    MEMBERS(walk, lord, target)
};
struct Church
{
    std::vector<Bishop> bishops;
    std::vector<Temple> temples;
    std::map<int64_t, Mission> missions; // by bishop, while he is outside
    MEMBERS(bishops, temples, missions)
};

/// 0 is the city's, which stands at (0, 0).
Temple& TempleOf(Player& player, int64_t id);
MapCell CellOf(const Player& lord, const Temple& temple);
void RequireRoomForTemple(Player& player, MapCell cell);
inline constexpr const char* kDespised = "这座庙宇已经没有文明值可以降低了。";
void Convert(Temple& temple, int32_t by);
void TellTemples(Player& player);

/// Refuses when he is away or has something to do.
Bishop& IdleBishop(Player& player, int64_t id);
void Dispatch(Player& player, Bishop& bishop, EBishopState task, MapCell goal, bool isInstant, int64_t lord = 0,
              int64_t target = 0);
} // namespace Server
