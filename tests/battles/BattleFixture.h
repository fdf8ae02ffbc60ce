/*
 * Base of the tests that play a battle in the client while the server decides it. A test gives
 * script lines to the driver, steps until something has happened, and then reads the windows or
 * the server's figures. Failures collected on the way fail the test at its end, even when all its
 * expectations held.
 */
#pragma once

#include "app/BattleDriver.h"
#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "app/WindowControls.h"
#include "assets/PoolManager.h"
#include "battle/control/BattleManage.h"
#include "battle/maps/MapManage.h"
#include "battle/scene/User.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/Unit.h"
#include "engine/Failures.h"
#include "records/online/CityManage.h"

#include <gmock/gmock.h>

/// The real client against the real referee.
class BattleFixture : public testing::Test
{
protected:
    void TearDown() override { EXPECT_THAT(Failures::Take(), testing::IsEmpty()); }

    // Runs the lines in order. One that can't be carried out throws, and the rest are not run.
    void Play(const std::vector<std::string>& lines)
    {
        for (const std::string& line : lines) DriverCommands::Run(driver, line);
    }
    /// Takes the invitation, and waits until the fight has started.
    /// The fight goes by hand, until the test presses F_BtnList[1].
    void Enter()
    {
        // A window takes no press just after it has opened, hence the step before it.
        Play({"wait CombatInfoPanel", "step 0.6", "press CombatInfoPanel/F_SafariBtn", "wait MainCobatPanel"});
        ASSERT_TRUE(Until(BattleManage::IsStartCombat, 10));
        EXPECT_EQ(BattleManage::Instance().mCombatAIState->AIMode, EAIMode::Auto);
        // The button switches to and fro, so the mode is checked first. Pressed once more, it
        // makes the fight automatic again.
        Play({"press MainCobatPanel/F_BtnList[1]"});
    }
    // Ten seconds make at most 40 steps of 0.25. The condition is asked before each step and once
    // more at the end, so it should change nothing.
    bool Until(const std::function<bool()>& isDone, float seconds)
    {
        for (; seconds > 0 && !isDone(); seconds -= 0.25f) driver.Step(0.25f);
        return isDone();
    }
    /// Those who stand.
    static std::vector<Unit*> UnitsOf(EBattleCamp camp)
    {
        std::vector<Unit*> units = ZTInput::Instance().GetUnitList(camp);
        std::erase_if(units, [](const Unit* unit) { return unit->IsDown(); });
        return units;
    }
    // A flag is known by its bar and by standing exactly at the cell's place. Without one it
    // throws, so callers needn't check for null.
    static SceneObject& FlagAt(Vector2Int cell)
    {
        for (SceneObject* flag : PoolManager::Instance().Object().Children())
            if (flag->Find("F_BarImage") && flag->WorldPosition().Flat() == MapManage::CellToWorld(cell.x, cell.y))
                return *flag;
        throw std::invalid_argument("no flag stands there");
    }
    // Whoever is selected at the moment, so it may be another unit after a step. Somebody must be
    // selected.
    static Unit& Hero() { return *ZTInput::Instance().selectHero; }
    static bool Shows(const std::string& control) { return WindowControls::IsShown("MainCobatPanel/" + control); }
    static std::string Read(const std::string& control) { return WindowControls::Read("MainCobatPanel/" + control); }
    // Counts the requests whose name begins at index 2 of the record. Taking them empties the
    // record, so tests call TakeRequests() before the action they want to count.
    int64_t Sent(std::string_view request)
    {
        return std::ranges::count_if(driver.TakeRequests(),
                                     [&](const std::string& one) { return one.find(request) == 2; });
    }

    Driver driver;
    CityManage& city = CityManage::Instance();
};
