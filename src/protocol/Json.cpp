/*
 * Converts messages to JSON objects and back by way of the field table, with records as nested
 * objects. ToJson leaves out masked and default fields, while Fill, which does the work for
 * FromJson, accepts every name in the table, masked or not.
 */
#include "protocol/Json.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

using nlohmann::json;

json ToJson(MessageRef message)
{
    // Made an object at once, so that a message with nothing to show gives {} and not null.
    json object = json::object();
    for (const MessageField& field : message.type.fields)
    {
        if (field.masked) continue;
        VisitField(field, message.data,
                   [&](const auto& value)
                   {
                       using Value = std::decay_t<decltype(value)>;
                       if constexpr (!std::is_same_v<Value, RecordsOf>)
                       {
                           // Zero, false, an empty text and an empty list all equal Value() and
                           // are left out.
                           if (value != Value()) object[field.name] = value;
                       }
                       else if (value.size() > 0)
                       {
                           // The first push_back turns the new null member into an array. For a
                           // single record that array is then replaced by its only element, copied
                           // out first because the assignment destroys the array.
                           json& member = object[field.name];
                           for (size_t i = 0; i < value.size(); ++i) member.push_back(ToJson(value[i]));
                           if (field.kind == MessageField::Record) member = json(member[0]);
                       }
                   });
    }
    return object;
}

// Sets only the fields that are named and leaves the others as they are, so the message must
// already be constructed. Throws if `object` is not a JSON object.
static void Fill(const MessageType& type, void* message, const json& object)
{
    for (const auto& [name, member] : object.get_ref<const json::object_t&>())
    {
        const MessageField* field = type.Find(name);
        if (!field) throw std::invalid_argument(std::string(type.name) + " has no field " + name);
        VisitField(*field, message,
                   [&](auto& value)
                   {
                       using Value = std::decay_t<decltype(value)>;
                       if constexpr (!std::is_same_v<Value, RecordsOf>)
                           value = member.get<Value>();
                       else if (field->kind == MessageField::Record)
                       {
                           // Creates the record if there is none yet, so that Data(0) has
                           // something to point to.
                           value.resize(1);
                           Fill(value.Type(), value.Data(0), member);
                       }
                       else
                       {
                           // Throws if the member is no array. The size is set before the loop
                           // because resizing may move the records.
                           value.resize(member.get_ref<const json::array_t&>().size());
                           for (size_t i = 0; i < value.size(); ++i) Fill(value.Type(), value.Data(i), member[i]);
                       }
                   });
    }
}

SharedMessage FromJson(const MessageType& type, const json& fields)
{
    SharedMessage message(type);
    // If this throws, `message` frees what was filled so far.
    Fill(type, message.Data(), fields);
    return message;
}
