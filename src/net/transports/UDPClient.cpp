/*
 * Keeps up a numbered message protocol with one server, driven by Update once per frame. A frame
 * reads the socket first, then either asks for a connection or resends, delivers and watches for
 * silence. Messages in both directions carry a number: a FINISH takes ours out of `unconfirmed`,
 * while the server's wait in `early` until their number is due. What breaks the connection sets
 * `isDisposed`, after which Update does nothing. UDPManage holds the current client and keeps the
 * player's number for the next one.
 */
#include "net/transports/UDPClient.h"

#include "engine/Guarded.h"
#include "engine/time/Time.h"
#include "framework/Debuge.h"
#include "framework/PlayerManager.h"
#include "net/dispatch/MessageLog.h"
#include "net/dispatch/OpcodeTypeComponent.h"
#include "net/Envelope.h"
#include "net/ErrorCode.h"
#include "net/transports/ByteHelper.h"
#include "net/transports/KcpProtocalType.h"
#include "net/transports/Turn.h"
#include "protocol/Codec.h"
#include "protocol/Dump.h"
#include "protocol/R2C_Heartbeat.h"

#include <fmt/format.h>
#include <stdexcept>

namespace
{
// 1 + 4 + 2 bytes, so the number is read at offset 1 and the opcode at offset 5.
constexpr size_t datagramHeader = 7; // of a message: type, number, opcode
constexpr double connectAfter = 0.5, connectWithin = 10;
constexpr double resendAfter = 0.03, resendWithin = 0.2;
constexpr double waitForMissing = 0.1;
constexpr double longestSilence = 3;
constexpr int32_t noReply = 20520;

void RaiseError(int32_t code) { PlayerManager::Send("NetworkUDPError", {code}); }
} // namespace

UDPClient::UDPClient(const IPEndPoint& server) : server(server), createTime(Time::RealSeconds()) {}

void UDPClient::Send(MessageRef message)
{
    // Checked before `isDisposed`, so a client that ended without ever being connected drops the
    // message instead of throwing.
    if (!isConnected) return;
    if (isDisposed)
    {
        RaiseError(ErrorCode::ERR_SessionDisposed);
        throw std::logic_error("session已经被Dispose了");
    }
    MessageLog::Sent("UDP发送协议", message);

    const uint32_t number = GetLocalConn();
    std::vector<uint8_t> datagram{KcpProtocalType::MSG};
    ByteHelper::Append(datagram, number);
    ByteHelper::Append(datagram, message.type.opcode);
    Encode(message, datagram);
    Guarded("UDP", [&] { socket.Send(datagram, server); }); // or else it goes out with those that got lost

    const double now = Time::RealSeconds();
    unconfirmed[number] = {now, now, std::move(datagram)};
    isAwaitingNews = true;
    lastNews = now;
}

void UDPClient::Update()
{
    if (isDisposed) return;
    // Stops when nothing is left or the turn is over; the rest waits for the next frame. Empty
    // datagrams are passed over because Receive reads the first byte without a check.
    for (const Turn turn; const auto datagram = turn.IsOver() ? std::nullopt : socket.Receive();)
        if (datagram->from == server && !datagram->bytes.empty()) Receive(datagram->bytes);
    // A FIN, or a confirmation that couldn't be sent, may just have ended the client.
    if (isDisposed) return;
    if (!isConnected) return Connect();
    SendAgain();
    DeliverNext();
    Watch();
}

void UDPClient::Connect()
{
    // Silent for half a second, then a SYN in each frame, and after ten seconds the client fails.
    const double waited = Time::RealSeconds() - createTime;
    if (waited > connectWithin)
        Fail(ErrorCode::ERR_KcpCantConnect);
    else if (waited >= connectAfter)
        Transmit(KcpProtocalType::SYN, playerUid);
}

void UDPClient::Receive(std::span<const uint8_t> datagram)
{
    const size_t size = datagram.size();
    switch (datagram[0])
    {
    case KcpProtocalType::ACK:
        if (size == 5) isConnected = true;
        return;
    case KcpProtocalType::FIN:
        if (size >= datagramHeader) Fail(ErrorCode::ERR_PeerDisconnect);
        return;
    case KcpProtocalType::FINISH:
        if (size == 5) unconfirmed.erase(ByteHelper::Read<uint32_t>(datagram, 1));
        return;
    case KcpProtocalType::MSG:
        if (size < datagramHeader) return;
        const auto number = ByteHelper::Read<uint32_t>(datagram, 1);
        // The signed difference also holds where the number wraps: with 5 expected, 3 gives -2 and
        // is dropped, 7 gives 2 and is held.
        if (static_cast<int32_t>(number - nextReceived) < 0) return;
        const Received received{Time::RealSeconds(), {datagram.begin(), datagram.end()}};
        if (!early.emplace(number, received).second) return;
        // Only a new message counts as news; ACK and FINISH don't stop Watch.
        isAwaitingNews = false;
        Transmit(KcpProtocalType::FINISH, static_cast<int32_t>(number));
        return;
    }
}

void UDPClient::SendAgain()
{
    const double now = Time::RealSeconds();
    // Comes before the loop, so that nothing older than 200 ms goes out again.
    std::erase_if(unconfirmed, [now](const auto& sent) { return now - sent.second.first > resendWithin; });
    for (auto& [number, sent] : unconfirmed)
    {
        if (now - sent.last < resendAfter) continue;
        Guarded("UDP", [&] { socket.Send(sent.datagram, server); });
        sent.last = now;
    }
}

void UDPClient::DeliverNext()
{
    if (const auto next = early.extract(nextReceived))
    {
        // Counted before the handler runs, so a message whose handler fails isn't delivered again
        // and doesn't hold up the next.
        ++nextReceived;
        Guarded("UDP", [&] { Deliver(next.mapped().datagram); });
    }
    else if (!early.empty() && Time::RealSeconds() - early.begin()->second.time >= waitForMissing)
        nextReceived = early.begin()->first; // those between are given up
}

void UDPClient::Deliver(std::span<const uint8_t> datagram)
{
    const auto opcode = ByteHelper::Read<uint16_t>(datagram, 5);
    const auto body = datagram.subspan(datagramHeader);
    if (opcode > 10'000) // the hot-fix layer's
    {
        const std::vector<uint8_t> bytes(body.begin(), body.end());
        return PlayerManager::Send("SendHotfixMessage", {int32_t{opcode}, bytes});
    }

    // Two more bytes for the opcode, as in the size that Run reports.
    if (const SharedMessage message = Read(opcode, body)) return Dispatch(message, body.size() + 2, true);
    error = ErrorCode::ERR_PacketParserError;
    isDisposed = true;
}

void UDPClient::Run(std::span<const uint8_t> packet)
{
    if (packet.size() < 2) return Debuge::LogError("a packet without an opcode");
    if (const SharedMessage message = Read(ByteHelper::Read<uint16_t>(packet, 0), packet.subspan(2)))
        Dispatch(message, packet.size(), false);
}

// Turns the exception into an empty message, which Deliver takes as the end of the client and Run
// passes over.
SharedMessage UDPClient::Read(uint16_t opcode, std::span<const uint8_t> body)
try
{
    return OpcodeTypeComponent::Instance().Read(opcode, body);
}
catch (const std::exception& failure)
{
    Debuge::LogError(fmt::format("opcode: {}  {}  ", opcode, failure.what()));
    return {};
}

void UDPClient::Dispatch(const SharedMessage& message, size_t size, bool takesHeartbeats)
{
    const uint16_t opcode = message.Type().opcode;
    if (!message.Type().IsResponse()) return Debuge::Log(fmt::format("不是IResponse类型  协议头{}", opcode));
    MessageLog::Received("(UDP)收到协议", message, size);
    if (*Envelope::Find<int32_t>(message, Envelope::RpcId) >= 1) // nobody asks with a number here
        return Debuge::LogError("not found rpc, response message: " + DumpAsString(message));
    if (takesHeartbeats || !message.As<R2C_Heartbeat>()) OpcodeTypeComponent::Instance().GoAction(message);
}

void UDPClient::Watch()
{
    if (!isAwaitingNews || Time::RealSeconds() - lastNews <= longestSilence) return;
    // One error for each silence, until the next Send sets this again. The client itself goes on.
    isAwaitingNews = false;
    RaiseError(noReply);
}

void UDPClient::Transmit(uint8_t type, int32_t number)
{
    std::vector<uint8_t> datagram{type};
    ByteHelper::Append(datagram, number);
    if (!Guarded("UDP", [&] { socket.Send(datagram, server); })) Fail(ErrorCode::ERR_SocketCantSend);
}

void UDPClient::Fail(int32_t code)
{
    error = code;
    const char* text = code == ErrorCode::ConnectionReset     ? "服务器断开连接"
                       : code == ErrorCode::ConnectionRefused ? "连接失败 IP或端口不对或服务器没启动  失败码="
                                                              : "报错了";
    Debuge::LogError(fmt::format("{}{}", text, code));
    RaiseError(code);
    isDisposed = true;
    // Goes through a copy, since a callback may change the list. `isDisposed` is already set, so
    // Dispose in a callback returns at once.
    for (const auto& told : std::vector(ErrorCallback)) Guarded("UDP", [&] { told(code); });
}

void UDPClient::Dispose()
{
    // After a failure no FIN is sent.
    if (isDisposed) return;
    Transmit(KcpProtocalType::FIN, 1);
    Debuge::Log("关闭UDP");
    isDisposed = true;
}

void UDPManage::Init(const std::string& address)
{
    udp = std::make_unique<UDPClient>(NetworkHelper::ToIPEndPoint(address));
    // SetUID may thus come before or after Init.
    udp->playerUid = playerUid;
}

void UDPManage::SetUID(int32_t uid)
{
    playerUid = uid;
    if (udp) udp->playerUid = uid;
}

void UDPManage::Send(MessageRef message)
{
    if (udp) udp->Send(message);
}

void UDPManage::Update()
{
    if (udp) udp->Update();
}

void UDPManage::Dispose() { udp = nullptr; }
