/*
 * Runs KCP conversations over one UDP socket, with a one-byte type and the sender's number in
 * front of each datagram. A connecting channel repeats SYN until ACK brings the peer's number; an
 * accepting one repeats ACK until the first MSG shows that it got through. Packets sent before
 * that wait in `sendBuffer`, later ones go through `Kcp`, whose output comes back to `Transmit`.
 * `KService::Update` drives it all: it reads the socket first and then updates the channels, so
 * confirmations of what just came can leave in the same call.
 */
#include "net/transports/KService.h"

#include "engine/Guarded.h"
#include "engine/time/Time.h"
#include "net/ErrorCode.h"
#include "net/transports/ByteHelper.h"
#include "net/transports/Kcp.h"
#include "net/transports/KcpProtocalType.h"
#include "net/transports/Turn.h"

#include <optional>
#include <utility>

namespace
{
// It also becomes the conversation of `Kcp`, which `Prepare` names after the peer's number. Both
// ends must therefore use the same value, or `Kcp::Input` would drop all that arrives.
constexpr uint32_t localConn = 1001; // what every channel calls itself; peers are told apart by where they are

// Address 0x7F000001 with port 5000 (0x1388) gives 0x7F0000011388, so one remote address and port
// has one channel.
int64_t IdOf(const IPEndPoint& remote) { return int64_t{remote.address} << 16 | remote.port; }

// Goes through int64_t because converting a double beyond the range of uint32_t is undefined,
// while the second cast just wraps around. Callers compare times by unsigned subtraction, which
// survives that.
uint32_t TimeNow() { return static_cast<uint32_t>(static_cast<int64_t>(Time::RealSeconds() * 1000)); }
} // namespace

class KChannel final : public AChannel
{
public:
    /// Connects out.
    KChannel(KService& service, const IPEndPoint& remote)
        : AChannel(service, Type::Connect, remote, IdOf(remote)), service(service)
    {
    }
    /// Answers a peer that asked to connect.
    KChannel(KService& service, const IPEndPoint& remote, uint32_t peer)
        : AChannel(service, Type::Accept, remote, IdOf(remote)), service(service)
    {
        // The peer's number came with its SYN, so `kcp` exists before the first MSG can arrive.
        Prepare(peer);
    }

    void Start() override { Greet(); }

    void Send(Packet packet) override
    {
        // 2 * 256 = 512 segments may wait; with more than that the peer has stopped confirming,
        // and the channel ends instead of growing its queue.
        if (kcp && kcp->WaitSnd() > 2 * Kcp::Window) return OnError(ErrorCode::ERR_KcpWaitSendSizeTooLarge);
        if (isConnected)
            kcp->Send(packet);
        else
            sendBuffer.emplace_back(packet.begin(), packet.end());
    }

    void HandleConnnect(uint32_t peer)
    {
        // ACK is repeated every 500 ms until our first MSG arrives. A second `Prepare` would
        // replace `kcp` and lose its numbering and all that it holds.
        if (isConnected || ChannelType == Type::Accept) return;
        Prepare(peer);
        BecomeConnected();
    }

    void HandleRecv(std::span<const uint8_t> bytes)
    {
        if (!kcp) return;
        // For an accepted channel the first MSG is the proof that its ACK arrived.
        if (!isConnected) BecomeConnected();
        if (!Guarded("KCP", [&] { kcp->Input(bytes); })) return OnError(ErrorCode::ERR_SocketError);
        // `OnRead` may end the channel, so this is asked again before each message.
        while (!IsDisposed() && kcp->PeekSize() >= 0)
        {
            const std::vector<uint8_t> message = kcp->Recv();
            // `Kcp` can carry an empty message, but here one counts as a broken connection.
            if (message.empty()) return OnError(ErrorCode::NetworkReset);
            OnRead(message);
        }
    }

    void Update()
    {
        const uint32_t now = TimeNow();
        // `isConnected` implies that `kcp` is set. Until then the 10 seconds run from
        // construction, for accepted channels too.
        if (isConnected)
            kcp->Update(now);
        else if (now - createTime > 10'000)
            OnError(ErrorCode::ERR_KcpCantConnect);
        else if (now - greetTime >= 500)
            Greet();
    }

    uint32_t RemoteConn = 0;

private:
    void Prepare(uint32_t peer)
    {
        RemoteConn = peer;
        kcp.emplace(peer,
                    [this](std::span<const uint8_t> bytes)
                    {
                        // One `Kcp::Update` can put out several datagrams; once sending one has
                        // ended the channel, the rest are dropped.
                        if (!IsDisposed()) Transmit(KcpProtocalType::MSG, bytes);
                    });
    }

    void BecomeConnected()
    {
        isConnected = true;
        // Packets from before the connection go first, which keeps the order of the calls to
        // `Send`.
        for (const auto& packet : std::exchange(sendBuffer, {})) kcp->Send(packet);
    }

    /// Asks to be connected, or says that the peer is.
    void Greet()
    {
        greetTime = TimeNow();
        if (ChannelType == Type::Connect)
            Transmit(KcpProtocalType::SYN);
        else
            Transmit(KcpProtocalType::ACK, RemoteConn);
    }

    template <class... Parts>
    void Transmit(uint8_t type, const Parts&... parts)
    {
        // The header takes 1 + 4 bytes, so a full KCP datagram of 470 bytes leaves as 475.
        // `KService::Receive` cuts off the same 5.
        datagram.assign(1, type);
        ByteHelper::Append(datagram, localConn);
        (ByteHelper::Append(datagram, parts), ...);
        const bool isSent = Guarded("KCP", [&] { service.socket.Send(datagram, RemoteAddress); });
        if (!isSent && !IsDisposed()) OnError(ErrorCode::ERR_SocketCantSend);
    }

    void OnDispose() override
    {
        // A channel that ended by an error says nothing, so a received FIN isn't answered with
        // another. Otherwise FIN goes out four times, since nobody confirms it and datagrams get
        // lost.
        if (Error != 0) return;
        for (int i = 0; i < 4; ++i) Transmit(KcpProtocalType::FIN, RemoteConn, Error);
    }

    KService& service;
    std::optional<Kcp> kcp; // once the peer's number is known
    std::vector<std::vector<uint8_t>> sendBuffer;
    std::vector<uint8_t> datagram;
    bool isConnected = false;
    const uint32_t createTime = TimeNow();
    uint32_t greetTime = createTime;
};

KService::KService(const IPEndPoint& local, AcceptCallback accept) : socket(local)
{
    acceptCallback = std::move(accept);
}

std::shared_ptr<AChannel> KService::ConnectChannel(const IPEndPoint& remote)
{
    const auto channel = std::make_shared<KChannel>(*this, remote);
    Keep(channel);
    return channel;
}

void KService::Update()
{
    // Stops when the socket is empty or the turn of 1 ms is over; what is left waits for the next
    // call.
    for (const Turn turn; const auto datagram = turn.IsOver() ? std::nullopt : socket.Receive();) Receive(*datagram);
    const auto present = channels; // one may end in its update
    for (const auto& [id, channel] : present)
        if (!channel->IsDisposed()) static_cast<KChannel&>(*channel).Update();
}

void KService::Receive(const UdpSocket::Received& datagram)
{
    if (datagram.bytes.size() < 5) return;
    const uint8_t type = datagram.bytes[0];
    const auto peer = ByteHelper::Read<uint32_t>(datagram.bytes, 1);

    const auto channel = std::static_pointer_cast<KChannel>(GetChannel(IdOf(datagram.from)));
    if (!channel)
    {
        // A SYN from an address that already has a channel falls through the switch below: `Greet`
        // repeats the ACK by itself. A service without a callback accepts nobody.
        if (type == KcpProtocalType::SYN && acceptCallback)
            OnAccept(std::make_shared<KChannel>(*this, datagram.from, peer));
        return;
    }
    switch (type)
    {
    case KcpProtocalType::ACK:
        Log::Info(fmt::format("{}=remoteConn", peer));
        return channel->HandleConnnect(peer);
    case KcpProtocalType::FIN:
        // 13 bytes are the type, both numbers and the error, 1 + 4 + 4 + 4. The number must match,
        // so a FIN before the ACK, while `RemoteConn` is 0, doesn't fit a peer calling itself
        // 1001.
        if (datagram.bytes.size() == 13 && peer == channel->RemoteConn) channel->OnError(ErrorCode::ERR_PeerDisconnect);
        return;
    case KcpProtocalType::MSG:
        return channel->HandleRecv(datagram.bytes.subspan(5));
    }
}
