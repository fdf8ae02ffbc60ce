#pragma once

#include "engine/scene/Handle.h"
#include "framework/managers/ZManagerTemplate.h"

#include <algorithm>
#include <functional>
#include <memory>
#include <vector>

/// Calls of the unit world after seconds of real time. They go on only while that world is stepped, and end with the
/// scene.
class ZTTimer final : public ZManagerTemplate<ZTTimer>
{
public:
    struct Timer
    {
        double callTime; // seconds between two calls
        std::function<void()> callback;
        int tick; // calls that are left; 0 or less: no limit
        Owner owner;
        double startTime, currTime; // of the last call and of the last step, in seconds since start-up
        bool pause = false;         // it ends in the next step, after a call that is due then
        bool isOver = false;

        /// The seconds that had passed since the last call at the last step.
        double GetLeftTime() const { return std::max(0.0, currTime - startTime); }
    };

    /// Begins at the next step. Gives none without a time above 0 or a callback.
    std::shared_ptr<Timer> Register(double callTime, std::function<void()> callback, int tick = 0, Owner owner = {});
    /// It ends in the next step, after a call that is due then. One that is over, or none, is ignored.
    void UnRegister(const std::shared_ptr<Timer>& timer);
    /// At most one call of each timer, however late the step comes.
    void Step();

private:
    void OnClear() override;
    std::vector<std::shared_ptr<Timer>> mTimers;
};
