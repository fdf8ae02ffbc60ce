/*
 * Connects the names that tables and displays use with ResourceType, and reads or changes the
 * matching counts. GetResType translates a name, the GetResTypeValue overloads look up a value and
 * pass the caller's mesh to AddMessageEvent, and SetGameData changes a count and then sends the
 * updates. The counts of workers, people and soldiers are in mPeopleInfo; the idle ones are asked
 * of GetIdlerValue.
 */
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

#include <algorithm>

// The figures that the tables and the displays name.

ResourceType RoleManager::GetResType(std::string_view invoke, bool isState)
{
    constexpr std::pair<std::string_view, ResourceType> figures[] = {{"to_res_food", ResourceType::Food},
                                                                     {"to_res_wood", ResourceType::Wood},
                                                                     {"to_res_iron", ResourceType::Iron},
                                                                     {"to_res_silver", ResourceType::Silver},
                                                                     {"to_res_worker", ResourceType::Worker},
                                                                     {"to_res_exp", ResourceType::Exp},
                                                                     {"to_res_stone", ResourceType::Stone},
                                                                     {"to_res_soldier", ResourceType::Soldier},
                                                                     {"to_res_prosperous", ResourceType::Prosperous}};
    // These two names depend on the caller: with isState they mean the idle ones, otherwise the
    // workers.
    if (invoke == "to_res_idler_worker" || invoke == "to_res_idler_soldier")
        return isState ? ResourceType::Idler : ResourceType::Worker;
    const auto found = std::ranges::find(figures, invoke, &std::pair<std::string_view, ResourceType>::first);
    // A name that isn't in the table comes out as Crystal, so the result alone doesn't prove that
    // crystals were meant.
    return found == std::end(figures) ? ResourceType::Crystal : found->second;
}

int64_t RoleManager::GetResTypeValue(std::string_view invoke, ResEventMesh* mesh)
{
    // Under this name the idle workers are given, not the total in mPeopleInfo->worker.
    if (invoke == "to_res_worker") return GetResTypeValue(ResourceType::Idler, mesh);
    const ResourceType figure = GetResType(invoke, false);
    // Crystals are recognised by their name, as unknown names share their type. The comparison
    // relies on the order of the values in ResourceType.
    const bool isGoods = figure <= ResourceType::Silver || invoke == "to_res_crystal";
    return isGoods ? GetResTypeValue(figure, mesh) : 0;
}

int64_t RoleManager::GetResTypeValue(ResourceType figure, ResEventMesh* mesh)
{
    int64_t value = 0;
    switch (figure)
    {
    case ResourceType::Worker:
        value = mPeopleInfo->worker;
        break;
    case ResourceType::People:
        value = mPeopleInfo->people;
        break;
    case ResourceType::Soldier:
        value = mPeopleInfo->soldier;
        break;
    case ResourceType::Idler:
        value = mPeopleInfo.GetIdlerValue();
        break;
    case ResourceType::Food:
    case ResourceType::Wood:
    case ResourceType::Iron:
    case ResourceType::Silver:
    case ResourceType::Crystal:
    case ResourceType::Stone:
        break;
    // Leaves before AddMessageEvent, so the mesh isn't passed on for a figure without a case.
    default:
        return 0;
    }
    AddMessageEvent(figure, mesh);
    return value;
}

// Gives the record that the figure belongs to, or null when there is none to save; marking it as
// changed is left to the caller. With 20 workers, Worker and 5 make 25, update Worker and then
// Idler, and give the record of mPeopleInfo.
Save_File* RoleManager::SetGameData(ResourceType figure, int32_t num)
{
    if (figure == ResourceType::None || figure == ResourceType::Coupon || figure == ResourceType::BagSell)
        return nullptr;
    int32_t* count = figure == ResourceType::Worker    ? &mPeopleInfo->worker
                     : figure == ResourceType::People  ? &mPeopleInfo->people
                     : figure == ResourceType::Soldier ? &mPeopleInfo->soldier
                                                       : nullptr;
    if (count) *count += num;
    EventUpdateMethods(figure);
    // A change in any of the three counts also refreshes whatever shows the idle ones.
    if (count) EventUpdateMethods(ResourceType::Idler);
    if (figure == ResourceType::Idler) return nullptr;
    const bool isOfPeople = count || figure == ResourceType::Level || figure == ResourceType::Exp;
    // The cast gives both branches one common pointer type, which the conditional operator needs.
    return isOfPeople ? static_cast<Save_File*>(&*mPeopleInfo) : &*mRoleInfo;
}
