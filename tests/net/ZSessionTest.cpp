/*
 * Feeds encoded replies straight into the session's Run, without a server, and checks what comes
 * of them: tips shown, events raised, and the first session kept or ended. After a Run the timers
 * are updated once before anybody looks at the lists.
 */
#include "net/ZSession.h"

#include "framework/events/ZEventManager.h"
#include "framework/timers/ZTimerController.h"
#include "net/ErrorCode.h"
#include "net/NetworkComponent.h"
#include "protocol/Codec.h"
#include "protocol/R2C_Register.h"
#include "protocol/R2C_ResetPassword.h"

#include <gtest/gtest.h>

TEST(ZSessionTest, HandlesAccountReplies)
{
    ZEventManager::Instance().Init();
    NetworkComponent& network = NetworkComponent::Instance();
    std::vector<std::string> tips, raised;
    network.ShowTips = [&](const std::string& text) { tips.push_back(text); };
    MsgMesh events;
    events.RegEvent("R2C_Register",
                    [&](const Args& args) { raised.emplace_back(args.Get<SharedMessage>(0).Type().name); });
    events.RegEvent("NetworkError", [&](const Args& args) { raised.push_back(std::to_string(args.Get<int32_t>(0))); });
    network.Awake(NetworkProtocol::TCP, 2);
    // The session only has to exist, so that its end can be seen; nothing here waits for a
    // connection.
    network.mFirstSession = network.Create("127.0.0.1:9");

    const auto run = [&](MessageRef message)
    {
        std::vector<uint8_t> body;
        Encode(message, body);
        ZSession::Instance().Run(message.type.opcode, body);
        ZTimerController::Machine().Update();
    };
    // A reply with an error becomes a tip and is not raised, so the R2C_Register in raised comes
    // from the next call.
    run(R2C_Register{.error = 1, .message = "taken"});
    run(R2C_Register{});
    run(R2C_ResetPassword{});
    EXPECT_EQ(tips, std::vector<std::string>{"taken"});
    EXPECT_EQ(raised, (std::vector<std::string>{"R2C_Register", "R2C_ResetPassword"}));
    EXPECT_FALSE(network.mFirstSession->IsDisposed());

    // Opcode 20009 ends the first session even with an empty body.
    ZSession::Instance().Run(20'009, {});
    ZTimerController::Machine().Update();
    EXPECT_EQ(raised.back(), std::to_string(ErrorCode::ERR_SessionDisposed));
    EXPECT_TRUE(network.mFirstSession->IsDisposed());
}
