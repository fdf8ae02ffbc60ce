#include "city/construction/Demolition.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridPoint.h"
#include "city/people/Gatherers.h"
#include "city/people/Hiring.h"
#include "city/scene/EditSystem.h"
#include "city/works/Outskirts.h"
#include "city/works/Upgrades.h"
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "framework/window/HotfixComponent.h"
#include "framework/window/SceneManager.h"
#include "save/BataManager.h"
#include "ui/blocks/PanelPage.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/buildings/BuildingView.h"
#include "windows/buildings/Views.h"

using ZCommonFunction::TranslationString;

/// A placed building: what it is at the left, and beside that the view that its row asks for. Takes its GridPointPtr.
class BuildCommonPanel final : public HotfixComponent
{
    Control<ZCText> F_TitleText{this, "F_TitleText"};
    Control<ZCImage> F_BuildIcon{this, "F_BuildIcon"};
    Control<ZCText> F_TypeName{this, "F_TypeName"};
    Control<ZCText> F_Level{this, "F_Level"};
    Control<ZCommonBt> F_UpliftBtn{this, "F_UpliftBtn", &BuildCommonPanel::Move};
    Control<ZCommonBt> F_ClearBtn{this, "F_ClearBtn", &BuildCommonPanel::ConfirmClear};
    Control<ZCommonBt> F_WorkerButton{this, "F_WorkerButton", &BuildCommonPanel::Hire};
    Control<ZCommonBt> F_HintWorkerButton{this, "F_HintWorkerButton", &BuildCommonPanel::ExplainWorker};
    PageOf<HouseView> F_House{this, "F_House"};
    PageOf<PlainView> F_Plain{this, "F_Plain"};
    PageOf<CropView> F_Crop{this, "F_Crop"};
    PageOf<IndustryView> F_Industry{this, "F_Industry"};
    PageOf<WonderView> F_Wonder{this, "F_Wonder"};

    bool OnInit(const Args& args) override
    {
        if (args.Is<GridPointPtr>(0)) mGridPoint = args.Get<GridPointPtr>(0);
        if (mGridPoint && BuildingRow(*mGridPoint)) return true;
        CloseMySelf();
        return false;
    }
    bool AddResEvent() override
    {
        for (const char* event :
             {"HouseCantTaxes", "BuildingStatusEvent", "WonderUpLevelEndEvent", "HouseUpLevelEvent"})
            On(event, &BuildCommonPanel::OnChanged);
        return true;
    }
    bool AddAction() override
    {
        const bool isGate = Build().ID32() == Upgrades::greatWallGate;
        if (isGate) Outskirts::KeepWallOf(*mGridPoint);
        F_UpliftBtn.SetActive(Build().is_move == 1);
        F_ClearBtn.SetActive(!isGate);
        F_WorkerButton.SetActive(!Build().have_worker.empty());
        F_HintWorkerButton.SetActive(!Build().have_worker.empty());
        ShowWorker(Hiring::IsWorker(mGridPoint->id) || Gatherers::IsOut(mGridPoint->id));
        View().Object().SetActive(true);
        SetValue();
        EachFrame(&BuildCommonPanel::Tick);
        return true;
    }

    const buildingProperty& Build() const { return *BuildingRow(*mGridPoint); }
    BuildingView& View() const
    {
        // clang-format off
        switch (Build().panel_type)
        {
        case 1:  return *F_House.operator->();
        case 3:  return *F_Crop.operator->();
        case 6:  return *F_Industry.operator->();
        case 7:  return *F_Wonder.operator->();
        default: return *F_Plain.operator->();
        }
        // clang-format on
    }
    void SetValue()
    {
        const buildingProperty& row = Build();
        const buildingProperty* icon = buildingAsset::Instance().Find(row.type_icon);
        if (!icon) icon = &row;
        const bool isHouse = row.panel_type == 1, hasType = row.item_type >= 1 && row.item_type <= 12;
        F_TitleText->SetKey(row.name);
        F_TypeName->SetKey(isHouse   ? (row.child_type == 1 ? "15" : "16")
                           : hasType ? std::to_string(70 + row.item_type)
                                     : "");
        F_Level->SetText(isHouse ? fmt::format("Lv.{}", row.brothers_type) : "");
        ZCommonFunction::SwitchSprite(*F_BuildIcon, fmt::format("UI2/Ico/{}/{}", icon->type, icon->ico));
        View().Show(mGridPoint);
    }
    void OnChanged(const Args& args)
    {
        if (args.Is<int64_t>(0) && args.Get<int64_t>(0) == mGridPoint->id) SetValue();
    }
    /// A building may collapse while its window is open.
    void Tick() { BuildGridManager::Instance().Get(mGridPoint->id) ? View().Tick() : Leave(); }

    void ShowWorker(bool isAtWork) { F_WorkerButton->setName(TranslationString(isAtWork ? "1189" : "1190")); }
    void Hire()
    {
        Hiring::Press(mGridPoint->id, [this](bool isAtWork) { ShowWorker(isAtWork); });
    }
    void ExplainWorker()
    {
        HintData::Ask(this, {.describe = TranslationString("花费金币召唤工人，他会不断采集附近的资源，直到退出游戏。"),
                             .mConfirm = [] {}});
    }

    void Leave()
    {
        CloseMySelf();
        SceneManager::Instance().CloseWindos("UIPanel/QPH/BuildInfoPanel");
    }
    void Move()
    {
        Leave();
        if (EditSystem::Instance().Lift(mGridPoint))
            SceneManager::Instance().ShowWindos("UIPanel/QPH/ConstructionStatePanel",
                                                {ConstructionStateData{.gridPoint = mGridPoint}});
    }
    void ConfirmClear()
    {
        if (Build().is_destroy == 0) return void(DialogManager::ShowTips("1148"));
        const auto demolish = [this]
        {
            Leave();
            Demolition::ConfirmClear(*mGridPoint);
            BataManager::isBuildSave = true;
            DialogManager::ShowTips("1150");
        };
        HintData::Ask(this, {.hint = TranslationString("5"),
                             .describe = TranslationString("1149", {TranslationString(Build().name)}),
                             .mConfirm = demolish});
    }

    GridPointPtr mGridPoint;
};
PANEL(BuildCommonPanel)
