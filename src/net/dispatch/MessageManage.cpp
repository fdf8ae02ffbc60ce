/*
 * Opens, closes and reopens the main connection, sends the login over it and reacts to the state
 * of the gateway. The session itself is kept in NetworkComponent's mFirstSession, which these
 * methods replace or clear. FirstConnectNetwork remembers the address for ReconnectionNetwork;
 * after ForgetServer that address is empty and ReconnectionNetwork opens nothing.
 */
#include "net/dispatch/MessageManage.h"

#include "engine/files/Settings.h"
#include "engine/Platform.h"
#include "framework/Debuge.h"
#include "framework/PlayerManager.h"
#include "framework/ZEngine.h"
#include "net/dispatch/MessageRow.h"
#include "net/LoginVersion.h"
#include "net/NetworkComponent.h"
#include "protocol/C2R_Login.h"

void MessageManage::OnInit() { MessageTable::RegisterAll(); }

std::string MessageManage::FixedRealm()
{
    return Settings::Text(ZEConfigure::mServerPlat == SP_Online ? "server.onlineAddress" : "server.address");
}

void MessageManage::FirstConnectNetwork()
{
    ForgetServer();
    Debuge::Log("连接" + serverIPAndPort);
    NetworkComponent& network = NetworkComponent::Instance();
    network.Awake(NetworkProtocol::TCP, 2);
    network.mFirstSession = network.Create(serverIPAndPort);
    // Has to come after ForgetServer, which clears this address.
    startServerIPAndPort = serverIPAndPort;
}

void MessageManage::ForgetServer()
{
    // Must come before mFirstSession is cleared: CloseNetwork finds the session there and would
    // otherwise leave it undisposed.
    CloseNetwork(ServerType::None);
    NetworkComponent::Instance().mFirstSession = nullptr;
    startServerIPAndPort.clear();
    reconnectionCount = 0;
    wasAtGate = false;
}

void MessageManage::LogIn(const std::string& device, const std::string& localDevice)
{
    const auto session = NetworkComponent::Instance().mFirstSession;
    if (!session) return;
    const int32_t number = Session::NextRpcId();
    // A repeated login is marked by its sign: number 7 goes out as -7 if the player was at the
    // gate and the setting allows it, otherwise as 7.
    const bool isRepeated = wasAtGate && AnswersAgain();
    session->Send(C2R_Login{.device = device,
                            .localDevice = localDevice,
                            .version = loginVersion,
                            .renewed = device == Platform::Get().deviceId ? Platform::Get().renewedDeviceId : "",
                            .rpcId = isRepeated ? -number : number});
}

bool MessageManage::AnswersAgain()
{
    constexpr const char* key = "server.answersAgain";
    // A missing key counts as no.
    return Settings::Has(key) && Settings::Flag(key);
}

void MessageManage::ConnectNetwork()
{
    NetworkComponent& network = NetworkComponent::Instance();
    if (network.mFirstSession) network.mFirstSession->Dispose();
    // startServerIPAndPort isn't touched, so ReconnectionNetwork still returns to the address of
    // the first connection, not to this one.
    network.mFirstSession = network.Create(serverIPAndPort);
}

void MessageManage::ReconnectionNetwork()
{
    NetworkComponent& network = NetworkComponent::Instance();
    if (network.mFirstSession)
    {
        ++reconnectionCount;
        network.mFirstSession->Dispose();
        PlayerManager::Send("ReconnectionNetwork");
    }
    if (startServerIPAndPort.empty()) return;
    mServerEnum = ServerType::None;
    network.mFirstSession = network.Create(startServerIPAndPort);
}

void MessageManage::CloseNetwork(ServerType next)
{
    const auto session = NetworkComponent::Instance().mFirstSession;
    if (!session) return;
    Debuge::LogError("socket断了");
    mServerEnum = next;
    session->Dispose();
}

void MessageManage::NetWorkProblem() { Debuge::LogError("断网"); }

void MessageManage::Heartbeat(ServerGatewayType server)
{
    mGatewayEnum = server;
    if (server == ServerGatewayType::KickedOff)
    {
        // Comes before the event, so a listener that calls ReconnectionNetwork finds no address to
        // return to.
        ForgetServer(); // another login would cut off his other device
        PlayerManager::Send("KickOffEvent");
    }
    // The login has stopped half-way.
    if (server != ServerGatewayType::Realm || ++realmcount < 2) return;
    // From 0, the first Realm state only raises the count to 1; the second makes it 2 and closes
    // the connection. Other states leave the count alone, so the two needn't follow each other
    // directly.
    realmcount = 0;
    CloseNetwork(ServerType::None);
}
