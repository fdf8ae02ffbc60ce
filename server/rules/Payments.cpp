#include "protocol/C2F_ConsumeCrystal.h"
#include "protocol/C2G_AddGold.h"
#include "protocol/C2G_MinusGold.h"
#include "protocol/F2C_ConsumeCrystal.h"
#include "protocol/G2C_AddGold.h"
#include "protocol/G2C_MinusGold.h"
#include "protocol/W2C_InformBarracksList.h"
#include "server/Rules.h"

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

void EarnGold(Player& player, const C2G_AddGold& request, G2C_AddGold& reply)
{
    GrantGold(player, request.barrid, request.gold);
    reply.state = request.state;
}

void SpendCrystals(Player& player, const C2F_ConsumeCrystal& request, F2C_ConsumeCrystal& reply)
{
    Charge(player, kCrystal, request.num);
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

const Rules kRules = {SpendGold, EarnGold, SpendCrystals, TellCities, TellChangedCities};
} // namespace
} // namespace Server
