/*
 * Two windows for trading lots: the house itself and the one for bidding on the featured lot. In
 * the house AskForPage sends the request, TakePage stores the reply in Temp and ShowPage draws it;
 * the current page comes from the reply, not from the button pressed. A search is a request of its
 * own, after which IsSearch makes the ordinary page requests ask for its results. The bidding
 * window follows the featured lot's messages so that its lowest bid stays current.
 */
#include "protocol/C2F_AuctionItemList.h"
#include "protocol/C2F_BuyAuctionItem.h"
#include "protocol/C2F_MyAuction.h"
#include "protocol/C2F_SearchAuctionItem.h"
#include "ui/blocks/Ends.h"
#include "windows/NumberIn.h"
#include "windows/shops/Offers.h"
#include "windows/trade/AuctionSellPage.h"
#include "windows/trade/FeaturedLotCard.h"

using namespace MapWindows;

/// The auction house: the lots on offer page by page, the featured lot, and a page for selling.
class AuctionHousePanel final : public HotfixComponent
{
    Control<ZCText> F_BeiKeText{this, "F_BeiKeText"}, F_IngotText{this, "F_IngotText"}; // shells and points
    Control<TabRow> F_ShopItemTypeBtn{this, "F_ShopItemTypeBtn", &AuctionHousePanel::ShowMainTab};
    PageOf<AuctionSellPage> F_OwnShopItem{this, "F_OwnShopItem"};
    PageOf<FeaturedLotCard> F_BaiShopItem{this, "F_BaiShopItem"};

    Control<TabRow> F_ItemTypeBtn{this, "F_ItemTypeBtn", &AuctionHousePanel::ChooseCategory};
    List<LotCard> F_ShopItem{this, "F_ShopItem", &AuctionHousePanel::ShowLot};
    Control<ZCText> F_HeroNumText{this, "F_HeroNumText"};
    Control<ZCommonBt> F_HeroTopButton{this, "F_HeroTopButton", &AuctionHousePanel::TurnBack};
    Control<ZCommonBt> F_HeroDownButton{this, "F_HeroDownButton", &AuctionHousePanel::TurnOn};
    Control<ZCInputField> F_TiaoSouInputField{this, "F_TiaoSouInputField"};
    Control<ZCommonBt> F_TiaoZangButton{this, "F_TiaoZangButton", &AuctionHousePanel::GoToPage};

    Control<ZCInputField> F_SouInputField{this, "F_SouInputField"};
    Control<ZCInputField> F_MinSouInputField{this, "F_MinSouInputField"};
    Control<ZCInputField> F_MaxSouInputField{this, "F_MaxSouInputField"};
    Control<ZCDropdown> F_BingZiDropdown{this, "F_BingZiDropdown"};
    Control<ZCommonBt> F_SouSeButton{this, "F_SouSeButton", &AuctionHousePanel::Search};

    bool AddResEvent() override
    {
        On("F2C_SearchAuctionItem", &AuctionHousePanel::HasSearched);
        On("F2C_BuyAuctionItem", &AuctionHousePanel::ShowMoney);
        On(&AuctionHousePanel::TakeOwnLots);
        // Handled as if the tab had been opened again: the selling page is entered anew, or the
        // current page is asked for once more.
        On("F2C_AuctionItem", &AuctionHousePanel::ShowMainTab);
        On(&AuctionHousePanel::TakeFeaturedLot);
        On("F2C_MyAuction", &AuctionHousePanel::HasBid);
        return true;
    }
    bool AddAction() override
    {
        F_BingZiDropdown->SetOptions(
            {Say("全部品质"), Say("白色"), Say("绿色"), Say("蓝色"), Say("紫色"), Say("橙色")});
        // Starts the card from an empty message until TakeFeaturedLot brings a real one.
        F_BaiShopItem->Take({});
        ShowMainTab();
        EachFrame(&AuctionHousePanel::CountDown);
        return true;
    }

    bool IsSelling() const { return F_ShopItemTypeBtn->Index() == 1; }
    void ShowMainTab()
    {
        ShowMoney();
        // The selling page looks after itself, so no page of offers is requested.
        if (IsSelling()) return F_OwnShopItem->Enter();
        AskForPage(curpages);
        // Shows the page already in Temp while the new one is on its way; before the first reply
        // that is 1/1 without lots.
        ShowPage();
    }
    void ShowMoney()
    {
        F_BeiKeText->SetText(Number(Me().conch));
        F_IngotText->SetText(Number(Me().remainingSum));
    }
    void CountDown()
    {
        const int64_t now = ZCommonFunction::GetNetworkTime();
        // Runs each frame but goes on only when the time has changed, so the cards are redrawn
        // about once a second.
        if (std::exchange(counted, now) == now) return;
        for (LotCard* card : F_ShopItem->Values()) card->ShowTimeLeft();
        F_OwnShopItem->ShowTimesLeft();
        F_BaiShopItem->ShowTimes();
    }

    // ---- The lots on offer

    void AskForPage(int32_t page)
    {
        ZCommonFunction::Send(C2F_AuctionItemList{.pages = page, .type = F_ItemTypeBtn->Index(), .isSearch = IsSearch},
                              this, &AuctionHousePanel::TakePage);
    }
    void ChooseCategory()
    {
        // A new category leaves the search, otherwise the request would still ask for its results.
        IsSearch = false;
        AskForPage(0);
    }
    void TurnBack() { AskForPage(curpages - 1); }
    // curpages changes only in TakePage, so a second press before the reply asks for the same page
    // again.
    void TurnOn() { AskForPage(curpages + 1); }
    void GoToPage()
    {
        const auto page = NumberIn(F_TiaoSouInputField->Text());
        // With 7 pages, "7" is asked for, while "8" and a text without a number get the tip.
        page && *page >= 0 && *page <= maxpages ? AskForPage(*page) : Tip("没有这一页。");
    }
    void TakePage(const F2C_AuctionItemList& reply)
    {
        Temp = reply;
        curpages = Temp.count;
        maxpages = Temp.maxCount;
        // The reply says which category it belongs to, and the tabs follow it.
        F_ItemTypeBtn->Select(Temp.index);
        ShowPage();
    }
    void ShowPage()
    {
        F_HeroNumText->SetText(fmt::format("{}/{}", Temp.count, Temp.maxCount));
        // The flags for the first and the last page: on page 1 of 4 only the first is true, on 4
        // of 4 only the second.
        ShowEnds(*F_HeroTopButton, *F_HeroDownButton, curpages <= 1, curpages >= maxpages);
        F_ShopItem->Refurbish(MarketRules::lotsOnPage);
    }
    void ShowLot(int32_t index, LotCard& card)
    {
        // The list has the same number of cells on every page; those past the end of a short page
        // get null.
        const ZModel::AuctionData* lot = index < std::ssize(Temp.datas) ? &Temp.datas[index] : nullptr;
        card.Show(lot, "点数");
        // The handler keeps a copy of the lot. A pointer into Temp.datas would dangle once another
        // page arrives.
        if (lot) card.S_BuyButton->nBtEvent.Set(this, [this, wanted = *lot](ZCommonBt*) { Buy(wanted); });
    }
    void Buy(const ZModel::AuctionData& lot)
    {
        // Checked before the question, so a player who may not trade isn't asked to confirm a
        // price.
        if (!MarketRules::MayTradeLots(Me())) return Tip("VIP等级达到VIP1以后才可购买物品");
        // A new lot may have taken the other's place as he pressed.
        const std::string what = Bag::Named(LotCard::ItemIn(lot));
        AskWhether(this,
                   Offers::WithWayToPay(what + "\n" + Say("您确定要花费{0}点数购买此商品吗？", {lot.price}), lot.price),
                   C2F_BuyAuctionItem{.id = lot.id});
    }

    void Search()
    {
        const std::string &name = F_SouInputField->Text(), &least = F_MinSouInputField->Text(),
                          &most = F_MaxSouInputField->Text();
        if (IsSelling()) return Tip("1769");
        // At least one filter has to be set; value 0 of the quality list is the entry for all
        // qualities.
        if (name.empty() && least.empty() && most.empty() && F_BingZiDropdown->Value() == 0) return Tip("1770");
        // A blank or unreadable level counts as 0, and the upper one is raised to the lower: 30
        // with a blank gives 30 to 30, and 30 with 10 does too.
        const int32_t minLv = NumberIn(least).value_or(0);
        ZCommonFunction::Send(C2F_SearchAuctionItem{.name = name,
                                                    .minLv = minLv,
                                                    .maxLv = std::max(minLv, NumberIn(most).value_or(0)),
                                                    .quality = F_BingZiDropdown->Value(),
                                                    .type = F_ItemTypeBtn->Index()});
    }
    void HasSearched()
    {
        // Set only when the server has answered the search; page requests sent before that still
        // ask for the ordinary lots.
        IsSearch = true;
        AskForPage(0);
    }

    // ---- For the pages

    void TakeOwnLots(const F2C_MyAuctionItemList& reply)
    {
        F_OwnShopItem->TakeOwnLots(reply);
        ShowMoney(); // one may have been sold
    }
    void TakeFeaturedLot(const F2C_AuctionInfo& reply)
    {
        F_BaiShopItem->Take(reply);
        ShowMoney(); // a bid has been paid, or has come back
    }
    void HasBid()
    {
        Tip("1771");
        ShowMoney();
    }

    // The counts start at 1 so that the panel reads 1/1 before the first reply.
    F2C_AuctionItemList Temp{.maxCount = 1, .count = 1};
    int32_t curpages = 0, maxpages = 0;
    bool IsSearch = false;
    int64_t counted = 0; // the second that the countdowns show
};
PANEL(AuctionHousePanel)

/// Bids for the featured lot. Takes its present price.
class MyAuctionPanel final : public HotfixComponent
{
    Control<ZCText> F_MonthText{this, "F_MonthText"}, F_AvaText{this, "F_AvaText"};
    Control<ZCInputField> F_MoneyInputField{this, "F_MoneyInputField"};
    Control<ZCommonBt> F_SteamButton{this, "F_SteamButton", &MyAuctionPanel::Bid};

    bool OnInit(const Args& args) override
    {
        price = args.Get<int32_t>(0);
        return true;
    }
    bool AddResEvent() override
    {
        On("F2C_AuctionInfo", &MyAuctionPanel::Follow);
        return true;
    }
    bool AddAction() override
    {
        F_MonthText->SetKey("2067");
        // Filled in once, on opening. Follow leaves the field alone, so the sum in it may later be
        // below the lowest bid, which Bid checks.
        F_MoneyInputField->SetText(std::to_string(Least()));
        ShowPrice();
        return true;
    }

    /// Somebody else has bid, or the bidding is over. What he offers himself stays: it may rise by a fortune as he
    /// presses.
    void Follow(const Args& args)
    {
        const auto lot = MessageIn<F2C_AuctionInfo>(args);
        // A time for the next start means that this bidding is over, so there is nothing left to
        // bid for.
        if (lot.nextStartTime > 0) return CloseMySelf();
        price = lot.price;
        ShowPrice();
    }
    // Computed from the present price each time, so the text and the check in Bid move along with
    // Follow.
    int32_t Least() const { return price + MarketRules::leastRaise; }
    void ShowPrice()
    {
        F_AvaText->SetText(Offers::WithWayToPay(Say("2068") + Number(price) + Say("，至少出{0}", {Least()}), Least()));
    }

    void Bid()
    {
        const auto bid = NumberIn(F_MoneyInputField->Text());
        // Comes before the check of the number: an empty field holds no number either, but gets a
        // tip of its own.
        if (F_MoneyInputField->Text().empty()) return Tip("1902");
        if (!bid) return Tip("1816");
        // Exactly the lowest bid is accepted. The price may have risen since the player typed his
        // sum.
        if (*bid < Least()) return Tip("1903");
        CloseOnceAgreed(ZCommonFunction::Send(C2F_MyAuction{.price = *bid}));
    }

    // The price last heard of: from the argument at first, then from each message in Follow.
    int32_t price = 0;
};
PANEL(MyAuctionPanel)
