#pragma once

#include "framework/managers/ZManagerTemplate.h"

#include <cstdint>
#include <string>

/// What the next connection is for.
enum class ServerType : int32_t
{
    None, // a login, which begins at the realm
    Login,
    Gate,
    Map
};

/// Which server answers the heartbeat.
enum class ServerGatewayType : int32_t
{
    None,
    Realm,
    Gate, // without it nothing can be built
    War,
    KickedOff // none any more: the account was opened on another device
};

/// The client's way to its server: first the realm, which names the gate and gives a key to it, then the gate.
/// "SucceedConnectTCP" tells of every new connection; who then logs in looks here where it leads to.
class MessageManage final : public ZManagerTemplate<MessageManage>
{
public:
    ServerType mServerEnum = ServerType::None;
    std::string serverIPAndPort;      // of the next connection, like 127.0.0.1:10102
    std::string startServerIPAndPort; // the realm, where reconnections begin; empty: there are none
    int64_t loginKey = 0;             // opens the gate; 0: none yet
    int32_t reconnectionCount = 0;
    ServerGatewayType mGatewayEnum = ServerGatewayType::None;

    /// The realm that the build's settings name for its family of servers.
    static std::string FixedRealm();
    /// Begins a login at the realm, in the place of any earlier one. Throws when the address is none.
    void FirstConnectNetwork();
    /// At the realm, in the name of `device`. Once he has been at the gate the game repeats this by itself. Such a
    /// login has a number below 0, and gives way to another device where he has opened the account meanwhile.
    void LogIn(const std::string& device, const std::string& localDevice);
    bool wasAtGate = false; ///< since he has chosen server and account
    /// Whether the server does once what comes twice with the same number below 0. Others would take it for new.
    static bool AnswersAgain();
    /// Leaves the present server for good: nothing reconnects.
    void ForgetServer();
    /// Leaves the present server for the next one.
    void ConnectNetwork();
    /// Leaves the present server and logs in again, if a login is known.
    void ReconnectionNetwork();
    /// Leaves the present server, if there is one.
    void CloseNetwork(ServerType next);
    static void NetWorkProblem(); ///< logs that the line is cut

    void Heartbeat(ServerGatewayType server);

private:
    void OnInit() override; // makes all messages known

    int32_t realmcount = 0; // heartbeats that ended at the realm
};
