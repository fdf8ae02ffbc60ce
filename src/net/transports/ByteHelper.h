/*
 * Copies whole numbers between variables and byte buffers, checking the bounds when it reads or
 * overwrites and growing the vector when it appends.
 */
#pragma once

#include <bit>
#include <concepts>
#include <cstdint>
#include <cstring>
#include <fmt/format.h>
#include <span>
#include <stdexcept>
#include <vector>

/// Whole numbers as they travel: little-endian.
namespace ByteHelper
{
// The functions copy a number's memory as it is, which gives little-endian bytes only on such a
// machine.
static_assert(std::endian::native == std::endian::little);

template <std::integral T>
T Read(std::span<const uint8_t> bytes, size_t at)
{
    // The first test keeps the subtraction from wrapping below 0. Two bytes at 2 of 3 leave 3 - 2
    // = 1, which is too few.
    if (at > bytes.size() || bytes.size() - at < sizeof(T)) throw std::out_of_range("too few bytes");
    T value;
    std::memcpy(&value, bytes.data() + at, sizeof(T));
    return value;
}

template <std::integral T>
void WriteTo(std::span<uint8_t> bytes, size_t at, T value)
{
    if (at > bytes.size() || bytes.size() - at < sizeof(T)) throw std::out_of_range("too few bytes");
    std::memcpy(bytes.data() + at, &value, sizeof(T));
}

/// Two capital digits for each byte.
inline std::string ToHex(std::span<const uint8_t> bytes) { return fmt::format("{:02X}", fmt::join(bytes, "")); }

template <std::integral T>
void Append(std::vector<uint8_t>& bytes, T value)
{
    const size_t end = bytes.size();
    bytes.resize(end + sizeof(T));
    std::memcpy(bytes.data() + end, &value, sizeof(T));
}

inline void Append(std::vector<uint8_t>& bytes, std::span<const uint8_t> more)
{
    // The added bytes must not lie in the same vector, since growing may move them.
    bytes.insert(bytes.end(), more.begin(), more.end());
}
} // namespace ByteHelper
