#pragma once

#include "ui/tween/ZTween.h"

#include <vector>

/// Plays tweens one after the other: once, again from the first, or back from the last to the first.
class ZTweenMix
{
public:
    ZTweenMix() = default;
    ZTweenMix(const ZTweenMix&) = delete;
    ~ZTweenMix() { Stop(); }

    /// For the tweens appended from now on. `times` is the number of rounds; below 1: endless.
    ZTweenMix& SetMode(ZTweenMode mode, int32_t times = -1);
    /// The sequence takes over the tween's mode. Appended after the end, it plays at once.
    ZTweenMix& Append(ZTweenTool tween);
    /// Gets the number of rounds played before the one that ended.
    ZTweenMix& SetOnComplete(Owner owner, std::function<void(int32_t)> callback);

    /// From the first one, also when it has played before.
    void Play();
    void Stop();
    void SetPause(bool isPause); ///< of the one that plays

    bool IsFrist() const { return mIsFirst; }
    bool IsOver() const { return mIsOver; }

private:
    void Begin();
    void Advance();
    void MemberEnded(size_t member);

    std::vector<ZTweenTool> mTweens;
    int32_t mIndex = -1, mDirIndex = 1;
    int32_t mTimes = 0, mMaxTimes = -1; // rounds
    ZTweenMode mMode = TM_Onece;
    std::function<void(int32_t)> mOnComplete;
    bool mIsFirst = true, mIsOver = false;
};
