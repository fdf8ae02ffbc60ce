#include "server/rules/world/Strongholds.h"

#include "protocol/C2F_MassAttackMiracleHeros.h"
#include "protocol/C2F_MassDefenseMiracleHeros.h"
#include "protocol/C2F_MiracleInfo.h"
#include "protocol/C2F_MiracleStates.h"
#include "protocol/C2F_NationMiracleWarList.h"
#include "protocol/C2F_UnionHaveMiracle.h"
#include "protocol/C2S_SLGMiracleBrackNation.h"
#include "protocol/F2C_MassAttackMiracleHeros.h"
#include "protocol/F2C_MassDefenseMiracleHeros.h"
#include "protocol/F2C_MiracleInfo.h"
#include "protocol/F2C_MiracleStates.h"
#include "protocol/F2C_NationMiracleWarList.h"
#include "protocol/F2C_UnionHaveMiracle.h"
#include "protocol/S2C_SLGMiracleBrackNation.h"
#include "server/rules/social/Mail.h"
#include "server/rules/unions/Unions.h"
#include "server/rules/world/Assaults.h"

// Miracles and their towers, as the windows show them, and their guards.

namespace Server
{
namespace
{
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

/// By nation, with the one that is fought now.
std::map<int32_t, War> WarsFor(const Stronghold& hold)
{
    std::map<int32_t, War> all = hold.wars;
    if (hold.attacker != 0) all.try_emplace(hold.attacker, War{.challenger = hold.challenger});
    return all;
}

/// With his own nation's war, or else the next of another's.
void ShowMiracle(Player& player, const C2F_MiracleInfo& request, F2C_MiracleInfo& reply)
{
    const Stronghold& hold = StrongholdOf(player.realm, request.cityId);
    reply.nation = hold.nation, reply.uniionName = hold.holder;
    const std::map<int32_t, War> wars = WarsFor(hold);
    auto next = wars.find(player.profile->nationId);
    if (next == wars.end()) next = std::ranges::min_element(wars, {}, [](const auto& war) { return war.second.time; });
    if (next == wars.end()) return;
    const auto& [nation, war] = *next;
    reply.dNation = nation, reply.dUniionName = war.challenger;
    reply.time = static_cast<int32_t>(std::max<int64_t>(war.time - Now(), 0));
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
    const int32_t own = player.profile->nationId;
    reply.endTime = ValueIn(hold.wars, own).time;
    EachFighter(player.realm, SiteRow(request.cityId), defends, own,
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
        for (const auto& [nation, war] : WarsFor(hold))
            if (nation == own || hold.nation == own)
                reply.infos.push_back({.proId = id,
                                       .unionName = hold.holder,
                                       .nation = hold.nation,
                                       .byUnionName = war.challenger,
                                       .byNation = nation,
                                       .type = nation == own ? attack : defence});
}

void ListUnionsMiracles(Player& player, const C2F_UnionHaveMiracle&, F2C_UnionHaveMiracle& reply)
{
    const std::string& own = player.profile->unionName;
    for (const auto& [site, hold] : SitesOf(player.realm))
    {
        if (own.empty() || site.type != kMiracle) continue;
        if (hold.holder == own)
            reply.cityIds.push_back(site.ID32()), ++reply.totalMir, reply.fangTotalMir += !WarsFor(hold).empty();
        for (const auto& [nation, war] : WarsFor(hold))
            if (war.challenger == own) reply.warCityId = site.ID32(), reply.time = war.time;
    }
}

/// What its members have taken stays their nation's, and the week's prize for it theirs.
void ForgetUnion(Realm& realm, const Dissolved& end)
{
    realm.Get<MiracleWar>().dissolved.push_back(end.name);
    const auto forget = [&](std::string& name)
    {
        if (name == end.name) name.clear();
    };
    for (auto& [id, hold] : realm.Get<Strongholds>().sites)
    {
        forget(hold.holder), forget(hold.challenger);
        for (auto& [nation, war] : hold.wars) forget(war.challenger);
    }
}

const Rules kRules = {AddMiracle,
                      Lasting(ShowMiracle),
                      Lasting(ListFighters<C2F_MassAttackMiracleHeros, false>),
                      Lasting(ListFighters<C2F_MassDefenseMiracleHeros, true>),
                      Withdraw,
                      Lasting(ListHolders),
                      Lasting(ListWars),
                      Lasting(ListUnionsMiracles),
                      ForgetUnion};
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

void TellOfNewWeek(Player& lord, const City_TradeProperty& site)
{
    Inform(lord, site.name, Filled("新的一周开始了，{0}重归无主，部队回城。", {Translated(site.name)}));
}

void FreeStrongholds(Realm& realm)
{
    for (auto& [id, hold] : realm.Get<Strongholds>().sites)
    {
        const City_TradeProperty* site = City_TradeAsset::Instance().Find(id);
        if (!site || site->type == kPostHouse) continue;
        std::set<Player*> guards;
        if (hold.storm.empty() || hold.isForGuards) // else they go home once they have fought
            EachFighter(realm, *site, true, 0, [&](Player& lord, ZModel::HeroData& hero)
                        { guards.insert(&lord), EndGuard(lord, *site, hero); });
        for (Player* lord : guards) TellOfNewWeek(*lord, *site);
        hold.nation = 0, hold.holder.clear(), hold.storm.clear();
        Redraw(realm, {site->x, site->y});
    }
}
} // namespace Server
