/*
 * Tests the playing of music, effects and scene sounds on a manual clock with silent clips, so
 * that a sound ends only when a test moves the time. Effects and scene sounds each have a limited
 * number of players, and the tests settle what happens when these are busy. Others cover muting,
 * the call at the end of an effect, a stopped time scale and the options.
 */
#include "audio/ZTAudio.h"

#include "engine/scene/Scene.h"
#include "engine/time/Time.h"
#include "save/ZConfigManager.h"
#include "tests/SilentClip.h"

#include <gtest/gtest.h>

namespace
{
/// Sounds of two seconds; "missing" is missing.
class ZTAudioTest : public testing::Test
{
protected:
    // The members are built before this body, so the audio object already exists when the clock
    // and the finder are set; no sound may be asked for earlier.
    ZTAudioTest()
    {
        Time::Use(&clock);
        AudioClip::find = [](std::string_view path) -> AudioClipPtr
        { return path.ends_with("missing") ? nullptr : SilentClip(std::string(path), 2); };
    }
    // The scene is cleared while the clock is still in use. Time must let go of it afterwards, as
    // it dies with the fixture.
    ~ZTAudioTest() override
    {
        Scene::Clear();
        Time::Use(nullptr);
    }
    // The holder must exist and carry a source, as neither pointer is checked.
    const AudioSource& Source(const char* holder) { return *audio.Object().Find(holder)->Get<AudioSource>(); }

    ManualClock clock;
    // Belongs to the scene, and is gone once that is cleared.
    ZTAudio& audio = SceneObject::Create("Audio").Add<ZTAudio>();
};
} // namespace

TEST_F(ZTAudioTest, MusicGoesOnUntilAnotherPieceBegins)
{
    const AudioSource& music = Source("MusicSource");
    audio.PlayMusic("1/calm", 0.3f);
    // Five seconds are more than the clip's two, so the music can still play below only if it
    // loops.
    clock.Advance(5);
    audio.PlayMusic("1/calm", 1);
    audio.PlayMusic("1/missing", 1);
    EXPECT_TRUE(music.IsPlaying());
    EXPECT_EQ(music.Volume(), 0.3f) << "the same piece isn't begun anew";
    // Asked for at 1, this piece plays at 0.5, while 0.3 above stayed 0.3. The volume is thus not
    // simply scaled.
    audio.PlayMusic("1/battle", 1);
    EXPECT_EQ(music.Clip()->name, "Audio/1/battle");
    EXPECT_EQ(music.Volume(), 0.5f);
    audio.StopMusic();
    EXPECT_FALSE(music.IsPlaying());
    audio.PlayMusic("1/battle", 0);
    EXPECT_TRUE(music.IsPlaying());
    EXPECT_EQ(music.Volume(), 0);
}

// Effects begun while mute return a source that doesn't play. Music is remembered instead: the
// piece asked for meanwhile is the one heard when the mute ends.
TEST_F(ZTAudioTest, StaysMuteUntilItIsLetAgain)
{
    audio.PlayMusic("1/battle");
    audio.SetMute(true);
    EXPECT_FALSE(audio.PlayEffectAudio("a")->IsPlaying()) << "the next blow is silent, too";
    EXPECT_FALSE(audio.PlayEffectAudio("b", false, 1, 1)->IsPlaying());
    audio.PlayMusic("1/calm");
    EXPECT_FALSE(Source("MusicSource").IsPlaying());
    audio.SetMute(false);
    EXPECT_TRUE(Source("MusicSource").IsPlaying());
    EXPECT_EQ(Source("MusicSource").Clip()->name, "Audio/1/calm");
    EXPECT_TRUE(audio.PlayEffectAudio("a")->IsPlaying());
}

// The players are taken in turn. Five looping effects fill them, so the sixth comes back to the
// first. PlayEffectAudio then drops the new sound, yet returns the busy source; PlayEffectAudios
// goes on to the second and cuts it off.
TEST_F(ZTAudioTest, BusyPlayersDropOrCutOffAnEffect)
{
    std::vector<AudioSource*> used;
    for (const char* name : {"a", "b", "c", "d", "e"}) used.push_back(audio.PlayEffectAudio(name, true, 1, 1.5f));
    EXPECT_EQ(audio.PlayEffectAudio("f"), used[0]);
    EXPECT_EQ(used[0]->Clip()->name, "Audio/a") << "dropped";
    EXPECT_EQ(audio.PlayEffectAudios("f", false), used[1]);
    EXPECT_EQ(used[1]->Clip()->name, "Audio/f") << "the oldest is cut off";
    EXPECT_EQ(audio.PlayAttackAudio("c", false), used[2]) << "it plays already";

    audio.CancelEffectAudio("c");
    EXPECT_EQ(audio.PlayEffectAudio("g"), used[2]);
    EXPECT_FALSE(used[2]->Loops()) << "neither looped nor fast, as the one before was";
    EXPECT_EQ(used[2]->Pitch(), 1);
}

// A sound that plays already keeps its source and only takes the new loop flag. Birds and nine
// more fill ten players, so the eleventh sound gets null.
TEST_F(ZTAudioTest, SceneSoundsPlayOnce)
{
    AudioSource* birds = audio.PlaySceneMusic("2/birds", false);
    ASSERT_TRUE(birds);
    EXPECT_EQ(audio.PlaySceneMusic("2/birds", true), birds);
    EXPECT_TRUE(birds->Loops());
    for (int i = 1; i < 10; ++i) EXPECT_TRUE(audio.PlaySceneMusic("2/" + std::to_string(i), false));
    EXPECT_EQ(audio.PlaySceneMusic("2/wind", false), nullptr) << "the next player is busy";
}

TEST_F(ZTAudioTest, TellsWhenAnEffectHasEnded)
{
    std::string played;
    AudioEvent next{.OnEnd = [&] { played += "second "; }};
    // Starts the next effect from within the call that reports the end of this one, and the source
    // just freed has to serve it.
    AudioEvent first{.OnEnd = [&]
                     {
                         played += "first ";
                         audio.PlayEffectAudios("b", false, &next);
                     }};
    audio.PlayEffectAudios("a", false, &first);
    // Clips last two seconds and steps 0.9: the first has ended at the third step, at 2.7, and the
    // second, begun then, at the sixth, at 5.4.
    for (int i = 0; i < 6; ++i)
    {
        clock.Advance(0.9);
        Routines::Step();
    }
    EXPECT_EQ(played, "first second ");
    EXPECT_EQ(next.audioSource.Get(), first.audioSource.Get());

    // An event with an owner is reported only while that owner exists.
    next.owner = SceneObject::Create("Listener");
    audio.PlayEffectAudios("b", false, &next);
    Scene::Active().Find("Listener")->Destroy();
    clock.Advance(9);
    Routines::Step();
    EXPECT_EQ(played, "first second ") << "nobody is told once he is gone";
}

TEST_F(ZTAudioTest, StaysSilentWhenSwitchedOffOrPaused)
{
    SceneObject& unit = SceneObject::Create("Unit");
    // With time stopped, a unit's own effect and the long form of PlayEffectAudio give null, while
    // the short form still plays.
    Time::SetScale(0);
    EXPECT_FALSE(audio.PlayOwnEffectAudio("a", &unit, false));
    EXPECT_FALSE(audio.PlayEffectAudio("a", false, 1, 1));
    EXPECT_TRUE(audio.PlayEffectAudio("a"));
    Time::SetScale(1);
    EXPECT_TRUE(audio.PlayOwnEffectAudio("a", &unit, false)->IsPlaying());

    ConfigInfo& options = ZConfigManager::Instance().mConfigInfo;
    options.mSound = options.mBGMusic = options.mSceneMusic = false;
    EXPECT_FALSE(audio.PlayEffectAudio("b") || audio.PlaySceneMusic("b", false) ||
                 audio.PlayOwnEffectAudio("b", &unit, false));
    audio.PlayMusic("b");
    EXPECT_FALSE(Source("MusicSource").Clip());
    // Despite its name and the argument true, the effect source is inactive after this call,
    // sounds being switched off in the options.
    audio.IsActivateEffectSound(true);
    EXPECT_FALSE(audio.Object().Find("EffectSource")->IsActive());
}
