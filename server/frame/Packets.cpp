/*
 * Turns a message into packets of at most 65,535 bytes, each with a two-byte opcode before the
 * encoded fields, and a packet back into a message. One that is too long is divided between the
 * records of its lists: each packet repeats the other fields and takes the next records, in their
 * order, until one doesn't fit.
 */
#include "server/frame/Packets.h"

#include "net/transports/ByteHelper.h"
#include "protocol/Codec.h"

namespace Server
{
namespace
{
using Bytes = std::vector<uint8_t>;
constexpr size_t longestPacket = 65'535;

Bytes Whole(MessageRef message)
{
    Bytes packet;
    ByteHelper::Append(packet, message.type.opcode);
    Encode(message, packet);
    return packet;
}

/// The record as it stands in its list: behind the list's tag and its own length.
Bytes Listed(const MessageField& list, MessageRef record)
{
    Bytes body, bytes{static_cast<uint8_t>(list.tag)};
    Encode(record, body);
    // The tag holds its bytes as they are sent, the low one first: 0x0182 goes out as 82 01.
    if (list.tag >= 0x80) bytes.push_back(static_cast<uint8_t>(list.tag >> 8));
    size_t length = body.size();
    // Seven bits to a byte, the lowest first: a length of 300 becomes AC 02.
    for (; length >= 0x80; length >>= 7) bytes.push_back(static_cast<uint8_t>(length | 0x80));
    bytes.push_back(static_cast<uint8_t>(length));
    bytes.insert(bytes.end(), body.begin(), body.end());
    return bytes;
}
} // namespace

Packets ToPackets(MessageRef message)
{
    Packets packets{Whole(message)};
    if (packets[0].size() <= longestPacket) return packets;

    // A decoded copy, whose lists can be emptied without touching the caller's message.
    const SharedMessage rest = FromPacket(packets[0]);
    std::vector<Bytes> records;
    for (const MessageField& field : message.type.fields)
    {
        if (field.kind != MessageField::RecordList) continue;
        RecordsOf list(field, rest.Data());
        for (size_t i = 0; i < list.size(); ++i) records.push_back(Listed(field, list[i]));
        list.clear();
    }
    const Bytes head = Whole(rest);
    packets = {head};
    for (const Bytes& record : records)
    {
        if (packets.back().size() + record.size() > longestPacket) packets.push_back(head);
        packets.back().insert(packets.back().end(), record.begin(), record.end());
    }
    // Catches what can't be divided: a single record, or the other fields, too long for one
    // packet.
    for (const Bytes& packet : packets)
        if (packet.size() > longestPacket) throw std::length_error(std::string(message.type.name) + " fits no packet");
    return packets;
}

SharedMessage FromPacket(std::span<const uint8_t> packet)
{
    const MessageType* type = FindMessageType(ByteHelper::Read<uint16_t>(packet, 0));
    if (!type) return {};
    SharedMessage message(*type);
    Decode(packet.subspan(2), *type, message.Data());
    return message;
}
} // namespace Server
