#pragma once

#include "engine/Args.h"
#include "framework/timers/Timer_Coroutine.h"
#include "framework/timers/Timer_Frequency.h"
#include "framework/timers/Timer_Logic.h"

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

using AnyCallEvent = std::function<void(const Args&)>;
using GetEvent = std::function<Arg(const Args&)>;

/// The event listeners and timers of one owner, which all end with Clear or with the mesh:
///
///     MsgMesh mMsgMesh{this};
///     mMsgMesh.RegEvent("F2C_RenameName", [this](const Args&) { ShowName(); });
class MsgMesh
{
public:
    /// With the scene object's component it belongs to, nothing is called once that is destroyed.
    explicit MsgMesh(const Trackable* owner = nullptr) : mOwner(owner) {}
    MsgMesh(const MsgMesh&) = delete;
    MsgMesh& operator=(const MsgMesh&) = delete;
    ~MsgMesh() { Clear(); }

    /// One listener for each event: a second one is refused with an exception.
    void RegEvent(const std::string& name, AnyCallEvent listener);
    /// The same for an event with one argument.
    template <class T>
    void RegAction(const std::string& name, std::function<void(T)> listener)
    {
        RegEvent(name, [listener = std::move(listener)](const Args& args) { listener(args.Get<T>(0)); });
    }
    /// Answers the questions of that name, unless somebody else does already.
    void RegGetEvent(const std::string& name, GetEvent answer);
    void ClearEvent(const std::string& name);
    void ClearAllEvent();

    std::shared_ptr<Timer_Logic> RegTimer(Timer_Logic::TimerCall call, float wait,
                                          std::optional<TimerOwner> owner = {});
    std::shared_ptr<Timer_Frequency> RegFrequency(Timer_Frequency::TimerCall call, int count,
                                                  std::optional<TimerOwner> owner = {});
    std::shared_ptr<Timer_Coroutine> RegCoroutine(Routine routine, Timer_Coroutine::TimerCall finish = {},
                                                  std::optional<TimerOwner> owner = {});
    /// A routine that goes on with the timers.
    std::shared_ptr<TEvent> RegCYield(Routine routine, std::function<void()> finish = {});

    void Clear();

private:
    template <class T>
    std::shared_ptr<T> Keep(std::shared_ptr<T> timer);

    TimerOwner mOwner;
    std::map<std::string, int64_t> mEvents; // the listener's number
    std::vector<std::weak_ptr<TEvent>> mTimers;
};
