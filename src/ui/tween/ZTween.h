#pragma once

#include "engine/Geometry.h"
#include "framework/timers/TimerEvent.h"
#include "ui/tween/Ease.h"

#include <functional>
#include <memory>

class Graphic;
class SceneObject;
class SpriteRenderer;

enum ZTweenMode : int32_t
{
    TM_Onece,
    TM_Loop, // from the beginning again
    TM_YoYo, // and back
};

/// Changes something from one value to another over time: a timer that is stepped every frame. It ends with the object
/// it changes.
///
/// Its passes are counted: OnStart gets 0 when it begins, OnComplete the number of the forward pass that ended, OnStart
/// that of the backward one. With a limited number of passes only the last end is reported.
class ZTweenEvent final : public TimerEvent
{
public:
    /// `begin` reads where things stand; `frame` applies the eased value.
    ZTweenEvent(std::function<void()> begin, std::function<void(float)> frame)
        : PlayInit(std::move(begin)), PlayFrame(std::move(frame))
    {
    }

    float mDuration = 1;
    ZTweenMode mTweenMode = TM_Onece;
    int32_t mLoopTimes = -1; // passes; below 1: endless
    ZEaseMode mEaseMode = PM_Line;
    std::function<float(float)> mCustonEaseModeFun; // instead of the mode
    float mStartDelayTime = 0;                      // before a forward pass; below 0 it begins further on
    float mTurnDelayTime = 0;                       // where it turns
    std::function<void(int32_t)> mOnStart, mOnComplete;
    std::function<void(float)> mOnUpdate;

    /// Of the present pass, not eased.
    float GetProgress() const { return mProgress; }

    float PlayLogic(float elapsed) override;
    bool ResetTimer() override;
    void ResetData() override;

private:
    enum class Phase
    {
        Begin,
        Init, // where things stand is still to be read
        Delay,
        Normal,
        Over,
    };
    void Begin();
    void FirstFrame();
    void Show(float progress);
    void Wait(float delay);
    void PassEnded(int32_t times);
    void Report(int32_t times, bool isCompletion);

    std::function<void()> PlayInit;
    std::function<void(float)> PlayFrame;
    Phase phase = Phase::Begin;
    bool mIsInit = false;
    float mProgress = 0, mDir = 1, mCurDelayTime = 0;
    int32_t mTimes = -1; // ends of passes so far
};

/// Sets a tween up, call by call:
///
///     ZTween::ZOMove(icon, {0, 150}, true).SetDuration(1.5f).SetEaseMode(PM_EaseOutQuart);
class ZTweenTool
{
public:
    explicit ZTweenTool(std::shared_ptr<ZTweenEvent> tween) : TweenNode(std::move(tween)) {}
    std::shared_ptr<ZTweenEvent> TweenNode;

    ZTweenTool& SetMode(ZTweenMode mode, int32_t times = -1);
    ZTweenTool& SetDuration(float seconds); ///< 0 ends it at its first step
    ZTweenTool& SetEaseMode(ZEaseMode mode);
    ZTweenTool& SetEaseMode(std::function<float(float)> curve);
    ZTweenTool& SetDelay(float start, float turn = 0);
    // The tween goes on without the callback once that one's owner is gone.
    ZTweenTool& SetOnStart(Owner owner, std::function<void(int32_t)> callback);
    ZTweenTool& SetOnComplete(Owner owner, std::function<void(int32_t)> callback);
    ZTweenTool& SetOnUpdate(Owner owner, std::function<void(float)> callback);
    ZTweenTool& SetPause(bool isPause);

    void Stop() { TweenNode->StopTimer(); } ///< without a report
    void Reset() { TweenNode->ResetTimer(); }
    float GetProgress() const { return TweenNode->GetProgress(); }
};

/// Starts tweens.
namespace ZTween
{
/// To a place, turn or size, or by one.
ZTweenTool ZOMove(SceneObject& object, const Vector3& value, bool isRelative = false);
ZTweenTool ZOMoveX(SceneObject& object, float value, bool isRelative = false);
ZTweenTool ZOMoveY(SceneObject& object, float value, bool isRelative = false);
ZTweenTool ZOMoveZ(SceneObject& object, float value, bool isRelative = false);
/// Degrees. To an angle it takes the shorter way round.
ZTweenTool ZORotate(SceneObject& object, float degrees, bool isRelative = false);
ZTweenTool ZOScale(SceneObject& object, Vector2 value, bool isRelative = false);
ZTweenTool ZOScaleX(SceneObject& object, float value, bool isRelative = false);
ZTweenTool ZOScaleY(SceneObject& object, float value, bool isRelative = false);

/// With `withChildren`, everything of the same kind that shows below it follows.
ZTweenTool ZOColor(Graphic& graphic, const Colour& from, const Colour& to, bool withChildren = false);
ZTweenTool ZOColor(SpriteRenderer& sprite, const Colour& from, const Colour& to, bool withChildren = false);
ZTweenTool ZOFade(Graphic& graphic, float from, float to, bool withChildren = false);
ZTweenTool ZOFade(SpriteRenderer& sprite, float from, float to, bool withChildren = false);

/// Calls back with the eased value.
ZTweenTool ZOCustom(SceneObject& object, Owner owner, std::function<void(float)> callback);
} // namespace ZTween
