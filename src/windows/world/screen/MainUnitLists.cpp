/*
 * Fills one list with the player's cities, heroes, bishops, merchants or war beasts, depending on
 * the tab. LoadRoleItem rebuilds the list from CityManage after a tab change, an unfolding or an
 * event, and does nothing while the block is folded. Records of different types share the list
 * because each is wrapped in a function that fills a row.
 */
#include "engine/controls/ZCText.h"
#include "ui/blocks/TabRow.h"
#include "windows/world/screen/UnitRow.h"

namespace MapWindows
{
/// The block of the main screen that lists the player's cities, heroes, bishops, merchants and war beasts,
/// each with a menu of orders.
class MainUnitLists final : public HotfixComponent
{
    Control<SceneObject> F_RoleObjImage{this, "F_RoleObjImage"};
    Control<ZCText> F_NoText{this, "F_NoText"};
    Control<ZCommonBt> F_RoleOpenButton{this, "F_RoleOpenButton", &MainUnitLists::Unfold};
    Control<ZCommonBt> F_RoleCloseButton{this, "F_RoleCloseButton", &MainUnitLists::Fold};
    Control<TabRow> F_HeroTypeBtnObj{this, "F_HeroTypeBtnObj", &MainUnitLists::LoadRoleItem};
    List<UnitRow> F_RoleItem{this, "F_RoleItem", &MainUnitLists::ShowUnit};

    bool AddResEvent() override
    {
        for (const char* event : {"RecordsTold", "ChangeHeadIconUIEvent", "SettingLanguage"})
            On(event, &MainUnitLists::LoadRoleItem);
        On("ShowHeroListEvent", &MainUnitLists::ShowHeroes);
        return true;
    }

    bool AddAction() override
    {
        F_HeroTypeBtnObj->Select(1);
        return true;
    }

    void Fold()
    {
        F_RoleObjImage.SetActive(false);
        F_RoleOpenButton.SetActive(true);
    }
    void Unfold()
    {
        // The block must be active before the load, or LoadRoleItem would return at once. This
        // load also catches up on events skipped while it was folded.
        F_RoleObjImage.SetActive(true);
        F_RoleOpenButton.SetActive(false);
        LoadRoleItem();
    }
    void ShowHeroes()
    {
        // The tab is set first, so the load in Unfold already reads index 1, the heroes.
        F_HeroTypeBtnObj->Select(1);
        Unfold();
    }

    void LoadRoleItem()
    {
        if (!F_RoleObjImage->IsActiveSelf()) return;
        CityManage& city = CityManage::Instance();
        const int32_t heroBtnType = F_HeroTypeBtnObj->Index();
        units.clear();
        if (heroBtnType == 0) LoadCityItem();
        if (heroBtnType == 1) LoadBest(city.mHeroInfoList);
        if (heroBtnType == 2) LoadBest(city.mBishopDBInfoList);
        if (heroBtnType == 3) LoadBest(city.mMerchantInfoList);
        if (heroBtnType == 4) LoadBest(city.mWarBeastList);
        F_NoText.SetActive(units.empty());
        // The cities on tab 0 need no text of their own: the home city is always added, so the
        // list is not empty there.
        F_NoText->SetKey(heroBtnType == 4   ? "使用背包里的兽卵，就会孵化出战兽。"
                         : heroBtnType == 1 ? "在酒馆招募后，他们会列在这里。"
                                            : "还没有人。第二个时代起，可在内政的酒馆招募。");
        F_RoleItem->Refurbish(static_cast<int32_t>(units.size()));
    }

    void LoadCityItem()
    {
        // The home city is not a barracks record, so one is made with just its cell and name, and
        // it comes first.
        Add(ZModel::BarracksCity{.x = Me().x, .y = Me().y, .cityName = Me().cityName});
        for (const auto& camp : CityManage::Instance().mInformBarracksList.cityList) Add(camp);
    }

    /// The list stays in that order, for all windows.
    void LoadBest(auto& records)
    {
        // Quality decides and level breaks ties: quality 4 at level 10 stands above quality 3 at
        // level 60. CityManage's own list is sorted, so TransportSettingPanel, which walks the
        // heroes too, meets them in this order.
        records.SortDown([](const auto& who) { return std::pair(who.quality, who.lv); });
        for (const auto& who : records) Add(who);
    }

    void Add(const auto& unit)
    {
        // The unit is captured by value. The home city's record is a temporary that ends with the
        // call to Add, and a reference to it would dangle when the row is drawn.
        units.emplace_back([unit](UnitRow& row) { row.Show(unit); });
    }
    void ShowUnit(int32_t index, UnitRow& row) { units[index](row); }

    std::vector<std::function<void(UnitRow&)>> units; // each fills a row
};
PANEL(MainUnitLists)
} // namespace MapWindows
