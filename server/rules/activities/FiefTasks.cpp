// The lord's levels, whose tasks his device counts, and the tasks that are counted here.

#include "server/rules/activities/FiefTasks.h"
#include "server/rules/unions/Unions.h"

#include "config/tables/ActivityTables.h"
#include "engine/files/Settings.h"
#include "protocol/C2F_DengJi.h"
#include "protocol/C2F_FeifTasks.h"
#include "protocol/C2F_GetFeifTask.h"
#include "server/Rules.h"
#include "server/rules/shops/Videos.h"

namespace Server
{
namespace
{
// Both hold task ids. Progress itself isn't kept: StateOf reads it from the profile each time.
struct FiefTaskMarks
{
    std::vector<int32_t> completed, rewarded;
    MEMBERS(completed, rewarded)
};

/// A request that comes again is told the level that it has brought. The key is the build's, the same in each.
void RiseALevel(Player& player, const C2F_DengJi& request, F2C_DengJi& reply)
{
    // At level 4 a row of level 4 leads to the level in row 5, and a row of level 6 is refused.
    // Once he is at 5, the row of level 4 passes the check but changes nothing.
    const int32_t done = RowOf<taskAsset>(request.proId).level;
    Require(request.key == Settings::Text("tasks.key") && done <= player.profile->lv);
    if (done == player.profile->lv) player.profile->lv = RowOf<up_levelAsset>(done + 1).level;
    reply.lv = player.profile->lv;
}

/// What a task counts, by its `course`.
const std::map<int32_t, int32_t Profile::*> measures = {{1, &Profile::lv},
                                                        {2, &Profile::maxPeople},
                                                        {3, &Profile::reputation},
                                                        {4, &Profile::territory},
                                                        {5, &Profile::exploit}};

// Worked out anew at each call, so a task can fall back to undone when its measure in the profile
// sinks, unless it is in `completed`.
ZModel::FeifTaskData StateOf(Player& player, const Task_DataProperty& row)
{
    const FiefTaskMarks& marks = player.Get<FiefTaskMarks>();
    const auto isIn = [&](const std::vector<int32_t>& ids) { return std::ranges::count(ids, row.ID32()) > 0; };
    // A completed task shows its full target, which makes isOk true below. A `course` that isn't
    // in `measures` counts 0, so with a target above 0 such a task can only be done through
    // `completed`.
    const int32_t count = isIn(marks.completed)           ? row.target_num
                          : measures.contains(row.course) ? (*player.profile).*measures.at(row.course)
                                                          : 0;
    return {.proId = row.ID32(), .count = count, .isOk = count >= row.target_num, .isGet = isIn(marks.rewarded)};
}

// Tasks above his level are left out; those already rewarded stay in the list, with isGet set.
void ListTasks(Player& player, const C2F_FeifTasks&, F2C_FeifTasks& reply)
{
    for (const Task_DataProperty& row : Task_DataAsset::Instance().ProList)
        if (row.lv <= player.profile->lv) reply.tasks.push_back(StateOf(player, row));
}

// Checks the level again, since the request may name a task that ListTasks wouldn't show. The id
// goes into `rewarded`, which is what refuses a second request for the same task.
void Reward(Player& player, const C2F_GetFeifTask& request, F2C_GetFeifTask& reply)
{
    const Task_DataProperty& row = RowOf<Task_DataAsset>(request.proId);
    const ZModel::FeifTaskData task = StateOf(player, row);
    Require(row.lv <= player.profile->lv && task.isOk, "任务还未完成");
    Require(!task.isGet, "奖励已经领取过了");
    player.Get<FiefTaskMarks>().rewarded.push_back(request.proId);
    for (const auto& award : row.task_award) Grant(player, award.param_0, award.param_1);
    if (const Union* own = FindUnion(player)) // whose window takes these for the truth
        reply = {.exp = own->info.exp,
                 .gengXianVal = player.Get<Membership>().contribution,
                 .momey = player.Get<Membership>().coins,
                 .contribution = own->info.contribution};
}

const Rules kRules = {RiseALevel, Lasting(ListTasks), Reward};
} // namespace

// Grants nothing itself: StateOf now reports the task as done, and the reward is still fetched
// through Reward.
void CompleteFiefTask(Player& player, int32_t proId)
{
    // Comes before the pass is used, so none is spent on a task that is done already, and no id
    // gets into `completed` twice.
    Require(!StateOf(player, RowOf<Task_DataAsset>(proId)).isOk, "任务已完成");
    Require(UseSkippedVideo(player), kNoPasses);
    player.Get<FiefTaskMarks>().completed.push_back(proId);
}
} // namespace Server
