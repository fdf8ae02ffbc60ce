#pragma once

#include "net/ZSession.h"

/// How windows send and deliver the messages of their own layer.
namespace MethodManage
{
template <IsMessage Request>
void Send(Request message)
{
    ZSession::Instance().Call(std::move(message));
}
inline void SendUdp(MessageRef message) { ZSession::Instance().SendUdp(message); }
inline void Message(uint16_t opcode, std::span<const uint8_t> body) { ZSession::Instance().Run(opcode, body); }
} // namespace MethodManage
