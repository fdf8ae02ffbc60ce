#pragma once

#include "net/ByteHelper.h"
#include "net/UdpSocket.h"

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

    void TakeInto(std::vector<Datagram>& received)
    {
        while (const auto datagram = Receive())
        {
            received.emplace_back(datagram->bytes.begin(), datagram->bytes.end());
            from = datagram->from;
        }
    }

    IPEndPoint from; // where the last one came from
};
