/*
 * Plays a lord's dealings with bishops and temples through scripted taps and presses on the world
 * map. The outcome is compared in the client's records, in the texts and buttons of the windows,
 * and in what another lord's connection receives. Steps within a test build on one another: a
 * temple must stand before it is served, consecrated or slandered, and a question must be open
 * before it is confirmed. Skips move the game's clock, so that journeys and work come to an end.
 */
#include "common/Requests.h"
#include "protocol/C2F_BuildTemple.h"
#include "protocol/C2F_DismissalBishop.h"
#include "protocol/C2F_UpLevelTechnology.h"
#include "protocol/G2C_SendShowTips.h"
#include "protocol/W2C_InformBishopData.h"
#include "protocol/W2C_InformTempleDatas.h"
#include "tests/world/WorldFixture.h"
#include "world/MarchType.h"
#include "world/roles/ZRInput.h"

// Both helpers press a button of a window that must already be open: the bishop's work window for
// the first, the question for the second.
class BishopsTest : public WorldFixture
{
protected:
    /// And lets him do his half hour's work.
    void SendBishop() { Play({"press BishopWorkPanel/F_SafariBtn", "skip 0.7"}); }
    void Confirm() { Play({"press SecondTimeConfirmPanel/F_ConButton"}); }
};

TEST_F(BishopsTest, ATempleIsBuiltServedConsecratedAndDestroyed)
{
    Play({"tapworld 102 100", "press LandInfoPanel/F_TypeBtn[2]"});
    SendBishop();
    // Asserted, because the pointer for this cell is dereferenced further down.
    ASSERT_TRUE(city.GetTempleNull(102, 100));
    Play({"server refuse C2F_TempleDBInfo", "tapworld 102 100 0.45 0"});
    EXPECT_FALSE(IsShown("TempleInfoPanel/F_TypeBtn[0]")) << "a refusal isn't another lord's temple";

    // The window is opened again while the bishop is still on his way, so the name is empty at
    // first; the skip of 0.1 below brings him there.
    Play({"close TempleInfoPanel", "server refuse C2F_TempleDBInfo 0", "tapworld 102 100 0.45 0",
          "press TempleInfoPanel/F_TypeBtn[1]", "press BishopWorkPanel/F_SafariBtn", "tapworld 102 100 0.45 0"});
    EXPECT_EQ(Read("TempleInfoPanel/F_MainNameText"), "");
    Play({"skip 0.1"});
    EXPECT_EQ(city.GetTempleNull(102, 100)->bishopId, city.mBishopDBInfoList[0]->id);
    EXPECT_EQ(Read("TempleInfoPanel/F_MainNameText"), city.mBishopDBInfoList[0]->name) << "he has arrived";
    Play({"close TempleInfoPanel"});

    constexpr int32_t thrift = 28;
    ZCommonFunction::Send(C2F_UpLevelTechnology{.proId = thrift});
    Play({"step 0.3", "skip 0.1"});
    // Read after the technology has been raised, so that whatever it costs is not part of the 1950
    // below.
    const int32_t gold = city.mUserData.gold;
    Play({"tapworld 102 100 0.45 0", "press TempleInfoPanel/F_TypeBtn[0]"});
    Confirm();
    EXPECT_EQ(city.mUserData.gold, gold - 1950) << "as the question said";
    EXPECT_EQ(Read("TempleInfoPanel/F_Civilization"), "168/9999");
    // The empty push makes the client forget its temples. Putting the copied list back gives the
    // last part a temple to open and destroy again.
    const auto temples = city.mTempleInfoList;
    driver.Server().Push(W2C_InformTempleDatas{});
    Play({"step 0.3"});
    EXPECT_FALSE(IsShown("TempleInfoPanel")) << "as if somebody had destroyed it";
    city.mTempleInfoList = temples;
    Play({"tapworld 102 100 0.45 0", "press TempleInfoPanel/F_TypeBtn[3]"});
    Confirm();
    EXPECT_FALSE(city.GetTempleNull(102, 100));
    EXPECT_TRUE(city.mMapTempleDataList.empty());
}

TEST_F(BishopsTest, WhoHasSetOutIsNotOfferedAgain)
{
    const auto open = [this] { driver.Open("BishopWorkPanel", {EBishopState::Create, int64_t{0}, 102, 100}); };
    open();
    const std::string next = Read("BishopWorkPanel/F_Hero[1]");
    // The answer is held back by 2 seconds and so arrives while the second window is open. The
    // name read from row 1 must then have moved up to row 0.
    Play({"server delay 2", "press BishopWorkPanel/F_SafariBtn", "close BishopWorkPanel"});
    open();
    Play({"step 3"});
    EXPECT_EQ(Read("BishopWorkPanel/F_Hero[0]"), next);
}

TEST_F(BishopsTest, AnotherLordsTempleIsSlanderedAndHisBishopDrivenAway)
{
    Guest& other = driver.Other("王安");
    driver.Server().realm.Do([&] { Server::Enrich(other.Player(), 25); });
    const int64_t his = other.Take<W2C_InformBishopData>().back().data->id;
    EXPECT_NE(other.Ask(C2F_BuildTemple{.x = 103, .y = 103, .bId = his}).error, 0) << "not on his land";
    ASSERT_EQ(other.Ask(C2F_BuildTemple{.x = 108, .y = 100, .bId = his}).error, 0);
    Play({"skip 0.2"});
    const int64_t temple = other.Take<W2C_InformTempleDatas>().back().datas.back().templeId;
    // Doubled braces are how fmt writes single ones: for temple 5 the order reads {"templeId":5}.
    Play({fmt::format(R"(other 王安 C2F_ConsecrateTemple {{"templeId":{}}})", temple), "tapworld 108 100",
          "expect ShowFunItemPanel/F_TroopsItem[0] (王安)", "press ShowFunItemPanel/F_TroopsItem[0]",
          "press BishopWorldInfoPanel/F_SafariBtn"});
    SendBishop();
    EXPECT_EQ(EBishopState{other.Take<W2C_InformBishopData>().back().data->state}, EBishopState::None) << "at home";
    EXPECT_TRUE(other.Take<G2C_SendShowTips>().back().content.starts_with("{0}的主教把{1}驱赶回城了。"));

    // On another lord's temple the first button slanders; on his own, as in the first test, it
    // consecrates.
    Play({"tapworld 108 100 0.45 0", "press TempleInfoPanel/F_TypeBtn[0]"});
    SendBishop();
    EXPECT_EQ(other.Take<W2C_InformTempleDatas>().back().datas.back().curCivilization, 120 - 30);
    EXPECT_TRUE(other.Take<G2C_SendShowTips>().back().content.starts_with("{0}的主教诋毁了你的庙宇"));
}

TEST_F(BishopsTest, OfferingsWinLandUntilTheQuestionSaysThatTheyCannot)
{
    const int32_t land = city.mUserData.territory;
    Play({"open BishopBuildinsInfoPanel 11"});
    for (int offering = 0; offering < 3; ++offering)
    {
        Play({"press BishopBuildinsInfoPanel/F_MainTypeBtn[0]"});
        EXPECT_EQ(Read("SecondTimeConfirmPanel/F_DescText").find("弘法"), std::string::npos);
        Confirm();
    }
    EXPECT_GT(city.mUserData.territory, land);
    // The fourth question is read but not confirmed: it is the first that has to mention the word
    // which the three before it lacked.
    Play({"press BishopBuildinsInfoPanel/F_MainTypeBtn[0]"});
    EXPECT_NE(Read("SecondTimeConfirmPanel/F_DescText").find("弘法"), std::string::npos);
}

TEST_F(BishopsTest, OneLearnsAndOneIsDismissed)
{
    const size_t temples = city.mTempleInfoList.size();
    Play({"open TempleInfoPanel false 404L 5 5", "close TempleInfoPanel", "open BishopSettingPanel 404L"});
    EXPECT_EQ(city.mTempleInfoList.size(), temples) << "an unknown temple isn't added";

    // 99 points are typed, but he has 6 to give, so 6 are added.
    Play({"press BishopSettingPanel/F_UnionListObj[1]/S_Button",
          "type BishopInfoPanel/F_AddPointNumber[0]/S_InputField 99", "press BishopInfoPanel/F_AddButton"});
    EXPECT_EQ(city.mBishopDBInfoList[1]->addStrength, 6) << "all that he has";
    Play({"press BishopInfoPanel/F_MainTypeBtn[1]", "press TempBagShopPanel/F_ItemObj[0]",
          "press UseItemNumblePanel/F_YesBtn"});
    EXPECT_GT(city.mBishopDBInfoList[1]->lv, 1);

    Play({"press BishopInfoPanel/F_MainTypeBtn[4]"});
    Confirm();
    EXPECT_TRUE(IsShown("BishopSettingPanel/F_UnionListObj[0]"));
    EXPECT_FALSE(IsShown("BishopSettingPanel/F_UnionListObj[1]"));

    // The other bishop is sent out on a job first, so that his figure is on the map when the
    // dismissal arrives and has to be removed with him.
    const int64_t id = city.mBishopDBInfoList[0]->id;
    Play({"close BishopSettingPanel", "tapworld 103 101", "press LandInfoPanel/F_TypeBtn[3]",
          "press BishopWorkPanel/F_SafariBtn", "step 1"});
    EXPECT_TRUE(ZRInput::Instance().GetRole(id));
    ZCommonFunction::Send(C2F_DismissalBishop{.mid = id});
    Play({"step 1.5"});
    EXPECT_FALSE(ZRInput::Instance().GetRole(id)) << "he is gone from the map, too";
}
