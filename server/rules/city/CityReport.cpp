#include "battle/entry/Opponents.h"
#include "protocol/C2F_PlayerCityData.h"
#include "protocol/C2F_PlayerTechnologyData.h"
#include "protocol/C2F_SendCityWarClearData.h"
#include "protocol/C2F_SendCityWarEndData.h"
#include "protocol/C2F_SendCityWarSoldier.h"
#include "protocol/C2F_SendWarCitySoldierTechnologyData.h"
#include "server/Rules.h"
#include "server/rules/social/Friends.h"
#include "server/rules/social/Mail.h"
#include "server/rules/world/Mercy.h"

// Cities live on their players' machines, and so do sieges. The server passes on what defends a city, and who fell.

namespace Server
{
namespace
{
/// What a city, which lives on its player's machine, has last told of its strength.
struct CityReport
{
    C2F_PlayerTechnologyData told;
    int64_t besieged = 0;                        // the player whom its army has marched on
    std::vector<ZModel::CitySoldierItem> fallen; // defenders that it hasn't struck off yet
    MEMBERS(told, besieged, fallen)
};

void KeepReport(Player& player, const C2F_PlayerTechnologyData& request, F2C_PlayerTechnologyData&)
{
    player.Get<CityReport>().told = request;
}

void NameLord(Player& player, const C2F_PlayerCityData& request, F2C_PlayerCityData& reply)
{
    const Profile& lord = *Need(player.realm.Find(request.uid)).profile;
    reply.userName = lord.userName;
    reply.lv = lord.lv;
}

/// The computer's lords have no city that could tell of itself.
void ManWall(Player& player, const Enriched& rich)
{
    if (!player.IsComputer()) return;
    player.Get<CityReport>() = {
        .told = {.soldiers = {{20001, 6 * rich.level}, {20002, 3 * rich.level}, {20006, rich.level}},
                 .bannerHp = 200 * rich.level,
                 .greatwallHp = 500 * rich.level}};
}

/// Whoever has fallen there is replaced over night.
void ManWalls(Realm& realm, const NewDay&)
{
    for (Player* lord : realm.Players()) ManWall(*lord, {lord->profile->lv});
}

void BeginSiege(Player& player, const C2F_SendWarCitySoldierTechnologyData& request,
                F2C_SendWarCitySoldierTechnologyData& reply)
{
    constexpr int32_t leastLevel = 45;
    Player& defender = Need(player.realm.Find(request.uid));
    Require(defender.id != player.id);
    Require(!AreFriends(player, defender.id), "1467");
    Require(player.profile->lv >= leastLevel, "1508");
    Require(defender.profile->lv >= leastLevel, "1506");
    Attack(player, defender);
    const C2F_PlayerTechnologyData& defence = defender.Get<CityReport>().told;
    reply.ownDatas = player.Get<CityReport>().told.datas;
    reply.soldiers = defence.soldiers;
    reply.enemyDatas = defence.datas;
    reply.bannerHp = defence.bannerHp;
    reply.greatwallHp = defence.greatwallHp;
    player.Get<CityReport>().besieged = defender.id;
}

void TellFallen(Player& player, const LoggedIn&)
{
    if (const auto& fallen = player.Get<CityReport>().fallen; !fallen.empty())
        player.Tell(C2F_SendCityWarSoldier{.soldiers = fallen});
}

/// Of ten defenders who fall, nine recover, and stand on the walls again once the city has reported anew.
void EndSiege(Player& player, const C2F_SendCityWarEndData& request, F2C_SendCityWarEndData&)
{
    Require(request.uid != 0 && std::exchange(player.Get<CityReport>().besieged, 0) == request.uid);
    Player& defender = Need(player.realm.Find(request.uid));
    CityReport& city = defender.Get<CityReport>();
    const auto seenKind = [](const auto& stack) { return InEnemyColours(stack.soldierId); }; // by the besieger
    C2F_SendCityWarSoldier notice;
    int32_t fallen = 0, dead = 0;
    for (const auto& loss : request.soldiers)
    {
        const auto stack = std::ranges::find(city.told.soldiers, InEnemyColours(loss.soldierId), seenKind);
        const int32_t num = stack != city.told.soldiers.end() ? std::min(loss.num, stack->num) : 0;
        if (num < 1) continue;
        stack->num -= num;
        notice.soldiers.push_back({stack->soldierId, num / 10, player.realm.NewId()});
        city.fallen.push_back(notice.soldiers.back());
        fallen += num;
        dead += num / 10;
    }
    if (notice.soldiers.empty()) return;
    defender.Tell(notice);
    constexpr int32_t fallenForMerit = 4;
    Grant(player, kExploit, fallen / fallenForMerit);
    Inform(player, "围城", Filled("{0}名守军倒下，军功+{1}。", {fallen, fallen / fallenForMerit}));
    Inform(defender, "围城",
           Filled("{0}攻打了你的城池，{1}名守军倒下，其中{2}名阵亡，其余都会归队。",
                  {player.profile->userName, fallen, dead}));
}

/// His city says so for each line of a notice. Earlier versions don't name it, and mean the first.
void StrikeOff(Player& player, const C2F_SendCityWarClearData& request, F2C_SendCityWarClearData&)
{
    auto& fallen = player.Get<CityReport>().fallen;
    const auto line = request.number == 0 ? fallen.begin()
                                          : std::ranges::find(fallen, request.number, &ZModel::CitySoldierItem::number);
    if (line != fallen.end()) fallen.erase(line);
}

const Rules kRules = {KeepReport, NameLord, ManWall, ManWalls, BeginSiege, TellFallen, EndSiege, StrikeOff};
} // namespace
} // namespace Server
