#include "protocol/C2F_TransportItem.h"
#include "server/rules/city/Defences.h"

namespace Server
{
namespace
{
/// From one facility to another, at once.
void Transport(Player& player, const C2F_TransportItem& request, F2C_TransportItem&)
{
    Require(request.num > 0, "没有要送的军粮。");
    Require(request.num <= FacilityOf(player, request.id).food);
    FacilityOf(player, request.id).food -= request.num;
    FacilityOf(player, request.targetId).food += request.num;
}

const Rules kRules = {Transport};
} // namespace
} // namespace Server
