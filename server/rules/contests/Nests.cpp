/*
 * Keeps the rooms in which heroes of one or more lords fight a nest together, and the rest each
 * hero needs afterwards. A hero's state tells his step: MassNestBoss while he waits at the nest,
 * NestBossRoom once he has a seat. BeginWar, or FightAgain on its timer, asks Obstacle and then
 * calls Storm, which opens a battle with the room's id as its subject. EndWar finds the room by
 * that id, shares the spoils and schedules RoomHasRested, which keeps an automatic room fighting.
 * Rooms and rests lie in the realm, since they concern several lords at once.
 */
#include "common/ServerTime.h"
#include "config/tables/UnitTables.h"
#include "protocol/C2F_AddMestBossRoom.h"
#include "protocol/C2F_AutoSettingMestBoss.h"
#include "protocol/C2F_MestBossBackHeros.h"
#include "protocol/C2F_MestBossCreateRoom.h"
#include "protocol/C2F_MestBossRoomBeginWar.h"
#include "protocol/C2F_MestBossRoomHeros.h"
#include "protocol/C2F_MestBossRooms.h"
#include "protocol/C2F_MestBossRoomSceletAuto.h"
#include "protocol/C2F_NestBossHeroClearCD.h"
#include "protocol/C2F_QuitMestBossRoom.h"
#include "protocol/C2F_WildMonsterCount.h"
#include "protocol/F2C_MestBossHero.h"
#include "protocol/HeroData.h"
#include "protocol/MestBossRoomInfo.h"
#include "protocol/S2C_GetSLGEventDataMsg.h"
#include "server/rules/accounts/Password.h"
#include "server/rules/battle/Combat.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/city/Territory.h"
#include "server/rules/contests/Queues.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/social/Mail.h"
#include "server/rules/world/Map.h"

// Heroes march to a nest, gather there in rooms of three, and fight it together. Requests name the nest's row as `x`.
namespace Server
{
namespace
{
constexpr int32_t nestType = 3, restSeconds = 600;
constexpr size_t placesInARoom = 3;
constexpr const char* kIsFighting = "他们正在战斗，打完再来。";

struct NestRoom
{
    int64_t id = 0;
    int32_t nest = 0;
    std::string sealedPassword; // empty: open to all
    std::vector<Army> members;  // the first leads
    bool isAuto = false, isAtWar = false;

    // Needs at least one member. CreateRoom seats its founder before the room is listed, and
    // QuitRoom and ClearSeats remove a room once it is empty.
    int64_t Leader() const { return members.front().lord; }

    MEMBERS(id, nest, sealedPassword, members, isAuto, isAtWar)
};

struct NestRooms
{
    std::vector<NestRoom> rooms;
    // Holds the time at which the rest ends, not its length.
    std::map<int64_t, int64_t> restsUntil; // by hero

    MEMBERS(rooms, restsUntil)
};

// Carries the id and no pointer, because the room may be gone or have moved in the vector by the
// time this falls due.
struct RoomHasRested
{
    int64_t room = 0;

    MEMBERS(room)
};

std::vector<NestRoom>& AllRooms(Realm& realm) { return realm.Get<NestRooms>().rooms; }
NestRoom& RoomOf(Realm& realm, int64_t id)
{
    return Need(FindIn(AllRooms(realm), &NestRoom::id, id), "房间已经解散。");
}
bool Leads(const Player& player, const NestRoom& room) { return room.Leader() == player.id; }

// Drops all rests that have run out before it looks, so a rest that ends right now is over.
// Callers take 0 to mean that the hero is rested.
int64_t RestEnd(Realm& realm, int64_t hero)
{
    auto& rests = realm.Get<NestRooms>().restsUntil;
    std::erase_if(rests, [](const auto& rest) { return rest.second <= Now(); });
    return ValueIn(rests, hero);
}

/// The row of the nest at which he stands; 0 for none.
int32_t NestOf(const ZModel::HeroData& hero)
{
    const HeroState state{hero.state};
    // The position alone isn't enough: a hero in another state may be on the same spot without
    // taking part.
    if (state != HeroState::MassNestBoss && state != HeroState::NestBossRoom && state != HeroState::NestBoss) return 0;
    for (const MonsterProperty& row : MonsterAsset::Instance().ProList)
        if (row.type == nestType && std::ranges::equal(row.pos, std::array{hero.x, hero.y})) return row.ID32();
    return 0;
}

bool WaitsAt(const ZModel::HeroData& hero, int32_t nest)
{
    // Heroes in a room or in battle don't count as waiting, which keeps one hero from taking two
    // seats.
    return HeroState{hero.state} == HeroState::MassNestBoss && NestOf(hero) == nest;
}

ZModel::MestBossRoomInfo InfoOf(Player& lord, const ZModel::HeroData& hero)
{
    return {.name = hero.name,
            .playerName = lord.profile->userName,
            .nationId = lord.profile->nationId,
            .endCdTime = RestEnd(lord.realm, hero.id),
            .level = hero.lv,
            .uid = lord.id,
            .heroId = hero.id};
}

/// His lord's files can't be opened now.
bool IsOutOfReach(const Realm& realm, const Army& army)
{
    const Player* lord = realm.Find(army.lord);
    // A lord whom the realm doesn't know at all gives false here. ClearSeats relies on that to
    // remove his heroes instead of waiting for him.
    return lord && !lord->IsInReach();
}

// Needs every member's lord and hero to be found; ShowRooms leaves out rooms with a lord out of
// reach before it calls this. The order of the seats is kept, so the first entry is the captain.
std::vector<ZModel::MestBossRoomInfo> MembersOf(Realm& realm, const NestRoom& room)
{
    std::vector<ZModel::MestBossRoomInfo> members;
    for (const Army& army : room.members)
        members.push_back(InfoOf(Need(realm.Find(army.lord)), Need(FindHero(realm, army))));
    members.front().isCaptain = true;
    return members;
}

// ---- Coming and going

/// The list of nests asks for the hunts.
void MarkNests(Player& player, const Asking& asking)
{
    // Compares addresses, as each kind of request has a single Type object.
    if (&asking.request != &C2F_WildMonsterCount::Type) return;
    F2C_MestBossHero marks;
    for (const ZModel::HeroData& hero : player.Get<Heroes>().heroes)
        if (const int32_t nest = NestOf(hero)) marks.proids.push_back(nest);
    player.Tell(marks);
}

void ReachNest(Player&, const Arrived& at)
{
    if (at.type == MarchType::MassNestBoss) SetState(at.hero, HeroState::MassNestBoss);
}

void ShowWaiting(Player& player, const C2F_MestBossBackHeros& request, F2C_MestBossBackHeros& reply)
{
    for (const ZModel::HeroData& hero : player.Get<Heroes>().heroes)
        if (WaitsAt(hero, request.x)) reply.items.push_back(InfoOf(player, hero));
}

// ---- Rooms

/// The first of his heroes who waits at the nest.
void TakeSeat(Player& player, NestRoom& room)
{
    auto& heroes = player.Get<Heroes>().heroes;
    const auto hero = std::ranges::find_if(heroes, [&](const auto& each) { return WaitsAt(each, room.nest); });
    Require(hero != heroes.end(), "请先派英雄到巢穴集结。");
    SetState(*hero, HeroState::NestBossRoom);
    room.members.push_back({.lord = player.id, .hero = hero->id});
}

void ShowRooms(Player& player, const C2F_MestBossRooms& request, F2C_MestBossRooms& reply)
{
    for (const NestRoom& room : AllRooms(player.realm))
    {
        const auto isMissed = [&](const Army& army) { return IsOutOfReach(player.realm, army); };
        // One member out of reach hides the whole room from the list, since his hero couldn't be
        // described.
        if (room.nest != request.x || std::ranges::any_of(room.members, isMissed)) continue;
        const auto captain = MembersOf(player.realm, room).front();
        reply.items.push_back({.roomId = room.id,
                               .captainName = captain.name,
                               .playerName = captain.playerName,
                               .isWar = room.isAtWar,
                               .count = static_cast<int32_t>(room.members.size()),
                               .isCaptain = Leads(player, room),
                               .isHaveMe = FindIn(room.members, &Army::lord, player.id) != nullptr,
                               .isPassword = !room.sealedPassword.empty()});
    }
}

void ShowRoom(Player& player, const C2F_MestBossRoomHeros& request, F2C_MestBossRoomHeros& reply)
{
    const NestRoom& room = RoomOf(player.realm, request.roomId);
    const auto members = MembersOf(player.realm, room);
    reply = {room.id, members[0].playerName, members[0].uid, !room.sealedPassword.empty(), members, room.isAuto};
}

void CreateRoom(Player& player, const C2F_MestBossCreateRoom& request, F2C_MestBossCreateRoom&)
{
    Require(RowOf<MonsterAsset>(request.x).type == nestType);
    NestRoom room{.id = player.realm.NewId(), .nest = request.x};
    // Taken while the room is still a local value: without a waiting hero the request is refused
    // before an empty room can get into the list.
    TakeSeat(player, room);
    if (!request.password.empty()) room.sealedPassword = Password::Seal(player.realm, request.password);
    AllRooms(player.realm).push_back(room);
}

void JoinRoom(Player& player, const C2F_AddMestBossRoom& request, F2C_AddMestBossRoom&)
{
    NestRoom& room = RoomOf(player.realm, request.roomId);
    Require(!room.isAtWar, kIsFighting);
    // The limit counts heroes, not lords, so one lord may fill several seats.
    Require(room.members.size() < placesInARoom, "1904");
    Require(room.sealedPassword.empty() || Password::Fits(player.realm, request.password, room.sealedPassword),
            "房间密码错误。");
    TakeSeat(player, room);
}

/// Without a hero's id all of his own leave. Then the next one leads, and sees who is left before they fight on.
void QuitRoom(Player& player, const C2F_QuitMestBossRoom& request, F2C_QuitMestBossRoom&)
{
    NestRoom& room = RoomOf(player.realm, request.roomId);
    // Noted before the seats are cleared, to tell afterwards whether the lead has passed on.
    const int64_t leader = room.Leader();
    // Decides and acts in one go: erase_if asks it once for each seat, and a hero who leaves is
    // set back to waiting at that moment. The leader may name another lord's hero to put him out;
    // everyone else reaches just his own.
    const auto leaves = [&](const Army& army)
    {
        const bool isOwn = army.lord == player.id;
        if (!isOwn && leader != player.id) return false;
        if (request.heroId == 0 ? !isOwn : army.hero != request.heroId) return false;
        ZModel::HeroData& hero = Need(FindHero(player.realm, army));
        SetState(hero, HeroState::MassNestBoss);
        if (!isOwn) Inform(Need(player.realm.Find(army.lord)), "巢穴", Filled("{0}被请出了房间。", {hero.name}));
        return true;
    };
    // Must precede the erasing, which changes the heroes' states as it runs and would pull them
    // out of a battle.
    Require(!room.isAtWar, kIsFighting);
    // If nobody matched, the request is refused instead of passing silently.
    Require(std::erase_if(room.members, leaves) > 0);
    // Whoever is left has to be sent to fight again by a leader's decision, even if the leader
    // himself has stayed.
    room.isAuto = false;
    if (room.members.empty())
        std::erase_if(AllRooms(player.realm), [&](const NestRoom& each) { return each.id == request.roomId; });
    else if (room.Leader() != leader)
        Inform(Need(player.realm.Find(room.Leader())), "巢穴", "房主离开了，现在由你带领巢穴的房间。");
}

/// Of heroes whose files were lost while the server was down: who is next leads then. And of all whose battle was in a
/// lost file, or whose nest the tables have lost, where no window leads any more.
void ClearSeats(Realm& realm, const Opened&)
{
    for (NestRoom& room : AllRooms(realm))
    {
        const bool isLost = !MonsterAsset::Instance().Find(room.nest) ||
                            (room.isAtWar && !FindIn(RunningBattles(realm), &Battle::subject, room.id));
        const auto leaves = [&](const Army& army)
        {
            // His hero can't be looked up now, so the seat is kept rather than taken for lost.
            if (IsOutOfReach(realm, army)) return false;
            ZModel::HeroData* hero = FindHero(realm, army);
            // Back to waiting at the nest, from where he can be seated again.
            if (hero && isLost) SetState(*hero, HeroState::MassNestBoss);
            return !hero || isLost;
        };
        std::erase_if(room.members, leaves);
    }
    std::erase_if(AllRooms(realm), [](const NestRoom& room) { return room.members.empty(); });
}

void FindInRoom(Player& player, const Missed& missed)
{
    // A seat is enough to account for a missed hero, whether or not his room is at war.
    for (const NestRoom& room : AllRooms(player.realm))
        missed.isFound |= FindIn(room.members, &Army::hero, missed.hero) != nullptr;
}

// ---- The fight

/// Why they can't fight now; empty when they can.
std::string Obstacle(Realm& realm, const NestRoom& room)
{
    std::map<int64_t, int32_t> hunts; // by lord: each of his heroes takes one
    for (const Army& army : room.members)
    {
        const Player& lord = Need(realm.Find(army.lord));
        if (const int64_t end = RestEnd(realm, army.hero))
            return Filled("{0}的英雄还要休整{1}。",
                          {lord.profile->userName, ZCommonFunction::GetTimeString(end - Now(), 3)});
        // Counts up before comparing: a lord with one hunt left and two heroes in the room passes
        // with the first and fails at the second, as 2 > 1.
        if (++hunts[lord.id] > HuntsLeft(lord)) return Filled("{0}今天的次数已用完。", {lord.profile->userName});
    }
    return {};
}

/// The lord of a hero who has lost half of his health; none when all are well.
Player* LordOfWounded(Realm& realm, const NestRoom& room)
{
    for (const Army& army : room.members)
        if (const ZModel::HeroData& hero = Need(FindHero(realm, army)); 2 * hero.curHp < hero.totalHp)
            return realm.Find(army.lord);
    return nullptr;
}

// Expects that Obstacle has found nothing, for it takes the hunts without asking again. They are
// taken once for each hero at the start, so a defeat costs them too.
void Storm(Realm& realm, NestRoom& room)
{
    for (const Army& army : room.members) TakeHunt(Need(realm.Find(army.lord)));
    room.isAtWar = true;
    // The battle gets its own copy of the members, and the room's id by which EndWar finds its way
    // back.
    Battle battle{.type = WarState::NestBoss, .monId = room.nest, .armies = room.members, .subject = room.id};
    // Added after the copy, so that the nest's army doesn't become a member of the room.
    battle.armies.push_back(ArmyOfRow(battle.type, room.nest));
    OpenBattle(realm, std::move(battle));
}

void BeginWar(Player& player, const C2F_MestBossRoomBeginWar& request, F2C_MestBossRoomBeginWar&)
{
    NestRoom& room = RoomOf(player.realm, request.roomId);
    Require(Leads(player, room) && !room.isAtWar);
    // The count is how many the leader believes are there. If he saw 3 and 2 are left, he is
    // refused; if another has joined, the fight goes ahead.
    Require(std::cmp_greater_equal(room.members.size(), request.count), "同伴刚离开了房间，请看清还有谁在，再开战。");
    if (const std::string obstacle = Obstacle(player.realm, room); !obstacle.empty()) Refuse(obstacle);
    Storm(player.realm, room);
}

void ShareSpoils(Realm& realm, NestRoom& room, const BattleEnded& end)
{
    const MonsterProperty& nest = RowOf<MonsterAsset>(room.nest);
    // A copy to be filled in, as the ended battle is read-only here.
    S2C_GetSLGEventDataMsg fight = end.details;
    for (ZModel::SLGHeroData& entry : fight.heroDatas)
    {
        Player& lord = Need(realm.Find(entry.uid));
        // The lord's studies are applied to the nest's base experience; a defeat gives 0, which
        // also stands in the report.
        entry.exp = end.winner == 1 ? Studied(lord, Studies::Gain::Experience, nest.exp_award.at(0)) : 0;
        ZModel::HeroData& hero = HeroOf(lord, entry.heroId);
        hero.exp += entry.exp;
    }
    // Made after the loop above, so that each copy already holds the experience of all heroes in
    // the fight.
    std::map<int64_t, S2C_GetSLGEventDataMsg> reports; // by lord: one for all of his heroes
    for (const Army& army : room.members)
    {
        Player& lord = Need(realm.Find(army.lord));
        // The fight is copied at a lord's first hero; his second one finds that report and adds
        // his loot to it.
        S2C_GetSLGEventDataMsg& report = reports.try_emplace(lord.id, fight).first->second;
        if (end.winner == 1) Loot(lord, nest, report, army.hero);
        // Both victory and defeat call for a rest.
        realm.Get<NestRooms>().restsUntil[army.hero] = Now() + restSeconds;
    }
    // Sent in a loop of its own, when the loot of all of a lord's heroes is in.
    for (const auto& [lord, report] : reports)
        Report(Need(realm.Find(lord)), EventState::NestBoss, end.OutcomeFor(1), nest.name, report,
               end.IsWatchedBy(lord));
}

void EndWar(Realm& realm, const BattleEnded& end)
{
    NestRoom* room = FindIn(AllRooms(realm), &NestRoom::id, end.battle.subject);
    // The subject of another kind of battle may be something other than a room, so the type has to
    // match as well.
    if (end.battle.type != WarState::NestBoss || !room) return;
    room->isAtWar = false;
    room->isAuto = room->isAuto && end.winner == 1; // a beaten room waits for its leader
    ShareSpoils(realm, *room, end);
    if (Player* wounded = room->isAuto ? LordOfWounded(realm, *room) : nullptr)
        for (Player* lord : std::set<Player*>{wounded, realm.Find(room->Leader())})
            Inform(*lord, "巢穴", Filled("{0}的英雄受了重伤，疗伤后才会继续攻打巢穴。", {wounded->profile->userName}));
    // Scheduled for rooms that aren't automatic too, as the leader may switch that on in the
    // meantime. The heroes' rests were set just before with the same length, so they are over when
    // this falls due.
    Schedule(realm, Now() + restSeconds, RoomHasRested{room->id});
}

/// A room that goes on by itself waits for its wounded.
void FightAgain(Realm& realm, const RoomHasRested& due)
{
    NestRoom* room = FindIn(AllRooms(realm), &NestRoom::id, due.room);
    // Several of these may be pending for one room, because SetAutoFight adds its own. The first
    // to succeed sets isAtWar, and one that comes during the fight ends here.
    if (!room || !room->isAuto || room->isAtWar) return;
    // Asks again every 60 seconds until the wounded are healed, the rests are over and hunts are
    // left. Switching the room off ends the chain.
    if (LordOfWounded(realm, *room) || !Obstacle(realm, *room).empty()) return ScheduleIn(realm, 60, due);
    Storm(realm, *room);
}

void EndRest(Player& player, const C2F_NestBossHeroClearCD& request, F2C_NestBossHeroClearCD&)
{
    const auto isLed = [&](const NestRoom& room)
    { return Leads(player, room) && FindIn(room.members, &Army::hero, request.heroId); };
    // A leader may also pay for the rest of another lord's hero in a room he leads.
    Require(FindHero(player.realm, {.lord = player.id, .hero = request.heroId}) ||
                std::ranges::any_of(AllRooms(player.realm), isLed),
            "1831");
    // Comes before the charge, so no item is used on a hero who is already rested.
    Require(RestEnd(player.realm, request.heroId) != 0, "英雄不需要休整。");
    ChargeAnyOfKind(player, ItemKind::Recovery);
    player.realm.Get<NestRooms>().restsUntil.erase(request.heroId);
}

void ShowLedRooms(Player& player, const C2F_AutoSettingMestBoss&, F2C_AutoSettingMestBoss& reply)
{
    for (const NestRoom& room : AllRooms(player.realm))
        if (const auto* nest = MonsterAsset::Instance().Find(room.nest); nest && Leads(player, room))
            reply.items.push_back({room.id, nest->name, nest->level, room.isAuto, room.nest, room.nest});
}

void SetAutoFight(Player& player, const C2F_MestBossRoomSceletAuto& request, F2C_MestBossRoomSceletAuto& reply)
{
    NestRoom& room = RoomOf(player.realm, request.roomId);
    Require(Leads(player, room));
    reply.isAuto = room.isAuto = request.isAuto;
    // Scheduled when switching off as well, where FightAgain simply drops it. If the room is at
    // war, it is dropped too, and EndWar schedules the next try.
    ScheduleIn(player.realm, 60, RoomHasRested{room.id});
}

const Rules kNestRules = {MarkNests,
                          ReachNest,
                          FindInRoom,
                          Lasting(ShowWaiting),
                          Lasting(ShowRooms),
                          Lasting(ShowRoom),
                          CreateRoom,
                          JoinRoom,
                          QuitRoom,
                          BeginWar,
                          EndWar,
                          FightAgain,
                          EndRest,
                          Lasting(ShowLedRooms),
                          SetAutoFight,
                          ClearSeats};
} // namespace
} // namespace Server
