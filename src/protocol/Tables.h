#pragma once

// What the generated field lists are made of.

#include "protocol/Message.h"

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
    static std::pair<void*, size_t> Items(void* member)
    {
        auto& record = *static_cast<std::optional<T>*>(member);
        return {record ? &*record : nullptr, record.has_value()};
    }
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
    static void* Resize(void* member, size_t count)
    {
        auto& records = *static_cast<std::vector<T>*>(member);
        records.resize(count);
        return records.data();
    }
};

template <class Member>
inline constexpr RecordHolder kHolder{Holder<Member>::Record::Type, Holder<Member>::Items, Holder<Member>::Resize};

constexpr uint16_t TagOf(int number, MessageField::Kind kind)
{
    const bool varint = kind <= MessageField::Bool;
    const int tag = number * 8 + (varint ? 0 : kind == MessageField::Float ? 5 : 2);
    return static_cast<uint16_t>(tag < 0x80 ? tag : (tag & 0x7f) | 0x80 | (tag >> 7) << 8);
}

#define FIELD(TYPE, MEMBER, NAME, NUMBER, KIND, MASKED, HOLDER)                                                        \
    {                                                                                                                  \
        NAME, HOLDER, offsetof(TYPE, MEMBER), TagOf(NUMBER, MessageField::KIND), MessageField::KIND, MASKED            \
    }

#define LAST_FIELD                                                                                                     \
    {                                                                                                                  \
        nullptr, nullptr, 0, 0, MessageField::End, false                                                               \
    }

template <class T>
constexpr MessageType TypeOf(std::string_view name, uint16_t opcode, MessageKind kind, const MessageType* reply,
                             std::span<const MessageField> fields)
{
    return {name,
            opcode,
            kind,
            reply,
            fields.first(fields.size() - 1), // without the end mark
            sizeof(T),
            [](void* memory) { new (memory) T; },
            [](void* message) { static_cast<T*>(message)->~T(); }};
}
