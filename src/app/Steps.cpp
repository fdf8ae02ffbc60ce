#include "app/Steps.h"

#include "framework/SceneManager.h"
#include "framework/ZEngine.h"
#include "framework/ZEventManager.h"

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
        .frame = {},
        .quit = {},
    });
}
