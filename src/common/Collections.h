#pragma once

#include "engine/Log.h"
#include "engine/packs/BytesSerialize.h"
#include "engine/packs/Members.h"
#include "engine/packs/StringSerialize.h"
#include "engine/Random.h"
#include "framework/ZEngineManager.h"

#include <algorithm>
#include <string>
#include <vector>

// Drawing from lists, and copying between records by the names of their members.

namespace collections_detail
{
/// From `from` to below `to`.
inline size_t Draw(size_t from, size_t to)
{
    return static_cast<size_t>(Random::Range(static_cast<int32_t>(from), static_cast<int32_t>(to)));
}

/// Calls `visit(name, to's member, from's member)` for the members that have the same name and type in both.
template <class To, class From, class Visit>
void EachPair(To& to, const From& from, Visit visit)
{
    EachMember(to,
               [&]<class T>(std::string_view name, T& target)
               {
                   EachMember(from,
                              [&]<class U>(std::string_view other, const U& source)
                              {
                                  if constexpr (std::is_same_v<T, U>)
                                      if (name == other) visit(name, target, source);
                              });
               });
}
} // namespace collections_detail

namespace GTTools
{
/// Copies the members that both have, but for those named; gives how many.
template <class To, class From>
int32_t Copy(To& to, const From& from, const std::vector<std::string_view>& excluded = {})
{
    int32_t count = 0;
    collections_detail::EachPair(to, from,
                                 [&](std::string_view name, auto& target, const auto& source)
                                 {
                                     if (std::ranges::find(excluded, name) != excluded.end()) return;
                                     target = source;
                                     ++count;
                                 });
    return count;
}

/// Writes a record's members into the log.
void Encode(const auto& record) { Log::Info(StringSerialize::Serialize(record)); }

/// So many different items, never the first one.
template <class T>
std::vector<T> RandomListFromBigList(std::vector<T> list, int32_t count)
{
    std::vector<T> taken;
    for (; count > 0 && list.size() > 1; --count)
    {
        std::swap(list[collections_detail::Draw(1, list.size())], list.back());
        taken.push_back(std::move(list.back()));
        list.pop_back();
    }
    return taken;
}
} // namespace GTTools

namespace ZCommonFunction
{
/// The values of a map, in its order.
template <class Map>
auto ToMyList(const Map& map)
{
    std::vector<std::remove_cvref_t<decltype(map.begin()->second)>> values;
    for (const auto& [key, value] : map) values.push_back(value);
    return values;
}

/// Swaps each item with one that is drawn from all but the last.
template <class T>
void ListRandom(std::vector<T>& list)
{
    for (size_t i = 0; i < list.size(); ++i) std::swap(list[i], list[collections_detail::Draw(0, list.size() - 1)]);
}

/// A copy in which each item has been put in at a drawn place.
template <class T>
std::vector<T> RandomSort(const std::vector<T>& list)
{
    std::vector<T> mixed;
    for (const T& item : list)
        mixed.insert(mixed.begin() + static_cast<std::ptrdiff_t>(collections_detail::Draw(0, mixed.size() + 1)), item);
    return mixed;
}

/// A shuffled copy.
template <class T>
std::vector<T> RandomSortList(std::vector<T> list)
{
    return ZEngineManager::RandomSortList(std::move(list));
}

/// Fills what is unset in `to`: whole numbers that are -1, empty texts and lists, pointers to nothing.
template <class T>
void CopyObject(const T& from, T& to)
{
    collections_detail::EachPair(to, from,
                                 []<class Member>(std::string_view, Member& target, const Member& source)
                                 {
                                     bool isUnset = false;
                                     if constexpr (std::is_same_v<Member, int32_t> || std::is_same_v<Member, int64_t>)
                                         isUnset = target == -1;
                                     else if constexpr (requires { target.empty(); })
                                         isUnset = target.empty();
                                     else if constexpr (requires { target == nullptr; })
                                         isUnset = target == nullptr;
                                     if (isUnset) target = source;
                                 });
}

/// A copy of a record that shares nothing with it, not even what its pointers lead to.
template <class T>
T CopyData(const T& record)
{
    T copy{};
    BytesSerialize::Unpack(BytesSerialize::Serialize(record), &copy, TypeOf<T>());
    return copy;
}

void SetSameTypePro(auto& to, const auto& from) { GTTools::Copy(to, from); }

/// Reads a table's cell, in which "|" stands between the items of a list. Nothing is enciphered.
template <class T>
T EncryptObject(std::string_view cell)
{
    std::string text;
    for (const char c : cell) text += c == '|' ? "},{" : std::string(1, c);
    if (cell.find('|') != cell.npos) text = "{" + text + "}";
    return StringSerialize::Deserialize<T>("{" + text + "}");
}
} // namespace ZCommonFunction
