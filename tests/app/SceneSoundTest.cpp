/*
 * Presses a button and changes scenes, then looks at the sources under ZTAudio's object: the press
 * puts a click into SoundSource, the city starts MusicSource and the world stops it.
 */
#include "app/Driver.h"
#include "audio/ZTAudio.h"
#include "engine/scene/SceneObject.h"
#include "framework/scene/ZLoadSceneManager.h"

#include <gtest/gtest.h>

TEST(SceneSoundTest, TheCityHasMusicAndButtonsClick)
{
    Driver driver;
    const auto source = [](const char* holder) -> const AudioSource&
    { return *ZTAudio::Instance().Object().Find(holder)->Get<AudioSource>(); };
    driver.Open("DllTest", {"x"});
    driver.Press("DllTest/F_Test");
    // Has to be an ASSERT, since the next line dereferences the clip.
    ASSERT_TRUE(source("SoundSource").Clip());
    EXPECT_EQ(source("SoundSource").Clip()->name, "Audio/4/ButtonClick");

    ZLoadSceneManager::Instance().LoadScene(GP_City);
    driver.Step(10);
    ASSERT_TRUE(source("MusicSource").IsPlaying());
    EXPECT_EQ(source("MusicSource").Clip()->name, "Audio/1/BG08-Buddha's_Dream");
    ZLoadSceneManager::Instance().LoadScene(GP_World);
    driver.Step(10);
    EXPECT_FALSE(source("MusicSource").IsPlaying());
}
