#include "server/rules/world/Strongholds.h"

#include "common/ServerTime.h"
#include "protocol/C2F_DeclareWarMiracle.h"
#include "protocol/C2F_MassAttackMiracleHeros.h"
#include "protocol/C2F_MassDefenseMiracleHeros.h"
#include "protocol/C2F_MiracleInfo.h"
#include "protocol/C2F_MiracleStates.h"
#include "protocol/C2F_NationMiracleWarList.h"
#include "protocol/C2F_UnionHaveMiracle.h"
#include "protocol/C2S_SLGMiracleBrackNation.h"
#include "protocol/F2C_DeclareWarMiracle.h"
#include "protocol/F2C_MassAttackMiracleHeros.h"
#include "protocol/F2C_MassDefenseMiracleHeros.h"
#include "protocol/F2C_MiracleInfo.h"
#include "protocol/F2C_MiracleStates.h"
#include "protocol/F2C_NationMiracleWarList.h"
#include "protocol/F2C_UnionHaveMiracle.h"
#include "protocol/S2C_SLGMiracleBrackNation.h"
#include "server/frame/Calendar.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/social/Mail.h"
#include "server/rules/unions/Unions.h"
#include "server/rules/world/Map.h"
#include "server/rules/world/Mercy.h"
#include "server/rules/world/MiracleWar.h"

// Miracles and their towers, which a nation takes and holds.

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

HeroState StateAt(const City_TradeProperty& site, bool defends)
{
    using enum HeroState;
    if (site.type == kMiracle) return defends ? MassDefenseMiracle : MassAttackMiracle;
    return defends ? MassDefenseMiracleTower : MassAttackMiracleTower;
}

/// Those who wait there and those who fight, to hold it or to take it. Of attackers only one nation's: others may wait
/// for their turn.
void EachFighter(Realm& realm, const City_TradeProperty& site, bool defends, auto visit, int32_t nation = 0)
{
    if (!defends && nation == 0) nation = StrongholdOf(realm, site.ID32()).attacker;
    const HeroState fighting = defends ? HeroState::DefenseMiracle : HeroState::AttackMiracle;
    const auto isThere = [&](const Player& lord, const ZModel::HeroData& hero)
    {
        return (HeroState{hero.state} == StateAt(site, defends) || HeroState{hero.state} == fighting) &&
               hero.x == site.x && hero.y == site.y && (defends || lord.profile->nationId == nation);
    };
    EachHero(realm, isThere, visit);
}

constexpr int64_t secondsToGather = 600;

/// All, or that lord's.
int64_t AttackersOf(Realm& realm, const City_TradeProperty& site, int32_t nation, const Player* only = nullptr)
{
    int64_t soldiers = 0;
    const auto count = [&](const Player& lord, const ZModel::HeroData& hero)
    { soldiers += !only || only == &lord ? HeadsIn(hero.soldierList) : 0; };
    EachFighter(realm, site, false, count, nation);
    return soldiers;
}

/// Both sides, who have to send heroes in time: again when it comes sooner.
void TellOfWar(const Player& declarer, const City_TradeProperty& site, const Stronghold& hold)
{
    const std::string time = ZCommonFunction::GetTimeString(hold.time - Now(), 3); // as marches show theirs
    std::set<Player*> holders;
    EachFighter(declarer.realm, site, true, [&](Player& lord, const auto&) { holders.insert(&lord); });
    for (Player* lord : declarer.realm.Players())
    {
        const std::string& own = std::as_const(*lord).profile->unionName;
        if (own.empty()) continue;
        if (own == hold.holder) holders.insert(lord);
        if (own == hold.challenger && lord != &declarer)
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
        const bool begins = isNext && NoteArmy(player, row) && time > hold.time && WeekOf(time) == WeekOf(hold.time);
        if (!isNext) waits(hastens ? hold.attacker : own);
        if (!hastens && !begins) return;
    }
    std::erase(hold.turns, own);
    if (!isNext)
    {
        hold.attacker = own, hold.challenger = player.profile->unionName, hold.declarer = player.id;
        hold.armies.clear();
        NoteArmy(player, row);
        hold.gathered = AttackersOf(player.realm, row, own), hold.isPutOff = false;
    }
    Schedule(player.realm, hold.time = time, Assault{site});
    TellOfWar(player, row, hold);
}

/// His nation. Others may do so meanwhile: who is there first attacks first.
bool HasDeclared(const Player& player, const Stronghold& hold)
{
    return ValueIn(hold.calls, player.profile->nationId) > Now();
}

/// Why he can't attack it now; none when he can. Once war is declared, all of his nation may join. Miracles are for
/// unions to fight over; a tower is there for everybody.
const char* Objection(const Player& player, const City_TradeProperty& site, const Stronghold& hold)
{
    if (hold.attacker == player.profile->nationId || HasDeclared(player, hold)) return nullptr;
    const Union* own = FindUnion(player);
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
    if (defends) return;
    Challenge(player, static_cast<int32_t>(at.target), 0);
    if (Stronghold& hold = StrongholdOf(player.realm, at.target); hold.attacker == player.profile->nationId)
        hold.gathered = std::max(hold.gathered, AttackersOf(player.realm, SiteRow(at.target), hold.attacker));
}

/// The one for which he has set out: else its leader could send his lord away just before the fight, or dissolve it,
/// and keep his share.
const std::string& UnionServed(const Stronghold& hold, const Player& lord, int64_t hero)
{
    const auto served = hold.sentFor.find(hero);
    return served != hold.sentFor.end() ? served->second : lord.profile->unionName;
}

/// Whoever has set out without one comes for it from now on.
void ServeUnion(Player& player, const JoinedUnion&)
{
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
}

void TellOfNewWeek(Player& lord, const City_TradeProperty& site)
{
    Inform(lord, site.name, Filled("新的一周开始了，{0}重归无主，部队回城。", {Translated(site.name)}));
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
    if (hold.taker.empty()) hold.taker = hold.holder; // an earlier version didn't note it
    const bool isWon = taker && *taker != hold.taker; // whose members are of several nations could take its own
    if (site.type == kMiracle && isWon) NoteFight(realm, site.ID32(), hold.storm, *taker);
    const std::string last = taker.value_or(hold.taker);
    if (taker && !realm.Get<Unions>().all.contains(*taker)) taker->clear(); // dissolved since
    hold = {.nation = taker ? hold.attacker : hold.nation,
            .attacker = hold.attacker,
            .holder = taker.value_or(hold.holder),
            .sentFor = hold.sentFor,
            .turns = hold.turns,
            .calls = hold.calls,
            .taker = last};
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

/// Once, where more than a tenth have left: the others have counted on them.
bool IsPutOff(Realm& realm, const City_TradeProperty& site, int64_t soldiers)
{
    Stronghold& hold = StrongholdOf(realm, site.ID32());
    const int64_t time = Now() + secondsToGather;
    if (hold.isPutOff || 10 * soldiers >= 9 * hold.gathered || WeekOf(time) != WeekOf(Now())) return false;
    hold.isPutOff = true;
    Schedule(realm, hold.time = time, Assault{site.ID32()});
    std::set<Player*> lords;
    EachFighter(realm, site, false, [&](Player& lord, const auto&) { lords.insert(&lord); });
    for (Player* lord : lords)
        Inform(*lord, "宣战", Filled("不少士兵离开了{0}，进攻推迟10分钟。请看清还有谁在。", {Translated(site.name)}));
    return true;
}

/// Nobody's miracle has guards of its own. Of a lord who is away only likenesses defend it, as in raids.
void Storm(Realm& realm, const Assault& due)
{
    const City_TradeProperty& site = SiteRow(due.site);
    const int64_t soldiers = AttackersOf(realm, site, 0);
    if (soldiers < fewestInAWar) return CallOff(realm, site);
    if (IsPutOff(realm, site, soldiers)) return;
    Stronghold& hold = StrongholdOf(realm, due.site);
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

/// With the flag of the union that holds it.
void AddMiracle(Player&, const Surveyed& survey)
{
    const Union* own = FindUnion(survey.lord);
    if (!own || own->Leader() != survey.lord.id) return;
    for (const auto& [site, hold] : SitesOf(survey.lord.realm))
        if (site.type == kMiracle && hold.holder == own->info.name && survey.Sees({site.x, site.y}))
            survey.map.miracle = {.proId = site.ID32(),
                                  .flagId = own->info.flagId,
                                  .yiangsiId = own->info.yiangsiId,
                                  .weiZhangId = own->info.weiZhangId,
                                  .qiGangId = own->info.qiGangId,
                                  .yuangSheGangId = own->info.yuangSheGangId};
}

void ShowMiracle(Player& player, const C2F_MiracleInfo& request, F2C_MiracleInfo& reply)
{
    const Stronghold& hold = StrongholdOf(player.realm, request.cityId);
    const int32_t own = player.profile->nationId;
    reply.nation = hold.nation, reply.uniionName = hold.holder;
    const bool isOthers = hold.attacker != 0 && hold.attacker != own;
    const bool isThere = isOthers && AttackersOf(player.realm, SiteRow(request.cityId), hold.attacker) > 0;
    int64_t time = hold.time;
    if (isOthers && !isThere) // his nation may declare war, too, or has done so
    {
        time = ValueIn(hold.calls, own);
        reply.dNation = HasDeclared(player, hold) ? own : 0;
    }
    else
        reply.dNation = hold.attacker, reply.dUniionName = hold.challenger;
    reply.time = static_cast<int32_t>(std::max<int64_t>(time - Now(), 0));
}

bool IsFighting(const ZModel::HeroData& hero)
{
    using enum HeroState;
    const HeroState state{hero.state};
    return state == AttackMiracle || state == DefenseMiracle;
}

template <class Request, bool defends>
void ListFighters(Player& player, const Request& request, typename Request::Reply& reply)
{
    const Stronghold& hold = StrongholdOf(player.realm, request.cityId);
    reply.endTime = hold.time;
    EachFighter(player.realm, SiteRow(request.cityId), defends,
                [&](const Player& lord, const ZModel::HeroData& hero)
                {
                    reply.heros.push_back(
                        {.heroId = hero.id,
                         .heroName = hero.name,
                         .uid = lord.id,
                         .playerName = lord.profile->userName,
                         .unionName = defends ? lord.profile->unionName : UnionServed(hold, lord, hero.id),
                         .state = IsFighting(hero),
                         .quality = hero.quality,
                         .lv = hero.lv,
                         .soldiers = HeadsIn(hero.soldierList)});
                });
}

void EndGuard(Player& player, const City_TradeProperty& site, ZModel::HeroData& hero)
{
    site.type == kMiracle ? PutHome(player, hero) : SendHome(player, hero);
}

void Withdraw(Player& player, const C2S_SLGMiracleBrackNation& request, S2C_SLGMiracleBrackNation& reply)
{
    ZModel::HeroData& hero = HeroOf(player, request.heroId);
    Require(HeroState{hero.state} == StateAt(SiteRow(request.cityId), true), "1834");
    reply.type = SiteRow(request.cityId).type;
    EndGuard(player, SiteRow(request.cityId), hero);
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

void ListHolders(Player& player, const C2F_MiracleStates&, F2C_MiracleStates& reply)
{
    for (const auto& [id, hold] : player.realm.Get<Strongholds>().sites)
        if (hold.nation != 0) reply.datas.push_back({id, hold.nation});
}

void ListWars(Player& player, const C2F_NationMiracleWarList&, F2C_NationMiracleWarList& reply)
{
    constexpr int32_t attack = 0, defence = 1;
    const int32_t own = player.profile->nationId;
    for (const auto& [id, hold] : player.realm.Get<Strongholds>().sites)
        if (hold.attacker != 0 && (hold.attacker == own || hold.nation == own))
            reply.infos.push_back({.proId = id,
                                   .unionName = hold.holder,
                                   .nation = hold.nation,
                                   .byUnionName = hold.challenger,
                                   .byNation = hold.attacker,
                                   .type = hold.nation == own ? defence : attack});
}

void ListUnionsMiracles(Player& player, const C2F_UnionHaveMiracle&, F2C_UnionHaveMiracle& reply)
{
    const std::string& own = player.profile->unionName;
    for (const auto& [site, hold] : SitesOf(player.realm))
    {
        if (own.empty() || site.type != kMiracle) continue;
        if (hold.holder == own)
            reply.cityIds.push_back(site.ID32()), ++reply.totalMir, reply.fangTotalMir += hold.attacker != 0;
        if (hold.challenger == own) reply.warCityId = site.ID32(), reply.time = hold.time;
    }
}

/// What its members have taken stays their nation's, and the week's prize for it theirs.
void ForgetUnion(Realm& realm, const Dissolved& end)
{
    for (auto& [id, hold] : realm.Get<Strongholds>().sites)
    {
        for (std::string* name : {&hold.holder, &hold.challenger})
            if (*name == end.name) name->clear();
    }
}

const Rules kRules = {CheckStronghold,
                      JoinStronghold,
                      Storm,
                      EndStorm,
                      AddMiracle,
                      Lasting(ShowMiracle),
                      Lasting(ListFighters<C2F_MassAttackMiracleHeros, false>),
                      Lasting(ListFighters<C2F_MassDefenseMiracleHeros, true>),
                      Withdraw,
                      DeclareWar,
                      Lasting(ListHolders),
                      Lasting(ListWars),
                      Lasting(ListUnionsMiracles),
                      ForgetUnion,
                      ServeUnion};
} // namespace

const City_TradeProperty& SiteRow(int64_t id) { return RowOf<City_TradeAsset>(static_cast<int32_t>(id)); }
Stronghold& StrongholdOf(Realm& realm, int64_t id) { return realm.Get<Strongholds>().sites[SiteRow(id).ID32()]; }
std::vector<std::pair<const City_TradeProperty&, const Stronghold&>> SitesOf(const Realm& realm)
{
    std::vector<std::pair<const City_TradeProperty&, const Stronghold&>> known;
    for (const auto& [id, hold] : realm.Get<Strongholds>().sites)
        if (const City_TradeProperty* site = City_TradeAsset::Instance().Find(id)) known.emplace_back(*site, hold);
    return known;
}

void FreeStrongholds(Realm& realm)
{
    for (auto& [id, hold] : realm.Get<Strongholds>().sites)
    {
        const City_TradeProperty* site = City_TradeAsset::Instance().Find(id);
        if (!site || site->type == kPostHouse) continue;
        std::set<Player*> guards;
        if (hold.storm.empty()) // else they go home once they have fought
            EachFighter(realm, *site, true, [&](Player& lord, ZModel::HeroData& hero)
                        { guards.insert(&lord), EndGuard(lord, *site, hero); });
        for (Player* lord : guards) TellOfNewWeek(*lord, *site);
        hold.nation = 0, hold.holder.clear(), hold.taker.clear(), hold.storm.clear();
        Redraw(realm, {site->x, site->y});
    }
}
} // namespace Server
