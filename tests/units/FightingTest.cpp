/*
 * Checks how units on a battlefield choose targets, aim skills, respect cooldown and mana, and
 * wait for the server's answers. Units are placed by the fixture, then commands or the passing of
 * time make them act, and the requests show what they decided. Reading the requests empties them,
 * so each look covers what happened since the one before.
 */
#include "battle/units/ai/AIStates.h"
#include "battle/units/skills/UBTTree.h"
#include "battle/units/skills/UnitSkill.h"
#include "protocol/C2W_AttackUnit.h"
#include "tests/field/Battlefield.h"

class FightingTest : public BattlefieldTest
{
protected:
    Unit& HeroWith(std::initializer_list<int32_t> skills)
    {
        M2C_Hero hero = HeroAt(10, 12);
        for (const int32_t id : skills)
            hero.skillInfos.push_back({.skillId = id, .needMp = 40, .skillcd = 3000, .maxDis = 3});
        Tell(hero);
        return UnitOf(1);
    }
    std::string Requests() { return fmt::format("{}", fmt::join(driver.TakeRequests(), "")); }
};

TEST_F(FightingTest, ASkillKeepsItsCooldownInItsOwnSlotAndOustsAnotherFromIt)
{
    UnitSkill& skills = *Hero(8, 12).GetActorSkill();
    const SkillData fireball{.skill_id = 2, .cd = 5, .skill_pos = 3, .launch_mode = LaunchMode::Unaimed};
    skills.AddSkill(fireball);
    EXPECT_EQ(skills.Skills.front()->Id, 2) << "it has a priority, the plain blow none";
    // Using the slot also starts the shared cooldown, which is why the plain blow has to wait too.
    skills.UseSkill(ESkillPos::Skill_3, {});
    EXPECT_GT(skills.GetIsHaveCommoncd(BasicAttack::ofHero), 0);
    // Adding the skill a second time must not reset its cooldown. No time passes in between, so
    // the full 5 seconds are still there.
    skills.AddSkill(fireball);
    EXPECT_FLOAT_EQ(skills.GetSkill(2)->GetCDTime(), 5);

    // A hero's skill pushes the old one out of slot 3 but keeps it, with -1 for its slot. Adding
    // by AddSkill below goes further and removes the skill that held the slot.
    skills.AddHeroSkill({.skill_id = 3, .skill_pos = 3});
    EXPECT_EQ(skills.GetSkill(2)->mSkillData.skill_pos, -1);
    skills.AddSkill({.skill_id = 4, .skill_pos = 3});
    EXPECT_FALSE(skills.GetSkill(3));

    // Asks for one more step at first and is finished at the second. It must then be cleared once
    // and left alone, as it lives on the stack of the test.
    struct TwoFrames final : UBTTree
    {
        using UBTTree::UBTTree;
        Result Step() override { return ++steps < 2 ? Running : Finished; }
        void Clear() override { ++clears; }
        int steps = 0, clears = 0;
    } script(*skills.GetSkill(2));
    ZBTTreeManager::Instance().Run(&script);
    driver.Step(0.3f);
    EXPECT_EQ(std::pair(script.steps, script.clears), std::pair(2, 1));
}

TEST_F(FightingTest, AHerosSkillIsAimedByItsModeAndNeedsReachAndMana)
{
    Combat().IsStartCombat = false; // he does nothing by himself
    Unit& hero = HeroWith({2, 24, 56});
    Monster(2, 14, 12);
    Monster(3, 20, 12);
    ZTInput& scene = ZTInput::Instance();
    // Waits until the last motion is over and empties the requests, so that the result holds just
    // what the command sends at once.
    const auto use = [&](int32_t skillId)
    {
        driver.Step(1.5f);
        Requests();
        hero.Command(USCommand{.skillId = skillId});
        return Requests();
    };

    scene.clickSelectUnitId = 3;
    EXPECT_EQ(use(2), "") << "too far";
    scene.clickSelectUnitId = 2;
    EXPECT_THAT(use(2), HasSubstr(R"("targetId":2,"targetX":14,"targetY":12)")) << "wherever the last tap was";
    // Only 1.5 of the 3 seconds of its cooldown have gone by.
    EXPECT_EQ(use(2), "") << "it cools down";

    scene.mousePosition = MapManage::CellToWorld(12, 10);
    EXPECT_EQ(use(24), "") << "it hasn't been chosen";
    scene.selectGroupHeroSkillID = 24;
    EXPECT_THAT(use(24), HasSubstr(R"("targetX":12,"targetY":10)"));

    EXPECT_THAT(use(56), HasSubstr(R"("targetX":10,"targetY":12)"));
    EXPECT_EQ(hero.skillStatus, SkillStatus::None) << "it needs no motion";
    // One less than the 40 that the skill costs. Its cooldown has long run out by now, so the mana
    // is what stops it; the plain blow costs none and still goes out.
    hero.UpdateAttr(EAttr::Mp, 39);
    EXPECT_EQ(use(2), "");
    EXPECT_THAT(use(BasicAttack::ofHero), HasSubstr("C2W_AttackUnit"));
}

TEST_F(FightingTest, AUnitStrikesWhoIsInReachAndGoesAfterOthersOnlyWhenLetGo)
{
    Unit& hero = Hero(10, 12);
    // The first two are both two cells away and within reach, the last is six away.
    Unit &first = Monster(2, 12, 12), &second = Monster(3, 10, 10), &far = Monster(4, 16, 12);
    EXPECT_EQ(hero.GetNearestEnemy(9), &second) << "the later of two that are as near";
    driver.Step(0.7f);
    EXPECT_THAT(Requests(), HasSubstr(R"("C2W_AttackUnit":{"entityId":1)"));

    for (Unit* slain : {&first, &second}) slain->mUser->SetFSMState(E_MON_STATE_DEAD);
    driver.Step(1.5f);
    // He picks the far one as his target but stays where he is until the mode is Auto.
    EXPECT_EQ(hero.GetTarget(), &far);
    EXPECT_THAT(Requests(), testing::Not(HasSubstr("C2M_AIMove")));
    Combat().AIMode = EAIMode::Auto;
    driver.Step(0.5f);
    EXPECT_THAT(Requests(), HasSubstr(R"("C2M_AIMove":{"entityId":1)"));

    Combat().AIMode = EAIMode::Hand;
    hero.GetActorAI()->ChangeAIState(AI_IDLE);
    hero.GetUnitControl()->Attack(&far);
    driver.Step(2);
    EXPECT_THAT(Requests(), HasSubstr("C2M_AIMove")) << "an order is obeyed also by one who was idle";
}

TEST_F(FightingTest, ABlowWhoseAnswerIsLostOrNamesNobodyDoesntRootTheHero)
{
    Unit& hero = Hero(10, 12);
    driver.Server().SetDelay(2);
    hero.Command(USCommand{.skillId = BasicAttack::ofHero});
    driver.Step(0.3f);
    // The flag is false while an answer is awaited and true again when the hero is free to act.
    ASSERT_FALSE(hero.iswaitsendskillfinish);
    driver.Server().SetDelay(0);
    driver.Server().Cut();
    driver.Step(8);
    EXPECT_TRUE(hero.iswaitsendskillfinish);

    driver.Server().Refuse(C2W_AttackUnit::Type, 1);
    // Asserted because the flag is true already: had the blow not gone out, the check below would
    // prove nothing.
    ASSERT_EQ(hero.Command(USCommand{.skillId = BasicAttack::ofHero}), ECommandReply::Y);
    driver.Step(0.3f);
    EXPECT_TRUE(hero.iswaitsendskillfinish);
}

TEST_F(FightingTest, AStepAndABlowCanBePlayedWithoutTheServer)
{
    Combat().IsStartCombat = false;
    Unit &unit = Soldier(2, 10, 12), &enemy = Monster(3, 12, 12);
    const auto& states = unit.GetActorAI()->AIStateMachine;
    Requests();
    // Calls the states directly, past the choices of the AI, to play a step and a blow that no
    // request announces.
    static_cast<UnitAIChaseState*>(states.GetState(AI_CHASE))->SendOtherMove(11, 12, 2);
    driver.Step(0.7f);
    EXPECT_EQ(unit.Cell(), (Vector2{11, 12}));
    unit.SetTarget(&enemy);
    static_cast<UnitAIFightState*>(states.GetState(AI_FIGHT))->SendMonSkill({.skillId = 1, .orientation = 2});
    driver.Step(1);
    EXPECT_THAT(enemy.GetAttr(EAttr::Hp), testing::AnyOf(298, 299));
    EXPECT_THAT(Requests(), testing::Not(testing::ContainsRegex("AttackUnit|UseSkill|Move")));
}
