/*
 * Keeps the battles of the realm running, from opening to result, and tracks which lords are
 * looking on. OpenBattle stores a Battle in the saved list and schedules its deadline; on each
 * beat FightAll raises BattleGoesOn, through which GoOn and Fight advance the Combat built from
 * that Battle, and Close ends it once there is a winner. A lord first passes Enter, which records
 * his Attendance, and then TakeCommand, which makes him a watcher of the Combat; only then does
 * WatchedBy find him. Combats live in scratch memory alone, so after a stop they are built anew
 * from the saved battles. Both ways to an end, Close and BreakOff, raise BattleEnded for whoever
 * opened the battle.
 */
#include "server/rules/battle/Referee.h"

#include "battle/entry/Opponents.h"
#include "config/tables/MapTables.h"
#include "protocol/C2G_RequestEnterBattleground.h"
#include "protocol/C2G_RequestQuitBalltefield.h"
#include "protocol/C2W_StartReadyBattle.h"
#include "protocol/F2C_InformPlayerBattlegroundEnd.h"
#include "protocol/F2C_InformPlayerEnterBattleground.h"
#include "server/rules/battle/Aftermath.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/world/Map.h"

// A battle from its invitations to its end, and how lords come and go meanwhile.

namespace Server
{
namespace
{
// The first is the wait after opening, the second what is left of it once nobody is awaited any
// more.
constexpr int64_t secondsToCome = 30, secondsToGetReady = 4;

// The saved side of the battles. Combat holds its own copy of its Battle, so a change made there
// has to be written back here, as TakeCommand does with the start.
struct Battles
{
    std::vector<Battle> running;
    MEMBERS(running)
};
// The deadline of one battle. It carries only the key, so Close can cancel it without knowing the
// time it was scheduled for.
struct BattleTimeIsUp
{
    int64_t key = 0;
    MEMBERS(key)
};

// Raised for a single battle, so that a failure in one stays apart from the others. GoOn answers
// it.
struct BattleGoesOn
{
    int64_t key = 0;
};
// Raised after a last BattleGoesOn when the time is up. BreakOff answers it, and finds nothing to
// do if the battle was closed properly.
struct BattleShouldBeOver
{
    int64_t key = 0;
};

/// The battle that a lord has entered, until he leaves it. It is saved, so that he is led out after a stop.
struct Attendance
{
    int64_t key = 0; // 0: none
    int32_t camp = 0;
    std::optional<F2C_InformPlayerBattlegroundEnd> end; // once it is over
    MEMBERS(key, camp, end)
};
// Lost at a stop, unlike Battles and Attendance.
struct Battlefields
{
    std::map<int64_t, Combat> combats; // by key
    std::set<int64_t> broken;          // one that has failed stands still until its time is up
};

// Only looks and does not build, in contrast to CombatOf.
Combat* FindCombat(Realm& realm, int64_t key)
{
    auto& combats = realm.Scratch<Battlefields>().combats;
    const auto found = combats.find(key);
    return found == combats.end() ? nullptr : &found->second;
}

// Builds the combat at the first call and gives the same one afterwards: try_emplace ignores its
// arguments when the key is there, so a later state of the Battle does not reach a combat that
// exists.
Combat& CombatOf(Realm& realm, const Battle& battle)
{
    return realm.Scratch<Battlefields>().combats.try_emplace(battle.key, realm, battle).first->second;
}

/// The battle in which that hero of his fights himself, and his army there.
std::pair<Battle*, const Army*> BattleOf(Player& player, int64_t hero)
{
    // The pointers lead into the running list, so they hold only until a battle is opened or
    // removed.
    for (Battle& battle : player.realm.Get<Battles>().running)
        for (const Army& army : battle.armies)
            if (army.lord == player.id && army.hero == hero && !army.isDouble) return {&battle, &army};
    return {};
}

/// The first army of his in the storm of that miracle.
std::pair<Battle*, const Army*> StormOf(Player& player, int32_t miracle)
{
    for (Battle& battle : player.realm.Get<Battles>().running)
        if (battle.type == WarState::AttackMiracle && battle.monId == miracle)
            if (const Army* army = FindIn(battle.armies, &Army::lord, player.id)) return {&battle, army};
    return {};
}

/// The first hero of a camp and his lord; none where only troops stand.
std::pair<Player*, const ZModel::HeroData*> LeaderOf(Realm& realm, const Battle& battle, int32_t camp)
{
    // A hero of the other camp doesn't stop the search; it goes on to the first army that fits on
    // both counts.
    for (const Army& army : battle.armies)
        if (const auto* hero = FindHero(realm, army); hero && army.camp == camp) return {realm.Find(army.lord), hero};
    return {};
}

/// How the client calls it for those of that camp.
WarState TypeFor(const Battle& battle, int32_t camp)
{
    // One type is stored for both sides, so only the defenders of a miracle, camp 2, have to be
    // renamed.
    return battle.type == WarState::AttackMiracle && camp == 2 ? WarState::DefenseMiracle : battle.type;
}

/// What a hero does there, as others read it.
HeroState StateIn(const Battle& battle, const Army& army)
{
    // Plunder is settled by the camp here, as TypeFor leaves its type alone. A type without a hero
    // state of its own leaves the hero in the state he had before, which is why stateBefore must
    // be set before this is called.
    if (battle.type == WarState::Plunder && army.camp == 2) return HeroState::DePlunder;
    return StateInBattle(TypeFor(battle, army.camp)).value_or(army.stateBefore);
}

/// One invitation shows, as its lord leads all of his heroes there.
void Invite(Player& player, const Battle& battle, const Army& army)
{
    const auto isInvited = [&](const Army& one) { return one.lord == player.id && !one.isDouble; };
    // The search can't come up empty: callers pass an army out of this very list, and no doubles.
    const bool isFirst = std::ranges::find_if(battle.armies, isInvited)->hero == army.hero;
    F2C_InformPlayerEnterBattleground notice{.heroId = army.hero,
                                             .battleType = static_cast<int32_t>(TypeFor(battle, army.camp)),
                                             .monId = battle.monId,
                                             .isHide = battle.isQuiet || !isFirst};
    // 3 - camp gives the other side: 3 - 1 = 2 and 3 - 2 = 1. If no hero leads there, the notice
    // goes out without one.
    if (const auto [lord, hero] = LeaderOf(player.realm, battle, 3 - army.camp); hero)
        notice.hero =
            ZModel::HeroShowData{.userName = lord->profile->userName,
                                 .proId = hero->proId,
                                 .name = hero->name,
                                 .totalHp = LeavesWounds(battle.type) ? hero->curHp : hero->totalHp,
                                 .totalMp = LeavesWounds(battle.type) ? hero->curMp : hero->totalMp,
                                 .morale = hero->morale,
                                 .soldiers = battle.isHeroesOnly ? decltype(hero->soldierList){} : hero->soldierList,
                                 .quality = hero->quality,
                                 .lv = hero->lv};
    player.Tell(notice);
}

// The watcher goes first, because WatchedBy needs the key that the next line clears. His armies
// stay in the battle and fight on.
void Leave(Player& player)
{
    if (Combat* combat = WatchedBy(player)) combat->watchers.erase(player.id);
    player.Get<Attendance>() = {};
}

void Enter(Player& player, const C2G_RequestEnterBattleground& request, G2C_RequestEnterBattleground& reply)
{
    // If something else answers the request, he is no longer on the field here, so his old
    // attendance ends.
    if (IsAnsweredElsewhere(player, request, reply)) return Leave(player);
    const auto [battle, army] =
        request.miracle != 0 ? StormOf(player, request.miracle) : BattleOf(player, request.heroId);
    // Must come before army is used: both pointers are null together.
    Require(battle != nullptr, request.miracle != 0 ? "您的部队现在没有在这里战斗。" : "战斗已经结束。");
    const Combat& combat = CombatOf(player.realm, *battle);
    const MapCell cell = Need(FindIn(combat.fighters, &Fighter::source, army->hero)).cell;
    // For a hero at x = 100 the client is told 109 in camp 1 and 97 in camp 2.
    const int32_t ahead = army->camp == 1 ? 9 : -3; // cells; the client looks three to the west of what it is told
    reply = {.proId = battle->map, .x = cell.x + ahead, .y = cell.y, .battleType = static_cast<int32_t>(battle->type)};
    // Each look is listed once, however many fighters share it.
    for (const Fighter& fighter : combat.fighters)
        if (!std::ranges::count(reply.preEffectIdList, fighter.looks)) reply.preEffectIdList.push_back(fighter.looks);
    // Leaves the former field before the new key is written; the other way round, he would stay a
    // watcher of the old combat and the new attendance would be wiped. He becomes a watcher of
    // this one only in TakeCommand.
    Leave(player);
    player.Get<Attendance>() = {battle->key, army->camp};
}

// The heading as seen from one camp, which stands first: a lord of camp 2 gets camp1 = 2 and camp2
// = 1, with his own numbers under own. It has to be made for each watcher by his camp.
W2C_StartReadyBattle Heading(Combat& combat, int32_t camp)
{
    const Battle& battle = combat.battle;
    W2C_StartReadyBattle heading{.start = battle.start,
                                 .end = battle.start + battle.seconds,
                                 .ownNum = combat.HeadsOf(camp),
                                 .otnNum = combat.HeadsOf(3 - camp),
                                 .camp1 = camp,
                                 .camp2 = 3 - camp,
                                 .myCamp = camp,
                                 .battleType = static_cast<int32_t>(battle.type),
                                 .monId = battle.monId,
                                 .key = battle.key};
    if (const auto [lord, hero] = LeaderOf(combat.realm, battle, camp); hero)
        std::tie(heading.ownName, heading.ownIcon, heading.ownQuality, heading.ownUserName) =
            std::tie(hero->name, hero->proId, hero->quality, lord->profile->userName);
    // Without an enemy hero, the name comes from the row that the battle type and monId point to.
    if (const auto [lord, hero] = LeaderOf(combat.realm, battle, 3 - camp); hero)
        std::tie(heading.otnName, heading.otnIcon, heading.otnQuality, heading.otnUserName) =
            std::tie(hero->name, hero->proId, hero->quality, lord->profile->userName);
    else
        heading.otnName = OpponentOf(battle.type, battle.monId).userName;
    return heading;
}

/// Nobody waits out the time to come once all who can come are there.
void StartEarly(Combat& combat)
{
    const auto isAwaited = [&](const Army& army)
    {
        // Lords who are offline, and those of whom only a likeness fights, hold nobody up.
        const Player* lord = combat.realm.Find(army.lord);
        return lord && lord->IsOnline() && !army.isDouble && !combat.watchers.contains(army.lord);
    };
    Battle& battle = combat.battle;
    // A start may only move forward in time, and not to less than four seconds from now. With a
    // start at 1030, the last arrival at 1010 moves it to 1014, while one at 1027 changes nothing,
    // as 1030 <= 1031.
    if (std::ranges::any_of(battle.armies, isAwaited) || battle.start <= Now() + secondsToGetReady) return;
    battle.start = Now() + secondsToGetReady;
    // The deadline counts from the start, so it has to be scheduled again: 1014 + 180 = 1194
    // instead of 1210.
    Schedule(combat.realm, battle.start + battle.seconds, BattleTimeIsUp{battle.key});
}

/// His scene stands. Of a battle that has ended meanwhile he is told the end, which leads him out again.
void TakeCommand(Player& player, const C2W_StartReadyBattle& request, W2C_StartReadyBattle& reply)
{
    if (IsAnsweredElsewhere(player, request, reply)) return;
    const Attendance& attendance = player.Get<Attendance>();
    Require(attendance.key != 0, "战斗已经结束。");
    player.realm.ReplyFirst();
    reply.key = attendance.key;
    if (attendance.end) return player.Tell(*attendance.end);

    Combat& combat = Need(FindCombat(player.realm, attendance.key));
    // Kept to see below whether StartEarly has moved the start.
    const int64_t start = combat.battle.start;
    // Before StartEarly, which would otherwise still be waiting for him.
    combat.watchers[player.id] = {attendance.camp};
    StartEarly(combat);
    Need(FindIn(player.realm.Get<Battles>().running, &Battle::key, attendance.key)) = combat.battle; // for after a stop
    reply = Heading(combat, attendance.camp);
    // The others already have a heading, and need a new one only if the start has changed.
    for (const auto& [lord, watcher] : combat.watchers)
        if (lord != player.id && combat.battle.start != start)
            player.realm.Find(lord)->Tell(Heading(combat, watcher.camp));
    // The fallen are left out, so his scene begins with those who stand.
    for (const Fighter& fighter : combat.fighters)
        if (fighter.IsUp()) combat.Announce(fighter, player);
    combat.TellFlags();
}

// Unlike Enter, this leaves his attendance untouched when the request was answered elsewhere.
void Quit(Player& player, const C2G_RequestQuitBalltefield& request, G2C_RequestQuitBalltefield& reply)
{
    if (!IsAnsweredElsewhere(player, request, reply)) Leave(player);
}

// He remains a watcher while he is away. The hit points of every fighter at this moment are noted
// with him, and on his return MendCut has the combat catch him up.
void NoteCut(Player& player, const LoggedOut&)
{
    if (Combat* combat = WatchedBy(player))
        for (const Fighter& fighter : combat->fighters)
            combat->watchers.at(player.id).hpWhenCut[fighter.id] = fighter.hp;
}

/// He may have been away when his heroes met the enemy.
void InviteAgain(Player& player)
{
    // Goes by army, so a lord with several heroes in a battle gets a notice for each; Invite hides
    // all but the first.
    for (const Battle& battle : player.realm.Get<Battles>().running)
        for (const Army& army : battle.armies)
            if (army.lord == player.id && army.hero != 0 && !army.isDouble) Invite(player, battle, army);
}

/// He has started the game anew.
void BeginAtHome(Player& player, const GameBegun&)
{
    // Without an attendance there is nothing to leave, and MendCut has already seen to the
    // invitations at the login.
    if (player.Get<Attendance>().key == 0) return;
    Leave(player);
    InviteAgain(player);
}

// Four cases: he was on no field and is invited again; his battle has ended and he is told so; he
// still watches and catches up; or his attendance has no watcher to match, and he is led out and
// invited afresh. The end is asked for before the combat, since Close has removed that by then.
void MendCut(Player& player, const LoggedIn&)
{
    const Attendance& attendance = player.Get<Attendance>();
    if (attendance.key == 0) return InviteAgain(player);
    if (attendance.end) return player.Tell(*attendance.end);
    if (Combat* combat = WatchedBy(player)) return combat->CatchUp(player);

    // His screen shows a fight from before a stop, or one whose units never reached him.
    Leave(player);
    player.Tell(G2C_RequestQuitBalltefield{});
    InviteAgain(player);
}

// Needs a combat that exists and has a winner. The extracted node keeps the combat alive to the
// end of this function, though nobody can find it any more.
void Close(Realm& realm, int64_t key)
{
    const auto held = realm.Scratch<Battlefields>().combats.extract(key);
    const Combat& combat = held.mapped();
    std::erase_if(realm.Get<Battles>().running, [key](const Battle& battle) { return battle.key == key; });
    Cancel(realm, BattleTimeIsUp{key});

    BattleEnded end{combat.battle, *combat.winner, combat.tallies, Disband(combat), {}};
    for (const Army& army : combat.battle.armies)
    {
        Player* lord = realm.Find(army.lord);
        // A lord with several armies is handled once, and one who has gone to another battle, or
        // never entered, gets no end.
        if (!lord || lord->Get<Attendance>().key != key || end.IsWatchedBy(army.lord)) continue;
        Attendance& attendance = lord->Get<Attendance>();
        attendance.end = {.battleType = static_cast<int32_t>(combat.battle.type),
                          .win = static_cast<int32_t>(end.OutcomeFor(attendance.camp)),
                          .key = key};
        end.watchers.push_back(army.lord);
        // A lord who has entered but whose scene doesn't stand yet gets the stored end from
        // TakeCommand instead.
        if (combat.watchers.contains(army.lord)) lord->Tell(*attendance.end);
    }
    // A feature that can't draw its consequences must not keep the heroes here, nor hold up everybody else's battles.
    RaiseApart(realm, end);
}

// Catches up to the present in one go, however long ago the last beat was. A draw counts as
// decided too: the test is whether there is a winner value, and 0 is one.
void Fight(Realm& realm, const Battle& battle)
{
    Combat& combat = CombatOf(realm, battle);
    combat.RunUntil(NowMilliseconds());
    if (combat.winner) Close(realm, battle.key);
}

void FightAll(Realm& realm, const Beat&)
{
    for (const Battle& battle : RunningBattles(realm)) RaiseApart(realm, BattleGoesOn{battle.key});
    // The beat stops with the last battle, so whoever adds one has to start it again, as
    // OpenBattle does.
    if (!RunningBattles(realm).empty()) realm.KeepBeating();
}

void GoOn(Realm& realm, const BattleGoesOn& of)
{
    auto& broken = realm.Scratch<Battlefields>().broken;
    const Battle* battle = FindIn(RunningBattles(realm), &Battle::key, of.key);
    // The key is put down as broken before the fight and taken out after it. If Fight throws, the
    // erase is not reached, and later beats pass this battle by.
    if (!battle || !broken.insert(of.key).second) return;
    // A copy, because Close removes the element that battle points to while Fight is still at
    // work.
    Fight(realm, Battle(*battle));
    broken.erase(of.key);
}

/// Also for one that was due while the server was down.
void FightToTheEnd(Realm& realm, const BattleTimeIsUp& due)
{
    // The order matters: the last round may still bring a regular result, and only a battle that
    // remains in the list after it is broken off.
    RaiseApart(realm, BattleGoesOn{due.key});
    RaiseApart(realm, BattleShouldBeOver{due.key});
}

/// One that can't be fought ends without a winner.
void BreakOff(Realm& realm, const BattleShouldBeOver& of)
{
    const Battle* found = FindIn(RunningBattles(realm), &Battle::key, of.key);
    if (!found) return;
    // Copied before the list is changed, as the event below still needs it.
    const Battle battle = *found;
    // Gives the heroes back the state noted in OpenBattle. Doubles are skipped, as theirs was
    // never changed.
    for (const Army& army : battle.armies)
        if (ZModel::HeroData* hero = FindHero(realm, army); hero && !army.isDouble) SetState(*hero, army.stateBefore);
    std::erase_if(realm.Get<Battles>().running, [&](const Battle& each) { return each.key == of.key; });
    // Winner 0 and one blank tally for each army, so that listeners can still go through tallies
    // by army.
    RaiseApart(realm, BattleEnded{battle, 0, std::vector<Tally>(battle.armies.size()), {}, {}});
}

// The beat isn't running after a start, and saved battles would stand still. With none to fight,
// FightAll lets it lapse again.
void Resume(Realm& realm, const Opened&) { realm.KeepBeating(); }

/// The field has room for so many.
void LeaveOutTheSmallest(Realm& realm, std::vector<Army>& armies, int32_t camp)
{
    constexpr int32_t mostInACamp = 30;
    const auto size = [&](const Army& army)
    {
        // The largest number keeps armies of the other camp from being picked as the smallest.
        if (army.camp != camp) return std::numeric_limits<int32_t>::max();
        const ZModel::HeroData* hero = FindHero(realm, army);
        return PeopleIn(hero ? hero->soldierList : army.troops);
    };
    // Of 33 armies the three with the fewest people go, one in each round; among equals the
    // earliest in the list goes first.
    while (std::ranges::count(armies, camp, &Army::camp) > mostInACamp)
        armies.erase(std::ranges::min_element(armies, {}, size));
}

const Rules kRules = {Enter,    TakeCommand, Quit,          BeginAtHome, NoteCut, MendCut,
                      FightAll, GoOn,        FightToTheEnd, BreakOff,    Resume};
} // namespace

// None between Enter and TakeCommand, so a lord can't give orders before his scene stands.
Combat* WatchedBy(Player& player)
{
    Combat* combat = FindCombat(player.realm, player.Get<Attendance>().key);
    return combat && combat->watchers.contains(player.id) ? combat : nullptr;
}

// Pointers into this list hold only until a battle is opened or removed.
const std::vector<Battle>& RunningBattles(Realm& realm) { return std::as_const(realm).Get<Battles>().running; }
bool IsInBattle(Player& player, int64_t hero) { return BattleOf(player, hero).first != nullptr; }

int64_t OpenBattle(Realm& realm, Battle battle)
{
    RowOf<Map_DataAsset>(battle.map);
    battle.key = realm.NewId();
    battle.start = Now() + secondsToCome;
    // Before the loop, so that heroes left out are neither invited nor put into a battle state.
    for (const int32_t camp : {1, 2}) LeaveOutTheSmallest(realm, battle.armies, camp);
    for (Army& army : battle.armies)
    {
        Require(army.camp == 1 || army.camp == 2);
        if (army.hero == 0 || army.isDouble) continue;
        Player& lord = Need(realm.Find(army.lord));
        Require(!IsInBattle(lord, army.hero), "1834");
        ZModel::HeroData& hero = HeroOf(lord, army.hero);
        // Noted first: StateIn may fall back on it, and SetState overwrites the original.
        army.stateBefore = HeroState{hero.state};
        SetState(hero, StateIn(battle, army));
        Invite(lord, battle, army);
    }
    Schedule(realm, battle.start + battle.seconds, BattleTimeIsUp{battle.key});
    realm.KeepBeating();
    // Last of all, since the battle is moved away here and its key is read from its new place.
    return realm.Get<Battles>().running.emplace_back(std::move(battle)).key;
}

// Belongs to no lord and no hero, so it gets no invitation and stands in the east.
Army ArmyOfRow(WarState type, int32_t monId)
{
    const auto opponent = OpponentOf(type, monId);
    return {.camp = 2, .troops = opponent.soldiers, .morale = opponent.morale};
}
} // namespace Server
