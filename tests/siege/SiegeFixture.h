/*
 * Holds what the siege tests share: a driver that has entered the city, and short ways to set
 * garrisons, start and leave a siege, and look at the field. A test fills SiegeRecord first, then
 * calls Begin, lets time pass with the driver, and leaves with GiveUp and GoHome if it wants
 * another siege. The entities belong to AddEntityManager and not to the fixture.
 */
#pragma once

#include "app/Driver.h"
#include "app/SiegeDriver.h"
#include "app/WindowControls.h"
#include "battle/siege/BattleManager.h"
#include "battle/siege/scene/GateWallUpdate.h"
#include "battle/siege/SiegeRecord.h"
#include "battle/siege/systems/Damage.h"
#include "city/entities/AddEntityManager.h"
#include "city/neighbours/Neighbour.h"
#include "framework/window/SceneManager.h"
#include "save/RoleManager.h"

#include <gmock/gmock.h>

using WindowControls::Read;

/// A new player in his city, and the neighbour with whom he falls out.
class SiegeFixture : public testing::Test
{
protected:
    using enum AnimatoinEnum;
    using Kind = Ecs::ObjectKindEnum;
    static constexpr int32_t foe = 111;

    SiegeFixture() { driver.EnterCity(); }

    static BattleManager& Battle() { return BattleManager::Instance(); }
    static DataCitys::City& City(int32_t id = foe) { return Neighbour::Find(id)->data; }
    // The other kinds are set to zero, so a test that wants archers or catapults must add them
    // afterwards.
    static void Garrison(int32_t infantry, int32_t onTheWall = 0, int32_t id = foe)
    {
        DataCitys::City& city = City(id);
        city.archer = city.cavalry = city.ballista = 0;
        city.infantry = infantry;
        city.wallsoldier = onTheWall;
        Neighbour::AddSaves();
    }
    static bool IsOver() { return SceneManager::Instance().GetActiveWindos("UIPanel/QPH/CombatEndPanel"); }

    /// The living that fit.
    std::vector<Entity> All(EntityFilter filter)
    {
        std::vector<Entity> found;
        // Collects first, so a caller may destroy or change entities while walking the result.
        entities.Each<>(filter | Without<Ecs::Dead>(), [&](Entity entity) { found.push_back(entity); });
        return found;
    }
    Vector2 PlaceOf(Entity entity) { return entities.Get<Ecs::Position>(entity).Flat(); }
    void Kill(EntityFilter filter, size_t most = SIZE_MAX)
    {
        for (const Entity soldier : All(filter | With<Ecs::InitiativeActtcter>()))
            if (most-- > 0)
                Ecs::Damage::Kill(entities, soldier);
            else
                break;
        driver.Step(0.1f);
    }
    // Asks before the first step and once more at the end, so holds() must be free of side
    // effects. At most seconds steps are made.
    bool Within(int seconds, const std::function<bool()>& holds)
    {
        for (; seconds > 0 && !holds(); --seconds) driver.Step(1);
        return holds();
    }
    /// Of what the record has been filled with.
    void Begin(int32_t flagHealth = 1000, int32_t wallHealth = 1000)
    {
        SiegeRecord::Begin(1, flagHealth, wallHealth);
        driver.WaitFor("PlaceInSoldierPanel");
        driver.Step(0.5f);
    }
    // The first button only opens the question; the second answers it. GoHome needs the end panel
    // that follows.
    void GiveUp()
    {
        driver.Press("PlaceInSoldierPanel/F_BackBtn");
        driver.Step(0.3f);
        driver.Press("SecondTimeConfirmPanel/F_ConButton");
    }
    void GoHome()
    {
        driver.Press("CombatEndPanel/F_Back");
        driver.WaitFor("MainUIPanel");
        driver.Step(1);
    }

    Driver driver;
    EntityManager& entities = AddEntityManager::entityManager;
};
