/*
 * Lists the activity, task and arena tables by their source, and builds or filters the groups of
 * rows they hand out.
 */
#include "config/tables/ActivityTables.h"

#include "config/TableList.h"

CSV_TABLE(ActivityDataAsset)
CSV_TABLE(LimitActivityDataAsset)
ASSET_TABLE(activityAsset)
CSV_TABLE(Activity_DataAsset)
CSV_TABLE(Task_DataAsset)
CSV_TABLE(taskAsset)
ASSET_TABLE(up_levelAsset)
CSV_TABLE(extremitychallengeAsset)
CSV_TABLE(extremitychallengeawardAsset)
CSV_TABLE(arenaawardAsset)
CSV_TABLE(noviceAsset)

void taskAsset::InitData()
{
    // The groups hold pointers into ProList, so its rows must not move after this.
    for (const taskProperty& row : ProList) lvTaskDict[row.level].push_back(&row);
}

extremitychallengeAsset::Rows extremitychallengeAsset::GetList(int type) const
{
    return All([&](const auto& row) { return row.type == type; });
}

extremitychallengeawardAsset::Rows extremitychallengeawardAsset::GetList(int type) const
{
    return All([&](const auto& row) { return row.type == type; });
}
