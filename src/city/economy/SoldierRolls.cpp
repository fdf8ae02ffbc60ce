/*
 * Keeps two lists of soldiers, one line for a kind, and moves people between idle, army and away
 * to match. Whatever leaves a list goes through Take, and its callers go on with the number it
 * gives back, not with the one they asked for, so that rolls and people stay in step.
 */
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
using Place = RoleManager::Place;

std::vector<Line>& LinesOf(Roll roll)
{
    soldier_list_resp& rolls = *RoleManager::Instance().soldier_list_resp;
    return roll == InCity ? rolls.cityHaveSoldiers : rolls.outCityHaveSoldiers;
}

auto LineOf(Roll roll, int32_t id) { return std::ranges::find(LinesOf(roll), id, &Line::soldierId); }

void Add(Roll roll, int32_t id, int32_t num)
{
    if (LineOf(roll, id) == LinesOf(roll).end()) LinesOf(roll).push_back({.soldierId = id});
    // Searched for anew, because push_back can move the lines and spoil an earlier iterator.
    LineOf(roll, id)->numble += num;
    RoleManager::Instance().soldier_list_resp.AddSaves();
}

/// Gives how many it had.
int32_t Take(Roll roll, int32_t id, int32_t num)
{
    const auto line = LineOf(roll, id);
    if (line == LinesOf(roll).end()) return 0;
    // Asked for 50 of 30, it takes 30 and drops the line, so that no empty line stays.
    num = std::min(num, line->numble);
    if ((line->numble -= num) == 0) LinesOf(roll).erase(line);
    RoleManager::Instance().soldier_list_resp.AddSaves();
    return num;
}

void Tell(int32_t id, int32_t num)
{
    PlayerManager::Send("TrainedSoldiersCountTask", {id, num});
    PlayerManager::Send("TrainedSoldiersCountTask1", {id, num});
    PlayerManager::Send("UpdateAllSoldierEvent");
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

void Train(int32_t id, int32_t num, Roll roll)
{
    Add(roll, id, num);
    RoleManager::Instance().MovePeople(num, Place::Idle, Place::Army);
    Tell(id, num);
}

void Disband(int32_t id, int32_t num)
{
    RoleManager::Instance().MovePeople(Take(InCity, id, num), Place::Army, Place::Idle);
}

void Transfer(int32_t id, int32_t num, Roll from, Roll to)
{
    num = Take(from, id, num);
    // Stops here, or Add would make a line with nobody on it.
    if (num < 1) return;
    Add(to, id, num);
    Tell(id, num); // it counts as training
}

int32_t Bury(int32_t id, int32_t num, Roll roll)
{
    RoleManager& roles = RoleManager::Instance();
    // If 5 fall and EmptyHomes answers 3, then 3 go away and 2 become idle. `fallen` must be
    // declared first, as `residents` is worked out from it.
    const int32_t fallen = Take(roll, id, num), residents = roles.EmptyHomes(fallen, true);
    roles.MovePeople(residents, Place::Army, Place::Away);
    roles.MovePeople(fallen - residents, Place::Army, Place::Idle); // whose homes were gone: nobody is idle for them
    return fallen;
}
} // namespace SoldierRolls
