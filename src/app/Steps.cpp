#include "app/Steps.h"

#include "app/FirstLoad.h"
#include "app/SceneWork.h"
#include "assets/ZBundleManager.h"
#include "common/DialogManager.h"
#include "common/FilesAndDevice.h"
#include "common/PoollMrg.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/SceneManager.h"
#include "framework/ZEngine.h"
#include "framework/ZEventManager.h"
#include "net/MessageManage.h"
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
} // namespace

void SetSteps()
{
    SetSceneWork();
    ZEngine::SetSteps({
        .start = {[] { ZCommonFunction::DeviceId = ZCommonFunction::GetDeviceId(); }, Init<SceneManager>,
                  Init<ZBundleManager>, Init<ZEventManager>, Init<BataManager>, Init<MessageManage>,
                  []
                  { NetworkComponent::Instance().ShowTips = [](const auto& text) { DialogManager::ShowTips(text); }; },
                  []
                  {
                      ZLoadSceneManager::Instance().firstLoad = FirstLoad;
                      ZLoadSceneManager::Instance().setUpScene = PoollMrg::SetUp;
                  },
                  [] { ZConfigManager::Instance().LoadConfig(); }},
        .frame = {[] { OneThreadSynchronizationContext::Instance().Update(); },
                  [] { NetworkComponent::Instance().Update(); }},
        .quit = {[] { BataManager::Instance().SaveAndWait(); },
                 []
                 {
                     if (const auto session = NetworkComponent::Instance().mFirstSession) session->Dispose();
                 }},
    });
}
