/*
 * Keeps a reusable message for each known opcode that was asked for, and the handlers to which
 * messages go. GetInstance supplies the object to decode into; GoAction passes a message to the
 * local callback first and then to the general handler.
 */
#include "net/OpcodeTypeComponent.h"

#include "framework/Debuge.h"

#include <fmt/format.h>

SharedMessage OpcodeTypeComponent::GetInstance(uint16_t opcode)
{
    const MessageType* type = FindMessageType(opcode);
    if (!type)
    {
        Debuge::LogError(fmt::format("找不到opcode={}", opcode));
        return {};
    }
    SharedMessage& last = typeMessages[opcode];
    // A handler that kept the last message makes it shared, so the next one gets a fresh object
    // instead of overwriting it.
    if (!last || last.IsShared()) last = SharedMessage(*type);
    return last;
}

void OpcodeTypeComponent::ProtocolsOpcodeAndAction(const MessageType& type, Handler handler)
{
    // With emplace the first handler of an opcode stays, whereas a local callback is replaced by
    // the newest.
    mEventDict.emplace(type.opcode, std::move(handler));
}
void OpcodeTypeComponent::ProtocolsLocalOpcodeAndAction(const MessageType& type, Owner, Handler callback)
{
    mLocalEventDict[type.opcode] = std::move(callback);
}
void OpcodeTypeComponent::GoAction(const SharedMessage& message)
{
    if (const auto local = mLocalEventDict.find(message.Type().opcode); local != mLocalEventDict.end())
        local->second(message);
    if (const auto handler = mEventDict.find(message.Type().opcode); handler != mEventDict.end())
        handler->second(message);
}
