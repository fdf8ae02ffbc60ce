/*
 * Carries out one scene switch as a routine, from opening the loading view to closing the plane.
 * Init takes the request and makes itself the current one; Switch runs ChangeScene, plays the
 * view's end and hands control back to ZLoadSceneManager, which may then begin the next request.
 * Failures in ChangeScene or in a hook are logged, and the closing steps still run. If the plane
 * is destroyed early, OnDestroy hands back control instead.
 */
#include "framework/scene/ZCLoadingPlane.h"

#include "engine/EnumName.h"
#include "engine/Failures.h"
#include "engine/Log.h"
#include "engine/time/Time.h"
#include "framework/events/ZEventManager.h"
#include "framework/managers/Manager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/timers/ScriptsTime.h"
#include "framework/window/SceneManager.h"
#include "framework/ZEngineManager.h"

COMPONENT(ZBaseLoad)
COMPONENT(ZCLoadingPlane)

void ZCLoadingPlane::Init(const Args& args)
{
    mCurLoadMode = args.Get<std::shared_ptr<LoadMode>>(0);
    Tell(LoadType::LT_Begin);

    const std::string& wanted = mCurLoadMode->PlaneName;
    view = ZEngineManager::PoolObject<ZBaseLoad>(wanted.empty() ? "CommonControl/NormalLoad" : wanted, &Object());
    if (!view) throw std::runtime_error("there is no loading view " + wanted);
    view->mMainPlane = this;
    view->mTool = mCurLoadMode;
    // The view's own answer decides whether it is pooled.
    view->IsPool = view->Init();
    // The request before this one is kept for its Lt_Back action. Having none marks the first
    // switch, which runs FirstLoad.
    mLastLoadMode = std::exchange(ZLoadSceneManager::Instance().current, mCurLoadMode);
    // Set only once the view stands: when Init throws earlier, OnDestroy finds nothing to break
    // off and BeginNext ends the switch itself.
    worksFor = &ZLoadSceneManager::Instance();
    StartRoutine(Switch());
}

/// Whoever destroys the plane ends its switch, but not those to come.
void ZCLoadingPlane::OnDestroy()
{
    // Started on the manager, because the routine has to outlast this plane.
    if (ZLoadSceneManager* scenes = worksFor.Get()) Routines::Start(scenes, scenes->SwitchIsBrokenOff(), "a switch");
    ZBasePlane::OnDestroy();
}

void ZCLoadingPlane::Tell(LoadType stage)
{
    ZEventManager::Instance().Send("LOADEVENT", {stage, mCurLoadMode});
    mCurLoadMode->PlayLoad(stage);
}

Routine ZCLoadingPlane::Switch()
{
    try
    {
        co_await ChangeScene();
    }
    catch (const std::exception& failure)
    {
        LogFailure(failure); // the game goes on with as much of the scene as there is
    }
    auto& scenes = ZLoadSceneManager::Instance();
    scenes.isEnter = true;
    co_await PlayView(&ZBaseLoad::PlayEnd);
    Guarded("the loading view", [this] { ZEngineManager::DeletObject(view.Get()); });
    // Must be empty before closing, or OnDestroy would treat the finished switch as broken off.
    worksFor = nullptr;
    CloseMySelf(true);
    ZEventManager::Instance().Send("LoadEvent");
    // Comes last, since it may open the loading plane for the next request at once.
    scenes.SwitchIsOver();
}

Routine ZCLoadingPlane::PlayView(Routine (ZBaseLoad::*hook)())
{
    try
    {
        // Calls through the member pointer, so the override of the actual view runs.
        co_await (*view.*hook)();
    }
    catch (const std::exception& failure)
    {
        LogFailure(failure);
    }
}

Routine ZCLoadingPlane::ChangeScene()
{
    auto& scenes = ZLoadSceneManager::Instance();
    const GameProgress target = mCurLoadMode->ToSceneName;
    const std::string name = ZLoadSceneManager::GetSceneName(target);

    co_await PlayView(&ZBaseLoad::PlayStart);
    ScriptsTime::BeginTag("_loadScene");
    SceneManager::Instance().CloseWindos("", true);
    if (!mLastLoadMode) co_await FirstLoad(*view);

    Tell(LoadType::LT_BeginMask);
    co_await PlayView(&ZBaseLoad::PlayResoureOver);
    scenes.isEnter = false;
    mLoadPercent.SetKD("LoadingScene");
    // The first load can leave the progress at 1; the scene's own part counts from 0.
    mLoadPercent.Reset();
    co_await Seconds(0.1f);

    ScriptsTime::BeginTag("_UnLoadSysBundles");
    // The empty scene comes between the two, so managers clear after the old scene is replaced and
    // before the new one is filled.
    scenes.ReplaceScene(GP_NONE);
    Manager::Clear();
    Log::Info(fmt::format("切场景进行清除内存写在这个方法里：{}", EnumName(target)));
    ScriptsTime::ShowTimeTag("_UnLoadSysBundles", "卸载当前场景消耗");
    ScriptsTime::BeginTag("_LoadSceneAsy");
    scenes.ReplaceScene(target);
    ScriptsTime::ShowTimeTag("_LoadSceneAsy", "切换场景消耗");
    mLoadPercent.GoOn(0.3f);
    if (scenes.setUpScene)
    {
        // Weighs the remaining 0.7: a set-up that is half done shows as 0.3 + 0.7 * 0.5 = 0.65.
        // The branch lives in this block until the set-up has been awaited.
        const auto rest = mLoadPercent.CreateBranch(1);
        ScriptsTime::BeginTag("_PreLoadObject");
        co_await scenes.setUpScene(name, *rest);
        ScriptsTime::ShowTimeTag("_PreLoadObject", "预加载消耗");
    }
    mLoadPercent.Over();

    // The earlier request hears of this through its own action only; no event is sent for Lt_Back.
    if (mLastLoadMode) mLastLoadMode->PlayLoad(LoadType::Lt_Back);
    Tell(LoadType::Lt_Enter);
    ScriptsTime::ShowTimeTag("_loadScene", "加载场景" + name + "总时间");
}

Routine ZCLoadingPlane::FirstLoad(ZBaseLoad& loading)
{
    constexpr double leastSeconds = 5; // the first picture stays that long
    const double start = Time::RealSeconds();
    const auto& load = ZLoadSceneManager::Instance().firstLoad;
    try
    {
        if (load) co_await load(loading, mLoadPercent);
    }
    catch (const std::exception& failure)
    {
        Failures::Report(failure.what());
        mLoadPercent.SetError(failure.what());
    }
    // Without its resources the game can't go on: the view says so, and the next start tries again.
    while (mLoadPercent.ErrorNum > 0) co_await NextFrame();

    // A load of 3.2 seconds leaves 1.8 to wait; one of five or more goes on at once.
    const double left = leastSeconds - (Time::RealSeconds() - start);
    if (left <= 0) co_return;
    mLoadPercent.GoOn(1, "", static_cast<float>(left));
    co_await RealSeconds(static_cast<float>(left));
}
