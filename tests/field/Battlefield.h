/*
 * Brings the client onto a battlefield and lets a test play the server by pushing messages to it.
 * The constructor walks through start, city and battle in that order. Tell then delivers a message
 * and runs the client for a moment, and Soldier, Monster and Hero build on it to place units and
 * hand them back. What the player does goes through fingers.
 */
#pragma once

#include "app/BattleDriver.h"
#include "app/Driver.h"
#include "battle/control/BattleManage.h"
#include "battle/control/UnitControl.h"
#include "battle/effects/SkillDamageData.h"
#include "battle/maps/BattleMapManage.h"
#include "battle/maps/Pathfinder.h"
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/Unit.h"
#include "config/DataManager.h"
#include "engine/drawing/Camera.h"
#include "engine/Failures.h"
#include "framework/PlayerManager.h"
#include "framework/window/SceneManager.h"
#include "net/NetworkComponent.h"
#include "protocol/C2M_AIMove.h"
#include "protocol/M2C_AllCut.h"
#include "protocol/M2C_Hero.h"
#include "protocol/M2C_MagicSkillByDamage.h"
#include "protocol/M2C_OtherMove.h"
#include "protocol/M2C_PingKangDamage.h"
#include "protocol/M2C_Soldier.h"
#include "protocol/M2C_UnitRecoverHp.h"
#include "protocol/M2C_UseMagicSkill.h"
#include "protocol/W2C_Mon.h"
#include "world/Journeys.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::HasSubstr;

/// The plain without the battle's screen and without a referee: the test says what the server says.
class BattlefieldTest : public testing::Test
{
protected:
    BattlefieldTest()
    {
        driver.Begin();
        driver.EnterCity();
        // The battle to enter must be set before the scene is loaded.
        BattleManage::Instance().mStartReadyBattle = {.ProId = 1, .X = 10, .Y = 12};
        Journeys::LoadBattleScenen();
        // Loading needs some time to finish. Only then is the panel closed and the combat state
        // changed.
        driver.Step(3);
        SceneManager::Instance().CloseWindos("UIPanel/QPH/MainCobatPanel");
        Combat().IsStartCombat = true;
        Combat().IsReadyCombat = false;
        Combat().AIMode = EAIMode::Hand;
    }
    // A test also fails when failures were recorded while it ran, even if its own checks passed.
    void TearDown() override { EXPECT_THAT(Failures::Take(), testing::IsEmpty()); }

    static CombatAIState& Combat() { return *BattleManage::Instance().mCombatAIState; }
    static Unit& UnitOf(int64_t id) { return *Handle(ZTInput::FindUnit(id)); }
    static std::vector<int64_t> Selection()
    {
        std::vector<int64_t> ids;
        for (const Handle<Unit>& unit : Combat().SecletUnits) ids.push_back(unit->GUID);
        return ids;
    }

    void Tell(const auto& message, float seconds = 0.1f)
    {
        // A pushed message takes effect only while the client steps, so the time must be long
        // enough for it to be handled.
        driver.Server().Push(message);
        driver.Step(seconds);
    }
    Unit& Soldier(int64_t id, int32_t x, int32_t y)
    {
        // The user's own id makes this a soldier of the player, whereas Monster sends no such id
        // but a camp of 1.
        Tell(M2C_Soldier{.entityId = id,
                         .uid = Users::UID(),
                         .proId = 20001,
                         .hp = 300,
                         .maxHp = 300,
                         .hitInterval = 800,
                         .walkInterval = 500,
                         .x = x,
                         .y = y,
                         .curState = E_MON_STATE_STANDBY});
        // The unit exists only once its message has been handled, so it is looked up after Tell.
        return UnitOf(id);
    }
    Unit& Monster(int64_t id, int32_t x, int32_t y, int32_t direction = 6)
    {
        Tell(W2C_Mon{.entityId = id,
                     .proId = 20007,
                     .direction = direction,
                     .hp = 300,
                     .maxHp = 300,
                     .hitInterval = 800,
                     .walkInterval = 500,
                     .x = x,
                     .y = y,
                     .camp = 1,
                     .curState = E_MON_STATE_STANDBY});
        return UnitOf(id);
    }
    Unit& Hero(int32_t x, int32_t y)
    {
        Tell(HeroAt(x, y));
        return UnitOf(1);
    }
    static M2C_Hero HeroAt(int32_t x, int32_t y)
    {
        // The hero's id is fixed at 1, so soldiers and monsters need other ids. A test can take
        // this message, change some fields and pass it to Tell itself.
        return {.entityId = 1,
                .uid = Users::UID(),
                .proId = 1,
                .hp = 900,
                .mp = 100,
                .maxHp = 900,
                .maxMp = 100,
                .hitInterval = 800,
                .walkInterval = 500,
                .x = x,
                .y = y,
                .curState = E_MON_STATE_STANDBY};
    }

    Driver driver;
    // It works on the driver above and must therefore be declared after it.
    BattleDriver fingers{driver};
};
