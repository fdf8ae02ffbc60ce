#pragma once

#include "protocol/HeroSoldier.h"
#include "protocol/S2C_GetSLGEventDataMsg.h"
#include "records/online/States.h"
#include "server/Rules.h"

/// The door to battles on the tile map: say who fights where, and hear how it ended.
///
///     OpenBattle(realm, {.type = WarState::Arena, .armies = {{1, player.id, hero.id}, {2, rival.id, his.id}}});
///     void AwardPoints(Realm& realm, const BattleEnded& end) { if (end.battle.type == WarState::Arena) … }
///
/// The lords are invited. The referee leads every army whose lord isn't there, so a battle ends without them too.
/// A new kind also says in `battle/entry/Opponents.h` whom it meets, and whether it costs soldiers.
namespace Server
{
/// A lord's hero with his troops and his beast, or troops that belong to nobody.
struct Army
{
    int32_t camp = 1; // 1 stands in the west, 2 in the east
    int64_t lord = 0, hero = 0;
    std::vector<ZModel::HeroSoldier> troops; // of one without a hero
    bool isDouble = false;                   // only the hero's likeness fights: he stays free, his lord isn't asked
    HeroState stateBefore{};                 // the referee's note: the hero gets it back at the end
    int32_t morale = 100;

    MEMBERS(camp, lord, hero, troops, isDouble, stateBefore, morale)
};

struct Battle
{
    WarState type{};
    int32_t map = 1;   // a row of Map_Data
    int32_t monId = 0; // the row that names an opponent who is no lord; its table goes by the type
    std::vector<Army> armies;
    bool isHeroesOnly = false;  // troops and beasts stay at home
    int32_t seconds = 180;      // then the camp with more points wins, or nobody
    int32_t reviveSeconds = 0;  // after which fallen heroes rise again; 0: never
    std::vector<MapCell> flags; // each earns its holder points, and 1200 of them win
    int64_t subject = 0;        // for whoever opens it: a room, a stage
    bool isQuiet = false;       // the lords go in by themselves: no window invites them
    int64_t barracks = 0;       // the subject's, that is raided; 0: his castle

    // The referee's
    int64_t key = 0, start = 0;

    MEMBERS(type, map, monId, armies, isHeroesOnly, seconds, reviveSeconds, flags, subject, key, start, isQuiet,
            barracks)
};

/// What an army has done.
struct Tally
{
    int32_t kills = 0, deaths = 0, flags = 0;
    int64_t damage = 0;
};

/// To the realm. The heroes are free again, and have their wounds.
struct BattleEnded
{
    Battle battle;
    int32_t winner;             // a camp; 0: a draw
    std::vector<Tally> tallies; // by army
    /// Who fought and what is left of them: add the rewards, and hand it to Report.
    S2C_GetSLGEventDataMsg details;
    std::vector<int64_t> watchers; // the lords who have seen the end

    bool IsWatchedBy(int64_t lord) const { return std::ranges::count(watchers, lord) > 0; }
    EContestState OutcomeFor(int32_t camp) const
    {
        return winner == 0 ? EContestState::Dogfall : winner == camp ? EContestState::Win : EContestState::Lose;
    }
};

/// To a player, before the referee looks at the request: a fight that is on no field (a duel) may answer it.
template <class Request>
struct Offered
{
    const Request& request;
    typename Request::Reply& reply;
    mutable bool isAnswered = false;
};

template <class Request>
bool IsAnsweredElsewhere(Player& player, const Request& request, typename Request::Reply& reply)
{
    const Offered<Request> offer{request, reply};
    Raise(player, offer);
    return offer.isAnswered;
}

/// Whether that army's wounds and fallen last beyond the battle. Whoever is attacked loses nobody.
bool BearsLosses(const Battle& battle, const Army& army);
const std::vector<Battle>& RunningBattles(Realm& realm);
/// Himself, not only his likeness.
bool IsInBattle(Player& player, int64_t hero);
/// Gives its key. Refuses a hero who is in a battle already.
int64_t OpenBattle(Realm& realm, Battle battle);
/// The troops that the client shows for that kind of battle and row.
Army ArmyOfRow(WarState type, int32_t monId);
} // namespace Server
