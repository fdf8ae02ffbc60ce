/*
 * Checks the texts given for numeric codes and the way attribute values are written. Both tests
 * first replace the table that the functions look into, so the results don't depend on the game's
 * data.
 */
#include "common/CodeNames.h"

#include "config/tables/ItemTables.h"
#include "config/tables/LanguageTables.h"

#include <gtest/gtest.h>

using namespace ZCommonFunction;

TEST(CodeNamesTest, EveryCodeHasItsName)
{
    langAsset::ResetTables("texts\nid"); // each key shows itself
    // Results made of digits are keys looked up in the language table; the others are fixed texts.
    // Most codes without a name give an empty text, but camp 0 gives dashes in white.
    const std::pair<std::string, const char*> cases[] = {
        {GetHeroStateText(24), "2002"},
        {GetHeroStateText(36), "雪猿BOSS战斗中"},
        {GetHeroStateText(40), "1977"},
        {GetUnionJobName(3), "1976"},
        {GetUnionJobName(-1), "1973"},
        {GetNationName(4), "埃及"},
        {GetNationName(0), ""},
        {GetNationCampName(2), "<color=#20FF00>中国</color>"},
        {GetNationCampName(0), "<color=#FFFFFF>--</color>"},
        {GetEraName(5), "帝王时代"},
        {GetLangName(101), "2006"},
        {GetLangName(250), ""},
        {GetLangName(300), "2011"},
        {GetSoldierTypeName(1), "特种近战兵种"},
        {GetSoldierTypeName(3), "特种远程兵种"},
        {GetSoldierTypeName(0), "野怪"},
        {GetTreasuerTypeName(0), "坐骑"},
        {GetDispositionName(4), "慎重"},
        {GetBeastTypeName(5), ""},
        {GetSoldierAttName(7), "全等级全兵种"},
    };
    for (const auto& [name, expected] : cases) EXPECT_EQ(name, expected);
}

TEST(CodeNamesTest, AttributesAreWrittenByKind)
{
    // Kind 1 is a plain number, 2 a percentage, and 3 counts hundredths of a percent, so 1234
    // becomes 12.34%.
    DB_ATTSCOREAsset::ResetTables("kinds\nid,N1_VALUE_TYPE\n1,1\n2,2\n3,3");
    EXPECT_EQ(GetAttValueDest(1, 5), "5");
    EXPECT_EQ(GetAttValueDest(2, 5), "5%");
    EXPECT_EQ(GetAttValueDest(3, 1234), "12.34%");
    EXPECT_EQ(GetAttValueDest(3, 5), "0.05%");
}
