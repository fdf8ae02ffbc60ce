#include "protocol/C2F_PlayerCityData.h"
#include "protocol/C2F_PlayerTechnologyData.h"
#include "protocol/F2C_PlayerCityData.h"
#include "protocol/F2C_PlayerTechnologyData.h"
#include "server/Rules.h"

namespace Server
{
namespace
{
/// What a city, which lives on its player's machine, has last told of its strength.
struct CityReport
{
    C2F_PlayerTechnologyData told;
    MEMBERS(told)
};

void KeepReport(Player& player, const C2F_PlayerTechnologyData& request, F2C_PlayerTechnologyData&)
{
    player.Get<CityReport>().told = request;
}

void NameLord(Player& player, const C2F_PlayerCityData& request, F2C_PlayerCityData& reply)
{
    const Profile& lord = Need(player.realm.Find(request.uid)).profile;
    reply.userName = lord.userName;
    reply.lv = lord.lv;
}

const Rules kRules = {KeepReport, NameLord};
} // namespace
} // namespace Server
