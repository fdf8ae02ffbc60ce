#include "engine/Failures.h"

#include "engine/Log.h"

#include <mutex>
#include <utility>

namespace Failures
{
namespace
{
std::mutex keptLock;
std::vector<std::string> kept;
} // namespace

void Report(std::string text)
{
    Log::Error("FAILURE " + text); // plain progress is logged as errors too
    const std::lock_guard guard(keptLock);
    if (kept.size() < 20) kept.push_back(std::move(text));
}

std::vector<std::string> Take()
{
    const std::lock_guard guard(keptLock);
    return std::exchange(kept, {});
}
} // namespace Failures
