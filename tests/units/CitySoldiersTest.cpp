/*
 * Lets two soldiers of opposite camps walk and fight in the city and checks that reach, damage,
 * death and removal are settled without requests for moves or attacks. Each soldier begins as a
 * record from which the scene builds the unit. The test then sets ranges and targets by hand and
 * lets time pass between the stages.
 */
#include "app/Driver.h"
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/ai/UnitAI.h"
#include "battle/units/Unit.h"
#include "battle/units/UnitPathFinding.h"
#include "engine/Failures.h"

#include <gmock/gmock.h>

namespace
{
Unit& CitySoldier(EBattleCamp camp, EJobType job, Vector2 place)
{
    // The record must be complete before the unit is loaded, since the loading call gets nothing
    // but its id.
    const UserPtr record = Users::Instance().AddUser(ZTInput::GetGUID());
    record->ActorType = EActorType::SOLDIER;
    record->JobType = job;
    record->camp = camp;
    record->monsterId = 20002;
    record->CityPos(place.x, place.y);
    record->SetHp(200, 0);
    record->SetAttValue(EAttr::Walk, 500);
    record->SetAttValue(EAttr::AttackInterval, 1000);
    return *ZTInput::Instance().LoadSoldierUnit(record->entityId);
}
} // namespace

TEST(CitySoldiersTest, TheyStayWhereTheyWalkedAndFightByWorldUnitsWithoutTheServer)
{
    Driver driver;
    driver.Begin();
    driver.EnterCity();
    if (!ZTInput::FindInstance()) SceneObject::Create("Units").Add<ZTInput>();
    // West and north of the origin, where all points fall into one cell of a tile map.
    Unit& guard = CitySoldier(EBattleCamp::A, EJobType::WallSoldier, {-20, 5});
    const Handle<Unit> raider = &CitySoldier(EBattleCamp::B, EJobType::StoneThrower, {-12, 5});
    guard.UpdateAttr(EAttr::Hp, 1000);
    guard.warDistance = guard.attackDistance = 6;
    raider->attackDistance = 4;
    raider->mUnitPathFinding->SetDestination(-13, 5);
    driver.Step(1.5f);
    EXPECT_EQ(raider->FSM(), FSM_IDLE);
    EXPECT_NEAR(raider->Pos().x, -13, 0.02);
    EXPECT_EQ(raider->orientation, 6);

    const auto setOn = [](Unit& unit, Unit* enemy)
    {
        unit.SetTarget(enemy);
        unit.GetActorAI()->ChangeAIState(AI_FIGHT);
    };
    // The raider now stands at -13 and the guard at -20. That is more than the guard's reach of 6,
    // so he has to drop the target.
    setOn(guard, raider.Get());
    driver.Step(0.3f);
    EXPECT_FALSE(guard.GetTarget()) << "seven away";

    // Discards what entering the city sent, so that the later check is about the fight.
    driver.TakeRequests();
    setOn(*raider, &guard);
    driver.Step(1.5f);
    setOn(guard, guard.GetCityNearestEnemy(6));
    driver.Step(6.5f);
    EXPECT_TRUE(raider->IsDead()) << "two arrows";
    EXPECT_EQ(guard.GetAttr(EAttr::Hp), 800) << "one stone";
    EXPECT_THAT(driver.TakeRequests(), testing::Each(testing::Not(testing::ContainsRegex("AttackUnit|UseSkill|Move"))));
    driver.Step(5.1f);
    EXPECT_FALSE(raider);

    guard.mUnitPathFinding->SetDestination(-10, 5);
    driver.Step(0.5f);
    const Vector2 place = guard.Pos();
    // Exactly the health that one stone left him, dealt while he is on his way.
    guard.CityDamage(800);
    driver.Step(0.5f);
    EXPECT_TRUE(guard.IsDead() && guard.Pos() == place) << "he doesn't walk on to the end of the stretch";
    EXPECT_THAT(Failures::Take(), testing::IsEmpty());
}
