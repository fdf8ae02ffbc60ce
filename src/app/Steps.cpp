#include "app/Steps.h"

#include "framework/SceneManager.h"
#include "framework/ZEngine.h"
#include "framework/ZEventManager.h"
#include "net/NetworkComponent.h"
#include "net/OneThreadSynchronizationContext.h"
#include "save/BataManager.h"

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
    ZEngine::SetSteps({
        .start = {Init<SceneManager>, Init<ZEventManager>, Init<BataManager>},
        .frame = {[] { OneThreadSynchronizationContext::Instance().Update(); },
                  [] { NetworkComponent::Instance().Update(); }},
        .quit = {[] { BataManager::Instance().SaveAndWait(); },
                 []
                 {
                     if (const auto session = NetworkComponent::Instance().mFirstSession) session->Dispose();
                 }},
    });
}
