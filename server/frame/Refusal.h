#pragma once

#include "net/ErrorCode.h"

#include <iterator>
#include <stdexcept>
#include <string>

/// Saying no. It ends the answer wherever it stands: all that was changed is put back, nothing is pushed, and the
/// player reads the text, which is a key of lang.csv.
namespace Server
{
struct Refusal : std::runtime_error
{
    explicit Refusal(const std::string& text, int32_t error = ErrorCode::ERR_MyErrorCode)
        : std::runtime_error(text), error(error)
    {
    }
    int32_t error;
};

/// Thrown by what takes long when its turn isn't there yet: the request is answered from its beginning again, once
/// others have had theirs.
struct Postponed
{
};

/// For what the game's own windows never ask.
inline constexpr const char* kBadRequest = "请求无效";

[[noreturn]] inline void Refuse(const std::string& text = kBadRequest) { throw Refusal(text); }

inline void Require(bool condition, const char* text = kBadRequest)
{
    if (!condition) Refuse(text);
}

/// What was looked for; refuses when there is none.
template <class T>
T& Need(T* found, const char* text = kBadRequest)
{
    Require(found != nullptr, text);
    return *found;
}

/// Who was looked for, or none. It is a pointer that refuses, as Need does, where it is used without a question.
template <class T>
class Found
{
public:
    Found(T* found) : found(found) {}
    operator T*() const { return found; }
    T& operator*() const { return Need(found); }
    T* operator->() const { return &Need(found); }

private:
    T* found;
};
template <class T>
T& Need(Found<T> found, const char* text = kBadRequest)
{
    return Need(static_cast<T*>(found), text);
}

/// RowOf<Soldier_DrillAsset>(request.id)
template <class Table>
const typename Table::Row& RowOf(int32_t id)
{
    return Need(Table::Instance().Find(id));
}

/// The first with the value in that member, or none: Need(FindIn(heroes, &HeroData::id, request.heroId)).
template <class List, class Member, class Value>
auto FindIn(List& list, Member member, const Value& value) -> decltype(&*std::begin(list))
{
    for (auto& each : list)
        if (each.*member == value) return &each;
    return nullptr;
}

/// What a map has under that key; without it a new one: 0, or an empty text.
template <class Map, class Key>
typename Map::mapped_type ValueIn(const Map& map, const Key& key)
{
    const auto found = map.find(key);
    return found == map.end() ? typename Map::mapped_type() : found->second;
}
} // namespace Server
