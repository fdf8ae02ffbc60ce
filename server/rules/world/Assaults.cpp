#include "common/ServerTime.h"
#include "protocol/C2F_DeclareWarMiracle.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/social/Mail.h"
#include "server/rules/unions/Unions.h"
#include "server/rules/world/Strongholds.h"

// How a nation takes a miracle or a tower, one at a time: whose heroes are there first. The others of it have ten
// minutes to join them, then they fight those who hold it. Who declares war calls both sides before anybody sets out.

namespace Server
{
namespace
{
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

void TellBothSides(Realm& realm, const City_TradeProperty& site, const Stronghold& hold, const auto& newsFor)
{
    std::set<Player*> guards;
    EachFighter(realm, site, true, [&](Player& lord, const auto&) { guards.insert(&lord); });
    for (Player* lord : realm.Players())
    {
        const Profile& his = *std::as_const(*lord).profile; // a union may have members of several nations
        const auto isOf = [&](const std::string& side, int32_t nation)
        { return !side.empty() && his.unionName == side && his.nationId == nation; };
        const bool defends = guards.contains(lord) || isOf(hold.holder, hold.nation);
        if (defends || isOf(hold.challenger, hold.attacker)) Inform(*lord, "宣战", newsFor(defends));
    }
}

/// His nation's war, for which somebody is there after so many seconds. Who comes sooner brings it forward.
void CallToArms(Player& player, const City_TradeProperty& site, int64_t secondsToMarch)
{
    constexpr int64_t secondsToGather = 600;
    Stronghold& hold = StrongholdOf(player.realm, site.ID32());
    const int64_t start = Now() + secondsToMarch + secondsToGather;
    if (hold.attacker == player.profile->nationId && hold.time <= start) return;
    if (hold.attacker != player.profile->nationId)
    {
        hold.attacker = player.profile->nationId;
        hold.challenger = player.profile->unionName;
    }
    Schedule(player.realm, hold.time = start, Assault{site.ID32()});
    const std::string time = ZCommonFunction::GetTimeString(hold.time - Now(), 3); // as marches show theirs
    const auto call = [&](bool defends)
    {
        return Filled(defends ? "{0}将遭到进攻，协防的英雄要在{1}内赶到。" : "你们将进攻{0}，英雄要在{1}内赶到。",
                      {Translated(site.name), time});
    };
    TellBothSides(player.realm, site, hold, call);
}

/// Why he can't defend or attack it now; none when he can. Once war is declared, all of his nation may join. Miracles
/// are for unions to fight over; a tower is there for everybody.
const char* Objection(const Player& player, const City_TradeProperty& site, const Stronghold& hold, bool defends)
{
    const int32_t nation = player.profile->nationId;
    if (defends != (hold.nation == nation)) return defends ? "只能协防本国的奇迹。" : "这是本国的奇迹，请选择协防。";
    if (defends || hold.attacker == nation) return nullptr;
    bool hasRivals = false;
    if (hold.attacker != 0) EachFighter(player.realm, site, false, [&](const auto&...) { hasRivals = true; });
    if (hasRivals) return "别国正在争夺这座奇迹，等它打完再来。";
    const Union* own = FindUnion(player);
    if (site.type == kMiracle && !own) return "加入公会后才能向奇迹宣战。";
    if (site.type == kMiracle && UnionOfficer{own->members.at(player.id)} == UnionOfficer::None)
        return "会长、副会长和精英才能向奇迹宣战。";
    return nullptr;
}

void DeclareWar(Player& player, const C2F_DeclareWarMiracle& request, F2C_DeclareWarMiracle&)
{
    const City_TradeProperty& site = SiteRow(request.cityId);
    const Stronghold& hold = StrongholdOf(player.realm, request.cityId);
    Require(site.type == kMiracle);
    Require(hold.attacker == 0, "已经有人向这座奇迹宣战了。");
    if (const char* objection = Objection(player, site, hold, false)) Refuse(objection);
    CallToArms(player, site, SecondsToWalk(HomeOf(player), {site.x, site.y}));
}

void CheckStronghold(Player& player, const SettingOut& order)
{
    if (!IsToStronghold(order.type) && order.type != MarchType::Expedition) return;
    const City_TradeProperty& site = SiteRow(order.target);
    const Stronghold& hold = StrongholdOf(player.realm, order.target);
    const bool isPost = site.type == kPostHouse;
    const bool isOwn = (isPost ? site.nation : hold.nation) == player.profile->nationId;
    if (order.type == MarchType::Expedition)
    {
        order.goal = MapCell{site.x + 1, site.y + 2}; // beside it, or their card would cover its window at each tap
        return Require(isOwn && (!isPost || hold.time > Now()), "请选择本国占领的奇迹或本国已开启的驿站!");
    }
    order.goal = MapCell{site.x, site.y};
    Require(site.type == kMiracle || site.type == kMiracleTower);
    if (const char* objection = Objection(player, site, hold, IsToDefend(order.type))) Refuse(objection);
}

void JoinStronghold(Player& player, const Arrived& at)
{
    if (!IsToStronghold(at.type)) return;
    const City_TradeProperty& site = SiteRow(at.target);
    const Stronghold& hold = StrongholdOf(player.realm, at.target);
    const bool defends = hold.nation == player.profile->nationId; // if only since he has set out to take it
    if (const char* objection = defends ? nullptr : Objection(player, site, hold, IsToDefend(at.type)))
    {
        Inform(player, "行军", objection);
        return SendHome(player, at.hero);
    }
    if (!defends) CallToArms(player, site, 0);
    SetState(at.hero, StateAt(site, defends));
}

/// Where no lord defends it, its own guards do.
void Storm(Realm& realm, const Assault& due)
{
    const City_TradeProperty& site = SiteRow(due.site);
    Stronghold& hold = StrongholdOf(realm, due.site);
    if (hold.time == 0 || hold.time > Now()) return; // its war was in a lost file, or an earlier version had several
    Battle battle{.type = WarState::AttackMiracle, .monId = due.site};
    for (const bool defends : {false, true})
        EachFighter(realm, site, defends, [&](const Player& lord, const ZModel::HeroData& hero)
                    { battle.armies.push_back({.camp = defends + 1, .lord = lord.id, .hero = hero.id}); });
    if (!FindIn(battle.armies, &Army::camp, 1))
    {
        TellBothSides(realm, site, hold, [&](bool) { return Filled("没有人来攻打{0}。", {Translated(site.name)}); });
        hold.time = hold.attacker = 0;
        hold.challenger.clear();
        return;
    }
    if (!FindIn(battle.armies, &Army::camp, 2)) battle.armies.push_back(ArmyOfRow(battle.type, due.site));
    hold.time = 0;
    OpenBattle(realm, std::move(battle));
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
void EndStorm(Realm& realm, const BattleEnded& end)
{
    if (end.battle.type != WarState::AttackMiracle) return;
    const City_TradeProperty& site = SiteRow(end.battle.monId);
    Stronghold& hold = StrongholdOf(realm, site.ID32());
    const bool isTaken = end.winner == 1;
    std::array<std::set<Player*>, 2> sides; // who attacked and who defended it
    for (const bool defends : {true, false})
        EachFighter(realm, site, defends,
                    [&](Player& lord, ZModel::HeroData& hero)
                    {
                        sides[defends].insert(&lord);
                        isTaken != defends ? SetState(hero, StateAt(site, true)) : SendHome(lord, hero);
                    });
    for (const bool defends : {false, true})
        for (Player* lord : sides[defends]) ReportStorm(*lord, site, defends, isTaken != defends, end.details);
    hold = isTaken ? Stronghold{.nation = hold.attacker, .holder = hold.challenger}
                   : Stronghold{.nation = hold.nation, .holder = hold.holder};
    Redraw(realm, {site.x, site.y});
}

/// A war whose battle was in a lost file is over, and nobody waits for one that is over.
void EndLostWars(Realm& realm, const Opened&)
{
    for (auto& [id, hold] : realm.Get<Strongholds>().sites)
        if (hold.time == 0 && !FindIn(RunningBattles(realm), &Battle::monId, id)) hold.attacker = 0;
    for (const auto& [site, hold] : SitesOf(realm))
        if (hold.attacker == 0) EachFighter(realm, site, false, SendHome);
}

const Rules kRules = {DeclareWar, CheckStronghold, JoinStronghold, Storm, EndStorm, EndLostWars};
} // namespace
} // namespace Server
