/*
 * Offers one plot of the union's farm, shows its price for this player and sends the purchase. The
 * price depends on how many plots he has, counted each time in the territory data, which is asked
 * for again after a purchase.
 */
#include "city/farm/UnionPlots.h"
#include "protocol/C2F_BuyUnionLand.h"
#include "protocol/C2F_GetUnionTerritoryData.h"
#include "protocol/LangDatas.h"
#include "windows/shops/Offers.h"
#include "windows/union/UnionWindows.h"

namespace UnionWindows
{
/// Buys a plot of the union's farm. Takes its shared LangData.
class BuyLandPanel final : public HotfixComponent
{
    Control<ZCText> F_Text1{this, "F_Text1"}, F_Text3{this, "F_Text3"}, F_Text4{this, "F_Text4"};
    Control<ZCommonBt> F_OkBtn{this, "F_OkBtn", &BuyLandPanel::Buy};

    static const F2C_GetUnionTerritoryData& Land() { return CityManage::Instance().mGetUnionTerritoryData; }
    static int64_t Owned() { return std::ranges::count(Land().langDatasList, Me().uid, &ZModel::LangDatas::uid); }

    static int32_t PriceInPoints()
    {
        // With unionLangCount 1, the first plot is free, and a player who has 3 pays 3 points. As
        // 0 stands both for free and for a price in coins, AddAction tests the free case first.
        return Owned() < Land().unionLangCount ? 0 : static_cast<int32_t>(Owned()); // the first costs the union's coins
    }

    bool OnInit(const Args& args) override
    {
        langData = args.Get<UnionPlots::Plot>(0);
        // A uid other than 0 means that the plot has an owner, so it isn't offered.
        if (langData->uid != 0) CloseMySelf();
        return langData->uid == 0;
    }
    bool AddAction() override
    {
        F_Text1->SetText(Say("您当前拥有地皮数：") + Number(Owned()));
        if (Owned() < Land().unionLangCount)
            ShowPrice(Say("免费"), "");
        else if (PriceInPoints() > 0)
            ShowPrice(Say("{0}点数", {PriceInPoints()}),
                      Offers::WithWayToPay(Say("您当前拥有点数：") + Number(Me().remainingSum), PriceInPoints()));
        else
            ShowPrice(Say("{0}公会币", {30000}), Say("您当前拥有公会币：") + Number(Union().ownMoney));
        return true;
    }
    void ShowPrice(const std::string& price, const std::string& balance)
    {
        F_Text3->SetText(Say("此块地皮价格：") + price);
        F_Text4->SetText(balance);
    }

    void Buy()
    {
        // Ten plots are the most: with 9 he may still buy one.
        if (Owned() > 9) return Tip("你当前拥有地皮已达上限");
        const C2F_BuyUnionLand request{.x = langData->cell.x, .y = langData->cell.y};
        // The reply gets no owner and OnBought is static, so it doesn't need this window to be
        // open.
        CloseOnceAgreed(ZCommonFunction::Send(request, {}, OnBought));
    }
    static void OnBought(const F2C_BuyUnionLand& reply)
    {
        if (reply.error != 0) return;
        ZCommonFunction::Send(C2F_GetUnionTerritoryData{});
        Tip("购买成功");
    }

    UnionPlots::Plot langData;
};
PANEL(BuyLandPanel)
} // namespace UnionWindows
