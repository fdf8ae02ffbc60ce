/*
 * Enters the tile map scene with a driver and checks which skills the character uses and how
 * reports about another unit are taken. Users holds the records and ZTInput the units that show
 * them, so a test changes a record, calls the scene and steps the driver before it looks. Both
 * tests must enter before they load the map, and both end by asking that no failure was recorded
 * on the way.
 */
#include "app/BattleDriver.h"
#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "battle/maps/MapManage.h"
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/player/MainUint.h"
#include "battle/units/skills/UnitSkill.h"
#include "engine/Failures.h"
#include "tests/LogLines.h"

#include <gmock/gmock.h>

TEST(ChoicesTest, TheCharacterCastsWhatIsChosenAndLeavesOffForAMove)
{
    using testing::HasSubstr;
    Driver driver;
    DriverCommands::Run(driver, "enter");
    DriverCommands::Run(driver, "tilemap");
    ZTInput& scene = ZTInput::Instance();
    MainUint& me = *scene.mainUint();
    // Skill 3 has the longest cooldown and comes first. Skills 2 and 29 are equal at 5000, and
    // there the greater id goes ahead.
    for (const auto& [id, cooldown] : {std::pair(2, 5000), {3, 8000}, {29, 5000}})
    {
        me.mUser->SetSkillValue({.skillId = id, .needMp = 1, .skillcd = cooldown, .maxDis = 9});
        scene.AddSkillItem(id % 10, id);
        scene.OnOffSkill(id);
    }
    EXPECT_THAT(scene.on_off_skillID, testing::ElementsAre(3, 29, 2)) << "by cooldown, then by id";
    EXPECT_EQ(me.GetActorSkill()->GetSkill(2)->mSkillData.cast_distance, 6) << "no further than its row allows";
    // Choosing a skill a second time takes it off the list again, and an empty list gives 0.
    for (const int32_t id : {2, 3, 29}) scene.OnOffSkill(id);
    EXPECT_EQ(scene.GetCantUseOnOffSkill(), 0);

    LogLines log;
    // The log tells a cast from a cancelled one. Only 1.5 seconds lie between the two attempts, so
    // the cooldown of 5000 still runs.
    for (const char* outcome : {"使用选中技能29", "使用选中技能取消29"}) // the second time it cools down
    {
        scene.changetSkillID = 29;
        driver.Step(1.5f);
        EXPECT_THAT(log.Take(), HasSubstr(outcome));
    }

    me.SetTarget(scene.GetUnit(BattleDriver::monster));
    scene.autoAttackSkillID = BasicAttack::ofCharacter;
    driver.Step(4);
    // The tap comes while the character is attacking, and the order to move must clear the chosen
    // attack.
    DriverCommands::Run(driver, "tapfield 22 22");
    driver.Step(4);
    EXPECT_EQ(scene.autoAttackSkillID, 0);
    EXPECT_EQ(me.Cell(), (Vector2{22, 22}));
    EXPECT_THAT(Failures::Take(), testing::IsEmpty());
}

TEST(ChoicesTest, ReportsReachTheLivingAndHarmNeitherTheDeadNorTheGone)
{
    Driver driver;
    DriverCommands::Run(driver, "enter");
    DriverCommands::Run(driver, "tilemap");
    ZTInput& scene = ZTInput::Instance();
    constexpr int64_t id = BattleDriver::monster;
    const auto report = [&]
    {
        // These reports take nothing but an id, so one loop can send them all, whatever state the
        // unit is in.
        for (const auto tell :
             {&ZTInput::UnitDodge, &ZTInput::UnitAddHp, &ZTInput::UnitOtherMp, &ZTInput::RemoveUnitBuff,
              &ZTInput::UnitUnderAttack, &ZTInput::ChagenPetUnitPos, &ZTInput::UnitAttackChagenColor,
              &ZTInput::ChagenPlayerTitle, &ZTInput::ChagenPetUnitLv, &ZTInput::UnitMoveLose})
            (scene.*tell)(id);
        scene.MiningResult(id, 0);
        scene.UnitUseSkillEffects(15, {MapManage::CellToWorld(22, 22)}, 5);
        driver.Step(1.5f);
    };
    // The level goes into the record alone; the unit's attribute then shows whether the reports
    // carried it over.
    Users::Instance().GetUser(id)->lv = 7;
    report();
    EXPECT_EQ(scene.GetUnit(id)->GetAttr(EAttr::Lv), 7);
    EXPECT_FALSE(scene.UnitCutMeat(id));

    // Meat can be cut from the dead only, so the call that was refused above now succeeds.
    Users::Instance().GetUser(id)->SetFSMState(E_MON_STATE_DEAD);
    scene.PlayDeadAnim(id);
    report();
    EXPECT_TRUE(scene.UnitCutMeat(id));
    EXPECT_EQ(scene.mainUint()->FSM(), FSM_CUTMEAT);

    scene.MiningResult(id, 1);
    // The record goes first and the unit after it, so the reports that follow find neither.
    Users::Instance().DeleteUser(id);
    scene.UnitLeaveSight(id);
    driver.Step(0.1f);
    EXPECT_FALSE(scene.GetUnit(id));
    report();
    EXPECT_THAT(Failures::Take(), testing::IsEmpty());
}
