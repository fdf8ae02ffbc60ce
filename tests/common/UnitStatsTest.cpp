/*
 * Compares the description of one soldier type as shown for the player's own units, for others and
 * in training. The base values come from a table row; the gifts come from the list in CityManage
 * and are added to the own units, with the gain in green.
 */
#include "common/UnitStats.h"

#include "common/Studies.h"
#include "config/tables/LanguageTables.h"
#include "config/tables/UnitTables.h"
#include "records/online/CityManage.h"

#include <gtest/gtest.h>

TEST(UnitStatsTest, OnlyThePlayersSoldiersShowHisGifts)
{
    langAsset::SetLangAsset(LanguageType::SimplifiedChinese);
    // Attack, kind 5, is listed twice, and the first value of 30 counts. The walking time of 1250
    // is shown as 1.25 seconds.
    DB_MONSTERDBAsset::ResetTables("soldiers\nid,people,S64_ATTRIBUTE,N2_WALK_SPD,N1_TYPE,N1_ATT_RANGE\n"
                                   "9,2,0#2#300|0#5#30|0#5#99|0#27#8,1250,3,2.5");
    CityManage::Instance().SoldierAttDataList = {{.attType = Maxhp, .num = 20, .useType = 7},
                                                 {.attType = Maxdc, .num = 4, .useType = 3, .heroId = 5},
                                                 {.attType = Maxac, .num = 6, .useType = 1, .heroId = 5},
                                                 {.attType = Maxdc, .num = 10, .useType = Studies::allInPercent}};
    const std::string rest = "防御力：0\n攻击距离：2.5\n走一步用时：1.25秒\n占用人口：2\n掠夺力：8";
    EXPECT_EQ(UnitStats::GetUnitAtt(9, true, 5), "生命值：300\n攻击力：30\n" + rest);
    // Attack is 30 + 4 from hero 5 + 10 percent of 30 = 37. The 6 for defence do not apply to this
    // unit, so that line stays 0.
    EXPECT_EQ(UnitStats::GetUnitAtt(9, false, 5),
              "生命值：320 <color=#00FF00>+20</color>\n攻击力：37 <color=#00FF00>+7</color>\n" + rest);
    EXPECT_EQ(UnitStats::OwnStrength(DB_MONSTERDBAsset::Instance().GetProperty(9)).attack,
              "33 <color=#00FF00>+3</color>")
        << "in training no hero helps";
}
