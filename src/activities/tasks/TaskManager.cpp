/*
 * Events turn into progress on the player's tasks here. UpdateTask puts up one listener per
 * condition; each event then goes to Count, which lets the condition change the task, has the
 * record saved and, once the task is done, tells the displays and the main screen. Finish reaches
 * the same end for a task that was paid for. Progress lives in RoleManager's mDataTask under the
 * event's name, while the table supplies level, target and text. The remaining functions word a
 * line of the task list and choose what shows on entering the city.
 */
#include "activities/tasks/TaskManager.h"

#include "activities/tasks/Chapters.h"
#include "activities/tasks/TaskConditions.h"
#include "common/ResourceType.h"
#include "common/Texts.h"
#include "config/tables/ActivityTables.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/SceneManager.h"
#include "records/online/CityManage.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

#include <algorithm>

namespace
{
/// One that he has built ahead is the building that the task asks for: a second one may not even be allowed yet.
void CountWhatStands(const taskProperty& row, const TaskCondition& condition)
{
    // Only a row that wants a single building can be met by one that already stands. The test
    // needs no more of the task than all_level, and the return after the first match keeps it to
    // one event.
    if (row.max_count != 1 || !row.event_method.starts_with("BuildBuildings")) return;
    const DataTask::TaskInfo task{.all_level = row.all_level};
    for (const auto& [id, building] : RoleManager::Instance().mHaveHouserInfo.mAllBuilding())
        if (const Args built{building->build_id}; condition.test(task, built))
            return PlayerManager::Send(row.event_method, built);
}
} // namespace

void TaskManager::UpdateTask()
{
    // Without this, listeners from an earlier call would stay beside the new ones and count the
    // same event again.
    mMsgMesh.Clear();
    // Rows may share an event name. Count finds its task by that name, so a second listener would
    // count each event twice.
    std::set<const TaskCondition*> armed;
    for (const taskProperty* row : taskAsset::Instance().GetLvTaskList(CityManage::Instance().mUserData.lv))
    {
        const TaskCondition* condition = TaskCondition::Named(row->event_method);
        if (condition && armed.insert(condition).second)
            mMsgMesh.RegEvent(row->event_method, [condition](const Args& event) { Count(*condition, event); });
        // Sent only after the listener above is in place, so that it can be heard.
        if (row->init_one == 1 && !row->event_method.empty()) PlayerManager::Send(row->event_method);
        if (condition) CountWhatStands(*row, *condition);
    }
    // Clear has dropped this listener too, so each call has to put it back.
    mMsgMesh.RegEvent("RecordsTold", [](const Args&) { CountWhatIsTold(); });
}

void TaskManager::CountWhatIsTold()
{
    for (const auto& [name, task] : RoleManager::Instance().mDataTask->finishTask)
    {
        const TaskCondition* condition = TaskCondition::Named(name);
        if (!condition || !condition->isTold || task.isFinish) continue;
        // The amount is capped before comparing: told 7 of a target of 5, a count of 5 is already
        // right and nothing is saved or shown anew. The test's result is used unchecked, so a told
        // condition must give an amount even for an empty event.
        if (std::min(*condition->test(task, {}), task.maxCount) != task.currentCount) Count(*condition, {});
    }
}

// True when the record has a task of this name whose row belongs to the player's present level. It
// isn't a mere question: a yes also sends TaskCheckEventKey, before Count has changed anything.
bool TaskManager::TastLevel(const std::string& name)
{
    const auto& tasks = RoleManager::Instance().mDataTask->finishTask;
    const auto task = tasks.find(name);
    const taskProperty* row = task == tasks.end() ? nullptr : taskAsset::Instance().Find(task->second.id);
    if (!row || row->level != CityManage::Instance().mUserData.lv) return false;
    PlayerManager::Send("TaskCheckEventKey");
    return true;
}

void TaskManager::Count(const TaskCondition& condition, const Args& event)
{
    const std::string name(condition.name);
    if (!TastLevel(name)) return;
    TaskRecord& record = RoleManager::Instance().mDataTask;
    // TastLevel has just found this name, so the brackets add no entry while CountWhatIsTold walks
    // the same map.
    DataTask::TaskInfo& task = record->finishTask[name];
    if (task.isFinish || !condition.Apply(task, event)) return;
    record.SaveSoon();
    if (!task.isFinish) return;
    HasTaskFinish();
    if (name != "ToOutsideTheCityTask") FindIsFinish(); // he is just leaving
}

void TaskManager::Finish(const taskProperty& row)
{
    TaskRecord& record = RoleManager::Instance().mDataTask;
    const auto task = record->finishTask.find(row.event_method);
    // The record is keyed by event name, which rows of several levels can share, so the id decides
    // whether this is the task that was paid for.
    if (task == record->finishTask.end() || task->second.id != row.ID32()) return;
    // The count stays as it was; Titled looks at isFinish first and so shows the task as done.
    task->second.isFinish = true;
    record.SaveSoon();
    PlayerManager::Send("TaskCheckEventKey");
    HasTaskFinish();
    FindIsFinish();
}

void TaskManager::HasTaskFinish() { EventUpdateMethods(ResourceType::Exp); }

void TaskManager::FindIsFinish()
{
    if (!Chapters::IsLast()) PlayerManager::Send("TaskLeveUpEvent", {&*RoleManager::Instance().mDataTask});
}

std::string TaskManager::Titled(const std::string& key, const std::string& progress)
{
    // Only the key is translated; the progress must arrive ready to show.
    return fmt::format("{} <color=#1FEF02>({})</color>", ZCommonFunction::TranslationString(key), progress);
}

std::string TaskManager::Titled(const DataTask::TaskInfo& task)
{
    const std::string lacking = Lacking(task);
    return Titled(taskAsset::Instance().GetProperty(task.id).need_des,
                  task.isFinish      ? ZCommonFunction::TranslationString("完成")
                  : !lacking.empty() ? lacking
                                     : Counted(task.currentCount, task.maxCount));
}

std::string TaskManager::Lacking(const DataTask::TaskInfo& task)
{
    const auto* condition = TaskCondition::Named(taskAsset::Instance().GetProperty(task.id).event_method);
    // Away from the city, all its houses count as lacking it: that number would only frighten him.
    const bool isThere = ZLoadSceneManager::Instance().mCurGameProgress == GP_City;
    const int32_t lacking = isThere && condition && condition->lacking && !task.isFinish ? condition->lacking() : 0;
    // Empty makes Titled fall back to the plain count.
    return lacking > 0 ? ZCommonFunction::TranslationString("还差{0}处", {lacking}) : "";
}

std::string TaskManager::Counted(int32_t count, int32_t target)
{
    // A count of 7 for a target of 5 reads "5/5".
    return target < 1 ? "0/1" : fmt::format("{}/{}", std::min(count, target), target);
}

void TaskManager::EnterNextChapter()
{
    Record<DataChapter>& record = RoleManager::Instance().mDataChapter;
    if (record->chapter > 0)
    {
        // Count doesn't ask after ToOutsideTheCityTask, so a level completed by leaving is noticed
        // here.
        FindIsFinish();
        constexpr const char* card = "UIPanel/QPH/UpgradePanel"; // a battle or the game's end may have taken it
        if (record->upLv && !SceneManager::Instance().GetActiveWindos(card))
            SceneManager::Instance().ShowWindos(card, {record->chapter});
        const bool isBeginner = CityManage::Instance().mUserData.lv == 1;
        if (isBeginner && !RoleManager::Instance().mDataTask.IsFinish()) Chapters::Begin(1); // the guide goes on
        return;
    }
    // Above 0 from now on, so later entries take the branch above and the chapter's card isn't
    // shown again.
    record->chapter = CityManage::Instance().mUserData.lv;
    BataManager::SaveNow(*record);
    SceneManager::Instance().ShowWindos("UIPanel/QPH/ChapterPanel", {record->chapter});
}

void TaskManager::BeginUpdateChapterEvent(int32_t chapter) { PlayerManager::Send("ChapterUpLv", {chapter}); }
void TaskManager::UseCrystalFinishTask(int32_t id) { PlayerManager::Send("CrystalFinishTaskEvent", {id}); }
