/*
 * Shows the market's prices, daily figures and the player's stalls, and runs the dialogs to buy
 * and to sell there. MarketPanel asks for the market's data, keeps the reply and redraws its pages
 * from it; the quote page passes the chosen good and its price to a dialog. Both dialogs share the
 * price field and its limits through MarketOrder, add their own way of giving a count, and close
 * through CloseOnceAgreed. What the player holds is read from CityManage at each drawing or check,
 * not from the market's reply.
 */
#include "engine/controls/ZCInputField.h"
#include "protocol/C2R_AddMarketItemCount.h"
#include "protocol/C2R_BuyMarketItem.h"
#include "protocol/C2R_CellMarketItem.h"
#include "protocol/C2R_MarketInfo.h"
#include "trade/MarketRules.h"
#include "ui/blocks/Countdown.h"
#include "ui/blocks/PanelPage.h"
#include "ui/controls/ZSwitchPage.h"
#include "windows/NumberIn.h"
#include "windows/shops/Offers.h"
#include "windows/world/MapWindows.h"

using namespace MapWindows;

namespace
{
// How many of a good the player holds; a good without an entry counts as 0.
int32_t HeldOfShop(int32_t proId)
{
    const auto& held = CityManage::Instance().mShopCommodityList.dataList;
    const auto found = std::ranges::find(held, proId, &ZModel::ShopCommodity::shopCommodityId);
    return found != held.end() ? found->number : 0;
}

std::string NameOfGood(int32_t proId) { return Say(ShopDataAsset::Instance().GetProperty(proId).name); }

/// Hidden for 0.
void ShowGood(ZCImage& image, int32_t proId)
{
    image.Object().SetActive(proId != 0);
    // Find gives null for an id without a row, and then no sprite is switched.
    if (const ShopDataProperty* good = ShopDataAsset::Instance().Find(proId))
        ZCommonFunction::SwitchSprite(image, Offers::PictureOfGoods(good->item_id));
}

std::string AsPercent(int32_t value) { return Number(value) + "%"; }

/// The market's figures of one day.
class MarketDay final : public PanelPage
{
public:
    // A figure together with the good that reached it.
    struct Best
    {
        int32_t value, proId;
    };
    // The three bests have one type, so the compiler won't notice if a caller swaps them. The
    // first is shown as a plain number, the other two as percentages.
    void Show(int32_t deal, Best hot, Best up, Best down)
    {
        S_Text1->SetText(Number(deal));
        S_Text2->SetText(Number(hot.value));
        S_Text3->SetText(AsPercent(up.value));
        S_Text4->SetText(AsPercent(down.value));
        ShowGood(*S_Image1, hot.proId);
        ShowGood(*S_Image2, up.proId);
        ShowGood(*S_Image, down.proId);
    }

private:
    Control<ZCText> S_Text1{this, "S_Text1"}, S_Text2{this, "S_Text2"}, S_Text3{this, "S_Text3"},
        S_Text4{this, "S_Text4"};
    Control<ZCImage> S_Image1{this, "S_Image1"}, S_Image2{this, "S_Image2"}, S_Image{this, "S_Image"};
};

/// What the chosen good fetches, with the buttons to buy and sell it.
class MarketQuote final : public PanelPage
{
public:
    void Show(const ZModel::MarketItemData& quote)
    {
        // Kept for the buttons, which hand both to the dialogs as arguments 0 and 1.
        proId = quote.proId;
        price = quote.prite;
        S_NameText->SetText(NameOfGood(proId));
        ShowGood(*S_IconImage, proId);
        S_Text1->SetText(AsPercent(quote.todayZangFu));
        S_Text2->SetText(Number(quote.todayDeal));
        S_Text3->SetText(Number(quote.todayDown));
        S_Text4->SetText(Number(quote.todayUp));
        S_PriteText->SetText(Number(quote.prite));
    }

private:
    Control<ZCText> S_NameText{this, "S_NameText"}, S_PriteText{this, "S_PriteText"};
    Control<ZCText> S_Text1{this, "S_Text1"}, S_Text2{this, "S_Text2"}, S_Text3{this, "S_Text3"},
        S_Text4{this, "S_Text4"};
    Control<ZCImage> S_IconImage{this, "S_IconImage"};
    Control<ZCommonBt> S_BuyButton{this, "S_BuyButton", &MarketQuote::Buy};
    Control<ZCommonBt> S_CellButton{this, "S_CellButton", &MarketQuote::Sell};

    void Buy()
    {
        // Until the first Show there is no good, and pressing does nothing.
        if (proId != 0) Open("UIPanel/QPH/MarketBuyPanel", {proId, price});
    }
    void Sell()
    {
        // Checked before opening, as the selling dialog could offer no count above 0 without
        // stock.
        if (HeldOfShop(proId) < 1) return Tip("此资源数量不足");
        Open("UIPanel/QPH/MarketBuyCellPanel", {proId, price});
    }

    int32_t proId = 0, price = 0;
};

/// What the dialogs to buy and to sell share: the good, whose row they take with its present price, and a new one.
class MarketOrder : public HotfixComponent
{
protected:
    // Argument 0 is the good and must be given; the present price may be left out and is then 0,
    // which AddAction shows as no price at all.
    bool OnInit(const Args& args) override
    {
        proid = args.Get<int32_t>(0);
        present = args.Get<int32_t>(1, 0);
        return true;
    }
    bool AddAction() override
    {
        F_NowText->SetText(present > 0 ? Words::Labelled("当前价格", present) : "");
        // The field starts at the lowest price allowed, not at the present one.
        F_PInputField->SetText(Number(MarketRules::leastPrice));
        ShowGood(*F_RImage, proid);
        return true;
    }

    /// None, with a tip, when the count or the price won't do.
    std::optional<int32_t> PriceFor(int32_t count) const
    {
        // Text that is no number counts as the lowest price, so it passes the limits instead of
        // being refused.
        const int32_t price = NumberIn(F_PInputField->Text()).value_or(MarketRules::leastPrice);
        // The count is tested first, so a count of 0 with a bad price gives just the tip about the
        // count. Both price limits are themselves allowed. The tips spell out 100 and 2000, so
        // they have to change along with MarketRules.
        if (count < 1)
            Tip("输入不能为0");
        else if (price < MarketRules::leastPrice)
            Tip("价格不能小于100");
        else if (price > MarketRules::mostPrice)
            Tip("价格不能大于2000");
        else
            return price;
        return std::nullopt;
    }

    int32_t proid = 0;

private:
    Control<ZCText> F_NowText{this, "F_NowText"};
    Control<ZCInputField> F_PInputField{this, "F_PInputField"};
    Control<ZCImage> F_RImage{this, "F_RImage"};

    int32_t present = 0;
};
} // namespace

/// The market: the shop's goods with their prices, and the player's own stalls.
class MarketPanel final : public HotfixComponent
{
    // A row of the shop's goods; its background marks the chosen one.
    struct Good final : Row
    {
        Control<SceneObject> S_BgImage{this, "S_BgImage"};
        Control<ZCImage> S_Image{this, "S_Image"};
        Control<ZCText> S_Text{this, "S_Text"};
        Control<ZCommonBt> S_Button{this, "S_Button", &MarketPanel::Choose};
    };
    // One of the player's offers, with the time it has left.
    struct Stall final : Row
    {
        Control<ZCImage> S_Image{this, "S_Image"};
        Control<ZCText> S_NameText{this, "S_NameText"}, S_Text{this, "S_Text"}, S_PriceText{this, "S_PriceText"};
        Control<Countdown> S_TimeText{this, "S_TimeText"};
    };
    List<Good> F_ItemImage{this, "F_ItemImage", &MarketPanel::ShowGoodRow};
    List<Stall> F_CellItem{this, "F_CellItem", &MarketPanel::ShowStall};
    PageOf<MarketQuote> F_Own{this, "F_Own"};
    PageOf<MarketDay> F_GameObject{this, "F_GameObject"}, F_GameObject2{this, "F_GameObject2"};
    Control<ZCText> F_TWText{this, "F_TWText"};
    Control<ZCommonBt> F_AddButton{this, "F_AddButton", &MarketPanel::BuyStall};
    Control<ZCommonBt> F_HintButton{this, "F_HintButton", &MarketPanel::Explain};

    // The market's data is stored by TakeMarket, while the other two replies only bring a tip. The
    // stalls on show therefore change when the next R2C_MarketInfo arrives.
    bool AddResEvent() override
    {
        On(&MarketPanel::TakeMarket);
        On("R2C_AddMarketItemCount", &MarketPanel::HasAddedStall);
        On("R2C_CellMarketItem", &MarketPanel::HasListed);
        return true;
    }
    bool AddAction() override
    {
        // Chosen before Refresh, so that the quote page has a good to name while the reply is
        // under way. Without goods it stays 0 and the quote is not drawn.
        if (!goods.empty()) curproid = goods.front()->ID32();
        ZCommonFunction::Send(C2R_MarketInfo{});
        Refresh();
        return true;
    }

    void HasAddedStall() { Tip("增加成功"); }
    void HasListed() { Tip("2219"); }
    void TakeMarket(const R2C_MarketInfo& reply)
    {
        Temp = reply;
        Refresh();
    }

    // Redraws everything from `Temp`. It also runs before the first reply, when there are no
    // offers to list.
    void Refresh()
    {
        const auto listed = static_cast<int32_t>(Temp.marketItemDbs.size());
        ShowChoice();
        F_GameObject->Show(Temp.yesterdayDeal, {Temp.yesterdayHot, Temp.yesterdayHotProId},
                           {Temp.yesterdayUp, Temp.yesterdayUpProId}, {Temp.yesterdayDown, Temp.yesterdayDownProId});
        F_GameObject2->Show(Temp.todayDeal, {Temp.todayHot, Temp.todayHotProId}, {Temp.todayUp, Temp.todayUpProId},
                            {Temp.todayDown, Temp.todayDownProId});
        // Stalls in use and stalls owned: 3 offers on 5 stalls read "3/5".
        F_TWText->SetText(Say("摊位:{0}/{1}", {listed, Temp.marketCount}));
        F_CellItem->Refurbish(listed);
    }

    void Choose(int32_t index)
    {
        curproid = goods.at(index)->ID32();
        ShowChoice();
    }
    void ShowChoice()
    {
        // All rows are redrawn, since the mark must leave the old choice as well as reach the new
        // one.
        F_ItemImage->Refurbish(static_cast<int32_t>(goods.size()));
        const auto quote = std::ranges::find(Temp.marketItemDatas, curproid, &ZModel::MarketItemData::proId);
        // A good the reply doesn't mention gets a quote with nothing but its id, so the page
        // doesn't keep the figures of the good before it.
        if (curproid != 0)
            F_Own->Show(quote != Temp.marketItemDatas.end() ? *quote : ZModel::MarketItemData{.proId = curproid});
    }
    void ShowGoodRow(int32_t index, Good& row)
    {
        const int32_t id = goods[index]->ID32(), held = HeldOfShop(id);
        ShowGood(*row.S_Image, id);
        // With 12 in stock the name is followed by "(12)"; with none it stands alone.
        row.S_Text->SetText(held >= 1 ? fmt::format("{} ({})", NameOfGood(id), held) : NameOfGood(id));
        row.S_BgImage.SetActive(id == curproid);
    }
    void ShowStall(int32_t index, Stall& row)
    {
        // The index is within range because Refresh makes as many rows as there are offers.
        const ZModel::MarketItemDb& offer = Temp.marketItemDbs[index];
        ShowGood(*row.S_Image, offer.proId);
        row.S_NameText->SetText(NameOfGood(offer.proId));
        row.S_Text->SetText(Number(offer.num));
        row.S_PriceText->SetText(Say("价格:") + Number(offer.price));
        row.S_TimeText->Until(offer.endTime);
    }

    void Explain()
    {
        HintData::Ask(
            this, {.hint = Say("温馨提示"),
                   .describe = Say("集市只能出售商店里的资源，公会领地里种植的农作物和工业生产的资源可在这里售卖。"),
                   .mConfirm = [] {}});
    }
    void BuyStall()
    {
        HintData::Ask(this, {.hint = Say("购买摊位"),
                             .describe = Offers::WithWayToPay(Say("您确定要花费5点数增加一个摊位吗？"), 5),
                             .mConfirm = [] { ZCommonFunction::Send(C2R_AddMarketItemCount{}); }});
    }

    // Pointers to table rows, fetched once for the panel; a row's index in the list is its index
    // here.
    const std::vector<const ShopDataProperty*> goods = MarketRules::Goods();
    R2C_MarketInfo Temp;
    // The `proId` of the chosen good, or 0 for none.
    int32_t curproid = 0;
};
PANEL(MarketPanel)

/// Buys a good at the market, at no more than a price.
class MarketBuyPanel final : public MarketOrder
{
    Control<ZCInputField> F_InputField{this, "F_InputField"};
    Control<ZCommonBt> F_YesBtn{this, "F_YesBtn", &MarketBuyPanel::Buy};

    // One piece is suggested; the base then fills in the price and the picture.
    bool AddAction() override
    {
        F_InputField->SetText("1");
        return MarketOrder::AddAction();
    }
    void Buy()
    {
        const int32_t count = NumberIn(F_InputField->Text()).value_or(0);
        const auto price = PriceFor(count);
        // PriceFor has already told the player why.
        if (!price) return;
        // Multiplied in 64 bits: 2000 gold times 2000000 pieces is 4000000000, more than an
        // int32_t holds. The whole sum at the price limit must be at hand.
        if (Me().gold < int64_t{*price} * count) return Tip("金币不足");
        CloseOnceAgreed(ZCommonFunction::Send(C2R_BuyMarketItem{.proid = proid, .num = count, .prite = *price}));
    }
};
PANEL(MarketBuyPanel)

/// Puts a good on a stall.
class MarketBuyCellPanel final : public MarketOrder
{
    Control<ZCText> F_NText{this, "F_NText"};
    Control<ZSwitchPage> F_SwitchPage{this, "F_SwitchPage"};
    Control<ZCommonBt> F_YesBtn{this, "F_YesBtn", &MarketBuyCellPanel::Sell};

    // The stock is read again when a sale is answered, so that the count and its upper limit
    // follow what is still held.
    bool AddResEvent() override
    {
        On("R2C_CellMarketItem", &MarketBuyCellPanel::ShowStock);
        return true;
    }
    bool AddAction() override
    {
        ShowStock();
        return MarketOrder::AddAction();
    }
    void ShowStock()
    {
        const int32_t held = HeldOfShop(proid);
        F_NText->SetText(Number(held));
        // The choice runs from 0 to the stock and starts at 1, or at 0 if nothing is held: a stock
        // of 7 gives 0 to 7 starting at 1. A count of 0 is later refused by PriceFor.
        F_SwitchPage->SetInfo(0, held, std::min(1, held));
    }
    void Sell()
    {
        const int32_t count = F_SwitchPage->GetValue();
        const auto price = PriceFor(count);
        if (price)
            CloseOnceAgreed(ZCommonFunction::Send(C2R_CellMarketItem{.proid = proid, .num = count, .prite = *price}));
    }
};
PANEL(MarketBuyCellPanel)
