#pragma once

#include <algorithm>
#include <cstddef>
#include <functional>
#include <memory>
#include <set>
#include <type_traits>
#include <utility>
#include <vector>

/// What a list does with a record whose number is 0.
enum class ZeroId
{
    Kept,
    Dropped // it stands for nothing
};

/// Things that the server knows by a number, in the order in which it told of them. Whoever keeps one may go on reading
/// it after it has left the list.
///
///     RecordList<HeroInfo, &HeroInfo::id> heroes;
///     if (const auto hero = heroes.Find(id)) hero->lv = 5;
template <class T, auto Key, ZeroId zero = ZeroId::Kept>
class RecordList
{
public:
    using Id = std::remove_cvref_t<decltype(std::declval<T>().*Key)>;
    using Ptr = std::shared_ptr<T>;

    /// None when there is none.
    Ptr Find(const Id& id) const { return FindBy(Key, id); }
    /// The first that has the value in that member.
    template <class Member, class Value>
    Ptr FindBy(Member member, const Value& value) const
    {
        const auto found = std::ranges::find(list, value, [&](const Ptr& each) { return (*each).*member; });
        return found == list.end() ? nullptr : *found;
    }
    /// A new one when there is none. It joins the list.
    Ptr Get(const Id& id)
    {
        if (const Ptr found = Find(id)) return found;
        const Ptr made = std::make_shared<T>();
        (*made).*Key = id;
        if (zero == ZeroId::Kept || id != Id{}) list.push_back(made);
        return made;
    }
    /// The server has named it. It is made when there is none.
    Ptr Told(const Id& id)
    {
        untold.erase(id);
        return Get(id);
    }
    /// Puts the values that the server has told into the one with their number.
    void Set(const T& values) { *Told(values.*Key) = values; }
    /// The same for a record that takes a message's values in.
    template <class Values>
        requires requires(T record, Values values) { record.Take(values); }
    void Set(const Values& values)
    {
        Told(values.*Key)->Take(values);
    }
    /// One more, whatever numbers there are.
    void Add(T values) { list.push_back(std::make_shared<T>(std::move(values))); }
    void Remove(const Id& id)
    {
        const auto found = std::ranges::find(list, id, [](const Ptr& each) { return (*each).*Key; });
        if (found != list.end()) list.erase(found);
    }
    /// The greatest first; equal ones keep their order.
    void SortDown(auto rank)
    {
        std::ranges::stable_sort(list, std::greater(), [&](const Ptr& each) { return std::invoke(rank, *each); });
    }
    void clear()
    {
        list.clear();
        untold.clear();
    }

    /// The server tells the list anew, in one message or several. What it hasn't named when it is through goes; the
    /// others stay the same objects.
    void BeginTelling()
    {
        isTelling = true;
        for (const Ptr& each : list) untold.insert((*each).*Key);
    }
    void EndTelling()
    {
        isTelling = false;
        std::erase_if(list, [this](const Ptr& each) { return untold.contains((*each).*Key); });
        untold.clear();
    }
    /// The same for a message that holds the whole list, or a part of it while the list is being told.
    void Retell(const auto& values, const auto& set)
    {
        const bool isWhole = !isTelling;
        if (isWhole) BeginTelling();
        for (const auto& each : values) set(each);
        if (isWhole) EndTelling();
    }
    void Retell(const auto& values)
    {
        Retell(values, [this](const auto& each) { this->Set(each); });
    }

    auto begin() const { return list.begin(); }
    auto end() const { return list.end(); }
    size_t size() const { return list.size(); }
    bool empty() const { return list.empty(); }
    const Ptr& operator[](size_t i) const { return list[i]; }

private:
    std::vector<Ptr> list;
    std::set<Id> untold; // since the telling began
    bool isTelling = false;
};
