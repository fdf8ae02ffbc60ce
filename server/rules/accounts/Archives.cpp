#include "protocol/C2F_CreateArchive.h"
#include "protocol/C2F_OpenCloudsArchive.h"
#include "protocol/C2F_ReadData.h"
#include "protocol/C2F_SaveData.h"
#include "protocol/F2C_CreateArchive.h"
#include "protocol/F2C_OpenCloudsArchive.h"
#include "protocol/F2C_ReadData.h"
#include "protocol/F2C_SaveData.h"
#include "server/Rules.h"

// The client keeps its archives itself, and only asks for leave. What stands in for the cloud needs no keys.

namespace Server
{
namespace
{
void OpenCloud(Player& player, const C2F_OpenCloudsArchive&, F2C_OpenCloudsArchive&)
{
    if (!std::exchange(player.profile->isarchive, true)) Charge(player, kCoupon, 30);
}

const Rules kRules = {OpenCloud, Accept<C2F_CreateArchive>, Accept<C2F_SaveData>, Accept<C2F_ReadData>};
} // namespace
} // namespace Server
