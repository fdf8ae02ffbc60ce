/*
 * Sets the table of tasks against the server's last word to list what the player can still do.
 */
#include "activities/tasks/FiefTasks.h"

#include "config/tables/ActivityTables.h"
#include "framework/ZEngine.h"
#include "records/online/CityManage.h"

const ZModel::FeifTaskData* FiefTasks::GetItem(int32_t proId)
{
    const auto& tasks = CityManage::Instance().mFeifTasks.tasks;
    const auto found = std::ranges::find(tasks, proId, &ZModel::FeifTaskData::proId);
    // Points into the list in CityManage, so it must not be kept beyond a change of that list.
    return found == tasks.end() ? nullptr : &*found;
}

std::vector<const Task_DataProperty*> FiefTasks::Offered()
{
    const bool isAlone = ZEngine::Instance().gameOperation == GameOperation::Alone;
    std::vector<const Task_DataProperty*> rows;
    for (const Task_DataProperty& row : Task_DataAsset::Instance().ProList)
    {
        if (row.show == 1 || row.type != 1 || (row.alone == 1 && isAlone)) continue;
        const ZModel::FeifTaskData* told = GetItem(row.ID32());
        // A task of which the server has told nothing counts as unrewarded and is offered.
        if (row.lv <= CityManage::Instance().mUserData.lv && !(told && told->isGet)) rows.push_back(&row);
    }
    return rows;
}
