/*
 * Carries packets over WebSockets with Beast coroutines, for channels it opens and for those its
 * listeners accept. An outgoing channel goes through Connect, which calls Start a second time to
 * begin reading; an accepted one has passed Upgrade and is connected from the start. Send only
 * queues, and a single SendLoop writes the queue out. A loop that ends by an exception reports it
 * through Run, which logs it and fails the channel.
 */
#include "net/transports/WService.h"

#include "engine/Log.h"
#include "net/ErrorCode.h"
#include "net/transports/Asio.h"
#include "net/transports/Turn.h"

#include <boost/asio/awaitable.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>
#include <deque>

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
namespace websocket = beast::websocket;
using asio::awaitable;
using asio::use_awaitable;
using asio::ip::tcp;

namespace
{
using WebSocket = websocket::stream<beast::tcp_stream>;
// Also the size of the read buffer. A message must stay below it: one of exactly this size is
// refused too.
constexpr size_t tooBig = 65'536;

// `system_error` is caught first because it is a `std::exception` too. Without an exception the
// coroutine ended normally.
void LogFailure(std::exception_ptr failure)
{
    try
    {
        if (failure) std::rethrow_exception(failure);
    }
    catch (const boost::system::system_error& known)
    {
        Log::Error(known.code().message());
    }
    catch (const std::exception& known)
    {
        Log::Error(known.what());
    }
}

struct Url
{
    IPEndPoint host;
    std::string path;

    // Splits what follows the scheme at the first slash: `h:1/a/` gives the host `h:1` and the
    // path `/a/`. Without a slash `min` turns npos into the length, and the path is `/`.
    Url(std::string_view text, std::string_view scheme)
    {
        if (!text.starts_with(scheme)) throw std::invalid_argument(fmt::format("not a {} address: {}", scheme, text));
        text.remove_prefix(scheme.size());
        const size_t slash = std::min(text.find('/'), text.size());
        host = NetworkHelper::ToIPEndPoint(text.substr(0, slash));
        path = slash < text.size() ? text.substr(slash) : "/";
    }
};

class WChannel final : public AChannel
{
public:
    WChannel(AService& service, Url url)
        : AChannel(service, Type::Connect, url.host), socket(Sockets()), path(std::move(url.path))
    {
        SetOptions();
    }
    // The base is initialised before the members, so the address is read before `accepted` is
    // moved from.
    WChannel(AService& service, WebSocket accepted)
        : AChannel(service, Type::Accept, FromAsio(accepted.next_layer().socket().remote_endpoint())),
          socket(std::move(accepted)), isConnected(true)
    {
        SetOptions();
    }

    void Start() override
    {
        // Connect calls Start again, which then begins to read and sends what was queued
        // meanwhile.
        if (!isConnected) return Run(Connect(), ErrorCode::ERR_WebsocketConnectError);
        Run(ReceiveLoop(), ErrorCode::ERR_WebsocketRecvError);
        StartSend();
    }

    void Send(Packet packet) override
    {
        queue.emplace_back(packet.begin(), packet.end());
        if (isConnected) StartSend();
    }

private:
    void SetOptions()
    {
        socket.binary(true);
        using namespace std::chrono_literals;
        // Thirty seconds for the handshake, no limit for a silent connection and no pings.
        socket.set_option(websocket::stream_base::timeout{30s, websocket::stream_base::none(), false});
    }

    /// What ends a loop by failing, its cancelling by `Dispose` too, fails the channel with this code.
    void Run(awaitable<void> loop, int32_t code)
    {
        // `self` keeps the channel alive until the loop has ended, so `this` stays good in the
        // loop and in the handler.
        asio::co_spawn(Sockets(), std::move(loop),
                       [this, self = shared_from_this(), code](std::exception_ptr failure)
                       {
                           LogFailure(failure);
                           if (failure) OnError(code);
                       });
    }

    awaitable<void> Connect()
    {
        co_await socket.next_layer().async_connect(ToAsio<tcp>(RemoteAddress), use_awaitable);
        co_await socket.async_handshake(RemoteAddress.ToString(), path, use_awaitable);
        isConnected = true;
        Start();
    }

    void StartSend()
    {
        // Beast allows one write at a time. A loop that is already running takes the new packet
        // along.
        if (!std::exchange(isSending, true)) Run(SendLoop(), ErrorCode::ERR_WebsocketSendError);
    }

    awaitable<void> SendLoop()
    {
        // A packet leaves the queue only once it is written, since the buffer refers to its bytes;
        // a deque keeps them in place when Send adds more behind.
        for (; !queue.empty() && !IsDisposed(); queue.pop_front())
            co_await socket.async_write(asio::buffer(queue.front()), use_awaitable);
        isSending = false;
    }

    awaitable<void> ReceiveLoop()
    {
        std::vector<uint8_t> message(tooBig);
        for (Turn turn; !IsDisposed();)
        {
            size_t count = 0;
            do
            {
                beast::error_code error;
                count += co_await socket.async_read_some(asio::buffer(message.data() + count, tooBig - count),
                                                         asio::redirect_error(use_awaitable, error));
                // Returns instead of throwing, or Run would report ERR_WebsocketRecvError as well.
                if (error == websocket::error::closed) co_return OnError(ErrorCode::ERR_WebsocketPeerReset);
                if (error) throw beast::system_error(error);
                // `continue` goes to the loop's condition, which reads on unless the message is
                // complete.
                if (count < tooBig) continue;
                const std::string reason = fmt::format("message too big: {}", count);
                co_await socket.async_close({websocket::close_code::too_big, reason}, use_awaitable);
                co_return OnError(ErrorCode::ERR_WebsocketMessageTooBig);
            } while (!socket.is_message_done());
            OnRead({message.data(), count});
            co_await turn.GiveWay();
        }
    }

    // Closes the connection underneath without a closing handshake; reads and writes under way end
    // with an error.
    void OnDispose() override { socket.next_layer().close(); }

    WebSocket socket;
    std::string path;
    std::deque<std::vector<uint8_t>> queue;
    bool isConnected = false, isSending = false;
};

/// Turns an accepted connection into a channel once its request is answered.
awaitable<void> Upgrade(tcp::socket accepted, std::string path, std::function<void(WebSocket)> done)
{
    WebSocket socket(std::move(accepted));
    socket.next_layer().expires_after(std::chrono::seconds(30));
    beast::flat_buffer buffer;
    http::request<http::empty_body> request;
    co_await http::async_read(socket.next_layer(), buffer, request, use_awaitable);
    // Another path gets no answer: the socket closes as the coroutine ends.
    if (!request.target().starts_with(path)) co_return;
    co_await socket.async_accept(request, use_awaitable);
    done(std::move(socket));
}
} // namespace

WService::WService() = default;

WService::WService(const std::vector<std::string>& prefixes, AcceptCallback accept)
{
    acceptCallback = std::move(accept);
    for (const std::string& prefix : prefixes)
    {
        const Url url(prefix, "http://");
        const auto done = WhileAlive(this, [this](WebSocket socket)
                                     { OnAccept(std::make_shared<WChannel>(*this, std::move(socket))); });
        // The path is copied, as `url` lasts only for this round of the loop.
        listeners.push_back(std::make_unique<TcpListener>(
            url.host, [path = url.path, done](tcp::socket socket)
            { asio::co_spawn(Sockets(), Upgrade(std::move(socket), path, done), LogFailure); }));
    }
}

// Called here because in the base's destructor this class's OnDispose could no longer be reached.
WService::~WService() { Dispose(); }
// Throws for a service that only connects, as it has no listener.
IPEndPoint WService::LocalAddress() const { return listeners.at(0)->LocalAddress(); }

void WService::OnDispose()
{
    EndLife();
    listeners.clear();
}

std::shared_ptr<AChannel> WService::ConnectChannel(const std::string& address)
{
    const auto channel = std::make_shared<WChannel>(*this, Url(address, "ws://"));
    Keep(channel);
    return channel;
}

std::shared_ptr<AChannel> WService::ConnectChannel(const IPEndPoint&)
{
    throw std::logic_error("a WebSocket connects to an address with a path");
}
