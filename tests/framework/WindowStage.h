/*
 * Gives window tests a main canvas, timers and managers to run on. The constructor writes the
 * canvas template to a temporary folder and sets the clock before it builds the objects from them;
 * Write then adds the test's own templates, and Frame plays one turn of the loop.
 */
#pragma once

#include "engine/Platform.h"
#include "engine/Scene.h"
#include "engine/Time.h"
#include "framework/SceneManager.h"
#include "framework/window/ZCMainCanvas.h"
#include "framework/ZEngineManager.h"
#include "framework/ZEventManager.h"
#include "framework/ZTimerController.h"
#include "tests/TempFolder.h"

#include <fstream>
#include <gtest/gtest.h>
#include <string>

/// A main canvas for windows whose templates the test writes, and a clock that stands still.
class WindowStage : public testing::Test
{
protected:
    WindowStage()
    {
        Platform::Get().packagedFolder = folder.path;
        Write("CommonControl/ZMainCanvas", "ZMainCanvas ZCMainCanvas ZUniversalPanel\n"
                                           "  F_Camera Camera\n"
                                           "  F_Canvas size=1280,720 Canvas\n"
                                           "    F_LowPlane Canvas\n"
                                           "    F_Plane active=false Canvas\n");
        Time::Use(&clock);
        ZEngineManager::Create("CommonControl/ZMainCanvas", nullptr);
        SceneObject::Create("Timers").Add<ZTimerController>();
        scenes.Init();
        ZEventManager::Instance().Init();
    }
    ~WindowStage() override
    {
        // The scene goes first, while the clock and the folder still exist. Time then lets go of
        // the clock, a member that is destroyed after this body.
        Scene::Clear();
        Time::Use(nullptr);
    }

    void Write(const std::string& name, const std::string& text)
    {
        // A name may hold folders, as in templates/CommonControl/ZMainCanvas.layout, so these are
        // made before the file.
        const auto file = folder.path / "templates" / (name + ".layout");
        std::filesystem::create_directories(file.parent_path());
        // The stream is a temporary and closes with this statement, so the text is written out
        // before a window is opened.
        std::ofstream(file) << text;
    }
    void Frame(double seconds = 0.1)
    {
        // Time moves before the updates, so they see the new moment. Destroyed objects are freed
        // last, after the steps that may still touch them.
        clock.Advance(seconds);
        Time::NextFrame();
        Scene::Update();
        Routines::Step();
        Scene::LateUpdate();
        Scene::FreeDestroyed();
    }
    /// The names of the open windows, from the back to the front.
    static std::string Open()
    {
        std::string names;
        for (const ZBasePlane* window : WindowStack::All()) names += window->HandleID + " ";
        return names;
    }

    TempFolder folder;
    ManualClock clock;
    SceneManager& scenes = SceneManager::Instance();
};
