#pragma once

#include "server/Rules.h"

/// Points are what a player has paid money for. Nobody can, unless the setting `platform.offers` says so: without it
/// the game hides what is only sold for them, and a video doesn't count as watched.
namespace Server
{
inline constexpr const char* kClaimedAlready = "奖励已经领取过了";

/// For what only money should bring. Refuses when he has fewer.
void ChargePoints(Player& player, int32_t points);
/// For what can also be earned: shells, which tasks and auctions bring, stand in for missing points. Gives how many he
/// paid.
int32_t ChargePointsOrShells(Player& player, int32_t points);
/// What his purse can't hold is lost, as with money.
void GrantPoints(Player& player, int32_t points);
/// Counts money that was paid for him, towards his VIP level too, and raises Recharged.
void CountPayment(Player& player, int32_t money);
struct Recharged
{
    int32_t money;
};

/// A table's list of items and amounts.
inline void GrantPack(Player& player, const std::vector<Params>& pack)
{
    for (const Params& one : pack) Grant(player, one.param_0, one.param_1);
}

/// The same by mail.
void MailPack(Player& player, const std::string& title, const std::vector<Params>& pack,
              const std::string& content = "");

/// Its gifts come each day.
void GrantYearCard(Player& player);
/// How often a lord gets what he earns in the arena and on battlegrounds: once for each month left on his luxury card.
int32_t ContestFactor(Player& player);

/// Notes it, and refuses when it was noted before.
inline void MarkOnce(std::vector<int32_t>& marks, int32_t id, const char* refusal = kClaimedAlready)
{
    Require(std::ranges::count(marks, id) == 0, refusal);
    marks.push_back(id);
}
} // namespace Server
