#pragma once

#include "assets/PoolManager.h"
#include "engine/scene/Routine.h"
#include "framework/events/MsgMesh.h"
#include "framework/scene/LoadPercent.h"

#include <string>
#include <string_view>
#include <vector>

/// What is done for a kind of scene, step by step in this order. The program lists it in app/SceneWork.cpp.
struct SceneWork
{
    using Steps = std::vector<void (*)()>;

    std::string_view scene; // how its name begins
    Steps setUp;            // while the loading plane still covers it
    Steps enter;            // when it is shown
    bool settles = true;    // a moment passes between the two
    bool (*isReady)() = {}; // the plane covers it until then, for some seconds at most
};

/// Stands in every scene: its pool of objects, and the place where the scene's work is done.
class PoollMrg final : public PoolManager
{
public:
    /// The first of the works that fits a scene's name holds. `leave` is done for all of them.
    static void SetWork(std::vector<SceneWork> works, SceneWork::Steps leave);
    /// Prepares a scene in one frame, so that nothing meets it half made.
    static Routine SetUp(std::string scene, LoadPercent& percent);

    void Init() override;
    void End() override;
    using PoolManager::ReleasePool;
    void ReleasePool(SceneObject* asset) override;

private:
    MsgMesh mMsgMesh{this};
};

/// Gives its object back to the scene's pool some time after it was shown.
class DestroyObject final : public Component
{
public:
    float delay = 1; // seconds
    MEMBERS(delay)

    void OnEnable() override { running = StartRoutine(Wait()); }
    void OnDisable() override { running.Stop(); }

private:
    Routine Wait();
    RunningRoutine running;
};
