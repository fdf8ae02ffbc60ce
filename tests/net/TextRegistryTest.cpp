#include "net/WebsocketTypeMsg.h"
#include "records/TextProtocol.h"

#include <gtest/gtest.h>

TEST(WebsocketTypeMsgTest, HandsRecordsToTheirHandlers)
{
    WebsocketTypeMsg registry;
    Kestrum::userSoldierList army;
    registry.RegProtocol<Kestrum::userSoldierList>([&](const Kestrum::userSoldierList& read) { army = read; });
    EXPECT_THROW(registry.RegProtocol<Kestrum::userSoldierList>({}), std::invalid_argument);

    registry.ReadPro("chatInfo", "{}");
    registry.ReadPro("userSoldierList", R"({"name": "王", "endTime": 1700000000000, "later": [1],
                                            "carryHaveSoldiers": [{"soldierId": 3, "numble": 20}, {}]})");
    EXPECT_EQ(army.name, "王");
    EXPECT_EQ(army.endTime, 1'700'000'000'000);
    ASSERT_EQ(army.carryHaveSoldiers.size(), 2u);
    EXPECT_EQ(army.carryHaveSoldiers[0].numble, 20);

    EXPECT_ANY_THROW(registry.ReadPro("userSoldierList", R"({"name": 5})"));
    EXPECT_ANY_THROW(registry.ReadPro("userSoldierList", "{"));
}
