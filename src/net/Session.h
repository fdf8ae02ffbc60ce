#pragma once

#include "net/transports/Channel.h"
#include "protocol/Message.h"

#include <functional>
#include <map>
#include <memory>
#include <vector>

/// The message end of a connection. Requests are numbered and sent; whatever arrives is decoded, logged and handed to
/// the handlers of its opcode. A reply has its request's number.
class Session final : public Components, public std::enable_shared_from_this<Session>
{
public:
    /// Each request of the program has a number of its own, whatever it travels on.
    static int32_t NextRpcId();

    explicit Session(std::shared_ptr<AChannel> channel) : channel(std::move(channel)) {}
    /// Connects, or begins to read what was accepted.
    void Start();

    /// Gives the request's number, which its reply has too, or 0 when it can't leave. One that equals the last of its
    /// kind isn't sent while that is unanswered: who asks again waits for the same answer.
    template <IsMessage Request>
    int32_t Call(Request request)
    {
        return Call(request, request.rpcId);
    }
    /// Unless it is connected, this raises "NetworkError" and gives false.
    bool Send(MessageRef message);
    /// Who has clicked for what is on its way already is asked to wait.
    static void TellOfRepeat();
    /// Told of every message before it goes out: for the driver.
    static inline std::function<void(MessageRef)> onSend;
    /// Told first of all that arrives. False: nobody waits for that answer any more, and nobody else hears of it.
    static inline std::function<bool(const SharedMessage&)> onReceive;

    /// Whether what is said now leaves.
    bool IsConnected() const { return !IsDisposed() && channel->IsConnected(); }
    /// The connection logic replaces a session that has ended; it is never used again.
    void Dispose();

    /// Keeps the code and ends the session without an event.
    void Fail(int32_t code);

    const IPEndPoint& RemoteAddress() const { return channel->RemoteAddress; }

private:
    struct Asked
    {
        int32_t number = 0;
        std::vector<uint8_t> packet;
    };
    int32_t Call(MessageRef request, int32_t& number);
    const std::vector<uint8_t>& Pack(MessageRef message);
    void Run(Packet packet);
    void OnError(int32_t code);

    const std::shared_ptr<AChannel> channel;
    std::vector<uint8_t> sending;              // the packet being put together
    std::map<const MessageType*, Asked> asked; // the last of each kind, until its answer comes
};
