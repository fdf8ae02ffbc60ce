#pragma once

#include "protocol/Message.h"

/// The fields that stand under the same number in every message that has them.
namespace Envelope
{
inline constexpr int RpcId = 90, Error = 91, Message = 92;

/// None when the message lacks the field.
template <class T>
T* Find(const SharedMessage& message, int number)
{
    const MessageField* field = message.Type().Find(number);
    return field ? &field->In<T>(message.Data()) : nullptr;
}

inline bool IsRefusal(const SharedMessage& message)
{
    const int32_t* error = Find<int32_t>(message, Error);
    return error && *error != 0;
}
} // namespace Envelope
