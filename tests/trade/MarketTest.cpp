/*
 * Plays both sides of the market: the driver lists and orders through the windows, while the rival
 * sends its requests straight to the server. The constructor leaves five wheat in the driver's
 * shop and the window open, and the counts in the tests start from there. Own() and Rival() read
 * the server's records, city and Read() what the game has heard or shows, so a Play comes before
 * those are checked.
 */
#include "server/rules/trade/Market.h"
#include "protocol/C2R_BuyMarketItem.h"
#include "server/rules/shops/Commodities.h"
#include "tests/trade/TradeFixture.h"

namespace
{
/// The window shows wheat first. The computer's lords sell it at 150, as neighbours pay no more.
class MarketTest : public TradeFixture
{
protected:
    static constexpr int32_t wheat = 1;

    MarketTest()
    {
        // Fifty in the shop make one wheat: 299 give 5, and the 49 left over are too few for a
        // sixth.
        Do([&] { Server::StoreInShop(driver.Player(), 10001, 5 * 50 + 49); });
        Play({"open MarketPanel"});
    }

    static int32_t WheatOf(Server::Player& player) { return player.Get<Server::Commodities>().Of(wheat).number; }
    void List(int32_t count, int32_t price)
    {
        Play({"press MarketPanel/S_CellButton", "type MarketBuyCellPanel/Input " + std::to_string(count),
              "type MarketBuyCellPanel/F_PInputField " + std::to_string(price), "press MarketBuyCellPanel/F_YesBtn"});
    }
};

TEST_F(MarketTest, OneListsGoodsAndTheOtherBuysThem)
{
    const int32_t gold = Own().gold, rivalGold = Rival().gold;
    List(4, 110);
    EXPECT_TRUE(WasTipped("2219"));
    EXPECT_EQ(Read("MarketPanel/F_TWText"), "摊位:1/3");
    EXPECT_EQ(Read("MarketPanel/F_ItemImage[0]/S_Text"), "小麦 (1)");

    EXPECT_NE(rival.Ask(C2R_BuyMarketItem{.proid = wheat, .num = 5, .prite = 110}).error, 0) << "all or nothing";
    EXPECT_EQ(Own().gold, gold);
    // Only four are listed at 110, so the order above fails whole. With a limit of 2000 the fifth
    // comes at 150, and the real prices are paid: 440 + 150 = 590, not 5 * 2000.
    EXPECT_EQ(rival.Ask(C2R_BuyMarketItem{.proid = wheat, .num = 5, .prite = 2000}).error, 0);
    EXPECT_NE(rival.Ask(C2R_BuyMarketItem{.proid = wheat, .num = 1, .prite = 110}).error, 0) << "they are sold once";
    Play({"close MarketPanel", "open MarketPanel"});

    EXPECT_EQ(city.mUserData.gold, gold + 4 * 110);
    EXPECT_EQ(Rival().gold, rivalGold - 4 * 110 - 150) << "the fifth came from a lord";
    EXPECT_EQ(WheatOf(rival.Player()), 5);
    EXPECT_EQ(Read("MarketPanel/F_TWText"), "摊位:0/3");
    EXPECT_EQ(Read("MarketPanel/F_GameObject2/S_Text1"), "5");
    EXPECT_EQ(Read("MarketPanel/F_Own/S_Text1"), "36%");

    Play({"skip 25"});
    EXPECT_EQ(WheatOf(driver.Player()), 1) << "nothing comes back from a stall that was sold out";
}

TEST_F(MarketTest, AStallThatEndsGivesTheGoodsBack)
{
    // 2000 is far above the 150 a lord would pay, so the stall stays unsold until its day is over.
    List(5, 2000);
    Play({"skip 24.5", "step 2"});
    EXPECT_EQ(Read("MarketPanel/F_TWText"), "摊位:0/3");
    EXPECT_EQ(Read("MarketPanel/F_ItemImage[0]/S_Text"), "小麦 (5)");
}

TEST_F(MarketTest, ALordBuysWhatIsNotDearerThanHisOwn)
{
    const int32_t gold = Own().gold;
    // The lord's own price is still low enough for him: 150 sells, for 450 in all, while 151 keeps
    // its stall.
    List(3, 150);
    List(2, 151);
    Play({"skip 1.1"});
    EXPECT_EQ(Own().gold, gold + 3 * 150);
    EXPECT_EQ(Read("MarketPanel/F_TWText"), "摊位:1/3");
}

TEST_F(MarketTest, StallsAreLimitedUntilOneIsBought)
{
    for (int i = 0; i < 4; ++i) List(1, 500);
    EXPECT_TRUE(WasTipped("摊位已满"));
    // Three stalls took one each from five; the refused fourth took nothing.
    EXPECT_EQ(WheatOf(driver.Player()), 2);
    const int32_t points = Own().remainingSum;
    Play({"close MarketBuyCellPanel", "press MarketPanel/F_AddButton", "press SecondTimeConfirmPanel/F_ConButton"});
    List(1, 500);
    EXPECT_EQ(Read("MarketPanel/F_TWText"), "摊位:4/4");
    EXPECT_EQ(Own().remainingSum, points - 5);
}

TEST_F(MarketTest, AnOrderIsCheckedBeforeItGoesOut)
{
    Do([&] { Own().gold = 1499; });
    Play({"press MarketPanel/S_BuyButton"});
    const auto order = [&](const std::string& count, const std::string& price)
    {
        Play({"type MarketBuyPanel/F_InputField " + count, "type MarketBuyPanel/F_PInputField " + price,
              "press MarketBuyPanel/F_YesBtn"});
    };
    // 1499 gold is one short of 10 * 150, and 999999999 * 2000 goes far beyond 32 bits yet must
    // still count as too dear.
    for (const auto& [count, price, tip] : {std::array{"0", "100", "输入不能为0"},
                                            {"1", "99", "价格不能小于100"},
                                            {"1", "2001", "价格不能大于2000"},
                                            {"10", "150", "金币不足"},
                                            {"999999999", "2000", "金币不足"}})
    {
        order(count, price);
        EXPECT_TRUE(WasTipped(tip)) << tip;
    }
    EXPECT_EQ(Sent("C2R_BuyMarketItem"), 0);
    // Nine cost 1350, which 1499 covers; with the five held at the start they make 14.
    order("9", "150");
    EXPECT_EQ(Read("MarketPanel/F_ItemImage[0]/S_Text"), "小麦 (14)");
    EXPECT_EQ(city.mUserData.gold, 1499 - 9 * 150);
}
} // namespace
