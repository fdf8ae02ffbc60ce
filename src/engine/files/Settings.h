#pragma once

#include <filesystem>
#include <string>
#include <string_view>

/// The settings of a build: hosts, folder names, passwords, keys, platform. They stand in config/client.json beside
/// the program, each key once; there is no default in the code. A look-up throws when the key is missing or its value
/// is of another kind. Change them only at start, before other threads read them.
namespace Settings
{
std::string Text(std::string_view key);
int Number(std::string_view key);
bool Flag(std::string_view key);
/// For the few that a build may lack.
bool Has(std::string_view key);

/// Overrides one, written KEY=VALUE. The key must exist and the value must fit the kind it has.
void Set(std::string_view assignment);

/// Reads another file than the one beside the program.
void Load(const std::filesystem::path& file);
} // namespace Settings
