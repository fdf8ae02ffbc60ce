/*
 * Moves soldiers between two lists, those who stay and those who are carried. Pressing a stack
 * opens a picker with a direction, 0 to carry and 1 to send home. The picker's answer comes back
 * as a BeltSoldierEvent, and Move then takes the count from one list, adds it to the other and
 * redraws both.
 */
#include "windows/neighbours/Muster.h"

#include "framework/window/SceneManager.h"
#include "records/TextProtocol.h"
#include "save/RoleManager.h"
#include "windows/neighbours/Stacks.h"

namespace
{
using Stack = soldier_list_resp::userSoldier;

void PickCount(const Stack& stack, int32_t direction)
{
    SceneManager::Instance().ShowWindos("UIPanel/QPH/BeltSoldierPanel", WT_NoClose,
                                        {Kestrum::userSoldier{stack.soldierId, stack.numble}, direction});
}

// A negative count takes soldiers away. Taking 50 from a stack of 50 leaves 0, and the stack is
// erased, so no empty stacks remain in the list.
void AddTo(SiegeRecord::Lines& list, int32_t soldierId, int32_t count)
{
    const auto found = std::ranges::find(list, soldierId, &Stack::soldierId);
    if (found == list.end())
        list.push_back({soldierId, count});
    else
        found->numble += count;
    std::erase_if(list, [](const Stack& stack) { return stack.numble < 1; });
}
} // namespace

// To be called once per window: it appends to cityHaveSoldiers without emptying it first, so a
// second call would double the stacks.
void Muster::Begin()
{
    for (const Stack& stack : RoleManager::Instance().soldier_list_resp->cityHaveSoldiers)
        if (stack.soldierId != Campaigns::wallSoldier) cityHaveSoldiers.push_back(stack);
    events.RegEvent("BeltSoldierEvent", [this](const Args& args) { Move(args); });
    Refresh();
}

void Muster::ShowStaying(int32_t index, ItemCell& cell) { ShowStack(cell, cityHaveSoldiers[index]); }

void Muster::ShowCarried(int32_t index, ItemCell& cell) { ShowStack(cell, carrySoldier[index]); }

void Muster::Carry(int32_t index) { PickCount(cityHaveSoldiers[index], 0); }

void Muster::SendHome(int32_t index) { PickCount(carrySoldier[index], 1); }

void Muster::Move(const Args& args)
{
    const bool isCarried = args.Get<int32_t>(0) == 0;
    const int32_t soldierId = args.Get<int32_t>(1), count = args.Get<int32_t>(2);
    // A negative count would turn the move around, and 0 would change nothing.
    if (count < 1) return;
    // With 50 staying, direction 0 and count 20, the first call leaves 30 and the second makes 20
    // carried.
    AddTo(isCarried ? cityHaveSoldiers : carrySoldier, soldierId, -count);
    AddTo(isCarried ? carrySoldier : cityHaveSoldiers, soldierId, count);
    Refresh();
}

void Muster::Refresh()
{
    // Only those who stay are sorted by id; the carried keep the order in which their kinds were
    // first picked.
    std::ranges::sort(cityHaveSoldiers, {}, &Stack::soldierId);
    F_SoldierImage->Refurbish(static_cast<int32_t>(cityHaveSoldiers.size()));
    F_GrooveImage->Refurbish(static_cast<int32_t>(carrySoldier.size()));
    // Carrying everyone along doesn't count as having nobody: both lists must be empty.
    F_Nobody.SetActive(cityHaveSoldiers.empty() && carrySoldier.empty());
}
