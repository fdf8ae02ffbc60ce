/*
 * Lists the running upgrades, training, research and props, one kind per tab, and lets the player
 * speed up or cancel some of them. JobsOf turns the differing records of a kind into uniform
 * DrillData, RefreshBuildData stores them in mDrillDataList, and the rows are drawn from there by
 * index. Messages rebuild the list, while EachSecond updates the times, drops jobs that are over
 * and reports finished studies. Rows and entries are paired by index alone, so the list may be
 * replaced only together with a Refurbish.
 */
#include "city/territory/BuildingUpgrade.h"
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/ServerTime.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/UnitTables.h"
#include "framework/window/HotfixComponent.h"
#include "protocol/C2F_CancelDrillSoldier.h"
#include "protocol/C2F_CancelStudyTechnology.h"
#include "save/Research.h"
#include "save/RoleManager.h"
#include "save/Unanswered.h"
#include "ui/blocks/RedDot.h"
#include "ui/blocks/TabRow.h"
#include "ui/hover/HoveringHintManager.h"
#include "windows/main/Hud.h"

/// The block of the main screen that lists what takes its time.
class MainQueues final : public HotfixComponent
{
    enum Queue : int32_t
    {
        Upgrades,
        Training,
        Research,
        Props
    };
    struct DrillData
    {
        // What id refers to depends on the queue: the building for Upgrades, the drill entity for
        // Training, the study or technology for Research and the job's own record for Props. It
        // means something only together with the tab it was read from.
        int64_t id, startTime, endTime;
        std::string icon, name, count{};
        int32_t itemId = 0;       // of a prop
        bool isOfAcademy = false; // it waits there to be finished
    };
    struct Job final : Row
    {
        Control<ZCImage> S_Image{this, "S_Image"}, S_SliderImage{this, "S_SliderImage"};
        Control<ZCText> S_NameText{this, "S_NameText"}, S_TimeText{this, "S_TimeText"}, S_NumText{this, "S_NumText"};
        Control<ZCommonBt> S_IconButton{this, "S_IconButton", &MainQueues::PressPicture};
        Control<ZCommonBt> S_UpButton{this, "S_UpButton", &MainQueues::SpeedUp};
        Control<ZCommonBt> S_DeletyButton{this, "S_DeletyButton", &MainQueues::Cancel};
    };

    Control<TabRow> F_TaskBtnObj{this, "F_TaskBtnObj", &MainQueues::RefreshBuildData};
    List<Job> F_TaskingItem{this, "F_TaskingItem", &MainQueues::ShowJob};
    Control<SceneObject> F_Idle{this, "F_Idle"};
    Control<ZCText> F_SmTaskingText{this, "F_SmTaskingText"};

    int32_t buildtype() const { return F_TaskBtnObj->Index(); }
    /// The kinds of work stand in the order of the queues.
    BuildingUpgrade::Work WorkHere() const
    {
        return static_cast<BuildingUpgrade::Work>(BuildingUpgrade::Upgrade + buildtype());
    }

    // The last two folds also switch F_PayGameObject, which MainOffers fills and hides during the
    // guide, so the two blocks share that object. The added tip tells the player how to bring back
    // what he has folded away.
    bool AddComponentEvent() override
    {
        // The list, a single line, and out of the way together with the offers.
        // clang-format off
        Hud::BindFolds(*mUiPlane, {
            {"F_TaskCloseButton",  {"F_SmTaskingImage"},                  {"F_TaskingImage"}},
            {"F_TaskCloseButton1", {"F_TaskOpenButton"},                  {"F_SmTaskingImage", "F_PayGameObject"}},
            {"F_TaskOpenButton",   {"F_TaskingImage", "F_PayGameObject"}, {"F_TaskOpenButton"}}});
        // clang-format on
        Hud::Part(*mUiPlane, "F_TaskCloseButton1")
            .Get<ZCommonBt>()
            ->nBtEvent.Add(this, [](ZCommonBt*) { DialogManager::ShowTips("点左边的钟，它们就回来。"); });
        return HotfixComponent::AddComponentEvent();
    }
    bool AddResEvent() override
    {
        On("RecordsTold", &MainQueues::RefreshBuildData);
        On("SettingLanguage", &MainQueues::RefreshBuildData);
        On("F2C_UpLevelBuildins", &MainQueues::Show<Upgrades>);
        On("DrillSoldier", &MainQueues::Show<Training>);
        for (const char* event : {"UpdateUpLevelTechnologyEvent", "BeginTechnologySkillEvent"})
            On(event, &MainQueues::Show<Research>);
        for (const char* event : {"SpeedTechnologySkillEvent", "FinishTechnologySkillEvent"})
            On(event, &MainQueues::RefreshBuildData);
        return true;
    }
    bool AddAction() override
    {
        // Each queue that has jobs overrides the one before, so the last in this order wins: with
        // jobs in Research and Training the Training tab opens, and Upgrades beats them all.
        // Without any jobs the tab stays as it was.
        for (const Queue queue : {Props, Research, Training, Upgrades})
            if (!JobsOf(queue).empty()) F_TaskBtnObj->Select(queue);
        RefreshBuildData();
        StartCoroutine(EachSecond());
        return true;
    }
    template <Queue queue>
    void Show()
    {
        F_TaskBtnObj->Select(queue);
        RefreshBuildData();
    }

    static auto& Studies() { return RoleManager::Instance().mDataResearchSkills->mTimerDict; }
    // Only Upgrades are filtered by time. Overdue training and technologies are returned as long
    // as CityManage holds them, and UpdateBuildData counts on that to find and remove them.
    static std::vector<DrillData> JobsOf(int32_t queue)
    {
        using ZCommonFunction::TranslationString;
        const CityManage& city = CityManage::Instance();
        std::vector<DrillData> jobs;
        if (queue == Upgrades)
            for (const auto& job : city.buildingEntitys)
            {
                if (job->endTime <= ZCommonFunction::GetNetworkTime()) continue;
                const BuildingDataProperty& row = BuildingDataAsset::Instance().GetProperty(job->buildId);
                jobs.push_back({job->buildId, job->createTime, job->endTime,
                                row.child_type != 0 ? fmt::format("UI2/Ico/{}/{}", row.child_type, row.ico)
                                                    : "UI2/Image/" + row.icon,
                                fmt::format("{}  Lv{}", TranslationString(row.name), job->level + 1)});
            }
        if (queue == Training)
            for (const auto& job : city.drillSoldierList)
            {
                const Soldier_DrillProperty& row = Soldier_DrillAsset::Instance().GetProperty(job->soldierId);
                jobs.push_back({job->id, job->createTime, job->endTime, "UI2/Image/" + row.icon,
                                TranslationString(row.name), std::to_string(job->numble)});
            }
        if (queue == Research)
        {
            // Studies come before technologies, so the single line F_SmTaskingText, which follows
            // the first entry, prefers a study.
            for (const auto& [id, study] : Studies())
            {
                const study_skillProperty& row = study_skillAsset::Instance().GetProperty(id);
                jobs.push_back({id, study.startTime, study.endTime, "UI2/Skills/" + row.icon,
                                TranslationString(row.name), "", 0, true});
            }
            // A job for which GetTech finds no row is left out of the list.
            for (const auto& job : city.studyTechnologyList)
                if (const TechnologyProperty* row = TechnologyAsset::Instance().GetTech(job->proId, job->level))
                    jobs.push_back({job->proId, job->createTime, job->endTime, "UI2/Image/" + row->icon,
                                    TranslationString(row->name), fmt::format("Lv{}", row->lv + 1)});
        }
        if (queue == Props)
            for (const auto& job : city.propsDataList)
            {
                const DB_ITEMDBProperty& row = DB_ITEMDBAsset::Instance().GetProperty(job->proId);
                jobs.push_back({job->id, job->createTime, job->endTime, fmt::format("UI2/Item/{}", row.N4_LOOKS),
                                TranslationString(row.S16_NAME), "", row.ID32()});
            }
        return jobs;
    }
    void RefreshBuildData()
    {
        // The list has to be filled before Refurbish, because ShowJob reads it by index for each
        // row.
        mDrillDataList = JobsOf(buildtype());
        F_TaskingItem->Refurbish(std::ssize(mDrillDataList));
        F_Idle.SetActive(mDrillDataList.empty());
        if (mDrillDataList.empty()) F_SmTaskingText->SetKey("队列空闲");
    }
    void ShowJob(int32_t index, Job& row)
    {
        const DrillData& job = mDrillDataList[index];
        ZCommonFunction::SwitchSprite(*row.S_Image, job.icon);
        row.S_NameText->SetText(job.name);
        row.S_NumText->SetText(job.count);
        // Studies of the academy keep this button even when finished, since it leads to
        // TechnologyPanel. The test for Props comes first, so WorkHere isn't asked for that queue.
        row.S_UpButton.SetActive(job.isOfAcademy || (buildtype() != Props && BuildingUpgrade::CanSpeedUp(WorkHere())));
        // Upgrades, props and studies of the academy can't be cancelled here. Cancel relies on
        // this: what isn't Training it sends as research.
        row.S_DeletyButton.SetActive(!job.isOfAcademy && (buildtype() == Training || buildtype() == Research));
        row.S_IconButton->onHovering.Set(this,
                                         [item = job.itemId](bool isOver)
                                         {
                                             if (item != 0)
                                                 HoveringHintManager::Instance().OnHoveringItem(isOver, item, 0);
                                         });
        ShowTime(job, row);
    }
    void ShowTime(const DrillData& job, Job& row)
    {
        // Left stays at 0 or above and total at 1 or above, so an overdue job, or one whose start
        // and end are equal, still gives a valid bar. For a job from 100 to 200 at time 150, 50 of
        // 100 are left and the bar is at 0.5.
        const int64_t left = std::max<int64_t>(job.endTime - ZCommonFunction::GetNetworkTime(), 0);
        const int64_t total = std::max<int64_t>(job.endTime - job.startTime, 1);
        row.S_TimeText->SetText(job.isOfAcademy && left == 0 ? ZCommonFunction::TranslationString("可完成")
                                                             : ZCommonFunction::GetTimeShowStr(left));
        // The comparison is by address, so callers must pass the element of mDrillDataList itself
        // and not a copy. The row's time must be set before this, as it is read back here.
        if (&job == &mDrillDataList.front()) F_SmTaskingText->SetText(job.name + "  " + row.S_TimeText->Text());
        row.S_SliderImage->SetFillAmount(1 - static_cast<float>(left) / static_cast<float>(total));
    }

    Routine EachSecond()
    {
        while (true)
        {
            const int64_t shown = ZCommonFunction::GetNetworkTime();
            // Waiting for the number to change, and not for a fixed delay, keeps the rows in step
            // with the network time even when it jumps.
            co_await Until([shown] { return ZCommonFunction::GetNetworkTime() != shown; });
            UpdateBuildData();
            TellOfStudies();
        }
    }
    /// They bring nothing until he finishes them, so he is told again whenever the game starts.
    void TellOfStudies()
    {
        // Swapping told on each pass leaves no gap between the checks: with 100 before and 103
        // now, a study that ended at 102 is reported once, even though no pass fell on 102. As
        // told starts at 0, the first pass reports the studies that are already finished.
        const int64_t now = ZCommonFunction::GetNetworkTime(), before = std::exchange(told, now);
        RedDot::Show(F_TaskBtnObj->Tab(Research),
                     std::ranges::any_of(Studies(), [now](const auto& study) { return study.second.endTime <= now; }));
        for (const auto& [id, study] : Studies())
            if (study.endTime > before && study.endTime <= now)
                DialogManager::ShowTips(
                    "{0}已研究好，到书院点完成。",
                    {ZCommonFunction::TranslationString(study_skillAsset::Instance().GetProperty(id).name)});
    }
    /// What is over leaves the list; a prop stays until the server takes it.
    void UpdateBuildData()
    {
        // The rebuilding waits until the loop has ended, because RefreshBuildData replaces the
        // vector that the loop walks through.
        bool isAnyOver = false;
        for (int32_t index = 0; const DrillData& job : mDrillDataList)
        {
            ShowTime(job, *F_TaskingItem->GetValue(index++));
            const bool stays = buildtype() == Props || job.isOfAcademy;
            // A job that ends at 200 still shows no time left at 200 and counts as over at 201.
            if (stays || job.endTime >= ZCommonFunction::GetNetworkTime()) continue;
            // Without the removal JobsOf would return the overdue job again and the list would be
            // rebuilt every second. Upgrades need none, since JobsOf skips them by time.
            if (buildtype() == Training) CityManage::Instance().RemoveDrillSoldier(job.id);
            if (buildtype() == Research) CityManage::Instance().DeleteStudyTechnology(static_cast<int32_t>(job.id));
            isAnyOver = true;
        }
        if (isAnyOver) RefreshBuildData();
    }

    /// Does what the clock beside it does.
    void PressPicture(int32_t index)
    {
        // Asking the button itself makes the picture obey the conditions set in ShowJob; on a
        // prop, for instance, a press does nothing.
        if (F_TaskingItem->GetValue(index)->S_UpButton.Object().IsActive()) SpeedUp(index);
    }
    void SpeedUp(int32_t index)
    {
        const DrillData& job = mDrillDataList.at(index);
        if (job.isOfAcademy) return Hud::Open("TechnologyPanel");
        BuildingUpgrade::SpeedUp(WorkHere(), job.id, job.endTime);
    }
    void Cancel(int32_t index)
    {
        // The id and the queue are copied when the question opens. By the time he answers, the
        // list may have been rebuilt or another tab chosen, and the index would then point to a
        // different job.
        const auto cancel = [id = mDrillDataList.at(index).id, queue = buildtype()]
        {
            if (queue == Training)
                ZCommonFunction::Ask(C2F_CancelDrillSoldier{.entityId = id});
            else
                ZCommonFunction::Ask(C2F_CancelStudyTechnology{.proId = static_cast<int32_t>(id)});
        };
        HintData::Ask(
            this, {.describe = ZCommonFunction::TranslationString("你确定要取消这个任务吗,成功取消后可返回50%资源?"),
                   .mConfirm = cancel});
    }

    std::vector<DrillData> mDrillDataList;
    inline static int64_t told = 0; // until when he knows which studies are ready
};
PANEL(MainQueues)
