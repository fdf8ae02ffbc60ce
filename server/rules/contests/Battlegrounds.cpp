/*
 * Queues heroes for the battleground, opens a battle for each match, and turns its tallies into
 * standings, experience and honour. EndBattleground pays out what StandingsOf has reckoned and
 * files a copy of the standings with each paid lord under the id of his own report, by which
 * ShowStandings finds it again. Honour holds both the points to spend and the day's earnings,
 * which are measured against HonourADay until RenewHonour clears them.
 */
#include "battle/entry/Opponents.h"
#include "items/ItemRanges.h"
#include "protocol/BattleHeroData.h"
#include "protocol/C2F_AddBattleground.h"
#include "protocol/C2F_BattlegroundInfo.h"
#include "protocol/C2F_BuyBattlegroundAward.h"
#include "protocol/C2F_CancelBattleground.h"
#include "protocol/C2S_BattlegroundEventDataMsg.h"
#include "protocol/HeroData.h"
#include "server/rules/battle/Combat.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/city/Territory.h"
#include "server/rules/contests/Queues.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/shops/Points.h"
#include "server/rules/shops/Videos.h"
#include "server/rules/world/Map.h"

// Five heroes against five, for five flags. They earn honour, which buys equipment.
namespace Server
{
namespace
{
// ContestFactor scales this limit and the earnings in StandingsOf alike, so a higher factor
// doesn't fill the day sooner.
int32_t HonourADay(Player& player) { return 1000 * ContestFactor(player); }

struct Honour
{
    int32_t points = 0, today = 0;
    std::vector<S2C_BattlegroundEventDataMsg> standings; // of his last battles, by their reports' ids

    MEMBERS(points, today, standings)
};

void ShowBattlegrounds(Player& player, const C2F_BattlegroundInfo&, F2C_BattlegroundInfo& reply)
{
    const Honour& honour = player.Get<Honour>();
    reply = {.count = honour.today,
             .rengYaoNum = honour.points,
             .queueuping = IsQueued(player, WarState::Battlegroundwaring),
             .maxHonorPoint = HonourADay(player)};
    // One row for each running battleground, marked 1. The row after the loop, marked 0, stands
    // for the queue and is sent even when nobody waits.
    for (const Battle& battle : RunningBattles(player.realm))
    {
        const auto red = static_cast<int32_t>(std::ranges::count(battle.armies, 1, &Army::camp));
        if (battle.type == WarState::Battlegroundwaring)
            reply.items.push_back({red, static_cast<int32_t>(battle.armies.size()) - red, 1});
    }
    const auto waiting = static_cast<int32_t>(
        std::ranges::count(player.realm.Get<Queues>().waiting, WarState::Battlegroundwaring, &Entrant::contest));
    // An odd one goes to the first side: 7 waiting show as 4 and 3.
    reply.items.push_back({(waiting + 1) / 2, waiting / 2, 0});
}

void JoinBattleground(Player& player, const C2F_AddBattleground& request, F2C_AddBattleground&)
{
    Enqueue(player, WarState::Battlegroundwaring, request.heroId);
}

void LeaveQueue(Player& player, const C2F_CancelBattleground&, F2C_CancelBattleground&)
{
    Dequeue(player, WarState::Battlegroundwaring);
}

void OpenBattleground(Realm& realm, const Matched& match)
{
    if (match.contest != WarState::Battlegroundwaring) return;
    Battle battle{.type = match.contest,
                  .map = 2,
                  .armies = match.armies,
                  .isHeroesOnly = true,
                  .seconds = 300,
                  .reviveSeconds = 15,
                  .isQuiet = match.isQuiet};
    for (const Vector2Int flag : battlegroundFlags) battle.flags.push_back({flag.x, flag.y});
    OpenBattle(realm, battle);
}

/// Nobody when none has any.
std::pair<int64_t, std::string> BestAt(const std::vector<ZModel::BattleHeroData>& lords,
                                       int32_t ZModel::BattleHeroData::* merit)
{
    // Of equals the first is taken, and the list is already sorted by score: with 3 kills each,
    // the lord with the higher score is named.
    const auto best = std::ranges::max_element(lords, {}, merit);
    if (best == lords.end() || (*best).*merit == 0) return {};
    return {best->uid, best->userName};
}

S2C_BattlegroundEventDataMsg StandingsOf(Realm& realm, const BattleEnded& end)
{
    using Entry = ZModel::BattleHeroData;
    S2C_BattlegroundEventDataMsg standings{.win = end.winner};
    // Tallies and armies run in parallel, by index. A lord who isn't found gets no row, so the
    // rows can't be matched to armies by index afterwards.
    for (size_t index = 0; index < end.tallies.size(); ++index)
    {
        const Army& army = end.battle.armies[index];
        const Tally& tally = end.tallies[index];
        Player* lord = realm.Find(army.lord);
        if (!lord) continue;
        // 3 kills and 2 flags score 30 + 40 = 70.
        const int32_t score = 10 * tally.kills + 20 * tally.flags, factor = ContestFactor(*lord);
        // Stays at 0 if the day's limit is now below what he has already earned.
        const int32_t left = std::max(0, HonourADay(*lord) - lord->Get<Honour>().today);
        // With factor 1 and a score of 70, a winner is due 170 and anyone else 110; with 950 of
        // 1000 earned today, either gets 50. Experience knows no such limit.
        const int32_t honour = std::min(factor * (score + (end.winner == army.camp ? 100 : 40)), left);
        const int32_t exp = Studied(*lord, Studies::Gain::Experience, factor * (100 + score));
        standings.heroDatas.push_back(
            {lord->id, lord->profile->userName, score, exp, honour, tally.kills, tally.flags, tally.deaths, army.camp});
    }
    // Must come before the calls of BestAt, which settle ties by this order. Equal scores keep the
    // order of the armies.
    std::ranges::stable_sort(standings.heroDatas, std::greater(), &Entry::score);
    std::tie(standings.mVPUid, standings.mVPUserName) = BestAt(standings.heroDatas, &Entry::score);
    std::tie(standings.killUid, standings.killUserName) = BestAt(standings.heroDatas, &Entry::dillNum);
    std::tie(standings.flagUid, standings.flagUserName) = BestAt(standings.heroDatas, &Entry::flagNum);
    return standings;
}

void EndBattleground(Realm& realm, const BattleEnded& end)
{
    constexpr size_t kept = 50; // as many as reports are
    if (end.battle.type != WarState::Battlegroundwaring) return;
    // Reckoned once, before anyone is paid, because it reads today's honour, which the loop below
    // raises.
    S2C_BattlegroundEventDataMsg standings = StandingsOf(realm, end);
    for (const Army& army : end.battle.armies)
    {
        ZModel::HeroData* hero = FindHero(realm, army);
        // Such an army gets neither pay nor report, though its row stays in the standings that
        // others receive.
        if (!hero || army.isDouble) continue;
        Player& lord = Need(realm.Find(army.lord));
        const auto& earned = Need(FindIn(standings.heroDatas, &ZModel::BattleHeroData::uid, lord.id));
        Honour& honour = lord.Get<Honour>();
        hero->exp += earned.exp;
        honour.points += earned.rengyipoint;
        honour.today += earned.rengyipoint;
        // Each lord has his own report, so the id is set anew before his copy is stored.
        standings.id = Report(lord, EventState::Battlegroundwaring, end.OutcomeFor(army.camp), "战场", {});
        honour.standings.push_back(standings);
        if (honour.standings.size() > kept) honour.standings.erase(honour.standings.begin());
    }
}

void ShowStandings(Player& player, const C2S_BattlegroundEventDataMsg& request, S2C_BattlegroundEventDataMsg& reply)
{
    reply = Need(FindIn(player.Get<Honour>().standings, &S2C_BattlegroundEventDataMsg::id, request.id));
}

/// The same request buys with the points for videos: the item says which.
void BuyWithHonour(Player& player, const C2F_BuyBattlegroundAward& request, F2C_BuyBattlegroundAward&)
{
    const DB_ITEMDBProperty& item = ItemRow(request.proId);
    // Honour goes first: an item in this range is paid with honour even if its N1_RIZHI is above
    // 0.
    const bool isForHonour = ItemRanges::forHonour.Has(request.proId);
    Require(isForHonour || item.N1_RIZHI > 0);
    Spend(isForHonour ? player.Get<Honour>().points : player.Get<Videos>().points, item.N4_PRICE,
          isForHonour ? "荣誉点不足。" : "点数不足。");
    PutInBag(player, request.proId, 1);
    RequireRoom(player);
}

// Points and standings outlast the day; only the count against the limit starts anew.
void RenewHonour(Player& player, const NewDay&) { player.Get<Honour>().today = 0; }

const Rules kBattlegroundRules = {Lasting(ShowBattlegrounds),
                                  JoinBattleground,
                                  LeaveQueue,
                                  OpenBattleground,
                                  EndBattleground,
                                  ShowStandings,
                                  BuyWithHonour,
                                  RenewHonour};
} // namespace
} // namespace Server
