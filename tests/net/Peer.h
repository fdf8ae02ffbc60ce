#pragma once

#include "net/transports/ByteHelper.h"
#include "net/transports/UdpSocket.h"

#include <algorithm>
#include <chrono>

using Datagram = std::vector<uint8_t>;

/// A type and some numbers of 4 bytes.
inline Datagram Write(uint8_t type, std::initializer_list<uint32_t> numbers)
{
    Datagram bytes{type};
    for (const uint32_t number : numbers) ByteHelper::Append(bytes, number);
    return bytes;
}

/// The other end of a UDP connection, played by the test.
struct Peer : UdpSocket
{
    Peer() : UdpSocket(NetworkHelper::ToIPEndPoint("127.0.0.1:0")) {}

    /// All that has been sent to it. On a busy machine a datagram may lie between two sockets for a moment, so it waits
    /// for one of its own, which comes behind the others.
    void TakeInto(std::vector<Datagram>& received)
    {
        const Datagram last{0xFF, 'l', 'a', 's', 't'};
        Send(last, LocalAddress());
        for (const auto start = std::chrono::steady_clock::now();
             std::chrono::steady_clock::now() - start < std::chrono::seconds(1);)
        {
            const auto datagram = Receive();
            if (!datagram) continue;
            if (std::equal(last.begin(), last.end(), datagram->bytes.begin(), datagram->bytes.end())) return;
            received.emplace_back(datagram->bytes.begin(), datagram->bytes.end());
            from = datagram->from;
        }
    }

    IPEndPoint from; // where the last one came from
};
