#include "engine/files/Together.h"

#include "engine/files/Files.h"

// First all files are written beside the old ones, then a mark. From then on they count: one after the other takes its
// place, if need be at the next start.

namespace Files
{
namespace
{
constexpr const char* next = ".next";
std::filesystem::path NextOf(const std::filesystem::path& file) { return file.string() + next; }
std::filesystem::path MarkOf(const std::filesystem::path& group) { return group / "unfinished"; }

void PutInPlace(const std::filesystem::path& group, const FileWriter::Contents& files)
{
    for (const auto& [file, bytes] : files)
        if (std::filesystem::exists(NextOf(file))) std::filesystem::rename(NextOf(file), file);
    std::filesystem::remove(MarkOf(group));
}
} // namespace

void FinishTogether(const std::filesystem::path& folder)
{
    const bool counts = std::filesystem::exists(MarkOf(folder));
    FileWriter::Contents files;
    std::error_code ignored; // there is no folder yet
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, ignored))
        if (std::filesystem::path file = entry.path(); file.extension() == next)
            files.emplace_back(file.replace_extension(), nullptr);
    if (counts) return PutInPlace(folder, files);
    for (const auto& [file, bytes] : files) Discard(NextOf(file));
}

void WriteGroup(const std::filesystem::path& group, const FileWriter::Contents& files)
{
    if (files.size() == 1) return WriteNow(files[0].first, *files[0].second);
    if (std::filesystem::exists(MarkOf(group))) PutInPlace(group, files); // the last time failed on the way
    try
    {
        for (const auto& [file, bytes] : files) WriteNow(NextOf(file), *bytes);
        WriteNow(MarkOf(group), "");
    }
    catch (const std::exception&)
    {
        for (const auto& [file, bytes] : files) Discard(NextOf(file)); // a full disk needs the room
        throw;
    }
    PutInPlace(group, files);
}
} // namespace Files
