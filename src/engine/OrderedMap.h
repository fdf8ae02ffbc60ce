#pragma once

#include <cstddef>
#include <initializer_list>
#include <iterator>
#include <stdexcept>
#include <unordered_map>
#include <utility>
#include <vector>

/// A hash map that is walked in the order in which its keys were added.
/// An entry may be removed while the map is walked; adding one invalidates iterators and references.
template <class K, class V>
class OrderedMap
{
    using Slot = std::pair<K, V>;

    template <class Map, class Value>
    class Walk
    {
    public:
        using iterator_category = std::forward_iterator_tag;
        using value_type = Slot;
        using difference_type = std::ptrdiff_t;
        using reference = Value&;
        using pointer = Value*;

        Walk() = default;
        Walk(Map* map, size_t at) : map(map), at(at) { SkipHoles(); }
        reference operator*() const { return map->slots[at]; }
        pointer operator->() const { return &map->slots[at]; }
        Walk& operator++() { return ++at, SkipHoles(), *this; }
        Walk operator++(int) { return std::exchange(*this, std::next(*this)); }
        bool operator==(const Walk& other) const { return at == other.at; }

    private:
        friend OrderedMap;
        void SkipHoles()
        {
            while (at < map->slots.size() && !map->used[at]) ++at;
        }
        Map* map = nullptr;
        size_t at = 0;
    };

public:
    using key_type = K;
    using mapped_type = V;
    using value_type = Slot;
    using iterator = Walk<OrderedMap, Slot>;
    using const_iterator = Walk<const OrderedMap, const Slot>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<Slot> entries)
    {
        for (const Slot& entry : entries) try_emplace(entry.first, entry.second);
    }

    iterator begin() { return {this, 0}; }
    iterator end() { return {this, slots.size()}; }
    const_iterator begin() const { return {this, 0}; }
    const_iterator end() const { return {this, slots.size()}; }

    size_t size() const { return index.size(); }
    bool empty() const { return index.empty(); }
    bool contains(const K& key) const { return index.contains(key); }

    iterator find(const K& key)
    {
        const auto found = index.find(key);
        return found == index.end() ? end() : iterator{this, found->second};
    }
    const_iterator find(const K& key) const
    {
        const auto found = index.find(key);
        return found == index.end() ? end() : const_iterator{this, found->second};
    }

    V& at(const K& key) { return slots[Place(key)].second; }
    const V& at(const K& key) const { return slots[Place(key)].second; }
    V& operator[](const K& key) { return try_emplace(key).first->second; }

    /// Adds the entry unless the key is there; says whether it did.
    template <class... Args>
    std::pair<iterator, bool> try_emplace(const K& key, Args&&... args)
    {
        if (slots.size() > 2 * index.size() + 16) CloseHoles();
        const auto [found, added] = index.try_emplace(key, slots.size());
        if (added)
        {
            slots.push_back(Slot(key, V(std::forward<Args>(args)...)));
            used.push_back(true);
        }
        return {iterator{this, found->second}, added};
    }

    template <class Value>
    void insert_or_assign(const K& key, Value&& value)
    {
        const auto [entry, added] = try_emplace(key, std::forward<Value>(value));
        if (!added) entry->second = std::forward<Value>(value);
    }

    bool erase(const K& key)
    {
        const auto found = index.find(key);
        if (found == index.end()) return false;
        const size_t at = found->second;
        index.erase(found);
        used[at] = false;
        slots[at] = Slot{};
        return true;
    }
    iterator erase(iterator entry)
    {
        erase(entry->first);
        return {this, entry.at};
    }

    void reserve(size_t count)
    {
        slots.reserve(count);
        used.reserve(count);
        index.reserve(count);
    }
    void clear()
    {
        slots.clear();
        used.clear();
        index.clear();
    }

    friend bool operator==(const OrderedMap& a, const OrderedMap& b)
    {
        if (a.size() != b.size()) return false;
        auto other = b.begin();
        for (const Slot& entry : a)
            if (!(entry == *other++)) return false;
        return true;
    }

private:
    size_t Place(const K& key) const
    {
        const auto found = index.find(key);
        if (found == index.end()) throw std::out_of_range("OrderedMap: no such key");
        return found->second;
    }

    void CloseHoles()
    {
        size_t to = 0;
        for (size_t from = 0; from < slots.size(); ++from)
        {
            if (!used[from]) continue;
            if (to != from) slots[to] = std::move(slots[from]);
            index[slots[to].first] = to;
            ++to;
        }
        while (slots.size() > to) slots.pop_back();
        used.assign(to, true);
    }

    std::vector<Slot> slots;
    std::vector<bool> used; // a removed entry leaves a hole, so that walks go on
    std::unordered_map<K, size_t> index;
};
