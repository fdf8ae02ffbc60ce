#pragma once

#include "server/Rules.h"

/// What lords may do to one another: nothing where one of them is a beginner, has just come or is far weaker, and to
/// anybody only three times, until a day has ended on which he was there. Whoever was harmed may do the same as often
/// within a day, in any case: else a friend would use up what one may suffer. The computer's lords bear it all.
namespace Server
{
enum class Harm // saved by number
{
    Raid,
    Ambush,
    Slander,
    Ruin,    // of a temple
    Eviction // of a bishop
};
inline constexpr const char* kSpared = "他受的侵扰够多了，等他来过，午夜后再来。";

/// Those who still fight count, too, as they may win.
bool MayStrikeBack(const Player& by, const Player& lord, Harm harm, int64_t underWay = 0);
bool IsSpared(const Player& by, const Player& lord, Harm harm, int64_t underWay = 0);
/// Anything, within a day.
bool HasSuffered(const Player& lord, const Player& from);
/// Refuses then, and where one of them couldn't answer the other.
void RequireFair(const Player& by, const Player& lord, Harm harm, int64_t underWay = 0);
/// Nobody has earned an army or a name by then, but forged requests bring a made-up lord to any level within a second.
inline constexpr int64_t kYouth = 2 * kDay;
bool HasJustCome(const Player& lord);
inline constexpr const char* kTooNewForWar = "你的城建立还不到两天，军队还不能去那里作战。";
/// He has suffered it, or a part of it.
void Suffer(Player& by, Player& lord, Harm harm, int32_t percent = 100);

/// To a lord at midnight, if he was there that day. Whoever counts what others have taken from him begins anew.
struct Recovered
{
};
} // namespace Server
