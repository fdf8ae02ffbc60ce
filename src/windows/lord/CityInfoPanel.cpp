/*
 * Draws a picture of the city as it is when the window opens: the lord, four counts of people, the
 * mood, four kinds of trouble and the environment. AddAction first copies the counts into people,
 * because the callbacks of the pie and of the list read them there; later events redraw only the
 * lord's part. The mood and the trouble rows both rest on AllWith, so they agree about what is
 * wrong. Several buttons look for a building or a cell on the map, and a successful jump closes
 * the window.
 */
#include "city/buildings/Environment.h"
#include "city/buildings/Placement.h"
#include "city/buildings/Site.h"
#include "city/economy/SoldierRolls.h"
#include "city/economy/Yields.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/grid/GridPoint.h"
#include "city/view/CameraMoveController.h"
#include "city/works/Upgrades.h"
#include "common/DialogManager.h"
#include "common/map/MapCommonMethod.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "engine/files/Settings.h"
#include "framework/Debuge.h"
#include "framework/window/HotfixComponent.h"
#include "framework/window/SceneManager.h"
#include "framework/ZEngine.h"
#include "records/online/CityManage.h"
#include "records/saves/Buildings.h"
#include "records/saves/CityLife.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"
#include "windows/heroes/HeroWindows.h"
#include "windows/territory/Fact.h"
#include "windows/Words.h"

using ZCommonFunction::TranslationString;

/// The lord and the state of his city when it opens: its people, its troubles and its environment.
class CityInfoPanel final : public HotfixComponent
{
    using Building = DataHaveBuildingInfo::Building;
    // One row of the table below: which flag of a building to read, and the texts for a city with
    // and without the trouble.
    struct Trouble
    {
        // A pointer to a member, so that AllWith can serve all four troubles. True means that the
        // building is free of this trouble, whatever the flag's name suggests.
        bool Building::* isSpared;
        const char *title, *picture, *some, *none;
    };
    // The position is the row in F_GovernItem: ProblemInfo and GoToProblem both index this table
    // by it.
    static constexpr Trouble troubles[] = {{&Building::isNeedPharmacy, "1119", "UI2/Icon/yuyan", "114", "115"},
                                           {&Building::isNeedWatchtower, "1120", "UI2/Icon/zuwang", "116", "117"},
                                           {&Building::isNeedTower, "1121", "UI2/Icon/huzai", "118", "119"},
                                           {&Building::isHaveWay, "1122", "UI2/Icon/daolu", "120", "121"}};
    struct Mood
    {
        const char *picture, *text;
    };
    struct Problem final : Row
    {
        Control<ZCImage> S_Image{this, "S_Image"};
        Control<ZCText> S_TitleText{this, "S_TitleText"};
        Control<ZCText> S_DesText{this, "S_DesText"};
        Control<SceneObject> S_HintImage{this, "S_HintImage"};
        Control<ZCommonBt> S_Button{this, "S_Button", &CityInfoPanel::GoToProblem};
    };

    Control<ZCText> F_Name{this, "F_Name"};
    Control<ZCText> F_IdText{this, "F_IdText"};
    Control<ZCImage> F_HeadImage{this, "F_HeadImage"};
    Control<ZCImage> F_HbgImage{this, "F_HbgImage"};
    Control<ZCommonBt> F_NitonButton{this, "F_NitonButton", &CityInfoPanel::ChangeFlag};
    Control<ZCommonBt> F_HeadButton{this, "F_HeadButton", &CityInfoPanel::ChangeHead};
    Control<ZCommonBt> F_SetNameButton{this, "F_SetNameButton", &CityInfoPanel::Rename};
    Control<ZCommonBt> F_SetButton{this, "F_SetButton", &CityInfoPanel::OpenSettings};
    Control<ZCommonBt> F_MGButton{this, "F_MGButton", &CityInfoPanel::OpenConsole};
    Children<ZCImage> F_Pie{this, "F_Pie", &CityInfoPanel::ShowSector};
    Children<Fact> F_People{this, "F_People", &CityInfoPanel::ShowPeople};
    Control<ZCommonBt> F_LackButton{this, "F_LackButton", &CityInfoPanel::GoToUnderstaffed};
    Children<Fact> F_StatueItem{this, "F_StatueItem", &CityInfoPanel::ExponentInfo};
    Control<ZCImage> F_ReputationImage{this, "F_ReputationImage"};
    List<Problem> F_GovernItem{this, "F_GovernItem", &CityInfoPanel::ProblemInfo};
    Control<ZCText> F_EnvironmentValue{this, "F_EnvironmentValue"};
    Control<ZCommonBt> F_EnvButton{this, "F_EnvButton", &CityInfoPanel::GoToPollution};

    bool AddResEvent() override
    {
        // A new flag and a new portrait both redraw the whole block of the lord, as SetName reads
        // everything from the user record again.
        On("F2C_SettingNationFlag", &CityInfoPanel::SetName);
        On("ChangeHeadIconUIEvent", &CityInfoPanel::SetName);
        return true;
    }
    bool AddAction() override
    {
        const DataRoleInfo& role = Census();
        // Must come before the pie and the people are drawn. The order is that of their children
        // in the layout, and the counts stay as they are until the window opens again.
        people = {role.worker, SoldierRolls::Count(), role.people, role.lackWorker};
        SetName();
        // Either is enough: the setting, or the account's own level.
        F_MGButton.SetActive(Settings::Flag("build.editor") || User().mEGM == EGM::Ultra);
        F_LackButton.SetActive(role.lackWorker >= 1);
        F_Pie->ReplaceAll();
        F_People->ReplaceAll();
        F_StatueItem->ReplaceAll();
        ZCommonFunction::SwitchSprite(*F_ReputationImage, MoodOfCity().picture);
        F_GovernItem->Refurbish(std::size(troubles));
        EnvironmentalIndexInfo();
        return true;
    }

    static const UserData& User() { return CityManage::Instance().mUserData; }
    static const DataRoleInfo& Census() { return *RoleManager::Instance().mRoleInfo; }
    static OwnedBuildings& Owned() { return RoleManager::Instance().mHaveHouserInfo; }

    // ---- The lord

    void SetName()
    {
        F_Name->SetText(User().userName.empty() ? TranslationString("请取个响亮的名字吧") : User().userName);
        // Ids up to 10000 are left out: 10001 is the first that shows.
        F_IdText->SetText(User().uid > 10000 ? fmt::format("ID:{}", User().uid) : "");
        // The frame and the portrait share one number, so each headicon needs a picture in both
        // folders.
        ZCommonFunction::SwitchSprite(*F_HbgImage, fmt::format("UI2/Com/BasicFrame_Circle_{}", User().headicon));
        ZCommonFunction::SwitchSprite(*F_HeadImage, fmt::format("UI2/NewHead1/{}_1", User().headicon));
        ZCommonFunction::SwitchSprite(*F_NitonButton.Object().Get<ZCImage>(),
                                      fmt::format("UI2/Com/icon_country{}", User().nation));
        F_NitonButton.SetActive(false); // the flag isn't chosen from here for now
    }
    void ChangeFlag() { SceneManager::Instance().ShowWindos("UIPanel/QPH/SettingNationPanel", WT_NoClose); }
    void ChangeHead()
    {
        // In network play the level doesn't matter. Otherwise level 10 is needed, and level 9 gets
        // the tip.
        if (ZEngine::Instance().gameOperation == GameOperation::Network || User().lv >= 10)
            SceneManager::Instance().ShowWindos("UIPanel/QPH/ChangeHeadIconPanel", WT_NoClose);
        else
            DialogManager::ShowTips("等级不足，10级后解锁");
    }
    void Rename() { AskForName(this, ItemKind::LordName, Renamed::Lord, 1); }
    void OpenSettings() { SceneManager::Instance().ShowWindos("UIPanel/QPH/SettingPanel", WT_Back); }
    void OpenConsole() { SceneManager::Instance().ShowWindos("UIPanel/QPH/GMEditorPanel"); }

    // ---- The people

    /// Each sector covers the later ones as well, which are drawn over it.
    void ShowSector(int32_t index, ZCImage& sector)
    {
        // For counts of 50, 20, 20 and 10 the sectors fill 1, 0.5, 0.3 and 0.1 of the circle. What
        // stays visible of each is then 0.5, 0.2, 0.2 and 0.1, its own share.
        float all = 0, fromHere = 0;
        for (int32_t i = 0; i < std::ssize(people); ++i)
        {
            all += static_cast<float>(people[i]);
            if (i >= index) fromHere += static_cast<float>(people[i]);
        }
        // An empty city would divide zero by zero, so its sectors stay empty.
        sector.SetFillAmount(all < 1 ? 0 : fromHere / all);
    }
    void ShowPeople(int32_t index, Fact& fact) { fact.S_Val->SetText(std::to_string(people.at(index))); }
    void ExponentInfo(int32_t index, Fact& fact)
    {
        // Functions in the order of the layout's children. They are static, so they can be called
        // from the table without the panel; a fifth child would make at() throw.
        constexpr std::array texts{MoodText, OutsidersText, IdleText, AllHouseTaxes};
        fact.S_Val->SetText(texts.at(index)());
    }
    // The first case that fits wins. Any trouble or any missing worker outweighs a large number of
    // idle people, and without those it takes 501 idle people to get the second mood.
    static Mood MoodOfCity()
    {
        // Stops at the first trouble found, but a city without any has all its buildings walked
        // four times. This runs twice on opening, for the picture and for the text.
        const bool hasTrouble = std::ranges::any_of(troubles, [](const Trouble& one) { return !AllWith(one).empty(); });
        if (hasTrouble || Census().lackWorker > 0) return {"UI2/Com/PictoIcon_Snow", "104"};
        if (Census().people > 500) return {"UI2/Com/PictoIcon_Life", "105"};
        return {"UI2/Icon/aidai", "106"};
    }
    static std::string MoodText() { return TranslationString(MoodOfCity().text); }
    static std::string OutsidersText()
    {
        const int32_t outside = Census().externalPopulation;
        // Both texts are given the number; below 1 the other key is used.
        return TranslationString(outside < 1 ? "108" : "107", {outside});
    }
    static std::string IdleText()
    {
        // With nobody idle there is no percentage to show, and the text depends on whether workers
        // are missing.
        if (Census().people <= 0) return TranslationString(Census().lackWorker < 1 ? "111" : "110");
        // Multiplied before the division, because whole numbers would otherwise give 0: 30 of 400
        // is 3000 / 400 = 7. The max keeps a maximum of 0 from being a divisor.
        return TranslationString("109", {Census().people * 100 / std::max(1, Census().max_people)});
    }
    static std::string AllHouseTaxes()
    {
        // Houses without a band count in neither sum. One with isTaxes set counts in both, so the
        // first figure is a part of the second: two houses at 10, one of them with the flag, show
        // 10 and 20.
        int32_t allTaxes = 0, cantTaxes = 0;
        Owned().mHouses->Each(
            [&](DataHaveBuildingInfo::House& house)
            {
                const house_needProperty* band = Yields::TaxOf(house).band;
                if (band) allTaxes += band->taxes;
                if (band && house.isTaxes) cantTaxes += band->taxes;
            });
        return Words::Labelled("112", cantTaxes) + "   " + Words::Labelled("113", allTaxes);
    }
    // Goes to the first place that has fewer workers than it needs, ordinary buildings before
    // wonders.
    void GoToUnderstaffed()
    {
        // GoTo stands last in the condition: it runs only for an understaffed building, and when
        // that one isn't on the map the search goes on to the next.
        for (const auto& [id, building] : Owned().mAllBuilding())
            if (building->workers < buildingAsset::Instance().GetProperty(building->build_id).need_worker && GoTo(id))
                return;
        // Reached only when no ordinary building could be shown. The need of a wonder depends on
        // its stage, so it is looked up for each one.
        for (const auto& [id, wonder] : RoleManager::Instance().mWonders->mWondersDict)
            if (const int32_t needed = Upgrades::WorkersOf(wonder->buildId, wonder->index - 1);
                wonder->worker < needed && GoTo(id))
                return Debuge::Log(
                    fmt::format("是哪个={}  e.worker={}  worker={}", wonder->buildId, wonder->worker, needed));
    }

    // ---- Troubles

    /// In all his cities; not on the union's land, which he can't see from here.
    static std::vector<std::shared_ptr<Building>> AllWith(const Trouble& trouble)
    {
        // The list holds shared pointers of its own, so a caller can go on using the buildings
        // even while they are being removed from the records.
        std::vector<std::shared_ptr<Building>> found;
        for (const auto& [id, building] : Owned().mAllBuilding())
            if (!((*building).*trouble.isSpared) && !building->isunion) found.push_back(building);
        return found;
    }
    void ProblemInfo(int32_t index, Problem& row)
    {
        const Trouble& trouble = troubles[index];
        const bool isThere = !AllWith(trouble).empty();
        ZCommonFunction::SwitchSprite(*row.S_Image, trouble.picture);
        row.S_TitleText->SetKey(trouble.title);
        row.S_DesText->SetKey(isThere ? trouble.some : trouble.none);
        row.S_HintImage.SetActive(isThere);
    }
    void GoToProblem(int32_t index)
    {
        const auto troubled = AllWith(troubles[index]);
        // Ends at the first building that can be shown. Past this loop, each building that
        // Site::IsShown accepts has failed GoTo, and the removal below relies on that.
        for (const auto& building : troubled)
            if (Site::IsShown(*building) && GoTo(building->id)) return;
        // Two cases come here: there is no such trouble, which has its own text, or none of the
        // troubled buildings could be reached.
        DialogManager::ShowTips(troubled.empty() ? troubles[index].none : "1749");
        // Buildings that only lack a road are never removed, and the window stays open after the
        // tip.
        if (troubled.empty() || troubles[index].isSpared == &Building::isHaveWay) return;
        // Those that should stand here are gone from the map. Of the others nothing is known.
        for (const auto& building : troubled)
            if (Site::IsShown(*building))
                Placement::ClearSceneObjectAndData(
                    {.id = building->id, .buidlId = building->build_id, .world = {}, .paths = {}});
        CloseMySelf();
    }

    // ---- The environment

    void EnvironmentalIndexInfo()
    {
        // The grid may not be there. Then the button is hidden, which GoToPollution counts on,
        // since it uses the grid without a test.
        const auto& map = BuildGridManager::Instance().mQuadTree;
        F_EnvButton.SetActive(map && map->mEnvironmentalData.IsAfforestValue());
        if (!map) return;
        const int32_t green = map->mEnvironmentalData.afforestTotalValue,
                      water = map->mEnvironmentalData.waterTotalValue;
        const int32_t dirt = Environment::GetContaminateValue();
        // Green and water are added up as one figure for the quality, while dirt stays apart
        // because it takes precedence.
        const std::string quality = TranslationString(GetEnvironmentQuality(dirt, green + water));
        F_EnvironmentValue->SetText(fmt::format("{}\n{}\n{}\n{}", TranslationString("1399", {std::max(green, 0)}),
                                                TranslationString("1400", {water}), TranslationString("1403", {dirt}),
                                                Words::Labelled("1401", quality)));
    }
    static const char* GetEnvironmentQuality(int32_t dirt, int32_t nature)
    {
        // Any dirt decides alone, and nature isn't looked at: 5000 gives "1418", 5001 gives "1405"
        // and 30,001 gives "1406". Without dirt, nature of 10,000 still gives "1418" and 10,001
        // gives "1419".
        if (dirt >= 1) return dirt <= 5000 ? "1418" : dirt <= 30'000 ? "1405" : "1406";
        return nature < 0 || nature > 100'000 ? "1407" : nature <= 10'000 ? "1418" : "1419";
    }
    void GoToPollution()
    {
        // A zero vector stands for no such cell, and then the window stays open. The cell is in
        // grid units and has to be converted before the camera can go there.
        if (const Vector2 cell = BuildGridManager::Instance().mQuadTree->mEnvironmentalData.IsAfforestValuePos();
            cell != Vector2{})
        {
            Jump(MapCommonMethod::GameVectorToWrold(cell));
            DialogManager::ShowTips("这里有污染，附近多种花木。");
        }
    }

    /// False when it isn't on the map.
    bool GoTo(int64_t id)
    {
        // The callers use the result to stop or to try the next building. When it is true, Jump
        // has already closed the window, so they return at once.
        const GridPointPtr point = BuildGridManager::Instance().GetShown(id);
        if (point) Jump(point->world);
        return point != nullptr;
    }
    void Jump(Vector2 world)
    {
        // Without a camera there is nothing to move, but the window closes all the same.
        if (auto* camera = CameraMoveController::current()) camera->CameraToSelectPoint(world);
        CloseMySelf();
    }

    std::array<int32_t, 4> people{}; // workers, soldiers, idle, missing
};
PANEL(CityInfoPanel)
