/*
 * Builds RIFF data as strings from the inside out: a chunk's content must be complete before Chunk
 * can put its length in front.
 */
#pragma once

#include <cstdint>
#include <string>

/// The pieces of which a film's file is made.
namespace Riff
{
template <class... Numbers>
std::string Bytes(Numbers... numbers)
{
    std::string bytes;
    (bytes.append(reinterpret_cast<const char*>(&numbers), sizeof numbers), ...);
    return bytes;
}

inline std::string Chunk(const std::string& kind, const std::string& content)
{
    // The length leaves out the padding byte: 5 bytes are counted as 5 but take up 6.
    return kind + Bytes(static_cast<uint32_t>(content.size())) + content + std::string(content.size() % 2, '\0');
}

inline std::string List(const std::string& kind, const std::string& chunks) { return Chunk("LIST", kind + chunks); }
} // namespace Riff
