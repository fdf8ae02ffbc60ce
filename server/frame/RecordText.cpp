/*
 * Carries records to JSON text and back with one walk for both directions: `isRead` decides
 * whether a value goes into the JSON or comes out of it. Write and Read start at the root,
 * Transfer descends by Member and At, and the Value overloads handle the leaves.
 */
#include "server/frame/RecordText.h"

#include "protocol/Codec.h"
#include "protocol/Json.h"

#include <nlohmann/json.hpp>

namespace Server
{
namespace
{
using Json = nlohmann::json;

template <class T>
void Plain(Json& json, bool isRead, T& value)
{
    if (isRead)
        json.get_to(value);
    else
        json = value;
}
} // namespace

void Place::Value(bool& value) { Plain(json, isRead, value); }
void Place::Value(int32_t& value) { Plain(json, isRead, value); }
void Place::Value(uint32_t& value) { Plain(json, isRead, value); }
void Place::Value(int64_t& value) { Plain(json, isRead, value); }
void Place::Value(float& value) { Plain(json, isRead, value); }
void Place::Value(double& value) { Plain(json, isRead, value); }
void Place::Value(std::string& value) { Plain(json, isRead, value); }

void Place::Message(const MessageType& type, void* message)
{
    if (!isRead) return json.update(ToJson({type, message}));
    Json fields = Json::object(); // the others are members of a class that extends the message
    for (const MessageField& field : type.fields)
        if (json.contains(field.name)) fields[field.name] = json[field.name];
    // Goes through the packed form, since Decode can fill an object of which only the MessageType
    // is known.
    std::vector<uint8_t> bytes;
    Encode(FromJson(type, fields), bytes);
    Decode(bytes, type, message);
}

bool Place::Presence(bool isThere) { return isRead ? !json.is_null() : isThere; }

size_t Place::Length(size_t length)
{
    // The entries are null until At hands them out to be filled.
    if (!isRead) json = Json::array_t(length);
    return json.get_ref<const Json::array_t&>().size();
}

std::vector<std::string> Place::Keys()
{
    if (!isRead) json = Json::object();
    std::vector<std::string> keys;
    for (const auto& [key, value] : json.get_ref<const Json::object_t&>()) keys.push_back(key);
    return keys;
}

Place Place::At(size_t index) { return {json.at(index), isRead}; }

std::optional<Place> Place::Member(std::string_view name)
{
    const std::string key(name);
    // Without this check json[key] would add a null member, and reading that would throw.
    if (isRead && !json.contains(key)) return std::nullopt;
    return Place(json[key], isRead);
}

std::string RecordType::Write(const void* record) const
{
    Json json;
    // The cast relies on Transfer leaving the values as they are when it writes.
    transfer({json, false}, const_cast<void*>(record));
    // Bytes that aren't UTF-8 are replaced; by default dump would throw.
    return json.dump(2, ' ', false, Json::error_handler_t::replace);
}

std::shared_ptr<void> RecordType::Read(const std::string& text) const
{
    Json json = Json::parse(text);
    // Starts from a new record, so members that the text lacks keep their defaults.
    std::shared_ptr<void> record = copy(nullptr);
    transfer({json, true}, record.get());
    return record;
}
} // namespace Server
