/*
 * Fills the task block of the main screen and drives the rise to the next level. Set-up, events
 * and tab switches lead to Refresh, which rebuilds the lines from the lord's own tasks, the
 * territory tasks or a few suggestions, and the list then draws its rows from that vector by
 * index. Beside it, UpdateTasks and the level event call CheckRoleUpLv, which starts AskForLevel
 * once the tasks are finished. These share upLvTask and tasktime, so that a request under way
 * isn't doubled but is repeated when nothing comes of it.
 */
#include "activities/guide/NoviceManager.h"
#include "activities/tasks/Chapters.h"
#include "activities/tasks/FiefTasks.h"
#include "activities/tasks/TaskManager.h"
#include "city/economy/CityAffairs.h"
#include "city/neighbours/Neighbour.h"
#include "city/view/CameraMoveController.h"
#include "common/DialogManager.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "config/tables/ActivityTables.h"
#include "config/tables/WorldTables.h"
#include "engine/files/KeyValues.h"
#include "engine/files/Settings.h"
#include "engine/time/Time.h"
#include "framework/PlayerManager.h"
#include "framework/window/HotfixComponent.h"
#include "framework/window/SceneManager.h"
#include "framework/window/ZTipsManger.h"
#include "protocol/C2F_DengJi.h"
#include "protocol/C2F_FeifTasks.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "ui/blocks/RedDot.h"
#include "ui/blocks/TabRow.h"
#include "windows/main/Hud.h"

/// The block of the main screen that lists what to do next, and asks for the next level when all is done.
class MainTasks final : public HotfixComponent
{
    struct TaskLine final : Row
    {
        Control<ZCText> S_NameText{this, "S_NameText"}, S_DectText{this, "S_DectText"};
        Control<ZCommonBt> S_Button{this, "S_Button", &MainTasks::OpenTasks};
    };
    struct Line
    {
        std::string name, describe;
        // Lines with this set go to the top: unfinished tasks on the first tab, rewards ready to
        // be claimed on the second.
        bool isFirst;
        const char* window = "LvTaskPanel"; // where it is done
        int32_t fief = 0;                   // the row of a territory task
    };

    Control<TabRow> F_TaskTypeBtnObj{this, "F_TaskTypeBtnObj", &MainTasks::Refresh};
    List<TaskLine> F_TaskItem{this, "F_TaskItem", &MainTasks::ShowLine};
    Control<SceneObject> F_TaskObjImage{this, "F_TaskObjImage"}, F_NewHint{this, "F_NewHint"};
    Control<ZCommonBt> F_TastOpenButton{this, "F_TastOpenButton", &MainTasks::Fold};
    Control<ZCommonBt> F_TastCloseButton{this, "F_TastCloseButton", &MainTasks::Fold};
    Control<ZCommonBt> F_TaskHnitButton{this, "F_TaskHnitButton", &MainTasks::HideHint};

    static TaskRecord& Tasks() { return RoleManager::Instance().mDataTask; }
    bool ShowsFief() const { return F_TaskTypeBtnObj->Index() == 1; }

    bool AddResEvent() override
    {
        for (const char* event : {"TaskCheckEventKey", "RecordsTold", "SettingLanguage"})
            On(event, &MainTasks::Refresh);
        On("TaskLeveUpEvent", &MainTasks::CheckRoleUpLv);
        On("F2C_max_Level", &MainTasks::JumpToTop);
        MsgMesh& events = mUiPlane->mMsgMesh;
        // The chapter events below go to static functions that use nothing of this block, unlike
        // the handlers registered with On.
        events.RegAction<int32_t>("ChapterUpLv", Chapters::Begin);
        for (const char* event : {"F2C_DengJi", "G2C_ChangeRoleData"})
            events.RegEvent(event, [](const Args&) { Chapters::FollowLevel(); });
        events.RegEvent("G2C_LoginGate",
                        [](const Args&)
                        {
                            Chapters::FollowLevel();
                            TaskManager::Instance().UpdateTask();
                        });
        // Each of these events closes the task window and moves the camera to a fixed place in the
        // world.
        events.RegEvent("BuildluoyangtradingPost", [](const Args&) { GoTo({39.65196f, -21.18132f}); });
        events.RegEvent("GoToBuildTheWall", [](const Args&) { GoTo({-60.25f, 29.54f}); });
        events.RegEvent("buildBridgeEvent", [](const Args&) { GoTo({-65.17418f, 41.55641f}); });
        return true;
    }
    bool AddAction() override
    {
        // Goes before the level check, so that the check sees the tasks as updated.
        TaskManager::Instance().UpdateTask();
        CheckRoleUpLv();
        // These are sent at each set-up of the block, not just at the moment when something has
        // been built or attacked.
        PlayerManager::Send("BuildBuildingsTask1", {6078});
        for (const int32_t wonder : {25005, 25004, 25001, 25002, 25003})
            PlayerManager::Send("BuildWonderFinishTask", {wonder});
        PlayerManager::Send("AttackCityTask");

        // The last level with tasks still opens the first tab; the level after it opens the
        // territory tab.
        F_TaskTypeBtnObj->Select(Hud::Lord().lv > Chapters::lastWithTasks ? 1 : 0);
        F_TaskTypeBtnObj.SetActive(!(Hud::IsAlone() && Hud::IsBeginner()));
        // Fold flips whatever is shown, so this restores the folded state on condition that the
        // list starts out shown. It then writes the same "1" back.
        if (KeyValues::Get("TasksFolded") == "1") Fold();
        ZCommonFunction::Send(C2F_FeifTasks{});
        Refresh();
        StartCoroutine(UpdateTasks());
        StartCoroutine(InitAntble());
        StartCoroutine(CheckEra());
        if (Hud::Lord().lv == 1) StartCoroutine(NewHandTaskHint());
        return true;
    }

    // ---- The list

    void Refresh()
    {
        // The vector has to be replaced before the list is refurbished, because ShowLine and
        // OpenTasks look up their row in it.
        lines = ShowsFief() ? LoadRuChangItem() : LoadZiXianItem();
        // Stable, so the order within both groups is kept: A, B, C, D with only B and D marked
        // become B, D, A, C.
        std::ranges::stable_partition(lines, &Line::isFirst);
        F_TaskItem->Refurbish(std::ssize(lines));
        // Read from the territory tasks and not from lines, so the dot is right while the other
        // tab is open.
        RedDot::Show(F_TaskTypeBtnObj->Tab(1), std::ranges::any_of(FiefTasks::Offered(), IsReady));
    }
    static bool IsReady(const Task_DataProperty* row)
    {
        // A task about which nothing has been told yet counts as not ready.
        const auto* told = FiefTasks::GetItem(row->ID32());
        return told && told->isOk;
    }
    static std::vector<Line> LoadZiXianItem()
    {
        using ZCommonFunction::TranslationString;
        if (Hud::Lord().lv > Chapters::lastWithTasks) return AfterTheLast();
        std::vector<Line> found;
        for (const auto& [method, task] : Tasks()->finishTask)
        {
            const taskProperty& row = taskAsset::Instance().GetProperty(task.id);
            // A finished task stays in the list, but below the open ones.
            found.push_back({TaskManager::Titled(task), TranslationString(row.describe), !task.isFinish});
        }
        return found;
    }
    /// What is left for a lord who has done them all.
    static std::vector<Line> AfterTheLast()
    {
        using ZCommonFunction::TranslationString;
        const UserData& lord = Hud::Lord();
        // Decides both the text of the first line and the window it opens.
        const bool hasRewards = !FiefTasks::Offered().empty();
        std::vector<Line> found{{TranslationString("主线任务已全部完成"),
                                 TranslationString(hasRewards ? "领地任务还有奖励可领" : "接下来做什么，由你决定。"),
                                 true, hasRewards ? "TaskPanel" : "LvTaskPanel"}};
        // There is no such line once the table has no row for the era after the present one.
        if (EraEvolutionDataAsset::Instance().GetPro(lord.nationId, lord.eraId + 1))
            found.push_back({TranslationString("进入下一个时代"), TranslationString("点左上方的时代，看还缺什么。"),
                             false, "EraEvolutionPanel"});
        // Counts the cities other than the player's own. With 2 vassals among 5 the line shows 2
        // and 5; with 5 of 5, or with no other city at all, it is left out.
        int32_t cities = 0, vassals = 0;
        for (const Neighbour& city : Neighbour::All())
            if (city.row.ID32() != Neighbour::ownCity)
            {
                ++cities;
                vassals += city.data.relation == Neighbour::Vassal;
            }
        if (vassals < cities)
            found.push_back({TaskManager::Titled("征服周边的城池", TaskManager::Counted(vassals, cities)),
                             TranslationString("点下方的邻城，选择一座，再点攻打。其他城主也可以攻打了。"), false,
                             "CityMapPanel"});
        return found;
    }
    static std::vector<Line> LoadRuChangItem()
    {
        using ZCommonFunction::TranslationString;
        std::vector<Line> found;
        for (const Task_DataProperty* row : FiefTasks::Offered())
        {
            const auto* told = FiefTasks::GetItem(row->ID32());
            const bool isOk = IsReady(row);
            // A ready task shows a word in place of its count. Otherwise a count of 3 and a target
            // of 10 give 3 and 10, and a task without a record starts from 0.
            const std::string progress =
                isOk ? TranslationString("可领取") : TaskManager::Counted(told ? told->count : 0, row->target_num);
            found.push_back({TaskManager::Titled(row->name, progress),
                             TranslationString(row->describe) + "\n" + TranslationString(row->handbook), isOk,
                             "TaskPanel", row->ID32()});
        }
        // An empty list stays empty for a lord who still has level tasks; past those levels the
        // suggestions take its place.
        return found.empty() && Hud::Lord().lv > Chapters::lastWithTasks ? AfterTheLast() : found;
    }
    void ShowLine(int32_t index, TaskLine& row)
    {
        row.S_NameText->SetText(lines[index].name);
        row.S_DectText->SetText(lines[index].describe);
    }
    void OpenTasks(int32_t index)
    {
        // Opening any line also puts the beginner's hint away.
        HideHint();
        const Line& line = lines.at(index);
        // Lines that aren't territory tasks pass 0 here.
        Hud::Open(line.window, WT_NoClose, {line.fief});
    }
    void Fold()
    {
        // This and the next line read the state before the flip: a list that is shown now is about
        // to be folded, so "1" is stored and the opening button appears.
        KeyValues::Set("TasksFolded", F_TaskObjImage->IsActiveSelf() ? "1" : "");
        F_TastOpenButton.SetActive(F_TaskObjImage->IsActiveSelf());
        F_TaskObjImage.SetActive(!F_TaskObjImage->IsActiveSelf());
        // Read after the flip. In the plain store the trim depends on the beginner state alone;
        // elsewhere it shows just while the list is folded.
        const bool showsTrim = Hud::IsPlainStore() ? !Hud::IsBeginner() : !F_TaskObjImage->IsActiveSelf();
        Hud::Part(*mUiPlane, "F_FunBg").SetActive(showsTrim);
    }
    static void GoTo(Vector2 world)
    {
        SceneManager::Instance().CloseWindos("UIPanel/QPH/LvTaskPanel");
        // Without a current camera the window is closed and nothing moves.
        if (CameraMoveController* camera = CameraMoveController::current()) camera->CameraToSelectPoint(world);
    }

    // ---- Beginners and veterans

    Routine NewHandTaskHint()
    {
        co_await Seconds(10);
        co_await Until([] { return !NoviceManager::Instance().IsGuiding() && !Tasks().IsFinish(); });
        // The wait above has no limit, so the level may have changed by now; the hint is for level
        // 1 only.
        F_NewHint.SetActive(Hud::Lord().lv == 1);
        co_await Until([] { return Hud::Lord().lv > 1; });
        HideHint();
    }
    void HideHint() { F_NewHint.SetActive(false); }
    static Routine CheckEra()
    {
        co_await Seconds(2);
        // Looked at once, two seconds after set-up. Becoming ready later doesn't start the guide
        // from here.
        if (Hud::Lord().eraId != 1 || !CityAffairs::IsReadyForNextEra()) co_return;
        co_await Until(ZTipsManger::CanRead); // or it would close what he has just opened
        NoviceManager::Instance().Begin(104);
    }
    static Routine InitAntble()
    {
        co_await Seconds(5);
        // A lord past the levels with tasks has the guide window closed five seconds after set-up.
        if (Hud::Lord().lv > Chapters::lastWithTasks) SceneManager::Instance().CloseWindos(NoviceManager::window);
    }

    // ---- The next level

    /// Also repeats a request that got no answer.
    Routine UpdateTasks()
    {
        // Ends after a look that finds the lord past the last level with tasks; that look still
        // makes its check.
        for (int32_t uplv = 0; uplv <= Chapters::lastWithTasks;)
        {
            // The condition itself adds up the time, so CheckRoleUpLv can put the next look off by
            // setting tasktime back to 0.
            co_await Until([this] { return (tasktime += Time::DeltaSeconds()) > 2; });
            // Must be cleared before the check below, or a request without an answer would block
            // all later ones.
            upLvTask = false;
            tasktime = 0;
            uplv = Hud::Lord().lv;
            CheckRoleUpLv();
        }
    }
    void CheckRoleUpLv()
    {
        if (Tasks().IsFinish())
        {
            // The first caller sets the flag and goes on; later ones turn back here until
            // UpdateTasks clears it.
            if (std::exchange(upLvTask, true)) return;
            // Gives the request more than two seconds before the loop asks again, which covers the
            // one second that AskForLevel waits.
            tasktime = 0;
            StartCoroutine(AskForLevel());
        }
        else
            Chapters::FollowLevel();
    }
    Routine AskForLevel()
    {
        co_await Seconds(1);
        if (!Tasks().IsFinish()) co_return; // an earlier request has been answered meanwhile
        const UserData& lord = Hud::Lord();
        // The first task stands for the whole set: its id goes into the request, and its level is
        // compared with the lord's.
        const int32_t proId = Tasks()->finishTask.begin()->second.id;
        const int32_t level = taskAsset::Instance().GetProperty(proId).level;
        // With the lord at level 5, tasks of level 4 are behind him and only the chapter is moved
        // on, tasks of level 5 lead to the request, and tasks of level 6 end in the tip below.
        if (level < lord.lv) co_return Chapters::FollowLevel();
        if (Chapters::IsLast()) co_return;
        if (level > lord.lv)
        {
            DialogManager::ShowTips("升级失败 任务等级={0}", {level});
            co_return;
        }
        // Up to level 10 in the plain store this comes before the request, which is sent all the
        // same.
        if (Hud::IsPlainStore() && lord.lv <= 10) Chapters::RiseAlone();
        ZCommonFunction::Send(C2F_DengJi{.proId = proId, .key = Settings::Text("tasks.key")});
    }
    void JumpToTop()
    {
        Hud::PlayEffect("4/pay_gold");
        Chapters::FollowLevel();
        PlayerManager::Send("UpdatePlayerResEvent");
        DialogManager::ShowTips("1296");
    }

    // In the order of the rows on the screen, and replaced as a whole by Refresh.
    std::vector<Line> lines;
    float tasktime = 0;    // seconds since the last look at the tasks
    bool upLvTask = false; // a request is about to go, or on its way
};
PANEL(MainTasks)
