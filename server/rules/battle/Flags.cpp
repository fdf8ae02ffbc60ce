/*
 * Lets a lord take a flag and turns held flags into points. Occupy checks the request and hands it
 * to TakeFlag; CountPoints, called by Tick once a second, pays the camps from the same list of
 * holders, and Judge reads those points. The records for the lords are built anew from the tallies
 * on each request.
 */
#include "protocol/C2F_BattlegroundUserData.h"
#include "protocol/C2W_BattlegroundOccupyFlag.h"
#include "protocol/C2W_OwnBattlegroundInfo.h"
#include "protocol/W2C_OccupyFlagData.h"
#include "server/rules/battle/Combat.h"

// Battles with flags: who holds them, the points that they earn, and what each lord has done.

namespace Server
{
namespace
{
void Occupy(Player& player, const C2W_BattlegroundOccupyFlag& request, W2C_BattlegroundOccupyFlag&)
{
    constexpr int64_t standing = 7000; // of the eight seconds, which begin while his last step is shown
    Combat& combat = Need(WatchedBy(player));
    const Fighter& fighter = Need(combat.Find(request.entityId));
    const auto flag = std::ranges::find(combat.battle.flags, MapCell{request.x, request.y});
    Require(combat.IsOn() && combat.CommanderOf(fighter) == player.id && flag != combat.battle.flags.end());
    // Measured on the battle's own clock, in which steppedAt is kept; a new step starts the wait
    // again.
    Require(fighter.IsUp() && StepsBetween(fighter.cell, *flag) <= 1 && combat.clock >= fighter.steppedAt + standing);
    combat.TakeFlag(fighter, static_cast<size_t>(flag - combat.battle.flags.begin()));
}

ZModel::BattleWarData RecordOf(const Combat& combat, size_t army)
{
    // Null when no player leads the army; its record then has numbers but no name.
    const Player* lord = combat.realm.Find(combat.battle.armies[army].lord);
    const Tally& tally = combat.tallies[army];
    ZModel::BattleWarData record{.dillNum = tally.kills, .flagNum = tally.flags, .deadNum = tally.deaths};
    if (lord)
    {
        record.uid = lord->id;
        record.userName = lord->profile->userName;
    }
    // The latest return among the army's fighters, as a time and not a wait, rounded up to
    // seconds: 12,001 ms gives 13.
    for (const Fighter& fighter : combat.fighters)
        if (fighter.army == army) record.time = std::max(record.time, (fighter.risesAt + 999) / 1000);
    return record;
}

// These two are asked every second, also between the end and the way out.

void ShowOwnRecord(Player& player, const C2W_OwnBattlegroundInfo&, W2C_OwnBattlegroundInfo& reply)
{
    const Combat* combat = WatchedBy(player);
    for (size_t army = 0; combat && army < combat->battle.armies.size(); ++army)
        if (const ZModel::BattleWarData own = RecordOf(*combat, army); own.uid == player.id)
            reply = {.dillNum = own.dillNum, .reviveTime = own.time, .flagNum = own.flagNum, .deadNum = own.deadNum};
}

void ShowRecords(Player& player, const C2F_BattlegroundUserData&, F2C_BattlegroundUserData& reply)
{
    const Combat* combat = WatchedBy(player);
    for (size_t army = 0; combat && army < combat->battle.armies.size(); ++army)
        (combat->battle.armies[army].camp == 1 ? reply.red : reply.blue).push_back(RecordOf(*combat, army));
}

const Rules kFlagRules = {Occupy, ShowOwnRecord, ShowRecords};
} // namespace

void Combat::TakeFlag(const Fighter& fighter, size_t flag)
{
    // A flag that his camp holds already adds nothing to the tally.
    if (std::exchange(flagHolders[flag], fighter.camp) != fighter.camp) ++tallies[fighter.army].flags;
    TellFlags();
}

void Combat::CountPoints()
{
    constexpr int32_t pointsASecond = 2;
    // Camp 0 is nobody, so an untaken flag earns nothing; three flags earn their camp 6 points a
    // second.
    for (const int32_t camp : flagHolders)
        if (camp != 0) points[static_cast<size_t>(camp)] += pointsASecond;
    TellFlags();
}

void Combat::TellFlags()
{
    // Tick counts points in battles without flags too, and the telling stops here.
    if (battle.flags.empty() || watchers.empty()) return;
    W2C_OccupyFlagData news{.score1 = points[1], .score2 = points[2]};
    for (size_t flag = 0; flag < battle.flags.size(); ++flag)
        news.datas.push_back({.x = battle.flags[flag].x, .y = battle.flags[flag].y, .camp = flagHolders[flag]});
    Tell(news);
}
} // namespace Server
