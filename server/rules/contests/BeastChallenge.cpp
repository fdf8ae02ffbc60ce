/*
 * Lets a lord send a hero against the boss of a table row, and keeps what he reaches and wins.
 * ChallengeBeast checks the row against BeastChallenge, books the boss and opens the battle;
 * EndBeastChallenge either frees the boss again or raises the stage and pays fragments and prizes.
 * A new day and the reset item both clear the day's bookings, while stages and fragments stay, the
 * latter to be spent in BuyWithFragments.
 */
#include "config/tables/UnitTables.h"
#include "protocol/C2F_BeginWarBeastChallenge.h"
#include "protocol/C2F_BuyWarBeas.h"
#include "protocol/C2F_ResetWarBeastChallenge.h"
#include "protocol/C2F_WarBeasResInfo.h"
#include "protocol/C2F_WarBeastChallengeData.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/contests/Queues.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/world/Map.h"

// The war beasts' challenge. Each boss can be beaten once a day, and the day's first fight fixes the category.
namespace Server
{
namespace
{
struct BeastChallenge
{
    std::map<int32_t, int32_t> stages;    // reached, by category
    std::map<int32_t, int32_t> fragments; // by colour, from 1
    // 0 until the day's first fight, and again after a reset.
    int32_t dayType = 0;
    std::vector<int32_t> fought; // today's bosses, but for those who have won

    MEMBERS(stages, fragments, dayType, fought)
};

void ShowBeastChallenge(Player& player, const C2F_WarBeastChallengeData&, F2C_WarBeastChallengeData& reply)
{
    BeastChallenge& own = player.Get<BeastChallenge>();
    const auto isFought = [&](int32_t boss) { return std::ranges::count(own.fought, boss) > 0; };
    reply = {own.stages[1], own.stages[2], own.stages[3], own.dayType,
             isFought(1),   isFought(2),   isFought(3),   isFought(4)};
}

void ChallengeBeast(Player& player, const C2F_BeginWarBeastChallenge& request, F2C_BeginWarBeastChallenge&)
{
    constexpr WarState type = WarState::WarBeastChallenge;
    constexpr int32_t hardest = 4;
    const auto& fight = RowOf<WarBeastBossAsset>(request.proId);
    BeastChallenge& own = player.Get<BeastChallenge>();
    // With stage 3 reached, 4 is open and 5 isn't, and lower ones may be fought again. A category
    // without an entry counts as 0, so it begins at 1.
    Require(fight.typelv <= own.stages[fight.type] + 1 && (own.dayType == 0 || own.dayType == fight.type));
    // Booked by stype, not by row: another row with the same stype is refused too.
    Require(std::ranges::count(own.fought, fight.stype) == 0, "今天已经挑战过它了。");
    if (fight.lv == hardest) ChargeAnyOfKind(player, ItemKind::BeastChallenge, 20);
    own.dayType = fight.type;
    // Booked at the start, so that the boss can't be challenged again while the fight runs.
    own.fought.push_back(fight.stype);
    // The player's army must come first: EndBeastChallenge takes the lord from armies[0].
    OpenBattle(player.realm, {.type = type,
                              .monId = request.proId,
                              .armies = {{.lord = player.id, .hero = IdleHero(player, request.heroId).id},
                                         ArmyOfRow(type, request.proId)}});
}

void EndBeastChallenge(Realm& realm, const BattleEnded& end)
{
    if (end.battle.type != WarState::WarBeastChallenge) return;
    Player& player = Need(realm.Find(end.battle.armies[0].lord));
    const auto& fight = RowOf<WarBeastBossAsset>(end.battle.monId);
    BeastChallenge& own = player.Get<BeastChallenge>();
    Report(player, EventState::WarBeastChallenge, end.OutcomeFor(1), fight.name, end.details,
           end.IsWatchedBy(player.id));
    // A draw frees the boss as a defeat does; the day's category stays fixed.
    if (end.winner != 1) return void(std::erase(own.fought, fight.stype));
    // Winning stage 3 again with 5 reached leaves 5.
    own.stages[fight.type] = std::max(own.stages[fight.type], fight.typelv);
    // The colour counts along with the fields, so fragment3 lands under 3, where ShowFragments and
    // BuyWithFragments look for it.
    for (int32_t colour = 1; const int32_t won : {fight.fragment1, fight.fragment2, fight.fragment3, fight.fragment4})
        own.fragments[colour++] += won;
    for (const Params& prize : fight.awardes) Grant(player, prize.param_0, prize.param_1);
}

void RenewBeastChallenge(Player& player, const NewDay&)
{
    player.Get<BeastChallenge>().dayType = 0;
    player.Get<BeastChallenge>().fought.clear();
}

void ResetBeastChallenge(Player& player, const C2F_ResetWarBeastChallenge&, F2C_ResetWarBeastChallenge&)
{
    // A challenge sets dayType and fought together, so at 0 there is nothing to clear, and no item
    // is taken for it.
    Require(player.Get<BeastChallenge>().dayType != 0, "今天还没有挑战过。");
    ChargeAnyOfKind(player, ItemKind::BeastReset);
    RenewBeastChallenge(player, {});
}

void ShowFragments(Player& player, const C2F_WarBeasResInfo&, F2C_WarBeasResInfo& reply)
{
    auto& held = player.Get<BeastChallenge>().fragments;
    reply = {held[1], held[2], held[3], held[4]};
}

void BuyWithFragments(Player& player, const C2F_BuyWarBeas& request, F2C_BuyWarBeas&)
{
    const auto& prize = RowOf<warbeastawardAsset>(request.proId);
    for (int32_t colour = 1; const int32_t price : {prize.res1, prize.res2, prize.res3, prize.res4})
        Spend(player.Get<BeastChallenge>().fragments[colour++], price, "碎片不足。");
    PutInBag(player, prize.itemid, 1);
    RequireRoom(player);
}

const Rules kBeastChallengeRules = {
    Lasting(ShowBeastChallenge), ChallengeBeast,         EndBeastChallenge, RenewBeastChallenge,
    ResetBeastChallenge,         Lasting(ShowFragments), BuyWithFragments};
} // namespace
} // namespace Server
