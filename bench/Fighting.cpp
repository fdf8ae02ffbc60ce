// A frame of a battle with 400 units against one with 40, once while they fight and once while they march. Half of them
// are the player's, with their AI. What a server would answer is given to the scene directly, so that only the client's
// work is measured. Ten times the units are ten times the work, and a little more, as they no longer fit into the
// processor's caches.

#include "app/Driver.h"
#include "battle/control/BattleManage.h"
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/Unit.h"
#include "engine/Log.h"
#include "framework/window/SceneManager.h"
#include "world/Journeys.h"

#include <cstdio>
#include <ctime>
#include <functional>
#include <tuple>

namespace
{
constexpr int framesPerSecond = 30, framesPerBlow = 45, framesPerStep = 15;

/// They stand in pairs, the player's on the left.
void Enlist(int number)
{
    const int pair = number / 2;
    const bool isOwn = number % 2 == 0;
    const UserPtr record = Users::Instance().AddUser(number + 1);
    record->ActorType = EActorType::SOLDIER;
    record->camp = isOwn ? EBattleCamp::E : EBattleCamp::B;
    record->monsterId = isOwn ? 20001 : 20007;
    record->dir = isOwn ? 2 : 6;
    record->Pos(4 + pair / 20 * 3 + number % 2, 2 + pair % 20);
    record->SetHp(1'000'000, 0);
    record->SetAttValue(EAttr::AttackInterval, 1000 * framesPerBlow / framesPerSecond);
    record->SetSkillValue({.skillId = 1});
    ZTInput::Instance().LoadSoldierUnit(record->entityId);
}

void Strike(int number)
{
    ZTInput& scene = ZTInput::Instance();
    const int64_t attacker = number + 1, target = (number ^ 1) + 1;
    scene.PingAttack(attacker, number % 2 == 0 ? 2 : 6, 0);
    scene.UnitDamage(target, 0, 25, Users::Instance().GetUser(target)->hp -= 25, attacker, 0);
}

/// Three steps to the south, and three back.
void Step(int number, int frame)
{
    const bool goesSouth = frame / framesPerStep % 6 < 3;
    User& user = *Users::Instance().GetUser(number + 1);
    const auto x = static_cast<int32_t>(user.cell.x), y = static_cast<int32_t>(user.cell.y);
    Users::Instance().UpdateUserPosition(user, x, goesSouth ? y + 1 : y - 1, goesSouth ? 4 : 0);
    ZTInput::Instance().UintWalkToTargetPoint(user);
}

double ThreadSeconds()
{
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

void EnterBattle(Driver& driver)
{
    driver.EnterCity();
    BattleManage::Instance().mStartReadyBattle = {.ProId = 1, .X = 10, .Y = 12};
    Journeys::LoadBattleScenen();
    driver.Step(3);
    SceneManager::Instance().CloseWindos("UIPanel/QPH/MainCobatPanel");
    BattleManage::Instance().mCombatAIState->IsStartCombat = true;
    driver.Server().SetDelay(1000);
}

/// Of the processor's time, while each of them acts once in so many frames.
double MicrosecondsPerFrame(Driver& driver, int units, int interval, const std::function<void(int, int)>& act)
{
    for (int number = 0; number < units; ++number) Enlist(number); // who is there already stays
    const auto play = [&](int frames)
    {
        const double start = ThreadSeconds();
        for (int frame = 0; frame < frames; ++frame)
        {
            for (int number = frame % interval; number < units; number += interval) act(number, frame);
            driver.Step(1.0f / framesPerSecond);
        }
        return (ThreadSeconds() - start) * 1e6 / frames;
    };
    play(6 * framesPerStep); // until their pictures have come
    return play(30 * framesPerStep);
}
} // namespace

int main()
{
    Log::Enable(false);
    Driver driver;
    EnterBattle(driver);
    const auto fight = [](int number, int) { Strike(number); };
    const double none = MicrosecondsPerFrame(driver, 0, framesPerBlow, fight);
    const double few = MicrosecondsPerFrame(driver, 40, framesPerBlow, fight);
    const double fewMarch = MicrosecondsPerFrame(driver, 40, framesPerStep, Step);
    const double many = MicrosecondsPerFrame(driver, 400, framesPerBlow, fight);
    const double manyMarch = MicrosecondsPerFrame(driver, 400, framesPerStep, Step);
    std::printf("an empty frame: %.0f us\n", none);
    for (const auto& [deed, of40, of400] : {std::tuple{"fight", few, many}, {"march", fewMarch, manyMarch}})
        std::printf("40 units %s: %.0f us, 400: %.0f us: %.1f times, %.1f without the empty frame\n", deed, of40, of400,
                    of400 / of40, (of400 - none) / (of40 - none));
}
