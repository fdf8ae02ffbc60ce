#pragma once

#include <chrono>
#include <functional>
#include <vector>

namespace boost::asio
{
class io_context;
}

/// Where the main thread takes in what happened outside it: once per frame `Update` runs what other threads have
/// posted and what the sockets have ready, in order.
class OneThreadSynchronizationContext
{
public:
    static OneThreadSynchronizationContext& Instance();

    /// Runs the action at once on the main thread; from another thread, in the next `Update`.
    void Post(std::function<void()> action);

    /// For a line that may have more to read than a frame has time for: goes on with it behind the others, in the next
    /// frame if this one has been at it for long. Only on the main thread.
    void GoOnLater(std::function<void()> action);

    /// A failing action is logged and ends the drain; those behind it run in the next frame.
    void Update();

    /// The same, after waiting until there is something to run: for a program without frames. False when nothing came.
    bool UpdateAfter(int longestWaitMilliseconds);

    /// What sockets are made on. They need no lock: all their completions run in `Update`.
    boost::asio::io_context& Sockets() { return sockets; }

private:
    OneThreadSynchronizationContext();
    void BeginFrame();

    boost::asio::io_context& sockets;
    std::chrono::steady_clock::time_point frameBegan;
    std::vector<std::function<void()>> forNextFrame;
};
