#pragma once

#include "engine/packs/Members.h"
#include "engine/TypeName.h"
#include "protocol/Message.h"

#include <algorithm>
#include <nlohmann/json_fwd.hpp>
#include <optional>

namespace Server
{
/// A place in a record's JSON, which is being written or read. Reading throws when the JSON holds something else.
class Place
{
public:
    Place(nlohmann::json& json, bool isRead) : isRead(isRead), json(json) {}

    void Value(bool& value);
    void Value(int32_t& value);
    void Value(uint32_t& value);
    void Value(int64_t& value);
    void Value(float& value);
    void Value(double& value);
    void Value(std::string& value);
    void Message(const MessageType& type, void* message);

    /// Whether there is a value, the length of a list, the keys of an object: they write what they are given, or read.
    bool Presence(bool isThere);
    size_t Length(size_t length);
    std::vector<std::string> Keys();

    Place At(size_t index);
    /// None when it is to be read and isn't there.
    std::optional<Place> Member(std::string_view name);

    const bool isRead;

private:
    nlohmann::json& json;
};

/// Writes or reads numbers, texts, enumerations, messages, classes with MEMBERS (which may extend a message), and a
/// std::vector, std::map or std::optional of these. A member that the JSON lacks keeps its value.
template <class T>
void Transfer(Place place, T& value)
{
    if constexpr (IsMessage<T> || HasMembers<T>)
    {
        place.Keys();
        if constexpr (IsMessage<T>) place.Message(T::Type, &value);
        if constexpr (HasMembers<T>)
            EachMember(value,
                       [&](std::string_view name, auto& member)
                       {
                           if (const auto at = place.Member(name)) Transfer(*at, member);
                       });
    }
    else if constexpr (std::is_enum_v<T>)
    {
        auto number = static_cast<int32_t>(value);
        place.Value(number);
        value = static_cast<T>(number);
    }
    else if constexpr (requires { place.Value(value); })
        place.Value(value);
    else if constexpr (requires { typename T::mapped_type; })
    {
        constexpr bool byText = std::is_same_v<typename T::key_type, std::string>;
        if (place.isRead) value.clear();
        for (const std::string& key : place.Keys())
            if constexpr (byText)
                value[key];
            else
                value[static_cast<typename T::key_type>(std::stoll(key))];
        for (auto& [key, entry] : value)
            if constexpr (byText)
                Transfer(place.Member(key).value(), entry);
            else
                Transfer(place.Member(std::to_string(static_cast<int64_t>(key))).value(), entry);
    }
    else if constexpr (requires { value.has_value(); })
    {
        if (!place.Presence(value.has_value())) return value.reset();
        Transfer(place, value ? *value : value.emplace());
    }
    else
    {
        static_assert(requires { value.resize(0); }, "a class that is saved needs its MEMBERS line");
        value.resize(place.Length(value.size()));
        for (size_t i = 0; i < value.size(); ++i) Transfer(place.At(i), value[i]);
    }
}

/// Whether two records hold the same: much sooner known than their texts are written.
template <class T>
bool IsSame(const T& one, const T& other)
{
    if constexpr (IsMessage<T> || HasMembers<T>)
    {
        bool isSame = true;
        if constexpr (IsMessage<T>)
            isSame = one == other; // as messages, without the members of a class that extends it
        if constexpr (HasMembers<T>)
            EachMember(one,
                       [&]<class Member>(std::string_view, const Member& member)
                       {
                           const auto place =
                               reinterpret_cast<const char*>(&member) - reinterpret_cast<const char*>(&one);
                           const char* const twin = reinterpret_cast<const char*>(&other) + place;
                           isSame = isSame && IsSame(member, *reinterpret_cast<const Member*>(twin));
                       });
        return isSame;
    }
    else if constexpr (requires { typename T::mapped_type; })
        return std::ranges::equal(one, other, [](const auto& a, const auto& b)
                                  { return a.first == b.first && IsSame(a.second, b.second); });
    else if constexpr (requires { one.has_value(); })
        return one.has_value() == other.has_value() && (!one || IsSame(*one, *other));
    else if constexpr (std::is_scalar_v<T> || std::is_same_v<T, std::string>)
        return one == other;
    else
        return std::ranges::equal(one, other, [](const auto& a, const auto& b) { return IsSame(a, b); });
}

/// What the frame knows of a class that it saves.
struct RecordType
{
    std::string_view name;                             // without namespaces; it names the file
    std::shared_ptr<void> (*copy)(const void* record); ///< of none: a new one
    void (*assign)(void* record, const void* from);
    bool (*isSame)(const void* record, const void* other);
    void (*transfer)(Place place, void* record);

    std::string Write(const void* record) const;
    /// Throws when the text is no such record.
    std::shared_ptr<void> Read(const std::string& text) const;
};

template <class T>
inline constexpr RecordType recordType{
    TypeName<T>(),
    [](const void* record) { return std::shared_ptr<void>(record ? new T(*static_cast<const T*>(record)) : new T()); },
    [](void* record, const void* from) { *static_cast<T*>(record) = *static_cast<const T*>(from); },
    [](const void* record, const void* other)
    { return IsSame(*static_cast<const T*>(record), *static_cast<const T*>(other)); },
    [](Place place, void* record) { Transfer(place, *static_cast<T*>(record)); }};
} // namespace Server
