#pragma once

#include "engine/scene/Handle.h"

#include <cstdint>
#include <memory>
#include <string>

class Component;

/// Whom a timer belongs to: it ends with them. Without an owner it goes on until it is stopped.
struct TimerOwner
{
    Owner owner;
    std::string name = "timer"; // for log lines

    TimerOwner() = default;
    TimerOwner(const Component* component);
    TimerOwner(const Trackable* owner, std::string name = "timer") : owner(owner), name(std::move(name)) {}
};

/// Work that goes on for a while: whether it runs, and for whom.
class TEvent
{
public:
    enum EventState
    {
        ES_Normal,
        ES_Stop,
        ES_Pause,
        ES_Reset // begins anew at the next update
    };

    TEvent();
    TEvent(const TEvent&) = delete;
    TEvent& operator=(const TEvent&) = delete;
    virtual ~TEvent() = default;

    virtual void StopTimer() { state = ES_Stop; }
    virtual void PauseTimer(bool isPause);
    /// Begins anew, also after its end. Refused, with a line in the log, when its owner is gone.
    virtual bool ResetTimer();
    virtual void ResetData();

    void SetBody(TimerOwner owner) { body = std::move(owner); }
    bool IsValid() const { return state != ES_Stop && !body.owner.IsGone(); }
    EventState State() const { return state; }
    /// Seconds since it was made or reset, pauses left out.
    float TotalTime() const;

protected:
    static double Now(); ///< milliseconds of the timers' clock

    EventState state = ES_Normal;
    TimerOwner body;
    double startTime; // ms
};

/// A timer that the machine calls at its time: the base of all that are stepped once a frame.
class TimerEvent : public TEvent, public std::enable_shared_from_this<TimerEvent>
{
public:
    void PauseTimer(bool isPause) override;
    bool ResetTimer() override;
    void ResetData() override;

    /// The work. Takes the seconds since the last update, gives the seconds until the next call; below 0 ends it.
    virtual float PlayLogic(float timeDp) = 0;

    void SetNextTime(float wait) { nextTime = Now() + wait * 1000; }

    int frequency = 0; ///< how many times it has been called since it was made or reset

private:
    friend class TimerMachine;

    double nextTime = 0;                       // ms
    double pauseTime = 0;                      // ms
    bool isPause = false;                      // as asked for last
    size_t runningPlace = 0, waitingPlace = 0; // in the machine's lists, while it stands there
};
