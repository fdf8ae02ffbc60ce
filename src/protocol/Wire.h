#pragma once

// Tags and numbers as they travel.

#include "protocol/Codec.h"

#include <cstddef>
#include <cstdint>
#include <cstring>

namespace Wire
{
/// The bytes of a 64-bit number, seven bits in each.
constexpr size_t kLongestNumber = 10;

/// A tag is the one or two bytes before a value, the first of them in its low byte.
[[gnu::always_inline]] inline size_t TagSize(uint16_t tag) { return tag < 0x100 ? 1 : 2; }

[[gnu::always_inline]] inline uint8_t* PutTag(uint8_t* at, uint16_t tag)
{
    std::memcpy(at, &tag, 2);
    return at + TagSize(tag);
}

[[gnu::always_inline]] inline uint8_t* PutNumber(uint8_t* at, uint64_t value)
{
    for (; value >= 0x80; value >>= 7) *at++ = static_cast<uint8_t>(value | 0x80);
    *at++ = static_cast<uint8_t>(value);
    return at;
}

/// A field with a number; 0 is not written, a negative one travels sign-extended to 64 bits.
[[gnu::always_inline]] inline uint8_t* PutNumber(uint8_t* at, uint16_t tag, int64_t value)
{
    return value == 0 ? at : PutNumber(PutTag(at, tag), static_cast<uint64_t>(value));
}

/// Whoever reads may look at this many bytes behind the end.
constexpr size_t kBehind = 2 + kLongestNumber;

[[gnu::always_inline]] inline bool Comes(uint16_t tag, const uint8_t* at, const uint8_t* end)
{
    uint16_t next;
    std::memcpy(&next, at, 2);
    return at < end && (tag < 0x100 ? next & 0xff : next) == tag;
}

[[gnu::always_inline]] inline uint64_t TakeNumber(const uint8_t*& at)
{
    uint64_t value = *at++;
    if (value < 0x80) return value;
    value &= 0x7f;
    for (int shift = 7; shift < 70; shift += 7)
    {
        const uint64_t byte = *at++;
        value |= (byte & 0x7f) << shift;
        if (byte < 0x80) return value;
    }
    throw MalformedMessage("a number of more than ten bytes");
}

/// The number behind a tag that has come.
[[gnu::always_inline]] inline uint64_t TakeNumber(const uint8_t*& at, uint16_t tag)
{
    at += TagSize(tag);
    return TakeNumber(at);
}

/// Takes one field after the other until `step` refuses. With a plain loop all fields share the same few jumps, whose
/// way the processor then often guesses wrong; here the first fields of a record have their own. It halves the time.
template <class Step>
[[gnu::always_inline]] inline void EachField(Step step)
{
    while (step() && step() && step() && step() && step() && step() && step() && step() && step() && step() && step() &&
           step() && step() && step() && step() && step() && step() && step() && step() && step())
    {
    }
}
} // namespace Wire
