/*
 * Builds a soldier of each kind in the drill table for two camps and checks that their clothing
 * ids differ. The table must have rows, or the loop would pass without comparing anything.
 */
#include "battle/units/kinds/SlgUnit.h"
#include "config/tables/HeroTables.h"
#include "config/tables/UnitTables.h"
#include "tests/SampleTables.h"

#include <gtest/gtest.h>

TEST(TroopsTest, EveryKindThatCanBeTrainedWearsOtherColoursOnTheEnemysSide)
{
    LoadSampleTables();
    const auto looksOf = [](int32_t kind, EBattleCamp camp)
    { return SoldierUnit(0, 2, kind, camp, EActorType::SOLDIER).haveEffectClothingId; };
    ASSERT_FALSE(Soldier_DrillAsset::Instance().ProList.empty());
    for (const Soldier_DrillProperty& drill : Soldier_DrillAsset::Instance().ProList)
        EXPECT_NE(looksOf(drill.get_item, EBattleCamp::B), looksOf(drill.get_item, EBattleCamp::E)) << drill.name;
}
