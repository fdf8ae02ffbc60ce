/*
 * Runs the arena from entry to reward, and signs up the heroes whom a lord has set as regulars for
 * the arena or battlegrounds. A request or a regular's timer leads to `EnterArena`, which queues
 * the hero; `OpenArena` opens the battle once opponents are matched, and `EndArena` pays
 * experience and points when it is over. `ArenaRecord` holds the day's fights beside the points,
 * which last. A regular's timer renews itself in `SignUpRegular` while his lord is online, and a
 * login starts it again.
 */
#include "config/tables/ActivityTables.h"
#include "protocol/C2F_ArenaAdAddCount.h"
#include "protocol/C2F_ArenaApply.h"
#include "protocol/C2F_BuyArenaItem.h"
#include "protocol/C2F_SendHeroAutoArenaInfo.h"
#include "protocol/C2F_SettingHeroAutoArena.h"
#include "protocol/C2F_UsserArenaInfo.h"
#include "protocol/HeroData.h"
#include "protocol/S2C_GetSLGEventDataMsg.h"
#include "server/rules/battle/Combat.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/city/Chancellor.h"
#include "server/rules/city/Territory.h"
#include "server/rules/contests/Queues.h"
#include "server/rules/contests/Rankings.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/shops/Points.h"
#include "server/rules/shops/Videos.h"
#include "server/rules/world/Map.h"

// The arena: two heroes with their troops, and nothing is lost. Also the heroes who sign up by themselves.
namespace Server
{
namespace
{
constexpr int32_t arenaFightsADay = 20, arenaFee = 1000;

struct ArenaRecord
{
    int32_t left = arenaFightsADay, videos = 0; // today
    // `freeFights` are those among `left` that cost no gold, and don't come on top of them. The
    // points outlast the day.
    int32_t freeFights = 0, points = 0;

    MEMBERS(left, videos, freeFights, points)
};

/// By the setting's `state`: 0 the arena, 1 battlegrounds.
struct Regulars
{
    // One hero at most for each contest, and no entry where none is set.
    std::map<int32_t, int64_t> heroes;

    MEMBERS(heroes)
};

// Names only the contest, so the hero is looked up when it falls due and a later choice takes
// effect.
struct RegularSignsUp
{
    int32_t state = 0;

    MEMBERS(state)
};

void EnterArena(Player& player, int64_t hero, bool isRegular = false)
{
    ArenaRecord& record = player.Get<ArenaRecord>();
    Enqueue(player, WarState::Arena, hero, isRegular);
    // A free fight spends an attempt too. It spares him only the gold.
    Spend(record.left, 1, kNoAttempts);
    if (record.freeFights > 0)
        --record.freeFights;
    else
        Charge(player, kGold, arenaFee);
}

void ShowArena(Player& player, const C2F_UsserArenaInfo&, F2C_UsserArenaInfo& reply)
{
    reply = {.count = player.Get<ArenaRecord>().left, .yongQi = player.Get<ArenaRecord>().points};
}

void ApplyForArena(Player& player, const C2F_ArenaApply& request, F2C_ArenaApply& reply)
{
    EnterArena(player, request.id);
    reply.id = request.id;
}

void AddArenaFights(Player& player, const C2F_ArenaAdAddCount&, F2C_ArenaAdAddCount&)
{
    ArenaRecord& record = player.Get<ArenaRecord>();
    // Counted before the comparison, so the fifth video passes and the sixth doesn't.
    Require(++record.videos <= 5, kNoAttempts);
    RequireVideo(player);
    // Both rise together: after one video a fresh day has 30 fights, and the next 10 are free.
    record.left += 10;
    record.freeFights += 10;
}

void OpenArena(Realm& realm, const Matched& match)
{
    // The event comes for other contests as well, and those are left alone.
    if (match.contest == WarState::Arena)
        OpenBattle(realm, {.type = WarState::Arena, .armies = match.armies, .isQuiet = match.isQuiet});
}

void EndArena(Realm& realm, const BattleEnded& end)
{
    if (end.battle.type != WarState::Arena) return;
    for (const Army& army : end.battle.armies)
    {
        ZModel::HeroData* hero = FindHero(realm, army);
        if (!hero) continue;
        Player& lord = Need(realm.Find(army.lord));
        const bool hasWon = end.winner == army.camp;
        // The weekly win counts even for an army marked `isDouble`, so it has to stand before the
        // `continue`. Experience, points and the report are kept from such an army.
        lord.Get<WeeklyWins>().arena += hasWon;
        if (army.isDouble) continue;
        // A copy for each army, since the experience written into it differs from lord to lord.
        S2C_GetSLGEventDataMsg details = end.details;
        // Multiplies both rewards. With a factor of 2 a victory brings 400 experience, before the
        // studies add to it, and 40 points; anything else brings 100 and 10.
        const int32_t factor = ContestFactor(lord);
        details.exp = Studied(lord, Studies::Gain::Experience, factor * (hasWon ? 200 : 50));
        hero->exp += details.exp;
        hero->winCount += hasWon;
        ArenaPointsOf(lord) += factor * (hasWon ? 20 : 5);
        Report(lord, EventState::Arena, end.OutcomeFor(army.camp), "竞技场", details);
    }
}

void BuyArenaPrize(Player& player, const C2F_BuyArenaItem& request, F2C_BuyArenaItem&)
{
    const auto& prize = RowOf<arenaawardAsset>(request.proId);
    Spend(ArenaPointsOf(player), prize.needintegral);
    PutInBag(player, prize.itemid, 1);
    RequireRoom(player);
}

void RenewArena(Player& player, const NewDay&)
{
    // A new record sets everything else back, so free fights that weren't used are gone with the
    // day.
    player.Get<ArenaRecord>() = {.points = player.Get<ArenaRecord>().points};
}

void ShowRegular(Player& player, const C2F_SendHeroAutoArenaInfo& request, F2C_SendHeroAutoArenaInfo& reply)
{
    reply.heroId = ValueIn(player.Get<Regulars>().heroes, request.state);
}

void WakeRegulars(Player& player, const LoggedIn&)
{
    // Needed at each login, because a timer that falls due while he is away isn't renewed.
    for (const auto& [state, hero] : player.Get<Regulars>().heroes) ScheduleIn(player, 60, RegularSignsUp{state});
}

void SetRegular(Player& player, const C2F_SettingHeroAutoArena& request, F2C_SettingHeroAutoArena&)
{
    Require(request.state == 0 || request.state == 1);
    auto& heroes = player.Get<Regulars>().heroes;
    // Erased in any case, so a request with hero 0 just takes the regular off.
    heroes.erase(request.state);
    if (request.heroId != 0) heroes[request.state] = HeroOf(player, request.heroId).id;
    // Lets the choice work within a minute, without waiting for the next login.
    WakeRegulars(player, {});
}

/// Every ten minutes while his lord plays and leaves it to his chancellor, if the hero is idle then.
void SignUpRegular(Player& player, const RegularSignsUp& due)
{
    const auto& heroes = player.Get<Regulars>().heroes;
    if (!player.IsOnline() || !heroes.contains(due.state)) return;
    // Renewed ahead of the checks below, so a busy hero or a chore that isn't delegated only
    // misses this turn. The return above, by contrast, ends the chain.
    ScheduleIn(player, 600, due);
    if (!IsDelegated(player, due.state == 0 ? Chore::Arena : Chore::Battleground)) return;
    const WarState contest = due.state == 0 ? WarState::Arena : WarState::Battlegroundwaring;
    const auto* hero = FindHero(player.realm, {.lord = player.id, .hero = heroes.at(due.state)});
    if (!hero || HeroState{hero->state} != HeroState::InCityIdle || IsQueued(player, contest)) return;
    // Battlegrounds go straight into the queue. The arena costs an attempt and gold, so both are
    // looked at before `EnterArena` is tried.
    if (contest != WarState::Arena)
        Enqueue(player, contest, hero->id, true);
    else if (player.Get<ArenaRecord>().left > 0 && Owned(player, kGold) >= arenaFee)
        EnterArena(player, hero->id, true);
}

const Rules kArenaRules = {Lasting(ShowArena), ApplyForArena, AddArenaFights, OpenArena,    EndArena,     BuyArenaPrize,
                           RenewArena,         ShowRegular,   SetRegular,     WakeRegulars, SignUpRegular};
} // namespace

// Gives the figure itself and not a copy, so that callers can add to it or spend from it.
int32_t& ArenaPointsOf(Player& player) { return player.Get<ArenaRecord>().points; }
} // namespace Server
