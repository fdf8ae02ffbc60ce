#pragma once

#include "framework/managers/ZSingleton.h"
#include "net/Session.h"

/// Carries the messages of the hot-fix layer, whose opcodes lie above 10000, over the game's connections. Over TCP
/// they only go out; their replies come over UDP, with the event "SendHotfixMessage".
class ZSession final : public ZSingleton<ZSession>
{
public:
    /// Over the main connection; other messages are not sent.
    template <IsMessage Request>
    void Call(Request request)
    {
        request.rpcId = Session::NextRpcId();
        Send(request);
    }
    void Send(MessageRef message);
    void SendUdp(MessageRef message);

    /// Handles a message that has arrived. One that can't be read ends the main connection.
    void Run(uint16_t opcode, std::span<const uint8_t> body);
};

class HotfixMessageManage final : public ZSingleton<HotfixMessageManage>
{
public:
    /// A new account or password raises "R2C_Register" with the reply.
    void CallProAction(const SharedMessage& message);
};
