/*
 * Checks that temples can be found by cell and by bishop, and that the one set without a position
 * changes the player's civilization and territory.
 */
#include "world/Temples.h"

#include "tests/save/PlayerFixture.h"

class TemplesTest : public PlayerFixture
{
};

TEST_F(TemplesTest, TheHomeCitysTellsHowLargeTheTerritoryIs)
{
    Temples::SetTemple({.templeId = 1, .bishopId = 9, .curCivilization = 50, .x = 0, .y = 5, .territory = 6});
    EXPECT_EQ(player.civilization, 0);
    EXPECT_EQ(Happened(), "");
    Temples::SetTemple({.templeId = 2, .curCivilization = 50, .territory = 6});
    EXPECT_EQ(player.civilization, 50);
    EXPECT_EQ(player.territory, 6);
    EXPECT_EQ(Happened(), "UpdateUserResEvent ");

    const CityManage& city = CityManage::Instance();
    EXPECT_EQ(city.GetTempleNull(0, 5)->templeId, 1);
    // Bishop 9 was given to temple 1; bishop 8 has none, which yields 0.
    EXPECT_EQ(city.TargetEntityId({.id = 9}), 1);
    EXPECT_EQ(city.TargetEntityId({.id = 8}), 0);
}
