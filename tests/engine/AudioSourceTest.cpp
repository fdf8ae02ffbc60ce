/*
 * Checks how long a sound lasts by a clock moved by hand, so no audio device or real waiting is
 * needed. End callbacks are delivered by Routines::Step, not by the clock.
 */
#include "engine/scene/AudioSource.h"

#include "engine/scene/Scene.h"
#include "engine/time/Time.h"
#include "tests/SilentClip.h"

#include <gtest/gtest.h>

TEST(AudioSourceTest, LastsAsLongAsItsClipWithoutADevice)
{
    ManualClock clock;
    Time::Use(&clock);
    SceneObject& object = SceneObject::Create("Bell");
    auto& source = object.Add<AudioSource>();
    source.SetClip(SilentClip("bell", 2));

    // Starts half a second into the clip: after one more second 0.5 of its 2 seconds are left.
    source.Play(0.5f);
    clock.Advance(1);
    EXPECT_TRUE(source.IsPlaying());
    source.SetPitch(0.5f); // the last half second takes a whole one
    clock.Advance(0.9);
    EXPECT_TRUE(source.IsPlaying());
    clock.Advance(0.2);
    EXPECT_FALSE(source.IsPlaying());
    source.SetLoop(true);
    EXPECT_FALSE(source.IsPlaying()) << "what has ended doesn't begin again";

    source.Play();
    clock.Advance(100);
    EXPECT_TRUE(source.IsPlaying());
    // Switching the object off stops even a looping sound, and switching it on doesn't resume it.
    object.SetActive(false);
    object.SetActive(true);
    EXPECT_FALSE(source.IsPlaying());
    Time::Use(nullptr);
}

TEST(AudioSourceTest, TellsOfItsEndButNotOfBeingStopped)
{
    ManualClock clock;
    Time::Use(&clock);
    auto& source = SceneObject::Create("Bell").Add<AudioSource>();
    int ends = 0;
    const auto play = [&](double seconds)
    {
        source.Play();
        source.SetOnEnd([&] { ++ends; });
        clock.Advance(seconds);
        Routines::Step();
    };
    source.SetClip(SilentClip("bell", 2));
    play(1);
    // By now 2.9 seconds have passed since the first start, but only 1.9 since the second.
    play(1.9);
    EXPECT_EQ(ends, 0) << "the second took the first one's place";
    source.Stop();
    Routines::Step();
    EXPECT_EQ(ends, 0);
    play(2.1);
    Routines::Step();
    EXPECT_EQ(ends, 1);
    Scene::Clear();
    Time::Use(nullptr);
}
