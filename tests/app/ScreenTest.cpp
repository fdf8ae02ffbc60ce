/*
 * Shows draw lists in real SDL windows on SDL's dummy display and compares the window's pixels
 * with what Paint makes of the same list. Draw fills the fixture's list, Screen::Show brings it to
 * the window, and Pixels reads the window back in Paint's format. The tests cover partial
 * repainting, the window's sizes, and a second Screen that draws through an SDL renderer instead.
 */
#include "app/Screen.h"
#include "engine/painting/Painter.h"

#include <gtest/gtest.h>
#include <SDL2/SDL.h>

namespace
{
// The smallest allowed size, so Screen takes it unchanged; a window asked for with 1 by 1 grows to
// it.
constexpr Vector2Int size = Screen::smallest;

/// On a display that only SDL sees.
class ScreenTest : public testing::Test
{
protected:
    // Held as the first member of the fixture: SDL's video is up before the Screen is built and
    // shuts down after the Screen is destroyed.
    struct Video
    {
        Video()
        {
            setenv("SDL_VIDEODRIVER", "dummy", 1);
            unsetenv("DISPLAY"); // or a session bus is started for it
            if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw std::runtime_error(SDL_GetError());
        }
        ~Video() { SDL_Quit(); }
    };

    // SDL numbers windows from 1 in the order of their creation: the fixture's screen is 1, and a
    // Screen made within a test is 2.
    static SDL_Surface* Shown(uint32_t window = 1) { return SDL_GetWindowSurface(SDL_GetWindowFromID(window)); }
    // Converts to RGBA32 with rows of exactly size.x * 4 bytes, because the surface may have
    // another format and padded rows, and then no comparison with Paint would hold.
    static std::vector<uint32_t> Pixels(uint32_t window = 1)
    {
        const SDL_Surface* const shown = Shown(window);
        std::vector<uint32_t> pixels(static_cast<size_t>(size.x) * size.y);
        SDL_ConvertPixels(size.x, size.y, shown->format->format, shown->pixels, shown->pitch, SDL_PIXELFORMAT_RGBA32,
                          pixels.data(), size.x * 4);
        return pixels;
    }
    static void Square(DrawList& to, Vector2 at, float side, const Colour& colour, const TexturePtr& texture = nullptr,
                       Material material = Material::Default)
    {
        to.Quad(texture,
                {{{at, colour, 0, 1},
                  {at + Vector2{0, side}, colour, 0, 0},
                  {at + Vector2{side, side}, colour, 1, 0},
                  {at + Vector2{side, 0}, colour, 1, 1}}},
                material);
    }
    // The walker is partly transparent. Painting him twice over the same ground, or leaving out
    // the ground below him, changes the pixels and is noticed.
    void Draw(float walkerX)
    {
        list.Reset({size.x, size.y});
        Square(list, {0, 0}, 150, {0.2f, 0.5f, 0.3f, 1});
        Square(list, {walkerX, 60}, 10, {0.9f, 0.1f, 0.2f, 0.7f});
    }

    const Video video;
    Screen screen{"Test", size};
    DrawList list;
};
} // namespace

TEST_F(ScreenTest, PaintsOnlyWhatDiffersUntilTheDisplayHasLostIt)
{
    Draw(20);
    screen.Show(list);
    EXPECT_EQ(Pixels(), Paint(list, size).Pixels());

    // Wipes the window without the screen's knowledge. Since the list hasn't changed, Show paints
    // nothing and the black stays.
    SDL_FillRect(Shown(), nullptr, 0);
    screen.Show(list);
    EXPECT_EQ(Pixels(), std::vector<uint32_t>(size_t{size.x} * size.y, 0xFF000000)) << "the list is the same";

    // The exposed event tells the screen that its picture is lost, so the next Show paints
    // everything. The walker then moves from 20 to 200, and both his old and his new place have to
    // be repainted.
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = SDL_WINDOWEVENT_EXPOSED;
    screen.Take(event);
    screen.Show(list);
    Draw(200);
    screen.Show(list);
    EXPECT_EQ(Pixels(), Paint(list, size).Pixels());
}

TEST_F(ScreenTest, IsTheSameWindowAfterItHasFilledTheDisplayAndFitsThere)
{
    const Vector2Int display = screen.Resolutions().at(0);
    screen.FillDisplay(display);
    EXPECT_EQ(screen.WindowSize(), display);
    EXPECT_EQ(screen.UnfilledSize(), size);
    screen.FillDisplay(std::nullopt);
    EXPECT_EQ(screen.WindowSize(), size);

    // A size beyond the display is cut down to the display.
    const Screen large("Large", {display.x * 2, display.y * 2});
    EXPECT_EQ(large.WindowSize(), display);
    EXPECT_EQ(Screen("Small", {1, 1}).WindowSize(), size);
}

TEST_F(ScreenTest, AGraphicsCardDrawsWhatIsPainted)
{
    // SDL reads the hint when a renderer is created, so it is set around this one constructor
    // only.
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "software"); // which stands in for one
    Screen card("Card", size);
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "");

    const auto tree = std::make_shared<Texture>(20, 20, 0xFF30A060);
    DrawList window; // is put together once, and shown in parts
    window.ResetPart();
    Square(window, {10, 100}, 40, {0.9f, 0.4f, 0.1f, 1}, nullptr, Material::Highlight);
    // This clip ends at 5 while the one around Append starts at 8, so nothing of the square should
    // remain where both apply. The grey square from 85 to 105 is cut at its right side.
    window.PushClip({0, 0, 5, 5});
    Square(window, {0, 0}, 40, {});
    window.PopClip();
    Square(window, {60, 100}, 20, {}, tree);
    Square(window, {85, 100}, 20, {}, tree, Material::Grey);

    Draw(20);
    Square(list, {120, 20}, 20, {1, 1, 1, 0.5f}, tree);
    list.PushClip({8, 90, 90, 100});
    list.Append(window, 0.8f);
    list.PopClip();
    Square(list, {150, 20}, 20, {0.5f, 0.5f, 0.5f, 0.5f}, nullptr, Material::Additive);
    card.Show(list);

    const std::vector<uint32_t> drawn = Pixels(2), painted = Paint(list, size).Pixels();
    int32_t different = 0;
    // Counts colour channels, not pixels, and leaves out alpha in the top byte. A difference of up
    // to 3 in 255 passes, as the two ways of drawing may round differently.
    for (size_t i = 0; i < drawn.size(); ++i)
        for (int shift = 0; shift < 24; shift += 8)
            different += std::abs(int32_t(drawn[i] >> shift & 0xFF) - int32_t(painted[i] >> shift & 0xFF)) > 3;
    EXPECT_EQ(different, 0);
}
