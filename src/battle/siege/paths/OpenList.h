#pragma once

#include <cstdint>
#include <vector>

/// The nodes that a search has still to look at. Of equal costs the one comes first that stands earlier in a list in
/// which the last entry takes the place of one that leaves. That decides which of the shortest paths is found; a heap
/// over cost and place gives the same order without scanning the list.
class OpenList
{
public:
    explicit OpenList(size_t nodes) : heapPlace(nodes) {}

    bool IsEmpty() const { return list.empty(); }
    void Clear()
    {
        list.clear();
        heap.clear();
    }
    void Add(int32_t node, int32_t fCost)
    {
        heap.emplace_back();
        Rise(heap.size() - 1, {Key(fCost, list.size()), node});
        list.push_back(node);
    }
    /// For one that is in the list.
    void Lower(int32_t node, int32_t fCost)
    {
        Rise(heapPlace[node], {Key(fCost, heap[heapPlace[node]].ListPlace()), node});
    }
    int32_t TakeLowest()
    {
        const Entry lowest = heap.front(), leaf = heap.back();
        heap.pop_back();
        if (!heap.empty()) Sink(leaf);

        const int32_t last = list[lowest.ListPlace()] = list.back();
        list.pop_back();
        if (last != lowest.node) Rise(heapPlace[last], {Key(heap[heapPlace[last]].Cost(), lowest.ListPlace()), last});
        return lowest.node;
    }

private:
    struct Entry
    {
        uint64_t key = 0;
        int32_t node = 0;

        int32_t Cost() const { return static_cast<int32_t>(key >> 32); }
        size_t ListPlace() const { return static_cast<uint32_t>(key); }
    };
    static uint64_t Key(int32_t fCost, size_t listPlace) { return static_cast<uint64_t>(fCost) << 32 | listPlace; }

    void Put(size_t place, Entry entry)
    {
        heap[place] = entry;
        heapPlace[entry.node] = static_cast<uint32_t>(place);
    }
    void Rise(size_t place, Entry entry)
    {
        for (; place > 0 && entry.key < heap[(place - 1) / 2].key; place = (place - 1) / 2)
            Put(place, heap[(place - 1) / 2]);
        Put(place, entry);
    }
    /// From the top, which has become free.
    void Sink(Entry entry)
    {
        size_t place = 0;
        for (size_t child = 1; child < heap.size(); place = child, child = 2 * child + 1)
        {
            if (child + 1 < heap.size()) child += heap[child + 1].key < heap[child].key;
            Put(place, heap[child]);
        }
        Rise(place, entry);
    }

    std::vector<int32_t> list;
    std::vector<Entry> heap;
    std::vector<uint32_t> heapPlace; // by node
};
