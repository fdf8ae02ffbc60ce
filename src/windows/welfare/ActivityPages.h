// The pages of ActivityPanel.

#pragma once

#include "engine/controls/ZCText.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/blocks/PanelPage.h"
#include "ui/blocks/TabRow.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/shops/Offers.h"

/// A card that the server has granted, and its daily reward. `:UIPanel/Welfare/Membership`
class MembershipPage final : public PanelPage
{
public:
    /// As the server tells it of each of them.
    struct Status
    {
        int32_t state = 0; // 1: it runs
        int64_t start = 0, end = 0;
        // `isGet` is 0 while the reward can be claimed and 1 once it has been. `count` goes into
        // the text of a running card and is what DaysLeft returns.
        int32_t isGet = 0, count = 0;
    };
    // Must come before the first claim, since it supplies the function that Claim calls. It also
    // resets the status.
    void SetUp(std::string description, std::string price, std::function<void()> claim);
    void Show(const Status& next);
    // Comes from the last status shown, so it is 0 until the first one arrives.
    int32_t DaysLeft() const { return status.count; }

private:
    // Changes no status and sends no purchase of its own; the card changes only through Show.
    void Buy() { Offers::SendToGroupOwner(); }
    void Claim();

    Control<ZCText> S_DesText{this, "S_DesText"}, S_BuyText{this, "S_BuyText"};
    Control<ZCText> S_EndTimeText{this, "S_EndTimeText"}, S_CountText{this, "S_CountText"};
    Control<ZCommonBt> S_BuyButton{this, "S_BuyButton", &MembershipPage::Buy};
    Control<ZCommonBt> S_GetButton{this, "S_GetButton", &MembershipPage::Claim};
    Status status;
    std::function<void()> sendClaim;
};

/// Packs of crystals and gold for coupons, each once.
class ResourceMallPage final : public PanelPage
{
public:
    // Static, so that the reply to a purchase can call it without holding on to the page.
    static void SendPro();
    void Show(std::vector<int32_t> bought);

private:
    // S_Finish and S_AdsButton take turns: a bought pack shows the first, any other the second.
    struct Pack final : Row
    {
        Control<ZCText> S_Describe{this, "S_Describe"}, S_SText{this, "S_SText"};
        Control<ItemGrid> S_Items{this, "S_Items"};
        Control<SceneObject> S_Finish{this, "S_Finish"};
        Control<ZCommonBt> S_AdsButton{this, "S_AdsButton", &ResourceMallPage::Buy};
    };
    void ShowPack(int32_t index, Pack& line);
    void Buy(int32_t index);

    List<Pack> mTaskGroups{this, "F_TaskItem", &ResourceMallPage::ShowPack};
    // Replaced as a whole by Show, never added to on a purchase.
    std::vector<int32_t> mList; // the rows that are bought
};

/// The catalogue of suits.
class SuitsPage final : public PanelPage
{
public:
    void SetUp();

private:
    // Runs once from SetUp and then whenever the tab row reports a choice, so it reads the tab's
    // index afresh.
    void LoadEquipItem();
    void Buy() { Offers::SendToGroupOwner(); }

    Control<TabRow> F_EquipBtnType{this, "F_EquipBtnType", &SuitsPage::LoadEquipItem};
    // Each view holds one of the grids below and is hidden when the suit has nothing for it.
    Control<SceneObject> F_EqScrollView{this, "F_EqScrollView"}, F_ItemScrollView{this, "F_ItemScrollView"};
    Control<ItemGrid> F_EquipItem{this, "F_EquipItem"}, F_SEquipItem{this, "F_SEquipItem"};
    Control<ZCText> F_EquipSuitName{this, "F_EquipSuitName"}, F_EqiptPrieText{this, "F_EqiptPrieText"};
    Control<ZCommonBt> F_GetsseButton{this, "F_GetsseButton", &SuitsPage::Buy};
};
