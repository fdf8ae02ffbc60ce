#pragma once

#include "engine/scene/Handle.h"
#include "framework/managers/ZManagerTemplate.h"
#include "protocol/Message.h"

#include <functional>
#include <memory>
#include <unordered_map>
#include <vector>

/// Who handles which message.
class OpcodeTypeComponent final : public ZManagerTemplate<OpcodeTypeComponent>
{
public:
    using Handler = std::function<void(const SharedMessage&)>;

    /// An object to decode into: one that nobody kept, else a new one. None for an unknown opcode.
    SharedMessage GetInstance(uint16_t opcode);
    /// What has arrived, with the tags in players' texts made plain. Throws `MalformedMessage`.
    SharedMessage Read(uint16_t opcode, std::span<const uint8_t> body);

    /// The handler of a kind of message. There is one for each; a second is refused.
    void ProtocolsOpcodeAndAction(const MessageType& type, Handler handler);
    void RemoveProtocolAction(const MessageType& type) { mEventDict.erase(type.opcode); }

    /// Called before the handler, at every arrival, until another takes its place or the owner is gone: for who sends a
    /// request and acts on its reply.
    void ProtocolsLocalOpcodeAndAction(const MessageType& type, Owner owner, Handler callback);
    template <IsMessage T>
    void ProtocolsLocalOpcodeAndAction(Owner owner, std::function<void(const T&)> callback)
    {
        ProtocolsLocalOpcodeAndAction(T::Type, std::move(owner),
                                      [callback = std::move(callback)](const SharedMessage& m)
                                      { callback(*m.As<T>()); });
    }

    /// Called once, before both, with the answer of that number. Who asks again for what is on its way has the same
    /// number, and is called once.
    void AwaitAnswer(int32_t number, Owner owner, Handler callback);
    template <IsMessage T>
    void AwaitAnswer(int32_t number, Owner owner, std::function<void(const T&)> callback)
    {
        AwaitAnswer(number, std::move(owner),
                    Handler([callback = std::move(callback)](const SharedMessage& m) { callback(*m.Get<T>()); }));
    }
    /// The line has ended. Only those below 0 are asked for again on the next.
    void ForgetAnswers();

    /// Hands the message to all of them. A failure of one is logged and goes no further.
    void GoAction(const SharedMessage& message);

private:
    struct LocalCallback
    {
        Owner owner;
        std::shared_ptr<const Handler> call; // outlives its replacement while it runs
    };

    void OnDispose() override;

    std::unordered_map<uint16_t, std::vector<SharedMessage>> typeMessages; // decoded into before
    std::unordered_map<uint16_t, Handler> mEventDict;
    std::unordered_map<uint16_t, LocalCallback> mLocalEventDict;
    std::unordered_map<int32_t, std::vector<LocalCallback>> answers; // by their numbers
};
