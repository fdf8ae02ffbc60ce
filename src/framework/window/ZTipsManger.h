#pragma once

#include "framework/managers/ZManagerTemplate.h"
#include "framework/window/ZBasePlane.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

/// A short text for the player. Its window gets it as the only argument and shows `Context`.
struct TipsParams
{
    std::string Context;
    int32_t lay;      // the layer that holds it back while it is masked
    const char* path; // of the window

    static TipsParams Normal(std::string text);
    static TipsParams Flow(std::string text); ///< floats away by itself
};

/// Opens tips, holds them back while their layer is masked, and shows that the game waits for something. Features show
/// a tip with DialogManager::ShowTips, which translates it.
class ZTipsManger final : public ZManagerTemplate<ZTipsManger>
{
public:
    /// The tip's window; none when it can't be opened or has to wait.
    static ZBasePlane* ShowTips(std::string text, bool isNormal);
    static ZBasePlane* ShowTips(TipsParams tip);
    /// For news that can wait: whether neither a window nor another tip is open.
    static bool CanRead();

    /// Holds back the tips of a layer. Unmasked, it shows those that have waited, the oldest first.
    void SetMaskCode(int32_t lay, bool mask);

    /// The waiting window is open while at least one of the requesters, numbered 0 to 31, asks for it.
    static ZBasePlane* ShowWait(int32_t lay, bool mask);

private:
    int32_t mMaskCode = 0;
    std::map<int32_t, std::vector<TipsParams>> mDelayData; // by the bit of the layer
    int32_t mMaskWait = 0;
    Handle<ZBasePlane> mWaitPlane;
};
