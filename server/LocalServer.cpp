#include "server/LocalServer.h"

#include "engine/Guarded.h"
#include "engine/time/Time.h"
#include "net/Envelope.h"
#include "net/transports/TService.h"
#include "protocol/C2R_Heartbeat.h"
#include "protocol/Json.h"
#include "server/frame/Answered.h"
#include "server/frame/Lasting.h"
#include "server/frame/Refusal.h"

#include <nlohmann/json.hpp>
#include <random>

using namespace Server;

namespace
{
/// Texts are saved and shown to others.
bool IsAllUtf8(MessageRef message)
try
{
    return !ToJson(message).dump().empty();
}
catch (const nlohmann::json::type_error&)
{
    return false;
}
} // namespace

LocalServer::LocalServer(const IPEndPoint& address, const std::filesystem::path& folder)
    : realm(folder,
            [this](const Player& to, const Packets& packets)
            {
                for (const auto& [id, connection] : connections)
                    if (connection.visit.player == &to) Send(connection, packets);
            }),
      address(address)
{
    for (const Rule& rule : AllRules())
        if (rule.request && !answers.emplace(rule.request, &rule).second)
            Failures::Report(fmt::format("server: {} has two answers", rule.request->name));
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
    Cut();
    service = nullptr;
}

void LocalServer::Cut()
{
    for (const auto& [id, connection] : std::map(connections))
        if (connection.channel) Close(id);
}

void LocalServer::Refuse(const MessageType& request, int32_t error, std::string message)
{
    objections.erase(&request);
    if (error != 0) objections[&request] = {error, std::move(message)};
}

void LocalServer::Recover()
{
    delay = 0;
    isDeaf = false;
    objections.clear();
    Start();
}

int64_t LocalServer::NewKey(Pass pass)
{
    constexpr size_t mostKeys = 20'000; // most are used within a second, in which MayAsk lets an address have 1000
    std::random_device random;
    keys.push_back({std::uniform_int_distribution<int64_t>(1)(random), std::move(pass)});
    if (keys.size() > mostKeys) keys.pop_front();
    return keys.back().key;
}

auto LocalServer::TakeKey(int64_t key) -> std::optional<Pass>
{
    const auto found = std::ranges::find(keys, key, &Key::key);
    if (found == keys.end()) return std::nullopt;
    Pass pass = std::move(found->pass);
    keys.erase(found);
    return pass;
}

bool LocalServer::IsElsewhere(const Player& player, const std::string& localDevice) const
{
    constexpr double patience = 30; // seconds
    if (const auto left = lastLeft.find(player.id); left != lastLeft.end() && left->second.localDevice != localDevice &&
                                                    Time::RealSeconds() - left->second.since < patience)
        return true;
    return std::ranges::any_of(
        connections, [&](const auto& connection)
        { return connection.second.visit.player == &player && connection.second.visit.localDevice != localDevice; });
}

void LocalServer::Admit(Visit& visit, Player& player)
{
    ++player.lines;
    lastLeft.erase(player.id);
    Leave(std::exchange(visit.player, &player));
    for (auto& [id, connection] : connections)
    {
        Visit& other = connection.visit;
        if (&other == &visit || other.player != &player) continue;
        other.isKickedOff = true;
        connection.since = Time::RealSeconds(); // he has time to ask
        Leave(std::exchange(other.player, nullptr));
    }
}

void LocalServer::Leave(Player* player)
{
    if (player && --player->lines == 0) RaiseApart(*player, LoggedOut{});
}

void LocalServer::Accept(std::shared_ptr<AChannel> channel)
{
    const int64_t id = channel->Id;
    const auto address = channel->isFromOutside ? std::optional(channel->RemoteAddress.address) : std::nullopt;
    if (address) MakeRoom(*address, false);
    channel->readCallback = [this, id](Packet packet) { Serve(id, packet); };
    if (address) channel->mayRead = [this, id] { return MayAsk(id); };
    channel->errorCallback = [this, id](int32_t) { Close(id); };
    connections.emplace(id, Connection{{*this, nullptr, address}, channel});
    channel->Start();
}

/// Saved up for five seconds.
bool LocalServer::Allowance::Take(double aSecond)
{
    const double now = Time::RealSeconds();
    requests = std::min(5 * aSecond, requests + (now - std::exchange(since, now)) * aSecond);
    if (requests < 1) return false;
    --requests;
    return true;
}

/// A program that asks without end would leave the others no time, and fill their lines with what it changes. So an
/// address has an allowance; and each lord there a small one of his own, for when his neighbours have used that up.
bool LocalServer::MayAsk(int64_t connection)
{
    constexpr double ofAnAddress = 1000, ofALord = 20; // a second; a house full of players in battles asks for less
    Connection& from = connections.at(connection);
    const auto take = [&](int64_t lord, double aSecond)
    {
        const Allowance full{5 * aSecond, Time::RealSeconds()};
        from.payer = &allowances.try_emplace({*from.visit.address, lord}, full).first->second;
        return from.payer->Take(aSecond);
    };
    return take(0, ofAnAddress) || (from.visit.player && take(from.visit.player->id, ofALord));
}

/// For one more line without a lord. Others may share the address, and would never come in while somebody opens lines
/// for nothing. So silent ones push out only each other, and so many are kept that each has time to ask.
void LocalServer::MakeRoom(uint32_t address, bool hasAsked)
{
    const size_t most = hasAsked ? 20 : 200;
    std::vector<std::pair<double, int64_t>> idle; // since when, and their ids
    for (const auto& [id, connection] : connections)
        if (connection.visit.address == address && !connection.visit.player && connection.hasAsked == hasAsked)
            idle.emplace_back(connection.since, id);
    if (idle.size() >= most) Close(std::ranges::min(idle).second);
}

void LocalServer::Close(int64_t connection)
{
    const auto gone = connections.extract(connection);
    if (!gone) return;
    if (gone.mapped().channel) gone.mapped().channel->Dispose();
    Player* player = gone.mapped().visit.player;
    if (!player) return;
    lastLeft[player->id] = {gone.mapped().visit.localDevice, Time::RealSeconds()};
    Guarded("server", [&] { realm.Do([&] { Leave(player); }); });
}

/// The way to the gate takes a moment, and so does a heartbeat. Who is at no gate after that keeps no line from others.
/// And a game whose heartbeats have ended is asleep with its machine: its lord isn't there to hear what happens.
void LocalServer::CloseIdle()
{
    constexpr double longEnough = 10, asleep = 60; // seconds
    const double now = Time::RealSeconds();
    const auto isIdle = [&](const Connection& line)
    { return line.visit.player ? now - line.lastHeartbeat.value_or(now) > asleep : now - line.since > longEnough; };
    std::vector<int64_t> idle;
    for (const auto& [id, connection] : connections)
        if (connection.channel && isIdle(connection)) idle.push_back(id);
    for (const int64_t id : idle) Close(id);
}

/// A request that takes long counts as many: no address has more than a quarter of the time for long.
void LocalServer::Serve(int64_t connection, Packet packet)
{
    constexpr double aSecond = 4000; // requests
    Allowance* payer = connections.at(connection).payer;
    const double begun = Time::RealSeconds();
    Receive(connection, packet);
    if (payer) payer->requests -= (Time::RealSeconds() - begun) * aSecond;
}

void LocalServer::Receive(int64_t connection, Packet packet)
{
    Connection& from = connections.at(connection);
    const SharedMessage request = FromPacket(packet);
    if (request && request.As<C2R_Heartbeat>()) from.lastHeartbeat = Time::RealSeconds();
    if (!request || (isDeaf && from.channel)) return;
    if (from.visit.address && !from.hasAsked) MakeRoom(*from.visit.address, true);
    from.hasAsked = true;
    if (from.visit.isKickedOff && !request.As<C2R_Heartbeat>()) return; // that one tells him
    if (!request.Type().reply) return Log::Warning(fmt::format("server: no rule for {}", request.Type().name));

    const auto numbered = [&](const SharedMessage& reply)
    {
        *Envelope::Find<int32_t>(reply, Envelope::RpcId) = *Envelope::Find<int32_t>(request, Envelope::RpcId);
        return ToPackets(reply);
    };
    const auto refuse = [&](int32_t error, const char* text)
    {
        const SharedMessage reply(*request.Type().reply);
        *Envelope::Find<int32_t>(reply, Envelope::Error) = error;
        *Envelope::Find<std::string>(reply, Envelope::Message) = text;
        Send(from, numbered(reply));
    };
    try
    {
        const int32_t number = *Envelope::Find<int32_t>(request, Envelope::RpcId);
        Player* player = from.visit.player;
        const auto answer = [&] { return numbered(Answer(from.visit, request)); };
        Packets reply;
        const auto once = [&] { return AnswerOnce(*player, from.visit.localDevice, number, answer); };
        realm.Do([&] { reply = number < 0 && player ? once() : answer(); }, [&] { Send(from, reply); });
    }
    catch (const Postponed&)
    {
        constexpr ptrdiff_t mostOfAnAddress = 10; // or one could keep out everybody else
        const auto isNeighbours = [&](const auto& other)
        {
            const auto line = connections.find(other.first);
            return line != connections.end() && line->second.visit.address == from.visit.address;
        };
        if (std::ranges::count_if(postponed, isNeighbours) >= mostOfAnAddress)
            return refuse(ErrorCode::ERR_MyErrorCode, "稍候再点");
        postponed.emplace_back(connection, std::vector(packet.begin(), packet.end()));
    }
    catch (const Refusal& refusal)
    {
        refuse(refusal.error, refusal.what());
    }
    catch (const std::exception& failure)
    {
        Failures::Report(fmt::format("server: {}: {}", request.Type().name, failure.what()));
        refuse(ErrorCode::ERR_Exception, "服务器出错了");
    }
}

SharedMessage LocalServer::Answer(Visit& visit, const SharedMessage& request)
{
    if (const auto found = objections.find(&request.Type()); found != objections.end())
        throw Refusal(found->second.message, found->second.error);
    const auto found = answers.find(&request.Type());
    if (found == answers.end())
    {
        // An empty success would have the client empty its lists.
        Log::Warning(fmt::format("server: no rule for {}", request.Type().name));
        throw Refusal("服务器没有这项功能", ErrorCode::ERR_RpcFail);
    }
    const Rule& rule = *found->second;
    if (rule.needsPlayer && !visit.player) throw Refusal("", ErrorCode::ERR_ConnectGateKeyError);
    Require(IsAllUtf8(request), "有非法字符");
    if (rule.needsPlayer) Raise(*visit.player, Asking{request.Type()});
    if (rule.isLasting) return AnswerLasting(*visit.player, rule, request);
    const SharedMessage reply(*request.Type().reply);
    rule.answer(rule.needsPlayer ? static_cast<void*>(visit.player) : &visit, request.Data(), reply.Data());
    return reply;
}

void LocalServer::Send(const Connection& to, const Packets& packets)
{
    for (const std::vector<uint8_t>& packet : packets)
        if (to.channel)
        {
            if (onSend) onSend(packet);
            waiting.push_back({Time::RealSeconds() + delay, to.channel, packet});
        }
        else
            to.receive(packet);
}

void LocalServer::GoOnWithPostponed()
{
    while (!postponed.empty())
    {
        const auto [connection, packet] = std::move(postponed.front());
        postponed.pop_front();
        const size_t others = postponed.size();
        if (connections.contains(connection)) Receive(connection, packet);
        if (postponed.size() == others) continue;
        std::ranges::rotate(postponed, postponed.end() - 1); // it stays the first
        return;
    }
}

void LocalServer::Update()
{
    CloseIdle();
    GoOnWithPostponed();
    if (service) realm.Update();
    const bool isKept = realm.Flush(); // a crash must not undo what somebody has heard
    for (; isKept && !waiting.empty(); waiting.pop_front())
    {
        const auto to = waiting.front().to.lock();
        if (!to || to->IsDisposed()) continue;
        if (waiting.front().due > Time::RealSeconds()) break;
        Guarded("server", [&] { to->Send(waiting.front().packet); });
    }
    if (service) service->Update();
}
