/*
 * Answers the map and the windows about miracles and towers from one set of Stronghold records,
 * kept in the realm under the row numbers of the table of towns. SiteRow and StrongholdOf turn a
 * requested id into its row and record, while SitesOf pairs records with rows for loops that need
 * a site's type or place. The heroes at a site are not listed in its record; EachFighter finds
 * them by state and cell. Assaults are neither begun nor decided here, only shown, but ownership
 * is cleared when a union dissolves or a week ends.
 */
#include "server/rules/world/Strongholds.h"

#include "protocol/C2F_MassAttackMiracleHeros.h"
#include "protocol/C2F_MassDefenseMiracleHeros.h"
#include "protocol/C2F_MiracleInfo.h"
#include "protocol/C2F_MiracleStates.h"
#include "protocol/C2F_NationMiracleWarList.h"
#include "protocol/C2F_UnionHaveMiracle.h"
#include "protocol/C2S_SLGMiracleBrackNation.h"
#include "server/rules/social/Mail.h"
#include "server/rules/unions/Unions.h"

// Miracles and their towers, as the windows show them.

namespace Server
{
namespace
{
/// With the flag of the union that holds it.
void AddMiracle(Player&, const Surveyed& survey)
{
    const Union* own = FindUnion(survey.lord);
    // Only the leader's survey carries the flag; other members and lords without a union add
    // nothing.
    if (!own || own->Leader() != survey.lord.id) return;
    // The map has room for one miracle here, so of several in sight the last in row order stays.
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
    // Asking about a site that has no record yet creates an empty one, and the window then shows
    // it as nobody's.
    const Stronghold& hold = StrongholdOf(player.realm, request.cityId);
    reply = {
        .nation = hold.nation, .uniionName = hold.holder, .dUniionName = hold.challenger, .dNation = hold.attacker};
    // Sent as seconds left, and 0 once the moment has passed: an assault 90 seconds ahead gives
    // 90. ListFighters sends the stored moment itself. Without an attacker the field is left
    // alone, as for a post house the same time means something else.
    if (hold.attacker != 0) reply.time = static_cast<int32_t>(std::max<int64_t>(hold.time - Now(), 0));
}

// Either side's fighting state will do, because EachFighter has already picked the side. In the
// list this tells those who fight from those who still wait.
bool IsFighting(const ZModel::HeroData& hero)
{
    using enum HeroState;
    const HeroState state{hero.state};
    return state == AttackMiracle || state == DefenseMiracle;
}

// The windows of attackers and defenders differ only in their message types, so one template
// serves both and the flag chooses whose heroes are visited.
template <class Request, bool defends>
void ListFighters(Player& player, const Request& request, typename Request::Reply& reply)
{
    reply.endTime = StrongholdOf(player.realm, request.cityId).time;
    EachFighter(player.realm, SiteRow(request.cityId), defends,
                [&](const Player& lord, const ZModel::HeroData& hero)
                {
                    reply.heros.push_back({.heroId = hero.id,
                                           .heroName = hero.name,
                                           .uid = lord.id,
                                           .playerName = lord.profile->userName,
                                           .unionName = lord.profile->unionName,
                                           .state = IsFighting(hero),
                                           .quality = hero.quality,
                                           .lv = hero.lv});
                });
}

void Withdraw(Player& player, const C2S_SLGMiracleBrackNation& request, S2C_SLGMiracleBrackNation& reply)
{
    ZModel::HeroData& hero = HeroOf(player, request.heroId);
    // StateAt with true is the state of a defender who waits, which differs between a miracle and
    // a tower. A hero already in DefenseMiracle, or one on the attacking side, is therefore
    // refused.
    Require(HeroState{hero.state} == StateAt(SiteRow(request.cityId), true), "1834");
    reply.type = SiteRow(request.cityId).type;
    SendHome(player, hero);
}

void ListHolders(Player& player, const C2F_MiracleStates&, F2C_MiracleStates& reply)
{
    // Nation 0 means that nobody holds the site, so free sites are left out of the reply.
    for (const auto& [id, hold] : player.realm.Get<Strongholds>().sites)
        if (hold.nation != 0) reply.datas.push_back({id, hold.nation});
}

void ListWars(Player& player, const C2F_NationMiracleWarList&, F2C_NationMiracleWarList& reply)
{
    constexpr int32_t attack = 0, defence = 1;
    const int32_t own = player.profile->nationId;
    // The attacker is tested first, for a site at peace that the player's nation holds would
    // otherwise be listed as a war. Whatever passes without being held by his nation must be
    // attacked by it, which is why the type below needs only one comparison.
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
        // Unheld sites have an empty holder, so a player without a union would otherwise seem to
        // own them all.
        if (own.empty() || site.type != kMiracle) continue;
        if (hold.holder == own)
        {
            reply.cityIds.push_back(site.ID32());
            ++reply.totalMir;
            // Counts those of the union's miracles that are under attack: with three held and one
            // attacked, totalMir is 3 and this is 1.
            reply.fangTotalMir += hold.attacker != 0;
        }
        if (hold.challenger == own)
        {
            // There is room for one assault; if the union is challenger at several miracles, the
            // last in row order stays.
            reply.warCityId = site.ID32();
            reply.time = hold.time;
        }
    }
}

/// What its members have taken stays their nation's.
void ForgetUnion(Realm& realm, const Dissolved& end)
{
    // Only the names are cleared. Nation and attacker stay, so the nation keeps the site and an
    // assault under way keeps its attacker.
    for (auto& [id, hold] : realm.Get<Strongholds>().sites)
        for (std::string* name : {&hold.holder, &hold.challenger})
            if (*name == end.name) name->clear();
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
// The index operator makes an empty record on first use, so even a window that only shows a site
// adds one. The reference stays good while other sites are added, since a std::map does not move
// its elements.
Stronghold& StrongholdOf(Realm& realm, int64_t id) { return realm.Get<Strongholds>().sites[SiteRow(id).ID32()]; }
std::vector<std::pair<const City_TradeProperty&, const Stronghold&>> SitesOf(const Realm& realm)
{
    // The pairs refer to the table and to the realm's records and copy neither, so the list must
    // not outlive them.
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
        // An assault whose time has come is left to its outcome. One that is still ten minutes off
        // does not protect the holder: the site is freed, while attacker, challenger and time stay
        // as they were.
        const bool isFoughtFor = hold.attacker != 0 && hold.time <= Now(); // it is the winners' then
        if (!site || site->type == kPostHouse || isFoughtFor) continue;
        // A set, so that a lord with several heroes on guard is told once.
        std::set<Player*> guards;
        // True visits the holders' side only, both waiting and fighting; heroes gathered for an
        // attack stay where they are.
        EachFighter(realm, *site, true,
                    [&](Player& lord, ZModel::HeroData& hero)
                    {
                        guards.insert(&lord);
                        SendHome(lord, hero);
                    });
        for (Player* lord : guards)
            Inform(*lord, site->name, Filled("新的一周开始了，{0}重归无主，部队回城。", {Translated(site->name)}));
        hold.nation = 0;
        hold.holder.clear();
        Redraw(realm, {site->x, site->y});
    }
}
} // namespace Server
