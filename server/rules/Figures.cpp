#include "protocol/G2C_ChangeRoleData.h"
#include "protocol/S2C_InformPlayerFiefData.h"
#include "server/Rules.h"

// Keeps the client's copy of the profile up to date, whoever changes it.

namespace Server
{
namespace
{
struct Figure
{
    int32_t att; // its number in the push
    int32_t Profile::* member;
};
constexpr Figure figures[] = {
    {13, &Profile::maxPeople},    {14, &Profile::soldierPeople},
    {15, &Profile::workePeople},  {17, &Profile::drillsoldierPeople},
    {18, &Profile::reputation},   {27, &Profile::bagNum},
    {28, &Profile::territory},    {29, &Profile::exploit},
    {30, &Profile::humanHeart},   {31, &Profile::pay},
    {32, &Profile::vip},          {34, &Profile::remainingSum},
    {35, &Profile::conch},        {37, &Profile::usenoadcount},
    {38, &Profile::maxnoadcount},
};

void TellFigure(Player& player, int32_t att, const std::string& text)
{
    player.Tell(S2C_InformPlayerFiefData{.att = att, .str = text});
}

void TellChanges(Player& player, const Changed<Profile>& change)
{
    const Profile &before = change.before, &now = *player.profile;
    const auto money = [](const Profile& of)
    { return G2C_ChangeRoleData{.ava = of.ava, .crystal = of.crystal, .lv = of.lv, .gold = of.gold}; };

    if (money(now) != money(before)) player.Tell(money(now));
    if (now.userName != before.userName) TellFigure(player, 1, now.userName);
    if (now.cityName != before.cityName) TellFigure(player, 2, now.cityName);
    if (now.isMonth != before.isMonth) TellFigure(player, 39, now.isMonth ? "1" : "0");
    for (const auto& [att, member] : figures)
        if (now.*member != before.*member) TellFigure(player, att, std::to_string(now.*member));
}

/// Also those that are 0: his game may have been asleep as they fell, or still show another lord's.
void TellFigures(Player& player, const LoggedIn&)
{
    for (const auto& [att, member] : figures) TellFigure(player, att, std::to_string((*player.profile).*member));
}

const Rules kRules = {TellChanges, TellFigures};
} // namespace
} // namespace Server
