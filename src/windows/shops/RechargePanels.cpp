// Coupons for money, which only the desktop store takes.

#include "activities/shops/Store.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "config/tables/ShopTables.h"
#include "engine/controls/ZCInputField.h"
#include "engine/controls/ZCText.h"
#include "framework/ZEngine.h"
#include "protocol/C2G_GetTodayAddGold.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/main/Hud.h"
#include "windows/NumberIn.h"
#include "windows/shops/Offers.h"

/// The packages.
class RechargeAvaPanel final : public HotfixComponent
{
    struct Package final : Row
    {
        Control<ZCText> S_CText{this, "S_CText"}, S_YText{this, "S_YText"};
        Control<ZCommonBt> S_Button{this, "S_Button", &RechargeAvaPanel::Buy};
    };
    List<Package> mGroup{this, "F_Item", &RechargeAvaPanel::ShowPackage};

    bool AddAction() override
    {
        // As two rows are left out, a cell's index is not the row's id; ShowPackage and Buy both
        // have to go through this list.
        for (const recharge_avaProperty& row : recharge_avaAsset::Instance().ProList)
            if (row.ID32() != 7 && row.ID32() != 8) rows.push_back(&row);
        // Comes after the list is complete, since its size gives the number of cells and
        // ShowPackage reads it by index.
        mGroup->Refurbish(static_cast<int32_t>(rows.size()));
        return true;
    }

    // Decides both which price a cell shows and whether Buy may start a payment, so the two cannot
    // disagree.
    static bool IsInStore() { return ZEngine::Instance().gamePlatform == GamePlatform::Steam; }

    void ShowPackage(int32_t index, Package& cell)
    {
        const recharge_avaProperty& row = *rows[static_cast<size_t>(index)];
        cell.S_CText->SetText(ZCommonFunction::TranslationChamgeString("1472", {row.ava}));
        // The two prices come from different columns: count in dollars for the store, money with
        // the currency's word elsewhere.
        cell.S_YText->SetText(IsInStore() ? fmt::format("{}$", row.count)
                                          : std::to_string(row.money) + Offers::Say("1473"));
    }

    void Buy(int32_t index)
    {
        if (!IsInStore()) return Offers::SendToGroupOwner();
        // The package is named by its row's id, not by the cell's index, and is paid for the
        // player's own uid.
        Store::SteamPay(Hud::Lord().uid, rows.at(static_cast<size_t>(index))->ID32());
    }

    // Points into the table and is filled once, on opening; a cell's index is the index here.
    std::vector<const recharge_avaProperty*> rows;
};
PANEL(RechargeAvaPanel)

/// The way to the packages, and to an amount for another player.
class RechargeCouponPanel final : public HotfixComponent
{
    Control<ZCommonBt> F_Button{this, "F_Button", &RechargeCouponPanel::OpenPackages};
    Control<ZCommonBt> F_OtherButton{this, "F_OtherButton", &RechargeCouponPanel::OpenAmount};

    void OpenPackages() { Hud::Open("RechargeAvaPanel"); }
    void OpenAmount() { Hud::Open("PayAvaPanel"); }
};
PANEL(RechargeCouponPanel)

/// Tells how to recharge; its layout has the texts.
class RechargePanel final : public HotfixComponent
{
public:
    // The colour is rich text, so it shows only in a label that reads such markup; another would
    // print it as letters.
    static std::string NameColer(const std::string& name) { return "<color=blue>" + name + "</color>"; }
};
PANEL(RechargePanel)

/// Any amount, for any player.
class PayAvaPanel final : public HotfixComponent
{
public:
    // Static, so that it can be called without an open panel. It only sends the request.
    static void SendPro() { ZCommonFunction::Send(C2G_GetTodayAddGold{}); }

private:
    Control<ZCInputField> F_PlayerInputField{this, "F_PlayerInputField"};
    // Its callback gets the amount as text and brings the number of coupons up to date.
    Control<ZCInputField> F_MoneyInputField{this, "F_MoneyInputField", &PayAvaPanel::ShowCoupons};
    Control<ZCText> F_AvaText{this, "F_AvaText"};
    Control<ZCommonBt> F_SteamButton{this, "F_SteamButton", &PayAvaPanel::Pay};

    void ShowCoupons(const std::string& amount)
    {
        // An amount of 5 shows 350 coupons, and text that is no number shows 0. The product is
        // taken in 64 bits, as 70 times a large amount would not fit into 32.
        F_AvaText->SetText(Offers::Say("1811") + std::to_string(int64_t{70} * NumberIn(amount).value_or(0)));
    }

    // Checks the player first and then the amount, and tells only the first thing that is wrong.
    void Pay()
    {
        // The uid is read in 64 bits, unlike the amount, so that a long one is not refused.
        const auto uid = NumberIn<int64_t>(F_PlayerInputField->Text());
        const auto amount = NumberIn(F_MoneyInputField->Text());
        // An empty field and a text that is no number get different tips.
        if (!uid) return Offers::Tip(F_PlayerInputField->Text().empty() ? "1813" : "1814");
        if (!amount) return Offers::Tip(F_MoneyInputField->Text().empty() ? "1815" : "1816");
        Store::SteamPay(*uid, *amount);
        // Closes as soon as the payment is started, without waiting for how it ends.
        CloseMySelf();
    }
};
PANEL(PayAvaPanel)

/// Names the payment apps, of which none is joined. May take a package, as its row or its id, and 1 to show its price.
class PayPanel final : public HotfixComponent
{
    Control<ZCommonBt> F_WXBtn{this, "F_WXBtn", &PayPanel::Pay}, F_ALIBtn{this, "F_ALIBtn", &PayPanel::Pay};

    bool OnInit(const Args& args) override
    {
        // Opened without arguments, the panel keeps a null item and type 0, and AddAction then
        // shows the names without a price.
        if (args.Count() == 0) return true;
        // An id is looked up and may find nothing; a row is taken as it is.
        item = args.Is<int32_t>(0) ? recharge_avaAsset::Instance().Find(args.Get<int32_t>(0))
                                   : args.Get<const recharge_avaProperty*>(0);
        type = args.Get<int32_t>(1, 0);
        if (!item) CloseMySelf();
        // AddAction reads the item's money when type is 1, so a package that was asked for and not
        // found must stop the opening here.
        return item != nullptr;
    }
    bool AddAction() override
    {
        using Offers::Say;
        // For type 1 and a money of 30, the name ends in "(30¥)".
        F_WXBtn->setName(type == 1 ? Say("微信支付({0}¥)", {item->money}) : Say("微信支付"));
        F_ALIBtn->setName(type == 1 ? Say("支付宝支付({0}¥)", {item->money}) : Say("支付宝支付"));
        return true;
    }
    void Pay() { Offers::SendToGroupOwner(); }

    const recharge_avaProperty* item = nullptr;
    int32_t type = 0;
};
PANEL(PayPanel)
