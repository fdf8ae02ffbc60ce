#include "server/rules/city/Chancellor.h"

#include "protocol/C2F_SettingAutoData.h"
#include "protocol/C2F_SettingAutoOk.h"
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

/// A steward who follows a chancellor sees to the first of what that one did.
std::vector<int32_t> ChoresDone(Player& player)
{
    auto chores = player.Get<Chancellor>().chores;
    chores.resize(std::min<size_t>(chores.size(), MostChores(player)));
    return chores;
}

void ShowChores(Player& player, const C2F_SettingAutoData&, F2C_SettingAutoData& reply)
{
    reply.indexList = ChoresDone(player);
}

void ChooseChores(Player& player, const C2F_SettingAutoOk& request, F2C_SettingAutoOk&)
{
    Require(std::ssize(request.indexList) <= MostChores(player), "1776");
    player.Get<Chancellor>().chores = request.indexList;
}

const Rules kRules = {Lasting(ShowChores), ChooseChores};
} // namespace

bool IsDelegated(Player& player, Chore chore)
{
    return std::ranges::count(ChoresDone(player), static_cast<int32_t>(chore)) > 0;
}
} // namespace Server
