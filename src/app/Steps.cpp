#include "app/Steps.h"

#include "framework/SceneManager.h"
#include "framework/ZEngine.h"
#include "framework/ZEventManager.h"
#include "net/NetworkComponent.h"
#include "net/OneThreadSynchronizationContext.h"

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
        .start = {Init<SceneManager>, Init<ZEventManager>},
        .frame = {[] { OneThreadSynchronizationContext::Instance().Update(); },
                  [] { NetworkComponent::Instance().Update(); }},
        .quit = {[]
                 {
                     if (const auto session = NetworkComponent::Instance().mFirstSession) session->Dispose();
                 }},
    });
}
