#pragma once

#include "engine/drawing/DrawList.h"
#include "engine/drawing/SceneRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/time/Time.h"

#include <chrono>

/// Microseconds for a frame with its drawing list. `look` moves the camera, and gets how much of the way is done: 0
/// to 1.
template <class Look>
double PanFrames(ManualClock& clock, int frames, Look look)
{
    DrawList list;
    const auto began = std::chrono::steady_clock::now();
    for (int frame = 0; frame < frames; ++frame)
    {
        look(float(frame) / float(frames));
        clock.Advance(1 / 60.0);
        Time::NextFrame();
        Scene::Update();
        Scene::LateUpdate();
        list.Reset({1280, 720});
        SceneRenderer::DrawAll(list);
        Scene::FreeDestroyed();
    }
    return std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - began).count() / frames;
}
