/*
 * Describes message structs to the codec at compile time. FIELD takes a member's type and offset,
 * and FieldOf works out its kind through KindOf, its wire tag and, for members that hold records,
 * the Holder functions that reach them through a void pointer. TypeOf gathers the fields into a
 * MessageType that can also construct and destroy the struct. For records made only of integers
 * and bools, AddNumberCodec adds a writer and a reader unrolled from the same list.
 */
#pragma once

// What the generated field lists are made of.

#include "protocol/Message.h"
#include "protocol/Wire.h"

#include <algorithm>
#include <cstddef>
#include <new>
#include <optional>
#include <vector>

template <class T>
struct Holder;

template <class T>
struct Holder<std::optional<T>>
{
    using Record = T;
    // An empty optional gives null and 0, a filled one its record's address and 1, so it reads
    // like a list of at most one record.
    static std::pair<void*, size_t> Items(void* member)
    {
        auto& record = *static_cast<std::optional<T>*>(member);
        return {record ? &*record : nullptr, record.has_value()};
    }
    // A count above 0 leaves exactly one record, and one already there keeps its contents; 0
    // destroys it and returns null.
    static void* Resize(void* member, size_t count)
    {
        auto& record = *static_cast<std::optional<T>*>(member);
        if (count == 0) record.reset();
        if (count > 0 && !record) record.emplace();
        return record ? &*record : nullptr;
    }
};

template <class T>
struct Holder<std::vector<T>>
{
    using Record = T;
    static std::pair<void*, size_t> Items(void* member)
    {
        auto& records = *static_cast<std::vector<T>*>(member);
        return {records.data(), records.size()};
    }
    // Records within the new count keep their contents, but growing may move them, so addresses
    // taken earlier no longer hold.
    static void* Resize(void* member, size_t count)
    {
        auto& records = *static_cast<std::vector<T>*>(member);
        records.resize(count);
        return records.data();
    }
};

template <class Member>
inline constexpr RecordHolder kHolder{Holder<Member>::Record::Type, Holder<Member>::Items, Holder<Member>::Resize};

/// The kinds of members that hold no records, in the order of MessageField::Kind.
using PlainMembers = std::tuple<int32_t, int64_t, uint32_t, bool, float, std::string, std::vector<int32_t>,
                                std::vector<int64_t>, std::vector<std::string>>;

template <class T>
constexpr bool kIsOptional = false;
template <class T>
constexpr bool kIsOptional<std::optional<T>> = true;

// Looks the type up in PlainMembers and returns its position as the kind: std::string stands at
// index 5, so the tuple and the enum must change together. A type that is not found counts as a
// record if optional, else as a list of records.
template <class Member, size_t i = 0>
constexpr MessageField::Kind KindOf()
{
    if constexpr (i == std::tuple_size_v<PlainMembers>)
        return kIsOptional<Member> ? MessageField::Record : MessageField::RecordList;
    else if constexpr (std::is_same_v<Member, std::tuple_element_t<i, PlainMembers>>)
        return static_cast<MessageField::Kind>(i);
    else
        return KindOf<Member, i + 1>();
}

template <class Member>
constexpr MessageField FieldOf(size_t offset, const char* name, int number, bool masked)
{
    constexpr MessageField::Kind kind = KindOf<Member>();
    const int wireType = kind <= MessageField::Bool ? 0 : kind == MessageField::Float ? 5 : 2;
    // Field 15 as a string gives 15 * 8 + 2 = 122, which fits in one byte.
    const int tag = number * 8 + wireType;
    MessageField field{name, nullptr, static_cast<uint32_t>(offset), static_cast<uint16_t>(tag), kind, masked};
    // From 128 on the tag takes two bytes of seven bits each, the first in the low byte: field 16
    // as int32_t gives 128, stored as 0x180 and sent as 0x80 0x01.
    if (tag >= 0x80) field.tag = static_cast<uint16_t>((tag & 0x7f) | 0x80 | (tag >> 7) << 8);
    // This has to be decided at compile time, since Holder is not defined for plain members and
    // kHolder<int32_t> would not compile.
    if constexpr (kind >= MessageField::Record) field.holder = &kHolder<Member>;
    return field;
}

#define FIELD(TYPE, MEMBER, ...) FieldOf<decltype(TYPE::MEMBER)>(offsetof(TYPE, MEMBER), __VA_ARGS__)
#define LAST_FIELD                                                                                                     \
    MessageField { nullptr, nullptr, 0, 0, MessageField::End, false }

template <const MessageField& kField>
[[gnu::always_inline]] inline auto& NumberIn(auto* record)
{
    return kField.template In<std::tuple_element_t<kField.kind, PlainMembers>>(record);
}

/// Makes straight code of a list of numbers.
template <const auto& kFields, size_t... i>
constexpr void AddNumberCodec(MessageType& type, std::index_sequence<i...>)
{
    // Runs through the fields in list order, each starting where the last one ended. Nothing
    // checks the room at `at`: a field can take 12 bytes, two of tag and ten of number.
    type.write = [](const void* record, uint8_t* at)
    {
        ((at = Wire::PutNumber(at, kFields[i].tag, NumberIn<kFields[i]>(record))), ...);
        return at;
    };
    // Expects the fields in list order and sets those that do not come to 0, so old values never
    // remain. At an unknown or misplaced tag no later field matches, and the returned position
    // stays before it.
    type.read = [](void* record, const uint8_t* at, const uint8_t* end)
    {
        const auto read = [&](uint16_t tag, auto& number) __attribute__((always_inline))
        {
            number =
                static_cast<std::decay_t<decltype(number)>>(Wire::Comes(tag, at, end) ? Wire::TakeNumber(at, tag) : 0);
        };
        (read(kFields[i].tag, NumberIn<kFields[i]>(record)), ...);
        return at;
    };
}

template <class T, MessageKind kind, const auto& kFields>
constexpr MessageType TypeOf(std::string_view name, uint16_t opcode, const MessageType* reply)
{
    constexpr std::span fields = std::span(kFields).first(std::size(kFields) - 1); // without the end mark
    MessageType type{name,
                     opcode,
                     kind,
                     reply,
                     fields,
                     sizeof(T),
                     [](void* memory) { new (memory) T; },
                     [](void* message) { static_cast<T*>(message)->~T(); },
                     nullptr,
                     nullptr};
    // This also holds for a record without fields, whose codec then moves nothing. Types that fail
    // the test below keep null for write and read.
    constexpr bool isNumbers =
        std::ranges::all_of(fields, [](auto& field) { return field.kind <= MessageField::Bool; });
    if constexpr (isNumbers && kind == MessageKind::Record)
        AddNumberCodec<kFields>(type, std::make_index_sequence<fields.size()>());
    return type;
}
