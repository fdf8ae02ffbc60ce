#include "app/Screen.h"
#include "engine/painting/Painter.h"

#include <gtest/gtest.h>
#include <SDL2/SDL.h>

namespace
{
constexpr Vector2Int size{320, 200};

/// On a display that only SDL sees.
class ScreenTest : public testing::Test
{
protected:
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

    static SDL_Surface* Shown() { return SDL_GetWindowSurface(SDL_GetWindowFromID(1)); }
    static std::vector<uint32_t> Pixels()
    {
        std::vector<uint32_t> pixels(static_cast<size_t>(size.x) * size.y);
        SDL_ConvertPixels(size.x, size.y, Shown()->format->format, Shown()->pixels, Shown()->pitch,
                          SDL_PIXELFORMAT_RGBA32, pixels.data(), size.x * 4);
        return pixels;
    }
    void Draw(float walkerX)
    {
        list.Reset({size.x, size.y});
        const auto square = [&](Vector2 at, float side, const Colour& colour)
        {
            list.Quad(nullptr, {{{at, colour},
                                 {at + Vector2{0, side}, colour},
                                 {at + Vector2{side, side}, colour},
                                 {at + Vector2{side, 0}, colour}}});
        };
        square({0, 0}, 150, {0.2f, 0.5f, 0.3f, 1});
        square({walkerX, 60}, 10, {0.9f, 0.1f, 0.2f, 0.7f});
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

    SDL_FillRect(Shown(), nullptr, 0);
    screen.Show(list);
    EXPECT_EQ(Pixels(), std::vector<uint32_t>(size_t{size.x} * size.y, 0xFF000000)) << "the list is the same";

    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = SDL_WINDOWEVENT_EXPOSED;
    screen.Take(event);
    screen.Show(list);
    Draw(200);
    screen.Show(list);
    EXPECT_EQ(Pixels(), Paint(list, size).Pixels());
}
