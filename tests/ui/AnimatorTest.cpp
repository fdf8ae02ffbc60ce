/*
 * Plays animations against a clock moved by hand and collects in told what the listeners hear.
 * Play moves the clock, the frame and the scene on together, a tenth of a second at a time, so a
 * moment is heard in the frame that reaches it.
 */
#include "engine/Log.h"
#include "engine/scene/Scene.h"
#include "engine/time/Time.h"
#include "ui/controls/ZAnimator.h"

#include <gtest/gtest.h>

namespace
{
class AnimatorTest : public testing::Test
{
protected:
    AnimatorTest() { Time::Use(&clock); }
    ~AnimatorTest() override
    {
        Scene::Clear();
        Time::Use(nullptr);
    }
    void Play(double seconds)
    {
        // The 0.01 absorbs rounding: after nine steps from 0.9 a tiny remainder must not cost
        // another frame.
        for (; seconds > 0.01; seconds -= 0.1)
        {
            clock.Advance(0.1);
            Time::NextFrame();
            Scene::Update();
        }
    }
    static auto States(const char* text) { return std::make_shared<const AnimationStates>("test", text); }

    ManualClock clock;
    std::string told;
};
} // namespace

TEST_F(AnimatorTest, TellsOfMoments)
{
    SceneObject& unit = SceneObject::Create("Unit");
    SceneObject::Create("Body", &unit).Add<StateAnimator>().states = States("walk 2\nrun 1\n");
    auto& animator = unit.Add<ZAnimator>();
    const auto tell = [this](const std::string& who)
    { return [this, who](const FAnimatorData& data) { told += who + ":" + data.Name + "@" + data.Key + " "; }; };
    animator.RegEvent(tell("all"));
    animator.RegEvent("walk", 0.5f, tell("half"));
    // Same animation and moment as for half: the first listener stays, and this one is never told.
    animator.RegEvent("walk", 0.5f, tell("again"));
    animator.AddEventName("", 1, ZAnimator::OVERKEY);

    animator.Play("walk");
    // 0.5 is a share of the length: walk lasts 2 seconds, so the moment comes at 1.0, between the
    // checks at 0.9 and 1.1.
    Play(0.9);
    EXPECT_EQ(told, "");
    Play(0.2);
    EXPECT_EQ(std::exchange(told, {}), "all:walk@0.5 half:walk@0.5 ");
    animator.PlayCrossFade("run", 0.5f);
    EXPECT_EQ(animator.GetCurAnimationName(), "run");
    Play(1.1);
    EXPECT_EQ(told, "all:run@OVERKEY ");
}

TEST_F(AnimatorTest, SaysThatThereIsNothingToPlay)
{
    std::string errors;
    Log::Listen([&](Log::Level level, std::string_view line) { errors += level == Log::Level::Error ? line : ""; });
    auto& animator = SceneObject::Create("Empty").Add<ZAnimator>();
    // Only the adding is listened to, so the error comes from there. The listener writes to a
    // local and must not outlive it.
    Log::Listen(nullptr);
    EXPECT_TRUE(errors.ends_with("没有找到Animator动画")) << errors;

    animator.SetSpeed(2);
    animator.Play("walk");
    animator.PlayCrossFade("run", 1);
    animator.SetKey("state", 3);
    EXPECT_EQ(animator.GetKey("state"), 0);
    EXPECT_EQ(animator.GetCurAnimationName(), "");
}
