/*
 * Moves heroes across the world map and answers what players ask about them. An order passes
 * through SetOut, where the rule for its kind of march names goal and deposit; BeginWalk then
 * keeps a March and schedules MarchEnds, on which Arrive stops the hero and raises Arrived for the
 * rule that acts there. BeginWalk and PutHome both start with EndWalk, so a hero has one march at
 * most and his deposit comes back however the way ends. Waylaying sets a march aside until the
 * fight is over.
 */
#include "protocol/C2F_HayDeliveryAddGold.h"
#include "protocol/C2F_HeroExpedition.h"
#include "protocol/C2F_HeroInSituRemain.h"
#include "protocol/C2F_HeroMoveInfo.h"
#include "protocol/C2F_HeroMoveTargetPos.h"
#include "protocol/C2F_InterceptHero.h"
#include "protocol/C2F_MarchPreciseMove.h"
#include "protocol/C2F_MomentBackCity.h"
#include "protocol/C2F_OrientationHeroPos.h"
#include "protocol/C2F_RecallHero.h"
#include "server/rules/battle/Combat.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/heroes/Figures.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/social/Mail.h"
#include "server/rules/world/Map.h"
#include "server/rules/world/Mercy.h"
#include "world/HeroOrders.h"

// Heroes on their way. What they do where they arrive stands in Ventures.cpp, Raids.cpp and Assaults.cpp.

namespace Server
{
namespace
{
struct March
{
    int64_t hero = 0, target = 0, lord = 0;
    // SetOut refuses a type below 1, so a player's order can't pass for the way home.
    int32_t type = 0; // 0: home
    // Callers need to give just `to`; BeginWalk overwrites from, start and end.
    Walk walk;
    std::optional<int32_t> deposit; // gold. None in old saves, whose builders have paid
    MEMBERS(hero, target, lord, type, walk, deposit)
};
int32_t DepositOf(const March& march)
{
    constexpr int32_t paidByBuilders = 200'000;
    // The way home has no deposit set either and gives 0, as its type isn't BuildBarracks.
    return march.deposit.value_or(MarchType{march.type} == MarchType::BuildBarracks ? paidByBuilders : 0);
}

struct Marches
{
    std::vector<March> running;
    MEMBERS(running)
};
/// Of heroes who have been waylaid: they go on if they can.
struct Interrupted
{
    std::vector<March> marches;
    MEMBERS(marches)
};
struct MarchEnds
{
    // Enough to find the walk, as a hero has one at most. EndWalk cancels by the same id.
    int64_t hero = 0;
    MEMBERS(hero)
};

// Null when he isn't walking. The pointer leads into the vector, so it must not be used after
// EndWalk or BeginWalk, which erase and add entries.
const March* MarchOf(const Player& player, int64_t hero)
{
    return FindIn(player.Get<Marches>().running, &March::hero, hero);
}
// An x of 0 marks a hero inside the castle, as PutHome leaves him. The two states count as inside
// whatever the cell says.
bool IsOutside(const ZModel::HeroData& hero)
{
    return hero.x != 0 && HeroState{hero.state} != HeroState::InCityIdle &&
           HeroState{hero.state} != HeroState::CityDefence;
}

// The march comes first: while he walks, x and y still hold the cell where he set out. A hero who
// isn't outside counts as standing at the castle.
MapCell WhereIs(const Player& player, const ZModel::HeroData& hero)
{
    if (const March* march = MarchOf(player, hero.id)) return CellAt(march->walk.Place());
    return IsOutside(hero) ? MapCell{hero.x, hero.y} : HomeOf(player);
}

/// He stays where he is now, and his deposit comes back.
void EndWalk(Player& player, ZModel::HeroData& hero)
{
    // Read before the march is erased; afterwards WhereIs would give the cell where he set out.
    const MapCell here = WhereIs(player, hero);
    if (const March* march = MarchOf(player, hero.id)) Grant(player, kGold, DepositOf(*march));
    std::erase_if(player.Get<Marches>().running, [&](const March& march) { return march.hero == hero.id; });
    // Otherwise the old end would still come due, and Arrive would cut short a walk begun since.
    Cancel(player, MarchEnds{hero.id});
    hero.x = here.x;
    hero.y = here.y;
    hero.endTime = 0;
    SetState(hero, HeroState::OutCityIdle);
    Redraw(player.realm, here);
}

// Stops him first, so that a new order during a walk starts from where he is now and the old
// deposit is given back.
void BeginWalk(Player& player, ZModel::HeroData& hero, March march, bool isInstant)
{
    EndWalk(player, hero);
    march.walk.from = {hero.x, hero.y};
    march.walk.start = Now();
    // Even an instant walk is kept and scheduled, for this very moment, so that its arrival goes
    // through Arrive like the others.
    march.walk.end = Now() + (isInstant ? 0 : SecondsToWalk(march.walk.from, march.walk.to));
    hero.endTime = march.walk.end;
    SetState(hero, HeroState::Moveing);
    player.Get<Marches>().running.push_back(march);
    Schedule(player, march.walk.end, MarchEnds{hero.id});
}

/// The city that he has marched to stands elsewhere now.
bool HasMovedAway(Realm& realm, const March& march)
{
    using enum MarchType;
    // For these kinds the target is a barracks of that lord, or 0 for his castle.
    constexpr std::array toLords{PayAVisit, HelpCityDefence, Plunder};
    const Player* lord = std::ranges::count(toLords, MarchType{march.type}) > 0 ? realm.Find(march.lord) : nullptr;
    // HomeOf gives the castle's cell when the barracks is gone, so a march to a barracks that no
    // longer stands normally counts as moved away too.
    return lord && march.walk.to != HomeOf(*lord, march.target);
}

void Arrive(Player& player, const MarchEnds& due)
{
    auto* hero = FindIn(player.Get<Heroes>().heroes, &ZModel::HeroData::id, due.hero);
    if (!hero || !MarchOf(player, due.hero)) return;
    // A copy, as EndWalk erases the entry. EndWalk has to run before Arrived is raised: it gives
    // back the deposit, from which the work there can be paid, and leaves him OutCityIdle, the
    // state he keeps if no rule changes it.
    const March march = *MarchOf(player, due.hero);
    EndWalk(player, *hero);
    if (march.type == 0)
        PutHome(player, *hero);
    else if (HasMovedAway(player.realm, march))
    {
        Inform(player, "行军", Filled("那座城已经迁走，{0}正在回城。", {hero->name}));
        SendHome(player, *hero);
    }
    else
    {
        Raise(player, Arrived{*hero, MarchType{march.type}, march.target, march.lord});
        const HeroState state{hero->state}; // of the others he hears once their fight or their work is over
        if (state == HeroState::InCityIdle || Takes(state, HeroOrder::ComeHome) ||
            Takes(state, HeroOrder::LeaveBarracks))
            Inform(player, "行军", Filled("{0}到了。", {hero->name}));
    }
}

/// Gives where he goes.
MapCell SetOut(Player& player, const auto& order, bool isInstant)
{
    ZModel::HeroData& hero = HeroOf(player, order.heroId);
    Require(order.type >= 1 && order.type <= static_cast<int32_t>(MarchType::ApeBoss));
    Require(CanSetOut(HeroState{hero.state}, MarchType{order.type}), "1834");
    // Both are filled through the event by the rule that knows this kind of march; without a goal
    // the order goes no further.
    std::optional<MapCell> goal;
    int32_t deposit = 0;
    Raise(player,
          SettingOut{hero, MarchType{order.type}, order.cityId, order.playerUid, {order.x, order.y}, goal, deposit});
    RequireOnMap(Need(goal ? &*goal : nullptr));
    // His limit is 500,000 plus what carts have added, less what he carries: with 5,000 added and
    // 300,000 on him, 205,000 more can go. The sum is made in 64 bits so that it can't overflow.
    Require(order.inputFood <= int64_t{500'000} + hero.addFood - hero.food, "带不了这么多。");
    // His state tells which barracks is charged, 0 standing for the castle. BeginWalk changes that
    // state, so the charge has to come before it.
    ChargeGold(player, HeroState{hero.state} == HeroState::AtBarracks ? hero.barracksId : 0, order.inputFood);
    hero.food += order.inputFood;
    Charge(player, kGold, deposit);
    BeginWalk(player, hero, {hero.id, order.cityId, order.playerUid, order.type, {.to = *goal}, deposit}, isInstant);
    return *goal;
}

void MarchTo(Player& player, const C2F_HeroMoveTargetPos& request, F2C_HeroMoveTargetPos& reply)
{
    SetOut(player, request, false);
    reply.heroId = request.heroId;
}

// Shared by both kinds of instant journey. The reply takes the goal from SetOut, since the hero's
// own x and y still hold the cell he left until Arrive has run.
void LeapTo(Player& player, const auto& order, auto& reply)
{
    const MapCell goal = SetOut(player, order, true);
    reply.heroId = order.heroId;
    reply.food = HeroOf(player, order.heroId).food;
    reply.x = goal.x;
    reply.y = goal.y;
}

// Costs an item of the Swiftness kind on top of the food and the deposit that SetOut charges.
void ArriveAtOnce(Player& player, const C2F_MarchPreciseMove& request, F2C_MarchPreciseMove& reply)
{
    ChargeAnyOfKind(player, ItemKind::Swiftness);
    LeapTo(player, request, reply);
}

// Makes an order of type Expedition without a cell or a lord, so the rule that answers SettingOut
// has to find the goal from the city's id.
void TravelByPost(Player& player, const C2F_HeroExpedition& request, F2C_HeroExpedition& reply)
{
    LeapTo(player,
           C2F_MarchPreciseMove{.heroId = request.heroId,
                                .inputFood = request.inputFood,
                                .type = static_cast<int32_t>(MarchType::Expedition),
                                .cityId = request.cityId},
           reply);
}

// Refuses a hero whose state doesn't allow the order, before the caller changes anything.
ZModel::HeroData& HeroWhoTakes(HeroOrder order, Player& player, int64_t id)
{
    ZModel::HeroData& hero = HeroOf(player, id);
    Require(Takes(HeroState{hero.state}, order), "1834");
    return hero;
}

void Halt(Player& player, const C2F_HeroInSituRemain& request, F2C_HeroInSituRemain& reply)
{
    ZModel::HeroData& hero = HeroWhoTakes(HeroOrder::Halt, player, request.heroId);
    // Also gives back the deposit and writes the cell where he stopped, which the reply then
    // reads.
    EndWalk(player, hero);
    reply = {.x = hero.x, .y = hero.y, .heroId = hero.id, .food = hero.food};
}

/// A lord whose city he has helped to defend hears that he leaves.
ZModel::HeroData& HeroWhoComesHome(Player& player, int64_t id)
{
    ZModel::HeroData& hero = HeroWhoTakes(HeroOrder::ComeHome, player, id);
    if (HeroState{hero.state} != HeroState::HelpCityDefence) return hero;
    // The host is found by the cell on which the hero stands, among the castles and barracks of
    // the whole realm. That must happen before he leaves, as EndWalk replaces the state that shows
    // him to be a helper.
    const auto isHere = [&](const auto& city) { return MapCell{city.x, city.y} == MapCell{hero.x, hero.y}; };
    for (Player* lord : player.realm.Players())
        if (const Player& host = *lord;
            isHere(*host.profile) || std::ranges::any_of(host.Get<BarracksCities>().cities, isHere))
            Inform(*lord, "1849", Filled("{0}召回了协助你守城的英雄{1}。", {player.profile->userName, hero.name}));
    return hero;
}

// He walks to the castle at the usual pace, even if he came from a barracks.
void Recall(Player& player, const C2F_RecallHero& request, F2C_RecallHero&)
{
    SendHome(player, HeroWhoComesHome(player, request.heroId));
}

// Skips the walk: PutHome takes him off the map at once, so no MarchEnds is scheduled for him.
void ComeHomeAtOnce(Player& player, const C2F_MomentBackCity& request, F2C_MomentBackCity& reply)
{
    PutHome(player, HeroWhoComesHome(player, request.heroId));
    ChargeAnyOfKind(player, ItemKind::Homecoming);
    reply.heroId = request.heroId;
}

void Locate(Player& player, const C2F_OrientationHeroPos& request, F2C_OrientationHeroPos& reply)
{
    constexpr int32_t merchant = 1;
    // For a merchant, heroId is the merchant's id. The event writes into this cell by reference,
    // so the castle stands if no rule has him on the road.
    MapCell cell = HomeOf(player);
    if (request.state == merchant)
        Raise(player, MerchantSought{request.heroId, cell});
    else
        cell = WhereIs(player, HeroOf(player, request.heroId));
    reply = {.x = cell.x, .y = cell.y};
}

void ShowWalker(Player& player, const C2F_HeroMoveInfo& request, F2C_HeroMoveInfo& reply)
{
    Player& lord = Need(player.realm.Find(request.uid));
    const ZModel::HeroData& hero = HeroOf(lord, request.heroId);
    reply = {.soldierList = hero.soldierList,
             .heroName = hero.name,
             .icon = hero.proId,
             .lv = hero.lv,
             .state = hero.state,
             .playerName = lord.profile->userName,
             .numble = HeadsIn(hero.soldierList),
             .morale = hero.morale,
             .uid = lord.id,
             .heroId = hero.id,
             .quality = hero.quality,
             .rpcId = request.rpcId};
}

/// As many as the hero can take along.
void AddCarts(Player& player, const C2F_HayDeliveryAddGold& request, F2C_HayDeliveryAddGold&)
{
    constexpr int32_t perCart = 5000, most = 5'000'000;
    // This is no food itself, but raises the limit that SetOut checks.
    int32_t& carried = HeroOf(player, request.heroId).addFood;
    // Cut down to what still fits: with 4,990,000 carried, a request for 5 gives 10,000 / 5,000 =
    // 2 carts. At the limit it is 0, and the request is refused before an item is taken.
    const int32_t num = std::min(request.num, (most - carried) / perCart);
    Require(num > 0, "带不了这么多。");
    ChargeAnyOfKind(player, ItemKind::HayCart, num);
    carried += perCart * num;
}

void Waylay(Player& player, const C2F_InterceptHero& request, F2C_InterceptHero&)
{
    Player& lord = Need(player.realm.Find(request.othUid));
    ZModel::HeroData& own = HeroWhoTakes(HeroOrder::Waylay, player, request.heroId);
    ZModel::HeroData& other = HeroOf(lord, request.othHeroId);
    Require(HeroState{other.state} == HeroState::OutCityIdle || HeroState{other.state} == HeroState::Moveing, "1834");
    // Keeps out the lord's own heroes too, as they share his nation.
    Require(lord.profile->nationId != player.profile->nationId);
    Require(!HasEffect(lord, other.id, Effect::Shelter), "对方受到庇护。");
    // Measured by WhereIs, as the x and y of a walking hero are out of date.
    Require((PlaceOf(WhereIs(player, own)) - PlaceOf(WhereIs(lord, other))).Length() <= 7, "目标太远了。");
    // After the other checks, because it counts towards what the other lord may suffer today.
    Attack(player, lord);
    if (const March* march = MarchOf(lord, other.id))
    {
        // Set aside before EndWalk erases it, so that EndWaylaying can take it up again.
        lord.Get<Interrupted>().marches.push_back(*march);
        // It has to be an explicit 0, as an empty deposit would count as 200,000 for one who goes
        // to build a barracks.
        lord.Get<Interrupted>().marches.back().deposit = 0; // he has it back
    }
    EndWalk(lord, other);
    const Army waylaid{.camp = 2, .lord = lord.id, .hero = other.id};
    OpenBattle(
        player.realm,
        {.type = WarState::Intercept, .armies = {{.lord = player.id, .hero = own.id}, waylaid}, .subject = lord.id});
}

/// The loser goes home.
void EndWaylaying(Realm& realm, const BattleEnded& end)
{
    if (end.battle.type != WarState::Intercept) return;
    for (const Army& army : end.battle.armies)
    {
        if (!FindHero(realm, army)) continue; // his files were lost meanwhile
        Player& lord = *realm.Find(army.lord);
        ZModel::HeroData& hero = HeroOf(lord, army.hero);
        const EContestState outcome = end.OutcomeFor(army.camp);
        Report(lord, EventState::Intercept, outcome, "拦截", end.details);
        if (lord.id == end.battle.subject)
            TellAbsent(lord, "拦截", Filled("你的英雄{0}遭到拦截，详情见战报。", {hero.name}));

        // Whoever was stopped on his way and hasn't lost sets out anew from where he stands, with
        // the time worked out for the rest of the way. The entry is erased in either case, or it
        // would turn up again after a later fight.
        auto& interrupted = lord.Get<Interrupted>().marches;
        if (outcome == EContestState::Lose)
            SendHome(lord, hero);
        else if (const March* march = FindIn(interrupted, &March::hero, hero.id))
            BeginWalk(lord, hero, *march, false);
        std::erase_if(interrupted, [&](const March& march) { return march.hero == hero.id; });
    }
}

// As a lord logs in, sends home those heroes whose state speaks of a walk, a fight or a wait that
// nothing bears out any more.
void FindLostHeroes(Player& player, const LoggedIn&)
{
    const auto isLost = [&](const ZModel::HeroData& hero)
    {
        using enum HeroState;
        constexpr std::array waiting{ArenaQueueUp, Challengeing, Battlegroundqueue, NestBossRoom, GloryDoor};
        const HeroState state{hero.state};
        // Without its March such a walk would not end, as Arrive does nothing when it finds none.
        if (state == Moveing) return !MarchOf(player, hero.id);
        if (!Takes(state, HeroOrder::EnterBattle) && !std::ranges::count(waiting, state)) return false;
        // A rule that still has him says so through the event. If none does and he is in no
        // battle, he would be stuck in this state.
        const Missed missed{hero.id};
        Raise(player, missed);
        return !missed.isFound && !IsInBattle(player, hero.id);
    };
    for (ZModel::HeroData& hero : player.Get<Heroes>().heroes)
        if (isLost(hero)) SendHome(player, hero);
}

/// Those who are in the city move with it, also helpers of other lords, and all who are just fighting there.
void BringHeroes(Player& player, const CityMoved& city)
{
    const auto isInside = [&](const Player& lord, const ZModel::HeroData& hero)
    {
        const HeroState state{hero.state};
        const bool isOfBarracks = &lord == &player && city.barracks != 0 && hero.barracksId == city.barracks;
        const bool isThere =
            state == HeroState::HelpCityDefence || state == HeroState::Plunder || state == HeroState::DePlunder;
        // A walking hero is left out: his x and y hold the cell where he set out, which may match
        // though he has long left.
        return MapCell{hero.x, hero.y} == city.from && !MarchOf(lord, hero.id) && (isOfBarracks || isThere);
    };
    // Goes through the heroes of the whole realm. Those inside the castle need no change, as
    // WhereIs takes their place from HomeOf.
    EachHero(player.realm, isInside,
             [&](Player&, auto& hero)
             {
                 hero.x = city.to.x;
                 hero.y = city.to.y;
             });
}

/// Others are in a city, a nest or a miracle, whose window their card would cover at each tap.
bool IsInTheOpen(const ZModel::HeroData& hero)
{
    using enum HeroState;
    constexpr std::array states{OutCityIdle, Moveing, AttMon, ResGather, Intercept, ApeBoss};
    return IsOutside(hero) && std::ranges::count(states, HeroState{hero.state}) > 0;
}

void AddWalkers(Player&, const Surveyed& survey)
{
    const Player& lord = survey.lord;
    for (const auto& hero : lord.Get<Heroes>().heroes)
    {
        // What counts is where he is now, not his goal, so a walker comes into view and leaves it
        // on his way.
        const MapCell here = WhereIs(lord, hero);
        if (!IsInTheOpen(hero) || !survey.Sees(here)) continue;
        const March* march = MarchOf(lord, hero.id);
        // One who stands gets a walk from his cell to the same cell, so that both cases fill the
        // entry alike. In it x and y are a place in the world, tX and tY a cell.
        const Walk walk = march ? march->walk : Walk{here, here};
        survey.map.heros.push_back({.x = walk.Place().x,
                                    .y = walk.Place().y,
                                    .tX = walk.to.x,
                                    .tY = walk.to.y,
                                    .uid = lord.id,
                                    .name = hero.name,
                                    .userName = lord.profile->userName,
                                    .proId = hero.proId,
                                    .heroId = hero.id,
                                    .state = hero.state,
                                    .quality = hero.quality,
                                    .nationId = lord.profile->nationId,
                                    .speedTime = walk.Pace()});
    }
}

// These handlers are named nowhere else, so one left out of this list would not run.
const Rules kRules = {MarchTo, ArriveAtOnce,   TravelByPost, Arrive,      Halt,
                      Recall,  ComeHomeAtOnce, Locate,       ShowWalker,  AddCarts,
                      Waylay,  EndWaylaying,   AddWalkers,   BringHeroes, FindLostHeroes};
} // namespace

// Ten seconds for a world unit, in a straight line between the centres of the cells, cut to whole
// seconds: 4.55 units take 45. The same cell gives 0.
int64_t SecondsToWalk(MapCell from, MapCell to)
{
    constexpr float secondsForAUnit = 10;
    return static_cast<int64_t>((PlaceOf(to) - PlaceOf(from)).Length() * secondsForAUnit);
}

// A march of type 0 without a deposit. Arrive looks at the type first and puts him inside, even if
// the castle has moved since he set out.
void SendHome(Player& player, ZModel::HeroData& hero)
{
    BeginWalk(player, hero, {.hero = hero.id, .walk = {.to = HomeOf(player)}}, false);
}

void PutHome(Player& player, ZModel::HeroData& hero)
{
    // Has to come first, as it writes a state and a cell of its own, which the next lines replace.
    EndWalk(player, hero);
    SetState(hero, HeroState::InCityIdle);
    hero.x = hero.y = 0;
    // Food he hasn't used comes back as gold, one for one. The exchange leaves 0, so that it isn't
    // granted twice.
    Grant(player, kGold, std::exchange(hero.food, 0));
}
} // namespace Server
