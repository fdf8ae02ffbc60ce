/*
 * Checks two registries that bring a message to its handler by name. The first turns JSON text
 * into a record and hands it on; the second is one shared instance that is given a ready message.
 * Both keep one handler for a name, but the first refuses another with an exception and the second
 * ignores it.
 */
#include "net/dispatch/StringTypeComponent.h"
#include "net/transports/WebsocketTypeMsg.h"
#include "net/ZNetWork.h"
#include "protocol/R2C_Heartbeat.h"
#include "records/TextProtocol.h"
#include "tests/LogLines.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

TEST(WebsocketTypeMsgTest, HandsRecordsToTheirHandlers)
{
    WebsocketTypeMsg registry;
    Kestrum::userSoldierList army;
    registry.RegProtocol<Kestrum::userSoldierList>([&](const Kestrum::userSoldierList& read) { army = read; });
    EXPECT_THROW(registry.RegProtocol<Kestrum::userSoldierList>({}), std::invalid_argument);

    // Nobody has registered chatInfo, and its text must pass without an exception.
    registry.ReadPro("chatInfo", "{}");
    // The unknown field later is skipped, and the empty {} still counts as a soldier, which makes
    // two.
    registry.ReadPro("userSoldierList", R"({"name": "王", "endTime": 1700000000000, "later": [1],
                                            "carryHaveSoldiers": [{"soldierId": 3, "numble": 20}, {}]})");
    EXPECT_EQ(army.name, "王");
    EXPECT_EQ(army.endTime, 1'700'000'000'000);
    ASSERT_EQ(army.carryHaveSoldiers.size(), 2u);
    EXPECT_EQ(army.carryHaveSoldiers[0].numble, 20);

    LogLines log;
    ZNetWork::ShowLog(army);
    EXPECT_THAT(log.Take(), HasSubstr("王"));
    ZNetWork::ShowLog(7, army.carryHaveSoldiers[0]);
    EXPECT_THAT(log.Take(), HasSubstr("userSoldier</color>  协议头: 7"));

    EXPECT_ANY_THROW(registry.ReadPro("userSoldierList", R"({"name": 5})"));
    EXPECT_ANY_THROW(registry.ReadPro("userSoldierList", "{"));
}

TEST(StringTypeComponentTest, KeepsTheFirstHandler)
{
    auto& registry = StringTypeComponent::Instance();
    std::string calls;
    for (const char* const name : {"first ", "second "})
        registry.ProtocolsOpcodeAndAction<R2C_Heartbeat>([&, name](const R2C_Heartbeat&) { calls += name; });
    registry.GoAction("R2C_Heartbeat", registry.GetInstance("R2C_Heartbeat"));
    // No handler stands under R2C_Login, so this adds nothing to calls.
    registry.GoAction("R2C_Login", R2C_Heartbeat{});
    EXPECT_EQ(calls, "first ");

    registry.Init();
    // After Init the type is still found by its name, but GetInstance has nothing to give.
    EXPECT_EQ(registry.GetType("R2C_Heartbeat"), &R2C_Heartbeat::Type);
    EXPECT_FALSE(registry.GetInstance("R2C_Heartbeat"));
}
