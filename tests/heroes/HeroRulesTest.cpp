/*
 * Checks how many soldiers may join a hero, by the places he has left and those that a soldier
 * takes.
 */
#include "heroes/HeroRules.h"
#include "config/tables/UnitTables.h"

#include <gtest/gtest.h>

TEST(HeroRulesTest, SoldiersJoinAsFarAsThereIsRoom)
{
    DB_MONSTERDBAsset::ResetTables("soldiers\nid,people\n1,1\n2,3\n3,0\n");
    // 100 places less 40 taken leave 60, and at 3 places a soldier 20 can join. An overfull hero
    // takes 0, not a negative number; soldiers who need no place all join, and the second case
    // stops at 1000.
    const struct
    {
        int32_t room, led;
        SoldierInfo joining;
        int32_t most;
    } cases[] = {{100, 40, {2, 50}, 20}, {10'000, 0, {1, 5000}, 1000}, {100, 140, {1, 50}, 0}, {100, 100, {3, 50}, 50}};
    for (const auto& [room, led, joining, most] : cases)
    {
        HeroInfo hero;
        hero.troopsNumble = room;
        hero.AddSoldier({1, led, 1});
        EXPECT_EQ(HeroRules::MostToMove(joining, &hero), most) << room << " " << led;
    }
}
