#include "server/rules/Payments.h"

#include "activities/tasks/Chapters.h"
#include "config/tables/ActivityTables.h"
#include "protocol/C2F_ConsumeCrystal.h"
#include "protocol/C2G_AddGold.h"
#include "protocol/C2G_GetTodayAddGold.h"
#include "protocol/C2G_MinusGold.h"
#include "protocol/W2C_InformBarracksList.h"
#include "records/Purpose.h"
#include "server/rules/accounts/Dealings.h"
#include "server/rules/shops/Commodities.h"

// What the city on the player's device spends and earns. What taxes and trade bring in a day has a limit.

namespace Server
{
namespace
{
/// For goods that he trades, gold and goods change sides: only the goods can be missing in another city of his.
void SpendGold(Player& player, const C2G_MinusGold& request, G2C_MinusGold& reply)
{
    ChargeGold(player, request.barrid, request.gold);
    request.num > 0 ? CountGiven(player, request.itemId, -request.num) : CountGiven(player, kGold, -request.gold);
    reply.state = request.state;
}

/// What taxes and trade have brought since midnight.
struct DailyIncome
{
    int32_t gold = 0;

    MEMBERS(gold)
};
int32_t MostIncome(const Player& player) { return player.profile->isaddgold ? 6'500'000 : 5'000'000; }
int32_t IncomeLeft(Player& player) { return std::max(0, MostIncome(player) - player.Get<DailyIncome>().gold); }

/// What his city hasn't reported yet: sums, and the levels that bring some.
struct GoldOnItsWay
{
    std::vector<int64_t> sums;
    std::vector<int32_t> levels;

    MEMBERS(sums, levels)
};

void ExpectGold(Player& player, const GoldSent& sent) { player.Get<GoldOnItsWay>().sums.push_back(sent.gold); }

void AwardLevel(Player& player, const Changed<Profile>& change)
{
    if (player.profile->lv > change.before.lv && !player.IsComputer())
        player.Get<GoldOnItsWay>().levels.push_back(player.profile->lv);
}

/// An older city rises once more, and claims it again.
int32_t TakeReward(Player& player, int32_t level)
{
    const up_levelProperty* row = up_levelAsset::Instance().Find(level);
    if (!row || std::erase(player.Get<GoldOnItsWay>().levels, level) == 0) return 0;
    for (const auto& [item, num] : Chapters::RewardsOf(*row))
        if (item == kGold) return num;
    return 0;
}

/// Taxes are cut to what is left for the day. An export is refused instead: its goods go back into the stores.
void EarnGold(Player& player, const C2G_AddGold& request, G2C_AddGold& reply)
{
    Require(request.gold >= 0 && (request.state == Purpose::Ordinary || request.state == Purpose::Exports));
    int32_t gold = request.gold;
    auto& sums = player.Get<GoldOnItsWay>().sums;
    if (request.level > 0)
    {
        reply.unearned = gold;
        gold = TakeReward(player, request.level);
    }
    else if (const auto sum = std::ranges::find(sums, gold); request.state == Purpose::Ordinary && sum != sums.end())
    {
        sums.erase(sum);
        reply.unearned = gold;
    }
    else
    {
        Require(request.state == Purpose::Ordinary || gold <= IncomeLeft(player), "今天的收入已达上限，货物没有卖出。");
        player.Get<DailyIncome>().gold += gold = std::min(gold, IncomeLeft(player));
        reply.unearned = request.gold - gold;
    }
    GrantGold(player, request.barrid, gold);
    request.num > 0 ? CountGiven(player, request.itemId, request.num)
                    : CountGiven(player, kGold, request.gold - reply.unearned);
    reply.state = request.state;
}

void ShowIncome(Player& player, const C2G_GetTodayAddGold&, G2C_GetTodayAddGold& reply)
{
    reply.maxNum = MostIncome(player);
    reply.num = IncomeLeft(player);
}

void ForgetIncome(Player& player, const NewDay&) { player.Get<DailyIncome>().gold = 0; }

void SpendCrystals(Player& player, const C2F_ConsumeCrystal& request, F2C_ConsumeCrystal& reply)
{
    Charge(player, kCrystal, request.num);
    Raise(player, CrystalsSpent{Purpose::Crystals{request.state}, request.num});
    reply.state = request.state;
}

void TellCities(Player& player, const LoggedIn&)
{
    player.Tell(W2C_InformBarracksList{.cityList = player.Get<BarracksCities>().cities});
}

void TellChangedCities(Player& player, const Changed<BarracksCities>& change)
{
    if (change.before.cities != player.Get<BarracksCities>().cities) TellCities(player, {});
}

const Rules kRules = {SpendGold,    ExpectGold,    AwardLevel, EarnGold,         Lasting(ShowIncome),
                      ForgetIncome, SpendCrystals, TellCities, TellChangedCities};
} // namespace
} // namespace Server
