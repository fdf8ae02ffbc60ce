/*
 * Touches an on-screen joystick through simulated input and checks its direction, the place of its
 * background and its reports of down and up. The fixture nests a background 100 wide in an area
 * 600 wide and steps the driver once before the first touch. Input takes effect in the next frame,
 * so a step follows every press, move and release. The last test does the same for chords of keys.
 */
#include "app/Driver.h"
#include "battle/control/VariableJoystick.h"
#include "battle/scene/KeyChords.h"
#include "engine/controls/Canvas.h"
#include "engine/controls/ZCImage.h"

#include <gtest/gtest.h>

class JoystickTest : public testing::Test
{
protected:
    JoystickTest()
    {
        SceneObject& canvas = SceneObject::Create("Canvas");
        canvas.SetRect({});
        canvas.Add<Canvas>();
        SceneObject& area = Image("Joystick", canvas, 600);
        background = &Image("Background", area, 100);
        stick = &area.Add<VariableJoystick>();
        stick->joystickType = JoystickType::Floating;
        stick->OnUiPointerDown = [this] { isDown = true; };
        stick->OnUiPointerUp = [this] { isDown = false; };
        driver.Step(0.1f);
    }
    static SceneObject& Image(const char* name, SceneObject& parent, float size)
    {
        SceneObject& image = SceneObject::Create(name, &parent);
        // The offsets reach half the size to either side, which centres the image on its anchor.
        image.SetRect({.offsetMin = {-size / 2, -size / 2}, .offsetMax = {size / 2, size / 2}});
        image.Add<ZCImage>();
        return image;
    }
    /// From 100 pixels right of the middle.
    void Pull(Vector2 way)
    {
        Input::Press(0, {740, 360});
        // The press gets a frame of its own; the joystick first comes to the finger, and the move
        // is then measured from there.
        driver.Step(0.05f);
        Input::Move(0, Vector2{740, 360} + way);
        driver.Step(0.05f);
    }

    Driver driver;
    SceneObject* background;
    VariableJoystick* stick;
    bool isDown = false;
};

TEST_F(JoystickTest, ComesUnderTheThumbSnapsAndSpringsBack)
{
    stick->SnapX = stick->SnapY = true;
    // Snapping chooses by angle: (80, 20) is about 14 degrees and becomes straight right, (-30,
    // 25) is about 40 degrees from the axis and becomes diagonal.
    for (const auto& [way, direction] : {std::pair<Vector2, Vector2>{{80, 20}, {1, 0}}, {{-30, 25}, {-1, 1}}})
    {
        Pull(way);
        EXPECT_TRUE(isDown);
        EXPECT_EQ(stick->Direction(), direction);
        EXPECT_NEAR(background->Position().x, 100, 0.01);
        Input::Release(0);
        // The background needs some time to glide back to the middle and fade to half its opacity.
        driver.Step(0.4f);
        EXPECT_FALSE(isDown);
        EXPECT_EQ(stick->Direction(), Vector2{});
        EXPECT_NEAR(background->Position().x, 0, 0.01);
        EXPECT_EQ(background->Get<ZCImage>()->GetColour().a, 0.5f);
    }
}

TEST_F(JoystickTest, ADynamicOneFollowsAndAHiddenOneLetsGo)
{
    stick->SetMode(JoystickType::Dynamic);
    Pull({75, 0});
    // The background's radius is 50. A pull of 75 is 25 too far, and the background follows by
    // that much, from 100 to 125.
    EXPECT_NEAR(background->Position().x, 125, 0.01);
    // The finger is still down here, so hiding the joystick must itself report the release.
    stick->Object().SetActive(false);
    EXPECT_FALSE(isDown);
}

TEST(KeyChordsTest, TakeTwoKeysAndNoThird)
{
    const auto chordOf = [](std::initializer_list<Key> keys)
    {
        Input::Reset();
        for (const Key key : keys) Input::KeyDown(key);
        Input::NextFrame();
        return KeyChords::CheckSecondKeyChange(Key::LeftControl);
    };
    // A mouse button does not count as a key of the chord, but Shift in the next check does and
    // spoils it. The letter comes back as a capital.
    EXPECT_EQ(chordOf({Key::LeftControl, Key::RightMouseButton, Key{'h'}}), 'H');
    EXPECT_EQ(chordOf({Key::LeftControl, Key::LeftShift, Key{'h'}}), std::nullopt);
    EXPECT_EQ(chordOf({}), std::nullopt);
}
