/*
 * Checks the way of a technology from its timer to its value, and the buffs that a side gets from
 * its list of technologies. In the table # separates the levels, so skill 1 takes 60 and then 100,
 * and is worth 2 and then 4.
 */
#include "save/Research.h"
#include "config/tables/UnitTables.h"
#include "tests/save/PlayerFixture.h"

class ResearchTest : public PlayerFixture
{
protected:
    ResearchTest()
    {
        study_skillAsset::ResetTables("skills\nid,study_time,pro_val,property,enum_property\n"
                                      "1,60#100,2#4,,9\n2,60,,5#6#7,9\n3,,,,9");
        Happened();
    }
    ResearchRecord& research = roles.mDataResearchSkills;
};

TEST_F(ResearchTest, TakesItsTimeAndRaisesALevel)
{
    research.AddTimer(1);
    Frame(30);
    // A second AddTimer must not start anew: 30 + 29 = 59 is too early, and one more makes the 60.
    research.AddTimer(1);
    Frame(29);
    EXPECT_FALSE(research.IsFinish(1));
    Frame(1);
    EXPECT_TRUE(research.IsFinish(1)) << "the first timer holds";
    research.Finish(1);
    EXPECT_FALSE(research.IsFinish(1));
    EXPECT_EQ(roles.GetTechnologyValue(1), 2);

    research.AddTimer(1);
    research.UseUpSpeed(1);
    EXPECT_TRUE(research.IsFinish(1));
    research.Finish(1);
    research.AddTimer(1);
    EXPECT_TRUE(research->mTimerDict.empty()) << "there is no third level";
    research.Finish(1);
    EXPECT_EQ(roles.GetTechnologyValue(1), 4);
    EXPECT_EQ(roles.GetTechnologyValue(2), 0);
}

TEST_F(ResearchTest, TheLastTechnologyOfASideCounts)
{
    roles.AddSkillsBuffs(5, {{2, 1}});
    EXPECT_EQ(roles.GetSoldierBuff(5, 9), 5);
    roles.AddSkillsBuffs(5, {{2, 3}});
    EXPECT_EQ(roles.GetSoldierBuff(5, 9), 7);
    // Level 12 lies beyond the two values of skill 1, so the last one, 4, counts. Skill 3 has no
    // values and doesn't displace it.
    roles.AddSkillsBuff(5, {1, 12});
    roles.AddSkillsBuff(5, {3, 1});
    EXPECT_EQ(roles.GetSoldierBuff(5, 9), 4);
    EXPECT_EQ(roles.GetSoldierBuff(5, 8), 0);
    EXPECT_EQ(roles.GetSoldierBuff(6, 9), 0);
}
