/*
 * Opens on a tapped grid point, names it and offers the buttons that fit its kind and state.
 * AddAction first mends lost field records and sees to the wall's gate, then fills the name, the
 * hint and the buttons. After that ShowTime runs each frame and decides anew which buttons are
 * visible, while the name and the hint wait for events, or for Start in the hint's case. The
 * window puts the game into ClickBuildPattern, and Clear ends that mode unless another has already
 * replaced it.
 */
#include "audio/ZTAudio.h"
#include "city/buildings/Placement.h"
#include "city/buildings/Site.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/grid/GridPoint.h"
#include "city/grid/SceneEditorManager.h"
#include "city/works/Collecting.h"
#include "city/works/Expedite.h"
#include "city/works/Outskirts.h"
#include "city/works/Upgrades.h"
#include "common/DialogManager.h"
#include "common/ServerTime.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "config/tables/WorldTables.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "engine/scene/AudioSource.h"
#include "framework/Debuge.h"
#include "framework/window/HotfixComponent.h"
#include "framework/window/SceneManager.h"
#include "records/saves/Buildings.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/buildings/BuildingView.h"
#include "windows/Words.h"

using ZCommonFunction::TranslationString;

/// The strip that a tap on something in the city opens: its name, and a button for what there is to do. Takes its
/// GridPointPtr.
class BuildInfoPanel final : public HotfixComponent
{
    // The item_type of wonders, as ShowTime compares it.
    static constexpr int32_t wonderTab = 12;

    Control<ZCText> F_Name{this, "F_Name"};
    Control<ZCText> F_Hint{this, "F_Hint"};
    Control<ZCommonBt> F_InfoBtn{this, "F_InfoBtn", &BuildInfoPanel::OpenDetails};
    Control<ZCommonBt> F_PeopleLvBtn{this, "F_PeopleLvBtn", &BuildInfoPanel::UpgradeHouse};
    Control<ZCommonBt> F_YieldBtn{this, "F_YieldBtn", &BuildInfoPanel::Start};
    Control<ZCImage> F_YieldIcon{this, "F_YieldIcon"};
    Control<ZCommonBt> F_HarvestBtn{this, "F_HarvestBtn", &BuildInfoPanel::Harvest};
    Control<ZCImage> F_HarvestIcon{this, "F_HarvestIcon"};
    Control<ZCommonBt> F_WonderBtn{this, "F_WonderBtn", &BuildInfoPanel::RaiseWonder};
    Control<ZCommonBt> F_EnterDefBtn{this, "F_EnterDefBtn", &BuildInfoPanel::GoOutside};

    bool OnInit(const Args& args) override
    {
        point = args.Get<GridPointPtr>(0);
        mBuildings = Site::RecordOf(point->id);
        // A point without a record is accepted, except on a union farm, where it has to be a
        // field. The row is tested first because Build dereferences it.
        if (!BuildingRow(*point) || (!mBuildings && Site::IsUnionFarm() && Build().type != BuildingType::Field))
            return GiveUp();
        // Set only after the checks, so a window that gives up has not changed the mode.
        RoleManager::Instance().SetGamePattern(GamePattern::ClickBuildPattern);
        return true;
    }
    bool AddResEvent() override
    {
        On("SettingLanguage", &BuildInfoPanel::SetValue);
        On("HouseUpLevelEvent", &BuildInfoPanel::SetValue);
        On("WonderUpLevelEndEvent", &BuildInfoPanel::OpenGate);
        On("SendBagItemEvent", &BuildInfoPanel::ShowHint); // its goods may have come
        return true;
    }
    bool AddAction() override
    {
        // The handle is kept so that Clear can end a looping sound. A row without a sound leaves
        // it empty.
        if (!Build().sound.empty())
            audio = ZTAudio::Instance().PlaySceneEffectAudio("3/" + Build().sound, Build().is_loop > 0);
        // The repair goes first, because the hint asks whether a farm has any fields and should
        // see the mended records.
        RepairFields();
        OpenGate();
        SetValue();
        ShowHint();
        // Called once directly, so that the buttons are already right before the first frame
        // callback.
        ShowTime();
        EachFrame(&BuildInfoPanel::ShowTime);
        return true;
    }
    void Clear() override
    {
        // Only the repetition ends here; the round that is playing may run out.
        if (audio) audio->SetLoop(false);
        RoleManager& role = RoleManager::Instance();
        // This return also skips the clearing of the selection below.
        if (role.mGamePattern != GamePattern::ClickBuildPattern) return; // the building is being moved
        // Else the main screen would stay hidden when another window takes this one's place.
        role.SetGamePattern(GamePattern::CityPattern);
        // FindInstance may give null, so closing the window does not depend on the scene editor
        // still being there.
        if (SceneEditorManager* grid = SceneEditorManager::FindInstance()) grid->selection.ClearSelectSceneObject();
    }

    static OwnedBuildings& Owned() { return RoleManager::Instance().mHaveHouserInfo; }
    const buildingProperty& Build() const { return *BuildingRow(*point); }

    void SetValue()
    {
        std::string name = TranslationString(Build().name);
        // The name of the post's city takes the place of the row's own name.
        if (const auto post = Owned().mTradingPosts->Get(point->id))
            name = TranslationString("{0}的贸易站",
                                     {TranslationString(city_mapAsset::Instance().GetProperty(post->cityId).name)});
        if (Owned().mHouses->Get(point->id)) name += " " + Words::Labelled("83", Build().the_same);
        F_Name->SetText(name);
        // Besides leaving the icons alone where nothing is produced, this guards the access to the
        // first entry below.
        if (Build().yield_res.empty()) return;
        for (const auto* icon : {&F_YieldIcon, &F_HarvestIcon})
            ZCommonFunction::SwitchSprite(**icon, BuildingView::PictureOf(Build().yield_res[0]));
    }

    // Shows the time left while the wait runs. Once SecondsLeft is 0 or less, the text of the
    // afterwards key takes its place.
    static void ShowWait(ZCommonBt& button, const Expedite& wait, const char* afterwards)
    {
        button.setName(wait.SecondsLeft() > 0 ? ZCommonFunction::GetTimeString(wait.SecondsLeft(), 4)
                                              : TranslationString(afterwards));
    }
    // Works out each button from the records every time, so work that starts or ends changes them
    // without an event.
    void ShowTime()
    {
        const buildingProperty& row = Build();
        const auto house = Owned().mHouses->Get(point->id);
        const auto wonder = Upgrades::WonderOf(point->id);
        // Since produces includes the test for a record, mBuildings may be dereferenced wherever
        // it holds. Fields are kept out of it because their wait is reckoned differently.
        const bool isField = row.type == BuildingType::Field, produces = !isField && row.yield_time > 0 && mBuildings;
        // Whatever produces is not treated as a wonder, even with the wonders' item_type, so the
        // start button and the wonder button cannot show together.
        const bool isWonder = !produces && (row.item_type == wonderTab || row.ID32() == Upgrades::greatWall);
        F_PeopleLvBtn.SetActive(house != nullptr);
        // A producer shows exactly one of these two buttons: Start while isWork is 0, Harvest for
        // any other value. A field has Harvest at all times, with the time left as its label while
        // it grows.
        F_HarvestBtn.SetActive(isField || (produces && mBuildings->isWork != 0));
        F_YieldBtn.SetActive(produces && mBuildings->isWork == 0);
        F_EnterDefBtn.SetActive(produces && row.ID32() == Upgrades::greatWallGate);
        // With a record, the button stays until the last stage is finished. Index 2 of 3 shows it
        // even when isFinish is set, while index 3 of 3 with isFinish hides it. Without a record
        // only the great wall gets it.
        F_WonderBtn.SetActive(isWonder && (wonder ? !wonder->isFinish || wonder->index < wonder->maxIndex
                                                  : row.ID32() == Upgrades::greatWall));

        if (house)
        {
            // This trims the record itself and not just the label: with room for 20, a stored 25
            // becomes 20. Hint and UpgradeHouse then compare that count with the same limit.
            house->people_count = std::min(house->people_count, row.get_people);
            F_PeopleLvBtn->setName(fmt::format("{}/{}", house->people_count, row.get_people));
        }
        // A field's wait is looked up by its row, a producer's by its own record. The label is set
        // even while the button is hidden, so it is right when the button appears.
        if (isField || produces)
            ShowWait(*F_HarvestBtn, isField ? Expedite::OfCrop(row) : Expedite::OfWork(*mBuildings), "38");
        if (isWonder) ShowWait(*F_WonderBtn, Expedite::OfWonder(point->id), wonder ? "84" : "85");
    }

    /// What keeps it from its work, or a house from being full.
    std::string Hint() const
    {
        // The first reason found wins. A lack in the ground comes before WhyIdle, which needs a
        // record, and only if both are empty does a house with room for more people get text 60.
        if (const std::string hint = PlacementHint(); !hint.empty()) return TranslationString(hint);
        const std::string idle = mBuildings ? BuildingView::WhyIdle(*mBuildings) : "";
        const auto house = Owned().mHouses->Get(point->id);
        return idle.empty() && house && house->people_count < Build().get_people ? TranslationString("60") : idle;
    }
    void ShowHint() { F_Hint->SetText(Hint()); }
    /// What its ground lacks.
    const char* PlacementHint() const
    {
        using enum BuildingKind::Value;
        const buildingProperty& row = Build();
        const char* hint = BuildingRules::GroundHint(row);
        // Without a record, or when the row's ground hint is empty, there is nothing to report and
        // no tiles are counted.
        if (!mBuildings || !*hint) return "";
        const auto count = [&](TileUseState ground)
        { return SceneEditorManager::Instance().GetRiversCount(ground, point->world, row.grid_count); };
        const auto farm = Owned().mCrops->Get(point->id);
        // A farm lacks ground when it has no fields. A clay pit needs at least one river tile,
        // whatever its statenum says. The rest need statenum tiles of the row's state, so 3 found
        // where 5 are wanted is a lack.
        const bool lacks = farm              ? farm->HaveCrops.empty()
                           : row.Is(ClayPit) ? count(TileUseState::Rivers) == 0
                                             : count(static_cast<TileUseState>(row.state)) < row.statenum;
        return lacks ? hint : "";
    }

    /// A field, or those around a farm, get back a record that they have lost.
    void RepairFields()
    {
        const buildingProperty& row = Build();
        using enum BuildingKind::Value;
        if (row.type == BuildingType::Field) return RepairField(*point);
        if (!row.Is(Farm, RamieFarm, LacquerGrove, TeaGarden, MulberryGarden)) return;
        Debuge::LogError(fmt::format("父={}  {}", point->id, TranslationString(row.name)));
        // The farm's own grid_count sets how far to look. The ids found may belong to anything, so
        // RepairField sorts out what is not a field.
        for (const int64_t id : Site::ObjectsAround(point->world, row.grid_count))
            if (const GridPointPtr other = BuildGridManager::Instance().GetShown(id)) RepairField(*other);
    }
    void RepairField(const GridPoint& field) const
    {
        const buildingProperty* row = BuildingRow(field);
        if (!row || row->type != BuildingType::Field) return;
        GridDataHandler& map = *BuildGridManager::Instance().mQuadTree;
        const auto* record = map.mDataCrop.GetCropItem(row->child_type, field.id);
        const auto farm = record ? Owned().mCrops->Get(record->parent_id) : nullptr;
        // A record is left alone if its farm cannot be found or lists this field. So the field is
        // rebuilt in two cases: it has no record, or its farm exists but does not list it.
        if (record && (!farm || std::ranges::count(farm->HaveCrops, field.id))) return;
        Debuge::LogError(fmt::format("{}坏的土地={}", TranslationString(Build().name), row->child_type));
        map.ChangeCrops().Remove(row->child_type, field.id); // or it would be there twice
        Placement::AddSceneObjectAndData(field, Novelty::Known);
    }
    void OpenGate()
    {
        const auto wall = point->buidlId == Upgrades::greatWall ? Upgrades::WonderOf(point->id) : nullptr;
        // Outskirts::OpenGate is reached only when the wall's last stage is finished, so a wall at
        // stage 2 of 3 stops before it. The tip appears only if that call returns true.
        if (wall && wall->isFinish && wall->index >= wall->maxIndex && Outskirts::OpenGate(*point))
            DialogManager::ShowTips("重新再点一次");
    }

    // The row's click_script names the window, so the table settles which details open.
    void OpenDetails() { SceneManager::Instance().ShowWindos(Build().click_script, WT_NoClose, {point}); }
    void UpgradeHouse()
    {
        const auto house = Owned().mHouses->Get(point->id);
        if (!house) return;
        // Only a full house may be upgraded. With 8 people of 10 the window stays shut, and the
        // tip gives the reason from WhyIdle or, if that is empty, says that the house has to fill
        // up first.
        if (house->people_count < Build().get_people)
        {
            const std::string lack = BuildingView::WhyIdle(*house); // nobody else comes without
            return void(DialogManager::ShowTips(lack.empty() ? "民居住满了人，才能升级。" : lack));
        }
        SceneManager::Instance().ShowWindos("UIPanel/QPH/HouseUpLevelPanel", WT_NoClose, {point});
    }
    void Start()
    {
        // The start button is shown only where there is a record, which is why mBuildings is
        // dereferenced without a test.
        Collecting::Start(*mBuildings, Collecting::From::Strip);
        // ShowTime swaps the buttons by itself, but it does not touch the hint.
        ShowHint();
    }
    void Harvest()
    {
        // A field is harvested by its grid point, everything else through its record, the same
        // split as in ShowTime.
        Build().type == BuildingType::Field ? Collecting::HarvestField(*point)
                                            : Collecting::ProductionItem(*mBuildings, Collecting::From::Strip);
    }
    void RaiseWonder()
    {
        const auto wonder = Upgrades::WonderOf(point->id);
        // A stage under way leads to the details. A finished one, or a wonder without a record
        // yet, goes to OfferStage.
        wonder && !wonder->isFinish ? OpenDetails() : Upgrades::OfferStage(point); // there it can be hurried
    }
    void GoOutside() { Outskirts::GoOutside(); }

    GridPointPtr point;
    std::shared_ptr<DataHaveBuildingInfo::Building> mBuildings; // none for what has no record
    Handle<AudioSource> audio;
};
PANEL(BuildInfoPanel)
