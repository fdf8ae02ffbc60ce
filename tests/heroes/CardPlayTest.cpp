/*
 * Plays the tavern's cards through their windows: drawing, merging, exploring, selling, and
 * lending them to a hero. Most steps press controls and compare texts, gold or the city's records
 * with values read beforehand. Draw brings the cards in for the tests that need real ones, while
 * the selling test pushes two made-up cards so that their ids and qualities are known. Delays and
 * skipped hours stand in for a slow server and for the time that a journey takes.
 */
#include "engine/files/Settings.h"
#include "engine/Platform.h"
#include "heroes/HeroRules.h"
#include "tests/heroes/HeroPlay.h"

using testing::HasSubstr, testing::Not;

namespace
{
class CardPlayTest : public HeroPlay
{
protected:
    static constexpr const char *shop = "SwipeCardPanel", *bag = "SwipeCardBagPanel",
                                *journeys = "ExploreTreasuerPanel";

    static CardItem& Card() { return *City().CardItemList[0]; }
    /// Of the cheapest on offer.
    void Draw(int count)
    {
        // The offers need a moment after opening before their level texts can be read.
        driver.Open(shop);
        driver.Step(0.3f);
        int offer = 0;
        // Goes round the five offers until one reads "1". After index 4 the index falls back to 0,
        // and that is the moment to renew the offer and look again.
        while (Read(fmt::format("SwipeCardPanel/F_WuJiangImage[{}]/S_LvText", offer)) != "1")
            if ((offer = (offer + 1) % 5) == 0) Press(shop, {"F_Renew"});
        while (count-- > 0) Press(shop, {fmt::format("F_WuJiangImage[{}]/S_BuyButton", offer)});
    }
};
} // namespace

TEST_F(CardPlayTest, CardsAreDrawnMergedSentExploringAndKept)
{
    const int32_t gold = Gold();
    Draw(3);
    Press(shop, {"F_BagJiangKaButton"});
    Press(bag, {"F_MainBtn[1]", "F_Item[0]/S_Button", "F_UplvButton"});
    EXPECT_EQ(Read("SwipeCardBagPanel/F_Item[0]/S_LvText"), "2");
    // Three cards at 500 and one merger at 1250 make 2750.
    EXPECT_EQ(Gold(), gold - 3 * 500 - 1250);
    driver.Step(3); // for the tips to go
    // The merger has left a single card, so a second one must be refused and must cost nothing.
    Press(bag, {"F_Item[0]/S_Button", "F_UplvButton"});
    EXPECT_EQ(Tip(), "相同的将卡不足。去酒馆抽卡。");
    EXPECT_EQ(Gold(), gold - 3 * 500 - 1250);

    // The answer takes 2 seconds and Press waits 0.2, so the first press meets a window without
    // its data.
    driver.Server().SetDelay(2);
    driver.Open(journeys);
    Press(journeys, {"F_Dispatch"});
    EXPECT_FALSE(WindowControls::IsShown("SelectSwipeCardBagPanel")) << "not before the server has answered";
    driver.Server().SetDelay(0);
    driver.Step(2);
    Press(journeys, {"F_Dispatch"});
    Press("SelectSwipeCardBagPanel", {"F_Item[0]/S_Button"});
    EXPECT_THAT(Read("ExploreTreasuerPanel/F_Item[0]/S_Text"), HasSubstr("探索中...("));
    Press(journeys, {"F_Dispatch"});
    EXPECT_EQ(Tip(), "探索人员已达上限");

    RestartBoth();
    ASSERT_EQ(City().CardItemList.size(), 1u);
    EXPECT_EQ(Card().state, HeroRules::Exploring);
    driver.Open(journeys);
    driver.SkipHours(0.3);
    Press(journeys, {"F_Item[0]/S_TsButton"});
    driver.SkipHours(0.3);
    Press(journeys, {"F_Item[0]/S_ZzButton", "F_DuiHangJiangKaButton"});
    Press("TreasuerConversionPanel", {"F_Item[0]/S_DuiLangButton"});
    EXPECT_EQ(Read("TreasuerConversionPanel/F_Item[0]/S_HaveText"), "已兑换");

    // Read before the treasure is put on, which has to add 40.
    const int32_t force = Card().force;
    driver.Open(bag);
    Press(bag, {"F_Item[0]/S_Button"});
    Press("CardHeroInfoPanel", {"F_Equip[0]"});
    Menu(0);
    Press("AwardTreasuerPanel", {"F_Item[0]/S_Button"});
    EXPECT_THAT(Read("CardHeroInfoPanel/F_AttGameObject/F_Line[1]/S_Text1"),
                testing::StartsWith(std::to_string(force + 40)));
}

TEST_F(CardPlayTest, OnlyTheCardThatIsTickedIsSold)
{
    // Id, kind and quality share one number, so the id in the request tells which card was sold.
    for (const int quality : {1, 4})
        Push(fmt::format(R"(F2C_SendCardItemData {{"cardItem": {{"id": {0}, "proid": {0}, "quality": {0}}}}})",
                         quality));
    driver.Open(bag);
    Press(bag, {"F_MainBtn[2]", "F_CellButton"});
    EXPECT_EQ(Tip(), "请先选择将卡。");
    Press(bag, {"F_Item[0]/S_Toggle"});
    EXPECT_EQ(Read("SwipeCardBagPanel/F_CellGoldText"), "200");
    Press(bag, {"F_HeroTypeBtnObj[4]", "F_AllCellButton"}); // the first row shows the other card now
    // 800 and not 1000: the 200 of the card ticked earlier must drop out once another list is
    // shown.
    EXPECT_EQ(Read("SwipeCardBagPanel/F_CellGoldText"), "800");
    Press(bag, {"F_CellButton"});
    EXPECT_THAT(Sent(), HasSubstr(R"("idList":[4])"));
}

TEST_F(CardPlayTest, AHeroCarriesACardAndGivesItBack)
{
    const int64_t id = Recruit();
    const int32_t attack = City().GetHeroble(id)->attack;
    Draw(1);
    driver.Open("HeroAttInfoPanel", {id});
    Press("HeroAttInfoPanel", {"F_InfoBtn[4]", "F_JiangItem[0]/S_SetButton"});
    Press(bag, {"F_Item[0]/S_Button"});
    // A carried card moves from the city's list to the hero's, and the end of the test checks the
    // way back.
    EXPECT_TRUE(City().CardItemList.empty());
    EXPECT_GT(City().GetHeroble(id)->attack, attack);

    driver.Give(10045, 2000);
    Press("HeroAttInfoPanel", {"F_JiangItem[0]/S_Button"});
    // The connection is cut while the card's window is open; six seconds later the same window
    // must still be able to pay.
    Run("server cut");
    driver.Step(6);
    Press("CardHeroInfoPanel", {"F_Equip[3]"});
    Press("SecondTimeConfirmPanel", {"F_AvaCrButton"});
    Press("CardHeroInfoPanel", {"F_Equip[3]"});
    EXPECT_FALSE(WindowControls::IsShown("SecondTimeConfirmPanel")) << "it is paid for";
    // Closes the menu, which would otherwise stay open above the card's window.
    Run("close BtnHintPanel");
    Run("close CardHeroInfoPanel");
    Press("HeroAttInfoPanel", {"F_JiangItem[0]/S_SetButton"});
    EXPECT_EQ(City().CardItemList.size(), 1u);
    EXPECT_TRUE(City().GetHeroble(id)->CardList.empty());
}

TEST_F(CardPlayTest, AFurtherPlaceForCardsCostsCrystalsWhereThereAreNoVideos)
{
    // Copies from before the purchase, since the records themselves change.
    const int32_t places = City().mUserData.maxCardBagNum, crystals = City().mUserData.crystal;
    driver.Open(bag);
    Press(bag, {"F_AdBagButton"});
    EXPECT_THAT(Read("SecondTimeConfirmPanel/F_DescText"), HasSubstr("10水晶"));
    Press("SecondTimeConfirmPanel", {"F_ConCrButton"});
    EXPECT_EQ(City().mUserData.maxCardBagNum, places + 1);
    EXPECT_EQ(City().mUserData.crystal, crystals - 10);
}

TEST_F(CardPlayTest, AVideoPaysForANewOffer)
{
    Settings::Set("platform.offers=true");
    // Draws no card; it opens the shop and waits for its offers.
    Draw(0);
    Platform::Get().isMobile = true;
    Press(shop, {"F_AdRenew"});
    driver.Step(0.5f);
    EXPECT_EQ(Read("SwipeCardPanel/F_AdCountText"), "4/5");
}
