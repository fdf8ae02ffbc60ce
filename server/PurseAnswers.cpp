/*
 * Changes a player's gold or crystals on request, or refuses with an error when the purse would
 * fall below zero. Spending passes a negative amount to Change, earning a positive one. None of
 * this calls Save.
 */
#include "protocol/C2F_ConsumeCrystal.h"
#include "protocol/C2G_AddGold.h"
#include "protocol/C2G_MinusGold.h"
#include "protocol/F2C_ConsumeCrystal.h"
#include "protocol/G2C_AddGold.h"
#include "protocol/G2C_MinusGold.h"
#include "server/Answers.h"

namespace
{
template <class Reply>
void Change(int32_t& purse, int32_t amount, Reply& reply)
{
    // Tested before anything changes: with 100 in the purse, -100 leaves 0, while -150 is refused
    // and leaves 100.
    if (purse + amount < 0)
    {
        reply.error = ErrorCode::ERR_MyErrorCode;
        reply.message = "余额不足";
        return;
    }
    purse += amount;
}

void SpendGold(Player& player, const C2G_MinusGold& request, G2C_MinusGold& reply)
{
    // Set first, so that a refusal carries it too.
    reply.state = request.state;
    Change(player.profile.gold, -request.gold, reply);
}

void EarnGold(Player& player, const C2G_AddGold& request, G2C_AddGold& reply)
{
    reply.state = request.state;
    Change(player.profile.gold, request.gold, reply);
}

void SpendCrystals(Player& player, const C2F_ConsumeCrystal& request, F2C_ConsumeCrystal& reply)
{
    reply.state = request.state;
    Change(player.profile.crystal, -request.num, reply);
}

const Answer answers[] = {SpendGold, EarnGold, SpendCrystals};
} // namespace

std::span<const Answer> PurseAnswers() { return answers; }
