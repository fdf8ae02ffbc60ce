#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

/// The interface that a message implements; a record travels only inside messages.
enum class MessageKind : uint8_t
{
    Record,
    IMessage,
    IRequest,
    IResponse,
    IActorMessage,
    IActorRequest,
    IActorResponse,
    IActorLocationMessage,
    IActorLocationRequest,
    IActorLocationResponse,
};

struct MessageType;

/// How a message holds its records: an optional one, or a list of them.
struct RecordHolder
{
    const MessageType& type;
    /// The first record and how many there are.
    std::pair<void*, size_t> (*items)(void* member);
    /// Makes them `count`, keeping the first ones, and returns the first.
    void* (*resize)(void* member, size_t count);
};

struct MessageField
{
    enum Kind : uint8_t
    {
        Int32,
        Int64,
        UInt32,
        Bool,
        Float,
        Text,
        Int32List,
        Int64List,
        TextList,
        Record,
        RecordList,
        End, // stands behind the last field
    };

    const char* name;
    const RecordHolder* holder; // of records
    uint32_t offset;            // in the struct
    uint16_t tag;               // the one or two bytes before each value, the first one in the low byte
    Kind kind;
    bool masked; // never written to a log

    int Number() const { return tag < 0x80 ? tag >> 3 : (tag >> 8) << 4 | (tag >> 3 & 15); }

    template <class T>
    T& In(void* message) const
    {
        return *reinterpret_cast<T*>(static_cast<char*>(message) + offset);
    }
    template <class T>
    const T& In(const void* message) const
    {
        return *reinterpret_cast<const T*>(static_cast<const char*>(message) + offset);
    }
};

/// What code that treats all messages alike knows of one. Each message struct has its own as `Type`.
struct MessageType
{
    std::string_view name;
    uint16_t opcode;
    MessageKind kind;
    const MessageType* reply;             // that answers this request
    std::span<const MessageField> fields; // by rising number
    size_t size;
    void (*create)(void* memory);
    void (*destroy)(void* message);
    /// The codec of a record of nothing but numbers, which may come by the thousand; none for others.
    uint8_t* (*write)(const void* record, uint8_t* at);
    const uint8_t* (*read)(void* record, const uint8_t* at, const uint8_t* end);

    bool IsRequest() const;
    bool IsResponse() const;
    /// The field with this name or number, or none.
    const MessageField* Find(std::string_view field) const;
    const MessageField* Find(int number) const;
};

/// None when there is no such message.
const MessageType* FindMessageType(uint16_t opcode);
const MessageType* FindMessageType(std::string_view name);
/// All messages and records, by rising opcode.
std::span<const MessageType* const> AllMessageTypes();

template <class T>
concept IsMessage = std::is_same_v<decltype(T::Type), const MessageType>;

/// Any message, lent for a call.
struct MessageRef
{
    const MessageType& type;
    const void* data;

    MessageRef(const MessageType& type, const void* data) : type(type), data(data) {}
    template <IsMessage T>
    MessageRef(const T& message) : type(T::Type), data(&message)
    {
    }
};

/// The records of a field: none or one when it holds a single record.
class RecordsOf
{
public:
    RecordsOf(const MessageField& field, const void* message)
        : holder(*field.holder), member(const_cast<char*>(&field.In<char>(message)))
    {
        Look();
    }

    size_t size() const { return count; }
    MessageRef operator[](size_t i) const { return {holder.type, Data(i)}; }
    const MessageType& Type() const { return holder.type; }

    /// Only for records of a message that may be changed.
    void* Data(size_t i) const { return static_cast<char*>(first) + i * holder.type.size; }
    void clear() { resize(0); }
    void resize(size_t count)
    {
        holder.resize(member, count);
        Look();
    }

private:
    void Look() { std::tie(first, count) = holder.items(member); }

    const RecordHolder& holder;
    void* member;
    void* first = nullptr;
    size_t count = 0;
};

/// Calls `visit` with the value of the field: a number, a bool, a text, a list of numbers or texts, or a RecordsOf.
template <class Message, class Visit>
void VisitField(const MessageField& field, Message* message, Visit&& visit)
{
    switch (field.kind)
    {
    case MessageField::Int32:
        return visit(field.In<int32_t>(message));
    case MessageField::Int64:
        return visit(field.In<int64_t>(message));
    case MessageField::UInt32:
        return visit(field.In<uint32_t>(message));
    case MessageField::Bool:
        return visit(field.In<bool>(message));
    case MessageField::Float:
        return visit(field.In<float>(message));
    case MessageField::Text:
        return visit(field.In<std::string>(message));
    case MessageField::Int32List:
        return visit(field.In<std::vector<int32_t>>(message));
    case MessageField::Int64List:
        return visit(field.In<std::vector<int64_t>>(message));
    case MessageField::TextList:
        return visit(field.In<std::vector<std::string>>(message));
    case MessageField::Record:
    case MessageField::RecordList:
    case MessageField::End:
    {
        RecordsOf records(field, message);
        return visit(records);
    }
    }
}

/// Any message, kept as long as somebody holds it.
class SharedMessage
{
public:
    SharedMessage() = default;
    /// A new one with every field at its default.
    explicit SharedMessage(const MessageType& type);
    template <IsMessage T>
    SharedMessage(std::shared_ptr<T> message) : type(&T::Type), data(std::move(message))
    {
    }

    explicit operator bool() const { return data != nullptr; }
    const MessageType& Type() const { return *type; }
    void* Data() const { return data.get(); }
    bool IsShared() const { return data.use_count() > 1; }
    operator MessageRef() const { return {*type, data.get()}; }

    /// The message as a T, or none when it is another.
    template <IsMessage T>
    std::shared_ptr<const T> As() const
    {
        return type == &T::Type ? std::static_pointer_cast<const T>(data) : nullptr;
    }

    /// The same; throws when it is another.
    template <IsMessage T>
    std::shared_ptr<const T> Get() const
    {
        if (type != &T::Type) throw std::invalid_argument("the message is no " + std::string(T::Type.name));
        return std::static_pointer_cast<const T>(data);
    }

private:
    const MessageType* type = nullptr;
    std::shared_ptr<void> data;
};
