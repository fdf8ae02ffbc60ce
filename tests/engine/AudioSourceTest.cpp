#include "engine/AudioSource.h"

#include "engine/Scene.h"
#include "engine/Time.h"

#include <gtest/gtest.h>

TEST(AudioSourceTest, LastsAsLongAsItsClipWithoutADevice)
{
    ManualClock clock;
    Time::Use(&clock);
    SceneObject& object = SceneObject::Create("Bell");
    auto& source = object.Add<AudioSource>();
    source.SetClip(std::make_shared<AudioClip>(AudioClip{"bell", 100, 2, std::vector<int16_t>(400)})); // 2 seconds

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
    object.SetActive(false);
    object.SetActive(true);
    EXPECT_FALSE(source.IsPlaying());
    Time::Use(nullptr);
}
