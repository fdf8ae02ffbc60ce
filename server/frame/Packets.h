#pragma once

#include "protocol/Message.h"

namespace Server
{
/// Each the opcode and a body.
using Packets = std::vector<std::vector<uint8_t>>;

/// Mostly one. A message that is too long becomes several, which share out the records of its lists and all have its
/// other fields. Throws when that doesn't help.
Packets ToPackets(MessageRef message);

/// None when the opcode is no message's. Throws when the body is damaged.
SharedMessage FromPacket(std::span<const uint8_t> packet);
} // namespace Server
