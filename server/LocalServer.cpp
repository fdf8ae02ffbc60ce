#include "server/LocalServer.h"

#include "engine/Guarded.h"
#include "engine/time/Time.h"
#include "net/Envelope.h"
#include "net/transports/ByteHelper.h"
#include "net/transports/TService.h"
#include "protocol/Codec.h"
#include "protocol/G2C_ChangeRoleData.h"

#include <random>

LocalServer::LocalServer(const IPEndPoint& address, std::filesystem::path playersFile)
    : players(std::move(playersFile)), address(address)
{
    for (const auto& list : {AccountAnswers(), PurseAnswers()})
        for (const Answer& answer : list) answers[answer.request] = &answer;
    Start();
}

LocalServer::~LocalServer() = default;

void LocalServer::Start()
{
    if (service) return;
    service = std::make_unique<TService>(2, address, [this](auto channel) { Accept(std::move(channel)); });
    address = service->LocalAddress();
}

void LocalServer::Stop()
{
    connections.clear();
    service = nullptr;
}

void LocalServer::Cut()
{
    for (const auto& [id, connection] : std::exchange(connections, {})) connection.channel->Dispose();
}

void LocalServer::Refuse(const MessageType& request, int32_t error, std::string message)
{
    refusals.erase(&request);
    if (error != 0) refusals[&request] = {error, std::move(message)};
}

void LocalServer::Push(MessageRef message)
{
    for (const auto& [id, connection] : connections)
        if (connection.visit.player) Send(connection.channel, message, 0);
}

int64_t LocalServer::NewKey(Player& player)
{
    std::random_device random;
    const int64_t key = std::uniform_int_distribution<int64_t>(1)(random);
    keys[key] = &player;
    return key;
}

Player* LocalServer::TakeKey(int64_t key)
{
    const auto found = keys.extract(key);
    return found ? found.mapped() : nullptr;
}

void LocalServer::Accept(std::shared_ptr<AChannel> channel)
{
    const int64_t id = channel->Id;
    channel->readCallback = [this, id](Packet packet) { Receive(connections.at(id), packet); };
    channel->errorCallback = [this, id](int32_t)
    {
        if (const auto gone = connections.extract(id)) gone.mapped().channel->Dispose();
    };
    connections.emplace(id, Connection{channel, {*this}});
    channel->Start();
}

void LocalServer::Receive(Connection& from, Packet packet)
{
    const MessageType* type = FindMessageType(ByteHelper::Read<uint16_t>(packet, 0));
    if (!type || !type->reply) return;
    const SharedMessage request(*type);
    Decode(packet.subspan(2), *type, request.Data());
    const SharedMessage reply = Reply(from.visit, request);
    for (const SharedMessage& notice : std::exchange(from.visit.notices, {})) Send(from.channel, notice, delay);
    Send(from.channel, reply, delay);
}

SharedMessage LocalServer::Reply(Visit& visit, const SharedMessage& request)
{
    SharedMessage reply(*request.Type().reply);
    if (const auto refused = refusals.find(&request.Type()); refused != refusals.end())
    {
        *Envelope::Find<int32_t>(reply, Envelope::Error) = refused->second.error;
        *Envelope::Find<std::string>(reply, Envelope::Message) = refused->second.message;
    }
    else if (const auto known = answers.find(&request.Type()); known != answers.end())
    {
        const Player* player = visit.player;
        const G2C_LoginGate before = player ? player->profile : G2C_LoginGate{};
        known->second->fill(visit, request.Data(), reply.Data());
        if (player && !(player->profile == before)) Changed(visit, before);
    }
    *Envelope::Find<int32_t>(reply, Envelope::RpcId) = *Envelope::Find<int32_t>(request, Envelope::RpcId);
    return reply;
}

void LocalServer::Changed(Visit& visit, const G2C_LoginGate& before)
{
    players.Save();
    const G2C_LoginGate& now = visit.player->profile;
    const auto purse = [](const G2C_LoginGate& of) { return std::tuple(of.ava, of.crystal, of.lv, of.gold); };
    if (purse(now) == purse(before)) return;
    visit.notices.emplace_back(std::make_shared<G2C_ChangeRoleData>(
        G2C_ChangeRoleData{.ava = now.ava, .crystal = now.crystal, .lv = now.lv, .gold = now.gold}));
}

void LocalServer::Send(const std::shared_ptr<AChannel>& to, MessageRef message, double wait)
{
    std::vector<uint8_t> packet;
    ByteHelper::Append(packet, message.type.opcode);
    Encode(message, packet);
    waiting.push_back({Time::RealSeconds() + wait, to, std::move(packet)});
}

void LocalServer::Update()
{
    for (; !waiting.empty() && waiting.front().due <= Time::RealSeconds(); waiting.pop_front())
        if (const auto to = waiting.front().to.lock(); to && !to->IsDisposed())
            Guarded("server", [&] { to->Send(waiting.front().packet); });
    if (service) service->Update();
}
