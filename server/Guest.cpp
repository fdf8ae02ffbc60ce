/*
 * Plays a client inside the server's own process: its connection has a function that collects
 * packets in place of a channel. The constructor logs in at the realm, then at the gate, and
 * creates a role if the player has no name yet. Ask hands over a request and expects the reply by
 * the time Receive returns.
 */
#include "server/Guest.h"

#include "net/LoginVersion.h"
#include "protocol/C2F_CreateRole.h"
#include "protocol/C2G_LoginGate.h"
#include "protocol/C2R_Login.h"

Guest::Guest(LocalServer& server, const std::string& name) : server(server), line(IdGenerater::GenerateId())
{
    const auto receive = [this](Packet packet) { received.push_back(Server::FromPacket(packet)); };
    server.connections.emplace(line, LocalServer::Connection{{server}, nullptr, receive});
    const int64_t key = Ask(C2R_Login{.device = name, .version = loginVersion}).key;
    received.clear();
    const G2C_LoginGate gate = Ask(C2G_LoginGate{.key = key});
    if (gate.error == 0 && !gate.userName.empty()) return;
    if (gate.error == 0 &&
        Ask(C2F_CreateRole{.userName = name, .nationId = 2, .headindex = 1, .cityName = name + "城"}).error == 0)
        return;
    // The destructor doesn't run when a constructor throws, so the line is closed here.
    server.Close(line);
    throw std::runtime_error(name + " can't log in");
}

Guest::~Guest() { server.Close(line); }

SharedMessage Guest::Ask(MessageRef request)
{
    const size_t known = received.size();
    server.Receive(line, Server::ToPackets(request).front());
    // Searches backwards through what this request brought, so earlier replies of the same type
    // don't count.
    for (size_t i = received.size(); i > known; --i)
        if (&received[i - 1].Type() == request.type.reply) return received[i - 1];
    throw std::invalid_argument(std::string(request.type.name) + " has no reply");
}

std::string Guest::TakeNames()
{
    std::string names;
    for (const SharedMessage& message : std::exchange(received, {}))
        names.append(names.empty() ? "" : " ").append(message.Type().name);
    return names;
}

Server::Player& Guest::Player() const { return *server.connections.at(line).visit.player; }
