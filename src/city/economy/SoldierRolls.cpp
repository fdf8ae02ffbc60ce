#include "city/economy/SoldierRolls.h"

#include "framework/PlayerManager.h"
#include "records/saves/Army.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

namespace SoldierRolls
{
namespace
{
using Line = soldier_list_resp::userSoldier;

std::vector<Line>& LinesOf(Roll roll)
{
    soldier_list_resp& rolls = *RoleManager::Instance().soldier_list_resp;
    return roll == InCity ? rolls.cityHaveSoldiers : rolls.outCityHaveSoldiers;
}

auto LineOf(Roll roll, int32_t id) { return std::ranges::find(LinesOf(roll), id, &Line::soldierId); }

void Changed(RoleManager::Figure figure, int32_t num, bool isother)
{
    RoleManager& roles = RoleManager::Instance();
    roles.SetRoleData(figure, num, isother);
    roles.mRoleInfo.AddSaves();
    roles.soldier_list_resp.AddSaves();
}

void Add(Roll roll, int32_t id, int32_t num)
{
    if (LineOf(roll, id) == LinesOf(roll).end()) LinesOf(roll).push_back({.soldierId = id});
    LineOf(roll, id)->numble += num;
    Changed(RoleManager::SoldierChange, num, false);
    PlayerManager::Send("TrainedSoldiersCountTask", {id, num});
    PlayerManager::Send("TrainedSoldiersCountTask1", {id, num});
}

void Take(Roll roll, int32_t id, int32_t num, RoleManager::Figure figure, bool isother)
{
    const auto line = LineOf(roll, id);
    if (line == LinesOf(roll).end()) return;
    num = std::min(num, line->numble);
    if ((line->numble -= num) == 0) LinesOf(roll).erase(line);
    Changed(figure, -num, isother);
}
} // namespace

int32_t GetUserSoldier(int32_t id, Roll roll)
{
    const auto line = LineOf(roll, id);
    return line == LinesOf(roll).end() ? 0 : line->numble;
}

int32_t Count()
{
    int32_t count = 0;
    for (const Roll roll : {InCity, OutCity})
        for (const Line& line : LinesOf(roll)) count += line.numble;
    return count;
}

void AddInCity(int32_t id, int32_t num)
{
    Add(InCity, id, num);
    PlayerManager::Send("UpdateAllSoldierEvent");
}

void AddOutCity(int32_t id, int32_t num) { Add(OutCity, id, num); }
void MinusInSoldier(int32_t id, int32_t num, bool isbool) { Take(InCity, id, num, RoleManager::SoldierChange, isbool); }
void MinusOutSoldier(int32_t id, int32_t num, bool isbool)
{
    Take(OutCity, id, num, RoleManager::SoldierChange, isbool);
}
void MinusWarInSoldier(int32_t id, int32_t num, bool isbool)
{
    Take(InCity, id, num, RoleManager::SoldierLoss, isbool);
}
void MinusWarOutSoldier(int32_t id, int32_t num, bool isbool)
{
    Take(OutCity, id, num, RoleManager::SoldierLoss, isbool);
}
} // namespace SoldierRolls
