#pragma once

#include "engine/files/Settings.h"
#include "server/Rules.h"

namespace Server
{
inline constexpr const char* kNoPasses = "免看视频次数不足，可前往购买免视频月卡";

/// The rewarded videos that a player has watched. Just change it; he is told.
struct Videos
{
    int32_t forGold = 0, forCrystals = 0, forCoupons = 0; // today
    int32_t points = 0;                                   // that they have earned him
    int32_t skipped = 0;                                  // passes that he has spent, and has had nothing for yet
    MEMBERS(forGold, forCrystals, forCoupons, points, skipped)
};

/// Uses up the pass that he has spent in place of watching. False when there is none.
inline bool UseSkippedVideo(Player& player)
{
    int32_t& skipped = player.Get<Videos>().skipped;
    return skipped > 0 && skipped-- > 0;
}

/// For what a video or a pass brings. Only his client knows whether he has watched, so where no videos are offered, a
/// pass it must be.
inline void RequireVideo(Player& player)
{
    Require(UseSkippedVideo(player) || Settings::Flag("platform.offers"), kNoPasses);
}
} // namespace Server
