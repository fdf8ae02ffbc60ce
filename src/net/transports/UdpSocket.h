#pragma once

#include "net/transports/IPEndPoint.h"

#include <array>
#include <memory>
#include <optional>
#include <span>

/// Sends and receives datagrams and never waits.
class UdpSocket
{
public:
    /// Without an address it takes any free port.
    explicit UdpSocket(const IPEndPoint& local = {});
    ~UdpSocket();

    IPEndPoint LocalAddress() const;

    /// Throws when the system refuses. What no longer fits in its queue is lost, as on the way.
    void Send(std::span<const uint8_t> datagram, const IPEndPoint& to);

    struct Received
    {
        std::span<const uint8_t> bytes; // good until the next call
        IPEndPoint from;
    };
    /// The next one that has arrived, or none.
    std::optional<Received> Receive();

private:
    struct Socket;
    std::unique_ptr<Socket> socket;
    std::array<uint8_t, 8192> buffer;
};
