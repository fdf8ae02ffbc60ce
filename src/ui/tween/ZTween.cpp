/*
 * Runs a progress from 0 to 1, eases it and hands it to a function that changes an object. The
 * functions of the ZTween namespace supply one function that reads the start and one that applies
 * a value, and register the tween as a timer; the tool they return then sets up the tween already
 * registered. Each PlayLogic call moves the progress on, and the end of a pass decides on stop,
 * restart or turn before it is shown and reported. Start values are read at the first frame, not
 * when the tween is made.
 */
#include "ui/tween/ZTween.h"

#include "engine/controls/Graphic.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "framework/timers/ZTimerController.h"

#include <algorithm>
#include <cmath>

// ---- One tween

float ZTweenEvent::PlayLogic(float elapsed)
{
    // The phases fall through, so one call can begin, use up a delay and play the time left. The
    // result is 0 also for the step that ends the last pass; the call after that gives -1.
    if (phase == Phase::Begin)
    {
        Begin();
        // With a delay the object stays untouched until that is over, yet the start is reported
        // right away.
        if (phase != Phase::Delay) FirstFrame();
        mTimes = 0;
        Report(0, false);
    }
    if (phase == Phase::Delay)
    {
        mCurDelayTime -= elapsed;
        if (mCurDelayTime > 0) return 0;
        // Time beyond the delay counts for the pass: a delay of 0.5 with steps of 0.3 leaves 0.2,
        // then -0.1, so 0.1 is played.
        elapsed = -mCurDelayTime;
        phase = mIsInit ? Phase::Normal : Phase::Init;
    }
    if (phase == Phase::Init)
    {
        FirstFrame();
        phase = Phase::Normal;
    }
    if (phase != Phase::Normal) return -1;

    // Without a duration the step of 2 leaves the range in either direction, which ends the pass
    // at once.
    mProgress += mDuration > 0 ? mDir * elapsed / mDuration : 2 * mDir;
    // Exactly 1 still belongs to the pass, so one that has held there can run past it again and
    // end a second time.
    if (mProgress >= 0 && mProgress <= 1)
    {
        Show(mProgress);
        return 0;
    }
    // Has to be read before PassEnded, which moves the progress into the next pass.
    const bool isCompletion = mProgress >= 1;
    const int32_t times = mTimes + 1;
    PassEnded(times);
    // Shows the progress as PassEnded left it: an endless loop that reached 1.2 appears at 0.2,
    // while the last of a limited number is still at 1.2 and clamped to 1.
    Show(std::clamp(mProgress, 0.0f, 1.0f));
    // Set before the report, so that a reset made by the callback is not overwritten afterwards.
    mTimes = times;
    Report(times, isCompletion);
    return 0;
}

void ZTweenEvent::Begin()
{
    mTimes = -1;
    mProgress = 0;
    mDir = 1;
    mCurDelayTime = 0;
    // Comes last, as it sets the phase and, for a delay below 0, moves the progress just set: -0.5
    // with a duration of 2 begins at 0.25.
    Wait(mStartDelayTime);
}

/// Waits, or with a delay below 0 goes on as if it had begun earlier.
void ZTweenEvent::Wait(float delay)
{
    phase = delay > 0 ? Phase::Delay : Phase::Normal;
    if (delay > 0)
        mCurDelayTime = delay;
    else if (mDuration > 0)
        mProgress -= mDir * delay / mDuration;
}

void ZTweenEvent::FirstFrame()
{
    // Read once in the tween's life. A reset therefore goes back to the first start, not to where
    // the object stands by then.
    if (!std::exchange(mIsInit, true)) PlayInit();
    Show(0);
}

void ZTweenEvent::Show(float progress)
{
    const float value = mCustonEaseModeFun ? mCustonEaseModeFun(progress) : Ease(mEaseMode, progress);
    PlayFrame(value);
    // Called through a copy, so the callback can set another one without destroying the one that
    // runs.
    if (const auto update = mOnUpdate) update(value);
}

void ZTweenEvent::PassEnded(int32_t times)
{
    const bool holds = times % 2 == 1 && mTurnDelayTime > 0.0001f; // at its end, which then ends once more
    // The part run too far: 0.2 for 1.2 as for -0.2. Whole passes within one long step are
    // dropped, so 2.3 counts as one end.
    const float beyond = std::fabs(mProgress - std::trunc(mProgress));
    if (mTweenMode == TM_Onece)
    {
        mProgress = 1;
        if (holds)
            Wait(mTurnDelayTime);
        else
            phase = Phase::Over;
    }
    else if (mLoopTimes >= 1 && times >= mLoopTimes)
        phase = Phase::Over;
    else if (mTweenMode == TM_Loop)
    {
        mProgress = holds ? 1 : beyond;
        Wait(holds ? mTurnDelayTime : mStartDelayTime);
    }
    else
    {
        // What ran past the end is reflected: 1.2 forward goes on at 0.8 backward, and -0.2 at 0.2
        // forward.
        const bool wasForward = mProgress >= 1;
        mDir = wasForward ? -1 : 1;
        mProgress = wasForward ? 1 - beyond : beyond;
        Wait(wasForward ? mTurnDelayTime : mStartDelayTime);
    }
}

void ZTweenEvent::Report(int32_t times, bool isCompletion)
{
    if (mLoopTimes > 0 && times > 0 && times < mLoopTimes) return;
    // The direction picks the callback: a yoyo of 2 passes ends backward, so its last report is
    // mOnStart with 2.
    if (const auto report = isCompletion ? mOnComplete : mOnStart) report(times);
}

bool ZTweenEvent::ResetTimer()
{
    if (State() == ES_Stop) return TimerEvent::ResetTimer();
    ResetData();
    return true;
}

void ZTweenEvent::ResetData()
{
    TimerEvent::ResetData();
    Begin();
    // Puts the start value back at once, even when a delay is still to run. The phase has left
    // Begin by now, so the next step doesn't report the start again.
    FirstFrame();
    mTimes = 0;
    Report(0, false);
}

// ---- Its set-up

ZTweenTool& ZTweenTool::SetMode(ZTweenMode mode, int32_t times)
{
    TweenNode->mTweenMode = mode;
    TweenNode->mLoopTimes = times;
    return *this;
}
ZTweenTool& ZTweenTool::SetDuration(float seconds)
{
    TweenNode->mDuration = seconds;
    return *this;
}
ZTweenTool& ZTweenTool::SetEaseMode(ZEaseMode mode)
{
    TweenNode->mEaseMode = mode;
    // A curve would otherwise win over the mode in Show.
    TweenNode->mCustonEaseModeFun = nullptr;
    return *this;
}
ZTweenTool& ZTweenTool::SetEaseMode(std::function<float(float)> curve)
{
    TweenNode->mCustonEaseModeFun = std::move(curve);
    return *this;
}
ZTweenTool& ZTweenTool::SetDelay(float start, float turn)
{
    TweenNode->mStartDelayTime = start;
    TweenNode->mTurnDelayTime = turn;
    return *this;
}
ZTweenTool& ZTweenTool::SetOnStart(Owner owner, std::function<void(int32_t)> callback)
{
    TweenNode->mOnStart = WhileAlive(std::move(owner), std::move(callback));
    return *this;
}
ZTweenTool& ZTweenTool::SetOnComplete(Owner owner, std::function<void(int32_t)> callback)
{
    TweenNode->mOnComplete = WhileAlive(std::move(owner), std::move(callback));
    return *this;
}
ZTweenTool& ZTweenTool::SetOnUpdate(Owner owner, std::function<void(float)> callback)
{
    TweenNode->mOnUpdate = WhileAlive(std::move(owner), std::move(callback));
    return *this;
}
ZTweenTool& ZTweenTool::SetPause(bool isPause)
{
    TweenNode->PauseTimer(isPause);
    return *this;
}

// ---- What can be changed

namespace ZTween
{
namespace
{
ZTweenTool Start(SceneObject& object, std::function<void()> begin, std::function<void(float)> frame)
{
    auto tween = std::make_shared<ZTweenEvent>(std::move(begin), std::move(frame));
    // Ties the tween to the object, to which the move, scale and rotate functions below hold bare
    // references.
    tween->SetBody({&object, object.Name()});
    return ZTweenTool(ZTimerController::SetTimer(std::move(tween)));
}

/// From where it stands at its first frame to a value, or by one.
template <class Value, class Get, class Set>
ZTweenTool StartFrom(SceneObject& object, Get get, Set set, std::function<Value(const Value& start)> change)
{
    // Shared by both functions: first is the start, second the way from it. From 10 to 30 the way
    // is 20, so an eased value of 1.1 gives 32.
    auto start = std::make_shared<std::pair<Value, Value>>();
    return Start(
        object,
        [=]
        {
            start->first = get();
            start->second = change(start->first);
        },
        [=](float value) { set(start->first + start->second * value); });
}

/// Of the same kind on the object and below, that show.
template <class T>
std::vector<Handle<T>> Targets(T& target, bool withChildren)
{
    // The target is in whether it shows or not, and is skipped below so that it isn't listed
    // twice. The list is made at the first frame, so children that show only later don't follow.
    std::vector<Handle<T>> targets{&target};
    if (withChildren)
        for (T* child : target.Object().template GetAll<T>())
            if (child != &target && child->Object().IsActive()) targets.emplace_back(child);
    return targets;
}

const Colour& Get(const Graphic& graphic) { return graphic.GetColour(); }
void Set(Graphic& graphic, const Colour& colour) { graphic.SetColour(colour); }
const Colour& Get(const SpriteRenderer& sprite) { return sprite.colour; }
void Set(SpriteRenderer& sprite, const Colour& colour) { sprite.colour = colour; }

float Between(float from, float to, float value) { return from + (to - from) * value; }

template <class T>
ZTweenTool Recolour(T& target, bool withChildren, std::function<Colour(const Colour& present, float value)> colour)
{
    auto targets = std::make_shared<std::vector<Handle<T>>>();
    return Start(
        target.Object(), [=, first = Handle<T>(&target)] { *targets = Targets(*first, withChildren); },
        [=](float value)
        {
            // Handles are tested on every frame, as a child can go while the tween runs on.
            for (const Handle<T>& each : *targets)
                if (each) Set(*each, colour(Get(*each), value));
        });
}

template <class T>
ZTweenTool ChangeColour(T& target, const Colour& from, const Colour& to, bool withChildren)
{
    return Recolour(target, withChildren,
                    [=](const Colour&, float value) -> Colour
                    {
                        return {Between(from.r, to.r, value), Between(from.g, to.g, value),
                                Between(from.b, to.b, value), Between(from.a, to.a, value)};
                    });
}

template <class T>
ZTweenTool ChangeAlpha(T& target, float from, float to, bool withChildren)
{
    // Takes the present red, green and blue on every frame, so each target keeps its own colour.
    return Recolour(target, withChildren,
                    [=](const Colour& present, float value) { return present.WithAlpha(Between(from, to, value)); });
}

/// The way to an angle that is not longer than half a turn; more than a whole turn is meant as it is.
float ShorterWay(float way)
{
    // From 350 to 10 the way is -340 and becomes 20. At exactly half a turn the sign changes: 180
    // is gone as -180.
    if (way < -360 || way > 360) return way;
    return way >= 180 ? way - 360 : way <= -180 ? way + 360 : way;
}
} // namespace

ZTweenTool ZOMove(SceneObject& object, const Vector3& value, bool isRelative)
{
    return StartFrom<Vector3>(
        object, [&object] { return object.Position(); }, [&object](const Vector3& place) { object.SetPosition(place); },
        [=](const Vector3& start) { return isRelative ? value : value - start; });
}

ZTweenTool ZOMoveX(SceneObject& object, float value, bool isRelative)
{
    // An absolute move aims the other axes at their place at this call, not at the first frame.
    // Each frame writes the whole position, so of an X and a Y move at the same time the later
    // write counts.
    const Vector3 now = object.Position();
    return isRelative ? ZOMove(object, {value, 0}, true) : ZOMove(object, {value, now.y, now.z});
}

ZTweenTool ZOMoveY(SceneObject& object, float value, bool isRelative)
{
    const Vector3 now = object.Position();
    return isRelative ? ZOMove(object, {0, value}, true) : ZOMove(object, {now.x, value, now.z});
}

ZTweenTool ZOMoveZ(SceneObject& object, float value, bool isRelative)
{
    return ZOMove(object, {isRelative ? Vector2() : object.Position().Flat(), value}, isRelative);
}

ZTweenTool ZOScaleX(SceneObject& object, float value, bool isRelative)
{
    // The other axis gets no change when relative, and otherwise its present size as the aim.
    return ZOScale(object, {value, isRelative ? 0 : object.Scale().y}, isRelative);
}

ZTweenTool ZOScaleY(SceneObject& object, float value, bool isRelative)
{
    return ZOScale(object, {isRelative ? 0 : object.Scale().x, value}, isRelative);
}

ZTweenTool ZORotate(SceneObject& object, float degrees, bool isRelative)
{
    return StartFrom<float>(
        object, [&object] { return object.Rotation(); }, [&object](float angle) { object.SetRotation(angle); },
        [=](float start) { return isRelative ? degrees : ShorterWay(degrees - start); });
}

ZTweenTool ZOScale(SceneObject& object, Vector2 value, bool isRelative)
{
    return StartFrom<Vector2>(
        object, [&object] { return object.Scale(); }, [&object](const Vector2& scale) { object.SetScale(scale); },
        [=](const Vector2& start) { return isRelative ? value : value - start; });
}

ZTweenTool ZOColor(Graphic& graphic, const Colour& from, const Colour& to, bool withChildren)
{
    return ChangeColour(graphic, from, to, withChildren);
}
ZTweenTool ZOColor(SpriteRenderer& sprite, const Colour& from, const Colour& to, bool withChildren)
{
    return ChangeColour(sprite, from, to, withChildren);
}
ZTweenTool ZOFade(Graphic& graphic, float from, float to, bool withChildren)
{
    return ChangeAlpha(graphic, from, to, withChildren);
}
ZTweenTool ZOFade(SpriteRenderer& sprite, float from, float to, bool withChildren)
{
    return ChangeAlpha(sprite, from, to, withChildren);
}

ZTweenTool ZOCustom(SceneObject& object, Owner owner, std::function<void(float)> callback)
{
    // Nothing has to be read, hence the empty begin. Two lifetimes count here: the tween ends with
    // the object, the callback falls silent with its owner.
    return Start(object, [] {}, WhileAlive(std::move(owner), std::move(callback)));
}
} // namespace ZTween
