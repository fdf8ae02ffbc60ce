/*
 * Owns the transport service and the sessions that run on it. Awake picks the transport; Create
 * opens outgoing connections, while accepted ones come in through a callback, and both end in
 * Begin, which registers and starts a session. Remove and Session::Dispose call each other, and
 * whichever comes first, the session is ended once.
 */
#include "net/NetworkComponent.h"

#include "framework/Debuge.h"
#include "framework/PlayerManager.h"
#include "net/dispatch/MessageRow.h"
#include "net/Envelope.h"
#include "net/transports/KService.h"
#include "net/transports/TService.h"
#include "net/transports/WService.h"

#include <fmt/format.h>
#include <sstream>

void NetworkComponent::Awake(NetworkProtocol protocol, int packetSizeLength)
{
    switch (protocol)
    {
    case NetworkProtocol::KCP:
        return Use(std::make_unique<KService>());
    case NetworkProtocol::TCP:
        return Use(std::make_unique<TService>(packetSizeLength));
    case NetworkProtocol::WebSocket:
        return Use(std::make_unique<WService>());
    }
}

// The service is built before Use runs, so if the address is unusable, the present transport and
// its sessions stay. The cause travels nested in the new error.
void NetworkComponent::Awake(NetworkProtocol protocol, const std::string& address, int packetSizeLength)
try
{
    const auto accept = [this](std::shared_ptr<AChannel> channel) { Begin(std::move(channel)); };
    switch (protocol)
    {
    case NetworkProtocol::KCP:
        return Use(std::make_unique<KService>(NetworkHelper::ToIPEndPoint(address), accept));
    case NetworkProtocol::TCP:
        return Use(std::make_unique<TService>(packetSizeLength, NetworkHelper::ToIPEndPoint(address), accept));
    case NetworkProtocol::WebSocket:
        std::vector<std::string> prefixes;
        std::istringstream list(address);
        // "a;b" gives two prefixes, and a ";" at the end adds no empty one.
        for (std::string prefix; std::getline(list, prefix, ';');) prefixes.push_back(prefix);
        return Use(std::make_unique<WService>(prefixes, accept));
    }
}
catch (const std::exception&)
{
    std::throw_with_nested(std::runtime_error("NetworkComponent Awake Error " + address));
}

// Ends the sessions while their service still exists. The loop takes the first entry afresh each
// time, because Remove erases it and the events of a disposal may change the map. After
// Use(nullptr), Create gives no session.
void NetworkComponent::Use(std::unique_ptr<AService> next)
{
    while (!sessions.empty()) Remove(sessions.begin()->first);
    service = std::move(next);
}

std::shared_ptr<Session> NetworkComponent::Create(const std::string& address)
{
    if (!service) return nullptr;
    const auto channel = service->ConnectChannel(address);
    // Set before Begin starts the channel, so that an immediate connection isn't missed. The id is
    // copied, because a callback that held its own channel would keep it alive.
    channel->connectCallback = [this, id = channel->Id]
    {
        Debuge::Log(fmt::format("<color=green>成功连接Socket  id={}</color>", id));
        PlayerManager::Send("SucceedConnectTCP");
        IsOnline = true;
    };
    return Begin(channel);
}

std::shared_ptr<Session> NetworkComponent::Begin(std::shared_ptr<AChannel> channel)
{
    const auto session = std::make_shared<Session>(std::move(channel));
    // Registered before Start, so that a session which fails at once is found and removed again.
    sessions[session->InstanceId()] = session;
    session->Start();
    return session;
}

std::shared_ptr<Session> NetworkComponent::Get(int64_t id) const
{
    const auto found = sessions.find(id);
    return found == sessions.end() ? nullptr : found->second;
}

void NetworkComponent::Remove(int64_t id)
{
    // Taking the entry out first ends the mutual calls: Dispose calls Remove again, which then
    // finds nothing. The extracted node also keeps the session alive until Dispose returns.
    if (const auto removed = sessions.extract(id))
    {
        IsOnline = false;
        removed.mapped()->Dispose();
    }
}

void NetworkComponent::ShowTipOf(const SharedMessage& reply) const
{
    const auto* text = Envelope::Find<std::string>(reply, Envelope::Message);
    if (text && !text->empty()) ShowTips(*text);
}

void NetworkComponent::Update()
{
    if (service) service->Update();
    MessageTable::TellOfRecords();
}
