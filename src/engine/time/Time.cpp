/*
 * Keeps the program's time in one shared state, read from a clock that can be exchanged. NextFrame
 * must run once per frame: it measures the step since the last call, and the deltas, the scaled
 * seconds and the frame count stay as they are until the next.
 */
#include "engine/time/Time.h"

#include <algorithm>
#include <chrono>
#include <ctime>

namespace
{
class SystemClock final : public Clock
{
public:
    /// Of the machine's clocks the one that goes on while it sleeps: the game's time follows it between two logins.
    double Seconds() const override
    {
        timespec now{};
        clock_gettime(CLOCK_BOOTTIME, &now);
        return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
    }
    int64_t UnixMilliseconds() const override
    {
        using namespace std::chrono;
        return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
    }
};

// Stands before `state`, whose initialisers read it.
const SystemClock systemClock;
constexpr float longestFrame = 1.0f / 3;

struct State
{
    const Clock* clock = &systemClock;
    double start = systemClock.Seconds();
    double frameStart = 0; // real seconds
    double seconds = 0;    // scaled
    float delta = 0, unscaledDelta = 0;
    float scale = 1;
    int64_t frames = 0;
} state;
} // namespace

namespace Time
{
void Use(const Clock* clock)
{
    // Scale and frame count start over as well, and without a clock the system's is back. The
    // pointer is only kept, so the clock must outlive its use.
    state = {};
    if (clock) state.clock = clock;
    state.start = state.clock->Seconds();
}

double RealSeconds() { return state.clock->Seconds() - state.start; }
int64_t UnixMilliseconds() { return state.clock->UnixMilliseconds(); }

void NextFrame()
{
    const double now = RealSeconds();
    // A pause of 2 seconds counts as a third of one; the rest is not made up later.
    state.unscaledDelta = std::min(static_cast<float>(now - state.frameStart), longestFrame);
    state.delta = state.unscaledDelta * state.scale;
    state.frameStart = now;
    state.seconds += state.delta;
    ++state.frames;
}

double Seconds() { return state.seconds; }
float DeltaSeconds() { return state.delta; }
float UnscaledDeltaSeconds() { return state.unscaledDelta; }
int64_t FrameCount() { return state.frames; }
// Never negative, so scaled time can't run backwards. Counts from the next frame on.
void SetScale(float scale) { state.scale = std::max(0.0f, scale); }
float Scale() { return state.scale; }
} // namespace Time
