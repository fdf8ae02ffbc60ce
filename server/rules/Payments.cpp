#include "protocol/C2F_ConsumeCrystal.h"
#include "protocol/C2G_AddGold.h"
#include "protocol/C2G_GetTodayAddGold.h"
#include "protocol/C2G_MinusGold.h"
#include "protocol/F2C_ConsumeCrystal.h"
#include "protocol/G2C_AddGold.h"
#include "protocol/G2C_GetTodayAddGold.h"
#include "protocol/G2C_MinusGold.h"
#include "protocol/W2C_InformBarracksList.h"
#include "server/Rules.h"
#include "server/rules/shops/Commodities.h"

// What the city on the player's device spends and earns.

namespace Server
{
namespace
{
void SpendGold(Player& player, const C2G_MinusGold& request, G2C_MinusGold& reply)
{
    ChargeGold(player, request.barrid, request.gold);
    reply.state = request.state;
}

/// What taxes and trade have brought since midnight.
struct DailyIncome
{
    int32_t gold = 0;

    MEMBERS(gold)
};
int32_t MostIncome(const Player& player) { return player.profile.isaddgold ? 6'500'000 : 5'000'000; }

void EarnGold(Player& player, const C2G_AddGold& request, G2C_AddGold& reply)
{
    constexpr int32_t taxesOrTrade = 1;
    int32_t gold = request.gold;
    if (request.state == taxesOrTrade)
    {
        int32_t& earned = player.Get<DailyIncome>().gold;
        earned += gold = std::min(gold, MostIncome(player) - earned);
    }
    GrantGold(player, request.barrid, gold);
    reply.state = request.state;
}

void ShowIncome(Player& player, const C2G_GetTodayAddGold&, G2C_GetTodayAddGold& reply)
{
    reply.maxNum = MostIncome(player);
    reply.num = reply.maxNum - player.Get<DailyIncome>().gold;
}

void ForgetIncome(Player& player, const NewDay&) { player.Get<DailyIncome>().gold = 0; }

void SpendCrystals(Player& player, const C2F_ConsumeCrystal& request, F2C_ConsumeCrystal& reply)
{
    Charge(player, kCrystal, request.num);
    Raise(player, CrystalsSpent{request.state, request.num});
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

const Rules kRules = {SpendGold, EarnGold, ShowIncome, ForgetIncome, SpendCrystals, TellCities, TellChangedCities};
} // namespace
} // namespace Server
