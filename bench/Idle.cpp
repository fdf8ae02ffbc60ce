// What the main screen adds to a frame in which nothing happens: allocations, and changes that make layouts work.

#include "app/Driver.h"
#include "app/WindowControls.h"
#include "engine/Log.h"
#include "framework/window/SceneManager.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

// Each thread has its own count, so what other threads allocate during a frame doesn't show in the
// main thread's figures.
static thread_local size_t allocations = 0;

void* operator new(size_t size)
{
    ++allocations;
    return std::malloc(size);
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

int main()
{
    Log::Enable(false);
    Driver driver;
    driver.EnterCity();
    driver.Step(15);
    // Plays 301 frames and returns the median of their allocations and how many frames had none.
    // The median keeps a few busy frames from deciding the result.
    const auto usualFrame = [&driver]
    {
        // The vector is made before the first count is read, so it doesn't add to a frame. With an
        // odd number of frames, element 150 is the exact middle after sorting.
        std::vector<size_t> counts(301);
        for (size_t& count : counts)
        {
            const size_t before = allocations;
            driver.Step(1.0f / 30);
            count = allocations - before;
        }
        std::ranges::sort(counts);
        return std::pair(counts[counts.size() / 2], std::ranges::count(counts, 0));
    };
    const SceneObject& screen = WindowControls::FindWindow("MainUIPanel").Object();
    const auto moves = [&screen]
    { return screen.Changes(SceneObject::Change::Place) + screen.Changes(SceneObject::Change::Tree); };

    // The counters keep running, so the changes are the difference of two readings. Both are taken
    // while the window is open, since the lambda refers to its object.
    const uint32_t movesBefore = moves();
    const auto [with, quietWith] = usualFrame();
    const uint32_t moved = moves() - movesBefore;
    SceneManager::Instance().CloseWindos("UIPanel/QPH/MainUIPanel");
    const auto [without, quietWithout] = usualFrame();
    std::printf("allocations in the median frame: %zu with the main screen, %zu without\n", with, without);
    std::printf("of 301 frames allocate nothing: %td with it, %td without\n", quietWith, quietWithout);
    std::printf("changes of its layout in these frames: %u\n", moved);
}
