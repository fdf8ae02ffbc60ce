/*
 * Drives the client from the city through the barracks to the world map and checks which clip the
 * music plays. The city may pick either of two pieces, so both are accepted.
 */
#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "audio/ZTAudio.h"
#include "framework/scene/ZLoadSceneManager.h"

#include <gtest/gtest.h>

TEST(SceneMusicTest, CitiesHaveTheirListAndTheWorldItsTheme)
{
    Driver driver;
    // Steps first, so that the change of scene can reach the music.
    const auto heard = [&]
    {
        driver.Step(1);
        const auto& music = *ZTAudio::Instance().Object().Find("MusicSource")->Get<AudioSource>();
        return music.IsPlaying() ? music.Clip()->name : "silence";
    };
    driver.EnterCity();
    const std::string piece = heard();
    EXPECT_TRUE(piece == "Audio/1/BG08-Buddha's_Dream" || piece == "Audio/1/BG07-Journey_of_the_Gu_Qin") << piece;
    ZLoadSceneManager::Instance().LoadScene(GP_Barracks);
    driver.Step(4);
    EXPECT_NE(heard(), "silence");
    DriverCommands::Run(driver, "world 100 100");
    EXPECT_EQ(heard(), "Audio/Music/China");
}
