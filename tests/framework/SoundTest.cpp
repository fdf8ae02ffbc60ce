/*
 * Plays silent clips through ZEngineManager and follows one player through its life: started,
 * ended when its clip has run out, then taken again for music. A player is found by its group or,
 * without one, by the name of its sound. The group test shows when a new sound takes over a busy
 * player.
 */
#include "tests/SilentClip.h"
#include "tests/WindowFixture.h"

#include "framework/ZCMusciObject.h"

namespace
{
/// Sounds of two seconds; "silence" is missing.
class SoundTest : public WindowFixture
{
protected:
    SoundTest()
    {
        Write("CommonControl/MusciObject", "MusciObject AudioSource ZCMusciObject");
        AudioClip::find = [](std::string_view path) -> AudioClipPtr
        {
            if (path == "Audio/silence") return nullptr;
            return SilentClip(std::string(path), 2);
        };
    }
};
} // namespace

TEST_F(SoundTest, PlayersEndAndArePlayedAgain)
{
    // Half a second of the 2 s clip is skipped, so 1.5 s remain: the player is still found after
    // 14 frames and gone after 16.
    ZCMusciObject* horn = ZEngineManager::PlaySound("horn", {.startTime = 0.5f, .volume = 0.5f});
    ASSERT_TRUE(horn);
    const auto& source = *horn->Object().Get<AudioSource>();
    EXPECT_EQ(source.Volume(), 0.5f);
    ZEngineManager::SetSoundVolume(0.5f);
    // The sound's own 0.5 times the general 0.5, applied while it plays.
    EXPECT_EQ(source.Volume(), 0.25f);

    int cleared = 0;
    horn->nCallBack = [&](ZCMusciObject*) { ++cleared; };
    Frame(0.1);
    for (int i = 0; i < 13; ++i) Frame();
    EXPECT_EQ(ZEngineManager::GetSound("horn"), horn);
    for (int i = 0; i < 2; ++i) Frame();
    EXPECT_EQ(ZEngineManager::GetSound("horn"), nullptr) << "it began half a second in";
    EXPECT_EQ(cleared, 1);

    EXPECT_EQ(ZEngineManager::PlayMusic("song", "music", 1), horn) << "the idle player plays again";
    for (int i = 0; i < 50; ++i) Frame();
    EXPECT_EQ(ZEngineManager::GetSound("music"), horn) << "music goes on";
    EXPECT_EQ(source.Volume(), 1) << "the volume of sounds is not that of music";
}

TEST_F(SoundTest, AGroupPlaysOneSound)
{
    ZCMusciObject* drum = ZEngineManager::PlaySound("drum", {.group = "war"});
    // With coverage off, a busy group refuses the newcomer and drum goes on; by default gong takes
    // over the same player.
    EXPECT_EQ(ZEngineManager::PlaySound("gong", {.group = "war", .coverage = false}), nullptr);
    EXPECT_EQ(drum->Object().Get<AudioSource>()->Clip()->name, "Audio/drum");
    EXPECT_EQ(ZEngineManager::PlaySound("gong", {.group = "war"}), drum);
    EXPECT_EQ(drum->Object().Get<AudioSource>()->Clip()->name, "Audio/gong");
    EXPECT_EQ(ZEngineManager::PlaySound("silence"), nullptr);
    ZEngineManager::PlaySound("horn");
    ZEngineManager::StopSound("");
    EXPECT_FALSE(ZEngineManager::GetSound("war") || ZEngineManager::GetSound("horn"));
}
