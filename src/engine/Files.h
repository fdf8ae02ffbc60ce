#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

/// Whole files.
namespace Files
{
/// None when there is no such file or it can't be read.
std::optional<std::string> Read(const std::filesystem::path& file);

/// Writes aside, flushes and renames, so that the file always holds the old bytes or the new ones.
/// Makes missing folders. Throws when it fails; nothing has changed then.
void Write(const std::filesystem::path& file, std::string_view bytes);

/// Where a name that came from outside (an archive, a server) lies under `root`. Throws when it would lie elsewhere.
std::filesystem::path Under(const std::filesystem::path& root, std::string_view name);
} // namespace Files
