/*
 * Brings the game up, drives its frames and ends it. Init reads the build's settings, settles the
 * log switches, runs the registered start steps and creates the main canvas. Each frame then
 * stores the real time, runs the frame steps and the buttons, and last calls the hotfix module if
 * it has set an update function. SetSteps must come before Start to have its start steps run.
 */
#include "framework/ZEngine.h"

#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/scene/Scene.h"
#include "engine/time/Time.h"
#include "framework/Debuge.h"
#include "framework/hotfix/Hotfix.h"
#include "framework/PlayerManager.h"
#include "framework/Resources.h"
#include "framework/timers/ZTimerController.h"
#include "framework/window/SceneManager.h"
#include "framework/ZEngineManager.h"
#include "framework/ZResConfig.h"

ZEngine::Steps ZEngine::steps;

void ZEngine::SetSteps(Steps next) { steps = std::move(next); }

ZEngine& ZEngine::Start()
{
    ZEngine& engine = SceneObject::Create("ZEngine", &Scene::Persistent()).Add<ZEngine>();
    engine.Object().Add<ZTimerController>(); // after the engine, whose step of a frame comes first
    return engine;
}

void ZEngine::Init()
{
    Log::Info("---------------打开游戏--------------");
    serverPlat = static_cast<ServerPlat>(Settings::Number("build.serverPlat"));
    DebugType = static_cast<FDebugType>(Settings::Number("build.debugType"));
    gamePlatform = static_cast<GamePlatform>(Settings::Number("build.gamePlatform"));
    gameOperation = static_cast<GameOperation>(Settings::Number("build.gameOperation"));
    playerAgency = Settings::Number("build.playerAgency");
    IsNoPack = Settings::Flag("build.isNoPack");
    if (const auto code = Files::Read(Platform::Get().packagedFolder / ZResConfig::BUILDCODE))
        BuildleCode = std::stoi(*code);

    // Hiding the log is not kept as a debug type: it turns the log off and goes on as D_NONE.
    if (DebugType == D_HideLog)
    {
        DebugType = D_NONE;
        Log::Enable(false);
    }
    // An online build overrides the debug type from the settings, so this must stand before
    // mSetting is derived from it.
    if (serverPlat == SP_Online)
    {
        DebugType = D_NONE;
        isDemo = false;
    }
    const Vector2Int screen = Platform::Get().screen;
    // Width over height: 1080 x 1920 gives 0.56, a phone; 1536 x 2048 gives 0.75, a pad.
    IsPad = static_cast<float>(screen.x) / static_cast<float>(screen.y) > 0.61f;

    ZEConfigure::mServerPlat = serverPlat;
    // D_Leaker also switches on the log, so Has is true for both FE_Log and FE_Leaker.
    ZEConfigure::mSetting = DebugType == D_Log ? FE_Log : DebugType == D_Leaker ? FE_Log | FE_Leaker : FE_NONE;
    ZEngineManager::SetEngine(&Object());
    const std::string root = Settings::Text("server.resources");
    SceneManager::ResServerPath = root + "/statics";
    Debuge::LogError("资源下载地址=" + root + " SceneManager.ResServerPath=" + SceneManager::ResServerPath);

    for (const auto step : steps.start) step();
    if (SceneObject* canvas = ZEngineManager::Create("CommonControl/ZMainCanvas", &Scene::Persistent()))
        canvas->SetPosition({0, 5000});
    else
        throw std::runtime_error("there is no main canvas");

    // Must precede SetNetTime, which subtracts this value. The device's calendar serves as the
    // server's clock until SetNetTime is called again.
    PlayerManager::Instance().realtimeSinceStartup = Time::RealSeconds();
    PlayerManager::SetNetTime(Time::UnixMilliseconds());
}

void ZEngine::OnUpdate()
{
    // Comes first, so that the steps and the module see this frame's time.
    PlayerManager::Instance().realtimeSinceStartup = Time::RealSeconds();
    for (const auto step : steps.frame) step();
    buttons.Step();
    if (const auto update = Game::Hotfix().Update) update();
}

void ZEngine::OnLateUpdate()
{
    if (const auto update = Game::Hotfix().LateUpdate) update();
}

void ZEngine::InitManager()
{
    Log::Info("加载Dll");
    // A module that is loaded already isn't loaded again, only entered. When the package is
    // missing, that is logged and GotoHotfix is still called.
    if (!Game::Hotfix().IsLoaded())
    {
        if (const auto package = Resources::Read("Builds/Code/ZHotfix.dll.bytes"))
            Game::Hotfix().SyncLoadHotfixAssembly(*package);
        else
            Log::Error("热更文件不存在");
    }
    Game::Hotfix().GotoHotfix();
}

void ZEngine::Quit()
{
    // The program's own steps finish before the module is told.
    for (const auto step : steps.quit) step();
    if (const auto quit = Game::Hotfix().OnApplicationQuit) quit();
}
