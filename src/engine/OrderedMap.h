/*
 * Pairs a hash map, which owns the entries, with a vector of slots that keeps the order of their
 * addition. Each addition takes the next number, so the numbers in the vector ascend, with or
 * without holes. A walk remembers the number of its entry and can find it again by binary search
 * after slots have shifted. Removing an entry only leaves a hole; the holes are closed by a later
 * addition, once there are enough of them.
 */
#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <iterator>
#include <stdexcept>
#include <unordered_map>
#include <utility>
#include <vector>

/// A hash map that is walked in the order in which its keys were added.
///
/// An entry stays where it is until it is removed, so references to it hold. Anything may happen to the map while it is
/// walked: what is removed is left out, what is added waits for the next walk.
template <class K, class V>
class OrderedMap
{
    using Entry = std::pair<K, V>;
    struct Node
    {
        Entry entry;
        size_t place; // in `order`
    };
    struct Slot
    {
        uint64_t number; // counts the additions
        Node* node;      // none: a hole that a removed entry has left
    };

    template <class Value>
    class Walk
    {
    public:
        using iterator_category = std::forward_iterator_tag;
        using value_type = Entry;
        using difference_type = std::ptrdiff_t;
        using reference = Value&;
        using pointer = Value*;

        Walk() = default;
        reference operator*() const
        {
            const size_t place = Place();
            if (!IsAt(place) || !map->order[place].node) throw std::out_of_range("OrderedMap: the entry is gone");
            return map->order[place].node->entry;
        }
        pointer operator->() const { return &**this; }
        Walk& operator++()
        {
            const size_t place = Place();
            // When the hole it stood on has been closed, Place() already gives the next slot. With
            // the numbers 3, 5, 8 and the 5 closed up, a walk at 5 finds the place of 8 and must
            // not step past it.
            GoTo(IsAt(place) ? place + 1 : place);
            return *this;
        }
        Walk operator++(int) { return std::exchange(*this, std::next(*this)); }
        bool operator==(const Walk& other) const { return number == other.number; }

    private:
        friend OrderedMap;
        // The number of each walk that has come to its end, which makes it equal to end().
        static constexpr uint64_t over = UINT64_MAX;

        // `limit` is the number that the next addition will get, so whatever is added from now on
        // lies at or above it.
        Walk(const OrderedMap* map, size_t place) : map(map), limit(map->added) { GoTo(place); }
        bool IsAt(size_t place) const { return place < map->order.size() && map->order[place].number == number; }
        /// Where its entry stands or stood: holes may have been closed meanwhile.
        size_t Place() const
        {
            // The search is needed only when slots have shifted since the last step.
            if (IsAt(at)) return at;
            const auto isBefore = [this](const Slot& slot) { return slot.number < number; };
            return std::partition_point(map->order.begin(), map->order.end(), isBefore) - map->order.begin();
        }
        void GoTo(size_t place)
        {
            const std::vector<Slot>& order = map->order;
            for (at = place; at < order.size() && !order[at].node;) ++at;
            number = at < order.size() && order[at].number < limit ? order[at].number : over;
        }

        const OrderedMap* map = nullptr;
        uint64_t limit = 0, number = over;
        size_t at = 0;
    };

public:
    using key_type = K;
    using mapped_type = V;
    using value_type = Entry;
    using iterator = Walk<Entry>;
    using const_iterator = Walk<const Entry>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<Entry> entries)
    {
        for (const Entry& entry : entries) try_emplace(entry.first, entry.second);
    }
    OrderedMap(const OrderedMap& other)
    {
        reserve(other.size());
        for (const Entry& entry : other) try_emplace(entry.first, entry.second);
    }
    // The new map starts empty, so the other one is left empty and usable.
    OrderedMap(OrderedMap&& other) noexcept { Swap(other); }
    OrderedMap& operator=(const OrderedMap& other) { return *this = OrderedMap(other); }
    OrderedMap& operator=(OrderedMap&& other) noexcept
    {
        // By way of a third map, so that moving a map onto itself keeps its entries.
        OrderedMap(std::move(other)).Swap(*this);
        return *this;
    }

    iterator begin() { return {this, 0}; }
    iterator end() { return {this, order.size()}; }
    const_iterator begin() const { return {this, 0}; }
    const_iterator end() const { return {this, order.size()}; }

    size_t size() const { return nodes.size(); }
    bool empty() const { return nodes.empty(); }
    bool contains(const K& key) const { return nodes.contains(key); }

    iterator find(const K& key) { return {this, PlaceOf(key)}; }
    const_iterator find(const K& key) const { return {this, PlaceOf(key)}; }

    V& at(const K& key) { return Existing(key); }
    const V& at(const K& key) const { return Existing(key); }
    V& operator[](const K& key) { return try_emplace(key).first->second; }

    /// Adds the entry unless the key is there; says whether it did.
    template <class... Args>
    std::pair<iterator, bool> try_emplace(const K& key, Args&&... args)
    {
        if (const iterator found = find(key); found != end()) return {found, false};
        // With 10 entries this happens from 37 slots on, that is with 27 holes, so its cost is
        // spread over many removals. It must come before the new entry takes order.size() as its
        // place.
        if (order.size() > 2 * nodes.size() + 16) CloseHoles();
        const auto made = nodes.emplace(key, Node{Entry(key, V(std::forward<Args>(args)...)), order.size()}).first;
        order.push_back({added++, &made->second});
        return {iterator{this, order.size() - 1}, true};
    }

    template <class Value>
    void insert_or_assign(const K& key, Value&& value)
    {
        const auto [entry, isNew] = try_emplace(key, std::forward<Value>(value));
        // When the key is there, try_emplace() returns before it touches the value, so it can
        // still be forwarded here.
        if (!isNew) entry->second = std::forward<Value>(value);
    }

    bool erase(const K& key)
    {
        const auto removed = nodes.extract(key); // its value ends when the map is in order again
        if (removed) order[removed.mapped().place].node = nullptr;
        return !removed.empty();
    }
    iterator erase(iterator entry)
    {
        erase(entry->first);
        // The slot is still there as a hole with its number, so the walk can go on from it.
        return ++entry;
    }

    void reserve(size_t count)
    {
        order.reserve(count);
        nodes.reserve(count);
    }
    void clear()
    {
        order.clear();
        // The entries end outside the map: a destructor that comes back to it finds it empty.
        std::exchange(nodes, {}).clear();
    }

    // The order counts: the same entries added in another order make an unequal map.
    friend bool operator==(const OrderedMap& a, const OrderedMap& b)
    {
        return a.size() == b.size() && std::equal(a.begin(), a.end(), b.begin());
    }

private:
    size_t PlaceOf(const K& key) const
    {
        const auto found = nodes.find(key);
        return found == nodes.end() ? order.size() : found->second.place;
    }
    V& Existing(const K& key) const
    {
        const size_t place = PlaceOf(key);
        if (place == order.size()) throw std::out_of_range("OrderedMap: no such key");
        return order[place].node->entry.second;
    }
    // Slots shift but keep their numbers, by which walks under way find their entries again.
    void CloseHoles()
    {
        std::erase_if(order, [](const Slot& slot) { return !slot.node; });
        for (size_t i = 0; i < order.size(); ++i) order[i].node->place = i;
    }
    void Swap(OrderedMap& other) noexcept
    {
        nodes.swap(other.nodes);
        order.swap(other.order);
        std::swap(added, other.added);
    }

    // Rehashing moves no element, so the slots can point at the nodes.
    std::unordered_map<K, Node> nodes;
    std::vector<Slot> order;
    // clear() doesn't set it back; otherwise a walk begun earlier could take a new entry for its
    // own.
    uint64_t added = 0;
};
