#pragma once

#include <atomic>
#include <future>
#include <thread>
#include <vector>

/// Runs work(0) to work(count - 1) on all processors. A failure of one is thrown once all are done.
template <class Work>
void InParallel(size_t count, const Work& work)
{
    std::atomic<size_t> next = 0;
    std::vector<std::future<void>> workers;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
        workers.push_back(std::async(std::launch::async,
                                     [&]
                                     {
                                         for (size_t item; (item = next++) < count;) work(item);
                                     }));
    for (auto& worker : workers) worker.wait();
    for (auto& worker : workers) worker.get();
}
