#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

/// The table pack: all CSV files in one, plain or as an enciphered zip archive.
///
///     00 C0 FF EF  "pcsv" 0 0 0 0  count  zipped  body
///
/// A plain body has for each file the length of its name, the name, the length of its content, the content.
/// All numbers are little-endian and 4 bytes long, `zipped` 1 byte.
namespace CsvPacker
{
struct CsvData
{
    std::string Path; // STYLE0/building.csv
    std::string Content;
};

bool MatchHeader(std::string_view data);

/// Throws on anything that is no whole pack.
std::vector<CsvData> Read(std::string_view pack, const std::string& password);
std::string Write(const std::vector<CsvData>& files, bool isCompressed, const std::string& password);

/// A text as tables are written, GB2312 or UTF-8, in the UTF-8 that a pack holds.
std::string AsUtf8(const std::string& text);

/// Packs those of the files under `folder` that exist.
std::string Pack(const std::filesystem::path& folder, const std::vector<std::string>& paths, bool isCompressed,
                 const std::string& password);
/// Gives the number of files.
size_t Unpack(const std::filesystem::path& pack, const std::filesystem::path& folder, const std::string& password);

/// The file that is downloaded and kept has one more byte, in the middle of the content, than the pack.
std::string ToFile(std::string pack);
std::string FromFile(std::string file);
} // namespace CsvPacker
