/*
 * Sends player events as other windows would and checks the answer in the client's records, in the
 * events that follow or in the requests to the server. The fixture enters the city first, since
 * the records that the tests read belong to a player who is there.
 */
#include "app/Driver.h"
#include "framework/PlayerManager.h"
#include "records/online/CityManage.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "server/frame/Purse.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::HasSubstr;
using testing::Not;

/// What others ask of the window that never shows.
class GameDataTest : public testing::Test
{
protected:
    GameDataTest() { driver.EnterCity(); }

    /// Gives the events that follow.
    std::vector<std::string> Ask(const char* event, const Args& args)
    {
        // Events from before are thrown away, so the result holds just what came after this one
        // was sent.
        driver.TakeEvents();
        PlayerManager::Send(event, args);
        driver.Step(0.5f);
        return driver.TakeEvents();
    }

    Driver driver;
    CityManage& city = CityManage::Instance();
};

TEST_F(GameDataTest, GoldComesAndGoesByThePriceList)
{
    const int32_t gold = city.mUserData.gold;
    Ask("GoldChangeEvent", {10003, true});
    EXPECT_THAT(Ask("GoldChangeEvent", {10001, false}), Contains(HasSubstr("UpdatePlayerResEvent")));
    // Neither this event nor a spending of twice the gold may leave a trace. What remains is plus
    // 1000 and minus 100, a net gain of 900.
    Ask("GoldChangeEvent", {999, false});
    Ask("UseAddGoldChangeEvent", {gold * 2, false});
    EXPECT_EQ(city.mUserData.gold, gold + 1000 - 100);
}

TEST_F(GameDataTest, TheCityThatIsShownPaysForItsBuildings)
{
    city.mInformBarracksList.cityList = {{.id = 8, .gold = 9}};
    driver.Server().realm.Do([&] { driver.Player().Get<Server::BarracksCities>().cities = {{.id = 8, .gold = 9}}; });
    CityManage::oldBarracksId = 8;
    EXPECT_THAT(Ask("GoldResChangeEvent", {6001}), Not(Contains(HasSubstr("BeginBuilding")))) << "it has too little";
    driver.Server().realm.Do([&] { Server::GrantGold(driver.Player(), 8, 1); });
    driver.Step(0.2f);
    // The grant raised the server's gold from 9 to 10, and the client's copy is set to match. Both
    // sides check out at 10 where 9 was too little.
    city.mInformBarracksList.cityList[0].gold = 10;
    EXPECT_THAT(Ask("GoldResChangeEvent", {6001}), Contains(HasSubstr("BeginBuilding")));
    // Exactly one request may name city 8, so the refused attempt must not have sent one.
    EXPECT_THAT(driver.TakeRequests(), Contains(HasSubstr(R"("barrid":8)")).Times(1));
}

TEST_F(GameDataTest, SpeedUpPointsEndAtNone)
{
    // A reference, so it follows the later events. Taking 50 stops at 0 and adding 3 gives 3; the
    // event without arguments must change nothing.
    const int32_t& points = RoleManager::Instance().mRoleInfo->expedite;
    Ask("RoleDataSetEvent", {1007, -50, false});
    Ask("RoleDataSetEvent", {1007, 3, false});
    Ask("RoleDataSetEvent", {});
    EXPECT_EQ(points, 3);
}
