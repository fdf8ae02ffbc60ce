#pragma once

#include "net/transports/ByteQueue.h"
#include "net/transports/Channel.h"

#include <optional>

/// Cuts a stream of bytes into packets. Before each stands its size, which doesn't count itself: 2 bytes, or 4 for
/// packets of up to 1,048,560 bytes, little-endian.
class PacketParser
{
public:
    explicit PacketParser(int packetSizeLength) : packetSizeLength(packetSizeLength) {}

    /// Received bytes go into its room.
    ByteQueue buffer;

    /// The next whole packet, good until more is received; none when more must be received first.
    /// Throws on a size that no packet has.
    std::optional<Packet> Parse();

    /// Appends the packet with its size. Throws when it is too large.
    static void Write(ByteQueue& to, int packetSizeLength, Packet packet);

private:
    int packetSizeLength;
};
