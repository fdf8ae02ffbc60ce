#include "net/transports/Kcp.h"

#include "net/transports/ByteHelper.h"

#include <algorithm>
#include <utility>

namespace
{
// A segment: conversation, number, number of the next segment that its sender expects, time of sending (4 bytes each),
// kind, length (2 bytes), payload. A confirmation repeats the number and the time of the segment it confirms.
constexpr size_t headerSize = 19;
enum Kind : uint8_t
{
    Part,
    LastPart,
    Confirmed
};

constexpr uint32_t interval = 10, shortestTimeout = 30, longestTimeout = 5000;

/// How far `later` lies behind `earlier`; they may have wrapped around.
int32_t Distance(uint32_t earlier, uint32_t later) { return static_cast<int32_t>(later - earlier); }
} // namespace

void Kcp::Send(std::span<const uint8_t> bytes)
{
    constexpr size_t room = Mtu - headerSize;
    do
    {
        const auto part = bytes.first(std::min(room, bytes.size()));
        bytes = bytes.subspan(part.size());
        outgoing.push_back({bytes.empty(), {part.begin(), part.end()}});
    } while (!bytes.empty());
}

void Kcp::Update(uint32_t time)
{
    now = time;
    if (now - lastUpdate < interval) return;
    lastUpdate = now;

    for (const Confirmation& arrived : std::exchange(confirmations, {}))
        Append(Confirmed, arrived.number, arrived.sentAt, {});

    const size_t count = std::min<size_t>(outgoing.size(), Window);
    for (size_t i = 0; i < count; ++i)
    {
        Outgoing& segment = outgoing[i];
        if (segment.isConfirmed) continue;
        const bool isLate = Distance(segment.sentAt + segment.timeout, now) >= 0;
        if (segment.timeout != 0 && !segment.wasOvertaken && !isLate) continue;

        segment.timeout = segment.timeout == 0 ? timeout : std::min(segment.timeout * 3 / 2, longestTimeout);
        segment.sentAt = now;
        segment.wasOvertaken = false;
        Append(segment.isLast ? LastPart : Part, firstOutgoing + static_cast<uint32_t>(i), now, segment.payload);
    }
    Flush();
}

void Kcp::Append(uint8_t kind, uint32_t number, uint32_t sentAt, std::span<const uint8_t> payload)
{
    if (datagram.size() + headerSize + payload.size() > Mtu) Flush();
    for (const uint32_t value : {conversation, number, nextIncoming, sentAt}) ByteHelper::Append(datagram, value);
    ByteHelper::Append(datagram, kind);
    ByteHelper::Append(datagram, static_cast<uint16_t>(payload.size()));
    ByteHelper::Append(datagram, payload);
}

void Kcp::Flush()
{
    if (datagram.empty()) return;
    output(datagram);
    datagram.clear();
}

void Kcp::Input(std::span<const uint8_t> bytes)
{
    while (bytes.size() >= headerSize)
    {
        const auto number = ByteHelper::Read<uint32_t>(bytes, 4);
        const auto expected = ByteHelper::Read<uint32_t>(bytes, 8);
        const auto sentAt = ByteHelper::Read<uint32_t>(bytes, 12);
        const uint8_t kind = bytes[16];
        const size_t length = ByteHelper::Read<uint16_t>(bytes, 17);
        if (ByteHelper::Read<uint32_t>(bytes, 0) != conversation || length > bytes.size() - headerSize) return;
        const auto payload = bytes.subspan(headerSize, length);
        bytes = bytes.subspan(headerSize + length);

        const uint32_t arrived = expected - firstOutgoing;
        if (arrived <= outgoing.size())
            for (uint32_t i = 0; i < arrived; ++i) outgoing[i].isConfirmed = true;

        if (kind == Confirmed)
            Confirm(number, sentAt);
        else if (Distance(nextIncoming, number) < static_cast<int32_t>(Window))
        {
            confirmations.push_back({number, sentAt});
            Store(number, {kind == LastPart, {payload.begin(), payload.end()}});
        }
        DropConfirmed();
    }
}

void Kcp::Confirm(uint32_t number, uint32_t sentAt)
{
    Measure(now - sentAt);
    const uint32_t at = number - firstOutgoing;
    if (at >= outgoing.size()) return;
    outgoing[at].isConfirmed = true;
    for (uint32_t i = 0; i < at; ++i)
        if (Distance(outgoing[i].sentAt, sentAt) >= 0) outgoing[i].wasOvertaken = true;
}

void Kcp::DropConfirmed()
{
    while (!outgoing.empty() && outgoing.front().isConfirmed)
    {
        outgoing.pop_front();
        ++firstOutgoing;
    }
}

void Kcp::Measure(uint32_t roundTrip)
{
    if (roundTrip > longestTimeout) return;
    if (smoothed == 0)
    {
        smoothed = roundTrip;
        deviation = roundTrip / 2;
    }
    const uint32_t change = roundTrip > smoothed ? roundTrip - smoothed : smoothed - roundTrip;
    deviation = (3 * deviation + change) / 4;
    smoothed = (7 * smoothed + roundTrip) / 8;
    timeout = std::clamp(smoothed + std::max(interval, 4 * deviation), shortestTimeout, longestTimeout);
}

void Kcp::Store(uint32_t number, Incoming segment)
{
    if (Distance(nextIncoming, number) < 0) return;
    early.emplace(number, std::move(segment));
    for (auto next = early.find(nextIncoming); next != early.end(); next = early.find(nextIncoming))
    {
        const Incoming& part = next->second;
        if (message.size() + part.payload.size() > MaxMessage) throw std::length_error("message too long");
        ByteHelper::Append(message, part.payload);
        if (part.isLast) messages.push_back(std::exchange(message, {}));
        early.erase(next);
        ++nextIncoming;
    }
}

std::vector<uint8_t> Kcp::Recv()
{
    std::vector<uint8_t> first = std::move(messages.front());
    messages.pop_front();
    return first;
}
