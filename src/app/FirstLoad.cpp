/*
 * Runs the first load as one coroutine that awaits each stage before the next: versions, then
 * bundles, then managers. ZEngine's IsNoPack decides whether bundles are copied, downloaded and
 * loaded, or simply marked as loaded.
 */
#include "app/FirstLoad.h"

#include "assets/HotfixCode.h"
#include "assets/ZBundleManager.h"
#include "framework/scene/ZCLoadingPlane.h"
#include "framework/timers/ScriptsTime.h"
#include "framework/ZEngine.h"

Routine FirstLoad(ZBaseLoad& view, LoadPercent& progress)
{
    // Read once, so that both branches below agree although the coroutine is suspended between
    // them.
    const bool isNoPack = ZEngine::Instance().IsNoPack;
    co_await view.LoadVersions();
    if (isNoPack)
    {
        co_await view.DownloadUrl();
        ZBundleManager::IsLoadComplete = true;
    }
    else
    {
        auto& bundles = ZBundleManager::Instance();
        ScriptsTime::BeginTag("_LoadAssetBundles");
        co_await bundles.BenigCopyZip(progress);
        co_await view.DownloadUrl();
        co_await bundles.StartDownload(progress);
        co_await bundles.BeginLoadAssetBundle("", progress);
        ScriptsTime::ShowTimeTag("_LoadAssetBundles", "加载资源消耗");
    }
    ScriptsTime::BeginTag("_LoadManager");
    if (isNoPack)
        ZEngine::InitManager();
    else
        co_await HotfixCode::LoadManager();
    ScriptsTime::ShowTimeTag("_LoadManager", "加载单件管理器");
    co_await Seconds(0.1f);
}
