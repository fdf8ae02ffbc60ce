/*
 * Drives the game's client against its server as a player would, with taps, button presses and
 * steps of time, to test what lies beyond the own city: the facilities outside it, the players of
 * other cities, visits to another lord's city, and the signs that follow an object on the map. A
 * panel or a scene needs its steps before it can be checked, so the order of presses and waits
 * matters throughout.
 */
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/scene/CityObject.h"
#include "city/scene/UIFollow.h"
#include "city/view/SceneEventListener.h"
#include "common/ServerTime.h"
#include "engine/drawing/Camera.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/Platform.h"
#include "engine/scene/Collider.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/ZCMainCanvas.h"
#include "records/saves/Map.h"
#include "save/archives/CosManager.h"
#include "server/rules/city/Defences.h"
#include "tests/LogLines.h"
#include "tests/world/WorldFixture.h"

#include <gmock/gmock.h>

class OutsideTest : public WorldFixture
{
};

TEST_F(OutsideTest, ProvisionsGoFromOneFacilityToAnother)
{
    auto& facilities = Server::FacilitiesOf(driver.Player());
    driver.Server().realm.Do([&] { Server::FacilitiesOf(driver.Player())[0].food = 15'000; });
    PlayerManager::MoveToScene(GP_Suburb);
    driver.Step(3);
    // Works out the pixel at each call, since it depends on where the camera stands. The point
    // lies 0.2 above the object's origin.
    const auto pixelOf = [this](size_t index)
    {
        return Camera::Main()->WorldToScreen(city.MapFacilityList[index]->go->Object().WorldPosition() +
                                             Vector3{0, 0.2f, 0});
    };

    // A press held for 0.3 seconds must not count as a tap. The half second after it gives the
    // panel time to appear if it wrongly did.
    Input::Press(0, pixelOf(0));
    driver.Step(0.3f);
    Input::Release(0);
    driver.Step(0.5f);
    EXPECT_FALSE(IsShown("CityOutFacilityPanel")) << "held too long";
    driver.Tap(pixelOf(0));
    Play({"step 0.3", "press CityOutFacilityPanel/F_TransportButton",
          "press TransportSettingPanel/F_NaiJiuGengWeiButton", "press BarToolPanel/F_YesBtn",
          "press TransportSettingPanel/F_BeginBtn"});
    // With the transport begun, a tap on a facility chooses where the load goes and no longer
    // opens its panel. Of the 15,000, 10,000 leave the first facility and arrive in the second.
    driver.Tap(pixelOf(1));
    Play({"step 0.3", "press SecondTimeConfirmPanel/F_ConButton"});
    EXPECT_EQ(facilities[0].food, 5'000);
    EXPECT_EQ(facilities[1].food, 10'000);
    EXPECT_FALSE(city.mTransportItem);
}

TEST_F(OutsideTest, ThePlayersOfTheCityCanBeWrittenTo)
{
    Play({"open CityMapInfoPanel 101", "press CityMapInfoPanel/F_PlayersButton"});
    const std::string name = Read("CityPlayerListPanel/F_ScrollView[1]/S_NameText");
    // The row shows only a name, so the lord behind it is looked up in the server's realm to get
    // the id that AddFriend needs.
    const Server::Player* lord = driver.Server().realm.FindByName(name);
    ASSERT_TRUE(lord) << name;
    EXPECT_TRUE(IsShown("CityPlayerListPanel/F_ScrollView[1]/S_AttackButton"));
    city.AddFriend({.uid = lord->id});
    // The list must be closed and opened again to take note of the new friend. His row then lets
    // him be written to but no longer attacked.
    Play({"close CityPlayerListPanel", "press CityMapInfoPanel/F_PlayersButton",
          "press CityPlayerListPanel/F_ScrollView[1]/S_MailButton"});
    EXPECT_TRUE(IsShown("SendMessagePanel"));
    EXPECT_FALSE(IsShown("CityPlayerListPanel/F_ScrollView[1]/S_AttackButton")) << "the list is the one from before";
}

TEST(VisitTest, AnotherLordsCityIsLookedAtAndTheOwnStaysAsItWas)
{
    Driver driver;
    driver.EnterCity();
    const auto builds = [] { return BuildGridManager::Instance().mQuadTree->GetBuildDatas().mBuildDatas.size(); };
    // The visit loads the other city into the same grid, so the number of buildings tells whose
    // city is there: more than this during the visit, and exactly this once back.
    const size_t own = builds();
    for (const char* line : {"open ArchivePanel", "press ArchivePanel/Local/S_SaveButton", "close ArchivePanel",
                             "press MainUIPanel/Visit/S_Button", "wait PlayerCityPanel", "step 3",
                             "expect PlayerCityPanel/F_Name 柳青川 Lv:5"})
        DriverCommands::Run(driver, line);
    EXPECT_GT(builds(), own);
    driver.Press("PlayerCityPanel/F_BackBtn");
    driver.Step(3);
    EXPECT_EQ(ZLoadSceneManager::Instance().mCurGameProgress, GP_City);
    EXPECT_EQ(builds(), own);

    LogLines log;
    // A lord with nothing stored in the cloud. The log must say that he hasn't saved his city
    // there yet.
    constexpr int64_t newcomer = 10'099;
    PlayerManager::Send("PayAVisitPlayerEvent", {newcomer});
    driver.Step(4);
    EXPECT_THAT(log.Take(), testing::HasSubstr("这位城主还没有把城市存到云端"));
    // Puts a file that is no city in the place of lord 9003's buildings. The visit must end with a
    // message that his city can't be read.
    const std::filesystem::path half = Platform::Get().writableFolder / "half";
    Files::Write(half, "half");
    CosManager::Instance().CosUpload({.key = "sys/9003/BuildsFile.map"}, half);
    driver.Step(1);
    PlayerManager::Send("PayAVisitPlayerEvent", {int64_t{9003}});
    driver.Step(4);
    EXPECT_THAT(log.Take(), testing::HasSubstr("这位城主存在云端的城市无法读取"));
    // From here the services give no answer, so both visits below stay open until patience runs
    // out.
    Settings::Set("platform.services=silent");
    PlayerManager::Send("PayAVisitPlayerEvent", {newcomer});
    driver.Step(4);
    PlayerManager::Send("PayAVisitPlayerEvent", {int64_t{9003}});
    // The first visit began 4 seconds before the second, so by now it is patience + 2 old and
    // would have reported its failure if it still counted. The second is at patience - 2 and has
    // no reason to complain yet.
    driver.Step(CloudStore::patience - 2);
    EXPECT_THAT(log.Take(), testing::Not(testing::HasSubstr("找不到领取数据"))) << "only the last one is waited for";
    Settings::Set("platform.services=succeed");
    // A file from an earlier visit lies where visited cities are kept, and it must not keep the
    // next visit from opening.
    Files::Write(GridDataHandler::MatDataPathBuildFile() / "Player/WayFile.map", "left of an earlier visit");
    PlayerManager::Send("PayAVisitPlayerEvent", {CityManage::Instance().mUserData.uid});
    driver.WaitFor("PlayerCityPanel"); // whoever saves his city shows it, without paying for an archive
}

TEST(FollowersTest, SignsStayOverTheirObjectWhileTheyCountAndAListenerHearsTaps)
{
    Driver driver;
    driver.EnterCity();
    const int64_t now = ZCommonFunction::GetNetworkTime();
    DataTileInfo works;
    // The work began 3 seconds ago and ends in 3. Its grid point has the id 5, the same as the
    // site's below, which ties the two together.
    works.mTileInfos.push_back({std::make_shared<GridPoint>(GridPoint{.id = 5}), now - 3, now + 3, 2});
    CityObject& site = SceneObject::Create("Site").Add<CityObject>();
    site.id = 5;
    // Right under the camera, so that the tap further down hits a spot on the screen.
    site.Object().SetPosition({Camera::Main()->Object().WorldPosition().Flat(), 0});
    site.ShowEventEffect(works);
    // The bar has just been added, so it is the layer's last child. The handle turns false once
    // the object is gone, which the checks below rely on.
    const Handle<SceneObject> bar = ZCMainCanvas::Instance().GetLayer(LT_Down_0)->Children().back();
    const float x = bar->Position().x;
    site.Object().SetPosition(site.Object().Position() + Vector3{1, 0, 0});
    driver.Step(0.1f);
    EXPECT_GT(bar->Position().x, x);

    int taps = 0;
    // The listener hears a tap only through a collider, so the site gets one before it is tapped.
    site.Object().Add<BoxCollider>().size = {1, 1};
    SceneEventListener::Get(site.Object()).On("OnClick", &site, [&](SceneObject&, const Arg&) { ++taps; });
    driver.Tap(Camera::Main()->WorldToScreen(site.Object().WorldPosition()));
    EXPECT_EQ(taps, 1);
    // Four seconds outlast the 3 that the work had left, so its bar must have gone.
    driver.Step(4);
    EXPECT_FALSE(bar);

    // The test keeps a share in the yield that it hands over. Setting its state to 0 afterwards
    // reaches the icon without another call, and the icon removes itself at the next step.
    const auto yield = std::make_shared<UIHarvestIcon::Yield>(UIHarvestIcon::Yield{.buildId = 15001, .state = 1});
    site.CreateHarvestIcon(yield);
    const Handle<SceneObject> icon = ZCMainCanvas::Instance().GetLayer(LT_Down_0)->Children().back();
    driver.Step(1);
    EXPECT_TRUE(icon);
    yield->state = 0;
    driver.Step(0.1f);
    EXPECT_FALSE(icon) << "it has been taken";
}
