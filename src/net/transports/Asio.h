#pragma once

// For .cpp files that talk to sockets; no other header includes it.

#include "net/transports/IPEndPoint.h"
#include "net/transports/OneThreadSynchronizationContext.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ip/udp.hpp>
#include <boost/asio/steady_timer.hpp>
#include <functional>
#include <memory>

inline boost::asio::io_context& Sockets() { return OneThreadSynchronizationContext::Instance().Sockets(); }

template <class Protocol>
typename Protocol::endpoint ToAsio(const IPEndPoint& point)
{
    return {boost::asio::ip::address_v4(point.address), point.port};
}

template <class Protocol>
IPEndPoint FromAsio(const boost::asio::ip::basic_endpoint<Protocol>& point)
{
    return {point.address().to_v4().to_uint(), point.port()};
}

/// Accepts TCP connections as long as it lives.
class TcpListener
{
public:
    using Accepted = std::function<void(boost::asio::ip::tcp::socket)>;

    /// Port 0 takes a free one. Throws when the address can't be had.
    TcpListener(const IPEndPoint& local, Accepted accepted);

    IPEndPoint LocalAddress() const { return FromAsio(state->socket.local_endpoint()); }

private:
    struct State
    {
        boost::asio::ip::tcp::acceptor socket;
        boost::asio::steady_timer pause;
        Accepted accepted;
    };
    static void AcceptNext(const std::shared_ptr<State>& state);

    std::shared_ptr<State> state; // nobody else keeps it, so its sockets close with this
};
