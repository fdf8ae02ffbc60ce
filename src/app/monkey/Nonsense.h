#pragma once

#include "protocol/Message.h"

#include <random>

/// A message of that type as no sane server would send it: its fields are empty, huge, negative, or ids of this player
/// and of rows that there are, where they don't belong.
SharedMessage Nonsense(const MessageType& type, std::mt19937& random);

/// Puts such values into a few fields of a message that was sound.
void Spoil(const SharedMessage& message, std::mt19937& random);
