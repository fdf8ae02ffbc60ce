#pragma once

// What reading and writing share.

#include "protocol/Message.h"

#include <cstddef>

/// The bytes of a 64-bit number, seven bits in each.
constexpr size_t kLongestNumber = 10;

inline size_t TagSize(const MessageField& field) { return field.tag < 0x80 ? 1 : 2; }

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
