/*
 * Cuts messages into numbered segments, repeats them until they are confirmed, and joins arriving
 * ones again. `Send` just queues; `Update` packs confirmations and due parts into datagrams for
 * `output`. `Input` marks what the other end has, stores what it sent and leaves whole messages
 * for `Recv`. A segment's number is `firstOutgoing` plus its place in `outgoing`, so segments may
 * leave that queue at the front only. The clock moves in `Update` alone, and nothing here locks,
 * so one thread at a time may call in.
 */
#include "net/transports/Kcp.h"

#include "net/transports/ByteHelper.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace
{
// A segment:
//     4 bytes    conversation
//     1 byte     kind
//     1 byte     how many parts of its message follow
//     2 bytes    how many more segments its sender has room for
//     4 bytes    time of sending; a confirmation repeats that of the segment it confirms
//     4 bytes    number; likewise
//     4 bytes    number of the next segment that its sender expects
//     4 bytes    length of the payload    payload
constexpr size_t headerSize = 24;
// `Input` checks the kind as a range from `Part` to `TellsRoom`, so the values must stay without
// gaps.
enum Kind : uint8_t
{
    Part = 81,
    Confirmed = 82,
    AsksForRoom = 83,
    TellsRoom = 84
};

constexpr uint32_t interval = 10, shortestTimeout = 30, longestTimeout = 5000;
constexpr uint32_t askAgain = 7000; // while the other end has no room

/// How far `later` lies behind `earlier`; they may have wrapped around.
int32_t Distance(uint32_t earlier, uint32_t later) { return static_cast<int32_t>(later - earlier); }
} // namespace

void Kcp::Send(std::span<const uint8_t> bytes)
{
    // 470 - 24 = 446 bytes of payload. The longest message makes 147 parts, counted down from 146,
    // which fits the one byte of the header.
    constexpr size_t room = Mtu - headerSize;
    static_assert(MaxMessage / room < 256);
    if (bytes.size() > MaxMessage) throw std::length_error("message too long");
    // 1000 bytes give 999 / 446 = 2, so the parts carry 2, 1, 0 and hold 446, 446 and 108 bytes.
    // An empty message still sends one part; without the special case 0 - 1 would wrap around.
    for (size_t following = bytes.empty() ? 0 : (bytes.size() - 1) / room;; --following)
    {
        const auto part = bytes.first(std::min(room, bytes.size()));
        bytes = bytes.subspan(part.size());
        outgoing.push_back({static_cast<uint8_t>(following), {part.begin(), part.end()}});
        if (following == 0) return;
    }
}

void Kcp::Update(uint32_t time)
{
    // Set even when the call returns early, because `Confirm` measures round trips against it.
    now = time;
    if (now - lastUpdate < interval) return;
    lastUpdate = now;

    for (const Confirmation& arrived : std::exchange(confirmations, {}))
        Append(Confirmed, 0, arrived.number, arrived.sentAt, {});
    if (std::exchange(isAskedForRoom, false)) Append(TellsRoom, 0, 0, 0, {});
    // While there is room the clock of the question is pushed along, so the first one goes out 7
    // seconds after room ran out. Without it both ends could wait forever, as no part is sent at
    // room 0.
    if (theirRoom > 0)
        lastAsked = now;
    else if (now - lastAsked >= askAgain)
    {
        lastAsked = now;
        Append(AsksForRoom, 0, 0, 0, {});
    }

    // Confirmed segments behind an unconfirmed one still take up places in this window.
    const size_t count = std::min<size_t>(outgoing.size(), std::min(Window, theirRoom));
    for (size_t i = 0; i < count; ++i)
    {
        Outgoing& segment = outgoing[i];
        if (segment.isConfirmed) continue;
        const bool isLate = Distance(segment.sentAt + segment.timeout, now) >= 0;
        // A part goes out when it is new, overtaken or late; a timeout of 0 marks it as new.
        if (segment.timeout != 0 && !segment.wasOvertaken && !isLate) continue;

        // Each repetition waits half as long again, such as 200, 300, 450 ms, up to 5000.
        segment.timeout = segment.timeout == 0 ? timeout : std::min(segment.timeout * 3 / 2, longestTimeout);
        segment.sentAt = now;
        segment.wasOvertaken = false;
        Append(Part, segment.following, firstOutgoing + static_cast<uint32_t>(i), now, segment.payload);
    }
    Flush();
}

void Kcp::Append(uint8_t kind, uint8_t following, uint32_t number, uint32_t sentAt, std::span<const uint8_t> payload)
{
    // A full part takes 24 + 446 = 470 bytes and so just fits an empty datagram; confirmations are
    // packed up to 19 in one.
    if (datagram.size() + headerSize + payload.size() > Mtu) Flush();
    ByteHelper::Append(datagram, conversation);
    ByteHelper::Append(datagram, kind);
    ByteHelper::Append(datagram, following);
    ByteHelper::Append(datagram, uint16_t{Window}); // whoever has a channel reads all that comes
    for (const uint32_t value : {sentAt, number, nextIncoming, static_cast<uint32_t>(payload.size())})
        ByteHelper::Append(datagram, value);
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
        const uint8_t kind = bytes[4], following = bytes[5];
        const auto room = ByteHelper::Read<uint16_t>(bytes, 6);
        const auto sentAt = ByteHelper::Read<uint32_t>(bytes, 8);
        const auto number = ByteHelper::Read<uint32_t>(bytes, 12);
        const auto expected = ByteHelper::Read<uint32_t>(bytes, 16);
        const auto length = ByteHelper::Read<uint32_t>(bytes, 20);
        // The loop's condition keeps the subtraction from wrapping. Segments before a bad one in
        // the same datagram have already taken effect.
        if (ByteHelper::Read<uint32_t>(bytes, 0) != conversation || length > bytes.size() - headerSize) return;
        if (kind < Part || kind > TellsRoom) return;
        const auto payload = bytes.subspan(headerSize, length);
        bytes = bytes.subspan(headerSize + length);

        theirRoom = room;
        // Everything below `expected` has arrived, even if its own confirmation was lost. With
        // `firstOutgoing` 10, an `expected` of 13 confirms three segments; an outdated 8 wraps to
        // a huge number and is ignored.
        const uint32_t arrived = expected - firstOutgoing;
        if (arrived <= outgoing.size())
            for (uint32_t i = 0; i < arrived; ++i) outgoing[i].isConfirmed = true;

        if (kind == Confirmed)
            Confirm(number, sentAt);
        else if (kind == AsksForRoom)
            isAskedForRoom = true;
        else if (kind == Part && Distance(nextIncoming, number) < static_cast<int32_t>(Window))
        {
            confirmations.push_back({number, sentAt});
            Store(number, {following, {payload.begin(), payload.end()}});
        }
        DropConfirmed();
    }
}

void Kcp::Confirm(uint32_t number, uint32_t sentAt)
{
    // `sentAt` is that of the very copy that arrived, so repeated segments can be measured as
    // well.
    Measure(now - sentAt);
    const uint32_t at = number - firstOutgoing;
    if (at >= outgoing.size()) return;
    outgoing[at].isConfirmed = true;
    // Only copies sent no later than the confirmed one count as overtaken. If 5 and 6 left at 100
    // and 6 is confirmed, 5 is repeated at once, unless it was already sent again at 150.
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
    // Also drops a `sentAt` ahead of `now`, whose difference wraps to a huge number.
    if (roundTrip > longestTimeout) return;
    if (smoothed == 0)
    {
        smoothed = roundTrip;
        deviation = roundTrip / 2;
    }
    // The first value runs through here too: 40 ms gives a deviation of 15 and a timeout of 40 + 4
    // * 15 = 100. A following 80 gives 21, 45 and 129.
    const uint32_t change = roundTrip > smoothed ? roundTrip - smoothed : smoothed - roundTrip;
    deviation = (3 * deviation + change) / 4;
    smoothed = (7 * smoothed + roundTrip) / 8;
    timeout = std::clamp(smoothed + std::max(interval, 4 * deviation), shortestTimeout, longestTimeout);
}

void Kcp::Store(uint32_t number, Incoming segment)
{
    if (Distance(nextIncoming, number) < 0) return;
    // `emplace` keeps what is there, so a segment that comes twice is stored once.
    early.emplace(number, std::move(segment));
    // Takes in the unbroken run: with 5 and 6 waiting, the arrival of 4 joins all three and 7 is
    // expected next. `part` refers into the map, so the erasing comes last.
    for (auto next = early.find(nextIncoming); next != early.end(); next = early.find(nextIncoming))
    {
        const Incoming& part = next->second;
        if (message.size() + part.payload.size() > MaxMessage) throw std::length_error("message too long");
        ByteHelper::Append(message, part.payload);
        if (part.following == 0) messages.push_back(std::exchange(message, {}));
        early.erase(next);
        ++nextIncoming;
    }
}

std::vector<uint8_t> Kcp::Recv()
{
    // Needs a waiting message: call it only after `PeekSize` gave 0 or more.
    std::vector<uint8_t> first = std::move(messages.front());
    messages.pop_front();
    return first;
}
