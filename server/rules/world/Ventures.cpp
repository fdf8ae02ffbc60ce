/*
 * Runs the marches for hunting, gathering, visits and barracks. When a hero sets out, a check
 * tests the order and writes its goal; when he arrives, another rule acts on the march type. A
 * hunt is closed by the end of its battle and gathering by a scheduled GatheringEnds. The rules
 * share the same events, so each must let pass the march types that are not its own. Ventures
 * holds a player's daily hunts and his places for gatherers, and Loot serves both kinds of reward.
 */
#include "config/tables/UnitTables.h"
#include "engine/Random.h"
#include "protocol/C2F_AddGatherCount.h"
#include "protocol/C2F_GatherCount.h"
#include "protocol/C2F_WildMonsterAdAddCount.h"
#include "protocol/C2F_WildMonsterCount.h"
#include "protocol/S2C_GetSLGEventDataMsg.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/city/Territory.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/shops/Videos.h"
#include "server/rules/social/Mail.h"
#include "server/rules/world/Map.h"

// What heroes march for: monsters, gathering, visits and barracks.

namespace Server
{
namespace
{
constexpr int32_t huntsADay = 20, gatheringSeconds = 300;

// NewDay resets the two counts of hunts, while gatherers starts at 2 and keeps what BuyGatherer
// adds.
struct Ventures
{
    int32_t huntsToday = 0, extraHunts = 0, gatherers = 2;
    std::map<int64_t, int32_t> gathering; // the sites of those who are on their way or there, by hero
    MEMBERS(huntsToday, extraHunts, gatherers, gathering)
};
// Holds ids and no references, because the hero may be gone when it falls due.
struct GatheringEnds
{
    int64_t hero = 0;
    int32_t site = 0;
    MEMBERS(hero, site)
};

const MonsterProperty& MonsterRow(int64_t id, int type)
{
    const MonsterProperty& row = RowOf<MonsterAsset>(static_cast<int32_t>(id));
    // The id comes with the order, so a row of another kind is refused: hunts expect type 1, 3 or
    // 5 by their march, gathering expects 4.
    Require(row.type == type);
    return row;
}

/// Wild monsters and sites lie close to every city.
MapCell NearHome(const Player& lord, const MonsterProperty& row, int32_t aside)
{
    // The last two bits of the row's id spread the places over four cells. For a city at (100,
    // 100), row 1006 and aside 2 the bits give 2 and the place is (102, 103).
    return {lord.profile->x + aside, lord.profile->y + 1 + (row.ID32() & 3)};
}

void CheckHunt(Player& player, const SettingOut& order)
{
    using enum MarchType;
    // Kind 0 means that the march is no hunt and is left to the other checks.
    const int kind = order.type == WorldAttMon ? 1 : order.type == MassNestBoss ? 3 : order.type == ApeBoss ? 5 : 0;
    if (kind == 0) return;
    const MonsterProperty& monster = MonsterRow(order.target, kind);
    Require(order.type == ApeBoss || order.hero.lv >= monster.level, "1835"); // all may hunt the world's boss
    // A wild monster is placed beside the hunter's own city, so each lord meets it elsewhere; the
    // other two stand where the table puts them.
    order.goal =
        order.type == WorldAttMon ? NearHome(player, monster, 2) : MapCell{monster.pos.at(0), monster.pos.at(1)};
    if (order.type != MassNestBoss) TakeHunt(player); // there each fight does
}

void Hunt(Player& player, const Arrived& at)
{
    if (at.type != MarchType::WorldAttMon && at.type != MarchType::ApeBoss) return;
    const WarState type = at.type == MarchType::ApeBoss ? WarState::ApeBoss : WarState::Monster;
    const auto monster = static_cast<int32_t>(at.target);
    // The hunter must be the first army, as EndHunt takes player and hero from armies[0].
    OpenBattle(player.realm, {.type = type,
                              .monId = monster,
                              .armies = {{.lord = player.id, .hero = at.hero.id}, ArmyOfRow(type, monster)}});
}

void EndHunt(Realm& realm, const BattleEnded& end)
{
    const Battle& battle = end.battle;
    if (battle.type != WarState::Monster && battle.type != WarState::ApeBoss) return;
    Player& player = Need(realm.Find(battle.armies[0].lord));
    ZModel::HeroData& hero = HeroOf(player, battle.armies[0].hero);
    const MonsterProperty& monster = RowOf<MonsterAsset>(battle.monId);
    S2C_GetSLGEventDataMsg details = end.details;
    // Loot writes what it grants into the details, so it has to run before the report is sent.
    if (end.winner == 1) Loot(player, monster, details, hero.id);
    // The inner assignment puts the same experience into the report that the hero gains. A row
    // without an award gives none.
    if (end.winner == 1 && !monster.exp_award.empty())
        hero.exp += details.exp = Studied(player, Studies::Gain::Experience, monster.exp_award[0]);
    Report(player, battle.type == WarState::Monster ? EventState::Monster : EventState::ApeBoss, end.OutcomeFor(1),
           monster.name, details, end.IsWatchedBy(player.id));
    // Only a hero left idle outside is sent home; in any other state he is not touched.
    if (HeroState{hero.state} == HeroState::OutCityIdle) SendHome(player, hero);
}

void CountHunts(Player& player, const C2F_WildMonsterCount&, F2C_WildMonsterCount& reply)
{
    reply.count = HuntsLeft(player);
}

void AddHunt(Player& player, const C2F_WildMonsterAdAddCount&, F2C_WildMonsterAdAddCount&)
{
    // The count is raised before it is compared, so five extra hunts a day pass and the sixth is
    // refused.
    Require(++player.Get<Ventures>().extraHunts <= 5, "今天的次数已用完。");
    RequireVideo(player);
}

void ForgetHunts(Player& player, const NewDay&)
{
    player.Get<Ventures>().huntsToday = player.Get<Ventures>().extraHunts = 0;
}

/// Without those who have been halted or called back.
std::map<int64_t, int32_t>& Gatherers(Player& player)
{
    auto& gathering = player.Get<Ventures>().gathering;
    // Entries are not removed at the moment a hero is halted or recalled, so whoever counts places
    // must come through here first. What stays are heroes on the march, intercepting or gathering.
    std::erase_if(gathering,
                  [&](const auto& entry)
                  {
                      const auto* hero = FindIn(player.Get<Heroes>().heroes, &ZModel::HeroData::id, entry.first);
                      return !hero || (HeroState{hero->state} != HeroState::Moveing &&
                                       HeroState{hero->state} != HeroState::Intercept &&
                                       HeroState{hero->state} != HeroState::ResGather);
                  });
    return gathering;
}

void CheckGathering(Player& player, const SettingOut& order)
{
    if (order.type != MarchType::ResGather) return;
    const MonsterProperty& site = MonsterRow(order.target, 4);
    Require(order.hero.lv >= site.level, "1835");
    // With two places and two heroes under way, 2 < 2 fails and a third is refused.
    Require(std::ssize(Gatherers(player)) < player.Get<Ventures>().gatherers, "采集的英雄已达上限。");
    // Written only after the sweep and the count, so the hero does not count against himself.
    // Being kept by hero, he can hold no more than one place.
    player.Get<Ventures>().gathering[order.hero.id] = site.ID32();
    order.goal = NearHome(player, site, -2);
}

void Gather(Player& player, const Arrived& at)
{
    if (at.type != MarchType::ResGather) return;
    SetState(at.hero, HeroState::ResGather);
    // The hero's endTime and the scheduled event get the same moment, 300 seconds from now.
    Schedule(player, at.hero.endTime = Now() + gatheringSeconds,
             GatheringEnds{at.hero.id, static_cast<int32_t>(at.target)});
}

void EndGathering(Player& player, const GatheringEnds& due)
{
    // A hero who no longer exists brings no loot and no report.
    if (!FindIn(player.Get<Heroes>().heroes, &ZModel::HeroData::id, due.hero)) return;
    S2C_GetSLGEventDataMsg details{.proId = due.site};
    Loot(player, MonsterRow(due.site, 4), details);
    Report(player, EventState::ResGather, true, MonsterRow(due.site, 4).name, details);
    // The place is given up here and not left to Gatherers, whose sweep goes only by the hero's
    // state.
    player.Get<Ventures>().gathering.erase(due.hero);
    SendHome(player, HeroOf(player, due.hero));
}

void CountGatherers(Player& player, const C2F_GatherCount&, F2C_GatherCount& reply)
{
    // Two heroes at one site put its id in twice, so the count is of heroes and not of sites.
    for (const auto& [hero, site] : Gatherers(player)) reply.proids.push_back(site);
    reply.count = static_cast<int32_t>(reply.proids.size());
    reply.maxCount = player.Get<Ventures>().gatherers;
}

void BuyGatherer(Player& player, const C2F_AddGatherCount&, F2C_AddGatherCount&)
{
    Charge(player, kCoupon, 500);
    ++player.Get<Ventures>().gatherers;
}

/// Raids begin so, too.
void CheckVisit(Player& player, const SettingOut& order)
{
    using enum MarchType;
    if (order.type != PayAVisit && order.type != HelpCityDefence && order.type != Plunder) return;
    const Player& lord = Need(player.realm.Find(order.lord));
    Require(&lord != &player, "1906");
    // The target chooses between castle and barracks. A helper has to stand on exactly this cell,
    // as IsGuard knows him by it.
    order.goal = HomeOf(lord, order.target);
}

void Visit(Player& player, const Arrived& at)
{
    ZModel::HeroData& hero = at.hero;
    if (at.type == MarchType::PayAVisit)
    {
        GrantReputation(player, 5);
        SendHome(player, hero);
        Inform(player, "行军", Filled("{0}拜访完毕，声望+5。", {hero.name}));
    }
    // The helper stays, and from now on his state and cell let Defenders count him among the
    // guards. Arrivals to plunder pass through here untouched, since Raid handles them.
    if (at.type == MarchType::HelpCityDefence)
    {
        SetState(hero, HeroState::HelpCityDefence);
        if (Player* lord = player.realm.Find(at.lord))
            Inform(*lord, "1849",
                   Filled("{0}派英雄{1}带{2}名士兵来协助你守城。",
                          {player.profile->userName, hero.name, HeadsIn(hero.soldierList)}));
    }
}

// Used twice: as the deposit when the hero sets out and as the charge when the camp is founded.
constexpr int32_t barracksPrice = 200'000;

void RequireRoomForBarracks(Player& player, MapCell cell)
{
    RequireFree(player.realm, cell);
    // With the usual limit of 2, a lord with one camp may found another and one with two may not.
    Require(player.Get<BarracksCities>().cities.size() < (player.profile->isyzzd ? 5 : 2), "营寨已达上限。");
}

void CheckWalk(Player& player, const SettingOut& order)
{
    using enum MarchType;
    // For these two the player picks the cell himself; the marches below take their goal from his
    // own city or camp.
    if (order.type == WorldMarch || order.type == BuildBarracks) order.goal = order.asked;
    if (order.type == BarracksMoveCity) order.goal = HomeOf(player);
    if (order.type == SummonBarracks)
    {
        const ZModel::BarracksCity& camp = Need(CampOf(player, order.target));
        order.goal = MapCell{camp.x, camp.y};
    }
    if (order.type == BuildBarracks)
    {
        // Checked before the march and again in FoundCamp, because the cell may be taken or
        // another camp founded on the way.
        RequireRoomForBarracks(player, order.asked);
        order.deposit = barracksPrice;
    }
}

void FoundCamp(Player& player, MapCell place)
{
    // A tenth of the price, 20,000, stays in the new camp as its gold.
    constexpr int32_t firstGold = barracksPrice / 10; // its own houses bring more
    RequireRoomForBarracks(player, place);
    Charge(player, kGold, barracksPrice);
    auto& camps = player.Get<BarracksCities>().cities;
    // The number is worked out before the camp is added, so the first is called 2 and the second
    // 3, after the city itself.
    camps.push_back({.id = player.realm.NewId(),
                     .x = place.x,
                     .y = place.y,
                     .cityName = fmt::format("{}{}", player.profile->cityName, camps.size() + 2),
                     .gold = firstGold});
}

/// Into his barracks, with the gold that he brings, or back to the castle.
void MoveIn(Player& player, const Arrived& at)
{
    using enum MarchType;
    ZModel::HeroData& hero = at.hero;
    if (at.type == BarracksMoveCity)
    {
        // Cleared before he is put home, so that he no longer belongs to any barracks.
        hero.barracksId = 0;
        PutHome(player, hero);
    }
    if (at.type != BuildBarracks && at.type != SummonBarracks) return;
    const MapCell here{hero.x, hero.y};
    if (at.type == BuildBarracks) Attempt(player, "英雄", [&] { FoundCamp(player, here); });
    // One loop serves both the new camp and an old one. If no camp of his stands on this cell, as
    // when the founding fails, the hero's state and gold are left alone.
    for (const ZModel::BarracksCity& camp : player.Get<BarracksCities>().cities)
        if (MapCell{camp.x, camp.y} == here)
        {
            hero.barracksId = camp.id;
            SetState(hero, HeroState::AtBarracks);
            // The food he carries is paid in as gold and set to 0 in the same step, so it cannot
            // be paid twice.
            GrantGold(player, camp.id, std::exchange(hero.food, 0));
        }
}

const Rules kRules = {CheckHunt,   Hunt,           EndHunt, Lasting(CountHunts), AddHunt,
                      ForgetHunts, CheckGathering, Gather,  EndGathering,        Lasting(CountGatherers),
                      BuyGatherer, CheckVisit,     Visit,   CheckWalk,           MoveIn};
} // namespace

int32_t HuntsLeft(const Player& player)
{
    const Ventures& ventures = player.Get<Ventures>();
    // With 2 extra hunts and 7 done today, 20 + 2 - 7 leaves 15.
    return huntsADay + ventures.extraHunts - ventures.huntsToday;
}

void TakeHunt(Player& player)
{
    // Tested before the count goes up, so a hunt is never taken beyond the day's allowance.
    Require(HuntsLeft(player) > 0, "今天的次数已用完。");
    ++player.Get<Ventures>().huntsToday;
}

void Loot(Player& player, const MonsterProperty& row, S2C_GetSLGEventDataMsg& details, int64_t heroId)
{
    for (const res_awards_Data& award : row.res_awards)
    {
        // Each award is rolled on its own, so a victory may bring several or none. A roll runs
        // from 0 to 99: an appear of 100 always comes and one of 0 never does.
        if (Random::Range(0, 100) >= award.appear) continue;
        details.itemDatas.push_back(
            {.itemId = award.id, .num = Random::Range(award.num1, award.num2 + 1), .heroId = heroId});
        // The number is read back from the details, as a second roll could grant something other
        // than the report says. The + 1 above makes num2 itself possible: 2 and 5 give 2 to 5.
        Grant(player, award.id, details.itemDatas.back().num);
    }
}
} // namespace Server
