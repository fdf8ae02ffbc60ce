/*
 * Drives single units on a test battlefield and reads their state, cell, animation and attributes
 * as the clock is stepped. The usual path is to change the record in mUser first and then to tell
 * the unit, which may follow at once or only when its present step is over. Many checks therefore
 * stand just before and just after the moment at which a step or a timer ends.
 */
#include "assets/PoolManager.h"
#include "battle/buffs/UnitBuff.h"
#include "battle/looks/UnitAnimation.h"
#include "battle/units/kinds/BuildUnit.h"
#include "battle/units/kinds/PartnerUnit.h"
#include "battle/units/UnitPathFinding.h"
#include "engine/scene/Collider.h"
#include "engine/time/Time.h"
#include "records/tables/Effects.h"
#include "tests/field/Battlefield.h"

class BodyTest : public BattlefieldTest
{
protected:
    // Moves the record one cell along x for each step and passes the step on to the unit. The
    // record is ahead at once while the unit still walks: from x = 8, three cells put the record
    // at 11 straight away. The cell is read anew in each round for that reason.
    void SendWalking(const Unit& unit, int32_t cells = 1)
    {
        for (int32_t i = 0; i < cells; ++i)
        {
            const Vector3 cell = unit.mUser->cell;
            Users::Instance().UpdateUserPosition(*unit.mUser, int(cell.x) + 1, int(cell.y), 2);
            ZTInput::Instance().UintWalkToTargetPoint(*unit.mUser);
        }
    }
    /// For the kinds that no message makes.
    template <class Kind>
    static Kind& Make(int64_t id, Vector2 cell)
    {
        // The record comes first, because the unit is loaded at the record's position and takes
        // its life and pace from it.
        const UserPtr record = Users::Instance().AddUser(id);
        record->Pos(cell);
        record->SetHp(100, 100);
        record->SetAttValue(EAttr::Walk, 500);
        const auto unit = std::make_shared<Kind>(id, UnitFamily::person, 0, EBattleCamp::A);
        unit->haveEffectClothingId = unit->curHaveEffectClothingId = 2000;
        unit->Load({record->pos});
        // The dictionary keeps the unit alive after this function returns; without it the returned
        // reference would dangle. A unit already held under the same id is replaced.
        ZTInput::Instance().UIDUnitDict.insert_or_assign(id, unit);
        return *unit;
    }
    // Empties the record and then lets the unit notice it. A walking unit isn't dead on return,
    // since its death waits for the end of the step.
    static void Kill(Unit& unit)
    {
        unit.mUser->SetHp(0, 0);
        unit.BeHp();
    }
};

TEST_F(BodyTest, CommandsLeadToStatesThatEndByThemselves)
{
    // One row: how the command is given, the state it must lead to, and how long that state lasts.
    struct Case
    {
        std::function<ECommandReply(Unit&)> give;
        FSMState state;
        float seconds;
    };
    // Each command has its own type, so the generic lambda wraps them all into the one signature
    // that the table can hold.
    const auto of = [](auto command) { return [command](Unit& unit) { return unit.Command(command); }; };
    const Case cases[] = {
        {of(LFTCommand{.LastTime = 1}), FSM_LOCKFOOT, 1},
        {of(FBCommand{.LastTime = 1}), FSM_FIXBODY, 1},
        {of(MBCommand{.LastTime = 1}), FSM_PARALY, 1},
        {of(PETCommand{.LastTime = 1}), FSM_PETRIFY, 1},
        {of(YSCommand{.LastTime = 1}), FSM_STEALTH, 1},
        {of(HIDECommand{.LastTime = 1}), FSM_HIDE, 1},
        {of(BBCommand{.LastTime = 1}), FSM_BEATBACK, 1},
        {of(BBDCommand{.LastTime = 1}), FSM_BARBARICDASH, 1},
        {of(PACommand{.Speed = 1, .LastTime = 1}), FSM_PUSHAWAY, 1},
        {of(MATTCommand{.movePos = {3, -3}}), FSM_MOMENTATT, 1.1f},
        {of(WDCommand{}), FSM_WOUND, 0.5f},
        {of(RSCommand{}), FSM_RUSHSTRIKE, 1},
    };
    Unit& unit = Monster(2, 12, 12);
    unit.mUnitData.SetRunCD(200);
    for (const Case& row : cases)
    {
        EXPECT_EQ(row.give(unit), ECommandReply::Y);
        // Looks 0.15 s before the end and again 0.25 s after it: at 0.85 and 1.25 for a state of
        // one second. The same unit goes through all rows, so each must bring it back to idle and
        // to its cell, even those that move it.
        driver.Step(row.seconds - 0.15f);
        EXPECT_EQ(unit.FSM(), row.state);
        driver.Step(0.4f);
        EXPECT_EQ(unit.FSM(), FSM_IDLE) << row.state;
        EXPECT_EQ(unit.Cell(), (Vector2{12, 12})) << row.state;
    }

    // Here the given time doesn't end the state. At 0.3 s, well past the 0.1 s, further commands
    // are still refused.
    unit.Command(CUMCommand{.LastTime = 0.1f});
    driver.Step(0.3f);
    EXPECT_EQ(unit.Command(CUMCommand{}), ECommandReply::N) << "it is still at it";
    EXPECT_EQ(unit.Command(SFNCommand{}), ECommandReply::N);

    // The first timer is due in the same frame in which another one enters the state anew.
    unit.After(0.5f, [&] { unit.Command(LFTCommand{.LastTime = 1}); });
    // Both timers fall due at 0.5 s. The state entered anew lasts until 1.5 s, so at 1 s the unit
    // must still be held; an old timer that ended whatever state it found would have set it free.
    unit.Command(LFTCommand{.LastTime = 0.5f});
    driver.Step(1);
    EXPECT_EQ(unit.FSM(), FSM_LOCKFOOT);
    EXPECT_EQ(unit.Command(RTCommand{.isEstimate = true}), ECommandReply::N);
}

TEST_F(BodyTest, WhatBefallsAWalkerWaitsForTheEndOfHisStep)
{
    Unit& unit = Monster(2, 8, 12);
    SendWalking(unit);
    // The blow falls within the step, which takes half a second. At 0.8 s the step is over and the
    // wound, itself half a second long, is still showing; 0.4 s later it has passed.
    unit.OnHitAction();
    EXPECT_EQ(unit.FSM(), FSM_RUN);
    driver.Step(0.8f);
    EXPECT_EQ(unit.FSM(), FSM_WOUND);
    driver.Step(0.4f);

    SendWalking(unit, 3);
    driver.Step(0.1f);
    Kill(unit);
    EXPECT_FALSE(unit.IsDead());
    driver.Step(0.15f);
    EXPECT_TRUE(unit.IsDead()) << "three steps behind, the first takes a third of the time";
    // The command is accepted, but it doesn't bring the dead unit back to life.
    EXPECT_EQ(unit.Command(YSCommand{}), ECommandReply::Y);
    EXPECT_TRUE(unit.IsDead());

    unit.mUser->SetHp(300, 0);
    unit.Command(RBCommand{});
    EXPECT_EQ(unit.FSM(), FSM_IDLE);
    SendWalking(unit);
    driver.Step(1);
    EXPECT_EQ(unit.FSM(), FSM_IDLE) << "the old death is forgotten";
    // The record went from 8 by one, three and one cells to 13. The unit ends there too, though it
    // died on the first of the three.
    EXPECT_EQ(unit.Cell(), (Vector2{13, 12}));

    SendWalking(unit);
    Kill(unit);
    // Death waits for the end of a step, and this step will never reach its end, so breaking it
    // off has to release the waiting death as well.
    unit.StopMove();
    driver.Step(0.05f);
    EXPECT_TRUE(unit.IsDead()) << "also when the step is broken off";
}

TEST_F(BodyTest, AnOrderOutlastsASlowAnswer)
{
    Unit& unit = Soldier(2, 8, 12);
    UnitControl& control = *unit.GetUnitControl();
    driver.Server().SetDelay(100); // the test answers instead
    // Three cells away, so the order needs three answers, one for each round of the loop.
    control.SetForceMovePoint({11, 12});
    for (int step = 0; step < 3; ++step)
    {
        driver.Step(1);
        unit.CombatBreak(); // as when a blow has just ended
        ASSERT_TRUE(control.IsWaitMoveOrder && control.isForceMove) << step;
        // The test plays the server's part: it confirms the move and then sends the step. Until
        // then a second without an answer and the break in combat must leave the order standing.
        control.MoveSucceed();
        SendWalking(unit);
    }
    driver.Step(0.8f);
    EXPECT_EQ(unit.Cell(), (Vector2{11, 12}));
    EXPECT_EQ(unit.FSM(), FSM_IDLE);
}

TEST_F(BodyTest, TheBitThatForbidsMovingHoldsAtOnce)
{
    constexpr int64_t forbidden = 1 << ATT_PLAYTIMESTAMP_ForbidMove;
    M2C_Hero held = HeroAt(8, 12);
    held.tstampState = forbidden;
    Tell(held);
    // No time is stepped between the message and the check, so the bit has to work while the hero
    // is being made.
    Unit& hero = UnitOf(1);
    EXPECT_EQ(hero.FSM(), FSM_FIXBODY);
    for (const auto& [bits, state] : {std::pair(int64_t{0}, FSM_IDLE), std::pair(forbidden, FSM_FIXBODY)})
    {
        hero.mUser->tstampState = bits;
        driver.Step(0.05f);
        EXPECT_EQ(hero.FSM(), state);
    }

    Unit& walker = Monster(2, 20, 12);
    SendWalking(walker);
    // The bit arrives in the middle of a step. The legs have to stop as well as the unit, so the
    // animation is checked here and not the state.
    walker.mUser->tstampState = forbidden;
    driver.Step(0.1f);
    EXPECT_TRUE(walker.mUnitAnimation->IsPlaying(UnitAnimationEnum::idle)) << "he doesn't tread on the spot";
}

TEST_F(BodyTest, AUnitWithoutItsObjectHarmsNobody)
{
    Unit& lost = Monster(2, 8, 12);
    lost.Command(BBCommand{.LastTime = 0.1f});
    // The timer of the beat-back is still running when the object goes, and the state must end
    // without it.
    lost.Obj->Destroy();
    driver.Step(0.3f);
    EXPECT_EQ(lost.FSM(), FSM_IDLE);

    const Handle<Unit> first = &Monster(3, 9, 12);
    const SceneObject* object = first->Obj.Get();
    first->After(0.5f, [] { ADD_FAILURE() << "its timers end with it"; });
    // Keeps the destroyed unit's memory valid, so that it can be destroyed a second time below.
    // The handle still turns empty at the first call.
    const std::shared_ptr<Unit> kept = first->shared_from_this();
    kept->Destory();
    EXPECT_FALSE(first || ZTInput::FindUnit(3));
    const Unit& second = Monster(3, 9, 12);
    // The pool gives the new unit the very object that the old one returned. Only then does the
    // second call on the old unit put the new one at risk, so the test stops if this isn't so.
    ASSERT_EQ(second.Obj.Get(), object);
    kept->Destory();
    driver.Step(1);
    EXPECT_TRUE(ZTInput::FindUnit(3) == &second && object->IsActive());
}

TEST_F(BodyTest, AttributesComeFromTheRecordAndTheBuffs)
{
    // Too large for 32 bits and too fine for a float, so the exact comparison fails if the value
    // passes through either on its way.
    constexpr int64_t huge = 5'000'000'001;
    Unit& unit = Soldier(2, 8, 12);
    EXPECT_FLOAT_EQ(unit.mUnitData.attack_cd, 0.8f) << "its row's swing, and a rest";
    unit.mUser->listAttCell = {{EAttr::Maxdc, huge}, {EAttr::Maxac, 100}};
    unit.mUser->hp = 400;
    unit.InitAttr(true);
    EXPECT_EQ(unit.GetAttr(EAttr::Maxdc), huge);
    EXPECT_EQ(unit.GetAttr(EAttr::Hp), 400) << "no maximum is known";

    unit.Damage(100);
    EXPECT_EQ(unit.GetAttr(EAttr::Hp), 280);
    const std::vector<attrs_Data> gifts = {{0, 5, EAttr::Maxac}, {0, 7, EAttr::Maxac}, {1, 5000, EAttr::Maxac}};
    constexpr E_PlayAttTimestamp poison = ATT_PLAYTIMESTAMP_Greenpoison;
    unit.AddBuff(poison, buff_data(nullptr, poison, 9, EBuffDestroyType::REMOVE_TIMEEND, 0, 0, gifts));
    unit.UpdateCurrAttr(false);
    // The record's 100, the 7, and 50 for the 5000, read as ten-thousandths of that 100, make 157.
    // The 5 for the same attribute doesn't show in the sum.
    EXPECT_EQ(unit.GetAttr(EAttr::Maxac), 157);
    unit.Damage(100);
    EXPECT_EQ(unit.GetAttr(EAttr::Hp), 180);
    // Healing stops at 400, the life that InitAttr found in the record.
    unit.AddHP(1000, false);
    EXPECT_EQ(unit.GetAttr(EAttr::Hp), 400);

    // This form is called on the one who strikes and names its target by id, here 2. The blow
    // equals the full 400, and both the unit and its record must then count as dead.
    Monster(3, 9, 12).Damage(400, 2, 0, UnitAnimationEnum::pattack);
    EXPECT_TRUE(unit.IsDead() && unit.mUser->IsStateDead());
}

TEST_F(BodyTest, APartnerEndsHisWayBeforeHeCasts)
{
    Unit& partner = Make<PartnerUnit>(5, {8, 12});
    SendWalking(partner);
    // The skill is ordered in the middle of a step. It must be neither dropped nor begun early: he
    // walks on first, and 0.6 s later the step is done and the blow is playing.
    partner.UnitUseSkill({.skillId = BasicAttack::reported});
    EXPECT_TRUE(partner.mUnitAnimation->IsPlaying(UnitAnimationEnum::walk));
    driver.Step(0.6f);
    EXPECT_TRUE(partner.mUnitAnimation->IsPlaying(UnitAnimationEnum::pattack));
}

TEST_F(BodyTest, ABuildingIsAsNearAsItsOutlineAndLeavesNoBody)
{
    // The outline is put on a pooled object that is then given back, so that the building made
    // next receives it together with its collider.
    SceneObject* object = PoolManager::Instance().GetPool("Model/Unit/Unit");
    SceneObject::Create("F_Collider", object).Add<PolygonCollider>().points = {{-1, -1}, {1, -1}, {1, 1}, {-1, 1}};
    PoolManager::Instance().ReleasePool(object);
    const Handle<Unit> building = &Make<BuildUnit>(5, {12, 12});

    float distance = 0;
    EXPECT_TRUE(building->IsFindTargetRang(Monster(2, 13, 12), 0, distance)) << "he is inside";
    const Unit& outside = Monster(3, 9, 12);
    EXPECT_FALSE(building->IsFindTargetRang(outside, 0.7f, distance));
    // Measured to the outline and not to the centre: three cells of 0.6 are 1.8, less the 1 that
    // the square reaches out. A range of 0.7 falls short of this and 0.9 is enough.
    EXPECT_NEAR(distance, 0.8, 0.001);
    EXPECT_TRUE(building->IsFindTargetRang(outside, 0.9f, distance));
    // Unlike the walkers above, which stay as dead units, a building is removed at once, from the
    // dictionary too.
    Kill(*building);
    EXPECT_FALSE(building || ZTInput::FindUnit(5));
}

TEST_F(BodyTest, AtAnEvenPaceEachCellIsReported)
{
    Unit& unit = Monster(2, 8, 12);
    UnitPathFinding& way = *unit.GetUnitPathFinding();
    int cells = 0, frames = 0;
    way.OnGridFinished = [&] { ++cells; };
    SendWalking(unit, 3);
    // Update1 is called by hand in place of the driver's frames. It doesn't hurry when steps wait,
    // so three cells take 3 * 0.5 = 1.5 s. The limit of 1000 frames keeps a walk that never ends
    // from hanging the test.
    for (; !unit.IsMoveFinish && frames < 1000; ++frames) way.Update1();
    EXPECT_EQ(std::pair(cells, unit.Cell()), std::pair(3, Vector2{11, 12}));
    EXPECT_NEAR(static_cast<float>(frames) * Time::DeltaSeconds(), 1.5, 0.15);
}
