/*
 * Carries packets over TCP without blocking the main thread. `Send` queues bytes and marks the
 * channel; `TService::Update` then writes the marked ones. Reading goes round from `Receive` to
 * `ReadPackets` and back, one step at a time, through the main thread's queue. Handlers hold the
 * channel by `self`, so it outlives its disposal until they have run; that is why they ask
 * `IsDisposed` first.
 */
#include "net/transports/TService.h"

#include "engine/Log.h"
#include "net/ErrorCode.h"
#include "net/transports/Asio.h"
#include "net/transports/PacketParser.h"
#include "net/transports/Turn.h"

#include <utility>

using boost::asio::ip::tcp;
using boost::system::error_code;

namespace
{
// End of file means that the peer closed the connection in order, so it gets a number of its own.
int32_t NumberOf(const error_code& error)
{
    return error == boost::asio::error::eof ? ErrorCode::ERR_PeerDisconnect : ErrorCode::OfSocket(error.value());
}

class TChannel final : public AChannel
{
public:
    TChannel(TService& service, const IPEndPoint& remote)
        : AChannel(service, Type::Connect, remote), service(service), socket(Sockets()),
          parser(service.PacketSizeLength)
    {
    }

    // The remote address is read before the socket is moved. Reading it throws if the peer is
    // already gone; the listener's `Guarded` call surrounds this.
    TChannel(TService& service, tcp::socket accepted)
        : AChannel(service, Type::Accept, FromAsio(accepted.remote_endpoint())), service(service),
          socket(std::move(accepted)), parser(service.PacketSizeLength), isConnected(true)
    {
        // A connection from this same machine has equal addresses at both ends and counts as
        // inside.
        isFromOutside = socket.remote_endpoint().address() != socket.local_endpoint().address();
        SetOptions();
    }

    void Start() override
    {
        if (isConnected)
        {
            // An outgoing channel gets here through its connect handler, and `Start` may be called
            // again. A second read at the same time would write into the same buffer.
            if (!std::exchange(isReceiving, true)) Receive();
            // Packets queued before the connection stood were passed over by `StartSend`, so the
            // channel is marked again.
            service.MarkNeedStartSend(Id);
            return;
        }
        socket.async_connect(ToAsio<tcp>(RemoteAddress),
                             [this, self = shared_from_this()](error_code error)
                             {
                                 if (IsDisposed()) return;
                                 if (error) return OnError(NumberOf(error));
                                 SetOptions();
                                 isConnected = true;
                                 if (connectCallback) connectCallback();
                                 // The callback may have ended the channel.
                                 if (!IsDisposed()) Start();
                             });
    }

    bool IsConnected() const override { return isConnected; }

    void Send(Packet packet) override
    {
        if (IsDisposed()) throw std::logic_error("TChannel已经被Dispose, 不能发送消息");
        PacketParser::Write(unsent, service.PacketSizeLength, packet);
        service.MarkNeedStartSend(Id);
    }

    void StartSend()
    {
        constexpr size_t mostUnsent = 8 << 20;
        // 8 << 20 is 8,388,608 bytes. The limit counts just while the socket takes nothing, so a
        // large burst to a peer that reads is let through.
        if (isSending && unsent.Length() > mostUnsent)
        {
            Log::Error(fmt::format("ip: {} doesn't read", RemoteAddress.ToString()));
            return OnError(ErrorCode::ERR_SocketCantSend);
        }
        // While a wait is pending new bytes only queue up; its handler calls this again.
        if (!isConnected || isSending) return;
        while (unsent.Length() > 0)
        {
            error_code error;
            const Packet bytes = unsent.Bytes();
            // May take fewer bytes than offered, so only those taken are removed and the loop goes
            // on with the rest.
            const size_t sent = socket.write_some(boost::asio::buffer(bytes.data(), bytes.size()), error);
            if (error == boost::asio::error::would_block) return WaitToSend();
            if (error) return OnError(NumberOf(error));
            unsent.Remove(sent);
        }
    }

private:
    void SetOptions()
    {
        // Small writes leave at once, as `Update` has already gathered those of a frame. Without
        // non-blocking mode `write_some` would hold up the main thread instead of giving
        // `would_block`.
        socket.set_option(tcp::no_delay(true));
        socket.non_blocking(true);
    }

    void WaitToSend()
    {
        isSending = true;
        socket.async_wait(tcp::socket::wait_write,
                          [this, self = shared_from_this()](error_code error)
                          {
                              if (IsDisposed()) return;
                              isSending = false;
                              if (error) return OnError(NumberOf(error));
                              StartSend();
                          });
    }

    void Receive()
    {
        // Asio writes into this room later, so the buffer must stay untouched until the handler
        // runs.
        const std::span<uint8_t> room = parser.buffer.Room(8192);
        socket.async_read_some(boost::asio::buffer(room.data(), room.size()),
                               [this, self = shared_from_this()](error_code error, size_t count)
                               {
                                   if (IsDisposed()) return;
                                   if (error) return OnError(NumberOf(error));
                                   parser.buffer.Added(count);
                                   ReadPackets();
                               });
    }

    void ReadPackets()
    {
        const Turn turn;
        bool isRead = false;
        try
        {
            // Stops after 1 ms, when `mayRead` refuses or when no whole packet is left. In the
            // first two cases `isRead` stays false, and the buffered packets come before anything
            // new from the socket, which slows down the sender.
            while (!isRead && !IsDisposed() && !turn.IsOver() && (!mayRead || mayRead()))
                if (const auto packet = parser.Parse())
                    OnRead(*packet);
                else
                    isRead = true;
        }
        catch (const std::exception& failure)
        {
            Log::Error(fmt::format("ip: {} {}", RemoteAddress.ToString(), failure.what()));
            return OnError(ErrorCode::ERR_SocketError);
        }
        if (!IsDisposed())
            OneThreadSynchronizationContext::Instance().GoOnLater(
                [this, self = shared_from_this(), isRead]
                {
                    // Queued rather than called directly, so that other connections get their turn
                    // in between.
                    if (!IsDisposed()) isRead ? Receive() : ReadPackets();
                });
    }

    void OnDispose() override
    {
        error_code ignored;
        // Closing cancels the pending operations; their handlers still run and release the
        // channel.
        socket.close(ignored);
    }

    TService& service;
    tcp::socket socket;
    PacketParser parser;
    ByteQueue unsent;
    bool isConnected = false, isReceiving = false, isSending = false;
};
} // namespace

TService::TService(int packetSizeLength) : PacketSizeLength(packetSizeLength) {}

TService::TService(int packetSizeLength, const IPEndPoint& local, AcceptCallback accept)
    : PacketSizeLength(packetSizeLength)
{
    acceptCallback = std::move(accept);
    listener = std::make_unique<TcpListener>(local, [this](tcp::socket socket)
                                             { OnAccept(std::make_shared<TChannel>(*this, std::move(socket))); });
}

// Must be done here, as a base destructor no longer reaches this class's overrides and members. It
// also needs the whole type of `TcpListener`.
TService::~TService() { Dispose(); }
// Only for a service that was made with a local address; the other has no listener.
IPEndPoint TService::LocalAddress() const { return listener->LocalAddress(); }
void TService::OnDispose() { listener.reset(); }

std::shared_ptr<AChannel> TService::ConnectChannel(const IPEndPoint& remote)
{
    const auto channel = std::make_shared<TChannel>(*this, remote);
    Keep(channel);
    return channel;
}

void TService::Update()
{
    // The set is emptied first, so channels marked during the loop wait for the next call. Ids
    // whose channel has ended meanwhile are skipped.
    for (const int64_t id : std::exchange(needStartSend, {}))
        if (const auto channel = GetChannel(id)) static_cast<TChannel&>(*channel).StartSend();
}
