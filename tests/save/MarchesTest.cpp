/*
 * Follows marches from setting out to arrival and home again, in the record and in the events they
 * send. City rows come from a small table set in the fixture.
 */
#include "save/Marches.h"
#include "config/tables/WorldTables.h"
#include "tests/save/PlayerFixture.h"

class MarchesTest : public PlayerFixture
{
protected:
    MarchesTest() { city_mapAsset::ResetTables("cities\nid,go_time\n102,2\n103,1"); }
    MarchRecord& marches = roles.mDataMarch;
};

TEST_F(MarchesTest, AidGoesStaysAndReturns)
{
    // No such city is in the table, so this adds nothing and the count below is six.
    marches.Add(999, MarchRecord::Aid);
    for (int i = 0; i < 6; ++i) marches.Add(102, MarchRecord::Aid, {{12001, 50}});
    EXPECT_EQ(marches.AidCount(), 6);
    EXPECT_EQ(marches->mMarchs[5]->pos, marches->mMarchs[0]->pos) << "there are five places";

    const auto march = marches.GetMarch(102);
    march->startTime = 1000;
    Happened();
    marches.EndTime(march);
    // City 102 has go_time 2, which adds 120 to the start: 1000 + 120.
    EXPECT_EQ(march->startTime, 1120);
    EXPECT_TRUE(march->isArrive);
    marches.BackCity(marches->mMarchs[0]);
    EXPECT_EQ(marches.AidCount(), 5);
    EXPECT_THAT(Happened(), testing::EndsWith("MarchBackCityEvent:102 "));
}

TEST_F(MarchesTest, AnAttackArrivesOnce)
{
    marches.Add(103, MarchRecord::Attack);
    const auto march = marches.GetMarch(103);
    Happened();
    marches.EndTime(march);
    EXPECT_THAT(Happened(), testing::HasSubstr("MarchEndBeginAttackEvent"));
    EXPECT_FALSE(marches.IsHave(103));
    // The march is already gone, so ending it again must send nothing.
    marches.EndTime(march);
    EXPECT_EQ(Happened(), "");
}
