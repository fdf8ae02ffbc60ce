/*
 * Shows the details of one placed building, with buttons to move it, demolish it, call a worker
 * and post soldiers. OnInit takes the grid point, AddAction settles which buttons and which of the
 * five views are active, and Tick then runs each frame. What is shown is derived from mGridPoint:
 * its row gives the texts and picks the view, and its id finds records and matches events. Moving
 * and demolishing both close this window through Leave before they go on.
 */
#include "city/buildings/Site.h"
#include "city/construction/Demolition.h"
#include "city/farm/UnionBuildings.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridPoint.h"
#include "city/people/Gatherers.h"
#include "city/people/Hiring.h"
#include "city/scene/EditSystem.h"
#include "city/works/Garrisons.h"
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
#include "records/online/CityManage.h"
#include "save/BataManager.h"
#include "ui/blocks/PanelPage.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/buildings/BuildingView.h"
#include "windows/buildings/Views.h"

using ZCommonFunction::TranslationString;

/// A placed building: what it is at the left, and beside that the view that its row asks for. Takes its GridPointPtr.
class BuildCommonPanel final : public HotfixComponent
{
    // The panel_type whose rows get a level and type names of their own. View answers the same
    // number with F_House.
    static constexpr int32_t housePanel = 1;

    Control<ZCText> F_TitleText{this, "F_TitleText"};
    Control<ZCImage> F_Picture{this, "F_Picture"};
    Control<ZCImage> F_BuildIcon{this, "F_BuildIcon"};
    Control<ZCText> F_TypeName{this, "F_TypeName"};
    Control<ZCText> F_Level{this, "F_Level"};
    Control<ZCommonBt> F_UpliftBtn{this, "F_UpliftBtn", &BuildCommonPanel::Move};
    Control<ZCommonBt> F_ClearBtn{this, "F_ClearBtn", &BuildCommonPanel::ConfirmClear};
    Control<ZCommonBt> F_WorkerButton{this, "F_WorkerButton", &BuildCommonPanel::Hire};
    Control<ZCommonBt> F_HintWorkerButton{this, "F_HintWorkerButton", &BuildCommonPanel::ExplainWorker};
    Control<ZCommonBt> F_AddSoldierButton{this, "F_AddSoldierButton", &BuildCommonPanel::AddSoldier};
    Control<ZCText> F_SText{this, "F_SText"};
    // AddAction activates just the one of these that View picks, and nothing in this class
    // switches the others off.
    PageOf<HouseView> F_House{this, "F_House"};
    PageOf<PlainView> F_Plain{this, "F_Plain"};
    PageOf<CropView> F_Crop{this, "F_Crop"};
    PageOf<IndustryView> F_Industry{this, "F_Industry"};
    PageOf<WonderView> F_Wonder{this, "F_Wonder"};

    bool OnInit(const Args& args) override
    {
        // The type is tested before the fetch, so a call without a grid point leaves mGridPoint
        // null and ends in GiveUp. The row is tested as well, because Build dereferences it
        // without a check from then on.
        if (args.Is<GridPointPtr>(0)) mGridPoint = args.Get<GridPointPtr>(0);
        if (mGridPoint && BuildingRow(*mGridPoint)) return true;
        return GiveUp();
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
        const bool isOnMap = Site::IsShown(); // the town centre opens it from the world map too
        // Nothing grows wild in a barracks city.
        const bool hasGatherer = isOnMap && CityManage::oldBarracksId == 0 && !Build().have_worker.empty();
        // When Site::IsShown is false, the move, clear and worker buttons stay hidden whatever the
        // row says. The soldier button hangs on the garrison alone.
        F_UpliftBtn.SetActive(isOnMap && Build().is_move == 1);
        // The great wall's gate gets no clear button even if its row has is_destroy 1, and neither
        // does wild game.
        F_ClearBtn.SetActive(isOnMap && !isGate && Build().is_destroy == 1 && !Build().Is(WildKind::Game));
        F_WorkerButton.SetActive(hasGatherer);
        F_HintWorkerButton.SetActive(hasGatherer);
        F_AddSoldierButton.SetActive(Garrisons::Instance().Of(*mGridPoint) != nullptr);
        View().Object().SetActive(true);
        // The window is filled once here, because Tick refreshes only the view's running time, the
        // worker button and the garrison text.
        SetValue();
        EachFrame(&BuildCommonPanel::Tick);
        return true;
    }

    // May only be called once OnInit has found the row.
    const buildingProperty& Build() const { return *BuildingRow(*mGridPoint); }
    // Any panel_type without a case of its own, such as 2 or 4, falls to F_Plain, so no row leaves
    // the window without a view.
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
    static void ShowPicture(ZCImage& image, const buildingProperty& row)
    {
        // The path is built from the row, so type 3 with ico 12 gives UI2/Ico/3/12.
        ZCommonFunction::SwitchSprite(image, fmt::format("UI2/Ico/{}/{}", row.type, row.ico));
    }
    // Gives a text key, not a text. On the house panel that is 15 for a house and 16 for the rest.
    // Elsewhere item_type is added to 70, so 1 gives 71 and 12 gives 82, and anything outside 1 to
    // 12 gives an empty key.
    static std::string TypeKeyOf(const buildingProperty& row)
    {
        if (row.panel_type == housePanel) return row.Is(BuildingKind::House) ? "15" : "16";
        return row.item_type >= 1 && row.item_type <= 12 ? std::to_string(70 + row.item_type) : "";
    }
    void SetValue()
    {
        const buildingProperty& row = Build();
        // type_icon is the id of another building row, whose picture serves as the icon. If there
        // is no such row, the icon is hidden.
        const buildingProperty* icon = buildingAsset::Instance().Find(row.type_icon);
        F_TitleText->SetKey(row.name);
        F_TypeName->SetKey(TypeKeyOf(row));
        F_Level->SetText(row.panel_type == housePanel ? fmt::format("Lv.{}", row.brothers_type) : "");
        ShowPicture(*F_Picture, row);
        F_BuildIcon.SetActive(icon != nullptr);
        if (icon) ShowPicture(*F_BuildIcon, *icon);
        View().Show(mGridPoint);
    }
    void OnChanged(const Args& args)
    {
        // The first argument of these events is a building's id. Events for other buildings, or
        // without an int64_t there, are passed over.
        if (args.Is<int64_t>(0) && args.Get<int64_t>(0) == mGridPoint->id) SetValue();
    }
    void Tick()
    {
        // This test has to come first and return, or the rest of the tick would go on filling a
        // window that has just been closed.
        if (!BuildGridManager::Instance().GetShown(mGridPoint->id)) return Leave(); // it has collapsed
        View().Tick();
        ShowWorker();
        // The garrison is looked up anew each frame, so the number follows AddSoldier without an
        // event. The limit of 10 stands in the text itself and is not read from the record.
        if (const GateWallSData* garrison = Garrisons::Instance().Of(*mGridPoint))
            F_SText->SetText(TranslationString("驻防兵{0}/10", {garrison->slodiernum}));
    }
    void AddSoldier() { Garrisons::Instance().AddSoldier(*mGridPoint); }

    void ShowWorker()
    {
        // Either Hiring or Gatherers may know this id as busy. If neither does, the button names
        // the fee instead.
        const bool isAtWork = Hiring::IsWorker(mGridPoint->id) || Gatherers::IsOut(mGridPoint->id);
        F_WorkerButton->setName(isAtWork ? TranslationString("1189") : TranslationString("1190", {Hiring::Fee()}));
    }
    void Hire() { Hiring::Press(mGridPoint->id); }
    void ExplainWorker()
    {
        const char* explanation = "召唤工人，需要先解锁相应工人，请到商店购买，购买成功后要在美化那找到相应的资源摆在这"
                                  "建筑的附近，大概摆个5X5格范围左右，比如猎户帐篷，木材小屋需要种树或竹子，石料小屋需"
                                  "要放石头矿石等。渔港需要附近有鱼群才能召唤工人";
        const std::vector<int>& work = Build().have_worker;
        // The question box only shows a text here, so its confirmation does nothing.
        HintData::Ask(this, {.describe = TranslationString(explanation, {Hiring::Fee(), work.at(1), work.at(2)}),
                             .mConfirm = [] {}});
    }

    // Takes the strip down along with this window, since the building that both speak of is being
    // moved or demolished, or is gone.
    void Leave()
    {
        CloseMySelf();
        SceneManager::Instance().CloseWindos("UIPanel/QPH/BuildInfoPanel");
    }
    void Move()
    {
        // If Lift refuses, both windows stay open. Otherwise they close before the next panel
        // opens on the same grid point.
        if (!EditSystem::Instance().Lift(mGridPoint)) return;
        Leave();
        SceneManager::Instance().ShowWindos("UIPanel/QPH/ConstructionStatePanel",
                                            {ConstructionStateData{.gridPoint = mGridPoint}});
    }
    void ConfirmClear()
    {
        if (Build().is_destroy == 0) return void(DialogManager::ShowTips("1148"));
        // Runs only after the player has confirmed. The right to demolish is tested at that moment
        // and not before the question, and without it the windows stay open.
        const auto demolish = [this]
        {
            if (!UnionBuildings::IsDeleteUnionBuildins(*mGridPoint)) return void(DialogManager::ShowTips("权限不足"));
            // Leaving comes before the demolition, so that neither window is still open on a
            // building that is being taken down.
            Leave();
            Demolition::ConfirmClear(*mGridPoint);
            BataManager::isBuildSave = true;
            DialogManager::ShowTips("1150");
        };
        const std::string name = TranslationString(Build().name);
        // Counts the fields or shops that would go with the building. With 0 the plain question is
        // asked, while with 3 the text gives the building's name and the number 3.
        const size_t parts = Demolition::BelongingsOf(mGridPoint->id).size();
        HintData::Ask(this,
                      {.hint = TranslationString("5"),
                       .describe = parts == 0 ? TranslationString("1149", {name})
                                              : TranslationString("要拆除{0}吗？它的田地或店铺（{1}处）也会一起拆掉。",
                                                                  {name, std::to_string(parts)}),
                       .mConfirm = demolish});
    }

    // Set once in OnInit and not changed afterwards.
    GridPointPtr mGridPoint;
};
PANEL(BuildCommonPanel)
