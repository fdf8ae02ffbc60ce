/*
 * Runs easing curves and tweens on a clock that only moves when a test moves it. Tweens are made
 * with chained settings, then stepped frame by frame, while their callbacks write to a common
 * string whose order and counts are compared. Steps often go a little past the expected end, which
 * also shows that nothing is told twice.
 */
#include "engine/scene/Scene.h"
#include "engine/time/Time.h"
#include "framework/timers/ZTimerController.h"
#include "ui/tween/ZTween.h"
#include "ui/tween/ZTweenMix.h"

#include <gtest/gtest.h>

namespace
{
class TweenTest : public testing::Test
{
protected:
    TweenTest()
    {
        // The object of the fixture already exists here, as members are made before this body
        // runs.
        Time::Use(&clock);
        SceneObject::Create("Timers").Add<ZTimerController>();
    }
    ~TweenTest() override
    {
        // The scene goes first, while the clock is still in use. The clock is a member and dies
        // after this body, so Time has to let go of it here.
        Scene::Clear();
        Time::Use(nullptr);
    }
    void Step(double seconds)
    {
        // The clock moves first, then the frame takes its time from it, and only then do the
        // objects update with it.
        clock.Advance(seconds);
        Time::NextFrame();
        Scene::Update();
    }
    std::function<void(int32_t)> Tell(const char* what)
    {
        return [this, what](int32_t times) { told += what + std::to_string(times) + " "; };
    }

    ManualClock clock;
    std::string told;
    SceneObject& object = SceneObject::Create("Icon");
};
} // namespace

TEST(EaseTest, RunsFromStartToEnd)
{
    // Counts through the curves by number, so a new one is covered only if it lies between these
    // two.
    for (int32_t mode = PM_Line; mode <= PM_EaseInOutElastic; ++mode)
    {
        const auto ease = static_cast<ZEaseMode>(mode);
        EXPECT_NEAR(Ease(ease, 0), 0, 0.0011f) << mode;
        EXPECT_NEAR(Ease(ease, 1), 1, 0.0011f) << mode;
    }
    EXPECT_FLOAT_EQ(Ease(PM_EaseInOutQuad, 0.25f), 0.125f);
    // In the second half the curve is mirrored: 1 - 4 x 0.25³ = 0.9375.
    EXPECT_FLOAT_EQ(Ease(PM_EaseInOutCubic, 0.75f), 0.9375f);
    EXPECT_FLOAT_EQ(Ease(PM_EaseOutBounce, 8 / 11.0f), 1) << "it hits the ground";
    EXPECT_GT(Ease(PM_EaseOutBack, 0.8f), 1);
}

TEST_F(TweenTest, MovesAndReports)
{
    ZTween::ZOMove(object, {10, 0}).SetDuration(1).SetOnStart({}, Tell("start")).SetOnComplete({}, Tell("end"));
    object.SetPosition({2, 0});
    Step(0.5);
    // The object was moved to 2 after the tween was made. Half of the way from 2 to 10 is 6, not
    // 5.
    EXPECT_FLOAT_EQ(object.Position().x, 6) << "from where it stands at its first frame";
    Step(0.6);
    EXPECT_FLOAT_EQ(object.Position().x, 10);
    Step(1);
    EXPECT_EQ(told, "start0 end1 ");
}

TEST_F(TweenTest, RepeatsAndTurns)
{
    ZTween::ZOScale(object, {2, 2})
        .SetMode(TM_YoYo, 4)
        .SetDuration(0.2f)
        .SetOnStart({}, Tell("start"))
        .SetOnComplete({}, Tell("end"));
    for (int i = 0; i < 12; ++i) Step(0.1);
    // Four runs of 0.2 seconds end where the first began. The start callback is told once more,
    // with 4, and the end callback not at all.
    EXPECT_EQ(told, "start0 start4 ");
    EXPECT_FLOAT_EQ(object.Scale().x, 1);

    told.clear();
    ZTween::ZORotate(object, 350).SetMode(TM_Loop, 3).SetDuration(1).SetOnComplete({}, Tell("end"));
    Step(0.5);
    // 350 degrees are the same as -10, so halfway is -5.
    EXPECT_FLOAT_EQ(object.Rotation(), -5) << "the shorter way";
    for (int i = 0; i < 6; ++i) Step(0.5);
    EXPECT_EQ(told, "end3 ");
}

TEST_F(TweenTest, EndsWithItsObjectAndAtOnceWithoutDuration)
{
    ZTween::ZOCustom(object, {}, [this](float value) { told += std::to_string(static_cast<int>(value)) + " "; })
        .SetDuration(0);
    Step(0.1);
    Step(0.1);
    // Without a duration the first frame still gives 0 and the next one 1, so the callback sees
    // both ends.
    EXPECT_EQ(told, "0 1 ");
    ZTween::ZOMove(object, {10, 0}).SetOnComplete({}, Tell("never"));
    object.Destroy();
    Scene::FreeDestroyed();
    Step(2);
    // The tween dies with its object, without telling that it has completed.
    EXPECT_EQ(told, "0 1 ");
}

TEST_F(TweenTest, GoesOnWithoutCallbacksWhoseOwnerIsGone)
{
    SceneObject& owner = SceneObject::Create("Owner");
    ZTween::ZOMove(object, {10, 0}).SetOnStart(owner, Tell("start")).SetOnComplete(owner, Tell("end"));
    Step(0.1);
    owner.Destroy();
    for (int i = 0; i < 12; ++i) Step(0.1);
    // The callbacks belong to another object than the one that moves. Its end silences them but
    // doesn't stop the movement.
    EXPECT_EQ(told, "start0 ");
    EXPECT_EQ(object.Position().x, 10);
}

TEST_F(TweenTest, PlaysOneAfterTheOther)
{
    const auto note = [this](char name)
    {
        return ZTween::ZOCustom(object, {}, [](float) {})
            .SetDuration(0.2f)
            .SetOnStart({},
                        [this, name](int32_t times)
                        {
                            // A start that is told later with a count above 0 is left out.
                            if (!times) told += name;
                        });
    };
    ZTweenMix mix;
    mix.SetMode(TM_Onece).Append(note('a')).Append(note('b')).Append(note('c')).SetOnComplete({}, Tell("over"));
    mix.Play();
    for (int i = 0; i < 12; ++i) Step(0.1);
    EXPECT_EQ(told, "abcover0 ");
    EXPECT_TRUE(mix.IsOver());
}

TEST_F(TweenTest, ALoopedSequenceKeepsItsOrder)
{
    const auto note = [this](char name)
    {
        const auto show = [this, name](float)
        {
            // The callback runs in every frame, but a letter is added only when the last one
            // differs. The end of each part adds its count and a space, so its next round writes
            // the letter again.
            if (!told.ends_with(name)) told += name;
        };
        return ZTween::ZOCustom(object, {}, show).SetDuration(0.25f).SetOnComplete({}, Tell(""));
    };
    ZTweenMix mix;
    mix.SetMode(TM_Loop, 2).Append(note('a')).Append(note('b'));
    mix.Play();
    for (int i = 0; i < 30; ++i) Step(0.1);
    EXPECT_EQ(told, "a1 b1 a2 b2 ");
}
