/*
 * Collects entrants for contests in one waiting list of the realm and turns them into matches.
 * Enqueue marks the hero as waiting and sets a timer for his contest; when it fires, MatchUp takes
 * the entrants out in order, fills free places with heroes of the computer's lords and raises
 * Matched for other rules to act on. Dequeue undoes Enqueue, and MatchUp uses it too, so heroes
 * are set back to idle before their match is raised.
 */
#include "server/rules/contests/Queues.h"

#include "engine/Random.h"
#include "protocol/HeroData.h"
#include "server/rules/battle/Combat.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/world/Map.h"

namespace Server
{
namespace
{
// Names just the contest: whoever is waiting for it when the timer fires gets matched.
struct WaitIsOver
{
    WarState contest{};

    MEMBERS(contest)
};

size_t PlacesIn(WarState contest) { return contest == WarState::Battlegroundwaring ? 10 : 2; }

HeroState WaitingState(WarState contest)
{
    if (contest == WarState::Arena) return HeroState::ArenaQueueUp;
    return contest == WarState::Challenge ? HeroState::Challengeing : HeroState::Battlegroundqueue;
}

/// One hero of each of the computer's lords, the nearest in strength first; in a duel, where no troops fight, in level.
/// Chance picks the first among three, or he would meet the same one every time.
std::vector<Army> StandIns(Realm& realm, WarState contest, const ZModel::HeroData& entrant)
{
    const auto strength = [contest](const ZModel::HeroData& hero)
    { return contest == WarState::Challenge ? int64_t{hero.lv} : StrengthOf(hero); };
    const auto distance = [&](const ZModel::HeroData& hero) { return std::abs(strength(hero) - strength(entrant)); };
    std::vector<std::pair<int64_t, Army>> rivals;
    for (Player* lord : realm.Players())
    {
        if (!lord->IsComputer() || lord->Get<Heroes>().heroes.empty()) continue;
        // The hero's state isn't asked for, so a computer's hero may stand in while he is busy
        // elsewhere.
        const ZModel::HeroData& hero = *std::ranges::min_element(lord->Get<Heroes>().heroes, {}, distance);
        rivals.push_back({distance(hero), {.lord = lord->id, .hero = hero.id, .isDouble = true}});
    }
    // Sorted by the distance alone, since armies have no order of their own here.
    std::ranges::sort(rivals, {}, &std::pair<int64_t, Army>::first);
    // A swap loses nobody, so a battleground can still draw on all rivals. With fewer than three
    // the order stays as it is.
    if (rivals.size() >= 3) std::swap(rivals[0], rivals[static_cast<size_t>(Random::Range(0, 3))]);
    std::vector<Army> armies;
    for (const auto& [off, army] : rivals) armies.push_back(army);
    return armies;
}

void MatchUp(Realm& realm, const WaitIsOver& due)
{
    const size_t places = PlacesIn(due.contest);
    std::erase_if(realm.Get<Queues>().waiting, [&](const Entrant& one) { return !realm.Find(one.lord); });
    while (FindIn(realm.Get<Queues>().waiting, &Entrant::contest, due.contest))
    {
        std::vector<Army> armies;
        bool isQuiet = true;
        // Goes over a copy, because Dequeue erases from the list itself.
        for (const Entrant& entrant : std::vector(realm.Get<Queues>().waiting))
        {
            if (entrant.contest != due.contest || armies.size() == places) continue;
            // Comes before the hero is looked up: an entry whose hero is gone must leave the list
            // too, or the outer loop would meet it again forever.
            Dequeue(Need(realm.Find(entrant.lord)), due.contest);
            const Army army{.lord = entrant.lord, .hero = entrant.hero};
            if (!FindHero(realm, army)) continue;
            armies.push_back(army);
            // One entrant who isn't regular is enough to make the match not quiet.
            isQuiet = isQuiet && entrant.isRegular;
        }
        // No hero was found in a round that never filled up, so no entrant of this contest is left
        // behind.
        if (armies.empty()) return;
        for (const Army& standIn : StandIns(realm, due.contest, *FindHero(realm, armies[0])))
            if (armies.size() < places) armies.push_back(standIn);
        // Places alternate between the camps: the first, third and fifth go to camp 1, the second
        // and fourth to camp 2.
        for (size_t place = 0; place < armies.size(); ++place) armies[place].camp = place % 2 == 0 ? 1 : 2;
        // A battleground may start with fewer than ten. An entrant left alone gets no match, and
        // is already out of the queue and idle.
        if (armies.size() >= 2) Raise(realm, Matched{due.contest, armies, isQuiet});
    }
}

void FindWaiting(Player& player, const Missed& missed)
{
    missed.isFound |= FindIn(player.realm.Get<Queues>().waiting, &Entrant::hero, missed.hero) != nullptr;
}

const Rules kQueueRules = {MatchUp, FindWaiting};
} // namespace

// Looks among this player's own heroes, so an id from a request can't reach another lord's hero.
ZModel::HeroData& IdleHero(Player& player, int64_t id)
{
    ZModel::HeroData& hero = Need(FindHero(player.realm, {.lord = player.id, .hero = id}), "还未选中英雄");
    Require(HeroState{hero.state} == HeroState::InCityIdle, "1834");
    return hero;
}

bool IsQueued(Player& player, WarState contest)
{
    return std::ranges::any_of(player.realm.Get<Queues>().waiting,
                               [&](const Entrant& one) { return one.lord == player.id && one.contest == contest; });
}

void Enqueue(Player& player, WarState contest, int64_t hero, bool isRegular)
{
    constexpr double secondsForOthers = 8; // from the first one on: who comes later doesn't put it off
    Require(!IsQueued(player, contest), "已经在排队了。");
    // Since the hero must be idle, he can't wait in two queues, though his lord may enter another
    // contest with another hero.
    SetState(IdleHero(player, hero), WaitingState(contest));
    auto& waiting = player.realm.Get<Queues>().waiting;
    waiting.push_back({contest, player.id, hero, isRegular});
    const auto entrants = static_cast<size_t>(std::ranges::count(waiting, contest, &Entrant::contest));
    // A full contest starts after a second. For ten places the first entrant sets 8 seconds, the
    // second to ninth set nothing, and the tenth sets 1.
    if (entrants >= PlacesIn(contest))
        ScheduleIn(player.realm, 1, WaitIsOver{contest});
    else if (entrants == 1)
        ScheduleIn(player.realm, secondsForOthers, WaitIsOver{contest});
}

void Dequeue(Player& player, WarState contest)
{
    auto& waiting = player.realm.Get<Queues>().waiting;
    const auto own = std::ranges::find_if(waiting, [&](const Entrant& one)
                                          { return one.lord == player.id && one.contest == contest; });
    // Leaving a queue one isn't in does nothing.
    if (own == waiting.end()) return;
    // If the hero no longer exists, the entry is still erased.
    if (auto* hero = FindHero(player.realm, {.lord = player.id, .hero = own->hero}))
        SetState(*hero, HeroState::InCityIdle);
    waiting.erase(own);
}
} // namespace Server
