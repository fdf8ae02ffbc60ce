#pragma once

#include "app/BattleDriver.h"
#include "app/Driver.h"
#include "battle/control/BattleManage.h"
#include "battle/effects/flight/ZEffect.h"
#include "battle/effects/SkillEffects.h"
#include "battle/looks/UnitAnimation.h"
#include "battle/maps/MapManage.h"
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/ai/UnitAI.h"
#include "battle/units/player/MainUint.h"
#include "engine/Background.h"
#include "engine/Failures.h"
#include "engine/files/WebRequest.h"
#include "framework/window/SceneManager.h"
#include "protocol/M2C_Hero.h"
#include "protocol/W2C_Mon.h"
#include "world/Journeys.h"

#include <gmock/gmock.h>

/// A caster and, three cells to his right, an enemy who stands still.
class SpellFixture : public testing::Test
{
protected:
    static constexpr int64_t health = 9000;

    SpellFixture()
    {
        driver.Begin();
        driver.EnterCity();
    }
    void TearDown() override { EXPECT_THAT(Failures::Take(), testing::IsEmpty()); }

    static Unit& UnitOf(int64_t id) { return *Handle(ZTInput::FindUnit(id)); }
    static const auto& Effects() { return ZEffect::Instance().Effects(); }
    template <class T>
    static T& Part(const Unit& unit, std::string_view name)
    {
        return *Handle(Handle(unit.Obj->Find(name))->Get<T>());
    }

    /// Until the frames that were asked for have come, however slow the machine is.
    void AwaitDownloads()
    {
        for (int quiet = 0; quiet < 5; driver.Step(0.02f)) // each begins with a look at the disk
            quiet = WebRequest::AnyUnderWay() || BackgroundCount::AnyUnderWay() ? 0 : quiet + 1;
    }
    /// So that these skills take their own time, and not that of the downloads.
    void Rehearse(const std::vector<int32_t>& skills)
    {
        for (const int32_t skill : skills) EffectManage::PreloadSkill(skill, 1);
        caster->SetOrientation(2);
        caster->mUnitAnimation->Play(UnitAnimationEnum::pattack, 1, 0.1f);
        AwaitDownloads();
    }
    void Cast(int32_t skillId, int64_t tag = 0) const
    {
        const Vector2 aim = enemy->Cell();
        USCommand command{.skillId = skillId,
                          .targetId = enemy->GUID,
                          .centerPosX = static_cast<int32_t>(aim.x),
                          .centerPosY = static_cast<int32_t>(aim.y),
                          .lv = 1,
                          .tag = tag,
                          .animDir = 2};
        EffectManage::PlaySkill(command, ZTInput::GetOtherSkillData(skillId, 1), caster.Get());
    }

    Driver driver;
    Handle<Unit> caster, enemy;
};

/// A hero on the plain, without the battle's screen and without a referee.
class OnBattlefield : public SpellFixture
{
protected:
    OnBattlefield()
    {
        BattleManage::Instance().mStartReadyBattle = {.ProId = 1, .X = 10, .Y = 12};
        Journeys::LoadBattleScenen();
        driver.Step(3);
        BattleManage::Instance().IsShowHp = true;
        SceneManager::Instance().CloseWindos("UIPanel/QPH/MainCobatPanel");
        // clang-format off
        driver.Server().Push(M2C_Hero{.entityId = 1, .uid = Users::UID(), .proId = 1, .direction = 2, .hp = 900,
                                      .mp = 50, .maxHp = 1200, .maxMp = 100, .hitInterval = 800, .userName = "Liu",
                                      .walkInterval = 500, .name = "Guan", .effectId = 2000, .x = 9, .y = 12,
                                      .curState = E_MON_STATE_STANDBY});
        // clang-format on
        enemy = &AddEnemy(2, 12);
        caster = &UnitOf(1);
        caster->mActorAI.reset(); // or he would go for the enemy, and each refused step would put him back
    }

    Unit& AddEnemy(int64_t id, int32_t x)
    {
        // clang-format off
        driver.Server().Push(W2C_Mon{.entityId = id, .proId = 20007, .direction = 6, .hp = health, .maxHp = health,
                                     .hitInterval = 800, .walkInterval = 500, .x = x, .y = 12, .camp = 1,
                                     .curState = E_MON_STATE_STANDBY});
        // clang-format on
        driver.Step(0.5f);
        return UnitOf(id);
    }
};

/// The player's character, where no server says what comes of a skill.
class InTemple : public SpellFixture
{
protected:
    InTemple()
    {
        BattleDriver(driver).SetUpTileMap(true);
        caster = ZTInput::Instance().mainUint();
        enemy = &UnitOf(BattleDriver::monster);
        caster->mActorAI.reset();
        enemy->mActorAI.reset();
        enemy->StopMove();
        enemy->mUser->SetHp(health, health);
        enemy->mBaseAttr.Update(EAttr::Maxhp, health);
        enemy->UpdateAttr(EAttr::Hp, health);
        PutEnemy(3);
    }

    void PutEnemy(float cellsAway) const
    {
        Users::Instance().SetUserPos(*enemy->mUser, caster->Cell() + Vector2{cellsAway, 0});
        enemy->SnapToRecord();
    }
};
