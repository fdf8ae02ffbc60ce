/*
 * Plays commands until a control can't do its work, taps it and expects a tip that says why. The
 * second test covers the opposite edge, where a tap that just reaches the maximum must stay
 * silent. Tips linger for a while, so both tests wait for old ones to go before they rely on what
 * NormalTips shows.
 */
#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "app/WindowControls.h"

#include <gmock/gmock.h>

/// What is off, or has nothing to do at the moment, answers a press.
TEST(RefusalTest, APressSaysWhyNothingHappens)
{
    // steps are command lines for DriverCommands, run in order before the tap. tip may be just a
    // part of the expected text, as it is matched as a substring.
    struct Case
    {
        std::vector<const char*> steps;
        const char *control, *tip;
    };
    // All rows share one driver and one game, so what a row does to heroes or the world is still
    // there for the rows after it. Moving or inserting a row can change what later ones find.
    const Case cases[] = {
        {{"open SlgEventInfoPanel"}, "SlgEventInfoPanel/F_AllBtn", "没有内容"},
        {{"open SlgMailPanel"}, "SlgMailPanel/F_AllBtn", "没有邮件"},
        {{"world 100 100", "press MainUIPanel/F_RoleOpenButton", "press MainUIPanel/F_HeroTypeBtnObj[1]",
          "press MainUIPanel/F_RoleItem[0]/S_Button"},
         "BtnHintPanel/F_ItemBtnType[3]/S_Button",
         "停在城外的英雄才能回城。"},
        {{"tapworld 103 101", "press LandInfoPanel/F_TypeBtn[0]", "press MarchPanel/F_SafariBtn", "step 2",
          "press MainUIPanel/F_HeroTypeBtnObj[1]", "press MainUIPanel/F_RoleItem[0]/S_Button",
          "press BtnHintPanel/F_ItemBtnType[4]/S_Button"},
         "AssignedSoldierPanel/F_TroopsItem[0]",
         "英雄不在城中，补充士兵需要调兵令。"},
        {{"press MainUIPanel/F_HeroTypeBtnObj[1]", "press MainUIPanel/F_RoleItem[1]/S_Button",
          "press BtnHintPanel/F_ItemBtnType[5]/S_Button", "step 1", "press MainUIPanel/F_RoleItem[1]/S_Button",
          "press BtnHintPanel/F_ItemBtnType[4]/S_Button"},
         "AssignedSoldierPanel/F_TroopsItem[0]",
         "他在驻防。"},
        {{"open CityInfoPanel"}, "CityInfoPanel/F_GovernItem[0]/S_Button", "城中没有疫病。"},
        {{"open EquipResolvePanel"}, "EquipResolvePanel/F_CuiHoButton2", "没有正在分解的物品。"},
        {{"open HeroAttInfoPanel"}, "HeroAttInfoPanel/F_WirteAttInfoObj/F_Clear", "请先分配属性点。"},
        {{"open WarBeastChallengePanel"}, "WarBeastChallengePanel/F_ExtImageMon[1]/S_Image", "先打赢"},
        {{"open EraEvolutionPanel", "press EraEvolutionPanel/F_EraBtnType[0]"},
         "EraEvolutionPanel/F_AdvanceButton",
         "已经进入这个时代。"},
        {{"open CityTalentPanel"}, "CityTalentPanel/F_XieXiButton", "请先选择天赋。"},
        {{"open NestBossPanel 51", "press NestBossPanel/F_MarchButton", "press MarchPanel/F_SafariBtn", "step 1",
          "skip 12", "open NestBossPanel 51", "press NestBossPanel/F_CreateButton",
          "press MestBossRoomPasswordPanel/F_OkBtn", "step 1", "press NestBossPanel/F_RoomListObj[0]/S_Button",
          "wait CombatInfoPanel", "close CombatInfoPanel", "step 5"},
         "NestBossPanel/F_RoomListObj[0]/S_Button",
         "战斗已经开始"},
    };
    Driver driver;
    for (const char* step : {"enter", "rich", "step 3"}) DriverCommands::Run(driver, step);
    for (const auto& [steps, control, tip] : cases)
    {
        for (const char* step : steps) DriverCommands::Run(driver, step);
        driver.Step(1);
        // Taps the place where the control can be reached, as a player would, so the answer comes
        // from the control even though it is off.
        driver.Tap(driver.Reach(WindowControls::Find(control)));
        driver.Step(0.2f);
        EXPECT_THAT(WindowControls::Read("NormalTips/F_Item[0]/S_Text"), testing::HasSubstr(tip)) << control;
        // The next row reads F_Item[0] again and would otherwise find this tip there.
        driver.Step(5); // until the tip has gone
        // Takes the window's name from the part before the slash: SlgMailPanel/F_AllBtn gives
        // SlgMailPanel. Every control in the table therefore needs a slash in its path.
        DriverCommands::Run(driver, "close " + std::string(control, std::string_view(control).find('/')));
    }
}

TEST(RefusalTest, APressThatReachesTheEndIsNoneTooMany)
{
    Driver driver;
    for (const char* step : {"enter", "rich 25", "open BuildingBarracksPanel 2",
                             "press BuildingBarracksPanel/F_SoldierItem[0]/S_ZaoButton"})
        DriverCommands::Run(driver, step);
    driver.Step(5); // until the tips have gone
    const SceneObject& most = WindowControls::Find("TrainSoldiersPanel/Most");
    // The first tap goes to the maximum and must show no tip. The second finds nothing left to
    // add, so that one has to be answered.
    for (const bool isAtEnd : {false, true})
    {
        driver.Tap(driver.Reach(most));
        driver.Step(0.2f);
        EXPECT_EQ(WindowControls::IsShown("NormalTips"), isAtEnd);
    }
}
