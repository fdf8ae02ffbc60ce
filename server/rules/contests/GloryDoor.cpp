/*
 * Leads one hero through consecutive rows of the stage table and pays a reward for each victory.
 * BeginRun spends a run, puts the hero into the GloryDoor state and notes his first stage in
 * attProid; FightStage opens the battle for that stage, and EndStage pays and moves on to the next
 * row or ends the run. An attProid of 0 means that no run is under way. The hero's state and the
 * record must agree, so EndRun resets both together.
 */
#include "config/tables/UnitTables.h"
#include "protocol/C2F_AddCountGloryDoor.h"
#include "protocol/C2F_AttackGloryDoor.h"
#include "protocol/C2F_BeginAttGloryDoor.h"
#include "protocol/C2F_GloryDoorInfo.h"
#include "protocol/C2F_JingJiGloryDoor.h"
#include "protocol/C2F_QuitAttackGloryDoor.h"
#include "protocol/HeroData.h"
#include "protocol/M2C_InformAttGloryDoor.h"
#include "protocol/S2C_GetSLGEventDataMsg.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/contests/Queues.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/world/Map.h"

// A run through the glory door: stage after stage with one hero, until he fails, quits, or has beaten the last.
namespace Server
{
namespace
{
constexpr int32_t stagesInATier = 6, lastTier = 4;

struct GloryDoor
{
    // Here minLevel is the tier at which the next run starts, and count the runs still to be had.
    F2C_GloryDoorInfo info{.count = 1};
    int32_t times = 1;           // that this run's rewards are paid
    // Kept from run to run, since EndRun resets info alone.
    std::vector<int32_t> beaten; // stages, whose first reward he has had

    MEMBERS(info, times, beaten)
};

/// Between two stages; none while he fights.
ZModel::HeroData* HeroAtTheDoor(Player& player)
{
    auto* hero = FindIn(player.Get<Heroes>().heroes, &ZModel::HeroData::id, player.Get<GloryDoor>().info.heroId);
    return hero && HeroState{hero->state} == HeroState::GloryDoor ? hero : nullptr;
}

void FindAtTheDoor(Player& player, const Missed& missed)
{
    const ZModel::HeroData* hero = HeroAtTheDoor(player);
    // Or-ed in, so that a hero whom another rule has already found stays found.
    missed.isFound |= hero && hero->id == missed.hero;
}

void EndRun(Player& player)
{
    // The hero must be released first: HeroAtTheDoor looks him up by info.heroId, which the next
    // step clears.
    if (ZModel::HeroData* hero = HeroAtTheDoor(player)) SetState(*hero, HeroState::InCityIdle);
    F2C_GloryDoorInfo& info = player.Get<GloryDoor>().info;
    // What isn't named here falls back to its default, so heroId and attProid are cleared while
    // the runs left and the chosen tier survive.
    info = {.count = info.count, .minLevel = info.minLevel};
}

void ShowDoor(Player& player, const C2F_GloryDoorInfo&, F2C_GloryDoorInfo& reply)
{
    reply = player.Get<GloryDoor>().info;
}

void BeginRun(Player& player, const C2F_AttackGloryDoor& request, F2C_AttackGloryDoor&)
{
    constexpr int32_t crystalsForEachFurtherTime = 100;
    GloryDoor& door = player.Get<GloryDoor>();
    // An index of 0 to 3 stands for rewards paid one to four times, at 0, 100, 200 or 300
    // crystals.
    Require(door.info.attProid == 0 && request.index >= 0 && request.index < 4);
    Spend(door.info.count, 1, kNoAttempts);
    Charge(player, kCrystal, crystalsForEachFurtherTime * request.index);
    SetState(IdleHero(player, request.heroId), HeroState::GloryDoor);
    door.times = request.index + 1;
    door.info.heroId = request.heroId;
    // Tier 0 starts at row 1, tier 1 at row 7 and tier 4 at row 25. The run isn't held to its
    // tier: it goes on through the rows after it.
    door.info.attProid = RowOf<GloryDoortBossAsset>(1 + stagesInATier * door.info.minLevel).ID32();
}

void FightStage(Player& player, const C2F_BeginAttGloryDoor&, F2C_BeginAttGloryDoor&)
{
    constexpr WarState type = WarState::GloryDoorWaring;
    // Refuses both a player without a run and one whose hero is still fighting, so a stage can't
    // be opened twice at once.
    const int64_t hero = Need(HeroAtTheDoor(player), "1834").id;
    const auto& stage = RowOf<GloryDoortBossAsset>(player.Get<GloryDoor>().info.attProid);
    OpenBattle(player.realm, {.type = type,
                              .map = stage.mapid,
                              .monId = stage.ID32(),
                              .armies = {{.lord = player.id, .hero = hero}, ArmyOfRow(type, stage.ID32())}});
}

void PayStage(Player& player, const GloryDoortBossProperty& stage, S2C_GetSLGEventDataMsg& details)
{
    GloryDoor& door = player.Get<GloryDoor>();
    const bool isFirst = std::ranges::count(door.beaten, stage.ID32()) == 0;
    if (isFirst) door.beaten.push_back(stage.ID32());
    // A first victory pays from awarde, a repeated one from awardes. A prize of 5 in a run with
    // times at 3 gives 15, and the report shows the same number as is granted.
    for (const Params& prize : isFirst ? stage.awarde : stage.awardes)
    {
        details.itemDatas.push_back(
            {.itemId = prize.param_0, .num = prize.param_1 * door.times, .heroId = door.info.heroId});
        Grant(player, prize.param_0, details.itemDatas.back().num);
    }
}

void EndStage(Realm& realm, const BattleEnded& end)
{
    if (end.battle.type != WarState::GloryDoorWaring) return;
    Player& player = Need(realm.Find(end.battle.armies[0].lord));
    F2C_GloryDoorInfo& info = player.Get<GloryDoor>().info;
    if (info.heroId != end.battle.armies[0].hero) return; // his run was in a lost file
    const auto& stage = RowOf<GloryDoortBossAsset>(end.battle.monId);
    S2C_GetSLGEventDataMsg details = end.details;
    // Must come before EndRun, as PayStage writes info.heroId into the report and EndRun clears
    // it.
    if (end.winner == 1) PayStage(player, stage, details);
    // A defeat ends the run without touching attProid. A victory moves it on by one, and the run
    // ends when the table has no such row.
    if (end.winner != 1 || !GloryDoortBossAsset::Instance().Find(++info.attProid)) EndRun(player);
    Report(player, EventState::GloryDoorWaring, end.OutcomeFor(1), stage.name, details);
    if (end.IsWatchedBy(player.id)) player.Tell(M2C_InformAttGloryDoor{});
}

void QuitRun(Player& player, const C2F_QuitAttackGloryDoor&, F2C_QuitAttackGloryDoor&)
{
    // Ending the run in mid-fight would clear heroId, and EndStage would then drop the result of
    // that fight.
    Require(!IsInBattle(player, player.Get<GloryDoor>().info.heroId), "1834");
    EndRun(player);
}

void AddRuns(Player& player, const C2F_AddCountGloryDoor& request, F2C_AddCountGloryDoor&)
{
    // A negative number would take runs away instead of adding them.
    Require(request.num > 0);
    ChargeKind(player, request.itemId, {ItemKind::MoreRuns}, request.num);
    player.Get<GloryDoor>().info.count += request.num;
}

void ChangeTier(Player& player, const C2F_JingJiGloryDoor& request, F2C_JingJiGloryDoor&)
{
    Require(request.minLevel >= 0 && request.minLevel <= lastTier);
    // Stores the new tier and compares the old one in a single step, ahead of the charge, so
    // asking for the present tier costs no item. A run under way keeps its stage; the tier counts
    // from the next BeginRun.
    Require(std::exchange(player.Get<GloryDoor>().info.minLevel, request.minLevel) != request.minLevel,
            "已经在这个级别了。");
    ChargeKind(player, request.itemId, {ItemKind::Promotion});
}

void RenewDoor(Player& player, const NewDay&)
{
    int32_t& count = player.Get<GloryDoor>().info.count;
    // Fills up to one free run: 0 becomes 1, while 5 saved runs stay 5.
    count = std::max(count, 1);
}

const Rules kGloryDoorRules = {ShowDoor, FindAtTheDoor, BeginRun,   FightStage, EndStage,
                               QuitRun,  AddRuns,       ChangeTier, RenewDoor};
} // namespace
} // namespace Server
