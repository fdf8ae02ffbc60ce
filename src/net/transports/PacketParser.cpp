/*
 * Puts a little-endian size before packets that are written and cuts received bytes at these sizes
 * again, with limits that depend on the width of the size.
 */
#include "net/transports/PacketParser.h"

#include <fmt/format.h>
#include <stdexcept>

namespace
{
constexpr int64_t minPacketSize = 2; // the opcode

struct Framing
{
    int sizeLength;
    int64_t maxPacketSize;
    const char* refusal;
};
constexpr Framing framings[] = {
    {2, 65'535, "recv packet size error:, 可能是外网探测端口: {}"},
    {4, 1'048'560, "recv packet size error, 可能是外网探测端口: {}"},
};

const Framing& FramingOf(int sizeLength)
{
    for (const Framing& framing : framings)
        if (framing.sizeLength == sizeLength) return framing;
    throw std::invalid_argument("packet size must be 2 or 4!");
}
} // namespace

std::optional<Packet> PacketParser::Parse()
{
    const Packet bytes = buffer.Bytes();
    const size_t width = packetSizeLength;
    if (bytes.size() < width) return {};

    uint32_t size = 0;
    // Lowest byte first: 0x2C 0x01 is 0x2C + 0x01 * 256 = 300.
    for (size_t i = 0; i < width; ++i) size |= uint32_t{bytes[i]} << 8 * i;
    const Framing& framing = FramingOf(packetSizeLength);
    if (size < minPacketSize || size > framing.maxPacketSize)
        throw std::runtime_error(fmt::format(fmt::runtime(framing.refusal), static_cast<int32_t>(size)));

    // Nothing has been removed yet, so the next call reads the same size again once more bytes are
    // there.
    if (bytes.size() - width < size) return {};
    buffer.Remove(width + size);
    return bytes.subspan(width, size);
}

void PacketParser::Write(ByteQueue& to, int packetSizeLength, Packet packet)
{
    // `FramingOf` throws on widths other than 2 and 4, which also keeps the loop below within
    // `size`.
    if (static_cast<int64_t>(packet.size()) > FramingOf(packetSizeLength).maxPacketSize)
        throw std::length_error(fmt::format("send packet too large: {}", packet.size()));
    uint8_t size[4];
    for (int i = 0; i < packetSizeLength; ++i) size[i] = static_cast<uint8_t>(packet.size() >> 8 * i);
    to.Write({size, static_cast<size_t>(packetSizeLength)});
    to.Write(packet);
}
