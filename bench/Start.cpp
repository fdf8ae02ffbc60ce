// What the delivered game's start costs, up to the login window: processor time and time that passes, step by step, for
// the first start on a machine and for a later one. Drawing is left out; the download server's part is in it.
//
// Needs the target package.
#include "app/Driver.h"
#include "app/WindowControls.h"
#include "engine/Platform.h"
#include "tests/TempFolder.h"

#include <chrono>
#include <cstdio>
#include <ctime>
#include <sys/wait.h>
#include <unistd.h>

namespace
{
/// A step ends with the line that is logged then.
struct Step
{
    const char *name, *lastLine;
};
constexpr Step steps[] = {
    {"engine, managers, loading screen", "解压="},
    {"resources: unpacked", "ptxtpath="},
    {"tables; bundles opened", "加载资源消耗"},
    {"windows: asked for, fetched, checked", "更新DLL"},
};

class Watch
{
public:
    void Show(const char* step)
    {
        const std::clock_t used = std::clock();
        const auto now = std::chrono::steady_clock::now();
        std::printf("  %-40s %7.0f ms %7.0f ms\n", step, 1000.0 * static_cast<double>(used - lastUsed) / CLOCKS_PER_SEC,
                    std::chrono::duration<double, std::milli>(now - last).count());
        lastUsed = used;
        last = now;
    }

private:
    std::clock_t lastUsed = 0;
    std::chrono::steady_clock::time_point last = std::chrono::steady_clock::now();
};

void Start(const std::filesystem::path& folder)
{
    Platform::Get().packagedFolder.replace_filename("package");
    Watch watch;
    const Step* step = steps;
    Log::Listen(
        [&](Log::Level, std::string_view line)
        {
            if (step != std::end(steps) && line.find(step->lastLine) != line.npos) watch.Show(step++->name);
        });
    Driver driver(folder);
    driver.Begin();
    while (!WindowControls::IsShown("LoadLoginPanel")) driver.Step(0.1f);
    watch.Show("windows: loaded, login opened");
}
} // namespace

int main()
{
    const TempFolder folder;
    for (const char* which : {"first start", "later start"})
    {
        std::printf("%-42s processor     passed\n", which);
        std::fflush(stdout);
        if (fork() == 0) // each in a process of its own, as it is played
        {
            Start(folder.path);
            std::fflush(stdout);
            _exit(0);
        }
        wait(nullptr);
    }
}
