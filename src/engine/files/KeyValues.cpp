#include "engine/files/KeyValues.h"

#include "engine/files/Files.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/scene/FieldText.h"

#include <nlohmann/json.hpp>

namespace
{
using nlohmann::json;

std::filesystem::path File() { return Platform::Get().writableFolder / "KeyValues.json"; }

void WriteAll(const json& all) { Files::WriteLater(File(), all.dump(4, ' ', false, json::error_handler_t::replace)); }

/// Each value has a line of its own, so that most outlive a damage: a player may hang on one of them.
json WholeLines(std::string_view text)
{
    json all = json::object();
    for (std::string_view line : SplitText(text, '\n'))
    {
        if (line.ends_with(',')) line.remove_suffix(1);
        const json one = json::parse("{" + std::string(line) + "}", nullptr, /*allow_exceptions=*/false);
        if (one.is_object()) all.update(one);
    }
    return all;
}

/// None when the file is there and can't be read.
std::optional<json> ReadAll()
{
    if (Files::IsMissing(File())) return json::object();
    const auto text = Files::Read(File());
    if (!text)
    {
        Log::Error(File().string() + " can't be read");
        return std::nullopt;
    }
    json all = json::parse(*text, nullptr, /*allow_exceptions=*/false);
    if (all.is_object()) return all;
    Files::SetAside(File(), "it is no JSON object");
    all = WholeLines(*text);
    WriteAll(all);
    return all;
}
} // namespace

std::string KeyValues::Get(const std::string& key)
{
    const json value = ReadAll().value_or(json::object())[key];
    return value.is_string() ? value.get<std::string>() : "";
}

void KeyValues::Set(const std::string& key, const std::string& value)
{
    auto all = ReadAll();
    if (!all) return;
    (*all)[key] = value;
    WriteAll(*all);
}
