// How many processor cores the game keeps busy at 60 frames a second, with all its threads, in a real window of
// 1280 × 740 on a screen without a graphics card. As it is: what differs is painted; and the same scene with everything
// drawn in every frame, by what the system has in place of a card.
#include "app/CityDriver.h"
#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "app/Program.h"
#include "app/Screen.h"
#include "city/people/Routes.h"
#include "city/view/CameraMoveController.h"
#include "engine/Log.h"
#include "engine/Platform.h"

#include <chrono>
#include <csignal>
#include <cstdio>
#include <ctime>
#include <fmt/format.h>
#include <functional>
#include <SDL2/SDL.h>
#include <stdexcept>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace
{
constexpr Vector2Int size{1280, 740};
constexpr float frameSeconds = 1.0f / 60;

/// A display that nobody sees, drawn by the processor.
class VirtualDisplay
{
public:
    VirtualDisplay()
    {
        int ready[2];
        if (pipe(ready) != 0) throw std::runtime_error("there is no pipe");
        if (process = fork(); process == 0)
        {
            prctl(PR_SET_PDEATHSIG, SIGTERM);
            const std::string answer = std::to_string(ready[1]);
            execlp("Xvfb", "Xvfb", "-displayfd", answer.c_str(), "-screen", "0", "1280x740x24", "-nolisten", "tcp",
                   nullptr);
            _exit(1);
        }
        close(ready[1]);
        FILE* const told = fdopen(ready[0], "r");
        int number = 0;
        const bool isReady = std::fscanf(told, "%d", &number) == 1;
        std::fclose(told);
        if (!isReady) throw std::runtime_error("Xvfb doesn't start");
        setenv("DISPLAY", fmt::format(":{}", number).c_str(), 1);
        setenv("SDL_VIDEODRIVER", "x11", 1);
    }
    ~VirtualDisplay()
    {
        kill(process, SIGTERM);
        waitpid(process, nullptr, 0);
    }

private:
    pid_t process;
};

double ProcessSeconds()
{
    timespec now{};
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

using Moving = std::function<void(int frame)>;

/// A window of its own for each measurement.
double Cores(Driver& driver, bool drawsAll, const Moving& move)
{
    constexpr int warmUp = 30, frames = 180;
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, drawsAll ? "opengl" : "");
    Screen screen("Cores", size);
    Platform::Get().screen = screen.Size();
    DrawList picture;
    double start = 0;
    for (int frame = 0; frame < warmUp + frames; ++frame)
    {
        if (frame == warmUp) start = ProcessSeconds();
        const auto next = std::chrono::steady_clock::now() + std::chrono::duration<double>(frameSeconds);
        for (SDL_Event event; SDL_PollEvent(&event);) screen.Take(event);
        if (move) move(frame);
        driver.Step(frameSeconds);
        Program::Draw(picture);
        if (drawsAll) screen.Renew();
        screen.Show(picture);
        std::this_thread::sleep_until(next);
    }
    return (ProcessSeconds() - start) / (frames * frameSeconds); // a frame that is late counts as one in time
}

/// `prepare` comes before each measurement.
void Measure(Driver& driver, const char* scene, const Moving& move = {}, const std::function<void()>& prepare = {})
{
    double cores[2] = {1e9, 1e9};
    for (int round = 0; round < 2; ++round)
        for (const bool drawsAll : {false, true})
        {
            if (prepare) prepare();
            cores[drawsAll] = std::min(cores[drawsAll], Cores(driver, drawsAll, move));
        }
    std::printf("%-24s %.2f cores, with everything drawn %.2f: %.1f times as much\n", scene, cores[0], cores[1],
                cores[1] / cores[0]);
    std::fflush(stdout);
}

void Do(Driver& driver, std::initializer_list<const char*> commands)
{
    for (const char* command : commands) DriverCommands::Run(driver, command);
}
/// Streets with people who stroll on them.
void FillTheStreets(Driver& driver)
{
    constexpr int walkers = 50;
    std::vector<int64_t> wells;
    for (const int32_t j : {-4, 0, 4})
    {
        for (int32_t i = -8; i <= 8; ++i) CityDriver::Place(2001, {i, j});
        for (const int32_t i : {-4, 4}) wells.push_back(CityDriver::Place(6017, {i, j + 1}));
    }
    for (int n = 0; n < walkers; ++n)
    {
        Routes::PeopleFindPathAtBuild(wells[static_cast<size_t>(n) % wells.size()], 12008, AnimatoinEnum::WORKER12008,
                                      Ecs::WorkerMoveType::MoveType::Loop);
        driver.Step(0.5f);
    }
}

/// To and fro, a screen's width in two seconds.
void Pan(int frame)
{
    const float place = std::abs(static_cast<float>(frame % 240) - 120) / 120 - 0.5f;
    CameraMoveController::current()->CameraToSelectPoint({place * 17, 0});
}
} // namespace

int main()
{
    Log::Enable(false);
    const VirtualDisplay display;
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    Driver driver({}, size);
    driver.Begin();
    driver.WaitFor("LoadLoginPanel");
    driver.Step(5);
    Measure(driver, "the login");
    driver.EnterCity();
    driver.Step(15);
    Measure(driver, "a resting city");
    Do(driver, {"rich", "look 0 0"});
    FillTheStreets(driver);
    Measure(driver, "one with 50 walkers");
    Measure(driver, "panning over it", Pan);
    Do(driver, {"world 100 100", "step 3"});
    Measure(driver, "the world map");
    const auto beginBattle = [&driver] // it is over after some seconds
    {
        driver.Restart();
        driver.EnterCity();
        Do(driver, {"arm", "battle 2 1", "wait CombatInfoPanel", "step 0.4", "press CombatInfoPanel/F_SafariBtn",
                    "wait MainCobatPanel", "step 5"});
    };
    Measure(driver, "a battle", {}, beginBattle);
}
