/*
 * Runs the work listed for a kind of scene: preparation behind the loading plane, the entering
 * steps on LOADEVENT and the leaving steps at the end. The lists lie in variables shared by the
 * whole program, so SetWork has to fill them before a scene is set up. Every step goes through Do,
 * in the order of its list.
 */
#include "assets/PoollMrg.h"

#include "engine/Guarded.h"
#include "engine/scene/Scene.h"
#include "engine/time/Time.h"
#include "framework/PlayerManager.h"
#include "framework/scene/LoadMode.h"

COMPONENT(PoollMrg)
COMPONENT(DestroyObject)

namespace
{
std::vector<SceneWork> works;
SceneWork::Steps leaveWork;

const SceneWork& WorkOf(std::string_view scene)
{
    static const SceneWork none;
    // The first prefix that fits wins, so a longer one has to stand before a shorter one: with
    // "Map" ahead of "MapWar", the scene "MapWar1" gets the work of "Map".
    for (const SceneWork& work : works)
        if (scene.starts_with(work.scene)) return work;
    return none;
}

/// One step that fails doesn't keep the player out of the scene.
void Do(std::string_view scene, void (*step)()) { Guarded(fmt::format("the work of scene {}", scene), step); }
} // namespace

void PoollMrg::SetWork(std::vector<SceneWork> next, SceneWork::Steps leave)
{
    works = std::move(next);
    leaveWork = std::move(leave);
}

Routine PoollMrg::SetUp(std::string scene, LoadPercent& percent)
{
    // This reference is still used after the waits below, so SetWork must not replace the list
    // while a SetUp is under way.
    const SceneWork& work = WorkOf(scene);
    if (work.setUp.empty()) co_return;
    for (const auto step : work.setUp) Do(scene, step);
    const double latest = Time::RealSeconds() + 5; // what can't be read keeps nobody out
    co_await Until([&work, latest] { return !work.isReady || work.isReady() || Time::RealSeconds() > latest; });
    percent.GoOn(work.settles ? "1/2" : "1/1", 1);
    if (!work.settles) co_return;
    co_await Seconds(0.1f);
    percent.GoOn("2/2", 1);
}

void PoollMrg::Init()
{
    mMsgMesh.RegEvent("LOADEVENT",
                      [](const Args& args)
                      {
                          if (args.Get<LoadType>(0) != LoadType::Lt_Enter) return;
                          const std::string scene = Scene::Active().Name();
                          for (const auto step : WorkOf(scene).enter) Do(scene, step);
                      });
}

void PoollMrg::End()
{
    PoolManager::End();
    mMsgMesh.Clear();
    for (const auto step : leaveWork) Do(Scene::Active().Name(), step);
    PlayerManager::Send("MoveSceneClearEvent");
}

void PoollMrg::ReleasePool(SceneObject* asset)
{
    if (!asset) return;
    if (auto* object = asset->Get<ZUnitObject>()) object->Clear();
    PoolManager::ReleasePool(asset);
}

Routine DestroyObject::Wait()
{
    co_await Seconds(delay);
    PoolManager::Instance().ReleasePool(&Object());
}
