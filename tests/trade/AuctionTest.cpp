/*
 * Plays the auction house from two sides: the player presses controls in the windows, while a
 * rival sends his requests straight to the server. Results are read from the server's records,
 * from the client's copy in `city` and from the texts on screen, so that a mismatch between them
 * shows. Skips in time bring lots to their end. The first tests deal with lots at a fixed price,
 * the later ones with the featured lot that goes to the highest bid. The last group restarts the
 * server on altered records.
 */
#include "engine/files/Files.h"
#include "net/LoginVersion.h"
#include "protocol/C2F_AuctionItem.h"
#include "protocol/C2F_AuctionItemList.h"
#include "protocol/C2F_BuyAuctionItem.h"
#include "protocol/C2F_MyAuction.h"
#include "protocol/C2F_MyAuctionItemList.h"
#include "protocol/C2F_SlgMailDatas.h"
#include "protocol/C2F_StopCellAuctionItem.h"
#include "protocol/C2G_LoginGate.h"
#include "protocol/C2R_Login.h"
#include "protocol/F2C_AuctionInfo.h"
#include "server/rules/items/Inventory.h"
#include "tests/server/ServerFixture.h"
#include "tests/trade/TradeFixture.h"
#include "ui/lists/ZCScrollRect.h"

namespace
{
class AuctionTest : public TradeFixture
{
protected:
    static constexpr int32_t sword = 15602, scroll = 16013;

    // Each test begins with the auction house open.
    AuctionTest() { Play({"press MainUIPanel/F_ZlButton", "press MainUIPanel/F_ZLContent/ZLImage4/S_Button"}); }

    void Press(const std::string& control) { Play({"press AuctionHousePanel/" + control}); }
    static std::string Shown(const std::string& control) { return Read("AuctionHousePanel/" + control); }
    void Agree() { Play({"press SecondTimeConfirmPanel/F_ConButton"}); }
    void Bid(const std::string& price)
    {
        // A refused bid leaves the window open and an accepted one closes it, so it is opened only
        // when needed.
        if (!IsShown("MyAuctionPanel")) Press("F_BaiShopItem/S_BuyButton");
        Play({"type MyAuctionPanel/F_MoneyInputField " + price, "press MyAuctionPanel/F_SteamButton"});
    }

    static std::vector<BagItem>& BagOf(Server::Player& player) { return player.Get<Server::Inventory>().items; }
    /// Leaves him with just that.
    BagItem Holding(Server::Player& player, int32_t itemId, int32_t num)
    {
        Do(
            [&]
            {
                BagOf(player).clear();
                Server::PutInBag(player, itemId, num);
                // Level 7 makes this sword recognisable: it must show as "+7" and arrive in the
                // buyer's bag with that level.
                BagOf(player).back().lv = itemId == sword ? 7 : 0;
            });
        return BagOf(player).back();
    }
};

TEST_F(AuctionTest, ALotChangesHandsOnceAndAsItWas)
{
    const BagItem piece = Holding(rival.Player(), sword, 1);
    // Copies from before the trade, against which the later sums are measured.
    const Server::Profile own = Own(), other = Rival();
    Do(
        [&]
        {
            // Gives the sword some wear and a rune, which the buyer must see before he agrees: the
            // wear shows as (99/100).
            BagItem& own = BagOf(rival.Player()).back();
            --own.currDura;
            own.fuWengItemId = 16406;
            own.fuWengEndTime = Server::Now() + 1'000'000;
        });
    ASSERT_EQ(rival.Ask(C2F_AuctionItem{.id = piece.id, .num = 1, .price = 500}).error, 0);
    const int64_t lot = rival.Ask(C2F_MyAuctionItemList{}).datas.at(0).id;
    EXPECT_NE(rival.Ask(C2F_BuyAuctionItem{.id = lot}).error, 0) << "his own";

    // The lot must be found by its Chinese name and by its English one, whatever the case of the
    // letters.
    for (const std::string name : {"勇士剑", "brave Sword"})
    {
        Play({"type AuctionHousePanel/F_SouInputField " + name});
        Press("F_SouSeButton");
        EXPECT_EQ(Shown("F_HeroNumText"), "1/1");
        EXPECT_EQ(Shown("F_ShopItem[0]/S_YangJiaText"), "价格:500") << name;
        EXPECT_EQ(Shown("F_ShopItem[2]/S_NumText"), "") << "after his and a lord's, the rows are emptied";
    }
    Press("F_ShopItem[0]/S_BuyButton");
    EXPECT_THAT(WindowControls::Read("SecondTimeConfirmPanel/F_DescText"),
                testing::HasSubstr("勇士剑+7 (力符·圣) (99/100)"))
        << "another lot may have taken its place as he pressed";
    Agree();
    // Elsewhere 12.1 is enough to end a lot, so by now a sold one would have come back to its
    // seller or been paid for again if it were still listed.
    Play({"skip 49"});

    ASSERT_TRUE(city.feifBagItemList.Find(piece.id));
    EXPECT_EQ(city.feifBagItemList.Find(piece.id)->lv, 7);
    EXPECT_EQ(Shown("F_IngotText"), std::to_string(own.remainingSum - 500));
    EXPECT_NE(rival.Ask(C2F_StopCellAuctionItem{.id = lot}).error, 0);
    EXPECT_EQ(Server::Owned(rival.Player(), sword), 0);
    // A tenth of the price is kept back: 500 - 50 = 450. The buyer pays in points and the seller
    // receives shells.
    EXPECT_EQ(Rival().conch, other.conch + 450);
    EXPECT_EQ(Rival().gold, other.gold - 5000);
}

TEST_F(AuctionTest, AfterARefusalTheListIsRight)
{
    const BagItem piece = Holding(rival.Player(), sword, 1);
    ASSERT_EQ(rival.Ask(C2F_AuctionItem{.id = piece.id, .num = 1, .price = 500}).error, 0);
    Press("F_ItemTypeBtn[1]");
    ASSERT_EQ(Shown("F_ShopItem[0]/S_YangJiaText"), "价格:500");
    Press("F_ShopItem[0]/S_BuyButton");
    // Withdrawn between the press and the confirmation, so the player agrees to a lot that is
    // already gone. He must be told, and the list must drop it.
    rival.Ask(C2F_StopCellAuctionItem{.id = rival.Ask(C2F_MyAuctionItemList{}).datas.at(0).id});
    Agree();
    EXPECT_TRUE(WasTipped("商品已经不在了"));
    EXPECT_NE(Shown("F_ShopItem[0]/S_YangJiaText"), "价格:500");
}

TEST_F(AuctionTest, WhatIsNotSoldComesBack)
{
    Holding(driver.Player(), scroll, 9);
    Press("F_ShopItemTypeBtn[1]");
    // Puts up four scrolls. The button is pressed before and after a price is typed, yet each call
    // may take just four from the bag: 9 - 4 - 4 = 1.
    const auto listFour = [&]
    {
        Press("F_OwnItemTypeBtn[2]");
        Press("F_OwnScrollView[0]");
        Play({"type UseItemNumblePanel/Input 4", "press UseItemNumblePanel/F_YesBtn"});
        Press("F_StartBuyButton");
        EXPECT_TRUE(WasTipped("1774"));
        Play({"type AuctionHousePanel/F_JiaGeInputField 80"});
        Press("F_StartBuyButton");
        Press("F_OwnItemTypeBtn[5]");
    };
    listFour();
    listFour();
    EXPECT_EQ(city.GetFeifBagItem(scroll)->num, 1);
    const int64_t lot = rival.Ask(C2F_AuctionItemList{}).datas.at(0).id;
    EXPECT_NE(rival.Ask(C2F_StopCellAuctionItem{.id = lot}).error, 0) << "not his";

    // Withdrawing one lot gives back its four at once, 1 + 4 = 5. The other comes back when its
    // time is up, 5 + 4 = 9.
    Press("F_MyShopItem[0]/S_BuyButton");
    Agree();
    EXPECT_EQ(city.GetFeifBagItem(scroll)->num, 5);
    EXPECT_EQ(Shown("F_MyShopItem[1]/S_NumText"), "");
    Play({"skip 12.1"});
    EXPECT_EQ(city.GetFeifBagItem(scroll)->num, 9);
    EXPECT_EQ(Shown("F_MyShopItem[0]/S_NameText"), "") << "the list shows it no longer";
}

TEST_F(AuctionTest, ListsStayWhereTheyAreWhenALotIsGone)
{
    // Enough swords to make the list long, so that there is a group 5 to scroll to.
    Holding(driver.Player(), sword, 99);
    Press("F_ShopItemTypeBtn[1]");
    auto& own = *WindowControls::Find("AuctionHousePanel/F_OwnScrollView").Get<ZCScrollRect>();
    own.SelectGroup(5, true);
    // The server sends the list again without the player having done anything, which must not move
    // what he is looking at.
    Play({"push F2C_MyAuctionItemList"});
    EXPECT_EQ(own.GetSelectGroup()->m_GroupIndex, 5);
    Press("F_OwnItemTypeBtn[4]");
    Press("F_OwnItemTypeBtn[0]");
    EXPECT_EQ(own.GetSelectGroup()->m_GroupIndex, 0) << "another tab begins at its top";

    Press("F_ShopItemTypeBtn[0]");
    ASSERT_EQ(rival.Ask(C2F_AuctionItem{.id = Holding(rival.Player(), sword, 1).id, .num = 1, .price = 500}).error, 0);
    Play({"step 0.3"});
    ASSERT_EQ(Shown("F_ShopItem[0]/S_YangJiaText"), "价格:500");
    Play({"skip 12.1", "step 1"});
    EXPECT_NE(Shown("F_ShopItem[0]/S_YangJiaText"), "价格:500") << "it has ended";
}

TEST_F(AuctionTest, LordsBuyEachLotWhosePiecesAreNoDearerThanTheirOwn)
{
    const int64_t scrolls = Holding(rival.Player(), scroll, 99).id;
    const int32_t shells = Rival().conch;
    // That is 12 apiece. Four for 49 come to 12.25 each and stay unsold; ten for 120 and four for
    // 48 come to exactly 12 and are bought.
    const std::pair<int32_t, int32_t> offers[] = {{4, 49}, {10, 120}, {4, 48}, {4, 48}}; // theirs cost 60 for five
    for (const auto& [num, price] : offers)
        ASSERT_EQ(rival.Ask(C2F_AuctionItem{.id = scrolls, .num = num, .price = price}).error, 0);
    Play({"skip 1.1"});
    // The tenth kept back is rounded down: 120 - 12 = 108, and 48 - 4 = 44 for each of the two
    // lots. The lot for 49 is the one still listed.
    EXPECT_EQ(Rival().conch, shells + 108 + 2 * 44);
    EXPECT_EQ(rival.Ask(C2F_MyAuctionItemList{}).datas.size(), 1u);
}

TEST_F(AuctionTest, TheMonthCardDoesWithoutVip)
{
    // Set on the server and in the client's copy, so that both sides see a player without VIP.
    Own().vip = city.mUserData.vip = 0;
    const int32_t points = Own().remainingSum;
    Press("F_ShopItem[0]/S_BuyButton");
    EXPECT_TRUE(WasTipped("VIP等级达到VIP1以后才可购买物品"));
    Do([&] { Own().isMonth = true; });
    Press("F_ShopItem[0]/S_BuyButton");
    Agree();
    EXPECT_LT(Own().remainingSum, points);
}

TEST_F(AuctionTest, OwnLotsAreEmptyRowsUntilTheServerTellsThem)
{
    // With the request refused, the client has no lots to show. The rows must then be blank and
    // without buttons, not filled with leftovers.
    Play({"server refuse C2F_MyAuctionItemList"});
    Press("F_ShopItemTypeBtn[1]");
    Press("F_OwnItemTypeBtn[5]");
    EXPECT_EQ(Shown("F_MyShopItem[5]/S_NameText"), "");
    EXPECT_FALSE(IsShown("AuctionHousePanel/F_MyShopItem[0]/S_BuyButton"));
}

TEST_F(AuctionTest, PagesStayWithinTheirBounds)
{
    for (const char* page : {"2/3", "3/3"})
    {
        Press("F_HeroDownButton");
        EXPECT_EQ(Shown("F_HeroNumText"), page);
    }
    EXPECT_THROW(driver.Press("AuctionHousePanel/F_HeroDownButton"), std::invalid_argument) << "it is off";
    // A page beyond the last leads to the last, and 0 leads to the first.
    for (const auto& [typed, page] : {std::pair{"4", "3/3"}, {"2", "2/3"}, {"0", "1/3"}})
    {
        Play({std::string("type AuctionHousePanel/F_TiaoSouInputField ") + typed});
        Press("F_TiaoZangButton");
        EXPECT_EQ(Shown("F_HeroNumText"), page);
    }
}

TEST_F(AuctionTest, OneOutbidsTheOtherForTheFeaturedLot)
{
    rival.Ask(C2F_AuctionItemList{});
    const F2C_AuctionInfo lot = rival.Take<F2C_AuctionInfo>().back();
    // With only 100 points, a bid of 300 has to take the other 200 from his shells.
    Do([&] { Rival().remainingSum = 100; });
    const int32_t points = Own().remainingSum, rivalShells = Rival().conch;
    const int64_t held = Server::Owned(driver.Player(), lot.proId),
                  rivalHeld = Server::Owned(rival.Player(), lot.proId);
    Press("F_BaiShopItem/S_BuyButton");
    const std::string offered = Read("MyAuctionPanel/F_MoneyInputField");
    ASSERT_EQ(rival.Ask(C2F_MyAuction{.price = 300}).error, 0);
    driver.Step(0.3f);
    // The least bid is 100 above the standing one: 300 + 100 = 400. So 399 is refused below, and
    // so is 499 once 400 has been taken.
    EXPECT_THAT(Read("MyAuctionPanel/F_AvaText"), testing::HasSubstr("400")) << "the least that he can bid now";
    EXPECT_EQ(Read("MyAuctionPanel/F_MoneyInputField"), offered) << "nobody else's bid raises his own as he presses";
    EXPECT_EQ(Shown("F_BaiShopItem/S_UserText"), "最高出价者:陆长缨");
    EXPECT_EQ(Rival().remainingSum, 0);
    EXPECT_EQ(Rival().conch, rivalShells - 200) << "they stand in for points";

    // In turn: not a number, one short of the least, more than he owns, and just enough.
    for (const auto& [bid, tip] :
         {std::pair{"much", "1816"}, {"399", "1903"}, {"999999", "点数和贝壳都不足"}, {"400", "1771"}})
    {
        Bid(bid);
        EXPECT_TRUE(WasTipped(tip)) << bid;
        // His points are untouched after the first three bids, so the window must still be open;
        // the fourth is paid for and closes it.
        EXPECT_EQ(IsShown("MyAuctionPanel"), Own().remainingSum == points) << "until a bid is taken";
    }
    Press("F_BaiShopItem/S_BuyButton");
    EXPECT_TRUE(WasTipped("1772"));
    EXPECT_NE(rival.Ask(C2F_MyAuction{.price = 499}).error, 0);

    // The lot ends here. The winner has paid his 400 once, and the loser has both his points and
    // his shells back.
    Play({"skip 2.05"});
    EXPECT_EQ(Own().remainingSum, points - 400);
    EXPECT_EQ(Rival().remainingSum, 100);
    EXPECT_EQ(Rival().conch, rivalShells);
    EXPECT_EQ(Server::Owned(driver.Player(), lot.proId), held + lot.num);
    EXPECT_EQ(Server::Owned(rival.Player(), lot.proId), rivalHeld);
    EXPECT_EQ(rival.Ask(C2F_SlgMailDatas{.index = 1}).datas.at(0).zhiTi, "你的出价被超过");
    EXPECT_THAT(Shown("F_BaiShopItem/S_UserText"), testing::StartsWith("下一场开始还有"));
    EXPECT_EQ(Shown("F_BaiShopItem/S_NumText"), "");
    EXPECT_NE(rival.Ask(C2F_MyAuction{.price = 900}).error, 0) << "the next one hasn't begun";

    // There is a pause between two featured lots: the next hasn't begun after 2.05, but has after
    // another 0.2.
    Play({"skip 0.2"});
    EXPECT_TRUE(IsShown("AuctionHousePanel/F_BaiShopItem/S_BuyButton"));
}

TEST_F(AuctionTest, WhoseLineBrokeGoesOnHearingOfBids)
{
    // The step leaves time to connect again. He doesn't reopen the window, so news of the bid must
    // reach him by itself.
    Play({"server cut", "step 3"});
    ASSERT_EQ(rival.Ask(C2F_MyAuction{.price = 300}).error, 0);
    driver.Step(0.3f);
    EXPECT_EQ(Shown("F_BaiShopItem/S_UserText"), "最高出价者:陆长缨");
}
} // namespace

namespace Server
{
class BiddingTest : public ServerFixture
{
protected:
    /// As if the tables had lost that item while the server was down.
    void RestartWithout(const std::string& item, const std::string& record)
    {
        Stop();
        const auto file = folder / ("world/" + record + ".json");
        std::string text = Files::Read(file).value();
        // The file may be changed only while the server is stopped. If the item isn't in the text,
        // replace throws, so the test can't pass without the change.
        Files::Write(file, text.replace(text.find(item), item.size(), "7"));
        Start();
    }
};

TEST_F(BiddingTest, IsFollowedAfterACutLine)
{
    Join().Ask(C2F_AuctionItemList{});
    Leave();
    Guest& line = Join("李白");
    // Logs in again on a new line without asking for the list, so any news below comes from having
    // followed the auction before the cut.
    line.Ask(C2G_LoginGate{.key = line.Ask(C2R_Login{.device = "王安", .version = loginVersion, .rpcId = -1}).key});
    // Empties what has already arrived, so that only later news counts.
    line.Take<F2C_AuctionInfo>();
    Skip(2 * 3600);
    EXPECT_FALSE(line.Take<F2C_AuctionInfo>().empty());
}

TEST_F(BiddingTest, GoesOnWhereTheWinnerCantGetHisPrize)
{
    // Asks anew at each call, so it also gives the current lot after the restart.
    const auto lot = [this]
    {
        Join().Ask(C2F_AuctionItemList{});
        return Join().Take<F2C_AuctionInfo>().back();
    };
    Do([&bidder = Join().Player()] { bidder.profile->remainingSum = 1000; });
    const std::string prize = std::to_string(lot().proId);
    ASSERT_EQ(Join().Ask(C2F_MyAuction{.price = 200}).error, 0);
    RestartWithout(prize, "FeaturedLot");
    Skip(3 * 3600);
    // The next lot is running, so the prize that couldn't be handed over didn't stop the auction.
    // The 200 he bid are back in his 1000.
    EXPECT_GT(lot().endTime, Now());
    EXPECT_EQ(Join().Player().profile->remainingSum, 1000) << "he is paid back";
}

TEST_F(BiddingTest, ALotWhoseItemIsGoneHidesNoOther)
{
    const auto before = Join().Ask(C2F_AuctionItemList{}).datas;
    RestartWithout(std::to_string(before.back().itemId), "AuctionHouse");
    EXPECT_EQ(Join().Ask(C2F_AuctionItemList{}).datas.size(), before.size());
}
} // namespace Server
