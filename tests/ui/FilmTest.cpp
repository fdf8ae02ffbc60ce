/*
 * Checks the film player against small films put together in memory. FilmOf builds a RIFF file of
 * headers, one sound and the given pictures; Film parses it, and VideoPlayer shows it while Driver
 * moves the clock on by hand. The last test goes through the window manager and the opening film
 * instead.
 */
#include "app/Driver.h"
#include "content/film/Riff.h"
#include "engine/controls/VideoPlayer.h"
#include "framework/window/SceneManager.h"
#include "login/StartLogin.h"

#include <gtest/gtest.h>

namespace
{
using Riff::Bytes, Riff::Chunk, Riff::List;

class FilmTest : public testing::Test
{
protected:
    /// Each picture is one pixel and shows for half a second; there is a sound of a second.
    static std::string FilmOf(const std::vector<std::string>& pictures, uint16_t soundFormat = 1)
    {
        // One channel, 8000 samples and 16000 bytes a second, 2 bytes a sample: the 16000 bytes
        // below last one second. The chunk after the format has three bytes, an odd length, which
        // RIFF pads to an even one.
        const std::string sound =
            Chunk("strf", Bytes(soundFormat, uint16_t{1}, 8000, 16000, uint16_t{2}, uint16_t{16})) +
            Chunk("JUNK", "odd");
        std::string movie = Chunk("01wb", std::string(16000, 'x'));
        for (const std::string& picture : pictures) movie += Chunk("00dc", picture);
        return Chunk("RIFF",
                     "AVI " + List("hdrl", Chunk("avih", Bytes(500'000u)) + List("strl", sound)) + List("movi", movie));
    }
    static std::string Pixel(uint32_t colour) { return pictureFormat.write(Texture(1, 1, colour)); }

    Driver driver;
};
} // namespace

TEST_F(FilmTest, ShowsItsPicturesInTime)
{
    SceneObject& object = SceneObject::Create("Film");
    auto& screen = SceneObject::Create("Screen", &object).Add<ZCRawImage>();
    auto& player = object.Add<VideoPlayer>();
    player.screen = &screen;
    std::string told;
    player.ended.Set(&player, [&] { told += "ended"; });
    player.failed.Set(&player, [&](const std::string&) { told += "failed"; });
    const auto colour = [&] { return screen.GetTexture() ? screen.GetTexture()->Pixels().at(0) : 0; };

    // The second one is the first once more.
    player.Play(std::make_shared<Film>(FilmOf({Pixel(0xff0000ff), "", Pixel(0xff00ff00)})));
    EXPECT_EQ(colour(), 0xff0000ff);
    EXPECT_TRUE(object.Get<AudioSource>()->IsPlaying());
    // Pictures change at 0.5 and 1.0 and the film ends at 1.5: the clock stands at 0.9, then 1.1,
    // then 1.6.
    driver.Step(0.9f);
    EXPECT_EQ(colour(), 0xff0000ff);
    driver.Step(0.2f);
    EXPECT_EQ(colour(), 0xff00ff00);
    driver.Step(0.5f);
    EXPECT_EQ(std::exchange(told, {}), "ended");
    EXPECT_EQ(colour(), 0u);

    player.Play(std::make_shared<Film>(FilmOf({Pixel(0xff0000ff), "damaged"})));
    // The damaged picture is due at 0.5, so the film starts well and fails underway, stopping a
    // sound that still had time to run.
    driver.Step(0.6f);
    EXPECT_EQ(told, "failed");
    EXPECT_FALSE(object.Get<AudioSource>()->IsPlaying());
}

TEST_F(FilmTest, RefusesWhatIsNoFilm)
{
    const std::string good = FilmOf({Pixel(0xff0000ff)});
    EXPECT_EQ(Film(good).Count(), 1u);
    std::string nested = "RIFFsizeAVI ";
    // Each level takes 12 bytes and its size counts all that follows it: the innermost is 12 - 8 =
    // 4, just the word "deep". A reader that calls itself for each level would run out of stack
    // here.
    for (uint32_t left = 500'000; left > 0; --left) nested += "LIST" + Bytes(left * 12 - 8) + "deep";
    for (const std::string& bad :
         {std::string(), std::string("RIFF"), "RIFFsizeWAVE" + good.substr(12), good.substr(0, good.size() - 3),
          FilmOf({}), FilmOf({Pixel(0xff0000ff)}, 85), nested})
        EXPECT_THROW(Film{bad}, std::exception) << bad.size();
}

TEST_F(FilmTest, ItsWindowClosesByItself)
{
    constexpr const char* window = "CommonControl/ViewScreenPlane";
    SceneManager& windows = SceneManager::Instance();
    EXPECT_FALSE(windows.ShowWindos(window, {std::string("a film that nobody has made")}));
    EXPECT_TRUE(StartLogin::PlayVideo());
    driver.Step(10);
    EXPECT_TRUE(windows.GetActiveWindos(window));
    driver.Step(3);
    EXPECT_FALSE(windows.GetActiveWindos(window));
    EXPECT_FALSE(StartLogin::PlayVideo()) << "the opening film shows once";
}
