#pragma once

#include <string>
#include <string_view>
#include <vector>

/// Zip archives in memory. With a password, entries are enciphered in the traditional way of the format.
namespace Zip
{
struct Entry
{
    std::string name; // UTF-8, with "/" between folders
    std::string content;
};

/// Throws when the archive is damaged or the password is wrong.
std::vector<Entry> Read(std::string_view archive, const std::string& password = {});

std::string Write(const std::vector<Entry>& entries, const std::string& password = {});
} // namespace Zip
