#pragma once

#include "protocol/BarracksCity.h"
#include "records/tables/BaseAssetProperty.h"
#include "server/frame/Player.h"

/// The one way to take and to give, by the ids of the item tables. Money and standing are in the profile, other items
/// with their Holder. The city's goods that nobody holds here lie on the player's device, which counts them itself:
/// they are passed over. The player is told of every change.
namespace Server
{
inline constexpr int32_t kReputation = 10025, kExploit = 10034, kGold = 10035, kCrystal = 10043, kConch = 10044,
                         kCoupon = 10045;

int64_t Owned(Player& player, int32_t itemId);
/// False for the goods that his device counts.
bool IsKeptHere(int32_t itemId);

/// Refuses when he has less, and an amount below 0. Multiply in 64 bits.
void Charge(Player& player, int32_t itemId, int64_t amount);
void Charge(Player& player, const std::vector<IdNum>& prices, int32_t times = 1);

/// Refuses an amount below 0. Money beyond two thousand million is lost.
void Grant(Player& player, int32_t itemId, int64_t amount);
void Grant(Player& player, const std::vector<IdNum>& gifts, int32_t times = 1);

/// A player's further cities, each with gold of its own. He is told the list at the login and when it changes.
struct BarracksCities
{
    std::vector<ZModel::BarracksCity> cities;

    MEMBERS(cities)
};
/// The gold of one of them; 0 is the player's own.
int32_t GoldIn(Player& player, int64_t barracksId);
void ChargeGold(Player& player, int64_t barracksId, int64_t amount);
void GrantGold(Player& player, int64_t barracksId, int64_t amount);

/// Gives him that level, its era and plenty of money, and raises Enriched.
void Enrich(Player& player, int32_t level);
} // namespace Server
