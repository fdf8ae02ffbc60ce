#pragma once

#include "server/Rules.h"

/// An operator is who has the highest rank, `eGM` in his Profile.json. His agents get the lowest, which shows them the
/// way to their console.
namespace Server
{
inline constexpr int32_t kAgentRank = 1, kOperatorRank = 4;
inline constexpr const char* kNoRight = "没有权限";

inline bool IsOperator(const Player& player) { return player.profile->eGM >= kOperatorRank; }

/// Among a file's rules: the answer, for operators only.
template <auto answer>
inline constexpr auto ForOperators = []<class Request, class Reply>(void (*)(Player&, const Request&, Reply&))
{
    return +[](Player& player, const Request& request, Reply& reply)
    {
        Require(IsOperator(player), kNoRight);
        answer(player, request, reply);
    };
}(answer);

/// Until when he may not log in, and may not chat.
struct Bans
{
    int64_t bannedUntil = 0, mutedUntil = 0;

    MEMBERS(bannedUntil, mutedUntil)
};

inline void RequireVoice(Player& player) { Require(player.Get<Bans>().mutedUntil <= Now(), "你已被禁言"); }

/// What happened on each day, for the consoles.
struct DailyCounts
{
    struct Day
    {
        int32_t paid = 0, adverts = 0, logins = 0;

        MEMBERS(paid, adverts, logins)
    };
    struct Newcomer
    {
        int64_t uid = 0, time = 0;

        MEMBERS(uid, time)
    };

    Day& Today() { return days[DayOf(Now())]; }

    std::map<int64_t, Day> days;
    std::vector<Newcomer> newcomers;

    MEMBERS(days, newcomers)
};
} // namespace Server
