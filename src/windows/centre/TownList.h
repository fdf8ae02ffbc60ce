#pragma once

#include "engine/controls/ZCText.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/ItemCell.h"
#include "ui/blocks/PanelPage.h"
#include "ui/blocks/TabRow.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"
#include "windows/centre/TownItems.h"

/// The city's economy in six tabs, each with its kinds of building or its pages of houses.
class TownList final : public PanelPage
{
public:
    /// Lists the chosen tab anew.
    void InitData();
    /// Lets the times run.
    void Tick();

    std::function<void()> leave; ///< the player goes to a building

private:
    enum Tab : int32_t // the others are workshops; all but the first are a row's `speed_type`
    {
        CropsTab = 0,
        HousesTab = 3,
        FacilitiesTab = 4
    };
    struct Line final : Row
    {
        Control<ItemCell> S_Image{this, "S_Image"};
        Control<ZCText> S_NameText{this, "S_NameText"};
        Control<ZCText> S_NumText{this, "S_NumText"};
        Control<ZCText> S_GetNumText{this, "S_GetNumText"};
        Control<ZCText> S_TimeText{this, "S_TimeText"};
        Control<ZCommonBt> S_ResButton{this, "S_ResButton", &TownList::ShowNeeds};
        Control<ZCommonBt> S_GoButton{this, "S_GoButton", &TownList::Go};
        Control<ZCommonBt> S_GetButton{this, "S_GetButton", &TownList::Act};
        Control<ZCommonBt> S_UpButton{this, "S_UpButton", &TownList::SpeedUp};
    };

    /// These give the names of the tab's pages.
    std::vector<std::string> ListHouses();
    std::vector<std::string> ListKind(int32_t tab);
    void ShowKind(int32_t index, ZCommonBt& button);
    void ChooseKind(int32_t index);
    void ShowLine(int32_t index, Line& line);
    void ShowNeeds(int32_t index);
    void HideNeeds() { F_ResItemObj.SetActive(false); }
    void Go(int32_t index);
    void Act(int32_t index);
    void SpeedUp(int32_t index) { items[index]().wait.Offer(this); }

    Control<TabRow> F_HeroTypeBtnObj{this, "F_HeroTypeBtnObj", &TownList::InitData};
    Control<SceneObject> F_Kinds{this, "F_Kinds"};
    List<ZCommonBt> F_BuldButton{this, "F_BuldButton", &TownList::ShowKind, &TownList::ChooseKind};
    ScrollList<Line> F_ItemImage{this, "F_ItemImage", &TownList::ShowLine};
    Control<ZCText> F_NoText{this, "F_NoText"};
    Control<ZCommonBt> F_ResItemObj{this, "F_ResItemObj", &TownList::HideNeeds};
    Control<CostLine> F_ResItemImage{this, "F_ResItemImage"};

    std::vector<std::function<TownItem()>> items;
    std::vector<std::string> pages;
    int32_t buildindex = 0; // the chosen page
    float waittime = 0;     // seconds since the lines were filled
};
