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
#include "protocol/F2C_AddMestBossRoom.h"
#include "protocol/F2C_AutoSettingMestBoss.h"
#include "protocol/F2C_MestBossBackHeros.h"
#include "protocol/F2C_MestBossCreateRoom.h"
#include "protocol/F2C_MestBossHero.h"
#include "protocol/F2C_MestBossRoomBeginWar.h"
#include "protocol/F2C_MestBossRoomHeros.h"
#include "protocol/F2C_MestBossRooms.h"
#include "protocol/F2C_MestBossRoomSceletAuto.h"
#include "protocol/F2C_NestBossHeroClearCD.h"
#include "protocol/F2C_QuitMestBossRoom.h"
#include "protocol/F2C_WildMonsterCount.h"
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

struct NestRoom
{
    int64_t id = 0;
    int32_t nest = 0;
    std::string sealedPassword;                        // empty: open to all
    std::vector<Army> members;                         // the first leads
    std::map<int64_t, int32_t> soldiers;               // with which each hero has come
    std::map<int64_t, int64_t> sentOut;                // lords, and until when they can't come again
    std::map<int64_t, std::map<int64_t, int32_t>> met; // by companion: the heroes whom he has joined, their soldiers
    bool isAuto = false, isAtWar = false;

    int64_t Leader() const { return members.front().lord; }

    MEMBERS(id, nest, sealedPassword, members, soldiers, sentOut, met, isAuto, isAtWar)
};

struct NestRooms
{
    std::vector<NestRoom> rooms;
    std::map<int64_t, int64_t> restsUntil; // by hero

    MEMBERS(rooms, restsUntil)
};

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
std::vector<Army> CompanionsIn(const NestRoom& room)
{
    std::vector<Army> others = room.members;
    std::erase_if(others, [&](const Army& army) { return army.lord == room.Leader(); });
    return others;
}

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
    if (state != HeroState::MassNestBoss && state != HeroState::NestBossRoom && state != HeroState::NestBoss) return 0;
    for (const MonsterProperty& row : MonsterAsset::Instance().ProList)
        if (row.type == nestType && std::ranges::equal(row.pos, std::array{hero.x, hero.y})) return row.ID32();
    return 0;
}

bool WaitsAt(const ZModel::HeroData& hero, int32_t nest)
{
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
            .heroId = hero.id,
            .soldiers = HeadsIn(hero.soldierList)};
}

/// His lord's files can't be opened now.
bool IsOutOfReach(const Realm& realm, const Army& army)
{
    const Player* lord = realm.Find(army.lord);
    return lord && !lord->IsInReach();
}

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

/// His own soldiers there, or those of others.
int64_t SoldiersIn(Realm& realm, const NestRoom& room, int64_t lord, bool isOwn)
{
    int64_t soldiers = 0;
    for (const Army& army : room.members)
        if ((army.lord == lord) == isOwn) soldiers += HeadsIn(Need(FindHero(realm, army)).soldierList);
    return soldiers;
}

/// A tenth of the army that he has seen may be missing.
bool IsDeserted(int64_t seen, int64_t stillThere, int64_t own)
{
    return seen > stillThere && 10 * (seen - stillThere) >= seen + own;
}

/// Some may have gone while he made up his mind, so he names how many soldiers of others he has seen.
void Agree(Realm& realm, const NestRoom& room, int64_t lord, int64_t seen)
{
    Require(!IsDeserted(seen, SoldiersIn(realm, room, lord, false), SoldiersIn(realm, room, lord, true)),
            "房间里刚走了不少士兵，请看清还有谁在。");
}

void RecountTroops(Player& player, const Regrouped& change)
{
    for (NestRoom& room : AllRooms(player.realm))
        if (FindIn(room.members, &Army::hero, change.hero.id))
            room.soldiers[change.hero.id] = HeadsIn(change.hero.soldierList);
}

/// The first of his heroes who waits at the nest.
void TakeSeat(Player& player, NestRoom& room)
{
    auto& heroes = player.Get<Heroes>().heroes;
    const auto hero = std::ranges::find_if(heroes, [&](const auto& each) { return WaitsAt(each, room.nest); });
    Require(hero != heroes.end(), "请先派英雄到巢穴集结。");
    SetState(*hero, HeroState::NestBossRoom);
    room.members.push_back({.lord = player.id, .hero = hero->id});
    room.soldiers[hero->id] = HeadsIn(hero->soldierList);
}

void ShowRooms(Player& player, const C2F_MestBossRooms& request, F2C_MestBossRooms& reply)
{
    for (const NestRoom& room : AllRooms(player.realm))
    {
        const auto isMissed = [&](const Army& army) { return IsOutOfReach(player.realm, army); };
        if (room.nest != request.x || std::ranges::any_of(room.members, isMissed)) continue;
        const auto members = MembersOf(player.realm, room);
        reply.items.push_back({.roomId = room.id,
                               .captainName = members[0].name,
                               .playerName = members[0].playerName,
                               .isWar = room.isAtWar,
                               .count = static_cast<int32_t>(room.members.size()),
                               .isCaptain = Leads(player, room),
                               .isHaveMe = FindIn(room.members, &Army::lord, player.id) != nullptr,
                               .isPassword = !room.sealedPassword.empty(),
                               .members = members});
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
    TakeSeat(player, room);
    if (!request.password.empty()) room.sealedPassword = Password::Seal(player, request.password);
    AllRooms(player.realm).push_back(room);
}

void JoinRoom(Player& player, const C2F_AddMestBossRoom& request, F2C_AddMestBossRoom&)
{
    NestRoom& room = RoomOf(player.realm, request.roomId);
    Require(ValueIn(room.sentOut, player.id) <= Now(), "你暂时不能再进这个房间，去别的房间吧。");
    Require(!room.isAtWar, "战斗中");
    Require(!room.isAuto || Leads(player, room), "这个房间自动连续开战，只带房主自己的英雄。");
    Require(room.members.size() < placesInARoom, "1904");
    Require(room.sealedPassword.empty() || Password::Fits(player, request.password, room.sealedPassword),
            "房间密码错误。");
    Agree(player.realm, room, player.id, request.soldiers);
    auto& met = room.met[player.id] = {};
    for (const Army& army : room.members)
        if (army.lord != player.id) met[army.hero] = HeadsIn(Need(FindHero(player.realm, army)).soldierList);
    TakeSeat(player, room);
}

/// Without a hero's id all of his own leave. The room ends when its leader leaves it.
void QuitRoom(Player& player, const C2F_QuitMestBossRoom& request, F2C_QuitMestBossRoom&)
{
    constexpr int64_t peace = 60; // seconds: a wounded hero who came back at once would put off the fight for ever
    NestRoom& room = RoomOf(player.realm, request.roomId);
    const bool isLeader = Leads(player, room);
    const auto isNamed = [&](const Army& army)
    {
        if (request.heroId == 0) return army.lord == player.id;
        return army.hero == request.heroId && (isLeader || army.lord == player.id);
    };
    Require(!room.isAtWar, "战斗中");
    Require(std::ranges::any_of(room.members, isNamed));
    const auto stays = [&](const Army& army) { return army.lord == player.id && !isNamed(army); };
    const bool isDisbanded = isLeader && std::ranges::none_of(room.members, stays);
    for (const Army& army : room.members)
    {
        if (!isDisbanded && !isNamed(army)) continue;
        ZModel::HeroData& hero = Need(FindHero(player.realm, army));
        SetState(hero, HeroState::MassNestBoss);
        if (army.lord == player.id) continue;
        room.sentOut[army.lord] = Now() + peace;
        Inform(Need(player.realm.Find(army.lord)), "巢穴",
               Filled(isDisbanded ? "{0}所在的房间已经解散。" : "{0}被请出了房间。", {hero.name}));
    }
    std::erase_if(room.members, isNamed);
    if (isLeader) // he still is, while he has another hero there
        std::ranges::stable_partition(room.members, [&](const Army& army) { return army.lord == player.id; });
    if (isDisbanded)
        std::erase_if(AllRooms(player.realm), [&](const NestRoom& each) { return each.id == request.roomId; });
}

/// Of heroes whose files were lost while the server was down: who is next leads then. And at a nest that the tables
/// have lost, where no window leads any more.
void ClearSeats(Realm& realm, const Opened&)
{
    for (NestRoom& room : AllRooms(realm))
    {
        const bool isLost = !MonsterAsset::Instance().Find(room.nest);
        const auto leaves = [&](const Army& army)
        {
            if (IsOutOfReach(realm, army)) return false;
            ZModel::HeroData* hero = FindHero(realm, army);
            if (hero && isLost) SetState(*hero, HeroState::MassNestBoss);
            return !hero || isLost;
        };
        std::erase_if(room.members, leaves);
    }
    std::erase_if(AllRooms(realm), [](const NestRoom& room) { return room.members.empty(); });
}

// ---- The fight

/// He has lost half of his health, or of the soldiers with whom he has come.
bool IsWorn(Realm& realm, const NestRoom& room, const Army& army)
{
    const ZModel::HeroData& hero = Need(FindHero(realm, army));
    return 2 * hero.curHp < hero.totalHp || HeadsIn(hero.soldierList) < ValueIn(room.soldiers, hero.id) / 2;
}

/// Too many of those whom the companion has joined are gone. Others in their place may be worse, so they don't count.
bool IsLeftAlone(Realm& realm, const NestRoom& room, int64_t companion)
{
    int64_t seen = 0, stillThere = 0;
    for (const auto& [hero, soldiers] : ValueIn(room.met, companion))
    {
        seen += soldiers;
        if (const Army* army = FindIn(room.members, &Army::hero, hero))
            stillThere += HeadsIn(Need(FindHero(realm, *army)).soldierList);
    }
    return IsDeserted(seen, stillThere, SoldiersIn(realm, room, companion, true));
}

/// Why he can't go along now; none when he can. Another's troops aren't the leader's to lose, nor to be left to fight
/// alone when he has taken his own away.
const char* Objection(Realm& realm, const NestRoom& room, const Army& army)
{
    const bool isLeaders = army.lord == room.Leader();
    const auto isHis = [&](const Army& other) { return other.lord == army.lord; };
    const auto place = std::ranges::find(room.members, army.hero, &Army::hero); // each of his heroes takes a hunt
    if (RestEnd(realm, army.hero) != 0) return "还有英雄在休整。";
    if (IsWorn(realm, room, army) && (room.isAuto || !std::ranges::all_of(room.members, isHis)))
        return isLeaders ? "您的英雄受了重伤或士兵折损过半，要先恢复。" : "同伴的英雄受了重伤，先请他离开或疗伤。";
    if (!isLeaders &&
        4 * SoldiersIn(realm, room, room.Leader(), true) < HeadsIn(Need(FindHero(realm, army)).soldierList))
        return "您的士兵不到同伴的四分之一：多带一些，或请他来当房主。";
    if (!isLeaders && IsLeftAlone(realm, room, army.lord))
        return "同伴加入以后，房间里走了不少士兵。请他离开，看清了再加入。";
    if (HuntsLeft(Need(realm.Find(army.lord))) <= std::count_if(room.members.begin(), place, isHis))
        return "巢穴房间里有人今天的次数已用完。";
    return nullptr;
}

void Storm(Realm& realm, NestRoom& room)
{
    for (const Army& army : room.members) TakeHunt(Need(realm.Find(army.lord)));
    room.isAtWar = true;
    Battle battle{.type = WarState::NestBoss, .monId = room.nest, .armies = room.members, .subject = room.id};
    battle.armies.push_back(ArmyOfRow(battle.type, room.nest));
    OpenBattle(realm, std::move(battle));
}

void BeginWar(Player& player, const C2F_MestBossRoomBeginWar& request, F2C_MestBossRoomBeginWar&)
{
    NestRoom& room = RoomOf(player.realm, request.roomId);
    Require(Leads(player, room) && !room.isAtWar);
    // No wait instead: somebody who came and went all the time would keep him from it for ever.
    const auto isThere = [&](int64_t hero) { return FindIn(room.members, &Army::hero, hero) != nullptr; };
    Require(std::ranges::all_of(request.heroes, isThere), "同伴刚离开了房间，请看清还有谁在，再开战。");
    Agree(player.realm, room, player.id, request.soldiers);
    for (const Army& army : room.members)
        if (const char* objection = Objection(player.realm, room, army)) Refuse(objection);
    Storm(player.realm, room);
}

void LeaveBehind(Realm& realm, NestRoom& room, const std::vector<Army>& armies, const char* news)
{
    for (const Army& army : armies)
    {
        ZModel::HeroData& hero = Need(FindHero(realm, army));
        SetState(hero, HeroState::MassNestBoss);
        Inform(Need(realm.Find(army.lord)), "巢穴", Filled(news, {hero.name}));
        std::erase_if(room.members, [&](const Army& each) { return each.hero == army.hero; });
    }
}

void ShareSpoils(Realm& realm, NestRoom& room, const BattleEnded& end)
{
    const MonsterProperty& nest = RowOf<MonsterAsset>(room.nest);
    S2C_GetSLGEventDataMsg fight = end.details;
    for (ZModel::SLGHeroData& entry : fight.heroDatas)
    {
        Player& lord = Need(realm.Find(entry.uid));
        entry.exp = end.winner == 1 ? Studied(lord, Studies::Gain::Experience, nest.exp_award.at(0)) : 0;
        ZModel::HeroData& hero = HeroOf(lord, entry.heroId);
        hero.exp += entry.exp;
    }
    std::map<int64_t, S2C_GetSLGEventDataMsg> reports; // by lord: one for all of his heroes
    for (const Army& army : room.members)
    {
        Player& lord = Need(realm.Find(army.lord));
        S2C_GetSLGEventDataMsg& report = reports.try_emplace(lord.id, fight).first->second;
        if (end.winner == 1) Loot(lord, nest, report, army.hero);
        realm.Get<NestRooms>().restsUntil[army.hero] = Now() + restSeconds;
    }
    for (const auto& [lord, report] : reports)
        Report(Need(realm.Find(lord)), EventState::NestBoss, end.OutcomeFor(1), nest.name, report,
               end.IsWatchedBy(lord));
}

void EndWar(Realm& realm, const BattleEnded& end)
{
    NestRoom* room = FindIn(AllRooms(realm), &NestRoom::id, end.battle.subject);
    if (end.battle.type != WarState::NestBoss || !room) return;
    room->isAtWar = false;
    ShareSpoils(realm, *room, end);
    // Each fight of theirs is for companions to agree to. Who hasn't won doesn't go on, either.
    LeaveBehind(realm, *room, end.winner == 1 ? CompanionsIn(*room) : std::vector(room->members),
                "{0}打完这一仗，在巢穴外休整。想再战，要再进一个房间。");
    if (room->members.empty())
        return void(std::erase_if(AllRooms(realm), [](const NestRoom& each) { return each.members.empty(); }));
    const auto isWorn = [&](const Army& army) { return IsWorn(realm, *room, army); };
    if (room->isAuto && std::ranges::any_of(room->members, isWorn))
        Inform(Need(realm.Find(room->Leader())), "巢穴", "有英雄受了重伤，疗伤后才会继续攻打巢穴。");
    Schedule(realm, Now() + restSeconds, RoomHasRested{room->id});
}

/// Only with the leader's own: nobody else would be asked before each fight.
void FightAgain(Realm& realm, const RoomHasRested& due)
{
    NestRoom* room = FindIn(AllRooms(realm), &NestRoom::id, due.room);
    if (!room || !room->isAuto || room->isAtWar) return;
    LeaveBehind(realm, *room, CompanionsIn(*room), "{0}留在了巢穴外：房间自动连续开战，只带房主自己的英雄。");
    const auto stays = [&](const Army& army) { return Objection(realm, *room, army) != nullptr; };
    if (std::ranges::any_of(room->members, stays)) return ScheduleIn(realm, 60, due);
    Storm(realm, *room);
}

void EndRest(Player& player, const C2F_NestBossHeroClearCD& request, F2C_NestBossHeroClearCD&)
{
    const auto isLed = [&](const NestRoom& room)
    { return Leads(player, room) && FindIn(room.members, &Army::hero, request.heroId); };
    Require(FindHero(player.realm, {.lord = player.id, .hero = request.heroId}) ||
                std::ranges::any_of(AllRooms(player.realm), isLed),
            "1831");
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
    ScheduleIn(player.realm, 60, RoomHasRested{room.id});
}

const Rules kNestRules = {MarkNests,
                          ReachNest,
                          Lasting(ShowWaiting),
                          Lasting(ShowRooms),
                          Lasting(ShowRoom),
                          CreateRoom,
                          JoinRoom,
                          RecountTroops,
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
