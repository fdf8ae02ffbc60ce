#pragma once

#include "protocol/Message.h"

#include <cstdint>
#include <span>
#include <stdexcept>
#include <vector>

/// The bytes are no message of the wanted type.
struct MalformedMessage : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

/// Appends the message's bytes.
void Encode(MessageRef message, std::vector<uint8_t>& bytes);

/// Replaces everything in `message` by what the bytes say; a field they lack gets its default, one that the type lacks
/// is skipped. Throws MalformedMessage and leaves an empty message when they are damaged.
void Decode(std::span<const uint8_t> bytes, const MessageType& type, void* message);

template <IsMessage T>
void Decode(std::span<const uint8_t> bytes, T& message)
{
    Decode(bytes, T::Type, &message);
}
