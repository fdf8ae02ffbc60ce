/*
 * Plays whole item stories through the windows, against a server that keeps its files, and checks
 * the requests sent, the texts shown and the holdings left. The fixture enters the city before
 * each test, and its helpers press controls by their path. Time moves on by driver.Step, so bars,
 * answers and pushes take effect after a step. Several tests delay the server's answers to bring
 * about an awkward order of events.
 */
#include "app/Driver.h"
#include "app/WindowControls.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "items/Bag.h"
#include "protocol/C2F_CreateForgingCooking.h"
#include "protocol/C2F_SettingAutoOk.h"
#include "protocol/C2S_SLGUseBagItem.h"
#include "protocol/F2C_EquipIntensify.h"
#include "protocol/G2C_DeleteFeifBag.h"
#include "records/online/CityManage.h"
#include "save/Holdings.h"
#include "server/rules/items/Inventory.h"

#include <gmock/gmock.h>

using testing::HasSubstr;
using WindowControls::Read;

namespace
{
/// A new player in his city, with the sample items.
class ItemPlayTest : public testing::Test
{
protected:
    static constexpr int32_t sword = 16201, iron = 16711, gem = 16301, powder = 16040, flatbread = 16101;

    ItemPlayTest()
    {
        driver.RestartServer(); // this one keeps files
        driver.EnterCity();
    }

    // The server goes first, so that the client finds it running when it enters the city again.
    // What is read afterwards must have come through the server's files.
    void RestartBoth()
    {
        driver.RestartServer();
        driver.Restart();
        driver.EnterCity();
    }

    static int32_t Gold() { return CityManage::Instance().mUserData.gold; }
    // Returns the stacks in the bag with this item id, so a test can reach one by its position.
    // The stacks of a sword are single pieces.
    static Bag::Items All(int32_t itemId)
    {
        return Bag::Where([itemId](const DB_ITEMDBProperty& row) { return row.ID32() == itemId; });
    }
    void Press(const std::string& window, std::initializer_list<const char*> controls)
    {
        for (const char* control : controls) driver.Press(window + "/" + control);
    }
    void PickFirst() { Press("TempBagShopPanel", {"F_ItemObj[0]", "F_YesButton"}); }
    void ChooseInMenu(int entry) { driver.Press(fmt::format("BtnHintPanel/F_ItemBtnType[{}]/S_Button", entry)); }
    // Confirms the number that the window proposes, then waits two seconds for the bar and the
    // answer.
    void MakeOne(const std::string& workshop)
    {
        Press(workshop, {"F_DangZaoButton"});
        Press("UseItemNumblePanel", {"F_YesBtn"});
        driver.Step(2);
    }
    // Counts the requests of this kind since the last call. TakeRequests hands over everything
    // gathered so far, so a second call starts from zero and requests of other kinds are gone too.
    int Sent(const std::string& request)
    {
        return static_cast<int>(std::ranges::count_if(driver.TakeRequests(), [&](const std::string& sent)
                                                      { return sent.find(request) != sent.npos; }));
    }

    Driver driver;
};
} // namespace

TEST_F(ItemPlayTest, ASwordIsForgedAndEnhancedADishCookedAndAllIsKept)
{
    driver.Open("SLGForgingPanel", {13});
    driver.Server().Refuse(C2F_CreateForgingCooking::Type, ErrorCode::ERR_MyErrorCode, "炉子坏了");
    MakeOne("SLGForgingPanel");
    EXPECT_EQ(Read("NormalTips/S_Text"), "炉子坏了");
    // A refused request must cost nothing, so the 60 bars of the sample are still there.
    EXPECT_EQ(Holdings::InBag(iron), 60);
    // Code 0 lifts the refusal again.
    driver.Server().Refuse(C2F_CreateForgingCooking::Type, 0);
    MakeOne("SLGForgingPanel");
    // The refused attempt counts as well, which makes two.
    EXPECT_EQ(Sent("C2F_CreateForgingCooking"), 2) << "once for each bar";
    // One sword is from the sample and one was forged.
    ASSERT_EQ(All(sword).size(), 2u);
    // It shows the need before the stock: 5 of the 60 were used, and 55 are left.
    EXPECT_EQ(Read("SLGForgingPanel/F_ResItem[0]/S_Text"), "5/55");

    driver.Open("EquipIntensifyPanel", {All(sword)[1]});
    Press("EquipIntensifyPanel", {"F_GetButton"});
    EXPECT_FALSE(WindowControls::IsShown("EquipIntensifyBarPanel")) << "not without a gem";
    Press("EquipIntensifyPanel", {"F_BtnGameObject[0]"});
    PickFirst();
    Press("EquipIntensifyPanel", {"F_GetButton"});
    driver.Step(4);
    EXPECT_EQ(Read("EquipIntensifyPanel/F_AttChunGongJLText"), "下一级属性+10%");
    Press("EquipIntensifyPanel", {"F_BtnGameObject[1]"});
    PickFirst();
    // The sum of 105 is capped at 100.
    EXPECT_EQ(Read("EquipIntensifyPanel/F_ChunGongJLText"), "100%") << "95 and 10";

    driver.Open("SLGCookingPanel", {14});
    MakeOne("SLGCookingPanel");

    RestartBoth();
    EXPECT_EQ(All(sword).at(1)->lv, 1);
    // One of the 20 gems went into the single enhancement.
    EXPECT_EQ(Holdings::InBag(gem), 19);
    EXPECT_EQ(Holdings::InBag(flatbread), 1);
    EXPECT_EQ(CityManage::Instance().mInformForgingCooking.forgingCurrExp, 100);
}

TEST_F(ItemPlayTest, ItemsAreUsedSoldAndSalvaged)
{
    const int32_t gold = Gold();
    driver.Open("SlgBagPanel");
    Press("SlgBagPanel", {"F_ScrollView[0]"});
    ChooseInMenu(0);
    driver.WaitFor("TempGetItemPanel");
    Press("TempGetItemPanel", {"F_BreakButton"});
    // The opened item brings 30 bars on top of the 60.
    EXPECT_EQ(Holdings::InBag(iron), 90);

    Press("SlgBagPanel", {"F_AddButton"});
    PickFirst();
    EXPECT_THAT(Read("SlgBagPanel/F_BagText"), testing::EndsWith("/90"));

    Press("SlgBagPanel", {"F_MainBtnType[1]", "F_ScrollView[0]"});
    ChooseInMenu(2);
    Press("SecondTimeConfirmPanel", {"F_ConButton"});
    EXPECT_TRUE(All(sword).empty());
    EXPECT_EQ(Gold(), gold + 50);

    // Three green pieces go one by one, until the player stops it. White ones never do.
    Press("SlgBagPanel", {"F_ScrollView[0]"});
    ChooseInMenu(3);
    // The driver throws for a control that can't be pressed, which shows that white can't be
    // ticked.
    EXPECT_THROW(driver.Press("EquipResolvePanel/F_Auto[0]"), std::invalid_argument);
    Press("EquipResolvePanel", {"F_Auto[1]", "F_CuiHoButton1"});
    driver.Step(1);
    // Stopped after one second, while pieces are still left. The two seconds that follow would let
    // the next request go out if the stop didn't hold.
    Press("EquipResolvePanel", {"F_CuiHoButton2"});
    driver.Step(2);
    EXPECT_EQ(Sent("C2F_ResolveEquitData"), 1);
    // The one piece salvaged gives two gems.
    EXPECT_EQ(Holdings::InBag(gem), 20 + 2);
    EXPECT_EQ(Read("EquipResolvePanel/F_NameText"), "强化石");

    RestartBoth();
    EXPECT_TRUE(All(sword).empty());
    EXPECT_EQ(Holdings::InBag(gem), 20 + 2);
    EXPECT_EQ(Gold(), gold + 50);
}

TEST_F(ItemPlayTest, ABatchSmeltsUntilItsPowderIsUsedUpOnASlowLineToo)
{
    driver.Open("SLGForgingPanel", {13});
    Press("SLGForgingPanel", {"F_MainBtnType[2]", "F_SmeltViews[1]", "F_Stocks[0]/S_Button"});
    PickFirst();
    Press("SLGForgingPanel", {"F_Stocks[2]/S_Button"});
    PickFirst();
    driver.Type("SLGForgingPanel/F_Stocks[0]/Input", "3");
    driver.Type("SLGForgingPanel/F_Stocks[2]/Input", "3");
    driver.Type("SLGForgingPanel/F_lsInputField", "9");
    // With answers this late, the batch spends most of its time waiting. The last press below also
    // leaves the smelting tab, and the batch must go on without it.
    driver.Server().SetDelay(2.5f);
    Press("SLGForgingPanel", {"F_AttImage[4]", "F_LianHaButton4", "F_MainBtnType[0]"});
    driver.Step(12);
    driver.Server().SetDelay(0);
    // Nine were asked for, but the stock ends the batch after three.
    EXPECT_EQ(Sent("C2F_AutoBeginArtifice"), 3);
    EXPECT_EQ(Holdings::InBag(powder), 9);
    EXPECT_EQ(Holdings::InBag(16863) + Holdings::InBag(16864), 3) << "of the attribute that was chosen";

    // A refusal ends the next one, and it can be started again.
    Press("SLGForgingPanel", {"F_MainBtnType[2]"});
    driver.Type("SLGForgingPanel/F_lsInputField", "9");
    Press("SLGForgingPanel", {"F_LianHaButton4"});
    driver.Step(2);
    Press("SLGForgingPanel", {"F_LianHaButton4"});
    // Had the refused batch still counted as running, the second press would have sent nothing.
    EXPECT_EQ(Sent("C2F_AutoBeginArtifice"), 2);

    // One that was stopped doesn't go on beside the next.
    driver.Server().SetDelay(2.5f);
    driver.Type("SLGForgingPanel/F_Stocks[0]/Input", "9");
    for (const char* count : {"5", "3"})
    {
        driver.Type("SLGForgingPanel/F_lsInputField", count);
        Press("SLGForgingPanel", {"F_LianHaButton5", "F_LianHaButton4"});
    }
    driver.Step(20);
    EXPECT_EQ(Sent("C2F_AutoBeginArtifice"), 1 + 3);
}

TEST_F(ItemPlayTest, ARuneThatStillLastsIsOnlyReplacedWhenThePlayerAgrees)
{
    driver.Open("SLGForgingPanel", {13});
    Press("SLGForgingPanel", {"F_MainBtnType[3]", "F_BagItem[0]", "F_CImageRes"});
    PickFirst();
    driver.Server().SetDelay(0.5f);
    Press("SLGForgingPanel", {"F_CuiHoButton", "F_CuiHoButton"}); // again before the answer
    // The second press sends nothing by itself, since replacing a rune needs the player's consent.
    EXPECT_EQ(Sent("C2F_BeginCuiHuo"), 1);
    driver.Step(1);
    EXPECT_EQ(Read("NormalTips/S_Text"), "淬火成功");
    Press("SecondTimeConfirmPanel", {"F_ConButton"});
    // This counts from the last call on, so it is the one request that the consent released.
    EXPECT_EQ(Sent("C2F_BeginCuiHuo"), 1);
}

TEST_F(ItemPlayTest, WhatHasLeftTheBagIsNoLongerChosen)
{
    const auto takeAway = [this](int32_t itemId)
    {
        driver.Server().Push(G2C_DeleteFeifBag{.id = All(itemId).at(0)->id, .bagType = 1});
        driver.Step(0.3f);
    };
    driver.Open("SLGForgingPanel", {13});
    Press("SLGForgingPanel", {"F_MainBtnType[3]", "F_BagItem[0]", "F_CImageRes"});
    PickFirst();
    // The id is taken now because the sword can't be looked up once it has left the bag.
    const int64_t id = All(sword).at(0)->id;
    takeAway(sword);
    Press("SLGForgingPanel", {"F_CuiHoButton"});
    // A late message about the lost sword must not bring it back.
    driver.Server().Push(F2C_EquipIntensify{.lv = 3, .id = id});
    driver.Step(0.3f);
    EXPECT_EQ(Sent("C2F_BeginCuiHuo"), 0);
    EXPECT_EQ(CityManage::Instance().GetItemble(id), nullptr);

    int answers = 0;
    TempBagNeedData::Ask(
        {},
        {.bagDatas = {ItemKind::Gem, ItemKind::Aid}, .needNum = 3, .mAction = [&](int32_t, int32_t) { ++answers; }});
    driver.Step(0.3f);
    // The first press on yes has nothing chosen, and the second has fewer than the three needed.
    // The gem chosen last is taken away before the final press, so no press may reach the action.
    Press("TempBagShopPanel", {"F_YesButton", "F_ItemObj[1]", "F_YesButton", "F_ItemObj[0]"}); // none; too few
    takeAway(gem);
    Press("TempBagShopPanel", {"F_YesButton"});
    EXPECT_EQ(answers, 0);
}

TEST_F(ItemPlayTest, OptionsThatHaveNotArrivedAreNotWiped)
{
    driver.Open("SettingAutoSellEquipPanel", {3});
    driver.Step(0.3f);
    Press("SettingAutoSellEquipPanel", {"F_Auto[1]", "F_OkButton"});
    driver.Server().SetDelay(2);
    driver.Open("SettingAutoSellEquipPanel", {2});
    driver.Step(1);
    WindowControls::FindWindow("SettingAutoSellEquipPanel").CloseMySelf(true);
    driver.Open("SettingAutoSellEquipPanel", {3});
    // By now 2.5 seconds have passed since options 2 were asked for, but 1.5 since options 3. With
    // a delay of 2 seconds, the answer for the closed window is here and the one for the open
    // window isn't.
    driver.Step(1.5f); // the other one's have come
    EXPECT_FALSE(WindowControls::IsShown("SettingAutoSellEquipPanel/F_Auto[0]")) << "one tick would drop the others";
    // Confirming before the options have come must not save an empty choice over the one ticked
    // above.
    Press("SettingAutoSellEquipPanel", {"F_OkButton"});
    driver.Server().SetDelay(0);
    driver.Step(2.5f);

    // Gives two pieces and returns what the purse gained, which is zero if they stay in the bag.
    const auto gainOfTwo = [this]
    {
        const int32_t before = Gold();
        driver.Give(16215, 2);
        driver.Step(0.3f);
        return Gold() - before;
    };
    EXPECT_EQ(gainOfTwo(), 0) << "nobody serves him yet";
    EXPECT_EQ(All(16215).size(), 2);

    constexpr int32_t chancellor = 16087;
    driver.Give(chancellor, 1);
    driver.Step(0.3f);
    // Sent without a window, to put the chancellor in service and switch on option 3.
    ZCommonFunction::Send(C2S_SLGUseBagItem{.id = All(chancellor).at(0)->id, .num = 1});
    ZCommonFunction::Send(C2F_SettingAutoOk{.indexList = {3}});
    driver.Step(0.3f);
    driver.Server().SetDelay(2);
    driver.Open("AuxiliarySystemPanel");
    // Pressed before the switches have arrived, so this must not turn option 3 off again.
    Press("AuxiliarySystemPanel", {"F_OkButton"});
    driver.Server().SetDelay(0);
    driver.Step(2.5f);
    // Both new pieces are sold, which needs the ticked choice, the chancellor and the switch to
    // have survived.
    EXPECT_EQ(gainOfTwo(), 2 * Bag::salePrice);
    // These are the two from the first call, which stay unsold.
    EXPECT_EQ(All(16215).size(), 2);
}
