/*
 * Plays diplomacy with neighbouring cities, mostly through the game's own windows and in places by
 * calling the rules directly. A test sets up a city's record and the bag, presses or sends, lets
 * time pass, then reads back records, gold and shown texts. Gold and goods pass through a server
 * that can be told to delay, refuse or go down, so several tests compare the state before and
 * after its answer. The order of sending, waiting and checking matters, because an errand takes
 * effect only once time has moved on.
 */
#include "city/neighbours/Diplomacy.h"
#include "city/economy/CityAffairs.h"
#include "city/grid/BuildGridManager.h"
#include "city/kinds/StorageRules.h"
#include "city/neighbours/Deal.h"
#include "city/works/Upgrades.h"
#include "config/tables/WorldTables.h"
#include "protocol/C2F_DrillSoldier.h"
#include "protocol/C2F_SendFriendsResources.h"
#include "records/saves/CityLife.h"
#include "save/Marches.h"
#include "save/Unanswered.h"
#include "tests/neighbours/NeighbourPlay.h"

class DiplomacyTest : public NeighbourPlay
{
protected:
    /// What the list then says of these goods.
    std::string Give(int32_t itemId)
    {
        // The gift window lists goods in the order of the bag, so these are moved to the front to
        // stand at F_item[0]. CityMapInfoPanel has to be open already.
        auto& bag = Roles().mDataBag->Bags;
        std::ranges::stable_partition(bag, [itemId](const auto& item) { return item.id == itemId; });
        Press("CityMapInfoPanel/F_GiveButton");
        Press("GiveGiftPanel/F_item[0]/S_GoodsBtn");
        Agree();
        std::string left = Read("GiveGiftPanel/F_item[0]/S_GoodsBtn");
        Run("close GiveGiftPanel");
        return left;
    }
    // Works on one row of the open TradingPostPanel: F_Import to buy, F_Exit to sell. The amount
    // may exceed what is possible, as it is then cut down.
    void Trade(const std::string& row, const std::string& amount)
    {
        driver.Type("TradingPostPanel/" + row + "/S_EnterInputFields", amount);
        Press("TradingPostPanel/" + row + "/S_StateButton");
        Agree();
    }
    static int32_t Cargo(int64_t post, int32_t itemId)
    {
        int32_t count = 0;
        for (const auto& slot : Roles().mHaveHouserInfo.mTradingPosts->Get(post)->Items)
            if (slot.id == itemId) count += slot.num;
        return count;
    }
    static void NextDay()
    {
        // With the stored day set to 0, the check that follows takes the present day for a new one
        // and does the daily work.
        Roles().mServiceInfo->Today = 0;
        CityAffairs::IsBeginToday();
    }
};

TEST_F(DiplomacyTest, AGiftRaisesARelationTradeAndAllianceFollowAndGoodsAreBoughtAndSold)
{
    const DataCitys::City& city = City(luoYang).data;
    City(luoYang).data.relationValue = 45;
    driver.Give(wheat, 6000);
    driver.Open("CityMapPanel");
    Press("CityMapPanel/F_Item[2]/S_Button");
    Press("CityMapInfoPanel/F_DiplomacyButton");
    EXPECT_THAT(Read("SecondTimeConfirmPanel/F_DescText"), testing::HasSubstr("一定会谢绝"));
    Agree();
    // The warning softens from a sure refusal at 45 to a probable one at 60. The value goes back
    // to 45 before the wait, so that the envoy already sent meets a cold city.
    City(luoYang).data.relationValue = 60;
    Press("CityMapInfoPanel/F_DiplomacyButton");
    EXPECT_THAT(Read("SecondTimeConfirmPanel/F_DescText"), testing::HasSubstr("多半会谢绝"));
    Run("close SecondTimeConfirmPanel");
    City(luoYang).data.relationValue = 45;
    AwaitAnswers();
    EXPECT_EQ(city.isTrade, 0) << "too cold";

    // Counted only now, so that the cost of the failed request stays out of the sums below.
    int32_t gold = Gold(), stock = Stock(wheat);
    // Wheat leaves the stock as an envoy departs, but the relation rises only when he arrives.
    // Eight gifts take 4000 wheat and lift 45 by 40 to 85.
    for (int gift = 0; gift < 8; ++gift)
    {
        const std::string left = Give(wheat);
        EXPECT_THAT(left, testing::HasSubstr(fmt::format("  {}/", Stock(wheat))));
    }
    EXPECT_EQ(city.relationValue, 45) << "they are on their way";
    EXPECT_THAT(Read("CityMapInfoPanel/F_EnvoyText"), testing::HasSubstr("使者在路上"));
    Press("CityMapInfoPanel/F_DiplomacyButton");
    EXPECT_THAT(Read("SecondTimeConfirmPanel/F_DescText"),
                testing::AllOf(testing::HasSubstr("还在路上"), testing::Not(testing::HasSubstr("谢绝"))));
    Run("close SecondTimeConfirmPanel");
    AwaitAnswers();
    EXPECT_EQ(city.relationValue, 85);
    EXPECT_EQ(stock - Stock(wheat), 8 * 500);
    Do("F_DiplomacyButton");
    AwaitAnswers();
    EXPECT_EQ(Read("CityMapInfoPanel/F_TradeText"), "已通商");
    Do("F_AllianceButton");
    AwaitAnswers();
    EXPECT_TRUE(IsShown("CityMapPanel/F_Item[2]/S_Ally"));
    // The gifts cost 1600 together and the two later requests 1300, which makes 2900.
    EXPECT_EQ(gold - Gold(), 8 * 200 + 300 + 1000);

    BuildPost(luoYang);
    // With 300 wheat in the bag, the order for 5000 below sells 300. That brings 900 while the
    // porcelain costs 3600, a balance of -2700.
    Roles().mDataBag->Bags = {{wheat, 300}};
    Build(6019, {-6, 0});
    constexpr int32_t tiledHouse = 6005, dressed = 20; // who wear ramie
    Roles().mHaveHouserInfo.mHouses->Get(Build(tiledHouse, {-6, 4}))->people_count = dressed;
    driver.Open("CityMapInfoPanel", {luoYang});
    Press("CityMapInfoPanel/F_TradeButton");
    EXPECT_THAT(Read("TradingPostPanel/F_Exit[1]/S_OwnText"), testing::HasSubstr("交税用1件"));
    gold = Gold();
    Trade("F_Import[0]", "100");
    Trade("F_Exit[0]", "5000"); // more than he has
    EXPECT_EQ(Gold() - gold, 300 * 3 - 100 * 36);
    EXPECT_EQ(Stock(porcelain), 100);
    EXPECT_EQ(Stock(wheat), 0);
    // Both limits come down from 1000 by what was traded: 100 bought leaves 900, 300 sold leaves
    // 700.
    EXPECT_EQ(Read("TradingPostPanel/F_Import[0]/S_MaxText"), "/900");
    EXPECT_EQ(Read("TradingPostPanel/F_Exit[0]/S_MaxText"), "/700");
    // Trade's presses step less than these 2 seconds, so the next checks see an unanswered order.
    // The limit drops from 900 to 300 at once, while the porcelain comes only with the answer.
    driver.Server().SetDelay(2);
    Trade("F_Import[0]", "600");
    EXPECT_EQ(Read("TradingPostPanel/F_Import[0]/S_MaxText"), "/300") << "the others are paid for";
    EXPECT_EQ(Stock(porcelain), 100);
    driver.Step(2);
    EXPECT_EQ(Stock(porcelain), 700);
    driver.Server().SetDelay(0);

    // The alliance and the count of wheat sold must come back from the save, so the city is looked
    // up anew.
    driver.Restart();
    driver.EnterCity();
    EXPECT_EQ(City(luoYang).data.relation, Neighbour::Ally);
    EXPECT_EQ(City(luoYang).GetBuyItemNumble(wheat), 300);
    driver.Step(60); // until earlier tips have gone
    NextDay();
    driver.Step(0.5f);
    EXPECT_EQ(Read("NormalTips/F_Item[0]/S_Text"), "贸易站已经刷新了");
}

TEST_F(DiplomacyTest, AnAllysAnswerComesInAMinuteAndWaitsUntilItCanBeRead)
{
    const std::string tip = "NormalTips/F_Item[0]/S_Text";
    Envoys::Send(Envoys::Errand::Alliance, luoYang);
    driver.Open("CityMapPanel");
    // One sixtieth of an hour is the minute that the answer takes. With the map open the tip is
    // held back; it appears once the map is closed.
    driver.SkipHours(1.0 / 60);
    driver.Step(5);
    EXPECT_FALSE(IsShown(tip));
    Run("close CityMapPanel");
    driver.Step(0.5f);
    const std::string answer = ZCommonFunction::TranslationString("268", {City(luoYang).Name()});
    EXPECT_EQ(Read(tip), answer);

    driver.Restart();
    driver.EnterCity();
    driver.Open("SlgEventInfoPanel");
    EXPECT_EQ(Read("SlgEventInfoPanel/F_EventListObj[0]/S_Text3"), answer) << "he may have missed it";
    Press("SlgEventInfoPanel/F_AllBtn");
    Press("SlgEventInfoPanel/F_DeleteBtn");
    EXPECT_TRUE(IsShown("SlgEventInfoPanel/F_NoText"));
}

TEST_F(DiplomacyTest, NothingIsDoneThatTheServerHasNotTakenTheGoldFor)
{
    DataCitys::City& city = City(luoYang).data;
    city.isConquer = 1;
    city.relationValue = 60;
    driver.Give(wheat, 500);
    const int32_t stock = Stock(wheat), gold = Gold();
    Run("server refuse C2G_MinusGold");
    driver.Open("CityMapInfoPanel", {luoYang});
    for (const char* button : {"F_DiplomacyButton", "F_AllianceButton", "F_ContributionButton", "F_WaiveButton"})
        Do(button);
    Give(wheat);
    EXPECT_TRUE(Roles().mDataTrade->Trades.empty() && Roles().mDataAlliance->Alliances.empty());
    EXPECT_EQ(Stock(wheat), stock);
    EXPECT_EQ(std::tuple(city.isConquer, city.relationValue), std::tuple(1, 60));

    // The 0 lifts the refusal, so the same button now works and raises 60 to 63.
    Run("server refuse C2G_MinusGold 0");
    Do("F_ContributionButton");
    EXPECT_EQ(city.relationValue, 63);
    // The step gives a question time to appear before its absence is checked.
    Run("press CityMapInfoPanel/F_ContributionButton");
    driver.Step(0.5f);
    EXPECT_FALSE(IsShown("SecondTimeConfirmPanel/F_ConButton")) << "today's is paid";
    Do("F_WaiveButton");
    // The relation drops from 63 to 10. The 3000 gold covers the contribution and the waiver
    // together, as the refused attempts cost nothing.
    EXPECT_EQ(std::tuple(city.isConquer, city.relationValue, gold - Gold()), std::tuple(0, 10, 3000));

    city.relation = city.isTrade = 1;
    city.relationValue = 90;
    Do("F_WaiveButton");
    EXPECT_EQ(std::tuple(city.isTrade, city.relation), std::tuple(0, 1)) << "one tie at a time";
    Do("F_WaiveButton");
    EXPECT_EQ(std::tuple(city.relation, city.relationValue), std::tuple(0, 50));
}

TEST_F(DiplomacyTest, NobodySpendsGoodsThatAreOnTheirWay)
{
    constexpr int32_t wood = 10022, kiln = 6026, infantry = 1001;
    Roles().mDataBag->Bags = {{wheat, 600}, {wood, 12}, {10019, 100}, {10009, 10}, {10033, 10}};
    const auto oven = BuildingRules::Of(Build(kiln, {-3, -6}));
    const int64_t post = BuildPost(luoYang);
    // The sale stands last because it takes 500 of the 600 wheat, which would leave too little for
    // the envoy's gift. It reads the stock without a step in between, so sold wheat has to leave
    // at once.
    const std::pair<const char*, std::function<bool()>> spenders[] = {
        {"a tower", [] { return Upgrades::IsMeetBuild({{wood, 4}}); }},
        {"a workshop", [&] { return oven->BeginWork(); }},
        {"a mill", [] { return !MillRules::MeetTieldType(10009).empty(); }},
        {"an envoy", [] { return Envoys::HasGift(wheat); }},
        {"a sale", [&]
         {
             Deal{post, luoYang, wheat, 500}.Export();
             return Stock(wheat) < 600;
         }}};
    for (const char* command : {"server refuse C2F_DrillSoldier", "server refuse C2F_SendFriendsResources"})
        Run(command);
    // For 3 seconds both requests stay unanswered and hold on to their goods, which nobody else
    // may use meanwhile.
    driver.Server().SetDelay(3);
    ZCommonFunction::Ask(C2F_DrillSoldier{.proId = infantry, .num = 10});
    ZCommonFunction::Ask(C2F_SendFriendsResources{.uid = 1, .itemid = wheat});
    for (const auto& [name, spends] : spenders) EXPECT_FALSE(spends()) << name;
    // Four seconds outlast the delay of 3. The refusals free the goods, so the same spenders must
    // now succeed.
    driver.Step(4);
    for (const auto& [name, spends] : spenders) EXPECT_TRUE(spends()) << name << ", as the server has refused";
}

TEST_F(DiplomacyTest, GoodsForOneGiftPayOneEnvoy)
{
    Roles().mDataBag->Bags = {{wheat, 900}};
    const int32_t gold = Gold();
    // Both envoys are sent before the first answer. The first claims 500 of the 900 wheat, and the
    // 400 left are too few for a second gift.
    driver.Server().SetDelay(2);
    for (int envoy = 0; envoy < 2; ++envoy) Diplomacy::SendEnvoy(Envoys::Errand::Gift, luoYang, wheat);
    driver.Step(3);
    EXPECT_EQ(Roles().mDataGiveCityGift->giveGifts.size(), 1u);
    EXPECT_EQ(std::pair(Stock(wheat), gold - Gold()), std::pair(400, 200));
}

TEST_F(DiplomacyTest, ASaleThatIsRefusedOrCannotBeSentLosesNothing)
{
    City(luoYang).data.isTrade = 1;
    const int64_t post = BuildPost(luoYang);
    // The window opens with no wheat in stock and 500 come afterwards. The field must go by the
    // present stock, so 900 becomes 500 and not 0.
    std::erase_if(Roles().mDataBag->Bags, [](const auto& item) { return item.id == wheat; });
    driver.Open("TradingPostPanel", {BuildGridManager::Instance().GetShown(post)});
    driver.Give(wheat, 500); // the harvest comes in while he looks
    // A sale touches all four of these, so comparing them together also catches one that is only
    // half undone.
    const auto books = [&]
    { return std::tuple(Gold(), Stock(wheat), Cargo(post, wheat), City(luoYang).GetBuyItemNumble(wheat)); };
    const auto before = books();
    driver.Type("TradingPostPanel/F_Exit[0]/S_EnterInputFields", "900");
    EXPECT_EQ(Read("TradingPostPanel/F_Exit[0]/S_EnterInputFields"), "500");
    Run("server refuse C2G_AddGold");
    Trade("F_Exit[0]", "200");
    EXPECT_EQ(books(), before);
    EXPECT_EQ(Read("TradingPostPanel/F_Exit[0]/S_MaxText"), "/1000");

    // With 1200 already booked as sold, the field must turn 5 into 0 and not into a negative
    // number.
    City(luoYang).data.buyItems[10018] = 1200;
    driver.Open("TradingPostPanel", {BuildGridManager::Instance().GetShown(post)});
    driver.Type("TradingPostPanel/F_Exit[1]/S_EnterInputFields", "5");
    EXPECT_EQ(Read("TradingPostPanel/F_Exit[1]/S_EnterInputFields"), "0");

    Run("server down");
    driver.Step(0.1f);
    // No window stands between here, so Export itself has to hold back when the server cannot be
    // reached.
    Deal{post, luoYang, wheat, 200}.Export();
    EXPECT_EQ(books(), before);
}

TEST_F(DiplomacyTest, EachRequestHasItsConditions)
{
    using namespace Diplomacy;
    const auto why = [](Objection objection) { return std::string(objection ? objection : "may"); };
    EXPECT_EQ(why(AgainstAlliance(City(dunHuang))), "271") << "it lies behind Chang'an";
    EXPECT_EQ(why(AgainstAid(City(changAn))), "147");
    EXPECT_EQ(why(AgainstAttack(City(changAn))), "167");
    City(changAn).data.relation = Neighbour::Vassal;
    EXPECT_EQ(why(AgainstAlliance(City(dunHuang))), "may");
    EXPECT_EQ(why(AgainstAlliance(City(changAn))), "272");
    // The marches belong to luoYang while changAn is asked, so the limit of five holds across
    // cities. With 0 to 4 under way another may be asked for.
    for (int march = 0; march < 5; ++march)
    {
        EXPECT_EQ(why(AgainstAid(City(changAn))), "may");
        Roles().mDataMarch.Add(luoYang, MarchRecord::Aid);
    }
    EXPECT_EQ(why(AgainstAid(City(changAn))), "146");
    // Envoys are counted for each city: after ten, luoYang takes no more, while yangZhou may still
    // be asked.
    for (int envoy = 0; envoy < 10; ++envoy)
    {
        EXPECT_EQ(why(AgainstTrade(City(luoYang))), "may");
        Envoys::Send(Envoys::Errand::Trade, luoYang);
    }
    EXPECT_EQ(why(AgainstTrade(City(luoYang))), "派往这座城的使者已经够多了。");
    EXPECT_EQ(why(AgainstTrade(City(yangZhou))), "may");
    Roles().mHaveHouserInfo.GetBuilding(palace)->isHaveWay = false;
    EXPECT_EQ(why(AgainstGifts()), "157");
    driver.Open("CityMapInfoPanel", {own});
    EXPECT_FALSE(IsShown("CityMapInfoPanel/F_WaiveButton"));
}

TEST_F(DiplomacyTest, MoodsTributesAndGarrisonsFromDayToDay)
{
    struct Lowering
    {
        int32_t relation, value, by, relationAfter, valueAfter, tradeAfter;
    };
    DataCitys::City& city = City(changAn).data;
    driver.Open("CityMapPanel");
    Press("CityMapPanel/F_Item[1]/S_Button");
    // A tie breaks when the value gets too low, and the value then starts again 50 higher: 8 - 7 =
    // 1 gives 51, and 8 - 20 stops at 0 and gives 50. At 8 - 6 = 2 the tie still holds. Without a
    // tie, 3 - 5 stops at 0 and trade ends instead.
    for (const Lowering c : {Lowering{1, 8, 7, 0, 51, 1},
                             {2, 8, 20, 0, 50, 1},
                             {1, 8, 6, 1, 2, 1},
                             {1, 85, 10, 1, 75, 1},
                             {0, 3, 5, 0, 0, 0}})
    {
        std::tie(city.relation, city.relationValue, city.isTrade) = std::tuple(c.relation, c.value, 1);
        City(changAn).MinusRelationValue(c.by);
        EXPECT_EQ(std::tuple(city.relation, city.relationValue, city.isTrade),
                  std::tuple(c.relationAfter, c.valueAfter, c.tradeAfter));
        // Both windows stay open through the loop, so they must follow the record by themselves
        // within this step.
        driver.Step(0.1f);
        EXPECT_THAT(Read("CityMapInfoPanel/F_RelationText"),
                    testing::EndsWith(ZCommonFunction::TranslationString(City(changAn).GetRelationText())));
        EXPECT_EQ(IsShown("CityMapPanel/F_Item[1]/S_Ally"), c.relationAfter == Neighbour::Ally);
    }
    Run("close CityMapInfoPanel");
    Run("close CityMapPanel");

    // From these numbers the new day adds 10 infantry and 30 archers. It also brings the tribute
    // of 1000, whose button is gone once it is collected.
    std::tie(city.relation, city.relationValue, city.infantry, city.archer) = std::tuple(2, 100, 740, 100);
    NextDay();
    EXPECT_EQ(std::tuple(city.infantry, city.archer), std::tuple(750, 130));
    const int32_t stock = Stock(city.tributaryRes);
    driver.Open("CityMapPanel");
    Press("CityMapPanel/F_Item[1]/S_TributaryBtn");
    EXPECT_EQ(Stock(city.tributaryRes) - stock, 1000);
    EXPECT_FALSE(IsShown("CityMapPanel/F_Item[1]/S_TributaryBtn"));

    for (int day = 0; day < 60; ++day) NextDay();
    EXPECT_LT(city.relationValue, 100);
    // Stress felt by changAn spreads to luoYang, whose value ends at 0 and not below, while the
    // player's own city keeps its 100. The list is fresh in each round, so nothing recorded
    // earlier carries over.
    for (int attack = 0; attack < 60; ++attack)
    {
        std::vector<int32_t> troubled;
        City(changAn).FeelStress(troubled, 4);
    }
    EXPECT_EQ(City(luoYang).data.relationValue, 0);
    EXPECT_EQ(std::tuple(City(own).data.relation, City(own).data.relationValue), std::tuple(1, 100));
}

TEST_F(DiplomacyTest, TheCitiesBeforeAnotherAreNamedOnce)
{
    // Both calls add to the same list, so no city may appear twice, not even luoYang, which was
    // there before.
    std::vector<int32_t> passed{luoYang};
    City(yangZhou).PassCitys(passed, yangZhou, 109);
    City(yangZhou).PassCitys(passed, yangZhou, yangZhou);
    EXPECT_THAT(passed, testing::ElementsAre(luoYang, own, 104));
}

TEST_F(DiplomacyTest, RowsThatLackSomethingArePassedOver)
{
    // The row is a copy, so the shared table stays whole. In neighbor, own comes after 999, so the
    // search must get past that entry.
    city_mapProperty row = City(changAn).row;
    row.infantry = {7};
    row.cell_goods = {};
    row.neighbor = {999, own};
    // The calls below write into this record: no infantry is added, and the tribute goes from
    // wheat to 0, as the row offers no goods.
    DataCitys::City data{.cityId = changAn, .relation = Neighbour::Vassal, .tributaryRes = wheat};
    const Neighbour city{data, row};
    std::vector<int32_t> troubled;
    city.FeelStress(troubled, 1);
    city.RecoverSoldier();
    city.InitTributary();
    EXPECT_TRUE(city.IsPassage(own));
    EXPECT_EQ(std::tuple(data.infantry, data.tributaryRes), std::tuple(0, 0));
}
