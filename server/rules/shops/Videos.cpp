// Rewarded videos.

#include "server/rules/shops/Videos.h"

#include "engine/Random.h"
#include "protocol/C2F_GetAdTimerAward.h"
#include "protocol/S2C_InformPlayerFiefData.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/operators/Operators.h"

namespace Server
{
namespace
{
/// `state` 1 to 3 is a video for gold, crystals or coupons that was broken off; 7 to 9 the same watched to its end, and
/// 10 to 12 with a random item instead.
void RewardVideo(Player& player, const C2F_GetAdTimerAward& request, F2C_GetAdTimerAward& reply)
{
    // Indexed by the kind worked out below, as are the counts, so the two tables must keep the
    // same order.
    static const std::vector<IdNum> rewards[] = {
        {{kGold, 100'000}, {kCoupon, 600}}, {{kCrystal, 1000}}, {{kCoupon, 600}}};
    constexpr int32_t Videos::* counts[] = {&Videos::forGold, &Videos::forCrystals, &Videos::forCoupons};
    constexpr int32_t items[] = {16301, 16303, 16042, 16803};
    Require(request.state >= 1 && request.state <= 12);
    // States that differ by three share a kind and so a counter: 2, 8 and 11 all give 1, crystals.
    const int32_t kind = (request.state - 1) % 3;
    Videos& videos = player.Get<Videos>();
    // A video broken off counts towards the five as well, since the count goes up before the state
    // is looked at.
    Require(++(videos.*counts[kind]) <= 5, "1955");
    RequireVideo(player);
    ++player.realm.Get<DailyCounts>().Today().adverts;
    reply.state = request.state;
    // Broken off, it brings gold only and no points.
    if (request.state < 7) return Grant(player, kGold, 1000);

    videos.points += 10; // the cheapest prize is worth five videos
    if (request.state < 10)
        Grant(player, rewards[kind]);
    else
        GrantAndShow(player, {{items[Random::Range(0, int32_t{std::size(items)})], 1}});
}

void TellChangedVideos(Player& player, const Changed<Videos>& change)
{
    // The figures the client knows by number; `skipped` has none, so its changes go untold.
    constexpr std::pair<int32_t, int32_t Videos::*> figures[] = {
        {45, &Videos::points}, {101, &Videos::forCrystals}, {102, &Videos::forGold}, {103, &Videos::forCoupons}};
    const Videos& now = player.Get<Videos>();
    for (const auto& [att, member] : figures)
        if (now.*member != change.before.*member)
            player.Tell(S2C_InformPlayerFiefData{.att = att, .str = std::to_string(now.*member)});
}

// Compared with empty videos, only figures other than 0 are sent.
void TellVideos(Player& player, const LoggedIn&) { TellChangedVideos(player, {Videos{}}); }
// The points outlast the day; everything else, `skipped` too, starts again at 0.
void ForgetVideos(Player& player, const NewDay&) { player.Get<Videos>() = {.points = player.Get<Videos>().points}; }

const Rules kVideoRules = {RewardVideo, TellChangedVideos, TellVideos, ForgetVideos};
} // namespace
} // namespace Server
