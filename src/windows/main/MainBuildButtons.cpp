#include "city/buildings/Price.h"
#include "city/grid/GridPoint.h"
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/ShopTables.h"
#include "framework/window/HotfixComponent.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2G_ChangeUserData.h"
#include "records/online/CityManage.h"
#include "save/HotManage.h"
#include "save/RoleManager.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/main/Hud.h"

using ZCommonFunction::TranslationString;

/// The block of the main screen with the buttons for buildings, roads, rivers and clearing.
class MainBuildButtons final : public HotfixComponent
{
    Control<ZCommonBt> F_BuildBtn{this, "F_BuildBtn", &MainBuildButtons::OpenMenu};
    Control<ZCommonBt> F_WayBtn{this, "F_WayBtn", &MainBuildButtons::LayRoads};
    Control<ZCommonBt> F_RiverBtn{this, "F_RiverBtn", &MainBuildButtons::DigRivers};
    Control<ZCommonBt> F_EditorBtn{this, "F_EditorBtn", &MainBuildButtons::ClearLand};

    static constexpr int32_t riverPrice = 3000; // crystals
    static constexpr const char* menu = "UIPanel/QPH/BuildingItemPanel";
    static constexpr const char* bar = "UIPanel/QPH/ConstructionStatePanel";
    static constexpr const char* clearing = "UIPanel/QPH/EditorStatePanel";

    /// Each of them undoes its own mode as it closes, so that has to come before the next mode is set.
    static void CloseConstruction(std::initializer_list<const char*> windows = {menu, bar, clearing})
    {
        for (const char* window : windows) SceneManager::Instance().CloseWindos(window);
    }

    void OpenMenu()
    {
        CloseConstruction({bar, clearing});
        SceneManager::Instance().ShowWindos(menu);
    }
    void ClearLand()
    {
        CloseConstruction();
        RoleManager::Instance().SetGamePattern(GamePattern::ClearPattern);
        SceneManager::Instance().ShowWindos(clearing);
    }
    void LayRoads() { Draw(CreatePattern::Way, 2001, Price::road); }
    void DigRivers()
    {
        const UserData& player = CityManage::Instance().mUserData;
        if (player.isRiver != 0)
            Draw(CreatePattern::Rivers, 9001, Price::river);
        else if (player.lv > 7)
            OfferRivers();
        else
            Hud::TellLevelAndPrice(riverPrice, "8级后开放");
    }

    static void Draw(CreatePattern pattern, int32_t buildId, int32_t priceId)
    {
        const use_goldProperty* price = use_goldAsset::Instance().Find(priceId);
        const buildingProperty* row = buildingAsset::Instance().Find(buildId);
        if (!price || !row) return;
        if (Price::GoldLeft() < price->gold)
        {
            DialogManager::ShowTips(HotManage::Instance().LackOfGold());
            return;
        }
        CloseConstruction();
        RoleManager::Instance().SetGamePattern(GamePattern::CraterPattern);
        RoleManager::Instance().mCreatePattern = pattern;
        SceneManager::Instance().ShowWindos(bar, {ConstructionStateData{.buildPro = row}});
    }

    void OfferRivers()
    {
        constexpr int32_t inShop = 136;
        const ShopDataProperty& offer = ShopDataAsset::Instance().GetProperty(inShop);
        HintData::Ask(this,
                      {.hint = TranslationString("1227", {TranslationString(offer.name)}),
                       .describe = TranslationString(offer.describe) + "\n" + TranslationString("1229", {riverPrice}),
                       .mConfirm = [] { ZCommonFunction::Send(C2G_ChangeUserData{.state = 3}); },
                       .crystal = riverPrice});
    }
};
PANEL(MainBuildButtons)
