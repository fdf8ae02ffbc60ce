/*
 * Plays a small set of states on a gate with a door below it and checks the values that the
 * animator gives to both. The fixture reads the states from text and lets a manual clock decide
 * how much time each Step passes, so values between two keys can be worked out exactly. A separate
 * test feeds faulty texts to AnimationStates and compares the messages.
 */
#include "engine/scene/StateAnimator.h"

#include "engine/controls/CanvasGroup.h"
#include "engine/scene/Scene.h"
#include "engine/time/Time.h"

#include <gtest/gtest.h>

class StateAnimatorTest : public testing::Test
{
protected:
    StateAnimatorTest()
    {
        Time::Use(&clock);
        SceneObject::Create("Door", &object);
        object.Add<CanvasGroup>();
        // A state line gives a name, a length in seconds and perhaps a loop; the indented lines
        // below it give an object, a property and its keys as TIME:VALUE. The dot stands for the
        // animated object itself. Lines with > are passages between states, with or without a
        // condition, and * is a passage from whichever state is playing.
        animator.states = std::make_shared<AnimationStates>("test", "# a gate\n"
                                                                    "Open 0.2\n"
                                                                    "  . alpha 0:0 0.2:1\n"
                                                                    "  Door position 0:0,0 0.1:10,0 0.2:10,20\n"
                                                                    "Idle 0.4 loop\n"
                                                                    "  Door rotation 0:0 0.4:40\n"
                                                                    "Shut 0.2\n"
                                                                    "  . alpha 0:0\n"
                                                                    "Open > Idle\n"
                                                                    "Idle > Shut guard=2\n"
                                                                    "* > Open knock\n");
        // The animator was added before it had states, so it is switched off and on once they are
        // there. The first test finds alpha at 0 before any step.
        object.SetActive(false);
        object.SetActive(true);
    }
    ~StateAnimatorTest() override { Time::Use(nullptr); }

    void Step(float seconds)
    {
        clock.Advance(seconds);
        Time::NextFrame();
        Scene::Update();
    }

    ManualClock clock;
    SceneObject& object = SceneObject::Create("Gate");
    StateAnimator& animator = object.Add<StateAnimator>();
};

TEST_F(StateAnimatorTest, PlaysStatesAndPassesFromOneToTheNext)
{
    const SceneObject& door = *object.Find("Door");
    EXPECT_EQ(object.Get<CanvasGroup>()->Alpha(), 0);
    // At 0.15 of 0.2 seconds alpha is 0.75. The door has passed its key at 0.1, so x stays at 10
    // while y is halfway to 20.
    Step(0.15f);
    EXPECT_NEAR(object.Get<CanvasGroup>()->Alpha(), 0.75f, 1e-5f);
    EXPECT_NEAR(door.Position().x, 10, 1e-4f);
    EXPECT_NEAR(door.Position().y, 10, 1e-4f);
    Step(0.1f);
    EXPECT_EQ(object.Get<CanvasGroup>()->Alpha(), 1) << "a state ends with its last values";
    EXPECT_EQ(animator.Current()->name, "Idle");
    // Idle starts from zero, without the 0.05 seconds by which the last step overran Open. After
    // 0.6 seconds it is at 0.6 / 0.4 = 1.5 turns, so the rotation is half of 40.
    Step(0.3f);
    Step(0.3f);
    EXPECT_NEAR(door.Rotation(), 20, 1e-3f);
    EXPECT_NEAR(animator.Progress(), 1.5f, 1e-3f);

    animator.SetNumber("guard", 2);
    // A step of no time is enough for a passage whose condition is met, even out of a loop that
    // has no end.
    Step(0);
    EXPECT_EQ(animator.Current()->name, "Shut");
    animator.SetTrigger("knock");
    Step(0);
    EXPECT_EQ(animator.Current()->name, "Open");
}

TEST_F(StateAnimatorTest, CrossFadesFromWhatIsShown)
{
    Step(0.1f);
    // The fade starts from the alpha of 0.5 that is shown and goes to the 0 of Shut, so it is at
    // 0.25 after half of its 0.1 seconds.
    animator.CrossFade("Shut", 0.1f);
    EXPECT_NEAR(object.Get<CanvasGroup>()->Alpha(), 0.5f, 1e-5f);
    Step(0.05f);
    EXPECT_NEAR(object.Get<CanvasGroup>()->Alpha(), 0.25f, 1e-5f);
    Step(0.05f);
    EXPECT_EQ(object.Get<CanvasGroup>()->Alpha(), 0);
    EXPECT_THROW(animator.Play("Ajar"), std::invalid_argument);
}

TEST_F(StateAnimatorTest, CallsAtMomentsOfAState)
{
    std::string called;
    animator.Listen("Open", 1, [&] { called += "opened "; });
    // An empty name listens to whichever state plays. Open passes its half once and Idle once in
    // each turn of 0.4 seconds, which makes two in the time that is left of the second.
    animator.Listen("", 0.5f, [&] { called += animator.Current()->name + " "; });
    for (int i = 0; i < 10; ++i) Step(0.1f);
    EXPECT_EQ(called, "Open opened Idle Idle ");
}

TEST(AnimationStatesTest, SaysWhereItIsWrong)
{
    const std::pair<const char*, const char*> cases[] = {
        {"", "test has no states"},
        {"Open", "test:1: expected STATE SECONDS [loop]"},
        {"  . alpha 0:0", "test:1: a state must come first"},
        {"Open 1\n  . height 0:0", "test:2: expected OBJECT PROPERTY TIME:VALUE …"},
        {"Open 1\n  . alpha 0", "test:2: \"0\" is not TIME:VALUE"},
        {"Open 1\n  . scale 0:1", "test:2: \"1\" is not x,y"},
    };
    // The try block is the body of the loop, so a caught failure leads on to the next case. Lines
    // are counted from 1.
    for (const auto& [text, message] : cases) try
        {
            AnimationStates("test", text);
            ADD_FAILURE() << text;
        }
        catch (const std::invalid_argument& failure)
        {
            EXPECT_STREQ(failure.what(), message);
        }
}
