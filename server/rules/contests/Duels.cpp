/*
 * Takes a duel from the queue to its rewards. OpenDuel copies both heroes into a Duel of the realm
 * and schedules DuelGoesOn; GoOnWithDuel then strikes and schedules itself again until someone
 * falls or the time is up, and calls Reward. Lords enter, leave and return meanwhile: isWatching
 * says who gets the messages, and the blows go on without them. As the Duel is erased at its end,
 * EndedDuel keeps the result for a lord who was still in it.
 */
#include "engine/Random.h"
#include "protocol/C2F_ChallengeAdAddCount.h"
#include "protocol/C2F_ChallengeApply.h"
#include "protocol/C2F_ChallengeInfo.h"
#include "protocol/C2G_RequestEnterBattleground.h"
#include "protocol/C2G_RequestQuitBalltefield.h"
#include "protocol/C2M_EnterWarScene.h"
#include "protocol/C2W_StartReadyBattle.h"
#include "protocol/F2C_InformPlayerBuffDatas.h"
#include "protocol/F2C_InformPlayerChallengeEnd.h"
#include "protocol/F2C_InformPlayerEnterChallenge.h"
#include "protocol/HeroData.h"
#include "protocol/HeroShowData.h"
#include "protocol/M2C_Hero.h"
#include "server/rules/city/Territory.h"
#include "server/rules/contests/Duel.h"
#include "server/rules/contests/Queues.h"
#include "server/rules/contests/Rankings.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/shops/Videos.h"
#include "server/rules/world/Map.h"

// A duel from the sign-up to its end. Lords come and go by the requests of every battle.
namespace Server
{
namespace
{
constexpr int32_t duelsADay = 10, secondsToComeToDuel = 30, secondsOfStaging = 8;
constexpr auto duelType = static_cast<int32_t>(WarState::Challenge);

struct DuelRecord
{
    int32_t left = duelsADay, videos = 0; // today
    int32_t value = 0;

    MEMBERS(left, videos, value)
};

/// The duel that has ended while he was in it, until he leaves: his scene may still load, or his line be cut.
struct EndedDuel
{
    // Kept whole, since there is no Duel left to build it from.
    W2C_StartReadyBattle heading;
    std::optional<F2C_InformPlayerChallengeEnd> end;

    MEMBERS(heading, end)
};

void ShowDuels(Player& player, const C2F_ChallengeInfo&, F2C_ChallengeInfo& reply)
{
    reply = {.count = player.Get<DuelRecord>().left,
             .cardExData = {"八秒内报名的玩家会相遇，否则对手等级相近。",
                            "两位英雄轮流出手，六十秒内无人倒下则为平局。", "单挑中可以使用技能和随身的药品。",
                            "胜一场还得4点竞技点数，平局2点，败一场1点。"},
             .challengeValue = player.Get<DuelRecord>().value};
}

void ApplyForDuel(Player& player, const C2F_ChallengeApply& request, F2C_ChallengeApply& reply)
{
    Enqueue(player, WarState::Challenge, request.id);
    Spend(player.Get<DuelRecord>().left, 1, kNoAttempts);
    reply.id = request.id;
}

void AddDuel(Player& player, const C2F_ChallengeAdAddCount&, F2C_ChallengeAdAddCount&)
{
    // The count goes up inside the check: the fifth video of a day passes, the sixth is refused.
    Require(++player.Get<DuelRecord>().videos <= 5, kNoAttempts);
    RequireVideo(player);
    ++player.Get<DuelRecord>().left;
}

// What isn't named returns to its default, so 10 duels and no videos. The old value is read before
// the assignment overwrites it.
void RenewDuels(Player& player, const NewDay&) { player.Get<DuelRecord>() = {.value = player.Get<DuelRecord>().value}; }

Player& LordOf(Realm& realm, const Duellist& side) { return Need(realm.Find(side.army.lord)); }

ZModel::HeroShowData Presented(Realm& realm, const Duellist& side)
{
    const ZModel::HeroData& hero = side.hero;
    return {.userName = LordOf(realm, side).profile->userName,
            .proId = hero.proId,
            .name = hero.name,
            .totalHp = hero.totalHp,
            .totalMp = hero.totalMp,
            .quality = hero.quality,
            .lv = hero.lv};
}

// The side must be the element of duel.sides itself, not a copy, because FoeOf tells the two apart
// by address. Each lord sees his own hero as hero1; no invitation goes out for a double.
void InviteToDuel(Realm& realm, Duel& duel, const Duellist& side)
{
    if (!side.army.isDouble)
        LordOf(realm, side)
            .Tell(F2C_InformPlayerEnterChallenge{.heroId = side.hero.id,
                                                 .battleType = duelType,
                                                 .hero1 = Presented(realm, side),
                                                 .hero2 = Presented(realm, duel.FoeOf(side))});
}

void OpenDuel(Realm& realm, const Matched& match)
{
    if (match.contest != WarState::Challenge) return;
    // The random 0 or 1 decides who strikes first, since StrikeInTurn picks the side by whether
    // blows is even.
    Duel duel{.key = realm.NewId(), .start = Now() + secondsToComeToDuel, .blows = Random::Range(0, 2)};
    for (const Army& army : match.armies)
    {
        ZModel::HeroData& hero = Need(FindHero(realm, army));
        if (!army.isDouble) SetState(hero, HeroState::Challenge);
        // The hero is copied, so changes to him at home during the duel don't reach the fight.
        duel.sides.push_back({army, realm.NewId(), hero.totalHp, hero.totalMp, hero});
    }
    // Only once both sides are in, because each invitation shows the foe too.
    for (const Duellist& side : duel.sides) InviteToDuel(realm, duel, side);
    // Carries the key, not a pointer: the vector of duels may move its elements before the event
    // is due.
    Schedule(realm, duel.start + 1, DuelGoesOn{duel.key});
    realm.Get<Duels>().running.push_back(duel);
}

// ---- Lords come and go

void StopWatching(Player& player)
{
    if (Duellist* own = DuelWatchedBy(player).second) own->isWatching = false;
    player.Get<EndedDuel>() = {};
}

void EnterDuel(Player& player, const Offered<C2G_RequestEnterBattleground>& asked)
{
    // Comes first, because DuelWatchedBy returns the first side marked as watching and could go on
    // finding the old duel. It also applies when the hero asked for is in no duel, and the request
    // then stays unanswered.
    StopWatching(player);
    for (Duel& duel : player.realm.Get<Duels>().running)
        for (Duellist& side : duel.sides)
        {
            if (side.army.lord != player.id || side.army.hero != asked.request.heroId) continue;
            side.isWatching = asked.isAnswered = true;
            asked.reply = {.proId = 1, .battleType = duelType};
        }
}

W2C_StartReadyBattle HeadingOf(Realm& realm, const Duel& duel, const Duellist& own)
{
    // Both lords get the sides in the same order, unlike in InviteToDuel; myCamp tells each which
    // is his.
    const auto first = Presented(realm, duel.sides[0]), second = Presented(realm, duel.sides[1]);
    return {.start = duel.start,
            .end = duel.start + Duel::seconds,
            .ownName = first.name,
            .otnName = second.name,
            .ownIcon = first.proId,
            .otnIcon = second.proId,
            .camp1 = 1,
            .camp2 = 2,
            .myCamp = own.army.camp,
            .battleType = duelType,
            .key = duel.key,
            .ownQuality = first.quality,
            .otnQuality = second.quality,
            .ownUserName = first.userName,
            .otnUserName = second.userName};
}

/// Nobody waits out the time to come once both are there.
void ReadyForDuel(Player& player, const Offered<C2W_StartReadyBattle>& asked)
{
    Realm& realm = player.realm;
    // The duel may end while his scene loads. He still gets its heading, and AnnounceDuellists
    // then sends the result in place of the fighters.
    if (const EndedDuel& ended = player.Get<EndedDuel>(); ended.end)
    {
        asked.reply = ended.heading;
        asked.isAnswered = true;
    }
    const auto [duel, own] = DuelWatchedBy(player);
    if (!duel) return;
    const Duellist& foe = duel->FoeOf(*own);
    // With 25 seconds to go the wait drops to 8; with 5 to go nothing changes, so the start is
    // only brought forward. A double needn't be waited for.
    if ((foe.army.isDouble || foe.isWatching) && duel->start > Now() + secondsOfStaging)
    {
        duel->start = Now() + secondsOfStaging;
        Schedule(realm, duel->start + 1, DuelGoesOn{duel->key});
        // The foe was given the old start when he came, so he needs the new one.
        if (foe.isWatching) LordOf(realm, foe).Tell(HeadingOf(realm, *duel, foe));
    }
    asked.reply = HeadingOf(realm, *duel, *own);
    asked.isAnswered = true;
}

void AnnounceDuellists(Player& player, const C2M_EnterWarScene&, M2C_EnterWarScene&)
{
    if (const auto& end = player.Get<EndedDuel>().end) return player.Tell(*end);
    for (const Duellist& side : Need(DuelWatchedBy(player).first, "战斗已经结束。").sides)
    {
        const ZModel::HeroData& hero = side.hero;
        M2C_Hero entrance{.entityId = side.entity,
                          .uid = side.army.lord,
                          .proId = hero.proId,
                          .hp = side.hp,
                          .mp = side.mp,
                          .maxHp = hero.totalHp,
                          .maxMp = hero.totalMp,
                          .userName = LordOf(player.realm, side).profile->userName,
                          .name = hero.name,
                          .level = hero.lv,
                          .heroLongId = hero.id,
                          .warCamp = side.army.camp,
                          .battleType = duelType,
                          .strength = hero.attack};
        for (const Fighter::Skill& skill : SkillsOf(hero.skillIds)) entrance.skillInfos.push_back(skill.info);
        player.Tell(entrance);
        // He may have missed the notice of this wound, as Duel::Tell reaches only those who watch.
        if (side.wound.endTime > NowMilliseconds())
            player.Tell(F2C_InformPlayerBuffDatas{.entityId = side.entity, .buffList = {side.wound}});
    }
}

void MendCutDuel(Player& player, const LoggedIn&)
{
    // A result that is still kept goes out alone; otherwise he is invited again to each duel that
    // he isn't watching.
    if (const auto& end = player.Get<EndedDuel>().end) return player.Tell(*end);
    for (Duel& duel : player.realm.Get<Duels>().running)
        for (const Duellist& side : duel.sides)
            if (side.army.lord == player.id && !side.isWatching) InviteToDuel(player.realm, duel, side);
}

void QuitDuel(Player& player, const Offered<C2G_RequestQuitBalltefield>&) { StopWatching(player); }

/// He has started the game anew: he is at home, and may come again.
void BeginWithoutDuel(Player& player, const GameBegun&)
{
    // Looked up before StopWatching, after which DuelWatchedBy would no longer find it. The
    // pointers stay good, since no duel is added or erased in between.
    const auto [duel, own] = DuelWatchedBy(player);
    StopWatching(player);
    if (duel) InviteToDuel(player.realm, *duel, *own);
}

// ---- The fight and its end

void Reward(Realm& realm, const Duel& duel, const Duellist& side, EContestState outcome)
{
    const bool hasWon = outcome == EContestState::Win;
    Player& lord = LordOf(realm, side);
    // Stands ahead of the return below, so the victory of a double counts for its lord's week as
    // well.
    lord.Get<WeeklyWins>().duels += hasWon;
    // A win brings 4 shares: 200 experience before Studied, 20 challengeValue and 4 arena points.
    // A draw brings 100, 10 and 2, a defeat 50, 5 and 1.
    const int32_t share = hasWon ? 4 : outcome == EContestState::Dogfall ? 2 : 1;
    const F2C_InformPlayerChallengeEnd end{.win = static_cast<int32_t>(outcome),
                                           .exp = Studied(lord, Studies::Gain::Experience, 50 * share),
                                           .challengeValue = 5 * share};
    ZModel::HeroData* hero = FindHero(realm, side.army);
    if (!hero || side.army.isDouble) return;
    SetState(*hero, HeroState::InCityIdle);
    hero->exp += end.exp;
    lord.Get<DuelRecord>().value += end.challengeValue;
    ArenaPointsOf(lord) += share;
    // Must happen while the Duel exists, for HeadingOf reads it. A lord who isn't watching gets
    // only the message.
    if (side.isWatching) lord.Get<EndedDuel>() = {HeadingOf(realm, duel, side), end};
    lord.Tell(end);
}

void GoOnWithDuel(Realm& realm, const DuelGoesOn& due)
{
    using enum EContestState;
    auto& running = realm.Get<Duels>().running;
    Duel* found = FindIn(running, &Duel::key, due.key);
    if (!found) return;
    Duel& duel = *found;
    // The next blow falls when this one's time is over: 1400 milliseconds become 1.4 seconds, the
    // .0 keeping the fraction. If a skill fells someone in between, the duel ends here at the next
    // event.
    if (!duel.IsDecided() && Now() < duel.start + Duel::seconds)
        return ScheduleIn(realm, StrikeInTurn(realm, duel) / 1000.0, due);
    // Both standing when the time is up is a draw; otherwise whoever has health left has won.
    for (const Duellist& side : duel.sides)
        Reward(realm, duel, side, !duel.IsDecided() ? Dogfall : side.hp > 0 ? Win : Lose);
    // Comes last, since duel refers to the very element that is erased.
    std::erase_if(running, [&](const Duel& each) { return each.key == due.key; });
}

void FindDuellist(Player& player, const Missed& missed)
{
    // Only adds to isFound, so a hero already found elsewhere stays found.
    for (const Duel& duel : player.realm.Get<Duels>().running)
        missed.isFound |= duel.sides[0].army.hero == missed.hero || duel.sides[1].army.hero == missed.hero;
}

/// Those of a lord whose files were lost while the server was down.
void BreakOffDuels(Realm& realm, const Opened&)
{
    // LordOf demands that the lord exists, so a duel without one of its lords couldn't be
    // presented or rewarded.
    const auto isLost = [&](const Duellist& side) { return !realm.Find(side.army.lord); };
    const auto breakOff = [&](const Duel& duel)
    {
        if (std::ranges::none_of(duel.sides, isLost)) return false;
        // The hero who is left becomes idle again, without a reward and without his attempt back.
        for (const Duellist& side : duel.sides)
            if (auto* hero = FindHero(realm, side.army); hero && !side.army.isDouble)
                SetState(*hero, HeroState::InCityIdle);
        Cancel(realm, DuelGoesOn{duel.key});
        return true;
    };
    // breakOff frees heroes and cancels events while it decides, which works because erase_if asks
    // it exactly once for each duel.
    std::erase_if(realm.Get<Duels>().running, breakOff);
}

const Rules kDuelRules = {Lasting(ShowDuels), ApplyForDuel, AddDuel,           RenewDuels,  OpenDuel,
                          EnterDuel,          ReadyForDuel, AnnounceDuellists, QuitDuel,    BeginWithoutDuel,
                          MendCutDuel,        GoOnWithDuel, BreakOffDuels,     FindDuellist};
} // namespace

void Duel::Tell(Realm& realm, MessageRef message) const
{
    for (const Duellist& side : sides)
        if (side.isWatching) LordOf(realm, side).Tell(message);
}

std::pair<Duel*, Duellist*> DuelWatchedBy(Player& player)
{
    // The pointers lead into the realm's vector, so they hold only until a duel is added or
    // erased.
    for (Duel& duel : player.realm.Get<Duels>().running)
        for (Duellist& side : duel.sides)
            if (side.army.lord == player.id && side.isWatching) return {&duel, &side};
    return {};
}
} // namespace Server
