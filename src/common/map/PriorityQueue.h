#pragma once

#include <algorithm>
#include <stdexcept>
#include <utility>
#include <vector>

/// Hands out its least item first. Unlike the standard one it lets equal items out in the same order everywhere, and
/// that order decides which of two equally good paths is walked.
template <class T>
class PriorityQueue
{
public:
    size_t Count() const { return data.size(); }
    bool Contains(const T& item) const { return std::ranges::find(data, item) != data.end(); }
    /// In the order of the heap.
    const std::vector<T>& ToList() const { return data; }
    void Clear() { data.clear(); }

    void Enqueue(T item)
    {
        size_t at = data.size();
        data.push_back(item);
        for (; at > 0 && item < data[(at - 1) / 2]; at = (at - 1) / 2) data[at] = std::move(data[(at - 1) / 2]);
        data[at] = std::move(item);
    }

    /// Both throw when it is empty.
    const T& Peek() const { return data.at(0); }
    T Dequeue()
    {
        T least = std::move(data.at(0));
        T last = std::move(data.back());
        data.pop_back();
        if (data.empty()) return least;
        size_t at = 0;
        for (size_t child = 1; child < data.size(); at = child, child = 2 * at + 1)
        {
            if (child + 1 < data.size() && data[child + 1] < data[child]) ++child;
            if (!(data[child] < last)) break;
            data[at] = std::move(data[child]);
        }
        data[at] = std::move(last);
        return least;
    }

private:
    std::vector<T> data; // the children of i are 2i + 1 and 2i + 2
};
