/*
 * Fills a record from JSON text by walking the document and the TypeInfo side by side. Fill goes
 * down through lists, references and members, and Get stores the plain values. Names without a
 * member are passed over, and a value that doesn't fit its kind, such as text for a number,
 * throws.
 */
#include "engine/files/JsonRead.h"

#include <nlohmann/json.hpp>

namespace
{
using nlohmann::json;

// Numbers are converted as by a cast: 2.7 read into an Int gives 2.
template <class T>
void Get(const json& from, void* value)
{
    *static_cast<T*>(value) = from.get<T>();
}

void Fill(const json& from, void* value, const TypeInfo& type)
{
    using Kind = TypeInfo::Kind;
    switch (type.kind)
    {
    case Kind::Int:
        return Get<int32_t>(from, value);
    case Kind::Long:
        return Get<int64_t>(from, value);
    case Kind::Byte:
        return Get<uint8_t>(from, value);
    case Kind::Bool:
        return Get<bool>(from, value);
    case Kind::Float:
        return Get<float>(from, value);
    case Kind::Text:
        return Get<std::string>(from, value);
    case Kind::List:
    {
        char* item = type.renew(value, from.get_ref<const json::array_t&>().size());
        for (const json& element : from)
        {
            Fill(element, item, *type.element);
            item += type.element->size;
        }
        return;
    }
    case Kind::Object:
    {
        const auto& values = from.get_ref<const json::object_t&>();
        // A member that the JSON doesn't name keeps what it had, so defaults stand.
        for (const auto& member : type.members())
            if (const auto found = values.find(std::string(member.name)); found != values.end())
                Fill(found->second, static_cast<char*>(value) + member.offset, *member.type);
        return;
    }
    case Kind::Reference:
        return Fill(from, type.renew(value, 1), *type.element);
    case Kind::Map:
        throw std::invalid_argument("a map isn't read from JSON");
    }
}
} // namespace

// Text that isn't JSON throws before the object is touched; a value that doesn't fit throws
// midway, when earlier members are already replaced.
void ReadJson(std::string_view text, void* object, const TypeInfo& type) { Fill(json::parse(text), object, type); }
