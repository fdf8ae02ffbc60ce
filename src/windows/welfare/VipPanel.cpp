/*
 * Shows one VIP level at a time, with its two packs and whether each is bought, and sends the
 * purchases. Opening the panel arranges the tabs and asks the server for the purchase state;
 * details and purchases wait until that reply is stored. The chosen tab then decides the table
 * row, the flags that are read and the level that is sent.
 */
#include "common/Requests.h"
#include "config/tables/ShopTables.h"
#include "engine/controls/ZCText.h"
#include "protocol/C2F_GetVipItem.h"
#include "protocol/C2F_VipItemData.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/blocks/TabRow.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/main/Hud.h"
#include "windows/shops/Offers.h"

/// The seven VIP levels, each with a pack to buy once and one to buy every day.
class VipPanel final : public HotfixComponent
{
    Control<TabRow> F_InfoBtn{this, "F_InfoBtn", &VipPanel::ShowLevel};
    Control<ZCText> F_CVText{this, "F_CVText"}, S_VText{this, "S_VText"}, S_VText1{this, "S_VText1"};
    Control<ZCText> S_GetText1{this, "S_GetText1"}, S_GetText2{this, "S_GetText2"};
    Control<ZCText> S_PriteText{this, "S_PriteText"}, S_PritesText{this, "S_PritesText"};
    Control<ItemGrid> F_BagItem{this, "F_BagItem"}, F_BagItems{this, "F_BagItems"};
    Control<ZCommonBt> S_GetButton{this, "S_GetButton", &VipPanel::BuyOnce};
    Control<ZCommonBt> S_GetButton1{this, "S_GetButton1", &VipPanel::BuyForToday};

    bool AddResEvent() override
    {
        On(&VipPanel::TakeState);
        return true;
    }
    bool AddAction() override
    {
        F_CVText->SetText(Offers::Say("我的VIP：") + std::to_string(Hud::Lord().vip));
        S_VText1.SetActive(Hud::HasOffers());
        // Level 0 is treated as 1 here, so the first tab is there for a player without VIP too.
        const int32_t own = std::max(Hud::Lord().vip, 1);
        // Levels count from 1 and tabs from 0. Without offers, a player of level 3 sees the tabs 0
        // to 2; with offers each level of the table has its tab.
        for (int32_t level = 1; level <= std::ssize(VipDataAsset::Instance().ProList); ++level) // only money raises it
            F_InfoBtn->Tab(level - 1).SetActive(Hud::HasOffers() || level <= own);
        ZCommonFunction::Send(C2F_VipItemData{});
        return true;
    }

    void TakeState(const F2C_VipItemData& reply)
    {
        Temp = reply;
        ShowLevel();
    }

    // Tab 0 stands for the row with id 1, so the ids must run on from 1 in the order of the tabs.
    const VipDataProperty& Level() const { return VipDataAsset::Instance().GetProperty(F_InfoBtn->Index() + 1); }

    void ShowLevel()
    {
        using Offers::Say;
        // A tab can be pressed before the reply is in; TakeState calls this again once it is.
        if (!Temp) return;
        const VipDataProperty& row = Level();
        S_VText->SetKey(row.name);
        S_VText1->SetText(Say("需要累积") + std::to_string(row.money));
        S_GetText1->SetText(Say("达到{0}即可购买,限购1次", {Say(row.name)}));
        S_GetText2->SetText(Say("达到{0}每天可购买", {Say(row.name)}));
        S_PriteText->SetText(Say("价格:{0}贝壳", {row.ID32()}));
        S_PritesText->SetText(Say(Hud::HasOffers() ? "价格:{0}点数" : "价格:{0}贝壳", {row.moneys}));
        Offers::ShowPack(*F_BagItem, row.task_awarde);
        Offers::ShowPack(*F_BagItems, row.task_awardes);

        const F2C_VipItemData& is = *Temp;
        // The reply has a field of its own for each level; the arrays make them reachable by tab,
        // so tab 2 reads vip3 and vipday3. They end at index 6: a further level needs a new entry
        // in both.
        const bool once[] = {is.vip1, is.vip2, is.vip3, is.vip4, is.vip5, is.vip6, is.vip7};
        const bool today[] = {is.vipday1, is.vipday2, is.vipday3, is.vipday4, is.vipday5, is.vipday6, is.vipday7};
        S_GetButton->setName(Say(once[F_InfoBtn->Index()] ? "已购买" : "购买"));
        S_GetButton1->setName(Say(today[F_InfoBtn->Index()] ? "已购买" : "购买"));
    }

    void BuyOnce() { Buy(0); }
    void BuyForToday() { Buy(1); }
    // The state tells the packs apart: 0 for the one bought once, 1 for the daily one. Nothing is
    // sent before the first reply.
    void Buy(int32_t state)
    {
        if (Temp)
            ZCommonFunction::Send(C2F_GetVipItem{.vip = Level().ID32(), .state = state}, this, &VipPanel::OnBought);
    }

    void OnBought(const F2C_GetVipItem& pack)
    {
        if (pack.state == 0) Offers::Tip("领取成功");
    }

    // Stays empty until the first reply; only TakeState writes it.
    std::optional<F2C_VipItemData> Temp; // which packs are bought
};
PANEL(VipPanel)
