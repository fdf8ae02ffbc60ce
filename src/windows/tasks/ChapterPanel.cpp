/*
 * Shows a chapter's card that grows to its full height, and starts the chapter when the card is
 * put away. OnInit finds the row for the level, AddAction fills in texts and picture from it and
 * starts Unroll, which goes on over the following frames. Begin hands the level to TaskManager.
 */
#include "activities/tasks/TaskManager.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "config/tables/ActivityTables.h"
#include "config/tables/BuildingTables.h"
#include "engine/time/Time.h"
#include "framework/window/HotfixComponent.h"

/// Unrolls the card of the chapter that it is opened with. The chapter begins when the player puts it away.
class ChapterPanel final : public HotfixComponent
{
    Control<SceneObject> F_Bg{this, "F_Bg"}, F_Image{this, "F_Image"};
    Control<ZCImage> F_Building{this, "F_Building"};
    Control<ZCText> F_Title{this, "F_Title"}, F_Describe{this, "F_Describe"};
    Control<ZCommonBt> F_Back{this, "F_Back", &ChapterPanel::Begin};

    bool OnInit(const Args& args) override
    {
        upLeve = up_levelAsset::Instance().Find(args.Get<int32_t>(0, 0));
        // The other methods use upLeve without a test and rely on this: a level without a row
        // closes the window and returns false.
        if (!upLeve) CloseMySelf();
        return upLeve;
    }
    bool AddAction() override
    {
        using ZCommonFunction::TranslationString;
        F_Title->SetText(TranslationString(upLeve->chapter, {upLeve->level}) + " " +
                         TranslationString(upLeve->chapter_title));
        F_Describe->SetKey(upLeve->chapter_des);
        ShowBuilding();
        StartCoroutine(Unroll());
        return true;
    }

    /// In its landscape stands the first thing that its tasks ask for.
    void ShowBuilding()
    {
        const buildingProperty* wanted = nullptr;
        // Takes the first task whose event_method starts with Build and whose all_level is the id
        // of a known building. If Find gives null, the next task gets its turn; if none fits, the
        // picture is hidden.
        for (const taskProperty* task : taskAsset::Instance().GetLvTaskList(upLeve->level))
            if (!wanted && task->event_method.starts_with("Build"))
                wanted = buildingAsset::Instance().Find(task->all_level);
        F_Building.SetActive(wanted);
        if (wanted) ZCommonFunction::SwitchSprite(*F_Building, fmt::format("UI2/Ico/{}/{}", wanted->type, wanted->ico));
    }
    Routine Unroll()
    {
        // From 220 to 490 are 270 units, which take about 1.1 seconds at this speed.
        constexpr float rolled = 220, open = 490, speed = 250; // units, and units a second
        F_Image.SetActive(false);
        F_Describe.SetActive(false);
        RectTransform rect = *F_Bg->Rect();
        // The loop has no condition here because the last height must still be drawn: min cuts it
        // to 490, and only then does the test end it. The step is added after NextFrame, so it
        // uses the time of the new frame.
        for (float height = rolled;; height += speed * Time::DeltaSeconds())
        {
            rect.SetSizeDelta({rect.SizeDelta().x, std::min(height, open)});
            F_Bg->SetRect(rect);
            if (height >= open) break;
            co_await NextFrame();
        }
        F_Image.SetActive(true);
        F_Describe.SetActive(true);
    }
    void Begin()
    {
        CloseMySelf();
        TaskManager::BeginUpdateChapterEvent(upLeve->level);
    }

    const up_levelProperty* upLeve = nullptr;
};
PANEL(ChapterPanel)
