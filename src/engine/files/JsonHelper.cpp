/*
 * Turns a value into JSON text by walking its TypeInfo. AsJson calls itself for elements, entries
 * and members, whose addresses it finds with the help of the type, and Write dumps the finished
 * tree.
 */
#include "engine/files/JsonHelper.h"

#include <nlohmann/json.hpp>

static nlohmann::json AsJson(const void* value, const TypeInfo& type)
{
    using Kind = TypeInfo::Kind;
    // Starts as an object, so that an empty map or a record without members gives {} and not null.
    nlohmann::json all = nlohmann::json::object();
    switch (type.kind)
    {
    case Kind::Int:
        return *static_cast<const int32_t*>(value);
    case Kind::Long:
        return *static_cast<const int64_t*>(value);
    case Kind::Byte:
        return *static_cast<const uint8_t*>(value);
    case Kind::Bool:
        return *static_cast<const bool*>(value);
    case Kind::Float:
        return *static_cast<const float*>(value);
    case Kind::Text:
        return *static_cast<const std::string*>(value);
    case Kind::Reference:
        return AsJson(type.items(value).first, *type.element);
    case Kind::List:
    {
        all = nlohmann::json::array();
        const auto [first, count] = type.items(value);
        for (size_t i = 0; i < count; ++i) all.push_back(AsJson(first + i * type.element->size, *type.element));
        break;
    }
    case Kind::Map:
        type.eachEntry(value,
                       [&](const void* key, const void* entry)
                       {
                           const nlohmann::json name = AsJson(key, *type.key);
                           // Names must be text: a key 7 becomes "7", and a key that is a record
                           // becomes its own JSON text.
                           all[name.is_string() ? name.get<std::string>() : name.dump()] = AsJson(entry, *type.element);
                       });
        break;
    case Kind::Object:
        if (!type.members) break;
        for (const TypeInfo::Member& member : type.members())
            all[std::string(member.name)] = AsJson(static_cast<const char*>(value) + member.offset, *member.type);
    }
    return all;
}

std::string JsonHelper::Write(const void* object, const TypeInfo& type)
{
    // Gives one line without extra spaces. Bytes that aren't valid UTF-8 are replaced, where dump
    // would otherwise throw.
    return AsJson(object, type).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}
