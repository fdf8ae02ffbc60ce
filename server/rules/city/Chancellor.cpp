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

int32_t MostChores(Player& player)
{
    constexpr int32_t choresOfGrade[] = {0, 1, 2, 9};
    return choresOfGrade[std::clamp(StewardGrade(player), 0, 3)];
}

void ShowChores(Player& player, const C2F_SettingAutoData&, F2C_SettingAutoData& reply)
{
    reply.indexList = player.Get<Chancellor>().chores;
}

void ChooseChores(Player& player, const C2F_SettingAutoOk& request, F2C_SettingAutoOk&)
{
    Require(std::ssize(request.indexList) <= MostChores(player), "1776");
    player.Get<Chancellor>().chores = request.indexList;
}

const Rules kRules = {ShowChores, ChooseChores};
} // namespace

/// A steward who follows a chancellor sees to the first of what that one did.
bool IsDelegated(Player& player, Chore chore)
{
    const auto& chores = player.Get<Chancellor>().chores;
    return std::ranges::find(chores, static_cast<int32_t>(chore)) - chores.begin() <
           std::min<int64_t>(MostChores(player), std::ssize(chores));
}
} // namespace Server
