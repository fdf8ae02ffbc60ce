/*
 * Keeps the unread bytes between two offsets of one vector and makes room behind them.
 */
#include "net/transports/ByteQueue.h"

#include <algorithm>

void ByteQueue::Write(std::span<const uint8_t> bytes)
{
    std::ranges::copy(bytes, Room(bytes.size()).begin());
    Added(bytes.size());
}

void ByteQueue::Remove(size_t count)
{
    begin += count;
    if (begin == end) begin = end = 0;
}

std::span<uint8_t> ByteQueue::Room(size_t atLeast)
{
    if (store.size() - end < atLeast)
    {
        // Moving comes before growing: with 8 bytes of store, 3 unread at 5 and 4 wanted, the move
        // leaves 5 free and nothing is allocated.
        std::copy(store.begin() + begin, store.begin() + end, store.begin());
        end -= begin;
        begin = 0;
        if (store.size() - end < atLeast) store.resize(std::max(end + atLeast, 2 * store.size()));
    }
    return {store.data() + end, store.size() - end};
}
