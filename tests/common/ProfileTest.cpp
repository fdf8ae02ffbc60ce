/*
 * Feeds the player's record with numbered attributes as text and compares both the stored values
 * and the log of events that follow. Happened() is also called between the steps to drop what has
 * gathered, so their order matters.
 */
#include "common/Profile.h"

#include "tests/save/PlayerFixture.h"

class ProfileTest : public PlayerFixture
{
};

TEST_F(ProfileTest, ChangesAreTold)
{
    Profile::SetAttData(13, "10");
    Profile::SetAttData(15, "6");
    Profile::SetAttData(14, "3");
    Profile::SetAttData(17, "4");
    // 10 - 6 - 3 - 4 = -3: the result may fall below zero.
    EXPECT_EQ(player.idlePeople(), -3);
    Happened();
    Profile::SetAttData(2, "长安");
    EXPECT_EQ(player.cityName, "长安");
    Profile::SetAttData(39, "1");
    EXPECT_TRUE(player.isMonth);
    // The bad text throws before an event goes out, since 8 appears once in the log below.
    EXPECT_THROW(Profile::SetAttData(8, "5x"), std::exception);
    Profile::SetAttData(8, "5");
    EXPECT_EQ(player.gold, 5);
    EXPECT_EQ(Happened(),
              "BarracksCityEnevt UpdateUserResEvent:2 UpdateUserResEvent:39 G2C_ChangeRoleData UpdateUserResEvent:8 ");

    Profile::SetAttData(33, "7"); // in no union
    CityManage::Instance().mUnion.emplace();
    Profile::SetAttData(33, "7");
    EXPECT_EQ(CityManage::Instance().mUnion->ownMoney, 7);
    Happened();

    player.crystal = 3;
    Profile::SetCrystal(0, true);
    Profile::SetCrystal(5, false);
    // 3 + 0 - 5 = -2; the flag chooses between adding and taking away, and the two calls tell of
    // one change.
    EXPECT_EQ(player.crystal, -2);
    EXPECT_EQ(Happened(), "UpdatePlayerResEvent ");
}
