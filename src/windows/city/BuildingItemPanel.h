/*
 * Declares one window that leads from a tab to a list of buildings, from there to the card about
 * one of them, and finally to the bar that places the chosen one. The placing part turns on
 * buildPro: Update and the handlers of taps and OK do nothing while it is null. CreateBuild sets
 * it, CloseCreateBtn clears it, and an AreaDrag supplies the cells when a whole area is to be
 * filled.
 */
#pragma once

#include "city/construction/BuildMenu.h"
#include "engine/controls/ZCToggle.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"
#include "windows/city/MapGestures.h"

/// The build menu: tabs, the buildings of one tab, a card about the one under the mouse or a held finger, and the bar
/// with which the chosen one is placed.
class BuildingItemPanel final : public HotfixComponent
{
    bool OnInit(const Args&) override;
    bool AddResEvent() override;
    bool AddAction() override;
    void Clear() override;
    void Close() { CloseMySelf(); }

    // ---- Tabs and buildings: BuildingItemPanel.cpp

    struct Tab final : Row
    {
        Control<ZCommonBt> S_SelectTypeBtn{this, "S_SelectTypeBtn", &BuildingItemPanel::LoadBuild};
        Control<ZCImage> S_Icon{this, "S_Icon"};
    };
    // A button in a row is bound to a method of the panel that takes an index, so one Choose
    // serves the whole list.
    struct Item final : Row
    {
        Control<ZCommonBt> S_Button{this, "S_Button", &BuildingItemPanel::Choose};
        Control<ZCImage> S_Icon{this, "S_Icon"};
        Control<ZCText> S_Name{this, "S_Name"};
        Control<SceneObject> S_Lock{this, "S_Lock"};
        Control<ZCText> S_LockLv{this, "S_LockLv"};
        Control<SceneObject> S_MaxNumObj{this, "S_MaxNumObj"};
        Control<ZCText> S_NumText{this, "S_NumText"};
        Control<SceneObject> S_Crystal{this, "S_Crystal"};
    };
    Control<ZCommonBt> F_CloseBtn{this, "F_CloseBtn", &BuildingItemPanel::Close};
    Control<SceneObject> F_TypeItem{this, "F_TypeItem"};
    Children<Tab> F_BtnGroup{this, "F_BtnGroup", &BuildingItemPanel::ShowTab};
    Control<SceneObject> F_BuildItem{this, "F_BuildItem"};
    Control<ZCommonBt> F_SelectTypeBtn{this, "F_SelectTypeBtn", &BuildingItemPanel::ShowTabs};
    Control<ZCImage> F_SelectTypeIcon{this, "F_SelectTypeIcon"};
    List<Item> F_Item{this, "F_Item", &BuildingItemPanel::ShowItem};
    Control<SceneObject> F_Items{this, "F_Items"};
    Control<ZCText> F_Nothing{this, "F_Nothing"};

    void ShowTabs();
    void ShowTab(int32_t tab, Tab& row);
    void LoadBuild(int32_t tab);
    void LoadBuildItem();
    void ShowItem(int32_t index, Item& row);
    void OnPress(int32_t index, float seconds, bool isPressed);
    void OnHover(int32_t index, bool isOver);
    void ShowCard(int32_t index);
    void Choose(int32_t index);

    int32_t currType = 0;
    std::vector<BuildMenu::BuildingData> items;
    bool wasHeld = false; // the last press on an item was no tap

    // ---- The card: BuildingCard.cpp

    struct Cost final : Row
    {
        Control<ZCImage> S_ItemIcon{this, "S_ItemIcon"};
        Control<ZCText> S_NumText{this, "S_NumText"};
    };
    Control<SceneObject> F_HintBg{this, "F_HintBg"};
    Control<ZCText> F_BuildName{this, "F_BuildName"};
    Control<ZCText> F_Size{this, "F_Size"};
    Control<ZCText> F_Describe{this, "F_Describe"};
    Control<ZCText> F_EviText{this, "F_EviText"};
    List<Cost> F_NeedItem{this, "F_NeedItem", &BuildingItemPanel::ShowCost};
    Control<SceneObject> F_GetPeople{this, "F_GetPeople"};
    Control<SceneObject> F_Administer{this, "F_Administer"};
    Control<SceneObject> F_Environment{this, "F_Environment"};
    Control<SceneObject> F_Production{this, "F_Production"};
    Control<SceneObject> F_Materials{this, "F_Materials"};
    Control<SceneObject> F_YieldNeedTime{this, "F_YieldNeedTime"};
    Control<ZCText> F_Wishes{this, "F_Wishes"};

    void LoadHint(const BuildMenu::BuildingData& item);
    void ShowFacts(const buildingProperty& pro);
    void ShowCost(int32_t index, Cost& row);
    void DelayHint(const Vector3& position);

    std::vector<Price::Need> price; // on the card

    // ---- Placing: BuildingPlacing.cpp

    Control<SceneObject> F_BeginCreate{this, "F_BeginCreate"};
    Control<ZCText> F_MoveTxt{this, "F_MoveTxt"};
    Control<ZCText> F_MoveTxts{this, "F_MoveTxts"};
    Control<ZCommonBt> F_BackBtn{this, "F_BackBtn", &BuildingItemPanel::CloseCreateBtn};
    Control<ZCommonBt> F_ConfirmButton{this, "F_ConfirmButton", &BuildingItemPanel::BeginCreateBuild};
    Control<ZCommonBt> F_RotateBtn{this, "F_RotateBtn", &BuildingItemPanel::Turn};
    // While this is on, the camera is held and a drag fills its rectangle with the building.
    // BeginPlacing shows it only for rows whose speed_create is above 0.
    Control<ZCToggle> F_KSToggle{this, "F_KSToggle", &BuildingItemPanel::SwitchQuickBuild};

    void BeginPlacing(const BuildMenu::BuildingData& item);
    // Whatever it tries last stays as buildPro, even when the answer is false.
    bool Offer(const buildingProperty& pro);
    bool OfferBridgeThatFits();
    // Turn passes a world position, to swap a building on the spot. Without one the place is left
    // to Construction::Begin.
    void CreateBuild(const buildingProperty& pro, std::optional<Vector2> world = {});
    void Turn();
    void SwitchQuickBuild(bool isOn);
    // Reads buildPro unchecked, so call it only while something is being placed.
    std::string Help() const;
    void Update();
    void BeginCreateBuild();
    void BuildOnTap(const Args& args);
    void OnBuiltByServer();
    // The cell is a world position, as AreaDrag::Step returns it, not a pair of grid indices.
    bool BuildAt(Vector2 cell);
    void CloseCreateBtn();

    // Keeps the address of the row handed to CreateBuild, so that row must outlive the placing. It
    // may differ from the chosen one after a turn or a search for a bridge that fits.
    const buildingProperty* buildPro = nullptr; // that is being placed
    // Set once in BeginPlacing, 0 if the chosen entry has no citypro, and kept for each further
    // building until the next choice.
    int32_t neighbour = 0;                      // for whom, if it is a trading post
    AreaDrag area;
};
