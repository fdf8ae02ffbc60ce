#include "server/rules/world/Assaults.h"

#include "common/ServerTime.h"
#include "protocol/C2F_DeclareWarMiracle.h"
#include "protocol/F2C_DeclareWarMiracle.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/social/Mail.h"
#include "server/rules/unions/Unions.h"
#include "server/rules/world/Mercy.h"

// How a nation takes a miracle or a tower.

namespace Server
{
namespace
{
/// Of a lord whose wars no army came to, by miracle: until when he may declare no other there.
struct IdleWars
{
    std::map<int32_t, int64_t> until;
    MEMBERS(until)
};
struct Assault
{
    int32_t site = 0, nation = 0;
    MEMBERS(site, nation)
};

bool IsToStronghold(MarchType type)
{
    return type >= MarchType::MassAttackMiracle && type <= MarchType::MassDefenseMiracleTower;
}
bool IsToDefend(MarchType type)
{
    return type == MarchType::MassDefenseMiracle || type == MarchType::MassDefenseMiracleTower;
}

constexpr int64_t secondsToGather = 600, secondsToStay = 300;

/// The week's prize is for what one has taken himself, whoever was there before him.
bool MayStillTake(const Player& lord, const City_TradeProperty& site, const std::string& unionName)
{
    const auto taken = ValueIn(ValueIn(std::as_const(lord.realm).Get<MiracleWar>().feats, unionName), lord.id);
    return site.type == kMiracle && !taken.contains(site.ID32());
}

/// Others may follow who has come later: he attacks with them next time.
bool IsInTimeFor(int64_t assault, const Player& lord, const War& war)
{
    return ValueIn(war.arrivals, lord.id) <= assault - secondsToStay;
}

/// So an army in which somebody hasn't taken it that week fights the miracle's own guards. Only later ones take it from
/// its holders.
bool IsForGuards(Realm& realm, const City_TradeProperty& site, int32_t nation, int64_t assault)
{
    const Stronghold& hold = StrongholdOf(realm, site.ID32());
    const War& war = hold.wars.at(nation);
    bool isForGuards = hold.nation == nation;
    EachFighter(realm, site, false, nation,
                [&](const Player& lord, const ZModel::HeroData& hero)
                {
                    isForGuards |=
                        IsInTimeFor(assault, lord, war) && MayStillTake(lord, site, UnionServed(hold, lord, hero.id));
                });
    return isForGuards && hold.nation != 0;
}

/// Both sides hear of it, who have to send heroes in time: also when it is put off or brought forward.
void Plan(Realm& realm, const City_TradeProperty& site, int32_t nation, int64_t start)
{
    Stronghold& hold = StrongholdOf(realm, site.ID32());
    War& war = hold.wars.at(nation);
    const int64_t known = std::exchange(war.time, start);
    Schedule(realm, start, Assault{site.ID32(), nation});
    constexpr int64_t littleLater = 60; // who comes and goes would call them all every second
    if (std::abs(start - known) < littleLater) return;
    std::array<std::set<Player*>, 2> sides; // who attacks it and who defends it
    for (const bool defends : {false, true})
        EachFighter(realm, site, defends, nation, [&](Player& lord, const auto&) { sides[defends].insert(&lord); });
    for (Player* lord : realm.Players())
        if (const std::string& own = std::as_const(*lord).profile->unionName; !own.empty())
            for (const bool defends : {false, true})
                if (own == (defends ? hold.holder : war.challenger)) sides[defends].insert(lord);
    if (IsForGuards(realm, site, nation, start)) sides[true].clear();
    const std::string time = ZCommonFunction::GetTimeString(start - Now(), 3); // as marches show theirs
    for (const bool defends : {false, true})
        for (Player* lord : sides[defends])
            Inform(*lord, "宣战",
                   Filled(defends ? "{0}将遭到进攻，协防的英雄要在{1}内赶到。" : "你们将进攻{0}，英雄要在{1}内赶到。",
                          {Translated(site.name), time}));
}

/// The lords who wait there or fight.
std::set<Player*> AttackersOf(Realm& realm, const City_TradeProperty& site, int32_t nation)
{
    std::set<Player*> lords;
    EachFighter(realm, site, false, nation, [&](Player& lord, const auto&) { lords.insert(&lord); });
    return lords;
}

/// Gives all ten minutes, for the rest of his army and of theirs. But nobody waits for more than twenty: a crowd that
/// comes one by one would hold him all day.
void Gather(Player& player, const City_TradeProperty& site)
{
    const int32_t own = player.profile->nationId;
    War& war = StrongholdOf(player.realm, site.ID32()).wars[own];
    if (war.challenger.empty()) war.challenger = player.profile->unionName;
    int64_t first = Now();
    for (const Player* lord : AttackersOf(player.realm, site, own))
        first = std::min(first, war.arrivals.try_emplace(lord->id, Now()).first->second);
    Plan(player.realm, site, own, std::min(Now(), first + secondsToGather) + secondsToGather);
}

/// It has attacked, or nobody has come. What was announced still holds: others may be on their way.
void EndWar(Realm& realm, int32_t site, int32_t nation)
{
    std::map<int32_t, War>& wars = StrongholdOf(realm, site).wars;
    if (War& war = wars.at(nation); war.announced > Now())
    {
        // Who comes again waits anew, or others would never have their turn.
        std::erase_if(war.arrivals, [](const auto& one) { return one.second <= Now() - secondsToStay; });
        Schedule(realm, war.time = war.announced, Assault{site, nation});
    }
    else
        wars.erase(nation);
}

constexpr int32_t fewestInAWar = 100;
/// Who leads fewer stands for nobody: scattered over many heroes, a few men would hold up a whole army.
bool IsArmy(const ZModel::HeroData& hero) { return PeopleIn(hero.soldierList) >= fewestInAWar; }

/// Members of two nations would take miracles from each other. The computer's lords, who lead all comers, take none.
bool IsOfItsNation(const Player& member, const Union& own)
{
    const Player* leader = member.realm.Find(own.Leader());
    return !leader || leader->IsComputer() || leader->profile->nationId == member.profile->nationId;
}

/// Why he can't attack it now; none when he can. Once war is declared, all of his nation may join. Miracles are for
/// unions to fight over; a tower is there for everybody.
const char* Objection(const Player& player, const City_TradeProperty& site, const Stronghold& hold)
{
    const Union* own = FindUnion(player);
    if (site.type == kMiracle && own && !IsOfItsNation(player, *own)) return "你和会长不是一国的，不能为公会攻打奇迹。";
    if (hold.attacker == player.profile->nationId || hold.wars.contains(player.profile->nationId)) return nullptr;
    if (site.type == kMiracle && !own) return "加入公会后才能向奇迹宣战。";
    if (site.type == kMiracle && UnionOfficer{own->members.at(player.id)} == UnionOfficer::None)
        return "会长、副会长和精英才能向奇迹宣战。";
    return nullptr;
}

void CheckStronghold(Player& player, const SettingOut& order)
{
    if (!IsToStronghold(order.type) && order.type != MarchType::Expedition) return;
    const City_TradeProperty& site = SiteRow(order.target);
    const Stronghold& hold = StrongholdOf(player.realm, order.target);
    const bool isPost = site.type == kPostHouse;
    const bool isOwn = (isPost ? site.nation : hold.nation) == player.profile->nationId;
    order.goal = MapCell{site.x, site.y};
    if (order.type == MarchType::Expedition)
        Require(isOwn && (!isPost || hold.time > Now()), "请选择本国占领的奇迹或本国已开启的驿站!");
    else
    {
        Require(site.type == kMiracle || site.type == kMiracleTower);
        Require(!HasJustCome(player), kTooNewForWar); // or made-up lords would take them all
        if (!IsArmy(order.hero)) Refuse(Filled("到这里作战的英雄，每人至少要带{0}名士兵。", {fewestInAWar}));
        const bool isForMonday = ArrivalFor(order.type, Now()) > Now(); // when it is nobody's again
        if (IsToDefend(order.type))
            Require(isOwn, "只能协防本国的奇迹。");
        else if (isOwn && !isForMonday && !MayStillTake(player, site, player.profile->unionName))
            Refuse("这是本国的奇迹，请选择协防。");
        else if (const char* objection = Objection(player, site, hold))
            Refuse(objection);
        // Who is sent away meanwhile still comes for it.
        StrongholdOf(player.realm, order.target).sentFor[order.hero.id] = player.profile->unionName;
    }
}

void JoinStronghold(Player& player, const Arrived& at)
{
    if (!IsToStronghold(at.type)) return;
    const City_TradeProperty& site = SiteRow(at.target);
    const Stronghold& hold = StrongholdOf(player.realm, at.target);
    const bool isOwn = hold.nation == player.profile->nationId;
    const bool isLost = IsToDefend(at.type) && !isOwn; // he would storm it alone
    const bool defends =
        isOwn && (IsToDefend(at.type) || !MayStillTake(player, site, UnionServed(hold, player, at.hero.id)));
    if (isLost || !IsArmy(at.hero))
    {
        Inform(player, "行军",
               isLost ? Filled("{0}已不属于本国，{1}正在回城。", {Translated(site.name), at.hero.name})
                      : Filled("{1}的士兵不足{2}名，不能在{0}作战，正在回城。",
                               {Translated(site.name), at.hero.name, fewestInAWar}));
        return SendHome(player, at.hero);
    }
    const bool isNew = !AttackersOf(player.realm, site, player.profile->nationId).contains(&player);
    if (defends && !IsToDefend(at.type))
        Inform(player, "行军", Filled("{0}已经归本国了，{1}留下协防。", {Translated(site.name), at.hero.name}));
    SetState(at.hero, StateAt(site, defends));
    if (defends) return;
    if (isNew) StrongholdOf(player.realm, at.target).wars[player.profile->nationId].arrivals[player.id] = Now();
    Gather(player, site);
}

/// Others who are there to attack with him count on him, and may want to leave, too.
void StayTogether(Player& player, const CalledHome& call)
{
    const int32_t own = player.profile->nationId;
    for (const auto& [site, hold] : SitesOf(player.realm))
    {
        if (HeroState{call.hero.state} != StateAt(site, false)) continue;
        if (MapCell{call.hero.x, call.hero.y} != MapCell{site.x, site.y}) continue;
        const auto war = hold.wars.find(own);
        const bool isSoon = war != hold.wars.end() && war->second.time <= Now() + secondsToStay;
        std::set<Player*> others = AttackersOf(player.realm, site, own);
        others.erase(&player);
        Require(others.empty() || (!isSoon && hold.attacker != own), "离进攻不到五分钟了，打完才能回城。");
        for (Player* other : others)
            Inform(*other, site.name,
                   Filled("{0}召回了{1}，不和你们一起进攻{2}了。",
                          {player.profile->userName, call.hero.name, Translated(site.name)}));
    }
}

void DeclareWar(Player& player, const C2F_DeclareWarMiracle& request, F2C_DeclareWarMiracle&)
{
    const Stronghold& hold = StrongholdOf(player.realm, request.cityId);
    const City_TradeProperty& site = SiteRow(request.cityId);
    const int32_t own = player.profile->nationId;
    Require(site.type == kMiracle && hold.nation != own);
    Require(hold.attacker != own && !hold.wars.contains(own), "已经有人向这座奇迹宣战了。");
    if (const char* objection = Objection(player, site, hold)) Refuse(objection);
    Require(ValueIn(player.Get<IdleWars>().until, request.cityId) <= Now(),
            "你上次宣战后没有军队赶到，一天后才能再向它宣战。");
    Require(!HasJustCome(player), kTooNewForWar); // or made-up lords would declare all wars in turn
    const int64_t march = SecondsToWalk(HomeOf(player), {site.x, site.y});
    const int64_t start = ArrivalFor(MarchType::MassAttackMiracle, Now() + march) + secondsToGather;
    StrongholdOf(player.realm, request.cityId).wars[own] = {
        .announced = start, .challenger = player.profile->unionName, .declarer = player.id};
    Plan(player.realm, site, own, start);
}

/// Whoever has set out without one comes for it from now on.
void ServeUnion(Player& player, const JoinedUnion&)
{
    if (const Union* own = FindUnion(player); !own || !IsOfItsNation(player, *own)) return;
    for (auto& [id, hold] : player.realm.Get<Strongholds>().sites)
        for (const ZModel::HeroData& hero : std::as_const(player).Get<Heroes>().heroes)
            if (const auto sent = hold.sentFor.find(hero.id); sent != hold.sentFor.end() && sent->second.empty())
                sent->second = player.profile->unionName;
}

/// To whose time came first while others fought.
void PassOn(Realm& realm, const City_TradeProperty& site)
{
    const auto& wars = StrongholdOf(realm, site.ID32()).wars;
    const auto next = std::ranges::min_element(wars, {}, [](const auto& war) { return war.second.time; });
    if (next != wars.end() && next->second.time <= Now()) Schedule(realm, Now(), Assault{site.ID32(), next->first});
}

/// As if his side were the first.
void ReportStorm(Player& lord, const City_TradeProperty& site, bool defends, bool isWon, S2C_GetSLGEventDataMsg details)
{
    for (ZModel::SLGHeroData& hero : details.heroDatas) hero.camp = defends ? 1 - hero.camp : hero.camp;
    Report(lord, site.type == kMiracle ? EventState::Miracle : EventState::MiracleTower, isWon, site.name,
           std::move(details));
    TellAbsent(lord, site.name, isWon ? "我军获胜。" : "我军战败。");
}

/// The winners stay as its guard.
void Settle(Realm& realm, const City_TradeProperty& site, bool isVictory, const S2C_GetSLGEventDataMsg& details,
            const std::set<int64_t>& fled = {})
{
    Stronghold& hold = StrongholdOf(realm, site.ID32());
    const int32_t attacker = std::exchange(hold.attacker, 0);
    const bool isForGuards = std::exchange(hold.isForGuards, false);
    const std::string challenger = std::exchange(hold.challenger, "");
    std::vector<Sent> storm = std::exchange(hold.storm, {});
    std::array<std::set<Player*>, 2> sides; // who attacked and who defended it
    Player* waiting = nullptr;              // one of the attackers, for the next assault
    const bool isFreed = storm.empty();     // a new week has begun meanwhile: all go home
    const bool isTaken = isVictory && !isFreed && !isForGuards;
    std::erase_if(storm, [&](const Sent& hero) { return fled.contains(hero.hero); });
    if (isVictory && site.type == kMiracle) NoteFight(realm, site.ID32(), storm);
    if (!isForGuards)
        EachFighter(realm, site, true, attacker,
                    [&](Player& lord, ZModel::HeroData& hero)
                    {
                        sides[true].insert(&lord);
                        if (isTaken || isFreed) SendHome(lord, hero);
                    });
    EachFighter(realm, site, false, attacker,
                [&](Player& lord, ZModel::HeroData& hero)
                {
                    const bool hasFought = FindIn(details.heroDatas, &ZModel::SLGHeroData::heroId, hero.id) ||
                                           (details.heroDatas.empty() && FindIn(storm, &Sent::hero, hero.id));
                    if (!hasFought && (!isTaken || MayStillTake(lord, site, UnionServed(hold, lord, hero.id))))
                        return void(waiting = &lord);
                    sides[false].insert(&lord);
                    isTaken ? SetState(hero, StateAt(site, true)) : SendHome(lord, hero);
                });
    for (const bool defends : {false, true})
        for (Player* lord : sides[defends])
        {
            ReportStorm(*lord, site, defends, isVictory != defends, details);
            if (isFreed) TellOfNewWeek(*lord, site);
        }
    if (isTaken)
    {
        hold.nation = attacker, hold.holder = TakerOf(storm, challenger), hold.wars.erase(attacker);
        if (!realm.Get<Unions>().all.contains(hold.holder)) hold.holder.clear(); // dissolved since
    }
    const int64_t next = ValueIn(hold.wars, attacker).time; // for which others may have gathered meanwhile
    if (waiting && (next == 0 || next > Now() + secondsToGather)) Gather(*waiting, site);
    PassOn(realm, site);
    Redraw(realm, {site.x, site.y});
}

/// Nobody has come, or all have left. Who has called for it waits a day until he may do so there again.
void CallOff(Realm& realm, const City_TradeProperty& site, int32_t nation)
{
    const War war = StrongholdOf(realm, site.ID32()).wars.at(nation);
    EndWar(realm, site.ID32(), nation);
    PassOn(realm, site);
    if (war.announced > Now()) return; // others had only brought it forward
    if (Player* declarer = realm.Find(war.declarer))
    {
        declarer->Get<IdleWars>().until[site.ID32()] = Now() + kDay;
        Inform(*declarer, "宣战", Filled("到开战时，没有军队赶到{0}，进攻取消了。", {Translated(site.name)}));
    }
    Redraw(realm, {site.x, site.y});
}

/// Nobody's miracle has guards of its own. Of a lord who is away only likenesses defend it, as in raids; and of all for
/// some minutes after a fight: attackers who take turns would hold his heroes there all evening.
void Storm(Realm& realm, const Assault& due)
{
    const City_TradeProperty& site = SiteRow(due.site);
    Stronghold& hold = StrongholdOf(realm, due.site);
    if (hold.attacker != 0 || !hold.wars.contains(due.nation)) return; // his turn comes, or his nation has it
    War& war = hold.wars.at(due.nation);
    const bool isForGuards = IsForGuards(realm, site, due.nation, Now());
    Battle battle{.type = WarState::AttackMiracle, .monId = due.site};
    if (hold.nation == 0 || isForGuards) battle.armies.push_back(ArmyOfRow(battle.type, due.site));
    std::vector<Sent> storm;
    EachFighter(realm, site, false, due.nation,
                [&](const Player& lord, const ZModel::HeroData& hero)
                {
                    if (!IsInTimeFor(Now(), lord, war)) return;
                    storm.push_back({lord.id, UnionServed(hold, lord, hero.id), PeopleIn(hero.soldierList), hero.id});
                    battle.armies.push_back({.lord = lord.id, .hero = hero.id});
                });
    if (storm.empty())
    {
        const std::set<Player*> late = AttackersOf(realm, site, due.nation);
        if (late.empty()) return CallOff(realm, site, due.nation);
        EndWar(realm, due.site, due.nation);
        Gather(**late.begin(), site);
        return PassOn(realm, site);
    }
    const bool areFree = Now() < hold.likenessesUntil;
    const auto defend = [&](const Player& lord, const ZModel::HeroData& hero)
    {
        battle.armies.push_back({.camp = 2, .lord = lord.id, .hero = hero.id, .isDouble = areFree || !lord.IsOnline()});
    };
    if (!isForGuards) EachFighter(realm, site, true, due.nation, defend);
    if (!isForGuards && !areFree) hold.likenessesUntil = Now() + 900;
    hold.attacker = due.nation, hold.challenger = war.challenger, hold.storm = std::move(storm);
    hold.isForGuards = isForGuards;
    war.declarer = 0; // he has kept his word
    EndWar(realm, due.site, due.nation);
    if (!FindIn(battle.armies, &Army::camp, 2)) return Settle(realm, site, true, {.proId = due.site});
    OpenBattle(realm, std::move(battle));
}

/// For an earlier version a place had one war at a time, for which all others waited. Whoever is there has his own now.
void PartWars(Realm& realm, const Opened&)
{
    for (const auto& [site, known] : SitesOf(realm))
    {
        const auto isHere = [&](const Battle& battle)
        { return battle.type == WarState::AttackMiracle && battle.monId == site.ID32(); };
        Stronghold& hold = StrongholdOf(realm, site.ID32());
        if (std::ranges::none_of(RunningBattles(realm), isHere)) hold.attacker = 0;
        for (int32_t nation = 1; nation <= 4; ++nation)
            if (nation != hold.attacker && !hold.wars.contains(nation))
                if (const auto lords = AttackersOf(realm, site, nation); !lords.empty()) Gather(**lords.begin(), site);
    }
}

void EndStorm(Realm& realm, const BattleEnded& end)
{
    if (end.battle.type != WarState::AttackMiracle) return;
    std::set<int64_t> fled; // heroes
    for (size_t army = 0; army < end.tallies.size(); ++army)
        if (end.tallies[army].hasFled) fled.insert(end.battle.armies[army].hero);
    Settle(realm, SiteRow(end.battle.monId), end.winner == 1, end.details, fled);
}

const Rules kRules = {CheckStronghold, JoinStronghold, StayTogether, DeclareWar, ServeUnion, Storm, PartWars, EndStorm};
} // namespace

int64_t ArrivalFor(MarchType type, int64_t time)
{
    const int64_t monday = EndOfWeek(time - 1); // who comes at midnight isn't before those who wait for it
    const bool isLate = IsToStronghold(type) && !IsToDefend(type) && time > monday - 3 * secondsToGather;
    return isLate ? monday + 1 : time;
}

const std::string& UnionServed(const Stronghold& hold, const Player& lord, int64_t hero)
{
    const auto served = hold.sentFor.find(hero);
    return served != hold.sentFor.end() ? served->second : lord.profile->unionName;
}
} // namespace Server
