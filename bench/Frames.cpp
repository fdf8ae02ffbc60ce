// The processor's time for a frame with its drawing list, in a large city, on the world map, in a battle and in a
// siege; and the memory in use after each six of sixty switches between them.
#include "app/CityDriver.h"
#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "app/SiegeDriver.h"
#include "battle/control/BattleManage.h"
#include "battle/siege/SiegeRecord.h"
#include "engine/controls/Canvas.h"
#include "engine/drawing/DrawList.h"
#include "engine/drawing/SceneRenderer.h"
#include "engine/Log.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "world/Journeys.h"

#include <cstdio>
#include <ctime>
#include <malloc.h>

namespace
{
double ThreadMilliseconds()
{
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) * 1e-6;
}

/// Half a minute of the game, with the local server's work in it.
void Measure(Driver& driver, const char* scene)
{
    constexpr int frames = 900;
    DrawList list;
    double drawing = 0;
    const double start = ThreadMilliseconds();
    for (int frame = 0; frame < frames; ++frame)
    {
        driver.Step(1.0f / 30);
        const double before = ThreadMilliseconds();
        list.Reset({1280, 720});
        SceneRenderer::DrawAll(list);
        Canvas::DrawAll(list);
        drawing += ThreadMilliseconds() - before;
    }
    const double whole = ThreadMilliseconds() - start;
    std::printf("%s: %.2f ms a frame, of these %.2f for its %zu vertices\n", scene, whole / frames, drawing / frames,
                list.Vertices().size());
}

void GoToCity(Driver& driver)
{
    ZLoadSceneManager::Instance().LoadScene(GP_City);
    driver.Step(1);
    driver.WaitFor("MainUIPanel");
    driver.Step(3);
}
void GoToWorld(Driver& driver) { DriverCommands::Run(driver, "world 100 100"); }
void GoToBattlefield(Driver& driver)
{
    BattleManage::Instance().mStartReadyBattle = {.ProId = 1, .X = 10, .Y = 12};
    Journeys::LoadBattleScenen();
    driver.Step(5);
}
void GoToSiege(Driver& driver)
{
    SiegeRecord::Prepare(BattleType::Offensive, 111);
    SiegeRecord::Begin(1, INT32_MAX, INT32_MAX);
    driver.WaitFor("PlaceInSoldierPanel");
    driver.Step(3);
}

double MegabytesInUse()
{
    const struct mallinfo2 heap = mallinfo2();
    return double(heap.uordblks + heap.hblkhd) / 1e6;
}

/// Streets of houses, some 1,500 buildings.
void BuildTheCity()
{
    for (int32_t j = -45; j <= 45; j += 6)
        for (int32_t i = -45; i <= 45; ++i)
        {
            CityDriver::Place(2001, {i, j});
            if (i % 3 != 0) continue;
            CityDriver::Place(6001, {i, j + 1});
            CityDriver::Place(6001, {i, j - 3});
        }
}
} // namespace

int main()
{
    Log::Enable(false);
    Driver driver;
    driver.EnterCity();
    driver.MakeRich();

    const auto goTo = {GoToWorld, GoToCity, GoToBattlefield, GoToCity, GoToSiege, GoToCity};
    int switches = 0;
    double first = 0;
    while (switches < 60)
        for (const auto scene : goTo)
        {
            scene(driver);
            if (++switches % 6 != 0) continue;
            driver.TakeRequests();
            driver.TakeEvents();                          // its notes aren't the game's
            if (switches == 12) first = MegabytesInUse(); // by then every picture has been seen
            std::printf("%d switches of scene: %.1f MB in use\n", switches, MegabytesInUse());
        }
    std::printf("memory after 60 switches against 12: %.3f times\n", MegabytesInUse() / first);

    BuildTheCity();
    driver.Step(30);
    Measure(driver, "a large city");
    GoToWorld(driver);
    Measure(driver, "the world map");
    GoToCity(driver);
    SiegeDriver::Attack(driver, 111, 300);
    driver.Step(12);
    Measure(driver, "a siege");
    GoToCity(driver);
    driver.Press("SecondTimeConfirmPanel/F_ConButton"); // what came of the siege that was cut short
    for (const char* line : {"arm", "battle 2 1", "wait CombatInfoPanel", "step 0.4",
                             "press CombatInfoPanel/F_SafariBtn", "wait MainCobatPanel", "step 8"})
        DriverCommands::Run(driver, line);
    Measure(driver, "a battle");
}
