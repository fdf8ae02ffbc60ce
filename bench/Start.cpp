// The first start of the delivered game on a machine and a later one, up to the login window, without drawing. Its
// picture stays for five seconds anyway, so the player waits for none of this but the very first unpacking on a slow
// disk. Most of a later start goes into the three large pictures of the loading screen and the login.
#include "app/Driver.h"
#include "app/WindowControls.h"
#include "engine/Platform.h"
#include "tests/TempFolder.h"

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
};

class Watch
{
public:
    void Show(const char* step)
    {
        const std::clock_t now = std::clock();
        std::printf("  %-34s %4.0f ms\n", step, 1000.0 * static_cast<double>(now - last) / CLOCKS_PER_SEC);
        last = now;
    }

private:
    std::clock_t last = 0;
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
        std::printf("%s\n", which);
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
