/*
 * Wraps an Asio UDP socket made non-blocking, so that Send and Receive return at once and a full
 * or empty queue is no error.
 */
#include "net/transports/UdpSocket.h"

#include "engine/Log.h"
#include "net/transports/Asio.h"

using boost::asio::ip::udp;
using boost::system::error_code;

// Defined here, so that the header needs no Asio.
struct UdpSocket::Socket : udp::socket
{
    using udp::socket::basic_datagram_socket;
};

UdpSocket::UdpSocket(const IPEndPoint& local) : socket(new Socket(Sockets(), ToAsio<udp>(local)))
{
    socket->non_blocking(true);
}

UdpSocket::~UdpSocket() = default;

IPEndPoint UdpSocket::LocalAddress() const { return FromAsio(socket->local_endpoint()); }

void UdpSocket::Send(std::span<const uint8_t> datagram, const IPEndPoint& to)
{
    error_code error;
    socket->send_to(boost::asio::buffer(datagram.data(), datagram.size()), ToAsio<udp>(to), 0, error);
    if (error && error != boost::asio::error::would_block) throw boost::system::system_error(error);
}

std::optional<UdpSocket::Received> UdpSocket::Receive()
{
    udp::endpoint from;
    error_code error;
    const size_t size = socket->receive_from(boost::asio::buffer(buffer), from, 0, error);
    if (!error) return Received{{buffer.data(), size}, FromAsio(from)};
    // An empty queue stays silent; other failures are logged, and to the caller they look the
    // same.
    if (error != boost::asio::error::would_block) Log::Error(error.message());
    return {};
}
