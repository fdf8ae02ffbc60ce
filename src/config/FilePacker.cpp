/*
 * Writes a folder's files into one pack and back: a fixed header, then a zip archive. The
 * constructor builds the header once; Pack puts it in front, and UnpackFrom demands the same bytes
 * before it opens the archive behind them.
 */
#include "config/FilePacker.h"

#include "engine/files/Files.h"
#include "engine/files/Zip.h"
#include "engine/text/Utf8.h"

#include <algorithm>
#include <fnmatch.h>
#include <stdexcept>

FilePacker::FilePacker(int32_t magicNumber, std::string_view identifier)
{
    // Characters are counted, not bytes: two Chinese characters of three bytes each give 2,
    // followed by 6 bytes of text.
    uint32_t characters = 0;
    for (size_t at = 0; at < identifier.size(); ++characters) NextCharacter(identifier, at);
    for (const uint32_t number : {static_cast<uint32_t>(magicNumber), characters})
        header.append(reinterpret_cast<const char*>(&number), sizeof(number));
    header += identifier;
}

void FilePacker::Pack(const std::filesystem::path& pack, const std::filesystem::path& folder,
                      const std::string& pattern, const std::string& password) const
{
    std::vector<Zip::Entry> entries;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder))
        if (file.is_regular_file() && fnmatch(pattern.c_str(), file.path().filename().c_str(), 0) == 0)
            entries.push_back({file.path().lexically_relative(folder), Files::Read(file).value()});
    // Folders are walked in no fixed order; sorting gives the same files the same order in each
    // pack.
    std::ranges::sort(entries, {}, &Zip::Entry::name);
    Files::Write(pack, header + Zip::Write(entries, password));
}

void FilePacker::Unpack(const std::filesystem::path& pack, const std::filesystem::path& folder,
                        const std::string& password) const
{
    UnpackFrom(Files::Read(pack).value_or(""), folder, password);
}

void FilePacker::UnpackFrom(std::string_view bytes, const std::filesystem::path& folder,
                            const std::string& password) const
{
    // An empty header, from the default constructor, fits any bytes.
    if (!bytes.starts_with(header)) throw std::runtime_error("Not match file header");
    const std::vector<Zip::Entry> entries = Zip::Read(bytes.substr(header.size()), password);
    // Every name goes through Under before the first write, so one that makes it throw leaves no
    // file written.
    for (const Zip::Entry& entry : entries) Files::Under(folder, entry.name);
    for (const Zip::Entry& entry : entries) Files::Write(Files::Under(folder, entry.name), entry.content);
}
