/*
 * Gives a test what windows need without the whole game: a temporary folder as the packaged
 * content, a canvas, timers, the window and event managers and a clock that moves only by hand. A
 * test writes its templates with Write before it opens them, then calls Frame to let time pass.
 * The canvas template has to be written before the canvas is created from it.
 */
#pragma once

#include "engine/Platform.h"
#include "engine/scene/Scene.h"
#include "engine/time/Time.h"
#include "framework/events/ZEventManager.h"
#include "framework/timers/ZTimerController.h"
#include "framework/window/SceneManager.h"
#include "framework/ZEngineManager.h"
#include "tests/TempFolder.h"

#include <fstream>
#include <gtest/gtest.h>

/// The main canvas, timers and events, with templates that the test writes itself and frames that it steps.
class WindowFixture : public testing::Test
{
protected:
    WindowFixture()
    {
        Platform::Get().packagedFolder = folder.path;
        Write("CommonControl/ZMainCanvas", "ZMainCanvas ZCMainCanvas ZUniversalPanel\n"
                                           "  F_Camera Camera\n"
                                           "  F_Canvas size=1280,720 Canvas\n"
                                           "    F_LowPlane Canvas\n"
                                           "    F_HigPlane\n"
                                           "    F_Plane active=false Canvas\n");
        Time::Use(&clock);
        ZEngineManager::Create("CommonControl/ZMainCanvas", nullptr);
        SceneObject::Create("Timers", &Scene::Persistent()).Add<ZTimerController>();
        SceneManager::Instance().Init();
        ZEventManager::Instance().Init();
    }
    ~WindowFixture() override
    {
        // The scene is cleared while the manual clock is still in use. Time must let go of the
        // clock here, because it is a member and is gone after this destructor.
        Scene::Clear();
        Time::Use(nullptr);
    }

    void Write(const std::string& name, const std::string& text) const
    {
        const auto file = folder.path / "templates" / (name + ".layout");
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file) << text;
    }
    void Frame(double seconds = 0.1)
    {
        // The clock moves first, so that the whole frame sees the new time; destroyed objects are
        // freed last, when no step of the frame can still come upon them.
        clock.Advance(seconds);
        Time::NextFrame();
        Scene::Update();
        Routines::Step();
        Scene::LateUpdate();
        Scene::FreeDestroyed();
    }

    TempFolder folder;
    ManualClock clock;
};
