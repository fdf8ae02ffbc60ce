#include "protocol/C2F_SettingAutoData.h"
#include "protocol/C2F_SettingAutoOk.h"
#include "protocol/F2C_SettingAutoData.h"
#include "protocol/F2C_SettingAutoOk.h"
#include "server/Rules.h"

namespace Server
{
namespace
{
/// The chores that the lord leaves to his chancellor.
struct Chancellor
{
    std::vector<int32_t> chores;

    MEMBERS(chores)
};

void ShowChores(Player& player, const C2F_SettingAutoData&, F2C_SettingAutoData& reply)
{
    reply.indexList = player.Get<Chancellor>().chores;
}

void ChooseChores(Player& player, const C2F_SettingAutoOk& request, F2C_SettingAutoOk&)
{
    player.Get<Chancellor>().chores = request.indexList;
}

const Rules kRules = {ShowChores, ChooseChores};
} // namespace
} // namespace Server
