#pragma once

#include <cstdint>

/// The only source of time, so that a test steps an hour in a millisecond and gets the same result twice.
class Clock
{
public:
    virtual ~Clock() = default;
    /// Seconds since any fixed moment; never goes back.
    virtual double Seconds() const = 0;
    /// Milliseconds since 1970-01-01 00:00 UTC, as the device's calendar has it.
    virtual int64_t UnixMilliseconds() const = 0;
};

/// Stands still until it is moved.
class ManualClock final : public Clock
{
public:
    explicit ManualClock(int64_t unixMilliseconds = 1'700'000'000'000) : start(unixMilliseconds) {}
    void Advance(double seconds) { now += seconds; }
    /// Only the calendar is set forward, or back.
    void SetCalendar(int64_t milliseconds) { start += milliseconds; }
    double Seconds() const override { return now; }
    int64_t UnixMilliseconds() const override { return start + static_cast<int64_t>(now * 1000); }

private:
    int64_t start;
    double now = 0;
};

namespace Time
{
/// Takes the time from `clock` from now on and begins anew at 0; none brings the machine's clock back.
/// The clock must outlive its use.
void Use(const Clock* clock);

/// Real time since start-up, at this very moment.
double RealSeconds();
int64_t UnixMilliseconds();

/// Called once at the start of each frame; the values below hold for the whole frame.
void NextFrame();
/// Scaled game time since start-up and since the frame before: what animations, movement and waits follow.
/// A frame never counts for more than a third of a second.
double Seconds();
float DeltaSeconds();
float UnscaledDeltaSeconds();
int64_t FrameCount();

/// 0 stops the game, 2 plays it twice as fast.
void SetScale(float scale);
float Scale();
} // namespace Time
