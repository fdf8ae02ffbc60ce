/*
 * Joins the game's one shared connection to a server in the same process and moves both on by
 * hand, frame by frame. When a connection stands, LogIn sends the request that fits the
 * connection's state, first for the login and later for the gate. The names of the events that
 * follow pile up in one string, and Until steps frames until the wanted name is in it.
 */
#pragma once

#include "engine/Platform.h"
#include "engine/scene/Routine.h"
#include "framework/events/ZEventManager.h"
#include "framework/timers/ZTimerController.h"
#include "net/dispatch/MessageManage.h"
#include "net/NetworkComponent.h"
#include "protocol/C2G_LoginGate.h"
#include "records/online/CityManage.h"
#include "server/LocalServer.h"
#include "tests/net/Stepping.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

/// The game's connection and its messages, with a server beside it. It logs in on each new connection.
class LoginFixture : public testing::Test
{
protected:
    LoginFixture()
    {
        Platform::Get().writableFolder = folder.path;
        ZEventManager::Instance().Init();
        connection.Init();
        events.RegEvent("SucceedConnectTCP", [this](const Args&) { LogIn(); });
        ZEventManager::onSend = [this](const std::string& name, const Args&) { happened += name + " "; };
    }
    ~LoginFixture() override
    {
        // The hook is static and holds this fixture, so it must go before the fixture does.
        ZEventManager::onSend = nullptr;
        network.Dispose(false);
    }

    void Frame()
    {
        clock.Advance(0.01);
        network.Update();
        host->Update();
        ZTimerController::Machine().Update();
        Routines::Step();
    }
    /// Runs frames until the event; gives all events since the last call.
    std::string Until(const std::string& event)
    {
        // The space after the name keeps it from matching the beginning of a longer one.
        EXPECT_TRUE(StepUntil([&] { return happened.find(event + " ") != std::string::npos; }, [&] { Frame(); }))
            << event;
        return std::exchange(happened, {});
    }
    void Connect()
    {
        connection.serverIPAndPort = host->Address().ToString();
        connection.FirstConnectNetwork();
        Until("G2C_LoginGate");
    }

    SteppedClock clock;
    TempFolder folder;
    // Port 0 lets the system choose a free port, so Connect has to ask the server for its address.
    LocalServer server{NetworkHelper::ToIPEndPoint("127.0.0.1:0")};
    LocalServer* host = &server; // where he plays
    NetworkComponent& network = NetworkComponent::Instance();
    MessageManage& connection = MessageManage::Instance();
    UserData& user = CityManage::Instance().mUserData;
    std::string device = "device";

private:
    void LogIn()
    {
        if (connection.mServerEnum == ServerType::None)
        {
            // Set before the request, so that another connection doesn't begin the login anew.
            connection.mServerEnum = ServerType::Login;
            connection.LogIn(device, "here");
        }
        else if (connection.mServerEnum == ServerType::Gate && connection.loginKey != 0)
            network.mFirstSession->Call(C2G_LoginGate{.key = connection.loginKey});
    }

    MsgMesh events;
    std::string happened;
};
