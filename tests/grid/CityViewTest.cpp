/*
 * Plays the city through simulated touches and frames and checks what the player would see: which
 * buildings have an object, how the camera follows, glides and zooms, which events an object
 * hears, and how buildings are tinted or marked. Driver and CityDriver supply the input and let
 * time pass, while results are read from the scene and the managers. Camera and input carry over
 * from step to step within a test, so later expectations build on earlier gestures.
 */
#include "app/CityDriver.h"
#include "app/Driver.h"
#include "city/grid/SceneEditorManager.h"
#include "city/scene/CellMarkers.h"
#include "city/scene/EditSystem.h"
#include "city/scene/TileObjMgr.h"
#include "city/view/CameraManager.h"
#include "city/view/CameraMoveController.h"
#include "city/view/CloudOverlay.h"
#include "common/map/IsometricUtil.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/files/KeyValues.h"
#include "engine/scene/Collider.h"
#include "engine/scene/Scene.h"
#include "framework/scene/RefreshScene.h"
#include "framework/window/SceneManager.h"
#include "records/tables/Buildings.h"

#include <gmock/gmock.h>

namespace
{
class Sign final : public Component, public SceneEventReceiver
{
public:
    void OnSceneEvent(std::string_view name, const Arg&) override
    {
        // An event that repeats in a row is noted once, so the text doesn't depend on how many
        // frames a gesture took. The same event after a different one is noted again.
        if (!heard.ends_with(std::string(name) + " ")) heard += std::string(name) + " ";
    }
    std::string heard;
};

class CityViewTest : public testing::Test
{
protected:
    CityViewTest() { driver.EnterCity(); }

    static SceneEditorManager& Grid() { return SceneEditorManager::Instance(); }
    static CameraMoveController& Rig() { return *CameraMoveController::current(); }
    static Vector2 Centre() { return IsometricUtil::View().Centre(); }
    static GridPointPtr Build(int32_t row, Vector2Int cell)
    {
        return Grid().CreatBuildData(row, MapCommonMethod::CellToWrold(cell));
    }
    static Colour ColourOf(const GridPointPtr& point) { return Grid().FindObj(point)->spriteRenderer()->colour; }
    // Counts objects in the scene, not buildings on the grid, so a building out of view may add
    // nothing.
    static auto Shown(int32_t row)
    {
        return std::ranges::count(Scene::Active().GetAll<CityObject>(), row, &CityObject::buildId);
    }

    Driver driver;
    // Built from driver, so it has to be declared after it; members are destroyed in reverse
    // order, which lets it go first.
    CityDriver city{driver};
    const Vector2 middle{640, 360};
};
} // namespace

TEST_F(CityViewTest, OnlyWhatIsInViewHasAnObject)
{
    constexpr int32_t farm = 6018;
    // Taken before anything is built. The same number at the end shows that moving the view there
    // leaves no additional cells behind.
    const size_t cells = Grid().cells.Count();
    const GridPointPtr near = Build(farm, {0, 0}), far = Build(farm, {60, -40});
    EXPECT_EQ(Shown(farm), 1) << "once for its nine cells";
    EXPECT_FALSE(Grid().FindObj(far));

    city.Look({60, -40});
    EXPECT_TRUE(Grid().FindObj(far));
    // Gives the objects that have left the view time to be given up.
    driver.Step(13);
    EXPECT_FALSE(Grid().FindObj(near));
    EXPECT_EQ(Grid().cells.Count(), cells);

    city.Look({0, 0});
    EXPECT_TRUE(Grid().FindObj(near));
    Grid().ClearGridData(near);
    EXPECT_EQ(Shown(farm), 1);
}

TEST_F(CityViewTest, TheCameraFollowsAFingerWithinItsBounds)
{
    Input::Press(0, middle);
    // The first move covers 5 pixels and is swallowed. The second goes on to 185, and its 180
    // pixels are a quarter of a screen 720 high, which shows 10 units: the view moves 2.5.
    for (const float down : {5.0f, 185.0f})
    {
        driver.Step(0.02f);
        Input::Move(0, middle - Vector2{0, down});
    }
    driver.Step(0.02f);
    EXPECT_FLOAT_EQ(Centre().y, 2.5f) << "the first step is swallowed";
    Input::Release(0);
    driver.Step(1);
    EXPECT_GT(Centre().y, 3) << "it glides on";

    Rig().mCamVoveMode = CameraMoveMode::Stop;
    const Vector2 stopped = Centre();
    driver.Move(middle, middle - Vector2{200, 0});
    EXPECT_EQ(Centre(), stopped);

    // The second target replaces the first while the camera is already on its way, so it must end
    // at {-5, 1}.
    Rig().MoveToSelectPoint({30, 0});
    Rig().MoveToSelectPoint({-5, 1});
    driver.Step(1.1f);
    EXPECT_NEAR((Centre() - Vector2{-5, 1}).Length(), 0, 1e-3);

    // The tap comes early in the flight to {30, 0}. A tolerance of 1 allows for movement during
    // the tap itself, but not for a flight that simply goes on.
    Rig().MoveToSelectPoint({30, 0});
    driver.Step(0.1f);
    const Vector2 touched = Centre();
    driver.Tap(middle);
    driver.Step(1);
    EXPECT_NEAR((Centre() - touched).Length(), 0, 1) << "a tap meant what lay there";

    // The target lies beyond the map. The bound holds for the right edge of the view, not for its
    // centre.
    Rig().CameraToSelectPoint({150, 0});
    driver.Step(2);
    EXPECT_NEAR(IsometricUtil::View().Max().x, 98.7, 0.01);
}

TEST_F(CityViewTest, APinchZoomsWithinLimitsAndIsNeverATap)
{
    int taps = 0;
    // Both callbacks raise the same counter, so one tap on bare ground, which sets off both,
    // counts 2 at the end.
    SceneGestures::Instance().onClickUp = SceneGestures::Instance().onNoObjClick = [&](Vector2) { ++taps; };
    KeyValues::Set("SettingWhiteCloud", "1");
    // The size stays between 3 and 8: 9 comes to rest at 8 and 2.5 at 3. Clouds are expected at
    // the upper limit alone, and the setting for them is switched on first.
    for (const auto& [wanted, rest] : {std::pair{4.0f, 4.0f}, {9.0f, 8.0f}, {2.5f, 3.0f}})
    {
        city.Zoom(wanted);
        EXPECT_NEAR(IsometricUtil::OrthographicSize(), rest, 0.01);
        EXPECT_EQ(Camera::Main()->Object().Get<CloudOverlay>()->isShown, rest == 8);
    }
    driver.Press("MainUIPanel/F_EditorBtn");
    driver.Move(middle, middle + Vector2{100, 0});
    Input::Press(0, middle);
    driver.Step(0.1f);
    // Takes the finger away without a release, which must not pass for a tap.
    Input::Reset();
    driver.Step(0.1f);
    EXPECT_EQ(taps, 0) << "nor is a button, a drag or a lost finger";
    driver.Tap(middle);
    EXPECT_EQ(taps, 2);
}

TEST_F(CityViewTest, AnObjectHearsOfClicksAndDrags)
{
    SceneObject& object = SceneObject::Create("Sign");
    // Large enough to fill the whole view, so touches hit it wherever the drag leads.
    object.Add<BoxCollider>().size = {30, 30};
    std::string& heard = object.Add<Sign>().heard;
    driver.Tap(middle);
    EXPECT_EQ(std::exchange(heard, {}), "OnPress OnSelect OnClick ");
    city.Hold({0, 0}, 0.45f);
    EXPECT_EQ(std::exchange(heard, {}), "OnPress ") << "too long for a click";
    driver.Move(middle, middle + Vector2{100, 0});
    // OnPress comes when the finger goes down and again when it is lifted. A hold gives both in a
    // row, which Sign notes once; here the drag events stand between them.
    EXPECT_EQ(heard, "OnPress OnDragStart OnDragOver OnDrag OnDragOut OnDragEnd OnPress ");
}

TEST_F(CityViewTest, AChosenBuildingShowsWhomItServes)
{
    const GridPointPtr well = Build(6017, {0, 0}), house = Build(6001, {-1, -1}), farm = Build(6018, {2, -2}),
                       road = Build(2001, {-1, 1});
    Grid().selection.Select(well->buidlId, well->world, well);
    CellMarkers::ShowServerCellLine(well->buidlId, well->world);
    // The house turns a half transparent green, the farm merely becomes half transparent, and the
    // road keeps its plain colour.
    EXPECT_EQ(ColourOf(house), (Colour{0, 1, 0.043137256f, 0.5f}));
    EXPECT_EQ(ColourOf(farm), (Colour{1, 1, 1, 0.5f}));
    EXPECT_EQ(ColourOf(road), Colour());
    // The expected number is worked out from the well's row, so it follows the table: a grid_count
    // of 5 would give 4 x 4 = 16.
    EXPECT_EQ(TileObjMgr::Instance().LineObjsParent().ChildCount(), 4u * (BuildingRow(*well)->grid_count - 1));

    const auto reach = [] { return TileObjMgr::Instance().LineObjsParent().ChildCount(); };
    city.Tap({0, 0});
    EXPECT_GT(reach(), 0u);
    SceneManager::Instance().CloseWindos("UIPanel/QPH/BuildInfoPanel");
    EXPECT_EQ(reach(), 0u) << "it goes with the strip, however that is closed";
    EXPECT_EQ(ColourOf(house), Colour());

    // The view is moved away first, so that the house on {9, -9} has no object when the well is
    // selected. Its tint has to be applied when the object appears later.
    city.Look({-30, 30});
    const GridPointPtr far = Build(6001, {9, -9});
    ASSERT_FALSE(Grid().FindObj(far));
    Grid().selection.Select(well->buidlId, well->world, well);
    city.Look({0, 0});
    EXPECT_EQ(ColourOf(far), ColourOf(house)) << "it has come into view";

    city.Tap({0, 0});
    // The selection still refers to the farm, so undoing the tints must cope with a building that
    // has gone from the grid.
    Grid().ClearGridData(farm); // while it is listed
    city.Tap({-6, 0});
    EXPECT_EQ(ColourOf(house), Colour());
    EXPECT_EQ(ColourOf(well), Colour());
    EXPECT_EQ(reach(), 0u);
}

TEST_F(CityViewTest, WhatIsPlacedGoesWithTheFingerAndShowsWhereItCollides)
{
    Build(6017, {5, 0});
    Build(2001, {-1, 0}); // a road: a house is offered beside one
    EditSystem& edit = EditSystem::Instance();
    // Set before PaintObject, which takes no argument and finds here what is to be placed.
    TileObjMgr::Instance().CurrentSelectedID = 6001;
    edit.PaintObject();
    city.Drag({0, 0}, {6, 0});
    EXPECT_EQ(Centre(), Vector2()) << "the camera stays";
    const auto markers = edit.PaintingObject->Find("Tile")->GetAll<SpriteRenderer>();
    EXPECT_EQ(markers.size(), 4u);
    // At {6, 0} the house covers {5, -1} to {6, 0}. The well takes {5, 0} alone, so three of the
    // four markers stay plain.
    EXPECT_EQ(std::ranges::count(markers, Colour(), &SpriteRenderer::colour), 3);
    EXPECT_FALSE(edit.WorkContinous());

    city.Drag({6, 0}, {8, 0});
    // Two cells further the house covers {7, -1} to {8, 0}, clear of the well, and can be put
    // down.
    EXPECT_TRUE(edit.WorkContinous());
    edit.DespwanPaintingObject();
    EXPECT_THAT(city.Rows({7, -1}), testing::ElementsAre(6001));
    // Counted after the dragged preview has been removed, so it must not be left over beside the
    // real house.
    EXPECT_EQ(Shown(6001), 1);
}
