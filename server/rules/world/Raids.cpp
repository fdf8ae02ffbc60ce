/*
 * Takes a plunder march from setting out to the hero's return, and answers scouting with the same
 * list of defenders that a raid would meet. SetOutForRaid declares the attack. On arrival Raid
 * either settles at once, where nobody defends, or opens a battle whose result EndRaid picks up
 * later; both ways lead to Settle, which moves the gold, writes the reports and sends the hero
 * home. No record of raids is kept here: whether a lord is being plundered is counted from the
 * realm's running battles each time.
 */
#include "heroes/HeroRules.h"
#include "protocol/C2F_PlunderState.h"
#include "protocol/C2F_ReconnoitreCityInfo.h"
#include "protocol/S2C_GetSLGEventDataMsg.h"
#include "server/rules/battle/Combat.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/city/Defences.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/social/Mail.h"
#include "server/rules/world/Map.h"
#include "server/rules/world/Mercy.h"

// Heroes plunder other lords' castles and barracks.

namespace Server
{
namespace
{
/// On all his cities, or on one.
auto RaidsOn(const Player& lord, std::optional<int64_t> barracks = {})
{
    return std::ranges::count_if(RunningBattles(lord.realm),
                                 [&](const Battle& battle)
                                 {
                                     // Without an argument battle.barracks is compared with
                                     // itself, so every raid on the lord counts. With 0 only raids
                                     // on the castle do, since Raid stores 0 for it.
                                     return battle.type == WarState::Plunder && battle.subject == lord.id &&
                                            battle.barracks == barracks.value_or(battle.barracks);
                                 });
}

/// Those who stand guard there, and the helpers who have come. Who fights another raider is busy.
bool IsGuard(const Player& lord, int64_t barracks, const Player& other, const ZModel::HeroData& hero)
{
    const HeroState state{hero.state};
    // A helper is known by the cell he stands on, whoever his lord is, so this test must come
    // before the one that turns away other lords' heroes.
    if (state == HeroState::HelpCityDefence) return MapCell{hero.x, hero.y} == HomeOf(lord, barracks);
    if (&other != &lord) return false;
    return barracks != 0 ? state == HeroState::AtBarracks && hero.barracksId == barracks
                         : state == HeroState::CityDefence;
}

/// For a castle in which none of its lord's own heroes stands guard, the best who has nothing else to do comes out.
std::vector<Army> Defenders(const Player& raider, const Player& lord, int64_t barracks)
{
    std::vector<Army> armies;
    const auto send = [&](const Player& of, const ZModel::HeroData& hero)
    { armies.push_back({.camp = 2, .lord = of.id, .hero = hero.id}); };
    // The raider's own heroes are passed over, so one whom he had sent to help this lord does not
    // fight against him.
    for (const Player* other : lord.realm.Players())
        for (const ZModel::HeroData& hero : other->Get<Heroes>().heroes)
            if (other != &raider && IsGuard(lord, barracks, *other, hero)) send(*other, hero);
    // Helpers alone do not keep the castle's best idle hero from coming out; only a guard of the
    // lord's own does. Nobody is called out for barracks, so there the list may stay empty.
    if (barracks != 0 || FindIn(armies, &Army::lord, lord.id)) return armies;
    const ZModel::HeroData* best = nullptr;
    // The strict comparison keeps the first of equally strong heroes. His state is not changed
    // here, so scouting can ask the same question without moving anyone.
    for (const ZModel::HeroData& hero : lord.Get<Heroes>().heroes)
        if (HeroState{hero.state} == HeroState::InCityIdle && (!best || StrengthOf(hero) > StrengthOf(*best)))
            best = &hero;
    if (best) send(lord, *best);
    return armies;
}

/// As it would be defended now.
void Reconnoitre(Player& player, const C2F_ReconnoitreCityInfo& request, F2C_ReconnoitreCityInfo& reply)
{
    Player& lord = Need(player.realm.Find(request.uid));
    ChargeAnyOfKind(player, ItemKind::Scouting);
    reply.gold = GoldIn(lord, request.barracksId);
    for (const Army& army : Defenders(player, lord, request.barracksId))
        reply.heroDatas.push_back(EntryOf(*player.realm.Find(army.lord), *FindHero(player.realm, army)));
}

/// Who has won carries off a twentieth of the city's gold, or down to half of that where all is ready outside the walls
/// of a castle.
int32_t TakeBooty(Player& lord, ZModel::HeroData& hero, int64_t barracks)
{
    const double readiness = barracks == 0 ? ReadinessOf(lord) : 0;
    // From a castle with 100,000 gold the share is 5,000 at readiness 0, 3,750 at 0.5 and 2,500 at
    // 1. Barracks count as readiness 0 and lose the full twentieth.
    const auto share = static_cast<int32_t>(GoldIn(lord, barracks) / 20 * (1 - readiness / 2));
    const int64_t room = 500'000 + int64_t{hero.addFood} - hero.food;
    int64_t load = 0; // of those who are left
    for (const auto& stack : hero.soldierList) load += HeroRules::LoadOf(stack.soldierId, stack.numble);
    // The least of share, room and load is taken: with a share of 5,000, room for 480,000 and a
    // load of 3,200 it is 3,200. A hero who already carries more than his limit has negative room,
    // which becomes 0.
    const auto booty = static_cast<int32_t>(std::clamp<int64_t>(std::min(room, load), 0, share));
    // The gold travels as the hero's food; MoveIn pays food out as gold in the same way.
    hero.food += booty;
    ChargeGold(lord, barracks, booty);
    if (barracks == 0) SufferRaid(lord);
    return booty;
}

// Camp 1 is the raider and camp 2 the defenders, so each side's report asks OutcomeFor with its
// own number. The result may come from a battle or be made up by Raid for an undefended place.
void Settle(Player& player, Player& lord, ZModel::HeroData& hero, const BattleEnded& end)
{
    const EContestState outcome = end.OutcomeFor(1);
    const int64_t barracks = end.battle.barracks;
    // A copy, as the booty is added to it. That happens before either report is written, so both
    // sides see the gold that was taken.
    S2C_GetSLGEventDataMsg details = end.details;
    if (outcome == EContestState::Win)
    {
        const int32_t booty = TakeBooty(lord, hero, barracks);
        Inform(lord, "1851", Filled("{0}掠夺了你的城池，抢走{1}金币。", {player.profile->userName, booty}));
        details.itemDatas = {{.itemId = kGold, .num = booty, .heroId = hero.id}};
    }
    Report(player, EventState::Plunder, outcome, "1851", details, end.IsWatchedBy(player.id));
    // The lord goes in first, so he gets a report even if no hero of his fought. The set gives one
    // report to a lord who had several heroes there.
    std::set<int64_t> defenders{lord.id};
    for (const Army& army : end.battle.armies)
        if (army.camp == 2) defenders.insert(army.lord);
    const ZModel::BarracksCity* camp = CampOf(lord, barracks);
    const std::string title = Verbatim(camp ? camp->cityName : lord.profile->cityName);
    for (const int64_t defender : defenders)
        if (Player* one = lord.realm.Find(defender)) // a helper may be gone
            Report(*one, EventState::DePlunder, end.OutcomeFor(2), title, details, end.IsWatchedBy(defender));
    SendHome(player, hero);
}

// The defaulted event lets this serve as the rule for a login and also be called directly when a
// raid begins or ends.
void TellWhetherPlundered(Player& lord, const LoggedIn& = {})
{
    lord.Tell(C2F_PlunderState{.state = RaidsOn(lord) > 0});
}

// Only the attack is declared here. The goal of the march is set by CheckVisit, which also refuses
// a raid on oneself.
void SetOutForRaid(Player& player, const SettingOut& order)
{
    if (order.type == MarchType::Plunder) Attack(player, Need(player.realm.Find(order.lord)));
}

void Raid(Player& player, const Arrived& at)
{
    if (at.type != MarchType::Plunder) return;
    Player* found = player.realm.Find(at.lord);
    if (!found) return SendHome(player, at.hero);
    Player& lord = *found;
    // The target counts as barracks only if CampOf finds it among this lord's; otherwise the raid
    // is on the castle, written as 0.
    const int64_t barracks = CampOf(lord, at.target) ? at.target : 0;
    const MapCell place{at.hero.x, at.hero.y};
    std::vector<Army> armies = Defenders(player, lord, barracks);
    if (armies.empty())
    {
        ZModel::SLGHeroData raider = EntryOf(player, at.hero);
        raider.camp = 1; // his own side in the report is 0, though nobody stood there
        return Settle(player, lord, at.hero,
                      {.battle = {.barracks = barracks}, .winner = 1, .details = {.heroDatas = {raider}}});
    }
    // The raider must stand first, because EndRaid reads armies[0] as his. The others come from
    // Defenders with camp 2.
    armies.insert(armies.begin(), {.lord = player.id, .hero = at.hero.id});
    OpenBattle(player.realm,
               {.type = WarState::Plunder, .armies = std::move(armies), .subject = lord.id, .barracks = barracks});
    // Told after the battle is opened, since the state is worked out from the running battles.
    TellWhetherPlundered(lord);
    Redraw(player.realm, place);
}

void EndRaid(Realm& realm, const BattleEnded& end)
{
    if (end.battle.type != WarState::Plunder) return;
    Player *player = realm.Find(end.battle.armies[0].lord), *lord = realm.Find(end.battle.subject);
    // This comes before the hero is looked up, so the lord hears of the change even if the
    // raider's hero is gone.
    if (lord) TellWhetherPlundered(*lord);
    ZModel::HeroData* hero = FindHero(realm, end.battle.armies[0]);
    if (!hero) return; // his files were lost meanwhile
    // If the plundered lord is gone there is nobody to take from or report to, and the hero just
    // goes home.
    lord ? Settle(*player, *lord, *hero, end) : SendHome(*player, *hero);
}

const Rules kRules = {Reconnoitre, SetOutForRaid, Raid, EndRaid, TellWhetherPlundered};
} // namespace

// The barracks are passed on even when they are 0, so 0 asks about the castle alone and not about
// all raids on the lord.
bool IsPlundered(const Player& lord, int64_t barracks) { return RaidsOn(lord, barracks) > 0; }
} // namespace Server
