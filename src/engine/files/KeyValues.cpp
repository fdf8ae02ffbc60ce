#include "engine/files/KeyValues.h"

#include "engine/files/Files.h"
#include "engine/Platform.h"

#include <nlohmann/json.hpp>

namespace
{
using nlohmann::json;

std::filesystem::path File() { return Platform::Get().writableFolder / "KeyValues.json"; }

/// A damaged file counts as none.
json ReadAll()
{
    const json all = json::parse(Files::Read(File()).value_or(""), nullptr, /*allow_exceptions=*/false);
    return all.is_object() ? all : json::object();
}
} // namespace

std::string KeyValues::Get(const std::string& key)
{
    const json value = ReadAll()[key];
    return value.is_string() ? value.get<std::string>() : "";
}

void KeyValues::Set(const std::string& key, const std::string& value)
{
    json all = ReadAll();
    all[key] = value;
    Files::WriteLater(File(), all.dump(4, ' ', false, json::error_handler_t::replace));
}
