/*
 * Answers the operators' requests by reading or overwriting the Profile of the player named in
 * them, and keeps the Bans and DailyCounts that other rules rely on. Every request handled here
 * passes through ForOperators, so the handlers themselves don't check rank. Three rules run on
 * events of players instead: one turns away the banned, and two fill the counts that TellCounts
 * later adds up.
 */
#include "server/rules/operators/Operators.h"

#include "config/tables/ItemTables.h"
#include "protocol/C2F_GMAdCountUser.h"
#include "protocol/C2F_GMBanAccount.h"
#include "protocol/C2F_GMChangeUserData.h"
#include "protocol/C2F_GMFindOnLineUser.h"
#include "protocol/C2F_MGMaxLvCard.h"
#include "protocol/C2F_MGPlayerInfo.h"
#include "protocol/C2F_MGShengJiEquip.h"
#include "protocol/C2G_GetPlayerOnLineNumble.h"
#include "protocol/C2G_ResetCsvDataManager.h"

// The operator's console: looking players up, changing what they have, banning them.

namespace Server
{
namespace
{
void LookUp(Player& asking, const C2F_MGPlayerInfo& request, F2C_MGPlayerInfo& reply)
{
    const Profile& profile = *Subject(asking, request.uid).profile;
    reply = {.pName = profile.userName,
             .inge = profile.ava,
             .pay = profile.pay,
             .gold = profile.gold,
             .crystal = profile.crystal,
             .lv = profile.lv,
             .money = profile.remainingSum,
             .beiKe = profile.conch};
}

void ChangeRecord(Player& asking, const C2F_GMChangeUserData& request, F2C_GMChangeUserData&)
{
    // One negative number refuses the whole request, before anything is written. The values
    // replace the old ones rather than adding to them, so a 0 empties that purse.
    Require(std::min({request.criy, request.gold, request.ava, request.lv, request.money, request.beike}) >= 0);
    Profile& profile = *Subject(asking, request.uid).profile;
    profile.crystal = request.criy;
    profile.gold = request.gold;
    profile.ava = request.ava;
    profile.remainingSum = request.money;
    profile.conch = request.beike;
    if (request.lv > 0) profile.lv = request.lv; // a blank field: nobody has level 0
}

void GrantSuit(Player& asking, const C2F_MGShengJiEquip& request, F2C_MGShengJiEquip&)
{
    Player& player = Subject(asking, request.uid);
    // Here `state` is the row of the suit; its pieces for the hero and for the soldiers are
    // granted together.
    const auto& suit = RowOf<deitysuitdataAsset>(request.state);
    for (const auto* pieces : {&suit.heroequips, &suit.soldierequips})
        for (const auto& piece : *pieces) Grant(player, piece.param_0, piece.param_1);
}

void GrantLevel(Player& asking, const C2F_MGMaxLvCard& request, F2C_MGMaxLvCard&)
{
    int32_t& level = Subject(asking, request.uid).profile->lv;
    // Someone already above 45 isn't set back.
    level = std::max(level, 45);
}

void CountOnline(Player& asking, const C2G_GetPlayerOnLineNumble&, G2C_GetPlayerOnLineNumble& reply)
{
    reply.count = static_cast<int32_t>(std::ranges::count_if(asking.realm.Players(), &Player::IsOnline));
}

void ListOnline(Player& asking, const C2F_GMFindOnLineUser&, F2C_GMFindOnLineUser& reply)
{
    for (const Player* player : asking.realm.Players())
        if (const Profile& profile = *player->profile; player->IsOnline())
            reply.users.push_back(
                {.uid = player->id, .name = profile.userName, .lv = profile.lv, .natId = profile.nationId});
}

void Ban(Player& asking, const C2F_GMBanAccount& request, F2C_GMBanAccount&)
{
    // The states come in pairs: 1 bans and 2 lifts the ban, 3 mutes and 4 lifts that. Only 1 and 3
    // need a number of days.
    const bool isLifted = request.state % 2 == 0;
    Require(request.state >= 1 && request.state <= 4 && (isLifted || request.day > 0));
    Player& player = Subject(asking, request.uid);
    // A new ban replaces the old end instead of extending it: state 3 with 2 days mutes until two
    // days from now, whatever was set before. Lifting writes 0, which lies in the past for
    // KeepOutTheBanned and RequireVoice alike.
    Bans& bans = player.Get<Bans>();
    (request.state <= 2 ? bans.bannedUntil : bans.mutedUntil) = isLifted ? 0 : Now() + request.day * kDay;
}

void KeepOutTheBanned(Player& player, const Asking&)
{
    // A ban ends by itself once its time is reached; nothing has to clear it.
    Require(player.Get<Bans>().bannedUntil <= Now(), "账号已被封禁");
}

// Counts logins, not players: who comes three times in a day counts three times. The first login
// of a day makes its entry if there is none yet.
void CountLogin(Player& player, const LoggedIn&) { ++player.realm.Get<DailyCounts>().Today().logins; }

void CountNewcomer(Player& player, const Created&)
{
    // The computer's players are left out, or they would swell the registrations here and in
    // TellNewcomers.
    if (!player.IsComputer()) player.realm.Get<DailyCounts>().newcomers.push_back({player.id, Now()});
}

void TellCounts(Player& asking, const C2F_GMAdCountUser&, F2C_GMAdCountUser& reply)
{
    const DailyCounts& counts = asking.realm.Get<DailyCounts>();
    reply.userCount = static_cast<int32_t>(counts.newcomers.size());
    for (const auto& [number, day] : counts.days)
    {
        // The totals cover all days on record, so they are added before older days are skipped.
        reply.adCount += day.adverts;
        reply.payCount += day.paid;
        // Leaves the last 30 days, today among them: if today is day 100, day 70 is skipped and
        // day 71 is the first listed.
        if (number <= DayOf(Now()) - 30) continue;
        // Registrations aren't counted by day as logins are, but found by comparing each
        // newcomer's day with this one.
        const auto isNew = [&](const auto& newcomer) { return DayOf(newcomer.time) == number; };
        reply.items.push_back({.time = StartOfDay(number),
                               .payCount = day.paid,
                               .adCount = day.adverts,
                               .registerCount = static_cast<int32_t>(std::ranges::count_if(counts.newcomers, isNew)),
                               .loginCount = day.logins});
    }
}

// The tables are those of the build, so there is nothing to read anew.
const Rules kRules = {ForOperators<LookUp>,
                      ForOperators<ChangeRecord>,
                      ForOperators<GrantSuit>,
                      ForOperators<GrantLevel>,
                      ForOperators<CountOnline>,
                      ForOperators<ListOnline>,
                      ForOperators<Ban>,
                      ForOperators<TellCounts>,
                      ForOperators<Accept<C2G_ResetCsvDataManager>>,
                      KeepOutTheBanned,
                      CountLogin,
                      CountNewcomer};
} // namespace
} // namespace Server
