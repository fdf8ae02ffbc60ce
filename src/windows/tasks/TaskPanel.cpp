#include "activities/Adverts.h"
#include "activities/tasks/FiefTasks.h"
#include "common/DialogManager.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "config/tables/ActivityTables.h"
#include "framework/window/HotfixComponent.h"
#include "protocol/C2F_FeifTasks.h"
#include "protocol/C2F_GetFeifTask.h"
#include "protocol/C2F_StudyForgetTalent.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/controls/GreyItem.h"
#include "windows/main/Hud.h"

/// The tasks that the server counts, and their rewards. Argument: the one to show first; without it, one that is done.
class TaskPanel final : public HotfixComponent
{
    struct Name final : Row
    {
        Control<SceneObject> S_Bgobj{this, "S_Bgobj"};
        Control<ZCText> S_Text{this, "S_Text"};
        Control<ZCommonBt> S_Button{this, "S_Button", &TaskPanel::Choose};
    };
    List<Name> F_TaskItemtObj{this, "F_TaskItemtObj", &TaskPanel::ShowName};
    Control<ZCText> F_TaskTargetText{this, "F_TaskTargetText"}, F_TaskZINanText{this, "F_TaskZINanText"};
    Control<ZCText> F_TaskDectText{this, "F_TaskDectText"};
    Control<ItemGrid> F_BagItem{this, "F_BagItem"};
    Control<SceneObject> F_Details{this, "F_Details"}, F_Nothing{this, "F_Nothing"};
    Control<ZCommonBt> F_OkBtn{this, "F_OkBtn", &TaskPanel::Claim};
    Control<ZCommonBt> F_VideoBtn{this, "F_VideoBtn", &TaskPanel::FinishByVideo};

    bool OnInit(const Args& args) override
    {
        first = args.Get<int32_t>(0, 0);
        return true;
    }
    bool AddResEvent() override
    {
        On("F2C_FeifTasks", &TaskPanel::Refresh);
        mUiPlane->mMsgMesh.RegEvent("F2C_GetFeifTask", [](const Args&) { DialogManager::ShowTips("领取成功"); });
        mUiPlane->mMsgMesh.RegEvent("F2C_StudyForgetTalent",
                                    [](const Args&) { DialogManager::ShowTips("使用视频完成成功"); });
        return true;
    }
    bool AddAction() override
    {
        ZCommonFunction::Send(C2F_FeifTasks{});
        Refresh();
        return true;
    }

    void Refresh()
    {
        const int32_t id = chosen < std::ssize(tasks) ? tasks[chosen].second.proId : first;
        tasks.clear();
        for (const Task_DataProperty* row : FiefTasks::Offered())
            if (const auto* told = FiefTasks::GetItem(row->ID32())) tasks.emplace_back(row, *told);
        std::ranges::stable_partition(tasks, [](const auto& task) { return task.second.isOk; });
        F_Details.SetActive(!tasks.empty());
        F_Nothing.SetActive(tasks.empty());
        const auto same = std::ranges::find(tasks, id, [](const auto& task) { return task.second.proId; });
        Choose(same == tasks.end() ? 0 : static_cast<int32_t>(same - tasks.begin()));
    }
    void ShowName(int32_t index, Name& row)
    {
        using ZCommonFunction::TranslationString;
        const auto& [pro, told] = tasks[index];
        row.S_Text->SetText(told.isOk ? fmt::format("<color=#1EC81E>{} ({})</color>", TranslationString(pro->name),
                                                    TranslationString("1146"))
                                      : fmt::format("<color=#E5CC40>{}</color>", TranslationString(pro->name)));
        row.S_Bgobj.SetActive(index == chosen);
    }
    void Choose(int32_t index)
    {
        using ZCommonFunction::TranslationString;
        chosen = index;
        F_TaskItemtObj->Refurbish(std::ssize(tasks));
        if (tasks.empty()) return;
        const auto& [pro, told] = tasks.at(index);
        F_TaskTargetText->SetText(fmt::format(
            "{} ({}/{}) <color=#{}>({})</color>", TranslationString(pro->target), std::min(told.count, pro->target_num),
            pro->target_num, told.isOk ? "00FF00" : "D50000", TranslationString(told.isOk ? "1146" : "未完成")));
        F_TaskZINanText->SetKey(pro->handbook);
        F_TaskDectText->SetKey(pro->describe);
        F_BagItem->Show(pro->task_award);
        ZCommonFunction::Refuse(F_OkBtn.Object(), told.isOk ? "" : "任务还未完成");
    }

    void Claim() { ZCommonFunction::Send(C2F_GetFeifTask{.proId = tasks.at(chosen).second.proId}); }
    void FinishByVideo()
    {
        constexpr int32_t ofFiefTask = 2;
        const ZModel::FeifTaskData& task = tasks.at(chosen).second;
        const auto finish = [proId = task.proId](int32_t)
        { ZCommonFunction::Send(C2F_StudyForgetTalent{.proId = proId, .state = ofFiefTask}); };
        if (task.isOk)
            DialogManager::ShowTips("任务已完成");
        else
            Hud::Open("SeeOrNoAdPanel", WT_NoClose, {SeeNoAdData{finish}});
    }

    std::vector<std::pair<const Task_DataProperty*, ZModel::FeifTaskData>> tasks;
    int32_t chosen = 0, first = 0;
};
PANEL(TaskPanel)
