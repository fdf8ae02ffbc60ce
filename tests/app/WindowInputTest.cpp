/*
 * Feeds SDL events to WindowInput as a window would and watches what the game makes of them in the
 * city. Button, MoveMouse and Key build one event each, and Send hands it over and lets some
 * frames pass. The tests then read the view's centre, the count of taps, or the switches of the
 * settings panel.
 */
#include "app/WindowInput.h"
#include "app/Driver.h"
#include "app/WindowControls.h"
#include "city/view/CameraMoveController.h"
#include "common/map/IsometricUtil.h"
#include "engine/controls/ZCToggle.h"
#include "engine/Platform.h"
#include "framework/scene/RefreshScene.h"

#include <gtest/gtest.h>
#include <SDL2/SDL.h>

/// What players at a desktop try first.
class WindowInputTest : public testing::Test
{
protected:
    WindowInputTest() { driver.EnterCity(); }

    // The event is taken once; then each frame steps the input before the game, so the game sees
    // it in that same frame. Five frames of 0.02 make a tenth of a second. With frames = 0 nothing
    // is stepped, and the event falls into the same frame as the next one.
    void Send(const SDL_Event& event, int frames = 5)
    {
        const Vector2Int size = Platform::Get().screen;
        input.Take(event, size, size);
        for (; frames > 0; --frames)
        {
            input.Step(size, size);
            driver.Step(0.02f);
        }
    }
    void Button(uint32_t type, int number, int x)
    {
        SDL_Event event{};
        event.type = type;
        event.button.button = static_cast<uint8_t>(number);
        event.button.x = x;
        event.button.y = 300;
        Send(event);
    }
    void MoveMouse(int x, int frames = 5)
    {
        SDL_Event event{};
        event.type = SDL_MOUSEMOTION;
        event.motion.x = x;
        event.motion.y = 300;
        Send(event, frames);
    }
    void Key(uint32_t type, int code, int frames = 5)
    {
        SDL_Event event{};
        event.type = type;
        event.key.keysym.sym = code;
        Send(event, frames);
    }

    Driver driver;
    WindowInput input;
};

TEST_F(WindowInputTest, OtherButtonsAndTheArrowKeysMoveTheViewAndNeverTap)
{
    int taps = 0;
    // Takes the place of the scene's own tap handler, so each tap that gets through is counted.
    SceneGestures::Instance().onClickUp = [&](Vector2) { ++taps; };
    const auto rest = [] { CameraMoveController::current()->CameraToSelectPoint({}); }; // or it would glide on
    const auto x = [] { return IsometricUtil::View().Centre().x; };
    for (const int number : {SDL_BUTTON_RIGHT, SDL_BUTTON_MIDDLE})
    {
        rest();
        MoveMouse(1250); // over a button, and away in the same frame
        MoveMouse(600, 0);
        Button(SDL_MOUSEBUTTONDOWN, number, 600);
        // Three pixels are still no drag, so the view must not have moved at all.
        MoveMouse(603);
        EXPECT_EQ(x(), 0) << "a hand that trembles";
        // The hand pulls the ground 120 pixels to the left, so the centre of the view goes to the
        // right.
        for (const int to : {560, 520, 480}) MoveMouse(to);
        Button(SDL_MOUSEBUTTONUP, number, 480);
        EXPECT_GT(x(), 0.5f) << number;
    }
    const float width = IsometricUtil::View().width;
    rest();
    // 100 frames of 0.02 are two seconds of holding, in which the view has to travel more than 0.8
    // of its own width.
    Key(SDL_KEYDOWN, SDLK_LEFT, 100);
    Key(SDL_KEYUP, SDLK_LEFT);
    EXPECT_LT(x(), -0.8f * width) << "as long as the key is held";
    rest();
    // The key is up by now. If it still counted as held, the view would leave 0 during these
    // frames.
    driver.Step(0.2f);
    EXPECT_EQ(x(), 0);
    EXPECT_EQ(taps, 0);
}

TEST_F(WindowInputTest, AKeyFillsTheDisplayAndTheSettingsShowIt)
{
    int filled = 0;
    Platform::Get().resolutions = {{1920, 1080}};
    // Stands in for the real window: it notes the width to be filled, or 0 when the game asks for
    // the window back.
    Platform::Get().fillDisplay = [&](std::optional<Vector2Int> resolution)
    { filled = resolution ? resolution->x : 0; };
    driver.Open("SettingPanel");
    const auto isOn = [](const char* control) { return WindowControls::Find(control).Get<ZCToggle>()->IsOn(); };
    // The first press fills the display and the second undoes it. The two switches have to show
    // opposite states each time, in the panel that has been open since before the presses.
    for (const int width : {1920, 0})
    {
        Key(SDL_KEYDOWN, SDLK_F11);
        Key(SDL_KEYUP, SDLK_F11);
        EXPECT_EQ(filled, width);
        EXPECT_EQ(isOn("SettingPanel/Switch6/U_Toggle"), width > 0);
        EXPECT_EQ(isOn("SettingPanel/Switch7/U_Toggle"), width == 0);
    }
}
