/*
 * Checks tips, the waiting window, the network's sign and the event mesh, mostly for what they
 * hold back or drop: tips queue behind a mask, a wait lasts until its askers have put it away, and
 * an early answer calls off the sign. Shown hands over the collected text and empties it, so an
 * expectation sees just what came since the last one.
 */
#include "framework/window/SceneManager.h"
#include "framework/window/ZTipsManger.h"
#include "net/ZNetWork.h"
#include "tests/WindowFixture.h"

namespace
{
// Outside the fixture, because TellingTip is made from a template and gets no reference to the
// test.
std::string shown;
std::string Shown() { return std::exchange(shown, {}); }

class TellingTip final : public ZBasePlane
{
    void Init(const Args& args) override { shown += args.Get<TipsParams>(0).Context + " "; }
};
COMPONENT(TellingTip)

class TipsTest : public WindowFixture
{
protected:
    TipsTest()
    {
        Write("CommonControl/NormalTips", "NormalTips TellingTip nUiType=UI_TEMP RefreshType=Overlying\n");
        Write("CommonControl/FlowTips", "FlowTips TellingTip nUiType=UI_TEMP RefreshType=Overlying\n");
        Write("CommonControl/WaitPlane", "WaitPlane ZBasePlane nUiType=UI_SOLF\n");
    }
    static bool IsWaiting() { return SceneManager::Instance().GetActiveWindos("CommonControl/WaitPlane"); }
};
} // namespace

TEST_F(TipsTest, TipsOfAMaskedLayerWait)
{
    ZTipsManger& tips = ZTipsManger::Instance();
    tips.SetMaskCode(1, true);
    // Null means kept, not lost: both masked tips appear in order once the mask is cleared. The
    // one shown with false is not held back.
    EXPECT_EQ(ZTipsManger::ShowTips("a", true), nullptr);
    ZTipsManger::ShowTips("b", true);
    EXPECT_NE(ZTipsManger::ShowTips("floating", false), nullptr);
    EXPECT_EQ(Shown(), "floating ");
    tips.SetMaskCode(1, false);
    EXPECT_EQ(Shown(), "a b ");
    tips.SetMaskCode(1, false);
    EXPECT_EQ(Shown(), "");
}

TEST_F(TipsTest, TheWaitingWindowStaysForAllWhoAsk)
{
    ZTipsManger::ShowWait(3, true);
    ZTipsManger::ShowWait(33, true);
    ZTipsManger::ShowWait(3, false);
    EXPECT_TRUE(IsWaiting());
    // This ends the wait that 33 began, the two numbers being 32 apart; 3 was already put away.
    ZTipsManger::ShowWait(1, false);
    EXPECT_FALSE(IsWaiting());
    ZTipsManger::ShowWait(1, true);
    EXPECT_TRUE(IsWaiting()) << "in the same frame too";
}

TEST_F(TipsTest, OnlyWindowsThatExistAreAnnounced)
{
    int announced = 0;
    MsgMesh mesh;
    mesh.RegEvent("ShowWindowEvent", [&](const Args&) { ++announced; });
    ZTipsManger::ShowTips("a", true);
    ZTipsManger::ShowWait(1, true);
    SceneManager::Instance().ShowWindos("Nowhere");
    Frame();
    // Tips and the waiting window open without the event though their templates exist, and Nowhere
    // has no template.
    EXPECT_EQ(announced, 0);
    SceneManager::Instance().ShowWindos("CommonControl/WaitPlane");
    Frame();
    EXPECT_EQ(announced, 1);
}

TEST_F(TipsTest, TheNetworksSignComesOnlyWhenAnAnswerIsLate)
{
    Write("UIPanel/UI/NetLoadingAnim", "NetLoadingAnim\n");
    ZNetWork::ShowDelay(true);
    Frame(0.3);
    // The two frames make 0.6 s, which is late enough further down, so it is this close that keeps
    // the sign away.
    ZNetWork::CloseDelay();
    Frame(0.3);
    EXPECT_TRUE(ZNetWork::IsResponse());
    ZNetWork::ShowDelay(true);
    Frame(0.6);
    EXPECT_FALSE(ZNetWork::IsResponse());
    ZNetWork::CloseDelay();
    EXPECT_TRUE(ZNetWork::IsResponse());
}

TEST_F(TipsTest, AMeshAnswersQuestionsAndStepsRoutinesUntilItIsCleared)
{
    MsgMesh first, second;
    ZEventManager& bus = ZEventManager::Instance();
    first.RegGetEvent("Price", [](const Args& count) { return Arg(count.Get<int32_t>(0) * 2); });
    second.RegGetEvent("Price", [](const Args&) { return Arg(0); });
    // Clearing second takes away its own answer and leaves that of first, which gives 4 * 2 = 8.
    second.Clear();
    EXPECT_EQ(bus.GetTEvent("Price", {4})->Text(), "8");
    first.Clear();
    EXPECT_FALSE(bus.GetTEvent("Price", {4}));

    const auto wait = []() -> Routine { co_await NextFrame(); };
    first.RegCYield(wait(), [] { shown += "first "; });
    second.RegCYield(wait(), [] { shown += "second "; });
    Frame();
    // After one frame neither routine has finished, so first's callback is dropped while second's
    // still runs.
    first.Clear();
    Frame();
    EXPECT_EQ(Shown(), "second ");
}
