#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

/// Bytes on their way to or from a socket, always in one piece. Its memory is reused, so steady traffic allocates
/// nothing.
class ByteQueue
{
public:
    size_t Length() const { return end - begin; }
    std::span<const uint8_t> Bytes() const { return {store.data() + begin, Length()}; }

    void Write(std::span<const uint8_t> bytes);
    /// Forgets the oldest bytes. They stay readable until something is written.
    void Remove(size_t count);

    /// For a socket that writes by itself: room behind the newest byte, and how much of it was used.
    std::span<uint8_t> Room(size_t atLeast);
    void Added(size_t count) { end += count; }

private:
    std::vector<uint8_t> store;
    size_t begin = 0, end = 0;
};
