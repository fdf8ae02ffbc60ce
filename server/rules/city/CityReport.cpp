#include "protocol/C2F_PlayerTechnologyData.h"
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

const Rules kRules = {KeepReport};
} // namespace
} // namespace Server
