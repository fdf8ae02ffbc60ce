#pragma once

#include <cstdint>
#include <filesystem>
#include <fstream>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// A file that holds several others, of which it reads one at a time.
///
///     4 bytes   size of the index
///     index     name and size of each file
///     the files, one after the other
class BundleFile
{
public:
    /// How the names of those end that come with the second archive.
    static constexpr std::string_view later = "-later.bundle";

    struct Content
    {
        std::string name, bytes;
    };
    static std::string Pack(const std::vector<Content>& files);

    /// Throws when the file is missing, cut short or none of this kind.
    explicit BundleFile(const std::filesystem::path& path);

    bool Has(std::string_view name) const { return places.contains(name); }
    /// None when it isn't there or can't be read.
    std::optional<std::string> Read(std::string_view name);

private:
    struct Place
    {
        int64_t at, size;
    };
    std::map<std::string, Place, std::less<>> places;
    std::ifstream file;
};
