#include "activities/tasks/TaskManager.h"
#include "city/repair/Repairs.h"
#include "common/DialogManager.h"
#include "framework/window/HotfixComponent.h"
#include "ui/controls/ZCommonBt.h"

/// One button that brings the city's records back into line with its map.
class HelpPanel final : public HotfixComponent
{
    Control<SceneObject> F_Image{this, "F_Image"}; // says that it is at work
    Control<ZCommonBt> F_RepairButton{this, "F_RepairButton", &HelpPanel::Begin};

    void Begin() { StartCoroutine(TheProblemToRepair()); }
    Routine TheProblemToRepair()
    {
        F_Image->SetActive(true);
        co_await Seconds(0.05f);
        TaskManager::Instance().UpdateTask();
        Repairs::TheProblemToRepair();
        DialogManager::ShowTips("修复成功");
        CloseMySelf();
    }
};
PANEL(HelpPanel)
