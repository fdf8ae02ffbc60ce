// Opens and closes the same window 10,000 times and tells how much memory stays in use: it should not grow.
#include "app/Driver.h"
#include "framework/window/SceneManager.h"

#include <cstdio>
#include <malloc.h>

int main()
{
    Log::Enable(false);
    Driver driver;
    const auto openAndClose = [&driver](int times)
    {
        for (int i = 0; i < times; ++i)
        {
            driver.Open("DllTest", {1});
            driver.Step(0.02f);
            SceneManager::Instance().CloseWindos("UIPanel/QPH/DllTest");
            driver.Step(0.02f);
            driver.TakeEvents();
        }
        driver.Step(1);
        return mallinfo2().uordblks;
    };
    const size_t first = openAndClose(1'000); // fills caches and pools
    const size_t second = openAndClose(10'000);
    std::printf("in use after 1,000 windows: %zu KiB, after 10,000 more: %zu KiB (%.3f times)\n", first / 1024,
                second / 1024, static_cast<double>(second) / static_cast<double>(first));
}
