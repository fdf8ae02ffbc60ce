/*
 * Shows a loading sign while the player waits for the network and writes protocol messages to the
 * log. ShowDelay starts a timer that ends in NetDelay, which creates the sign at first use and
 * activates it afterwards. CloseDelay undoes both steps: it stops the timer and hides the sign,
 * but keeps the object for the next wait.
 */
#include "net/ZNetWork.h"

#include "framework/Debuge.h"
#include "framework/timers/Timer_Logic.h"
#include "framework/window/ZCMainCanvas.h"
#include "framework/ZEngineManager.h"
#include "net/NetworkComponent.h"

namespace ZNetWork
{
namespace
{
std::weak_ptr<Timer_Logic> mLogic; // that will show it
Handle<SceneObject> NetLoadEffect;

void StopWaiting()
{
    // mLogic is emptied before the timer stops, and lock() yields null for a timer that is gone,
    // so a repeated call does nothing.
    if (const auto timer = std::exchange(mLogic, {}).lock()) timer->StopTimer();
}
} // namespace

bool IsResponse() { return !NetLoadEffect || !NetLoadEffect->IsActiveSelf(); }

void ShowDelay(bool isShow)
{
    if (!isShow) return;
    // Without this, an earlier timer would still fire after CloseDelay, because mLogic tracks a
    // single one.
    StopWaiting();
    mLogic = Timer_Logic::SetTimer(Timer_Logic::Once(NetDelay), 0.5f);
}

void CloseDelay()
{
    StopWaiting();
    if (NetLoadEffect) NetLoadEffect->SetActive(false);
}

void NetDelay()
{
    if (!NetLoadEffect)
        NetLoadEffect =
            ZEngineManager::Create("UIPanel/UI/NetLoadingAnim", ZCMainCanvas::Instance().GetLayer(LT_Up_Load));
    // If creation gave nothing, the sign is skipped and the next call tries again.
    if (NetLoadEffect) NetLoadEffect->SetActive(true);
}

void OnNetDelay()
{
    if (!NetworkComponent::Instance().IsOnline) NetDelay();
}

void LogSent(std::string_view record, std::string_view json)
{
    Debuge::Log(fmt::format(
        "<color=#FFFF00>发送协议:</color> <color=#00FF00>{}</color>\n<color=#FFFFFF>内容: {}</color>", record, json));
}

void LogReceived(std::string_view record, int32_t opcode, std::string_view json)
{
    Debuge::Log(fmt::format("<color=#FF0000>收到协议:</color> <color=#00FF00>{}</color>  协议头: {}\n"
                            "<color=#FFFFFF>内容: {}</color>",
                            record, opcode, json));
}
} // namespace ZNetWork
