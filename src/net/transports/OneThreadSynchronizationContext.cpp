/*
 * Gathers posted actions and socket completions in one io_context, which the main thread drains
 * once per frame. `BeginFrame` notes the time and queues what was put off; then the handlers run
 * until none is ready.
 */
#include "net/transports/OneThreadSynchronizationContext.h"

#include "engine/Failures.h"

#include <boost/asio/io_context.hpp>
#include <boost/asio/post.hpp>
#include <thread>

namespace
{
// Libraries are loaded by the main thread.
const std::thread::id mainThreadId = std::this_thread::get_id();

template <class Run>
void Drain(boost::asio::io_context& sockets, Run run)
{
    // An io_context that ran out of work counts as stopped and would run nothing more until
    // restarted.
    sockets.restart();
    try
    {
        run();
    }
    catch (const std::exception& failure)
    {
        Failures::Report(fmt::format("posted to the main thread: {}", failure.what()));
    }
}
} // namespace

OneThreadSynchronizationContext& OneThreadSynchronizationContext::Instance()
{
    static OneThreadSynchronizationContext instance;
    return instance;
}

// Never freed: managers close their sockets later than any order of destruction could promise.
OneThreadSynchronizationContext::OneThreadSynchronizationContext() : sockets(*new boost::asio::io_context) {}

void OneThreadSynchronizationContext::Post(std::function<void()> action)
{
    // On the main thread the action overtakes those still queued, and its exceptions reach the
    // caller.
    if (std::this_thread::get_id() == mainThreadId)
        action();
    else
        boost::asio::post(sockets, std::move(action));
}

void OneThreadSynchronizationContext::GoOnLater(std::function<void()> action)
{
    constexpr std::chrono::milliseconds longEnough(10);
    // `poll` also runs what is posted while it runs, so a line that keeps posting itself would
    // never let the frame end. After 10 ms it goes to `forNextFrame`, which has no lock.
    if (std::chrono::steady_clock::now() - frameBegan < longEnough)
        boost::asio::post(sockets, std::move(action));
    else
        forNextFrame.push_back(std::move(action));
}

void OneThreadSynchronizationContext::BeginFrame()
{
    frameBegan = std::chrono::steady_clock::now();
    for (auto& action : std::exchange(forNextFrame, {})) boost::asio::post(sockets, std::move(action));
}

void OneThreadSynchronizationContext::Update()
{
    BeginFrame();
    Drain(sockets, [this] { sockets.poll(); });
}

bool OneThreadSynchronizationContext::UpdateAfter(int longestWaitMilliseconds)
{
    BeginFrame();
    bool hasCome = true; // also what fails
    Drain(sockets,
          [&]
          {
              hasCome = sockets.run_one_for(std::chrono::milliseconds(longestWaitMilliseconds)) > 0;
              // The time spent waiting must not count against the 10 ms of `GoOnLater`.
              frameBegan = std::chrono::steady_clock::now();
              sockets.poll();
          });
    return hasCome;
}
