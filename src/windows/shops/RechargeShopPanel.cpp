/*
 * Shows one tab of the mall at a time and asks the server for what the player picks. The tab's
 * number in btnType chooses both the texts in pages and the rows of the table, so that a cell and
 * its purchase speak of the same row. LoadGoods takes that number from the tabs and redraws
 * balances and goods; it runs on opening, on a change of tab, after a purchase and on the gate's
 * login event. Buy itself changes no balance.
 */
#include "config/tables/ShopTables.h"
#include "engine/controls/ZCText.h"
#include "framework/ZEngine.h"
#include "protocol/C2F_Shopping_mall.h"
#include "ui/blocks/ItemCell.h"
#include "ui/blocks/TabRow.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/main/Hud.h"
#include "windows/NumberIn.h"
#include "windows/shops/Offers.h"

/// The mall: crystals, coupons and items for shells and points. May take the tab to begin with.
class RechargeShopPanel final : public HotfixComponent
{
    struct Goods final : Row
    {
        Control<ItemCell> S_Icon{this, "S_Icon"};
        Control<ZCText> S_GetText{this, "S_GetText"}, S_PriceText{this, "S_PriceText"};
        Control<ZCommonBt> S_BuyButton{this, "S_BuyButton", &RechargeShopPanel::Buy};
    };
    List<Goods> mTaskGroups{this, "F_Item", &RechargeShopPanel::ShowGoods};
    Control<TabRow> F_InfoBtn{this, "F_InfoBtn", &RechargeShopPanel::LoadGoods};
    Control<ZCommonBt> F_RechargeButton{this, "F_RechargeButton", &RechargeShopPanel::Recharge};
    Control<ZCText> F_CText{this, "F_CText"}, F_CText1{this, "F_CText1"}, F_HText{this, "F_HText"};

    struct Page
    {
        // In question, {0} is the cost and {1} what is gained; price and gain have only {0}.
        const char *price, *gain, *question; // no gain: an item, by its name
        bool showsCount;
    };
    // In the order of the tabs. A new page needs a tab and a list of its own in the table, and the
    // pages for points have to stay behind those for shells.
    static constexpr Page pages[] = {{"现价：{0}贝壳", "获得：{0}水晶", "确定要花费{0}贝壳购买{1}水晶吗？", false},
                                     {"现价：{0}贝壳", "获得：{0}点券", "确定要花费{0}贝壳购买{1}点券吗？", true},
                                     {"现价：{0}点数", "获得：{0}水晶", "确定要花费{0}点数购买{1}水晶吗？", false},
                                     {"现价：{0}点数", "获得：{0}点券", "确定要花费{0}点数购买{1}点券吗？", true},
                                     {"现价：{0}点数", nullptr, "确定要花费{0}点数购买{1}吗？", true}};

    bool OnInit(const Args& args) override
    {
        // Keeps the index within pages: 9 becomes 4, -1 becomes 0, and no argument means the first
        // tab.
        btnType = std::clamp<int32_t>(args.Get<int32_t>(0, 0), 0, std::size(pages) - 1);
        return true;
    }
    bool AddResEvent() override
    {
        On("F2C_Shopping_mall", &RechargeShopPanel::OnBought);
        On("G2C_LoginGate", &RechargeShopPanel::LoadGoods);
        return true;
    }
    bool AddAction() override
    {
        // The index in pages from which prices are in points.
        constexpr int32_t firstForPoints = 2;
        if (Hud::IsBeginner()) F_HText.SetActive(false);
        for (int32_t tab = firstForPoints; tab < std::ssize(pages); ++tab) // where nobody sells points, few have some
            F_InfoBtn->Tab(tab).SetActive(Hud::HasOffers() || Hud::Lord().remainingSum > 0);
        // Has to come before LoadGoods, which overwrites btnType with the index of the tabs;
        // otherwise the tab asked for would be lost.
        F_InfoBtn->Select(btnType);
        LoadGoods();
        return true;
    }

    // The table counts its lists from 1, so tab 0 shows list 1.
    const mallAsset::Rows& Rows() const { return mallAsset::Instance().GetList(btnType + 1); }

    void LoadGoods()
    {
        btnType = F_InfoBtn->Index();
        F_CText->SetText(Offers::Say("我的点数：") + std::to_string(Hud::Lord().remainingSum));
        F_CText1->SetText(Offers::Say("我的贝壳：") + std::to_string(Hud::Lord().conch));
        mTaskGroups->Refurbish(static_cast<int32_t>(Rows().size()));
    }

    void ShowGoods(int32_t index, Goods& cell)
    {
        const mallProperty& row = *Rows()[static_cast<size_t>(index)];
        const Page& page = pages[btnType];
        // Without a gain text the icon column holds an item's number instead of a picture's name.
        if (page.gain)
            cell.S_Icon->ShowPicture("UI2/Icon/" + row.icon);
        else
            cell.S_Icon->Show(NumberIn(row.icon).value_or(0));
        // The empty text is set as well, so that a cell used before on another tab loses its
        // number.
        cell.S_Icon->SetCount(page.showsCount ? std::to_string(row.get_num) : "");
        cell.S_GetText->SetText(Offers::Say(page.gain ? page.gain : row.name, {row.get_num}));
        // On the first tab a coupon value of 10 reads "现价：10贝壳", on the third "现价：10点数".
        cell.S_PriceText->SetText(Offers::Say(page.price, {row.coupon}));
    }

    void Buy(int32_t index)
    {
        using Offers::Say;
        const mallProperty& row = *Rows().at(static_cast<size_t>(index));
        const Page& page = pages[btnType];
        const std::string gain = page.gain ? std::to_string(row.get_num) : Say(row.name);
        // Only the row's id is sent; the price and the gain appear just in the question.
        AskWhether(this, Say(page.question, {row.coupon, gain}), C2F_Shopping_mall{.proId = row.ID32()});
    }

    /// In the desktop store's build, with money; elsewhere he reads how.
    void Recharge()
    {
        const bool isInStore = ZEngine::Instance().gamePlatform == GamePlatform::Steam;
        Hud::Open(isInStore ? "RechargeCouponPanel" : "RechargePanel");
    }

    void OnBought()
    {
        // Reads the balances from the player's record again, as nothing was deducted when the
        // request was sent.
        LoadGoods();
        Hud::PlayEffect("4/itemupgrade");
        Offers::Tip("1296");
    }

    int32_t btnType = 0;
};
PANEL(RechargeShopPanel)
