/*
 * Opens, replaces and closes windows through SceneManager and compares the stack, from back to
 * front, with a text of names. Two panels serve as probes: TellingPanel logs the stages of its
 * set-up and can be asked by its argument to close, refuse or fail, and RestlessPanel has its own
 * window shown anew while it is still running. Both write to happened, which Happened hands over,
 * so the tests can also tell that a replaced or closed panel has gone silent.
 */
#include "engine/controls/ZCButton.h"
#include "framework/events/ZEventManager.h"
#include "framework/window/HotfixComponent.h"
#include "framework/window/SceneManager.h"
#include "framework/window/ZCMainCanvas.h"
#include "tests/Happened.h"
#include "tests/LogLines.h"
#include "tests/WindowFixture.h"

namespace
{

/// Tells what its window does; its argument asks it to misbehave.
class TellingPanel final : public HotfixComponent
{
    Control<ZUnitObject> F_Part{this, "F_Part"};
    // The Told template has an F_Part but no F_Missing, so using this control is how the panel
    // fails on purpose.
    Control<ZUnitObject> F_Missing{this, "F_Missing"};

    bool OnInit(const Args& args) override
    {
        const auto wish = args.Get<std::string>(0, "");
        happened += "init:" + wish + " ";
        // Closes the window in the middle of its own set-up. The set-up still goes on to ready,
        // clear follows, and the opening returns null.
        if (wish == "close") CloseMySelf();
        return wish != "refuse";
    }
    bool AddResEvent() override
    {
        On("Tell", &TellingPanel::Tell);
        return true;
    }
    bool AddAction() override
    {
        happened += F_Part.Object().Name() + " ";
        // Stands between the two notes, so a failure leaves F_Part in the log without ready.
        // AddAction gets no arguments and reads the window's own.
        if (mUiPlane->mArgs.Get<std::string>(0, "") == "fail") F_Missing.SetActive(true);
        happened += "ready ";
        return true;
    }
    void Clear() override { happened += "clear "; }
    void Tell(const Args& args) { happened += args.Get<std::string>(0) + " "; }
};
PANEL(TellingPanel)

/// Counts the frames, and shows its own window anew when it is told to.
class RestlessPanel final : public HotfixComponent
{
    bool OnInit(const Args& args) override
    {
        name = args.Get<std::string>(0);
        On("Again", &RestlessPanel::ShowAgain);
        StartCoroutine(Count());
        return true;
    }
    Routine Count()
    {
        // Has no end of its own; it stops when the panel it was started on ends.
        for (;;)
        {
            co_await NextFrame();
            happened += name + " ";
        }
    }
    void ShowAgain()
    {
        // A pooled window is closed first, so that the showing can take it out of the pool again;
        // an overlying one gets its new panel while it is open.
        if (mUiPlane->UsePool) CloseMySelf();
        SceneManager::Instance().ShowWindos(mUiPlane->PoolName, {"new"});
        happened += name + "-goes-on ";
        // By now this panel has been replaced. Neither the new routine nor the closing may have
        // any effect on the window, which belongs to its successor.
        StartCoroutine(Count());
        CloseMySelf();
    }
    // Throws so that the tests can see the window close and the routines stop all the same.
    void Clear() override { throw std::runtime_error("can't be undone"); }

    std::string name;
};
PANEL(RestlessPanel)

class WindowTest : public WindowFixture
{
protected:
    WindowTest()
    {
        for (const char* name : {"A", "B", "C", "D"}) Write(name, std::string(name) + " anchor=fill ZBasePlane\n");
        Write("Temp", "Temp anchor=fill ZBasePlane nUiType=UI_TEMP\n");
        Write("Solid", "Solid anchor=fill ZBasePlane nUiType=UI_SOLID\n");
        Write("Told", "Told anchor=fill UIBaseComponent mScriptName=TellingPanel RefreshType=Overlying\n"
                      "  F_Part ZUnitObject\n");
    }
    static std::string Open()
    {
        std::string names;
        for (const ZBasePlane* window : WindowStack::All()) names += window->HandleID + " ";
        return names;
    }

    SceneManager& scenes = SceneManager::Instance();
};
} // namespace

TEST_F(WindowTest, AnOpeningClosesWhatItMay)
{
    scenes.ShowWindos("Solid");
    scenes.ShowWindos("A");
    EXPECT_EQ(Open(), "Solid A ");
    scenes.ShowWindos("Temp");
    // Neither a temporary window nor one opened with [nc] closes the others, so A stays. The plain
    // C then closes all but Solid.
    scenes.ShowWindos("B[nc]");
    EXPECT_EQ(Open(), "Solid A Temp B ");
    EXPECT_EQ(scenes.GetActiveWindos("Temp")->Object().Position().z, -15);
    scenes.ShowWindos("C");
    EXPECT_EQ(Open(), "Solid C ");
    // The flag decides whether solid windows are spared.
    scenes.CloseWindos("", true);
    EXPECT_EQ(Open(), "Solid ");
    scenes.CloseWindos("", false);
    EXPECT_EQ(Open(), "");
    EXPECT_EQ(scenes.ShowWindos("Nowhere"), nullptr);
}

TEST_F(WindowTest, WindowsComeBackBehindTheOneThatReplacedThem)
{
    for (const char* name : {"A", "B[nc]", "C[nc]"}) scenes.ShowWindos(name, {1});
    // D takes the place of C alone. Closing D with false brings C back with the argument 1 it was
    // first opened with.
    ZBasePlane* front = scenes.ShowWindos("D[back]");
    EXPECT_EQ(Open(), "A B D ") << "alone it replaces the front one";
    front->CloseMySelf(false);
    EXPECT_EQ(Open(), "A B C ");
    EXPECT_EQ(scenes.GetActiveWindos("C")->mArgs.Get<int32_t>(0), 1);

    ZBasePlane* hidden = scenes.GetActiveWindos("A");
    // Here A is hidden instead of closed, so the same object comes back and not a new one made
    // from the template.
    scenes.ShowWindos("D[back][pool]")->CloseMySelf(false);
    EXPECT_EQ(Open(), "A B C ");
    EXPECT_EQ(scenes.GetActiveWindos("A"), hidden) << "hidden windows are used again";

    // True also drops what D replaced, so C stays away.
    scenes.ShowWindos("D[back]")->CloseMySelf(true);
    EXPECT_EQ(Open(), "A B ") << "forgotten";
}

TEST_F(WindowTest, OrdersFollowLayersAndPlaces)
{
    scenes.ShowWindos("A");
    scenes.ShowWindos("B[nc]");
    scenes.ShowWindos("C[nc]");
    const auto order = [this](const char* name)
    { return scenes.GetActiveWindos(name)->Object().Get<Canvas>()->SortingOrder(); };
    EXPECT_EQ(order("A"), 5000);
    // Windows of a layer lie 20 apart: A 5000, B 5020, C 5040. With A gone, C moves down to 5020
    // within a few frames.
    EXPECT_EQ(order("C"), 5040);
    scenes.CloseWindos("A");
    for (int i = 0; i < 4; ++i) Frame();
    EXPECT_EQ(order("C"), 5020) << "closed gaps are closed up";
    EXPECT_THROW(ZCMainCanvas::Instance().SetLayer(static_cast<LayerType>(12), SceneObject::Create("X")),
                 std::out_of_range);
}

TEST_F(WindowTest, PanelsLiveWithTheirWindow)
{
    scenes.ShowWindos("Told", {"hello"});
    EXPECT_EQ(Happened(), "init:hello F_Part ready ");
    ZEventManager::Instance().Send("Tell", {"news"});
    EXPECT_EQ(Happened(), "news ");

    // A false from OnInit ends the set-up there: neither F_Part nor ready is noted.
    scenes.ShowWindos("Told", {"refuse"});
    EXPECT_EQ(Happened(), "init:refuse ") << "a second opening sets up a panel of its own";
    scenes.CloseWindos("Told");
    EXPECT_EQ(Happened(), "clear ");
    ZEventManager::Instance().Send("Tell", {"late"});
    EXPECT_EQ(Happened(), "");

    EXPECT_EQ(scenes.ShowWindos("Told", {"close"}), nullptr);
    EXPECT_EQ(Happened(), "init:close F_Part ready clear ");

    ZBasePlane* failing = scenes.ShowWindos("Told", {"fail"});
    ASSERT_NE(failing, nullptr) << "a failure leaves the window open";
    EXPECT_EQ(Happened(), "init:fail F_Part ");

    int closed = 0;
    // The handler opens the same window while it is still closing. The closing must run once and
    // must not sweep away the new opening.
    failing->nClosePlaneEvent.Set({},
                                  [&](ZBasePlane&)
                                  {
                                      ++closed;
                                      scenes.ShowWindos("Told");
                                  });
    failing->CloseMySelf(false);
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(Open(), "Told ") << "opened anew by its own closing";
}

TEST_F(WindowTest, AClosedWindowDoesNotCloseItsSuccessor)
{
    ZBasePlane* first = scenes.ShowWindos("A");
    first->CloseMySelf(false);
    const ZBasePlane* second = scenes.ShowWindos("A");
    // Still held after its closing, first has the same name as second, so closing or resetting by
    // name alone would hit the wrong window.
    first->CloseMySelf(false);
    first->ResetMySelf();
    EXPECT_EQ(scenes.GetActiveWindos("A"), second);
}

TEST_F(WindowTest, AReplacedPanelEndsWithItsRoutinesAndLeavesTheWindowAlone)
{
    for (const std::string kind : {"RefreshType=Overlying", "UsePool=true"})
    {
        // The setting serves both as the name of the template and as a line in it, so each round
        // tests one way of using a window again.
        Write(kind, "Restless anchor=fill UIBaseComponent mScriptName=RestlessPanel " + kind + "\n");
        const Handle<SceneObject> window = &scenes.ShowWindos(kind, {"old"})->Object();
        Frame();
        ZEventManager::Instance().Send("Again");
        Frame();
        EXPECT_EQ(Happened(), "old old-goes-on new ") << kind;
        EXPECT_EQ(Open(), kind + " ");

        scenes.CloseWindos(kind);
        Frame();
        EXPECT_EQ(Happened(), "") << kind;
        // Either outcome will do: the handle is empty once the object is destroyed, and a pooled
        // window is merely inactive.
        EXPECT_FALSE(window && window->IsActive()) << "it goes although its panel fails to clear";
    }
}

TEST_F(WindowTest, AWindowThatWasNotSetUpHasAWayOut)
{
    Write("CommonControl/WayOut", "WayOut ZCButton\n");
    for (const char* wish : {"refuse", "fail"})
    {
        // A window whose set-up was refused or failed gets a WayOut button inside it, and pressing
        // that closes the window.
        const SceneObject* wayOut = scenes.ShowWindos("Told", {wish})->Object().Find("WayOut");
        ASSERT_TRUE(wayOut) << wish;
        wayOut->Get<ZCButton>()->OnSubmit();
        EXPECT_EQ(Open(), "") << wish;
    }
    scenes.ShowWindos("Told", {"fail"});
    // The second opening has no wish, so its set-up succeeds in the same window and the button is
    // gone.
    EXPECT_FALSE(scenes.ShowWindos("Told")->Object().Find("WayOut")) << "set up after all";
}

TEST_F(WindowTest, AHostWithoutAPanelCanBeGivenOne)
{
    auto& host = SceneObject::Create("Host").Add<UIBaseComponent>();
    // The host has no template, so the part that TellingPanel looks for is made by hand as its
    // child.
    SceneObject::Create("F_Part", &host.Object()).Add<ZUnitObject>();
    LogLines log;
    // No panel exists yet. The arguments are kept and reach the one given later, as init:bare
    // shows.
    host.openInit(ZBasePlane::OT_Normal, {"bare"});
    host.UseHotfixScript("");
    EXPECT_EQ(Happened(), "");
    EXPECT_NE(log.Take().find("----------脚本名不能传空----------"), std::string::npos);
    host.UseHotfixScript("TellingPanel");
    EXPECT_EQ(Happened(), "init:bare F_Part ready ");
    host.mScriptName = "RestlessPanel";
    host.UseHotfixScript("TellingPanel");
    EXPECT_EQ(host.Script(), "RestlessPanel") << "the template's own comes first";
}

TEST_F(WindowTest, WhatIsLoadedInTurnDoesNotHoldUpAFrame)
{
    Sprite::find = [this](std::string_view name)
    {
        // Each sprite costs 10 ms on the clock, which uses up the turn of a frame, so 1 and 2 come
        // in separate frames. The two objects cost no clock time and share the third.
        clock.Advance(0.01); // a slow one
        happened += std::string(name) + " ";
        return nullptr;
    };
    SceneObject& owner = SceneObject::Create("Owner");
    SceneObject& gone = SceneObject::Create("Gone");
    const auto take = [](SpritePtr) {};
    for (const char* name : {"1", "2"}) ZEngineManager::LoadPrefabAsync(name, take, owner);
    const auto tell = [](SceneObject* made) { happened += made ? made->Name() + " " : "none "; };
    // Its owner is destroyed before the first frame, so this request is dropped; otherwise A would
    // be told twice.
    ZEngineManager::CreateObjectAsync("A", tell, gone);
    for (const char* name : {"A", "Nowhere"}) ZEngineManager::CreateObjectAsync(name, tell, owner);
    gone.Destroy();
    EXPECT_EQ(Happened(), "");
    for (const char* loaded : {"1 ", "2 ", "A none ", ""})
    {
        Frame();
        EXPECT_EQ(Happened(), loaded);
    }
    // The finder holds a pointer to this test and must not outlive it.
    Sprite::find = nullptr;
}
