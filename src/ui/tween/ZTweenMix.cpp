/*
 * Chains tweens by pausing all but the present one: at the end of its pass a tween calls
 * MemberEnded, which pauses it and lets Advance release the next. Advance also counts the rounds
 * and restarts, turns or stops at either end of the list. The tweens' callbacks hold this object's
 * address, so they have to be stopped before it goes, which the destructor does.
 */
#include "ui/tween/ZTweenMix.h"

ZTweenMix& ZTweenMix::SetMode(ZTweenMode mode, int32_t times)
{
    mMode = mode;
    mTimes = 0;
    mMaxTimes = times;
    return *this;
}

ZTweenMix& ZTweenMix::Append(ZTweenTool tween)
{
    // Endless, so that it reports every end of a pass; the sequence pauses it there.
    tween.SetMode(mMode, -1);
    const size_t member = mTweens.size();
    const auto behind = [](std::function<void(int32_t)> first, std::function<void(int32_t)> then)
    {
        return [first = std::move(first), then = std::move(then)](int32_t times)
        {
            if (first) first(times);
            then(times);
        };
    };
    ZTweenEvent& node = *tween.TweenNode;
    node.mOnStart = behind(std::move(node.mOnStart),
                           [this, member](int32_t times)
                           {
                               if (times != 0) MemberEnded(member); // played backwards to its start
                           });
    const float hold = node.mTurnDelayTime;
    node.mOnComplete = behind(std::move(node.mOnComplete),
                              [this, member, hold](int32_t times)
                              {
                                  // One that holds at its end reports twice; the second time it is over.
                                  if (mMode == TM_YoYo || hold <= 0.0001f || times % 2 == 0) MemberEnded(member);
                              });
    tween.SetPause(true);
    mTweens.push_back(std::move(tween));

    if (mIsOver)
    {
        mIsOver = false;
        mDirIndex = 1;
        // One before the new tween, as Advance steps on before it releases one.
        mIndex = static_cast<int32_t>(member) - 1;
        Advance();
    }
    return *this;
}

ZTweenMix& ZTweenMix::SetOnComplete(Owner owner, std::function<void(int32_t)> callback)
{
    mOnComplete = WhileAlive(std::move(owner), std::move(callback));
    return *this;
}

void ZTweenMix::Play()
{
    if (mTweens.empty()) return;
    // Backwards, so that the first tween's start is put back last and wins: after moves from 0 to
    // 10 and from 10 to 20, the object stands at 0.
    if (!std::exchange(mIsFirst, false))
        for (auto tween = mTweens.rbegin(); tween != mTweens.rend(); ++tween) tween->Reset();
    mIsOver = false;
    Begin();
}

void ZTweenMix::Begin()
{
    for (ZTweenTool& tween : mTweens) tween.SetPause(true);
    mDirIndex = 1;
    mIndex = -1;
    mTimes = 0;
    Advance();
}

void ZTweenMix::Advance()
{
    const auto count = static_cast<int32_t>(mTweens.size());
    while (!mIsOver)
    {
        mIndex += mDirIndex;
        if (mIndex >= 0 && mIndex < count)
        {
            mTweens[static_cast<size_t>(mIndex)].SetPause(false);
            return;
        }
        const int32_t round = mTimes++;
        const bool turns = mMode == TM_YoYo && mIndex >= count;
        mDirIndex = turns ? -1 : 1;
        // At a turn the next step lands on the last tween again: three tweens run 0, 1, 2, 2, 1,
        // 0, and each direction counts as a round.
        mIndex = turns ? count : -1;
        if (mMaxTimes >= 1 && round + 1 < mMaxTimes) continue;

        const bool isLast = mMode == TM_Onece || mMaxTimes >= 1;
        // Comes before the callback, which may play the sequence again. The loop is then left
        // without a look at mIsOver, or it would step on in the new run.
        if (isLast) Stop();
        if (const auto complete = mOnComplete) complete(round);
        if (isLast) return;
    }
}

void ZTweenMix::MemberEnded(size_t member)
{
    // The tween's own callback runs first and may have stopped the sequence, so the report can
    // come too late to count.
    if (mIsOver || static_cast<int32_t>(member) != mIndex) return;
    // Has to come before Advance, which may release this same tween again, as at a turn.
    mTweens[member].SetPause(true);
    Advance();
}

void ZTweenMix::Stop()
{
    mIsOver = true;
    for (ZTweenTool& tween : mTweens) tween.Stop();
}

void ZTweenMix::SetPause(bool isPause)
{
    if (mIndex >= 0 && mIndex < static_cast<int32_t>(mTweens.size()))
        mTweens[static_cast<size_t>(mIndex)].SetPause(isPause);
}
