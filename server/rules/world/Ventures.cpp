#include "config/tables/UnitTables.h"
#include "engine/Random.h"
#include "protocol/C2F_AddGatherCount.h"
#include "protocol/C2F_GatherCount.h"
#include "protocol/C2F_WildMonsterAdAddCount.h"
#include "protocol/C2F_WildMonsterCount.h"
#include "protocol/F2C_AddGatherCount.h"
#include "protocol/F2C_GatherCount.h"
#include "protocol/F2C_WildMonsterAdAddCount.h"
#include "protocol/F2C_WildMonsterCount.h"
#include "protocol/S2C_GetSLGEventDataMsg.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/city/Territory.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/shops/Videos.h"
#include "server/rules/social/Mail.h"
#include "server/rules/world/Map.h"
#include "server/rules/world/Mercy.h"

// What heroes march for: monsters, gathering, visits and barracks.

namespace Server
{
namespace
{
constexpr int32_t huntsADay = 20, gatheringSeconds = 300;

struct Ventures
{
    int32_t huntsToday = 0, extraHunts = 0, gatherers = 2;
    std::map<int64_t, int32_t> gathering; // the sites of those who are on their way or there, by hero
    MEMBERS(huntsToday, extraHunts, gatherers, gathering)
};
struct GatheringEnds
{
    int64_t hero = 0;
    int32_t site = 0;
    MEMBERS(hero, site)
};

const MonsterProperty& MonsterRow(int64_t id, int type)
{
    const MonsterProperty& row = RowOf<MonsterAsset>(static_cast<int32_t>(id));
    Require(row.type == type);
    return row;
}

/// Without those who have been halted or called back.
std::map<int64_t, int32_t>& Gatherers(Player& player)
{
    auto& gathering = player.Get<Ventures>().gathering;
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

constexpr int32_t barracksPrice = 200'000;

void RequireRoomForBarracks(Player& player, MapCell cell)
{
    RequireFree(player.realm, cell);
    Require(player.Get<BarracksCities>().cities.size() < (player.profile->isyzzd ? 5 : 2), "营寨已达上限。");
}

MapCell LairOf(const MonsterProperty& row) { return {row.pos.at(0), row.pos.at(1)}; }

void CheckVenture(Player& player, const SettingOut& order)
{
    using enum MarchType;
    Ventures& ventures = player.Get<Ventures>();
    if (order.type == WorldMarch || order.type == BuildBarracks) order.goal = order.asked;
    if (order.type == BarracksMoveCity) order.goal = HomeOf(player);
    if (order.type == SummonBarracks)
    {
        const auto& camp = Need(FindIn(player.Get<BarracksCities>().cities, &ZModel::BarracksCity::id, order.target));
        order.goal = MapCell{camp.x, camp.y};
    }
    if (order.type == WorldAttMon || order.type == ResGather) // they lie close to every city
        order.goal = MapCell{player.profile->x + (order.type == ResGather ? -2 : 2),
                             player.profile->y + 1 + static_cast<int32_t>(order.target & 3)};
    const int32_t kind = order.type == WorldAttMon ? 1 : order.type == MassNestBoss ? 3 : order.type == ApeBoss ? 5 : 0;
    if (kind != 0) Require(order.hero.lv >= MonsterRow(order.target, kind).level, "1835");
    if (order.type == MassNestBoss || order.type == ApeBoss) order.goal = LairOf(MonsterRow(order.target, kind));
    if (order.type == WorldAttMon || order.type == ApeBoss) TakeHunt(player); // at a nest each fight does
    if (order.type == ResGather)
    {
        const MonsterProperty& site = MonsterRow(order.target, 4);
        Require(order.hero.lv >= site.level, "1835");
        Require(std::ssize(Gatherers(player)) < ventures.gatherers, "采集的英雄已达上限。");
        ventures.gathering[order.hero.id] = site.ID32();
    }
    if (order.type == PayAVisit || order.type == HelpCityDefence || order.type == Plunder)
    {
        Require(order.lord != player.id, "1906");
        if (order.type == HelpCityDefence)
        {
            Require(!HasJustCome(player), kTooNewForWar); // or lords are made up for it
            Require(!Need(player.realm.Find(order.lord)).IsComputer(),
                    "他的城不需要协防。"); // all live on raiding them
        }
        order.goal = HomeOf(Need(player.realm.Find(order.lord)), order.target);
    }
    if (order.type == BuildBarracks)
    {
        RequireRoomForBarracks(player, order.asked);
        order.deposit = barracksPrice;
    }
}

void Hunt(Player& player, const ZModel::HeroData& hero, const MonsterProperty& monster, WarState type)
{
    OpenBattle(player.realm, {.type = type,
                              .monId = monster.ID32(),
                              .armies = {{.lord = player.id, .hero = hero.id}, ArmyOfRow(type, monster.ID32())}});
}

void EndHunt(Realm& realm, const BattleEnded& end)
{
    const Battle& battle = end.battle;
    if (battle.type != WarState::Monster && battle.type != WarState::ApeBoss) return;
    Player& player = Need(realm.Find(battle.armies[0].lord));
    ZModel::HeroData& hero = HeroOf(player, battle.armies[0].hero);
    const MonsterProperty& monster = RowOf<MonsterAsset>(battle.monId);
    S2C_GetSLGEventDataMsg details = end.details;
    if (end.winner == 1) Loot(player, monster, details, hero.id);
    if (end.winner == 1 && !monster.exp_award.empty())
        hero.exp += details.exp = Studied(player, Studies::Gain::Experience, monster.exp_award[0]);
    Report(player, battle.type == WarState::Monster ? EventState::Monster : EventState::ApeBoss, end.OutcomeFor(1),
           monster.name, details, end.IsWatchedBy(player.id));
    if (HeroState{hero.state} == HeroState::OutCityIdle) SendHome(player, hero);
}

void DoVenture(Player& player, const Arrived& at)
{
    using enum MarchType;
    ZModel::HeroData& hero = at.hero;
    if (at.type == WorldAttMon) Hunt(player, hero, MonsterRow(at.target, 1), WarState::Monster);
    if (at.type == ApeBoss) Hunt(player, hero, MonsterRow(at.target, 5), WarState::ApeBoss);
    if (at.type == PayAVisit)
    {
        GrantReputation(player, 5), SendHome(player, hero);
        Inform(player, "行军", Filled("{0}拜访完毕，声望+5。", {hero.name}));
    }
    if (at.type == HelpCityDefence)
    {
        SetState(hero, HeroState::HelpCityDefence);
        if (Player* lord = player.realm.Find(at.lord))
            Inform(*lord, "1849",
                   Filled("{0}派英雄{1}带{2}名士兵来协助你守城。",
                          {player.profile->userName, hero.name, HeadsIn(hero.soldierList)}));
    }
    if (at.type == BarracksMoveCity) hero.barracksId = 0, PutHome(player, hero);
    if (at.type == ResGather)
    {
        SetState(hero, HeroState::ResGather);
        Schedule(player, hero.endTime = Now() + gatheringSeconds,
                 GatheringEnds{hero.id, static_cast<int32_t>(at.target)});
    }
    auto& camps = player.Get<BarracksCities>().cities;
    const auto build = [&]
    {
        RequireRoomForBarracks(player, {hero.x, hero.y});
        Charge(player, kGold, barracksPrice);
        constexpr int32_t firstGold = barracksPrice / 10; // its own houses bring more
        camps.push_back({.id = player.realm.NewId(),
                         .x = hero.x,
                         .y = hero.y,
                         .cityName = fmt::format("{}{}", player.profile->cityName, camps.size() + 2),
                         .gold = firstGold});
    };
    if (at.type == BuildBarracks) Attempt(player, "英雄", build);
    for (const auto& camp : camps)
        if ((at.type == BuildBarracks || at.type == SummonBarracks) && camp.x == hero.x && camp.y == hero.y)
        {
            hero.barracksId = camp.id, SetState(hero, HeroState::AtBarracks);
            GrantGold(player, camp.id, std::exchange(hero.food, 0));
        }
}

void EndGathering(Player& player, const GatheringEnds& due)
{
    S2C_GetSLGEventDataMsg details{.proId = due.site};
    Loot(player, MonsterRow(due.site, 4), details);
    Report(player, EventState::ResGather, true, MonsterRow(due.site, 4).name, details);
    player.Get<Ventures>().gathering.erase(due.hero);
    SendHome(player, HeroOf(player, due.hero));
}

void CountGatherers(Player& player, const C2F_GatherCount&, F2C_GatherCount& reply)
{
    for (const auto& [hero, site] : Gatherers(player)) reply.proids.push_back(site), ++reply.count;
    reply.maxCount = player.Get<Ventures>().gatherers;
}

void BuyGatherer(Player& player, const C2F_AddGatherCount&, F2C_AddGatherCount&)
{
    Require(++player.Get<Ventures>().gatherers <= 30);
    Charge(player, kCoupon, 500);
}

void CountHunts(Player& player, const C2F_WildMonsterCount&, F2C_WildMonsterCount& reply)
{
    reply.count = HuntsLeft(player);
}

void AddHunt(Player& player, const C2F_WildMonsterAdAddCount&, F2C_WildMonsterAdAddCount&)
{
    Require(++player.Get<Ventures>().extraHunts <= 5, "今天的次数已用完。");
    RequireVideo(player);
}

void ForgetHunts(Player& player, const NewDay&)
{
    player.Get<Ventures>().huntsToday = player.Get<Ventures>().extraHunts = 0;
}

const Rules kRules = {EndHunt,     CheckVenture,        DoVenture, EndGathering, Lasting(CountGatherers),
                      BuyGatherer, Lasting(CountHunts), AddHunt,   ForgetHunts};
} // namespace

int32_t HuntsLeft(const Player& player)
{
    const Ventures& ventures = player.Get<Ventures>();
    return huntsADay + ventures.extraHunts - ventures.huntsToday;
}

void TakeHunt(Player& player)
{
    Require(HuntsLeft(player) > 0, "今天的次数已用完。");
    ++player.Get<Ventures>().huntsToday;
}

void Loot(Player& player, const MonsterProperty& row, S2C_GetSLGEventDataMsg& details, int64_t heroId)
{
    for (const res_awards_Data& award : row.res_awards)
    {
        if (Random::Range(0, 100) >= award.appear) continue;
        details.itemDatas.push_back(
            {.itemId = award.id, .num = Random::Range(award.num1, award.num2 + 1), .heroId = heroId});
        Grant(player, award.id, details.itemDatas.back().num);
    }
}
} // namespace Server
