#pragma once

#include "protocol/Message.h"

/// The message as the log shows it, without its masked fields.
std::string DumpAsString(MessageRef message);
/// What the log says when such a message arrives; it may be nothing.
std::string_view LogLineOf(const MessageType& type);
