/*
 * Wraps an IPv4 UDP socket of Boost.Asio that is polled and doesn't wait. The constructor binds it
 * to a local address; Send and Receive convert between IPEndPoint and Asio's endpoint, and take
 * "would block" as an ordinary outcome.
 */
#include "net/UdpSocket.h"

#include "engine/Log.h"
#include "net/OneThreadSynchronizationContext.h"

#include <boost/asio/ip/udp.hpp>

using boost::asio::ip::udp;
using boost::system::error_code;

namespace
{
udp::endpoint ToAsio(const IPEndPoint& point) { return {boost::asio::ip::address_v4(point.address), point.port}; }
IPEndPoint FromAsio(const udp::endpoint& point) { return {point.address().to_v4().to_uint(), point.port()}; }
} // namespace

struct UdpSocket::Socket : udp::socket
{
    using udp::socket::basic_datagram_socket;
};

UdpSocket::UdpSocket(const IPEndPoint& local)
    : socket(new Socket(OneThreadSynchronizationContext::Instance().Sockets(), ToAsio(local)))
{
    socket->non_blocking(true);
}

// Defaulted here, where Socket is a complete type.
UdpSocket::~UdpSocket() = default;

IPEndPoint UdpSocket::LocalAddress() const { return FromAsio(socket->local_endpoint()); }

void UdpSocket::Send(std::span<const uint8_t> datagram, const IPEndPoint& to)
{
    error_code error;
    socket->send_to(boost::asio::buffer(datagram.data(), datagram.size()), ToAsio(to), 0, error);
    // When the system can't take the datagram at once, it is dropped silently, as UDP promises no
    // delivery; other errors throw.
    if (error && error != boost::asio::error::would_block) throw boost::system::system_error(error);
}

std::optional<UdpSocket::Received> UdpSocket::Receive()
{
    udp::endpoint from;
    error_code error;
    const size_t size = socket->receive_from(boost::asio::buffer(buffer), from, 0, error);
    // An empty datagram is still a result, with size 0. None means that nothing is waiting or that
    // an error was logged. The next call overwrites the buffer.
    if (!error) return Received{{buffer.data(), size}, FromAsio(from)};
    if (error != boost::asio::error::would_block) Log::Error(error.message());
    return {};
}
