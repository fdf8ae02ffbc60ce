/*
 * Plays scene switches to their end and compares the order of what happened with a text. The
 * listeners, the firstLoad and setUpScene hooks and the tests' own actions append to told, so one
 * string shows them in sequence. Later tests break a single step, such as the view, the set-up, an
 * action or the plane, and check that the switch still ends and those behind it get through.
 */
#include "engine/scene/Scene.h"
#include "framework/events/ZEventManager.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZCLoadingPlane.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/WindowStack.h"
#include "framework/ZEngineManager.h"
#include "tests/WindowFixture.h"

namespace
{
class BrokenLoad final : public ZBaseLoad
{
    static Routine Fail()
    {
        // Waits a frame before it throws, so that the failure comes while the routine is being
        // stepped.
        co_await NextFrame();
        throw std::runtime_error("broken");
    }
    Routine PlayStart() override { return Fail(); }
    Routine PlayEnd() override { return Fail(); }
};
COMPONENT(BrokenLoad)

class SceneSwitchTest : public WindowFixture
{
protected:
    SceneSwitchTest()
    {
        Write("CommonControl/ZLoadingPlane", "Plane anchor=fill ZCLoadingPlane nUiType=UI_SOLID\n");
        Write("CommonControl/NormalLoad", "View anchor=fill ZBaseLoad\n");
        Write("Scenes/City", "City\n");
        Write("Scenes/World", "World\n");
        // Writes the stage and the first letter of the scene active at that moment: 3C is stage 3
        // in City.
        mesh.RegEvent("LOADEVENT", [this](const Args& args)
                      { told += fmt::format("{}{} ", args.Get<int32_t>(0), Scene::Active().Name()[0]); });
        mesh.RegEvent("LoadEvent", [this](const Args&) { told += "over "; });
        scenes.firstLoad = [this](ZBaseLoad&, LoadPercent&) -> Routine
        {
            told += "first ";
            co_return;
        };
        scenes.setUpScene = [this](const std::string& name, LoadPercent& percent) -> Routine
        {
            told += "set-up:" + name + " ";
            percent.GoOn(1);
            co_return;
        };
    }
    double PlayToEnd()
    {
        const double start = Time::RealSeconds();
        // Waits for isEnter and for the plane to leave. The 200 frames bound the loop if a switch
        // never ends, and the caller's expectations then fail.
        for (int i = 0; i < 200 && (!scenes.isEnter || WindowStack::GetActiveWindos("CommonControl/ZLoadingPlane"));
             ++i)
            Frame();
        return Time::RealSeconds() - start;
    }

    ZLoadSceneManager& scenes = ZLoadSceneManager::Instance();
    MsgMesh mesh;
    std::string told;
};
} // namespace

TEST_F(SceneSwitchTest, TellsItsStagesInOrder)
{
    const auto mark = [this](const char* text) { return [this, text] { told += text; }; };
    scenes.LoadScene(
        GP_City, {.actions = {{LoadType::Lt_Enter, mark("city-entered ")}, {LoadType::Lt_Back, mark("city-left ")}}});
    EXPECT_GE(PlayToEnd(), 5) << "the first picture stays a while";
    EXPECT_EQ(told, "0S first 1S set-up:City 3C city-entered over ");
    EXPECT_EQ(scenes.mCurGameProgress, GP_City);

    told.clear();
    Write("A", "A anchor=fill ZBasePlane\n");
    WindowStack::Open("A", WT_Normal, {});
    // City's Lt_Back action was handed over with the switch to City but runs now, on leaving it,
    // after World's set-up. The firstLoad hook is not called a second time.
    scenes.LoadScene(GP_World);
    EXPECT_LT(PlayToEnd(), 2);
    EXPECT_EQ(told, "0C 1C set-up:World city-left 3W over ");
    EXPECT_EQ(WindowStack::GetActiveWindos("A"), nullptr);
    EXPECT_EQ(scenes.mLastGameProgree, GP_City);
}

TEST_F(SceneSwitchTest, ASecondRequestWaitsForTheFirst)
{
    scenes.LoadScene(GP_City);
    scenes.LoadScene(GP_World);
    PlayToEnd();
    EXPECT_EQ(scenes.mCurGameProgress, GP_World);
    EXPECT_EQ(scenes.mLastGameProgree, GP_City);
    EXPECT_THROW(scenes.LoadScene(GP_SCENE), std::invalid_argument);
}

TEST_F(SceneSwitchTest, ACallersFaultLeavesNobodyBehindTheLoadingPlane)
{
    EXPECT_THROW(scenes.LoadScene(GP_World, {.PlaneName = "NoView"}), std::runtime_error);
    EXPECT_EQ(WindowStack::GetActiveWindos("CommonControl/ZLoadingPlane"), nullptr);

    told.clear();
    scenes.LoadScene(GP_City, {.actions = {{LoadType::Lt_Enter, [] { throw std::runtime_error("broken"); }}}});
    PlayToEnd();
    EXPECT_EQ(told, "0S first 1S set-up:City 3C over ");
}

TEST_F(SceneSwitchTest, AFailingViewOrSetUpDoesNotHoldUpLaterSwitches)
{
    Write("Broken", "View anchor=fill BrokenLoad\n");
    scenes.LoadScene(GP_City, {.PlaneName = "Broken"});
    PlayToEnd();
    EXPECT_EQ(std::exchange(told, {}), "0S first 1S set-up:City 3C over ");

    // Without a co_return this lambda is a plain function and throws at the call itself, unlike
    // BrokenLoad, which fails when stepped.
    scenes.setUpScene = [](const std::string&, LoadPercent&) -> Routine { throw std::runtime_error("broken"); };
    scenes.LoadScene(GP_World);
    scenes.LoadScene(GP_City);
    PlayToEnd();
    // The second switch starts at 0W: World became active although its set-up failed. Stage 3 is
    // not told for either.
    EXPECT_EQ(told, "0C 1C over 0W 1W over ");
    EXPECT_TRUE(scenes.isEnter);
}

TEST_F(SceneSwitchTest, ASwitchWhosePlaneIsDestroyedBlocksNoOther)
{
    scenes.LoadScene(GP_City);
    Frame();
    scenes.LoadScene(GP_World); // it waits
    WindowStack::GetActiveWindos("CommonControl/ZLoadingPlane")->Object().Destroy();
    // PlayToEnd returns without a step if isEnter holds and no plane is on show, so the waiting
    // switch first gets two frames to begin.
    Frame();
    Frame();
    PlayToEnd();
    EXPECT_EQ(Scene::Active().Name(), "World");
}

TEST_F(SceneSwitchTest, MovingToTheSceneThatStandsTakesNoSwitch)
{
    int arrivals = 0;
    PlayerManager::MoveToScene(GP_World, [&] { ++arrivals; });
    EXPECT_EQ(arrivals, 0);
    PlayToEnd();
    EXPECT_EQ(arrivals, 1);
    // World is active by now, so the callback runs within the call, with no frame played.
    PlayerManager::MoveToScene(GP_World, [&] { ++arrivals; });
    EXPECT_EQ(arrivals, 2);
}

TEST(LoadPercentTest, BranchesCountByTheirWeight)
{
    LoadPercent whole;
    whole.GoOn(0.3f);
    // The branch fills the 0.7 that is left: 3 of 100 steps make it 0.03, and 0.3 + 0.7 * 0.03 =
    // 0.321.
    const auto branch = whole.CreateBranch(1);
    branch->GoOn("3 / 100", 3);
    EXPECT_FLOAT_EQ(whole.GetPercent().pre, 0.321f);
    EXPECT_EQ(whole.GetPercent().dec, "3 / 100");
    // From here a step is a quarter, and what was reached stays: 0.03 + 1/4 = 0.28.
    branch->SetTimece(4);
    branch->GoOn("", 1);
    EXPECT_FLOAT_EQ(branch->GetPercent().pre, 0.28f);
    branch->Over("done", 1, "broken");
    EXPECT_FLOAT_EQ(whole.GetPercent().pre, 1);
    EXPECT_EQ(whole.ErrorNum, 1);
    EXPECT_EQ(whole.ErrorDec, "\n\nbroken");
}
