#pragma once

#include "net/OneThreadSynchronizationContext.h"

#include <chrono>

/// Runs frames until the condition holds; false when it takes longer than any sound run.
template <class Done, class Frame>
bool StepUntil(Done done, Frame frame)
{
    const auto start = std::chrono::steady_clock::now();
    while (!done())
    {
        if (std::chrono::steady_clock::now() - start > std::chrono::seconds(20)) return false;
        OneThreadSynchronizationContext::Instance().UpdateAfter(1);
        frame();
    }
    return true;
}
