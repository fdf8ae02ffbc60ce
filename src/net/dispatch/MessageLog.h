#pragma once

#include "protocol/Message.h"

/// The log's lines about messages. The content stands there without its masked fields.
namespace MessageLog
{
/// "发送协议: C2R_Login …"
void Sent(std::string_view what, MessageRef message);
/// "收到协议: R2C_Login …"; the length counts the opcode and the body.
void Received(std::string_view what, MessageRef message, size_t length);
} // namespace MessageLog
