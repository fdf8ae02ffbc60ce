/*
 * Takes and gives amounts by item id. An id is looked up first among the moneys, which are fields
 * of the profile, and then among the rules, whose first Holder that claims it counts and changes
 * it. An id that is in the item table but has no Holder is passed over. A refusal throws and puts
 * nothing back here: undoing what was already taken is left to Realm::Transact.
 */
#include "server/frame/Purse.h"

#include "config/tables/ItemTables.h"
#include "server/frame/Refusal.h"
#include "server/frame/Rule.h"

#include <algorithm>

namespace Server
{
namespace
{
// Below the int32_t limit of 2,147,483,647, so a capped sum fits its purse.
constexpr int64_t most = 2'000'000'000;

struct Money
{
    int32_t itemId;
    int32_t Profile::* purse;
    const char* lacking;
};
constexpr Money moneys[] = {{kGold, &Profile::gold, "142"},
                            {kCrystal, &Profile::crystal, "1161"},
                            {kCoupon, &Profile::ava, "1295"},
                            {kConch, &Profile::conch, "贝壳不足。"},
                            {kReputation, &Profile::reputation, "声望不足。"},
                            {kExploit, &Profile::exploit, "功勋不足。"}};

const Money* MoneyOf(int32_t itemId) { return FindIn(moneys, &Money::itemId, itemId); }

/// None for the city's goods.
const Holder* HolderOf(int32_t itemId)
{
    for (const Rule& rule : AllRules())
        if (rule.holder.holds && rule.holder.holds(itemId)) return &rule.holder;
    // An id that the item table lacks is refused here, so that a mistaken one doesn't pass for the
    // city's goods.
    Require(itemAsset::Instance().Find(itemId));
    return nullptr;
}

void Take(int32_t& purse, int64_t amount, const char* lacking)
{
    // An amount of -5 would pass the next check and add 5 to the purse.
    Require(amount >= 0);
    Require(purse >= amount, lacking);
    purse -= static_cast<int32_t>(amount);
}

void Put(int32_t& purse, int64_t amount)
{
    Require(amount >= 0);
    // The sum is made and capped in 64 bits before it is narrowed: 1,900,000,000 and 300,000,000
    // give 2,000,000,000. A purse already above the cap stays as it is.
    if (purse < most) purse = static_cast<int32_t>(std::min(purse + std::min(amount, most), most));
}

// The reference may point into the list of cities, so use it before that list changes.
int32_t& GoldOf(Player& player, int64_t barracksId)
{
    if (barracksId == 0) return player.profile->gold;
    return Need(FindIn(player.Get<BarracksCities>().cities, &ZModel::BarracksCity::id, barracksId)).gold;
}
} // namespace

int64_t Owned(Player& player, int32_t itemId)
{
    if (const Money* money = MoneyOf(itemId)) return (*player.profile).*money->purse;
    const Holder* holder = HolderOf(itemId);
    return holder ? holder->count(player, itemId) : 0;
}

bool IsKeptHere(int32_t itemId) { return MoneyOf(itemId) || HolderOf(itemId); }

void Charge(Player& player, int32_t itemId, int64_t amount)
{
    if (amount == 0) return;
    if (const Money* money = MoneyOf(itemId)) return Take((*player.profile).*money->purse, amount, money->lacking);
    // Holders take the change as an int32_t with a sign, so the amount has to fit before the cast
    // below.
    Require(amount > 0 && amount <= most);
    const Holder* holder = HolderOf(itemId);
    if (!holder) return;
    Require(holder->count(player, itemId) >= amount, "1697");
    holder->change(player, itemId, -static_cast<int32_t>(amount));
}

void Grant(Player& player, int32_t itemId, int64_t amount)
{
    if (amount == 0) return;
    if (const Money* money = MoneyOf(itemId)) return Put((*player.profile).*money->purse, amount);
    Require(amount > 0 && amount <= most);
    if (const Holder* holder = HolderOf(itemId)) holder->change(player, itemId, static_cast<int32_t>(amount));
}

void Charge(Player& player, const std::vector<IdNum>& prices, int32_t times)
{
    Require(times >= 0);
    // Prices go one by one, so an id that is listed twice is checked the second time against what
    // the first has left.
    for (const IdNum& price : prices) Charge(player, price.id, int64_t{price.num} * times);
}

void Grant(Player& player, const std::vector<IdNum>& gifts, int32_t times)
{
    Require(times >= 0);
    for (const IdNum& gift : gifts) Grant(player, gift.id, int64_t{gift.num} * times);
}

int32_t GoldIn(Player& player, int64_t barracksId) { return GoldOf(player, barracksId); }
void ChargeGold(Player& player, int64_t barracksId, int64_t amount) { Take(GoldOf(player, barracksId), amount, "142"); }
void GrantGold(Player& player, int64_t barracksId, int64_t amount) { Put(GoldOf(player, barracksId), amount); }

void Enrich(Player& player, int32_t level)
{
    Profile& profile = *player.profile;
    profile.lv = level;
    // Ten levels to an era, held between 1 and 5: level 9 gives 1, level 25 gives 3, level 40 and
    // above 5.
    profile.eraId = std::clamp(1 + level / 10, 1, 5);
    profile.warehouseIndex = std::max(profile.warehouseIndex, 5);
    for (const Money& money : moneys)
        profile.*money.purse = std::max(profile.*money.purse, money.itemId == kGold ? 10'000'000 : 100'000);
    // Raised last, so that its rules find the new level and money in the profile.
    Raise(player, Enriched{level});
}
} // namespace Server
