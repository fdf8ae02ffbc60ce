/*
 * Sets up a small scene from template text and drives it frame by frame, so that tests can touch
 * controls and see what follows. The constructor puts its own clock and screen size in place of
 * the real ones, and the destructor undoes the shared state. Input calls only note what the finger
 * does and then run a frame with Step, in which the controls get to see it.
 */
#pragma once

#include "engine/controls/Canvas.h"
#include "engine/input/Input.h"
#include "engine/input/PointerInput.h"
#include "engine/Platform.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "engine/time/Time.h"

#include <stdexcept>
#include <string>
#include <string_view>

/// A screen of 400 by 300 pixels with the controls of one template, a clock that stands still, and a finger.
class Stage
{
public:
    explicit Stage(std::string_view controls)
    {
        Time::Use(&clock);
        Platform::Get().screen = {400, 300};
        const Template read("Stage", "Stage size=400,300 Canvas reference=400,300\n" + std::string(controls),
                            [](std::string_view) { return std::string(); });
        root = &read.Prototype().Clone(&Scene::Active());
        Move({399, 299}); // the mouse waits in the corner
    }
    ~Stage()
    {
        // The scene goes first, while the clock is still in use, and Time lets go of the clock
        // before this object and the clock in it are gone.
        Scene::Clear();
        PointerInput::Reset();
        Input::Reset();
        Time::Use(nullptr);
    }

    void Step(int frames = 1)
    {
        for (; frames > 0; --frames)
        {
            // Each frame lasts 0.02 seconds, so 50 frames make one second. Time and input move on
            // before routines and objects look at them, and destroyed objects are freed last.
            clock.Advance(0.02);
            Time::NextFrame();
            Input::NextFrame();
            PointerInput::Step();
            Routines::Step();
            Scene::Update();
            Scene::LateUpdate();
            Scene::FreeDestroyed();
        }
    }

    SceneObject& Find(std::string_view name) const
    {
        SceneObject* found = root->Find(name);
        if (!found) throw std::invalid_argument("no " + std::string(name) + " on the stage");
        return *found;
    }
    template <class T>
    T& Get(std::string_view name) const
    {
        return *Find(name).Get<T>();
    }

    void Press(Vector2 place)
    {
        Input::Press(0, place);
        Step();
    }
    void Move(Vector2 place)
    {
        Input::Move(0, place);
        Step();
    }
    void Release()
    {
        Input::Release(0);
        Step();
    }
    void Click(Vector2 place)
    {
        // Pressing and releasing take a frame each, so a click moves the clock by 0.04 seconds.
        Press(place);
        Release();
    }
    void Click(std::string_view name) { Click(Canvas::AreaOnScreen(Find(name)).Centre()); }

    ManualClock clock;
    SceneObject* root = nullptr;
};
