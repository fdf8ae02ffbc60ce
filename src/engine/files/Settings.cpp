/*
 * Keeps one JSON document in memory and hands out its top-level values by kind. Text, Number and
 * Flag go through As and Value, which throw with the key's name when it is missing or of another
 * kind. Set and Load change that same document, and nothing locks it.
 */
#include "engine/files/Settings.h"

#include <fmt/format.h>
#include <fstream>
#include <nlohmann/json.hpp>
#include <stdexcept>

namespace Settings
{
namespace
{
using nlohmann::json;

json Read(const std::filesystem::path& file)
{
    std::ifstream stream(file);
    if (!stream) throw std::runtime_error(fmt::format("no settings file {}", file.string()));
    return json::parse(stream, nullptr, true, /*ignore_comments=*/true);
}

json& Values()
{
    // Read at the first use; if that throws, the next call tries again.
    static json values = Read(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "config/client.json");
    return values;
}

json& Value(std::string_view key)
{
    const auto found = Values().find(std::string(key));
    if (found == Values().end()) throw std::runtime_error(fmt::format("there is no setting {}", key));
    return *found;
}

template <class T>
const T& As(std::string_view key)
{
    const T* value = Value(key).get_ptr<const T*>();
    if (!value) throw std::runtime_error(fmt::format("the setting {} is of another kind", key));
    return *value;
}
} // namespace

std::string Text(std::string_view key) { return As<std::string>(key); }
// A whole number passes whether it was parsed as signed or unsigned; 2.5 throws.
int Number(std::string_view key) { return static_cast<int>(As<json::number_integer_t>(key)); }
bool Flag(std::string_view key) { return As<bool>(key); }
bool Has(std::string_view key) { return Values().contains(std::string(key)); }

void Set(std::string_view assignment)
{
    const size_t equals = assignment.find('=');
    if (equals == std::string_view::npos) throw std::runtime_error("a setting is written KEY=VALUE");
    // Only the first "=" divides: "a=b=c" sets a to "b=c".
    const std::string_view key = assignment.substr(0, equals), text = assignment.substr(equals + 1);

    json& value = Value(key);
    json next = value.is_string() ? json(text) : json::parse(text, nullptr, /*allow_exceptions=*/false);
    // 5 parses as unsigned and -5 as signed, so their types differ though both fit. Text that
    // doesn't parse has a type of its own and is refused.
    if (next.type() != value.type() && !(next.is_number_integer() && value.is_number_integer()))
        throw std::runtime_error(fmt::format("the setting {} can't be {}", key, text));
    value = std::move(next);
}

// The file is parsed before the assignment, so a failure keeps the old values.
void Load(const std::filesystem::path& file) { Values() = Read(file); }
} // namespace Settings
