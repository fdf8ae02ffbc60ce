/*
 * Plays the union windows from end to end: it presses buttons and types into fields by their
 * paths, then compares the texts shown, the requests sent and the client's own data. Tests that
 * call Found() start as its leader with Other() as the second member and the hub UnionPanel open.
 * State reaches the client in two ways, through its own requests or through changes made inside
 * OnServer, and driver.Step lets time pass so that answers and redraws arrive before anything is
 * read.
 */
#include "common/Colours.h"
#include "common/Requests.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "common/UnionFlag.h"
#include "config/DataManager.h"
#include "protocol/C2F_FindUnionInfo.h"
#include "protocol/C2F_GiveUnionPay.h"
#include "protocol/C2F_SlgMailDatas.h"
#include "protocol/C2F_UnionAddEio.h"
#include "protocol/C2F_UnionInfo.h"
#include "protocol/F2C_InfRemoveUnionMember.h"
#include "tests/unions/UnionPlay.h"

namespace
{
using UnionWindowsTest = UnionPlay;

TEST_F(UnionWindowsTest, TheHubKeepsItsStateWhenTheUnionIsToldAgain)
{
    Found();
    Press("UnionPanel", {"F_MainBtnType[2]"});
    EXPECT_EQ(Read("UnionPanel/F_EventScrollView[0]/S_Text2"), "王安");
    // The result is dropped on purpose: taking the log here leaves out the requests of the first
    // opening, which would otherwise be found in the text read below.
    Sent();
    ZCommonFunction::Send(C2F_UnionInfo{});
    driver.Give(16021, 1); // the wars, of which there are none, are looked at again
    driver.Step(1);
    const std::string sent = Sent();
    EXPECT_EQ(sent.find("C2F_UnionEventStrList"), std::string::npos);
    EXPECT_EQ(sent.find("C2F_NationMiracleWarList"), std::string::npos);
    EXPECT_EQ(Read("UnionPanel/F_PeopleNum"), "2/2");

    // The war list is asked for when the hub opens, not when its data is renewed, so the hub has
    // to be closed and opened again to see the request.
    Run("close UnionPanel");
    driver.Step(1);
    OnServer([this] { Server::UnionOf(driver.Player()).members.at(Other().Player().id) = 2; });
    ZCommonFunction::Send(C2F_UnionInfo{});
    // Nothing is pressed here. The answer to C2F_UnionInfo is what brings the closed hub back.
    driver.WaitFor("UnionPanel");
    driver.Step(0.5f);
    EXPECT_TRUE(HasSent("C2F_NationMiracleWarList")) << "once for each opening";
    EXPECT_EQ(Read("UnionPanel/F_MemItem[1]/S_GuangZu"), ZCommonFunction::TranslationString("1975"));
}

TEST_F(UnionWindowsTest, TheHubFollowsTheOthersAndOpensOnlyForWhoPresses)
{
    Found();
    // The gift is made by the other player, so both figures must change in this client without a
    // press or a request of its own.
    EXPECT_EQ(Other().Ask(C2F_UnionAddEio{.itemid = 16021, .num = 3}).error, 0);
    driver.Step(0.5f);
    EXPECT_EQ(Read("UnionPanel/F_KangShiNum"), "1750/20000");
    EXPECT_THAT(Read("UnionPanel/F_MemItem[1]/S_CrystalText"), testing::EndsWith("750"));
    OnServer([this] { Server::UnlockLand(driver.Server().realm, Server::UnionOf(driver.Player())); });
    driver.Step(3);
    EXPECT_TRUE(IsOpen("UnionPanel")) << "the land is only told of";

    // Far more than the 20000 shown above, so that experience can't be what stops the rise to
    // level 2.
    OnServer([this] { Server::UnionOf(driver.Player()).info.exp = 1'000'000; });
    Press("UnionPanel", {"Button1"});
    driver.Press("SecondTimeConfirmPanel/F_ConButton");
    // The hub is closed before the answer to the upgrade is awaited. The new level must still
    // reach mUnion, but the late answer must not open the window again.
    Run("close UnionPanel");
    driver.Step(1);
    EXPECT_EQ(City().mUnion->lv, 2);
    EXPECT_FALSE(IsOpen("UnionPanel"));
}

TEST_F(UnionWindowsTest, WhatOthersWriteIsPlainText)
{
    Found();
    OnServer(
        [this]
        {
            // Both texts are written straight into the server's data. The brackets must come out
            // as ‹ and ›, so that the label doesn't read them as markup, while the line break in
            // the notice is kept and the panel's own colour tag still works.
            Other().Player().profile->userName = "<size=99>王";
            Server::UnionOf(driver.Player()).info.notice = "<b>一\n二";
        });
    Run("close UnionPanel");
    ZCommonFunction::Send(C2F_UnionInfo{});
    driver.WaitFor("UnionPanel");
    driver.Step(0.5f);
    EXPECT_TRUE(Read("UnionPanel/F_MemItem[1]/S_NameText").starts_with("‹size=99›王\n"));
    EXPECT_EQ(Read("UnionPanel/F_notice"), ZCommonFunction::ToColor("‹b›一\n二", "#FFFFFF"));
}

TEST_F(UnionWindowsTest, AUnionWhoseOldNameHoldsATagIsAppliedTo)
{
    // Points at the server's own union, so the application that the client sends can be counted in
    // it afterwards.
    const Server::Union* old = nullptr;
    OnServer([&] { old = &Server::FoundUnion(Other().Player(), "<b>岳", ""); });
    driver.Open("ApplyUnionPanel");
    driver.Step(3);
    // The only Latin letter of this name stands inside the tag, so the search has to match the
    // stored name with its tag.
    driver.Type("ApplyUnionPanel/F_CantInputField", "b");
    Press("ApplyUnionPanel", {"F_SearchButton"});
    ASSERT_EQ(Read("ApplyUnionPanel/F_UnionListObj[0]/S_Text1"), "‹b›岳");
    Press("ApplyUnionPanel", {"F_AppleButton"});
    EXPECT_EQ(old->applications.size(), 1u) << "the first that was found is chosen";
}

TEST_F(UnionWindowsTest, TheMemberListFollowsOfficesExpulsionsAndTheNextUnion)
{
    Found();
    const int64_t uid = Other().Player().id;
    // Called only for its effect on the list. The entry is looked for again after the expulsion,
    // because leaving the union must not take it away.
    City().FriendDataList.Get(uid);
    // An answer that carries an error has no members in it. It must not replace the list of two
    // that is already held.
    Push(R"(F2C_UnionMember {"error":1})");
    ASSERT_EQ(City().mMember->members.size(), 2u);

    OnServer([this] { Other().Player().profile->userName = "王平"; });
    driver.Step(0.5f);
    EXPECT_THAT(Read("UnionPanel/F_MemItem[1]/S_NameText"), testing::StartsWith("王平"));
    Press("UnionPanel", {"F_MemItem[1]/S_ClickButton"});
    Press("UnionMemberBtnPanel", {"Button3"});
    EXPECT_EQ(Read("UnionPanel/F_MemItem[1]/S_GuangZu"), ZCommonFunction::TranslationString("1975"));
    // The member window is still open after the change of office, so the expulsion follows without
    // choosing the row again.
    Press("UnionMemberBtnPanel", {"Button2"});
    Agree();
    EXPECT_EQ(City().mMember->members.size(), 1u);
    EXPECT_EQ(Read("UnionPanel/F_PeopleNum"), "1/1");
    EXPECT_TRUE(City().FriendDataList.Find(uid));
    EXPECT_EQ(Other().Take<F2C_InfRemoveUnionMember>().size(), 1u);

    // Button7 is the leader's way to end the union. Further down the same button only gives a tip,
    // since the lead has been handed over by then, and Button11 is used to leave instead.
    Press("UnionPanel", {"Button7"});
    Agree();
    EXPECT_FALSE(City().mUnion || City().mMember || IsOpen("UnionPanel"));

    // A second union in the same session shows that the hub and the member list start afresh after
    // the first one was cleared.
    Found("梅园");
    Press("UnionPanel", {"Button23"});
    driver.Type("ChangeHuiZangPanel/F_SouInputField", std::to_string(uid));
    Press("ChangeHuiZangPanel", {"F_YesButton"});
    driver.Step(3); // until the last tip has gone
    Press("UnionPanel", {"Button7"});
    EXPECT_EQ(Tip(), ZCommonFunction::TranslationString("1926")) << "he leads no more";
    Press("UnionPanel", {"Button11"});
    Agree();
    EXPECT_FALSE(City().mUnion || City().mMember || IsOpen("UnionPanel"));
    // The name is held in the user data apart from mUnion and has to be emptied with it.
    EXPECT_EQ(City().mUserData.unionName, "");
}

TEST_F(UnionWindowsTest, ALetterToAllReachesTheOthers)
{
    Found();
    Press("UnionPanel", {"Button17"});
    EXPECT_EQ(Read("SendMailPanel/F_Address"), ZCommonFunction::TranslationString("公会全体成员"));
    driver.Type("SendMailPanel/F_ZiTiInputField", "问候");
    Press("SendMailPanel", {"F_SendButton"});
    // The other player asks the server himself, so the letter is proved to have arrived and not
    // merely to have left the writer's client.
    EXPECT_EQ(Other().Ask(C2F_SlgMailDatas{.index = 1}).datas.size(), 1u);
    EXPECT_EQ(DataManager::Instance().SLGMailRedPointIsAllRead, 0) << "its writer knows it";
}

TEST_F(UnionWindowsTest, PointsFromAnAgentReachAMember)
{
    Found();
    // Without the rank set in the next line the same request is refused, so the 50 points counted
    // below come from the second one alone.
    EXPECT_NE(Other().Ask(C2F_GiveUnionPay{.uid = driver.Player().id, .money = 50}).error, 0);
    OnServer([this] { Other().Player().profile->eGM = 4; });
    ASSERT_EQ(Other().Ask(C2F_GiveUnionPay{.uid = driver.Player().id, .money = 50}).error, 0);
    // The points were given by another player's request. The union is asked for again before the
    // deal so that this client works with the new sum.
    ZCommonFunction::Send(C2F_UnionInfo{});
    const int32_t before = Other().Player().profile->remainingSum;
    Press("UnionPanel", {"F_MemItem[1]/S_ClickButton"});
    Press("UnionMemberBtnPanel", {"Button7"});
    // Negative, zero, not a number and one more than the 50 owned: none of these may send a
    // request. The valid amount comes last and leaves 50 - 20 = 30.
    for (const std::string amount : {"-5", "0", "2x", "51", "20"})
    {
        driver.Type("UseDealPanel/F_InputField", amount);
        Press("UseDealPanel", {"F_SafariBtn"});
        EXPECT_EQ(HasSent("C2F_DiangNumDeal"), amount == "20") << amount;
    }
    EXPECT_EQ(Other().Player().profile->remainingSum, before + 20);
    EXPECT_EQ(Read("UnionPanel/F_DiangSuText"), "公会点数:30");
    EXPECT_EQ(Other().Ask(C2F_FindUnionInfo{.uid = driver.Player().id}).dangNum, 30);
}

TEST_F(UnionWindowsTest, TheSiegeEndsAlsoWhenItsLastSecondIsMissed)
{
    Found();
    Press("UnionPanel", {"F_MainBtnType[4]", "F_OpenTranBtn"});
    Agree();
    ASSERT_GT(City().mUnion->weiChengEndTime, ZCommonFunction::GetNetworkTime());
    // The clock jumps over the end in one go, so no frame sees the last second. A countdown that
    // waited for exactly zero would leave the siege running.
    driver.SkipHours(1);
    driver.Step(1);
    EXPECT_EQ(City().mUnion->weiChengEndTime, 0);
    EXPECT_EQ(Read("UnionPanel/F_OpenTranBtn/Label"), ZCommonFunction::TranslationString("2142"));
}

TEST_F(UnionWindowsTest, AFlagIsPutTogetherAndPaid)
{
    Found();
    const int32_t coupons = City().mUserData.ava;
    const std::string first = "F_TroopsItem[0]/S_SoldierButton";
    Press("UnionPanel", {"Button2"});
    // The path of the first item is the same under each tab, so the tab pressed before it decides
    // what is chosen. A colour without a style is refused with a tip.
    Press("KingdomFlagPanel", {"F_MainBtnType[2]", "F_ItemBtnType[3]", first});
    EXPECT_EQ(Tip(), ZCommonFunction::TranslationString("1820"));
    Press("KingdomFlagPanel", {"F_ItemBtnType[0]", first, "F_ItemBtnType[3]", first, "F_SaveBtn"});
    // The confirmation comes even for an unfinished flag; the refusal follows only after it.
    Agree();
    EXPECT_EQ(Tip(), "旗帜需要样式、纹章和旗杆");
    EXPECT_EQ(Read("KingdomFlagPanel/F_LackText"), "还缺：纹章、旗杆");
    Press("KingdomFlagPanel", {"F_ItemBtnType[1]", first, "F_ItemBtnType[2]", first});
    EXPECT_EQ(Read("KingdomFlagPanel/F_LackText"), "");
    // Read from the window before saving, so that the test holds whatever the tables charge.
    const int32_t price = std::stoi(Read("KingdomFlagPanel/F_NumText"));
    Press("KingdomFlagPanel", {"F_SaveBtn"});
    Agree();
    driver.Step(0.5f);
    EXPECT_EQ(City().mUserData.ava, coupons - price);
    EXPECT_EQ(UnionFlag::Of(*City().mUnion).Pictures()[0], "UI2/KingdomFlag/flag_1_1_1") << "the style in its colour";
}

TEST_F(UnionWindowsTest, TheShopSellsForCoinsAndNothingWithoutAUnion)
{
    Found();
    const int32_t coins = City().mUnion->ownMoney;
    const int64_t ore = Owned(16701);
    driver.Open("UnionShopPanel");
    // Buys from the first row of a tab. The half second at the end lets the answer arrive before a
    // tip or a sum is read.
    const auto buy = [this](const char* tab, const char* count)
    {
        Press("UnionShopPanel", {tab});
        Press("UnionShopPanel", {"F_ItemObj[0]/S_BuyButton"});
        driver.Type("UseItemNumblePanel/Input", count);
        Press("UseItemNumblePanel", {"F_YesBtn"});
        driver.Step(0.5f);
    };
    buy("F_MainBtnType[1]", "100");
    EXPECT_EQ(Tip(), ZCommonFunction::TranslationString("1948"));
    buy("F_MainBtnType[3]", "4");
    // Four pieces at 15 coins make 60. As coins was read before both purchases, this also shows
    // that the refused hundred cost nothing.
    EXPECT_EQ(Read("UnionShopPanel/F_OwnText"), std::to_string(coins - 60));
    EXPECT_EQ(Owned(16701), ore + 4);

    // Only the client forgets its union, while the shop stays open with its rows. The button must
    // then do nothing, not even ask for a number.
    City().mUnion.reset();
    Press("UnionShopPanel", {"F_ItemObj[0]/S_BuyButton"});
    EXPECT_FALSE(IsOpen("UseItemNumblePanel"));
}

TEST_F(UnionWindowsTest, WarIsDeclaredOnlyAfterTheRightSum)
{
    driver.Open("DeclareWarPanel", {1051});
    driver.Type("DeclareWarPanel/F_NameInputField", "1");
    Press("DeclareWarPanel", {"F_CreateBtn"});
    EXPECT_FALSE(HasSent("C2F_DeclareWarMiracle"));
    const std::string sum = Read("DeclareWarPanel/F_Text");
    // The sum is shown as two single digits with one sign between them, so the digits stand at 0
    // and 2: "4+7" gives 11. The answer 1 given above must differ from it.
    driver.Type("DeclareWarPanel/F_NameInputField", std::to_string(sum[0] - '0' + sum[2] - '0'));
    Press("DeclareWarPanel", {"F_CreateBtn"});
    EXPECT_TRUE(HasSent(R"("cityId":1051)"));

    Found();
    // Changed in the client alone, since it is the window that has to hold back before any request
    // is made.
    City().mUnion->officer = static_cast<int32_t>(UnionOfficer::None);
    driver.Open("MiraclePanel", {1052});
    driver.Step(0.5f);
    Press("MiraclePanel", {"F_BtnType[1]"});
    EXPECT_FALSE(IsOpen("DeclareWarPanel")) << "nobody reckons for a war that he may not declare";
}
} // namespace
