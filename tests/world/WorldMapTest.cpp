/*
 * Plays the world map through the driver with fingers, buttons and messages pushed as if the
 * server had sent them, then looks at the camera, the tiles, the sites and the walking roles. The
 * base fixture has already entered the world at 100 100, so its tests start there. Most effects
 * need steps of the driver before they can be seen. TakeRequests and the log hand over what has
 * gathered, so a test empties them first when it wants to see what comes later.
 */
#include "common/Texts.h"
#include "config/tables/LanguageTables.h"
#include "config/tables/UnitTables.h"
#include "engine/controls/Canvas.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/files/Files.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/SceneManager.h"
#include "tests/world/WorldFixture.h"
#include "world/roles/UnitManage.h"
#include "world/roles/ZRInput.h"
#include "world/scene/TouchInputController.h"
#include "world/scene/WorldTiles.h"

class WorldMapTest : public WorldFixture
{
protected:
    // Counts the tile objects that are switched on, which is what the player can see; SpriteCount
    // is used below to limit how many are made.
    static size_t ShownSprites()
    {
        return std::ranges::count_if(WorldTiles::Instance().Object().Children(), &SceneObject::IsActiveSelf);
    }
    void Push(const std::string& objects) { Play({"push F2C_InformWorldBuildins " + objects}); }
    /// The finger leaves the map while it moves, so that the map glides on.
    void Fling()
    {
        // The finger goes 240 pixels to the left in 0.12 seconds and is lifted without a rest, so
        // there is speed left for the glide.
        Input::Press(0, {700, 400});
        driver.Step(0.02f);
        for (int i = 1; i <= 6; ++i)
        {
            Input::Move(0, {700 - 40.0f * static_cast<float>(i), 400});
            driver.Step(0.02f);
        }
        Input::Release(0);
        driver.Step(0.05f);
    }
};

TEST(FirstLookTest, TheWorldIsShownWithItsLand)
{
    // Does without the fixture, which would already have gone to the world by command. The land is
    // checked as soon as the scene counts as entered, with no further step, so it must be there at
    // the first look.
    Driver driver;
    for (const char* line : {"enter", "press MainUIPanel/F_WorldButton"}) DriverCommands::Run(driver, line);
    while (!ZLoadSceneManager::Instance().isEnter) driver.Step(0.01f);
    EXPECT_GT(WorldTiles::Instance().SpriteCount(), 0u);
}

TEST_F(WorldMapTest, AGlideEndsWithAQuestionOrWhereThePlayerGoes)
{
    SceneObject& camera = Camera::Main()->Object();
    const auto place = [&camera] { return camera.WorldPosition().Flat(); };
    Fling();
    const Vector2 left = place();
    driver.Step(0.05f);
    EXPECT_GT(place().x, left.x);
    // Drops what was asked so far, so the request found below must have been sent once the new
    // touch stopped the glide.
    driver.TakeRequests();
    Input::Press(0, {700, 400});
    driver.Step(0.05f);
    EXPECT_THAT(driver.TakeRequests(), testing::Contains(testing::HasSubstr("C2F_InformWorldBuildins")));
    Input::Release(0);
    driver.Step(0.5f);
    EXPECT_FALSE(IsShown("LandInfoPanel")) << "a tap that stops it means nothing else";

    // The button is pressed while the map still glides. The exact cell a second later shows that
    // the rest of the glide doesn't carry the camera on from there.
    Fling();
    Play({"press MainUIPanel/F_HomeButton", "step 1"});
    EXPECT_EQ(place(), WorldManage::CellToWorld(100, 100));
}

TEST_F(WorldMapTest, FingersOnControlsLeaveTheMapAlone)
{
    SceneObject& camera = Camera::Main()->Object();
    const float size = camera.Get<Camera>()->size;
    Input::Press(0, {600, 400});
    driver.Step(0.1f);
    Input::Move(0, {500, 400});
    driver.Step(0.1f);
    // Finger 0 already drags the map when finger 1 lands on an input field. Were the two taken as
    // a pinch, the next move of finger 0 would change the camera's size.
    Input::Press(1, Canvas::AreaOnScreen(WindowControls::Find("MainUIPanel/F_XInputField")).Centre());
    driver.Step(0.1f);
    Input::Move(0, {300, 400});
    driver.Step(0.1f);
    EXPECT_EQ(camera.Get<Camera>()->size, size) << "a button pressed with another finger makes no pinch";
    Input::Release(0);
    Input::Release(1);
    Play({"step 1", "press MainUIPanel/F_HomeButton", "step 1"});

    driver.Touch("MainUIPanel/F_HomeButton");
    driver.Step(0.1f);
    // One more update by hand while the button is held: the press must stay off the map beyond the
    // first update, and the move that follows must not drag it.
    camera.Get<TouchInputController>()->UpdateInputCamera();
    Input::Move(0, {300, 300});
    driver.Step(0.1f);
    EXPECT_EQ(camera.WorldPosition().Flat(), WorldManage::CellToWorld(100, 100)) << "a press on one is no drag";
    driver.Release();
}

TEST_F(WorldMapTest, IsDraggedPinchedCrossedLeftAndEnteredAgain)
{
    Camera& camera = *Camera::Main();
    driver.TakeRequests();
    driver.Move({700, 400}, {400, 400});
    EXPECT_GT(camera.Object().WorldPosition().x, WorldManage::CellToWorld(102, 100).x);
    EXPECT_THAT(driver.TakeRequests(), testing::Contains(testing::HasSubstr("C2F_InformWorldBuildins")));

    const size_t sprites = WorldTiles::Instance().SpriteCount();
    // The camera jumps through 79 places from column 100 to 4000. Tiles must be used again on the
    // way, or their number would pass double what the first view needed.
    for (int32_t x = 100; x <= 4000; x += 50)
    {
        camera.Object().SetWorldPosition({WorldManage::CellToWorld(x, x / 2), -1000});
        driver.Step(0.02f);
    }
    EXPECT_GT(ShownSprites(), 0u);
    EXPECT_LT(WorldTiles::Instance().SpriteCount(), 2 * sprites);

    Input::Press(0, {600, 400});
    Input::Press(1, {700, 400});
    driver.Step(0.1f);
    // The fingers spread from 100 to 400 pixels apart, more than the camera can follow, so its
    // size stops at the limit of 3.
    Input::Move(1, {1000, 400});
    driver.Step(0.1f);
    Input::Release(0);
    Input::Release(1);
    driver.Step(0.1f);
    EXPECT_EQ(camera.size, 3) << "as near as it goes";

    // Emptied here, so that a line about reading the map, if found below, could only come from the
    // second entry.
    log.Take();
    PlayerManager::MoveToScene(GP_City);
    driver.Step(3);
    EXPECT_FALSE(WorldManage::FindInstance());
    Play({"world 100 100"});
    EXPECT_TRUE(city.GetMapCity(city.mUserData.uid)->go);
    EXPECT_THAT(log.Take(), testing::Not(testing::HasSubstr("后台读取地图的时间"))) << "it is read once";
}

TEST_F(WorldMapTest, AShortFileIsNoMapAndIsReadAgainAtTheNextEntry)
{
    const std::filesystem::path file = Files::Under(SceneManager::ZAssetbundlePath(), "MapData/Map/world.map");
    // Goes to the city and back, because the map is read on entering the world. Each change of
    // scene gets three seconds.
    const auto enterAgain = [this]
    {
        PlayerManager::MoveToScene(GP_City);
        driver.Step(3);
        PlayerManager::MoveToScene(GP_World);
        driver.Step(3);
    };
    Files::Write(file, std::string(50'000, '\x0A'));
    enterAgain();
    EXPECT_THAT(log.Take(), testing::HasSubstr("the world map is too short"));
    // A failed reading leaves neither the flag nor a single cell behind, so nothing is drawn from
    // half a map.
    EXPECT_FALSE(WorldManage::Instance().isreadmapfile || WorldManage::Instance().GetCellData(0, 0));
    EXPECT_EQ(ShownSprites(), 0u);

    // Without the short file the proper map is found again, and the earlier failure must not keep
    // it from being read.
    std::filesystem::remove(file);
    enterAgain();
    EXPECT_EQ(WorldManage::Instance().GetCellData(1000, 500).value().cityIcon, 1001);
}

TEST_F(WorldMapTest, APictureOfAPlaceAtTheEdgeOfTheScreenHasAllItsLand)
{
    const Rectangle view = Camera::Main()->View();
    // The place lies on the left edge of the view, so land may be needed that the screen doesn't
    // show. A pixel of plain black would mean that none was drawn there.
    const TexturePtr picture = WorldManage::Instance().Snapshot({view.x, view.Centre().y}, {60, 30});
    EXPECT_EQ(std::ranges::count(picture->Pixels(), 0xFF000000), 0) << "black where nothing is drawn";
}

TEST_F(WorldMapTest, TheTerritoryComesAndGoesWithoutDoublingCells)
{
    const size_t plain = ShownSprites();
    WorldTiles::Instance().SettingShowTerritory(true);
    // Each cell of the territory adds exactly one sprite to those of the land.
    EXPECT_EQ(ShownSprites(), plain + city.mUserData.territory);
    WorldTiles::Instance().SettingShowTerritory(false);
    // The nudge is too small to bring other cells into view but moves the camera, so sprites left
    // over or drawn twice would show in the count.
    Camera::Main()->Object().SetWorldPosition(Camera::Main()->Object().WorldPosition() + Vector3{0.001f, 0, 0});
    driver.Step(0.1f);
    EXPECT_EQ(ShownSprites(), plain);
}

TEST_F(WorldMapTest, CitiesShowTheirOwnPicturesAndWholeFlags)
{
    // Names that lead to another folder aren't followed: city 1 falls back to city_13 and the
    // temple to its own standard picture. City 2 has a flagId but no union and city 3 a union but
    // no flagId, and a flag needs both.
    Push(R"({"builds":[{"x":100,"y":100,"uid":1,"eraId":3,"cityShape":"../10","unionName":"a","flagId":1010},
                       {"x":102,"y":100,"uid":2,"cityShape":"10","flagId":1010},
                       {"x":98,"y":100,"uid":3,"unionName":"a","yiangsiId":1010,"weiZhangId":1020}],
             "templeList":[{"x":100,"y":104,"templeId":5,"nationId":2,"effectName":"/etc/passwd"}]})");
    const auto picture = [this](int64_t uid) { return city.GetMapCity(uid)->go->Get<SpriteRenderer>()->sprite; };
    const auto hasFlag = [this](int64_t uid) { return city.GetMapCity(uid)->go->Find("F_FlagRootObje")->IsActive(); };
    EXPECT_EQ(picture(1), Sprite::find("Texture/Tile/City/World/city_13"));
    EXPECT_NE(picture(2), Sprite::find("Texture/Tile/10")) << "the same name in another folder";
    EXPECT_EQ(WorldSites::PictureOf(*city.GetMapTemple(5)), "1_mapTile_MovieClip_z4");
    EXPECT_TRUE(hasFlag(1));
    EXPECT_FALSE(hasFlag(2)) << "without a union";
    EXPECT_FALSE(hasFlag(3)) << "without a pole";

    Play({"world 840 640"});
    EXPECT_FALSE(HasMark(1051, "F_FlagRootObje"));
    // The miracle is on the map from the start; its flag appears once a message gives it a flagId.
    Push(R"({"miracle":{"proId":1051,"flagId":1010}})");
    driver.Step(1);
    EXPECT_TRUE(HasMark(1051, "F_FlagRootObje"));
}

TEST_F(WorldMapTest, RolesWalkTheirPointsAndTakeABoatOnWater)
{
    Play({"world 14 300"});
    const Vector2 land = WorldManage::CellToWorld(20, 300), sea = WorldManage::CellToWorld(10, 300);
    // The doubled braces are how fmt writes single ones. Both figures start on the same land cell.
    Push(fmt::format(R"({{"heros":[{{"x":{0},"y":{1},"heroId":7,"proId":1,"state":1,"speedTime":0.05}}],
                          "bishopList":[{{"x":{0},"y":{1},"bishopId":8,"proId":101,"state":6}}]}})",
                     land.x, land.y));
    Role &hero = *ZRInput::Instance().GetRole(7), &bishop = *ZRInput::Instance().GetRole(8);
    EXPECT_EQ(bishop.Orientation(), 2);
    EXPECT_EQ(bishop.GetRoleAnimation().Playing(), RoleAnimation::Work);

    // Kept because the look changes to the boat's on water and must return to this one on land.
    const int32_t onFoot = hero.Appearance();
    int arrivals = 0;
    // The path has two points but the callback must run once, at the last. The first leg goes
    // straight up, hence orientation 0 at the start.
    hero.RunTo({land + Vector2{0, 1}, sea}, [&] { ++arrivals; });
    EXPECT_EQ(hero.Orientation(), 0);
    driver.Step(2.5f);
    EXPECT_EQ(arrivals, 1);
    EXPECT_EQ(hero.Data().cell, (Vector2Int{10, 300}));
    EXPECT_EQ(hero.Appearance(), 50117);

    hero.RunTo({land});
    driver.Step(2.5f);
    EXPECT_EQ(hero.Appearance(), onFoot);
    // The callback removes the role while it is just arriving, so the walk must bear the loss of
    // its own role. The hero reference is not to be used after this, though the record in
    // UnitManage stays.
    hero.RunTo({sea}, [] { ZRInput::Instance().Remove(7); });
    driver.Step(2.5f);
    EXPECT_FALSE(ZRInput::Instance().GetRole(7));
    EXPECT_TRUE(UnitManage::Instance().GetRoleEntity(7));
}

TEST_F(WorldMapTest, TheNamesOnItFollowTheLanguage)
{
    constexpr int32_t nest = 51;
    // Looks for the nest's sign anew each time and gives an empty text if it isn't on the map.
    const auto name = []
    {
        for (const SceneObject* site : WorldSites::Instance().Object().Children())
            if (site->Get<MapCityUnit>()->CityId == nest) return site->Find("F_Text")->Get<TextRenderer>()->Text();
        return std::string();
    };
    // With two languages in turn, at least one is a real change. The message after it is what
    // tells the map to write its names again.
    for (const LanguageType language : {LanguageType::English, LanguageType::SimplifiedChinese})
    {
        langAsset::SetLangAsset(language);
        PlayerManager::Send("SettingLanguage");
        driver.Step(0.1f);
        EXPECT_EQ(name(), ZCommonFunction::TranslationString(MonsterAsset::Instance().GetProperty(nest).name));
    }
}

TEST_F(WorldMapTest, NothingIsBuiltInTheOpenSea)
{
    // The numbers are places in the list of buttons on the land's panel. Each must both give the
    // tip and leave its window closed.
    for (const auto& [button, window] :
         {std::pair(1, "RelocationCityListPanel"), {2, "BishopWorkPanel"}, {4, "MarchPanel"}})
    {
        Play({"tapworld 10 300", fmt::format("press LandInfoPanel/F_TypeBtn[{}]", button)});
        EXPECT_TRUE(WasTipped("此地不可建造")) << window;
        EXPECT_FALSE(IsShown(window));
    }
}

TEST_F(WorldMapTest, AFigureWithoutARowFacesAsideAfterACorner)
{
    constexpr int32_t up = 0, left = 6;
    // No message has named id 9; GetUser is counted on to give a record for it all the same, which
    // is then filled by hand.
    RoleData& record = *UnitManage::Instance().GetUser(9);
    record.effectId = 50002;
    record.SpeedTime = 0.05f;
    record.currPos = WorldManage::CellToWorld(103, 104);
    ZRInput::Instance().LoadHero(9);
    Role& figure = *ZRInput::Instance().GetRole(9);
    EXPECT_EQ(figure.Appearance(), 50002);
    // One unit up, then twenty to the left, so that half a second is enough to be past the corner.
    // There the figure faces 7, one beyond the 6 that stands for left.
    figure.RunTo({figure.Pos() + Vector2{0, 1}, figure.Pos() + Vector2{-20, 1}});
    EXPECT_EQ(figure.Orientation(), up);
    driver.Step(0.5f);
    EXPECT_EQ(figure.Orientation(), left + 1);
}

TEST_F(WorldMapTest, TheSmallMapsIconsAndFrameBothFollowTheCamera)
{
    EXPECT_TRUE(IsShown("MainUIPanel/F_SmapObj[0]"));
    EXPECT_FALSE(IsShown("MainUIPanel/F_SmapObjs"));
    Camera::Main()->Object().SetWorldPosition({40, -20, -1000});
    driver.Step(1.2f);
    EXPECT_FALSE(IsShown("MainUIPanel/F_SmapObj[0]"));
    EXPECT_TRUE(IsShown("MainUIPanel/F_SmapObjs"));

    // 9999 is brought down to 4000, and the Y field left empty counts as 100, which is also the
    // castle's row.
    Play({"type MainUIPanel/F_XInputField 9999", "type MainUIPanel/F_YInputField", "press MainUIPanel/F_GoButton"});
    EXPECT_EQ(Camera::Main()->Object().WorldPosition().Flat(), WorldManage::CellToWorld(4000, 100));
}

TEST_F(WorldMapTest, ACardShowsTheNewSiteAndTheLastReportWaitsForTheCity)
{
    // The panel is opened a second time while it still shows the first site, and must take over
    // the name of the second.
    Play({"open PostHousePanel 1007", "open PostHousePanel 1008"});
    EXPECT_EQ(Read("PostHousePanel/F_NameText"), "江陵驿");

    // Keeps just the requests for reports, so that whatever else the game asks meanwhile doesn't
    // disturb the checks.
    const auto asked = [this]
    {
        std::vector<std::string> requests = driver.TakeRequests();
        std::erase_if(requests, [](const std::string& one) { return one.find("GetSLGEventDataMsg") == one.npos; });
        return requests;
    };
    // Two reports arrive on the world map and neither is asked for there, even after two seconds.
    // In the city a single request follows, for the later one, id 6; the earlier one is passed
    // over.
    Play({R"(push S2C_SLGEventData {"data":{"id":5,"eState":1}})",
          R"(push S2C_SLGEventData {"data":{"id":6,"eState":7}})", "step 2"});
    EXPECT_THAT(asked(), testing::IsEmpty());
    PlayerManager::MoveToScene(GP_City);
    driver.Step(4);
    EXPECT_THAT(asked(), testing::ElementsAre(testing::HasSubstr(R"("id":6)")));
}
