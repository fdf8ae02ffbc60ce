#pragma once

#include "engine/OrderedMap.h"
#include "engine/packs/Members.h"

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

/// What a value consists of, known while the program runs. The packs walk every value by it, so that a class costs
/// them no code of its own: TypeOf<T>() is all that is made for it.
struct TypeInfo
{
    enum class Kind : uint8_t
    {
        Int, // int32_t and enumerations
        Bool,
        Byte, // uint8_t
        Float,
        Long, // int64_t; up to here a value is packed as it stands in memory
        Text,
        List,      // std::vector
        Map,       // OrderedMap
        Reference, // std::shared_ptr to an object; none is packed as a new one
        Object     // its MEMBERS; of any other type nothing is packed
    };
    struct Member
    {
        std::string_view name;
        size_t offset;
        const TypeInfo* type;
        // From this member on, so many stand side by side in memory just as in a binary pack.
        size_t plainMembers = 0;
        size_t plainBytes = 0;
    };
    struct Items
    {
        const char* first;
        size_t count;
    };
    using VisitEntry = std::function<void(const void* key, const void* value)>;
    using FillPart = std::function<void(void* part)>;

    bool IsPlain() const { return kind <= Kind::Long; }

    Kind kind;
    size_t size;                       // in memory
    const TypeInfo* key = nullptr;     // of a map
    const TypeInfo* element = nullptr; // of a list, a map or a reference

    /// Of an object, in the order of its file format; null when the type has no MEMBERS.
    const std::vector<Member>& (*members)() = nullptr;

    /// The elements of a list, or the object of a reference (a new one, with the count 0, for none). Of a map only the
    /// count.
    Items (*items)(const void* value) = nullptr;
    /// Puts `count` new elements into a list, or one new object into a reference; gives the first. Empties a value
    /// without MEMBERS.
    char* (*renew)(void* value, size_t count) = nullptr;

    void (*eachEntry)(const void* map, const VisitEntry& visit) = nullptr;
    /// Replaces the map's entries. Throws when a key comes twice.
    void (*fillMap)(void* map, size_t count, const FillPart& fillKey, const FillPart& fillValue) = nullptr;
};

template <class T>
constexpr const TypeInfo& TypeOf();

namespace type_detail
{
[[noreturn]] void RefuseSecondKey();

/// Notes where the members of an object stand.
class MemberList
{
public:
    using Walk = void (*)(MemberList& list);
    static std::vector<TypeInfo::Member> Of(Walk walk);

    template <class T>
    void operator()(std::string_view name, const T& member)
    {
        Add(name, &member, TypeOf<T>());
    }
    uintptr_t start = 0; // where the object stands

private:
    void Add(std::string_view name, const void* member, const TypeInfo& type);
    std::vector<TypeInfo::Member> found;
};

template <class T>
void WalkMembers(MemberList& list)
{
    T sample{};
    list.start = reinterpret_cast<uintptr_t>(&sample);
    T::EachMember(sample, list);
}

template <class T>
const std::vector<TypeInfo::Member>& MembersOf()
{
    static const std::vector<TypeInfo::Member> members = MemberList::Of(&WalkMembers<T>);
    return members;
}

template <class T>
constexpr TypeInfo::Kind KindOf()
{
    using Kind = TypeInfo::Kind;
    constexpr bool isSigned = std::is_integral_v<T> && std::is_signed_v<T>;
    static_assert(!std::is_enum_v<T> || sizeof(T) == 4, "an enumeration is packed as its int32_t");
    if (std::is_same_v<T, bool>) return Kind::Bool;
    if (std::is_same_v<T, uint8_t>) return Kind::Byte;
    if (std::is_same_v<T, float>) return Kind::Float;
    if (std::is_same_v<T, std::string>) return Kind::Text;
    if (std::is_enum_v<T> || (isSigned && sizeof(T) == 4)) return Kind::Int;
    if (isSigned && sizeof(T) == 8) return Kind::Long;
    return Kind::Object;
}

template <class T>
struct Describe
{
    static constexpr TypeInfo Make()
    {
        TypeInfo info{KindOf<T>(), sizeof(T)};
        if constexpr (HasMembers<T>)
            info.members = &MembersOf<T>;
        else if constexpr (KindOf<T>() == TypeInfo::Kind::Object)
            info.renew = &Clear;
        return info;
    }
    static char* Clear(void* value, size_t)
    {
        *static_cast<T*>(value) = T();
        return nullptr;
    }
};

template <class T>
struct Describe<std::vector<T>>
{
    static_assert(!std::is_same_v<T, bool>, "the elements of a std::vector<bool> have no address");
    using List = std::vector<T>;

    static TypeInfo::Items Elements(const void* value)
    {
        const List& list = *static_cast<const List*>(value);
        return {reinterpret_cast<const char*>(list.data()), list.size()};
    }
    static char* Renew(void* value, size_t count)
    {
        List& list = *static_cast<List*>(value);
        list.clear();
        list.resize(count);
        return reinterpret_cast<char*>(list.data());
    }
    static constexpr TypeInfo Make()
    {
        return {.kind = TypeInfo::Kind::List,
                .size = sizeof(List),
                .element = &TypeOf<T>(),
                .items = &Elements,
                .renew = &Renew};
    }
};

template <class T>
struct Describe<std::shared_ptr<T>>
{
    static TypeInfo::Items Object(const void* value)
    {
        static const T fresh{};
        const T* object = static_cast<const std::shared_ptr<T>*>(value)->get();
        return {reinterpret_cast<const char*>(object ? object : &fresh), object ? 1u : 0u};
    }
    static char* Renew(void* value, size_t)
    {
        auto& reference = *static_cast<std::shared_ptr<T>*>(value);
        reference = std::make_shared<T>();
        return reinterpret_cast<char*>(reference.get());
    }
    static constexpr TypeInfo Make()
    {
        return {.kind = TypeInfo::Kind::Reference,
                .size = sizeof(std::shared_ptr<T>),
                .element = &TypeOf<T>(),
                .items = &Object,
                .renew = &Renew};
    }
};

template <class K, class V>
struct Describe<OrderedMap<K, V>>
{
    using Map = OrderedMap<K, V>;

    static TypeInfo::Items Entries(const void* value) { return {nullptr, static_cast<const Map*>(value)->size()}; }
    static void Each(const void* map, const TypeInfo::VisitEntry& visit)
    {
        for (const auto& [key, value] : *static_cast<const Map*>(map)) visit(&key, &value);
    }
    static void Fill(void* value, size_t count, const TypeInfo::FillPart& fillKey, const TypeInfo::FillPart& fillValue)
    {
        Map& map = *static_cast<Map*>(value);
        map.clear();
        map.reserve(count);
        for (size_t i = 0; i < count; ++i)
        {
            K key{};
            fillKey(&key);
            const auto [entry, added] = map.try_emplace(key);
            if (!added) RefuseSecondKey();
            fillValue(&entry->second);
        }
    }
    static constexpr TypeInfo Make()
    {
        return {.kind = TypeInfo::Kind::Map,
                .size = sizeof(Map),
                .key = &TypeOf<K>(),
                .element = &TypeOf<V>(),
                .items = &Entries,
                .eachEntry = &Each,
                .fillMap = &Fill};
    }
};

template <class T>
inline constexpr TypeInfo info = Describe<T>::Make();
} // namespace type_detail

template <class T>
constexpr const TypeInfo& TypeOf()
{
    return type_detail::info<T>;
}
