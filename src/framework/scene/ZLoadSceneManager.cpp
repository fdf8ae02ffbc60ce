/*
 * Queues requests for scenes and lets one run at a time. LoadScene checks and stores a request,
 * BeginNext opens the loading plane for the oldest, and the plane calls ReplaceScene and at the
 * end SwitchIsOver, which begins the next. `isSwitching` guards this cycle, so each way out of a
 * switch has to clear it.
 */
#include "framework/scene/ZLoadSceneManager.h"

#include "engine/EnumName.h"
#include "engine/Log.h"
#include "engine/scene/Scene.h"
#include "framework/Resources.h"
#include "framework/window/WindowStack.h"
#include "framework/ZResConfig.h"

#include <memory>

std::string ZLoadSceneManager::GetSceneName(GameProgress scene)
{
    const auto& renamed = Instance().mSceneProgress;
    // Names given by SetScene come first; GP_SCENE is accepted only with one.
    if (const auto found = renamed.find(scene); found != renamed.end()) return found->second;
    const std::string_view name = EnumName(scene);
    if (scene == GP_SCENE || name.empty()) throw std::invalid_argument("there is no such scene");
    // Cuts off the three characters of "GP_", so GP_City becomes "City".
    return scene == GP_NONE ? "None" : std::string(name.substr(3));
}

void ZLoadSceneManager::LoadScene(GameProgress scene, LoadMode mode)
{
    // Called for its exception: an unknown scene is refused before it enters the queue.
    GetSceneName(scene);
    mode.ToSceneName = scene;
    waiting.push_back(std::move(mode));
    BeginNext();
}

void ZLoadSceneManager::BeginNext()
{
    if (isSwitching || waiting.empty()) return;
    const auto mode = std::make_shared<LoadMode>(std::move(waiting.front()));
    waiting.pop_front();
    // Filled in now and not on request, because switches that were waiting ahead may have changed
    // the scene.
    mode->FromSceneName = mCurGameProgress;
    // Set before the plane opens, so a LoadScene call from an LT_Begin listener only queues.
    isSwitching = true;
    try
    {
        if (!WindowStack::Open(ZResConfig::FLOADINGPLANE, WT_NoClose, {mode}))
            throw std::runtime_error("the loading plane can't be opened");
    }
    catch (const std::exception&)
    {
        // The present scene goes on.
        WindowStack::Close(ZResConfig::FLOADINGPLANE, "", WT_Normal);
        SwitchIsOver();
        throw;
    }
}

void ZLoadSceneManager::ReplaceScene(GameProgress scene)
{
    const std::string name = GetSceneName(scene);
    Scene::Begin(name);
    // The empty scene leaves both progress fields alone, so the last one will be the real scene
    // before, not GP_NONE.
    if (scene == GP_NONE) return;
    mLastGameProgree = std::exchange(mCurGameProgress, scene);
    Fill(name);
}

void ZLoadSceneManager::LoadDirectScene(GameProgress scene)
{
    // Tests what GetSceneName would throw for, so an unknown scene is ignored here.
    if (mSceneProgress.contains(scene) || (scene != GP_SCENE && !EnumName(scene).empty())) ReplaceScene(scene);
}

void ZLoadSceneManager::LoadLevel(const std::string& name)
{
    if (name.empty()) return;
    Scene::Begin(name);
    Fill(name);
}

void ZLoadSceneManager::Fill(const std::string& name)
{
    if (const SceneObject* content = Resources::Template("Scenes/" + name))
        content->Clone(nullptr);
    else
        Log::Error("the scene " + name + " has no template");
}

void ZLoadSceneManager::SwitchIsOver()
{
    // Cleared first, as BeginNext returns while it is set.
    isSwitching = false;
    BeginNext();
}

Routine ZLoadSceneManager::SwitchIsBrokenOff()
{
    // The switch may have stopped after ChangeScene set this to false.
    isEnter = true;
    co_await NextFrame(); // the next plane can't be opened while this one is being destroyed
    SwitchIsOver();
}
