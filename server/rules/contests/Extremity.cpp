/*
 * Lets a player's hero fight table armies of three difficulties for points. AttackExtremity spends
 * an attempt and opens the battle; when it ends, EndExtremity turns the fallen into a score, keeps
 * the best one for that difficulty and adds to two balances, yongQi and wuWei. BuyExtremityPrize
 * asks for a best score and spends those balances. All of this works on one record per player, of
 * which a new day renews just the attempts.
 */
#include "config/tables/ActivityTables.h"
#include "protocol/C2F_AddCountExtremity.h"
#include "protocol/C2F_AttackExtremity.h"
#include "protocol/C2F_BuyExtremity.h"
#include "protocol/C2F_ExtremityInfo.h"
#include "protocol/S2C_GetSLGEventDataMsg.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/contests/Queues.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/world/Map.h"

// The extreme challenge: each enemy who falls scores, won or lost.
namespace Server
{
namespace
{
constexpr int32_t extremitiesADay = 10;

struct ExtremityRecord
{
    F2C_ExtremityInfo info{.count = extremitiesADay};

    MEMBERS(info)
};

F2C_ExtremityInfo& ExtremityOf(Player& player) { return player.Get<ExtremityRecord>().info; }

// Returns a reference into the record, so that EndExtremity can write the new best through it.
int32_t& BestScore(F2C_ExtremityInfo& info, int32_t difficulty)
{
    Require(difficulty >= 1 && difficulty <= 3);
    return difficulty == 1 ? info.extremity1 : difficulty == 2 ? info.extremity2 : info.extremity3;
}

void ShowExtremity(Player& player, const C2F_ExtremityInfo&, F2C_ExtremityInfo& reply) { reply = ExtremityOf(player); }

void AttackExtremity(Player& player, const C2F_AttackExtremity& request, F2C_AttackExtremity&)
{
    constexpr WarState type = WarState::ExtremityChallenge;
    // Called for its range check alone: a difficulty outside 1 to 3 is refused before an attempt
    // is spent.
    BestScore(ExtremityOf(player), request.proId);
    Spend(ExtremityOf(player).count, 1, kNoAttempts);
    // The player's army has to come first, because EndExtremity reads the lord from armies[0].
    OpenBattle(player.realm, {.type = type,
                              .monId = request.proId,
                              .armies = {{.lord = player.id, .hero = IdleHero(player, request.heroId).id},
                                         ArmyOfRow(type, request.proId)}});
}

void BuyExtremityAttempt(Player& player, const C2F_AddCountExtremity&, F2C_AddCountExtremity&)
{
    // Counts up inside the check: the tenth purchase of a day passes with 10, the next one meets
    // 11 and is refused.
    Require(++ExtremityOf(player).dayExtCount <= 10, "今天增加次数已用完");
    Charge(player, kCoupon, 100);
    ++ExtremityOf(player).count;
}

/// The enemies stand in the order of their rows.
int32_t ScoreOf(const BattleEnded& end)
{
    const auto rows = extremitychallengeAsset::Instance().GetList(end.battle.monId);
    float score = 0;
    // Positions count from 1, rows from 0. With 50 soldiers worth 0.5 each and 20 left, 30 have
    // fallen and add 15; fractions are dropped once, after the whole sum.
    for (const auto& group : end.details.monDatas)
        for (const auto& left : group.soldiers)
            score +=
                rows.at(left.pos - 1)->integral * static_cast<float>(rows.at(left.pos - 1)->soldiernum - left.numble);
    return static_cast<int32_t>(score);
}

void EndExtremity(Realm& realm, const BattleEnded& end)
{
    if (end.battle.type != WarState::ExtremityChallenge) return;
    Player& player = Need(realm.Find(end.battle.armies[0].lord));
    F2C_ExtremityInfo& info = ExtremityOf(player);
    const int32_t score = ScoreOf(end);
    int32_t& best = BestScore(info, end.battle.monId);
    best = std::max(best, score);
    S2C_GetSLGEventDataMsg details = end.details;
    // Whole-number division: a score of 1000 gives 50 for a victory and 25 for a defeat.
    details.exp = score / (end.winner == 1 ? 20 : 40); // to lose to the strongest pays less than to beat the next
    details.exp1 = end.winner == 1 ? 5 * end.battle.monId : 0;
    info.yongQi += details.exp;
    info.wuWei += details.exp1;
    Report(player, EventState::ExtremityChallenge, end.OutcomeFor(1), "极限挑战", details, end.IsWatchedBy(player.id));
}

void BuyExtremityPrize(Player& player, const C2F_BuyExtremity& request, F2C_BuyExtremity&)
{
    const auto& prize = RowOf<extremitychallengeawardAsset>(request.proId);
    F2C_ExtremityInfo& info = ExtremityOf(player);
    // The best score is a threshold and isn't used up, so one good fight opens the prize for
    // repeated purchases.
    Require(BestScore(info, prize.type) >= prize.needintegral);
    Spend(info.yongQi, prize.courage, "1790");
    Spend(info.wuWei, prize.medal, "1791");
    PutInBag(player, prize.itemid, 1);
    RequireRoom(player);
}

void RenewExtremity(Player& player, const NewDay&)
{
    // Set, not added: attempts left over or bought yesterday don't carry into the new day.
    ExtremityOf(player).count = extremitiesADay;
    ExtremityOf(player).dayExtCount = 0;
}

const Rules kExtremityRules = {Lasting(ShowExtremity), AttackExtremity,   BuyExtremityAttempt,
                               EndExtremity,           BuyExtremityPrize, RenewExtremity};
} // namespace
} // namespace Server
