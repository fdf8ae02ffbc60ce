#pragma once

#include "engine/Handle.h"
#include "framework/ZManagerTemplate.h"
#include "protocol/Message.h"

#include <functional>
#include <unordered_map>

/// Who handles which message.
class OpcodeTypeComponent final : public ZManagerTemplate<OpcodeTypeComponent>
{
public:
    using Handler = std::function<void(const SharedMessage&)>;

    /// An object to decode into: the last one of its kind when nobody kept it. None for an unknown opcode.
    SharedMessage GetInstance(uint16_t opcode);
    void ProtocolsOpcodeAndAction(const MessageType& type, Handler handler);
    void ProtocolsLocalOpcodeAndAction(const MessageType& type, Owner owner, Handler callback);
    void GoAction(const SharedMessage& message);

private:
    std::unordered_map<uint16_t, SharedMessage> typeMessages;
    std::unordered_map<uint16_t, Handler> mEventDict, mLocalEventDict;
};
