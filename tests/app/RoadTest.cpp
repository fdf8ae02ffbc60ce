#include "app/Driver.h"
#include "app/WindowControls.h"
#include "engine/Scene.h"
#include "login/StartLogin.h"
#include "records/online/CityManage.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::HasSubstr;
using testing::Not;

/// From the program's start into the city.
class RoadTest : public testing::Test
{
protected:
    RoadTest()
    {
        driver.Begin();
        EXPECT_TRUE(WindowControls::IsShown("ZLoadingPlane/F_HiddlePlane"));
    }
    static std::string Read(std::string_view control) { return WindowControls::Read(WindowControls::Find(control)); }
    void ExpectCity()
    {
        EXPECT_EQ(Scene::Active().Name(), "City");
        EXPECT_FALSE(WindowControls::IsShown("LoadLoginPanel"));
        EXPECT_TRUE(WindowControls::IsShown("MainUIPanel"));
    }

    Driver driver;
};

TEST_F(RoadTest, ANewPlayerAndHisReturn)
{
    driver.EnterCity();
    ExpectCity();
    EXPECT_TRUE(StartLogin::isStartGame);
    EXPECT_THAT(driver.TakeRequests(), Contains(HasSubstr("C2F_CreateRole")));
    EXPECT_EQ(CityManage::Instance().mUserData.userName, "沈括");

    driver.Restart();
    driver.EnterCity();
    ExpectCity();
    EXPECT_FALSE(StartLogin::isStartGame);
    EXPECT_THAT(driver.TakeRequests(), Not(Contains(HasSubstr("C2F_CreateRole"))));
}

TEST_F(RoadTest, TheServerIsGoneDuringTheLogin)
{
    driver.WaitFor("LoadLoginPanel/F_SeverStartButton");
    driver.Server().Stop();
    driver.Press("LoadLoginPanel/F_SeverStartButton");
    driver.WaitFor("WaiPayPanel");
    driver.Server().Start();
    driver.WaitFor("LoadLoginPanel/F_LoginBtn");
    EXPECT_FALSE(WindowControls::IsShown("WaiPayPanel"));
    driver.EnterCity();
    ExpectCity();
}

TEST_F(RoadTest, AnotherAccountIsAnotherPlayer)
{
    driver.EnterCity();
    const int64_t first = CityManage::Instance().mUserData.uid;
    driver.Restart();
    driver.WaitFor("LoadLoginPanel/F_SeverStartButton");
    driver.Press("LoadLoginPanel/F_SeverStartButton");
    driver.WaitFor("LoadLoginPanel/F_RoleInfo");

    driver.Press("LoadLoginPanel/F_NewAccButton");
    driver.WaitFor("AccountListPanel/F_MItem[0]/S_Button");
    EXPECT_THAT(Read("AccountListPanel/F_MItem[0]/S_Name"), HasSubstr("沈括"));
    driver.Press("AccountListPanel/F_MItem[1]/S_NewButton");
    driver.Press("SecondTimeConfirmPanel/F_ConButton");
    driver.WaitFor("LoadLoginPanel/F_SecletCamp");
    EXPECT_NE(CityManage::Instance().mUserData.uid, first);
}
