#include "framework/window/SceneManager.h"
#include "framework/window/ZTipsManger.h"
#include "tests/WindowFixture.h"

namespace
{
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
    ZTipsManger::ShowWait(1, false);
    EXPECT_FALSE(IsWaiting());
    ZTipsManger::ShowWait(1, true);
    EXPECT_TRUE(IsWaiting()) << "in the same frame too";
}
