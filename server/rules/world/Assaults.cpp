#include "server/rules/world/Assaults.h"

#include "common/ServerTime.h"
#include "protocol/C2F_DeclareWarMiracle.h"
#include "protocol/F2C_DeclareWarMiracle.h"
#include "server/frame/Calendar.h"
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
    int32_t site = 0;
    MEMBERS(site)
};

bool IsToStronghold(MarchType type)
{
    return type >= MarchType::MassAttackMiracle && type <= MarchType::MassDefenseMiracleTower;
}
bool IsToDefend(MarchType type)
{
    return type == MarchType::MassDefenseMiracle || type == MarchType::MassDefenseMiracleTower;
}

constexpr int64_t secondsToGather = 600, secondsToFight = 240;

/// What begins then is over before the next week.
bool EndsInTime(int64_t start) { return WeekOf(start + secondsToFight) == WeekOf(Now()); }

/// Both sides, who have to send heroes in time: again when it comes sooner.
void TellOfWar(Realm& realm, const City_TradeProperty& site, const Stronghold& hold)
{
    const std::string time = ZCommonFunction::GetTimeString(hold.time - Now(), 3); // as marches show theirs
    std::set<Player*> holders;
    EachFighter(realm, site, true, [&](Player& lord, const auto&) { holders.insert(&lord); });
    for (Player* lord : realm.Players())
    {
        const std::string& own = std::as_const(*lord).profile->unionName;
        if (own.empty()) continue;
        if (own == hold.holder) holders.insert(lord);
        if (own == hold.challenger)
            Inform(*lord, "宣战", Filled("你的公会将进攻{0}，英雄要在{1}内赶到。", {Translated(site.name), time}));
    }
    for (Player* lord : holders)
        Inform(*lord, "宣战", Filled("{0}将遭到进攻，协防的英雄要在{1}内赶到。", {Translated(site.name), time}));
}

/// Whether he has come to this assault with an army, for the first time.
bool NoteArmy(const Player& player, const City_TradeProperty& site)
{
    std::vector<int64_t>& known = StrongholdOf(player.realm, site.ID32()).armies;
    const bool isNew = std::ranges::count(known, player.id) == 0 &&
                       AttackersOf(player.realm, site, player.profile->nationId, &player) >= fewestInAWar;
    if (isNew) known.push_back(player.id);
    return isNew;
}

/// Begins an assault, or brings forward his nation's. Where another nation is before him he waits for his turn, unless
/// it still waits for its march or has hardly anybody there: one man would hold up whole armies.
void Challenge(Player& player, int32_t site, int64_t secondsToMarch)
{
    Stronghold& hold = StrongholdOf(player.realm, site);
    const City_TradeProperty& row = SiteRow(site);
    const int32_t own = player.profile->nationId;
    const int64_t time = Now() + secondsToMarch + secondsToGather;
    const auto hasArmy = [&](int32_t nation) { return AttackersOf(player.realm, row, nation) >= fewestInAWar; };
    const auto waits = [&](int32_t nation)
    {
        if (std::ranges::count(hold.turns, nation) == 0) hold.turns.push_back(nation);
    };
    const bool isNext = hold.attacker == own;
    if (hold.attacker != 0 && Now() >= hold.time) return waits(own); // they fight
    if (hold.attacker != 0)
    {
        const bool isSooner = time < hold.time || (!isNext && !hasArmy(hold.attacker));
        const bool hastens = isSooner && hasArmy(own); // with fewer he changes nobody's war
        // The rest of his army has ten minutes, too: who was there before him would let it attack hero by hero.
        const bool begins =
            isNext && NoteArmy(player, row) && time > hold.time && (EndsInTime(time) || !EndsInTime(hold.time));
        if (!isNext) waits(hastens ? hold.attacker : own);
        if (!hastens && !begins) return;
    }
    std::erase(hold.turns, own);
    if (!isNext)
    {
        hold.attacker = own, hold.challenger = player.profile->unionName, hold.declarer = player.id;
        hold.armies.clear();
        NoteArmy(player, row);
    }
    Schedule(player.realm, hold.time = time, Assault{site});
    TellOfWar(player.realm, row, hold);
}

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
    if (hold.attacker == player.profile->nationId || HasDeclared(player, hold)) return nullptr;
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
        Require(isOwn == IsToDefend(order.type), isOwn ? "这是本国的奇迹，请选择协防。" : "只能协防本国的奇迹。");
        if (const char* objection = Objection(player, site, hold); objection && !isOwn) Refuse(objection);
        // Who is sent away meanwhile still comes for it.
        StrongholdOf(player.realm, order.target).sentFor[order.hero.id] = player.profile->unionName;
    }
}

void JoinStronghold(Player& player, const Arrived& at)
{
    if (!IsToStronghold(at.type)) return;
    const bool defends = StrongholdOf(player.realm, at.target).nation == player.profile->nationId;
    if (IsToDefend(at.type) && !defends) // he would storm it alone
    {
        const City_TradeProperty& site = SiteRow(at.target);
        Inform(player, "行军", Filled("{0}已不属于本国，{1}正在回城。", {Translated(site.name), at.hero.name}));
        return SendHome(player, at.hero);
    }
    SetState(at.hero, StateAt(SiteRow(at.target), defends));
    if (!defends) Challenge(player, static_cast<int32_t>(at.target), 0);
}

/// If others are there, they count on whoever has an army.
void StayTogether(Player& player, const CalledHome& call)
{
    const int32_t own = player.profile->nationId;
    for (const auto& [site, hold] : SitesOf(player.realm))
        if (HeroState{call.hero.state} == StateAt(site, false) && call.hero.x == site.x && call.hero.y == site.y)
        {
            const int64_t army = AttackersOf(player.realm, site, own, &player);
            const bool isAlone = army == AttackersOf(player.realm, site, own);
            Require(hold.attacker != own || army < fewestInAWar || isAlone, "大家在等着一起进攻，打完才能回城。");
        }
}

void DeclareWar(Player& player, const C2F_DeclareWarMiracle& request, F2C_DeclareWarMiracle&)
{
    const Stronghold& hold = StrongholdOf(player.realm, request.cityId);
    const City_TradeProperty& site = SiteRow(request.cityId);
    Require(site.type == kMiracle && hold.nation != player.profile->nationId);
    Require(hold.attacker != player.profile->nationId && !HasDeclared(player, hold), "已经有人向这座奇迹宣战了。");
    if (const char* objection = Objection(player, site, hold)) Refuse(objection);
    Require(ValueIn(player.Get<IdleWars>().until, request.cityId) <= Now(),
            "你上次宣战后几乎没有出兵，一天后才能再向它宣战。");
    Require(!HasJustCome(player), kTooNewForWar); // or made-up lords would declare all wars in turn
    const bool isThere = AttackersOf(player.realm, site, player.profile->nationId) >= fewestInAWar;
    const int64_t march = isThere ? 0 : SecondsToWalk(HomeOf(player), {site.x, site.y});
    StrongholdOf(player.realm, request.cityId).calls[player.profile->nationId] = Now() + march + secondsToGather;
    Challenge(player, request.cityId, march);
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

/// The assault is over, and the nation that has waited longest is next.
void PassOn(Realm& realm, const City_TradeProperty& site)
{
    Stronghold& hold = StrongholdOf(realm, site.ID32());
    hold.attacker = 0, hold.challenger.clear(), hold.time = 0;
    while (hold.attacker == 0 && !hold.turns.empty())
    {
        const int32_t nation = hold.turns.front();
        hold.turns.erase(hold.turns.begin());
        Player* next = nullptr;
        EachFighter(realm, site, false, [&](Player& lord, const auto&) { next = &lord; }, nation);
        if (next) Challenge(*next, site.ID32(), 0);
    }
    // Whose ten minutes would take him into the next week begins at once, if he can still end in this one.
    if (hold.attacker != 0 && !EndsInTime(hold.time) && EndsInTime(Now()))
        Schedule(realm, hold.time = Now(), Assault{site.ID32()});
}

/// The winners stay as its guard.
void Settle(Realm& realm, const City_TradeProperty& site, bool isTaken, const S2C_GetSLGEventDataMsg& details,
            const std::set<int64_t>& fled = {})
{
    Stronghold& hold = StrongholdOf(realm, site.ID32());
    std::array<std::set<Player*>, 2> sides;  // who attacked and who defended it
    bool isAwaited = false;                  // by others of the attackers, for the next one
    const bool isFreed = hold.storm.empty(); // a new week has begun meanwhile: all go home
    for (const bool defends : {true, false})
        EachFighter(realm, site, defends,
                    [&](Player& lord, ZModel::HeroData& hero)
                    {
                        const auto* entry = FindIn(details.heroDatas, &ZModel::SLGHeroData::heroId, hero.id);
                        // Who came too late, or found no room. Who had hardly a man with him goes home with the others.
                        const bool waits = hold.storm.size() > mostInACamp || !FindIn(hold.storm, &Sent::hero, hero.id);
                        if (!entry && !details.heroDatas.empty() && !defends && !isTaken && waits)
                        {
                            isAwaited = true;
                            return;
                        }
                        sides[defends].insert(&lord);
                        isTaken != defends && !isFreed ? SetState(hero, StateAt(site, true)) : SendHome(lord, hero);
                    });
    for (const bool defends : {false, true})
        for (Player* lord : sides[defends])
        {
            const bool isWon = isTaken != defends;
            S2C_GetSLGEventDataMsg seen = details; // each is told as if his side were the first
            for (ZModel::SLGHeroData& hero : seen.heroDatas) hero.camp = defends ? 1 - hero.camp : hero.camp;
            Report(*lord, site.type == kMiracle ? EventState::Miracle : EventState::MiracleTower, isWon, site.name,
                   std::move(seen));
            TellAbsent(*lord, site.name, isWon ? "我军获胜。" : "我军战败。");
            if (isFreed) TellOfNewWeek(*lord, site);
        }
    if (isAwaited && std::ranges::count(hold.turns, hold.attacker) == 0) hold.turns.push_back(hold.attacker);
    std::erase_if(hold.storm, [&](const Sent& hero) { return fled.contains(hero.hero); });
    std::optional<std::string> taker;
    if (isTaken && !isFreed) taker = TakerOf(hold.storm, hold.challenger);
    // Also from a fellow of another nation: the prize goes by the men whom each has sent.
    if (site.type == kMiracle && taker) NoteFight(realm, site.ID32(), hold.storm, *taker);
    if (taker && !realm.Get<Unions>().all.contains(*taker)) taker->clear(); // dissolved since
    hold = {.nation = taker ? hold.attacker : hold.nation,
            .attacker = hold.attacker,
            .holder = taker.value_or(hold.holder),
            .sentFor = hold.sentFor,
            .turns = hold.turns,
            .calls = hold.calls};
    PassOn(realm, site);
    Redraw(realm, {site.x, site.y});
}

/// Too few have come. Who has declared it waits a day until he may do so there again.
void CallOff(Realm& realm, const City_TradeProperty& site)
{
    constexpr int64_t day = 24 * 60 * 60;
    std::set<Player*> lords;
    EachFighter(realm, site, false, [&](Player& lord, auto& hero) { lords.insert(&lord), SendHome(lord, hero); });
    const Stronghold& hold = StrongholdOf(realm, site.ID32());
    const bool isOver = ValueIn(hold.calls, hold.attacker) <= Now(); // else others had only brought it forward
    if (Player* declarer = isOver ? realm.Find(hold.declarer) : nullptr)
    {
        lords.insert(declarer);
        declarer->Get<IdleWars>().until[site.ID32()] = Now() + day;
    }
    for (Player* lord : lords)
        Inform(*lord, "宣战",
               Filled("到开战时，赶到{0}的士兵不足{1}人，进攻取消了。", {Translated(site.name), fewestInAWar}));
    PassOn(realm, site);
    Redraw(realm, {site.x, site.y});
}

/// Nobody's miracle has guards of its own. Of a lord who is away only likenesses defend it, as in raids.
void Storm(Realm& realm, const Assault& due)
{
    const City_TradeProperty& site = SiteRow(due.site);
    Stronghold& hold = StrongholdOf(realm, due.site);
    if (!EndsInTime(Now())) // it would count for neither week
        return Schedule(realm, hold.time = StartOfDay(DayOf(Now()) + 1) + 60, due);
    if (AttackersOf(realm, site, 0) < fewestInAWar) return CallOff(realm, site);
    Battle battle{.type = WarState::AttackMiracle, .monId = due.site};
    if (hold.nation == 0) battle.armies.push_back(ArmyOfRow(battle.type, due.site));
    std::array<int, 2> sizes{0, static_cast<int>(battle.armies.size())};
    hold.storm.clear();
    for (const bool defends : {false, true})
        EachFighter(
            realm, site, defends,
            [&](const Player& lord, const ZModel::HeroData& hero)
            {
                if (!defends)
                    hold.storm.push_back(
                        {lord.id, UnionServed(hold, lord, hero.id), HeadsIn(hero.soldierList), hero.id});
                battle.armies.push_back(
                    {.camp = defends + 1, .lord = lord.id, .hero = hero.id, .isDouble = defends && !lord.IsOnline()});
                ++sizes[defends];
            });
    if (sizes[0] == 0 || sizes[1] == 0) return Settle(realm, site, sizes[0] > 0, {.proId = due.site});
    OpenBattle(realm, std::move(battle));
}

void EndStorm(Realm& realm, const BattleEnded& end)
{
    if (end.battle.type != WarState::AttackMiracle) return;
    std::set<int64_t> fled; // heroes
    for (size_t army = 0; army < end.tallies.size(); ++army)
        if (end.tallies[army].hasFled) fled.insert(end.battle.armies[army].hero);
    Settle(realm, SiteRow(end.battle.monId), end.winner == 1, end.details, fled);
}

const Rules kRules = {CheckStronghold, JoinStronghold, StayTogether, DeclareWar, ServeUnion, Storm, EndStorm};
} // namespace

int64_t AttackersOf(Realm& realm, const City_TradeProperty& site, int32_t nation, const Player* only)
{
    int64_t soldiers = 0;
    const auto count = [&](const Player& lord, const ZModel::HeroData& hero)
    { soldiers += !only || only == &lord ? HeadsIn(hero.soldierList) : 0; };
    EachFighter(realm, site, false, count, nation);
    return soldiers;
}

bool HasDeclared(const Player& player, const Stronghold& hold)
{
    return ValueIn(hold.calls, player.profile->nationId) > Now();
}

const std::string& UnionServed(const Stronghold& hold, const Player& lord, int64_t hero)
{
    const auto served = hold.sentFor.find(hero);
    return served != hold.sentFor.end() ? served->second : lord.profile->unionName;
}
} // namespace Server
