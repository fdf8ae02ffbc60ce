#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <span>
#include <vector>

/// The KCP protocol: carries messages whole, once and in order over datagrams that can get lost, doubled or swapped.
/// It cuts a message into segments, numbers them, and sends each until the other end has confirmed it.
/// Times are milliseconds and may wrap around.
class Kcp
{
public:
    static constexpr size_t Mtu = 470;      // bytes in a datagram
    static constexpr uint16_t Window = 256; // segments on their way at a time
    static constexpr size_t MaxMessage = 65'535;

    using Output = std::function<void(std::span<const uint8_t> datagram)>;

    /// Both ends name the same conversation.
    Kcp(uint32_t conversation, Output output) : conversation(conversation), output(std::move(output)) {}

    /// Takes a message; `Update` sends it. Throws when it is longer than the limit.
    void Send(std::span<const uint8_t> message);
    /// Segments not yet confirmed.
    size_t WaitSnd() const { return outgoing.size(); }
    /// Sends what is due, at the most every 10 ms.
    void Update(uint32_t now);

    /// Takes a datagram of the other end. Damaged ones and those of another conversation are ignored. Throws when a
    /// message grows beyond the limit.
    void Input(std::span<const uint8_t> datagram);
    /// Size of the next whole message; -1 when there is none.
    int PeekSize() const { return messages.empty() ? -1 : static_cast<int>(messages.front().size()); }
    std::vector<uint8_t> Recv();

private:
    struct Outgoing
    {
        uint8_t following; // parts of its message
        std::vector<uint8_t> payload;
        bool isConfirmed = false;
        bool wasOvertaken = false; // a later one was confirmed first, so this one is lost
        uint32_t timeout = 0;      // 0: not sent yet
        uint32_t sentAt = 0;
    };
    struct Incoming
    {
        uint8_t following;
        std::vector<uint8_t> payload;
    };
    struct Confirmation
    {
        uint32_t number, sentAt;
    };

    void Confirm(uint32_t number, uint32_t sentAt);
    void DropConfirmed();
    void Measure(uint32_t roundTrip);
    void Store(uint32_t number, Incoming segment);
    void Append(uint8_t kind, uint8_t following, uint32_t number, uint32_t sentAt, std::span<const uint8_t> payload);
    void Flush();

    const uint32_t conversation;
    const Output output;
    std::vector<uint8_t> datagram; // being filled
    uint32_t now = 0, lastUpdate = 0;
    uint32_t smoothed = 0, deviation = 0, timeout = 200; // of a round trip

    std::deque<Outgoing> outgoing; // numbered from firstOutgoing on
    uint32_t firstOutgoing = 0;
    uint16_t theirRoom = 128; // for segments, as the other end told last; until then what any has
    uint32_t lastAsked = 0;   // for it
    bool isAskedForRoom = false;

    uint32_t nextIncoming = 0;
    std::map<uint32_t, Incoming> early; // arrived before one with a lower number
    std::vector<Confirmation> confirmations;
    std::vector<uint8_t> message; // being put together
    std::deque<std::vector<uint8_t>> messages;
};
