/*
 * Opens tips and the waiting window, and holds back tips whose layer is masked. ShowTips looks up
 * the layer's bit in mMaskCode and either queues the tip or opens its window; SetMaskCode later
 * sends the queued tips through ShowTips again. ShowWait keeps one bit for each requester in
 * mMaskWait and opens or closes the window by whether any bit is left.
 */
#include "framework/window/ZTipsManger.h"

#include "engine/Guarded.h"
#include "engine/Log.h"
#include "framework/window/SceneManager.h"
#include "framework/ZResConfig.h"
#include "framework/ZUniversalFunction.h"

namespace
{
// 3 gives 8. Numbers wrap at 32, so 32 shares its bit with 0.
int32_t Bit(int32_t number) { return static_cast<int32_t>(1u << (number & 31)); }

/// Who waits for "ShowWindowEvent" doesn't mean these.
ZBasePlane* OpenUntold(const char* path, const Args& args)
{
    ZBasePlane* window = nullptr;
    Guarded(path, [&] { window = WindowStack::Open(path, WT_Normal, args); });
    return window;
}
} // namespace

TipsParams TipsParams::Normal(std::string text) { return {std::move(text), 1, ZResConfig::CC_NORMALTIPS}; }
TipsParams TipsParams::Flow(std::string text) { return {std::move(text), 2, ZResConfig::CC_FLOWTIPS}; }

ZBasePlane* ZTipsManger::ShowTips(std::string text, bool isNormal)
{
    return ShowTips(isNormal ? TipsParams::Normal(std::move(text)) : TipsParams::Flow(std::move(text)));
}

ZBasePlane* ZTipsManger::ShowTips(TipsParams tip)
{
    ZTipsManger& tips = Instance();
    const int32_t layer = Bit(tip.lay);
    if (ZUniversalFunction::IsContainSameType(tips.mMaskCode, layer))
    {
        tips.mDelayData[layer].push_back(std::move(tip));
        return nullptr;
    }
    Log::Info(tip.path);
    const char* path = tip.path;
    return OpenUntold(path, {std::move(tip)});
}

bool ZTipsManger::CanRead()
{
    // Open windows of type UI_SOLID or UI_SOLF don't count here.
    return !WindowStack::IsActiveWindos(UI_NORMAL) && !WindowStack::IsActiveWindos(UI_TEMP) &&
           !WindowStack::GetActiveWindos(ZResConfig::CC_NORMALTIPS);
}

void ZTipsManger::SetMaskCode(int32_t lay, bool mask)
{
    mMaskCode = ZUniversalFunction::SetMaskCode(mMaskCode, Bit(lay), mask);
    if (mask) return;
    // The bit is already cleared, or ShowTips would queue these tips again. The queue is emptied
    // before the loop, so a tip held back meanwhile goes into a new one and doesn't disturb the
    // loop.
    for (TipsParams& tip : std::exchange(mDelayData[Bit(lay)], {})) ShowTips(std::move(tip));
}

ZBasePlane* ZTipsManger::ShowWait(int32_t lay, bool mask)
{
    ZTipsManger& tips = Instance();
    Handle<ZBasePlane>& window = tips.mWaitPlane;
    tips.mMaskWait = ZUniversalFunction::SetMaskCode(tips.mMaskWait, Bit(lay), mask);
    // A window that has begun to close counts as closed, so a new request opens another.
    const bool isOpen = window && !window->GetIsClose();
    if (tips.mMaskWait != 0 && !isOpen)
        window = OpenUntold(ZResConfig::CC_WAITPLANE, {});
    else if (tips.mMaskWait == 0 && isOpen)
        SceneManager::Instance().CloseWindos(window.Get());
    return window.Get();
}
