/*
 * Runs a union's siege from its opening to the last battle. OpenSiege sets the end time in the
 * union's info and stores a fresh Siege under its name; EnterSiege opens quiet battles against an
 * army picked by the current wave. While they run, RenewRankings adds the damage so far to copies
 * of the stored totals and tells the watchers. EndWave then adds damage and wave to the stored
 * Siege and pays the coins. The end time is checked on entering, not at the end, so a battle begun
 * in time still counts.
 */
#include "config/tables/UnitTables.h"
#include "protocol/C2F_EnterTranscriptCity.h"
#include "protocol/C2F_OpenTranscriptCity.h"
#include "protocol/C2F_OpenTranscriptCityToPlayer.h"
#include "protocol/C2F_TranscriptCityDoudueAward.h"
#include "protocol/G2C_SendShowTips.h"
#include "protocol/W2C_TranscriptCityDamage.h"
#include "server/rules/battle/Combat.h"
#include "server/rules/contests/Queues.h"
#include "server/rules/unions/Unions.h"
#include "server/rules/world/Map.h"

// Bandits besiege a union for half an hour. Its members beat back one wave after the other, a hero at a time.
namespace Server
{
namespace
{
struct Siege
{
    int32_t wave = 1;
    std::vector<ZModel::TranscriptCityDamage> damage; // by member
    std::vector<int64_t> doubled;                     // battles whose reward counts twice

    MEMBERS(wave, damage, doubled)
};
/// Of the realm, by union.
struct Sieges
{
    std::map<std::string, Siege> all;
    MEMBERS(all)
};
/// What those who fight for a union were last told, by its name.
struct SiegeNews
{
    std::map<std::string, Siege> told;
};

void OpenSiege(Player& player, const C2F_OpenTranscriptCity&, F2C_OpenTranscriptCity&)
{
    constexpr int32_t coupons = 500, seconds = 30 * 60;
    F2C_UnionInfo& info = RequireOfficer(player).info;
    Require(info.weiChengEndTime <= Now(), "围城已经开启");
    Charge(player, kCoupon, coupons);
    info.weiChengEndTime = Now() + seconds;
    // Storing an empty Siege drops the wave, damage and doubled battles of the union's last siege,
    // so this one starts at wave 1.
    player.realm.Get<Sieges>().all[info.name] = {};
    player.realm.TellUnion(info.name, C2F_OpenTranscriptCityToPlayer{.endtime = info.weiChengEndTime});
    // That message shows only in the union's window.
    player.realm.TellUnion(
        info.name, G2C_SendShowTips{.content = "匪兵围城了。半小时内，在公会的“围城”里派英雄讨伐，可得公会币。"});
}

/// They grow with the waves, as wild monsters do with their level. Animals besiege nobody.
Army BanditsOf(int32_t wave)
{
    constexpr std::array<std::string_view, 6> bands{"山贼", "流寇", "叛军", "水匪", "蛮族", "沙盗"};
    // The first matching row is taken even if its level is above the wave, so that a low wave
    // still has an army. After that each row within the wave replaces the one before, so the
    // table's order decides: with levels 1, 3 and 5 at wave 4, level 3 stays.
    int32_t strongest = 0;
    for (const MonsterProperty& row : MonsterAsset::Instance().ProList)
        if (row.type == 1 && std::ranges::count(bands, row.name) > 0 && (strongest == 0 || row.level <= wave))
            strongest = row.ID32();
    return ArmyOfRow(WarState::Monster, strongest);
}

void EnterSiege(Player& player, const C2F_EnterTranscriptCity& request, F2C_EnterTranscriptCity& reply)
{
    const F2C_UnionInfo& info = UnionOf(player).info;
    Require(info.weiChengEndTime > Now(), "战斗已经结束。");
    reply.heroId = IdleHero(player, request.heroId).id;
    const int32_t wave = player.realm.Get<Sieges>().all[info.name].wave;
    // The wave goes along as the subject, because the siege may have moved on before this battle
    // ends; EndWave compares the two.
    OpenBattle(player.realm, {.type = WarState::EncircleCity,
                              .armies = {{.lord = player.id, .hero = request.heroId}, BanditsOf(wave)},
                              .subject = wave,
                              .isQuiet = true});
}

void DoubleReward(Player& player, const C2F_TranscriptCityDoudueAward&, F2C_TranscriptCityDoudueAward&)
{
    constexpr int32_t coupons = 20;
    const Combat* combat = WatchedBy(player);
    Require(combat && combat->battle.type == WarState::EncircleCity, "战斗已经结束。");
    auto& doubled = player.realm.Get<Sieges>().all[UnionOf(player).info.name].doubled;
    // The key stays in the list until EndWave pays the battle, so one battle can be doubled only
    // once.
    Require(std::ranges::count(doubled, combat->battle.key) == 0);
    doubled.push_back(combat->battle.key);
    Charge(player, kCoupon, coupons);
}

void AddDamage(Siege& siege, const Player& player, int64_t damage)
{
    // Each member has one row, found by id. A new row starts at 0 damage and takes his name as it
    // is at that moment.
    auto* entry = FindIn(siege.damage, &ZModel::TranscriptCityDamage::uid, player.id);
    if (!entry) entry = &siege.damage.emplace_back(player.profile->userName, 0, player.id);
    entry->dam += damage;
}

void TellRanking(Player& player, const Siege& siege)
{
    player.Tell(W2C_TranscriptCityDamage{.boCount = siege.wave, .datas = siege.damage});
}

// A passing picture of one union's siege. What is added to it never reaches the stored Siege.
struct Fighting
{
    Siege siege; // with what all members deal now
    std::vector<Player*> watchers;
};
std::map<std::string, Fighting> FightsByUnion(Realm& realm)
{
    std::map<std::string, Fighting> fights;
    const auto& sieges = std::as_const(realm).Get<Sieges>().all;
    for (const Battle& battle : RunningBattles(realm))
    {
        Player* player = battle.type == WarState::EncircleCity ? realm.Find(battle.armies[0].lord) : nullptr;
        const Combat* combat = player ? WatchedBy(*player) : nullptr;
        const Union* own = player ? FindUnion(*player) : nullptr;
        // Counts a battle only while its own lord watches it and his union has a siege stored.
        if (!combat || !own || combat->battle.key != battle.key || !sieges.contains(own->info.name)) continue;
        // The stored siege is copied for the first battle of a union, and later battles add to
        // that same copy. EnterSiege puts the player's army first, so armies[0] and tallies[0] are
        // his.
        Fighting& fight = fights.try_emplace(own->info.name, sieges.at(own->info.name)).first->second;
        AddDamage(fight.siege, *player, combat->tallies[0].damage);
        fight.watchers.push_back(player);
    }
    return fights;
}

void RenewRankings(Realm& realm, const Beat&)
{
    const auto fights = FightsByUnion(realm);
    auto& told = realm.Scratch<SiegeNews>().told;
    // A union without a watched battle is forgotten, so its next one is compared with an empty
    // Siege and told anew.
    std::erase_if(told, [&](const auto& news) { return !fights.contains(news.first); });
    for (const auto& [name, fight] : fights)
        if (!IsSame(std::exchange(told[name], fight.siege), fight.siege))
            for (Player* watcher : fight.watchers) TellRanking(*watcher, fight.siege);
}

void EndWave(Realm& realm, const BattleEnded& end)
{
    constexpr int64_t damageForACoin = 100, mostCoins = 500;
    if (end.battle.type != WarState::EncircleCity) return;
    Player& player = Need(realm.Find(end.battle.armies[0].lord));
    S2C_GetSLGEventDataMsg details = end.details;
    // Who has left his union by now still gets the report, but no coins, and his damage is not
    // counted.
    if (const Union* own = FindUnion(player))
    {
        Siege& siege = realm.Get<Sieges>().all[own->info.name];
        const int64_t damage = end.tallies[0].damage;
        AddDamage(siege, player, damage);
        // Others may have beaten the same one; and a later one belongs to an earlier siege, or to the union he was in.
        siege.wave += end.winner == 1 && end.battle.subject == siege.wave;
        // Watched battles of fellow members are added to the stored damage for the ranking he sees
        // at the end. Without any, the stored siege is shown.
        const auto others = FightsByUnion(realm);
        const auto fights = others.find(own->info.name);
        if (end.IsWatchedBy(player.id)) TellRanking(player, fights == others.end() ? siege : fights->second.siege);
        // The cap comes before the doubling: 12,345 damage gives 123 coins, or 246 doubled, and
        // 80,000 gives 500, or 1000 doubled.
        details.exp = static_cast<int32_t>(std::min(damage / damageForACoin, mostCoins));
        if (std::erase(siege.doubled, end.battle.key) > 0) details.exp *= 2;
        Thank(player, details.exp);
    }
    Report(player, EventState::EncircleCity, end.OutcomeFor(1), "围城", details, end.IsWatchedBy(player.id));
}

const Rules kSiegeRules = {OpenSiege, EnterSiege, DoubleReward, RenewRankings, EndWave};
} // namespace
} // namespace Server
