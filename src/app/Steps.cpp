#include "app/Steps.h"

#include "app/SceneWork.h"
#include "common/DialogManager.h"
#include "common/FilesAndDevice.h"
#include "common/PoollMrg.h"
#include "framework/scene/ZCLoadingPlane.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/SceneManager.h"
#include "framework/ZEngine.h"
#include "framework/ZEventManager.h"
#include "net/MessageManage.h"
#include "net/MethodManage.h"
#include "net/NetworkComponent.h"
#include "net/OneThreadSynchronizationContext.h"
#include "save/BataManager.h"
#include "save/ZConfigManager.h"

namespace
{
template <class Manager>
void Init()
{
    Manager::Instance().Init();
}

void PrepareSceneSwitches()
{
    auto& scenes = ZLoadSceneManager::Instance();
    scenes.firstLoad = [](ZBaseLoad& view, LoadPercent&) -> Routine
    {
        co_await view.LoadVersions();
        co_await view.DownloadUrl();
    };
    scenes.setUpScene = PoollMrg::SetUp;
}

/// Messages of the windows' own layer come over UDP only.
void ReceiveHotfixMessages()
{
    ZEventManager::Instance().Add(
        "SendHotfixMessage", {},
        [](const Args& args)
        { MethodManage::Message(static_cast<uint16_t>(args.Get<int32_t>(0)), args.Get<std::vector<uint8_t>>(1)); });
}
} // namespace

void SetSteps()
{
    SetSceneWork();
    ZEngine::SetSteps({
        .start = {[] { ZCommonFunction::DeviceId = ZCommonFunction::GetDeviceId(); }, Init<SceneManager>,
                  Init<ZEventManager>, Init<BataManager>, Init<MessageManage>,
                  []
                  { NetworkComponent::Instance().ShowTips = [](const auto& text) { DialogManager::ShowTips(text); }; },
                  PrepareSceneSwitches, ReceiveHotfixMessages, [] { ZConfigManager::Instance().LoadConfig(); }},
        .frame = {[] { OneThreadSynchronizationContext::Instance().Update(); },
                  [] { NetworkComponent::Instance().Update(); }},
        .quit = {[] { BataManager::Instance().SaveAndWait(); },
                 []
                 {
                     if (const auto session = NetworkComponent::Instance().mFirstSession) session->Dispose();
                 }},
    });
}
