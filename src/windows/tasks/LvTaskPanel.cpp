/*
 * Lists the current tasks with their progress, and lets the player pay crystals to finish one or
 * move the camera to its place. Refresh copies the tasks from RoleManager and redraws; it runs at
 * the start, after a payment is sent and at each TaskCheckEventKey. A payment goes from
 * OfferToFinish through the question to Pay, which hands a TaskPaid to ConsumeCrystal. The task is
 * finished in that object's call operator, not in the panel.
 */
#include "activities/tasks/TaskManager.h"
#include "city/grid/BuildGridManager.h"
#include "city/view/CameraMoveController.h"
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/Texts.h"
#include "config/tables/ActivityTables.h"
#include "framework/PlayerManager.h"
#include "framework/window/HotfixComponent.h"
#include "records/Amounts.h"
#include "save/HotManage.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "save/Unanswered.h"
#include "ui/feedback/EffectManager.h"
#include "windows/main/Hud.h"

namespace
{
// What follows a payment. It holds the task's number and no pointer to the panel, so it doesn't
// need the window to be open. Refused sends the event at which LvTaskPanel refreshes, so that the
// offer can be drawn again.
struct TaskPaid
{
    int32_t task = 0; // its row

    MEMBERS(task)
    void Refused() const { PlayerManager::Send("TaskCheckEventKey"); }
    void operator()() const
    {
        const taskProperty& row = taskAsset::Instance().GetProperty(task);
        EffectManager::Instance().AddUIFlyQueue(CrystalItem, row.ads_pass, true);
        Hud::PlayEffect("4/itemupgrade");
        TaskManager::Finish(row);
    }
};
} // namespace

/// The tasks of the player's level. Crystals finish one at once.
class LvTaskPanel final : public HotfixComponent
{
    struct Task final : Row
    {
        Control<ZCText> S_Require{this, "S_Require"}, S_Describe{this, "S_Describe"};
        Control<ZCText> S_Count{this, "S_Count"}, S_SText{this, "S_SText"};
        Control<SceneObject> S_Finish{this, "S_Finish"};
        Control<ZCommonBt> S_AdsButton{this, "S_AdsButton", &LvTaskPanel::OfferToFinish};
        Control<ZCommonBt> S_GoButton{this, "S_GoButton", &LvTaskPanel::GoThere};
    };
    List<Task> F_TaskItem{this, "F_TaskItem", &LvTaskPanel::ShowTask};
    Control<SceneObject> F_NoText{this, "F_NoText"};

    bool AddResEvent() override
    {
        On("TaskCheckEventKey", &LvTaskPanel::Refresh);
        return true;
    }
    bool AddAction() override
    {
        Refresh();
        return true;
    }

    void Refresh()
    {
        tasks.clear();
        // Copied, so that the indices of the rows fit this vector until the next Refresh, whatever
        // happens to finishTask.
        for (const auto& [method, task] : RoleManager::Instance().mDataTask->finishTask) tasks.push_back(task);
        F_TaskItem->Refurbish(std::ssize(tasks));
        F_NoText.SetActive(tasks.empty());
    }
    void ShowTask(int32_t index, Task& row)
    {
        const DataTask::TaskInfo& task = tasks[index];
        const taskProperty& pro = taskAsset::Instance().GetProperty(task.id);
        row.S_Require->SetKey(pro.need_des);
        row.S_Describe->SetKey(pro.describe);
        const std::string lacking = TaskManager::Lacking(task);
        // What is lacking comes first. Otherwise a task with max_count below 1 reads 1146 when
        // finished and 1147 when not, and a counted one reads like 3/5. A finished one gets 5/5,
        // whatever its currentCount says.
        row.S_Count->SetText(
            !lacking.empty() ? lacking
            : pro.max_count < 1
                ? ZCommonFunction::TranslationString(task.isFinish ? "1146" : "1147")
                : fmt::format("{}/{}", task.isFinish ? pro.max_count : task.currentCount, pro.max_count));
        row.S_SText->SetText(std::to_string(pro.ads_pass));
        // Also hidden while a payment for this task waits for its answer, so that it isn't offered
        // a second time.
        row.S_AdsButton.SetActive(!task.isFinish && pro.ads_pass > 0 &&
                                  !Unanswered::Instance().Awaits(TaskPaid{task.id}));
        row.S_GoButton.SetActive(!task.isFinish && !pro.go_to.empty());
        row.S_Finish.SetActive(task.isFinish);
    }

    void OfferToFinish(int32_t index)
    {
        using ZCommonFunction::TranslationString;
        // The question keeps this row of the table and not the index, which may stand for another
        // task once Refresh has filled the list anew.
        const taskProperty* pro = taskAsset::Instance().Find(tasks.at(index).id);
        if (!pro || pro->ads_pass < 1) return;
        if (Hud::Lord().crystal < pro->ads_pass)
            DialogManager::ShowTips("1161");
        else
            HintData::Ask(this, {.hint = TranslationString("1224"),
                                 .describe = TranslationString("1223", {pro->ads_pass}),
                                 .mConfirm = [this, pro] { Pay(*pro); },
                                 .crystal = pro->ads_pass});
    }
    void Pay(const taskProperty& pro)
    {
        // Tested again, because the task may have been finished or have left the list while the
        // question stood open.
        const auto isOpen = [&](const DataTask::TaskInfo& task) { return task.id == pro.ID32() && !task.isFinish; };
        if (std::ranges::none_of(tasks, isOpen)) return;
        HotManage::Instance().ConsumeCrystal(pro.ads_pass, Purpose::Task, TaskPaid{pro.ID32()});
        // Draws the rows again now that the payment is under way, so that ShowTask can ask Awaits
        // about it.
        Refresh();
    }
    void GoThere(int32_t index)
    {
        // Keyed by the task's id. For a task that isn't here, the press does nothing.
        static const std::map<int32_t, Vector2> places = {
            {1073, {-73.6f, 42.8f}}, {1091, {43.1f, -19.5f}}, {1132, {-57, 27.2f}}};
        const auto place = places.find(tasks.at(index).id);
        if (place == places.end()) return;
        // The places belong to the land that Land{} stands for. With another one shown, or without
        // a camera, there is only a tip, and the window stays open.
        if (!CameraMoveController::current() || BuildGridManager::ShownLand() != Land{})
            return void(DialogManager::ShowTips("请先回到它所在的城市。"));
        CameraMoveController::current()->MoveToSelectPoint(place->second);
        CloseMySelf();
    }

    std::vector<DataTask::TaskInfo> tasks;
};
PANEL(LvTaskPanel)
