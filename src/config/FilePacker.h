#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>

/// Packs a folder with all below it into one file: a header, when it has one, and a zip archive.
class FilePacker
{
public:
    FilePacker() = default;
    FilePacker(int32_t magicNumber, std::string_view identifier);

    /// Those files whose names fit the pattern, "*.csv".
    void Pack(const std::filesystem::path& pack, const std::filesystem::path& folder, const std::string& pattern,
              const std::string& password) const;
    /// All files or, when the pack has another header or is damaged, none.
    void Unpack(const std::filesystem::path& pack, const std::filesystem::path& folder,
                const std::string& password) const;
    void UnpackFrom(std::string_view bytes, const std::filesystem::path& folder, const std::string& password) const;

private:
    std::string header;
};
