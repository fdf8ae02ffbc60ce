/*
 * Walks through the lord's own windows by pressing their buttons and checks the messages he is
 * told, the records that change and the requests that leave for the server. The fixture is Town
 * itself under another name, so its helpers for pressing, paying and reading are shared with other
 * tests. Several tests change the profile on the server, or delay, refuse or stop its answers, to
 * see that the client follows the server's word. Calling TakeRequests before a press clears what
 * was sent earlier, so that the later count covers that press alone.
 */
#include "city/grid/BuildGridManager.h"
#include "common/Requests.h"
#include "engine/controls/ZCDropdown.h"
#include "engine/controls/ZCToggle.h"
#include "net/ErrorCode.h"
#include "protocol/C2F_AddTalentPoint.h"
#include "protocol/C2F_SettingSLGTitle.h"
#include "protocol/C2G_ChangeUserData.h"
#include "save/Research.h"
#include "tests/halls/Town.h"

// The lord's own windows, reached from the main screen.

using LordWindowsTest = Town;

TEST_F(LordWindowsTest, OnlyAStaleRecordOfThisMapIsDropped)
{
    const auto house = FullHut({-4, 2});
    house->isNeedPharmacy = house->isHaveWay = false;
    // The record outlives its place on the grid, so both troubles below point to a house that
    // isn't there.
    BuildGridManager::Instance().Remeove(house->id);
    // The pass with 0 deletes the record, so the one that must keep it has to run before.
    for (const int64_t city : {7, 0})
    {
        house->barracksId = city;
        Press("MainUIPanel", {"F_PlyerButton"});
        Press("CityInfoPanel", {"F_GovernItem[3]/S_Button"});
        EXPECT_TRUE(IsTold("1749")) << "of a missing road, too";
        Press("CityInfoPanel", {"F_GovernItem[0]/S_Button"});
        EXPECT_EQ(Owned().GetBuilding(house->id) != nullptr, city != 0);
    }
}

TEST_F(LordWindowsTest, ATroubleLeadsToTheFirstBuildingThatStandsHere)
{
    for (const int32_t i : {-4, -6})
    {
        const auto house = FullHut({i, 2});
        house->isNeedPharmacy = false;
        // The hut at -4 belongs to map 7 and the one at -6 to this map. The search meets the
        // foreign one first and has to pass over it instead of giving up with message 1749.
        house->barracksId = i == -4 ? 7 : 0;
    }
    Press("MainUIPanel", {"F_PlyerButton"});
    Press("CityInfoPanel", {"F_GovernItem[0]/S_Button"});
    EXPECT_FALSE(IsTold("1749"));
    EXPECT_FALSE(IsShown("CityInfoPanel"));
}

TEST_F(LordWindowsTest, APortraitIsPaidForOnceAndARefusedOneIsTakenBack)
{
    Press("MainUIPanel", {"F_PlyerButton"});
    const int32_t crystals = Holdings::Of(CrystalItem);
    // The second round chooses the portrait he already wears, so 500 crystals are paid once and
    // not 1000.
    for (int twice = 0; twice < 2; ++twice)
    {
        Press("CityInfoPanel", {"F_HeadButton"});
        Press("ChangeHeadIconPanel", {"F_SkillItemObj[2]/S_LvButton"});
        driver.Step(0.3f);
    }
    EXPECT_EQ(Holdings::Of(CrystalItem), crystals - 500);
    driver.Server().Refuse(C2G_ChangeUserData::Type, ErrorCode::ERR_MyErrorCode, "no");
    Press("CityInfoPanel", {"F_HeadButton"});
    Press("ChangeHeadIconPanel", {"F_SkillItemObj[8]/S_LvButton"});
    // Portraits count from 1 and rows from 0: row 2 gave portrait 3, and the refused choice of row
    // 8 has to fall back to it.
    EXPECT_EQ(City().mUserData.headicon, 3);
}

TEST_F(LordWindowsTest, WhoPressesAgainBeforeTheAnswerIsAskedToWait)
{
    EXPECT_FALSE(IsShown("MainUIPanel/F_GuaJiButton/RedDot"));
    driver.SkipHours(1);
    driver.Step(1);
    EXPECT_TRUE(IsShown("MainUIPanel/F_GuaJiButton/RedDot"));
    // No answer arrives during the presses that follow, so what was asked stays open.
    driver.Server().SetDelay(10);
    for (const bool isFirst : {true, false})
    {
        Press("MainUIPanel", {"F_GuaJiButton"}); // the window asks, too
        EXPECT_FALSE(IsTold("1901"));
        // Closes the window after the first round; the second leaves it open for the button
        // pressed below. Opening it again while its first question is unanswered must not bring
        // the message to wait.
        if (isFirst) driver.Press(Key::Escape);
    }
    // Drops the requests the window made by itself, so that the count below belongs to the two
    // presses of the button.
    driver.TakeRequests();
    Press("GuaJiAwardPanel", {"F_OkBtn", "F_OkBtn"});
    EXPECT_TRUE(IsTold("1901"));
    EXPECT_EQ(CountOf(driver.TakeRequests(), "C2F_GetGuaJiAward"), 1);
}

TEST_F(LordWindowsTest, AStudyThatOnceHadMoreLevelsIsAtItsLast)
{
    constexpr int32_t thrift = 203;
    // Puts a level into the save that lies beyond the last one this study has. The window must
    // then describe the last level instead of looking past the end.
    RoleManager::Instance().mDataResearchSkills.Get(thrift).layer = 7;
    Press("MainUIPanel", {"F_LDContent/ZLImage2/S_Button"});
    Press("TechnologyPanel", {"F_SkillItem[14]/S_Icon"});
    EXPECT_THAT(Read("SkillUpLevelPanel/F_CurrDesText"), testing::HasSubstr("60%"));
}

TEST_F(LordWindowsTest, SkillsAreLearntInTheirOrder)
{
    constexpr int32_t seeds = 101;
    const auto study = [&](int32_t place)
    {
        Press("TechnologyPanel", {fmt::format("F_SkillItem[{}]/S_Icon", place)});
        Press("SkillUpLevelPanel", {"F_LvButton"});
    };
    Press("MainUIPanel", {"F_LDContent/ZLImage2/S_Button"});
    // Place 7 depends on the study at place 6, which the message names together with the level it
    // needs.
    study(7);
    EXPECT_TRUE(IsTold("1517", {"良种", 2}));
    Close("SkillUpLevelPanel");

    driver.Server().Stop();
    driver.Step(0.1f);
    study(6);
    EXPECT_TRUE(IsTold("无网络"));
    EXPECT_TRUE(RoleManager::Instance().mDataResearchSkills->mTimerDict.empty()) << "nobody has taken the gold";
    driver.Server().Start();
    // Gives the line time to come back. The study's window is still open from the failed try, so
    // its button is pressed without choosing the study again.
    driver.Step(10);
    Press("SkillUpLevelPanel", {"F_LvButton"});
    driver.SkipHours(1);
    driver.Step(1.1f);
    EXPECT_TRUE(IsTold("{0}已研究好，到书院点完成。", {"良种"}));
    Close("TechnologyPanel");
    Press("MainUIPanel", {"F_TaskingItem[0]/S_UpButton"}); // among the studies that are under way
    Press("TechnologyPanel", {"F_TimeItem[0]/S_SpeedButton"});
    EXPECT_EQ(RoleManager::Instance().GetTechnologyValue(seeds), 5);
    EXPECT_FALSE(IsShown("MainUIPanel/F_TaskingItem[0]"));

    const int32_t crystals = Holdings::Of(CrystalItem);
    study(6);
    Press("TechnologyPanel", {"F_TimeItem[0]/S_SpeedButton"});
    Pay();
    // Paying ends the waiting but doesn't complete the study; a second press of the same button
    // does.
    Press("TechnologyPanel", {"F_TimeItem[0]/S_SpeedButton"});
    EXPECT_EQ(RoleManager::Instance().GetTechnologyValue(seeds), 10);
    // The first level waited out its hour and cost no crystals. This one costs 1200 / 50 = 24.
    EXPECT_EQ(Holdings::Of(CrystalItem), crystals - 1200 / 50);
}

TEST_F(LordWindowsTest, TheNextEraComesOnceItsConditionsAreMet)
{
    ChangeProfile([](auto& lord) { lord.eraId = 2; });
    // One short of the 49 that the next era asks for, which pins the limit from both sides.
    ChangeProfile([](auto& lord) { lord.territory = 48; });
    City().mUserData.eraId = 2;
    Press("MainUIPanel", {"F_ShiDaiButton"});
    Press("EraEvolutionPanel", {"F_AdvanceButton"});
    EXPECT_TRUE(IsTold("演进条件不足。"));

    ChangeProfile([](auto& lord) { lord.territory = 49; });
    Press("EraEvolutionPanel", {"F_AdvanceButton"});
    EXPECT_EQ(City().mUserData.eraId, 3);
    EXPECT_THROW(driver.Press("EraEvolutionPanel/F_AdvanceButton"), std::invalid_argument) << "it is switched off";
}

TEST_F(LordWindowsTest, ABoughtTalentPointLetsHimLearnOneMore)
{
    constexpr int32_t recruit = 0; // merit, which brings one point
    ChangeProfile([](auto& lord) { lord.exploit = recruit; });
    driver.Open("CityTalentPanel");
    const auto learn = [&](int32_t page)
    {
        Press("CityTalentPanel", {fmt::format("F_BtnType[{}]", page), "F_SkillItem[0]", "F_XieXiButton"});
        // A refused talent brings a message and no question, so there is nothing to confirm then.
        if (IsShown("SecondTimeConfirmPanel")) Confirm();
    };
    learn(0);
    learn(1);
    EXPECT_TRUE(IsTold("剩余天赋值不足"));
    ZCommonFunction::Send(C2F_AddTalentPoint{});
    driver.Step(0.5f);
    learn(1);
    // Page 0 begins with talent 101 and page 1 with 201. The parentheses around the vector keep
    // the macro from splitting its arguments at the comma.
    EXPECT_EQ(City().TalentList, (std::vector{101, 201}));

    // This much merit brings points enough for every talent, so buying another must be turned down
    // without taking coupons.
    ChangeProfile([](auto& lord) { lord.exploit = 150'000; });
    const int32_t coupons = City().mUserData.ava;
    ZCommonFunction::Send(C2F_AddTalentPoint{});
    driver.Step(0.5f);
    EXPECT_TRUE(IsTold("天赋点已够学会所有天赋"));
    EXPECT_EQ(City().mUserData.ava, coupons);
}

TEST_F(LordWindowsTest, ATalentIsLearntAndForgottenAndATitleIsChosen)
{
    Press("MainUIPanel", {"F_ZlButton", "F_ZLContent/ZLImage9/S_Button"});
    Press("CityTalentPanel", {"F_SkillItem[1]", "F_XieXiButton"});
    EXPECT_TRUE(IsTold("要先学会武勇·初。"));
    Press("CityTalentPanel", {"F_SkillItem[0]", "F_XieXiButton"});
    Confirm();
    EXPECT_EQ(City().TalentList, std::vector{101});
    Press("CityTalentPanel", {"F_YiWangButton"});
    Press("TempBagShopPanel", {"F_ItemObj[0]", "F_YesButton"});
    EXPECT_TRUE(City().TalentList.empty());
    Close("CityTalentPanel");

    Press("MainUIPanel", {"F_ZLContent/ZLImage11/S_Button"});
    // Empties the list of requests, so that the count below starts with the choice of the title.
    driver.TakeRequests();
    // Setting the value counts as the player's choice and sends a request. The answer sets the
    // dropdown again, which must not send a second one.
    WindowControls::Find("CityRoleInfoPanel/F_OwnTitle").Get<ZCDropdown>()->SetValue(2);
    driver.Step(0.5f);
    EXPECT_EQ(City().mInformSLGTitleList.ownTitleId, 2);
    EXPECT_EQ(CountOf(driver.TakeRequests(), "C2F_SettingSLGTitle"), 1) << "drawing the answer sends nothing";

    driver.Server().Refuse(C2F_SettingSLGTitle::Type, ErrorCode::ERR_MyErrorCode, "no");
    const auto& shows = *WindowControls::Find("CityRoleInfoPanel/F_AutoToggle").Get<ZCToggle>();
    const bool wasOn = shows.IsOn();
    Press("CityRoleInfoPanel", {"F_AutoToggle"});
    EXPECT_EQ(shows.IsOn(), wasOn) << "as the server has it";
}
