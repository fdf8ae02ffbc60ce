#include "server/rules/city/Chancellor.h"

#include "protocol/C2F_SettingAutoData.h"
#include "protocol/C2F_SettingAutoOk.h"
#include "protocol/F2C_SettingAutoData.h"
#include "protocol/F2C_SettingAutoOk.h"
#include "server/rules/items/Inventory.h"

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
    constexpr size_t choresOfGrade[] = {0, 1, 2, 9};
    Require(request.indexList.size() <= choresOfGrade[std::clamp(StewardGrade(player), 0, 3)], "1776");
    player.Get<Chancellor>().chores = request.indexList;
}

const Rules kRules = {ShowChores, ChooseChores};
} // namespace

bool IsDelegated(Player& player, Chore chore)
{
    return std::ranges::count(player.Get<Chancellor>().chores, static_cast<int32_t>(chore)) > 0 &&
           StewardGrade(player) > 0;
}
} // namespace Server
