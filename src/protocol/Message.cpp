/*
 * Looks up message types and their fields, sorts types into requests and responses, and creates
 * messages whose type is known only at run time. Lookups by number or opcode are binary searches
 * and need the tables in rising order; those by name go through them one by one.
 */
#include "protocol/Message.h"

#include <algorithm>
#include <new>

bool MessageType::IsRequest() const
{
    return kind == MessageKind::IRequest || kind == MessageKind::IActorRequest ||
           kind == MessageKind::IActorLocationRequest;
}

bool MessageType::IsResponse() const
{
    return kind == MessageKind::IResponse || kind == MessageKind::IActorResponse ||
           kind == MessageKind::IActorLocationResponse;
}

const MessageField* MessageType::Find(std::string_view field) const
{
    const auto found = std::ranges::find_if(fields, [&](const MessageField& f) { return f.name == field; });
    return found == fields.end() ? nullptr : &*found;
}

const MessageField* MessageType::Find(int number) const
{
    const auto found = std::ranges::lower_bound(fields, number, {}, &MessageField::Number);
    // The search stops at the first number that is not smaller: asked for 2 among 1 and 3 it finds
    // 3, so equality must be tested.
    return found == fields.end() || found->Number() != number ? nullptr : &*found;
}

const MessageType* FindMessageType(uint16_t opcode)
{
    const auto types = AllMessageTypes();
    const auto found = std::ranges::lower_bound(types, opcode, {}, &MessageType::opcode);
    return found == types.end() || (*found)->opcode != opcode ? nullptr : *found;
}

const MessageType* FindMessageType(std::string_view name)
{
    const auto types = AllMessageTypes();
    const auto found = std::ranges::find(types, name, &MessageType::name);
    return found == types.end() ? nullptr : *found;
}

SharedMessage::SharedMessage(const MessageType& type) : type(&type)
{
    // Raw memory comes first, then `create` builds the message in it; the deleter undoes both in
    // reverse order. It holds `type` by reference, so the MessageType must outlive every message
    // made from it.
    void* memory = ::operator new(type.size);
    type.create(memory);
    data = std::shared_ptr<void>(memory,
                                 [&type](void* message)
                                 {
                                     type.destroy(message);
                                     ::operator delete(message);
                                 });
}
